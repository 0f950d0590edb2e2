/*
 * Checks when a SaveRecorder writes, on which occasion and how often, with a recorder that only
 * notes its saves in the journal of the test application. A save is either done at once or
 * reserved for the end of the frame, and failures, a quitting player and a broken update are
 * played through handlers. The later tests pack a state section by section beside the running
 * game. There a worker and the frames share atomic counters, and the record is compared once the
 * save has ended.
 */
#include "app/SaveRecorder.h"
#include "services/Property.h"

#include "app/Dialog.h"
#include "tests/app/TestApplication.h"

#include <atomic>
#include <chrono>
#include <future>
#include <thread>

namespace lumistra::test {
namespace {

class Recorder : public SaveRecorder {
public:
    explicit Recorder(TestApplication& app) : SaveRecorder(true), app_(app) {}

protected:
    // Say writes the text into the journal and runs the handler of the same name, which is how the
    // tests make a save fail or cause another.
    void OnSaveGame(bool isAuto) override { app_.Say(isAuto ? "save automatic" : "save by hand"); }
    void OnSaveSystem() override { app_.Say("save system"); }

private:
    TestApplication& app_;
};

class SaveRecorderTest : public ApplicationTest {
protected:
    SaveRecorderTest() {
        Start();
        app.Push("A");
        app.Push("B");
        host->Frames(2);
        // Reading the journal empties it, so the tests begin without the entries of the start.
        app.Journal();
    }
    ~SaveRecorderTest() override { recorder.CancelAutoSave(); }

    Recorder recorder{app};
};

TEST_F(SaveRecorderTest, ReservedSavesRunOnceAtTheEndOfTheFrame) {
    app.on["B.Update"] = [&] {
        // Equal requests are merged: three become two, and the save by hand goes before the
        // automatic one whatever the order of the requests.
        for (const bool isAuto : {true, false, true}) recorder.SaveGame(isAuto, false);
        app.on.clear();
        return true;
    };
    host->Frames();
    EXPECT_EQ(app.Journal("save"), Texts({"save by hand", "save automatic"}));
    host->Frames();
    EXPECT_EQ(app.Journal("save"), Texts());
}

TEST_F(SaveRecorderTest, ASaveMayCauseAnotherAndTellsItsFailure) {
    app.on["save by hand"] = [&] {
        recorder.SaveSystem();
        return true;
    };
    recorder.SaveGame(false, true);
    // No frame has run, so both saves were written inside the call, the second from within the
    // first.
    EXPECT_EQ(app.Journal("save"), Texts({"save by hand", "save system"}));

    const auto fail = []() -> bool { throw Exception("the disk is full"); };
    app.on["save by hand"] = fail;
    // A save done at once passes its failure to the caller. The reserved one below fails as well
    // but does not keep the automatic save from running.
    EXPECT_THROW(recorder.SaveGame(false, true), Exception);
    recorder.SaveGame(false, false);
    recorder.SaveGame(true, false);
    host->Frames();
    EXPECT_EQ(app.Journal("save"), Texts({"save by hand", "save by hand", "save automatic"}));
    EXPECT_EQ(host->TakeFailures(), 1); // the reserved one has no caller to tell
}

TEST_F(SaveRecorderTest, AWorkerWaitsUntilItsSaveIsWritten) {
    std::atomic<bool> isWritten{false};
    JThread worker([&] {
        recorder.SaveGame(false, true);
        isWritten = true;
    });
    worker.Start();
    // The worker is blocked until frames run here; joining it instead would wait forever.
    EXPECT_TRUE(host->Until([&] { return isWritten.load(); }));
    EXPECT_EQ(app.Journal("save"), Texts({"save by hand"}));
}

TEST_F(SaveRecorderTest, WhatIsReservedWhenThePlayerQuitsIsWrittenOnce) {
    app.on["B.Update"] = [&] {
        // The save is reserved in the same update that quits, so the end of the frame and the end
        // of the program could both write it.
        recorder.SaveGame(true, false);
        app.Terminate();
        return true;
    };
    host->Frames(5);
    EXPECT_EQ(app.Journal("save"), Texts({"save automatic"}));
}

TEST_F(SaveRecorderTest, WhatIsReservedWhenTheWindowClosesIsWrittenOnce) {
    app.on["B.Event3"] = [&] { // the program ends
        recorder.SaveGame(true, false);
        return true;
    };
    host->Close();
    host->Frames();
    // Destroying the host must not write the save a second time; the journal belongs to app and
    // can still be read.
    host = nullptr;
    EXPECT_EQ(app.Journal("save"), Texts({"save automatic"}));
}

TEST_F(SaveRecorderTest, AReservedSaveThatFailsIsToldAndTriedAgain) {
    app.on["save by hand"] = []() -> bool { throw IOException("the disk is full"); };
    recorder.SaveGame(false, false);
    host->Frames(20);
    // Twenty frames bring one attempt only: the next waits until the clock has moved on, here by a
    // minute.
    EXPECT_EQ(app.Journal("save"), Texts({"save by hand"}));
    EXPECT_EQ(host->TakeFailures(), 1);
    app.on.clear();
    host->clock.Advance(60000);
    host->Frames(20);
    EXPECT_EQ(app.Journal("save"), Texts({"save by hand"}));
}

TEST_F(SaveRecorderTest, AReservedSaveThatFailsAtTheEndIsTriedOnceMore) {
    app.on["save by hand"] = [&]() -> bool {
        // The handler removes itself before it throws, so the first attempt fails and the second
        // succeeds.
        app.on.clear();
        throw IOException("the disk is busy");
    };
    recorder.SaveGame(false, false);
    app.Terminate();
    host->Frames(5);
    EXPECT_EQ(app.Journal("save"), Texts(2, "save by hand"));
    EXPECT_EQ(host->TakeFailures(), 1);
}

TEST_F(SaveRecorderTest, AHalfUpdatedGameIsNotSaved) {
    app.on["B.Update"] = [&]() -> bool {
        recorder.SaveGame(true, false);
        throw Exception("broken in the middle");
    };
    // The answer is given beforehand for the dialog that the failed update opens.
    host->Answer(ui::Dialog::BUTTON_OK);
    host->Frames(10);
    EXPECT_EQ(app.Journal("save"), Texts());
    EXPECT_GT(host->TakeFailures(), 0);
}

TEST_F(SaveRecorderTest, AFailedUpdateGivesTheLockUp) {
    // The lock counts its calls. DropReserved must give up both, or the other thread could not get
    // it.
    for (int step = 0; step < 2; ++step) recorder.Lock();
    recorder.DropReserved();
    const std::future<void> other = std::async(std::launch::async, [this] {
        recorder.Lock();
        recorder.Unlock();
    });
    EXPECT_EQ(other.wait_for(std::chrono::seconds(10)), std::future_status::ready);
    // The future of std::async waits for its thread when it is destroyed, so a lock still held
    // here would hang the test instead of failing it.
    recorder.Unlock(true); // so that it ends in any case
}

// A state of three sections, of which one may change with every look. The first two looks take longer than a frame.
class PackedSaveTest : public SaveRecorderTest {
protected:
    static constexpr int COUNT = 3, CHANGING = 1;

    PackedSaveTest() {
        state->ints = Array<std::int32_t>{7};
        state->bins = Array<Ref<Bytes>>(COUNT);
        methods.preSave = [this] { ++starts; };
        methods.pack = [this](int section) {
            const int look = ++looks[section];
            // Section 0 waits until another update has begun, so the game can change between
            // looks. The third look must not wait, since the game stands still then and no update
            // would come. IsBreak ends the wait when the save is cancelled.
            const std::int64_t step = app.forms.GetUpdateStartTime();
            while (section == 0 && look <= 2 && !recorder.IsBreak() && app.forms.GetUpdateStartTime() == step) JThread::Sleep(1);
            return Pack(section, look);
        };
        methods.postSave = [this](const Bytes& record) {
            Property read;
            read.Load(record);
            // The record is stored before saves is raised, because the test thread reads it as
            // soon as it sees the counter.
            saved = read;
            ++saves;
        };
    }
    // The base destructor cancels too, but by then the counters and methods of this class are gone
    // while a worker could still use them.
    ~PackedSaveTest() override { recorder.CancelAutoSave(); }

    virtual Ref<Bytes> Pack(int section, int look) {
        // The second byte is the number of the look for section 1 and 0 for the others, so only
        // section 1 differs from look to look.
        return New<Bytes>(Bytes{static_cast<std::uint8_t>(section), static_cast<std::uint8_t>(section == CHANGING ? look : 0)});
    }
    void Save() { recorder.SaveGame(true, state, methods); }
    bool IsDone() {
        return host->Until([this] { return !recorder.IsAutoSaving() && saves > 0; });
    }

    const Ref<Property> state = New<Property>();
    SaveRecorder::PackMethods methods;
    std::array<std::atomic<int>, COUNT> looks{};
    std::atomic<int> starts{0}, saves{0};
    Property saved;
};

TEST_F(PackedSaveTest, WhatKeepsChangingIsPackedWhileTheGameStands) {
    Save();
    ASSERT_TRUE(IsDone());
    EXPECT_EQ((*saved.ints)[0], 7);
    // The bytes are section 1 and look 3: two looks beside the game differed, and the third was
    // taken while it stood.
    EXPECT_EQ(*(*saved.bins)[CHANGING], Bytes({CHANGING, 3}));
    EXPECT_EQ(looks[CHANGING], 3);
    EXPECT_EQ((*state->bins)[CHANGING], nullptr) << "the game's own record changed";
}

TEST_F(PackedSaveTest, NoUpdateIsHalfDoneInIt) {
    const auto pass = [](int millis) { std::this_thread::sleep_for(std::chrono::milliseconds(millis)); };
    std::atomic<std::uint8_t> first{0}, second{0};
    app.on["B.Update"] = [&] {
        ++first;
        pass(5);
        ++second;
        return true;
    };
    // Section 0 stores the counter raised before the pause and the others the one raised after it.
    // Packing in the middle of an update would store, say, 5 and 4.
    methods.pack = [&](int section) { return New<Bytes>(Bytes{section == 0 ? first : second}); };
    Save();
    ASSERT_TRUE(host->Until([&] {
        pass(20); // between the frames
        return saves > 0;
    }));
    EXPECT_EQ(*(*saved.bins)[0], *(*saved.bins)[1]);
}

TEST_F(PackedSaveTest, ARequestMeanwhileStartsItAgain) {
    Save();
    ASSERT_TRUE(host->Until([this] { return looks[0] > 0; }));
    Save();
    ASSERT_TRUE(IsDone());
    // The second request begins the packing anew instead of adding a save, hence two starts but
    // one record.
    EXPECT_EQ(starts, 2);
    EXPECT_EQ(saves, 1);
}

TEST_F(PackedSaveTest, ASaveByHandEndsIt) {
    Save();
    ASSERT_TRUE(host->Until([this] { return looks[0] > 0; }));
    recorder.SaveGame(false, true);
    EXPECT_FALSE(recorder.IsAutoSaving());
    host->Frames(5);
    EXPECT_EQ(saves, 0);
    EXPECT_EQ(app.Journal("save"), Texts({"save by hand"}));

    // The usual pack may wait for the next update, which cannot come while this thread, the one
    // that runs the frames, is inside SaveGame.
    methods.pack = [this](int section) { return Pack(section, 0); };
    recorder.SaveGame(false, state, methods); // at once, on this thread
    EXPECT_EQ(saves, 1);
}

TEST_F(PackedSaveTest, TheEndOfTheProgramDoesNotWaitForIt) {
    Save();
    ASSERT_TRUE(host->Until([this] { return looks[0] > 0; }));
    recorder.SaveGame(false, false);
    app.Terminate();
    host->Frames(5);
    // The reserved save by hand is still written at the end, while the unfinished automatic one is
    // dropped.
    EXPECT_EQ(app.Journal("save"), Texts({"save by hand"}));
    EXPECT_EQ(saves, 0);
}

TEST(CopyPropertyTest, CopiesAllButTheByteSections) {
    SecureProperty from;
    from.SetData(Array<std::int32_t>{1, 2});
    from.pros = Array<Ref<SecureProperty>>{New<SecureProperty>(), nullptr};
    (*from.pros)[0]->SetData(Array<std::int64_t>{3});
    from.bins = Array<Ref<Bytes>>{New<Bytes>(Bytes{9})};
    Property to;
    // The target has its child where the source has none and the reverse, so copying must both
    // create one and remove one.
    to.pros = Array<Ref<Property>>{nullptr, New<Property>()};
    SaveRecorder::CopyProperty(to, from);
    EXPECT_EQ(to.ints, Array<std::int32_t>({1, 2}));
    EXPECT_EQ((*to.pros)[0]->lngs, Array<std::int64_t>({3}));
    EXPECT_EQ((*to.pros)[1], nullptr);
    EXPECT_FALSE(to.bins);
}

class UnpackableSaveTest : public PackedSaveTest {
protected:
    // Null means that the section could not be packed, however often it is tried.
    Ref<Bytes> Pack(int, int) override { return nullptr; }
};

TEST_F(UnpackableSaveTest, IsGivenUp) {
    Save();
    // Section 1 is asked six times before the save is given up, and postSave is not called.
    EXPECT_TRUE(host->Until([this] { return looks[CHANGING] == 6; }));
    EXPECT_TRUE(host->Until([this] { return !recorder.IsAutoSaving(); }));
    EXPECT_EQ(saves, 0);
}

} // namespace
} // namespace lumistra::test
