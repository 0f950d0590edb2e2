/*
 * Plays the game by chance for a number of months and collects what goes wrong. PlayAtRandom runs
 * frames and, while nothing is open, now and then picks a weighted act, which opens windows or
 * changes the world directly. Frame and StepProgram extend the scripted player: the laws watch
 * each step and are asked when the hour changes, and Answer deals with the windows at random.
 * Faults from the laws, from a standstill or from comparing a loaded game with the live one all
 * end in Find, which notes the seed and the last acts, so that a run can be repeated.
 */
#include "tests/game/RandomPlayer.h"

#include "engine/ByteStore.h"
#include "engine/Keys.h"
#include "game/build/BuildWindows.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/GameForm.h"
#include "game/map/TownForm.h"
#include "game/menu/MenuEntries.h"
#include "services/Property.h"
#include "tests/game/GameRun.h"
#include "tests/world/TestWorld.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/DelegatedShops.h"
#include "world/company/Hiring.h"
#include "world/company/ItemUse.h"
#include "world/company/Workplaces.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/shop/Placing.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsCombiData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/MaterialData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownTenantData.h"
#include "world/time/GameClock.h"
#include "world/town/BuildingInvitation.h"
#include "world/town/MapTown.h"
#include "world/town/Plots.h"
#include "world/town/Store.h"

#include <algorithm>
#include <array>
#include <numeric>

namespace lumistra::test {

namespace keys = engine::keys;

// The numbers are shares, not percentages. They add up to 730, so the menu comes up in 150 of 730
// choices, about one in five, and another game in 4 of 730. A new act needs only a row here, as
// the sum is taken at each choice.
const std::vector<RandomPlayer::Act> RandomPlayer::ACTS = {
    {"the menu", 150, &RandomPlayer::UseMenu}, // staff, research, items, petitions, guests, opening hours, closing a shop
    {"building", 60, &RandomPlayer::Build},
    {"moving an object", 60, &RandomPlayer::MoveObject},
    {"removing an object", 20, &RandomPlayer::RemoveObject},
    {"an object's card", 60, &RandomPlayer::OpenCard},
    {"the town", 60, &RandomPlayer::LookAroundTown}, // trips, new shops
    {"moving staff", 40, &RandomPlayer::MoveStaff},
    {"another view", 60, &RandomPlayer::ChangeView},
    {"an invitation to town", 30, &RandomPlayer::InviteBuilding},
    {"a petition", 30, &RandomPlayer::AskMayor},
    {"a sale", 30, &RandomPlayer::HoldSale},
    {"a search for staff", 20, &RandomPlayer::SearchStaff},
    {"handing over a shop", 6, &RandomPlayer::HandOverShop},
    {"good management", 40, &RandomPlayer::ManageWell},
    {"saving and loading", 30, &RandomPlayer::SaveAndLoad},
    {"a later day", 30, &RandomPlayer::ComeBackLater},
    {"another game", 4, &RandomPlayer::BeginAnotherGame},
};

RandomPlayer::RandomPlayer(int seed, int town) : ScriptedPlayer(seed, town), seed_(seed), town_(town) {
    OpenFirstShop();
    Provide();
}

// Money, everything that can be known, and all menus.
void RandomPlayer::Provide() {
    // Provided the last flag is a single bit, this sets that bit and all below it: for a flag of
    // 8, (8 << 1) - 1 = 15. The two flags masked out below are not switched on here.
    constexpr std::int64_t RICH = 100'000'000, ALL_MENUS = (Company::EVENTFLG_MENUOPEN_SHOP_STOREFORM << 1) - 1;
    constexpr int SOME = 5, MANY = 2000;
    constexpr const char* RESERVED = "-";
    app.save.Long(GameSave::SAVEL_MONEY) = RICH;
    for (int& points : udat.purse.researchPoint_) points = MANY;
    udat.company.OnEventFlg(ALL_MENUS & ~(Company::EVENTFLG_MAYOR | Company::EVENTFLG_CONTEST));
    for (GoodsData& goods : app.tables.goodsData_)
        if (goods.name_ != RESERVED) goods.AddGoods(SOME);
    for (ItemData& item : app.tables.itemData_)
        if (item.name_ != RESERVED) item.AddItem(false, SOME);
    for (ShelfData& object : app.tables.shelfData_)
        if (object.name_ != RESERVED) object.ChangeState(ShelfData::STATE_FINDED);
    for (MaterialData& material : app.tables.materialData_)
        if (material.name_ != RESERVED) material.ChangeState(MaterialData::STATE_FINDED);
    for (StoreFormData& form : app.tables.storeFormData_)
        if (form.name_ != RESERVED) form.ChangeState(StoreFormData::STATE_FINDED);
    for (TownTenantData& building : app.tables.townTenantData_) {
        // Buildings are sorted out by their cost and not by the reserved name; those without a
        // price are not offered.
        if (building.attractionCost_ <= 0) continue;
        building.ChangeState(TownTenantData::STATE_FINDED);
        building.AddTenant(SOME);
    }
    for (PolicyData& petition : app.tables.policyData_) {
        if (petition.name_ == RESERVED) continue;
        petition.ChangeState(PolicyData::STATE_FINDED);
        petition.appearHp_ = 0;
    }
    for (GoodsCombiData& recipe : app.tables.goodsCombiData_) recipe.ChangeState(GoodsCombiData::STATE_FINDED);
    // The laws watch from step to step. Riches that no step of play has brought would look like a
    // fault when measured against the state before, so they begin anew.
    laws_.Forget();
}

void RandomPlayer::PlayAtRandom(int months) {
    constexpr int HOURS = 24, LIMIT = 1000, FOR_NOTHING = 0; // frames of an hour, which takes some ten
    int frames = 0;
    // Months are counted in displayed hours, 24 to each: from hour 48, two months end at hour 96.
    // Frame raises the count, also during acts, so a long act may overshoot the end.
    for (const int end = hours_ + HOURS * months; hours_ < end; ++frames) {
        // Taken before the act, since an act may play many frames itself and the hours that pass
        // in it count as progress too.
        const int hours = hours_;
        // The acts need a shop, so one is opened as soon as the last is gone. The next line asks
        // again, because the opening may not have left one.
        if (IsAtRest() && app.world.maps_.empty()) OpenShop(&app.tables.storeFormData_[0], *FindSite(FOR_NOTHING));
        if (IsAtRest() && !app.world.maps_.empty() && Random(20) == 0) ActAtRandom();
        Frame();
        if (hours_ > hours) frames = 0;
        // The count goes back to 0 with each new hour, so only 1000 rounds in a row without one
        // end the play.
        if (frames == LIMIT) return Find("time stands still: " + GameRun::TopForm() + " is on top");
    }
}

void RandomPlayer::ActAtRandom() {
    constexpr std::size_t REMEMBERED = 4;
    const int all = std::accumulate(ACTS.begin(), ACTS.end(), 0, [](int sum, const Act& act) { return sum + act.share; });
    int choice = Random(all);
    // The shares are taken off in the order of the list until the choice falls below 0. For 200,
    // the menu leaves 50 and building leaves -10, so building is played. The choice is smaller
    // than the sum, so the search always finds an act.
    const Act& act = *std::ranges::find_if(ACTS, [&](const Act& each) { return (choice -= each.share) < 0; });
    // Noted before the act is played, so that a fault found during it names it as the last one.
    lastActs_.emplace_back(act.name);
    if (lastActs_.size() > REMEMBERED) lastActs_.erase(lastActs_.begin());
    patience_ = 0;
    (this->*act.play)();
}

void RandomPlayer::Find(const std::string& fault) {
    // Reads like "seed 7, game 1, month 3, hour 14, after building, the town,: " and then the
    // fault. The hour is the one Frame saw last, which may lag behind the clock while a frame is
    // running.
    std::string text = "seed " + std::to_string(seed_) + ", game " + std::to_string(games_) + ", month " +
                       std::to_string(GameClock::GetNowMonthNum()) + ", hour " + std::to_string(hour_) + ", after";
    for (const std::string& act : lastActs_) text += " " + act + ",";
    findings.push_back(text + ": " + fault);
    if (tell) tell(findings.back());
}

void RandomPlayer::Frame() {
    const bool isWindow = GameRun::TopForm().starts_with("SubForm:");
    // Windows are left to Answer; only a view that waits for something is pointed at here, in
    // about one frame of three.
    if (!isWindow && !IsAtRest() && Random(3) == 0) PointAtSomething();
    ScriptedPlayer::Frame();
    // Stores the new hour and compares the old one with it. From 9 to 10 the exchange gives 9, so
    // an hour is counted; in the next frame it gives 10, and nothing more is done. A jump, as
    // after loading, counts as one hour.
    if (std::exchange(hour_, GameClock::timeDay_disp_hour) == GameClock::timeDay_disp_hour) return;
    ++hours_;
    for (const std::string& fault : laws_.Ask()) Find(fault);
}

void RandomPlayer::StepProgram() {
    ScriptedPlayer::StepProgram();
    engine::ByteStore::Main().Finish(); // a window waits for the disk, but must not take longer when that is slow
    // Comes after the step and the disk, so that the laws see a finished state. What they gather
    // is only asked for in Frame.
    laws_.Watch();
}

// --- In windows and views

// Any row is chosen, and the longer it takes, the sooner the player goes back.
bool RandomPlayer::Answer(SubForm& window) {
    constexpr std::array ARROWS = {keys::Up, keys::Down, keys::Left, keys::Right};
    constexpr int LONG = 100;
    // Good management needs sensible answers in the windows it opens, so chance is shut out for
    // that time.
    if (isManagingWell_) return ScriptedPlayer::Answer(window);
    if (window.type_ == SubForm::TYPE_MAIN_MENU || window.type_ == SubForm::TYPE_MAIN_MENU_TOWN) { // one entry ends the program
        Press(keys::RightShift);
        return true;
    }
    if (window.type_ == SubForm::TYPE_DIALOG && Random(2) == 0) { // yes, whatever the question begins on
        window.select_ = 0;
        Press(keys::Return);
        return true;
    }
    if (Random(3) == 0) Press(ARROWS[Random(ARROWS.size())]);
    // The counter goes up with each call that gets this far. After 300 of them, about half the
    // calls get the scripted answer, which can lead out of a window that chance would not leave.
    if (++patience_ > 3 * LONG && Random(2) == 0) return ScriptedPlayer::Answer(window); // something has to be put right before
    // With patience at 1, 98 of 100 draws accept the row, at 50 still 49. The cap at 90 keeps 9 of
    // 100, so that accepting never becomes impossible.
    return Random(LONG) > std::min(patience_, LONG - 10);
}

// Something is being built, moved, used or chosen in a view.
void RandomPlayer::PointAtSomething() {
    if (Random(6) == 0) return Press(keys::RightShift); // back
    if (GameRun::TopForm() == "TownForm") {
        LookAtPlot();
    } else {
        // An object in hand is placed by its own routine, which ends the turn. Otherwise the
        // cursor goes to an object, and the key below chooses it.
        const bool hasObject = Screens::GetInstance().frmGame_->GetState() == GameForm::STATE_BUILD && Placing::GetObjectInHand();
        if (hasObject) return PlaceInHand(*app.world.GetNowMap());
        LookAtObject();
    }
    Press(keys::Return);
}

void RandomPlayer::LookAtObject() {
    const auto& shelves = app.world.GetNowMap()->shelfList_;
    if (shelves.IsEmpty()) return;
    const HalfTile place = shelves.ElementAt(Random(shelves.Size()))->address2_;
    const ScreenPoint cursor = Camera::ConvertGlobalToScreen(Camera::ConvertAddress2ToGlobal_center(place));
    // The cursor and the camera are set together, so that the object is already under the cursor
    // when the key is pressed.
    Camera::camera_cursor_pos = Camera::camera_pos = Vector3D(static_cast<float>(cursor.x), static_cast<float>(cursor.y), 0);
}

// Or at any other place, where something may be built.
void RandomPlayer::LookAtPlot() {
    const auto& plots = udat.town.storeList_;
    if (Random(2) == 0) return LookAt({Random(MapTown::MAPCHIP_WNUM), Random(MapTown::MAPCHIP_HNUM)});
    if (!plots.IsEmpty()) LookAt(plots.ElementAt(Random(plots.Size()))->address_);
}

// At least one shop must exist. PlayAtRandom sees to that before it lets an act begin.
Map& RandomPlayer::AnyShop() {
    return *app.world.maps_.at(Random(static_cast<int>(app.world.maps_.size())));
}

// --- The acts

void RandomPlayer::UseMenu() {
    const auto entries = MenuEntries::OfCategory(Random(MenuEntries::MENU_ELSE + 1));
    const MenuEntries::Entry& entry = *entries.at(Random(static_cast<int>(entries.size())));
    // Entries without a screen and the settings are passed over; the act then does nothing, which
    // is no fault.
    if (entry.screen >= 0 && entry.id != MenuEntries::MENU_ELSE_CONFIG) Visit(entry.id);
}

void RandomPlayer::Build() {
    if (!GoToShop(AnyShop())) return;
    // Any row may come up, known or not, so the window also has to cope with objects the player
    // could not choose.
    Visit(MakeBuildWindow(Random(app.tables.shelfData_.Length())));
}
void RandomPlayer::MoveObject() {
    if (!GoToShop(AnyShop())) return;
    // A special number takes the place of a table row and turns the same window to moving; the act
    // below does so for removing.
    Visit(MakeBuildWindow(ShelfData::TENANTID_MOVE));
}
void RandomPlayer::RemoveObject() {
    if (!GoToShop(AnyShop())) return;
    Visit(MakeBuildWindow(ShelfData::TENANTID_DESTRUCT));
}

void RandomPlayer::OpenCard() {
    if (!GoToShop(AnyShop())) return;
    LookAtObject();
    Press(keys::Return);
    // Waits until the card is closed again, so that the next act does not begin on top of it.
    Until([&] { return IsAtRest(); });
}

void RandomPlayer::LookAroundTown() {
    if (!GoToTown()) return;
    LookAtPlot();
    Press(keys::Return);
    Until([&] { return IsAtRest(); });
}

// Into the break room, and from there to a shop.
void RandomPlayer::MoveStaff() {
    const Ref<Map> shop = ThisRef(&AnyShop());
    // Slot 0 is the manager's, as handing over a shop also assumes. The draw gives 1 up to a third
    // of the slots: were there 9, slots 1 to 3.
    const int slot = 1 + Random(Map::CLERK_SLOTS / 3); // the manager stays
    Workplaces places;
    // One half of the time the break room fills the shop. Otherwise the clerk of the slot, if
    // there is one, changes places with the first position behind the end of the break room, which
    // is empty, so that nobody comes back in exchange.
    if (Random(2) == 0)
        places.FillFromBreakRoom(shop);
    else if (places.At({shop, slot}))
        places.Exchange({shop, slot}, {nullptr, static_cast<int>(places.BreakRoom().size())});
}

// To the first place where it may stand, from a random one on or from the top, where railways end.
void RandomPlayer::InviteBuilding() {
    // The first factor is 0 half of the time, which makes the search begin at the top; otherwise
    // it begins anywhere. The remainder below wraps around, so each place is tried once at most.
    const int width = MapTown::MAPCHIP_WNUM, places = width * MapTown::MAPCHIP_HNUM, first = Random(2) * Random(places);
    TownTenantData& building = app.tables.townTenantData_[Random(app.tables.townTenantData_.Length())];
    if (building.haveNum_ == 0 || !building.IsOffered() || !app.save.ChPayMoney(building.GetAttractionCost())) return;
    for (int i = 0; i < places; ++i) {
        const int place = (first + i) % places;
        // Places are numbered row by row: with a width of 40, place 85 is column 5 of row 2.
        const Tile tile = {place % width, place / width};
        if (Plots::ChBuild_townTenant(&building, tile)) return BuildingInvitation::Begin(building, tile);
    }
}

void RandomPlayer::AskMayor() {
    PolicyData& petition = app.tables.policyData_[Random(app.tables.policyData_.Length())];
    // The petition is drawn from the table and not from the mayor's list, so the conditions of
    // that list have to be asked here.
    if (petition.ChMayorRoomPolicyListUp() && !petition.IsBusy()) petition.CarryOut();
}

void RandomPlayer::HoldSale() {
    if (!GoToShop(AnyShop())) return;
    const auto& shelves = app.world.GetNowMap()->shelfList_;
    // The result is used without a check, so the table must contain an item of this kind.
    ItemData& sale = *std::ranges::find(app.tables.itemData_, ItemData::USETYPE_SALE, &ItemData::useType_);
    if (shelves.IsEmpty()) return;
    // The item is used where the camera stands, so the camera goes to an object before the
    // question whether it may be used there.
    Camera::camera_address2 = shelves.ElementAt(Random(shelves.Size()))->address2_;
    if (!ItemUse::IsPutItemUse(sale)) return;
    ItemUse::ReflectionItemUseEff(sale);
    sale.AddItem(false, 1);
}

// A rival's manager asks for work at the same time.
void RandomPlayer::SearchStaff() {
    Hiring::SetClerkSearch();
    udat.staff.rivalManager_.isPending = 1;
    udat.staff.rivalManager_.face = GuestData::RANDOM_FACEIMG.front().image;
}

// To its manager, with all who are inside.
void RandomPlayer::HandOverShop() {
    const Ref<Map> shop = ThisRef(&AnyShop());
    const Ref<GuestData> manager = shop->clerkDatas_.front().Lock();
    // One shop has to remain, the first slot must be filled, and its manager must be free. Both
    // Refs are held here, as the shop leaves the player's hands during the call.
    if (app.world.maps_.size() > 1 && manager && Workplaces::IsFreeToGo(*manager)) lumistra::DelegateShop(shop, manager);
}

void RandomPlayer::ChangeView() {
    if (Random(3) == 0)
        GoToTown();
    else
        GoToShop(AnyShop());
}

// So that the company grows, and there is something to lose.
void RandomPlayer::ManageWell() {
    // Answer reads this flag while Play opens windows. It has to be cleared afterwards, or the
    // later acts would no longer be answered at random.
    isManagingWell_ = true;
    Play(Random(2) == 0 ? Style::Careful : Style::Greedy);
    isManagingWell_ = false;
}

namespace {

// What goes on in the shops, for some steps.
std::vector<Bytes> PlayOn(AppData& app, int seed) {
    constexpr int STEPS = 100;
    // SaveAndLoad calls this once on the live game and once on the loaded one. What a save does
    // not keep is set to the same values first, so that a difference afterwards comes from saving
    // or loading.
    RuleMath::random.SetSeed(seed);
    UserData::GetInstance().frame_ = 0; // the beat of the planners is not saved, nor how close a line stands
    for (const Ref<Store>& store : UserData::GetInstance().town.storeList_)
        store->Update_popularGeneration(); // as with each month
    for (const Ref<Map>& map : app.world.maps_) {
        map->Update_cookAbleShelf();                                   // as with each hour
        ShelfData::Update_shelfSurroundEff(*map);                      // with what is being built
        for (AutoDoor& door : map->autoDoorList_) door.order_.clear(); // who has left the line is missed later
        for (const Ref<Shelf>& shelf : map->shelfList_) {
            shelf->olderLenShortRate = 100;
            if (shelf->GetShelfData().setPlace_ == ShelfData::SETPLACE_OUTSTORE) shelf->tempTakeNum_ = 0; // of hearts
        }
    }
    TestWorld::Steps(STEPS);
    std::vector<Bytes> shops;
    for (const Ref<Map>& map : app.world.maps_) shops.push_back(TestWorld::Saved(*map));
    return shops;
}

// Who has nothing to do for a while looks for something. After loading the while begins anew.
bool IsAnybodyIdle(const AppData& app) {
    // One leader of a group of customers with an empty queue is enough, in any shop.
    return std::ranges::any_of(app.world.maps_, [](const Ref<Map>& map) {
        return std::ranges::any_of(map->humans_.Elements(), [](const Ref<Human>& human) {
            return !human->IsClerk() && human->IsLeader() && human->queue_.IsEmpty();
        });
    });
}

std::vector<Bytes> Save(AppData& app) {
    for (const Ref<Map>& map : app.world.maps_)
        map->Update_cookAbleShelf(); // dishes remember what the last look at them has shown
    constexpr bool BY_HAND = false, NOW = true;
    app.SaveGame(BY_HAND, NOW);
    // Kept in the order of the save, so that the positions reported by Differences are section
    // numbers.
    std::vector<Bytes> sections;
    for (const Ref<Bytes>& section : *app.save.save_->bins) sections.push_back(*section);
    return sections;
}

std::string Differences(const std::vector<Bytes>& a, const std::vector<Bytes>& b) {
    std::string text;
    // Only the common length is compared. If 1 and 4 differ the text is " 1 4", a different length
    // adds its own remark, and an empty text means that both are equal.
    for (std::size_t i = 0; i < std::min(a.size(), b.size()); ++i)
        if (!(a[i] == b[i])) text += " " + std::to_string(i);
    return text + (a.size() == b.size() ? "" : " (and the number)");
}

} // namespace

// The moment goes on twice: as it is, and as it was saved.
void RandomPlayer::SaveAndLoad() {
    const int seed = Random(1000);
    // Asked before anything is played on, since it must describe the moment that is saved.
    const bool isAnybodyIdle = IsAnybodyIdle(app);
    app.world.ReleaseDeparted(); // who has just left is still known until the next step
    // The two are made in this order: the save has to be taken before PlayOn moves the world away
    // from that moment.
    const std::vector<Bytes> saved = Save(app), live = PlayOn(app, seed);
    app.save.LoadGame(GameSave::currentSaveSlot_);
    const bool isFirstMonth = GameClock::GetNowMonthNum() == 0; // in which loading forgets who has worked where
    // Saved again before the second PlayOn, for the same reason. The first month is excused here,
    // and idle customers only in the comparison of the shops.
    if (const std::string sections = Differences(saved, Save(app)); !sections.empty() && !isFirstMonth)
        Find("a loaded game differs from the saved one in sections" + sections);
    if (const std::string shops = Differences(live, PlayOn(app, seed)); !shops.empty() && !isAnybodyIdle)
        Find("a loaded game goes on differently in shops" + shops);
    // PlayOn has driven the world by test steps with values set by hand, so the game is taken up
    // again from its save before normal play goes on.
    ComeBackLater();
}

void RandomPlayer::ComeBackLater() {
    // Read before coming back, as the save in memory is replaced. The number in the name, given
    // when another game begins, tells the games apart.
    const std::string name = app.save.Text(GameSave::SAVES_NAME);
    ComeBack();
    laws_.Forget();
    if (app.save.Text(GameSave::SAVES_NAME) != name) Find("another game than the last one comes back");
}

void RandomPlayer::BeginAnotherGame() {
    constexpr int TOWNS = 3;
    // Goes round the towns: 0, 1, 2 and 0 again.
    town_ = (town_ + 1) % TOWNS;
    BeginNextGame(town_);
    ForgetTitle(Random(1000));
    // Raises the count that Find reports as well, so the name and the findings agree on the number
    // of the game.
    app.save.Text(GameSave::SAVES_NAME) = "game " + std::to_string(++games_);
    OpenFirstShop();
    Provide();
}

} // namespace lumistra::test
