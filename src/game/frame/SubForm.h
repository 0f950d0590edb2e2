#pragma once
// A window of the game, over the shop, the town or another window. A window that needs nothing is opened by its number:
//
//     Push(SubForm::TYPE_CONFIG);
//
// One that must be told what it shows has a function that makes it, as those of game/notice/Notices.h.
//
// A window is a class in a .cpp of its own and a line in FurtherScreens.def. It says how it is set up, what it does in a frame
// and how it is drawn:
//
//     class ClerkSearch : public SubForm {
//         void Step() override {
//             MoveCursor(select_, 2, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
//             if (IsDecided()) Close(select_);
//             else if (IsBack()) Close();
//         }
//         void Paint(Graphics& g) override { ... }
//     };
//     MAKE_SCREEN(ClerkSearch)

#include "core/Ref.h"
#include "core/Utf8.h"
#include "game/frame/MyFormBase.h"
#include "game/frame/Screens.h"
#include "game/frame/WindowEffects.h"
#include "game/frame/WindowTools.h"
#include "world/events/EventScripts.h"
#include "world/tables/Places.h"

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

// The numbers of the windows, as SubForm::TYPE_BUILD.
struct WindowNumbers {
#define SCREEN(number, name, ...) static constexpr int TYPE_##name = number;
#include "game/frame/Screens.def"
#undef SCREEN
};

class SubForm : public MyFormBase, public WindowNumbers, public WindowTools, public WindowEffects {
public:
    // --- Making windows. The caller pushes them.
    static Ref<SubForm> Make(int type, int x = 0, int y = 0); // moved from the middle by x, y
    // Messages answer the number of the button, or -1 for back. Tabs stand between the labels.
    static Ref<SubForm> MakeDialog(std::string_view text, std::string_view buttons = {}, int defaultSelect = 0);
    static Ref<SubForm> MakeQuestion(std::string_view text, int defaultSelect = 0); // 0 yes, 1 no
    static Ref<SubForm> MakeNoMymenu(std::string_view text);                        // the same
    static Ref<SubForm> MakeWait(int wait);                                         // the world rests for some frames
    enum FadePatterns { FADE_ROWS, FADE_STRIPS, FADE_DIAGONAL, FADE_SPIRAL, FADE_QUICK_SPIRAL };
    static Ref<SubForm> MakeFade(int pattern, bool staysDark = false); // notice/ViewChange.cpp; a script ends the darkness
    // talk/TalkWindow.cpp: a talk of the tables. The argument fills its placeholders, and "somebody" says what has no speaker of
    // its own.
    static Ref<SubForm> MakeTalkForm(int msgId, const OptText& arg, const ScriptSpeaker& somebody = {});
    static Ref<SubForm> MakeTalkForm2(int change_charaIndex, std::string_view text, std::string_view arg = {});
    using enum ScriptSpeaker::TalkTypes; // of humanCharaType_

    int type_ = 0;

    // --- What touches and scripts set
    int select_ = 0, select2_ = 0;
    int scrollValue_ = 0;                          // the first visible row
    int page_ = 0, page3_ = 0;                     // page3_: the tab of shops/DishMenu.cpp
    int wait_ = 0;                                 // frames until the window shows
    int humanCharaType_ = 0, humanCharaIndex_ = 0; // who speaks
    std::string text_;
    std::vector<std::string> selectButtons_;

    // A menu shows again under another menu, and the pad shows clock and battery with it.
    virtual bool IsMenu() const { return false; }
    bool IsTopForm() const;                      // a window with this number is on top
    bool HasBegun() const { return frame_ > 0; } // has had its first step

    // --- The frame: what all windows have in common
    const char* ClassName() const final { return "SubForm"; }
    std::string ToString() const final;
    bool Init() final;
    bool Update() final;
    void Draw(Graphics& g) final;
    bool Finish() final;
    bool CheckMainWindow() const final { return false; }
    bool IsShowLowerForm() const final { return true; }
    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;

protected:
    SubForm();

    // --- What a window says
    virtual void SetUp() {}                              // once it is pushed, maybe long before it shows
    virtual void Step() {}                               // in each frame in which it is the top form
    virtual void Paint(Graphics&) {}                     // in 240 x 240 around the middle of the view
    virtual void TearDown() {}                           // when it has closed
    virtual bool IsAlwaysDrawn() const { return false; } // also under other windows
    // Where its upper left corner lies in a view of this size.
    virtual CameraPoint Origin(int viewWidth, int viewHeight) const;

    // --- What windows ask and do
    bool IsDecided() const; // the same throughout a step
    bool IsBack() const;
    int Pressed(int backKey, int forthKey) const; // -1 or 1, also while it is held; else 0
    // Moves the cursor around a list, from outside of it to its first row. True: it moved.
    bool MoveCursor(int& cursor, int count, int backKey, int forthKey);
    void KeepVisible(int cursor, int rows); // scrolls until the row shows
    // In a scene, deciding jumps to the next of these frames.
    void SkipTo(std::initializer_list<int> marks);
    int Pace() const;                           // frames of a scene that pass at once: more while the key is held
    void MoveUpAndDown(int count, int columns); // the cursor select_ in a grid of cells
    // What a window that this one opened has said, once it has closed; it is forgotten then.
    static std::optional<int> Answer(Ref<SubForm>& child);
    void Close(int result = -1);
    static void Refuse(int event); // the talk that says why not; the window stays
    // A talk of one of the staff, and one of three talks, from this event on.
    static void Say(int event, const Ref<GuestData>& clerk, const OptText& args = std::nullopt);
    static void Comment(int firstEvent, const Ref<GuestData>& clerk);
    using WindowTools::Draw_newMark;
    void Draw_newMark(Graphics& g, int dx, int dy) const { Draw_newMark(g, dx, dy, frame2_); }
    void DrawMessage(Graphics& g, bool hasButtons) const;            // text_ in a small window, above selectButtons_
    void Draw_titleBarArrow2(Graphics& g, int arrowW, int oy) const; // to the pages before and after
    // The same at the edges of the window, where a touch sets the value of this kind to the next page.
    void DrawPageArrows(Graphics& g, int y, int kind, int page, int count) const;

    Ref<SubForm> subForm_; // a window that this one opened and whose answer it waits for; questions are in dialog_
    // Frames so far, 1 in the first step unless the window had to wait. They rest under other windows. Scenes may set frame_,
    // while frame2_ goes on evenly, for what blinks and walks.
    int frame_ = 0, frame2_ = 0;
    int jingle_ = -1; // plays at the next step

private:
    void InitDialog(std::string_view text, std::string_view buttons);
    void ForgetFigures();
    bool IsShown() const;

    mutable std::optional<bool> isDecided_; // of this step, once it was asked: a press is answered only once
    int x_ = 0, y_ = 0;
    bool untilActiveHide_ = true; // nothing shows before the first step
};

// Ends the file of a window.
#define MAKE_SCREEN(Class)                                                                                                       \
    Ref<SubForm> Make##Class() {                                                                                                 \
        return New<Class>();                                                                                                     \
    }

} // namespace lumistra
