// News arrive, and a kind of shop that was bought is celebrated.

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "core/Rgb.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/PictureSets.h"
#include "game/draw/WindowDrawing.h"
#include "game/notice/NoticeWindow.h"
#include "game/notice/Notices.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/StoreFormData.h"

namespace lumistra {

namespace {

// Two windows about news. NewsFlash is a bare SubForm that only says that news has come: it paints
// a studio picture and closes on a press. NewShopForm is a full notice, which lets Tell() build
// the usual play and then changes places and cues, so that president and secretary cheer by turns
// beside the icon of the new kind of shop.
class NewsFlash : public SubForm {
    static constexpr int IS_THERE = 10;

    void SetUp() override { Load_resComNews(); }
    void Step() override {
        if (frame_ == 1) AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_PINGPONG);
        if (!IsDecided()) return;
        // A press before frame 10 only jumps ahead to the moment when the cursor appears; a press
        // from then on closes the window.
        if (frame_ >= IS_THERE) return Close();
        frame_ = IS_THERE;
    }
    void Paint(Graphics& g) override {
        g.DrawRect(0, 86, 239, 84, Rgb(0xD47903));
        g.DrawRect(0, 87, 239, 82, Rgb(0xFFA931));
        g.DrawRect(0, 88, 239, 80, Rgb(0x281D0A));
        WindowDrawing::Draw_gradation(g, 0, 89, 240, 79, 0x503300, 0x89441A);
        g.FillRect(2, 93, 236, 16, Rgb(0x281D0A));
        DrawLabel(g, "ニュース速報", 160, 95, Rgb(0xFFF4F0), CENTERED);
        DrawLabel(g, "新しいニュースが", 163, 122, Rgb(0xFFEEE8), CENTERED, 140);
        DrawLabel(g, "届きました。", 163, 140, Rgb(0xFFEEE8), CENTERED, 140);
        // Loaded by Load_resComNews() in SetUp(), which therefore has to come before the first
        // painting.
        const ResourceManager& news = *PictureSets::GetInstance().resComNews_;
        // The order matters, as the newsreader is drawn over the studio.
        for (const int picture : {content::RESNEWS_IMG_STUDIO, content::RESNEWS_IMG_NEWSREADER})
            g.DrawImage(news.GetImage(picture), 7, 92);
        Draw_winEventRect(g, 5, 90);
        if (frame_ >= IS_THERE) Draw_btmCursor(g, 229, 163, frame_ - IS_THERE);
        TouchAnywhere();
    }
};

class NewShopForm : public NoticeWindow {
public:
    explicit NewShopForm(const StoreFormData& form) : form_(form) { type_ = TYPE_EVENT_DISCOVER_STOREFORM; }

private:
    void SetUp() override {
        const std::string kind = LT(StoreFormData::TYPENAME[form_.typeName_]);
        // The tab separates the two values that fill <0> and <1>.
        Tell("新しいお店の発見!", {LT("ついに<0>の<1>を", kind + "\t" + form_.name_), "経営できるようになりました！"});
        // Must come after Tell(), which sets its own places and cues. The president goes to 208 on
        // the right and the secretary to 35 on the left.
        play_.places = {208, 35};
        play_.cues = {{PRESIDENT, CHEER, UNROLLED, FOR_GOOD}, {SECRETARY, CHEER, UNROLLED, FOR_GOOD}};
        play_.hidesView = true;
    }
    void PaintPicture(Graphics& g) const override { Icons::Draw_icon(g, 108, 114, Icons::ICON_STOREFORM, form_.icon_); }
    void PaintFront(Graphics& g) const override {
        constexpr int SPEAKS = 30, TURN = 45, BUBBLE = 101; // they speak by turns
        constexpr int BEFORE_THE_EDGE = 205;                // a little beside the president, where the bubble is whole
        PaintPlate(g, form_.name_);
        // Turns last 45 frames, the first 30 with a bubble. Counted from UNROLLED, the secretary
        // speaks in 0 to 29, nobody in 30 to 44, and the president in 45 to 74.
        if (const int since = frame_ - UNROLLED; since >= 0 && since % TURN < SPEAKS)
            NumberDrawing::Draw_fukidashi(g, LT("やったね!"), since / TURN % 2 == 0 ? PlaceOf(SECRETARY) : BEFORE_THE_EDGE,
                                          BUBBLE, SC_WINDOW_BLUE);
    }

    // Refers to the caller's data, which must live as long as the notice.
    const StoreFormData& form_;
};

} // namespace

MAKE_SCREEN(NewsFlash)

Ref<SubForm> MakeNewShopForm(const StoreFormData& form) {
    return New<NewShopForm>(form);
}

} // namespace lumistra
