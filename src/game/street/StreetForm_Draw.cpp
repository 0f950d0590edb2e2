// The street's pictures. Things are sorted by the rows of pixels where they meet the ground.

#include "app/IApplication.h"
#include "core/IntMath.h"
#include "game/street/StreetForm.h"
#include "graphics/context/Graphics.h"
#include "input/surface/SurfaceBase.h"
#include "text/widgets/Balloon.h"

#include <cmath>
#include <tuple>

namespace lumistra {

namespace {

// Chips of the shop's map.
constexpr int ROAD = 0, PAVEMENT = 1, FLOOR = 2, INNER_WALL = 5, OUTER_WALL = 6, AWNING = 9, REGISTER = 10, RACK = 11, LAWN = 14,
              FLOWERS = 20, BENCH = 21, LAMP = 22, TREE = 23;
// Each shop covers 6 by 6 half tiles, with y from 2 to 7, and a gap of 2 parts it from the next
// one.
constexpr float SHOP = 6, FRONT = 2, BACK = FRONT + SHOP - 1, DISTANCE = 8; // the shops stand in a row
// Chip, x and y, counted from the corner of each shop, so the whole set is repeated with every
// shop.
constexpr std::tuple<int, float, float> THINGS[] = {{LAMP, -1, 0}, {FLOWERS, 0, 1}, {FLOWERS, 5, 1}, {BENCH, 6, 2},
                                                    {TREE, 6, 5},  {LAMP, 3, -5},   {TREE, 1, -9},   {TREE, 4, 11}};

// Everybody goes to and fro, and speaks at the far end.
struct Walker {
    int body, face;
    float x, y, dx, dy;
    const char* words;
};
// Each entry moves along one axis only. DrawPeople relies on this when it takes the length and the
// direction from dx + dy.
constexpr Walker WALKERS[] = {{2, 205, 2, 1, 0, 4, "新しいノートが欲しいな"}, {1, 213, -12, 0, 15, 0, "すてきなお店！"},
                              {3, 211, 16, -5, -12, 0, "今日はいい天気だね"}, {6, 203, 10, 0, 0, 4, "パンの匂いがする"},
                              {4, 201, 1, 5, 2, 0, "いらっしゃいませ！"},     {10, 214, -6, -4, 0, 8, "本がたくさん！"},
                              {13, 204, -14, -6, 16, 0, "散歩は楽しいね"},    {7, 215, 18, 1, -12, 0, "お腹すいた…"}};

PointF At(float x, float y) {
    // One step in x goes 20 right and 10 down, one in y goes 20 right and 10 up: the place (6, 2)
    // lies at 160, 40.
    return {20 * (x + y), 10 * (x - y), 0};
}
bool IsInShop(float x, float y) {
    // Rounding down works to the left of 0 too: x = -3 becomes 5, inside a shop, and x = -2
    // becomes 6, in the gap.
    return y >= FRONT && y <= BACK && x - DISTANCE * std::floor(x / DISTANCE) < SHOP;
}
// The row shifts only the depth, while dx and dy shift only the picture. A thing can thus be drawn
// higher up and still be sorted by its foot.
void Put(Graphics& g, const ResourceManager& set, int seb, int frame, const PointF& place, float dx, float dy, float row) {
    constexpr float DEPTH = 4;
    g.SetDepth((place.Y + row) * DEPTH);
    set.DrawSeb(g, place.X + dx, place.Y + dy, seb, frame);
}

} // namespace

// Shops and lamps shine when it gets dark.
void StreetForm::SetLight(Graphics& g, bool shines) const {
    // Both lists are indexed by Times. The setting stays in force until the next call, so it has
    // to be chosen before each thing that may differ.
    constexpr int RATIOS[] = {255, 240, 110}, COLORS[] = {0xFFFFFF, 0xFFD0A0, 0xA8B4FF};
    g.SetRenderMode(Graphics::OP_REPL, shines ? 255 : RATIOS[time_], 0);
    g.SetBlendMode(shines ? Graphics::BLEND_NONE : Graphics::BLEND_LIGHT, COLORS[time_] | Graphics::BLACK);
}

bool StreetForm::DrawStreet(Graphics& g) const {
    constexpr float END = 40, WIDTH = 46, HEIGHT = 64, BELOW = -100;
    for (float x = -HEIGHT; x < HEIGHT; x += 2) {
        for (float y = -HEIGHT; y < HEIGHT; y += 2) {
            // Cuts the square of tiles down to what the view can reach: 920 pixels to either side
            // and 640 up and down.
            if (std::abs(x + y) > WIDTH || std::abs(x - y) > HEIGHT) continue;
            // Tiles lie on even places, so the road takes y = -4 and -2 and the pavement -6 and 0.
            // The road is part of the street and must be tested first.
            const bool isShop = IsInShop(x, y), isStreet = y <= 0 && y >= -6, isRoad = y < 0 && y > -6;
            SetLight(g, isShop);
            Put(g, *chips_, isShop ? FLOOR : isRoad ? ROAD : isStreet ? PAVEMENT : LAWN, 0, At(x, y), 0, 0, BELOW);
        }
    }
    for (float shop = -END; shop < END; shop += DISTANCE) {
        SetLight(g, true);
        DrawShop(g, shop);
        for (const auto& [chip, x, y] : THINGS) {
            // Only lamps change to the night chips here; the other things keep their chip and are
            // tinted.
            const bool shines = time_ != DAY && chip == LAMP;
            SetLight(g, shines);
            Put(g, shines ? *nightChips_ : *chips_, chip, 0, At(shop + x, y), 0, 0, 10);
        }
    }
    return true;
}

void StreetForm::DrawShop(Graphics& g, float x) const {
    constexpr int FACINGS = 4, KINDS = 10, GOODS[] = {111, 107, 109, 113};
    const ResourceManager& awnings = time_ != DAY ? *nightChips_ : *chips_;
    // One pass serves all four walls, as a shop is as deep as it is wide. Inner walls get row 5
    // and outer ones 15, which puts the racks between them.
    for (int i = 0; i < SHOP; ++i) {
        const float step = static_cast<float>(i);
        const PointF front = At(x + step, FRONT), right = At(x + SHOP - 1, FRONT + step), back = At(x + step, BACK);
        const bool isDoor = i == 2 || i == 3;
        Put(g, *chips_, INNER_WALL, 0, At(x, FRONT + step), -4, -9, 5);
        Put(g, *chips_, INNER_WALL, 1, back, 20, -10, 5);
        Put(g, *chips_, OUTER_WALL, isDoor ? 1 : 3, front, 0, 2, 15);
        Put(g, *chips_, OUTER_WALL, 2, right, 16, 2, 15);
        Put(g, awnings, AWNING, 1, front, 0, 31, 16);
        Put(g, awnings, AWNING, 0, right, 40, 31, 16);
        for (int board = 2; board >= 0 && i > 0; --board) {
            // The boards have rows 10, 9.8 and 9.6, and goods lie 0.1 further forward than their
            // own board: those on board 2, at 9.7, stay behind board 1.
            const float row = 10 - 0.2f * static_cast<float>(board), height = static_cast<float>(20 - 8 * board);
            Put(g, *chips_, RACK, board * FACINGS, back, 0, 0, row);
            // The mask also works for shops left of 0: x = -40 is shop -5 and gives 3, where a
            // remainder would give -1. Neighbouring shops get different goods.
            const int goods = GOODS[ToInt(x / DISTANCE) & 3], kind = (2 * i + board) % KINDS;
            for (float k = 0; k < 3 && board > 0; ++k)
                Put(g, *common_, goods, kind, back, 14 + 5 * k, 3 * k - height, row + 0.1f);
        }
    }
    Put(g, *chips_, REGISTER, 0, At(x + 4, FRONT + 1), 0, 0, 12);
}

bool StreetForm::DrawPeople(Graphics& g) const {
    // Left and top are where the art's origin lies on the screen, rounded to whole pixels. A view
    // 960 wide with the middle at 140 and size 3 gives 480 - 420 = 60.
    const float size = PixelSize(), left = std::round(static_cast<float>(view_->GetWidth()) / 2 - middle_.X * size),
                top = std::round(static_cast<float>(view_->GetHeight()) / 2 - middle_.Y * size);
    // The static layer grows from its lower edge.
    picture_->SetStaticsTransform(left, top + (size - 1) * static_cast<float>(picture_->GetHeight()), 0, size, size);
    g.SetOrigin(left / size, top / size);
    // The balloon follows the app's ratio, not the zoom, so words keep their size while the street
    // grows. It leaves the scale at the size of the art, which the people drawn next need; the
    // call for the shop's name sets it for the first of them.
    const auto say = [&](std::string_view words, int color, const PointF& place, float height) {
        Balloon balloon(words, color);
        balloon.Scale = app_->GetScaleRatio(false) / 100;
        g.Scale(100);
        balloon.Draw(g, left + (place.X + 20) * size, top + (place.Y + 10 - height) * size);
        g.Scale(100 * size);
    };
    say(name_, Balloon::COLOR_RED, At(2, 1), 46);
    // Each walker is 180 frames ahead of the one before, so they do not all turn at once. Beyond
    // eight, the entries repeat with a further shift.
    for (int i = 0, frame = update_; i < walkers_; ++i) {
        const auto& [body, face, fromX, fromY, dx, dy, words] = WALKERS[i % std::ssize(WALKERS)];
        constexpr int PACE = 25, TALK = 180, STEP = 8, SHADOW = 48, FACE = 24, FACES[] = {0, 8, 9, 1};
        // The first walker goes 4 half tiles in 100 frames and stands for 180, so a turn is 280.
        // Frame 300 is 20 into the way back: part is 0.2, gone 0.8, and y is 1 + 4 * 0.8 = 4.2.
        const int way = ToInt(std::abs(dx + dy)) * PACE, turn = way + TALK, time = (frame += TALK) % turn;
        const bool isBack = frame / turn % 2 == 1, stands = time >= way;
        const float part = stands ? 1 : static_cast<float>(time) / static_cast<float>(way), gone = isBack ? 1 - part : part;
        const float x = fromX + dx * gone, y = fromY + dy * gone;
        // 0 and 1 face along y and x, 2 and 3 the opposite ways; the way back swaps the pairs.
        const int facing = ((dx + dy < 0) != isBack ? 2 : 0) + (dx != 0), step = stands ? 0 : time / STEP % 4;
        const PointF place = At(x, y);
        SetLight(g, IsInShop(x, y));
        Put(g, *common_, SHADOW, 0, place, 20, 10, 10);
        // One set of animations serves everybody: body and face are exchanged before each person
        // is drawn. The shadow before it has set the depth that both parts use.
        people_->CustomImages = {{1, (*people_->img)[body]}, {200, (*people_->img)[face]}};
        people_->DrawSeb(g, place.X + 20, place.Y + 10, facing, step);
        people_->DrawSeb(g, place.X + 20, place.Y + 1 + static_cast<float>(step % 2), FACE, FACES[facing]);
        // On the way back the walker also stands still at the end, back at the start, but says
        // nothing.
        if (stands && !isBack) say(words, Balloon::COLOR_BLACK, place, 28);
    }
    return true;
}

} // namespace lumistra
