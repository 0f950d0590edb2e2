// What the rules tell the stage: each thing has its window, or changes the view.

#include "game/frame/Windows.h"

#include "game/build/BuildWindows.h"
#include "game/draw/Overlay.h"
#include "game/draw/PictureSets.h"
#include "game/frame/FormManager.h"
#include "game/frame/FurtherScreens.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/guests/GuestWindows.h"
#include "game/map/GameForm.h"
#include "game/map/TownForm.h"
#include "game/notice/Notices.h"
#include "game/notice/ViewChange.h"
#include "game/research/ResearchWindows.h"
#include "game/service/ArrivalReport.h"
#include "game/shops/ShopWindows.h"
#include "game/staff/StaffWindows.h"
#include "game/trip/TripWindows.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/company/Gift.h"
#include "world/events/Stage.h"
#include "world/shop/Map.h"
#include "world/tables/GoodsCombiData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/town/Store.h"

namespace lumistra {

namespace {

// Turns what the stage is told into windows and changes of the map view. A call that opens a
// window ends in Screens::Push, either through Open with a bare type number or with a window built
// from the call's arguments. Calls about the view go straight to frmGame_ or frmTown_, and
// isTownField_ picks the form where either may be on view. A few calls only answer a question
// about the view or a key. ShowStageInWindows hands the one Windows object to Stage, and from then
// on the calls arrive here.
void Open(int type) {
    Screens::Push(SubForm::Make(type));
}

// The overrides are private, so they are reached only through a Stage reference. A new call on the
// stage needs its override here to get a window.
class Windows final : public Stage {
    // Bound once, when the object is built in the first call of ShowStageInWindows, and read again
    // at each call, so the camera's present state decides and not the one at start.
    UserData& player_ = UserData::GetInstance();

    // --- Scripts
    void Talk(int talk, const std::string& words, const ScriptSpeaker& somebody) override {
        Screens::Push(SubForm::MakeTalkForm(talk, words, somebody));
    }
    void TalkAs(int talk, const std::string& words, const ScriptSpeaker& speaker) override {
        // Here the speaker is not passed to MakeTalkForm as in Talk; the finished window is
        // altered instead, before it is pushed.
        const Ref<SubForm> window = SubForm::MakeTalkForm(talk, words);
        // A value of -1 keeps what MakeTalkForm has set, and the two fields are independent:
        // charaType 3 with charaIndex -1 changes the type alone.
        if (speaker.charaType != -1) window->humanCharaType_ = speaker.charaType;
        if (speaker.charaIndex != -1) window->humanCharaIndex_ = speaker.charaIndex;
        Screens::Push(window);
    }
    void Wait(int frames) override { Screens::Push(SubForm::MakeWait(frames)); }
    void News() override { Open(SubForm::TYPE_EVENT_NEWS); }
    void Review() override { Open(FurtherScreens::TYPE_REVIEW); }
    void Coins(int count) override { Screens::Push(ArrivalReport::Make(count)); }

    // --- The map views
    void ShowTown(int shopBefore) override { Screens::GetInstance().frmGame_->ChangeMap(true, shopBefore); }
    void ShowShop(int shopBefore) override {
        // In the town view the town form opens the shop that the camera holds in nowMapIndex_, and
        // shopBefore plays no part. Otherwise the game form changes its map, with false where
        // ShowTown passes true.
        if (player_.camera.isTownField_)
            Screens::GetInstance().frmTown_->GoMainForm(player_.camera.nowMapIndex_);
        else
            Screens::GetInstance().frmGame_->ChangeMap(false, shopBefore);
    }
    void Follow(const Ref<Human>& person) override { Screens::GetInstance().frmGame_->Follow(person); }
    // This and ChangeToTown push a window for the change, whereas ShowTown and ShowShop act on the
    // forms directly.
    void ChangeToFloor(int state) override { Screens::Push(MakeChangeToFloor(state)); }
    void ChangeToTown(int state) override { Screens::Push(MakeChangeToTown(state)); }
    void ReturnToView() override {
        // Only the form that is on view goes back to its main state; the other keeps the state it
        // has.
        if (player_.camera.isTownField_)
            Screens::GetInstance().frmTown_->ChangeState(TownForm::STATE_MAIN);
        else
            Screens::GetInstance().frmGame_->ChangeState(GameForm::STATE_MAIN);
    }
    // Goes to the town form without asking isTownField_, as ParkOnOffer does, so it is the caller
    // who must know that the town is the view concerned.
    void Withdrawal() override { Screens::GetInstance().frmTown_->ChangeState(TownForm::STATE_WITHDRAWAL); }
    void ParkOnOffer(const Tile& park) override { Screens::GetInstance().frmTown_->ShowPark(park); }
    void DarkenTown(int frames) override { Screens::Push(MakeTownFadeOut(frames)); }
    void LightTown(int frames) override { Screens::Push(MakeTownFadeIn(frames)); }
    void EndDarkness() override { Open(SubForm::TYPE_FADEOUTRELEASE_TOWN); }
    void Season(int season) override { PictureSets::GetInstance().ChangeMapchipTownResourceManager(season); }
    void Redraw() override {
        // Draws at once instead of pushing anything. Without a form manager there is nothing to
        // draw, and the call does nothing.
        if (const Ptr<FormManager> forms = FormManager::GetInstance()) forms->DrawAllForms();
    }
    bool IsViewAtRest() override { return IsMapViewAtRest(); }
    bool IsSkipPressed() override {
        // The canvas may be null here, and then the answer is that nothing is pressed.
        const Ptr<Canvas> canvas = Canvas::GetInstance(false);
        return canvas && canvas->CheckKeyPulse(Canvas::KEY_SELECT);
    }
    bool IsHurried() override {
        const Ptr<Canvas> canvas = Canvas::GetInstance(false);
        // The same key as in IsSkipPressed, but asked through GetKeyPulse instead of
        // CheckKeyPulse, so the two answers need not agree and one cannot stand in for the other.
        return canvas && canvas->GetKeyPulse(Canvas::KEY_SELECT);
    }

    // --- Shops and their rivals
    void NewShop(const Store& shop) override { Screens::Push(MakeNewShopNotice(shop)); }
    void StaffOfNewShop() override { Open(SubForm::TYPE_CLERK_MANAGE_NEWOPEN); }
    void Dishes(const Ref<Map>& shop) override { Screens::Push(MakeDishMenu(shop)); }
    void Remodelling(const Ref<Map>& shop) override { Screens::Push(MakeRemodelWork(shop)); }
    void Quota(const Store& shop, bool isMet) override { Screens::Push(MakeQuotaNotice(shop, isMet)); }
    void RivalBeaten(int shopNumber) override { Screens::Push(MakeShareBattle(shopNumber)); }
    void ShopCrisis(const Ref<Store>& shop) override { Screens::Push(MakeShopCrisis(shop)); }

    // --- Fame and luck
    void Guide() override { Open(SubForm::TYPE_STORE_GUIDELINE); }
    void RankPrize() override { Open(SubForm::TYPE_STORE_GUIDELINE_PRIZE); }
    void RankUp(int fame) override { Screens::Push(MakeRankUp(fame)); }
    void LuckyEvent(RouletteData& event) override { Screens::Push(MakeLuckyEvent(event)); }

    // --- Guests
    void NewGuests() override { Screens::Push(MakeMorningAdvertising()); }
    // The window is opened by its type alone, so the guest is not passed on to it.
    void FirstVisit(const Ref<GuestData>&) override { Open(SubForm::TYPE_EVENT_NEWCUSTOMER_ANIME); }
    void Invitation(const Ref<GuestData>& guest) override { Screens::Push(MakeInvitedGuest(guest)); }
    void InvitationEnds(const Ref<Human>& guest, const Ref<GuestData>& kind, bool hasFailed) override {
        Screens::Push(MakeInvitationResult(guest, kind, hasFailed));
    }
    // A new regular is announced as a gift: the notice gets a Gift of the kind GUEST with the id
    // of the guest's table entry.
    void NewRegular(const Ref<GuestData>& kind) override { Screens::Push(MakeGiftNotice({Gift::GUEST, kind->id_})); }
    void Thanks(const Ref<GuestData>& kind, int present) override { Screens::Push(MakeGuestThanks(kind, present)); }

    // --- Staff
    void Applicants() override { Open(SubForm::TYPE_CLERK_EMPLOY3_LIST); }
    void RivalManager(const Ref<GuestData>& manager, bool isRoom) override {
        // One window serves three cases. The flag picks between FOR_WORK and IN_VAIN here, and
        // RivalManagerReturns passes AGAIN.
        Screens::Push(MakeRivalManager(manager, isRoom ? RivalManagerComes::FOR_WORK : RivalManagerComes::IN_VAIN));
    }
    void RivalManagerReturns(const Ref<GuestData>& manager) override {
        Screens::Push(MakeRivalManager(manager, RivalManagerComes::AGAIN));
    }
    void RaisedAbilities(const Ref<GuestData>& clerk, int before, int after, bool isGreat) override {
        Screens::Push(MakeRaisedAbilities(clerk, before, after, isGreat));
    }

    // --- Research, trips, contests
    void ResearchBegins() override { Open(SubForm::TYPE_RESEARCH_START); }
    void ResearchEnds(const Ptr<GoodsCombiData>& recipe, const Ref<GuestData>& cook, int experience,
                      StoreFormData& form) override {
        // Two or three windows are pushed in a fixed order: the fade, the new goods if there are
        // some, and the result.
        Screens::Push(SubForm::MakeFade(SubForm::FADE_QUICK_SPIRAL));
        auto& goods = AppData::GetInstance().tables.goodsData_;
        // A null recipe means that the research brought no new goods, so their window is left out.
        // Otherwise goods_product_ is the index into the goods table: with 12, goods[12] is shown.
        // It must be a valid index, as it is not checked here.
        if (recipe) Screens::Push(MakeNewGoods(goods[recipe->goods_product_], cook, recipe));
        Screens::Push(MakeResearchResult(form, experience));
    }
    void TripRetry() override { Open(SubForm::TYPE_EVENT_GETCHANCE_RECHALLENGE); }
    void Treasures(const Ref<Store>& park) override { Screens::Push(MakeTreasureOpening(park)); }
    void Contest() override { Open(SubForm::TYPE_CONTEST_TOP); }
    void ContestPrize(const ContestData& contest, const Gift& prize) override { Screens::Push(MakeContestPrize(contest, prize)); }

    // --- The town and its mayor
    void FestivalVenue(const PolicyData& festival, bool fails) override { Screens::Push(MakeFestivalVenue(festival, fails)); }
    void FestivalBegins(PolicyData& festival) override { Screens::Push(MakeFestivalNotice(festival)); }
    void Facility(TownTenantData& facility, int count) override { Screens::Push(MakeFacilityNotice(facility, count)); }
    void MayorBudget() override { Open(SubForm::TYPE_TOWN_ALL_MAYORREPORT_ANIME); }
    void Election() override {
        // The fade is pushed before the election window; keep the two together and in this order.
        Screens::Push(SubForm::MakeFade(SubForm::FADE_STRIPS));
        Open(SubForm::TYPE_MAYOR_ELECTION);
    }
    void Candidacy() override { Open(SubForm::TYPE_MAYOR_CANDIDACY); }
    void FullApproval(const Ref<GuestData>& mayor) override { Screens::Push(MakeFullApproval(mayor)); }

    // --- The end of a year
    void YearEnds() override { Screens::Push(SubForm::MakeFade(SubForm::FADE_DIAGONAL, true)); }
    void YearReport() override { Open(SubForm::TYPE_YEARREPORT); }
    void PlayPoints() override { Open(SubForm::TYPE_PLAYPOINT); }
};

} // namespace

void ShowStageInWindows() {
    // Built at the first call and kept until the program ends, because the stage goes on using it
    // after this function has returned. A second call hands over the same object again.
    static Windows windows;
    Stage::Show(windows);
}

} // namespace lumistra
