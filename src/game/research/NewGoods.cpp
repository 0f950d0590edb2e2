// Research has brought new goods: how that came about, then the goods themselves, and two coins.

#include "ContentIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/ThingIcons.h"
#include "game/notice/NoticeWindow.h"
#include "game/research/ResearchTools.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/tables/GoodsCombiData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/ItemData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TrophyData.h"

#include <algorithm>
#include <string>
#include <vector>

namespace lumistra {

namespace {

class NewGoods : public NoticeWindow {
    enum Pages { HOW, WHAT };
    static constexpr int HOPS = 3, LANDS = 9, APPEARS = 12, JOY = 22, TOLD = 50, COINS = 2;
    std::string title_;

    bool IsByRecipe() const { return type_ == TYPE_RESEARCH_RESULT_COMBI; }
    GoodsData& Goods() const {
        return IsByRecipe() ? AppData::GetInstance().tables.goodsData_[goodsCombiData_->goods_product_] : *goodsData_;
    }

    void SetUp() override {
        constexpr int PAUSE = 10;
        const AppData& game = AppData::GetInstance();
        const int form = UserData::GetInstance().research.project_.storeForm;
        title_ = LT("<0>研究の報告", game.tables.storeFormData_[form].name_);
        cast_ = {guestData_};
        play_ = {.title = title_.c_str(),
                 .lines = {"商品の開発が進み…"},
                 .places = {209, 35, 120},
                 .marks = {PAUSE},
                 .linesFrom = -UNROLLED, // at once
                 .hidesView = true};
        if (!IsByRecipe()) return;
        play_.lines.clear();
        for (const int item : goodsCombiData_->itemList_) {
            const std::string name = LT(game.tables.itemData_[item].name_);
            if (!play_.lines.empty() && !Jp()) play_.lines.clear(); // one name has to do
            play_.lines.push_back(Jp() ? LT("ｱｲﾃﾑ <0>", name) : name);
        }
        play_.lines.push_back("の組合わせが功を奏し…");
        play_.linesFrom = PAUSE;
        play_.marks = {PAUSE + TOLD};
    }

    void Step() override {
        if (page_ == WHAT && frame_ == (IsByRecipe() ? APPEARS : 1)) AppData::GetInstance().sound.PlayJingle(JINGLE_JOY);
        EventWindow::Step();
    }
    void End() override {
        if (page_ == HOW) return ShowGoods();
        Goods().ChangeState(GoodsData::STATE_FINDED);
        TrophyData::UpdateTermValue(TrophyData::TERMMODE_DISCOVERGOODS_NUM, 1);
        TrophyData::ChTerm(TrophyData::TERMMODE_DISCOVERGOODS_NUM);
        UserData::GetInstance().purse.AddResearchPoint(Purse::RP_COIN, COINS);
        Close();
    }
    void ShowGoods() {
        page_ = WHAT;
        frame_ = 0;
        play_.lines = {"新商品", LT("「<0>」", Goods().name_), "を編み出しました!!"};
        play_.linesFrom = APPEARS;
        play_.cues = {{VISITOR, HOP, HOPS, LANDS},
                      {PRESIDENT, CHEER, JOY, FOR_GOOD},
                      {SECRETARY, CHEER, JOY, FOR_GOOD},
                      {VISITOR, CHEER, JOY, FOR_GOOD}};
        play_.marks = {APPEARS + TOLD};
    }

    void PaintFront(Graphics& g) const override {
        constexpr int DROP = 10, DROP_TIME = 6, EDGING = 100, TWICE = 2;
        if (page_ != WHAT || frame_ < APPEARS) return;
        const int height = RuleMath::Easing(DROP, 0, DROP_TIME, std::min(frame_ - APPEARS, DROP_TIME), EDGING);
        g.PushMatrix(Matrix::Scale(TWICE, TWICE));
        DrawIconOf(g, 104, 85 + height, Goods());
        g.PopMatrix();
        if (IsOver()) PaintCoins(g);
    }
    // They come from the left, below the picture.
    void PaintCoins(Graphics& g) const {
        constexpr int AWAY = -72, TIME = 8, EDGING = 60;
        const int x = RuleMath::Easing(AWAY, 0, TIME, std::min(frame_ - play_.marks.back(), TIME), EDGING);
        g.ClipRect(84, 140, 72, 18, true);
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WND_GET, 88 + x, 146);
        NumberDrawing::Draw_coinNum(g, content::RESCOM_SEB_NUMBER05, 150 + x, 149, COINS, 0, RIGHT);
        g.PopClip();
    }
};

} // namespace

MAKE_SCREEN(NewGoods)

} // namespace lumistra
