#pragma once
// The title: guests walk along the street, and the player goes on with a saved game, begins a new one or looks at the high score.
// A new town grows for some months before it is played, which takes a moment.

#include "base/JRandom.h"
#include "base/JThread.h"
#include "core/Ref.h"
#include "core/Utf8.h"
#include "game/frame/MyFormBase.h"

#include <array>
#include <atomic>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class ResourceManager;

class TitleForm : public MyFormBase {
public:
    TitleForm();
    const char* ClassName() const override { return "TitleForm"; }
    std::string ToString() const override { return "TitleForm:" + std::to_string(state_); }
    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    bool OnTouchEvent(TouchEvent& e) override;
    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;

    void LoadArt(); // on any thread

    static std::vector<Ref<GuestData>> FindGuests(); // who may walk by, here and below the high score

    static constexpr int NEWGAME_BEGINS = 1;
    int newGame_form_result_ = 0; // NEWGAME_BEGINS: the windows for a new game have all that it needs
    // Asks the player for any name, in windows of the game too; the method gets it, or none.
    static void SetName(std::string_view caption, std::string_view defaultName, int maxLength,
                        std::function<void(const OptText& name)> method);

private:
    enum State { STATE_LOGO, STATE_MENU, STATE_SAVESLOT };
    enum MenuItem { MENU_START, MENU_RANKING, MENU_LANGUAGE }; // the last one is the button in the corner
    enum Question { QUIT, OVERWRITE, DELETE };
    static constexpr int SUSPENDED = 0, SAVED = 1; // kinds of saved games
    static constexpr int LOGO_RESTS = 78;          // frames after which the menu comes
    static constexpr int BUTTON_NEW = 2, BUTTON_DELETE = 3;

    void ChangeState(State state);
    void StartMusic();
    void KeepMusic();
    bool ReadAnswer();
    bool IsSupportWanted();
    bool StepMenu();
    bool StepSaveSlot();
    void MoveInSaveSlot();
    bool IsOnButton() const { return button_ >= BUTTON_NEW; }
    bool Ask(Question question, std::string_view text);
    int DateOf(int kind) const; // of the saved game, -1: there is none
    bool Exists(int kind) const;
    void SelectLatestGame();
    void BeginAnew();
    void ContinueGame();
    void ChangeGameForm(bool isTown, bool isNewGame);
    void Recover(std::string_view message); // after a game that could not begin

    // TitleForm_NewGame.cpp
    void PushInitSettingForm();
    void NewGame();
    void GrowTown(int months);
    void DrawGrowth(Graphics& g) const;

    // TitleForm_Walkers.cpp
    struct Walker {
        Ref<GuestData> guest; // none: the place is free
        int x = 0, y = 0;     // y counts from the lower edge
        bool isRight = false;
        int frame = 0;
    };
    void StepWalkers();
    void DrawWalkers(Graphics& g) const;

    // TitleForm_Draw.cpp
    void DrawStreet(Graphics& g) const;
    void DrawLogo(Graphics& g) const;
    void TakeTouches() const;
    void DrawMenu(Graphics& g) const;
    void DrawLanguageButton(Graphics& g) const;
    void DrawSaveSlot(Graphics& g) const;
    void DrawRecord(Graphics& g, int kind, int center, int top) const;
    void DrawSavedGame(Graphics& g, int kind, int top) const;
    void DrawButton(Graphics& g, int x, int button, std::string_view label) const;

    Ref<ResourceManager> resTitle_;
    State state_ = STATE_LOGO;
    Question question_ = QUIT;
    int titleFrame_ = 0, frame_ = 0;              // since the screen came up; the first rests while a town grows
    int selMenu_ = 0;                             // MenuItem
    int selectSave_ = 0, selectSaveType_ = SAVED; // slot, and kind of saved game in it
    int button_ = 0;                              // BUTTON_..., or less: the cursor stands on that saved game
    int supportPress_ = 0;                        // frames for which the support's key has been held
    Ref<SubForm> newGame_form_;

    // While the town grows on the worker, nothing else here touches the game.
    std::atomic<bool> isGrowing_ = false;
    std::atomic<int> grownMonths_ = 0, allMonths_ = 0;
    JThread worker_;

    std::vector<Ref<GuestData>> guests_;
    std::array<Walker, 20> walkers_;
    int untilNext_ = 0; // frames until the next guest
    JRandom random_;    // the rules keep theirs for themselves
};

} // namespace lumistra
