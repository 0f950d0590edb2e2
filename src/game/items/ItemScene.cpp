// An item falls down to the one of the staff who gets it. The last press uses it.

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "game/draw/PictureSets.h"
#include "game/frame/ThingIcons.h"
#include "game/items/ItemWindows.h"
#include "game/notice/EventWindow.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/company/ItemUse.h"
#include "world/person/Human.h"
#include "world/tables/GrowTypeData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"

#include <array>
#include <string>

namespace lumistra {

namespace {

// Plays a short scene in which an item falls to a clerk and its effect is told, and then uses the
// item. Everything hangs on frame_ compared with the marks: Step plays the sound and handles
// presses, while Paint and PaintText work out from the same number what to show. The words about
// the effect come before the effect itself, which is applied only by the press that closes the
// scene.
class ItemScene : public SubForm {
public:
    ItemScene(const Ref<GuestData>& clerk, ItemData& item) : clerk_(clerk), item_(item) { type_ = TYPE_ITEM_ALL_EFF; }

private:
    // Frames in ascending order, which the comparisons rely on. The item falls from 10 to 35, it
    // sparkles from 40, the clerk cheers from 49, the effect is told from 59 to 89, and from 92
    // the scene waits for a press.
    enum Marks { FALLS = 10, LANDS = 35, HITS = 40, CHEERS = 49, TELLS = 59, TOLD = 89, DONE = 92 };

    void Step() override {
        // Tests for this one frame, so the sound is played once, and a jump past the frame would
        // leave it out.
        if (frame_ == HITS) AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN1);
        // Returns in any case until the scene is done, so an early press can only skip ahead and
        // never uses the item.
        if (frame_ < DONE) return SkipTo({HITS, TELLS, DONE});
        if (!IsDecided()) return;
        ItemUse::GiveTo(*clerk_, item_);
        Close();
    }
    // The two lines for the end of the scene. The second is empty for an aura, and both are empty
    // for a kind of use that is not listed.
    std::array<std::string, 2> Effect() const {
        const std::string value = std::to_string(item_.useValue_);
        switch (item_.useType_) {
        case ItemData::USETYPE_CHANGE_GROWTYPE:
            return {LT("成長ﾀｲﾌﾟを<co=000DFF><0></co>", LT(AppData::GetInstance().tables.growTypeData_[item_.useValue_].name_)),
                    LT("に変更しました!")};
        case ItemData::USETYPE_STREN_SATISFACTION: return {LT("満足度が<co=000DFF><0></co>", value), LT("上昇しました!!")};
        case ItemData::USETYPE_STREN_RECOVER: return {LT("体力が<co=000DFF><0></co>", value), LT("回復しました!!")};
        case ItemData::USETYPE_STREN_AURA: return {LT("ｵｰﾗが発生しました!!"), ""};
        default: return {};
        }
    }

    void Paint(Graphics& g) override {
        const bool cheers = frame_ >= CHEERS;
        EventWindow::PaintTitle(g, "アイテムを使う");
        EventWindow::PaintGround(g, content::RESCOMSP_IMG_WIN_EVENTBACK02);
        Draw_winEventRect(g, 82, 80);
        g.ClipRect(84, 82, 72, 73);
        const auto shine = [&](int seb, int y, int frame) {
            PictureSets::GetInstance().resEffect_->DrawSeb(g, 120, y, seb, frame);
        };
        // Painted before the clerk, so that the glow lies behind them. Unlike the sparkle it goes
        // on to the end.
        if (frame_ >= HITS && item_.useType_ == ItemData::USETYPE_STREN_AURA)
            shine(content::RESEFFECT_SEB_EFF_GLOW, 149, StepOf(frame_ - HITS, 2, 4));
        DrawPerson(
            g, 120, 149, clerk_,
            {cheers ? Human::SEB_H_CHEER_GLAD : Human::SEB_H_WALK, cheers ? StepOf(frame_ - CHEERS) : 0, TO_THE_LEFT, frame2_});
        // Frames 40 to 48 give pictures 0, 1 and 2, for three frames each.
        if (frame_ >= HITS && frame_ <= HITS + 8) shine(content::RESEFFECT_SEB_DROPITEM, 131, (frame_ - HITS) / 3);
        // Begins at 68, above the upper edge of the clip at 82, so that the item enters the
        // picture from there.
        if (frame_ >= FALLS && frame_ <= LANDS) DrawIconOf(g, 113, RuleMath::RateConvert(frame_, FALLS, LANDS, 68, 131), item_);
        g.PopClip();
        Draw_baseWinBtmBox(g);
        PaintText(g);
        if (frame_ >= DONE) Draw_btmCursor(g, 229, 219, frame_ - DONE);
        TouchAnywhere();
    }
    void PaintText(Graphics& g) const {
        std::array<std::string, 2> lines = Effect();
        if (frame_ < TELLS) {
            const std::string whom = GuestData::GetName12(*clerk_), what = LT(item_.name_);
            // Other languages begin with the item: "Energy drink for ..."
            lines = {LT("<0>さんに", Jp() ? whom : what), LT("<0>を使用します。", Jp() ? what : whom)};
        }
        constexpr int HEIGHT = 63;
        // The effect is uncovered from the top: nothing at frame 59, the full 63 at 89. The words
        // before it show at full height from the start.
        const int shown = frame_ < TELLS ? HEIGHT : RuleMath::RateConvert(frame_, TELLS, TOLD, 0, HEIGHT);
        if (shown == 0) return;
        g.ClipRect(0, 161, 240, static_cast<float>(shown));
        // A line alone goes to 186, midway between the 175 and 197 that two lines take.
        EventWindow::PaintWords(g, lines[0], lines[1].empty() ? 186 : 175);
        EventWindow::PaintWords(g, lines[1], 197);
        g.PopClip();
    }

    const Ref<GuestData> clerk_;
    ItemData& item_;
};

} // namespace

Ref<SubForm> MakeItemScene(const Ref<GuestData>& clerk, ItemData& item) {
    return New<ItemScene>(clerk, item);
}

} // namespace lumistra
