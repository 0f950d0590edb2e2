/*
 * Runs short effects over a map, each stepped by a counter and removed at the end its kind has in
 * EFFECT_DATA. The adding methods put an effect into effect_ with a negative count as its delay,
 * and UpdateEffect moves, counts and removes in one pass. Kinds that rise get a first speed and a
 * constant braking, worked out from the distance and time of their row. Heights and speeds are
 * whole hundredths of a pixel, so slow movement survives integer arithmetic.
 */
#include "world/MapEffects.h"

#include "core/Errors.h"

namespace lumistra {

// The id of an effect is its index here, so the rows must stand in the order of the EFID_ values;
// a new id needs its row in the same place. For EFTYPE_VSTOP the third number is the length of the
// rise and the fourth the whole life: money rises for 7 steps and then hangs still until step 25.
const std::array<MapEffects::EffectData, MapEffects::EFID_MAX> MapEffects::EFFECT_DATA = {{
    {EFTYPE_VSTOP, 10, 7, 25},                                                                 // EFID_GETMONEY
    {EFTYPE_HEART, 0, 0, EFTIME_HEART.back()},                                                 // EFID_HEART
    {EFTYPE_VSTOP, 6, 7, 13},                                                                  // EFID_GETITEM
    {EFTYPE_ANIME, 0, 0, 15},                                                                  // EFID_KIRAKIRA
    {EFTYPE_ANIME, 0, 0, 6},                                                                   // EFID_DAMAGE
    {EFTYPE_ANIME, 0, 0, 6},                                                                   // EFID_MISS
    {EFTYPE_ANIME, 0, 0, 99},                                                                  // EFID_FUKIDASHI_FEEL
    {EFTYPE_ANIME, 0, 0, EFTIME_OPEN.back()},                                                  // EFID_OPEN
    {EFTYPE_VSTOP, 10, EFTIME_GETTRESURE.front(), EFTIME_GETTRESURE.back()},                   // EFID_GET_TRESURE
    {EFTYPE_VSTOP, 10, EFTIME_GETKITCHENCOOKING.front(), EFTIME_GETKITCHENCOOKING.back()},     // EFID_GET_KITCHEN_COOKING
    {EFTYPE_H_FUKIDASHI, 0, 0, 0},                                                             // EFID_H_FUKIDASHI
    {EFTYPE_H_FUKIDASHI, 0, 0, 0},                                                             // EFID_H_FUKIDASHI_GOODS
    {EFTYPE_H_FUKIDASHI, 0, 0, 0},                                                             // EFID_H_FUKIDASHI_ICON
    {EFTYPE_ANIME, 0, 0, EFTIME_SMOKE.back()},                                                 // EFID_SMOKE00
    {EFTYPE_ANIME, 0, 0, EFTIME_SANDCLOUD.back()},                                             // EFID_SANDCLOUD00
    {EFTYPE_RESEARCH_GETEXP, 0, 0, 100},                                                       // EFID_SEARCH_GETEXP
    {EFTYPE_VSTOP, 10, EFF_MINISTATISFYPOINT_TIEM.front(), EFF_MINISTATISFYPOINT_TIEM.back()}, // EFID_MINISATISFYPOINT
    {EFTYPE_VSTOP, 15, EFF_MINISTATISFYPOINT_TIEM.front(), EFF_MINISTATISFYPOINT_TIEM.back()}, // EFID_NOTEONESELF
    {EFTYPE_ANIME, 0, 0, EFF_WALLETITEM_TIME.back()},                                          // EFID_WALLETITEM
    {EFTYPE_ANIME, 0, 0, 1},                                                                   // EFID_WALLETITEM_ONLYITEM
    {EFTYPE_ANIME, 0, 0, 8},                                                                   // EFID_SUB_ICON_MOVE
    {EFTYPE_ANIME, 0, 0, 99},                                                                  // EFID_SUB_ICON_MOVE_V0
    {EFTYPE_ANIME, 0, 0, 6},                                                                   // EFID_SUB_TRESURE_KIRAKIRA_
    {EFTYPE_CAL_VALUE, 0, 0, 1},                                                               // EFID_SUB_PUPEFF_SUMEXP
    {EFTYPE_ANIME, 0, 0, 12},                                                                  // EFID_SUB_FIREWORKS
    {EFTYPE_ANIME, 0, 0, 9},                                                                   // EFID_SUB_DROPITEM
}};

namespace {

const MapEffects::EffectData& DataOf(int id) {
    // The id is checked before it is used as an index, as the array's own operator does not
    // promise a check.
    CheckIndex(id, MapEffects::EFID_MAX);
    return MapEffects::EFFECT_DATA[id];
}

} // namespace

// Distance times 100 gives hundredths, and the cast drops the fraction. EFID_GETMONEY with 10
// pixels in 7 steps starts at 2000 / 6, cut to 333. Kinds that do not stop get 0.
int MapEffects::GetEffectV0(int effectId) {
    const EffectData& data = DataOf(effectId);
    return data.type == EFTYPE_VSTOP ? static_cast<int>(SetVStop(static_cast<float>(data.distance * 100), data.time)) : 0;
}
// The braking that belongs to GetEffectV0, negative for a rise. For EFID_GETMONEY it is -2000 /
// 42, cut to -47.
int MapEffects::GetEffectA(int effectId) {
    const EffectData& data = DataOf(effectId);
    return data.type == EFTYPE_VSTOP ? static_cast<int>(SetAStop(static_cast<float>(data.distance * 100), data.time)) : 0;
}

void MapEffects::MoveToStop(int id, int count, int& position, int& speed, int acceleration) {
    // Neither a waiting effect nor one that has finished its rise may move, otherwise the braking
    // would go on and pull it down again.
    if (count < 0 || count >= DataOf(id).time) return;
    // The speed changes before the position does, as SetVStop and SetAStop assume. Money moves by
    // 286, 239, 192, 145, 98, 51 and 4, in all 1015 hundredths, a little over its 10 pixels
    // because of the cut fractions.
    speed += acceleration;
    position += speed;
}

void MapEffects::AddEffectVStop(int id, int mapIndex, int sx, int sy, int wait, int value, int value2) {
    // The wait is stored negated, so a wait of 3 starts at -3 and reaches 0 after three updates.
    // Only y is scaled to hundredths; x stays in pixels.
    effect_.push_back({id, -wait, mapIndex, sx, sy * 100, GetEffectV0(id), GetEffectA(id), value, value2});
}
void MapEffects::AddEffectAnime(int id, int wait, int mapIndex, int sx, int sy, int value) {
    effect_.push_back({id, -wait, mapIndex, sx, sy * 100, 0, 0, value, 0});
}

void MapEffects::UpdateEffect() {
    std::erase_if(effect_, [](Effect& effect) {
        const EffectData& data = DataOf(effect.id);
        if (data.type == EFTYPE_VSTOP) MoveToStop(effect.id, effect.count, effect.y, effect.speed, effect.acceleration);
        // The move above saw the old count, so counts 0 to time - 1 give exactly as many moves as
        // the row asks for. An effect with end 25 and no wait goes at the 25th update.
        return ++effect.count >= data.end;
    });
}

} // namespace lumistra
