// Every window opens in a shop that lives, takes whatever a player presses, and fails at nothing. To look at some of them:
//
//     PICTURES=/tmp WINDOWS="14 16" build/check/tests/test_game --gtest_filter='*EveryWindow*/en'
//
// With MOMENTS="10 40 90", too, each is drawn as it looks after so many frames. SIZE="960 540" is another size of the screen.
// FRAMES=300 presses keys for longer.

#include "base/JRandom.h"
#include "game/map/GameView.h"
#include "input/surface/TouchComponent.h"
#include "input/surface/TouchOption.h"
#include "tests/game/WindowTest.h"
#include "tests/support/NetworkUse.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <sstream>
#include <utility>
#include <vector>

namespace lumistra::test {
namespace {

// An unset variable gives an empty list, and so does one without numbers. Reading ends at the
// first word that is no number: "14 x 16" gives 14 alone.
std::vector<int> NumbersIn(const char* variable) {
    std::vector<int> numbers;
    if (const char* text = std::getenv(variable)) {
        std::istringstream words(text);
        for (int number; words >> number;) numbers.push_back(number);
    }
    return numbers;
}

// The windows named in WINDOWS, or, if it names none, the numbers of both lists of screens.
std::vector<int> GetTypes() {
    if (const std::vector<int> chosen = NumbersIn("WINDOWS"); !chosen.empty()) return chosen;
    std::vector<int> all;
// Each entry of the two lists becomes one push_back of its number, and its other arguments are
// dropped. The macro must stand before the lists are included, and goes away after them so that it
// cannot reach other code.
#define SCREEN(number, name, ...) all.push_back(number);
#include "game/frame/FurtherScreens.def"
#include "game/frame/Screens.def"
#undef SCREEN
    return all;
}

struct Player {
    const char* language;
    int width, height;

    // Pictures are for people.
    TestHost::Options Screen() const {
        // Anything but exactly two numbers is passed over, and then the player's own size holds. A
        // size given here is not doubled for pictures.
        if (const std::vector<int> size = NumbersIn("SIZE"); size.size() == 2)
            return {.width = size[0], .height = size[1], .language = language};
        // With PICTURES set, 240 by 480 becomes 480 by 960.
        const int zoom = std::getenv("PICTURES") ? 2 : 1;
        return {.width = zoom * width, .height = zoom * height, .language = language};
    }
};

class EveryWindowTest : public WindowTest, public testing::WithParamInterface<Player> {
protected:
    // The size and the language go to the base class, because the host must have them before
    // anything of the game is set up.
    EveryWindowTest() : WindowTest(GetParam().Screen()) {
        constexpr int NAMES = 100;
        for (int i = 0; i < NAMES; ++i) host.AnswerText({}); // for windows that ask for one
        FillTheCounters();
    }

    // Sets up a shop that its manager runs alone, for the windows that list such shops. It is
    // called before each window but returns at once while such a shop exists. It needs at least
    // one member of staff, whose data the manager is made from.
    static void LeaveAShopToItsManager() {
        constexpr int INCOME = 12'345;
        UserData& player = UserData::GetInstance();
        if (!player.staff.storeLeaveList_.empty()) return;
        const Ref<GuestData> manager =
            GuestData::CreateClerkData(*player.staff.clerkDataList_.ElementAt(0), GuestData::BY_CHANCE, GuestData::AT_LEVEL_1);
        player.staff.clerkDataList_.AddElement(manager);
        // The first vacant plot will do. The manager has already joined the staff, so the shop can
        // be registered under somebody who is employed.
        for (MapchipTown& tile : AppData::GetInstance().world.mapchipTown_) {
            if (!tile.store_ || tile.store_->type_ != Store::TYPE_VACANT) continue;
            Map& shop = TestWorld::OpenNextShop(tile);
            player.staff.Regist_storeLeave(shop, manager);
            player.battle.StoreWithdrawal(shop.store_.Lock());
            break;
        }
        // There has to be an entry by now, so a town without a vacant plot ends the test here.
        player.staff.storeLeaveList_.at(0).yearIncome = INCOME;
    }
    // Leaves at least one of every item to be sold and switches its group on, so that windows
    // which sell have wares. Larger numbers stay as they are.
    static void FillTheCounters() {
        for (ItemData& item : AppData::GetInstance().tables.itemData_) {
            item.restNum_ = std::max(item.restNum_, 1);
            UserData::GetInstance().company.OnFlgSellStartGroup(item.sellGroup_);
        }
    }

    // A stock of items, so that windows about them have something to show.
    static void FillTheStock() {
        // Play may use items up, so this is topped up before each window, not just once.
        constexpr int SOME = 3;
        for (ItemData& item : AppData::GetInstance().tables.itemData_) item.haveNum_ = std::max(item.haveNum_, SOME);
    }

    // Moments count from the opening of the window and must be in rising order, since only the
    // frames still lacking are run: "10 40 90" runs 10, 30 and 50.
    void ShowMoments(int type) {
        int passed = 0;
        for (const int moment : NumbersIn("MOMENTS")) {
            host.Frames(moment - std::exchange(passed, moment));
            ShowPicture(std::to_string(type) + "-" + GetParam().language + "-" + std::to_string(moment));
        }
    }

    // Nothing else takes the touch in the middle of an arrow.
    static void ExpectArrowsWithinReach() {
        constexpr std::array ARROWS = {GameView::ID_DLGPAGE, GameView::ID_ARROW, GameView::ID_ARROW_CLICK, GameView::ID_ARROW_UD};
        const GameView& view = *GameView::GetInstance();
        for (int i = 0; i < view.GetComponentLength(); ++i) {
            const Ptr<TouchComponent> arrow = view.GetComponent(i);
            if (std::ranges::find(ARROWS, arrow->id) == ARROWS.end()) continue;
            const int x = arrow->x + arrow->width / 2, y = arrow->y + arrow->height / 2;
            Ptr<TouchComponent> touched;
            for (int k = 0; k < view.GetComponentLength(); ++k) {
                const Ptr<TouchComponent> area = view.GetComponent(k);
                // Areas that let touches through cannot take one from the arrow.
                if (!area->Contains(x, y) || area->Check(TouchOption::FLAG_THROUGH)) continue;
                // Of areas with the same priority the later one wins. An area after the arrow in
                // the list, with equal priority and over its middle, therefore fails the test.
                if (!touched || area->GetPriority() >= touched->GetPriority()) touched = area;
            }
            EXPECT_TRUE(touched == arrow) << "arrow at " << x << ", " << y;
        }
    }

    // Each press or tap counts as two frames, so 100 frames make at most 50 of them. It ends early
    // once the window has been closed by what was pressed.
    void PlayAtRandom(int frames) {
        constexpr std::array KEYS = {keys::Up, keys::Down, keys::Left, keys::Right, keys::Return, keys::Escape};
        GameView& view = *GameView::GetInstance();
        for (int i = 0; i < frames && IsOpen(); i += 2) {
            // Eight outcomes: 0 to 5 are keys, 6 and 7 a tap somewhere in the view.
            const int choice = random_.NextInt(KEYS.size() + 2);
            if (choice < static_cast<int>(KEYS.size())) {
                host.Press(KEYS[choice]);
            } else {
                const int x = random_.NextInt(view.GetGameWidth()), y = random_.NextInt(view.GetGameHeight());
                TapView(x, y);
            }
        }
    }

private:
    // The fixed seed makes a run repeatable. The numbers run on from window to window, though, so
    // a window chosen alone by WINDOWS gets other presses than it gets in the full list.
    JRandom random_{1};
};

// All windows share one game, so a later window meets whatever play in the earlier ones has left
// behind.
TEST_P(EveryWindowTest, TakesWhateverIsPressed) {
    constexpr int FRAMES = 100;
    const std::vector<int> frames = NumbersIn("FRAMES");
    for (const int type : GetTypes()) {
        SCOPED_TRACE("window " + std::to_string(type));
        LeaveAShopToItsManager();
        FillTheStock();
        Open(type);
        ShowPicture(std::to_string(type) + "-" + GetParam().language);
        ShowMoments(type);
        // The arrows are looked at before play, which may close the window or turn to another.
        ExpectArrowsWithinReach();
        PlayAtRandom(frames.empty() ? FRAMES : frames.front());
        CloseAll();
        // A failure is noted and the next window still gets its turn, but once the program has
        // ended there is nothing left to open.
        EXPECT_EQ(host.TakeFailures(), 0);
        ASSERT_TRUE(host.Frames()) << "the program has ended";
    }
    EXPECT_EQ(CountNetworkUses(), 0) << "there are no services";
}

// The first two letters of the language name each run, "ja" or "en", and can be used in a test
// filter.
INSTANTIATE_TEST_SUITE_P(Players, EveryWindowTest, testing::Values(Player{"ja-JP", 240, 480}, Player{"en-US", 640, 360}),
                         [](const auto& info) { return std::string(info.param.language, 2); });

} // namespace
} // namespace lumistra::test
