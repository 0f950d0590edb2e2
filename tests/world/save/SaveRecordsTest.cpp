// Nothing that goes wrong while saving or loading costs more than the step that failed.
//
// The environment may ask for more than the suite has time for: KILLS=200 and DAMAGES=1000000 (every byte), which several
// processes may share: the first of eight takes SHARE=0 SHARES=8.

#include "world/save/SaveRecords.h"

#include "engine/ByteStore.h"
#include "engine/DebugLog.h"
#include "services/Property.h"
#include "services/RecordStore.h"
#include "services/ServiceHooks.h"
#include "tests/support/DataFolder.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/TrophyData.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <atomic>
#include <csignal>
#include <cstdlib>
#include <functional>
#include <map>
#include <random>
#include <thread>

#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

namespace lumistra::test {
namespace {

// An unset variable gives the usual value. Text that is not a number reads as 0, as atoi does.
int Wanted(const char* variable, int usual) {
    const char* text = std::getenv(variable);
    return text ? std::atoi(text) : usual;
}

class SaveRecordsTest : public testing::Test {
protected:
    // This runs after the members below are built, and those are built in their order here: the
    // content first, then the world, then the reference to the one AppData that the tests of a
    // process share.
    SaveRecordsTest() { RecordStore::SetPreferenceMode(true); }

    const PackedContent content;
    TestWorld world;
    AppData& game = AppData::GetInstance();
};

// --- The program is killed

// What the killed programs have told: by kind, saved by hand and by itself, the number of the last save.
struct Account {
    // Indexed by isAuto: [0] by hand, [1] by itself. begun is set before a save and done after it,
    // so a kill in between leaves them different, and either number may then be found on the disk.
    std::atomic<int> begun[2], done[2];
    // Set back to 0 before each fork; the parent watches it to choose the moment of the kill.
    std::atomic<int> writes; // of this run
};
Account* account = nullptr;
// Set only in the child, so the parent never has a store open that a later child opens too.
engine::ByteStore* disk = nullptr;

class KilledProgramTest : public SaveRecordsTest {
protected:
    KilledProgramTest() {
        constexpr int MODE = PROT_READ | PROT_WRITE, KIND = MAP_SHARED | MAP_ANONYMOUS;
        // The mapping must be shared: with private memory each child would write to its own copy,
        // and what it told would die with it.
        account = static_cast<Account*>(::mmap(nullptr, sizeof(Account), MODE, KIND, -1, 0));
    }

    void BeginWithEmptyDisk() {
        // Sets all counts to 0 in the same shared memory. It has to happen before the fork, for
        // the child compares the disk with these numbers at once.
        account = new (account) Account();
        // The number is part of the folder name, so a new player starts in another folder, while
        // further runs of the same player find what the killed one left.
        ++disks_;
    }

    // The child's whole life. It never returns into the test: it exits with 1 when a check fails,
    // or saves on and on until the parent kills it.
    [[noreturn]] void Run() {
        disk = new engine::ByteStore(content.Path() + "/killed" + std::to_string(disks_));
        serviceHooks.getPreference = [](const std::string& key) { return disk->Get(key); };
        serviceHooks.getPreferenceKeys = [] { return disk->Keys(); };
        serviceHooks.putPreference = [](const std::string& key, std::span<const std::uint8_t> value) {
            // Counted before the write, so that the parent can also strike while the write is
            // still going on.
            ++account->writes;
            disk->Put(key, value);
        };
        serviceHooks.putPreferences = [](const ServiceHooks::Entries& entries) {
            // A batch counts as one write, however many entries it has.
            ++account->writes;
            disk->Put(entries);
        };
        SaveRecords::Open();
        // The game saved by hand comes second, so if there is one, it is the one the run goes on
        // with.
        for (const bool isAuto : {true, false}) Continue(isAuto);
        // The parent sees only the exit status, so a failed check must become one. _Exit also
        // keeps the child from running the parent's destructors and the rest of the suite.
        if (HasFailure()) std::_Exit(1);
        if (!game.save.save_) game.save.NewGame(0, "");
        // Numbering goes on above both kinds: after begun = {4, 5} the next save is 6. Odd numbers
        // are saved by itself, even ones by hand, so the kinds take turns.
        for (int number = std::max(account->begun[0], account->begun[1]) + 1;; ++number) {
            const bool isAuto = number % 2 != 0;
            account->begun[isAuto] = number;
            game.save.Long(GameSave::SAVEL_MONEY) = number;
            game.save._saveGame(isAuto);
            // The save counts as done only once Finish() has returned. Noted earlier, a kill could
            // leave a number in done that the next run demands but the disk never got.
            disk->Finish();
            account->done[isAuto] = number;
        }
    }

private:
    // The game is the last one that was saved, or the one that was just being saved, and the title tells of the same.
    void Continue(bool isAuto) {
        // Taken before anything is loaded, as both are overwritten below.
        const int done = account->done[isAuto], begun = account->begun[isAuto];
        // A date of -1 means there is no saved game here. That is right as long as no save of this
        // kind was finished, even if one was begun.
        if (game.system.Int(SystemSave::SaveDateSlot(0, isAuto)) == -1) {
            EXPECT_EQ(done, 0) << "a game is lost";
            return;
        }
        game.save.LoadGame(0, isAuto);
        const std::int64_t number = game.save.Long(GameSave::SAVEL_MONEY);
        // With done = 4 and begun = 6, both 4 and 6 pass, but 2 would be an older game come back.
        // Between the two, the kill decides.
        EXPECT_TRUE(number == done || number == begun) << number << ", but " << done << " was saved";
        // The title reads the summary in the settings, not the game's own record, so both must
        // come from the same save.
        EXPECT_EQ(game.system.Text(SystemSave::SaveMoneySlot(0, isAuto)), std::to_string(number));
        // From here on, what was found is the measure. If 6 was found while done was still 4, a
        // later run must not accept 4 again.
        account->done[isAuto] = account->begun[isAuto] = static_cast<int>(number);
    }

    int disks_ = 0;
};

TEST_F(KilledProgramTest, EverySavedGameIsOfferedAndTheLastOneLoads) {
    constexpr int MOST_WRITES = 12, KILLS_OF_A_PLAYER = 5, SAVING_RUN = 2; // which ends only after a save, however slow it is
    std::mt19937 random(std::random_device{}());
    int saves = 0;
    // Ten kills are two players of five runs each. Within a player each run continues from the
    // disk that the last kill left.
    for (int kill = 0; kill < Wanted("KILLS", 10); ++kill) {
        if (kill % KILLS_OF_A_PLAYER == 0) BeginWithEmptyDisk();
        account->writes = 0;
        const pid_t program = ::fork();
        if (program == 0) Run();
        const int writes = std::uniform_int_distribution(0, MOST_WRITES)(random);
        // The third run of each player goes on until some save is done, even if few writes were
        // drawn. Without it a slow machine might kill each run before its first save.
        const bool mustSave = kill % KILLS_OF_A_PLAYER == SAVING_RUN;
        int status = 0;
        while (account->writes < writes || (mustSave && account->done[0] + account->done[1] == 0)) {
            // With WNOHANG, 0 means that the child still runs. If it has ended, waiting for its
            // writes would never stop, so the test gives up here.
            ASSERT_EQ(::waitpid(program, &status, WNOHANG), 0) << "it ended by itself after " << kill << " kills";
            std::this_thread::sleep_for(std::chrono::microseconds(100));
        }
        // Up to 10 ms more, so that kills fall at varying points within and between writes, not
        // just after a counted one.
        std::this_thread::sleep_for(std::chrono::microseconds(std::uniform_int_distribution(0, 10'000)(random)));
        ::kill(program, SIGKILL);
        ::waitpid(program, &status, 0);
        // Catches a child that left with status 1 just before the signal came: it was not ended by
        // a signal, so a check in Continue() had failed.
        ASSERT_TRUE(WIFSIGNALED(status)) << "it ended by itself after " << kill << " kills";
        // A sum of save numbers, added again at each kill, and no count of saves. It only tells
        // whether any was finished at all.
        saves += account->done[0] + account->done[1];
    }
    EXPECT_GT(saves, 0);
}

// --- A record is damaged, and nobody has noticed: its check value fits

class DamagedRecordTest : public SaveRecordsTest {
protected:
    DamagedRecordTest() {
        // Static, so that the hooks can use it without capturing and it outlives the fixture.
        // Tests in one process therefore share it, and each saves a fresh game over what the last
        // one left.
        static std::map<std::string, Bytes> memory;
        serviceHooks.getPreference = [](const std::string& key) {
            // Asking first keeps a mere read from adding an empty entry, which would then be
            // listed among the keys.
            return memory.contains(key) ? OptBytes(memory[key]) : std::nullopt;
        };
        serviceHooks.putPreference = [](const std::string& key, std::span<const std::uint8_t> value) {
            memory[key] = Bytes(value);
        };
        serviceHooks.putPreferences = [](const ServiceHooks::Entries& entries) {
            for (const auto& [key, value] : entries) memory[key] = value;
        };
        serviceHooks.getPreferenceKeys = [] {
            std::vector<std::string> keys;
            for (const auto& [key, value] : memory) keys.push_back(key);
            return keys;
        };
        // Only after all hooks are set, or it would read from somewhere else than this memory.
        SaveRecords::Open();
        TestWorld::StartGame();
        // Some play before saving, so that the record holds a world in motion to damage.
        world.Steps(100);
        game.save._saveGame(false);
    }

    // With one byte changed, and with all from there on cut off.
    static void Damage(const Bytes& record, const std::function<void(const Bytes&)>& use) {
        // The alarm is set anew for each damaged record. Code that hangs on one ends the process
        // by SIGALRM instead of stopping the suite forever.
        constexpr int LONGEST = 60; // seconds
        constexpr long MOST_MEMORY = 64 << 10;
        // At least 1, or the loop below would not move on. A record of 3000 bytes and the usual 30
        // damages give a step of 100; more damages than bytes give every byte.
        const int step = std::max(1, record.Length() / Wanted("DAMAGES", 30));
        // Shares interleave: with a step of 100 and SHARES=8, SHARE=1 takes bytes 100, 900, 1700
        // and so on, so no two processes try the same place.
        for (int place = Wanted("SHARE", 0) * step; place < record.Length(); place += Wanted("SHARES", 1) * step) {
            Bytes changed = record;
            // The mask runs from 1 to 255 and is never 0, so the byte does change: place 254 gives
            // 255, place 255 gives 1 again.
            changed[place] ^= static_cast<std::uint8_t>(place % 255 + 1);
            for (const Bytes& damaged : {changed, Bytes(std::span(record).first(place))}) {
                // A peak never falls, so the difference shows only growth beyond all earlier use.
                // The limit is in KiB too: 64 << 10 is 64 MiB.
                const long before = MemoryPeak();
                ::alarm(LONGEST);
                use(damaged);
                ASSERT_LT(MemoryPeak() - before, MOST_MEMORY) << "byte " << place << " of " << damaged.Length();
            }
        }
        ::alarm(0);
    }

private:
    static long MemoryPeak() { // KiB
        rusage usage{};
        ::getrusage(RUSAGE_SELF, &usage);
        return usage.ru_maxrss;
    }
};

TEST_F(DamagedRecordTest, AGameLoadsOrFails) {
    const Bytes record = SaveRecords::Read(GameConstants::RSSYS_SAVE1);
    int loaded = 0;
    Damage(record, [&](const Bytes& damaged) {
        try {
            game.save.LoadRecord(damaged);
        } catch (const std::exception&) {
            // A refused record must leave no game at all, rather than one that is half loaded.
            EXPECT_FALSE(game.save.save_);
            return;
        }
        ++loaded;
        try {
            world.Steps(3);
        } catch (const std::exception&) { // as a frame may
        }
    });
    // Some damage has to get through, or the steps above would never have been tried.
    EXPECT_GT(loaded, 0);
    // Puts the sound game back into the shared AppData, where the last damaged one would otherwise
    // stay.
    game.save.LoadRecord(record);
}

// Whoever loads such a game is told, or plays a world that can be, and can save it again.
TEST_F(DamagedRecordTest, ANumberThatNoGameCanHaveDoesNoHarm) {
    constexpr int BEFORE_MIDNIGHT = 60, STEPS = 300, LONGEST = 60;
    UserData& player = UserData::GetInstance();
    const auto& plots = player.town.storeList_.Elements();
    // The plus makes a plain int value of the constant, as find takes what it looks for by
    // reference.
    const auto plot = std::ranges::find(plots, +Store::TYPE_VACANT, [](const Ref<Store>& store) { return store->type_; });
    ASSERT_NE(plot, plots.end());
    while (!std::ranges::any_of(game.world.maps_.front()->humans_.Elements(), &Human::IsGuest)) world.Steps(10);
    // A second shop, because some cases mix up the people and plots of two.
    TestWorld::OpenNextShop((*plot)->GetMapchipTown());
    game.save.Int(GameSave::SAVEI_WEEK) = GameConstants::WEEKDAY_NUM - 1;
    // Just before the end of the last weekday, so that the steps after loading also go through the
    // change of the week.
    game.save.Int(GameSave::SAVEI_TIME) = GameConstants::WEEK_SECOND - BEFORE_MIDNIGHT * GameConstants::FRAME_TIME1;
    game.save._saveGame(false);
    const Bytes sound = SaveRecords::Read(GameConstants::RSSYS_SAVE1);

    // These look things up at each call, because every case loads the game anew and a kept
    // reference would point into the old one.
    const auto shop = [this](std::size_t index = 0) -> Map& { return *game.world.maps_.at(index); };
    const auto person = [&](int index = 0) -> Human& { return *shop().humans_.ElementAt(index); };
    // Found without a check for the end: the loop above waited for a guest in the first shop
    // before the record was saved.
    const auto guest = [&]() -> Human& { return **std::ranges::find_if(shop().humans_.Elements(), &Human::IsGuest); };
    const auto object = [&](int index = 0) -> Shelf& { return *shop().shelfList_.ElementAt(index); };
    // A plot that is in no town's list, for the case of a shop that stands on it.
    const Ref<Store> nowhere = New<Store>(Store::TYPE_STORE_MY, 0, 0);
    nowhere->typeUId_ = 99;
    // In a section, by place: what the objects cannot be made to write.
    const auto change = [](Property& record, GameSave::SaveBlock block, int place, std::uint8_t value) {
        (*(*record.bins)[block])[place] = value;
    };
    // That is 14, so the case of the map file changes byte 16 of its section.
    const int firstShop = 2 + 6 * 2; // behind the count and the heads of both shops
    // damage changes the living game before it is saved, damageRecord the saved bytes afterwards.
    // The second may be left out, so it is tested before it is called.
    const struct {
        const char* what;
        std::function<void()> damage;
        std::function<void(Property&)> damageRecord{};
    } cases[] = {
        {"a party that does not list this person", [&] { person().group_ = person(1).group_; }},
        {"a party led by somebody else", [&] { guest().group_->leader_ = shop().humans_.ElementAt(0); }},
        {"a shop's map file", [] {}, [&](Property& record) { change(record, GameSave::SAVEB_MAP, firstShop + 2, 0x7f); }},
        {"two shops on one plot", [&] { shop(1).store_ = shop().store_; }},
        {"a place on the way",
         [&] {
             person().routeData_ = {{}};
             person().routeIndex_ = -32768;
         }},
        {"an object's facing", [&] { object().direct_ = -128; }},
        {"the month", [&] { game.save.Int(GameSave::SAVEI_MONTH) = -1; }},
        {"approval", [&] { player.mayor.mayor_.approval = -946; }},
        {"a shop's plot", [&] { shop().store_ = nowhere; }},
        {"walls", [&] { shop().layout_[0] = 32767; }},
        {"a dish at work", [&] { object().backyard_.emplace().dish = 10387; }},
        {"goods", [&] { object().goods_.id = 10387; }},
        {"a career", [&] { player.staff.clerkDataList_.FirstElement()->growType_ = -1; }},
        {"opening hours", [&] { player.company.figures_.nextOpeningHours = -1; }},
        {"a page of treasures",
         [&] {
             player.report.presents_.state = MonthReport::MRGETITEMSTATE_MAIN;
             player.report.presents_.index = -1;
         }},
        {"a battle without fighters", [&] { player.battle.rivalLevel_.state = RivalBattle::MRRIVALCOMMONSTATE_MAIN; }},
        {"a station", [&] { player.train.run_.nextStation = 2147483647; }},
        {"a person without a shop", [&] { person().map_ = nullptr; }},
        {"a person of another shop", [&] { person().map_ = game.world.maps_[1]; }},
        {"what a person learns", [&] { person().exp_.state = -128; }},
        {"an object twice", [&] { object().uid_ = object(1).uid_; }},
        {"a person twice", [&] { person().uid_ = person(1).uid_; }},
        {"a person's facing", [&] { person().direct_ = -1; }},
        {"an unknown kind of guest", [&] { guest().charaDataId_ = 10387; }},
        {"a guest below all levels", [&] { guest().ShareGuestData()->lv_ = -1; }},
        {"a misread member of staff", [&] { player.staff.clerkDataList_.FirstElement()->xlsRBPhysicalRecover_ = {}; }},
        {"the number of staff", [] {}, [&](Property& record) { change(record, GameSave::SAVEB_CLERKDATA, 3, 1); }},
    };
    for (const auto& [what, damage, damageRecord] : cases) {
        SCOPED_TRACE(what);
        ::alarm(LONGEST);
        // Each case starts from the sound record, so damage does not add up from one to the next.
        game.save.LoadRecord(sound);
        // Several cases also take person(1).
        ASSERT_GT(shop().humans_.Size(), 1);
        damage();
        game.save._saveGame(false);
        Property record;
        record.Load(SaveRecords::Read(GameConstants::RSSYS_SAVE1));
        if (damageRecord) damageRecord(record);
        try {
            game.save.LoadRecord(record.ToByteArray());
        } catch (const std::exception&) {
            EXPECT_FALSE(game.save.save_);
            continue;
        }
        // Counts only what fails in the steps of this case.
        engine::Failures::Reset();
        EXPECT_NO_THROW(world.Steps(STEPS));
        EXPECT_LE(engine::Failures::Count(), 1) << "the week's save has no program to tell; nothing else fails";
        EXPECT_EQ(TestWorld::Faults(), std::vector<std::string>());
        // A game that was accepted must also survive another round of saving and loading, or the
        // player would lose it later.
        game.save._saveGame(false);
        EXPECT_NO_THROW(game.save.LoadGame(0));
    }
    ::alarm(0);
}

// The game would stand still while it counts up to such a level.
TEST_F(DamagedRecordTest, AGoalBeyondAllReachIsNoGame) {
    // 134,217,728. Unlike the cases above, loading has no choice here: it must refuse.
    game.tables.trophyData_[0].termIndex_ = 1 << 27;
    game.save._saveGame(false);
    EXPECT_THROW(game.save.LoadGame(0), FormatException);
}

TEST_F(DamagedRecordTest, SettingsNeverKeepTheProgramFromStarting) {
    // Differs from the default, so the record to be damaged holds a setting of its own.
    game.system.Int(SystemSave::SYSSAVEI_BGM_LEVEL) = 1;
    game.SaveSystem();
    Damage(SaveRecords::Read(GameConstants::RSSYS_SYSSAVE), [](const Bytes& damaged) {
        // Stored the regular way, so that the damage reaches the code that reads the settings. An
        // exception from Open() would fail the test.
        RecordStore::WriteRecord(GameConstants::RS_SYSTEM, GameConstants::RSSYS_SYSSAVE, damaged);
        SaveRecords::Open();
    });
    // Whatever the last damaged settings were, the game saved at the start still loads.
    game.save.LoadGame(0);
}

} // namespace
} // namespace lumistra::test
