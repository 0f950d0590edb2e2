/*
 * Tells the player of an exception that has stopped the game and then brings the program to its
 * end. EndAfterFailure sorts it by type: a refusal to start shows only its message, while another
 * failure is reported and, if a game is loaded, noted in the system save. Where a report is
 * possible the player is asked, and a yes leaves SpForm as the new screen instead of ending. The
 * other ways clear the forms.
 */
#include "game/start/FrameFailure.h"

#include "app/Dialog.h"
#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "engine/DebugLog.h"
#include "game/draw/TextDrawing.h"
#include "game/service/Offers.h"
#include "game/service/SpForm.h"
#include "services/Config.h"
#include "services/ZelunException.h"
#include "world/AppData.h"
#include "world/GameConstants.h"

namespace lumistra {

namespace {

// What the support asks for: version, failure, and the screens from the bottom up.
void NoteForSupport(const FormManagerBase& forms, const std::exception_ptr& error) {
    constexpr int LONGEST = 10240;
    AppData& game = AppData::GetInstance();
    std::string entry = "ver" + std::to_string(GameConstants::APPLI_VERSION) + ", " + ErrorText(error) + ":";
    for (int i = 0; i < forms.GetFormsNum(); ++i) entry += forms.GetForm(i)->ToString() + "\n";
    game.system.NoteError(entry, LONGEST);
    // Written at once, since the program may end right after this.
    game.SaveSystem();
}

void Tell(std::string_view title, const std::string& text) {
    ui::Dialog dialog(ui::Dialog::DIALOG_INFO, title);
    dialog.SetText(text);
    dialog.Show();
}

// By which the support knows platform and version.
std::string ReportTag() {
    const char* platform = Config::APPLI_TYPE == Config::APPLITYPE_ANDROID  ? "and"
                           : Config::APPLI_TYPE == Config::APPLITYPE_IPHONE ? "ios"
                                                                            : "";
    return std::string("error_") + platform + std::to_string(GameConstants::APPLI_VERSION) + "_";
}

bool AsksForReport() {
    ui::Dialog dialog(ui::Dialog::DIALOG_YESNO, "ｴﾗｰ");
    dialog.SetText("エラーが発生しました。\n問題解決の為にエラー情報を送信して頂けませんか？\n（※個人情報は送信されません）");
    return dialog.Show() == ui::Dialog::BUTTON_YES;
}

} // namespace

void EndAfterFailure(FormManagerBase& forms, const std::exception_ptr& error) {
    try {
        // The type can be learnt only by throwing it again, so error must not be null.
        std::rethrow_exception(error);
    } catch (const NotPermitException& refused) {
        Tell("確認", TextDrawing::LT("起動できません。") + "<br>" + refused.DisplayMessage());
    } catch (const std::exception&) {
        engine::Failures::Report("frame", error);
        const bool hasGame = AppData::GetInstance().save.save_ != nullptr;
        // Must come before the forms are removed, because the note is made from their texts.
        if (hasGame) NoteForSupport(forms, error);
        const bool canReport = hasGame && Offers::Support() && (!AppData::IsSC() || Config::DEBUG); // not in simplified Chinese
        if (canReport && AsksForReport()) {
            forms.RemoveAllForms();
            forms.Push(New<SpForm>(ReportTag()));
            // Leaves before the forms are cleared below, which would take the new one away too.
            return;
        }
        // Whoever has just declined gets no second window.
        if (!canReport) {
            std::string text = TextDrawing::LT("エラーが発生しました。\nアプリを消さずサポートに\nご連絡をお願い致します。");
            if (Config::DEBUG) text += "\n" + ErrorText(error);
            Tell("ｴﾗｰ", text);
        }
    }
    forms.RemoveAllForms(); // they go in the next frame, and the program ends with the last one
    // With no form there is no last one to go, so the end must be called for directly.
    if (forms.GetFormsNum() == 0) IApplication::GetCurrentApp()->Terminate();
}

} // namespace lumistra
