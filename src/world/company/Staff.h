#pragma once
// The player's staff: who is employed and where everyone belongs, shops that a manager runs alone, and managers of beaten rivals
// who ask for work.

#include "base/FastVector.h"
#include "core/Ref.h"
#include "world/tables/Names.h"

#include <string>
#include <vector>

namespace lumistra {

class Staff {
public:
    enum { BELONG_MAYOR = -1, BELONG_WAITINGROOM = -2, BELONG_LEAVESTORE = -3 }; // other than the number of a shop

    FastVector<Ref<GuestData>> clerkDataList_;       // in the order of employment
    int clerk_parJobNum_ = 0, clerk_managerNum_ = 0; // for the conditions of scripts

    // --- Employment. With setMapDatas the first free place of a shop is taken, without one the break room.
    void EmployClerk(const Ref<GuestData>& clerkData, bool setMapDatas = true, int appearWait = 0);
    Ref<GuestData> GetClerkData(int clerkUid) const;
    Ref<GuestData> GetHeroClerkData() const;
    int GetBelongId(const GuestData& clerkData) const;
    static std::string NameOfPlace(const GuestData& clerk); // the shop by its number, or the break room
    static void Announce(const GuestData& clerk);           // a notice tells where somebody new works
    void Update_clerkShopWorkRegist();                      // notes for everyone the shop that pays the wage
    void SetInitClerk(const Ref<Map>& map);                 // the first staff of a new game
    // A window tells it when contentment raises somebody's abilities further than ever before.
    void ChSatisfyBonusWindow(const Ref<GuestData>& guestData, int satisfy_pri, int satisfy_after);
    void CountStaff();

    // --- Delegated shops (DelegatedShops.cpp)
    struct StoreLeave { // saved in this order
        int storeForm = 0, storeNo = 0, manager = 0, x = 0, y = 0;
        int incomeAtFirst = 0, income = 0; // a month's profit when it was handed over, and now
        int visitors = 0;                  // 0 to 1000
        int trend = 0;                     // of the visitors, -150 to 150
        int months = 0, yearIncome = 0;
    };
    std::vector<StoreLeave> storeLeaveList_;

    void Regist_storeLeave(Map& map, const Ref<GuestData>& clerkData); // the shop's map is the caller's to close
    void Update_storeLeave();                                          // each month
    static int GetStoreLeaveIncome(const StoreLeave& store);
    static std::string GetStoreLeaveComment(int mode, const StoreLeave& store); // 0 trend, 1 visitors
    bool IsExistLeaveStore(int clerkDataUid) const;
    int leaveStoreSale_ = 0; // the income that was last collected, until the year's points are counted
    void SaveLeaveStoreSale(int value) { leaveStoreSale_ = value; } // unused, as the next one
    int BackLeaveStoreSale() const { return leaveStoreSale_; }

    // --- Managers of rivals
    // The one who will ask for work, and the looks of the one who was beaten last.
    struct RivalManager { // saved in this order
        int face = 0, isPending = 0, rivalFace = 0, rivalBody = 0, rivalGender = 0;
    };
    RivalManager rivalManager_;

    void RegistRivalManagerAppear2(const GuestData& clerkData); // there was no room: will come again
    void ChRivalManagerAppear2();                               // each month: comes if there is room now
};

} // namespace lumistra
