// What a research has brought to the goods of a form: their items improve them, experience flows in, new levels are shown one by
// one, the shops become stronger, and a list tells it all.

#include "ContentIds.h"
#include "EventIds.h"
#include "core/Rgb.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/SubForm.h"
#include "game/frame/ThingIcons.h"
#include "game/research/ResearchTools.h"
#include "game/research/ResearchWindows.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/ResearchGains.h"
#include "world/tables/GoodsData.h"
#include "world/tables/ItemData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"

#include <algorithm>
#include <array>
#include <string>
#include <vector>

namespace lumistra {

namespace {

// Leads through the pages in one direction: the bonus, if any, then the flow of experience, then
// one page for each entry in risen_, then the strengths or directly the list. Step advances the
// clocks and decides when to move on, GoOn picks the next page, and Paint draws the list with the
// current page's box on top. gains_ does the reckoning; this class controls when its steps are
// carried out.
class ResearchResult : public SubForm {
public:
    ResearchResult(StoreFormData& form, int experience) : form_(form), experience_(experience) {
        type_ = TYPE_RESEARCH_RESULT_EXP;
    }

private:
    enum Pages {
        BONUS,    // what the items improve, if anything
        FLOW,     // experience flows into the list
        LEVELS,   // one new level after the other, if there are any
        STRENGTH, // of the shops, if it has changed
        LIST      // all that has been gained
    };
    // Values rise in the same way on three pages: "+n" slides in, then the digits run.
    static constexpr int SLIDE_FROM = 10, SLIDE_UNTIL = 13, RUN_FROM = 21, RUN_UNTIL = 33, RISEN = 43;
    // Turn starts time_ at -12 on these pages, so the slide that begins at time 10 comes on the
    // 22nd step instead of the 10th.
    static constexpr int LEVELS_WAIT = 12; // the news of a level comes before its values
    static constexpr int ROWS = 8, BLUE = Rgb(0x0073FF);

    // Held by reference, so the form must outlive the window.
    const StoreFormData& form_;
    const int experience_;
    std::array<int, Research::RESEARCH_ITEMS> items_{}; // rows of the table, -1 for none
    ResearchGains gains_;
    // Not owned here; gains_ supplies the entries. PaintLevel reads the front one, so the LEVELS
    // page may only show while this list has an entry.
    std::vector<const ResearchGains::Gain*> risen_; // goods with new levels; the first one shows
    int time_ = 0;                                  // of the values that rise

    void SetUp() override {
        const UserData& player = UserData::GetInstance();
        // The research record keeps its items as indices, and they are copied place by place,
        // empty ones included.
        for (std::size_t i = 0; i < items_.size(); ++i) items_[i] = player.research.items_[i].item;
        GoodsData& researched = AppData::GetInstance().tables.goodsData_[player.research.project_.goods];
        // Needs the items and the goods, which is why it is made here and not in the constructor.
        // The choice of the first page then depends on it.
        gains_ = ResearchGains(form_, researched, items_, experience_);
        page_ = gains_.HasBonus() ? BONUS : FLOW;
    }
    void Turn(int page) {
        page_ = page;
        // Step compares frame_ with fixed values for the sound, the end of the flow and the wait
        // on the list, so each page must count from zero. A new level starts the count again even
        // though the page stays LEVELS.
        frame_ = 0;
        time_ = page == LEVELS ? -LEVELS_WAIT : 0;
    }

    void Step() override {
        constexpr int FLOWN = 80, LIST_READ = 10;
        if (page_ == FLOW) {
            // Flow is given the frame, so the picture follows the page's clock. Input isn't read
            // on this page; it ends by itself at frame 80.
            gains_.Flow(frame_);
            if (frame_ < FLOWN) return;
            // Asked for only once the flow has ended, as the new levels result from it. Without
            // any, the LEVELS page is skipped and the gains are applied at once.
            risen_ = gains_.Risen();
            return risen_.empty() ? Apply() : Turn(LEVELS);
        }
        if (page_ == LIST) {
            // The cursor gets the number of scroll positions, at least one. With 11 goods that is
            // 11 - 8 + 1 = 4, and the last position, 3, shows rows 3 to 10; with 5 goods the list
            // can't move.
            MoveCursor(scrollValue_, std::max(Count() - ROWS + 1, 1), Canvas::KEY_UP, Canvas::KEY_DOWN);
            // Presses in the first ten frames are ignored, so that one meant for the page before
            // doesn't close the list unread.
            if (IsDecided() && frame_ >= LIST_READ) End();
            return;
        }
        // FLOW and LIST have returned by now, so this clock runs only on the three pages with
        // rising values.
        ++time_;
        if (frame_ == 1) AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_LVUP);
        if (!IsDecided()) return;
        // The first press during the animation jumps to its end and the next one goes on. The
        // value 43 lies beyond the end of the run at 33, so the figures stand at their final
        // values.
        if (time_ < RISEN)
            time_ = RISEN;
        else
            GoOn();
    }
    void GoOn() {
        if (page_ == BONUS) {
            // Put off until the page is over, because PaintBonus adds the bonus to the present
            // values itself.
            gains_.ApplyBonus();
            Turn(FLOW);
        } else if (page_ == STRENGTH) {
            Turn(LIST);
        } else { // LEVELS
            // risen_ can't be empty here: LEVELS is entered only when there is an entry, and each
            // press that goes on removes one.
            risen_.erase(risen_.begin());
            if (risen_.empty())
                Apply();
            else
                Turn(LEVELS);
        }
    }
    // Reached once, either straight from the flow or after the last level. The result decides
    // whether the page with the strengths of the shops is shown before the list.
    void Apply() { Turn(gains_.Apply() ? STRENGTH : LIST); }
    void End() {
        AppData& game = AppData::GetInstance();
        // Each of the goods returned by Finish gets a window of its own. They are pushed before
        // this window closes, and the researcher passed along may be empty.
        for (const Ptr<GoodsData>& goods : gains_.Finish())
            Push(MakeNewGoods(*goods, UserData::GetInstance().research.researchClerkData_.Lock()));
        game.events.ExecEventOnce(EventIds::EVENT_INIT_RESEARCH_FINISH);
        Close();
    }

    // --- Picture
    int Count() const { return static_cast<int>(gains_.Gains().size()); }

    void Paint(Graphics& g) override {
        Draw_fadeOutBack(g);
        PaintPanel(g, 19, 12, 204, 26);
        PaintPanel(g, 19, 42, 204, 176);
        const std::string title = LT("<0>研究結果", form_.name_);
        DrawLabel(g, title, 28, 20, SC_WINDOW_BLACK, LEFT, 140);
        NumberDrawing::Draw_plusValue(g, 212, 21, experience_, LIGHT_DIGITS, RIGHT);
        // Cuts the last screenful to the goods there are, so a short list doesn't index past its
        // end.
        const int last = std::min(Count(), scrollValue_ + ROWS);
        // The test is on the row in the list and not on the place on the screen, so the mark of
        // the researched goods scrolls away with them. They come first in Gains, which PaintBonus
        // relies on too.
        for (int row = scrollValue_, y = 52; row < last; ++row, y += 19) PaintRow(g, gains_.Gains()[row], row == 0, y);
        if (page_ == BONUS) PaintBonus(g);
        if (page_ == LEVELS) PaintLevel(g);
        if (page_ == STRENGTH) PaintStrengths(g);
        const bool isGlad = page_ == LEVELS || page_ == STRENGTH;
        const WinCharaSeb pose = isGlad ? WINCHARA_SEB_APPLAUSE : WINCHARA_SEB_WALK;
        // Turn resets frame_ but leaves frame2_ alone, so the applause runs on smoothly when one
        // level follows another.
        const int step = isGlad ? StepOf(frame2_, 2, 4) : 0;
        Draw_winChara(g, WINCHARA01_HISHO, 16, 240, pose, TO_THE_RIGHT, step);
        Draw_winChara(g, WINCHARA00_PRESIDENT, 229, 240, pose, TO_THE_LEFT, step);
        if (page_ == LIST) {
            WindowDrawing::DrawVerticalScroll(g, 214, 46, 5, 164, scrollValue_, Count() - 1, ROWS);
            Draw_btmCursor(g, 201, 209, frame2_);
        }
        TouchAnywhere();
    }
    static void PaintPanel(Graphics& g, int x, int y, int width, int height) {
        // The top byte is the opacity, above the 24 bits of colour. The value exceeds a signed
        // 32-bit int, hence unsigned and the cast at the end.
        constexpr unsigned VEIL = 0xA0000000;
        const auto fill = [&](int inset, unsigned rgb) {
            // Three fills on top of each other form the rim: insets 0, 1 and 3 leave one pixel of
            // the first colour and two of the second. For a width of 204 they are 205, 203 and 199
            // wide.
            g.FillRect(x + inset, y + inset, width + 1 - 2 * inset, height + 1 - 2 * inset, static_cast<int>(VEIL | rgb));
        };
        fill(0, 0x24A5D8);
        fill(1, 0x95D9F5);
        fill(3, 0xEEF3F5);
    }
    void PaintRow(Graphics& g, const ResearchGains::Gain& gain, bool isResearched, int y) const {
        constexpr int NAME_X = 46, LEVEL_X = 118, FONT = 10, LENGTH = 57, BLINK = 25, SEEN = 15;
        const GoodsData& goods = *gain.goods;
        // News blinks only on the final list: of every 25 frames it shows in the first 15.
        const bool isNewsSeen = page_ == LIST && frame_ % BLINK < SEEN, hasUnits = isNewsSeen && gain.NewUnits() > 0;
        // The star and the sign for new units share a place, so for the researched goods they take
        // turns with the blinking.
        if (isResearched && !hasUnits) NumberDrawing::Draw_star(g, 13, y, 1, 1, LEFT);
        ResearchTools::DrawGoodsIcon(g, goods, 26, y - 1);
        const std::string name = ResearchTools::NameOf(goods);
        // The font shrinks to fit the 118 - 2 - 46 = 70 pixels between the name's start and the
        // level.
        DrawString_colorAndFontSize(g, name, NAME_X, y + 2, isResearched ? SC_WINDOW_BLUE : SC_WINDOW_BLACK,
                                    Get_strFitLen_fontSize(g, name, FONT, LEVEL_X - 2 - NAME_X), LEFT);
        NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER20, "<=", LEVEL_X, y + 5); // "Lv"
        NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER20, gain.level, 143, y + 5, 0, RIGHT);
        // Unknown goods that have reached their first level become known after this window. Their meter shows full until then.
        const bool becomesKnown = goods.state_ != GoodsData::STATE_FINDED && gain.level > 0 && gain.levels > 0;
        // The experience needed from the present level on is the full length of the meter, and two
        // pixels of its width are left out of the filling. With a goal of 110, an experience of 20
        // fills 20 * 55 / 110 = 10 pixels.
        const int goal = goods.GetLvUpExp(gain.level);
        Draw_clerkExpMeter(g, 147, y + 5, RuleMath::RateConvert(becomesKnown ? goal : gain.exp, 0, goal, 0, LENGTH - 2), LENGTH);
        if (hasUnits) {
            WindowDrawing::DrawComImage(g, content::RESCOM_IMG_RESEARCH_UNITS, 15, y);
            NumberDrawing::Draw_plusValue(g, 44, y + 8, gain.NewUnits(), DARK_DIGITS, RIGHT);
        }
        // Shares the blinking with the units, but depends on levels alone.
        if (isNewsSeen && gain.levels > 0)
            WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_RESEARCH01, 153, y - 3); // on the meter
    }

    // --- Values that rise
    int Running(int before, int after) const { return RuleMath::RateConvert(time_, RUN_FROM, RUN_UNTIL, before, after); }
    void PaintRise(Graphics& g, int rise, int x, int y) const {
        constexpr int WAY = 12, EDGE = 234, PLUS = 14;
        // A value that stays the same or falls gets no plus, so callers can pass any difference.
        if (rise <= 0 || time_ < SLIDE_FROM) return;
        const bool isLong = rise >= 10'000;
        const int digits = isLong ? content::RESCOM_SEB_NUMBER03 : DARK_DIGITS;
        // Room for the digits and the plus sign, which counts as one more digit.
        const int width = NumberDrawing::GetDigitSize(digits).width * (1 + NumberDrawing::GetFig(rise));
        // Starts 12 pixels to the left and arrives within three frames: the offset is -12 at time
        // 10, -8 at time 11 and 0 at time 13.
        const int offset = RuleMath::RateConvert(time_, SLIDE_FROM, SLIDE_UNTIL, -WAY, 0);
        // Long numbers are moved left so that they end at 234 at the latest. If a digit were 7
        // wide, +12345 would take 42 and start at 192 or before.
        NumberDrawing::Draw_plusValue(g, std::min(x, EDGE - width) + offset, y, rise, digits, LEFT, PLUS, !isLong);
    }
    static void PaintBox(Graphics& g, int top, int height) {
        DrawPanel(g, 2, top, 235, height, 0xAC3B00, 0xE64F00);
        FillBox(g, 5, top + 3, 230, height - 5, 0xFFD54F);
    }
    void PaintGoods(Graphics& g, const GoodsData& goods, int level, int newLevel) const {
        const std::string name = LT(goods.name_);
        // Centres icon and name together around 120; 21 is the icon with its gap. A name 59 wide
        // makes 80 in all, so the icon starts at 80 and the name at 101.
        const int left = 120 - (Get_strLen(g, name, 12) + 21) / 2;
        ResearchTools::DrawGoodsIcon(g, goods, left, 96);
        DrawLabel(g, name, left + 21, 98);
        DrawString_colorAndFontSize(g, "Lv", 82, 116, BLUE, 10, LEFT);
        NumberDrawing::DrawNumImage(g, DARK_DIGITS, Running(level, newLevel), 145, 117, 0, RIGHT);
        PaintRise(g, newLevel - level, 148, 119);
        // Appears only when the figures have come to rest, which is also when a press goes on. Its
        // animation counts from that moment.
        if (time_ >= RISEN) Draw_btmCursor(g, 225, 177, time_ - RISEN);
    }
    void PaintValue(Graphics& g, const GoodsData& goods, int place, int param, int before, int after) const {
        // Fills two columns row by row: places 0 and 1 lie at y 134, places 2 and 3 at y 151.
        const int x = place % 2 == 0 ? 9 : 119, y = 134 + 17 * (place / 2);
        // Goods with this flag have their price parameter labelled as worth instead of unit price;
        // the number itself is treated alike.
        const bool isExhibit = param == ShelfData::PARAM_PRICE && goods.Check(GoodsData::FLAG_DISP_PRICE0);
        const int digit = NumberDrawing::GetDigitSize(DARK_DIGITS).width;
        constexpr std::array NAMES = {"単価", "魅力", "品質", "維持"}; // by ShelfData::PARAM_
        // The label gives way to long numbers. If a digit were 7 wide, six figures would leave 71
        // - 42 = 29 pixels instead of 34. The final value is measured, so the label keeps its size
        // while the digits run.
        DrawLabel(g, isExhibit ? "価値" : NAMES[param], x, y, BLUE, LEFT,
                  std::min(34, 71 - digit * NumberDrawing::GetFig(after)));
        NumberDrawing::DrawNumImage(g, DARK_DIGITS, Running(before, after), x + 73, y + 1, 0, RIGHT);
        PaintRise(g, after - before, x + 76, y + 3);
    }
    // As they are shown in two columns.
    static constexpr std::array ORDER = {ShelfData::PARAM_CHARM, ShelfData::PARAM_PRICE, ShelfData::PARAM_QUALITY,
                                         ShelfData::PARAM_UPKEEP};

    void PaintBonus(Graphics& g) const {
        // The bonus concerns the researched goods alone, the first entry of the gains.
        const GoodsData& goods = *gains_.Gains().front().goods;
        PaintBox(g, 76, 110);
        DrawLabel(g, "研究効果", Jp() ? 73 : 53, 83, SC_WINDOW_BLACK, LEFT, Jp() ? 0 : 88);
        int x = Jp() ? 124 : 144;
        for (const int item : items_) {
            // Empty places are skipped without moving x, so the icons stand side by side without
            // gaps.
            if (item < 0) continue;
            DrawIconOf(g, x, 81, AppData::GetInstance().tables.itemData_[item]);
            x += 15;
        }
        // The same level twice: the bonus doesn't change it, and a difference of zero keeps
        // PaintRise from drawing a plus.
        PaintGoods(g, goods, goods.lv_, goods.lv_);
        for (int i = 0; i < static_cast<int>(ORDER.size()); ++i) {
            const int param = ORDER[i], before = goods.GetParam(param, gains_.Shop());
            // The bonus is indexed by parameter only up to the quality; the check keeps the upkeep
            // from being used as an index.
            const int rise = param <= ShelfData::PARAM_QUALITY ? gains_.GetBonus()[param] : 0; // none for the upkeep
            PaintValue(g, goods, i, param, before, before + rise);
        }
        DrawLabel(g, "能力がｱｯﾌﾟしました!", 120, 168, SC_WINDOW_BLACK, CENTERED, 200);
    }
    void PaintLevel(Graphics& g) const {
        constexpr float JUMP = 16;
        constexpr int JUMP_TIME = 10;
        const ResearchGains::Gain& gain = *risen_.front();
        const GoodsData& goods = *gain.goods;
        PaintBox(g, 76, 110);
        // Adding the wait back makes the jump count from 0 when the page opens. It stops at 10,
        // which is time -2, so the sign has landed before the values begin to move.
        const int since = std::min(time_ + LEVELS_WAIT, JUMP_TIME);
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_CLERK07, 92,
                                    80 - static_cast<int>(RuleMath::GetParabolaValue(JUMP, JUMP_TIME, since)));
        PaintGoods(g, goods, gain.levelBefore, gain.level);
        for (int i = 0; i < static_cast<int>(ORDER.size()); ++i) {
            const int param = ORDER[i];
            // Both values are asked for by level, so the page can compare them without depending
            // on the level stored in the goods.
            PaintValue(g, goods, i, param, goods.GetParam(param, gain.levelBefore, gains_.Shop()),
                       goods.GetParam(param, gain.level, gains_.Shop()));
        }
        // The line about units is left out when the new level brings none. The Japanese counter is
        // added only below ten: 3 becomes 3つ, while 12 stays as it is.
        const int units = gain.NewUnits();
        if (units > 0)
            DrawLabel(g, LT("設置できる数が <0>増えた!", std::to_string(units) + (Jp() && units < 10 ? "つ" : "")), 120, 168,
                      SC_WINDOW_BLACK, CENTERED, 200);
    }
    void PaintStrengths(Graphics& g) const {
        constexpr int ROW = 23;
        const auto& shops = gains_.Strengths(); // in the order of their numbers
        // Each further row takes 1 from the free space below the last line.
        const int height = static_cast<int>(shops.size()) * (ROW - 1) + 45, top = 131 - height / 2;
        // The box grows with the number of shops and stays centred on 131. Two shops give 2 * 22 +
        // 45 = 89 for the height and 131 - 44 = 87 for the top.
        PaintBox(g, top, height);
        DrawLabel(g, "ﾚﾍﾞﾙ上昇で変化がありました。", 120, top + 7, SC_WINDOW_BLACK, CENTERED, 215);
        int y = top + 22;
        for (std::size_t i = 0; i < shops.size(); ++i, y += ROW) {
            DrawPanel(g, 16, y, 206, 21, 0xCAA05B, 0xEFB75B);
            FillBox(g, 19, y + 3, 201, 16, 0xFAFF8E);
            // Numbers are shown from 1, so the entry at index 0 is shop 1; this depends on the
            // order of the list.
            DrawString2_colorAndFontSize(g, LT("<0>号店の<co=0073FF>経営体力</co>", static_cast<int>(i) + 1), 24, y + 5,
                                         SC_WINDOW_BLACK, Jp() ? 12 : 10, LEFT);
            NumberDrawing::DrawNumImage(g, DARK_DIGITS, Running(shops[i].before, shops[i].after), 174, y + 6, 0, RIGHT);
            PaintRise(g, shops[i].after - shops[i].before, 178, y + 6);
        }
        // y has moved past the last row by now, so the closing line and the cursor follow the rows
        // however many there are.
        DrawLabel(g, "ﾗｲﾊﾞﾙに差をつけましょう。", 120, y, SC_WINDOW_BLACK, CENTERED, 205);
        if (time_ >= RISEN) Draw_btmCursor(g, 225, y + 8, time_ - RISEN);
    }
};

} // namespace

// The experience is copied but the form is only referred to, so the caller must pass one that
// stays alive.
Ref<SubForm> MakeResearchResult(StoreFormData& form, int experience) {
    return New<ResearchResult>(form, experience);
}

} // namespace lumistra
