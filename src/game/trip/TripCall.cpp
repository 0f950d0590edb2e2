// Whether the staff shall be called for a trip to a park, for some hearts.

#include "ContentIds.h"
#include "EventIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/company/Cost.h"
#include "world/company/Workplaces.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

class TripCall : public SubForm {
    Cost Price() const { return {.hearts = store_->GetParkSearchCost()}; }

    void Step() override {
        MoveCursor(select_, 2, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        if (IsDecided() && select_ == 0)
            Call();
        else if (IsDecided() || IsBack())
            Close();
    }
    void Call() {
        const auto isFree = [](const Ref<GuestData>& clerk) { return Workplaces::IsFreeToGo(*clerk); };
        if (std::ranges::none_of(UserData::GetInstance().staff.clerkDataList_.Elements(), isFree))
            return Refuse(EventIds::EVENT_CLERK0);
        if (!Price().Pay(Purse::RECORD_ID_ELSE)) return;
        const Ref<SubForm> gathering = Make(TYPE_COMPANYTRIP_RECRUITANIME);
        gathering->store_ = store_;
        Screens::Push(gathering);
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
};

} // namespace

MAKE_SCREEN(TripCall)

} // namespace lumistra
