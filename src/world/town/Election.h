#pragma once
// The election of a mayor: five candidates, one of them the player's, and votes that come in bit by bit. Who is far behind gives
// up on the way.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <string>
#include <vector>

namespace lumistra {

class Election {
public:
    enum Post { INCUMBENT, CANDIDATE, MANAGER };
    enum Looks { LOOKS_OF_MAYOR, LOOKS_OF_TOWNSPERSON, LOOKS_OF_CLERK };
    enum Mode { STOP, WALK, CHEER, PRESENT, DROPS_OUT, GONE, MODES }; // nobody walks at present
    struct Candidate {
        Post post = CANDIDATE;
        Looks looks = LOOKS_OF_TOWNSPERSON;
        int gender = 0, name = 0, face = 0, body = 0;
        int strength = 0;
        int score = 0, rank = 0; // in the poll before the election; the first one has rank 0
        int share = 0;           // of the town's people, by strength
        int forecast = 100;      // percent of it that will vote
        int votes = 0;
        // A part of the count: from one number of votes to another.
        Mode mode = STOP;
        int count = 0, time = 0, easing = 0, from = 0, to = 0;
        int facing = 1, turnsIn = 0; // while dropping out: 1 or 2, and the steps until the other way

        bool IsIn() const { return mode != DROPS_OUT && mode != GONE; }
        std::string GetName() const;
    };
    static constexpr int COUNT_TIME = 600, DROP_TIME = 120;

    static bool MayRun(const GuestData& clerk);
    static void Register(const GuestData& clerk); // runs for the player
    static void LetPass();                        // the player has nobody to run, and somebody else governs

    void Prepare(); // from the player's candidate and the mayor of today
    void Step();    // of the count
    bool IsCounted() const { return time_ >= COUNT_TIME; }
    int Progress() const { return time_ * 100 / COUNT_TIME; }

    const std::vector<Candidate>& Candidates() const { return candidates_; }
    const Candidate& Leader() const;
    int LargestShare() const;
    static Ref<GuestData> GetClerk(); // the player's candidate
    void TakeOffice() const;          // the winner becomes mayor

private:
    void Rate();
    void Enter(Mode mode, Candidate& candidate, bool isFirst) const;
    static Mode DrawMode();
    void DropTheLast();

    std::vector<Candidate> candidates_;
    int time_ = 0;
};

} // namespace lumistra
