/*
 * Opens the offer wall, waits until it is over and later brings the earned coins into the game.
 * ShowOfferwall pushes the form, SetUp starts the wall, and Step watches its state until the form
 * can close. Coins take a separate path: AcquireBalance opens a report, whose action calls
 * TakeBalance to add them to the purse and save.
 */
#include "game/service/TapjoyForm.h"

#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/FormManager.h"
#include "game/frame/SubForm.h"
#include "game/map/GameView.h"
#include "game/service/ArrivalReport.h"
#include "game/service/Tapjoy.h"
#include "graphics/screen/Canvas.h"
#include "native/ZelunPlugin.h"
#include "services/Log.h"
#include "world/AppData.h"
#include "world/UserData.h"

namespace lumistra {

bool TapjoyForm::IsOffered() {
    return Tapjoy::GetInstance() != nullptr;
}

void TapjoyForm::PaintButton(Graphics& g, int x, int y) {
    constexpr int SIZE = 24, EDGE = 0x492C0E, GROUND = 0xFFFAEC;
    if (!IsOffered()) return;
    WindowTools::DrawPanel(g, x, y, SIZE, SIZE, EDGE, GROUND);
    NumberDrawing::Draw_coin(g, x + 7, y + 7);
    GameView::AddTouch(g, GameView::ID_KEYCLICK, x, y, SIZE, SIZE, Canvas::KEYID_4);
}

void TapjoyForm::ShowOfferwall() {
    if (!IsOffered()) return;
    FormManager& forms = *FormManager::GetInstance();
    // A second call does nothing while such a form is anywhere among the open ones.
    for (int i = 0; i < forms.GetFormsNum(); ++i)
        if (As<TapjoyForm>(forms.GetForm(i))) return;
    if (ZelunPlugin::IsTapjoyRestriction())
        forms.Push(SubForm::MakeDialog(
            "Tapjoyの機能をご利用する際には\n追跡型広告制限を解除し、アプリを再起動してください。\n設定アプリ > "
            "プライバシー > 広告 > 追跡型広告制限"));
    else
        forms.Push(New<TapjoyForm>());
}

void TapjoyForm::SetUp() {
    SetLabels(GameConstants::SOFT_NONE, GameConstants::SOFT_NONE);
    Tapjoy::GetInstance()->ShowOffers();
}

void TapjoyForm::Step() {
    const Tapjoy::OfferState state = Tapjoy::GetInstance()->GetOfferState();
    // SetUp has already moved the state to Start or Failed, so None here means that the wall has
    // been left.
    if (state == Tapjoy::OfferState::Start || state == Tapjoy::OfferState::Disp) return;
    if (state == Tapjoy::OfferState::Failed) Push("通信に失敗しました");
    Pop();
}

void TapjoyForm::Paint(Graphics& g) {
    constexpr int TIME = 10;
    WindowDrawing::DrawWindow2_dialog(g, 212, 102, "");
    WindowDrawing::DrawBox3(g, 25, 100, 213, 171);
    DrawText(g, LT("通信中") + Dots(TIME), Jp() ? 101 : 81, 129, 80, 14, Graphics::BLACK, 0);
}

// --- What was earned

bool TapjoyForm::AcquireBalance() {
    const Ptr<Tapjoy> offers = Tapjoy::GetInstance();
    const int coins = offers && !isPutOff_ ? offers->GetBalance() : 0;
    if (coins < 1) return false;
    // The number is fixed when the report opens: if it says 20 and 5 more arrive meanwhile,
    // TakeOut(20) leaves those 5 for another report.
    FormManager::GetInstance()->Push(New<ArrivalReport>("", coins, [coins] { TakeBalance(coins); }));
    return true;
}

void TapjoyForm::TakeBalance(int coins) {
    Purse& purse = UserData::GetInstance().purse;
    const Purse before = purse;
    purse.AddResearchPoint(Purse::RP_COIN, coins); // what does not fit is gone, as with presents
    try {
        // The purse must be filled before this, since the save inside TakeOut is to store it
        // together with the lowered balance.
        Tapjoy::GetInstance()->TakeOut(coins, [] { AppData::GetInstance().SaveGame(true, true); });
    } catch (const std::exception&) {
        Log::Error("coins of the offer wall", std::current_exception());
        // The balance in Tapjoy is unchanged after a failure, so the purse has to go back too, or
        // the coins would count twice. Without isPutOff_ the next AcquireBalance would open the
        // same report again.
        purse = before;
        isPutOff_ = true;
    }
}

} // namespace lumistra
