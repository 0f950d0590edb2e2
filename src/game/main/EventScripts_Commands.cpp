// The commands of the scripts: a function for each, and below them the table that finds it by its code.

#include "base/BitUtil.h"
#include "game/data/EventData.h"
#include "game/data/GoodsCombiData.h"
#include "game/data/GoodsData.h"
#include "game/data/GuestData.h"
#include "game/data/ItemData.h"
#include "game/data/LayoutData.h"
#include "game/data/MaterialData.h"
#include "game/data/OpeningHoursData.h"
#include "game/data/PolicyData.h"
#include "game/data/RankUpPrizeData.h"
#include "game/data/ShelfData.h"
#include "game/data/StoreFormData.h"
#include "game/data/TownTenantData.h"
#include "game/data/TrophyData.h"
#include "game/form/FurtherScreens.h"
#include "game/form/frame/SubForm.h"
#include "game/form/menu/MenuEntries.h"
#include "game/main/AppData.h"
#include "game/main/Chance.h"
#include "game/main/NumberDrawing.h"
#include "game/main/TextDrawing.h"
#include "game/sim/player/UserData.h"
#include "game/sim/shop/Map.h"
#include "game/sim/town/MapchipTown.h"
#include "game/sim/town/Store.h"

namespace lumistra {

namespace {

// A command at work: its line with all references replaced, and what it was started with.
struct Command {
    // The line and both arguments are references to what ExecuteScript holds, so a Command is good
    // for the one call only; a window that lasts longer has to take values from it, not the
    // Command.
    const ScriptLine& line;
    const std::string& args;
    const EventScripts::Arguments& argi;
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();

    // Counted as in the line: 0 is the code of the command, and the operands begin at 1.
    int Operand(int index) const { return line[index]; }
    int First() const { return line[1]; }
    void Announce(int popup, const std::string& text) const { game.AddPopupMessage(popup, text); }
    // The amount goes along twice, as text with commas and as a plain number.
    void AnnounceAmount(int popup) const { game.AddPopuupMessageSpObj(popup, NumberDrawing::CommaSeparate(First()), 0, First()); }
};
using Run = Ref<SubForm> (*)(const Command& c);

// The smallest numbers stand for the arguments of the script.
ScriptLine ReplaceReferences(const ScriptLine& line, const EventScripts::Arguments& argi) {
    // A copy, because the line belongs to a script that will run again with other arguments.
    ScriptLine replaced = line;
    // Starts at 1, so that the code in front is not taken for a reference. ARGUMENT_FIRST + 2 is
    // replaced by argi[2]. Too few arguments make at() throw, and so does a number below
    // ARGUMENT_FIRST, which turns into a huge index.
    for (int i = 1; i < line.Length(); ++i)
        if (line[i] <= EventData::ARGUMENT_LAST)
            replaced[i] = argi.at(static_cast<std::size_t>(line[i] - EventData::ARGUMENT_FIRST));
    return replaced;
}

// --- Gifts

Ref<SubForm> GiveMoney(const Command& c) {
    // A negative amount is a payment and goes without a message: -500 calls SubMoney with 500.
    if (c.First() < 0) {
        // Widened before the sign is turned, since the smallest 32-bit number has no positive
        // counterpart in 32 bits.
        c.game.SubMoney(-std::int64_t{c.First()}, UserData::RECORD_ID_EVENT);
    } else {
        c.game.AddMoney(c.First(), UserData::RECORD_ID_EVENT);
        c.AnnounceAmount(AppData::PUPID_GET_MONEY);
    }
    return nullptr;
}
Ref<SubForm> GiveHearts(const Command& c) {
    c.player.AddResearchPoint(UserData::RP_HEART, c.First());
    c.AnnounceAmount(AppData::PUPID_GET_HEART);
    return nullptr;
}
Ref<SubForm> GiveCoins(const Command& c) {
    c.player.AddResearchPoint(UserData::RP_COIN, c.First());
    c.AnnounceAmount(AppData::PUPID_GET_COIN);
    return nullptr;
}
Ref<SubForm> GiveBadges(const Command& c) {
    c.player.shopManageP_[UserData::SHOPMANAGEP_BUDGENUM] += c.First();
    c.Announce(AppData::PUPID_GET_STAFFBUDGE, std::to_string(c.First()));
    return nullptr;
}

// --- Talks and waits

Ref<SubForm> Talk(const Command& c) {
    return SubForm::MakeTalkForm(c.First(), c.args);
}
Ref<SubForm> TalkAs(const Command& c) {
    return SubForm::MakeTalkForm(c.First(), c.args, c.Operand(2), c.Operand(3));
}
Ref<SubForm> Wait(const Command& c) {
    return SubForm::MakeWait(c.First());
}

// --- Other windows

template <int Type>
Ref<SubForm> Open(const Command&) {
    // The type is a template argument and not a parameter, so that each instance fits the plain
    // function pointer Run and can stand in the table.
    return SubForm::Make(Type);
}
template <int Type>
Ref<SubForm> OpenWithValue(const Command& c) {
    const Ref<SubForm> window = SubForm::Make(Type);
    window->value1_ = c.First();
    return window;
}
Ref<SubForm> OpenNewShopReport(const Command& c) {
    const Ref<SubForm> window = SubForm::Make(SubForm::TYPE_TOWNREPORT_NEWOPEN);
    // The new shop is taken to be the last in maps_, so the script has to run after the shop was
    // added; an empty list has no last one.
    const Tile& plot = c.game.maps_.back()->store_->address_;
    // The town's tiles are stored by rows: y comes first.
    window->mapchipTown_ = &c.game.mapchipTown_[plot.y][plot.x];
    return window;
}
Ref<SubForm> OpenPrize(const Command& c) {
    const Ref<SubForm> window = SubForm::Make(SubForm::TYPE_STORE_GUIDELINE_PRIZE);
    window->rankUpPrizeData_ = &c.player.GetRankUpPrizeData();
    return window;
}
Ref<SubForm> OpenMenuOfShop(const Command& c) {
    const Ref<SubForm> window = SubForm::Make(SubForm::TYPE_STORE_SELLINFO);
    // The form is read through this map in the lines below, so the command needs a current shop.
    window->map_ = c.game.GetNowMap();
    window->value1_ = 1;
    window->storeFormData_ = &window->map_->store_->GetStoreFormData();
    return window;
}
Ref<SubForm> OpenInvitation(const Command& c) {
    const Ref<SubForm> window = SubForm::Make(SubForm::TYPE_GUEST_INVITE_START);
    window->guestData_ = c.game.guestData_[c.First()];
    return window;
}
Ref<SubForm> OpenLayout(const Command& c) {
    const Ref<SubForm> window = SubForm::Make(SubForm::TYPE_LAYOUT_CHANGE);
    window->map_ = c.game.GetNowMap();
    return window;
}
// The manager of a beaten rival asks for work, with a name of his own and the looks that the rival had.
Ref<SubForm> OpenRivalManager(const Command& c) {
    constexpr int MANAGER = GuestData::CATEGORY_MANAGER;
    // A fresh clerk is made from the manager that GetEmployClerkData offers; looks and names are
    // then written over it, which leaves the rows of the table alone.
    const Ref<GuestData> manager = GuestData::CreateClerkData(*GuestData::GetEmployClerkData(MANAGER), true, false);
    manager->faceImg_ = c.player.rivalManagerAppear2_[UserData::RMMANAGER_APPEAR2_INITRIVALFACE];
    manager->bodyImg_ = c.player.rivalManagerAppear2_[UserData::RMMANAGER_APPEAR2_INITRIVALBODY];
    manager->gender_ = c.player.rivalManagerAppear2_[UserData::RMMANAGER_APPEAR2_INITRIVALGENDER];
    manager->name1_ = OneOf(GuestData::RANDOM_FAMILYNAME);
    // The first names are kept by gender, so gender_ has to be set before this line.
    manager->name2_ = OneOf(GuestData::RANDOM_NAME[static_cast<std::size_t>(manager->gender_)]);
    // With LIMIT_MANAGER reached the same manager still comes, but in the window that tells of the
    // failure.
    const bool isRoom = GuestData::GetCategoryNum(MANAGER) < GuestData::LIMIT_MANAGER;
    const Ref<SubForm> window =
        SubForm::Make(isRoom ? SubForm::TYPE_EVENT_RIVALMANAGER_APPEAR : SubForm::TYPE_EVENT_RIVALMANAGER_APPEARFAIL);
    window->guestData_ = manager;
    return window;
}

Ref<SubForm> OpenPresent(const Command& c) {
    const Ref<SubForm> window = SubForm::Make(SubForm::TYPE_EVENT_GET_OBJECT);
    window->value1_ = c.First();
    window->value2_ = c.Operand(2);
    return window;
}
// In honour of the player: around the first shop, at once, and whatever it takes otherwise.
Ref<SubForm> HoldFestival(const Command& c) {
    PolicyData& festival = c.game.policyData_[c.First()];
    // A festival that is already running is not started twice, and without a shop there is no
    // place for it; front() below relies on this check. The empty answer is allowed, as
    // ExecuteScript tests the window before pushing it.
    if (festival.state_ == PolicyData::STATE_ACTING || c.game.maps_.empty()) return nullptr;
    festival.ChangeState(PolicyData::STATE_ACTING);
    // The people are registered at the tile of the first shop in the list.
    c.player.RegistEventPeopleList(festival, c.game.mapchipTown_.At(c.game.maps_.front()->store_->address_));
    const Ref<SubForm> window = SubForm::Make(SubForm::TYPE_EVENT_FESTIVAL_HOLD);
    window->policyData_ = &festival;
    return window;
}

// --- Changes of the game

Ref<SubForm> StartEvent(const Command& c) {
    // Arguments and texts are passed on to the other event. Its window is answered but not marked
    // as opening in the table, so it is not put on the screen a second time.
    return c.game.ExecEvent(c.First(), c.args, c.argi);
}
Ref<SubForm> SetFlag(const Command& c) {
    // The operand is a mask, so one command can set several flags: 6 sets the bits worth 2 and 4
    // and leaves the others.
    c.game.Int(AppData::SAVEI_FLAG) |= c.First();
    return nullptr;
}
Ref<SubForm> ClearFlag(const Command& c) {
    // Takes the same mask as SetFlag and clears just those bits.
    c.game.Int(AppData::SAVEI_FLAG) &= ~c.First();
    return nullptr;
}
Ref<SubForm> ShowMainState(const Command& c) {
    c.game.ChangeViewState(c.player.isTownField_, TownViewState::STATE_MAIN); // the same number on the shop floor
    return nullptr;
}
Ref<SubForm> ShowWithdrawal(const Command& c) {
    c.game.ChangeViewState(true, TownViewState::STATE_WITHDRAWAL);
    return nullptr;
}
Ref<SubForm> ShowPark(const Command& c) {
    c.game.ShowParkOnOffer();
    return nullptr;
}
Ref<SubForm> LetRivalsAppear(const Command& c) {
    c.player.OnEventFlg(UserData::EVENTFLG_RIVAL_APPEAR);
    return nullptr;
}
Ref<SubForm> CheckNewGuests(const Command& c) {
    c.player.ChNewCustomerCome();
    return nullptr;
}
// Menu entries have two bits: open, and not yet looked at.
Ref<SubForm> OpenMenuEntry(const Command& c) {
    constexpr int ENTRIES = 15;
    // The operand is the entry's number, from 0 to 14: entry 2 has its open bit two places above
    // the first one and its other bit 15 places above that. A larger number would reach into the
    // second group.
    const std::int64_t open = UserData::EVENTFLG_MENUOPEN_ATTRACTION << c.First();
    // Asked before the bits are set below, or the entry would count as open already and its
    // message would not appear.
    if (!c.player.ChEventFlg(open)) MenuEntries::PopUpMenuAdd(c.First());
    c.player.OnEventFlg(open);
    // Set even if the entry was open before, so it is marked as not yet looked at once more.
    c.player.OnEventFlg(open << ENTRIES);
    return nullptr;
}
Ref<SubForm> ChangeCrowd(const Command& c) {
    c.player.AddFullCustomerValue(c.First(), false);
    return nullptr;
}
Ref<SubForm> StartSelling(const Command& c) {
    c.player.OnFlgSellStartGroup(c.First());
    return nullptr;
}

// --- Finds

// Whatever is known already, maybe from an earlier game, stays as it is: the answer is false.
template <auto Table, int State>
bool Discover(const Command& c) {
    // The operand is the place in the table that the template names.
    auto& entry = (c.game.*Table)[c.First()];
    // Some tables hold their rows directly, others, such as guestData_, hold references to them.
    // Where an entry can be dereferenced this gives the row behind it, otherwise the entry itself,
    // so the rest treats both alike.
    auto& row = [&]() -> auto& {
        if constexpr (requires { *entry; })
            return *entry;
        else
            return entry;
    }
    ();
    // Relies on the states being numbered in rising order of knowledge: a row that is already
    // further on is not set back.
    if (row.state_ >= State) return false;
    row.ChangeState(State);
    return true;
}
template <auto Table, int State>
Ref<SubForm> Find(const Command& c) {
    // The answer is dropped on purpose: these finds are made without a message, whether new or
    // not.
    Discover<Table, State>(c);
    return nullptr;
}
template <auto Table, int State, int Popup>
Ref<SubForm> FindAndTell(const Command& c) {
    // Reads name_ from the entry directly, so it suits tables that hold their rows themselves; one
    // of references would not compile here.
    if (Discover<Table, State>(c)) c.Announce(Popup, (c.game.*Table)[c.First()].name_);
    return nullptr;
}
Ref<SubForm> FindOpeningHours(const Command& c) {
    // Opening hours are announced by a text that is put together for them, which is why
    // FindAndTell does not serve.
    if (Discover<&AppData::openingHoursData_, OpeningHoursData::STATE_FINDED>(c))
        c.Announce(AppData::PUPID_GET_OPENHOUR, c.game.openingHoursData_[c.First()].GetOpeningHourStr());
    return nullptr;
}
// Of what is counted there is one more each time.
Ref<SubForm> FindShelf(const Command& c) {
    ShelfData& shelf = c.game.shelfData_[c.First()];
    // Whether the shelf is new has to be settled first, since Discover changes its state. A new
    // one is announced without AddShelf, a known one that is counted gets one more and is
    // announced, and a known one that is not counted passes in silence.
    const bool isNew = Discover<&AppData::shelfData_, ShelfData::STATE_FINDED>(c),
               isCounted = shelf.Check(ShelfData::FLAG_SHELF_NUMBER);
    if (!isNew && isCounted) shelf.AddShelf(1);
    if (isNew || isCounted) c.Announce(AppData::PUPID_GET_SHELF, shelf.name_);
    return nullptr;
}
Ref<SubForm> FindTenant(const Command& c) {
    TownTenantData& tenant = c.game.townTenantData_[c.First()];
    // Unlike shelves, every known tenant gets one more, whether or not it is announced afterwards.
    if (!Discover<&AppData::townTenantData_, TownTenantData::STATE_FINDED>(c)) tenant.AddTenant(1);
    if (tenant.IsOffered()) c.Announce(AppData::PUPID_GET_TOWNTENANT, tenant.name_);
    return nullptr;
}
Ref<SubForm> FindItem(const Command& c) {
    ItemData& item = c.game.itemData_[c.First()];
    // No Discover here: an item is added and announced each time, even if it is known.
    item.AddItem(true);
    c.Announce(AppData::PUPID_GET_ITEM, item.name_);
    return nullptr;
}
Ref<SubForm> FindItems(const Command& c) {
    ItemData& item = c.game.itemData_[c.First()];
    // The second operand is how many; the tab in the message below keeps the name and this number
    // apart.
    item.AddItem(true, c.Operand(2));
    c.Announce(AppData::PUPID_GET_ITEM_MULTIPLE, item.name_ + "\t" + std::to_string(c.Operand(2)));
    return nullptr;
}
Ref<SubForm> FindClerk(const Command& c) {
    GuestData& row = *c.game.guestData_[c.First()];
    const bool isRandom = row.Check(GuestData::FLAG_PARTTIMEJOB_CHARA | GuestData::FLAG_MANAGE_CHARA);
    // The clerk who is employed is a new record made from the row, so the table's own entry is not
    // the one that works in a shop.
    const Ref<GuestData> clerk = GuestData::CreateClerkData(row, isRandom, false);
    const bool waits = clerk->clerkCategory_ == GuestData::CATEGORY_MANAGER; // a shop has one, so for the next shop
    // The middle argument is false for a manager and true for all others.
    c.player.EmployClerk(clerk, !waits, 0);
    TrophyData::ReportStaff();
    // Read after EmployClerk, so that it tells where the clerk has ended up. Shops count from 0
    // inside and from 1 for the player: mapIndex_ 0 reads as shop 1. Without a shop it is the
    // waiting room.
    const std::string place = clerk->map_ ? TextDrawing::LT("<0>号店", clerk->map_->mapIndex_ + 1) : TextDrawing::LT("控室");
    c.Announce(AppData::PUPID_GET_CLERK, GuestData::GetName12(*clerk) + "\t" + place);
    return nullptr;
}
Ref<SubForm> FindRecipe(const Command& c) {
    const GoodsCombiData& recipe = c.game.goodsCombiData_[c.First()];
    // A recipe is announced by the name of the goods that it makes, not by a name of its own.
    if (Discover<&AppData::goodsCombiData_, GoodsCombiData::STATE_FINDED>(c))
        c.Announce(AppData::PUPID_GET_GOODSCOMBI, c.game.goodsData_[recipe.goods_product_].name_);
    return nullptr;
}

// --- All commands by their code

struct Entry {
    // Compared with the first number of a script line; the first entry that matches is used.
    int code;
    Run run;
    bool opens = false; // the window that it answers has yet to be put on the screen
};
// A new command needs a function of the type Run and a line here. Set opens if the function
// answers a window that it has not pushed itself: left out, the window would not show, and set for
// one already pushed, it would be pushed twice.
constexpr Entry COMMANDS[] = {
    {EventData::SCR_MONEY, GiveMoney},
    {EventData::SCR_HEART, GiveHearts},
    {EventData::SCR_COIN, GiveCoins},
    {EventData::SCR_EVENT, StartEvent},
    {EventData::SCR_TALK, Talk, true},
    {EventData::SCR_TALK_CHARA, TalkAs, true},
    {EventData::SCR_WAIT, Wait, true},
    {EventData::SCR_FLAG_ON, SetFlag},
    {EventData::SCR_FLAG_OFF, ClearFlag},
    {EventData::SCR_CHANGE_MAINFORM, OpenWithValue<SubForm::TYPE_CHANGE_MAINFORM>, true},
    {EventData::SCR_CHANGE_TOWNFORM, OpenWithValue<SubForm::TYPE_CHANGE_TOWNFORM>, true},
    {EventData::SCR_RETURN_MAINSTATE, ShowMainState},
    {EventData::SCR_NEWOPEN, OpenNewShopReport, true},
    {EventData::SCR_CLERKMANAGE, Open<SubForm::TYPE_CLERK_MANAGE_NEWOPEN>, true},
    {EventData::SCR_MOVE_REMOVAL, ShowWithdrawal},
    {EventData::SCR_BREAKING_NEWS, Open<SubForm::TYPE_EVENT_NEWS>, true},
    {EventData::SCR_RIVAL_APPEAR, LetRivalsAppear},
    {EventData::SCR_CH_NEWCUSTOMERCOME, CheckNewGuests},
    {EventData::SCR_RIVALMANAGER_APPEAR, OpenRivalManager, true},
    {EventData::SCR_TAX_WINDOW, Open<SubForm::TYPE_TOWN_ALL_MAYORREPORT_ANIME>, true},
    {EventData::SCR_MENUOPEN, OpenMenuEntry},
    {EventData::SCR_DISCOVEROPENINGHOURS, FindOpeningHours},
    {EventData::SCR_FULLCUSTOMER, ChangeCrowd},
    {EventData::SCR_SELLSTART_RANK, StartSelling},
    {EventData::SCR_STORE_GUIDELINE_WINDOW, Open<SubForm::TYPE_STORE_GUIDELINE>, true},
    {EventData::SCR_RANKUP_PRIZE_WINDOW, OpenPrize, true},
    {EventData::SCR_MENU_PROVIDE_WINDOW, OpenMenuOfShop, true},
    {EventData::SCR_INVITE_START_WINDOW, OpenInvitation, true},
    {EventData::SCR_CHANGE_LAYOUT, OpenLayout, true},
    {EventData::SCR_SELECT_GETCHANCE, ShowPark},
    {EventData::SCR_FADEOUT_TOWN, OpenWithValue<SubForm::TYPE_FADEOUT_TOWN>, true},
    {EventData::SCR_FADEIN_TOWN, OpenWithValue<SubForm::TYPE_FADEIN_TOWN>, true},
    {EventData::SCR_FADEOUTRELEASE_TOWN, Open<SubForm::TYPE_FADEOUTRELEASE_TOWN>, true},
    {EventData::SCR_STAFF_BUDGE, GiveBadges},
    {EventData::SCR_EVENT_REVIEW,
     [](const Command&) -> Ref<SubForm> {
         // Pushed here and answered as none, so whoever runs the script learns nothing of this
         // window.
         AppData::Push(SubForm::Make(FurtherScreens::TYPE_REVIEW));
         return nullptr;
     }},
    {EventData::SCR_EVENT_COINGET,
     [](const Command& c) -> Ref<SubForm> {
         // The window is pushed first and takes the amount as its value; then the same amount is
         // credited and announced by GiveCoins.
         AppData::Push(OpenWithValue<SubForm::TYPE_GETCOINBONUS>(c));
         return GiveCoins(c);
     }},
    {EventData::SCR_DISCOVER_SHELF, FindShelf},
    {EventData::SCR_DISCOVER_SHELFKEY, Find<&AppData::shelfData_, ShelfData::STATE_FINDED_KEY>},
    {EventData::SCR_DISCOVER_TOWNTENANT, FindTenant},
    {EventData::SCR_DISCOVER_GOODS, FindAndTell<&AppData::goodsData_, GoodsData::STATE_FINDED, AppData::PUPID_GET_GOODS>},
    {EventData::SCR_DISCOVER_ITEM, FindItem},
    {EventData::SCR_DISCOVER_ITEM_MULTIPLE, FindItems},
    {EventData::SCR_DISCOVER_MATERIAL, Find<&AppData::materialData_, MaterialData::STATE_FINDED>},
    {EventData::SCR_DISCOVER_GUEST, Find<&AppData::guestData_, GuestData::STATE_FINDED>},
    {EventData::SCR_DISCOVER_CLERK, FindClerk},
    {EventData::SCR_DISCOVER_GOODSCOMBI, FindRecipe},
    {EventData::SCR_DISCOVER_STOREFORM,
     FindAndTell<&AppData::storeFormData_, StoreFormData::STATE_UNFINDED_SELECTABLE, AppData::PUPID_GET_STOREFORM>},
    {EventData::SCR_DISCOVER_LAYOUT, FindAndTell<&AppData::layoutData_, LayoutData::STATE_FINDED, AppData::PUPID_GET_LAYOUT>},
    {EventData::SCR_DISCOVER_POLICY, Find<&AppData::policyData_, PolicyData::STATE_FINDED>},
    {EventData::SCR_DISCOVER_TROPHY, Find<&AppData::trophyData_, TrophyData::STATE_FINDED>},
    {EventData::SCR_PRESENT, OpenPresent, true},
    {EventData::SCR_FESTIVAL, HoldFestival, true},
};

} // namespace

// Runs one line: finds its command by the code, replaces the references, calls the function and
// puts a new window on the screen if the entry asks for it.
Ref<SubForm> EventScripts::ExecuteScript(const ScriptLine& line, const std::string& args, const Arguments& argi) {
    // Without this an empty line would be asked for its code in line[0].
    if (line.IsEmpty()) return nullptr;
    for (const Entry& entry : COMMANDS) {
        if (entry.code != line[0]) continue;
        // Done after the code has matched, so a line with an unknown code needs no arguments and
        // cannot throw for lack of them.
        const ScriptLine replaced = ReplaceReferences(line, argi);
        const Ref<SubForm> window = entry.run({replaced, args, argi});
        // The window is tested too, because a command marked as opening may answer none, as
        // HoldFestival does.
        if (entry.opens && window) AppData::Push(window);
        // Answered whether or not it was pushed here, so the caller also gets the window of an
        // event started by StartEvent.
        return window;
    }
    // An unknown code does nothing and gives the same answer as a command without a window.
    return nullptr;
}

} // namespace lumistra
