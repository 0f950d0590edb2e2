// What saving a game costs without the disk.

#include "benchmarks/Bench.h"
#include "benchmarks/game/FullShop.h"
#include "services/CRC64.h"
#include "services/Encrypter.h"
#include "services/Property.h"
#include "services/RecordStore.h"
#include "services/ServiceHooks.h"
#include "tests/support/DataFolder.h"

#include <memory>
#include <vector>

namespace lumistra::bench {
namespace {

// The first shop in its town and two full ones, some hours after they have opened.
class SavedWorld {
public:
    SavedWorld() {
        constexpr int GUESTS = 80, HOURS = 1000;
        RecordStore::SetPreferenceMode(true);
        // Both hooks drop what they are given, so no time of a disk gets into the measures. They
        // are set before the game starts and first saves.
        serviceHooks.putPreference = [](const std::string&, std::span<const std::uint8_t>) {};
        serviceHooks.putPreferences = [](const ServiceHooks::Entries&) {};
        test::TestWorld::StartGame();
        for (int i = 0; i < 2; ++i) full_.push_back(std::make_unique<FullShop>(world_, GUESTS));
        // Each step first replaces the guests who have left, so the shops stay full while the
        // hours pass.
        for (int i = 0; i < HOURS; ++i) Step();
        // The first save happens here, before a measure reads the record or times another save.
        Save();
    }
    void Save() { app.save._saveGame(false); }
    void Step() {
        for (const auto& shop : full_) shop->Fill();
        UserData::GetInstance().Update();
    }

private:
    // The order of these members counts: the shops keep a reference to the world, so they are
    // declared after it and destroyed before it.
    const test::PackedContent content_;
    test::TestWorld world_;
    std::vector<std::unique_ptr<FullShop>> full_;

public:
    AppData& app = AppData::GetInstance();
};

// The unit is one copy, one checksum and one scrambling of the whole record. A ratio of 3 would
// mean that saving costs as much as three such passes.
const Measure writing("saving three shops and their town, in copies that are checked and scrambled", 4, [] {
    SavedWorld world;
    const Bytes record = world.app.save.save_->ToByteArray();
    return TimeRatio([&] { world.Save(); },
                     [&] {
                         // A fresh copy each time, because the encoding changes the bytes in place
                         // and the record must stay as it was for the next run.
                         Bytes copy(record);
                         Keep(CRC64::GetValue(copy));
                         Encrypter::Encode(copy);
                         Keep(copy);
                     });
});

const Measure pause("the same, in steps of that world", 100, [] {
    SavedWorld world;
    return TimeRatio([&] { world.Save(); }, [&] { world.Step(); });
});

} // namespace
} // namespace lumistra::bench
