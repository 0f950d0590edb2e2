// The commands of the scripts: a function for each, and below them the table that finds it by its code.

#include "core/Errors.h"
#include "world/AppData.h"
#include "world/Chance.h"
#include "world/UserData.h"
#include "world/Words.h"
#include "world/events/Stage.h"
#include "world/shop/Map.h"
#include "world/tables/EventData.h"
#include "world/tables/GoodsCombiData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/LayoutData.h"
#include "world/tables/MaterialData.h"
#include "world/tables/MenuNames.h"
#include "world/tables/OpeningHoursData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TrophyData.h"

#include <algorithm>
#include <iterator>

namespace lumistra {

namespace {

// A command at work: its line with all references replaced, and what it was started with.
struct Command {
    // The four references are only valid during the call: line refers to a temporary copy that
    // ends with it. A command that wants something for later has to copy it.
    const ScriptLine& line;
    const std::string& args;
    const EventScripts::Arguments& argi;
    const ScriptSpeaker& speaker;
    // Filled in by default, so whoever starts a command gives only the four members above.
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();

    // Index 0 is the command's code, so operands count from 1.
    int Operand(int index) const { return line[index]; }
    int First() const { return line[1]; }
    void Announce(int popup, const std::string& text) const { game.popups.AddPopupMessage(popup, text); }
    // Passes the amount twice, as text with separators and as a number.
    void AnnounceAmount(int popup) const { game.popups.AddPopuupMessageSpObj(popup, Words::CommaSeparate(First()), First()); }
};
using Run = void (*)(const Command& c);

// Fails loudly instead of running a command with a made-up value. The message for index 3 of two
// arguments ends in 3/2.
std::int32_t ArgumentOf(const EventScripts::Arguments& argi, int index) {
    if (argi.empty()) throw OutOfRangeException("スクリプトの実行に失敗しました。整数引数への参照が null です。");
    if (index < std::ssize(argi)) return argi[index];
    throw OutOfRangeException("スクリプトの実行に失敗しました。整数引数への参照番号が範囲外です。" + std::to_string(index) + "/" +
                              std::to_string(argi.size()));
}

// The smallest numbers stand for the arguments of the script.
ScriptLine ReplaceReferences(const ScriptLine& line, const EventScripts::Arguments& argi) {
    // Works on a copy, because the line belongs to the tables and may run again with other
    // arguments.
    ScriptLine replaced = line;
    // Starts behind the code, which is never a reference. ARGUMENT_FIRST + 2, for example, is
    // replaced by argi[2].
    for (int i = 1; i < line.Length(); ++i)
        if (line[i] <= EventData::ARGUMENT_LAST) replaced[i] = ArgumentOf(argi, line[i] - EventData::ARGUMENT_FIRST);
    return replaced;
}

// --- Gifts

void GiveMoney(const Command& c) {
    // A negative amount is taken away without a message: -500 becomes SubMoney(500). An amount of
    // 0 goes the other way and is announced.
    if (c.First() < 0) {
        // Widened before the sign changes, as the smallest 32-bit number has no positive
        // counterpart in 32 bits.
        c.game.save.SubMoney(-std::int64_t{c.First()}, Purse::RECORD_ID_EVENT);
    } else {
        c.game.save.AddMoney(c.First(), Purse::RECORD_ID_EVENT);
        c.AnnounceAmount(PopupMessages::PUPID_GET_MONEY);
    }
}
void GiveHearts(const Command& c) {
    c.player.purse.AddResearchPoint(Purse::RP_HEART, c.First());
    c.AnnounceAmount(PopupMessages::PUPID_GET_HEART);
}
void GiveCoins(const Command& c) {
    c.player.purse.AddResearchPoint(Purse::RP_COIN, c.First());
    c.AnnounceAmount(PopupMessages::PUPID_GET_COIN);
}
void GiveBadges(const Command& c) {
    // The same counter that YearResult::TakeBonus raises.
    c.player.company.figures_.badges += c.First();
    c.Announce(PopupMessages::PUPID_GET_STAFFBUDGE, std::to_string(c.First()));
}

// --- What only shows something

void TalkAs(const Command& c) {
    // Operands 2 and 3 name who talks, in place of the speaker that the script was started with.
    Stage::Now().TalkAs(c.First(), c.args, {c.Operand(2), c.Operand(3)});
}
// Makes a plain function of Run's form from a member function of Stage, so the table can name the
// scene directly. The operands are ignored.
template <auto Thing>
void Show(const Command&) {
    (Stage::Now().*Thing)();
}
// Like Show, but hands on the first operand, so the line must have one.
template <auto Thing>
void ShowWithValue(const Command& c) {
    (Stage::Now().*Thing)(c.First());
}

// --- Shops, guests and presents

// The manager of a beaten rival asks for work, with a name of his own and the looks that the rival had.
void LetRivalManagerAsk(const Command& c) {
    constexpr int MANAGER = GuestData::CATEGORY_MANAGER;
    const Ref<GuestData> manager =
        GuestData::CreateClerkData(*GuestData::GetEmployClerkData(MANAGER), GuestData::BY_CHANCE, GuestData::EXPERIENCED);
    manager->faceImg_ = c.player.staff.rivalManager_.rivalFace;
    manager->bodyImg_ = c.player.staff.rivalManager_.rivalBody;
    manager->gender_ = c.player.staff.rivalManager_.rivalGender;
    // The names come after the gender, because the list of first names is chosen by it.
    manager->name1_ = OneOf(GuestData::RANDOM_FAMILYNAME);
    manager->name2_ = OneOf(GuestData::RANDOM_NAME[manager->gender_]);
    // Unlike FindClerk, this does not call EmployClerk: the stage gets the manager, and whether
    // there are still fewer managers than the limit.
    Stage::Now().RivalManager(manager, GuestData::GetCategoryNum(MANAGER) < GuestData::LIMIT_MANAGER);
}

// --- Changes of the game

// The entries that scripts open, in the order of their event flags.
constexpr int NO_ENTRY = -1;
// The operand of SCR_MENUOPEN is both the index here and the number of bits by which the first
// flag is shifted: 2 means MENU_CLERK_POWERUP and the flag two bits above the first. An entry put
// in between would move all later ones to other flags, so even those without a menu entry keep
// their row.
constexpr int MENU_ENTRIES[] = {MenuNames::MENU_BUILD_TOWN,
                                MenuNames::MENU_BUILD_LAYOUT,
                                MenuNames::MENU_CLERK_POWERUP,
                                MenuNames::MENU_CLERK_SEARCH,
                                MenuNames::MENU_MANAGE_GUIDELINE,
                                MenuNames::MENU_MANAGE_RESEARCH,
                                MenuNames::MENU_SHOP_DEMAND,
                                MenuNames::MENU_SHOP_LUCKYBAG,
                                MenuNames::MENU_SHOP_COIN,
                                MenuNames::MENU_SHOP_ITEM,
                                NO_ENTRY, // trophies
                                NO_ENTRY, // the list of staff
                                MenuNames::MENU_MANAGE_ADVERTISE,
                                MenuNames::MENU_ELSE_RECIPE,
                                MenuNames::MENU_SHOP_STOREFORM};
// Breaks the build when the number of rows no longer fits the flags. Two rows that have changed
// places go unnoticed.
static_assert(Company::EVENTFLG_MENUOPEN_ATTRACTION << (std::size(MENU_ENTRIES) - 1) ==
              Company::EVENTFLG_MENUOPEN_SHOP_STOREFORM);

// Each has two flags: open, and not yet looked at.
void OpenMenuEntry(const Command& c) {
    // A number outside the table counts as one without an entry, which only means that nothing is
    // announced.
    const int entry = c.First() >= 0 && c.First() < std::ssize(MENU_ENTRIES) ? MENU_ENTRIES[c.First()] : NO_ENTRY;
    const std::int64_t open = Company::EVENTFLG_MENUOPEN_ATTRACTION << c.First();
    // Asked before the flag is set below; the other way round, nothing would ever be announced.
    if (entry != NO_ENTRY && !c.player.company.ChEventFlg(open))
        c.Announce(PopupMessages::PUPID_GET_MENU, Words::LT(MenuNames::MENU_STR.at(entry)));
    c.player.company.OnEventFlg(open);
    // Set each time, so an entry that was open before counts as not yet looked at again.
    c.player.company.OnEventFlg(Company::JustOpened(open));
}

// --- Finds

// Nothing is forgotten: what is known better already, maybe from an earlier game, stays so. True: it was not known.
template <auto Table, int State>
bool Discover(const Command& c) {
    // Evens out the tables: guests are held by reference, the others as records.
    auto& row = RowOf((c.game.tables.*Table)[c.First()]);
    // States are compared as numbers, so this relies on their constants rising with how well
    // something is known. A row already at State or above is not touched.
    if (row.state_ >= State) return false;
    row.ChangeState(State);
    return true;
}
// Drops the result of Discover, which gives it the form that the table of commands needs. The find
// is not announced.
template <auto Table, int State>
void Find(const Command& c) {
    Discover<Table, State>(c);
}
// Announces the find even if it was known before; FindRecipe is the one that keeps quiet then.
template <auto Table, int State, int Popup>
void FindAndTell(const Command& c) {
    Discover<Table, State>(c);
    c.Announce(Popup, (c.game.tables.*Table)[c.First()].name_);
}
void FindOpeningHours(const Command& c) {
    // Has its own function because its text comes from GetOpeningHourStr and not from a name_.
    Discover<&MasterData::openingHoursData_, OpeningHoursData::STATE_FINDED>(c);
    c.Announce(PopupMessages::PUPID_GET_OPENHOUR, c.game.tables.openingHoursData_[c.First()].GetOpeningHourStr());
}
// Of what is counted there is one more each time.
void FindShelf(const Command& c) {
    ShelfData& shelf = c.game.tables.shelfData_[c.First()];
    // Discover has to stand first: it changes the state of a new shelf and so skips AddShelf,
    // which is only for shelves that were known already. Without FLAG_SHELF_NUMBER a repeated find
    // changes nothing, though it is still announced.
    if (!Discover<&MasterData::shelfData_, ShelfData::STATE_FINDED>(c) && shelf.Check(ShelfData::FLAG_SHELF_NUMBER))
        shelf.AddShelf(1);
    c.Announce(PopupMessages::PUPID_GET_SHELF, shelf.name_);
}
void FindTenant(const Command& c) {
    TownTenantData& tenant = c.game.tables.townTenantData_[c.First()];
    // No flag is asked as for shelves: each find of a known tenant adds one.
    if (!Discover<&MasterData::townTenantData_, TownTenantData::STATE_FINDED>(c)) tenant.AddTenant(1);
    c.Announce(PopupMessages::PUPID_GET_TOWNTENANT, tenant.name_);
}
void FindItem(const Command& c) {
    ItemData& item = c.game.tables.itemData_[c.First()];
    // Items do not go through Discover; every find is added, known or not.
    item.AddItem(true);
    c.Announce(PopupMessages::PUPID_GET_ITEM, item.name_);
}
void FindItems(const Command& c) {
    ItemData& item = c.game.tables.itemData_[c.First()];
    item.AddItem(true, c.Operand(2));
    // The tab separates the texts for two placeholders, the name and the number.
    c.Announce(PopupMessages::PUPID_GET_ITEM_MULTIPLE, item.name_ + "\t" + std::to_string(c.Operand(2)));
}
void FindClerk(const Command& c) {
    // The operand must name a row that exists, since the reference is followed unchecked.
    GuestData& row = *c.game.tables.guestData_[c.First()];
    // Stands where LetRivalManagerAsk passes BY_CHANCE: rows for part-timers and managers are
    // patterns for new people, while others are taken as they are.
    const bool isRandom = row.Check(GuestData::FLAG_PARTTIMEJOB_CHARA | GuestData::FLAG_MANAGE_CHARA);
    const Ref<GuestData> clerk = GuestData::CreateClerkData(row, isRandom, GuestData::EXPERIENCED);
    const bool waits = clerk->clerkCategory_ == GuestData::CATEGORY_MANAGER; // for the next shop: managers only trade places
    c.player.staff.EmployClerk(clerk, !waits);
    TrophyData::ReportStaff();
    Staff::Announce(*clerk);
}
void FindRecipe(const Command& c) {
    // The operand is the recipe's row; the message names the product, which is looked up in the
    // table of goods.
    const GoodsCombiData& recipe = c.game.tables.goodsCombiData_[c.First()];
    // A recipe that is known already is passed over without a message.
    if (Discover<&MasterData::goodsCombiData_, GoodsCombiData::STATE_FINDED>(c))
        c.Announce(PopupMessages::PUPID_GET_GOODSCOMBI, c.game.tables.goodsData_[recipe.goods_product_].name_);
}

// --- All commands by their code

struct Entry {
    int code;
    Run run;
};
// Searched from the top by code, so the order is free, but of two rows with the same code only the
// first would run. SCR_DELAY has no row, because the loop over a whole script handles it before a
// single line gets here. SCR_EVENT runs the other event at once, with the same arguments and
// speaker; a delay in there puts off only that event's rest, and the calling script goes straight
// on.
constexpr Entry COMMANDS[] = {
    {EventData::SCR_MONEY, GiveMoney},
    {EventData::SCR_HEART, GiveHearts},
    {EventData::SCR_COIN, GiveCoins},
    {EventData::SCR_EVENT, [](const Command& c) { c.game.events.ExecEvent(c.First(), c.args, c.argi, c.speaker); }},
    {EventData::SCR_TALK, [](const Command& c) { Stage::Now().Talk(c.First(), c.args, c.speaker); }},
    {EventData::SCR_TALK_CHARA, TalkAs},
    {EventData::SCR_WAIT, ShowWithValue<&Stage::Wait>},
    {EventData::SCR_FLAG_ON, [](const Command& c) { c.game.save.Int(GameSave::SAVEI_FLAG) |= c.First(); }},
    {EventData::SCR_FLAG_OFF, [](const Command& c) { c.game.save.Int(GameSave::SAVEI_FLAG) &= ~c.First(); }},
    {EventData::SCR_CHANGE_MAINFORM, ShowWithValue<&Stage::ChangeToFloor>},
    {EventData::SCR_CHANGE_TOWNFORM, ShowWithValue<&Stage::ChangeToTown>},
    {EventData::SCR_RETURN_MAINSTATE, Show<&Stage::ReturnToView>},
    {EventData::SCR_NEWOPEN, [](const Command& c) { Stage::Now().NewShop(*c.game.world.maps_.back()->store_); }},
    {EventData::SCR_CLERKMANAGE, Show<&Stage::StaffOfNewShop>},
    {EventData::SCR_MOVE_REMOVAL, Show<&Stage::Withdrawal>},
    {EventData::SCR_BREAKING_NEWS, Show<&Stage::News>},
    {EventData::SCR_RIVAL_APPEAR, [](const Command& c) { c.player.company.OnEventFlg(Company::EVENTFLG_RIVAL_APPEAR); }},
    {EventData::SCR_CH_NEWCUSTOMERCOME, [](const Command& c) { c.player.arrivals.ChNewCustomerCome(); }},
    {EventData::SCR_RIVALMANAGER_APPEAR, LetRivalManagerAsk},
    {EventData::SCR_TAX_WINDOW, Show<&Stage::MayorBudget>},
    {EventData::SCR_MENUOPEN, OpenMenuEntry},
    {EventData::SCR_DISCOVEROPENINGHOURS, FindOpeningHours},
    {EventData::SCR_FULLCUSTOMER, [](const Command& c) { c.player.company.AddFullCustomerValue(c.First()); }},
    {EventData::SCR_SELLSTART_RANK, [](const Command& c) { c.player.company.OnFlgSellStartGroup(c.First()); }},
    {EventData::SCR_STORE_GUIDELINE_WINDOW, Show<&Stage::Guide>},
    {EventData::SCR_RANKUP_PRIZE_WINDOW, Show<&Stage::RankPrize>},
    {EventData::SCR_MENU_PROVIDE_WINDOW, [](const Command& c) { Stage::Now().Dishes(c.game.world.GetNowMap()); }},
    {EventData::SCR_INVITE_START_WINDOW, [](const Command& c) { Stage::Now().Invitation(c.game.tables.guestData_[c.First()]); }},
    {EventData::SCR_CHANGE_LAYOUT, [](const Command& c) { Stage::Now().Remodelling(c.game.world.GetNowMap()); }},
    {EventData::SCR_SELECT_GETCHANCE, [](const Command& c) { Stage::Now().ParkOnOffer(c.player.town.removalStoreAddress_); }},
    {EventData::SCR_FADEOUT_TOWN, ShowWithValue<&Stage::DarkenTown>},
    {EventData::SCR_FADEIN_TOWN, ShowWithValue<&Stage::LightTown>},
    {EventData::SCR_FADEOUTRELEASE_TOWN, Show<&Stage::EndDarkness>},
    {EventData::SCR_STAFF_BUDGE, GiveBadges},
    {EventData::SCR_EVENT_REVIEW, Show<&Stage::Review>},
    {EventData::SCR_EVENT_COINGET,
     [](const Command& c) {
         // The scene gets the number first; GiveCoins then adds the coins and announces them as
         // for SCR_COIN.
         Stage::Now().Coins(c.First());
         GiveCoins(c);
     }},
    {EventData::SCR_DISCOVER_SHELF, FindShelf},
    {EventData::SCR_DISCOVER_SHELFKEY, Find<&MasterData::shelfData_, ShelfData::STATE_FINDED_KEY>},
    {EventData::SCR_DISCOVER_TOWNTENANT, FindTenant},
    {EventData::SCR_DISCOVER_GOODS,
     FindAndTell<&MasterData::goodsData_, GoodsData::STATE_FINDED, PopupMessages::PUPID_GET_GOODS>},
    {EventData::SCR_DISCOVER_ITEM, FindItem},
    {EventData::SCR_DISCOVER_ITEM_MULTIPLE, FindItems},
    {EventData::SCR_DISCOVER_MATERIAL, Find<&MasterData::materialData_, MaterialData::STATE_FINDED>},
    {EventData::SCR_DISCOVER_GUEST, Find<&MasterData::guestData_, GuestData::STATE_FINDED>},
    {EventData::SCR_DISCOVER_CLERK, FindClerk},
    {EventData::SCR_DISCOVER_GOODSCOMBI, FindRecipe},
    {EventData::SCR_DISCOVER_STOREFORM,
     FindAndTell<&MasterData::storeFormData_, StoreFormData::STATE_UNFINDED_SELECTABLE, PopupMessages::PUPID_GET_STOREFORM>},
    {EventData::SCR_DISCOVER_LAYOUT,
     FindAndTell<&MasterData::layoutData_, LayoutData::STATE_FINDED, PopupMessages::PUPID_GET_LAYOUT>},
    {EventData::SCR_DISCOVER_POLICY, Find<&MasterData::policyData_, PolicyData::STATE_FINDED>},
    {EventData::SCR_DISCOVER_TROPHY, Find<&MasterData::trophyData_, TrophyData::STATE_FINDED>},
};

} // namespace

void EventScripts::ExecuteScript(const ScriptLine& line, const std::string& args, const Arguments& argi,
                                 const ScriptSpeaker& speaker) {
    if (line.IsEmpty()) return;
    // A code without a row is skipped silently, and the script goes on with its next line.
    const Entry* const entry = std::ranges::find(COMMANDS, line[0], &Entry::code);
    // References are replaced only once a command is found, so a missing argument throws only for
    // codes that have a row. The copy with the replaced operands lives until run returns, which is
    // as long as Command refers to it.
    if (entry != std::end(COMMANDS)) entry->run({ReplaceReferences(line, argi), args, argi, speaker});
}

} // namespace lumistra
