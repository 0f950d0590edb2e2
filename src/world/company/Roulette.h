#pragma once
// The lucky roulette: a turn earned by reputation spins through the lucky events that may happen now and stops at one.

#include <array>
#include <vector>

namespace lumistra {

class Roulette {
public:
    struct Turn { // saved in this order
        int state = 0, stateCount = 0;
        int goalPosition = 0; // of the reel, where it stops
        int eventTime = 0;    // steps that this state lasts
        int goalIndex = 0;    // of the event that was drawn
    };
    struct Motion { // saved in this order
        float position = 0, speed = 0, acceleration = 0;
    };
    enum {
        ROULETTESTATE_P00_NONE,
        ROULETTESTATE_P01_APPEAR,
        ROULETTESTATE_P02_METERKIRAN,
        ROULETTESTATE_P03_STARTWAIT,
        ROULETTESTATE_P04_START,
        ROULETTESTATE_P05_BREAK,
        ROULETTESTATE_P06_STOP,
    };
    static constexpr std::array ROULETTEANIME_P01_APPEAR = {4}, ROULETTEANIME_P02_METERKIRAN = {20, 29, 35}, // ends of phases
        ROULETTE_STR_LEN = {3, 12, 3}; // unused: margin, text and margin of a row, in pixels
    // The reel moves in hundredths of a pixel: the height of a row, the way in a step, the least way until it stops.
    static constexpr int ROULETTE_SLOT = 1800, ROULETTE_MOVE_V_INIT = 700, ROULETTE_MOVE_LENMIN = 6000;

    struct Candidate {
        int data = 0, rate = 0; // row of the table and its weight
    };

    Turn turn_;
    Motion motion_;
    std::vector<Candidate> rouletteDataList_;

    void Regist_roulette();
    void Update_roulette();
    bool IsUnderWay() const { return turn_.state != ROULETTESTATE_P00_NONE; }

private:
    void StartEarnedTurn(); // which is spent also where no event may happen
    void MoveReel();
    void Brake();
    void FinishRoulette();
    void ChangeRouletteState(int state) { turn_.state = state, turn_.stateCount = 0; }
};

} // namespace lumistra
