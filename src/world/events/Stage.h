#pragma once
// What the rules want the player to see. They tell it here and go on. Where the game has windows, each thing opens at once, above
// the form that is at work, and the world rests below it: what is told first shows first. Without windows nothing happens.
// A window that asks calls the rule that goes on, which is named with it here.

#include "core/Ref.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <initializer_list>
#include <string>

namespace lumistra {

struct Gift;
struct ScriptSpeaker;

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-parameter" // their names tell what is shown

class Stage {
public:
    static Stage& Now() {
        static Stage unseen;
        return shown_ ? *shown_ : unseen;
    }
    static void Show(Stage& stage) { shown_ = &stage; } // from now on, for good

    // --- Scripts
    virtual void Talk(int talk, const std::string& words, const ScriptSpeaker& somebody) {} // who says what is left open
    virtual void TalkAs(int talk, const std::string& words, const ScriptSpeaker& speaker) {}
    virtual void Wait(int frames) {}
    virtual void News() {}
    virtual void Review() {}
    virtual void Coins(int count) {}

    // --- The map views, and what covers them
    virtual void ShowTown(int shopBefore) {}
    virtual void ShowShop(int shopBefore) {} // the one that the player is at now
    virtual void Follow(const Ref<Human>& person) {}
    virtual void ChangeToFloor(int state) {} // a STATE_ of the view, once the player has seen what was told before
    virtual void ChangeToTown(int state) {}
    virtual void ReturnToView() {} // to its main state
    virtual void Withdrawal() {}   // of the shop at removalStoreAddress_
    virtual void ParkOnOffer(const Tile& park) {}
    virtual void DarkenTown(int frames) {}
    virtual void LightTown(int frames) {}
    virtual void EndDarkness() {}
    virtual void Season(int season) {} // the town looks like it from now on
    virtual void Redraw() {}
    virtual bool IsViewAtRest() { return false; } // a map view is on top, in its main state

    // --- Scenes that the world plays over a map view
    virtual bool IsSkipPressed() { return false; }                     // uses up the press
    virtual bool IsHurried() { return false; }                         // leaves the press to the view
    static void SkipTo(int& count, std::initializer_list<int> marks) { // to the next mark that the count has not reached
        for (const int mark : marks)
            if (count < mark) {
                count = mark;
                return;
            }
    }

    // --- Shops and their rivals
    virtual void NewShop(const Store& shop) {}
    virtual void StaffOfNewShop() {}
    virtual void Dishes(const Ref<Map>& shop) {}
    virtual void Remodelling(const Ref<Map>& shop) {}
    virtual void Quota(const Store& shop, bool isMet) {}
    virtual void RivalBeaten(int shopNumber) {}
    virtual void ShopCrisis(const Ref<Store>& shop) {} // answers with RivalBattle::TakeDefeat or Rebuild

    // --- Fame and luck
    virtual void Guide() {}
    virtual void RankPrize() {} // the next one
    virtual void RankUp(int fame) {}
    virtual void LuckyEvent(RouletteData& event) {}

    // --- Guests
    virtual void NewGuests() {} // who can be invited
    virtual void FirstVisit(const Ref<GuestData>& kind) {}
    virtual void Invitation(const Ref<GuestData>& guest) {}
    virtual void InvitationEnds(const Ref<Human>& guest, const Ref<GuestData>& kind, bool hasFailed) {}
    virtual void NewRegular(const Ref<GuestData>& kind) {}
    virtual void Thanks(const Ref<GuestData>& kind, int present) {}

    // --- Staff
    virtual void Applicants() {}
    virtual void RivalManager(const Ref<GuestData>& manager, bool isRoom) {}
    virtual void RivalManagerReturns(const Ref<GuestData>& manager) {}
    virtual void RaisedAbilities(const Ref<GuestData>& clerk, int before, int after, bool isGreat) {} // by contentment

    // --- Research, trips, contests
    virtual void ResearchBegins() {}
    virtual void ResearchEnds(const Ptr<GoodsCombiData>& recipe, const Ref<GuestData>& cook, int experience,
                              StoreFormData& form) {} // recipe: none where nothing new was found
    virtual void TripRetry() {}                       // answers with Exploration::GoOn or GiveUp
    virtual void Treasures(const Ref<Store>& park) {}
    virtual void Contest() {}
    virtual void ContestPrize(const ContestData& contest, const Gift& prize) {}

    // --- The town and its mayor
    virtual void FestivalVenue(const PolicyData& festival, bool fails) {}
    virtual void FestivalBegins(PolicyData& festival) {}          // answers with CelebrateFestival
    virtual void Facility(TownTenantData& facility, int count) {} // which is handed over as the window closes
    virtual void MayorBudget() {}
    virtual void Election() {}
    virtual void Candidacy() {}
    virtual void FullApproval(const Ref<GuestData>& mayor) {}

    // --- The end of a year
    virtual void YearEnds() {}
    virtual void YearReport() {}
    virtual void PlayPoints() {}

protected:
    ~Stage() = default;

private:
    inline static Stage* shown_ = nullptr;
};

#pragma GCC diagnostic pop

} // namespace lumistra
