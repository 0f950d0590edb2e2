/*
 * Runs the menu: it gathers the open entries of each category, moves a cursor through two columns
 * and turns the chosen entry into a window. In each step page_ decides which column handles the
 * keys, with select_ as its row on the left and select2_ on the right; the soft keys and shortcuts
 * come after that. The entries must be opened or hidden before the lists are gathered, because
 * closed ones are left out and the lists are not built again. Most choices push a window and close
 * the menu, but the question about ending the game leaves it open to read the answer.
 */
#include "game/menu/MainMenu.h"

#include "EventIds.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/map/GameForm.h"
#include "game/map/TownForm.h"
#include "game/service/Offers.h"
#include "game/service/TapjoyForm.h"
#include "game/start/RankForm.h"
#include "graphics/screen/Canvas.h"
#include "services/Config.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/save/AutoSave.h"
#include "world/save/SaveRecords.h"
#include "world/tables/GoodsCombiData.h"

#include <algorithm>

namespace lumistra {

void MainMenu::SetUp() {
    if (AppData::GetInstance().world.maps_.empty()) return Close();
    OpenOrHideEntries();
    for (int category = 0; category < CATEGORIES; ++category) entries_[category] = MenuEntries::OfCategory(category);
    page_ = select_ = select2_ = scrollValue_ = 0;
    auto& miniMenu = UserData::GetInstance().camera.miniMenu_;
    // The touch mark is cleared as it is read, so it picks the category for one opening only. The
    // clamp keeps the index inside entries_: with five categories a 7 becomes 4.
    if (std::exchange(miniMenu[Camera::MINIMENU_TOUCH], 0) == 1)
        select_ = std::clamp(miniMenu[Camera::MINIMENU_INDEX], 0, CATEGORIES - 1);
}

// Recipes show once there is one; attractions only while the mayor is one of the staff.
void MainMenu::OpenOrHideEntries() {
    const auto set = [](int id, bool isOpen) {
        const MenuEntries::Entry& entry = MenuEntries::Get(id);
        // Only a change may pass: setting the flags at every opening would bring the new mark back
        // after the player has seen the entry. Hiding an entry clears both flags, so its mark goes
        // too.
        if (entry.IsOpen() == isOpen) return;
        Company& company = UserData::GetInstance().company;
        for (const std::int64_t flag : {entry.openFlag, Company::JustOpened(entry.openFlag)}) {
            if (isOpen)
                company.OnEventFlg(flag);
            else
                company.OffEventFlg(flag);
        }
    };
    // Recipes are only ever opened here, while attractions are also hidden again once the mayor
    // leaves the staff.
    const auto& recipes = AppData::GetInstance().tables.goodsCombiData_;
    if (std::ranges::any_of(recipes, [](const GoodsCombiData& recipe) { return recipe.state_ == GoodsCombiData::STATE_FINDED; }))
        set(MenuEntries::MENU_ELSE_RECIPE, true);
    set(MenuEntries::MENU_BUILD_TOWN, UserData::GetInstance().mayor.mayor_.isClerk == 1);
}

void MainMenu::Step() {
    if (Answer(dialog_) == 0) return EndWithoutSaving();
    // Paint scales by frame_ / OPENED, so a higher frame would draw the categories larger than
    // full size.
    frame_ = std::min(frame_, OPENED);
    FormManager::GetInstance()->DrawAllForms();
    if (page_ == LEFT_COLUMN)
        ChooseCategory();
    else
        ChooseEntry();
    ReadSoftKeys();
}

void MainMenu::EndWithoutSaving() {
    SaveRecords::DropMoment();
    FormManager::GetInstance()->RemoveAllForms();
}

void MainMenu::ChooseCategory() {
    MoveCursor(select_, CATEGORIES, Canvas::KEY_UP, Canvas::KEY_DOWN);
    // listed_ gets the new category while its old value is compared, so the scroll position is
    // reset once for each change.
    if (std::exchange(listed_, select_) != select_) scrollValue_ = 0; // by a key or a touch
    // A category without open entries cannot be entered.
    if (Entries().empty() || !(IsDecided() || canvas_->CheckKeyPulse(Canvas::KEY_RIGHT))) return;
    select2_ = scrollValue_ = 0;
    page_ = RIGHT_COLUMN;
}

void MainMenu::ChooseEntry() {
    const int count = static_cast<int>(Entries().size());
    // Without entries the clamp below would have an upper bound of -1 and there would be nothing
    // to index.
    if (count == 0) {
        page_ = LEFT_COLUMN;
        return;
    }
    MoveCursor(select2_, count, Canvas::KEY_UP, Canvas::KEY_DOWN);
    select2_ = std::clamp(select2_, 0, count - 1);
    KeepVisible(select2_, VISIBLE_ENTRIES);
    if (IsDecided() || canvas_->CheckKeyPulse(Canvas::KEY_RIGHT))
        Open(*Entries()[select2_]);
    else if (canvas_->CheckKeyPulse(Canvas::KEY_LEFT))
        page_ = LEFT_COLUMN;
}

void MainMenu::ReadSoftKeys() {
    const bool showsSite = Offers::Site() && page_ == RIGHT_COLUMN && select_ == MenuEntries::MENU_ELSE;
    canvas_->SetSoftLabel(Canvas::SOFT_KEY_1,
                          GameConstants::softLabels_[showsSite ? GameConstants::SOFT_SITE : GameConstants::SOFT_SAVE]);
    if (IsBack()) {
        // Back leaves the menu only from the left column; from the right one it returns to the
        // left.
        if (page_ == LEFT_COLUMN) return Close();
        page_ = LEFT_COLUMN;
    } else if (Screens::IsPushSoftLabel(GameConstants::SOFT_SAVE)) {
        Push(Make(TYPE_SAVE));
        Close();
    } else if (showsSite && Screens::IsPushSoftLabel(GameConstants::SOFT_SITE)) {
        canvas_->OpenBrowser(Config::URL_SITE);
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_3)) { // without a button
        TakePhoto();
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_4 | Canvas::KEY_5)) { // 4 is what TapjoyForm's button presses
        TapjoyForm::ShowOfferwall();
    }
}

void MainMenu::TakePhoto() {
    // Saves first, then starts the capture in whichever form the menu lies over, as type_ tells.
    AutoSave();
    if (type_ == TYPE_MAIN_MENU)
        Screens::GetInstance().frmGame_->CaptureMode();
    else
        Screens::GetInstance().frmTown_->CaptureMode();
    Screens::RemoveAllMenuForms();
}

// What an entry tells comes first, then its window; a refusal keeps the menu.
void MainMenu::Open(const MenuEntries::Entry& entry) {
    AppData& game = AppData::GetInstance();
    if (entry.id == MenuEntries::MENU_ELSE_GAMEEND) {
        // The menu stays open, since Step waits for the answer in dialog_.
        Push(dialog_ = MakeQuestion("ゲームを保存せず<br>ゲームを終了します", 1));
        return;
    }
    // Refuses before ForgetNews, so the entry keeps its mark; the refusal of a search below comes
    // after it and the mark is gone.
    if (entry.id == MenuEntries::MENU_MANAGE_RESEARCH && entry.count() == 0) return Refuse(EventIds::EVENT_ITEM0_STRENGTH);
    entry.ForgetNews();
    // The id is tested first because entries without an isBusy function must not call it.
    if (entry.id == MenuEntries::MENU_CLERK_SEARCH && entry.isBusy()) return Refuse(EventIds::EVENT_NOWSEARCHCLERK);

    if (entry.firstEvent >= 0) game.events.ExecEventOnce(entry.firstEvent);
    // The ranking has no screen in the table, so its form is made directly.
    if (entry.id == MenuEntries::MENU_ELSE_RANKING)
        Push(New<RankForm>());
    else
        Push(Make(entry.screen));
    Close();
}

MAKE_SCREEN(MainMenu)

} // namespace lumistra
