// The panel on which the company trip is followed while the map goes on below it.

#include "game/draw/Panels.h"

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/Overlay.h"
#include "game/draw/TextDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/WindowTools.h"
#include "graphics/context/Graphics.h"
#include "world/RuleMath.h"
#include "world/company/Exploration.h"
#include "world/person/Human.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"

#include <algorithm>
#include <string>

namespace lumistra {

namespace {

using namespace content;

// The panel covers the rows 51 to 84, with its left edge given by PanelX. It hangs at a fixed
// height, so only x changes while it slides.
constexpr int WIDTH = 107, HEIGHT = 34, TOP = 51; // of the panel
// The width of the frame kept free on each side. What is clipped to the inside therefore has 103
// by 30 pixels.
constexpr int RIM = 2;
constexpr int FLOOR = 81; // the line on which everything stands
// Both count from the left edge of the panel. The leader stands at 71 and those behind him at 86
// and 101. A fourth would be at 116, past the panel's width of 107.
constexpr int LEADER_X = 71, MEMBER_DISTANCE = 15;
constexpr int PLAIN = RESCOM_SEB_NUMBER24, STAMINA = RESCOM_SEB_NUMBER11;
constexpr int WALK_STEPS = 4; // for each picture of a walk

// The panel slides in from the right edge of the view, and out again.
int PanelX(int state, int count, int right) {
    // On the way out the panel waits until SEARCHSTATE_END_TIME[0], because StanceOf uses the
    // counts before that to let the party walk off. It then slides until this count.
    constexpr int IS_OUT = 130;
    // At count 0 the panel lies wholly beyond the right edge, at x = right. It has reached its
    // place, right - 107, when the start time is over.
    if (state == Exploration::SEARCHSTATE_START)
        return RuleMath::RateConvert(count, 0, Exploration::SEARCHSTATE_START_TIME[0], right, right - WIDTH);
    if (state == Exploration::SEARCHSTATE_END || state == Exploration::SEARCHSTATE_END_LOSE)
        return RuleMath::RateConvert(count, Exploration::SEARCHSTATE_END_TIME[0], IS_OUT, right - WIDTH, right);
    return right - WIDTH;
}

// The bar above the panel fills from the right, as the party walks to the left.
void DrawProgress(Graphics& g, int x, const Exploration::Trip& trip) {
    constexpr int BAR = WIDTH - 2, BAR_TOP = TOP - 5;
    // The filled part ends at x + 106 whatever its length, so its left end has to be worked out.
    // At a third of the goal, done is 35 and doneX is x + 71.
    const int done = RuleMath::RateConvert(trip.position, 0, trip.goal, 0, BAR), doneX = x + 1 + BAR - done;
    g.DrawRect(x, BAR_TOP, WIDTH - 1, 4, Rgb(0x2238B3));
    g.FillRect(x + 1, BAR_TOP + 1, BAR, 3, Rgb(0x0D1646));
    g.FillRect(doneX, BAR_TOP + 2, done, 2, Rgb(0xB2FFC1));
    g.FillRect(doneX, BAR_TOP + 4, done, 1, Rgb(0x3BFF60));
}
void DrawFrame(Graphics& g, int x) {
    g.DrawRect(x, TOP, WIDTH - 1, HEIGHT - 1, Rgb(0x4C4C8E));
    g.FillRect(x + 1, TOP + 1, WIDTH - 2, HEIGHT - 2, Rgb(0xFBFBFF)); // also below the ground, so that no gap shows between them
}

void DrawGround(Graphics& g, int x, const Exploration::Trip& trip) {
    constexpr int TILE = 30, WAY_FOR_PIXEL = 20; // half as fast as what stands on it
    // The first tile starts 1 to 30 pixels left of the inside, so no gap opens at that edge as the
    // ground moves right. At position 500 the offset is 25 % 30 - 30 = -5, and tiles lie at -5,
    // 25, 55 and 85. The last one reaches 115, past the inner width of 103.
    for (int dx = trip.position / WAY_FOR_PIXEL % TILE - TILE; dx < WIDTH - 2 * RIM; dx += TILE)
        WindowDrawing::DrawComImage(g, RESCOM_IMG_HUNT_GROUND, x + RIM + dx, TOP + RIM);
    NumberDrawing::DrawNumImage(g, STAMINA, trip.stamina / 10, x + 4, TOP + 1); // above the damage
}

// Where an object stands that the party has passed or will reach.
int ObjectX(int x, const Exploration::Trip& trip, const Exploration::SearchObj& object) {
    constexpr int WAY_FOR_PIXEL = 10;
    // What lies ahead has the larger position and so stands left of the leader, then moves right
    // as the trip goes on. With the trip at 800 and an object at 1000 it stands 20 pixels left of
    // him, before drawnAt is added.
    return x + (trip.position - object.position) / WAY_FOR_PIXEL + object.drawnAt + LEADER_X;
}

// Both rectangles get the same single row, so the test depends on the horizontal overlap alone. x
// is the left edge of the object and size its width.
bool IsInPanel(int x, int panelX, int size) {
    return RuleMath::ChRectHitRect(x, 0, size, 1, panelX, 0, WIDTH, 1, false);
}

void DrawObstacle(Graphics& g, int x, int panelX, const Exploration::SearchObj& cone, bool isFought) {
    constexpr int SIZE = 18, FLIGHT = 8, METER = 12;
    // The test uses the place on the ground, before the offset of the flight is added.
    if (!IsInPanel(x, panelX, SIZE)) return;
    int dx = 0, dy = 0;
    // An obstacle knocked away flies 15 pixels left and 36 up within 8 counts. Its drawing point
    // ends at 81 - 36 = 45, above the clipped inside that begins at 53. It loses its meter at
    // once, even if the caller says it is fought.
    if (cone.state == Exploration::SEARCHOBJSTATE_CORN_AWAY) {
        dx = RuleMath::RateConvert(cone.stateCount, 0, FLIGHT, 0, -15);
        dy = RuleMath::RateConvert(cone.stateCount, 0, FLIGHT, 0, -36);
        isFought = false;
    }
    WindowDrawing::DrawComSeb(g, x + SIZE / 2 + dx, FLOOR + dy, RESCOM_SEB_HUNT_CONE, 0);
    if (!isFought) return;
    // The meter shows the strength left as a share of the strength at first: 30 of 60 gives 6 of
    // the 12 pixels.
    const int left = RuleMath::RateConvert(cone.strength, 0, cone.strengthAtFirst, 0, METER);
    g.DrawRect(x + 2, FLOOR - 24, METER + 1, 4, Rgb(0x222523));
    g.FillRect(x + 3, FLOOR - 23, METER, 3, Rgb(0x666660));
    g.FillRect(x + 3, FLOOR - 23, left, 3, Rgb(0x33FF5C));
}

// The leader lifts it; then a sign hops up over it. The step is -1 while nobody opens it.
void DrawTreasure(Graphics& g, int x, int panelX, const Exploration::SearchObj& treasure, int openingStep) {
    constexpr int SIZE = 20;
    // A treasure already opened is left out altogether, so the lifted box disappears as soon as
    // its state changes.
    if (treasure.state == Exploration::SEARCHOBJSTATE_TRESURE_OPEN || !IsInPanel(x, panelX, SIZE)) return;
    const auto& [lifted, signAppears, signRests, end] = Exploration::SEARCHSTATE_GETTURESURE_TIME;
    const bool isGreen = treasure.treasure == Exploration::SEARCHOBJTRESURE_GREENBOX;
    // This is the same count at which StanceOf gives the leader the SEB_H_GET pose. The box must
    // move to his hands then, 6 pixels left and 4 up, or pose and box would come apart.
    const bool isHeld = openingStep >= lifted;
    const int dx = isHeld ? -6 : 0, y = isHeld ? FLOOR - 4 : FLOOR;
    WindowDrawing::DrawComSeb(g, x + SIZE / 2 + dx, y, RESCOM_SEB_GAME_TRESURE, isGreen ? 0 : 2);
    if (openingStep < signAppears) return;
    // The hop is added only until signRests. From then on the sign stays 23 pixels above the box.
    const int hop = openingStep < signRests ? ToInt(RuleMath::GetParabolaValue(6, 8, openingStep - signAppears)) : 0;
    WindowDrawing::DrawComImage(g, RESCOM_IMG_WND_GET, x + dx, y - 23 - hop);
}

// --- The party

struct Stance {
    // The frame may grow without limit here, since DrawParty brings it into the range of the pose.
    // A stance left at its defaults stands still in the first frame of the walk.
    int seb = Human::SEB_H_WALK, frame = 0;
    int direct = TO_THE_LEFT;
    int dx = 0, hop = 0; // from the place in the row
};

// The leader runs on the spot, then against the obstacle, bounces back and returns to his place.
Stance ChargeOf(int step) {
    // Measured from his own place, with negative values towards the obstacle on the left. The blow
    // thus throws him past his place, to 13 on the right, and he slides on to 16.
    constexpr int OBSTACLE = -16, LANDING = 13, STOP = 16; // where he meets it, comes down, and slides to
    // Each name is the count at which the phase before it ends. The chain of conditions below
    // relies on these times rising.
    const auto& [start, dash, impact, landing, stop, wayBack, arrival, end] = Exploration::SEARCHVSCORN_PROCESS_TIME;
    Stance stance;
    if (step < start) return stance;
    if (step < dash) {
        // He runs on the spot with a new frame every two counts. In the dash that follows the
        // frame changes with each count, so the legs go twice as fast.
        stance.frame = step / 2;
    } else if (step < impact) {
        stance.frame = step;
        stance.dx = RuleMath::RateConvert(step, dash, impact, 0, OBSTACLE);
    } else if (step < landing) {
        stance.seb = Human::SEB_H_CHEER_SURPRISE;
        // The way back and the arc share the duration landing - impact, so he touches the ground
        // just as he reaches 13. A second, lower hop then covers the last 3 pixels.
        stance.dx = RuleMath::Easing(OBSTACLE, LANDING, landing - impact, step - impact, 100);
        stance.hop = ToInt(RuleMath::GetParabolaValue(10, landing - impact, step - impact));
    } else if (step < stop) {
        stance.dx = RuleMath::RateConvert(step, landing, stop, LANDING, STOP);
        stance.hop = ToInt(RuleMath::GetParabolaValue(3, stop - landing, step - landing));
    } else {
        // He holds the first frame until wayBack, then walks the 16 pixels to his place, where he
        // should be at arrival.
        stance.frame = step < wayBack ? 0 : step / WALK_STEPS;
        stance.dx = RuleMath::RateConvert(step, wayBack, arrival, STOP, 0);
    }
    return stance;
}

// The offsets apply alike to all who share a stance, so the row keeps its spacing while it comes,
// flees or leaves. The leader is treated apart in three states: the charge, the defeat and the
// opening of a treasure.
Stance StanceOf(int state, int step, bool isLeader) {
    const int walk = step / WALK_STEPS;
    switch (state) {
    case Exploration::SEARCHSTATE_START: {
        const auto& [start, arrival] = Exploration::SEARCHSTATE_START_TIME;
        return {.frame = walk, .dx = RuleMath::RateConvert(step, start, arrival, 40, 0)};
    }
    case Exploration::SEARCHSTATE_VSCORN:
        if (isLeader) return ChargeOf(step);
        return {.seb = Human::SEB_H_CHEER, .frame = step / 6};
    case Exploration::SEARCHSTATE_VSCORN_LOSE:
        // The words of defeat in DrawExploration appear at this same count, so both have to use
        // the same time.
        if (isLeader && step >= Exploration::SEARCHSTATE_VSCORNLOSE_TIME[0]) return {.seb = Human::SEB_H_CHEER_SAD};
        return {};
    case Exploration::SEARCHSTATE_VSCORN_ESCAPE: {
        const auto& [start, gone] = Exploration::SEARCHSTATE_VSCORNESCAPE_TIME;
        // They turn round and run 100 pixels to the right. That takes the leader from 71 to 171,
        // well out of the panel.
        return {.frame = step / 2, .direct = TO_THE_RIGHT, .dx = RuleMath::RateConvert(step, start, gone, 0, 100)};
    }
    case Exploration::SEARCHSTATE_GETTRESURE:
        if (isLeader && step >= Exploration::SEARCHSTATE_GETTURESURE_TIME[0]) return {.seb = Human::SEB_H_GET};
        return {};
    case Exploration::SEARCHSTATE_END:
    case Exploration::SEARCHSTATE_END_LOSE:
        // The shift of -141 takes the leader from 71 to -70 and the third from 101 to -40. The
        // party is thus out of sight before PanelX starts to move the panel.
        return {.frame = walk, .dx = RuleMath::RateConvert(step, 0, Exploration::SEARCHSTATE_END_TIME[0], 0, -141)};
    default: return {.frame = walk};
    }
}

// The digits hop one after the other, the last one first.
void DrawHoppingDamage(Graphics& g, const Exploration::SearchEffect& effect) {
    constexpr int DELAY = 3;
    const bool isCritical = effect.value2 != 0;
    const int seb = isCritical ? LIGHT_DIGITS : PLAIN, width = NumberDrawing::GetDigitSize(seb).width;
    // The number must not be negative, because each character is turned into a digit by taking '0'
    // away from it.
    const std::string digits = std::to_string(effect.value1);
    for (int i = 0; i < static_cast<int>(digits.size()); ++i) {
        // Digit i counts from the right and starts 3 counts after its neighbour. For 125 at count
        // 4 the ages are 4, 1 and -2, so the 5 and the 2 are there and the 1 is still to come.
        const int age = effect.cnt - DELAY * i;
        if (age < 0) continue;
        const int hop = age < 6 ? ToInt(RuleMath::GetParabolaValue(4, 6, age)) : 0;
        // effect.x is the right end of the number, from which the digits are set one width at a
        // time to the left.
        NumberDrawing::DrawNumImage(g, seb, digits[digits.size() - 1 - static_cast<std::size_t>(i)] - '0',
                                    effect.x - width * (i + 1), effect.y - hop);
    }
}

// The callers take this from y, so the picture climbs 7 pixels in the given time.
int Rise(const Exploration::SearchEffect& effect, int time) {
    return RuleMath::RateConvert(effect.cnt, 0, time, 0, 7);
}

// The leader comes first and stands in front.
void DrawParty(Graphics& g, int x, const Exploration& exploration) {
    constexpr int PERIOD = 18; // of the sweat
    const int state = exploration.trip_.state, step = exploration.trip_.stateCount;
    for (int i = static_cast<int>(exploration.searchJoinList_.size()) - 1; i >= 0; --i) {
        const Ref<GuestData> clerk = exploration.searchJoinList_[i].Lock();
        // Someone who is gone leaves a gap, since places follow from the index. If it is the
        // leader, nobody else takes over his part.
        if (!clerk) continue;
        const bool isLeader = i == 0;
        const Stance stance = StanceOf(state, step, isLeader);
        const int personX = x + LEADER_X + MEMBER_DISTANCE * i + stance.dx;
        const int frame = stance.frame % Human::GetPose(stance.seb).steps;
        WindowTools::DrawPerson(g, personX, FLOOR, clerk, {stance.seb, frame, stance.direct, step, stance.hop});
        // The sweat shows in the first 9 of 18 counts, with the frames 0, 1 and 2 for three counts
        // each, and is hidden in the other 9.
        if (isLeader && state == Exploration::SEARCHSTATE_VSCORN_ESCAPE && step % PERIOD < PERIOD / 2)
            WindowDrawing::DrawEffectSeb(g, personX, FLOOR - 26, RESEFFECT_SEB_EFF_SWEAT, step % PERIOD / 3);
    }
}

void DrawEffects(Graphics& g, const Exploration& exploration) {
    const int right = GetOverlayArea().width;
    // Each effect is copied, so that the shift below stays out of the list.
    for (Exploration::SearchEffect effect : exploration.effectList_) {
        effect.x += right; // it counts from the right edge of the view
        switch (effect.id) {
        case Exploration::EFFID_SEARCH_DAMAGE:
            NumberDrawing::DrawNumImage(g, PLAIN, effect.value1, effect.x,
                                        effect.y - Rise(effect, Exploration::EFFSEARCH_TIME_DAMAGE[0]));
            break;
        case Exploration::EFFID_SEARCH_DAMAGE2: DrawHoppingDamage(g, effect); break;
        case Exploration::EFFID_SEARCH_HIT:
            // Two counts for each frame: counts 0 and 1 give 0, 2 and 3 give 1, and from 4 on it
            // stays at 2.
            WindowDrawing::DrawComSeb(g, effect.x, effect.y, RESCOM_SEB_EFF_DAMAGE, std::min(effect.cnt / 2, 2));
            break;
        case Exploration::EFFID_SEARCH_TRESURE:
            // The offsets put the point of the effect at the middle of the lower edge of a 16
            // pixel icon. value1 chooses the icon family through the table and value2 the icon in
            // it.
            Icons::Draw_icon(g, effect.x - 8, effect.y - 16 - Rise(effect, Exploration::EFFSEARCH_TIME_TRESURE[0]),
                             ItemData::ICON_TYPE.at(effect.value1), effect.value2);
            break;
        default: break;
        }
    }
}

} // namespace

// The order of drawing is the order of depth: the ground, the obstacles, the party, the treasures
// and last what may reach beyond the panel. The objects are gone through twice for this, so that
// obstacles lie behind the party and a lifted box in front of it.
void DrawExploration(Graphics& g, const Exploration& exploration) {
    if (!exploration.IsUnderWay()) return;
    const Exploration::Trip& trip = exploration.trip_;
    const int state = trip.state, step = trip.stateCount;
    const int x = PanelX(state, step, GetOverlayArea().width);
    DrawProgress(g, x, trip);
    DrawFrame(g, x);
    g.ClipRect(x + RIM, TOP + RIM, WIDTH - 2 * RIM, HEIGHT - 2 * RIM);
    DrawGround(g, x, trip);
    // This is compared by address with the objects in the list, so the loops must run over
    // references, not copies. Just the object reached gets a meter or an opening step.
    const Exploration::SearchObj* reached = exploration.GetSearchObj();
    for (const Exploration::SearchObj& object : exploration.searchObjList_)
        if (object.id == Exploration::SEARCHOBJID_CORN)
            DrawObstacle(g, ObjectX(x, trip, object), x, object, &object == reached && state == Exploration::SEARCHSTATE_VSCORN);
    DrawParty(g, x, exploration);
    for (const Exploration::SearchObj& object : exploration.searchObjList_)
        if (object.id == Exploration::SEARCHOBJID_TRESURE)
            DrawTreasure(g, ObjectX(x, trip, object), x, object,
                         &object == reached && state == Exploration::SEARCHSTATE_GETTRESURE ? step : -1);
    // The clip has to end here, because the words stand at 81 - 38 = 43, above the panel, and
    // would be cut off.
    g.PopClip();
    if (state == Exploration::SEARCHSTATE_VSCORN_LOSE && step >= Exploration::SEARCHSTATE_VSCORNLOSE_TIME[0])
        NumberDrawing::Draw_fukidashi(g, TextDrawing::LT(Exploration::SEARCHSTATE_VSCORNLOSE_FUKIDASHI.at(trip.wordsOfDefeat)),
                                      x + LEADER_X, FLOOR - 38);
    DrawEffects(g, exploration);
}

} // namespace lumistra
