// How each kind of record is drawn.

#include "game/draw/MapObjects.h"

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "core/Rgb.h"
#include "engine/DebugLog.h"
#include "game/draw/DrawList.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/Person.h"
#include "game/draw/PersonView.h"
#include "game/draw/PictureSets.h"
#include "game/draw/Racks.h"
#include "game/draw/TextDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/WindowTools.h"
#include "graphics/backend/MeshManager.h"
#include "graphics/sprite/Seb.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/PolicyData.h"
#include "world/time/GameClock.h"

#include <array>

namespace lumistra {
namespace {

using DrawObject = DrawList::DrawObject;

// --- Sprites. A whole set draws its own pictures, or those of another set in their place.

template <Ref<ResourceManager> PictureSets::*SET, Ref<ResourceManager> PictureSets::*PICTURES = SET>
void DrawSprite(Graphics& g, const DrawObject& object) {
    // The animation comes from SET and the pictures from PICTURES, so the same seb number and
    // frame can show a night version: the second set only has to hold its pictures in the same
    // order.
    const PictureSets& sets = PictureSets::GetInstance();
    (sets.*SET)->seb[object.seb]->DrawFrame(g, object.x, object.y, *(sets.*PICTURES)->img, object.frame, Seb::ALL);
}
template <Ref<ResourceManager> PictureSets::*SET>
void DrawSpriteWithPicture(Graphics& g, const DrawObject& object) {
    // Here the record itself picks one picture of the set by `img`, where DrawSprite hands over
    // the whole set of pictures and leaves the choice to the animation.
    const ResourceManager& set = *(PictureSets::GetInstance().*SET);
    WindowDrawing::DrawSeb(g, object.x, object.y, set.seb[object.seb], (*set.img)[object.img], object.frame);
}
// The exception has to end here. DrawZSortObjects puts the render mode back only after the call
// returns, so an exception passing through would skip that and the rest of the list.
void DrawTownAtNight(Graphics& g, const DrawObject& object) {
    try {
        DrawSprite<&PictureSets::resMapChipTown_, &PictureSets::resMapChipTownNight_>(g, object);
    } catch (const std::exception&) {
        // Without a picture for the night a building stays dark.
        engine::Failures::Report("drawing the town at night, set " + std::to_string(object.seb));
    }
}

// --- People of the present shop

const Human* FindPerson(int index) {
    // A record keeps a person's place in the map's list, not a pointer. Without a map, or with a
    // place below 0 or past the end, the answer is null and the callers draw nothing.
    const Ref<Map>& map = AppData::GetInstance().world.GetNowMap();
    return map && index >= 0 && index < map->humans_.Size() ? map->humans_.ElementAt(index).Get() : nullptr;
}

// In alpha, night light and opacity alike this value means unchanged, so comparing with it tells
// whether a mode has to be set at all.
constexpr int FULL = DrawList::FULL_BRIGHTNESS;

void DrawPerson(Graphics& g, const DrawObject& object) {
    if (const Human* human = FindPerson(object.id)) DrawPerson(g, *human, object.x, object.y, false);
}
// Bubbles are a record of their own, so they have their own depth and their own bit in `typeBits`,
// apart from the person they belong to.
void DrawBubbles(Graphics& g, const DrawObject& object) {
    if (const Human* human = FindPerson(object.id)) DrawBubbles(g, *human, object.x, object.y);
}
void DrawRest(Graphics& g, const DrawObject& object) {
    if (const Human* human = FindPerson(object.id)) DrawRest(g, *human, object.x, object.y, object.frame);
}
void DrawExperience(Graphics& g, const DrawObject& object) {
    if (const Human* human = FindPerson(object.id)) DrawExperience(g, *human, object.x, object.y);
}
// The id counts in PersonView::dispHuman_ here, not in the map's list of people. It must name a
// filled entry, as the result is dereferenced at once.
void DrawSubstitute(Graphics& g, const DrawObject& object) {
    DrawPerson(g, *PersonView::dispHuman_.at(object.id), object.x, object.y, false);
}

// --- Everything else

void DrawRack(Graphics& g, const DrawObject& object) {
    // For a rack the id is the shelf's uid, not a place in a list. If the map finds no shelf by
    // it, nothing is drawn. Such records need a present map.
    const Ref<Shelf> shelf = AppData::GetInstance().world.GetNowMap()->GetShlefFormUid(object.id);
    if (shelf) DrawRack(g, object.x, object.y, object.frame, *shelf, shelf->direct_);
}

void DrawPicture(Graphics& g, const DrawObject& object) {
    WindowDrawing::DrawComImage(g, object.img, object.x, object.y);
}

// `img` holds no picture here but the count: 0 or 1 shows the bare icon, while 3 adds a 3 to it,
// 14 to the right and 7 down.
void DrawCountedIcon(Graphics& g, const DrawObject& object) {
    Icons::Draw_icon(g, object.x, object.y, object.id, object.frame);
    const int count = object.img;
    if (count >= 2) NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER24, count, object.x + 14, object.y + 7);
}

// The id is the policy's index in policyData_, and `frame` is no animation but a flag: anything
// except 0 leaves the board without its name.
void DrawEventBoard(Graphics& g, const DrawObject& object) {
    constexpr int ORANGE = Rgb(0xFF7725), WIDTH = 75;
    WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_FESTIVAL00, object.x, object.y);
    const bool isNameCovered = object.frame != 0;
    if (isNameCovered) return; // it would lie over the board in front, as all texts do
    WindowTools::DrawLabel(g, AppData::GetInstance().tables.policyData_[object.id].eventName_, object.x + 48, object.y + 6,
                           ORANGE, WindowTools::CENTERED, TextDrawing::Jp() ? 0 : WIDTH);
}

// --- The kinds, by GOBJTYPE_...

enum class Light {
    // Neither the record's alpha nor the night changes it, but its opacity still counts.
    Plain,
    Shaded, // by the record's alpha
    Night,  // only as far as the night has come
};
// A kind that the table leaves out keeps a null `draw`, which DrawZSortObjects takes as nothing to
// draw.
struct Kind {
    void (*draw)(Graphics& g, const DrawObject& object) = nullptr;
    Light light = Light::Plain;
};

using Sets = PictureSets;
constexpr Kind SHOP_CHIP = {DrawSprite<&Sets::resMapChip_>, Light::Shaded};
// Shares the animations of SHOP_CHIP, so a night record can use the seb and frame of its day
// record and fall on the same spot.
constexpr Kind SHOP_CHIP_NIGHT = {DrawSprite<&Sets::resMapChip_, &Sets::resMapChipNight_>, Light::Night};
constexpr Kind COMMON_SPRITE = {DrawSprite<&Sets::resCom_>, Light::Shaded};

// Filled by name and not by position, so the order of the enum's values may change without harm.
// DrawZSortObjects indexes it with the record's type unchecked, so each type has to be below
// GOBJTYPE_END.
constexpr std::array<Kind, DrawList::GOBJTYPE_END> KINDS = [] {
    using enum DrawList::GobjType;
    std::array<Kind, GOBJTYPE_END> kinds = {};
    kinds[GOBJTYPE_PLAYER] = {DrawPerson, Light::Shaded};
    kinds[GOBJTYPE_PLAYER_FUKIDASHI] = {DrawBubbles, Light::Shaded};
    kinds[GOBJTYPE_PLAYER_USERMODE] = {DrawSubstitute, Light::Plain};
    kinds[GOBJTYPE_MAPCHIP_INSTORE] = SHOP_CHIP;
    kinds[GOBJTYPE_MAPCHIP_INSTORE_NIGHT] = SHOP_CHIP_NIGHT;
    kinds[GOBJTYPE_MAPCHIP_OUTSTORE] = SHOP_CHIP;
    kinds[GOBJTYPE_MAPCHIP_OUTSTORE_NIGHT] = SHOP_CHIP_NIGHT;
    kinds[GOBJTYPE_MAPCHIP_AUTODOOR] = SHOP_CHIP;
    kinds[GOBJTYPE_MAPCHIP_SPSHELF] = {DrawRack, Light::Shaded};
    kinds[GOBJTYPE_MAPCHIP_WALL] = SHOP_CHIP;
    kinds[GOBJTYPE_MAPCHIP_ROOF] = SHOP_CHIP;
    kinds[GOBJTYPE_MAPCHIP_ROOF_NIGHT] = SHOP_CHIP_NIGHT;
    kinds[GOBJTYPE_MAPCHIPTOWN] = {DrawSprite<&Sets::resMapChipTown_>, Light::Shaded};
    kinds[GOBJTYPE_MAPCHIPTOWN_SEA] = {DrawSpriteWithPicture<&Sets::resMapChipTown_>, Light::Shaded};
    kinds[GOBJTYPE_MAPCHIPTOWN_NIGHT] = {DrawTownAtNight, Light::Night};
    kinds[GOBJTYPE_MAPCHIPTOWN_FUKIDASHI] = {DrawTownMark, Light::Plain};
    kinds[GOBJTYPE_COM_SEB] = {DrawSpriteWithPicture<&Sets::resCom_>, Light::Shaded};
    kinds[GOBJTYPE_COM_SEB2] = COMMON_SPRITE;
    // The same pictures as for COM_SEB2: only the light differs, which follows the night instead
    // of the record's alpha.
    kinds[GOBJTYPE_COM_SEB2_NIGHT] = {DrawSprite<&Sets::resCom_>, Light::Night};
    kinds[GOBJTYPE_COM_SEB2_DARK] = COMMON_SPRITE;
    kinds[GOBJTYPE_COM_IMG] = {DrawPicture, Light::Shaded};
    kinds[GOBJTYPE_EFFECT_SEB] = {DrawSpriteWithPicture<&Sets::resEffect_>, Light::Plain};
    kinds[GOBJTYPE_ICON] = {DrawCountedIcon, Light::Shaded};
    kinds[GOBJTYPE_HUMAN_SEB] = {DrawSprite<&Sets::resHuman_>, Light::Shaded};
    kinds[GOBJTYPE_POLICY_EVENTBOARD] = {DrawEventBoard, Light::Plain};
    kinds[GOBJTYPE_PLAYER_CLERKROOM] = {DrawRest, Light::Shaded};
    kinds[GOBJTYPE_PLAYER_EXP] = {DrawExperience, Light::Shaded};
    return kinds; // AUTODOOR and FUKIDASHI draw nothing
}();

// Layers of depth lie behind each other, so that far more things fit than the depth buffer can tell apart: the depth 2000 is the
// place 10000 in layer 1.
void SetDepth(Graphics& g, int depth) {
    // One layer holds 150000 / 80 = 1875 depths: depth 1874 is the place 149920 in layer 0, and
    // 1875 is the place 0 in layer 1. Division truncates toward zero, so a depth of -50 stays in
    // layer 0, at -4000.
    constexpr int STEP = 80, LAYER = 150000;
    MeshManager& meshes = g.GetMeshManager();
    meshes.CurrentDepthLayer = depth * STEP / LAYER;
    meshes.SetDepth(depth * STEP % LAYER, false);
}

// What is dark lies in moonlight: red goes first, blue stays longest. Dusk is still warm.
int MoonLight(int brightness) {
    constexpr int FOR_RED = 1600, FOR_BLUE = 620;
    // Squaring keeps the tint out of slight darkness. At 20 below full, 400 divided by either
    // number is 0 and the light stays grey; at 80 below, 6400 takes 4 from red and adds 10 to
    // blue.
    const int darkness = FULL - brightness, moon = darkness * darkness;
    return Graphics::GetColorOfRGB(brightness - moon / FOR_RED, brightness, brightness + moon / FOR_BLUE);
}

// How brightly lamps and lit windows shine: they come up soon after the night begins and go out before the morning.
int NightLight() {
    // Steps after the night began, and steps before the morning. In the last 20 the town itself gets lighter.
    constexpr std::array NIGHTEFFECT_TIME = {30, 50}, NIGHTEFFECT_FADEOUT_TIME = {50, 30};
    // -1 means that no morning is being counted down to. The countdown is asked first, because the
    // steps since nightfall alone would keep the lamps lit until the night is over. At 40 steps
    // before the morning they are at half.
    const int toMorning = GameClock::GetCntToMoning();
    if (toMorning != -1)
        return RuleMath::RateConvert(toMorning, NIGHTEFFECT_FADEOUT_TIME[0], NIGHTEFFECT_FADEOUT_TIME[1], FULL, 0);
    const int night = UserData::GetInstance().company.figures_.nightSteps;
    return RuleMath::RateConvert(night, NIGHTEFFECT_TIME[0], NIGHTEFFECT_TIME[1], 0, FULL);
}

} // namespace

// Goes through the list in the order it has, without sorting. For each record it sets the depth,
// then the modes its light and opacity ask for, draws, and takes the modes back in reverse order,
// so that none reaches the next record.
void DrawZSortObjects(Graphics& g, int typeBits) {
    const bool isShaded = AppData::GetInstance().system.HasFinePictures();
    const int night = NightLight();

    for (const DrawObject& object : DrawList::GetInstance().GetDrawObjects()) {
        // The shift binds tighter than the `&`, so this tests the bit of the record's type. A new
        // type needs a bit that still fits into an int.
        if (!(typeBits & 1 << object.type)) continue;
        SetDepth(g, object.depth);
        const Kind& kind = KINDS[object.type];
        if (!kind.draw) continue;

        // Without fine pictures nothing is darkened by alpha; the fading of night records does not
        // depend on that setting.
        const bool isDark = kind.light == Light::Shaded && isShaded && object.alpha != FULL;
        const bool isFaint = kind.light == Light::Night && night != FULL;
        const bool isClear = object.opacity != FULL;
        if (isDark) g.PushBlendMode(Graphics::BLEND_LIGHT, MoonLight(object.alpha));
        if (isFaint) g.SetRenderMode(Graphics::OP_ADD, night, FULL - night);
        if (isClear) g.PushRenderMode(Graphics::OP_ADD, object.opacity, FULL - object.opacity);
        kind.draw(g, object);
        if (isClear) g.PopRenderMode();
        // The night mode was set and not pushed, so it has to be replaced by hand with plain
        // drawing. That must come after the pop above, which returns to the mode that was there
        // before the push.
        if (isFaint) g.SetRenderMode(Graphics::OP_REPL, FULL, 0);
        if (isDark) g.PopBlendMode();
    }
}

} // namespace lumistra
