// Whether the staff shall be called for a trip to a park, for some hearts.

#include "ContentIds.h"
#include "EventIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/frame/Screens.h"
#include "game/frame/ToldScreen.h"
#include "game/trip/TripWindows.h"
#include "graphics/screen/Canvas.h"
#include "world/UserData.h"
#include "world/company/Cost.h"
#include "world/company/TripVolunteers.h"
#include "world/town/Store.h"

namespace lumistra {

namespace {

// Asks yes or no with two buttons, select_ 0 for yes and 1 for no. Only a yes that can be paid for
// leads on to the gathering, which gets the same park.
class TripCall : public SubForm {
public:
    explicit TripCall(const Ref<Store>& park) : park_(park) { type_ = TYPE_COMPANYTRIP_RECRUIT; }

private:
    Cost Price() const { return {.hearts = park_->GetParkSearchCost()}; }

    void Step() override {
        MoveCursor(select_, 2, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        // A decision on the second button and a step back both end here with nothing paid.
        if (IsDecided() && select_ == 0)
            Call();
        else if (IsDecided() || IsBack())
            Close();
    }
    void Call() {
        // The order matters: with nobody to come it refuses before any hearts are taken, and the
        // gathering is opened only once Pay has succeeded. After a refusal or a failed payment
        // this window does not close itself, so the player can still answer no.
        if (!TripVolunteers::AreThere()) return Refuse(EventIds::EVENT_CLERK0);
        if (!Price().Pay(Purse::RECORD_ID_ELSE)) return;
        Screens::Push(MakeTripGathering(park_));
        Close();
    }

    void Paint(Graphics& g) override {
        const Cost price = Price();
        DrawDialog(g, 211, 79, 160);
        DrawSecretary(g);
        NumberDrawing::Draw_heartNum(g, price.CanPay() ? content::RESCOM_SEB_NUMBER08 : content::RESCOM_SEB_NUMBER12, 120, 128,
                                     price.hearts, 2, CENTERED);
        DrawLabel(g, "お宝探しの募集をします", 121, 143, SC_WINDOW_BLACK, CENTERED, 176);
        DrawTwoButtons(g, 166, select_, "募集する", "待って!");
    }

    const Ref<Store> park_;
};

} // namespace

Ref<SubForm> MakeTripCall(const Ref<Store>& park) {
    return New<TripCall>(park);
}

TOLD_SCREEN(TripCall)

} // namespace lumistra
