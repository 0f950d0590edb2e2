/*
 * Runs a contest from the line-up to the prize. Enter puts the player's entrant into its slot and
 * makes up rivals around the contest's difficulty, Vote turns the evaluations into weights for the
 * balls, and End books the result. RateStaff stands apart and scores the staff for a contest. The
 * order of the entrants matters throughout, since the goal with the same index stands for each of
 * them.
 */
#include "world/company/Contest.h"

#include "EventIds.h"
#include "world/AppData.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/Words.h"
#include "world/company/Gift.h"
#include "world/events/Stage.h"
#include "world/shop/Map.h"
#include "world/tables/ContestData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/columns/Range.h"

#include <algorithm>
#include <cmath>

namespace lumistra {

namespace {

constexpr int PERCENT = 100;
constexpr std::array PEOPLE = {"すずき", "はるか", "ごり山", "とら川", "琴はら", "石わた", "岩やま",
                               "村っち", "レミー", "ｼﾞｮﾅｻﾝ", "のり川", "ライ川", "バル山"};
constexpr std::array SHOPS = {"さわやかｼｮｯﾌﾟ", "強豪ｽﾄｱ",      "金剛ｼｮｯﾌﾟ店", "もりもりｽﾄｱ", "ﾆｯｺﾆｺ専門店",
                              "すまいるﾏｰﾄ",   "はりきりｽﾄｱ",  "ﾄﾞｷﾄﾞｷ商店",  "ﾊｰﾄﾌﾙ専門店", "山の上のｼｮｯﾌﾟ",
                              "岸壁ｼｮｯﾌﾟ",     "モウレツ商会", "ポルカ商店"};

bool IsForGoods(const ContestData& contest) {
    return contest.joinType_ == ContestData::JOINTYPE_GOODS;
}

// The first shop that has a manager decides; without one the hero clerk steps in. The result can
// still be empty, which OwnEntrant checks.
Ref<GuestData> FirstManager() {
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_)
        if (GuestData* const manager = map->GetClerkManagerData()) return ThisRef(manager);
    return UserData::GetInstance().staff.GetHeroClerkData();
}

// A contest for goods needs goods and ignores the clerk, as a manager presents them; any other
// contest needs a clerk, who is read without a check.
Contest::Entrant OwnEntrant(const ContestData& contest, const Ref<GuestData>& clerk, const Ptr<GoodsData>& goods) {
    Contest::Entrant own;
    own.shop = AppData::GetInstance().save.Text(GameSave::SAVES_NAME);
    Ref<GuestData> presenter = clerk;
    if (IsForGoods(contest)) {
        presenter = FirstManager();
        own.goods = goods;
        own.evaluation = contest.GetContestEva(*goods) / (Contest::IsJudged(contest, *goods) ? 1 : 2); // others count half
    } else {
        own.evaluation = contest.GetContestEva(*clerk);
        own.name = GuestData::GetCallName(*clerk);
    }
    // Without a presenter the shop and the evaluation still count, only the looks keep their
    // defaults.
    if (!presenter) return own;
    own.gender = presenter->gender_;
    own.face = presenter->faceImg_;
    own.body = GuestData::GetBodyImg(presenter->gender_, presenter->career_.uniform);
    return own;
}

// Goods of the judged kind that are about as good as the player's.
Ptr<GoodsData> RivalGoods(const ContestData& contest, const Ptr<GoodsData>& ownGoods) {
    // Nearness is counted in places of the table, not in evaluations. With the player's goods at
    // place 10 of the judged ones, the choice runs from 2 to 13 or to the end of the list.
    constexpr int BEFORE = 8, AFTER = 3;
    std::vector<Ptr<GoodsData>> judged;
    // Stays 0 when the player's goods are not among the judged ones, so the rival's then come from
    // the start of the list.
    int own = 0;
    for (GoodsData& goods : AppData::GetInstance().tables.goodsData_) {
        if (goods.Check(GoodsData::FLAG_NOTUSE_CONTEST)) continue;
        if (contest.typeName_ >= 0 && goods.typeName_ != contest.typeName_) continue;
        // The place is taken before the goods are added, so it is their index in judged and not in
        // the table. They stay in the list and a rival may draw them too.
        if (&goods == ownGoods.Get()) own = static_cast<int>(judged.size());
        judged.push_back(&goods);
    }
    if (judged.empty()) return ownGoods;
    const int first = std::max(own - BEFORE, 0), last = std::min(own + AFTER, static_cast<int>(judged.size()) - 1);
    return judged[Range{first, last}.Draw()];
}

// Who is better than the player's entrant often looks it.
void DressRival(Contest::Entrant& rival, const Contest::Entrant& own) {
    // Compares evaluations, so both entrants must have theirs before this is called.
    const bool isSmart = rival.evaluation > own.evaluation && RuleMath::Random(2) == 0;
    rival.gender = RuleMath::Random(2);
    const auto faces = GuestData::GetDispFaceDataList(rival.gender, false);
    if (!faces.empty()) rival.face = OneOf(faces).image;
    rival.body = GuestData::GetBodyImg(rival.gender, isSmart ? 1 : 0);
}

void Win(ContestData& contest, const Ref<GuestData>& clerk) {
    // Read before the state changes below, since it decides which of the two prizes is due.
    const bool isFirst = contest.state_ != ContestData::STATE_ACHIEVE;
    // Indexed by the prize type, so the order here must follow those constants.
    static constexpr Gift::Kind KINDS[] = {Gift::MONEY, Gift::HEARTS, Gift::ITEM}; // of ContestData::PRIZETYPE_...
    // Put together before SetNextPrize, so that the stage shows the prize of this win and not the
    // one after it.
    const Gift prize = {KINDS[isFirst ? contest.prizeType_ : contest.nextPrizeType_],
                        isFirst ? contest.prizeValue_ : contest.nextPrizeValue_, contest.prizeNum_};
    if (isFirst) contest.SetNextPrize();
    contest.ChangeState(ContestData::STATE_ACHIEVE);
    ++UserData::GetInstance().company.figures_.contestsWon;
    ContestData::ChAllAppear();
    AppData::GetInstance().events.ExecEvent(EventIds::EVENT_CONTEST_WIN, Words::LT(contest.name_));
    Stage::Now().ContestPrize(contest, prize);
    // The prize and the count of wins hold without a clerk; the rest is the clerk's own record.
    if (!clerk) return;
    clerk->achieveFlag_ |= GuestData::ACHIEVEFLAG_CONTESTWIN;
    clerk->career_.contestsWon += 1;
    clerk->AddSatisfaction(GuestData::SATISFY_CONTEST, GuestData::SATISFY_DATA[GuestData::SATISFY_CONTEST]);
}

} // namespace

Contest::Entrants Contest::Enter(const ContestData& contest, int ownSlot, const Ref<GuestData>& clerk,
                                 const Ptr<GoodsData>& goods) {
    // One of the rivals is as good as the contest is hard.
    const int weaker = contest.difficultEva_ * RandomBetween(25, 85) / PERCENT;
    // Decides only which rival is the strong one. At a difficulty of 200 that one gets 200, and
    // the weaker value lies between 50 and 170.
    bool isStrong = RuleMath::Random(2) == 0;
    Entrants entrants;
    Entrant& own = entrants.at(ownSlot);
    // Must come before the loop, in which DressRival compares each rival with the player's
    // entrant.
    own = OwnEntrant(contest, clerk, goods);
    for (Entrant& rival : entrants) {
        if (&rival == &own) continue;
        rival.evaluation = isStrong ? contest.difficultEva_ : weaker;
        // Switched after the player's slot has been skipped, so that slot uses up no turn.
        isStrong = !isStrong;
        DressRival(rival, own);
        rival.name = Words::LT(OneOf(PEOPLE));
        rival.shop = Words::LT(OneOf(SHOPS));
        if (IsForGoods(contest)) rival.goods = RivalGoods(contest, goods);
    }
    return entrants;
}

// Works in two passes over workYearScore_: the first stores the raw evaluation there, the second
// replaces it with a score from 0 to 100. The spread has to be known for all the staff before
// anyone can be scored.
void Contest::RateStaff(const ContestData& contest, const std::vector<Ref<GuestData>>& staff) {
    constexpr int EASED = 80;
    // Also keeps the division by the number of staff below from meeting 0.
    if (staff.empty()) return;
    const int needed = contest.difficultEva_ * EASED / PERCENT;
    double squares = 0;
    for (const Ref<GuestData>& clerk : staff) {
        clerk->workYearScore_ = contest.GetContestEva(*clerk);
        // The spread is measured from the needed value, not from the average: 150 and 190 against
        // 160 give 100 + 900, halved 500, and a deviation of about 22.4.
        squares += std::pow(clerk->workYearScore_ - needed, 2);
    }
    const auto deviation = static_cast<float>(std::sqrt(squares / static_cast<double>(staff.size())));
    for (const Ref<GuestData>& clerk : staff)
        clerk->workYearScore_ = std::clamp(RuleMath::ScoreAmong(clerk->workYearScore_, needed, deviation), 0, PERCENT);
}

// A contest with a negative type judges goods of every kind.
bool Contest::IsJudged(const ContestData& contest, const GoodsData& goods) {
    return contest.typeName_ < 0 || contest.typeName_ == goods.typeName_;
}

BallVote Contest::Vote(const Entrants& entrants) {
    constexpr int BEST_GAINS = 120;
    std::array<int, BallVote::GOALS> weights{};
    std::ranges::transform(entrants, weights.begin(), &Entrant::evaluation);
    int& best = *std::ranges::max_element(weights);
    // Favours the best entrant in the draw without making the win certain: 50, 100 and 50 become
    // 50, 120 and 50. Among equals only the first gains.
    best = best * BEST_GAINS / PERCENT;
    return BallVote(weights);
}

// The hearts at the end are given for a defeat as well as for a win.
void Contest::End(ContestData& contest, const Ref<GuestData>& clerk, bool hasWon) {
    if (hasWon)
        Win(contest, clerk);
    else
        AppData::GetInstance().events.ExecEvent(IsForGoods(contest) ? EventIds::EVENT_CONTEST_LOSE_GOODS
                                                                    : EventIds::EVENT_CONTEST_LOSE_CLERK);
    UserData::GetInstance().purse.AddResearchPoint(Purse::RP_HEART, HEARTS_FOR_ALL);
}

} // namespace lumistra
