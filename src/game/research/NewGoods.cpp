// Research has brought new goods: how that came about, then the goods themselves, and two coins.

#include "ContentIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/ThingIcons.h"
#include "game/notice/NoticeWindow.h"
#include "game/research/ResearchWindows.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/ResearchGains.h"
#include "world/tables/GoodsCombiData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/ItemData.h"
#include "world/tables/StoreFormData.h"

#include <string>

namespace lumistra {

namespace {

// Goods from a recipe are cheered as they appear, and may be left as soon as the scene has played; those that came by levels only
// when the coins are there.
class NewGoods : public NoticeWindow {
public:
    // A null recipe means that the goods came by levels. This one choice sets the type here and
    // later the text, the moment of the jingle and the marks of both pages. The goods are held by
    // reference until the second page ends, so they must outlive the window.
    NewGoods(GoodsData& goods, const Ref<GuestData>& researcher, const Ptr<GoodsCombiData>& recipe)
        : goods_(goods), recipe_(recipe) {
        type_ = recipe ? TYPE_RESEARCH_RESULT_COMBI : TYPE_RESEARCH_RESULT_LVUPGOODS;
        cast_ = {researcher};
    }

private:
    enum Pages { HOW, WHAT };
    static constexpr int HOPS = 3, LANDS = 9, APPEARS = 12, JOY = 22, PLAYED = 27; // frames of the second page
    // Frame 62, 50 frames after the goods appear. PLAYED (27) lies before it, so after a recipe
    // the page may be left before the coins show.
    static constexpr int TOLD = 50, COINS_COME = APPEARS + TOLD;

    void SetUp() override {
        constexpr int PAUSE = 10;
        const AppData& game = AppData::GetInstance();
        const int form = UserData::GetInstance().research.project_.storeForm;
        // Kept in a member because play_ is given a pointer into it, which has to stay valid after
        // SetUp() returns. A later change to title_ could make that pointer invalid.
        title_ = LT("<0>研究の報告", game.tables.storeFormData_[form].name_);
        play_ = {.title = title_.c_str(),
                 .lines = {"商品の開発が進み…"},
                 .places = {209, 35, 120},
                 .marks = {PAUSE},
                 .linesFrom = AT_ONCE,
                 .hidesView = true};
        if (!recipe_) return;
        play_.lines.clear();
        // With Jp() each item adds its own line. Otherwise every name replaces the one before, so
        // two items still leave a single name above the closing line.
        for (const int item : recipe_->itemList_) {
            const std::string name = LT(game.tables.itemData_[item].name_);
            if (Jp())
                play_.lines.push_back(LT("ｱｲﾃﾑ <0>", name));
            else
                play_.lines = {name}; // the last one has to do
        }
        play_.lines.push_back("の組合わせが功を奏し…");
        play_.linesFrom = PAUSE;
        // The lines start at frame 10 and get 50 more frames to be read, so the mark is 60.
        play_.marks = {PAUSE + TOLD};
    }

    void Step() override {
        if (page_ == WHAT && frame_ == (recipe_ ? APPEARS : 1)) AppData::GetInstance().sound.PlayJingle(JINGLE_JOY);
        EventWindow::Step();
    }
    // The first end leads to the goods. Discover() waits for the second, so the goods are entered
    // only after they have been shown.
    void End() override {
        if (page_ == HOW) return ShowGoods();
        ResearchGains::Discover(goods_);
        Close();
    }
    void ShowGoods() {
        page_ = WHAT;
        // The cues, the lines and the marks set below count from the start of this page, so frame_
        // has to begin again.
        frame_ = 0;
        play_.lines = {"新商品", LT("「<0>」", goods_.name_), "を編み出しました!!"};
        play_.linesFrom = APPEARS;
        play_.cues = {{VISITOR, HOP, HOPS, LANDS},
                      {PRESIDENT, CHEER, JOY, FOR_GOOD},
                      {SECRETARY, CHEER, JOY, FOR_GOOD},
                      {VISITOR, CHEER, JOY, FOR_GOOD}};
        play_.marks = {recipe_ ? PLAYED : COINS_COME};
    }

    // On the second page this tells that the coins are there, not that the page may be left: the
    // marks decide that.
    bool IsOver() const override { return page_ == HOW ? NoticeWindow::IsOver() : frame_ >= COINS_COME; }

    void PaintFront(Graphics& g) const override {
        constexpr int DROP = 10, DROP_TIME = 6, EDGING = 100, TWICE = 2;
        if (page_ != WHAT || frame_ < APPEARS) return;
        // The offset eases from 10 to 0 in 6 frames, so y goes from 95 to 85. The matrix doubles
        // positions as well as sizes, which puts the icon at 208, 170 in the end. It is popped
        // before the coins, which are drawn at normal size.
        const int height = RuleMath::Easing(DROP, 0, DROP_TIME, frame_ - APPEARS, EDGING);
        g.PushMatrix(Matrix::Scale(TWICE, TWICE));
        DrawIconOf(g, 104, 85 + height, goods_);
        g.PopMatrix();
        if (IsOver()) PaintCoins(g);
    }
    // They come from the left, below the picture.
    void PaintCoins(Graphics& g) const {
        constexpr int AWAY = -72, TIME = 8, EDGING = 60;
        // The offset starts at -72, the full width of the clip, and reaches 0 after 8 frames. The
        // clip hides what is still to the left of x 84.
        const int x = RuleMath::Easing(AWAY, 0, TIME, frame_ - COINS_COME, EDGING);
        g.ClipRect(84, 140, 72, 19);
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WND_GET, 88 + x, 146);
        NumberDrawing::Draw_coinNum(g, LIGHT_DIGITS, 150 + x, 149, ResearchGains::COINS_FOR_NEW_GOODS, 0, RIGHT);
        g.PopClip();
    }

    GoodsData& goods_;
    const Ptr<GoodsCombiData> recipe_; // that has brought them, if any
    std::string title_;
};

} // namespace

Ref<SubForm> MakeNewGoods(GoodsData& goods, const Ref<GuestData>& researcher, const Ptr<GoodsCombiData>& recipe) {
    return New<NewGoods>(goods, researcher, recipe);
}

} // namespace lumistra
