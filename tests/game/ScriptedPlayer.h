#pragma once
// Plays the whole game without a screen, month after month, and much faster than a person: the views run twenty steps a frame,
// and windows are decided at once. What is done on purpose depends on the style.
//
//     test::ScriptedPlayer player;
//     player.OpenFirstShop();
//     for (int month = 0; month < 12; ++month) std::cout << player.PlayMonth().ToString();

#include "core/Ref.h"
#include "game/frame/FormManager.h"
#include "game/start/Main.h"
#include "tests/support/TestHost.h"
#include "world/AppData.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <cstdint>
#include <map>
#include <memory>
#include <random>
#include <string>
#include <vector>

namespace lumistra::test {

class ScriptedPlayer {
public:
    struct Month {
        int number = 0;                     // since the start
        std::int64_t money = 0, lowest = 0; // at its end, and in between
        int visitors = 0, sales = 0, costs = 0;
        int fame = 0, staff = 0, shops = 0, shelves = 0;
        int guests = 0, goods = 0; // kinds that are known
        int level = 0, size = 0;   // of the staff on average, of all shops together
        int windows = 0;           // that opened by themselves, and what came of them
        int failures = 0;          // that were swallowed

        static std::string Head();
        std::string ToString() const;
    };

    explicit ScriptedPlayer(int seed = 1, int town = 0);
    virtual ~ScriptedPlayer();

    void OpenFirstShop() { OpenShopHere(app.save.newGame_.newGameStoreFormData_); }
    bool OpenShop(Ptr<StoreFormData> form = nullptr); // on the first free plot; false when it cannot be
    bool OpenShop(Ptr<StoreFormData> form, const MapchipTown& site);
    // The site for the largest shop that may cost so much, where most people live, or none.
    static Ptr<const MapchipTown> FindSite(std::int64_t money);
    static bool HasShopOf(const StoreFormData& form);
    static bool IsOpen(const Map& map); // a shop may be lost in each frame, so whoever goes on with it then holds it and asks
    enum class Style { Lazy, Careful, Greedy };
    void Play(Style style); // decides what is done this month
    // What a busy player does at the beginning of a month, under people's feet.
    void Manage();
    virtual void Frame(); // lets time pass, or answers a window
    Month PlayMonth();    // until the next one begins
    // Runs until the condition holds, at most for so many frames; false when it does not.
    bool Until(auto condition, int frames = 5000) {
        while (frames-- > 0) {
            if (condition()) return true;
            Frame();
        }
        return false;
    }

    AppData& app;
    UserData& udat;
    std::map<int, int> windows;  // how often each has opened
    static int CountLostTalks(); // that went before anybody saw them
    static bool IsAtRest();      // a view is on top and lives

    // Another game, in another town, that takes over what the last year of this one has left.
    void BeginNextGame(int town);
    void ComeBack(); // from the title into the game that it offers

    int Random(int n) { return static_cast<int>(own_() % static_cast<unsigned>(n)); }

protected:
    virtual void StepProgram(); // by one picture: some steps of a view, or one of a window
    virtual bool Answer(SubForm& window);
    void Visit(int entry); // of the menu
    void Visit(const Ref<SubForm>& window);
    bool GoToTown();
    static void LookAt(const Tile& address);
    bool GoToShop(const Map& map);
    void ForgetTitle(int seed);
    void PlaceInHand(Map& map);
    void Press(int key);

private:
    bool Pick(SubForm& window, int count);
    bool CanAdvertise() const;
    void FillBasket();
    std::int64_t Allowance() const; // for boosts
    bool CanGet(const ItemData& item) const;
    bool HasHeartsFor(const ItemData& item) const; // in a research
    Ptr<const GoodsCombiData> GuessRecipe();
    Ptr<const GoodsData> ChooseSubject();
    Ptr<const GoodsData> BestOfAnyShop();
    int ResearchRow(const SubForm& window) const;
    int ContestRow(const SubForm& window) const;
    int PetitionRow();
    void LoadCarts(SubForm& window);
    int FittestManager() const;
    void ChooseBoosts(SubForm& window);
    void GoShopping(Style style);
    // What the player may choose for such an object, in the order of the list, and the dearest of it that is in stock.
    static std::vector<GoodsData*> GoodsFor(const StoreFormData& form, const ShelfData& type);
    static GoodsData* BestInStock(const std::vector<GoodsData*>& goods);
    void ShowBestGoods(Map& map);
    void PlanMenu();
    void FillLarders(Map& map);
    static void SetAdmission(const Map& map);
    void LeaveForTitle();
    void BeginGame(int town);
    void WaitFor(const std::string& form);
    void Choose(SubForm& window, int row); // once
    void LetGo();                          // of all keys
    void LookAtTop();
    std::string Busiest() const; // what goes on when a month does not end

    bool OpenShopHere(Ptr<StoreFormData> form); // where the cursor stands
    void InviteAttraction(std::int64_t money);
    bool HandOver(const Ref<Map>& map);
    void MakeRoom(std::int64_t money);
    void DelegateShop();
    void Build(Map& map, const ShelfData& type, int contents = 0); // with this row of the list of goods or materials
    void BuildRack(Map& map);
    void OpenLock(std::int64_t money);
    void Move(Map& map);
    void Remove(Map& map);
    void Hire();
    void Dismiss();
    void Research();
    void GoOnTrip();

    std::minstd_rand own_; // the game's own chances stay as they are

    class Audience : public FormManager {
    public:
        static const Audience& Get();
        int lostTalks_ = 0;
        int shown_ = 0; // windows with something to read or to decide
        bool DoMethod(const Ref<FormBase>& form, CallMethodType method, Ptr<Graphics> g) override;
    };
    class Undrawn : public Main {
    public:
        Undrawn() : Main(std::make_unique<Audience>()) {}
        bool isQuick_ = false;
        void OnDraw() override;
    };

    TestHost host_;
    Undrawn program_;
    Ptr<StoreFormData> form_;          // of the next shop
    Ptr<const GoodsCombiData> recipe_; // to be tried next
    Ptr<const GoodsData> subject_;     // of the next research; none: the best goods
    std::map<int, int> opened_;        // this month, or on the way through the menu
    bool isInMenu_ = false, wantsStaff_ = false, isBold_ = false, isBuilding_ = false;
    int contents_ = 0; // of what is being built
    int thrift_ = 1;   // so many times the price of a further cart, or of an invitation, is in hand before it is paid
    std::string top_;  // form of the last frame
    int steps_ = 0, breath_ = 0, framesOnTop_ = 0;
};

} // namespace lumistra::test
