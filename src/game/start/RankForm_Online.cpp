// How the player's score compares with those of others, as a server tells it.

#include "base/JInteger.h"
#include "base/StringUtil.h"
#include "game/draw/NumberDrawing.h"
#include "game/frame/SubForm.h"
#include "game/start/RankForm.h"
#include "services/Base64.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/ScoreRequests.h"

namespace lumistra {

using util::StringUtil;

void RankForm::Connect(const std::string& url) {
    SetSoftLabel("", "");
    request_.Start([url] { return Http::Connect(url, std::nullopt, true); });
}

void RankForm::ChangeState(State state) {
    state_ = state;
    ShowSoftLabels();
}

void RankForm::ShowSoftLabels() {
    const int other = rankFocus_ == RANKFOCUS_HIGH ? GameConstants::SOFT_MY : GameConstants::SOFT_HIGH_RANK;
    const int left = state_ == STATE_RANK ? other : GameConstants::SOFT_NONE;
    SetSoftLabel(GameConstants::softLabels_[left], GameConstants::softLabels_[GameConstants::SOFT_MODORU]);
}

void RankForm::Connected(const Work<Bytes>::Outcome& reply) {
    ShowSoftLabels();
    if (!reply.value) {
        const std::string text = reply.text.empty() ? ScoreRequests::GetHttpErrorText() : reply.text;
        Push(reply.code == Http::HTTP_NOMYMENU ? SubForm::MakeNoMymenu(text) : SubForm::MakeDialog(text));
        return;
    }
    try {
        const std::vector<std::string> lines = StringUtil::Split(AsText(*reply.value), "\n");
        if (state_ == STATE_TOP) ReadMyRank(lines);
        if (state_ == STATE_RANK_MENU || state_ == STATE_RANK) ReadPage(lines);
    } catch (const std::exception&) {
        Push(SubForm::MakeDialog("エラーが発生しました"));
    }
}

// Line by line: rank and number of players for each period; the score that the server knows. A better one than here comes from a
// game that is no longer on this device.
void RankForm::ReadMyRank(const std::vector<std::string>& lines) {
    std::vector<std::string> ranks;
    for (const std::string& period : StringUtil::Split(lines.at(0), ",")) {
        const std::vector<std::string> fields = StringUtil::Split(period, "|");
        ranks.push_back(LT("<0>位/<1>位", fields.at(0) + "\t" + fields.at(1)));
    }
    const std::int64_t score = JLong::ParseLong(lines.at(1));
    myRank_ = std::move(ranks);
    apdat_->system.SetNetHighScore(score);
    if (score > apdat_->system.GetHighScore()) {
        apdat_->system.SetHighScore(score);
        apdat_->system.Text(SystemSave::SYSSAVES_HIGHSCORE_NAME) = OLD_SCORE;
    }
    apdat_->SaveSystem();
    ChangeState(STATE_MY_RANK);
}

// The page and the next one, then its rows: "rank|score|name in Base64".
void RankForm::ReadPage(const std::vector<std::string>& lines) {
    const std::vector<std::string> pages = StringUtil::Split(lines.at(0), ",");
    const int page = JInteger::ParseInt(pages.at(0)), next = JInteger::ParseInt(pages.at(1));
    std::vector<std::vector<std::string>> rows;
    for (const std::string& row : StringUtil::Split(lines.at(1), ",")) {
        std::vector<std::string>& fields = rows.emplace_back(StringUtil::Split(row, "|"));
        fields.at(1) = NumberDrawing::CommaSeparate(JLong::ParseLong(fields.at(1)));
        fields.at(2) = std::string(AsText(Base64::Decode(fields.at(2)).value()));
    }
    rankPage_ = page;
    rankPageNext_ = next;
    rankData_ = std::move(rows);
    rankFocus_ = nextRankFocus_;
    ChangeState(STATE_RANK);
}

} // namespace lumistra
