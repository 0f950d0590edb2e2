/*
 * Gives notices their common course. Tell() fills play_ with title, lines, places and cues, and
 * InviteThree() adds visitors to it. The mood Tell() stores in isSad_ later steers the visitors'
 * motion and the darkness of the stage, which is why it has to be called first. At the end End()
 * hands over the gift through Grant() and closes. The remaining functions paint pictures for the
 * frame or choose people to invite.
 */
#include "game/notice/NoticeWindow.h"

#include "core/Rgb.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/kit/Lib_Random.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipTownData.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"

namespace lumistra {

void NoticeWindow::Tell(const char* title, std::vector<Line> lines, int jingle, bool isSad) {
    isSad_ = isSad;
    jingle_ = jingle;
    const Motion motion = isSad ? WEEP : APPLAUD;
    // Replaces the whole play, so changes to places, cues or ground made before this call are
    // lost.
    play_ = {.title = title,
             .lines = std::move(lines),
             .places = {54, 186},
             .feet = FEET + 4,
             .cues = {{PRESIDENT, motion, UNROLLED, FOR_GOOD}, {SECRETARY, motion, UNROLLED, FOR_GOOD}},
             .marks = {UNROLLED}};
}

void NoticeWindow::InviteThree(std::vector<Ref<GuestData>> people) {
    static constexpr int PLACES[] = {179, 199, 219};
    // Of five people the first three stay; fewer are taken as they are, and an empty list is
    // allowed.
    people.resize(std::min(people.size(), std::size(PLACES)));
    cast_ = std::move(people);
    // The secretary moves from the right side to 31 to make room for the visitors.
    play_.places = {54, 31};
    for (std::size_t i = 0; i < cast_.size(); ++i) {
        play_.places.push_back(PLACES[i]);
        // The visitor's number must match both the place just added and the index in cast_, so all
        // three lists grow in the same order.
        play_.cues.push_back({VISITOR + static_cast<int>(i), isSad_ ? WEEP : CHEER, UNROLLED, FOR_GOOD});
    }
}

void NoticeWindow::End() {
    Grant();
    Close();
}

void NoticeWindow::StepRise(CountUp& value, bool soundsWhenSkipped) {
    value.Step();
    // The phase is read before Press() is called below, since the sound depends on whether the
    // press came while the value was still waiting.
    const bool isPressed = IsDecided() && !value.IsEnding(), skipsTheMove = isPressed && value.GetPhase() == CountUp::WAITS;
    if (value.HasBegunToMove() || (soundsWhenSkipped && skipsTheMove))
        AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN2);
    // Names the base's End() on purpose: a derived End() may only turn a page, and the notice
    // would then not close.
    if (isPressed && value.Press()) NoticeWindow::End();
}

void NoticeWindow::PaintStage(Graphics& g) const {
    constexpr int DARKENED = 180;
    if (isSad_) {
        g.SetRenderMode(Graphics::OP_REPL, DARKENED, 0);
        PaintGround(g, play_.ground); // over the light one
        // Back to normal drawing, or frame and picture would be darkened as well.
        g.SetRenderMode();
    }
    Draw_event02Back(g, 84, 82, 0, 0, 72, 72);
    Draw_winEventRect(g, 82, 80);
    g.ClipRect(84, 82, 72, 72);
    PaintPicture(g);
    g.PopClip();
}

void NoticeWindow::PaintPlate(Graphics& g, std::string_view text, int y) {
    constexpr int PLATE = Rgb(0xFCF8F0), ORANGE = Rgb(0xFF7725);
    g.FillRect(86, static_cast<float>(y), 68, 14, PLATE);
    DrawLabel(g, text, 120, y + 2, ORANGE, CENTERED, 66);
}

void NoticeWindow::PaintBuilding(Graphics& g, const MapchipTownData& chip, int lift) {
    constexpr int BEHIND_PEOPLE = 10; // so that large ground is whole
    DrawTownChip(g, chip, BOX_X, BOX_FLOOR - BEHIND_PEOPLE - lift);
}

void NoticeWindow::PaintShop(Graphics& g, const Tile& place, int number) {
    const Ptr<const MapchipTown> tile = MapTown::GetMapchip(place);
    // A place without a building on it is shown with row 0 of the table.
    const MapchipTownData& chip = tile ? tile->GetMapchipTownData() : AppData::GetInstance().tables.mapchipTownData_[0];
    PaintBuilding(g, chip);
    PaintShopNumber(g, 90, 86, number);
}

void NoticeWindow::PaintAnyShop(Graphics& g, int lift) {
    if (!MapchipTownData::storeList.empty()) PaintBuilding(g, *MapchipTownData::storeList.front(), lift);
}

// Those who work in shops come first; a small staff may show the same person twice. Without any, the townsperson comes who is
// mayor when nobody else is.
std::vector<Ref<GuestData>> NoticeWindow::ThreeOfTheStaff() {
    constexpr std::size_t WANTED = 3;
    std::vector<Ref<GuestData>> people;
    const auto add = [&](const Ref<GuestData>& clerk) {
        // Skips empty references, such as a clerk whose weak link has expired, and stops taking
        // people at three.
        if (clerk && people.size() < WANTED) people.push_back(clerk);
    };
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_)
        for (const auto& clerk : map->clerkDatas_) add(clerk.Lock());
    for (const Ref<GuestData>& clerk : UserData::GetInstance().staff.clerkDataList_) add(clerk);
    if (people.empty()) add(AppData::GetInstance().tables.guestData_[AppData::GetInstance().tables.guestData_.Length() - 1]);
    // Mixes only those already chosen, so chance decides where they stand but not who comes.
    Lib::Generator().Shuffle(people);
    return people;
}

// Returns all matches, perhaps none. As they are shuffled, the first three that InviteThree()
// keeps are a random choice.
std::vector<Ref<GuestData>> NoticeWindow::NewGuests() {
    std::vector<Ref<GuestData>> people;
    for (const Ref<GuestData>& guest : AppData::GetInstance().tables.guestData_)
        if (guest->charaType_ == GuestData::CHARATYPE_GUEST && guest->state_ != GuestData::STATE_FINDED) people.push_back(guest);
    Lib::Generator().Shuffle(people);
    return people;
}

} // namespace lumistra
