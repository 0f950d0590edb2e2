/*
 * Shows and ages the brief glows that answer a touch. AddEffect puts an entry into the manager's
 * list and hands it back, so that the caller can add a picture, a person, a map chip or a speed.
 * Frame moves the entries and throws out those whose time is up, while Draw turns an entry's age
 * into a step, and size and opacity follow from that step. Both read the system clock, so the
 * length of a glow doesn't depend on the frame rate. The kind in id_ decides which routine draws
 * and whether x_ and y_ matter to it.
 */
#include "game/map/TouchEffect.h"

#include "ContentIds.h"
#include "base/JSystem.h"
#include "core/Finally.h"
#include "core/IntMath.h"
#include "core/Rgb.h"
#include "engine/DebugLog.h"
#include "game/draw/Chips.h"
#include "game/draw/Person.h"
#include "game/draw/WindowDrawing.h"
#include "game/map/GameView.h"
#include "graphics/context/Graphics.h"
#include "world/AppData.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/tables/MapchipData.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"

#include <algorithm>

namespace lumistra {

namespace {

// STEPS comes to 400 / 50 = 8.
constexpr int LIFE = 400, STEP_TIME = 50, STEPS = LIFE / STEP_TIME; // milliseconds
constexpr float GROWTH = 2.5f;                                      // units a step

} // namespace

// At 400 ms it answers true without moving, and the manager then deletes the entry. Before that it
// moves by speed times the time since the last call: with vx_ = 50 and 20 ms gone, x_ grows by 1.
bool TouchEffect::Frame() {
    const std::int64_t now = JSystem::CurrentTimeMillis();
    if (now - time_ >= LIFE) return true;
    const float seconds = static_cast<float>(now - lastFrameTime_) / 1000;
    x_ += vx_ * seconds;
    y_ += vy_ * seconds;
    lastFrameTime_ = now;
    return false;
}

void TouchEffect::Draw(Graphics& g) {
    // An age of 130 ms gives step 2. Since Frame may come a little later than Draw, ages up to 449
    // ms still draw, as step 8. The limit also keeps the opacities above zero: in DrawPicture step
    // 8 leaves 160 - 144 = 16, but step 9 would give -2.
    const int step = static_cast<int>(JSystem::CurrentTimeMillis() - time_) / STEP_TIME;
    if (step > STEPS) return;
    g.BeginState();
    // BeginGrowing leaves its local coordinates open, so they are closed here, before the state
    // that encloses them.
    const Finally end{[&g] { // a drawing that fails leaves nothing to the next one
        g.EndLocalCoordination();
        g.EndState();
    }};
    switch (id_) {
    case ID_BUTTON: DrawPicture(g, step); break;
    case ID_HUMAN: DrawHuman(g, step); break;
    case ID_MAPCHIP:
    case ID_MAPCHIPTOWN: DrawBuilt(g, step); break;
    case ID_BUILD_SELECTMARK:
    case ID_BUILD_CLOSEMARK: DrawMark(g, step); break;
    case ID_GETCHANCE:
    case ID_VACANT: DrawSign(g, step); break;
    default: break;
    }
}

// The pressed picture swells around its middle and fades.
void TouchEffect::DrawPicture(Graphics& g, int step) const {
    // The scale ratio is a percentage. Half of the growth goes to the left and top, which keeps
    // the middle in place: at step 4 a picture 30 wide at x_ = 100 has grown by 10 and covers 95
    // to 135, still around 115.
    const float scale = surface_->GetScaleRatio() / 100, grown = GROWTH * static_cast<float>(step);
    const int opacity = 160 - 18 * step;
    const float left = scale * (x_ - grown / 2) + static_cast<float>(surface_->GetX()),
                top = scale * (y_ - grown / 2) + static_cast<float>(surface_->GetY());
    g.PushRenderMode(Graphics::OP_ADD, opacity, 255 - opacity);
    g.DrawScaledImage(picture_.image, left, top, scale * (picture_.width + grown), scale * (picture_.height + grown),
                      picture_.source.x, picture_.source.y, picture_.source.width, picture_.source.height);
}

// What is drawn next, in the units of the world, has grown around this point and is faint; Draw ends that.
void TouchEffect::BeginGrowing(Graphics& g, const CameraPoint& middle, float size, int step) const {
    // The point is converted to screen coordinates first, because the last scaling in the matrix
    // works there. With a scale of 2 and the surface at 10, a middle of 50 lies at 110, and 110
    // stays fixed whatever the size.
    const auto surfaceX = static_cast<float>(surface_->GetX()), surfaceY = static_cast<float>(surface_->GetY());
    const float scale = surface_->GetScaleRatio() / 100 * GameView::WorldScale();
    const float x = surfaceX + scale * static_cast<float>(middle.x), y = surfaceY + scale * static_cast<float>(middle.y);
    const int opacity = 128 - 15 * step;
    g.PushMatrix(Matrix().PostScale(scale, scale).PostTranslate(surfaceX, surfaceY).PostScale(size, size, x, y));
    g.BeginLocalCoordination(); // all of it grows as one
    g.PushRenderMode(Graphics::OP_ADD, opacity, 255 - opacity);
}

void TouchEffect::DrawHuman(Graphics& g, int step) const {
    constexpr int HALF_HEIGHT = 15;
    // The reference is weak and can run empty while the glow lasts. Somebody who is now on another
    // map than the current one is skipped as well.
    if (!human_ || human_->map_ != AppData::GetInstance().world.GetNowMap().Get()) return; // gone meanwhile
    const CameraPoint feet = human_->effect_pos;
    // Starts at twice the size and reaches 2 + 0.3 * 8 = 4.4 at the last step, around a point 15
    // units above the feet.
    BeginGrowing(g, {feet.x, feet.y - HALF_HEIGHT}, 2 + 0.3f * static_cast<float>(step), step);
    DrawPerson(g, *human_, feet.x, feet.y, true);
}

void TouchEffect::DrawBuilt(Graphics& g, int step) const {
    const AppData& game = AppData::GetInstance();
    const float size = 1 + 0.05f * static_cast<float>(step);
    // The place comes from the static effect_pos of the tables, not from x_ and y_, so two glows
    // of the same kind share one place. The caller must set mapchip_, which starts at -1.
    if (id_ == ID_MAPCHIP) {
        const CameraPoint at = ShelfData::effect_pos;
        const int direct = ShelfData::effect_direct;
        BeginGrowing(g, {at.x + Map::STEP_W / 2, at.y + Map::STEP_H / 2}, size, step);
        DrawMapchip(g, at.x, at.y, direct, game.tables.mapchipData_[mapchip_]);
    } else {
        const CameraPoint at = TownTenantData::effect_pos;
        BeginGrowing(g, {at.x + MapTown::STEP_W / 2, at.y + MapTown::STEP_H / 2}, size, step);
        DrawMapchipTown(g, at.x, at.y, 0, game.tables.mapchipTownData_[mapchip_]);
    }
}

// The mark over the cursor lies in the world, the closing mark beside it.
void TouchEffect::DrawMark(Graphics& g, int step) const {
    constexpr int SIZE = 34;
    const bool isInWorld = id_ == ID_BUILD_SELECTMARK;
    const float scale = surface_->GetScaleRatio() / 100 * (isInWorld ? GameView::WorldScale() : 1);
    // Grows from 34 to 54 units before scaling. Here x_ and y_ are the middle of the mark, not its
    // corner as in DrawPicture.
    const float side = scale * (SIZE + GROWTH * static_cast<float>(step));
    const int opacity = 160 - 18 * step;
    g.PushRenderMode(Graphics::OP_ADD, opacity, 255 - opacity);
    g.DrawScaledImage(WindowDrawing::GetComImage(content::RESCOM_IMG_BUILD_SELECTMARK),
                      scale * x_ + static_cast<float>(surface_->GetX()) - side / 2,
                      scale * y_ + static_cast<float>(surface_->GetY()) - side / 2, side, side, isInWorld ? 2 * SIZE : 0, 0, SIZE,
                      SIZE);
}

void TouchEffect::DrawSign(Graphics& g, int step) const {
    struct Colors {
        int outline, edge, fill;
    };
    static constexpr Colors PARK = {Rgb(0x737136), Rgb(0xECE666), Rgb(0xFEFE42)},
                            PLOT = {Rgb(0x2C5967), Rgb(0xB4F4FD), Rgb(0xDFFEFF)};
    const int opacity = 50 - 5 * step;
    // x_ and y_ hold a tile here, so the place on the screen comes from the tile's own sign
    // position.
    const Ptr<MapchipTown> tile = MapTown::GetMapchip(ToInt(x_), ToInt(y_));
    if (opacity < 1 || !tile) return;
    constexpr int WIDTH = MapTown::TOWN_VACANT_RECT_W, HEIGHT = MapTown::TOWN_VACANT_RECT_H;
    const float scale = surface_->GetScaleRatio() / 100 * GameView::WorldScale(),
                grown = GROWTH * static_cast<float>(step) * scale;
    const float w = scale * WIDTH + grown, h = scale * HEIGHT + grown;
    const CameraPoint& sign = tile->touchDrawPos_getChance_;
    const float left = scale * static_cast<float>(sign.x + WIDTH / 2) + static_cast<float>(surface_->GetX()) - w / 2,
                top = scale * static_cast<float>(sign.y + HEIGHT / 2) + static_cast<float>(surface_->GetY()) - h / 2;
    const Colors& colors = id_ == ID_GETCHANCE ? PARK : PLOT;
    g.PushRenderMode(Graphics::OP_ADD, opacity, 255 - opacity);
    // Three nested boxes, each one pixel further in. With w = 40 the outline runs from 0 to 39,
    // the edge from 1 to 38, and the fill takes the 36 pixels from 2 on.
    g.DrawRect(left, top, w - 1, h - 1, colors.outline);
    g.DrawRect(left + 1, top + 1, w - 3, h - 3, colors.edge);
    g.FillRect(left + 2, top + 2, w - 4, h - 4, colors.fill);
}

// --- All effects

TouchEffectManager& TouchEffectManager::GetInstance() {
    static TouchEffectManager instance;
    return instance;
}

// The list owns the effect through a unique_ptr, so the pointer handed out survives later
// additions, but not the removal by Frame, Clear or one of the Remove methods. Don't keep it
// beyond setting up the effect.
Ptr<TouchEffect> TouchEffectManager::AddEffect(SurfaceBase& surface, int id, float x, float y,
                                               Ptr<const TouchComponent> component) {
    TouchEffect& effect = *effects_.emplace_back(std::make_unique<TouchEffect>());
    effect.surface_ = &surface;
    effect.id_ = id;
    effect.x_ = x;
    effect.y_ = y;
    effect.key_ = component ? component->GetKey() : 0;
    effect.time_ = effect.lastFrameTime_ = JSystem::CurrentTimeMillis();
    return &effect;
}

// Older effects are drawn first and lie below newer ones. One that throws is reported and the
// others still appear; it stays in the list until its time is up.
void TouchEffectManager::Draw(Graphics& g) {
    for (const auto& effect : effects_) {
        try {
            effect->Draw(g);
        } catch (const std::exception&) {
            engine::Failures::Report("drawing a touch effect");
        }
    }
}
void TouchEffectManager::Frame() {
    // The predicate has a side effect, as it also moves the effect. That works because erase_if
    // asks it exactly once for each element.
    std::erase_if(effects_, [](const auto& effect) { return effect->Frame(); });
}
// Drawing goes through surface_ without a check, so the effects of a surface must be taken out
// before it goes away.
void TouchEffectManager::RemoveSurface(Ptr<const SurfaceBase> surface) {
    std::erase_if(effects_, [&](const auto& effect) { return effect->surface_.Get() == surface.Get(); });
}
void TouchEffectManager::RemoveId(int id) {
    std::erase_if(effects_, [=](const auto& effect) { return effect->id_ == id; });
}
// Compares only the id contained in the key, whereas RemoveComponentKey wants the whole key to
// match.
void TouchEffectManager::RemoveComponentId(const SurfaceBase& surface, int componentId) {
    std::erase_if(effects_, [&](const auto& effect) {
        return effect->surface_.Get() == &surface && TouchComponent::GetId(effect->key_) == componentId;
    });
}
void TouchEffectManager::RemoveComponentKey(const SurfaceBase& surface, std::int64_t componentKey) {
    std::erase_if(effects_,
                  [&](const auto& effect) { return effect->surface_.Get() == &surface && effect->key_ == componentKey; });
}

} // namespace lumistra
