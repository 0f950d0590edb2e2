#pragma once
// What the windows of the company trip are drawn with: the park behind the staff, and numbers on a golden plate.

#include "ContentIds.h"
#include "core/Ref.h"
#include "game/notice/EventWindow.h"

#include <string>
#include <vector>

namespace lumistra {

class TripScene : public SubForm {
protected:
    TripScene() = default;
    TripScene(int type, const Ref<Store>& park) : park_(park) { type_ = type; }

    static constexpr int GROUND = content::RESCOMSP_IMG_WIN_EVENTBACK01, FEET = 153, BUBBLE = 102;
    using Party = std::vector<Ref<GuestData>>;

    static Party TheParty();
    static std::string ParkName(const Store& park);
    static void PaintPark(Graphics& g, std::string_view title);
    static void PaintPlate(Graphics& g, int x, int y, int width);         // 16 high
    static void PaintStamina(Graphics& g, int y, int stamina, int color); // in the middle
    // takesTouch: not while the answer plays
    static void PaintButton(Graphics& g, int x, int y, int width, int number, int selected, const char* label,
                            bool takesTouch = true);
    static void PaintFinger(Graphics& g, int seb, int x, int y, bool moves); // one of content::RESCOM_SEB_FINGER_...
    // lift: how high he is in the air
    static void PaintFigure(Graphics& g, const Ref<GuestData>& clerk, int x, int y, const PersonPose& pose, int lift = 0);

    const Ref<Store> park_; // to which it goes; none in TripRetry
};

} // namespace lumistra
