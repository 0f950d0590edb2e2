// The rules for what stands in shops and in the town, for people, goods and goals.

#include "tools/packer/TableRules.h"

#include "world/tables/EventData.h"

#include <algorithm>
#include <limits>
#include <numeric>
#include <set>
#include <span>

namespace lumistra::packer {

namespace {

bool Holds(const Array<int>& list, int number) {
    return std::ranges::find(list, number) != list.end();
}
// Adding starts from 0, so an empty list gives 0 and fails the tests below that want a sum above
// 0.
int Sum(const auto& numbers) {
    return std::accumulate(numbers.begin(), numbers.end(), 0);
}

// The till's icon lies inside the range from kiln to refrigerator and has to be taken out: 10 and
// 12 pass, 11 does not. The range relies on the order of the icon numbers, so an icon inserted
// between the two ends counts as a cooking one.
bool IsCookIcon(int icon) {
    return icon >= ShelfColumns::SETICON_COOK_KILN && icon <= ShelfColumns::SETICON_COOK_REFRIGERATOR &&
           icon != ShelfColumns::SETICON_REGI;
}

// Racks, stands and tables have room for the small pictures of some kinds of goods.
bool IsDrawnIn(int place, int icon) {
    using Goods = GoodsColumns;
    // A display takes three kinds of pictures and a cooking place two, the other cases one each. A
    // place without a case accepts every picture, so a new kind of place is unrestricted until it
    // gets a case here.
    switch (place) {
    case Goods::SETGOODSTYPE_DISPLAY:
        return icon == Goods::ICONTYPE_MAIN_GAMESHOP || icon == Goods::ICONTYPE_MAIN_BREAD || icon == Goods::ICONTYPE_MAIN_BOOK;
    case Goods::SETGOODSTYPE_PAINTING: return icon == Goods::ICONTYPE_MAIN_PAINTING;
    case Goods::SETGOODSTYPE_STONESTATUE: return icon == Goods::ICONTYPE_MAIN_STONESTATUE;
    case Goods::SETGOODSTYPE_GLASSCASE: return icon == Goods::ICONTYPE_MAIN_GLASSCASE;
    case Goods::SETGOODSTYPE_STANDFOOD: return icon == Goods::ICONTYPE_WIN_STANDFOOD;
    case Goods::SETGOODSTYPE_COOKING: return icon == Goods::ICONTYPE_COM_BERGER || icon == Goods::ICONTYPE_COM_RAMEN;
    case Goods::SETGOODSTYPE_CLOTHES: return icon == Goods::ICONTYPE_MAIN_CLOTHING2;
    case Goods::SETGOODSTYPE_BOOK: return icon == Goods::ICONTYPE_MAIN_BOOK;
    default: return true;
    }
}

} // namespace

// --- Shops

void TableRules::CheckShopChips() {
    // A later chip with both flags replaces an earlier one, so the test after the loop is about
    // the last of them. Without such a chip the pointer stays null and that test is left out.
    const MapchipColumns* street = nullptr;
    for (const MapchipColumns& chip : Rows<MapchipColumns>()) {
        if (chip.Check(MapchipColumns::FLAG_GROUND_ENTRY_OK) && chip.Check(MapchipColumns::FLAG_OUT_MAPCHIP)) street = &chip;
        // Maps keep these in a byte.
        constexpr int HIGHEST_WALL = 254, HIGHEST_ROAD = 127;
        const bool isWall = chip.type_ == MapchipColumns::TYPE_WALL_IN || chip.type_ == MapchipColumns::TYPE_WALL_OUT;
        // Tests of the form "not A, or B" bind only rows with A. Wall 254 passes and wall 255 is
        // reported, while a chip that is neither wall nor road may have any number.
        Expect(chip, !isWall || chip.id_ <= HIGHEST_WALL, "key", "a wall's number is below 255");
        Expect(chip, !chip.Check(MapchipColumns::FLAG_ROAD) || chip.id_ <= HIGHEST_ROAD, "key",
               "the number of a road piece is below 128");
        // Only inner walls have to name a chip for their door; doorInData_ of other chips is not
        // looked at.
        if (chip.type_ != MapchipColumns::TYPE_WALL_IN) continue;
        ExpectRow<MapchipColumns>(chip, chip.doorInData_, "doorInData_");
    }
    if (street) Expect(*street, street->type_ == MapchipColumns::TYPE_FLOOR_OUT, "flag_", "only the street has both 16 and 32");
}

// Each shelf that is not reserved needs a chip of its own and has to agree with it on the place
// and the till. Reserved shelves leave the loop early, so their -1 never enters the set of chips
// already taken.
void TableRules::CheckShelves() {
    const auto& chips = Rows<MapchipColumns>();
    std::set<int> shown;
    for (const ShelfColumns& shelf : Rows<ShelfColumns>()) {
        if (IsReserved(shelf)) {
            Expect(shelf, shelf.mapchipDataId_ == -1, "mapchipDataId_", "the last kind that names a chip owns it: -1");
            Expect(shelf, shelf.flag_ == 0, "flag_", "a reserved kind is never found: 0");
            continue;
        }
        ExpectRow<MapchipColumns>(shelf, shelf.mapchipDataId_, "mapchipDataId_");
        // The second value of insert tells whether the chip was new. Of two shelves with chip 40
        // the first passes and the later one is reported.
        Expect(shelf, shown.insert(shelf.mapchipDataId_).second, "mapchipDataId_", "another kind has this chip");
        // The chip is fetched by its position, so the number is compared with both ends of the
        // table first. std::ssize is signed, which keeps -1 from turning into a huge number in the
        // comparison.
        if (shelf.mapchipDataId_ < std::ssize(chips) && shelf.mapchipDataId_ >= 0) {
            const MapchipColumns& chip = chips[shelf.mapchipDataId_];
            Expect(shelf, chip.setPlace_ == shelf.setPlace_, "setPlace_", "its chip has another place");
            // This binds in one direction: a shelf on a till chip must have the till's icon, but
            // the icon on another chip is not reported here.
            Expect(shelf,
                   chip.spShelfInfo_ != MapchipColumns::SPSHELFINFO_REGI || Holds(shelf.setIcon_, ShelfColumns::SETICON_REGI),
                   "setIcon_", "a till has icon 11");
        }
        constexpr int TABS = 5;
        Expect(shelf, shelf.category_ >= 0 && shelf.category_ < TABS, "category_", "the build menu has the tabs 0 to 4");
        if (shelf.Check(ShelfColumns::FLAG_KITCHENSHELF)) CheckKitchen(shelf);
        ExpectRows<StoreFormColumns>(shelf, shelf.belongStoreFormData_, "belongStoreFormData_");
        // listUpId_ runs parallel to belongStoreFormData_: a shelf for three shop forms has three
        // numbers here, or none at all.
        Expect(shelf, shelf.listUpId_.IsEmpty() || shelf.listUpId_.Length() == shelf.belongStoreFormData_.Length(), "listUpId_",
               "a number for each shop form is expected");
        // The three lists are parallel, one entry for each effect. Two types with two lowest
        // values and one highest are reported; three empty lists pass.
        Expect(shelf,
               shelf.surroundEff_type_.Length() <= 3 &&
                   shelf.surroundEff_value_min_.Length() == shelf.surroundEff_type_.Length() &&
                   shelf.surroundEff_value_max_.Length() == shelf.surroundEff_type_.Length(),
               "surroundEff_type_", "up to three effects have a value at level 1 and 99 each");
        // Only the second number of a pair is looked up as goods; the first is not tested here.
        for (const IntPair& pair : shelf.discoverAddGoods2_) ExpectRow<GoodsColumns>(shelf, pair[1], "discoverAddGoods2_");
        CheckUse(shelf);
        Expect(shelf, shelf.shelfRank_ == -1 || shelf.Check(ShelfColumns::FLAG_SHELF_NUMBER), "shelfRank_",
               "only numbered things are treasures: flag 4096");
    }
}

// A kitchen needs an icon for cooking and at least one dish that asks for an icon it has.
// CheckShelves calls this only for shelves with FLAG_KITCHENSHELF.
void TableRules::CheckKitchen(const ShelfColumns& shelf) {
    Expect(shelf, std::ranges::any_of(shelf.setIcon_, IsCookIcon), "setIcon_", "a kitchen has an icon from 3 to 12, but 11");
    const auto isMadeThere = [&](const GoodsColumns& goods) {
        // find_first_of gives the end when the lists have no number in common, also when one of
        // them is empty. One shared icon is enough: a kitchen with 3 and 5 counts for a dish that
        // names 5 and 8.
        return std::ranges::find_first_of(shelf.setIcon_, goods.needCookIcon_) != shelf.setIcon_.end();
    };
    const auto& goods = Rows<GoodsColumns>();
    Expect(shelf, goods.empty() || std::ranges::any_of(goods, isMadeThere), "setIcon_", "no dish is made there");
}

// What people do at it, and what they or the shop gain by that.
void TableRules::CheckUse(const ShelfColumns& shelf) {
    const bool isRack = shelf.Check(ShelfColumns::FLAG_STOCKSHELF);
    Expect(shelf, !isRack || shelf.usePType_ == ShelfColumns::USE_PTYPE_NOTHING, "usePType_", "goods are paid at the till: 0");
    Expect(shelf, !isRack || shelf.effRangeType_ != -1, "effRangeType_", "goods without reach never throw hearts");
    // -1 means no reach and leaves the value free. As the test above forbids -1 for racks, the two
    // together ask a reach of 1 or more of every rack.
    Expect(shelf, shelf.effRangeType_ == -1 || shelf.effRangeValue_ > 0, "effRangeValue_", "a reach is at least 1");
    Expect(shelf, shelf.useAttitude_ != ShelfColumns::USE_ATTITUDE_SIT || shelf.usePType_ != ShelfColumns::USE_PTYPE_NOTE,
           "usePType_", "who sits gains nothing by 3: 2 or 4");
}

// Looks are checked by themselves first, then each shop form against the look it starts with.
// Reserved forms are not skipped, so the row numbers they name are tested like those of the
// others.
void TableRules::CheckForms() {
    const auto& chips = Rows<MapchipColumns>();
    const auto& layouts = Rows<LayoutColumns>();
    // A number outside the table gives -1 instead of a read past its end, so the comparison with
    // the wall types fails and the layout is reported.
    const auto typeOf = [&](int chip) { return chip >= 0 && chip < std::ssize(chips) ? chips[chip].type_ : -1; };
    for (const LayoutColumns& layout : layouts) {
        // The position in the list decides what a chip is used for. Entries 2 and 3 are tested, so
        // swapped walls are noticed; the types of roof and floor, 0 and 1, are not looked at.
        Expect(layout,
               typeOf(layout.mapchipDataList_[2]) == MapchipColumns::TYPE_WALL_OUT &&
                   typeOf(layout.mapchipDataList_[3]) == MapchipColumns::TYPE_WALL_IN,
               "mapchipDataList_", "roof, floor, outer and inner wall are expected");
        Expect(layout, !IsReserved(layout) || layout.flag_ == 0, "flag_", "a reserved look is never found: 0");
    }
    for (const StoreFormColumns& form : Rows<StoreFormColumns>()) {
        ExpectRow<LayoutColumns>(form, form.xlsInit_layoutData_, "xlsInit_layoutData_");
        ExpectRow<GoodsColumns>(form, form.baseGoods_, "baseGoods_");
        ExpectRow<MaterialColumns>(form, form.initMaterial_, "initMaterial_");
        for (const int tenant : form.mapTownTenant_) ExpectRow<TownTenantColumns>(form, tenant, "mapTownTenant_");
        Expect(form, form.customerRate_ > 0, "customerRate_", "nobody would come");
        // The whole of flag_ is compared, so a reserved form that has another flag beside
        // FLAG_TESTDATA is reported too.
        if (IsReserved(form))
            Expect(form, form.flag_ == StoreFormColumns::FLAG_TESTDATA, "flag_", "a reserved form is never sold: 16");
        // The look is fetched by its position below, so a form whose number is outside the table
        // has to leave the loop here.
        if (form.xlsInit_layoutData_ < 0 || form.xlsInit_layoutData_ >= std::ssize(layouts)) continue;
        const bool isStall = form.regiType_ == StoreFormColumns::REGITYPE_FOODSTAND;
        const LayoutColumns& look = layouts[form.xlsInit_layoutData_];
        // Comparing the two truth values finds both mistakes: a stall with an ordinary look, and
        // an ordinary shop with the look of a stall.
        Expect(form, look.Check(LayoutColumns::FLAG_FOODSTAND) == isStall, "xlsInit_layoutData_",
               "looks with flag 2 are for stalls");
    }
    // Only the last row is tested, so new opening hours have to be put before it.
    const auto& hours = Rows<OpeningHoursColumns>();
    if (!hours.empty())
        Expect(hours.back(), hours.back().open_hour_ == 0 && hours.back().close_hour_ == 24, "open_hour_",
               "the last row is the one around the clock");
}

// --- People

void TableRules::CheckPeople() {
    const auto& guests = Rows<GuestColumns>();
    std::set<int> ranks;
    for (const GrowTypeColumns& type : Rows<GrowTypeColumns>()) {
        constexpr int UNREACHED = 9;
        ranks.insert(type.rank_);
        Expect(type, !IsReserved(type) || type.rank_ == UNREACHED, "rank_", "nobody has a reserved type: 9");
    }
    // A missing rank belongs to no row, so it can be told only after all types are gathered, and
    // row 0 takes the report. A set that is not empty proves that row 0 exists.
    if (!ranks.empty())
        Expect(Rows<GrowTypeColumns>()[0], ranks.contains(1) && ranks.contains(2) && ranks.contains(3), "rank_",
               "there are types of rank 1, 2 and 3");
    // The first number of the last row is the limit for bodyImg_, so the highest body must stay at
    // the end of that list. Without the list the limit is the largest int and every body passes.
    const std::vector<std::vector<int>> faces = NumbersOf("guestDataFaceImgY");
    const int highestBody = faces.empty() ? std::numeric_limits<int>::max() : faces.back()[0];
    for (const GuestColumns& guest : guests) {
        // Clerks are excused from the limit; all other people have to keep it.
        Expect(guest, guest.charaType_ == GuestColumns::CHARATYPE_CLERK || guest.bodyImg_ <= highestBody, "bodyImg_",
               "the last row of guestDataFaceImgY is the highest body");
        Expect(guest, Sum(guest.appearKindW_) > 0, "appearKindW_", "a guest likes something");
        ExpectRow<GrowTypeColumns>(guest, guest.xlsInitGrowType_, "xlsInitGrowType_");
        ExpectRow<StoreFormColumns>(guest, guest.favorStoreForm_, "favorStoreForm_");
        ExpectRows<ItemColumns>(guest, guest.xlsInitEquip_, "xlsInitEquip_");
        for (const IntPair& friends : guest.groupStructure_) ExpectRow<GuestColumns>(guest, friends[0], "groupStructure_", true);
        // A person called "-" is reserved, unless flag_ is exactly FLAG_WININFO_CHARA: that is the
        // figure which CheckWantedPeople looks for, and it may go without a name.
        const bool isReserved = guest.name1_ == "-" && guest.flag_ != GuestColumns::FLAG_WININFO_CHARA;
        Expect(guest, !isReserved || (guest.charaType_ == GuestColumns::CHARATYPE_PASSER && guest.flag_ == 0), "charaType_",
               "a reserved person never comes: 2, and flag 0");
    }
    // The position counts here: a person added at the end takes the mayor's place and is reported
    // unless type and flag fit. New people go before the last row.
    if (!guests.empty())
        Expect(guests.back(), guests.back().charaType_ == GuestColumns::CHARATYPE_CLERK && guests.back().flag_ == 0, "charaType_",
               "the last person is the mayor: 1, and flag 0");
}

// --- Items and goods

namespace {

// Business goods always have a use; equipment may have one while it is worn, boosts have none.
bool HasFittingUse(const ItemColumns& item) {
    // No use has to be settled before the uses are compared by size. Uses from
    // USETYPE_EQUIP_SATISFY upwards belong to equipment, the others to business goods, so a new
    // use needs a number on the right side of that border. Boosts pass only without a use.
    if (item.useType_ == ItemColumns::USETYPE_NONE) return item.type_ != ItemColumns::TYPE_BUSINESS;
    if (item.useType_ >= ItemColumns::USETYPE_EQUIP_SATISFY) return item.type_ == ItemColumns::TYPE_EQUIP;
    return item.type_ == ItemColumns::TYPE_BUSINESS;
}

} // namespace

void TableRules::CheckItems() {
    constexpr int COUNTERS = 3; // of business goods, equipment and boosts
    bool isFoundAnywhere = false;
    for (const ItemColumns& item : Rows<ItemColumns>()) {
        // One item in group 0 with a rate above 0 is enough for the whole table. An item of that
        // group with rate 0 does not count.
        isFoundAnywhere |= item.dropItemCategory_ == 0 && item.dropItemRate_ > 0;
        // Every column that could bring a reserved item into a shop or into somebody's hands must
        // be off. The remaining tests are skipped, so its type, currency and use may be anything.
        if (IsReserved(item)) {
            Expect(item,
                   item.initSellNum_ == 0 && item.sellGroup_ == -1 && item.rankItem_ == -1 && item.dropItemRate_ == 0 &&
                       item.flag_ == 0,
                   "initSellNum_", "a reserved item is neither sold nor found");
            continue;
        }
        Expect(item, item.type_ >= 0 && item.type_ < COUNTERS, "type_", "0 to 2 are expected: 3 is the selling counter");
        const bool isBusiness = item.type_ == ItemColumns::TYPE_BUSINESS;
        // Each kind of item has one forbidden currency: business goods must not cost money, the
        // others must not cost hearts. A boost for hearts is reported, a boost for coins passes.
        Expect(item, item.currencyType_ != (isBusiness ? ItemColumns::CURRENCYTYPE_MONEY : ItemColumns::CURRENCYTYPE_HEART),
               "currencyType_", "business goods cost hearts or coins, other items money or coins");
        Expect(item, HasFittingUse(item), "useType_", "items of this type have another use");
        constexpr int EARLY_GROUPS = 2, SMALLEST = 2, LARGEST = 4;
        // There are four ways to pass: the item is no boost, is in no group, is in group 2 or
        // later, or has a size from 2 to 4. A boost of group 1 with size 5 is reported; in group 2
        // it passes.
        Expect(item,
               item.type_ != ItemColumns::TYPE_STRENGTHEN || item.sellGroup_ < 0 || item.sellGroup_ >= EARLY_GROUPS ||
                   (item.clerkPupType_ >= SMALLEST && item.clerkPupType_ <= LARGEST),
               "clerkPupType_", "the first boosts fit the first cart: 2 to 4");
        // Only with this use is useValue_ the number of a row, so it is not looked up for any
        // other.
        if (item.useType_ == ItemColumns::USETYPE_CHANGE_GROWTYPE) ExpectRow<GrowTypeColumns>(item, item.useValue_, "useValue_");
        // The length is compared with all rows of shop forms, reserved ones included. Adding a
        // shop form therefore means adding a value to this list in every item that is not
        // reserved.
        Expect(item, item.combiStoreForm_.Length() == std::ssize(Rows<StoreFormColumns>()) || Rows<StoreFormColumns>().empty(),
               "combiStoreForm_", "a value for each shop form is expected");
        ExpectRows<ItemColumns>(item, item.clerkPupData_, "clerkPupData_");
    }
    // The lack of things to find belongs to no single item, so row 0 stands for the table. The
    // table must have a row for that.
    if (!Rows<ItemColumns>().empty())
        Expect(Rows<ItemColumns>()[0], isFoundAnywhere, "dropItemCategory_", "staff must be able to find something: group 0");
}

void TableRules::CheckGoods() {
    const bool isSomethingHidden =
        std::ranges::any_of(Rows<GoodsColumns>(), [](const GoodsColumns& goods) { return !goods.hideTermGoods_.IsEmpty(); });
    if (!Rows<GoodsColumns>().empty())
        Expect(Rows<GoodsColumns>()[0], isSomethingHidden, "hideTermGoods_", "some goods are found by better ones");
    for (const GoodsColumns& goods : Rows<GoodsColumns>()) {
        // This is an exact comparison: reserved goods need the contest flag and may have no other.
        Expect(goods, !IsReserved(goods) || goods.flag_ == GoodsColumns::FLAG_NOTUSE_CONTEST, "flag_",
               "reserved goods are never known, nor seen in contests: 16");
        // The length is tested first, so icon_[0] is read only from a list of four. A list of
        // another length gets the same message, whatever its first picture is.
        Expect(goods, goods.icon_.Length() == 4 && IsDrawnIn(goods.setGoodsType_, goods.icon_[0]), "icon_",
               "its place in the shop draws another kind of picture");
        ExpectRows<StoreFormColumns>(goods, goods.storeForm_, "storeForm_");
        ExpectRows<MaterialColumns>(goods, goods.material_data_, "material_data_");
        Expect(goods, goods.listUpId_.IsEmpty() || goods.listUpId_.Length() == goods.storeForm_.Length(), "listUpId_",
               "a number for each shop form is expected");
        // The amounts run parallel to the materials: three materials with two amounts are
        // reported, and two empty lists pass.
        Expect(goods, goods.material_num_.Length() == goods.material_data_.Length(), "material_num_",
               "an amount for each material is expected");
        ExpectRow<GoodsCombiColumns>(goods, goods.discoverGoodsCombi_, "discoverGoodsCombi_", true);
        // The first number of each pair names the better goods; the second is not tested here.
        for (const IntPair& term : goods.hideTermGoods_) ExpectRow<GoodsColumns>(goods, term[0], "hideTermGoods_");
    }
}

// A recipe and its product must name each other. If recipes 5 and 9 both make goods 12, and these
// name recipe 5, then recipe 9 is reported. CheckWaysToGoods looks at the same bond from the side
// of the goods.
void TableRules::CheckRecipes() {
    const auto& allGoods = Rows<GoodsColumns>();
    for (const GoodsCombiColumns& recipe : Rows<GoodsCombiColumns>()) {
        ExpectRow<GoodsColumns>(recipe, recipe.goods_product_, "goods_product_");
        ExpectRow<GoodsColumns>(recipe, recipe.goods_material_, "goods_material_", true);
        ExpectRows<ItemColumns>(recipe, recipe.itemList_, "itemList_");
        if (IsReserved(recipe)) {
            Expect(recipe, recipe.goods_material_ == -1, "goods_material_", "a reserved recipe has no goods: -1");
        } else if (recipe.goods_product_ >= 0 && recipe.goods_product_ < std::ssize(allGoods)) {
            const GoodsColumns& product = allGoods[recipe.goods_product_];
            Expect(recipe,
                   product.discoverType_ == GoodsColumns::DISCOVERTYPE_GOODSCOMBI && product.discoverGoodsCombi_ == recipe.id_,
                   "goods_product_", "the goods must name this recipe: discoverType_ 1, discoverGoodsCombi_");
        }
    }
}

void TableRules::CheckMaterials() {
    const auto& allGoods = Rows<GoodsColumns>();
    for (const MaterialColumns& material : Rows<MaterialColumns>()) {
        Expect(material, !IsReserved(material) || material.flag_ == 0, "flag_", "a reserved material is never known: 0");
        // One dish that lists the material is enough. Without any goods the test is left out, or
        // else every material would be reported.
        const bool isUsed =
            std::ranges::any_of(allGoods, [&](const GoodsColumns& goods) { return Holds(goods.material_data_, material.id_); });
        Expect(material, IsReserved(material) || allGoods.empty() || isUsed, "key", "no dish is made of it");
    }
}

// Players find all goods, and have something to show them on.
void TableRules::CheckWaysToGoods() {
    const auto& recipes = Rows<GoodsCombiColumns>();
    const auto& shelves = Rows<ShelfColumns>();
    for (const GoodsColumns& goods : Rows<GoodsColumns>()) {
        // Goods without a place in shops need neither a shelf nor a way to be found. The first
        // goods, which CheckWantedRows wants to be of this kind, are passed over here.
        if (IsReserved(goods) || goods.setGoodsType_ == GoodsColumns::SETGOODSTYPE_NONE) continue;
        // The search compares setGoodsType_ of the shelves with that of the goods, so a new kind
        // of goods needs a shelf of its kind in the same tables.
        Expect(goods,
               shelves.empty() || std::ranges::find(shelves, goods.setGoodsType_, &ShelfColumns::setGoodsType_) != shelves.end(),
               "setGoodsType_", "nothing in shops shows goods of kind " + std::to_string(goods.setGoodsType_));
        // The recipe that the goods name must also make these very goods. Goods 12 that name
        // recipe 5 are not made if recipe 5 makes goods 14.
        const bool isMade = std::ranges::any_of(recipes, [&](const GoodsCombiColumns& recipe) {
            return recipe.id_ == goods.discoverGoodsCombi_ && recipe.goods_product_ == goods.id_;
        });
        // broughtGoods_ must be filled before this method runs, or goods that only an event brings
        // are reported as lost.
        const bool isMet = goods.Check(GoodsColumns::FLAG_INIT | GoodsColumns::FLAG_INIT_HIDE) ||
                           !goods.hideTermGoods_.IsEmpty() || broughtGoods_.contains(goods.id_);
        switch (goods.discoverType_) {
        // isMet is not asked here: goods of this type need their recipe even if an event brings
        // them.
        case GoodsColumns::DISCOVERTYPE_GOODSCOMBI:
            Expect(goods, isMade || recipes.empty(), "discoverGoodsCombi_",
                   "the recipe makes other goods, so that nobody finds these: they need one of their own, or discoverType_ 2");
            break;
        case GoodsColumns::DISCOVERTYPE_LVUP:
            Expect(goods, isMet, "hideTermGoods_",
                   "nobody finds these goods: name others that lead to them, or set flag 1 or 2, or let an event bring them");
            break;
        default: Expect(goods, false, "discoverType_", "goods are found by a recipe, 1, or by better ones, 2");
        }
    }
}

// --- The town

void TableRules::CheckTown() {
    const auto& tenants = Rows<TownTenantColumns>();
    const auto& categories = Rows<TownTenantCategoryColumns>();
    const auto& chips = Rows<MapchipTownColumns>();
    // Buildings give their category by type_, and CheckTown looks that value up as a row number,
    // so both numbers of a category have to be the same.
    for (const TownTenantCategoryColumns& category : categories)
        Expect(category, category.type_ == category.id_, "type_", "a category's type is its number");
    // Types and ranks are gathered before the main loop, because a building may grow into one that
    // stands further down in the table.
    std::set<std::pair<int, int>> ranks;
    for (const TownTenantColumns& tenant : tenants) ranks.emplace(tenant.type_, tenant.typeRank_);
    std::set<int> shown;
    for (const TownTenantColumns& tenant : tenants) {
        if (IsReserved(tenant)) {
            Expect(tenant, tenant.flag_ == 0, "flag_", "a reserved building is never found: 0");
            continue;
        }
        ExpectRow<TownTenantCategoryColumns>(tenant, tenant.type_, "type_");
        ExpectRow<MapchipTownColumns>(tenant, tenant.mapchip_, "mapchip_");
        Expect(tenant, shown.insert(tenant.mapchip_).second, "mapchip_", "another building has this chip");
        Expect(tenant, Sum(tenant.buildTermP_) > 0, "buildTermP_", "the weights are all 0");
        // Growth goes up one rank at a time within a type. If type 5 has the ranks 0, 1 and 3,
        // rank 3 is reported because {5, 2} is missing, and rank 1 as well if it has
        // FLAG_EXTENSION.
        Expect(tenant, !tenant.Check(TownTenantColumns::FLAG_EXTENSION) || ranks.contains({tenant.type_, tenant.typeRank_ + 1}),
               "typeRank_", "there is nothing that it could grow into");
        // Rank 0 begins a chain and needs nothing before it. For higher ranks only the lower one
        // must exist; its FLAG_EXTENSION is not asked for.
        Expect(tenant, tenant.typeRank_ == 0 || ranks.contains({tenant.type_, tenant.typeRank_ - 1}), "typeRank_",
               "nothing could grow into it");
        const bool isBuiltByMayor = tenant.Check(TownTenantColumns::FLAG_MAYORBUILD) && tenant.mapchip_ < std::ssize(chips);
        Expect(tenant, !isBuiltByMayor || chips[tenant.mapchip_].drawType_ == MapchipTownColumns::DRAWTYPE_1, "mapchip_",
               "the mayor builds on one tile");
    }
}

void TableRules::CheckPolicies() {
    std::set<int> single;
    for (const PolicyColumns& policy : Rows<PolicyColumns>()) {
        const int type = policy.type_;
        // Reserved policies are tested and left before the set is filled, so several of them can
        // share type 0.
        if (IsReserved(policy)) {
            Expect(policy, type == PolicyColumns::TYPE_TENANT_ADD && policy.flag_ == 0, "type_",
                   "rules ask for the last policy of a type: a reserved one has type 0 and flag 0");
            continue;
        }
        // The first part relies on the order of the type numbers: a type put between the two ends
        // may have just one policy.
        const bool isSingle =
            (type >= PolicyColumns::TYPE_POPULATION_UP && type <= PolicyColumns::TYPE_TOWNTENANTBUILD_SPEEDUP) ||
            type == PolicyColumns::TYPE_TAX_INCREASE || type == PolicyColumns::TYPE_TAX_CUT;
        Expect(policy, !isSingle || single.insert(type).second, "type_", "there is another policy of this type");
        ExpectRow<TownTenantColumns>(policy, policy.townTenant_, "townTenant_", true);
        ExpectRow<TownTenantCategoryColumns>(policy, policy.townTenantCategory_, "townTenantCategory_");
        for (const IntPair& gift : policy.attractionGetTenant_)
            ExpectRow<TownTenantColumns>(policy, gift[0], "attractionGetTenant_");
        const bool isPrepared = type == PolicyColumns::TYPE_ATTENTION_ADD || type == PolicyColumns::TYPE_FESTIVAL;
        Expect(policy, !isPrepared || policy.pripareTime_ > 0, "pripareTime_", "it takes some hours to prepare");
        // Other policies may have -1 as townTenant_; only a festival must name a building.
        Expect(policy, type != PolicyColumns::TYPE_FESTIVAL || policy.townTenant_ != -1, "townTenant_",
               "a festival needs a place");
    }
}

// --- Goals

void TableRules::CheckGoals() {
    std::set<int> fame;
    for (const TrophyColumns& trophy : Rows<TrophyColumns>()) {
        // Goals are known as reserved by "-" in message1_, so a real goal must have another text
        // there.
        const bool isReserved = trophy.message1_ == "-", isGuide = trophy.Check(TrophyColumns::FLAG_GUIDE_ONLY);
        Expect(trophy, !isReserved || trophy.flag_ == TrophyColumns::FLAG_GUIDE_ONLY, "flag_",
               "a reserved goal is never reached: 2");
        Expect(trophy, trophy.termModeValue_[TrophyColumns::IDX_MULTIVALUE] != 0, "termModeValue_3",
               "percent of 0 make every goal 0");
        // A goal that adds 0 or more needs no limit. If it adds -5, a limit of 0 is reported and a
        // limit of 1 passes.
        Expect(trophy,
               trophy.termModeValue_[TrophyColumns::IDX_ADD] >= 0 || trophy.termModeValue_[TrophyColumns::IDX_MAXVALUE] > 0,
               "termModeValue_2", "a falling goal needs a lowest value");
        // The whole of flag_ serves as the key for the amount. Reserved rows stay out because they
        // share flag_ 2, so that the second of them would be taken for a repeated amount.
        if (isGuide && !isReserved)
            Expect(trophy, fame.insert(trophy.flag_).second, "flag_", "another row sets this amount of fame");
    }
    for (const ContestColumns& contest : Rows<ContestColumns>()) {
        // The first ten weights count for other contests, those from index 10 on for contests of
        // goods. A contest of goods with weights only among the first ten is reported although its
        // full sum is above 0. The list must have at least ten entries for this cut.
        constexpr int FIRST_OF_GOODS = 10;
        const auto begin = contest.evaRate_.begin(), goods = begin + FIRST_OF_GOODS;
        const bool isOfGoods = contest.joinType_ == ContestColumns::JOINTYPE_GOODS;
        Expect(contest, Sum(isOfGoods ? std::span(goods, contest.evaRate_.end()) : std::span(begin, goods)) > 0, "evaRate_",
               "the weights that count are all 0");
        Expect(contest, contest.xls_nextPrizeType_.Length() == contest.xls_nextPrizeValue_.Length(), "xls_nextPrizeValue_",
               "a value for each prize is expected");
        Expect(contest, !IsReserved(contest) || IsNever(contest.termsScript_), "termsScript_",
               "a reserved contest is never held: 0,0");
    }
    for (const RankUpPrizeColumns& prize : Rows<RankUpPrizeColumns>())
        Expect(prize, !IsReserved(prize) || prize.appearType_ == RankUpPrizeColumns::APPEARTYPE_FIX, "appearType_",
               "a reserved prize is for a rank that nobody reaches: 1, 9999");
}

// Better years give better ranks and larger prizes, which the windows show in hundreds.
void TableRules::CheckRanking() {
    constexpr int RANK = 0, PROFIT = 1, BONUS = 2, FULL = 100;
    const std::vector<std::vector<int>> ranking = NumbersOf("yearRanking");
    // Each row is compared with the one before, so a list of one row or none skips the loop. Equal
    // neighbours are wrong too: with the ranks 30, 20, 20 the row 2 is reported.
    for (std::size_t i = 1; i < ranking.size(); ++i) {
        const std::vector<int>&better = ranking[i], &worse = ranking[i - 1];
        const int row = static_cast<int>(i);
        if (better[RANK] >= worse[RANK]) Add("yearRanking", row, "rank", "ranks fall from row to row");
        if (better[PROFIT] <= worse[PROFIT]) Add("yearRanking", row, "profit", "profits rise from row to row");
        if (better[BONUS] % FULL != 0) Add("yearRanking", row, "bonus", "the windows show whole hundreds");
    }
    // Ranks fall down the list, so the best year is in the last row, and the report gives that
    // row's number.
    if (!ranking.empty() && ranking.back()[RANK] != 1)
        Add("yearRanking", Length("yearRanking") - 1, "rank", "the best year is first");
}

} // namespace lumistra::packer
