// Rows that must exist because the game's code looks for them, by a number or by what they are.

#include "tools/packer/TableRules.h"

#include <algorithm>

namespace lumistra::packer {

// At least one fitting row is wanted; several are fine. A missing row has no number, so the report
// goes to row 0, and an empty table is passed over. The column only tells where to look and has no
// part in the search.
template <class Record>
void TableRules::ExpectOne(std::string_view column, std::string_view what, const auto& isIt) {
    const std::vector<Record>& rows = Rows<Record>();
    if (!rows.empty() && std::ranges::none_of(rows, isIt)) Add(Record::TABLE, 0, column, "there is no " + std::string(what));
}

void TableRules::CheckWantedRows() {
    // Saved games tell events by their numbers, and code takes the next one of several wordings.
    constexpr std::pair<std::size_t, std::string_view> EVENTS[] = {
        {50, "search_add_comment4"}, {100, "research_comment1"}, {150, "itemuse_not2"}, {199, "review_receive"}};
    const auto& events = Rows<EventColumns>();
    // A number beyond the end is skipped: with 120 events, 50 and 100 are tested, 150 and 199 are
    // not. A row inserted above 50 shifts all four, so new events belong after the last of these.
    for (const auto& [number, name] : EVENTS)
        if (number < events.size())
            Expect(events[number], events[number].name_ == name, "key",
                   "event " + std::to_string(number) + " is " + std::string(name));

    // These rows are fetched by fixed positions, so each needs the size test before it. Moving
    // rows in these tables moves other ones into these places.
    constexpr std::size_t PLAIN_GROUND = 34, PLAIN_RACK = 13, SERVICE = 0;
    if (const auto& chips = Rows<MapchipTownColumns>(); PLAIN_GROUND < chips.size())
        Expect(chips[PLAIN_GROUND], chips[PLAIN_GROUND].Check(MapchipTownColumns::FLAG_PLAIN), "flag_",
               "this row stands in for missing chips: plain ground");
    if (const auto& shelves = Rows<ShelfColumns>(); PLAIN_RACK < shelves.size())
        Expect(shelves[PLAIN_RACK], shelves[PLAIN_RACK].Check(ShelfColumns::FLAG_STOCKSHELF), "flag_",
               "this row is an ordinary rack for goods");
    if (const auto& goods = Rows<GoodsColumns>(); SERVICE < goods.size())
        Expect(goods[SERVICE], goods[SERVICE].setGoodsType_ == GoodsColumns::SETGOODSTYPE_NONE, "setGoodsType_",
               "the first goods are what guests pay for where nothing is sold: 0");

    constexpr int FIRST_RANK_UP = 2;
    // The list is tested for being empty before its first entry is read. Only that entry counts: a
    // drawn prize whose list begins with 3 does not help.
    ExpectOne<RankUpPrizeColumns>("appearGoalRank_", "drawn prize for the first ranks", [](const RankUpPrizeColumns& prize) {
        return prize.appearType_ == RankUpPrizeColumns::APPEARTYPE_RANDOM && !prize.appearGoalRank_.IsEmpty() &&
               prize.appearGoalRank_[0] <= FIRST_RANK_UP;
    });
    ExpectOne<TrophyColumns>("termMode_", "goal for the national ranking, with which a game begins",
                             [](const TrophyColumns& goal) { return goal.termMode_ == TrophyColumns::TERMMODE_YEAR_RANKING; });
    // CheckPolicies reports a second policy of a single type, while this loop reports a type that
    // has none.
    for (const int type :
         {PolicyColumns::TYPE_POPULATION_UP, PolicyColumns::TYPE_LANDPRICE_UP, PolicyColumns::TYPE_GUEST_WALLET_UP,
          PolicyColumns::TYPE_GUEST_ENERGY, PolicyColumns::TYPE_TOWNTENANTBUILD_SPEEDUP, PolicyColumns::TYPE_TAX_INCREASE,
          PolicyColumns::TYPE_TAX_CUT})
        ExpectOne<PolicyColumns>("type_", "policy of type " + std::to_string(type),
                                 [type](const PolicyColumns& policy) { return policy.type_ == type; });
}

void TableRules::CheckWantedPeople() {
    using Person = GuestColumns;
    constexpr int RANKS = 7, FIRST_GUESTS = 4;
    // The hero may have further flags, but the two below are compared with the whole of flag_, so
    // one flag more or less hides them from the search.
    ExpectOne<Person>("flag_", "hero: 64", [](const Person& person) { return person.Check(Person::FLAG_HERO_CHARA); });
    ExpectOne<Person>("flag_", "figure for windows: 32 alone",
                      [](const Person& person) { return person.flag_ == Person::FLAG_WININFO_CHARA; });
    ExpectOne<Person>("flag_", "first helper: 9",
                      [](const Person& person) { return person.flag_ == (Person::FLAG_INIT | Person::FLAG_PARTTIMEJOB_CHARA); });
    // Two kinds of models with seven ranks each make 14 rows. The first helper has FLAG_INIT as
    // well and so does not count as a model.
    for (const int model : {Person::FLAG_MANAGE_CHARA, Person::FLAG_PARTTIMEJOB_CHARA})
        for (int rank = 0; rank < RANKS; ++rank)
            ExpectOne<Person>("rankId_", "model with flag " + std::to_string(model) + " of rank " + std::to_string(rank),
                              [=](const Person& person) { return person.flag_ == model && person.rankId_ == rank; });
    // Both conditions must hold: a known person who is no guest does not count. Three such guests
    // are reported, four are enough.
    const auto known = std::ranges::count_if(Rows<Person>(), [](const Person& person) {
        return person.charaType_ == Person::CHARATYPE_GUEST && person.Check(Person::FLAG_INIT);
    });
    if (!Rows<Person>().empty() && known < FIRST_GUESTS)
        Add(Person::TABLE, 0, "flag_", "a new game needs four kinds of guests that are known");
}

void TableRules::CheckWantedBuildings() {
    using Building = TownTenantColumns;
    using Category = TownTenantCategoryColumns;
    constexpr int SIZES = StoreFormColumns::SCALES;
    // Reserved buildings do not count, even if their category and rank would fit.
    const auto expect = [this](std::string_view what, int category, int rank) {
        ExpectOne<Building>("type_", what, [=](const Building& building) {
            return building.type_ == category && building.typeRank_ == rank && !IsReserved(building);
        });
    };
    // The sizes 0 to SIZES - 1 serve as ranks, so a higher SCALES asks for another row here.
    for (int size = 0; size < SIZES; ++size) expect("own shop of size " + std::to_string(size), Category::ID_MYSTORE, size);
    expect("vacant plot", Category::ID_VACANT, 0);
    expect("first park", Category::ID_PARK, 0);
    ExpectOne<Building>("flag_", "road: 4", [](const Building& building) { return building.Check(Building::FLAG_ROAD); });
    ExpectOne<Building>("flag_", "sea: 128", [](const Building& building) { return building.Check(Building::FLAG_SEA); });
    // Whatever the mayor may build, its category must also have a building of rank 0 that is not
    // reserved; that one need not have FLAG_MAYORBUILD.
    for (const Building& building : Rows<Building>())
        if (building.Check(Building::FLAG_MAYORBUILD))
            expect("smallest building of category " + std::to_string(building.type_), building.type_, 0);
}

} // namespace lumistra::packer
