/*
 * Runs the whole game against a test store and a test ledger, and keeps copies of what it leaves
 * behind. A run starts from a Remains, gets a game through BeginGame or ContinueGame, buys, and
 * confirms the windows that follow. Changed states of the player's files and the store's orders go
 * into numbered folders, which ReadCopies turns back into Remains for later runs. Alone gives each
 * run a forked process, so that the global state of one does not reach another.
 */
#include "tests/game/service/StoreRun.h"

#include "engine/ByteStore.h"
#include "engine/Files.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/map/GameForm.h"
#include "game/service/ZelunService.h"
#include "game/service/spare/BillingForm.h"
#include "game/service/store/BillingManager.h"
#include "services/ServiceSettings.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/UserData.h"

#include <fstream>
#include <iostream>
#include <sys/wait.h>
#include <unistd.h>

namespace lumistra::test {

namespace fs = std::filesystem;

namespace {

// The store does not know the second one.
constexpr service_settings::Product PRODUCTS[] = {
    {0, "11", "coin_100", "ｺｲﾝ100枚", "¥120", 0, "コインが100枚届きます"},
    {1, "11", "coin_300", "ｺｲﾝ300枚", "¥320", 0, "コインが300枚届きます"},
};

const std::string REPORT = "SubForm:165", NO_ROOM = "SubForm:1";

} // namespace

StoreRun::StoreRun(const Remains& before) : GameRun({.player = before.player}), store({"coin_100"}, before.orders) {
    store.sold = before.paid;
    service_settings::STORE_PRODUCTS = PRODUCTS;
    // The answers must be in place before WaitFor lets the program run, as it may already ask on
    // its way to the title.
    server.On("login.php", Lines(LOGIN));
    server.On("virtual_currency.php", Good("thanks"));
    WaitFor("TitleForm");
}

void StoreRun::BeginGame(int coins) {
    TestWorld::StartGame();
    UserData::GetInstance().camera.isTownField_ = false;
    UserData::GetInstance().purse.researchPoint_[Purse::RP_COIN] = coins;
    FormManager::GetInstance()->ChangeCurrentForm(Screens::GetInstance().frmGame_);
    WaitFor("GameForm");
    // Saved last, so that the save holds these coins and ContinueGame finds them.
    ZelunService::GetInstance().SaveAll();
}

void StoreRun::ContinueGame() {
    constexpr bool AUTO = true;
    AppData::GetInstance().save.LoadGame(0, AUTO);
    FormManager::GetInstance()->ChangeCurrentForm(Screens::GetInstance().frmGame_);
    WaitFor("GameForm");
}

void StoreRun::Buy(std::string_view product) {
    const Ref<BillingForm> shop =
        New<BillingForm>(BillingForm::TYPE_BILLING_ITEM, BillingManager::GetInstance()->GetItem(product));
    FormManager::GetInstance()->Push(shop);
    // Copies while it waits, so that an end in the middle of a purchase is among the copies.
    EXPECT_TRUE(host.Until([&] {
        Copy();
        return !shop->CheckUsable() || TopForm() == REPORT || TopForm() == NO_ROOM;
    }));
}

bool StoreRun::IsStored() {
    return host.Until([this] { return store.open.empty(); });
}

int StoreRun::TakeParcels(int expected) {
    constexpr int MOST = 3000, QUIET = 15;
    for (int i = 0, quiet = 0; i < MOST && quiet < QUIET; ++i) {
        Frames(1);
        if (TopForm() != "GameForm") host.Press(keys::Return);
        // Counts frames in a row; a window or another number of coins sets it back to 0. Without
        // the expected number the loop ends after 3000 frames.
        quiet = TopForm() == "GameForm" && Coins() == expected ? quiet + 1 : 0;
    }
    return Coins();
}

int StoreRun::Coins() {
    return UserData::GetInstance().purse.researchPoint_[Purse::RP_COIN];
}

void StoreRun::Frames(int count) {
    for (int i = 0; i < count; ++i) {
        // False on the first call and true on the second, so the host goes on by one step.
        host.Until([pause = 1]() mutable { return pause-- == 0; }); // in which workers get on
        Copy();
    }
}

// --- Copies

void StoreRun::KeepCopies(const fs::path& folder) {
    copies_ = folder;
    store.onChange = [this] { Copy(); };
    Copy();
}

void StoreRun::Copy() {
    if (copies_.empty()) return;
    engine::ByteStore::Main().Finish(); // no file changes meanwhile
    std::string state = std::to_string(store.open.size()) + "/" + std::to_string(store.sold);
    for (const std::string& file : engine::Files::List(engine::Files::DataFolder()))
        if (const OptBytes content = engine::Files::Read(engine::Files::DataFolder() + "/" + file))
            state += file + std::string(AsText(*content));
    if (state == lastCopy_) return;
    lastCopy_ = std::move(state);
    // Three digits keep the names in order when sorted as text; that holds for 900 copies, 100 to
    // 999.
    const fs::path copy = copies_ / std::to_string(100 + copyCount_++);
    fs::create_directories(copy);
    fs::copy(engine::Files::DataFolder(), copy / "player", fs::copy_options::recursive);
    std::ofstream books(copy / "orders");
    books << store.sold << "\n";
    for (const TestStore::Order& order : store.open) books << order.product << "\n" << order.receipt << "\n";
}

std::vector<Remains> ReadCopies(const fs::path& folder) {
    std::vector<std::string> names;
    for (const fs::directory_entry& copy : fs::directory_iterator(folder)) names.push_back(copy.path());
    std::ranges::sort(names);
    std::vector<Remains> copies;
    for (const std::string& name : names) {
        Remains& copy = copies.emplace_back(Remains{.player = name + "/player"});
        std::ifstream books(name + "/orders");
        std::string line;
        std::getline(books, line);
        copy.paid = std::stoi(line);
        for (std::string receipt; std::getline(books, line) && std::getline(books, receipt);)
            copy.orders.push_back({line, receipt});
    }
    return copies;
}

std::vector<int> Alone(const std::vector<std::function<int()>>& works) {
    constexpr int FAILED = 255;
    // Else each child would inherit the text still in the buffer and print it again.
    std::cout.flush();
    std::vector<pid_t> children;
    for (const std::function<int()>& work : works) {
        children.push_back(::fork());
        if (children.back() != 0) continue;
        const int answer = work();
        std::cout.flush();
        // _Exit ends the child here, without returning into the test that the parent runs. A
        // failed check is known only in the child, so it travels as 255.
        std::_Exit(testing::Test::HasFailure() ? FAILED : answer);
    }
    std::vector<int> answers;
    for (const pid_t child : children) {
        int status = 0;
        // waitpid with -1 would wait for any child, so a failed fork is sorted out first.
        const bool isAnswered = child > 0 && ::waitpid(child, &status, 0) == child && WIFEXITED(status);
        // An exit status keeps eight bits: 210 passes, but 300 would arrive as 44.
        answers.push_back(isAnswered && WEXITSTATUS(status) != FAILED ? WEXITSTATUS(status) : -1);
    }
    return answers;
}

} // namespace lumistra::test
