// What it costs to sort the things of a map by depth.

#include "app/ResourceManager.h"
#include "benchmarks/Bench.h"
#include "benchmarks/graphics/Atlas.h"
#include "engine/Window.h"
#include "game/draw/DrawList.h"
#include "game/draw/MapObjects.h"
#include "game/draw/PictureSets.h"
#include "graphics/context/Graphics.h"
#include "graphics/sprite/Seb.h"
#include "world/AppData.h"

#include <algorithm>
#include <vector>

namespace lumistra::bench {
namespace {

using engine::Window;

// A thousand small things on a map, as records or drawn at once in their order.
class Things {
public:
    // Works out the order by y in advance, so that DrawInOrder spends no time on sorting. Thing 11
    // is at y = 1001 % 944 = 57 and so comes before thing 1 at 91. Things of equal y keep the
    // order of their numbers.
    Things() {
        const Ref<ResourceManager> set = New<ResourceManager>();
        seb_ = MakeAnimation(set);
        set->seb = Array<Ref<Seb>>{seb_};
        PictureSets::GetInstance().resCom_ = set;
        for (int i = 0; i < COUNT; ++i) order_.push_back(i);
        std::ranges::stable_sort(order_, {}, [](int thing) { return PlaceOf(thing).y; });
    }

    // Fills, sorts and draws the list anew in each frame, all of it within the measured time. The
    // list is a single shared instance, so it has to be emptied first or the things of the last
    // frame would still be in it.
    void DrawAsRecords() const {
        DrawList::GetInstance().ClearZSortObjects();
        for (int i = 0; i < COUNT; ++i) {
            const Place place = PlaceOf(i);
            DrawList::GetInstance().InsertDrawObject(DrawList::GOBJTYPE_COM_SEB2, 0, place.y, {0, 0, i % ATLAS_FRAMES},
                                                     {place.x, place.y});
        }
        DrawList::GetInstance().Zsort();
        Show([&] { DrawZSortObjects(*g_); });
    }
    void DrawInOrder() const {
        Show([&] {
            for (const int thing : order_) {
                const Place place = PlaceOf(thing);
                seb_->Draw(*g_, static_cast<float>(place.x), static_cast<float>(place.y), thing % ATLAS_FRAMES, Seb::ALL);
            }
        });
    }

private:
    static constexpr int COUNT = 1000;

    // Both ways of drawing go through the same frame, so only what draw does makes a difference
    // between them.
    void Show(const auto& draw) const {
        Window::BeginPicture();
        g_->Init(nullptr);
        g_->ResetRender();
        g_->BeginGLRender(true);
        draw();
        g_->EndGLRender(false);
        Window::FinishPicture();
        Window::Show();
        WaitForGpu();
    }

    Ref<Seb> seb_;
    std::vector<int> order_;
    // Only the pointer is const, so the const methods can still draw with what it points to.
    const std::unique_ptr<Graphics> g_ = std::make_unique<Graphics>();
};

const Measure drawing("a thousand things sorted by depth, against drawing them in that order", 1.3, [] {
    const Things things;
    return TimeRatio([&] { things.DrawAsRecords(); }, [&] { things.DrawInOrder(); });
});

// Allocations runs the work ten times before it counts, so memory that is taken once and then
// reused doesn't matter here.
const Measure quiet("allocations of that", 0, [] {
    const Things things;
    return Allocations([&] { things.DrawAsRecords(); });
});

} // namespace
} // namespace lumistra::bench
