// Which kind of shop is to be opened on a plot in town. The town takes the money when it builds.

#include "EventIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/frame/Screens.h"
#include "game/lists/ShopFormList.h"
#include "game/map/TownForm.h"
#include "game/shops/ShopWindows.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/MapchipTown.h"

namespace lumistra {

namespace {

// Offers every kind of shop that is not in STATE_UNFINDED, with its price on the given plot, and
// hands the picked one to the town. Decide checks that the money suffices but takes none; it
// leaves the form in mapCreateStoreForm_ and closes with 0. Back closes without that answer and
// does not touch the town. The plot is held by reference and must outlive the window.
class ShopFormChoice : public ShopFormList {
public:
    explicit ShopFormChoice(const MapchipTown& plot) : plot_(plot) { type_ = TYPE_MAPCREATE_SHOP; }

private:
    const MapchipTown& plot_;

    std::string Title() const override { return "お店タイプの選択"; }
    bool IsListed(const StoreFormData& form) const override { return form.state_ != StoreFormData::STATE_UNFINDED; }
    int TouchFlags() const override { return TouchOption::FLAG_MARKER; }
    // Decide and PaintForm both ask here, so the price shown is the one that is checked.
    std::int64_t CostOf(const StoreFormData& form) const {
        constexpr bool IS_FIRST = false;
        return form.GetCostAt(plot_, IS_FIRST);
    }

    void Decide(int row) override {
        StoreFormData& form = Form(row);
        if (!AppData::GetInstance().save.ChPayMoney(CostOf(form))) return Refuse(EventIds::EVENT_NONE_MONEY);
        form.new_ = false;
        // Keeps a pointer and not a copy, so the form has to stay in place as long as the town
        // uses it.
        Screens::GetInstance().frmTown_->mapCreateStoreForm_ = &form;
        Close(0);
    }
    void Back() override { // who leaves has seen them all
        // Runs over the whole table, including kinds that are not listed, whereas Decide clears
        // only the picked one.
        for (StoreFormData& form : AppData::GetInstance().tables.storeFormData_) form.new_ = false;
        Close();
    }

    void PaintForm(Graphics& g, const StoreFormData& form, int y) const override {
        if (form.new_) Draw_newMark(g, 1, y + 11);
        NumberDrawing::Draw_star(g, 210, y + 2, form.xlsInit_starNum_, form.xlsInit_starNum_, RIGHT);
        DrawLabel(g, "費用:", 54, y + 18);
        const bool canPay = AppData::GetInstance().save.ChPayMoney(CostOf(form));
        NumberDrawing::Draw_moneyBill(g, PriceDigits(canPay), 210, y + 19, CostOf(form), 0, RIGHT);
    }
};

} // namespace

Ref<SubForm> MakeShopFormChoice(const MapchipTown& plot) {
    return New<ShopFormChoice>(plot);
}

} // namespace lumistra
