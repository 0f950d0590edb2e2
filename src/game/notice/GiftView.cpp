/*
 * Turns a gift into words and a picture. The kind decides how id is read, and Name(), Lines() and
 * Draw() each choose by it: Lines() builds its sentences around Name(), and Draw() shows a
 * greeting person, a building, a shelf or an enlarged icon. Nothing is stored between calls, so
 * whoever draws has to pass a rising frame for people to begin to speak.
 */
#include "game/notice/GiftView.h"

#include "ContentIds.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/PersonView.h"
#include "game/draw/TextDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/ThingIcons.h"
#include "game/frame/WindowTools.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownTenantData.h"

namespace lumistra {

namespace {

// One of the staff by uid, or else a row of the table.
Ref<GuestData> Person(const Gift& gift) {
    // For STAFF the id is looked up among the employed first. If nobody is found there, or for
    // another kind, the same number serves as an index into the guest table and must be valid
    // there.
    const Ref<GuestData> clerk = gift.kind == Gift::STAFF ? UserData::GetInstance().staff.GetClerkData(gift.id) : nullptr;
    return clerk ? clerk : AppData::GetInstance().tables.guestData_[gift.id];
}

} // namespace

std::string GiftView::Name() const {
    const AppData& game = AppData::GetInstance();
    // For money, hearts and coins id is the amount itself, so COINS with id 3 gives コイン3枚; for the
    // other kinds it leads to a person or a table row.
    switch (kind) {
    case MONEY: return TextDrawing::UNI("円", id);
    case HEARTS: return TextDrawing::LT("ハート<0>個", id);
    case COINS: return TextDrawing::LT("コイン<0>枚", id);
    case STAFF: return GuestData::GetName12(*Person(*this));
    case GUEST: return GuestData::GetName1(*Person(*this));
    case ITEM: return TextDrawing::LT(game.tables.itemData_[id].name_);
    case GOODS: return TextDrawing::LT(game.tables.goodsData_[id].name_);
    case TENANT: return TextDrawing::LT(game.tables.townTenantData_[id].name_);
    case SHOP_FORM: return TextDrawing::LT(game.tables.storeFormData_[id].name_);
    case SHELF: return TextDrawing::LT(game.tables.shelfData_[id].name_);
    }
    // A kind without a case above gets an empty name.
    return {};
}

std::vector<std::string> GiftView::Lines() const {
    constexpr const char* GOT = "を獲得しました!";
    const std::string name = Name();
    // Three lines, with the name alone on the middle one. The corner brackets are added for
    // Japanese only.
    const auto quoted = [&](const char* what) {
        return std::vector<std::string>{what, TextDrawing::Jp() ? "「" + name + "」" : name, GOT};
    };
    switch (kind) {
    case STAFF: return {"スタッフの", TextDrawing::LT("<0>さんが", name), "仲間になりました!"};
    case GUEST: return {TextDrawing::LT("<0>さんが", name), "常連さんになりました!"};
    case ITEM: return quoted("アイテムの");
    case GOODS: return quoted("商品の");
    case TENANT: return quoted("誘致施設の");
    case SHOP_FORM: return quoted("お店タイプの");
    case SHELF: return {TextDrawing::LT("<0>を", name), "を入手しました!"};
    default: return {name, GOT};
    }
}

void GiftView::Draw(Graphics& g, int centerX, int floorY, int frame) const {
    constexpr int TALK_FROM = 40, BUBBLE = 52;
    const AppData& game = AppData::GetInstance();
    const auto greet = [&](int motion, const char* words) {
        const bool talks = frame >= TALK_FROM;
        // Until frame 40 the person stands still. A cheering guest then changes pose every 6
        // frames: 40 to 45 give 0, 46 to 51 give 1, and 52 gives 0 again. With motion 0, as for
        // staff, the pose stays 0.
        PersonView::SetDispPlayerData(talks ? motion : 0, Person(*this), talks && motion ? (frame - TALK_FROM) % 12 / 6 : 0, 2,
                                      frame);
        PersonView::DrawDispPlayer(g, centerX, floorY);
        if (talks) NumberDrawing::Draw_fukidashi(g, TextDrawing::LT(words), centerX, floorY - BUBBLE);
    };
    switch (kind) {
    case STAFF: return greet(0, "よろしく!");
    case GUEST: return greet(Human::SEB_H_CHEER_GLAD, "こんにちは!");
    case TENANT: return WindowTools::DrawTownChip(g, game.tables.townTenantData_[id].GetMapchipTownData(), centerX, floorY);
    case SHELF: return WindowTools::DrawObject(g, game.tables.shelfData_[id], centerX - 34, floorY - 62, 68, 66);
    // Kinds that reach this line are those DrawIcon() has a picture for; a new kind needs a case
    // here or a line there.
    default: return DrawIcon(g, centerX, floorY);
    }
}

// Icons are twice as large here as anywhere else.
void GiftView::DrawIcon(Graphics& g, int centerX, int floorY) const {
    constexpr int TWICE = 2, ICON = 16, STORE_FORM_ICON = 24;
    const AppData& game = AppData::GetInstance();
    // The size is that of the enlarged icon: 48 for a shop form, otherwise 32. With centre 120 and
    // floor 150 an item gets x = 104 and y = 110, which leaves 8 pixels below it.
    const int size = TWICE * (kind == SHOP_FORM ? STORE_FORM_ICON : ICON), x = centerX - size / 2, y = floorY - size - 8;
    // Must be matched by PopMatrix() on every path, or later drawing would be enlarged too; hence
    // no early return among the kinds.
    g.PushMatrix(Matrix::Scale(TWICE, TWICE));
    if (kind == MONEY) Icons::Draw_icon(g, x, y, Icons::ICON_MONEYBILL2, 0);
    if (kind == HEARTS) WindowDrawing::DrawComImage(g, content::RESCOM_IMG_HEART02, x + 4, y + 4, Rect(11, 0, 11, 11));
    if (kind == COINS) WindowDrawing::DrawComImage(g, content::RESCOM_IMG_S_COIN, x + 4, y + 4);
    if (kind == SHOP_FORM) Icons::Draw_icon(g, x, y, Icons::ICON_STOREFORM, game.tables.storeFormData_[id].icon_);
    if (kind == ITEM) DrawIconOf(g, x, y, game.tables.itemData_[id]);
    if (kind == GOODS) DrawIconOf(g, x, y, game.tables.goodsData_[id]);
    g.PopMatrix();
}

} // namespace lumistra
