// Saves the game because the player wants it, and says how it went when the disk has it. What failed is also kept for the
// support.

#include "engine/ByteStore.h"
#include "game/frame/SubForm.h"
#include "services/Log.h"
#include "services/ZelunException.h"
#include "world/AppData.h"

#include <new>
#include <utility>

namespace lumistra {

namespace {

class SavingScreen : public SubForm {
    enum { SAYS_SO, SAVES, WRITES, TELLS_RESULT };

    void SetUp() override {
        text_ = "ゲームセーブ中";
        selectButtons_ = {"了解"};
        state_ = SAYS_SO;
    }
    void Step() override {
        switch (state_) {
        case SAYS_SO: state_ = SAVES; break; // the next picture shows the text
        case SAVES:
            state_ = WRITES;
            Try([] {
                try {
                    SaveGame();
                } catch (const std::bad_alloc&) {
                    SaveGame(); // what the first try has freed may do
                }
            });
            break;
        case WRITES:
            Try([this] {
                if (!engine::ByteStore::Main().IsWritten()) return;
                text_ = "ゲームセーブ完了";
                state_ = TELLS_RESULT;
            });
            break;
        default:
            if (IsBack() || IsDecided()) Close();
        }
    }
    static void SaveGame() {
        constexpr bool IS_AUTOMATIC = false, AT_ONCE = true;
        AppData::GetInstance().SaveGame(IS_AUTOMATIC, AT_ONCE);
    }
    void Paint(Graphics& g) override { DrawMessage(g, state_ == TELLS_RESULT); }

    template <class Part>
    void Try(const Part& part) {
        try {
            part();
        } catch (const ZelunException& refusal) {
            text_ = refusal.DisplayMessage();
            state_ = TELLS_RESULT;
        } catch (const std::bad_alloc& error) { // fewer people are saved when the shop is closed
            Fail("セーブに失敗しました、閉店後にセーブしなおしてください。", error);
        } catch (const std::exception& error) {
            Fail(LT("セーブに失敗しました【<0>】", AppData::GetInstance().save.saveLine_) + error.what(), error);
        }
    }
    void Fail(std::string text, const std::exception& error) {
        text_ = std::move(text);
        state_ = TELLS_RESULT;
        Log::Error("saving the game", std::current_exception());
        KeepError(error.what());
    }
    void KeepError(std::string_view error) const {
        constexpr int LONGEST = 1024;
        AppData& game = AppData::GetInstance();
        game.system.NoteError(std::string(error) + ":" + text_, LONGEST);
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
