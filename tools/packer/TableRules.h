#pragma once
// Reads the packed tables as the game does, and checks what no single cell can tell: that rows fit each other and the game's
// rules. Reserved rows, which are called "-", must never be met in play.

#include "core/Array.h"
#include "tools/packer/DataTable.h"
#include "tools/packer/TalkBook.h"
#include "world/tables/columns/BillingColumns.h"
#include "world/tables/columns/ContestColumns.h"
#include "world/tables/columns/EventColumns.h"
#include "world/tables/columns/GoodsColumns.h"
#include "world/tables/columns/GoodsCombiColumns.h"
#include "world/tables/columns/GrowTypeColumns.h"
#include "world/tables/columns/GuestColumns.h"
#include "world/tables/columns/ItemColumns.h"
#include "world/tables/columns/LayoutColumns.h"
#include "world/tables/columns/MapchipColumns.h"
#include "world/tables/columns/MapchipTownColumns.h"
#include "world/tables/columns/MaterialColumns.h"
#include "world/tables/columns/OpeningHoursColumns.h"
#include "world/tables/columns/PolicyColumns.h"
#include "world/tables/columns/RankUpPrizeColumns.h"
#include "world/tables/columns/RouletteColumns.h"
#include "world/tables/columns/ShelfColumns.h"
#include "world/tables/columns/StoreFormColumns.h"
#include "world/tables/columns/TownMapColumns.h"
#include "world/tables/columns/TownTenantCategoryColumns.h"
#include "world/tables/columns/TownTenantColumns.h"
#include "world/tables/columns/TrophyColumns.h"

#include <set>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

namespace lumistra::packer {

class TableRules {
public:
    // Tables that are missing count as empty. A row that the game could not read is a SourceException.
    TableRules(const std::vector<DataTable>& tables, const TalkBook& talks, const RowNumbers& numbers);
    // All that is wrong, in one SourceException.
    void Check();

private:
    template <class... Records>
    using RowsOf = std::tuple<std::vector<Records>...>;

    template <class Record>
    void Read(const RowNumbers& numbers);
    template <class Record>
    const std::vector<Record>& Rows() const {
        return std::get<std::vector<Record>>(rows_);
    }
    const DataTable* Find(std::string_view table) const;
    int Length(std::string_view table) const;
    std::vector<std::vector<int>> NumbersOf(std::string_view table) const; // a table without records

    static bool IsReserved(const auto& row) { return row.name_ == "-"; }
    static bool IsNever(const Script& terms);

    // --- What a rule says: this must hold for the row, or its column is to blame.
    template <class Record>
    void Expect(const Record& row, bool holds, std::string_view column, std::string_view fault) {
        if (!holds) Add(Record::TABLE, row.id_, column, fault);
    }
    void Add(std::string_view table, int row, std::string_view column, std::string_view fault);
    // The number is a row of another table, or maybe -1.
    template <class Target, class Record>
    void ExpectRow(const Record& row, int number, std::string_view column, bool mayBeNone = false) {
        const bool exists = number >= 0 && number < std::ssize(Rows<Target>());
        Expect(row, exists || (mayBeNone && number == -1), column, std::to_string(number) + " is no row of " + Target::TABLE);
    }
    template <class Target, class Record>
    void ExpectRows(const Record& row, const Array<int>& numbers, std::string_view column) {
        for (const int number : numbers) ExpectRow<Target>(row, number, column);
    }

    void CheckCounts();
    void CheckAmounts();
    template <class Record>
    void CheckActions(const Record& row, const Script& script, std::string_view column);
    template <class Record>
    void CheckTerms(const Record& row, const Script& script, std::string_view column);
    void CheckScripts();
    void CheckEvents();
    void CheckShopChips();
    void CheckShelves();
    void CheckKitchen(const ShelfColumns& shelf);
    void CheckUse(const ShelfColumns& shelf);
    void CheckPeople();
    void CheckItems();
    void CheckGoods();
    void CheckWaysToGoods();
    void CheckRecipes();
    void CheckMaterials();
    void CheckForms();
    void CheckTown();
    void CheckPolicies();
    void CheckGoals();
    void CheckRanking();

    // --- Rows that the game's code looks for (TableRules_Wanted.cpp)
    template <class Record>
    void ExpectOne(std::string_view column, std::string_view what, const auto& isIt);
    void CheckWantedRows();
    void CheckWantedPeople();
    void CheckWantedBuildings();

    const std::vector<DataTable>& tables_;
    const TalkBook& talks_;
    const RowNumbers& numbers_;
    std::set<int> broughtGoods_; // by scripts
    RowsOf<BillingColumns, ContestColumns, EventColumns, GoodsColumns, GoodsCombiColumns, GrowTypeColumns, GuestColumns,
           ItemColumns, LayoutColumns, MapchipColumns, MapchipTownColumns, MaterialColumns, OpeningHoursColumns, PolicyColumns,
           RankUpPrizeColumns, RouletteColumns, ShelfColumns, StoreFormColumns, TownMapColumns, TownTenantCategoryColumns,
           TownTenantColumns, TrophyColumns>
        rows_;
    Faults faults_;
};

} // namespace lumistra::packer
