// Kinds of guests that the player hears of, guests who were invited, and those who come to a festival.

#include "EventIds.h"
#include "world/AppData.h"
#include "world/Chance.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/events/Stage.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/PolicyData.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>
#include <iterator>

namespace lumistra {

namespace {

// A cap for one festival, not a fixed number: with fewer spots than this, RegistEventPeopleList
// adds one visitor per spot.
constexpr std::size_t FESTIVAL_VISITORS = 8;
constexpr int PLACES_OF_TILE = 5; // on which visitors stand

// Of the shops that suit the guest, the first of the kind that he likes, or any.
Ref<Map> ChooseShop(GuestData& guest) {
    const auto& maps = AppData::GetInstance().world.maps_;
    std::vector<Ref<Map>> shops;
    std::copy_if(maps.begin(), maps.end(), std::back_inserter(shops),
                 [&guest](const Ref<Map>& map) { return map->store_->ChAppearTerm(guest); });
    // When no shop suits, all shops count as candidates, so an invited guest stays away only if
    // there is no shop at all.
    if (shops.empty()) shops = maps;
    if (shops.empty()) return nullptr;
    const auto favourite = std::ranges::find_if(
        shops, [&guest](const Ref<Map>& map) { return map->store_->figures_.form == guest.favorStoreForm_; });
    // The search ran over the narrowed list, so a suitable shop of another form wins over an
    // unsuitable one of the form he likes.
    return favourite != shops.end() ? *favourite : OneOf(shops);
}

} // namespace

void Arrivals::ChNewCustomerCome() {
    // While an invitation is open the whole look is skipped, and newCustomerList keeps what an
    // earlier look found.
    if (invitation_.state != INVITESTATE_NONE) return;
    AppData& game = AppData::GetInstance();
    newCustomerList.clear();
    for (const Ref<Map>& map : game.world.maps_)
        for (const Ref<GuestData>& kind : game.tables.guestData_)
            if (kind->charaType_ == GuestData::CHARATYPE_GUEST && kind->state_ == GuestData::STATE_UNFINDED &&
                map->store_->ChAppearTerm(*kind)) {
                // The loop meets each kind once per shop. The change of state right after this
                // keeps a second suitable shop from listing the kind again, since only
                // STATE_UNFINDED gets in.
                newCustomerList.push_back(kind);
                kind->ChangeState(GuestData::STATE_UNFINDED_ADVERTISE);
            }
    if (newCustomerList.empty()) return;

    game.events.ExecEvent(EventIds::EVENT_NEWAPPEAR_GUEST);
    Stage::Now().NewGuests();
    UserData& player = UserData::GetInstance();
    // The menu opens with the first news only. Later calls find the flag set and don't mark it as
    // just opened again.
    if (!player.company.ChEventFlg(Company::EVENTFLG_MENUOPEN_ADVERTISE))
        player.company.OnEventFlg(Company::EVENTFLG_MENUOPEN_ADVERTISE |
                                  Company::JustOpened(Company::EVENTFLG_MENUOPEN_ADVERTISE));
}

// This only looks and marks nothing, so a kind is returned again until its comeEventState_
// changes. The search in the result is needed because several shops may suit the same kind.
std::vector<Ref<GuestData>> Arrivals::FirstVisitors() {
    std::vector<Ref<GuestData>> visitors;
    const AppData& game = AppData::GetInstance();
    for (const Ref<Map>& map : game.world.maps_)
        for (const Ref<GuestData>& kind : game.tables.guestData_)
            if (kind->IsKnownGuest() && kind->comeEventState_ == GuestData::COMEEVENT_STATE_NOTEVENT &&
                map->store_->ChAppearTerm(*kind) && std::ranges::find(visitors, kind) == visitors.end())
                visitors.push_back(kind);
    return visitors;
}
void Arrivals::ChNewCustomerCome_yetInitDiscover() {
    // Only the first kind is told in one call. The others have to wait for a later call, which
    // looks afresh.
    if (const auto visitors = FirstVisitors(); !visitors.empty()) Stage::Now().FirstVisit(visitors.front());
}

void Arrivals::BringInvitedGuest() {
    AppData& game = AppData::GetInstance();
    // The invitation holds an index into guestData_, not an id, so it must be valid before this is
    // called.
    const Ref<GuestData>& guest = game.tables.guestData_[invitation_.guest];
    const Ref<Map> map = ChooseShop(*guest);
    // Without a shop the invitation ends here. Otherwise ChExistInviteGuest watches for the guest
    // from now on, so the guest must be among the people of a map before that runs, or the
    // invitation is over at once.
    invitation_.state = map ? INVITESTATE_INSHOP : INVITESTATE_NONE;
    if (!map) return;
    guest->flag_ |= GuestData::FLAG_GAME_ADVERTISE_SEE;
    const Ref<Human> person = AppearInvited(guest, map);
    game.events.ExecEvent(EventIds::EVENT_INVITE_GUEST_COME, GuestData::GetName1(*guest));
    game.events.ExecuteScript(guest->execsScript1_, game.save.Text(GameSave::SAVES_NAME), {}, 0,
                              {ScriptSpeaker::TALK_TYPE_CHARA, guest->id_});
    Stage::Now().Follow(person);
}

void Arrivals::ChExistInviteGuest() {
    if (invitation_.state != INVITESTATE_INSHOP) return;
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_)
        for (const Ref<Human>& human : map->humans_)
            if (human->IsInviteGuestData()) return;
    // This also lets ChNewCustomerCome look for new kinds again.
    invitation_.state = INVITESTATE_NONE;
}

void Arrivals::RegistEventPeopleList(const PolicyData& policyData, const MapchipTown& baseMapchipTown) {
    std::vector<Tile> tiles;
    const int shape = baseMapchipTown.GetMapchipTownData().drawType_;
    for (const MapchipTownData::Part& part : MapchipTownData::DRAWTYPE_ADDRESS.At(shape))
        for (const Tile& offset : GameConstants::DIRECT_RECT) {
            const Tile tile = baseMapchipTown.address_ + part.offset + offset;
            // Neighbouring parts can reach the same tile. Kept twice, it would offer its places
            // twice, and two visitors could stand on the same spot.
            if (MapTown::IsInMap(tile) && std::ranges::find(tiles, tile) == tiles.end()) tiles.push_back(tile);
        }

    std::vector<EventPeople> candidates;
    // Each tile gives five candidates: 6 tiles make 30, of which eight are drawn, while a single
    // tile makes 5 and all of them come.
    for (const Tile& tile : tiles)
        for (int place = 0; place < PLACES_OF_TILE; ++place)
            candidates.push_back({policyData.id_, tile.x, tile.y, place, RuleMath::Random(100)});
    // Shuffling has to come before the cut. Otherwise the eight would always be places 0 to 4 of
    // the first tile and 0 to 2 of the second.
    Shuffle(candidates);
    // The minimum keeps resize from filling a short list up with empty entries.
    candidates.resize(std::min(candidates.size(), FESTIVAL_VISITORS));
    eventPeopleList_.insert(eventPeopleList_.end(), candidates.begin(), candidates.end());
    // The festival is entered even if no tile was found for visitors; its place and count stay 0.
    eventPolicyList_.push_back({policyData.id_, baseMapchipTown.address_.x, baseMapchipTown.address_.y});
}

} // namespace lumistra
