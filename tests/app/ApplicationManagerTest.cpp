// Several games in one program, and sets of pictures that load in one go.

#include "app/ApplicationManager.h"
#include "app/spare/ResourceLoader.h"
#include "services/Config.h"
#include "services/Encrypter.h"
#include "services/RecordStore.h"
#include "services/TypeTable.h"
#include "tests/app/TestApplication.h"
#include "tests/support/Samples.h"

namespace lumistra::test {
namespace {

// Two games are registered, the root and harbour, both made by the same function, so whichever is
// present is a TestApplication that pushes a form when it starts.
class ApplicationManagerTest : public ApplicationTest {
protected:
    ApplicationManagerTest() {
        const auto make = [] {
            auto game = std::make_unique<TestApplication>();
            // The capture refers to the game itself, not to the local unique_ptr, which is gone
            // once make has returned.
            game->on["OnStart"] = [&game = *game] { return game.Push("A") != nullptr; };
            return game;
        };
        ApplicationManager::Regist(ApplicationManager::ROOT, {.application = make});
        ApplicationManager::Regist("harbour", {.application = make});
        Start();
        app.Push("A");
    }
    // The folder is static and would otherwise still be set in the next test.
    ~ApplicationManagerTest() override { Config::ROOT_FOLDER = ""; }
    // Encoding a zero byte brings out the key's own byte: with the key 2 the result is 2. The call
    // replaces the key as well, so a test can ask just once.
    static Bytes TakeKey() { // of one byte
        Bytes key{0};
        Encrypter::Encode(key);
        Encrypter::SetEncryptionKey({0});
        return key;
    }
    // The cast holds because the registered games are TestApplications.
    Texts JournalOfPresent() { return static_cast<TestApplication&>(*IApplication::instance_).Journal("On"); }
};

TEST_F(ApplicationManagerTest, TheProgramBecomesAnotherGameAndComesBack) {
    EXPECT_TRUE(ApplicationManager::IsRootApplication());
    EXPECT_THROW(ApplicationManager::Boot("nowhere", BootFlags::Default), Exception);
    for (int visit = 0; visit < 2; ++visit) {
        // Reading the journal empties it. At the second visit this drops what app wrote when it
        // was first left, its OnDestroy included, so the check after the loop would find a second
        // ending.
        app.Journal();
        ApplicationManager::Boot("harbour", 7, BootFlags::Default);
        host->Frames(3);
        EXPECT_EQ(ApplicationManager::CurrentAssemblyName(), "harbour");
        EXPECT_EQ(ApplicationManager::BootArg(), 7);
        EXPECT_EQ(Config::ROOT_FOLDER, "harbour/");
        EXPECT_EQ(JournalOfPresent().front(), "OnConfigure");
        ApplicationManager::Boot("", BootFlags::None);
        host->Frames(3);
        EXPECT_TRUE(ApplicationManager::IsRootApplication());
        // The call passed None; the manager itself marks the way back.
        EXPECT_TRUE(HasFlag(ApplicationManager::BootFlag(), BootFlags::BackToRoot));
        EXPECT_EQ(Config::ROOT_FOLDER, "");
    }
    EXPECT_EQ(app.Journal("OnDestroy"), Texts()) << "it was ended when it was left, not again";
}

TEST_F(ApplicationTest, AGameStartsAgainWithItsFirstValues) {
    // Static, because the type table refers to the variable and keeps its entry after the test.
    static int coins = 5;
    TypeTable::Add({.module = ApplicationManager::ROOT, .name = "test.Purse", .fields = {Field("coins", coins)}});
    ApplicationManager::Regist(ApplicationManager::ROOT, {.application = [] { return std::make_unique<TestApplication>(); }});
    // The assignment also gives the hook its result, true.
    app.on["OnConfigure"] = [] { return Config::MULTIPLE_PACKAGE = true; };
    Start();
    app.Push("A");
    // Stands for what a played game leaves behind; starting the same game again must bring back 5.
    coins = 0;
    ApplicationManager::Boot(ApplicationManager::ROOT, BootFlags::Default);
    host->Frames();
    EXPECT_EQ(coins, 5);
    Config::MULTIPLE_PACKAGE = false;
}

TEST_F(ApplicationManagerTest, AnotherGameFindsItsRecords) {
    // The folder is set by hand, without booting the game. The numbers 0 and 1 show that the
    // second record was added behind the first.
    Config::ROOT_FOLDER = "harbour/";
    RecordStore::SetPreferenceMode(true);
    const RecordStore records = RecordStore::OpenRecordStore(2);
    EXPECT_EQ(records.AddRecord(), 0);
    EXPECT_EQ(records.AddRecord(), 1);
    RecordStore::SetPreferenceMode(false);
}

TEST_F(ApplicationManagerTest, TheKeyComesBackWhenAGameFailsToTellItsOwn) {
    struct Broken : IContainerPlugin {
        std::map<std::string, std::string> GetGamePlayData(const std::vector<std::string>&) override { return {}; }
        SecureByteArray GetEncryptionKey() override {
            // The plugin changes the key before it fails, so the manager has to put back 2
            // although the call ends with an exception.
            Encrypter::SetEncryptionKey(Bytes{1});
            throw Exception("broken");
        }
    };
    ApplicationManager::Regist("island", {.containerPlugin = [] { return std::make_unique<Broken>(); }});
    Encrypter::SetEncryptionKey({2});
    EXPECT_THROW(ApplicationManager::RegisterEncryptionKey("island"), Exception);
    EXPECT_EQ(TakeKey(), Bytes{2});
}

TEST_F(ApplicationManagerTest, TheKeyComesBackWhenTheGameAsksTheRootMeanwhile) {
    struct Asking : IContainerPlugin {
        std::map<std::string, std::string> GetGamePlayData(const std::vector<std::string>&) override {
            // This call to the root comes while the manager is still inside its call to the
            // island, so the key 2 must come back from nested calls too.
            ApplicationManager::InvokeRootPlugin([](IRootPlugin*) {});
            return {};
        }
        SecureByteArray GetEncryptionKey() override { return Bytes{1}; }
    };
    ApplicationManager::Regist("island", {.containerPlugin = [] { return std::make_unique<Asking>(); }});
    Encrypter::SetEncryptionKey({2});
    ApplicationManager::GetGamePlayData("island", {});
    EXPECT_EQ(TakeKey(), Bytes{2});
}

TEST_F(ApplicationManagerTest, DamagedRecordsOfAGameChangeNone) {
    struct Island : IContainerPlugin {
        std::map<std::string, std::string> GetGamePlayData(const std::vector<std::string>&) override { return {}; }
        SecureByteArray GetEncryptionKey() override { return Bytes{1}; }
    };
    ApplicationManager::Regist("island", {.containerPlugin = [] { return std::make_unique<Island>(); }});
    // A count of four bytes, here 2, then for either record a length of four bytes, here 1, and
    // its content.
    const Bytes records{0, 0, 0, 2, 0, 0, 0, 1, 7, 0, 0, 0, 1, 8}; // 7 and 8
    ApplicationManager::WriteSystemRecord("island", records);
    // The count promises two records but the data ends after the first. Its 9 must not replace the
    // 7, so the data has to be checked as a whole before anything is kept.
    EXPECT_THROW(ApplicationManager::WriteSystemRecord("island", {0, 0, 0, 2, 0, 0, 0, 1, 9}), Exception);
    EXPECT_EQ(ApplicationManager::ReadSystemRecord("island"), records);
}

TEST_F(ApplicationManagerTest, AllSetsAreTriedBeforeAFailureComesOut) {
    int runs = 0;
    bool isBroken = true;
    ResourceLoader loader;
    // The broken set comes first, so people can load only if the loader goes on after a failure.
    // One set of two is then done, which makes 50 percent.
    loader.Add(
        [&](const std::string&) {
            if (isBroken) throw Exception("broken");
        },
        "town");
    // Counts a run only if the loader hands over the name given at Add.
    loader.Add([&](const std::string& name) { runs += name == "people"; }, "people");
    EXPECT_THROW(loader.StartLoading(), Exception);
    EXPECT_EQ(loader.Progress(), 50);
    isBroken = false;
    // The second try runs town again but not people, so runs stays 1.
    loader.StartLoading();
    EXPECT_EQ(loader.Progress(), 100);
    EXPECT_EQ(runs, 1) << "what is loaded stays";
}

} // namespace
} // namespace lumistra::test
