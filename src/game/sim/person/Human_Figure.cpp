// How a person looks: pose, face and what it holds in its hands.

#include "game/data/GuestData.h"
#include "game/data/MapchipData.h"
#include "game/main/AppData.h"
#include "game/sim/person/Human.h"
#include "game/sim/shop/Group.h"
#include "game/sim/shop/Map.h"

#include "ContentIds.h"

namespace lumistra {
namespace {

constexpr int FACE_SET = 24;

// Mascots wear a head that belongs to their suit.
constexpr int FIRST_SUIT = 10, LAST_SUIT = 20, FIRST_SUIT_FACE = 350;

// --- Held things, for each facing and each frame of the body

using Places = HumanTables::StepOffsets;
using Steps = std::array<HumanTables::Offset, 4>;
// Facings 0 and 1 share the right-hand row, 2 and 3 the left-hand one. Steps that a shorter list
// leaves out are value-initialised, so a row needs an entry for every step its object is really
// drawn at.
constexpr Places Sides(Steps right, Steps left) {
    return {right, right, left, left};
}

// Indexed by facing, then by walking step. The y value alternates between -3 and -2, so the bag
// bobs by one pixel; facing 3 mirrors facing 0, and facing 2 mirrors facing 1.
constexpr Places SHOPBAG = {Steps{{{6, -3}, {6, -2}, {6, -3}, {6, -2}}}, Steps{{{7, -3}, {7, -2}, {7, -3}, {7, -2}}},
                            Steps{{{-7, -3}, {-7, -2}, {-7, -3}, {-7, -2}}}, Steps{{{-6, -3}, {-6, -2}, {-6, -3}, {-6, -2}}}};
constexpr Places CART = {Steps{{{12, -2}, {11, -2}, {12, -2}, {11, -2}}}, Steps{{{10, 0}, {9, 0}, {10, 0}, {9, 0}}},
                         Steps{{{-10, 0}, {-9, 0}, {-10, 0}, {-9, 0}}}, Steps{{{-12, -2}, {-11, -2}, {-12, -2}, {-11, -2}}}};
// Two entries per facing are enough here, because the work has two frames. On facings 1 and 2 the
// broom also sweeps one pixel sideways between them.
constexpr Places BROOM = {Steps{{{5, 3}, {5, 3}}}, Steps{{{4, 3}, {5, 3}}}, Steps{{{-4, 3}, {-5, 3}}}, Steps{{{-5, 3}, {-5, 3}}}};
constexpr Places FRYPAN = Sides({{{7, 3}, {6, 3}}}, {{{-7, 3}, {-6, 3}}});
constexpr Places POT_OR_KNIFE = Sides({{{5, 3}, {4, 3}}}, {{{-5, 3}, {-4, 3}}});
constexpr Places CALLING_TOOL = Sides({{{16, 3}}}, {{{-16, 3}}});

// A row serves all ids up to its last one. Tools have pictures for both frames of the work, everything else only for facings.
struct HeldKind {
    // Both ends are inclusive. The first matching row wins, so ranges must not overlap.
    int firstId, lastId;
    int img, seb;
    const Places* places;
    bool hasSteps;
};
constexpr HeldKind HELD_KINDS[] = {
    {Human::HAVEOBJ_SHOPBAG, Human::HAVEOBJ_SHOPBAG, content::RESCOM_IMG_SHOPBAG, content::RESCOM_SEB_SHOPBAG00, &SHOPBAG, false},
    {Human::HAVEOBJ_CART, Human::HAVEOBJ_CART, content::RESCOM_IMG_HO_CART, content::RESCOM_SEB_HO_CART, &CART, false},
    {Human::HAVEOBJ_SHOPBAG00, Human::HAVEOBJ_SHOPBAG04, content::RESCOM_IMG_SHOPBAG00, content::RESCOM_SEB_SHOPBAG00, &SHOPBAG,
     false},
    {Human::HAVEOBJ_C_BROOM, Human::HAVEOBJ_C_BROOM, content::RESCOM_IMG_C_BROOM, content::RESCOM_SEB_C_BROOM, &BROOM, true},
    {Human::HAVEOBJ_C_CO_FRYPAN, Human::HAVEOBJ_C_CO_FRYPAN, content::RESCOM_IMG_C_CO_FRYPAN, content::RESCOM_SEB_C_CO_FRYPAN,
     &FRYPAN, true},
    {Human::HAVEOBJ_C_CO_POT, Human::HAVEOBJ_C_CO_POT, content::RESCOM_IMG_C_CO_POT, content::RESCOM_SEB_C_CO_POT, &POT_OR_KNIFE,
     true},
    {Human::HAVEOBJ_C_CO_KNIFE, Human::HAVEOBJ_C_CO_KNIFE, content::RESCOM_IMG_C_CO_KNIFE, content::RESCOM_SEB_C_CO_KNIFE,
     &POT_OR_KNIFE, true},
    {Human::HAVEOBJ_C_SP_MIKE, Human::HAVEOBJ_C_SP_MIKE, content::RESCOM_IMG_C_SP_MIKE, content::RESCOM_SEB_C_SP_MIKE,
     &CALLING_TOOL, false},
    {Human::HAVEOBJ_C_SP_MEGAPHONE, Human::HAVEOBJ_C_SP_MEGAPHONE, content::RESCOM_IMG_C_SP_MEGAPHONE,
     content::RESCOM_SEB_C_SP_MEGAPHONE, &CALLING_TOOL, false},
    {Human::HAVEOBJ_C_SP_LOUDSPEAKER, Human::HAVEOBJ_C_SP_LOUDSPEAKER, content::RESCOM_IMG_C_SP_LOUDSPEAKER,
     content::RESCOM_SEB_C_SP_LOUDSPEAKER, &CALLING_TOOL, false},
};

// Tools belong to one kind of work; bags and carts go everywhere.
bool Fits(int haveObj, int seb) {
    if (haveObj == Human::HAVEOBJ_C_BROOM) return seb == Human::SEB_H_CLERK_CLEAN;
    // This range test and the next one lean on the numeric order of the ids: a new id placed
    // between the first and the last of a group becomes one of its tools.
    if (haveObj >= Human::HAVEOBJ_C_CO_FRYPAN && haveObj <= Human::HAVEOBJ_C_CO_KNIFE) return seb == Human::SEB_H_CLERK_COOK;
    if (haveObj >= Human::HAVEOBJ_C_SP_MIKE && haveObj <= Human::HAVEOBJ_C_SP_LOUDSPEAKER)
        return seb == Human::SEB_H_CLERK_BARKER;
    return haveObj != Human::HAVEOBJ_NONE;
}

} // namespace

// Gives nothing for an id that no row covers. The facing and the step are used directly as
// indices, so both must lie within the offset tables.
std::optional<Human::HaveObjDrawParam> Human::GetHaveObjDrawParam(int haveObj, int direct, int sebF) {
    const auto kind = std::find_if(std::begin(HELD_KINDS), std::end(HELD_KINDS),
                                   [&](const HeldKind& row) { return row.firstId <= haveObj && haveObj <= row.lastId; });
    if (kind == std::end(HELD_KINDS)) return std::nullopt;

    const Offset place = (*kind->places)[static_cast<std::size_t>(direct)][static_cast<std::size_t>(sebF)];
    // The first four pictures of the bags' set are those of the basket.
    const int bagFrames = haveObj >= HAVEOBJ_SHOPBAG00 && haveObj <= HAVEOBJ_SHOPBAG04 ? FACINGS * (haveObj - HAVEOBJ_CART) : 0;
    // Tools store two pictures per facing, so facing 2 at step 1 is picture 5. Other things have
    // one per facing, and the numbered bags skip one block of facings for each id past the cart,
    // which ties this to the order of the ids.
    const int frame = kind->hasSteps ? sebF + 2 * direct : direct + bagFrames;
    const bool facesViewer = direct == 1 || direct == 2;
    return HaveObjDrawParam{place.x, place.y, kind->img, kind->seb, frame, facesViewer ? 1 : -1};
}

// False also for a tool that is still set while the animation belongs to other work.
bool Human::IsHaveObject() const {
    return Fits(haveObj_, seb_);
}

// Cleaning is the one animation that hands out its tool here. For the others an object is only
// taken away once it no longer fits, for example the broom when cleaning ends.
void Human::Update_haveObj() {
    if (seb_ == SEB_H_CLERK_CLEAN)
        SetHaveObj(HAVEOBJ_C_BROOM);
    else if (!IsHaveObject())
        SetHaveObj(HAVEOBJ_NONE);
}

bool Human::IsRunState() const {
    const Human* pace = this;
    // A guest in a group takes both the running flag and the floor from the leader, so that the
    // group changes pace together.
    if (IsGuest() && group_ && group_->GetLeader()) pace = group_->GetLeader();
    if (!(pace->flag_ & FLG_RUN) || !pace->map_) return false;
    const MapchipData* floor = pace->map_->GetMapchipData(pace->address_);
    return floor && floor->setPlace_ == MapchipData::SETPLACE_OUTSTORE;
}

Human::DrawParam Human::SetDrawParam() const {
    if (!map_) return SetDrawParam(faceImg_, bodyImg_, seb_, animeIndex_, scale_); // dressed for a window

    // Without the animation flag the pose stays at the step for count 0, whatever the counter
    // says.
    const int frame = flag_ & FLG_ANIME ? sebCnt_ : 0;
    int step = GetAnimeIndex(seb_, frame);
    if (seb_ == SEB_H_WALK) {
        // The own flag is tested as well, since IsRunState may have looked at the leader's.
        // Running changes step every 3 counts and slow walking every 6: count 7 gives step 2 when
        // running, step 1 when slow.
        if (flag_ & FLG_RUN && IsRunState())
            step = frame % 12 / 3;
        else if (flag_ & FLG_MOVE_SLOW)
            step = frame % 24 / 6;
    }
    const GuestData& data = GetGuestData();
    return SetDrawParam(data.faceImg_,
                        IsClerk() ? GuestData::GetBodyImg(data.gender_, data.clerkInfo_[GuestData::CLERKINFO_UNIFORM])
                                  : data.bodyImg_,
                        seb_, step, scale_);
}

Human::DrawParam Human::SetDrawParam(int faceImg, int bodyImg, int seb, int animeIndex, int scale) const {
    int anime = seb;
    // Anything that fits the walk, a bag included, uses the cart's walking pose. Icons matter only
    // when no such object is held.
    if (seb == SEB_H_WALK) anime = IsHaveObject() ? SEB_H_WALK_CART : haveIconList_.empty() ? SEB_H_WALK : SEB_H_WALK_HAVE;
    const Pose& pose = GetPose(anime);
    const std::size_t step = static_cast<std::size_t>(animeIndex), direct = static_cast<std::size_t>(direct_);
    const Offset face = pose.facePlaces->at(direct).at(step);
    // A running smile replaces the mood of the step, but only in poses that allow it.
    const Mood mood = pose.smiles && smileCnt_ > 0 ? MOOD_GLAD : pose.moods[step];

    int faceY = face.y;
    if (!IsClerk())
        faceY += AppData::GetInstance().guestDataFaceImgY_[bodyImg];
    else if (bodyImg >= FIRST_SUIT && bodyImg <= LAST_SUIT)
        faceImg = FIRST_SUIT_FACE + bodyImg % 10;
    // The sheet is swapped after the face has been placed, so on a bicycle the face height still
    // follows the person's own body. For a clerk's suit, body 13 has already led to face 353.
    const int bodySheet = anime == SEB_H_BICYCLE_MOVE ? content::RESHUMAN_IMG_BICYCLE00 : bodyImg;
    // Each pose has its sets for the facings in a row. Scale is a percentage: a face offset of 12
    // at scale 50 becomes 6.
    return {{0, 0, pose.set + direct_, bodySheet, pose.frames[step], scale},
            {face.x * scale / 100, faceY * scale / 100, FACE_SET, faceImg, GetFaceFrame(mood, direct_), scale}};
}

} // namespace lumistra
