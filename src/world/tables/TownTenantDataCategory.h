#pragma once
// A category of buildings in town: what the mayor wants to build, has planned and has built of it.

#include "core/Ref.h"
#include "world/save/SavedFields.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"
#include "world/tables/columns/TownTenantCategoryColumns.h"

#include <string_view>

namespace lumistra {

class TownTenantDataCategory : public TownTenantCategoryColumns, public SavedRecord<TownTenantDataCategory> {
public:
    TownTenantDataCategory() { Init(); }
    explicit TownTenantDataCategory(std::string_view line);

    int buildDemand_ = 0; // how much the mayor wants it
    int buildPlanNum_ = 0, buildNum_ = 0;
    int buildLimitLv_ = 0; // the highest rank of its buildings that technology allows

    void Init();
    // The mayor builds something of the category, if he can pay it. Answers what, or none.
    static Ptr<TownTenantData> Build(const Tile& address, TownTenantDataCategory& townTenantDataCategory, int storeType);
    // One of the tenants of this rank, or none. What replaces a station building must be of its kind.
    static Ptr<TownTenantData> GetTownTenantDataFromCategoryAndRank(const TownTenantDataCategory& townTenantDataCategory,
                                                                    int rank,
                                                                    const TownTenantData* base_townTenantData = nullptr);

    static void SavedFields(auto& io, auto& self) {
        io.Short(self.state_), io.Bool(self.new_), io.Short(self.buildDemand_), io.Short(self.buildPlanNum_);
        io.Short(self.buildNum_), io.Short(self.buildLimitLv_);
    }
};

} // namespace lumistra
