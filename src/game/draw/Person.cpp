// A person on the shop floor: the records by which it is sorted among everything else, and its picture when its turn comes.

#include "game/draw/Person.h"

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "engine/DebugLog.h"
#include "game/draw/DrawList.h"
#include "game/draw/Icons.h"
#include "game/draw/MapPicture.h"
#include "game/draw/Motion.h"
#include "game/draw/PictureSets.h"
#include "game/draw/ShopFloor.h"
#include "game/draw/WindowDrawing.h"
#include "graphics/context/Graphics.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"

#include <algorithm>
#include <cmath>

namespace lumistra {

using namespace content;

namespace {

constexpr int FEET = 10; // the drawing point lies so far above the ground point

// --- Where carried goods are, for each facing and each frame of the body

using Places = HumanTables::StepOffsets;
using Steps = std::array<HumanTables::Offset, 4>;

// Indexed by facing, then by the frame of the body. Facings 0 and 1 look right and have positive
// x, 2 and 3 look left and have negative x. An offset gives roughly the middle of an icon's lower
// edge, from which Luggage works out the corner.
constexpr Places ONEHANDS_GOODS_POS = {Steps{{{7, -9}, {7, -8}, {7, -9}, {7, -8}}}, Steps{{{6, -10}, {6, -9}, {6, -10}, {6, -9}}},
                                       Steps{{{-7, -10}, {-7, -9}, {-7, -10}, {-7, -9}}},
                                       Steps{{{-7, -9}, {-7, -8}, {-7, -9}, {-7, -8}}}};
constexpr Places CART_GOODS_POS = {
    Steps{{{13, -11}, {12, -11}, {13, -11}, {12, -11}}}, Steps{{{11, -9}, {10, -9}, {11, -9}, {10, -9}}},
    Steps{{{-11, -9}, {-10, -9}, {-11, -9}, {-10, -9}}}, Steps{{{-13, -11}, {-12, -11}, {-13, -11}, {-12, -11}}}};
// Frames left out of a row get a default offset, so a pose that gains a frame needs an entry here
// as well. The same goes for the shorter rows below.
constexpr Places GET_GOODS_POS = {Steps{{{4, -6}, {9, -10}, {4, -6}}}, Steps{{{3, -6}, {8, -10}, {3, -6}}},
                                  Steps{{{-2, -6}, {-8, -10}, {-2, -6}}}, Steps{{{-4, -6}, {-8, -10}, {-4, -6}}}};
constexpr Places EAT_GOODS_POS = {Steps{{{5, -6}, {8, -11}}}, Steps{{{4, -7}, {5, -12}}}, Steps{{{-3, -7}, {-5, -12}}},
                                  Steps{{{-5, -6}, {-6, -11}}}};
constexpr Places CHEER_GOODS_POS = {Steps{{{6, -7}, {8, -16}, {6, -7}}}, Steps{{{5, -7}, {8, -17}, {5, -7}}},
                                    Steps{{{-4, -7}, {-8, -17}, {-4, -7}}}, Steps{{{-6, -7}, {-8, -16}, {-6, -7}}}};
constexpr HumanTables::Offset BOTHHANDS_GOODS_POS[] = {{-12, -15}, {11, -15}};

// Null means that the pose has no table; AddHandGoods then starts from the drawing point itself.
const Places* GoodsPlaces(int seb) {
    switch (seb) {
    case Human::SEB_H_WALK: return &ONEHANDS_GOODS_POS;
    case Human::SEB_H_GET: return &GET_GOODS_POS;
    case Human::SEB_H_SIT_EAT: return &EAT_GOODS_POS;
    case Human::SEB_H_CHEER: return &CHEER_GOODS_POS;
    default: return nullptr;
    }
}

// A range test, so it relies on the cheering poses having consecutive ids.
constexpr bool IsCheering(int seb) {
    return seb >= Human::SEB_H_CHEER && seb <= Human::SEB_H_CHEER_SURPRISE;
}

// Adds the records of what one person carries, around its drawing point. Depths count from the person's own; the body has 1.
class Luggage {
public:
    // The step is the frame of the body picture that FigureOf chose, so goods move together with
    // the hands that are painted. Both it and the facing are used as bare array indexes, so a
    // facing must lie in 0 to 3.
    Luggage(const Human& human, const Figure& figure, int x, int y, int depth, int alpha, int opacity)
        : human_(human), step_(static_cast<std::size_t>(figure.body.frame)), direct_(static_cast<std::size_t>(human.direct_)),
          x_(x), y_(y), depth_(depth), alpha_(alpha), opacity_(opacity) {}

    // The pose decides what shows. Someone walking with a cart gets the cart and the pile in it,
    // while AddHandGoods returns at once; a clerk at work gets the tool alone; someone cheering
    // with free hands gets only the goods.
    void Add() const {
        const int seb = human_.seb_;
        const bool walks = seb == Human::SEB_H_WALK, cheers = IsCheering(seb);
        const bool works = seb >= Human::SEB_H_CLERK_CLEAN && seb <= Human::SEB_H_CLERK_BARKER;
        const bool hasObject = (walks || cheers || works) && human_.IsHaveObject();
        if (hasObject) AddObject();
        if (hasObject && (walks || cheers)) AddCartGoods();

        const bool takes = seb == Human::SEB_H_GET;
        const bool eats = seb == Human::SEB_H_SIT_EAT && human_.shoppingState_ == Human::SHOPPINGSTATE_ARRIVE;
        const bool cheersWithFreeHands = cheers && !hasObject;
        if (walks || takes || eats || cheersWithFreeHands) AddHandGoods();
        if (seb == Human::SEB_H_CLERK_BARKER_GOODS) AddShownGoods();
        if (seb == Human::SEB_H_REST_NONE_ROOM) AddRest();
    }

private:
    static DrawList& List() { return DrawList::GetInstance(); }
    // Goods icons have no picture or animation number, so the first two slots of the picture are 0
    // and the third carries the index within the icon set.
    void AddIcon(int id, int index, int depth, int ox, int oy, int alpha) const {
        List().InsertDrawObject(DrawList::GOBJTYPE_ICON, id, depth, {0, 0, index}, {x_ + ox, y_ + oy}, alpha, opacity_);
    }

    void AddObject() const {
        const auto held = PictureOfHeld(human_.haveObj_, human_.direct_, static_cast<int>(step_));
        // Ids that are in no row of the table of held things have no picture and add no record.
        if (!held) return;
        // The 1 is the depth of the body, and addDepth is 1 or -1. Facing the viewer, the thing
        // gets depth + 2 and covers the body; facing away, it gets depth + 0 and lies behind it.
        List().InsertDrawObject(DrawList::GOBJTYPE_COM_SEB2_DARK, 0, depth_ + 1 + held->addDepth,
                                {held->img, held->seb, held->frame}, {x_ + held->ox, y_ + held->oy}, alpha_, opacity_);
    }

    void AddCartGoods() const {
        constexpr int PILE_STEP = 6;
        const HumanTables::Offset place = CART_GOODS_POS[direct_][step_];
        int k = 0;
        for (const auto& icon : human_.haveIconList_) {
            const auto [width, height] = Icons::GetGoodsIconSizeFromType(icon.iconId);
            // Each further item lies 6 higher and one depth nearer than the last. For facing 0,
            // frame 0 and an icon 16 high, the first has y = -11 - 16 + 3 = -24 and the second
            // -30. Depths start at 3, so that the pile covers the cart, which has 2 at most.
            AddIcon(icon.iconId, icon.index, depth_ + k + 3, place.x - width / 2, place.y - height + 3 - PILE_STEP * k, alpha_);
            ++k;
        }
    }

    void AddHandGoods() const {
        // Goods in a cart are placed by AddCartGoods; without this return they would appear a
        // second time in the hands.
        if (human_.haveObj_ == Human::HAVEOBJ_CART) return;
        const Places* places = GoodsPlaces(human_.seb_);
        const bool facesViewer = FacesViewer(human_.direct_);
        int k = 0;
        for (const auto& icon : human_.haveIconList_) {
            const auto [width, height] = Icons::GetGoodsIconSizeFromType(icon.iconId);
            int ox = 0, oy = 0;
            if (places) {
                const HumanTables::Offset place = (*places)[direct_][step_];
                ox = place.x - width / 2;
                // Goods in the hands overlap: each is half its height plus 1 above the one before,
                // which is 9 for an icon 16 high.
                oy = place.y - height + k * (-height / 2 - 1);
            }
            // For the first item facing the viewer this is 2, just before the body; facing away it
            // is -1, so that both the tray and the icon on it, at 0, stay behind the body.
            const int depth = depth_ + k + (facesViewer ? 2 : -1);
            if (icon.hasTray == 1) {
                oy += facesViewer ? 5 : 2; // below the face
                AddIcon(Icons::ICON_COOKING_TRAY_ONLY, 0, depth, ox, oy, alpha_);
            } else {
                oy += 4;
            }
            // One nearer than the tray, which would otherwise compete with its own dish at the
            // same depth.
            AddIcon(icon.iconId, icon.index, depth + 1, ox, oy, alpha_);
            ++k;
        }
    }

    // The same thing held up in both hands.
    void AddShownGoods() const {
        if (human_.haveIconList_.empty()) return;
        const auto& icon = human_.haveIconList_.front();
        const auto [width, height] = Icons::GetGoodsIconSizeFromType(icon.iconId);
        for (const HumanTables::Offset& place : BOTHHANDS_GOODS_POS) {
            // The hand is at four fifths of the icon's height from its top, so a fifth hangs below
            // it. With the body at depth 1, the 2 and 0 put the thing before or behind the person.
            AddIcon(icon.iconId, icon.index, depth_ + (FacesViewer(human_.direct_) ? 2 : 0), place.x - width / 2,
                    place.y - 8 * height / 10, alpha_);
        }
    }

    // Staff without a room of their own sit on a cushion and drink tea.
    void AddRest() const {
        const auto add = [&](int depth, int frame, HumanTables::Offset place) {
            List().InsertDrawObject(DrawList::GOBJTYPE_COM_SEB2, 0, depth, {RESCOM_IMG_RESTOBJ00, RESCOM_SEB_RESTOBJ00, frame},
                                    {x_ + place.x, y_ + place.y}, alpha_);
        };
        const bool facesRight = human_.direct_ < 2;
        // The cushion gets the person's base depth and the cup that plus 2, so the body at 1 sits
        // on the one and behind the other.
        add(depth_, facesRight ? 3 : 1, Human::HAVEOBJ_POS_RESTOBJ00_CUSHION);
        add(depth_ + 2, facesRight ? 2 : 0, Human::HAVEOBJ_POS_RESTOBJ00_TEACUP[direct_][step_]);
    }

    const Human& human_;
    const std::size_t step_, direct_;
    const int x_, y_, depth_, alpha_, opacity_;
};

// Who comes to the shop's street or leaves it does so gradually: from 0 at its very end to FULL_BRIGHTNESS one step away.
int PresenceOf(const Human& human) {
    constexpr float STEP = HALF_TILE_UNITS, END = STEP / 2; // the street ends in the middle of the last half-tile
    const Map& map = *human.map_;
    // A position nearer to the map's edge than the end point, or beyond it, is taken as lying on
    // that point. Somebody still outside therefore has no presence at all instead of gaining some
    // with the distance.
    const float x = std::clamp(human.pos_.x_, END, static_cast<float>(map.MAPCHIP_WNUM * TILE_UNITS) - END),
                z = std::clamp(human.pos_.z_, END, static_cast<float>(map.MAPCHIP_HNUM * TILE_UNITS) - END);
    // Starting from a whole step caps the result: far from all ends, or with no ends in the list,
    // the person is fully visible.
    float nearest = STEP;
    for (const AppearPlace& place : map.appearAddressList_) {
        const Vector3D end = Camera::ConvertAddress2ToGlobal_center(place);
        // The larger of the two axis distances counts, so presence grows in squares around an end.
        // Halfway through the step it is half of FULL_BRIGHTNESS.
        nearest = std::min(nearest, std::max(std::abs(x - end.x_), std::abs(z - end.z_)));
    }
    return ToInt(nearest / STEP * DrawList::FULL_BRIGHTNESS);
}

// --- The picture

void DrawLayer(Graphics& g, const ResourceManager& set, const Figure::Layer& layer, int x, int y) {
    // Only the picture is scaled here. The offsets of a face come from FigureOf with the scale
    // already applied, and scaling them again would pull the head off the body.
    WindowDrawing::DrawSeb(g, x + layer.ox, y + layer.oy, layer.scale, set.seb[layer.seb], (*set.img)[layer.img], layer.frame,
                           -1);
}

struct Glow {
    int seb, img;
};
constexpr Glow WEAK_GLOW = {RESEFFECT_SEB_EFF_GLOW, RESEFFECT_IMG_EFF_GLOW},
               GLOW = {RESEFFECT_SEB_EFF_GLOW_MID, RESEFFECT_IMG_EFF_GLOW_MID},
               STRONG_GLOW = {RESEFFECT_SEB_EFF_GLOW_STRONG, RESEFFECT_IMG_EFF_GLOW_STRONG};

// Of staff on top form, and of guests who are very eager to buy.
std::optional<Glow> GlowOf(const Human& human) {
    // Clerks have one strength of glow only, for as long as their count is at least 1.
    if (human.IsClerk()) return human.GetGuestData().clerkAuraCnt_ >= 1 ? std::optional(WEAK_GLOW) : std::nullopt;
    if (!human.IsGuest()) return std::nullopt;
    constexpr int FOR_WEAK = 300, FOR_GLOW = 400, FOR_STRONG = 500;
    const int interest = human.interest_.value;
    // This comes before the test of joy, so 500 is enough by itself. Below that joy is needed:
    // with it 450 gives GLOW and 350 WEAK_GLOW, without it neither glows.
    if (interest >= FOR_STRONG) return STRONG_GLOW;
    if (human.interest_.joy == 0 || interest < FOR_WEAK) return std::nullopt;
    return interest >= FOR_GLOW ? GLOW : WEAK_GLOW;
}

void DrawSweat(Graphics& g, const Human& human, int x, int y) {
    constexpr HumanTables::Offset EF_SWEAT_OFF[2][3] = {{{-10, -31}, {-13, -29}, {-17, -28}}, {{5, -31}, {7, -29}, {9, -28}}};
    constexpr int PERIOD = 18, FRAME_TIME = 3, FRAMES = 3;
    // Six frames of 3 counts make the period, and drops are painted in the first three, so half of
    // the time is a pause. A count of 22 gives 22 % 18 / 3 = 1, the second drop. Facings 0 and 1
    // use side 0, whose drops fly off to the left, behind the head.
    const int frame = human.stateCnt_ % PERIOD / FRAME_TIME, side = human.direct_ / 2;
    if (frame >= FRAMES) return;
    const HumanTables::Offset drop = EF_SWEAT_OFF[side][frame];
    WindowDrawing::DrawEffectSeb(g, x + drop.x, y + drop.y, RESEFFECT_SEB_EFF_SWEAT, frame + FRAMES * side);
}

// The person itself, without what hangs over its head.
void DrawFigure(Graphics& g, const Human& human, const Figure& figure, int x, int y) {
    // Layers are painted from back to front: glow, shadow, body, face, sweat. Changing the order
    // would let one cover what belongs before it.
    const bool isClerk = human.IsClerk();
    const Figure::Layer& body = figure.body;
    const PictureSets& sets = PictureSets::GetInstance();

    if (const auto glow = GlowOf(human))
        DrawLayer(g, *sets.resEffect_, {0, 0, glow->seb, glow->img, StepOf(human.stateCnt_, 2, 4), body.scale}, x, y);
    const int pose = human.seb_;
    const bool isSitting = (pose >= Human::SEB_H_SIT && pose <= Human::SEB_H_SIT_GLAD) || pose == Human::SEB_H_REST_NONE_ROOM;
    // The height that the callers took off y is added again, so the shadow stays on the floor
    // while the body is lifted.
    if (!isSitting && pose != Human::SEB_H_BICYCLE_MOVE)
        DrawLayer(g, *sets.resCom_, {0, 0, RESCOM_SEB_CLERK_SHADOW, RESCOM_IMG_CLERK_SHADOW, 0, body.scale}, x,
                  y + ToInt(human.pos_.y_)); // on the ground
    // On a bicycle FigureOf replaces the body by a sheet that belongs to resHuman_, so even a
    // clerk must then be drawn from that set and not from the uniforms.
    const bool wearsUniform = isClerk && body.img != RESHUMAN_IMG_BICYCLE00;
    DrawLayer(g, wearsUniform ? *sets.resClerk_ : *sets.resHuman_, body, x, y);
    DrawLayer(g, *sets.resHuman_, figure.face, x, y);
    if (isClerk && human.GetGuestData().IsTired()) DrawSweat(g, human, x, y);
}

} // namespace

void InsertPerson(const Human& human, int index) {
    constexpr int OVERLAY = 102, GAUGE = 109;         // in front of everything near
    constexpr int WIDTH = 42, HEIGHT = 40, HEAD = 46; // with a cart, or on a bicycle
    // Either flag is enough to leave out the whole person, goods, bubbles and gauges included.
    if (human.flag_ & (Human::FLG_NOTDISP | Human::FLG_DELETE_REGIST)) return;
    const CameraPoint feet = Camera::ConvertGlobalToCamera(human.pos_);
    // The box is centred on the feet and reaches from 46 to 6 above them: feet at (100, 200) give
    // x 79 to 121 and y 154 to 194. Nothing is recorded for a person outside the view.
    if (!IsInView(Camera::floorView_, feet.x - WIDTH / 2, feet.y - HEAD, WIDTH, HEIGHT)) return;

    // Sorting uses the point on the ground below the person, with height 0. A lifted person is
    // painted higher but keeps its place among the things around it.
    const int depth = Camera::ConvertGlobalToCamera({human.pos_.x_, 0, human.pos_.z_}).y;
    const int alpha = BrightnessAt(*human.map_, human.address_), opacity = PresenceOf(human);
    const Figure figure = FigureOf(human);
    const int x = feet.x, y = feet.y - FEET;

    DrawList& list = DrawList::GetInstance();
    // Plus 1 leaves the base depth free for what must lie behind the body, such as a thing held by
    // somebody who faces away.
    list.InsertDrawObject(DrawList::GOBJTYPE_PLAYER, index, depth + 1, {}, {x, y}, alpha, opacity);
    if (!human.fukidashiList_.empty())
        list.InsertDrawObject(DrawList::GOBJTYPE_PLAYER_FUKIDASHI, index, depth + OVERLAY, {}, {x, y});
    Luggage(human, figure, x, y, depth, alpha, opacity).Add();
    if (human.flag_ & Human::FLG_REST_CLERKROOM) {
        // The frame slot carries the recovery count here and not the frame of a picture.
        list.InsertDrawObject(DrawList::GOBJTYPE_PLAYER_CLERKROOM, index, depth + GAUGE, {0, 0, human.recovery_.stateCount},
                              {x, y - 38});
    }
    if (human.exp_.state >= Experience::EXPSTATE_2_WAIT)
        list.InsertDrawObject(DrawList::GOBJTYPE_PLAYER_EXP, index, depth + GAUGE, {}, {x, y});
}

void DrawPerson(Graphics& g, const Human& human, int x, int y, bool isSubForm, bool isOnlyHead) {
    const Figure figure = FigureOf(human);
    const Human* followed = UserData::GetInstance().camera.camera_subPlayer_.Get();
    // The uid is compared, not the address. Arrow and ring are painted first, so the figure covers
    // them where they overlap.
    if (!isSubForm && followed && followed->uid_ == human.uid_) {
        WindowDrawing::DrawComImage(g, RESCOM_IMG_FOLLOW_ARROW, x - 5, y - 36);
        WindowDrawing::DrawComImage(g, RESCOM_IMG_FOLLOW_RING, x - 8, y - 4);
    }

    // Leaves 10 to each side and the rows from 26 to 10 above the drawing point. The clip is
    // popped right after the figure, so that it does not cut what is painted next.
    if (isOnlyHead) g.ClipRect(x - 10, y - 26, 20, 16);
    engine::Failures::Contain("drawing a person", [&] { DrawFigure(g, human, figure, x, y); });
    if (isOnlyHead) g.PopClip();
    if (!isSubForm) DrawOverlays(g, human, figure, x, y);
    human.effect_pos = {x, y}; // where a touch makes it swell
}

} // namespace lumistra
