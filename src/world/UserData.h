#pragma once
// The player's company, with one owner for each subject, and the step that moves the world on.

#include "core/Ref.h"
#include "world/Camera.h"
#include "world/FramePace.h"
#include "world/Music.h"
#include "world/company/Company.h"
#include "world/company/Exploration.h"
#include "world/company/Purse.h"
#include "world/company/Reputation.h"
#include "world/company/Research.h"
#include "world/company/RivalBattle.h"
#include "world/company/Roulette.h"
#include "world/company/Staff.h"
#include "world/person/Arrivals.h"
#include "world/shop/Routes.h"
#include "world/time/MonthReport.h"
#include "world/town/Mayor.h"
#include "world/town/TownGrowth.h"
#include "world/town/Train.h"

#include <array>
#include <optional>

namespace lumistra {

// What a new game starts afresh.
struct PlayerState {
    Purse purse;
    Company company;
    Staff staff;
    Arrivals arrivals;
    Reputation reputation;
    Roulette roulette;
    MonthReport report;
    RivalBattle battle;
    Research research;
    Exploration exploration;
    TownGrowth town;
    Mayor mayor;
    Train train;
    Camera camera;

    void Clear() { *this = PlayerState(); }
};

class UserData final : public PlayerState {
public:
    static constexpr int DATA_NONE = -1, DATA_NOT_SELECT = -99, DATA_START = 999, DATA_MAPTOWN = 99; // unused
    static constexpr int PLANNER_BEAT = 15; // steps between two looks of a shop's planners

    Routes routes;
    Music music;
    FramePace pace;

    static UserData& GetInstance();
    UserData(const UserData&) = delete;
    UserData& operator=(const UserData&) = delete;

    void Setting(); // ties the tables together, each time that they have been read (tables/TableLinks.cpp)
    void NewGame();
    void SetInitMapObjCommon(Map& map); // what stands in a new shop is the player's
    void Update_storeNo();

    // --- One step of the whole world
    int frame_ = 0;
    std::array<int, 3> item_num_{}; // kinds of items in hand, by type
    int goodsNum_ = 0;              // goods known for the player's shop forms
    void Update();

    // --- Saved in two blocks, the second one with what came later: the change of map and the books of hearts and coins.
    // DeserializeFinal finds the people and plots again when everything is there.
    void Serialize(OutputStream& stream) const;
    void Serialize_add2(OutputStream& stream) const;
    void Deserialize(InputStream& stream);
    void Deserialize_add2(InputStream& stream);
    void DeserializeFinal();

    // --- What a finished game leaves to the next
    void SetContinueGameData();
    void ReflectContinueGameData(int slot);
    struct CarriedOver {
        int managers = 0, shelves = 0, goods = 0, coins = 0; // the hero does not count; kinds that were found
        Ref<GuestData> hero;
    };
    static std::optional<CarriedOver> GetContinueGameData(int slot); // none: no game has left anything there
    void ReflectContinueGameData_heroClerkData(const Ref<GuestData>& clerkData, int slot);

    // --- Asking for a review
    static bool Is_review();            // the player went to the review page
    static bool Is_review_getPrezent(); // and was thanked for it
    void Proc_review_chAndAct();        // asks once, when no further shop can be opened

private:
    UserData() = default;

    void CountEverything();
};

} // namespace lumistra
