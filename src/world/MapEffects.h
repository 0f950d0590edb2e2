#pragma once
// Short animations over a map: money that rises from a till, dust where a shelf was torn down. Persons and windows keep lists of
// their own with the same table of kinds.

#include <array>
#include <vector>

namespace lumistra {

class MapEffects {
public:
    enum { // drawn by EffectPictures (over a map), Person_Gauges (over a person) and WindowEffects (EFID_SUB_...)
        EFID_GETMONEY,
        EFID_HEART,
        EFID_GETITEM,
        EFID_KIRAKIRA,
        EFID_DAMAGE,
        EFID_MISS,
        EFID_FUKIDASHI_FEEL,
        EFID_OPEN,
        EFID_GET_TRESURE,
        EFID_GET_KITCHEN_COOKING,
        EFID_H_FUKIDASHI,
        EFID_H_FUKIDASHI_GOODS,
        EFID_H_FUKIDASHI_ICON,
        EFID_SMOKE00,
        EFID_SANDCLOUD00,
        EFID_SEARCH_GETEXP,
        EFID_MINISATISFYPOINT,
        EFID_NOTEONESELF,
        EFID_WALLETITEM,
        EFID_WALLETITEM_ONLYITEM,
        EFID_SUB_ICON_MOVE,
        EFID_SUB_ICON_MOVE_V0,
        EFID_SUB_TRESURE_KIRAKIRA_,
        EFID_SUB_PUPEFF_SUMEXP,
        EFID_SUB_FIREWORKS,
        EFID_SUB_DROPITEM,
        EFID_MAX,
    };
    enum EffectType { // those without a row in EFFECT_DATA are unused
        EFTYPE_NO,
        EFTYPE_VSTOP, // rises and stops
        EFTYPE_VSTOP_YOKO,
        EFTYPE_PARABOLA,
        EFTYPE_VELOCITY,
        EFTYPE_ANIME, // stays in its place
        EFTYPE_H_FUKIDASHI,
        EFTYPE_HEART,
        EFTYPE_HEART2,
        EFTYPE_COIN_AROUND,
        EFTYPE_MOVEPOS,
        EFTYPE_CAL_VALUE,
        EFTYPE_RESEARCH_GETEXP,
    };
    // Frames of an animation: the steps at which each of them ends.
    static constexpr std::array<int, 4> EFTIME_OPEN = {2, 4, 8, 18};
    static constexpr std::array<int, 5> EFTIME_SMOKE = {1, 2, 4, 6, 7};
    static constexpr std::array<int, 3> EFTIME_SANDCLOUD = {3, 6, 9};
    static constexpr std::array<int, 4> EFF_RECOVER01_TIME = {4, 8, 12, 16};
    static constexpr std::array<int, 8> EFF_WALLETITEM_TIME = {3, 6, 9, 12, 15, 18, 21, 24};
    static constexpr std::array<int, 8> EFF_WALLETITEM_FRAME = {0, 1, 0, 1, 0, 1, 2, 3};
    // Steps of the rise, and the life; between them, for things with a sparkle, when it is widest.
    static constexpr std::array<int, 3> EFTIME_GETTRESURE = {7, 15, 25}, EFTIME_GETKITCHENCOOKING = {7, 15, 35};
    static constexpr std::array<int, 2> EFTIME_HEART = {13, 29}, EFF_MINISTATISFYPOINT_TIEM = {8, 26};
    static constexpr int EFDISX_HEART = 6, EFDISY_HEART = 10; // unused

    struct EffectData {
        EffectType type;
        int distance; // pixels
        int time;     // steps until it stands still
        int end;      // steps until it ends
    };
    static const std::array<EffectData, EFID_MAX> EFFECT_DATA;

    // The frame of a table of times at a step; 0 behind its end.
    template <std::size_t N>
    static constexpr int FrameAt(const std::array<int, N>& times, int count) {
        for (std::size_t frame = 0; frame < N; ++frame)
            if (count < times[frame]) return static_cast<int>(frame);
        return 0;
    }

    // A move over a distance that comes to rest after t steps: its first speed and what each step adds.
    static constexpr float SetVStop(float dis, int t) { return t == 1 ? 0 : 2 * dis / static_cast<float>(t - 1); }
    static constexpr float SetAStop(float dis, int t) {
        return t == 0 || t == 1 ? 0 : -2 * dis / (static_cast<float>(t) * static_cast<float>(t - 1));
    }
    // The same of the kinds that stop, in hundredths of a pixel.
    static int GetEffectV0(int effectId);
    static int GetEffectA(int effectId);

    // One step of such a move, for whoever keeps effects of his own.
    static void MoveToStop(int id, int count, int& position, int& speed, int acceleration);

    struct Effect {
        int id;
        int count;    // steps; below 0 it waits
        int mapIndex; // of the shop, or Camera::MAPINDEX_TOWN
        int x, y;     // on the map; y in hundredths, growing upward
        int speed, acceleration;
        int value, value2;
    };
    void AddEffectVStop(int id, int mapIndex, int sx, int sy, int wait, int value, int value2 = 0);
    void AddEffectAnime(int id, int wait, int mapIndex, int sx, int sy, int value); // here the wait comes first
    void UpdateEffect();                                                            // once a simulation step
    void RemoveeEffect() { effect_.clear(); }
    const std::vector<Effect>& GetEffects() const { return effect_; }

private:
    std::vector<Effect> effect_;
};

} // namespace lumistra
