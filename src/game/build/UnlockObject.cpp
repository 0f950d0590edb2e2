// Whether a kind of object that is still locked is to be paid for, and how its lock opens.

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "game/build/BuildWindows.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/PictureSets.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/SubForm.h"
#include "game/notice/Notices.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/company/Gift.h"
#include "world/shop/Placing.h"
#include "world/tables/ShelfData.h"

namespace lumistra {

using namespace content;

namespace {

// Asks whether to open a locked kind of object, and plays the opening before the lock is really
// lifted. On the ASKING page Step moves the cursor and takes the answer; on the OPENING page it
// takes no input and counts frames until Unlock does the work. Paint reads the same page and frame
// to show the key, the smoke or neither.
class UnlockObject : public SubForm {
public:
    UnlockObject(const Ref<Map>& shop, ShelfData& object) : shop_(shop), object_(object) { type_ = TYPE_BUILD_UNLOCKKEY; }

private:
    enum Pages { ASKING, OPENING };
    // The key is seen in frames 0 to 8, the smoke in 9 to 20, and nothing in 21 to 25. At 26 the
    // lock opens.
    static constexpr int KEY_GONE = 9, SMOKE_GONE = 21, OPEN = 26; // frames

    void Step() override {
        // The early return keeps a second press from starting the opening again or closing the
        // form halfway.
        if (page_ == OPENING) {
            if (frame_ >= OPEN) Unlock();
            return;
        }
        MoveCursor(select_, 2, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        if (IsDecided() && select_ == 0) {
            page_ = OPENING;
            // Without this the time spent on the question would count towards the opening.
            frame_ = 0;
        } else if (IsDecided() || IsBack()) {
            Close();
        }
    }

    // The object is unlocked first, then the notice is put up by its id, and this form goes last.
    void Unlock() {
        Placing::Unlock(*shop_, object_);
        Push(MakeGiftNotice({Gift::SHELF, object_.id_}));
        Close();
    }

    void Paint(Graphics& g) override {
        constexpr int RIGHT_HALF = 160;
        DrawDialog(g, 211, 84, 165);
        Draw_winEventRect(g, 28, 87);
        DrawObject(g, object_, 30, 89, 71, 72);
        DrawLabel(g, object_.name_, 158, 95, SC_WINDOW_BLACK, CENTERED, 104);
        const int cost = object_.unlockCost_;
        // Once the opening runs the price keeps its payable look, whatever the money is by then.
        const bool canPay = page_ == OPENING || AppData::GetInstance().save.ChPayMoney(cost);
        NumberDrawing::Draw_moneyBill(g, PriceDigits(canPay), 207, 119, cost, 1, Graphics::ANCHOR_RIGHT);
        DrawLabel(g, "鍵を解除しますか", RIGHT_HALF, 141, SC_WINDOW_BLACK, CENTERED, 104);
        PaintLock(g);
        DrawTwoButtons(g, 171, select_, "はい", "いいえ", page_ == ASKING);
    }
    void PaintLock(Graphics& g) const {
        constexpr int HOP = 8, PUFF = 3;
        if (page_ == ASKING || frame_ < KEY_GONE) {
            // One frame behind, so the hop starts from 0 at frame 1 and has reached 7 of its 8
            // steps when the key is last seen at frame 8.
            const int hop = page_ == OPENING ? ToInt(RuleMath::GetParabolaValue(HOP, HOP, frame_ - 1)) : 0;
            WindowDrawing::DrawComImage(g, RESCOM_IMG_KEY, 89, 147 - hop);
        } else if (frame_ < SMOKE_GONE) {
            const ResourceManager& effects = *PictureSets::GetInstance().resEffect_;
            // Each picture of the smoke stands for three frames: frame 9 gives 0, frame 20 gives
            // 11 / 3 = 3.
            WindowDrawing::DrawSeb(g, 94, 161, effects.seb[RESEFFECT_SEB_SMOKE], (*effects.img)[RESEFFECT_IMG_SMOKE],
                                   (frame_ - KEY_GONE) / PUFF);
        }
    }

    const Ref<Map> shop_;
    // Only a reference, so the object has to outlive the form.
    ShelfData& object_;
};

} // namespace

Ref<SubForm> MakeUnlockObject(const Ref<Map>& shop, ShelfData& object) {
    return New<UnlockObject>(shop, object);
}

} // namespace lumistra
