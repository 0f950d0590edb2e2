/*
 * Notes in which month a player first meets each guest, product, recipe, menu entry, event and the
 * like, and reports what was met late or not at all. Look walks the tables of the running game
 * through ForAll and writes months into kinds_. Print, CountMissing and MissedBy read only kinds_,
 * so they know no more than the last Look saw. Look belongs after each month, in order, as the
 * first month it is given for a row stays.
 */
#include "benchmarks/years/Encounters.h"

#include "game/menu/MenuEntries.h"
#include "world/AppData.h"
#include "world/tables/ContestData.h"
#include "world/tables/EventData.h"
#include "world/tables/GoodsCombiData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/LayoutData.h"
#include "world/tables/MaterialData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"

#include <algorithm>
#include <array>
#include <ostream>
#include <set>

namespace lumistra::bench {

namespace {

constexpr const char* RESERVED = "-"; // rows that wait for content of their own
// Events for the unlucky, for a second game, and for who plays in another way.
constexpr std::array NOT_FOR_ALL = {"help_loss",     "savings",   "taken_over", "winter_cakes", "losing_battle", "night_shift",
                                    "full_cupboard", "savings_2", "savings_3",  "savings_4",    "savings_5"};
constexpr int SERVICE = 0;           // what guests pay for where nothing is sold
constexpr int FIRST_OWN_EVENT = 200; // those before it are started by code
constexpr int MONTHS = 12;

// Calls visit(kind, row, name, has it been met) for all that a player can meet.
void ForAll(auto visit) {
    const AppData& app = AppData::GetInstance();
    // Serves tables whose rows share the names id_ and name_. Guests, goods, recipes, menu and
    // events have conditions of their own and are walked separately.
    const auto look = [&](const char* kind, const auto& rows, auto isMet) {
        for (const auto& row : rows)
            if (row.name_ != RESERVED) visit(kind, row.id_, row.name_, isMet(row));
    };
    const auto isKnown = [](const auto& row) { return row.state_ != 0; };
    for (const Ref<GuestData>& guest : app.tables.guestData_)
        if (guest->GuestColumns::charaType_ == GuestData::CHARATYPE_GUEST)
            visit("guests", guest->id_, guest->GuestColumns::name1_, guest->state_ == GuestData::STATE_FINDED);
    look("things", app.tables.shelfData_, isKnown);
    for (const GoodsData& goods : app.tables.goodsData_)
        if (goods.name_ != RESERVED && goods.id_ != SERVICE)
            visit("goods", goods.id_, goods.name_, goods.state_ == GoodsData::STATE_FINDED);
    for (const GoodsCombiData& recipe : app.tables.goodsCombiData_) {
        // A recipe has no name of its own here and takes that of its product, which is found by
        // its position in goodsData_.
        const GoodsData& product = app.tables.goodsData_[recipe.goods_product_];
        if (product.name_ != RESERVED) visit("recipes", recipe.id_, product.name_, isKnown(recipe));
    }
    // Closed entries are not visited at all, so a menu entry gets a row only once it is open, and
    // is met at once. It can be absent but not unmet.
    for (int category = MenuEntries::MENU_BUILD; category <= MenuEntries::MENU_ELSE; ++category)
        for (const MenuEntries::Entry* entry : MenuEntries::OfCategory(category)) // that are open
            visit("menu", entry->id, MenuEntries::MENU_STR.at(entry->id), true);
    look("materials", app.tables.materialData_, isKnown);
    look("policies", app.tables.policyData_, isKnown);
    look("contests", app.tables.contestData_, isKnown);
    look("forms", app.tables.storeFormData_,
         [](const StoreFormData& form) { return form.state_ == StoreFormData::STATE_FINDED; });
    look("looks", app.tables.layoutData_, isKnown);
    for (const Ref<EventData>& event : app.tables.eventData_)
        if (event && event->id_ >= FIRST_OWN_EVENT && !event->execsScript_.IsEmpty())
            visit("events", event->id_, event->name_, app.events.CheckAlreadyEvent(event->id_));
}

} // namespace

// Returns the names first met in this look, each after a space, or an empty text. The first look
// also reports all that is known from the start.
std::string Encounters::Look(int month) {
    std::string news;
    ForAll([&](const char* kind, int row, const std::string& name, bool isMet) {
        // Creates the row even if it is not met yet, so that Print and CountMissing can tell what
        // is still to come.
        Entry& entry = kinds_[kind][row];
        entry.name = name;
        if (!isMet || entry.month != NEVER) return;
        entry.month = month;
        news += " " + name;
    });
    return news;
}

void Encounters::Print(std::ostream& out) const {
    for (const auto& [kind, rows] : kinds_) {
        std::map<int, std::string> byYear;
        // Months count from 0: 0 to 11 are year 1, and month 30 is year 3 (30 / 12 + 1). What was
        // not met keeps NEVER as its key.
        for (const auto& [row, entry] : rows) byYear[entry.month == NEVER ? NEVER : entry.month / MONTHS + 1] += " " + entry.name;
        out << kind << ":\n";
        for (const auto& [year, names] : byYear)
            out << (year == NEVER ? "  never    " : "  year " + std::to_string(year) + "  ") << names << "\n";
    }
}

// Goods and the recipe that makes them share a name and count once.
int Encounters::CountMissing() const {
    // A set of names, so a name that is missing under several kinds counts once. NOT_FOR_ALL is
    // compared by name as well, whatever the kind.
    std::set<std::string> missing;
    for (const auto& [kind, rows] : kinds_)
        for (const auto& [row, entry] : rows)
            if (entry.month == NEVER && std::ranges::count(NOT_FOR_ALL, entry.name) == 0) missing.insert(entry.name);
    return static_cast<int>(missing.size());
}

// Lists what was met here before the month but not by the other player up to its last look. With
// month 24, a policy met here in month 5 is listed if the other never met it, but not if the other
// met it in month 30.
std::string Encounters::MissedBy(const Encounters& other, int month) const {
    std::string missed;
    // Both sides need a row of each of these kinds, because at() throws for a kind that no look
    // has filled.
    for (const char* kind : {"menu", "materials", "policies", "looks"})
        for (const auto& [row, entry] : kinds_.at(kind)) {
            const auto& rows = other.kinds_.at(kind);
            const auto found = rows.find(row);
            // A menu entry that stayed closed for the other has no row there, hence the test for
            // the end.
            if (entry.month < month && (found == rows.end() || found->second.month == NEVER)) missed += " " + entry.name;
        }
    return missed;
}

} // namespace lumistra::bench
