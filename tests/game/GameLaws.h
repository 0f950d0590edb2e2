#pragma once
// What holds in every game, whatever its player does. Watch looks at what comes and goes, after each frame; Ask tells what is
// wrong, after each hour.
//
//     test::GameLaws laws;
//     player.Frame(), laws.Watch();
//     for (const std::string& fault : laws.Ask()) std::cout << fault << "\n";

#include "core/Ref.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

namespace lumistra::test {

class GameLaws {
public:
    void Watch();
    std::vector<std::string> Ask();
    void Forget(); // another game has begun, or an earlier moment has come back

private:
    // One person's visit or working day.
    struct Stay {
        Weak<Human> person;
        std::string name;
        std::int64_t paid = 0, paidOnTheSpot = 0, owes = 0;
        std::int64_t besideBill = 0; // objects ask their own price, the bill tells that of their goods
        std::size_t bought = 0, company = 0;
        std::int64_t fee = 0; // of the object that somebody without a bill uses
        bool hasPaid = false;
        std::vector<int> affair;
        int hours = 0;                // for which it has been at the same
        int line = -1, idleHours = 0; // for which it has stood in this line although something was free
    };

    void WatchPeople();
    void WatchBooks();
    void WatchStocks();
    void WatchTreasures();
    void WatchAttractions();
    void WatchPetitions();
    void AskStaff();
    void AskLinks();
    void AskPrices();
    void AskTrain();
    void AskEnds();
    void Expect(bool isSound, const std::string& text);

    std::vector<std::string> faults_;
    std::map<std::uint64_t, Stay> stays_; // by the person's serial number
    std::int64_t paidByThoseWhoLeft_ = 0, feesWithoutBill_ = 0;
    std::int64_t priceChanges_ = 0; // of objects that have just sold something, perhaps before theirs
    std::map<std::uint64_t, int> prices_;
    std::pair<const void*, int> month_; // of which the books tell, and of which game
    std::vector<std::uint64_t> shops_;  // that are there
    bool hasOtherShops_ = false;        // than in the last frame
    std::vector<std::int64_t> gaps_;    // between what is there and what the books say
    std::vector<int> stocks_;
    std::map<std::uint64_t, bool> treasures_; // on the floor; true: somebody holds it up
    std::ptrdiff_t found_ = 0;                // treasures of this month
    std::vector<Tile> attractions_;
    std::set<int> petitions_; // that are being carried out
    std::ptrdiff_t works_ = 0;
    int petitionsInVain_ = 0; // in a row
    bool wasAtRest_ = false;
    int failures_ = 0, hoursOfLostChase_ = 0;
};

} // namespace lumistra::test
