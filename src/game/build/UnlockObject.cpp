// Whether a kind of object that is still locked is to be paid for, and how its lock opens.

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/PictureSets.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/notice/Notices.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/Gift.h"
#include "world/shop/Map.h"
#include "world/tables/GoodsData.h"
#include "world/tables/ShelfData.h"
#include "world/town/Store.h"

namespace lumistra {

using namespace content;

namespace {

class UnlockObject : public SubForm {
    enum Pages { ASKING, OPENING };
    static constexpr int KEY_GONE = 9, SMOKE_GONE = 21, OPEN = 26; // frames

    void Step() override {
        if (page_ == OPENING) {
            if (frame_ >= OPEN) Unlock();
            return;
        }
        MoveCursor(select_, 2, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        if (IsDecided() && select_ == 0) {
            page_ = OPENING;
            frame_ = 0;
        } else if (IsDecided() || IsBack()) {
            Close();
        }
    }

    void Unlock() {
        AppData::GetInstance().save.SubMoney(shelfData_->unlockCost_, Purse::RECORD_ID_BUILD);
        shelfData_->ChangeState(ShelfData::STATE_FINDED);
        if (const Ptr<GoodsData> goods = FirstGoods()) goods->ChangeState(GoodsData::STATE_FINDED);
        Screens::Push(MakeGiftNotice({Gift::SHELF, shelfData_->id_}));
        Close();
    }
    // What a new shop shows on it: this shop, or else the first one that has such goods.
    Ptr<GoodsData> FirstGoods() const {
        if (const Ptr<GoodsData> goods = shelfData_->GetLoadMapSetGoods(map_->store_->GetStoreFormData())) return goods;
        for (const Ref<Map>& shop : AppData::GetInstance().world.maps_)
            if (const Ptr<GoodsData> goods = shelfData_->GetLoadMapSetGoods(shop->store_->GetStoreFormData())) return goods;
        return nullptr;
    }

    void Paint(Graphics& g) override {
        constexpr int RIGHT_HALF = 160;
        DrawDialog(g, 211, 84, 165);
        Draw_winEventRect(g, 28, 87);
        DrawObject(g, *shelfData_, 30, 89, 71, 72);
        DrawLabel(g, shelfData_->name_, 158, 95, SC_WINDOW_BLACK, CENTERED, 104);
        const int cost = shelfData_->unlockCost_;
        const bool canPay = page_ == OPENING || AppData::GetInstance().save.ChPayMoney(cost);
        NumberDrawing::Draw_moneyBill(g, canPay ? RESCOM_SEB_NUMBER08 : RESCOM_SEB_NUMBER12, 207, 119, cost, 1,
                                      Graphics::ANCHOR_RIGHT);
        DrawLabel(g, "鍵を解除しますか", RIGHT_HALF, 141, SC_WINDOW_BLACK, CENTERED, 104);
        PaintLock(g);
        if (page_ == ASKING) DrawTwoButtons(g, 171, select_, "はい", "いいえ");
    }
    void PaintLock(Graphics& g) const {
        constexpr int HOP = 8, PUFF = 3;
        if (page_ == ASKING || frame_ < KEY_GONE) {
            const int hop = page_ == OPENING ? ToInt(RuleMath::GetParabolaValue(HOP, HOP, frame_ - 1)) : 0;
            WindowDrawing::DrawComImage(g, RESCOM_IMG_KEY, 89, 147 - hop);
        } else if (frame_ < SMOKE_GONE) {
            const ResourceManager& effects = *PictureSets::GetInstance().resEffect_;
            WindowDrawing::DrawSeb(g, 94, 161, effects.seb[RESEFFECT_SEB_SMOKE], (*effects.img)[RESEFFECT_IMG_SMOKE],
                                   (frame_ - KEY_GONE) / PUFF);
        }
    }
};

} // namespace

MAKE_SCREEN(UnlockObject)

} // namespace lumistra
