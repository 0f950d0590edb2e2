#pragma once
// For developers: the platform's game service with the game's leaderboards and achievements.

#include "app/LibraryFormBase.h"

#include <atomic>
#include <string>

namespace lumistra {

class SocialForm : public LibraryFormBase {
public:
    enum { STATE_MAINSELECT, STATE_LEADERBOARD, STATE_ACHIEVEMENT, STATE_LEADERBOARD_RECV };
    static constexpr int MENU_SHOW_SCORES = 0, MENU_LOAD_SCORE = 1, MENU_SEND_SCORE = 2, MENU_SHOW_ACHIEVEMENTS = 3,
                         MENU_LOAD_ACHIEVEMENTS = 4, MENU_UNLOCK_ACHIEVEMENT = 5, MENU_RESET_ACHIEVEMENT = 6, MENU_MAX = 7;

    SocialForm() : LibraryFormBase(FORMID_SOCIAL) {}
    const char* ClassName() const override { return "SocialForm"; }
    void SetState(int state) { ChangeState(state); }
    void ChangeState(int state);

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;

private:
    bool UpdateMenu();
    static bool IsEnabledMenu(int menuIndex);
    std::string GetMenuStringID(int menuIndex) const; // the key that an action is about
    void Decide();
    void LoadRanking();
    static std::string RankingMessage(int result);
    void DrawMenu(Graphics& g, const SizeF& screen) const;
    void DrawMenuRow(Graphics& g, int menu, float x, float y) const;
    static void DrawChoiceArrows(Graphics& g, int menu, int x, int y);
    void DrawList(Graphics& g, const SizeF& screen) const;

    int state_ = STATE_MAINSELECT;
    int selectLDB_ = 0, selectACV_ = 0;    // the chosen leaderboard and achievement
    std::atomic<bool> isLoaded_{false};    // the answer has been shown
    std::atomic<bool> isCancelled_{false}; // nobody waits for it any more
};

} // namespace lumistra
