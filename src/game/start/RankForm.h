#pragma once
// The best play so far: its points, the shop that made them, and guests who cheer. It can also ask a server how that compares
// with other players, but no screen does so yet.

#include "core/Array.h"
#include "core/Ref.h"
#include "game/frame/MyFormBase.h"
#include "game/kit/Work.h"

#include <string>
#include <vector>

namespace lumistra {

class RankForm : public MyFormBase {
public:
    enum State { STATE_TOP, STATE_RANK_MENU, STATE_RANK, STATE_MY_RANK };
    enum Focus { RANKFOCUS_MY, RANKFOCUS_HIGH };
    static constexpr const char* OLD_SCORE = "[以前のスコア]"; // instead of a shop whose game is not known

    RankForm();
    const char* ClassName() const override { return "RankForm"; }
    std::string ToString() const override { return "RankForm:" + std::to_string(state_); }
    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;

    // --- Online. STATE_TOP asks how the player ranks in each period, STATE_RANK_MENU and STATE_RANK for a page of the ranking.
    void Connect(const std::string& url);
    void ChangeState(State state);

    State state_ = STATE_TOP;
    std::vector<std::string> myRank_;
    int rankPage_ = 0, rankPageNext_ = 0;
    std::vector<std::vector<std::string>> rankData_; // rank, score, name
    Focus rankFocus_ = RANKFOCUS_MY, nextRankFocus_ = RANKFOCUS_MY;

private:
    void ShowSoftLabels();
    void Connected(const Work<Bytes>::Outcome& reply);
    void ReadMyRank(const std::vector<std::string>& lines);
    void ReadPage(const std::vector<std::string>& lines);

    Work<Bytes> request_;
    int frame_ = 0;
    std::vector<Ref<GuestData>> guests_;
};

} // namespace lumistra
