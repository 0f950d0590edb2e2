/*
 * Runs the vote for mayor as a simulation in small steps. Prepare fills five places from the clerk
 * who runs, the mayor in office and drawn rivals, rates them by strength and puts each into a
 * first phase. Step then advances the clock, lets the votes of each candidate grow along the curve
 * of its phase, draws the next phase when one ends, and twice lets the last one give up.
 * TakeOffice reads the leader and writes the new term into the mayor's record, which is also where
 * the next Prepare finds its incumbent.
 */
#include "world/town/Election.h"

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/Words.h"
#include "world/company/Workplaces.h"
#include "world/tables/GuestData.h"
#include "world/tables/TrophyData.h"
#include "world/town/MapchipTown.h"
#include "world/town/Townsperson.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <span>

namespace lumistra {

namespace {

constexpr int PERCENT = 100, CANDIDATES = 5;

struct Phase {                // what a candidate does while votes come in
    int weight;               // how often it is drawn
    Range time;               // steps that it lasts
    std::vector<int> easings; // how evenly the votes come, one of these
    Range forecastGain;       // percent of the town's people more that will vote
};
// The rows stand in the order of Mode, which serves as their index. The weights add up to 80: STOP
// has 40 of them, CHEER 30 and PRESENT 10, while a weight of 0 keeps a mode out of the draw.
const std::array<Phase, Election::MODES> PHASES = {{
    {40, {120, 180}, {0}, {-20, 0}},                   // STOP
    {0, {120, 180}, {-50, -10, 0, 10, 50}, {-10, 10}}, // WALK
    {30, {120, 180}, {-100, -50, -10}, {10, 30}},      // CHEER
    {10, {78, 78}, {-100, -50}, {20, 40}},             // PRESENT
    {0, {0, 0}, {0}, {0, 0}},                          // DROPS_OUT
    {0, {0, 0}, {0}, {0, 0}},                          // GONE
}};

// The floor of 100 keeps a nearly empty town from leaving the candidates without votes to share.
int CountPeople() {
    constexpr int LEAST = 100;
    int people = 0;
    for (const MapchipTown& tile : AppData::GetInstance().world.mapchipTown_)
        if (tile.IsNormalPopulationMapchip()) people += tile.GetPopulation();
    return std::max(people, LEAST);
}

// Two straight lines that meet at 1000: up to LV_MAX the strength climbs from 30, and beyond it to
// 5000 at LV_MAX2.
int StrengthOf(const GuestData& clerk) {
    return clerk.lv_ < GuestData::LV_MAX ? RuleMath::RateConvert(clerk.lv_, 0, GuestData::LV_MAX, 30, 1000)
                                         : RuleMath::RateConvert(clerk.lv_, GuestData::LV_MAX, GuestData::LV_MAX2, 1000, 5000);
}

// Between two parts of a strength.
int DrawStrength(int strength, int least, int most) {
    return RandomBetween(strength * least / PERCENT, strength * most / PERCENT);
}

// --- Who runs

Election::Candidate OwnCandidate(const GuestData& clerk, Election::Post post) {
    // The name index stays 0, since GetName asks the clerk's own record instead.
    return {.post = post,
            .looks = Election::LOOKS_OF_CLERK,
            .gender = clerk.gender_,
            .face = clerk.faceImg_,
            .body = GuestData::GetBodyImg(clerk.gender_, clerk.career_.uniform),
            .strength = StrengthOf(clerk)};
}

Election::Candidate PresentMayor() {
    const auto& mayor = UserData::GetInstance().mayor.mayor_;
    return {.post = Election::INCUMBENT,
            .looks = Election::LOOKS_OF_MAYOR,
            .gender = mayor.gender,
            .name = mayor.nameIndex,
            .face = mayor.face,
            .body = mayor.body,
            .strength = mayor.strength};
}

// With a name that none of the others has.
Election::Candidate DrawRival(std::span<const Election::Candidate> others) {
    constexpr int LEAST = 30, MOST = 120;
    Election::Candidate rival;
    rival.gender = RuleMath::Random(2);
    do rival.name = Townsperson::DrawName();
    while (std::ranges::any_of(
        others, [&](const Election::Candidate& other) { return other.gender == rival.gender && other.name == rival.name; }));
    rival.face = Townsperson::DrawFace(rival.gender);
    rival.body = Townsperson::DrawBody(rival.gender);
    // The measure is the mayor in office, even if that is the player's clerk: at a strength of 200
    // a rival gets 60 to 240.
    rival.strength = DrawStrength(UserData::GetInstance().mayor.mayor_.strength, LEAST, MOST);
    return rival;
}

} // namespace

// The mayor's looks give the bare title. If the clerk can no longer be found, the name comes from
// the gender and name index like that of a townsperson. The mayor form at the end is reached by a
// clerk who runs again, as any other incumbent has the mayor's looks and has returned before.
std::string Election::Candidate::GetName() const {
    static constexpr std::array POSTS = {"現職候補", "候補者", "店長"};
    const std::string title = Words::LT(POSTS[post]);
    if (looks == LOOKS_OF_MAYOR) return title;
    const Ref<GuestData> clerk = looks == LOOKS_OF_CLERK ? GetClerk() : nullptr;
    const std::string ownName = clerk ? GuestData::GetName1(*clerk) : Words::LT(Townsperson::NameOf(gender, name));
    if (Words::Jp() || post == MANAGER) return title + " " + ownName;
    return post == INCUMBENT ? Words::LT("<0>市長", ownName) : ownName; // there is no room for "Candidate"
}

// The mayor may run again.
bool Election::MayRun(const GuestData& clerk) {
    return Workplaces::IsFreeToGo(clerk) || UserData::GetInstance().staff.GetBelongId(clerk) == Staff::BELONG_MAYOR;
}

// The gender, name and looks handed over are those of the mayor in office, not of the clerk, who
// enters only by uid. Prepare still needs them for the incumbent.
void Election::Register(const GuestData& clerk) {
    constexpr int ONE_MONTH = 1;
    UserData& player = UserData::GetInstance();
    const auto& mayor = player.mayor.mayor_;
    player.mayor.Set_mayorPData(Mayor::MAYORPSTATE_ELECTION_PRI, ONE_MONTH, clerk.uid_, mayor.gender, mayor.nameIndex, mayor.face,
                                mayor.body);
}

// Goes straight to a new term, with no candidate and no count.
void Election::LetPass() {
    constexpr int NOBODY = -1;
    UserData::GetInstance().mayor.Set_mayorPData(Mayor::MAYORPSTATE_TERM, Mayor::MAYOR_TENURE_MONTHNUM, NOBODY);
}

// Follows the candidate's uid in the mayor's record, so it answers differently once that uid
// changes. Callers must be ready for null.
Ref<GuestData> Election::GetClerk() {
    const UserData& player = UserData::GetInstance();
    return player.staff.GetClerkData(player.mayor.mayor_.candidateUid);
}

void Election::Prepare() {
    const auto& mayor = UserData::GetInstance().mayor.mayor_;
    const bool clerkGoverns = mayor.isClerk == 1;
    const bool runsAgain = clerkGoverns && mayor.clerkUid == mayor.candidateUid;
    const bool hasIncumbent = runsAgain || !clerkGoverns;
    int own = 0; // the place of the player's candidate; the first one is the incumbent's
    // A clerk who runs again keeps place 0. Against a townsperson in office the clerk gets one of
    // the places 1 to 4. If one clerk governs and another one runs, there is no incumbent and all
    // five places are possible.
    if (!runsAgain) own = hasIncumbent ? 1 + RuleMath::Random(CANDIDATES - 1) : RuleMath::Random(CANDIDATES);
    const Ref<GuestData> clerk = GetClerk();

    time_ = 0;
    candidates_.clear();
    for (int i = 0; i < CANDIDATES; ++i) {
        // Without a clerk this place falls through to the branches below, so there are five
        // candidates in any case.
        if (i == own && clerk)
            candidates_.push_back(OwnCandidate(*clerk, runsAgain ? INCUMBENT : MANAGER));
        else if (i == 0 && hasIncumbent)
            candidates_.push_back(PresentMayor());
        else
            candidates_.push_back(DrawRival(candidates_));
    }
    // Must come before Enter, which works out the goal from the share.
    Rate();
    for (Candidate& each : candidates_) Enter(DrawMode(), each, true);
}

// What everybody may hope for: a share of the people, and a score and rank among the others.
void Election::Rate() {
    std::int64_t allStrength = 0;
    for (const Candidate& each : candidates_) allStrength += each.strength;
    const int people = CountPeople(), mean = static_cast<int>(allStrength / CANDIDATES);
    double squares = 0;
    for (Candidate& each : candidates_) {
        // With strengths of 100, 200, 300, 200 and 200 and 500 people, the shares are 50, 100,
        // 150, 100 and 100. The 64-bit strength leaves room for the product.
        each.share = static_cast<int>(RuleMath::RateConvert(std::int64_t{each.strength}, 0, allStrength, 0, people));
        squares += std::pow(each.strength - mean, 2);
    }
    const auto deviation = static_cast<float>(std::sqrt(squares / CANDIDATES));
    for (Candidate& each : candidates_) each.score = RuleMath::ScoreAmong(each.strength, mean, deviation);
    for (Candidate& each : candidates_)
        each.rank = static_cast<int>(std::ranges::count_if(candidates_, [&](const Candidate& other) {
            // Equal scores are ordered by place in the list, so no two candidates get the same
            // rank.
            return other.score > each.score || (other.score == each.score && &other < &each);
        }));
}

Election::Mode Election::DrawMode() {
    std::array<int, MODES> weights{};
    std::ranges::transform(PHASES, weights.begin(), &Phase::weight);
    return static_cast<Mode>(RuleMath::GetAryRateIndex2(weights));
}

void Election::Enter(Mode mode, Candidate& candidate, bool isFirst) const {
    const Phase& phase = PHASES[mode];
    const int time = phase.time.Draw();
    // For a share of 150, a forecast of 100, no votes yet and a phase of 120 steps at the start,
    // the goal is 150 and the phase leads to 150 * 120 / 600 = 30 votes. A forecast that has
    // fallen can put the goal below the votes already counted; the target then stays at those
    // votes.
    const int goal = candidate.share * candidate.forecast / PERCENT;
    candidate.mode = mode;
    candidate.count = 0;
    candidate.time = time;
    candidate.easing = OneOf(phase.easings);
    candidate.from = candidate.votes;
    // At this speed it would reach its goal when the count ends.
    candidate.to = std::max(RuleMath::RateConvert(time, 0, COUNT_TIME - time_, candidate.votes, goal), candidate.votes);
    // Comes after the target, so the gain of a phase shows only in the one that follows. The first
    // phase leaves the forecast at 100.
    if (!isFirst) candidate.forecast += phase.forecastGain.Draw();
}

void Election::Step() {
    constexpr Range TURNS = {5, 10};
    constexpr std::array CHECKS = {30, 60}; // percent of the count
    // The progress before and after the tick shows when a mark is crossed, so each check runs
    // once: the step from 179 to 180 turns 29 percent into 30, and the one to 360 reaches 60.
    const int before = Progress();
    ++time_;
    for (const int check : CHECKS)
        if (before < check && Progress() >= check) DropTheLast();
    for (Candidate& each : candidates_) {
        if (each.IsIn()) {
            const auto votesAt = [&](int frame) { return RuleMath::Easing(each.from, each.to, each.time, frame, each.easing); };
            // Adds only what the curve gains in this step, and a curve that dips cannot take votes
            // away.
            each.votes = std::max(each.votes + votesAt(each.count + 1) - votesAt(each.count), each.votes);
            if (++each.count < each.time) continue;
            const Mode next = DrawMode();
            // Two presents in a row are not allowed; the second becomes a stop.
            Enter(next == PRESENT && each.mode == PRESENT ? STOP : next, each, false);
            continue;
        }
        // Those who have given up keep their votes and turn from side to side, 3 - facing swapping
        // 1 and 2. They stay in the list as GONE after DROP_TIME steps, so places and references
        // hold.
        if (--each.turnsIn <= 0) {
            each.facing = 3 - each.facing;
            each.turnsIn = TURNS.Draw();
        }
        if (++each.count >= DROP_TIME) each.mode = GONE;
    }
}

void Election::DropTheLast() {
    Candidate* last = nullptr;
    for (Candidate& each : candidates_)
        if (each.IsIn() && (!last || each.votes <= last->votes)) last = &each;
    // Whoever has at least half of the leader's votes stays: against 100, 50 stays and 49 goes.
    // The leader can therefore never drop out. Among equals the later place is the last.
    if (!last || last->votes * 2 >= Leader().votes) return;
    last->mode = DROPS_OUT;
    last->count = 0;
    last->facing = 1 + RuleMath::Random(2);
}

// Dropouts need no filter: they left with less than half of the highest count, which never falls
// afterwards. A tie goes to the earlier place, hence to the incumbent.
const Election::Candidate& Election::Leader() const {
    return *std::ranges::max_element(candidates_, {}, &Candidate::votes);
}
int Election::LargestShare() const {
    return std::ranges::max_element(candidates_, {}, &Candidate::share)->share;
}

// Meant for the end of the count, as it takes whoever leads at the moment of the call.
void Election::TakeOffice() const {
    constexpr int TERM = Mayor::MAYOR_TENURE_MONTHNUM, NOBODY = -1;
    UserData& player = UserData::GetInstance();
    auto& mayor = player.mayor.mayor_;
    const Candidate& winner = Leader();
    const Ref<GuestData> clerk = GetClerk();
    // An incumbent who wins again keeps counting the months.
    if (winner.post != INCUMBENT) mayor.monthsInOffice = 0;
    if (winner.looks == LOOKS_OF_CLERK && clerk) {
        // The new strength builds on that of the outgoing mayor, not on the clerk's: 200 becomes
        // 220 to 300. A winner from the town instead keeps 80 to 95 percent of the strength they
        // ran with.
        player.mayor.Set_mayorPData(Mayor::MAYORPSTATE_TERM, TERM, clerk->uid_, winner.gender, winner.name, winner.face,
                                    winner.body, DrawStrength(mayor.strength, 110, 150), true);
        clerk->achieveFlag_ |= GuestData::ACHIEVEFLAG_MAYOR;
        clerk->AddSatisfaction(GuestData::SATISFY_MAYOR, GuestData::SATISFY_DATA[GuestData::SATISFY_MAYOR]);
        TrophyData::Report(TrophyData::TERMMODE_BECOME_MAYOR, 1);
        ++player.company.figures_.electionsWon;
    } else {
        player.mayor.Set_mayorPData(Mayor::MAYORPSTATE_TERM, TERM, NOBODY, winner.gender, winner.name, winner.face, winner.body,
                                    DrawStrength(winner.strength, 80, 95));
    }
    // Half of the approval above 10 percent is lost, but 15 remain; then it is up to a tenth more or less.
    constexpr int LEAST = 15;
    int& rating = mayor.approval;
    const int base = std::max(rating - (rating - 10) / 2, LEAST);
    // From 80 the base is 80 - 35 = 45; a draw of 0 to 8 less 4 gives 41 to 49. A rating below 15
    // is lifted to the base of 15.
    rating = std::clamp(base + RuleMath::Random(std::max(base * 20 / PERCENT, 1)) - base * 10 / PERCENT, 0, PERCENT);
}

} // namespace lumistra
