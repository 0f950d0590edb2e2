// What the player keeps when something goes wrong: a damaged record, a full disk, a frame that fails.

#include "EventIds.h"
#include "app/Dialog.h"
#include "base/StringEx.h"
#include "engine/ByteStore.h"
#include "engine/Files.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/GameForm.h"
#include "game/map/GameView.h"
#include "game/service/ZelunService.h"
#include "game/start/BootForm.h"
#include "game/start/TitleForm.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/SurfaceManagerBase.h"
#include "services/Property.h"
#include "services/RecordStore.h"
#include "services/ServiceHooks.h"
#include "services/ServiceSettings.h"
#include "tests/game/FailingForm.h"
#include "tests/game/GameRun.h"
#include "tests/support/FullDisk.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/events/DelayEvent.h"
#include "world/save/AutoSave.h"
#include "world/save/SaveRecords.h"
#include "world/tables/EventData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ShelfData.h"
#include "world/time/GameClock.h"

#include <X11/Xlib.h>
#include <sys/wait.h>
#include <unistd.h>

namespace lumistra::test {
namespace {

// Runs whole games on the host of GameRun, spoils what they store, and looks at what is left after
// a new start. Faults come in through serviceHooks, which stands between the game and its store,
// or through a disk that is really full. The results are read twice over: as raw records with
// SaveRecords, and as the settings in game.system from which the title lists the games.
// serviceHooks is shared by the whole program, so a test that replaces a hook copies them first
// and puts them back before it counts on storage again.
class SavedGameTest : public GameRun {
protected:
    static constexpr bool BY_HAND = false, NOW = true;

    // The program begins anew, and reads what it has stored.
    void StartAgain() {
        FormManager::GetInstance()->ChangeCurrentForm(Screens::GetInstance().frmBoot_);
        GoToTitle();
    }
    // The second key takes whichever game the title has marked, so the title must be on top and at
    // its first page, as StartAgain leaves it.
    void LoadFromTitle() {
        host.Press(keys::Return); // start
        host.Press(keys::Return); // the saved game
        WaitFor("GameForm");
    }
    // Single and joint writes both fail, while reading still works, so that a test can compare the
    // stored records with those from before. This lasts until a copy of the old hooks is assigned.
    static void FillDisk() {
        serviceHooks.putPreference = [](const std::string&, std::span<const std::uint8_t>) { throw IOException("full"); };
        serviceHooks.putPreferences = [](const ServiceHooks::Entries&) { throw IOException("full"); };
    }

    AppData& game = AppData::GetInstance();
};

TEST_F(SavedGameTest, ANewOneSavesItselfBeforeItsFirstDay) {
    BeginGame();
    Property record;
    record.Load(SaveRecords::Read(GameConstants::RSSYS_AUTO1));
    // The save is made just before the week turns: the record has week 0 with its time used up,
    // while the running game is already in week 1.
    EXPECT_EQ(record.ints.value()[GameSave::SAVEI_WEEK], 0);
    EXPECT_EQ(record.ints.value()[GameSave::SAVEI_TIME], GameConstants::WEEK_SECOND);
    // The date of a slot counts weeks from zero, and -1 stands for a slot without a game. So 0 is
    // a real save here.
    EXPECT_EQ(game.system.Int(SystemSave::SYSSAVEI_AUTO1_DATE), 0);
    EXPECT_EQ(game.save.Int(GameSave::SAVEI_WEEK), 1);
    EXPECT_EQ(GameClock::timeDay_disp_hour, 6);
}

TEST_F(SavedGameTest, ItIsOfferedWhateverHasHappenedToTheSettings) {
    BeginGame();
    game.SaveGame(BY_HAND, NOW);
    const std::string name = game.save.Text(GameSave::SAVES_NAME), settings = "0000";
    // With an empty name the comparison below would hold even if nothing had been restored.
    ASSERT_FALSE(name.empty());
    Bytes damaged = serviceHooks.getPreference(settings).value();
    damaged[damaged.Length() / 2] ^= 1;
    // One flipped bit first, then a record without content. In both cases the settings cannot
    // supply the date and the name, so these have to come from the saved game itself.
    for (const Bytes& record : {damaged, Bytes()}) {
        serviceHooks.putPreference(settings, record);
        StartAgain();
        EXPECT_EQ(game.system.Int(SystemSave::SYSSAVEI_SAVE1_DATE), 1) << "the second week";
        EXPECT_EQ(game.system.Text(SystemSave::SYSSAVES_SAVE1_NAME), name);
        LoadFromTitle();
    }
}

TEST_F(SavedGameTest, AFullDiskCostsNoMoreThanTheSave) {
    BeginGame();
    game.SaveGame(BY_HAND, NOW);
    const Bytes before = SaveRecords::Read(GameConstants::RSSYS_SAVE1);
    const std::string money = game.system.Text(SystemSave::SYSSAVES_SAVE1_MONEY);
    const ServiceHooks hooks = serviceHooks;
    FillDisk();

    // The game must differ from its last save. Otherwise a save that went through would leave the
    // same bytes, and the comparisons below would prove nothing.
    game.save.AddMoney(5, Purse::RECORD_ID_ELSE);
    const Ref<SubForm> window = SubForm::Make(SubForm::TYPE_SAVE);
    Screens::Push(window);
    host.Frames(10);
    EXPECT_TRUE(window->text_.starts_with("セーブに失敗しました【28】")) << window->text_;
    host.Press(keys::Return);
    EXPECT_EQ(SaveRecords::Read(GameConstants::RSSYS_SAVE1), before);
    // The settings must not run ahead of the record either, or the title would show money that the
    // saved game does not have.
    EXPECT_EQ(game.system.Text(SystemSave::SYSSAVES_SAVE1_MONEY), money);

    // The next week begins all the same.
    game.save.Int(GameSave::SAVEI_TIME) = GameConstants::WEEK_SECOND - 1;
    // The clock stands one second before the week's end, so these frames cross it and set off the
    // automatic save, which fails. The week must count on regardless.
    const int week = game.save.Int(GameSave::SAVEI_WEEK);
    host.Frames(10);
    EXPECT_EQ(game.save.Int(GameSave::SAVEI_WEEK), week + 1);
    EXPECT_GT(host.TakeFailures(), 0);

    serviceHooks = hooks;
    StartAgain();
    // The save from before the full disk can still be loaded.
    LoadFromTitle();
}

// Nobody saves any more between the moment when the player has made room and the program's end.
TEST_F(SavedGameTest, TheNewestOneWaitsForRoomOnTheDisk) {
    BeginGame();
    // Whatever still waits is written while there is room, so that the failures below belong to
    // the saves of the loop alone.
    engine::ByteStore::Main().Finish();
    {
        const FullDisk disk;
        for (int week = 0; week < 3; ++week) {
            game.save.AddMoney(5, Purse::RECORD_ID_ELSE);
            AutoSave();
            // AutoSave only hands its records over. The failure of the write shows when Finish
            // waits for it, and the records must stay in line after that.
            EXPECT_THROW(engine::ByteStore::Main().Finish(), IOException);
        }
        EXPECT_GT(host.TakeFailures(), 1) << "the player is told";
    }
    // The disk has room again since the end of the block above. No further AutoSave is made, so
    // this call has to write what the failed ones left waiting.
    engine::ByteStore::Main().Finish();
    // A second store on the same folder knows only what is in the files, whereas the main one
    // could answer from its memory.
    const engine::ByteStore found(engine::Files::DataFolder() + "/store");
    for (const char* record : {"0000", "0003"}) EXPECT_EQ(found.Get(record), serviceHooks.getPreference(record)) << record;
    const std::string money = std::to_string(game.save.Long(GameSave::SAVEL_MONEY));
    EXPECT_EQ(game.system.Text(SystemSave::SYSSAVES_AUTO1_MONEY), money);
    StartAgain();
    EXPECT_EQ(game.system.Text(SystemSave::SYSSAVES_AUTO1_MONEY), money);
    LoadFromTitle();
    EXPECT_EQ(std::to_string(game.save.Long(GameSave::SAVEL_MONEY)), money);
}

TEST_F(SavedGameTest, AFileThatCannotBeReadIsNamed) {
    BeginGame();
    StartAgain();
    // Both are static so that the hook can reach them without capturing anything. It passes on
    // each request except the one for the locked record, and the test can move the fault to
    // another record by changing the name.
    static const ServiceHooks hooks = serviceHooks;
    static std::string locked;
    serviceHooks.getPreference = [](const std::string& record) {
        if (record == locked) throw AccessDeniedException("/store/" + record + ".value: Permission denied");
        return hooks.getPreference(record);
    };
    locked = "0003";
    host.Press(keys::Return); // start
    host.Press(keys::Return); // the saved game
    const Ref<SubForm> message = As<SubForm>(FormManager::GetInstance()->GetTopForm());
    ASSERT_TRUE(message);
    EXPECT_NE(message->text_.find("/store/0003.value"), std::string::npos) << message->text_;

    locked = "0000";
    // The answer is laid ready before the dialog exists, because the dialog is opened and answered
    // within the frames that follow.
    host.Answer(ui::Dialog::BUTTON_OK);
    FormManager::GetInstance()->ChangeCurrentForm(Screens::GetInstance().frmBoot_);
    host.Frames(5);
    EXPECT_FALSE(host.Dialogs().empty()) << "settings that cannot be read are told, too";
    host.TakeFailures(); // the one that was asked for
    serviceHooks = hooks;
}

// The saved game stands before the year's end, so that whoever ends the program meanwhile gets the reports once more.
TEST_F(SavedGameTest, ReportsOfAYearComeAgain) {
    constexpr int LAST_MONTH = 11, LAST_WEEK = 3, LAST_STEP = GameConstants::WEEK_SECOND - 1, MOST_FRAMES = 500;
    BeginGame();
    game.save.Int(GameSave::SAVEI_MONTH) = LAST_MONTH;
    game.save.Int(GameSave::SAVEI_WEEK) = LAST_WEEK;
    game.save.Int(GameSave::SAVEI_TIME) = LAST_STEP;
    // Return closes the windows that come up on the way, and on the bare game view only time
    // passes. The limit keeps a report that never comes from hanging the test, and the check after
    // the loop tells of it.
    for (int i = 0; i < MOST_FRAMES && TopForm() != "SubForm:106"; ++i) {
        if (TopForm() == "GameForm")
            host.Frames();
        else
            host.Press(keys::Return);
    }
    ASSERT_EQ(TopForm(), "SubForm:106");
    host.Close();
    host.Frames();
    host.End();
    Property record;
    record.Load(SaveRecords::Read(GameConstants::RSSYS_AUTO1));
    // The record still stands one step before the turn of the year: month 11 and week 3, both
    // counted from zero. Loading it crosses that turn again and brings the same reports.
    EXPECT_EQ(record.ints.value()[GameSave::SAVEI_MONTH], LAST_MONTH);
    EXPECT_EQ(record.ints.value()[GameSave::SAVEI_WEEK], LAST_WEEK);
    EXPECT_EQ(record.ints.value()[GameSave::SAVEI_TIME], LAST_STEP);
}

// --- The player leaves

class LeavingTest : public SavedGameTest {
protected:
    // Counted in frames, as host.Frames takes it.
    static constexpr int MINUTE = 60 * GameConstants::BASE_FRAMERATE;

    // What is found at the next start, where a penny more was earned just before the player left.
    bool IsPennySaved(const std::function<void()>& leave) {
        // Frames returns false once the program has ended by itself, and End then closes it down
        // properly. Only after that is the record read.
        return IsPennyKept([&] {
            leave();
            EXPECT_FALSE(host.Frames(10)) << "the program ends";
            host.End();
        });
    }
    // The same for a program that has no time to end.
    bool IsPennyOnTheDisk(const std::function<void()>& leave) {
        // Nothing may be left waiting from before, so that the penny's way to the disk depends on
        // what happens in leave.
        engine::ByteStore::Main().Finish();
        static std::optional<engine::ByteStore> disk;
        const ServiceHooks hooks = serviceHooks;
        const bool isKept = IsPennyKept([&] {
            leave();
            // Opened only after leave, so it sees just what has reached the files by then. The
            // hooks now lead to it, which makes the reading in IsPennyKept bypass the memory of
            // the main store.
            disk.emplace(engine::Files::DataFolder() + "/store");
            serviceHooks.getPreference = [](const std::string& record) { return disk->Get(record); };
            serviceHooks.getPreferenceKeys = [] { return disk->Keys(); };
            serviceHooks.putPreference = [](const std::string& record, std::span<const std::uint8_t> value) {
                disk->Put(record, value);
            };
            serviceHooks.putPreferences = [](const ServiceHooks::Entries& records) { disk->Put(records); };
        });
        serviceHooks = hooks;
        disk->Finish(); // before its folder goes
        return isKept;
    }

private:
    // Earns the penny, lets the player leave, and opens the records anew. The automatic save must
    // hold exactly one more than before, so anything else that leave earns and that gets saved
    // makes the answer false as well.
    bool IsPennyKept(const std::function<void()>& leave) {
        const std::int64_t before = game.save.Long(GameSave::SAVEL_MONEY);
        game.save.AddMoney(1, Purse::RECORD_ID_ELSE);
        leave();
        SaveRecords::Open();
        Property record;
        record.Load(SaveRecords::Read(GameConstants::RSSYS_AUTO1));
        return record.lngs.value()[GameSave::SAVEL_MONEY] == before + 1;
    }
};

TEST_F(LeavingTest, WhoClosesTheWindowWhileBuildingFindsTheGameAsItWas) {
    BeginGame();
    host.Frames(20);
    ShelfData::ChangeTBMode(ShelfData::TBMODE_M_TENANT1, nullptr);
    // Building is under way and not confirmed when the window closes. The penny was earned before
    // that and must be kept.
    Screens::GetInstance().frmGame_->ChangeState(GameForm::STATE_BUILD);
    EXPECT_TRUE(IsPennySaved([this] { host.Close(); }));
}

TEST_F(LeavingTest, TheMenuEndsTheGameWithoutSavingIt) {
    BeginGame();
    host.Frames(20);
    host.Press(keys::RightShift);
    WaitFor("SubForm:2");
    EXPECT_FALSE(IsPennySaved([this] {
        // Long enough for the save that WhoIsKilledLosesNoMoreThanAMinute finds on the disk.
        // Whoever then chooses the menu's end must still not find the penny, so that save may not
        // outlast this choice.
        host.Frames(MINUTE + GameConstants::BASE_FRAMERATE);
        host.Press(keys::Up); // to the last group and its last entry
        host.Press(keys::Return);
        host.Press(keys::Up);
        host.Press(keys::Return);
        WaitFor("SubForm:1");
        host.Press(keys::Left);
        host.Press(keys::Return);
    }));
}

TEST_F(LeavingTest, WhatIsJustBeingToldComesAgain) {
    constexpr int A_WHILE = 2 * GameConstants::BASE_FRAMERATE, PRESENT = 1000;
    constexpr int TALK = EventIds::EVENT_NONE_MONEY;
    BeginGame();
    host.Frames(A_WHILE);
    const int times = game.events.eventNum_[TALK];
    EXPECT_TRUE(IsPennySaved([&] {
        host.Frames(A_WHILE);
        game.events.ExecEvent(TALK);
        WaitFor("SubForm:0");
        // Earned in the middle of the scene, so it must not be saved: the record has to show 1
        // more than before, not 1001. It therefore dates from before the talk but after the penny.
        game.save.AddMoney(PRESENT, Purse::RECORD_ID_ELSE);
        host.Frames(A_WHILE);
        host.Close();
    }));
    Property record;
    record.Load(SaveRecords::Read(GameConstants::RSSYS_AUTO1));
    // The event does not count as having happened, in keeping with the money, so it can be told
    // again.
    EXPECT_EQ((*(*record.pros)[GameSave::SAVEP_EVENT_NUM]->ints)[TALK], times);
}

TEST_F(LeavingTest, WhoLosesTheDisplayFindsTheLastMoment) {
    BeginGame();
    host.Frames(20);
    EXPECT_TRUE(IsPennyOnTheDisk([this] {
        // Far less than a minute, so the save cannot come from the regular one and must be made
        // when the display is lost.
        host.Frames(2 * GameConstants::BASE_FRAMERATE);
        const pid_t program = ::fork();
        // Setting a null handler returns the one the program had installed, which is then called.
        // It ends its process, so this happens in a child, and the test goes on in the parent and
        // looks at the files the child wrote.
        if (program == 0) ::XSetIOErrorHandler(nullptr)(nullptr); // as the library does when the server has gone
        int status = 0;
        ::waitpid(program, &status, 0);
        EXPECT_TRUE(WIFEXITED(status));
    }));
}

TEST_F(LeavingTest, WhoIsKilledLosesNoMoreThanAMinute) {
    BeginGame();
    host.Frames(20);
    host.Press(keys::RightShift); // the clock stands
    WaitFor("SubForm:2");
    EXPECT_TRUE(IsPennyOnTheDisk([this] {
        host.Frames(MINUTE + GameConstants::BASE_FRAMERATE);
        // Waits until the regular save has reached the files. Nothing here closes the program, so
        // the penny can be there only through that save, which must come even while the clock of
        // the game stands.
        engine::ByteStore::Main().Finish();
    }));
}

TEST_F(LeavingTest, PhotosLeaveTheSettingsAsTheyAre) {
    BeginGame();
    host.Frames(20);
    game.system.Int(SystemSave::SYSSAVEI_QUALITY) = 0;
    Screens::GetInstance().frmGame_->CaptureMode();
    host.Frames(20);
    EXPECT_EQ(game.system.Int(SystemSave::SYSSAVEI_QUALITY), 0) << "they may be written at any moment";
}

TEST_F(LeavingTest, WithoutAShopThereIsNothingToSave) {
    GoToTitle();
    AskForNewGame(host);
    WaitFor("SubForm:155");
    ChooseNames();
    CloseTalks();
    WaitFor("TownForm");
    // The player has chosen names but no shop yet. Closing the window, which otherwise saves, must
    // leave no record behind.
    EXPECT_FALSE(ZelunService::GetInstance().MaySaveGame());
    host.Close();
    host.Frames();
    host.End();
    EXPECT_TRUE(SaveRecords::Read(GameConstants::RSSYS_AUTO1).IsEmpty());
}

// --- Two games in a slot

TEST_F(SavedGameTest, TheTitleMarksTheOneThatWasWrittenLast) {
    // Entry 0 of the title is the automatic save.
    const auto isAutoMarked = [this] { return Screens::GetInstance().frmTitle_->GetTouchValue(GameView::VALUE_SELECT, 0) == 0; };
    BeginGame();
    game.SaveGame(BY_HAND, NOW);
    StartAgain();
    EXPECT_FALSE(isAutoMarked());
    LoadFromTitle();
    // The save by hand is further on in the game, in year 2, but the automatic one of year 1 is
    // written after it. The order of writing decides, not the date in the game.
    game.save.Int(GameSave::SAVEI_YEAR) = 2;
    game.SaveGame(BY_HAND, NOW);
    game.save.Int(GameSave::SAVEI_YEAR) = 1;
    game.SaveGame(!BY_HAND, NOW);
    StartAgain();
    EXPECT_TRUE(isAutoMarked());
}

TEST_F(SavedGameTest, ANewOneEndsBothOfItsSlotWithItsFirstSave) {
    BeginGame();
    game.SaveGame(BY_HAND, NOW);
    StartAgain();
    // This changes only the game in memory. The old records stay until the new game is first
    // saved.
    game.save.NewGame(0, "New");
    EXPECT_FALSE(SaveRecords::Read(GameConstants::RSSYS_SAVE1).IsEmpty()) << "the player may still turn back";
    // The automatic save of the new game also removes the old one's save by hand, so that the slot
    // never offers two different games.
    game.SaveGame(!BY_HAND, NOW);
    EXPECT_TRUE(SaveRecords::Read(GameConstants::RSSYS_SAVE1).IsEmpty());
    EXPECT_EQ(game.system.Int(SystemSave::SYSSAVEI_SAVE1_DATE), -1);
    game.SaveGame(BY_HAND, NOW);
    // The second save belongs to the same game, so this time the other record stays.
    EXPECT_FALSE(SaveRecords::Read(GameConstants::RSSYS_AUTO1).IsEmpty());
}

TEST_F(SavedGameTest, OneOfANewerVersionIsNeitherLoadedNorReplaced) {
    constexpr int NEW_GAME = 2;
    BeginGame();
    game.SaveGame(BY_HAND, NOW);
    Property newer;
    newer.Load(SaveRecords::Read(GameConstants::RSSYS_SAVE1));
    newer.ints.value()[GameSave::SAVEI_SAVEVER] = GameConstants::SAVEDATA_VERSION + 1;
    // Written past SaveRecords, straight into the place of the save by hand, as a later program
    // would have left it. The title must start again to notice it.
    RecordStore::WriteRecord(GameConstants::RS_SYSTEM, GameConstants::RSSYS_SAVE1, newer.ToByteArray());
    StartAgain();
    host.Press(keys::Return); // start
    // Loading and beginning anew are both refused with the same message. After each refusal the
    // title is back on top, so the second attempt starts where the first did.
    for (const int button : {0, NEW_GAME}) {
        Screens::GetInstance().frmTitle_->SetTouchValue(GameView::VALUE_PAGE, button);
        host.Press(keys::Return);
        WaitFor("SubForm:1");
        const Ref<SubForm> message = As<SubForm>(FormManager::GetInstance()->GetTopForm());
        EXPECT_TRUE(message->text_.starts_with("新しいバージョン")) << message->text_;
        host.Press(keys::Return);
        WaitFor("TitleForm");
    }
}

// The disk was full for a moment. Half a scene must not replace a good save, nor an old one a new one.
TEST_F(SavedGameTest, WhatCouldNotBeSavedWaitsForAQuietMoment) {
    constexpr int LATER = 60000;
    BeginGame();
    host.Frames(20);
    const ServiceHooks hooks = serviceHooks;
    FillDisk();
    AutoSave();
    EXPECT_GT(host.TakeFailures(), 0);
    serviceHooks = hooks;
    // The failed save is still owed, and the disk works again. From here on any change of this
    // record comes from the belated attempt.
    const Bytes before = SaveRecords::Read(GameConstants::RSSYS_AUTO1);
    game.events.ExecEvent(EventIds::EVENT_NONE_MONEY);
    WaitFor("SubForm:0");
    // A minute passes on the clock, time enough to try again, but an open talk holds the save
    // back. Once the talk is closed, two frames are enough.
    host.clock.Advance(LATER);
    host.Frames(5);
    EXPECT_TRUE(SaveRecords::Read(GameConstants::RSSYS_AUTO1) == before);
    CloseTalks();
    host.Frames(2);
    EXPECT_FALSE(SaveRecords::Read(GameConstants::RSSYS_AUTO1) == before);
}

TEST_F(SavedGameTest, DamagedSettingsStillShowTheGamesAndBeginANewOne) {
    GoToTitle();
    game.system.Int(SystemSave::SYSSAVEI_AUTO1_DATE) = 0;
    // Twenty digits, more than a signed 64-bit number can hold, so reading it as a number
    // overflows. The title has to show the slot nonetheless.
    game.system.Text(SystemSave::SYSSAVES_AUTO1_MONEY) = "99999999999999999999";
    game.system.Int(SystemSave::SYSSAVEI_MANAGESTORE_YEAR) = -1;
    host.Press(keys::Return);
    host.Frames(5); // whose failures the host counts
    EXPECT_FALSE(GuestData::GetDispFaceDataList(GuestData::GENDER_WOMAN).empty());
}

TEST_F(SavedGameTest, ADeletedOneStaysDeleted) {
    BeginGame();
    game.SaveGame(BY_HAND, NOW);
    game.save.EraseGame(0, BY_HAND);
    // The start also restores lost entries from the records, as the test with damaged settings
    // shows. A deleted game must not come back that way, and its neighbour must not vanish.
    StartAgain();
    EXPECT_EQ(game.system.Int(SystemSave::SYSSAVEI_SAVE1_DATE), -1);
    EXPECT_NE(game.system.Int(SystemSave::SYSSAVEI_AUTO1_DATE), -1);
}

TEST_F(SavedGameTest, AScriptGoesOnWhereItWas) {
    BeginGame();
    for (const Ref<EventData>& event : game.tables.eventData_)
        event->termsScript_ = {{0, EventData::TERM_NG}}; // only this one runs
    const int id = TestWorld::RowOf("events", "introduction");
    const ScriptLine talk = game.tables.eventData_[id]->execsScript_[0];
    game.tables.eventData_[id]->execsScript_ = {talk, {EventData::SCR_DELAY, 30}, talk};
    const auto visit = [&](int times) {
        // Tells whether any of the steps ran a script. StepEvents has to stand first in the
        // expression: behind a true hasGoneOn it would no longer be called, and the remaining
        // visits would not count.
        bool hasGoneOn = false;
        while (times-- > 0) hasGoneOn = game.events.StepEvents() || hasGoneOn;
        return hasGoneOn;
    };
    game.events.delayEvents_.clear();
    game.events.ExecEvent(id);
    ASSERT_EQ(game.events.delayEvents_.size(), 1u);
    EXPECT_EQ(game.events.delayEvents_[0].line_, 2);
    EXPECT_FALSE(visit(10));
    WaitFor("SubForm:0");
    CloseTalks();
    EXPECT_EQ(TopForm(), "GameForm") << "there is one window";

    // Set anew, because an unknown part of the 30 has passed while the window was open. Now 19
    // visits must do nothing and the 20th must go on.
    game.events.delayEvents_[0].wait_ = 20; // the view has gone on meanwhile
    game.SaveGame(BY_HAND, NOW);
    // Without this the wait could simply have survived in memory, and loading would prove nothing.
    game.events.delayEvents_.clear();
    game.save.LoadGame(0);
    EXPECT_FALSE(visit(19));
    EXPECT_TRUE(visit(1));
    WaitFor("SubForm:0");
}

TEST_F(SavedGameTest, AFailingFrameIsKeptForTheSupport) {
    constexpr int LONGEST = 10240;
    BeginGame();
    // The log is already as long as it may get. The new entry must go in whole at the end and push
    // out the oldest characters, so the length stays 10240.
    game.system.Text(SystemSave::SYSSAVES_ERROR) = std::string(LONGEST, '-');
    Screens::Push(New<FailingForm>());
    host.Answer(ui::Dialog::BUTTON_OK);
    EXPECT_FALSE(host.Frames(5)) << "the program ends";
    const std::string& log = game.system.Text(SystemSave::SYSSAVES_ERROR);
    EXPECT_TRUE(log.ends_with("-ver119, FormatException: a fault:GameForm:0\nFailingForm\n")) << log.substr(LONGEST - 200);
    EXPECT_EQ(StringEx::Length(log), LONGEST);
    EXPECT_EQ(host.TakeFailures(), 1);
}

TEST_F(SavedGameTest, WhoSendsNoReportEndsTheProgram) {
    service_settings::PORTAL_HOST = "http://127.0.0.1:9";
    BeginGame();
    Screens::Push(New<FailingForm>());
    host.Answer(ui::Dialog::BUTTON_NO);
    EXPECT_FALSE(host.Frames(5));
    // The question is the only dialog: after a no, neither a report nor a message about one
    // follows.
    EXPECT_EQ(host.Dialogs().size(), 1u);
    EXPECT_EQ(host.TakeFailures(), 1);
}

// A part of the screen that cannot be drawn.
class FailingSurface : public SurfaceBase {
public:
    const char* ClassName() const override { return "FailingSurface"; }
    void Draw(Graphics&) override { throw FormatException("a fault"); }
    void OnTouchEvent(TouchEvent&) override {}
    bool IsGameSurface() override { return false; }
    void RotateClear() override {}
};

TEST_F(SavedGameTest, TheGameGoesOnWhilePicturesFail) {
    constexpr int FRAMES = 10;
    GoToTitle();
    SurfaceManagerBase::SurfaceList& surfaces = Canvas::GetInstance().GetSurfaceManager()->GetSurfaceList();
    // The list owns the surface, and pop_back below destroys it. That works only as long as
    // nothing else is added behind it.
    surfaces.push_back(std::make_unique<FailingSurface>());
    AskForNewGame(host);
    WaitFor("SubForm:155");
    EXPECT_TRUE(host.Frames(FRAMES));
    // Each frame draws the surface and fails at least once, and the frames spent waiting for the
    // window may add more. Taking the failures empties the count, so the check for 0 below covers
    // only the time after the surface is gone.
    EXPECT_GE(host.TakeFailures(), FRAMES);
    surfaces.pop_back();
    ChooseShop();
    EXPECT_EQ(host.TakeFailures(), 0);
    EXPECT_TRUE(host.Dialogs().empty());
}

TEST_F(SavedGameTest, BeforeAnyGameThereIsNothingToKeep) {
    GoToTitle();
    Screens::Push(New<FailingForm>());
    host.Answer(ui::Dialog::BUTTON_OK);
    EXPECT_FALSE(host.Frames(5));
    // The same fault as in AFailingFrameIsKeptForTheSupport ends the program here too, but as no
    // game has begun, nothing is written to the log.
    EXPECT_EQ(game.system.Text(SystemSave::SYSSAVES_ERROR), "");
    EXPECT_EQ(host.TakeFailures(), 1);
}

} // namespace
} // namespace lumistra::test
