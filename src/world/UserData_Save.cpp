// The player's game as it is saved: one list of fields for writing and reading. People, plots and tenants are saved by number;
// they are found again when everything is there.

#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/save/SavedFields.h"
#include "world/tables/GuestData.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/Store.h"

#include <vector>

namespace lumistra {

namespace {

using Numbers = std::vector<std::int16_t>;

struct SavedPlot {
    std::int16_t type = 0, uid = 0;
};
struct SavedLinks {
    std::array<std::vector<SavedPlot>, 2> battle;
    std::int16_t researcher = -1;
    Numbers party, savedParty, newTenants;
};
SavedLinks loadedLinks; // from reading to DeserializeFinal

SavedLinks LinksOf(const UserData& player) {
    const auto uid = [](const Weak<GuestData>& clerk) { return static_cast<std::int16_t>(clerk ? clerk->uid_ : -1); };
    SavedLinks links;
    for (std::size_t side = 0; side < links.battle.size(); ++side)
        for (const Weak<Store>& store : player.mrRivalStoreList_[side])
            if (store)
                links.battle[side].push_back(
                    {static_cast<std::int16_t>(store->type_), static_cast<std::int16_t>(store->typeUId_)});
    links.researcher = uid(player.researchClerkData_);
    for (const Weak<GuestData>& clerk : player.searchJoinList_) links.party.push_back(uid(clerk));
    for (const Weak<GuestData>& clerk : player.searchJoinListSave_) links.savedParty.push_back(uid(clerk));
    for (const Ptr<TownTenantData>& tenant : player.townTenant_buildList_)
        links.newTenants.push_back(static_cast<std::int16_t>(tenant->id_));
    return links;
}

void Rows(auto& io, auto& list) {
    io.List(list, [](auto& io, auto& row) { io.Ints(row); });
}

void ShortRows(auto& io, auto& list) {
    io.List(list, [](auto& io, auto& number) { io.Short(number); });
}

void Plots(SaveWriter& io, const FastVector<Ref<Store>>& plots) {
    io.Short(plots.elementCount);
    for (const Ref<Store>& plot : plots) io.Object(*plot);
}

void Plots(SaveReader& io, FastVector<Ref<Store>>& plots) {
    int count = 0;
    io.Short(count);
    plots.RemoveAllElements();
    for (int i = 0; i < count; ++i) {
        const Ref<Store> plot = New<Store>(Store::TYPE_NONE, 0, 0);
        io.Object(*plot);
        plots.AddElement(plot);
    }
}

// Some lists stand behind a mark and are left out while they are empty.
void Optional(auto& io, auto& list, bool isEmpty, auto fields) {
    std::int16_t mark = isEmpty ? -1 : 0;
    io.Short(mark);
    if constexpr (std::remove_reference_t<decltype(io)>::READS) list = {};
    if (mark != -1) fields(io, list);
}

template <class Side>
bool IsEmpty(const std::array<Side, 2>& sides) {
    return sides[0].empty() && sides[1].empty();
}

void Battle(auto& io, auto& fighters, auto& plots) {
    Optional(io, fighters, IsEmpty(fighters), [](auto& io, auto& sides) {
        std::int16_t count = 2;
        io.Short(count);
        for (auto& side : sides) Rows(io, side);
    });
    Optional(io, plots, IsEmpty(plots), [](auto& io, auto& sides) {
        for (auto& side : sides) io.List(side, [](auto& io, auto& plot) { io.Short(plot.type), io.Short(plot.uid); });
    });
}

void Research(auto& io, auto& player, auto& links) {
    io.Ints(player.project_);
    for (auto& item : player.items_) io.Ints(item);
    io.Short(links.researcher);
    io.List(player.researchEffect_, [](auto& io, auto& effect) {
        io.Int(effect.kind), io.Int(effect.cnt), io.Int(effect.x), io.Int(effect.y);
        io.Int(effect.vx), io.Int(effect.vy), io.Int(effect.ay), io.Int(effect.icon);
    });
}

void Exploration(auto& io, auto& player, auto& links) {
    io.Ints(player.trip_);
    io.List(player.searchTresureList_, [](auto& io, auto& kind) { io.Int(kind); });
    Rows(io, player.searchObjList_);
    ShortRows(io, links.party);
    ShortRows(io, links.savedParty);
}

void Roulette(auto& io, auto& player) {
    io.Ints(player.turn_);
    io.Floats(player.motion_);
    io.List(player.rouletteDataList_, [](auto& io, auto& candidate) { io.Short(candidate.data), io.Short(candidate.rate); });
}

void Fields(auto& io, auto& player, auto& links) {
    io.Short(player.nowMapIndex_);
    io.Ints(player.researchPoint_);
    io.Shorts(player.trophy_);
    Plots(io, player.storeList_);
    Rows(io, player.storeLeaveList_);
    io.Ints(player.run_);
    io.List(player.trainStationAddressList_, [](auto& io, auto& tile) { io.Places(tile); });
    io.List(player.trainStationPosList_, [](auto& io, auto& pos) { io.Object(pos); });
    io.Int(player.eventActFlg_), io.Int(player.eventActFlg2_);
    io.Ints(player.company_);
    for (auto& month : player.records_)
        for (auto& heading : month) io.Ints(heading);
    io.Bool(player.isTownField_);
    io.Ints(player.monthReport_);
    Rows(io, player.historyAchieveList_);
    Rows(io, player.mainGetItemList_);
    Optional(io, player.mrGetItemList_, player.mrGetItemList_.empty(),
             [](auto& io, auto& pages) { io.List(pages, [](auto& io, auto& page) { Rows(io, page); }); });
    io.Ints(player.presents_);
    io.Longs(player.rivalLevel_);
    Battle(io, player.fighters_, links.battle);
    io.Bool(player.isWithdrawalProc_), io.Bool(player.isWithdrawalProcRival_);
    Research(io, player, links);
    io.Ints(player.mayor_);
    Exploration(io, player, links);
    Rows(io, player.eventPolicyList_);
    Rows(io, player.eventPeopleList_);
    io.Ints(player.trophyTermValue_);
    io.Ints(player.rivalManager_);
    io.Ints(player.rise_);
    io.Ints(player.invitation_);
    io.Longs(player.year_);
    Roulette(io, player);
    io.Ints(player.miniMenu_);
    std::int16_t paramCount = FIELDS_OF<UserData::Growth>;
    io.Short(paramCount);
    io.Ints(player.growth_);
    ShortRows(io, links.newTenants);
    for (Vector3D* pos : {&UserData::camera_pos, &UserData::camera_old_pos, &UserData::camera_cursor_pos}) io.Object(*pos);
}

void MoreFields(auto& io, auto& player) {
    io.Short(player.cnt_mapChange_);
    for (auto& currency : player.recordRp_)
        for (auto& month : currency) io.Ints(month);
}

std::vector<Weak<GuestData>> FindClerks(const UserData& player, const Numbers& uids) {
    std::vector<Weak<GuestData>> clerks;
    for (const int uid : uids)
        if (const Ref<GuestData> clerk = player.GetClerkData(uid)) clerks.push_back(clerk);
    return clerks;
}

Ref<Store> FindPlot(const UserData& player, const SavedPlot& saved) {
    for (const Ref<Store>& store : player.storeList_)
        if (store->type_ == saved.type && store->typeUId_ == saved.uid) return store;
    return nullptr;
}

} // namespace

void UserData::Serialize(OutputStream& stream) const {
    SaveWriter io(stream);
    const SavedLinks links = LinksOf(*this);
    Fields(io, *this, links);
}

void UserData::Serialize_add2(OutputStream& stream) const {
    SaveWriter io(stream);
    MoreFields(io, *this);
}

void UserData::Deserialize(InputStream& stream) {
    AppData& game = AppData::GetInstance();
    SaveReader io(stream);
    Fields(io, *this, loadedLinks);

    // The first version wrote more tenants than there are.
    Numbers& tenants = loadedLinks.newTenants;
    if (game.Get_saveDataVersion() == 0 && tenants.size() > game.townTenantData_.size())
        tenants.resize(game.townTenantData_.size());
    townTenant_buildList_.clear();
    for (const int tenant : tenants) townTenant_buildList_.push_back(&game.townTenantData_[tenant]);

    game.newGame_.newGameTownMapData_ = &GetTownMapData();
    for (const Ref<Store>& store : storeList_) store->Update_popularGeneration();
}

void UserData::Deserialize_add2(InputStream& stream) {
    SaveReader io(stream);
    MoreFields(io, *this);
}

void UserData::DeserializeFinal() {
    const SavedLinks links = std::exchange(loadedLinks, {});
    for (std::size_t side = 0; side < links.battle.size(); ++side) {
        auto& stores = mrRivalStoreList_[side];
        auto& fighters = fighters_[side];
        stores.clear();
        for (const SavedPlot& saved : links.battle[side]) {
            // Both lists of a side run side by side.
            if (const Ref<Store> store = FindPlot(*this, saved))
                stores.push_back(store);
            else if (stores.size() < fighters.size())
                fighters.erase(fighters.begin() + static_cast<std::ptrdiff_t>(stores.size()));
        }
    }
    for (std::size_t side = 0; side < links.battle.size(); ++side)
        if (mrRivalStoreList_[side].empty() || fighters_[side].size() != mrRivalStoreList_[side].size())
            rivalLevel_.state = MRRIVALCOMMONSTATE_NONE; // there is nobody to fight
    std::int32_t& station = run_.nextStation;
    station = RuleMath::Clamp<int>(station, 0, static_cast<int>(trainStationPosList_.size()));
    researchClerkData_ = GetClerkData(links.researcher);
    searchJoinList_ = FindClerks(*this, links.party);
    searchJoinListSave_ = FindClerks(*this, links.savedParty);
}

} // namespace lumistra
