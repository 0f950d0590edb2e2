#pragma once
// The short answer to a touch: for less than half a second the touched thing swells and fades, over all surfaces.

#include "core/Box.h"
#include "core/Ref.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace lumistra {

class SurfaceBase;
class TouchComponent;

class TouchEffect {
public:
    enum Kinds {
        ID_BUTTON,   // a picture
        ID_BUILDTAB, // not used by this game
        ID_HUMAN,
        ID_MAPCHIP, // what was just built in a shop
        ID_MAPCHIPTOWN,
        ID_BUILD_SELECTMARK,
        ID_BUILD_CLOSEMARK,
        ID_GETCHANCE, // the signs over town tiles; x and y are the tile
        ID_VACANT,
    };
    struct Picture {
        Ref<Image> image;
        float width = 0, height = 0; // as drawn, in units of the surface
        Box source;                  // its part of the image
    };

    void Draw(Graphics& g);
    bool Frame(); // true: it has ended

    Ptr<SurfaceBase> surface_;
    int id_ = ID_BUTTON;
    float x_ = 0, y_ = 0, vx_ = 0, vy_ = 0; // units of the surface, and units a second
    std::int64_t key_ = 0;                  // of the touched area
    Picture picture_;
    Weak<Human> human_;
    int mapchip_ = -1;

private:
    friend class TouchEffectManager;
    // A step is an eighth of its life.
    void DrawPicture(Graphics& g, int step) const;
    void BeginGrowing(Graphics& g, const CameraPoint& middle, float size, int step) const;
    void DrawHuman(Graphics& g, int step) const;
    void DrawBuilt(Graphics& g, int step) const;
    void DrawMark(Graphics& g, int step) const;
    void DrawSign(Graphics& g, int step) const;

    std::int64_t time_ = 0, lastFrameTime_ = 0;
};

class TouchEffectManager {
public:
    static TouchEffectManager& GetInstance();

    // Never none. The caller adds what the kind needs.
    Ptr<TouchEffect> AddEffect(SurfaceBase& surface, int id, float x, float y, Ptr<const TouchComponent> component = nullptr);
    void Draw(Graphics& g);
    void Frame();
    void Clear() { effects_.clear(); }
    void RemoveSurface(Ptr<const SurfaceBase> surface);
    void RemoveId(int id); // this and the next two are not used by this game
    void RemoveComponentId(const SurfaceBase& surface, int componentId);
    void RemoveComponentKey(const SurfaceBase& surface, std::int64_t componentKey);

private:
    std::vector<std::unique_ptr<TouchEffect>> effects_;
};

} // namespace lumistra
