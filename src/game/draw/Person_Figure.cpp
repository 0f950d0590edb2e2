// How a person looks: pose, face and what it holds in its hands.

#include "game/draw/Person.h"

#include "ContentIds.h"
#include "game/draw/Motion.h"
#include "world/AppData.h"
#include "world/person/Human.h"
#include "world/tables/GuestData.h"

#include <algorithm>

namespace lumistra {

using namespace content;

namespace {

constexpr int FACE_SET = 24; // the sprite animation of all faces

// Mascots wear the head of their suit. There are ten; suit 20 is suit 10 in a festive coat.
constexpr int FIRST_SUIT = 10, LAST_SUIT = 20, FIRST_SUIT_FACE = 350;

// --- Held things, for each facing and each frame of the body. Poses have up to four frames; what is left out never shows.

using Places = HumanTables::StepOffsets;
using Steps = std::array<HumanTables::Offset, 4>;
constexpr Places Sides(Steps right, Steps left) {
    return {right, right, left, left};
}

constexpr Places SHOPBAG = {Steps{{{6, -3}, {6, -2}, {6, -3}, {6, -2}}}, Steps{{{7, -3}, {7, -2}, {7, -3}, {7, -2}}},
                            Steps{{{-7, -3}, {-7, -2}, {-7, -3}, {-7, -2}}}, Steps{{{-6, -3}, {-6, -2}, {-6, -3}, {-6, -2}}}};
constexpr Places CART = {Steps{{{12, -2}, {11, -2}, {12, -2}, {11, -2}}}, Steps{{{10, 0}, {9, 0}, {10, 0}, {9, 0}}},
                         Steps{{{-10, 0}, {-9, 0}, {-10, 0}, {-9, 0}}}, Steps{{{-12, -2}, {-11, -2}, {-12, -2}, {-11, -2}}}};
constexpr Places BROOM = {Steps{{{5, 3}, {5, 3}}}, Steps{{{4, 3}, {5, 3}}}, Steps{{{-4, 3}, {-5, 3}}}, Steps{{{-5, 3}, {-5, 3}}}};
constexpr Places FRYPAN = Sides({{{7, 3}, {6, 3}}}, {{{-7, 3}, {-6, 3}}});
constexpr Places POT_OR_KNIFE = Sides({{{5, 3}, {4, 3}}}, {{{-5, 3}, {-4, 3}}});
constexpr Places CALLING_TOOL = Sides({{{16, 3}}}, {{{-16, 3}}});

// A row serves all ids up to its last one. Tools have pictures for both frames of the work, everything else only for facings.
struct HeldKind {
    int firstId, lastId;
    int img, seb;
    const Places* places;
    bool hasSteps;
};
constexpr HeldKind HELD_KINDS[] = {
    {Human::HAVEOBJ_SHOPBAG, Human::HAVEOBJ_SHOPBAG, RESCOM_IMG_SHOPBAG, RESCOM_SEB_SHOPBAG00, &SHOPBAG, false},
    {Human::HAVEOBJ_CART, Human::HAVEOBJ_CART, RESCOM_IMG_HO_CART, RESCOM_SEB_HO_CART, &CART, false},
    {Human::HAVEOBJ_SHOPBAG00, Human::HAVEOBJ_SHOPBAG04, RESCOM_IMG_SHOPBAG00, RESCOM_SEB_SHOPBAG00, &SHOPBAG, false},
    {Human::HAVEOBJ_C_BROOM, Human::HAVEOBJ_C_BROOM, RESCOM_IMG_C_BROOM, RESCOM_SEB_C_BROOM, &BROOM, true},
    {Human::HAVEOBJ_C_CO_FRYPAN, Human::HAVEOBJ_C_CO_FRYPAN, RESCOM_IMG_C_CO_FRYPAN, RESCOM_SEB_C_CO_FRYPAN, &FRYPAN, true},
    {Human::HAVEOBJ_C_CO_POT, Human::HAVEOBJ_C_CO_POT, RESCOM_IMG_C_CO_POT, RESCOM_SEB_C_CO_POT, &POT_OR_KNIFE, true},
    {Human::HAVEOBJ_C_CO_KNIFE, Human::HAVEOBJ_C_CO_KNIFE, RESCOM_IMG_C_CO_KNIFE, RESCOM_SEB_C_CO_KNIFE, &POT_OR_KNIFE, true},
    {Human::HAVEOBJ_C_SP_MIKE, Human::HAVEOBJ_C_SP_MIKE, RESCOM_IMG_C_SP_MIKE, RESCOM_SEB_C_SP_MIKE, &CALLING_TOOL, false},
    {Human::HAVEOBJ_C_SP_MEGAPHONE, Human::HAVEOBJ_C_SP_MEGAPHONE, RESCOM_IMG_C_SP_MEGAPHONE, RESCOM_SEB_C_SP_MEGAPHONE,
     &CALLING_TOOL, false},
    {Human::HAVEOBJ_C_SP_LOUDSPEAKER, Human::HAVEOBJ_C_SP_LOUDSPEAKER, RESCOM_IMG_C_SP_LOUDSPEAKER, RESCOM_SEB_C_SP_LOUDSPEAKER,
     &CALLING_TOOL, false},
};

// --- The person

// Feet move while somebody gets on, and only then. Other poses rest where FLG_ANIME is off.
bool IsInMotion(const Human& human) {
    if (human.seb_ != Human::SEB_H_WALK && human.seb_ != Human::SEB_H_BICYCLE_MOVE) return human.flag_ & Human::FLG_ANIME;
    return human.pos_.x_ != human.old_pos.x_ || human.pos_.z_ != human.old_pos.z_;
}

// How somebody walks depends on what is carried.
int PoseNumberOf(const Human& human) {
    if (human.seb_ != Human::SEB_H_WALK) return human.seb_;
    if (human.IsHaveObject()) return Human::SEB_H_WALK_CART;
    return human.haveIconList_.empty() ? Human::SEB_H_WALK : Human::SEB_H_WALK_HAVE;
}

Figure Dressed(const Human& human, int faceImg, int bodyImg, int animeIndex) {
    const int scale = human.scale_, anime = PoseNumberOf(human);
    const Human::Pose& pose = Human::GetPose(anime);
    const std::size_t step = static_cast<std::size_t>(animeIndex), direct = static_cast<std::size_t>(human.direct_);
    const Human::Offset face = pose.facePlaces->at(direct).at(step);
    const Human::Mood mood = pose.smiles && human.smileCnt_ > 0 ? Human::MOOD_GLAD : pose.moods[step];

    int faceY = face.y;
    if (!human.IsClerk())
        faceY += AppData::GetInstance().tables.guestDataFaceImgY_[bodyImg];
    else if (bodyImg >= FIRST_SUIT && bodyImg <= LAST_SUIT)
        faceImg = FIRST_SUIT_FACE + bodyImg % 10;
    const int bodySheet = anime == Human::SEB_H_BICYCLE_MOVE ? RESHUMAN_IMG_BICYCLE00 : bodyImg;
    return {{0, 0, pose.set + human.direct_, bodySheet, pose.frames[step], scale},
            {face.x * scale / 100, faceY * scale / 100, FACE_SET, faceImg, Human::GetFaceFrame(mood, human.direct_), scale}};
}

} // namespace

std::optional<HeldPicture> PictureOfHeld(int haveObj, int direct, int step) {
    const auto kind = std::find_if(std::begin(HELD_KINDS), std::end(HELD_KINDS),
                                   [&](const HeldKind& row) { return row.firstId <= haveObj && haveObj <= row.lastId; });
    if (kind == std::end(HELD_KINDS)) return std::nullopt;

    const Human::Offset place = (*kind->places)[direct][step];
    // The set begins with the four pictures of the basket, and each bag follows with four of its own.
    const bool isBag = haveObj >= Human::HAVEOBJ_SHOPBAG00 && haveObj <= Human::HAVEOBJ_SHOPBAG04;
    const int bagFrames = isBag ? FACINGS * (haveObj - Human::HAVEOBJ_SHOPBAG00 + 1) : 0;
    const int frame = kind->hasSteps ? step + 2 * direct : direct + bagFrames;
    return HeldPicture{place.x, place.y, kind->img, kind->seb, frame, FacesViewer(direct) ? 1 : -1};
}

Figure FigureOf(const Human& human) {
    const bool isInWindow = !human.map_;
    if (isInWindow) return Dressed(human, human.faceImg_, human.bodyImg_, human.animeIndex_);

    const int frame = IsInMotion(human) ? human.sebCnt_ : 0;
    int step = Human::GetAnimeIndex(human.seb_, frame);
    if (human.seb_ == Human::SEB_H_WALK) {
        if (human.flag_ & Human::FLG_RUN && human.IsRunState())
            step = StepOf(frame, 4, 3);
        else if (human.flag_ & Human::FLG_MOVE_SLOW)
            step = StepOf(frame, 4);
    }
    const GuestData& data = human.GetGuestData();
    const int uniform = data.career_.uniform;
    return Dressed(human, data.faceImg_, human.IsClerk() ? GuestData::GetBodyImg(data.gender_, uniform) : data.bodyImg_, step);
}

} // namespace lumistra
