/*
 * Runs a window's short animations from one list: the Add methods append entries, UpdateEffect
 * moves them on by a frame and drops those that ended, and DrawEffect shows where they stand. An
 * entry's count starts at minus its wait, so a single number serves as delay and as time shown.
 * Drawing changes nothing; time passes only through UpdateEffect. One kind has no picture and adds
 * its value to effectSum_ once its wait is over. RemoveeEffect empties the list but leaves that
 * sum as it is.
 */
#include "game/frame/WindowEffects.h"

#include "ContentIds.h"
#include "game/draw/Icons.h"
#include "game/draw/Motion.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"

namespace lumistra {

using namespace content;

void WindowEffects::AddEffectAnime(int id, int sx, int sy, int wait, int value) {
    // The id is also the index into EFFECT_DATA, whose end must lie above -wait, because Step
    // compares for equality only.
    effects_.push_back(
        {.id = id, .count = -wait, .x1 = sx, .y1 = sy, .value = value, .endTime = MapEffects::EFFECT_DATA[id].end});
}
void WindowEffects::AddEffectIconMove(int x1, int y1, int x2, int y2, int moveTime, int iconType, int iconIndex, int wait) {
    constexpr int ID = MapEffects::EFID_SUB_ICON_MOVE;
    // The values follow the order of the fields in Effect. The end comes from the table, not from
    // moveTime, so a longer move is cut off there.
    effects_.push_back({ID, -wait, x1, y1, x2, y2, moveTime, MapEffects::EFFECT_DATA[ID].end, iconType, iconIndex});
}
void WindowEffects::AddEffectIconMoveV0(int x1, int y1, int x2, int y2, int moveTime, int endTime, int iconType, int iconIndex,
                                        int wait) {
    effects_.push_back({MapEffects::EFID_SUB_ICON_MOVE_V0, -wait, x1, y1, x2, y2, moveTime, endTime, iconType, iconIndex});
}

void WindowEffects::UpdateEffect() {
    // Those that stay keep their order, which is also the order in which they are drawn.
    std::erase_if(effects_, [this](Effect& effect) { return Step(effect); });
}

// True: it has ended.
bool WindowEffects::Step(Effect& effect) {
    // Adds its value once, then leaves the list. With a wait of 3, three updates bring the count
    // to 0 and the fourth one adds.
    if (effect.id == MapEffects::EFID_SUB_PUPEFF_SUMEXP && effect.count >= 0) {
        effectSum_ += effect.value;
        return true;
    }
    // The count passes 1 a single time, so the sound does not repeat.
    if (effect.id == MapEffects::EFID_SUB_TRESURE_KIRAKIRA_ && effect.count == 1)
        AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN2);
    return ++effect.count == effect.endTime;
}

void WindowEffects::DrawEffect(Graphics& g) const {
    for (const Effect& effect : effects_) {
        const int t = effect.count;
        if (t < 0) continue;
        switch (effect.id) {
        case MapEffects::EFID_SUB_ICON_MOVE:
        case MapEffects::EFID_SUB_ICON_MOVE_V0: DrawMoved(g, effect); break;
        case MapEffects::EFID_SUB_TRESURE_KIRAKIRA_: {
            // Four sparkles move apart along the diagonals: with out at 12, the first is 12 to the
            // right and 12 up.
            const int out = RuleMath::RateConvert(t, 0, effect.value, 2, 12);
            for (const auto& [x, y] : {std::pair{out, -out}, {out, out}, {-out, out}, {-out, -out}})
                WindowDrawing::DrawComSeb(g, effect.x1 + x, effect.y1 + y, RESCOM_SEB_GAME_TRESURE, 4 + StepOf(t, 2, 2));
            break;
        }
        case MapEffects::EFID_SUB_FIREWORKS:
            // Each picture stays for three frames: t of 0 to 2 shows 0, 3 to 5 shows 1.
            WindowDrawing::DrawEffectSeb(g, effect.x1, effect.y1, RESEFFECT_SEB_FIREWORKS, t / 3);
            break;
        case MapEffects::EFID_SUB_DROPITEM:
            WindowDrawing::DrawEffectSeb(g, effect.x1, effect.y1, RESEFFECT_SEB_DROPITEM, t / 3);
            break;
        default: break;
        }
    }
}

// Slides in a line, or rises and rests at its upper end.
void WindowEffects::DrawMoved(Graphics& g, const Effect& effect) {
    const int t = effect.count, x = RuleMath::RateConvert(t, 0, effect.value, effect.x1, effect.x2);
    int y = RuleMath::RateConvert(t, 0, effect.value, effect.y1, effect.y2);
    // The arc gets twice the move time, so t runs through its first half only, the rise. From
    // effect.value on, the y from RateConvert holds.
    if (effect.id == MapEffects::EFID_SUB_ICON_MOVE_V0 && t < effect.value)
        y = static_cast<int>(static_cast<float>(effect.y1) -
                             RuleMath::GetParabolaValue(static_cast<float>(effect.y1 - effect.y2), 2 * effect.value, t));
    if (effect.iconType != -1) return Icons::Draw_icon(g, x, y, effect.iconType, effect.iconIndex);
    // Centres label and number together around x + 7. If GetFig gives 3, half is (24 + 17) / 2 =
    // 20: the label begins at x - 13 and the number ends at x + 27.
    const int experience = effect.iconIndex, half = (8 * NumberDrawing::GetFig(experience) + 17) / 2;
    WindowDrawing::DrawComImage(g, RESCOM_IMG_WND_EXP, x - half + 7, y + 5, {9, 6, 13, 9});
    NumberDrawing::DrawNumImageComma(g, DARK_DIGITS, experience, x + half + 7, y + 4, 0, 0, Graphics::ANCHOR_RIGHT);
}

} // namespace lumistra
