// What can be done with one of the player's shops: opening hours, admission, a visit, a look at its place, giving it up.

#include "EventIds.h"
#include "game/frame/DimView.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/goods/GoodsWindows.h"
#include "game/map/GameForm.h"
#include "game/map/GameView.h"
#include "game/map/TownForm.h"
#include "game/shops/ShopWindows.h"
#include "game/town/TownWindows.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/company/DelegatedShops.h"
#include "world/shop/Map.h"
#include "world/tables/OpeningHoursData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <string>
#include <utility>
#include <vector>

namespace lumistra {

namespace {

// Shows a menu for one shop and runs the member function that belongs to the chosen entry. Entries
// builds the list afresh for each Step and each Paint, and select_ is a position in it. Shops that
// take admission have one entry more, which shifts the later positions and the layout, so input
// and drawing must use the same list. The entries push further windows, except for the visit,
// which changes the view.
class ShopMenu : public SubForm {
public:
    explicit ShopMenu(const Ref<Map>& shop) : shop_(shop) { type_ = TYPE_STORE_MENU; }

private:
    const Ref<Map> shop_;

    struct Entry {
        const char *name, *help;
        void (ShopMenu::*open)();
        // The default lets entries that never carry a new mark leave this out.
        bool isNew = false;
    };
    // Reads the new marks on each call, so a mark that has been forgotten is gone the next time
    // the menu is painted.
    std::vector<Entry> Entries() const {
        std::vector<Entry> entries = {
            {"営業時間 <0>", "全店舗の時間を変更(翌月から反映)", &ShopMenu::OpenHours, OpeningHoursData::IsExistNew()},
            {"店舗に移動する", "店舗に移動します", &ShopMenu::Visit},
            {"詳細を見る", "詳細を確認します", &ShopMenu::ShowPlace},
            {"<co=FC0000>店舗を手放す</co>", "店舗を手放します", &ShopMenu::GiveUp}};
        // Goes in second place: four entries become five, and the visit moves from position 1 to
        // 2. Code that looks for a certain entry should therefore compare its function, not its
        // position.
        if (TakesAdmission())
            entries.insert(entries.begin() + 1, {"入場料の設定", "入場料を設定します", &ShopMenu::OpenAdmission,
                                                 UserData::GetInstance().company.ChEventFlg(Company::EVENTFLG_NEWMARK_TICKET)});
        return entries;
    }
    Store& Shop() const { return *shop_->store_; }
    bool TakesAdmission() const { return Shop().GetStoreFormData().regiType_ == StoreFormData::REGITYPE_ADMISSION; }
    // Without the test, leaving the menu of a shop that has no admission entry would clear a mark
    // the player never saw there.
    void ForgetNewAdmission() const {
        if (TakesAdmission()) UserData::GetInstance().company.OffEventFlg(Company::EVENTFLG_NEWMARK_TICKET);
    }

    void Step() override {
        const std::vector<Entry> entries = Entries();
        MoveCursor(select_, static_cast<int>(entries.size()), Canvas::KEY_UP, Canvas::KEY_DOWN);
        // Returns at once, because the function may have pushed a window or changed the view; the
        // back key is not looked at in the same step.
        if (IsDecided()) return (this->*entries[select_].open)();
        if (!IsBack()) return;
        // Going back drops both marks, also when the entries that carry them were not opened.
        ForgetNewAdmission();
        OpeningHoursData::ForgetNew();
        Close();
    }

    void OpenHours() {
        AppData::GetInstance().events.ExecEventOnce(EventIds::EVENT_INIT_MENU_OPENINGHOUR);
        Push(MakeOpeningHours(shop_));
    }
    void OpenAdmission() {
        Push(MakeAdmissionPrice(shop_));
        ForgetNewAdmission();
    }
    // From the town, the town form itself leads to the shop. Otherwise the camera is set to the
    // shop's map first and the game form changes over from the old one.
    void Visit() {
        UserData& player = UserData::GetInstance();
        ForgetNewAdmission();
        if (player.camera.isTownField_)
            return Screens::GetInstance().frmTown_->GoMainForm(shop_->mapIndex_, GameForm::STATE_MAIN);
        // Sets the new index and keeps the old one in one go: from map 0 to shop map 2 the camera
        // holds 2 and before is 0, which ChangeMap still needs.
        const int before = std::exchange(player.camera.nowMapIndex_, shop_->mapIndex_);
        Screens::GetInstance().frmGame_->ChangeMap(false, before, GameForm::STATE_MAIN);
        FormManager::GetInstance()->ChangeView(Screens::GetInstance().frmGame_);
    }
    void ShowPlace() { Push(MakeTownTileCard(Shop().GetMapchipTown())); }
    void GiveUp() {
        // The entry stays in the menu even if the shop cannot be given up; the refusal comes only
        // when it is chosen. Otherwise this just opens the next window and leaves the shop as it
        // is.
        if (!MayBeDelegated(Shop())) return Refuse(EventIds::EVENT_NOT_STORE_RELEASE);
        Push(MakeHandOver(shop_));
    }

    void Paint(Graphics& g) override {
        constexpr int STEP = 28;
        DimView(g);
        const std::vector<Entry> entries = Entries();
        // A fifth entry needs 28 more, shared as 14 above and 14 below. Four entries run from 80
        // to 164 with the bar at 191, five from 66 to 178 with the bar at 205, so the gap of 27
        // stays.
        const int top = TakesAdmission() ? 36 : 50, bottom = TakesAdmission() ? 205 : 191;
        const std::string number = std::to_string(Shop().figures_.number);
        const int nextHours = UserData::GetInstance().company.figures_.nextOpeningHours;
        const std::string hours = AppData::GetInstance().tables.openingHoursData_[nextHours].GetOpeningHourStr();
        DrawTitleBar(g, 0, top, 240);
        // The tab separates the values for the two places in the text: the number fills the first,
        // the name the second.
        DrawLabel(g, LT("<0>号店 <1>", number + "\t" + Shop().GetStoreFormData().name_), 120, top + 4, SC_WINDOW_WHITE, CENTERED,
                  220);
        for (int i = 0, y = top + 30; i < static_cast<int>(entries.size()); ++i, y += STEP) {
            const Entry& entry = entries[i];
            Draw_winSelectBox(g, 50, y, 139, i == select_, GameView::VALUE_SELECT, i);
            // All names get the hours, but only the first entry has a place for them.
            const std::string name = LT(entry.name, hours);
            // Compares the function because this entry is at position 3 or 4, depending on
            // admission.
            if (entry.open == &ShopMenu::GiveUp)
                DrawStringBold2_colorAndFontSize(g, name, 120, y + 5, SC_WINDOW_RED, SC_WINDOW_WHITE, 12, CENTERED);
            else
                DrawLabel(g, name, 120, y + 5, SC_WINDOW_WHITE, CENTERED, 130);
            if (entry.isNew) Draw_newMark(g, 32, y + 5);
            if (i == select_) DrawFinger(g, 191, y + 12);
        }
        DrawTitleBar(g, 0, bottom, 240);
        DrawLabel(g, entries[select_].help, 120, bottom + 4, SC_WINDOW_WHITE, CENTERED, 225);
    }
};

} // namespace

Ref<SubForm> MakeShopMenu(const Ref<Map>& shop) {
    return New<ShopMenu>(shop);
}

} // namespace lumistra
