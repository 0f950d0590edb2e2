// From the title to a new game: the player's choices, the town that grows for some months first, and names that are typed.

#include "app/ResourceManager.h"
#include "base/Hooks.h"
#include "engine/DebugLog.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/GameView.h"
#include "game/service/MainPanel.h"
#include "game/start/BootForm.h"
#include "game/start/TitleForm.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "services/Log.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/MapchipTown.h"

namespace lumistra {

void TitleForm::PushInitSettingForm() {
    // Cleared before the form opens, so that an answer from an earlier visit cannot be taken for
    // the new one.
    newGame_form_result_ = 0;
    Push(newGame_form_ = SubForm::Make(SubForm::TYPE_SELECT_CONTINUEDATA));
}

// Sets up the chosen slot first, then either opens the game at once or lets the town grow before
// that. In the second case it returns while the worker is still busy, so the catch below covers
// only what happens on this thread; the worker has its own.
void TitleForm::NewGame() {
    NewGameChoice& choice = apdat_->save.newGame_;
    try {
        apdat_->save.NewGame(selectSave_, choice.newGameName_);
        choice.newGameStoreFormData_->ChangeState(StoreFormData::STATE_FINDED);
        const int months = choice.newGameTownMapData_->initBuildLoadNum_;
        // Zero or a negative number of months means that there is nothing to grow and no need for
        // a thread.
        if (months >= 1)
            GrowTown(months);
        else
            ChangeGameForm(true, true);
    } catch (const std::exception&) {
        Log::Error("beginning a game", std::current_exception());
        Recover("ゲーム開始に失敗しました");
    }
}

// --- Growth

namespace {

// The town builds at once and beyond the ranks that its technology allows, without money and without rivals.
class FreeGrowth {
public:
    // The flags are static and so hold for all tenants as long as this object lives. The
    // destructor writes fixed values and does not bring back earlier ones, so two of these must
    // not overlap: the end of the first would switch the second one off.
    FreeGrowth() { Set(true); }
    ~FreeGrowth() { Set(false); }
    // A copy would reset the flags at its own end, while the original still needs them.
    FreeGrowth(const FreeGrowth&) = delete;

private:
    static void Set(bool isFree) {
        TownTenantData::TOWNBUILD_EXTENSIONOK = isFree;
        TownTenantData::TOWNBUILD_PROCESS = TownTenantData::TOWNBUILD_RIVALAPPEAR = !isFree;
    }
};

} // namespace

void TitleForm::GrowTown(int months) {
    canvas_->SetSoftLabel("", "", std::nullopt, std::nullopt);
    // The counters and the flag are set before the worker starts: the loop counts on from
    // grownMonths_, and Draw shows the progress as soon as isGrowing_ is true.
    grownMonths_ = 0;
    allMonths_ = months;
    isGrowing_ = true;
    worker_ = JThread([this] {
        try {
            // Lives inside the try block, so the flags are back to normal before the catch runs
            // and before the game opens, even after an exception.
            const FreeGrowth growth;
            // The member itself is the counter, which lets DrawGrowth show the bar moving, from 0
            // of 12 to 12 of 12 for a year.
            for (; grownMonths_ < allMonths_; ++grownMonths_) udat_->town.DistributeTownPoint();
            udat_->town.Reset_townWindowSee();
            udat_->town.UpdateTenantExtension();
            udat_->town.Update_storeList();
            apdat_->popups.ClearPopupMessages();
            for (MapchipTown& tile : apdat_->world.mapchipTown_) tile.ChangeState(MapchipTown::STATE_MAIN);
        } catch (const std::exception&) {
            Log::Error("growing a town", std::current_exception());
            engine::Failures::Report("growing a town");
        }
        // The change of form is handed to the UI thread. The flag falls only after it, so the
        // progress picture stays until the game form has been asked for.
        OnUiThread([this] { // also in a town that has grown less
            ChangeGameForm(true, true);
            isGrowing_ = false;
        });
    });
    worker_.Start();
}

// Borrows the pictures of the boot form, which must therefore exist with resLoad_ loaded. Box, bar
// and message are all placed from the middle of the view's height.
void TitleForm::DrawGrowth(Graphics& g) const {
    const ResourceManager& art = *Screens::GetInstance().frmBoot_->resLoad_;
    const int middle = view_->GetGameHeight() / 2;
    BootForm::DrawBox(g, art, middle - 24);
    BootForm::DrawBar(g, art, 91, middle + 7, grownMonths_, allMonths_);
    BootForm::DrawMessage(g, "ﾀｳﾝ作成中", middle - 11, frame_);
}

// --- Names

void TitleForm::SetName(std::string_view caption, std::string_view defaultName, int maxLength,
                        std::function<void(const OptText& name)> method) {
    // The name does not come back from this call but through the method, which is handed on to the
    // panel. The default is copied into a string of its own.
    New<panel::MainPanel>(caption, std::string(defaultName), maxLength)->Show(Canvas::GetInstance(), std::move(method));
}

} // namespace lumistra
