// Whether the player feels that the game is saved each week, and kept in memory each second.

#include "benchmarks/Bench.h"
#include "benchmarks/game/MeasuredGame.h"
#include "engine/ByteStore.h"
#include "services/Property.h"
#include "tests/support/SlowDisk.h"
#include "world/AppData.h"

#include <algorithm>
#include <chrono>

namespace lumistra::bench {
namespace {

using Seconds = std::chrono::duration<double>;

class SavedMonth : private MeasuredGame {
public:
    SavedMonth() : MeasuredGame({.width = 240, .height = 240}) { BeginGame(); }

    // The longest frame while something is saved or written, against the longest of the others.
    double Play() {
        const test::SlowDisk disk(std::chrono::milliseconds(50));
        Seconds saving(0), quiet(0);
        for (const int month = Now(GameSave::SAVEI_MONTH); Now(GameSave::SAVEI_MONTH) == month;) {
            if (TopForm().starts_with("SubForm")) {
                CloseWindows(); // the world rests
                continue;
            }
            const Ref<Bytes> record = LastRecord();
            const bool isWritten = engine::ByteStore::Main().IsWritten();
            const auto start = std::chrono::steady_clock::now();
            host.Frames();
            Seconds& longest = isWritten && LastRecord() == record ? quiet : saving;
            longest = std::max<Seconds>(longest, std::chrono::steady_clock::now() - start);
        }
        return saving / quiet;
    }

private:
    static Ref<Bytes> LastRecord() {
        return AppData::GetInstance().save.save_->bins.value()[GameSave::SAVEB_USERDATA];
    } // a part of it
    static int Now(GameSave::SaveInt unit) { return AppData::GetInstance().save.Int(unit); }
};

const Measure saving("the longest frame while a game is saved, and a quiet one", 2, [] { return SavedMonth().Play(); });

} // namespace
} // namespace lumistra::bench
