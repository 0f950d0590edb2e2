/*
 * Answers where the camera looks and paints the sky behind it. Tiles in view are found by turning
 * the corners of the view into tiles, and rectangles are tested against the view in its own
 * coordinates. The sky is mixed twice: first for the heights at the upper and lower edge of the
 * view, then band by band between these two. Apart from the drawing itself, the functions only
 * read the camera, the clock and the settings.
 */
#include "game/draw/MapPicture.h"

#include "graphics/context/Graphics.h"
#include "graphics/sprite/Seb.h"
#include "native/ZelunPlugin.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/time/GameClock.h"

#include <algorithm>
#include <array>

namespace lumistra {

namespace {

using Parts = std::array<int, 3>; // red, green, blue
struct Sky {
    Parts top, bottom;
};
constexpr Sky BACK_COLOR00 = {{252, 255, 255}, {50, 139, 242}}, BACK_COLOR01 = {{106, 147, 194}, {27, 12, 82}}; // day and night

Parts Mixed(int x, int first, int last, const Parts& from, const Parts& to) {
    Parts color{};
    for (std::size_t i = 0; i < color.size(); ++i) color[i] = RuleMath::RateConvert(x, first, last, from[i], to[i]);
    return color;
}

// Lower bands give a smoother sky but cost more rectangles: a view 480 high takes 241 of them at
// 2, 81 at 6 and 31 at 16. A weak device overrides the setting.
int BandHeight() {
    constexpr int FINE = 2, COARSE = 6, FOR_WEAK_DEVICES = 16;
    if (ZelunPlugin::IsWeakDrawDevice()) return FOR_WEAK_DEVICES;
    return AppData::GetInstance().system.HasFinePictures() ? FINE : COARSE;
}

} // namespace

// Heights in the world picture grow upward, hence the plus for the top. The map lies aslant, so
// each corner settles one limit: upper left the lowest column, upper right the highest row, lower
// right the highest column, lower left the lowest row.
VisibleTiles GetVisibleTiles(const MapViewState& view, Tile (*tileAt)(const ScreenPoint&)) {
    const ScreenPoint center = Camera::ToScreenPoint(Camera::camera_pos);
    const int left = center.x - view.VIEW_W / 2, right = center.x + view.VIEW_W / 2;
    const int top = center.y + view.VIEW_H / 2, bottom = center.y - view.VIEW_H / 2;
    return {tileAt({left, top}).x, tileAt({right, top}).y, tileAt({right, bottom}).x, tileAt({left, bottom}).y};
}

bool IsInView(const MapViewState& view, int x, int y, int width, int height) {
    return RuleMath::ChRectHitRect(x, y, width, height, 0, 0, view.VIEW_W, view.VIEW_H, false);
}

bool IsInBorder(const MapViewState& view, const Border& border, int x, int y, int width, int height) {
    const auto [top, right, bottom, left] = border;
    const auto isIn = [&](int areaX, int areaY, int areaWidth, int areaHeight) {
        return areaWidth > 0 && areaHeight > 0 &&
               RuleMath::ChRectHitRect(x, y, width, height, areaX, areaY, areaWidth, areaHeight, false);
    };
    return isIn(0, 0, view.VIEW_W, top) || isIn(view.VIEW_W - right, 0, right, view.VIEW_H) ||
           isIn(0, view.VIEW_H - bottom, view.VIEW_W, bottom) || isIn(0, 0, left, view.VIEW_H);
}

int LookOf(const Tile& tile, const Seb& looks) {
    constexpr unsigned ACROSS = 73856093, UP = 19349663, SCATTER = 2654435761;
    // Unsigned numbers wrap around, so negative tiles outside the map work as well. The shift
    // below keeps the upper 12 bits of the product, and at least 1 frame is assumed so that the
    // remainder never divides by 0.
    const unsigned place = static_cast<unsigned>(tile.x) * ACROSS ^ static_cast<unsigned>(tile.y) * UP;
    return static_cast<int>((place * SCATTER >> 20) % static_cast<unsigned>(std::max(looks.GetMaxFrame(), 1)));
}

int HopOfMark(int count, int round, float height) {
    constexpr int SECOND = 14, TIME = 8;
    // The second hop starts over at phase 14: with a round of 40, count 58 is phase 18, which is
    // step 4 of the second hop. `round` must not be 0.
    const int phase = count % round;
    return ToInt(RuleMath::GetParabolaValue(height, TIME, phase < SECOND ? phase : phase - SECOND));
}

bool HasNightLight() {
    return GameClock::nowTimeDay >= GameClock::TIMEDAY_NIGHT && AppData::GetInstance().system.HasFinePictures();
}

int GetSeasonOfPictures() {
    return (UserData::GetInstance().company.figures_.season + 3) % 4; // `season` counts from spring
}

void DrawSky(Graphics& g, const MapViewState& view, int mapTop, int mapBottom) {
    const Sky& sky = GameClock::nowTimeDay < GameClock::TIMEDAY_NIGHT ? BACK_COLOR00 : BACK_COLOR01;
    const int top = ToInt(Camera::camera_pos.y_) + view.VIEW_H / 2;
    const Parts topColor = Mixed(top, mapTop, mapBottom, sky.top, sky.bottom);
    const Parts bottomColor = Mixed(top - view.VIEW_H, mapTop, mapBottom, sky.top, sky.bottom);
    const int height = BandHeight(), bands = view.VIEW_H / height;
    // One band more than fit in full covers the remainder: at a view height of 100 and bands of
    // 16, the seventh starts at 96.
    for (int i = 0; i <= bands; ++i) {
        const Parts color = Mixed(i, 0, bands, topColor, bottomColor);
        g.SetColor(color[0], color[1], color[2]);
        g.FillRect(0, i * height, view.VIEW_W, height);
    }
}

} // namespace lumistra
