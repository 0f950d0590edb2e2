#pragma once
// Through this screen a player deletes the account: a warning, four locks to open, a last question, and only then the service
// is told and everything stored here is removed. A failure offers another try.

#include "app/LibraryFormBase.h"
#include "core/Ref.h"
#include "text/richtext/TextLayout.h"

#include <array>
#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace lumistra {

class DialogForm;

class AccountDeleteForm : public LibraryFormBase {
public:
    enum { PAGE_0_SELECT, PAGE_1_FOURCORNERS, PAGE_2_FINALANSWER, PAGE_3_DELETE, PAGE_4_EXIT };
    enum { RESLUT_NONE = -1, RESLUT_CANCEL, RESLUT_DELETE }; // RESLUT_CANCEL is never set
    static constexpr int TYPE_GAME_ACCOUNT = 0;
    using DeleteFunc = std::function<void()>;

    // What ZelunBase::ConnectUser sends, and the ids of the touch areas of buttons and locks.
    AccountDeleteForm(int /*type*/, std::string operationMode, std::string other, int touchDlgCmd, int touchSwitch);
    const char* ClassName() const override { return "AccountDeleteForm"; }
    void SetDeleteFunc(DeleteFunc deleteFunc) { deleteFunc_ = std::move(deleteFunc); } // removes what the game keeps elsewhere
    int Result() const { return result_; }
    int Page() const { return page_; }
    static std::string MakePassword(); // by which the support knows the account; empty without one

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;

protected:
    bool OnTouchEvent(TouchEvent& e) override;

private:
    enum ThreadState { THSTATE_NONE = -1, THSTATE_RUN, THSTATE_SUCCEED, THSTATE_FAILURE };
    enum { SELECT_YES, SELECT_NO };
    static constexpr int WINDOW_W = 212, WINDOW_H = 200;

    void ChangePage(int page);
    bool GoBack();
    void TakeResult();
    void StartThread();
    void Run();
    bool IsUnlocked() const { return lock_ == std::array<bool, 4>{}; }
    void DrawLocks(Graphics& g, int left, int top);
    void DrawButtons(Graphics& g, int left, int top);

    const std::string sendInfoOperationMode_, sendInfoOther_;
    const int TOUCH_ID_DLGCMD, TOUCH_ID_SWITCH;
    int page_ = PAGE_0_SELECT, result_ = RESLUT_NONE;
    std::array<bool, 4> lock_{}; // those in the corners that are still closed
    std::vector<std::string> buttonTexts_;
    std::unique_ptr<TextLayout> textLay_;
    std::string password_;
    DeleteFunc deleteFunc_;
    std::atomic<int> thState_{THSTATE_NONE};
    Ref<DialogForm> dialogForm_; // asks whether to try again
};

} // namespace lumistra
