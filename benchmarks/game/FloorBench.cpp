// A whole frame of a crowded shop against drawing its pictures directly.

#include "benchmarks/Bench.h"
#include "benchmarks/engine/BareProgram.h"
#include "benchmarks/engine/Recorder.h"
#include "benchmarks/game/MeasuredGame.h"
#include "core/Errors.h"
#include "graphics/image/ImageAtlasManager.h"
#include "tests/support/AllocationCount.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/ShelfData.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace lumistra::bench {
namespace {

constexpr int PEOPLE = 300, NOON = 12, EVENING = 21;

// The first shop of a new game, always at the same hour, with people all over its floor.
class CrowdedShop : private MeasuredGame {
public:
    // The order matters: the shop is filled first, then everybody is brought to rest and the
    // shelves are stocked, and only then do frames run, so that the frames measured later resemble
    // each other.
    explicit CrowdedShop(int hour) : MeasuredGame({.width = 540, .height = 960}), hour_(hour) {
        BeginGame();
        AppData& app = AppData::GetInstance();
        if (app.world.maps_.empty()) throw InvalidOperationException("the shop does not open");
        const Ref<Map>& shop = app.world.maps_[0];
        // The rows are taken in a circle, since the table may have fewer usable guests than are
        // needed. Staff already in the shop count towards the 300.
        for (int row = 0; shop->humans_.Size() < PEOPLE; row = (row + 1) % app.tables.guestData_.Length()) {
            const Ref<GuestData>& kind = app.tables.guestData_[row];
            if (kind->charaType_ == GuestData::CHARATYPE_GUEST && kind->name1_ != "-")
                Place(*Arrivals::AppearInvited(kind, shop), *shop);
        }
        for (const Ref<Human>& human : shop->humans_) Rest(*human);            // staff, too
        for (ShelfData& type : app.tables.shelfData_) type.effRangeValue_ = 0; // no heart calls them
        shop->appear_rate = 1'000'000;                                         // nobody else comes
        // Full shelves, so that their goods are drawn as well.
        for (const Ref<Shelf>& shelf : shop->shelfList_) shelf->goods_.count = shelf->GetStockMax();
        constexpr int NOTICE = 3, NIGHTFALL = 200;
        // The first frames let the window come up, which CloseWindows then has to find. The later
        // ones run with it gone, at the same hour, before anything is measured.
        for (int i = 0; i < NOTICE; ++i) DrawFrame();
        CloseWindows(); // the secretary's words for the first month
        for (int i = 0; i < NIGHTFALL; ++i) DrawFrame();
    }

    // Sets the clock back before each frame, so that the hour stays the same however many frames a
    // measure draws.
    void DrawFrame() {
        constexpr int WEEK_HOURS = 24 / GameConstants::WEEKDAY_NUM; // a month shows as one day
        AppData& app = AppData::GetInstance();
        app.save.Int(GameSave::SAVEI_WEEK) = hour_ / WEEK_HOURS;
        // Multiplies before it divides, or the whole numbers would lose the part of the week. If a
        // week showed as 6 hours, hour 21 would be week 3 and 3/6 of WEEK_SECOND.
        app.save.Int(GameSave::SAVEI_TIME) = hour_ % WEEK_HOURS * GameConstants::WEEK_SECOND / WEEK_HOURS;
        host.Frames();
        // Both the CPU's and the GPU's share of the frame belong to its time.
        WaitForGpu();
    }

private:
    // Whatever the person was about to do is dropped first, as the wait would otherwise only come
    // after it.
    static void Rest(Human& human) {
        constexpr int FOR_EVER = 1'000'000;
        human.queue_.Clear();
        human.queue_.Wait(FOR_EVER);
        if (human.IsClerk())
            human.GetGuestData().workPolicy_[GuestData::CLERKW_SERVICE] = GuestData::CLERKW_POLICY_NONE; // no greeting
    }
    // Spreads people by their number: the shop's count grows with each arrival, so the next one
    // gets the next spot and another facing. When the spots run out they are used again: with 100
    // of them, number 120 stands on spot 20.
    static void Place(Human& human, const Map& shop) {
        const std::vector<MiniNode*>& floor = shop.clerkWorkAddressListAll_;
        const std::size_t number = static_cast<std::size_t>(shop.humans_.Size());
        human.pos_ = Camera::ConvertAddress2ToGlobal_center(floor[number % floor.size()]->address2_);
        human.direct_ = shop.humans_.Size() % FACINGS;
    }

    const int hour_;
};

// One frame is recorded and then replayed, so both sides of the ratio draw the same pictures.
// Fewer pictures than people means that the crowd is not in view, and the ratio would say nothing
// about it.
double CompareFrames(int hour) {
    CrowdedShop shop(hour);
    const DirectFrame direct(RecordDrawings([&] { shop.DrawFrame(); }));
    if (direct.Pictures() < PEOPLE) throw InvalidOperationException("there is no crowd");
    return TimeRatio([&] { shop.DrawFrame(); }, [&] { direct.Draw(); });
}

// How often the GPU turns to another texture while a frame is drawn.
double TextureChanges() {
    CrowdedShop shop(NOON);
    const Drawings frame = RecordDrawings([&] { shop.DrawFrame(); });
    int changes = 0;
    const engine::Texture* bound = nullptr;
    // The exchange yields the texture of the drawing before and keeps this one for the next.
    // Textures A, A, B, A count as 3 changes, the first because nothing is bound at the start.
    for (const Drawing& drawing : frame) changes += std::exchange(bound, drawing.state.texture) != drawing.state.texture;
    return changes;
}

// Counts the atlases that exist once the game has reached its title, at four bytes a pixel: one of
// 1024 by 1024 adds 4 megabytes. Numbers without an atlas are skipped.
double AtlasMegabytes() {
    constexpr double MEGABYTE = 1024 * 1024, PIXEL = 4;
    const StartedGame game;
    const ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
    double bytes = 0;
    for (int id = 0; id < atlases.GetAtlasCount(); ++id)
        if (const Ptr<ImageAtlas> atlas = atlases.GetAtlas(id)) bytes += PIXEL * atlas->Width() * atlas->Height();
    return bytes / MEGABYTE;
}

const Measure textures("megabytes of textures that people and the town by night share", 26, AtlasMegabytes);
const Measure changes("changes of texture in a frame with 300 people", 85, TextureChanges);
const Measure day("a shop with 300 people by day", 1.35, [] { return CompareFrames(NOON); });
// The same crowd as by day. Only the hour differs, so the two ratios can be compared.
const Measure evening("a shop with 300 people in the evening", 1.75, [] { return CompareFrames(EVENING); });
const Measure quiet("allocations of a frame with 300 people", 0, [] {
    constexpr int FRAMES = 10;
    CrowdedShop shop(NOON);
    // The frame with the most allocations is left out of the sum. If one frame of ten makes 7 and
    // the others none, the result is 0; if the others make 2 each, it is 18.
    long long all = 0, most = 0;
    for (int i = 0; i < FRAMES; ++i) {
        // A new count for each frame, begun after the shop is built, so that its construction is
        // not included.
        const test::AllocationCount count;
        shop.DrawFrame();
        all += count.Get();
        most = std::max(most, count.Get());
    }
    return static_cast<double>(all - most); // once a second the game keeps its moment, which is no part of drawing
});

} // namespace
} // namespace lumistra::bench
