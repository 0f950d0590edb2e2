// Saves the game because the player wants it, and says how it went. What failed is also kept for the support.

#include "base/StringEx.h"
#include "game/form/frame/SubForm.h"
#include "game/main/AppData.h"
#include "services/Log.h"

namespace lumistra {

namespace {

// Goes one state further per step, so that saving, which holds up the frame, begins only after the
// notice had its turn. Back and confirm count only in the last state.
class SavingScreen : public SubForm {
    enum { SAYS_SO, SAVES, HAS_SAVED };

    void SetUp() override {
        text_ = "ゲームセーブ中";
        selectButtons_ = {"了解"};
        state_ = SAYS_SO;
    }
    void Step() override {
        switch (state_) {
        case SAYS_SO: state_ = SAVES; break; // the next picture shows the text
        case SAVES:
            // Save catches standard exceptions itself, so a failed attempt also reaches HAS_SAVED
            // and can be closed.
            Save();
            state_ = HAS_SAVED;
            break;
        default:
            if (IsBack() || IsDecided()) Close();
        }
    }
    void Paint(Graphics& g) override { DrawMessage(g, state_ == HAS_SAVED); }

    void Save() {
        AppData& game = AppData::GetInstance();
        try {
            game.SaveGame(false, true);
            text_ = "ゲームセーブ完了";
        } catch (const std::exception& error) {
            // Set before KeepError, which appends this text to the history.
            text_ = LT("セーブに失敗しました【<0>】", game.saveLine_) + "\n" + error.what();
            Log::Error("saving the game", std::current_exception());
            KeepError(error.what());
        }
    }
    void KeepError(std::string_view error) const {
        constexpr int LONGEST = 1024; // characters
        AppData& game = AppData::GetInstance();
        std::string& history = game.Text(AppData::SYSSAVES_ERROR);
        history += std::string(error) + ":" + text_;
        // Cuts from the front, so the latest errors stay: of 1100 characters the first 76 go.
        if (const int length = StringEx::Length(history); length > LONGEST)
            history = StringEx::SubstringJ(history, length - LONGEST);
        // This already runs inside a handler; an exception leaving it would skip the change to
        // HAS_SAVED.
        try {
            game.SaveSystem();
        } catch (const std::exception&) {
            Log::Error("saving the settings", std::current_exception());
        }
    }

    int state_ = SAYS_SO;
};

} // namespace

MAKE_SCREEN(SavingScreen)

} // namespace lumistra
