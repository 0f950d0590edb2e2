// Which material a larder is to keep: one that stands in a shop, or one that is about to be built.

#include "EventIds.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/Screens.h"
#include "game/goods/GoodsWindows.h"
#include "game/lists/ListWindow.h"
#include "game/map/GameForm.h"
#include "game/map/TownForm.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/MaterialData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/Store.h"

#include <vector>

namespace lumistra {

namespace {

// Lets the player choose the material of a larder and shows how much of each the shop needs and
// can keep. SetUp collects the known materials and the dishes this shop can offer; rows and footer
// work out need and room from these and from the shop's shelves. A standing larder is changed in
// Follow, after the question from Decide has been accepted. Without a larder, Decide puts the
// choice into ShelfData::buildMaterialData and starts building.
class MaterialList : public ListWindow {
public:
    MaterialList(const Ref<Map>& shop, const Ref<Shelf>& larder) : shop_(shop), larder_(larder) {
        type_ = larder ? TYPE_MATERIAL_SELECT : TYPE_MATERIAL_SELECT_BUILD;
    }

private:
    const Ref<Map> shop_;
    const Ref<Shelf> larder_; // none while the player builds one
    std::vector<Ptr<MaterialData>> materials_;
    std::vector<Ptr<const GoodsData>> dishes_; // that the shop knows

    // Count() and the rows follow materials_, so row numbers are places in that list and not ids
    // of materials.
    Rows GetRows() const override { return {19, 67, 196, 19, 7}; }
    int Count() const override { return static_cast<int>(materials_.size()); }
    // The row is not checked, so callers must stay below Count().
    MaterialData& Material(int row) const { return *materials_[row]; }

    void SetUp() override {
        AppData& game = AppData::GetInstance();
        // The lists hold pointers into the game's tables, so the entries must stay where they are
        // while the window is open.
        for (MaterialData& material : game.tables.materialData_)
            if (material.state_ != MaterialData::STATE_UNFINDED) materials_.push_back(&material);
        for (const GoodsData& goods : game.tables.goodsData_)
            if (goods.state_ == GoodsData::STATE_FINDED && GoodsData::IsCanAppear(shop_->store_->GetStoreFormData(), goods) &&
                goods.IsDish())
                dishes_.push_back(&goods);
    }

    // --- Choosing
    bool Follow() override {
        // The question is pushed only when there is a larder, so larder_ is set once an answer of
        // 0 arrives. The material is read from select_, which must still be the row that was asked
        // about.
        if (Answer(dialog_) != 0) return false;
        larder_->ChangeMaterial(Material(select_));
        AppData::GetInstance().events.ExecEvent(EventIds::EVENT_CHANGE_MATERIAL, Material(select_).name_);
        Close();
        return true;
    }
    void Decide(int row) override {
        // Done for any decision, even one that is then declined: the player has seen the list by
        // now.
        ForgetNews();
        MaterialData& chosen = Material(row);
        if (!larder_) {
            // Set before GoMainForm, as the build state is to find the choice there.
            ShelfData::buildMaterialData = &chosen;
            return Screens::GetInstance().frmTown_->GoMainForm(shop_->mapIndex_, GameForm::STATE_BUILD);
        }
        const MaterialData& present = larder_->GetMaterialData();
        // The larder keeps this material already. Closing here spares the player a question about
        // discarding what would be replaced by itself.
        if (present.id_ == chosen.id_) return Close();
        // The tab separates the two names: the chosen one fills <0> and the present one, which is
        // lost, fills <1>.
        Push(dialog_ = MakeQuestion(LT("<0>に入替えます。<br><1>は破棄されます。", chosen.name_ + "\t" + present.name_)));
    }
    void Back() override {
        ForgetNews();
        Close();
    }
    static void ForgetNews() {
        for (MaterialData& material : AppData::GetInstance().tables.materialData_) material.new_ = false;
    }

    // --- What the shop needs
    static int AmountIn(const GoodsData& goods, const MaterialData& material) {
        int amount = 0;
        // The two arrays run in parallel, so material_num_ must be at least as long as
        // material_data_. A material listed twice is added up: with ids 4, 9, 4 and amounts 1, 2,
        // 3, material 4 gives 1 + 3 = 4.
        for (int i = 0; i < goods.material_data_.Length(); ++i)
            if (goods.material_data_[i] == material.id_) amount += goods.material_num_[i];
        return amount;
    }
    int NeedOf(const MaterialData& material) const {
        int need = 0;
        // Counted per shelf, so the same goods on two racks count twice. Shelves without goods
        // return null and are skipped.
        for (const Ref<Shelf>& shelf : shop_->shelfList_)
            if (const GoodsData* const goods = shelf->GetGoodsData()) need += AmountIn(*goods, material);
        // Dishes are on no rack, so they come from the list made in SetUp, once each.
        for (const Ptr<const GoodsData> dish : dishes_) need += AmountIn(*dish, material);
        return need;
    }
    struct Larders {
        int count = 0;
        int room = 0; // units that they can still take
    };
    Larders LardersOf(const MaterialData& material) const {
        Larders larders;
        for (const Ref<Shelf>& shelf : shop_->shelfList_) {
            // Larders for other materials are left out, even empty ones, because their space is
            // not available to this material.
            if (!shelf->IsKind(MapchipData::SPSHELFINFO_WAREHOUSE) || shelf->material_.id != material.id_) continue;
            ++larders.count;
            // Two larders with 10 and 30 units have room for twice the maximum less 40.
            larders.room += Shelf::MATERIALNUM_MAX - shelf->material_.count;
        }
        return larders;
    }

    // --- Picture
    void Paint(Graphics& g) override {
        WindowDrawing::DrawWindow2(g, 238, 218, "材料を選択");
        WindowDrawing::DrawBox3(g, 12, 61, 222, 204);
        DrawLabel(g, "名前", 64, 45, SC_WINDOW_BLACK, CENTERED);
        DrawLabel(g, "店内", 136, 45, SC_WINDOW_BLACK, CENTERED);
        DrawLabel(g, "仕入れ/1個", 217, 45, SC_WINDOW_BLACK, RIGHT, 62);
        WindowDrawing::DrawVerticalScroll(g, 226, 62, 5, 143, scrollValue_, Count() - 1, GetRows().visible);
        PaintRows(g);
        // select_ points to no material while the list is empty, so the footer is left out then.
        if (Count() > 0) PaintNeed(g, Material(select_));
    }
    void PaintRow(Graphics& g, int row, int y) const override {
        const MaterialData& material = Material(row);
        Icons::Draw_icon(g, 21, y + 2, Icons::ICON_MATERIAL, material.icon_);
        // Materials that nothing in the shop uses appear in grey but can still be chosen. The need
        // is worked out anew for each row at each painting, so NeedOf should stay cheap.
        DrawLabel(g, material.name_, 39, y + 3, NeedOf(material) > 0 ? SC_WINDOW_BLACK : SC_WINDOW_GRAY, LEFT, 76);
        if (material.new_) Draw_newMark(g, 1, y + 4);
        // This is the capacity of the larders for this material, not their present stock:
        // half-empty larders count in full.
        NumberDrawing::DrawNumImage(g, DARK_DIGITS, Shelf::MATERIALNUM_MAX * LardersOf(material).count, 148, y + 5, 0,
                                    Graphics::ANCHOR_RIGHT);
        // stockCost_ is the price of a full load, so it is divided to get that of one unit. The
        // division is between integers and drops the remainder.
        const int price = material.stockCost_ / Shelf::MATERIALNUM_MAX;
        const bool canPay = AppData::GetInstance().save.ChPayMoney(price);
        NumberDrawing::Draw_moneyBill(g, PriceDigits(canPay), 210, y + 5, price, 1, Graphics::ANCHOR_RIGHT);
    }
    void PaintNeed(Graphics& g, const MaterialData& material) const {
        const int size = Jp() ? 12 : 10;
        constexpr int SELLS_GOODS = 1; // of StoreFormData::TYPENAME; no such shop has a larder so far
        // Decides the layout of the footer: the need alone in the middle, or the need on the left
        // with the free room on the right.
        const bool showsRoom = shop_->store_->GetStoreFormData().typeName_ == SELLS_GOODS;
        DrawString2_colorAndFontSize(g, LT("<co=FFF061>必要な商品:</co> <0>種", NeedOf(material)), showsRoom ? 16 : 120, 216,
                                     SC_WINDOW_WHITE, size, showsRoom ? LEFT : CENTERED);
        if (showsRoom)
            DrawString2_colorAndFontSize(
                g, LT("<co=FFF061>満ﾀﾝ:</co><0>個使用", NumberDrawing::CommaSeparate(LardersOf(material).room)), 224, 216,
                SC_WINDOW_WHITE, size, RIGHT);
    }
};

} // namespace

// A null larder is allowed and means that the larder is still to be built; the constructor picks
// the window type by it.
Ref<SubForm> MakeMaterialList(const Ref<Map>& shop, const Ref<Shelf>& larder) {
    return New<MaterialList>(shop, larder);
}

} // namespace lumistra
