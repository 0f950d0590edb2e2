// The street that is seen while the game loads: somebody walks to the left, waits for a present at each stop, and carries them
// all.

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "base/JSystem.h"
#include "core/Rgb.h"
#include "game/draw/Motion.h"
#include "game/map/GameView.h"
#include "game/start/BootForm.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "world/RuleMath.h"

#include <algorithm>
#include <array>

namespace lumistra {

namespace {

// The street's 1000 units cover the 150 pixels from LEFT to RIGHT, and its height of 1000 covers
// 50 pixels upwards from GROUND.
constexpr int LEFT = 46, RIGHT = 196, GROUND = 96, STREET_HEIGHT = 50; // on the screen
constexpr int SCALE = 1000;
// In street units and falling, because StepWalker takes them in turn and counts one as reached
// once x is no longer greater.
constexpr std::array STOPS = {770, 420, 230, -30}; // at the last one the street is left
// Indexed by Walker's states, so the order must follow that enum; the -1 for WALK is not read. The
// 15 and 20 belong with HOPS and FLIGHT_TIME in StepPresent: were they shorter, a present would
// stop halfway until the walker's next stop.
constexpr std::array DURATIONS = {-1, 15, 20, 10}; // steps in each state of the walker, who walks as far as the next stop
constexpr int PACE = 10, MOST_PRESENTS = 10, PILE_STEP = 6;
constexpr int AHEAD = 120, FIRST_HEIGHT = 250; // where a present appears: before the walker, and above the ground

struct Hand {
    int x, y;
};
// In pixels from the walker's place, with negative y upwards: the lowest present of kind 0 is
// drawn at 96 - 9 = 87.
constexpr Hand HANDS[] = {{-9, -9}, {25, -5}}; // where presents of each kind are piled

int ToScreenX(int x) {
    return LEFT + x * (RIGHT - LEFT) / SCALE;
}
// The reverse of ToScreenX, but both cut off fractions, so a round trip may lose a pixel: 152
// becomes 706, which gives 151 again.
int ToStreetX(int x) {
    return (x - LEFT) * SCALE / (RIGHT - LEFT);
}
int ToStreetHeight(int pixels) {
    return pixels * SCALE / STREET_HEIGHT;
}

} // namespace

void BootForm::StartScene() {
    walker_ = Walker();
    // The walker sets out with one present of kind 0 already in hand.
    presents_ = {{.state = Present::HAVE}};
    // Without this the first Update would measure from an old time and run its full 20 steps at
    // once.
    oldUpdateTime_ = JSystem::CurrentTimeMillis();
}

// A present still in flight is not counted, so its goal is the first free place on the pile.
int BootForm::Carried(int kind) const {
    return static_cast<int>(std::ranges::count_if(
        presents_, [kind](const Present& present) { return present.state == Present::HAVE && present.kind == kind; }));
}

void BootForm::StepScene() {
    // The walker goes first, so presents see his new state in the same step, and one that he adds
    // is stepped at once. The list grows only here, never during the loop below.
    StepWalker();
    for (Present& present : presents_) StepPresent(present);
}

void BootForm::StepWalker() {
    ++walker_.count;
    if (walker_.state != Walker::WALK) {
        if (walker_.count < DURATIONS[walker_.state]) return;
        // After WAIT the remainder leads back to WALK: 3 + 1 = 4 gives 0.
        walker_.state = (walker_.state + 1) % static_cast<int>(DURATIONS.size());
        walker_.count = 0;
        return;
    }
    walker_.x -= PACE;
    const int stop = STOPS[walker_.stop];
    if (walker_.x > stop) return;
    // Set exactly onto the stop, so that an overshoot does not shift the places derived from it.
    // From 800 the first stop at 770 takes three steps.
    walker_.x = stop;
    if (++walker_.stop == static_cast<int>(STOPS.size())) {
        // No present appears at this last stop, and count runs on so that the gait does not jump.
        walker_.x = SCALE; // in again from the right
        walker_.stop = 0;
        return;
    }
    walker_.state = Walker::APPEAR_PRESENT;
    walker_.count = 0;
    // With ten in either hand no more are added, whichever kind would come next, but the walker
    // still pauses at the stops. At stop 770 the present appears at 650.
    if (std::max(Carried(0), Carried(1)) < MOST_PRESENTS)
        presents_.push_back({.x = stop - AHEAD, .y = FIRST_HEIGHT, .kind = random_.NextInt(2)});
}

void BootForm::StepPresent(Present& present) {
    constexpr int HOP = 50, HOP_TIME = 6, HOPS = 15, FLIGHT = 400, FLIGHT_TIME = 20;
    // A present moves only while the walker is in the matching state; one already in hand is left
    // alone.
    if (present.state == Present::APPEAR && walker_.state == Walker::APPEAR_PRESENT) {
        present.y = FIRST_HEIGHT + static_cast<int>(RuleMath::GetParabolaValue(HOP, HOP_TIME, present.count));
        if (++present.count < HOPS) return;
        const Hand& hand = HANDS[present.kind];
        present.state = Present::MOVE;
        present.count = 0;
        present.startX = present.x;
        present.startY = present.y;
        // The hand's offset is in pixels, so the sum is made on the screen and turned back: walker
        // at 770, kind 1, gives 161 + 25 = 186, which is 933 on the street.
        present.goalX = ToStreetX(ToScreenX(walker_.x) + hand.x);
        // Above its place on the pile, onto which it drops at last.
        present.goalY = present.y + ToStreetHeight(PILE_STEP * Carried(present.kind) - hand.y);
    } else if (present.state == Present::MOVE && walker_.state == Walker::GET_PRESENT) {
        // Each place is worked out anew from the start, the goal and the count, so rounding does
        // not add up over the flight.
        const auto way = [&](int from, int to) { return RuleMath::RateConvert(present.count, 0, FLIGHT_TIME, from, to); };
        present.x = way(present.startX, present.goalX);
        present.y = present.startY + static_cast<int>(RuleMath::GetParabolaValue(FLIGHT, FLIGHT_TIME, present.count)) +
                    way(0, present.goalY - present.startY);
        if (++present.count >= FLIGHT_TIME) present.state = Present::HAVE;
    }
}

// --- Drawing

void BootForm::DrawBar(Graphics& g, const ResourceManager& art, int x, int y, int count, int total) {
    constexpr int LENGTH = 57;
    // Also keeps the division below from a total of 0, as it is before the worker has set it.
    if (total <= 0) return;
    const Ptr<Image> bar = art.GetImage(content::RESLOAD_IMG_BAR);
    g.DrawImage(bar, x, y, 0, 0, 61, 8);
    // The filling lies below the frame in the same picture. Its width is cut to the total, so 20
    // of 40 gives 28 pixels and a count beyond the total stays at 57.
    g.DrawImage(bar, x + 2, y + 2, 2, 8, std::min(count, total) * LENGTH / total, 4);
}

void BootForm::DrawBox(Graphics& g, const ResourceManager& art, int y) {
    constexpr int X = 45;
    art.DrawSeb(g, X, y, content::RESLOAD_SEB_OBJ05, 0);
    art.DrawSeb(g, X + art.GetImage(content::RESLOAD_IMG_OBJ05)->Width(), y, content::RESLOAD_SEB_OBJ05, 1);
}

namespace {

void Write(Graphics& g, std::string_view text, int x, int y, int anchor) {
    constexpr int SHADE = Rgb(0x8E583D), LIGHT = Rgb(0xFEF1E7);
    g.DrawString(text, x, y + 1, anchor, SHADE);
    g.DrawString(text, x, y, anchor, LIGHT);
}

} // namespace

void BootForm::DrawMessage(Graphics& g, std::string_view text, int y, int frame) {
    // Frames 0 to 4 show no dot, 5 to 8 one, 9 to 12 two and 13 to 15 three.
    const int dots = std::max(frame % 16 - 1, 0) / 4;
    Write(g, LT(text) + std::string(static_cast<std::size_t>(dots), '.'), 93, y, Graphics::ANCHOR_LEFT_TOP);
}

void BootForm::DrawScene(Graphics& g) const {
    constexpr int SMALL = 8;
    // The view's lower edge as seen from the centred square: a height of 320 with an origin at 40
    // gives 280, so the logo keeps to the edge on every size.
    const int originX = g.GetOriginX(), originY = g.GetOriginY(), bottom = view_->GetGameHeight() - originY;
    DrawBackground(g, originX, originY);
    const ResourceManager& art = *resLoad_;
    DrawBox(g, art, GROUND);
    g.DrawImage(art.GetImage(content::RESLOAD_IMG_OBJ04), 49, 74);

    // Cuts off the walker and his pile at the street's ends, where he leaves and comes in again.
    g.ClipRect(LEFT, 0, RIGHT - LEFT, 240);
    const int step = walker_.state == Walker::WALK ? WalkStep(walker_.count) : 0, x = ToScreenX(walker_.x);
    art.DrawSeb(g, x, GROUND, content::RESLOAD_SEB_CHARA00_L, step);
    art.DrawSeb(g, x + 21, GROUND, content::RESLOAD_SEB_CHARA01_L, step);
    DrawPresents(g);
    g.PopClip();

    const Ptr<Image> logo = art.GetImage(content::RESLOAD_IMG_LOGO);
    g.DrawImage(logo, 96, bottom - 22);
    DrawBar(g, art, 91, 127, loadCnt_, loadMax_);
    DrawMessage(g, IsLoadingAdvert() ? "広告読込中" : "ｱﾌﾟﾘ起動中", 109, frame_);
    static constexpr const char* SPINNER[] = {"―", "＼", "｜", "／"};
    g.PushFont(SMALL);
    Write(g, LT("しばらくお待ちください") + " " + SPINNER[StepOf(frame_, 4, 2)], 120, 137,
          Graphics::ANCHOR_CENTER | Graphics::ANCHOR_TOP);
    g.PopFont();
}

// Over the whole view, whatever its size.
void BootForm::DrawBackground(Graphics& g, int originX, int originY) const {
    const int width = view_->GetGameWidth() + GameView::EDGE, height = view_->GetGameHeight();
    const auto tile = [&](int picture, int y, int stretched) {
        const Ptr<Image> image = resLoad_->GetImage(picture);
        // Starts at the left edge of the view, which lies at -originX within the square, and
        // repeats until the width is covered.
        for (int x = -originX; x < width - originX; x += image->Width())
            g.DrawScaledImage(image, x, y, image->Width(), stretched, 0, 0, image->Width(), image->Height());
    };
    const auto heightOf = [&](int picture) { return resLoad_->GetImage(picture)->Height(); };
    constexpr int DESIGN = 220;
    // Only the back is stretched, by what the view has beyond 220: at a height of 320 it grows by
    // 100. The other two keep their height at the upper and lower edge.
    const int back = heightOf(content::RESLOAD_IMG_BACK) + height - DESIGN, top = heightOf(content::RESLOAD_IMG_OBJ02),
              bottom = heightOf(content::RESLOAD_IMG_OBJ00);
    tile(content::RESLOAD_IMG_BACK, height / 2 - originY - back / 2, back);
    tile(content::RESLOAD_IMG_OBJ02, -originY, top);
    tile(content::RESLOAD_IMG_OBJ00, height - originY - bottom, bottom);
}

void BootForm::DrawPresents(Graphics& g) const {
    // Counts what has been drawn for each hand, so the presents caught first lie lowest.
    std::array<int, 2> piled{};
    for (const Present& present : presents_) {
        // Heights above 1000 stay at the top of the street, 46 on the screen; 250 gives 96 - 12 =
        // 84.
        int x = ToScreenX(present.x), y = GROUND - std::clamp(present.y, 0, SCALE) * STREET_HEIGHT / SCALE;
        if (present.state == Present::HAVE) {
            const Hand& hand = HANDS[present.kind];
            // Once in hand, its own x and y no longer matter: the pile follows the walker.
            x = ToScreenX(walker_.x) + hand.x;
            y = GROUND + hand.y - PILE_STEP * piled[present.kind]++;
        }
        resLoad_->DrawSeb(g, x, y, content::RESLOAD_SEB_OBJ03, 0);
    }
}

} // namespace lumistra
