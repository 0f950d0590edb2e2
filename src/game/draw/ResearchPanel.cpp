// The panel on which a research is followed: the researcher at the desk, the items, and the experience that flies off them.

#include "game/draw/Panels.h"

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/Icons.h"
#include "game/draw/Motion.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/Overlay.h"
#include "game/draw/TextDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/WindowTools.h"
#include "graphics/context/Graphics.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"

#include <algorithm>

namespace lumistra {

namespace {

using namespace content;

// PANEL is the height of the panel. FLOOR_WIDTH is the distance from one floor tile to the next.
// Both are in pixels.
constexpr int PANEL = 50, FLOOR_WIDTH = 30;
constexpr int HOP = 6; // pixels that an attack jumps

struct Panel {
    int left, right, top, bottom;
};

// At rest the panel takes up the lowest PANEL pixels of the overlay. `count` is the time spent in
// the present state: on appearing, the top edge starts at the overlay's bottom and rises for SLIDE
// steps.
Panel PanelAt(int state, int count) {
    const OverlayArea area = GetOverlayArea();
    constexpr int SLIDE = Research::RESEARCHPTIME_APPEAR;
    int top = area.height - PANEL;
    if (state == Research::RESEARCHPSTATE_APPEAR) top = RuleMath::RateConvert(count, 0, SLIDE, area.height, top);
    // The way out reverses the slide, starting from the resting place. Everything else is placed
    // relative to this top edge and moves along, except the effects.
    if (state == Research::RESEARCHPSTATE_LEAVE || state == Research::RESEARCHPSTATE_END)
        top = RuleMath::RateConvert(count, 0, SLIDE, top, area.height);
    return {area.Left(), area.Right(), top, area.height};
}

bool IsDone(int state) {
    return state == Research::RESEARCHPSTATE_PRI_END || state == Research::RESEARCHPSTATE_END;
}

// --- The person at the desk

struct Pose {
    int seb, frame;
};

// The state goes before the mood: a finished project has the person standing, a tackle has them
// sitting still, and otherwise the mood picks two poses that alternate with `count`.
Pose PoseOf(int state, int mood, int count) {
    if (IsDone(state)) return {Human::SEB_H_WALK, 0};
    if (state == Research::RESEARCHPSTATE_TACKLE) return {Human::SEB_H_SIT_EAT_NORMALFACE, 0};
    switch (mood) {
    case Research::RESEARCHPMODE_SLEEP: return {Human::SEB_H_SIT_EAT_MOUTH, StepOf(count, 2, 12)};
    case Research::RESEARCHPMODE_TRYHARD:
        return StepOf(count, 2, 4) == 0 ? Pose{Human::SEB_H_CHEER, 0} : Pose{Human::SEB_H_GET, 0};
    default: return StepOf(count) == 0 ? Pose{Human::SEB_H_SIT_EAT_NORMALFACE, 0} : Pose{Human::SEB_H_SIT_EAT, 0};
    }
}

// Attacks and waits take turns, three of each. JumpOf relies on each attack being followed by its
// wait.
bool IsAttack(int process) {
    return process == Research::RESEARCHP_TACKLE_PROCESS_02_ATTACK || process == Research::RESEARCHP_TACKLE_PROCESS_04_ATTACK ||
           process == Research::RESEARCHP_TACKLE_PROCESS_06_ATTACK;
}
bool IsRecoil(int process) {
    return process == Research::RESEARCHP_TACKLE_PROCESS_03_WAIT || process == Research::RESEARCHP_TACKLE_PROCESS_05_WAIT ||
           process == Research::RESEARCHP_TACKLE_PROCESS_07_WAIT;
}

// An attack jumps at the item, and the recoil leads back to the chair.
struct Jump {
    int forward = 0, up = 0;
};
// `step` counts from the beginning of the present process. During an attack the person moves 4
// pixels forward in 8 steps, rising and falling by up to HOP on the way.
Jump JumpOf(int process, int step) {
    constexpr int FAR = 4;             // pixels
    constexpr int THERE = 8, BACK = 4; // steps
    if (IsAttack(process))
        return {RuleMath::RateConvert(step, 0, THERE, 0, FAR), ToInt(RuleMath::GetParabolaValue(HOP, THERE, step))};
    // The recoil begins at FAR, where the attack has ended, so the person doesn't jerk between the
    // two.
    if (IsRecoil(process)) return {RuleMath::RateConvert(step, 0, BACK, FAR, 0), 0};
    return {};
}

// The call before an attack: one to three marks that hop in one after the other.
void DrawCall(Graphics& g, int x, int y, int size, int count) {
    constexpr int ENDS = 50, WIDTH = 8;
    if (count < Research::CALL_BEGINS || count >= ENDS) return;
    // The first mark is there at once and another follows every CALL_STEP steps, up to `size` + 1.
    // So a size of 0 gives one mark and a size of 2 gives three.
    const int marks = std::min((count - Research::CALL_BEGINS) / Research::CALL_STEP, size) + 1;
    for (int i = 0; i < marks; ++i) {
        // The age of this mark, not of the whole call: each one hops for its own first 4 steps and
        // then stands still.
        const int age = count - Research::CALL_BEGINS - Research::CALL_STEP * i;
        const int hop = age < 4 ? ToInt(RuleMath::GetParabolaValue(HOP, 4, age)) : 0;
        // The row is centred on x and shifts left as it grows: one mark begins at x - 4, three at
        // x - 12, x - 4 and x + 4.
        WindowDrawing::DrawComSeb(g, x + WIDTH * i - WIDTH * marks / 2, y - hop, RESCOM_SEB_RESEARCH_CALL, i);
    }
}

void DrawResearcher(Graphics& g, int x, int y, const Research& research) {
    // The clerk is held weakly here. With none to be had, the desk stays empty.
    const Ref<GuestData> clerk = research.researchClerkData_.Lock();
    if (!clerk) return;
    const auto& p = research.project_;
    const bool isNewMood = p.state == Research::RESEARCHPSTATE_FUKIDASHI; // its time begins after the bubble
    const int mood = p.mood, count = isNewMood ? p.stateCount : p.moodCount;
    const bool isTackling = p.state == Research::RESEARCHPSTATE_TACKLE;
    const Pose pose = PoseOf(p.state, mood, count);
    const Jump jump = isTackling ? JumpOf(p.process, p.processCount) : Jump();
    WindowTools::DrawPerson(g, x + jump.forward, y, clerk, {pose.seb, pose.frame, p.direction, count, jump.up});

    constexpr int ABOVE_FEET = 50, BUBBLE = 30; // a new mood is told for so many steps
    // The bubble shows for counts 0 to 29, and no longer once the mood has had an attack. Moods
    // other than the two below have no bubble.
    if (isTackling || IsDone(p.state) || count >= BUBBLE || p.moodAttacks > 0) return;
    if (mood == Research::RESEARCHPMODE_SLEEP) NumberDrawing::Draw_fukidashi(g, "ZZZ", x, y - ABOVE_FEET);
    if (mood == Research::RESEARCHPMODE_TRYHARD) NumberDrawing::Draw_fukidashi(g, TextDrawing::LT("やるぞ!"), x, y - ABOVE_FEET);
}

// --- The items

void DrawItemIcon(Graphics& g, int x, int y, int id) {
    // `id` is an index into the table, so callers sort out negative ids, which stand for no item.
    const ItemData& item = AppData::GetInstance().tables.itemData_[id];
    Icons::Draw_icon(g, x, y, ItemData::ICON_TYPE.at(item.type_), item.icon_);
}

void DrawTackledItem(Graphics& g, int x, int y, const Research& research, int id) {
    constexpr int FALL = 10, SPARK = 6;
    const int process = research.project_.process, step = research.project_.processCount;
    if (id < 0 || process == Research::RESEARCHP_TACKLE_PROCESS_00_WAIT) return;
    const bool isFalling = process == Research::RESEARCHP_TACKLE_PROCESS_01_CALL;
    // While the call is made, the item drops into place from 10 pixels above.
    const int dy = isFalling ? RuleMath::RateConvert(step, 0, FALL, -FALL, 0) : 0;
    // The comparison gives 0 or 1: the item is pushed one pixel to the right, for the first step
    // after a hit only.
    const int knock = IsRecoil(process) && step == 0;
    DrawItemIcon(g, x + knock, y + dy, id);
    // The spark lasts 6 steps: frames 0 and 1 for one step each, then frame 2 for the other four.
    if (IsRecoil(process) && step < SPARK) WindowDrawing::DrawComSeb(g, x + 7, y + 7, RESCOM_SEB_EFF_DAMAGE, std::min(step, 2));
}

void DrawItemRow(Graphics& g, int right, int y, const Research::ItemInUse& item) {
    if (item.item < 0) return;
    // gainCount is taken as running down from RESEARCHPITEM_CNT_TIME, so this is 0 right after a
    // gain. As y itself is changed below, the whole row hops, not just the icon.
    const int sinceGain = Research::RESEARCHPITEM_CNT_TIME - item.gainCount;
    if (sinceGain < 4) y -= ToInt(RuleMath::GetParabolaValue(2, 4, sinceGain));
    DrawItemIcon(g, right - 92, y - 1, item.item);
    // A negative entry means that this degree of suiting has no sign.
    if (const int sign = ItemData::CLERKUPITEM_ICON.at(item.suits); sign >= 0)
        Icons::Draw_icon(g, right - 100, y, Icons::ICON_SIGN, sign);
    constexpr int METER = 32;
    WindowTools::Draw_clerkExpMeter(g, right - 74, y + 3, RuleMath::RateConvert(item.value, 0, item.goal, 0, METER), METER);
    NumberDrawing::DrawNumImageComma(g, DARK_DIGITS, item.gain, right - 4, y + 2, 0, 0, Graphics::ANCHOR_RIGHT);
}

// The mean of the items' percentages, each counting the same whatever its goal: 10 of 10 and 0 of
// 90 make 50, not 10.
int MeanProgress(const std::array<Research::ItemInUse, Research::RESEARCH_ITEMS>& items) {
    int sum = 0, count = 0;
    for (const auto& item : items) {
        // Items must fill the array from the front, because whatever follows the first empty place
        // isn't counted.
        if (item.item < 0) break;
        sum += Div(item.value * 100, item.goal);
        ++count;
    }
    // Without items there is nothing to divide by, and the progress is 0.
    return count == 0 ? 0 : sum / count;
}

void DrawProgress(Graphics& g, const Panel& panel, const Research::ItemInUse& item, bool isDone) {
    constexpr int WIDTH = 77;
    // When the research is done the bar is full without a look at the item's value or goal.
    const int done = isDone ? WIDTH : RuleMath::RateConvert(item.value, 0, item.goal, 0, WIDTH);
    g.DrawRect(panel.left + 1, panel.top + 44, WIDTH + 1, 4, Rgb(0xF2FFF0));
    g.FillRect(panel.left + 2, panel.top + 45, done, 3, Rgb(0xDC0012));
    // The dark rest begins where the red part ends, and the two always add up to WIDTH.
    g.FillRect(panel.left + 2 + done, panel.top + 45, WIDTH - done, 3, Rgb(0x3C3D3E));
}

void DrawEffects(Graphics& g, const Research& research) {
    constexpr int SIZE = 15;
    const OverlayArea area = GetOverlayArea();
    for (const Research::Effect& effect : research.researchEffect_) {
        // Effects are kept in hundredths of a pixel, x from the overlay's left edge and y from its
        // bottom, so a negative y lies above it. With a height of 240, a y of -2550 is drawn at
        // 214.
        const int x = (area.Left() * 100 + effect.x) / 100, y = (area.height * 100 + effect.y) / 100;
        // Effects with a count below zero aren't drawn, nor are those whose square lies outside
        // the overlay.
        if (effect.cnt >= 0 && RuleMath::ChRectHitRect(x, y, SIZE, SIZE, 0, 0, area.width, area.height, false))
            WindowDrawing::DrawComSeb(g, x, y, RESCOM_SEB_WINOBJ_RESEARCH06, effect.icon);
    }
}

void DrawFloor(Graphics& g, const Panel& panel) {
    // The last tile may reach past the right edge, as the width need not be a multiple of
    // FLOOR_WIDTH. The clip cuts it off.
    g.PushClip(panel.left, panel.top, panel.right - panel.left, PANEL);
    for (int x = panel.left; x < panel.right; x += FLOOR_WIDTH)
        WindowDrawing::DrawComImage(g, RESCOM_IMG_RESEARCH_FLOOR, x, panel.top);
    g.PopClip();
}

// The order makes the depth: the person comes before the desk, which covers their lower part, and
// the tackled item comes after it and lies on top.
void DrawDesk(Graphics& g, int x, int y, const Research& research, const Research::ItemInUse& current) {
    WindowDrawing::DrawComSeb(g, x + 1, y + 4, RESCOM_SEB_RESEARCH_BOARD, 0);
    WindowDrawing::DrawComSeb(g, x + 41, y + 4, RESCOM_SEB_RESEARCH_BOARD, 1);
    NumberDrawing::Draw_parsent(g, x + 2, y + 4, MeanProgress(research.items_), LIGHT_DIGITS, Graphics::ANCHOR_LEFT);
    DrawResearcher(g, x + 34, y + 34, research);
    WindowDrawing::DrawComImage(g, RESCOM_IMG_RESEARCH_DESK, x + 19, y + 22);
    if (research.project_.state != Research::RESEARCHPSTATE_TACKLE) return;
    DrawTackledItem(g, x + 41, y + 26, research, current.item);
    if (research.project_.process == Research::RESEARCHP_TACKLE_PROCESS_01_CALL)
        DrawCall(g, x + 34, y - 2, research.project_.words, research.project_.processCount);
}

// What is being found out; the player learns it at the end.
void DrawSubject(Graphics& g, int x, int y, int width, const GoodsData& goods) {
    const std::string name = goods.state_ == GoodsData::STATE_FINDED ? goods.name_ : "????";
    WindowTools::DrawLabel(g, name, x, y + 13, WindowTools::SC_WINDOW_WHITE, WindowTools::LEFT, width);
    WindowTools::DrawLabel(g, "研究中…", x, y + 28, WindowTools::SC_WINDOW_WHITE, WindowTools::LEFT, width);
}

} // namespace

// Draws from back to front, floor first and flying effects last, so that these pass over the item
// rows. It only reads the research; all movement comes from the counters kept there.
void DrawResearch(Graphics& g, const Research& research) {
    constexpr int DESK = 85, ITEMS = 100; // widths
    if (!research.Is_drawResearch()) return;
    const Panel panel = PanelAt(research.project_.state, research.project_.stateCount);
    // After the last item the index may have run past the end, so it is held at the last place.
    // The reference stays valid even if that place is empty, which the functions below must allow
    // for.
    const Research::ItemInUse& current = research.items_[std::min(research.project_.item, Research::RESEARCH_ITEMS - 1)];
    const int x = panel.left, y = panel.top, right = panel.right;
    DrawFloor(g, panel);
    DrawDesk(g, x, y, research, current);
    DrawProgress(g, panel, current, IsDone(research.project_.state)); // then there may be no item any more
    // The subject gets the width left between desk and items: on a panel 240 wide that is 240 -
    // 100 - 85 = 55 pixels.
    DrawSubject(g, x + DESK, y, right - ITEMS - x - DESK, AppData::GetInstance().tables.goodsData_[research.project_.goods]);
    g.FillRect(right - 97, y + 3, 94, 47, Rgb(0xFEEF99));
    g.FillRect(right - 3, y + 3, 1, 47, Rgb(0xF5C75F));
    // Rows lie 16 pixels apart, and empty places leave their row blank.
    for (int i = 0; i < Research::RESEARCH_ITEMS; ++i) DrawItemRow(g, right, y + 3 + 16 * i, research.items_[i]);
    DrawEffects(g, research);
}

} // namespace lumistra
