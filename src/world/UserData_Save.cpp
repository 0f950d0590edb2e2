// The player's game as it is saved: one list of fields for writing and reading. People, plots and tenants are saved by number;
// they are found again when everything is there.

#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/save/SavedFields.h"
#include "world/tables/GuestData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/Store.h"

#include <vector>

namespace lumistra {

namespace {

using Numbers = std::vector<std::int16_t>;

// Names a plot by its type together with its number; FindPlot compares both.
struct SavedPlot {
    std::int16_t type = 0, uid = 0;
};
// Stands in for the pointers that a save cannot hold. A researcher of -1 means that nobody is at
// work.
struct SavedLinks {
    std::array<std::vector<SavedPlot>, 2> battle;
    std::int16_t researcher = -1;
    Numbers party, savedParty, newTenants;
};
// Shared by the whole program, so only one game can be in the middle of loading. DeserializeFinal
// empties it again.
SavedLinks loadedLinks; // from reading to DeserializeFinal

// Turns the weak references of the player's game into numbers without changing the game.
SavedLinks LinksOf(const UserData& player) {
    const auto uid = [](const Weak<GuestData>& clerk) { return static_cast<std::int16_t>(clerk ? clerk->uid_ : -1); };
    SavedLinks links;
    // Plots that no longer exist are left out here, but the fighters are saved in full. If one of
    // three plots is gone, two plots and three fighters are saved, and DeserializeFinal then ends
    // the battle because the numbers differ.
    for (std::size_t side = 0; side < links.battle.size(); ++side)
        for (const Weak<Store>& store : player.battle.mrRivalStoreList_[side])
            if (store)
                links.battle[side].push_back(
                    {static_cast<std::int16_t>(store->type_), static_cast<std::int16_t>(store->typeUId_)});
    links.researcher = uid(player.research.researchClerkData_);
    const auto uidsOf = [&uid](const std::vector<Weak<GuestData>>& party) { // without those who have left the company
        Numbers uids;
        for (const Weak<GuestData>& clerk : party)
            if (clerk) uids.push_back(uid(clerk));
        return uids;
    };
    links.party = uidsOf(player.exploration.searchJoinList_);
    links.savedParty = uidsOf(player.exploration.searchJoinListSave_);
    // Tenants are pointers into the tenant table; their id serves as the index there when
    // Deserialize finds them again.
    for (const Ptr<TownTenantData>& tenant : player.town.townTenant_buildList_)
        links.newTenants.push_back(static_cast<std::int16_t>(tenant->id_));
    return links;
}

// For lists of plain records whose fields are handled as whole numbers, one record after the
// other.
void Rows(auto& io, auto& list) {
    io.List(list, [](auto& io, auto& row) { io.Ints(row); });
}

void ShortList(auto& io, auto& list) {
    io.List(list, [](auto& io, auto& number) { io.Short(number); });
}

// Writing and reading plots need two overloads, chosen by the kind of stream, because reading has
// to create the objects first. Both must agree on a short count followed by the plots.
void Plots(SaveWriter& io, const FastVector<Ref<Store>>& plots) {
    io.Short(plots.elementCount);
    for (const Ref<Store>& plot : plots) io.Object(*plot);
}

void Plots(SaveReader& io, FastVector<Ref<Store>>& plots) {
    int count = 0;
    io.Short(count);
    // Without this, loading over a running game would add the saved plots to those already there.
    plots.RemoveAllElements();
    for (int i = 0; i < count; ++i) {
        // A blank plot is made first since io.Object fills an object that already exists.
        const Ref<Store> plot = New<Store>(Store::TYPE_NONE, 0, 0);
        io.Object(*plot);
        plots.AddElement(plot);
    }
}

// Some lists stand behind a mark and are left out while they are empty.
void Optional(auto& io, auto& list, bool isEmpty, auto fields) {
    // When writing, the mark is -1 for an empty list and 0 otherwise. When reading, this first
    // value is replaced by the one from the stream, so what the list held before does not matter.
    std::int16_t mark = isEmpty ? -1 : 0;
    io.Short(mark);
    // Clears the list in both cases, so one that was left out ends up empty and does not keep old
    // entries. The test is made at compile time because the list is const when writing, and the
    // assignment would not compile.
    if constexpr (std::remove_reference_t<decltype(io)>::READS) list = {};
    if (mark != -1) fields(io, list);
}

// As soon as one side has entries, both sides are written, since the reader expects two lists
// behind the mark.
template <class Side>
bool IsEmpty(const std::array<Side, 2>& sides) {
    return sides[0].empty() && sides[1].empty();
}

// Fighters and plots each have a mark of their own, so either can be missing without the other.
// The plots go through the links and become references in DeserializeFinal.
void Battle(auto& io, auto& fighters, auto& plots) {
    Optional(io, fighters, IsEmpty(fighters), [](auto& io, auto& sides) {
        std::int16_t count = 2; // always; ignored when read
        io.Short(count);
        for (auto& side : sides) Rows(io, side);
    });
    Optional(io, plots, IsEmpty(plots), [](auto& io, auto& sides) {
        for (auto& side : sides) io.List(side, [](auto& io, auto& plot) { io.Short(plot.type), io.Short(plot.uid); });
    });
}

void Research(auto& io, auto& player, auto& links) {
    io.Ints(player.research.project_);
    // No count is written here, so the number of items must be the same when the save is read.
    for (auto& item : player.research.items_) io.Ints(item);
    io.Short(links.researcher);
    io.List(player.research.researchEffect_, [](auto& io, auto& effect) {
        io.Int(effect.kind), io.Int(effect.cnt), io.Int(effect.x), io.Int(effect.y);
        io.Int(effect.vx), io.Int(effect.vy), io.Int(effect.ay), io.Int(effect.icon);
    });
}

// The two parties are read into the links as numbers, because the staff may not be there yet at
// this point.
void Exploration(auto& io, auto& player, auto& links) {
    io.Ints(player.exploration.trip_);
    io.List(player.exploration.searchTresureList_, [](auto& io, auto& kind) { io.Int(kind); });
    Rows(io, player.exploration.searchObjList_);
    ShortList(io, links.party);
    ShortList(io, links.savedParty);
}

void Roulette(auto& io, auto& player) {
    io.Ints(player.roulette.turn_);
    io.Floats(player.roulette.motion_);
    io.List(player.roulette.rouletteDataList_,
            [](auto& io, auto& candidate) { io.Short(candidate.data), io.Short(candidate.rate); });
}

// The order of these calls is the format of the first block. A field put in between would shift
// everything behind it in existing saves; what came later stands in MoreFields for that reason.
void Fields(auto& io, auto& player, auto& links) {
    io.Short(player.camera.nowMapIndex_);
    io.Ints(player.purse.researchPoint_);
    io.Shorts(player.reputation.trophy_);
    Plots(io, player.town.storeList_);
    Rows(io, player.staff.storeLeaveList_);
    io.Ints(player.train.run_);
    io.List(player.train.trainStationAddressList_, [](auto& io, auto& tile) { io.Places(tile); });
    io.List(player.train.trainStationPosList_, [](auto& io, auto& pos) { io.Object(pos); });
    io.Int(player.company.eventActFlg_), io.Int(player.company.eventActFlg2_);
    io.Ints(player.company.figures_);
    // Months and headings are written without counts, so their numbers are part of the format.
    for (auto& month : player.purse.records_)
        for (auto& heading : month) io.Ints(heading);
    io.Bool(player.camera.isTownField_);
    io.Ints(player.report.monthReport_);
    Rows(io, player.reputation.historyAchieveList_);
    Rows(io, player.report.mainGetItemList_);
    // Three levels: a list of pages, each a list of records, and all of it behind the mark for an
    // empty list.
    Optional(io, player.report.mrGetItemList_, player.report.mrGetItemList_.empty(),
             [](auto& io, auto& pages) { io.List(pages, [](auto& io, auto& page) { Rows(io, page); }); });
    io.Ints(player.report.presents_);
    io.Longs(player.battle.rivalLevel_);
    Battle(io, player.battle.fighters_, links.battle);
    io.Bool(player.battle.isWithdrawalProc_), io.Bool(player.battle.isWithdrawalProcRival_);
    Research(io, player, links);
    io.Ints(player.mayor.mayor_);
    Exploration(io, player, links);
    Rows(io, player.arrivals.eventPolicyList_);
    Rows(io, player.arrivals.eventPeopleList_);
    io.Ints(player.reputation.trophyTermValue_);
    io.Ints(player.staff.rivalManager_);
    io.Ints(player.reputation.rise_);
    io.Ints(player.arrivals.invitation_);
    io.Longs(player.purse.year_);
    Roulette(io, player);
    io.Ints(player.camera.miniMenu_);
    // When reading, the number lands in this local variable and is not used; how much of growth_
    // is read does not depend on it.
    std::int16_t growthFields = FIELDS_OF<TownGrowth::Growth>; // the same
    io.Short(growthFields);
    io.Ints(player.town.growth_);
    ShortList(io, links.newTenants);
    // These positions are static members of Camera and not part of the player object, so
    // PlayerState::Clear does not reset them, while loading overwrites them.
    for (Vector3D* pos : {&Camera::camera_pos, &Camera::camera_old_pos, &Camera::camera_cursor_pos}) io.Object(*pos);
}

// The second block, read and written apart from the first. As in Fields, the order is the format
// and the loops carry no counts.
void MoreFields(auto& io, auto& player) {
    io.Short(player.camera.cnt_mapChange_);
    for (auto& currency : player.purse.recordRp_)
        for (auto& month : currency) io.Ints(month);
}

// Keeps the order of the numbers and drops those for which the staff has nobody, so the party may
// come out shorter than it was saved.
std::vector<Weak<GuestData>> FindClerks(const UserData& player, const Numbers& uids) {
    std::vector<Weak<GuestData>> clerks;
    for (const int uid : uids)
        if (const Ref<GuestData> clerk = player.staff.GetClerkData(uid)) clerks.push_back(clerk);
    return clerks;
}

// Gives the first plot that matches, or null if the town has none; DeserializeFinal relies on null
// to drop the fighter as well.
Ref<Store> FindPlot(const UserData& player, const SavedPlot& saved) {
    for (const Ref<Store>& store : player.town.storeList_)
        if (store->type_ == saved.type && store->typeUId_ == saved.uid) return store;
    return nullptr;
}

} // namespace

void UserData::Serialize(OutputStream& stream) const {
    SaveWriter io(stream);
    // The numbers are collected now, so the save shows the references as they stand at this
    // moment.
    const SavedLinks links = LinksOf(*this);
    Fields(io, *this, links);
}

void UserData::Serialize_add2(OutputStream& stream) const {
    SaveWriter io(stream);
    MoreFields(io, *this);
}

// The first half of loading. Battle plots, researcher and parties remain as numbers in loadedLinks
// until DeserializeFinal is called.
void UserData::Deserialize(InputStream& stream) {
    AppData& game = AppData::GetInstance();
    SaveReader io(stream);
    Fields(io, *this, loadedLinks);

    // The first version wrote more tenants than there are.
    Numbers& tenants = loadedLinks.newTenants;
    // Cuts off the surplus at the end, since each number is used below as an index into the tenant
    // table.
    if (game.save.Get_saveDataVersion() == 0 && tenants.size() > game.tables.townTenantData_.size())
        tenants.resize(game.tables.townTenantData_.size());
    town.townTenant_buildList_.clear();
    for (const int tenant : tenants) town.townTenant_buildList_.push_back(&game.tables.townTenantData_[tenant]);

    // Must follow Fields, because the mayor's data, from which the town map is taken, has just
    // been read there.
    game.save.newGame_.newGameTownMapData_ = &mayor.GetTownMapData();
    for (const Ref<Store>& store : town.storeList_) store->Update_popularGeneration();
}

void UserData::Deserialize_add2(InputStream& stream) {
    SaveReader io(stream);
    MoreFields(io, *this);
}

// The second half of loading, to be called once staff and plots are both in place. Numbers that
// lead to nobody are dropped or become empty references.
void UserData::DeserializeFinal() {
    // Takes the links and leaves an empty set behind, so nothing of this load can slip into the
    // next one.
    const SavedLinks links = std::exchange(loadedLinks, {});
    for (std::size_t side = 0; side < links.battle.size(); ++side) {
        auto& stores = battle.mrRivalStoreList_[side];
        auto& fighters = battle.fighters_[side];
        stores.clear();
        // The number of plots found so far is also the index of the fighter in question. With
        // plots A, B and C and B missing, one plot has been found when B fails, so fighter 1 is
        // erased; C then lines up with the fighter that used to be number 2.
        for (const SavedPlot& saved : links.battle[side]) {
            // Both lists of a side run side by side.
            if (const Ref<Store> store = FindPlot(*this, saved))
                stores.push_back(store);
            else if (stores.size() < fighters.size())
                fighters.erase(fighters.begin() + static_cast<std::ptrdiff_t>(stores.size()));
        }
    }
    // Checked after both sides are finished: one side without plots, or with unequal lists, is
    // enough to end the battle.
    for (std::size_t side = 0; side < links.battle.size(); ++side)
        if (battle.mrRivalStoreList_[side].empty() || battle.fighters_[side].size() != battle.mrRivalStoreList_[side].size())
            battle.rivalLevel_.state = battle.MRRIVALCOMMONSTATE_NONE; // there is nobody to fight
    std::int32_t& station = train.run_.nextStation;
    station = RuleMath::Clamp<int>(station, 0, static_cast<int>(train.trainStationPosList_.size()));
    research.researchClerkData_ = staff.GetClerkData(links.researcher);
    exploration.searchJoinList_ = FindClerks(*this, links.party);
    exploration.searchJoinListSave_ = FindClerks(*this, links.savedParty);
}

} // namespace lumistra
