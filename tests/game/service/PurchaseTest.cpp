// Who pays gets their coins, and gets them once, wherever the program ends and whatever the ledger answers.

#include "app/Dialog.h"
#include "app/IApplication.h"
#include "base/JThread.h"
#include "game/frame/FormManager.h"
#include "game/frame/SubForm.h"
#include "game/service/ZelunService.h"
#include "game/service/spare/BillingForm.h"
#include "game/service/store/BillingManager.h"
#include "tests/game/FailingForm.h"
#include "tests/game/service/StoreRun.h"
#include "tests/support/FullDisk.h"
#include "world/UserData.h"

namespace lumistra::test {
namespace {

// Each test plays in a process of its own and leaves copies of its state in folder_; CoinsLater
// starts new processes from these copies and compares what the player then has.
class PurchaseTest : public testing::Test {
protected:
    PurchaseTest() {
        // mkdtemp writes the unique name over the X's in place, so it needs a text of its own that
        // can be changed.
        std::string name = (std::filesystem::temp_directory_path() / "lumistra-store-XXXXXX").string();
        folder_ = ::mkdtemp(name.data());
    }
    ~PurchaseTest() override { std::filesystem::remove_all(folder_); }

    // A game with ten coins, which may end at any moment.
    int Play(const std::function<int(StoreRun& run)>& play) const {
        // StoreRun lives in the child process only. Copying begins after BeginGame has saved, so
        // even the first copy holds a game with ten coins. The result travels as an exit status,
        // which limits it to 254.
        const auto begin = [&] {
            StoreRun run;
            run.BeginGame(10);
            run.KeepCopies(folder_);
            return play(run);
        };
        return Alone({begin}).front();
    }
    std::vector<Remains> Copies() const { return ReadCopies(folder_); }

    // The coins after the next start from each copy.
    static std::vector<int> CoinsLater(const std::vector<Remains>& copies, const std::vector<int>& expected) {
        // A copy is captured by reference and outlives the processes, because Alone waits for
        // them. Both lists need the same length, since expected is read at the same index.
        std::vector<std::function<int()>> starts;
        for (std::size_t i = 0; i < copies.size(); ++i)
            starts.emplace_back([&copy = copies[i], expected = expected[i]] {
                StoreRun run(copy);
                // Orders may still be open here, and their parcels must wait until ContinueGame
                // has loaded a save.
                run.Frames(10);
                EXPECT_EQ(StoreRun::TopForm(), "TitleForm") << "nothing comes to no game";
                run.ContinueGame();
                const int coins = run.TakeParcels(expected);
                EXPECT_TRUE(run.store.open.empty());
                return coins;
            });
        return Alone(starts);
    }
    // ReadCopies sorts by name, so back() is the latest state that was copied.
    int CoinsLater(int expected) const { return CoinsLater({Copies().back()}, {expected}).front(); }

    // In the shop, a code of the support for these gifts.
    static void EnterCode(StoreRun& run, const std::string& gifts) {
        run.server.On("gift.php", Good(gifts));
        run.store.products.emplace_back("coin_300"); // else the shop closes at once
        run.host.AnswerText("code");
        const Ref<BillingForm> shop = New<BillingForm>(BillingForm::TYPE_EX_SHOP);
        FormManager::GetInstance()->Push(shop);
        run.Frames(20);
        shop->CallPassWord();
    }

    static constexpr rlim_t ROOM_FOR_A_RECEIPT = 32 << 10; // not for the games, too
    std::filesystem::path folder_;
};

TEST_F(PurchaseTest, ComesOnceWhereverTheProgramEnds) {
    const int coins = Play([](StoreRun& run) {
        run.Buy();
        EXPECT_EQ(run.TakeParcels(110), 110);
        // Copying stops here, so the copies cover the first purchase alone; the second shows that
        // the same run can sell again: 10 + 100 + 100 = 210.
        run.KeepCopies({});
        run.Buy();
        return run.TakeParcels(210);
    });
    EXPECT_EQ(coins, 210);
    const std::vector<Remains> copies = Copies();
    EXPECT_GT(copies.size(), 6u);
    std::vector<int> paid;
    // A copy with paid 0 must lead to 10 coins and one with paid 1 to 110, whether or not the
    // parcel had already been opened when the copy was made.
    for (const Remains& copy : copies) paid.push_back(10 + 100 * copy.paid);
    EXPECT_EQ(CoinsLater(copies, paid), paid);
}

TEST_F(PurchaseTest, TheLedgerHearsOfCoinsInAPack) {
    const int unsettled = Play([](StoreRun& run) {
        constexpr service_settings::Product PACK[] = {{0, "11", "pack_coin_100", "Pack", "", 0, ""}};
        run.store.products = {"pack_coin_100"};
        run.Frames(10); // in which the first look into the store ends
        BillingManager::GetInstance()->Init(PACK, "coin");
        run.Frames(10);
        run.Buy("pack_coin_100");
        EXPECT_TRUE(run.IsStored());
        return static_cast<int>(BillingManager::GetInstance()->GetIncompletePayments().size());
    });
    EXPECT_EQ(unsettled, 0);
}

TEST_F(PurchaseTest, WaitsForAFullDisk) {
    const int coins = Play([this](StoreRun& run) {
        // Copies are files too, so none are made while the disk is full.
        run.KeepCopies({});
        {
            const FullDisk disk(ROOM_FOR_A_RECEIPT);
            run.host.Answer(0); // the player is told
            run.Buy();
            // The store gives up its order although the coins cannot be delivered yet, so from
            // here on the stored receipt alone stands for them.
            EXPECT_TRUE(run.IsStored());
            run.Frames(20);
            EXPECT_EQ(StoreRun::TopForm(), "GameForm") << "no report";
        }
        // With room again, this makes the copy from which the next start has to bring the coins.
        run.KeepCopies(folder_);
        run.host.TakeFailures();
        return StoreRun::Coins();
    });
    EXPECT_EQ(coins, 10);
    EXPECT_EQ(CoinsLater(110), 110);
}

TEST_F(PurchaseTest, ALookIntoTheShopGoesOnWithAFailedDelivery) {
    const int coins = Play([](StoreRun& run) {
        run.KeepCopies({});
        {
            const FullDisk disk(ROOM_FOR_A_RECEIPT);
            run.host.Answer(0);
            run.Buy();
            EXPECT_TRUE(run.IsStored());
            BillingManager::GetInstance()->SetDue();
            run.Frames(20);
        }
        run.host.TakeFailures();
        run.store.products.emplace_back("coin_300"); // else the shop closes at once
        FormManager::GetInstance()->Push(New<BillingForm>(BillingForm::TYPE_EX_SHOP));
        run.Frames(40);
        // Escape has to close the shop first, because TakeParcels presses Return on whatever form
        // lies over the game.
        run.host.Press(keys::Escape);
        return run.TakeParcels(110);
    });
    EXPECT_EQ(coins, 110);
}

TEST_F(PurchaseTest, WaitsForRoomInThePurse) {
    const int later = Play([](StoreRun& run) {
        int& coins = UserData::GetInstance().purse.researchPoint_[Purse::RP_COIN];
        // Room for 50 more, while the parcel holds 100.
        coins = Purse::RESEARCHPOINT_MAX - 50;
        run.Buy();
        run.WaitFor("SubForm:1"); // which says so
        // The count must stay as it was: a parcel is not given in part.
        EXPECT_EQ(run.TakeParcels(coins), Purse::RESEARCHPOINT_MAX - 50);
        run.Buy();
        run.Frames(20);
        // Now both parcels fit: 20 + 100 + 100 = 220.
        coins = 20;
        run.TakeParcels(220);
        for (const PurchaseRecord& record : BillingManager::GetInstance()->GetPurchaseLog())
            EXPECT_EQ(record.GetState(), PurchaseRecord::PROVISION) << record.GetOrderId();
        return StoreRun::Coins();
    });
    EXPECT_EQ(later, 220);
    // The next start gets 220 as well, so the parcels were saved as delivered and do not come
    // twice.
    EXPECT_EQ(CoinsLater(220), 220);
}

// Nothing is stored between two steps of a window.
TEST_F(PurchaseTest, WaitsUntilAllWindowsAreClosed) {
    const int coins = Play([](StoreRun& run) {
        FormManager::GetInstance()->Push(SubForm::Make(SubForm::TYPE_MAIN_MENU));
        run.store.Sell("coin_100"); // as an order from before comes
        EXPECT_TRUE(run.IsStored());
        run.Frames(60);
        EXPECT_EQ(StoreRun::TopForm(), "SubForm:2");
        run.host.Press(keys::Escape);
        return run.TakeParcels(110);
    });
    EXPECT_EQ(coins, 110);
}

// What a failed frame has left of the game takes nothing, and replaces no save.
TEST_F(PurchaseTest, NeverComesToTheSupportScreen) {
    const int coins = Play([](StoreRun& run) {
        service_settings::PORTAL_HOST = "https://example.org";
        run.host.Answer(ui::Dialog::BUTTON_YES); // to a report
        FormManager::GetInstance()->Push(New<FailingForm>());
        run.WaitFor("SpForm");
        run.host.TakeFailures();
        run.store.Sell("coin_100");
        // The receipt is stored even on this screen, and the copies made during the frames below
        // let the next start pay it out.
        EXPECT_TRUE(run.IsStored());
        run.Frames(60);
        EXPECT_EQ(StoreRun::TopForm(), "SpForm");
        return StoreRun::Coins();
    });
    EXPECT_EQ(coins, 10);
    EXPECT_EQ(CoinsLater(110), 110);
}

TEST_F(PurchaseTest, GoesOnWithASilentLedger) {
    const int coins = Play([](StoreRun& run) {
        run.server.OnceThen("virtual_currency.php", Good("thanks"), LocalServer::Page(503, ""));
        run.Buy();
        // Kept to show further down that the second try sends the very same line.
        const std::string line = run.server.Last("virtual_currency.php").body;
        EXPECT_EQ(line.find("2,T-1,coin_100," + IApplication::GetPackageName() + ",100,1,17"), 0u) << line;
        EXPECT_TRUE(line.ends_with(",t-1,1")) << line;
        run.server.On("virtual_currency.php", Good("thanks"));
        run.server.Scripts();
        JThread(&ZelunBase::ExecuteAsyncConnects).Start(); // here it could wait for ever for one that is on its way
        EXPECT_TRUE(run.host.Until([&] { return ZelunBase::GetInstance()->GetAsyncConnectNum() == 0; }));
        EXPECT_EQ(run.server.Last("virtual_currency.php").body, line);
        return run.TakeParcels(110);
    });
    EXPECT_EQ(coins, 110);
}

TEST_F(PurchaseTest, ComesLaterWhenTheLedgerRefuses) {
    const int coins = Play([](StoreRun& run) {
        run.server.OnceThen("virtual_currency.php", Good("thanks"), Refusal(1, "Process pending purchases"));
        run.host.Answer(0);
        run.Buy();
        EXPECT_EQ(run.host.Dialogs().size(), 1u);
        // Waits for 15 quiet frames at ten coins, so a parcel that came a little late would be
        // noticed.
        return run.TakeParcels(10);
    });
    EXPECT_EQ(coins, 10);
    EXPECT_EQ(CoinsLater(110), 110);
}

TEST_F(PurchaseTest, GiftsAreReadLineByLine) {
    const int coins = Play([](StoreRun& run) {
        // Four lines: a gift, an empty one that is passed over, a talk by character 3, and one
        // without a number in front, which counts as a failure.
        EnterCode(run, "coin_50\n\n3\tHello\nx\ty");
        run.host.Until([] { return StoreRun::TopForm().starts_with("SubForm"); });
        EXPECT_EQ(StoreRun::TopForm(), "SubForm:165");
        FormManager& forms = *FormManager::GetInstance();
        // The report lies on top and the talk directly below it, hence the second form from the
        // end.
        const Ref<SubForm> below = As<SubForm>(forms.GetForm(forms.GetFormsNum() - 2));
        EXPECT_TRUE(below && below->type_ == SubForm::TYPE_TALK && below->humanCharaIndex_ == 3);
        run.Frames(5);
        run.host.TakeFailures(); // the line that nobody can read
        return StoreRun::Coins();
    });
    // The gift has not been confirmed yet, so its coins come with the next start: 10 + 50 = 60.
    EXPECT_EQ(coins, 10);
    EXPECT_EQ(CoinsLater(60), 60);
}

TEST_F(PurchaseTest, GiftsOutlastAFullDisk) {
    const int coins = Play([](StoreRun& run) {
        {
            const FullDisk disk(ROOM_FOR_A_RECEIPT);
            EnterCode(run, "coin_50");
            // The gift is held in the list while the disk is full and the shop still open; it
            // arrives after Escape.
            EXPECT_TRUE(run.host.Until([] { return !BillingManager::GetInstance()->GetApplyTaskList(true).empty(); }));
            EXPECT_EQ(StoreRun::TopForm(), "BillingForm");
        }
        run.host.TakeFailures();
        run.host.Press(keys::Escape);
        return run.TakeParcels(60);
    });
    EXPECT_EQ(coins, 60);
}

} // namespace
} // namespace lumistra::test
