#pragma once
// News for the player: a picture in a frame, the president and the secretary beside it, and two or three lines. The first press
// unrolls the lines, the second one ends the notice. A notice says what it shows and what it gives.

#include "core/Ref.h"
#include "game/notice/CountUp.h"
#include "game/notice/EventWindow.h"
#include "world/GameConstants.h"

#include <string_view>
#include <vector>

namespace lumistra {

class NoticeWindow : public EventWindow {
protected:
    static constexpr int JINGLE_JOY = GameConstants::RESSOUND_SND_SE_YOROKOBI,
                         JINGLE_SORROW = GameConstants::RESSOUND_SND_SE_KANASHIMI,
                         JINGLE_FANFARE = GameConstants::RESSOUND_SND_SE_FANFARE, SILENT = -1;
    static constexpr int BOX_X = 120, BOX_FLOOR = 143; // where a picture's ground has its middle

    // isSad: all weep on a darkened stage.
    void Tell(const char* title, std::vector<Line> lines, int jingle = JINGLE_JOY, bool isSad = false);
    void InviteThree(std::vector<Ref<GuestData>> people); // to the right of the frame; after Tell

    virtual void PaintPicture(Graphics&) const {}
    virtual void Grant() {} // once, as the notice ends

    void End() override;
    // On a page of its own a value rises; the notice ends with it.
    void StepRise(CountUp& value, bool soundsWhenSkipped = false);
    void PaintStage(Graphics& g) const override;

    static void PaintPlate(Graphics& g, std::string_view text, int y = 84);            // a name over the picture
    static void PaintBuilding(Graphics& g, const MapchipTownData& chip, int lift = 0); // its ground on the floor, or higher
    static void PaintShop(Graphics& g, const Tile& place, int number);                 // a shop in town, with its number
    static void PaintAnyShop(Graphics& g, int lift = 0);                               // which stands for all

    static std::vector<Ref<GuestData>> ThreeOfTheStaff();
    static std::vector<Ref<GuestData>> NewGuests(); // all who have not come yet

private:
    bool isSad_ = false;
};

} // namespace lumistra
