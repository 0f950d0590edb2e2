// The pictures of the effects over a map, a function for each kind.

#include "game/draw/EffectPictures.h"

#include "ContentIds.h"
#include "game/draw/Icons.h"
#include "game/draw/Motion.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"

#include <optional>
#include <utility>

namespace lumistra {

namespace {

using namespace content;
using Effect = MapEffects::Effect;

// Four sparkles that move apart.
void DrawSparkles(Graphics& g, const CameraPoint& at, int count, const std::array<int, 3>& times) {
    // Nothing shows before the first time or from the third one on, so the caller can draw its
    // main picture throughout and leave the timing to this.
    if (count < times[0] || count >= times[2]) return;
    // The distance grows from 2 to 10 pixels between the first and second times. It starts above 0
    // so that the four do not lie on one another.
    const int spread = RuleMath::RateConvert(count, times[0], times[1], 2, 10);
    // Counting from the first time makes the animation begin with the sparkles. They share their
    // picture with the chest and the heart, hence the 4 added to reach their frames.
    const int frame = StepOf(count - times[0], 2, 2) + 4;
    for (const auto& [x, y] : {std::pair(1, -1), std::pair(1, 1), std::pair(-1, 1), std::pair(-1, -1)})
        WindowDrawing::DrawComSeb(g, at.x + x * spread, at.y + y * spread, RESCOM_SEB_GAME_TRESURE, frame);
}

void DrawMoney(Graphics& g, const Effect& effect, const CameraPoint& at) {
    // The value is the amount, centred 36 pixels above the place.
    NumberDrawing::Draw_moneyBill(g, DARK_DIGITS, at.x, at.y - 36, effect.value, 1, Graphics::ANCHOR_CENTER);
}
void DrawItem(Graphics& g, const Effect& effect, const CameraPoint& at) {
    // Here the two values are passed on as the icon and its second number, not as an amount; each
    // kind of effect reads them in its own way.
    Icons::Draw_icon(g, at.x - 4, at.y - 14, effect.value, effect.value2);
}
void DrawDamage(Graphics& g, const Effect& effect, const CameraPoint& at) {
    // Each frame lasts two steps and the third one stays: counts 0 and 1 give frame 0, 2 and 3
    // give 1, and from 4 on it is 2.
    WindowDrawing::DrawComSeb(g, at.x, at.y, RESCOM_SEB_EFF_DAMAGE, std::min(effect.count / 2, 2));
}
void DrawMiss(Graphics& g, const Effect& effect, const CameraPoint& at) {
    WindowDrawing::DrawComSeb(g, at.x, at.y, RESCOM_SEB_EFF_MISS, std::min(effect.count / 2, 2));
}
void DrawOpening(Graphics& g, const Effect& effect, const CameraPoint& at) {
    WindowDrawing::DrawComSeb(g, at.x, at.y, RESCOM_SEB_GAME_OPEN, MapEffects::FrameAt(MapEffects::EFTIME_OPEN, effect.count));
}
void DrawTreasure(Graphics& g, const Effect& effect, const CameraPoint& at) {
    constexpr int CHEST = 0, HEART = 13; // frames
    // A value of 1 stands for a heart; every other value shows the chest.
    if (effect.value == 1)
        WindowDrawing::DrawComSeb(g, at.x - 1, at.y + 2, RESCOM_SEB_GAME_TRESURE, HEART);
    else
        WindowDrawing::DrawComSeb(g, at.x, at.y, RESCOM_SEB_GAME_TRESURE, CHEST);
    DrawSparkles(g, at, effect.count, MapEffects::EFTIME_GETTRESURE);
}
void DrawDish(Graphics& g, const Effect& effect, const CameraPoint& at) {
    Icons::Draw_icon(g, at.x - 8, at.y - 16, effect.value, effect.value2);
    DrawSparkles(g, at, effect.count, MapEffects::EFTIME_GETKITCHENCOOKING);
}
void DrawSandCloud(Graphics& g, const Effect& effect, const CameraPoint& at) {
    WindowDrawing::DrawEffectSeb(g, at.x, at.y, RESEFFECT_SEB_SANDCLOUD00,
                                 MapEffects::FrameAt(MapEffects::EFTIME_SANDCLOUD, effect.count));
}
void DrawSatisfaction(Graphics& g, const Effect& effect, const CameraPoint& at) {
    // Half the width of icon and number together, so that the pair is centred on the place. When
    // GetFig gives 3, this is (21 + 19) / 2 = 20: the icon starts 20 to the left and the number
    // ends 20 to the right.
    const int halfWidth = (7 * NumberDrawing::GetFig(effect.value) + 19) / 2;
    Icons::Draw_icon(g, at.x - halfWidth, at.y - 2, Icons::ICON_NICO, 0);
    NumberDrawing::DrawNumImage(g, RESCOM_SEB_NUMBER04, effect.value, at.x + halfWidth, at.y + 1, 0, Graphics::ANCHOR_RIGHT);
}

// How far its place may lie outside each edge of the view while the picture still shows.
struct Margins {
    int left, right, top, bottom;
};
struct EffectPicture {
    int id;
    void (*draw)(Graphics& g, const Effect& effect, const CameraPoint& at);
    std::optional<Margins> margins = std::nullopt; // none: drawn even when it lies outside the view
};
// An effect whose id has no row here is passed over silently, so a new kind needs a row as well as
// its function. Money and items have no margins and are drawn wherever they are.
constexpr EffectPicture PICTURES[] = {
    {MapEffects::EFID_GETMONEY, DrawMoney},
    {MapEffects::EFID_GETITEM, DrawItem},
    {MapEffects::EFID_DAMAGE, DrawDamage, Margins{10, 10, 10, 10}},
    {MapEffects::EFID_MISS, DrawMiss, Margins{10, 10, 10, 10}},
    {MapEffects::EFID_OPEN, DrawOpening, Margins{23, 23, 9, 8}},
    {MapEffects::EFID_GET_TRESURE, DrawTreasure, Margins{10, 10, 0, 20}},
    {MapEffects::EFID_GET_KITCHEN_COOKING, DrawDish, Margins{10, 10, 0, 20}},
    {MapEffects::EFID_SANDCLOUD00, DrawSandCloud, Margins{22, 21, 13, 12}},
    {MapEffects::EFID_MINISATISFYPOINT, DrawSatisfaction, Margins{20, 20, 10, 10}},
};

bool IsInView(const CameraPoint& at, const std::optional<Margins>& margins) {
    const FloorViewState& view = Camera::floorView_;
    // The test for margins must stay first, since the rest reads them. With a left margin of 10 a
    // place at -10 still counts as in view and one at -11 does not.
    return !margins || (at.x + margins->left >= 0 && at.x - margins->right <= view.VIEW_W && at.y + margins->top >= 0 &&
                        at.y - margins->bottom <= view.VIEW_H);
}

} // namespace

void DrawMapEffects(Graphics& g, const MapEffects& effects) {
    const UserData& player = UserData::GetInstance();
    // The town has its own index, which takes the place of the current map index while the town is
    // shown.
    const int shownMap = player.camera.isTownField_ ? Camera::MAPINDEX_TOWN : player.camera.nowMapIndex_;
    for (const Effect& effect : effects.GetEffects()) {
        // Effects of other maps stay in the list undrawn, and so do those whose count is still
        // below 0.
        if (effect.count < 0 || effect.mapIndex != shownMap) continue;
        // The height is kept in hundredths of the unit that x has: 1250 becomes 12 before the
        // conversion.
        const CameraPoint at = Camera::ConvertScreenToCamera(effect.x, effect.y / 100);
        for (const EffectPicture& picture : PICTURES)
            if (picture.id == effect.id && IsInView(at, picture.margins)) picture.draw(g, effect, at);
    }
}

} // namespace lumistra
