// The points of the year that has passed: for the shops' reputation and for what they have sold. They count for the high scores,
// and a new game can take over what is left at this time.

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/SubForm.h"
#include "game/kit/Lib_Random.h"
#include "game/notice/EventWindow.h"
#include "game/start/RankForm.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/YearResult.h"
#include "world/person/Human.h"
#include "world/save/AutoSave.h"
#include "world/tables/GuestData.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <vector>

namespace lumistra {

namespace {

// Tells the year's result as a timed show and then becomes a page with two answers. frame_ drives
// the show: Stage() is worked out from it, so a press skips ahead just by setting frame_, and the
// painting follows. Step takes the figures at frame 1, and a press once the total is shown calls
// Score, which records, saves and sets page_ to 1. From then on IsScored() sends presses to the
// cursor, so a further press can't score again.
class PlayPoints : public SubForm {
    static constexpr std::array PLAYPOINT_ANIME = {10, 30, 36, 41, 61, 67, 72, 92}; // ends of the stages
    // A stage ends just before its entry in PLAYPOINT_ANIME: frame 29 is still COUNTS_FAME, frame
    // 30 is SHOWS_FAME. The order must match that table, and each SHOWS_ stage must follow its
    // COUNTS_ stage, because PaintRow finds it by adding 1.
    enum Stages { WAITS, COUNTS_FAME, SHOWS_FAME, RESTS, COUNTS_SALES, SHOWS_SALES, SHOWS_ALL };
    // The end of one stage is the first frame of the next, so SALES_BEGIN is 41, where
    // COUNTS_SALES starts, and ALL_TOLD is 72, just past SHOWS_ALL.
    static constexpr int SALES_BEGIN = PLAYPOINT_ANIME[RESTS], ALL_TOLD = PLAYPOINT_ANIME[SHOWS_ALL];
    enum Answers { HIGH_SCORES, BACK };

    std::vector<Ref<GuestData>> staff_;
    // The raw figures of the year; the points are worked out from them on each call.
    std::int64_t fame_ = 0, sales_ = 0;

    static int CaptionSize() { return Jp() ? 12 : 10; }
    bool IsScored() const { return page_ == 1; }
    // Counts the ends that frame_ has reached. From frame 72 on this gives 7 and then 8, beyond
    // the last name in Stages, so late stages have to be tested with >= SHOWS_ALL.
    int Stage() const { return static_cast<int>(std::ranges::upper_bound(PLAYPOINT_ANIME, frame_) - PLAYPOINT_ANIME.begin()); }
    std::int64_t FamePoints() const { return YearPoints::ForFame(fame_); }
    std::int64_t SalesPoints() const { return YearPoints::ForSales(sales_); }
    std::int64_t Points() const { return FamePoints() + SalesPoints(); }

    void SetUp() override {
        select_ = BACK;
        for (const Ref<GuestData>& clerk : UserData::GetInstance().staff.clerkDataList_) staff_.push_back(clerk);
        // Shuffles the window's own list, so the order in UserData stays as it is. PaintStaff
        // shows the first four, which makes it a matter of chance who appears.
        Shuffle(staff_);
    }
    void Step() override {
        if (frame_ == 1) { // the report of the delegated shops has been read by now
            fame_ = UserData::GetInstance().company.figures_.fame;
            sales_ = YearPoints::Sales();
        }
        if (IsScored()) {
            MoveCursor(select_, 2, Canvas::KEY_UP, Canvas::KEY_DOWN);
            if (!IsDecided()) return;
            if (select_ != HIGH_SCORES) return Close();
            Push(New<RankForm>());
        } else if (IsDecided()) {
            // A press before the sales begin to count jumps to frame 41, one before the total is
            // shown jumps to frame 72, and a later one scores.
            if (Stage() < RESTS)
                frame_ = SALES_BEGIN;
            else if (Stage() < SHOWS_ALL)
                frame_ = ALL_TOLD;
            else
                Score();
        }
    }
    void Score() {
        page_ = 1;
        // Record has to come before _SaveSystem, or what it changes in the system data would miss
        // this save.
        YearPoints::Record(Points());
        AppData::GetInstance().system._SaveSystem();
        KeepForNextGame();
    }

    // --- Picture
    void Paint(Graphics& g) override {
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WND_BAR, 1, 55);
        DrawLabel(g, "ﾌﾟﾚｲﾎﾟｲﾝﾄ", 15, 59, SC_WINDOW_WHITE, LEFT, 130);
        // The bar follows the rows: 0 until the fame points have settled, these alone from frame
        // 36, and the sum from frame 67.
        const std::int64_t shown = Stage() >= SHOWS_ALL ? Points() : Stage() >= RESTS ? FamePoints() : 0;
        NumberDrawing::DrawNumImageComma(g, LIGHT_DIGITS, shown, 232, 60, 0, 0, Graphics::ANCHOR_RIGHT);
        EventWindow::PaintGround(g, content::RESCOMSP_IMG_WIN_EVENTBACK02);
        PaintStaff(g);
        if (IsScored()) PaintAnswers(g);
        Draw_baseWinBtmBox(g, 1, 159, 238, 35);
        FillBox(g, 3, 161, 73, 31, 0x5E382A);
        FillBox(g, 3, 176, 234, 1, 0xF5C4A2);
        FillBox(g, 152, 161, 1, 31, 0xF5C4A2);
        PaintRow(g, "評判ﾎﾟｲﾝﾄ", fame_, FamePoints(), COUNTS_FAME, 163);
        PaintRow(g, "年間売上", sales_, SalesPoints(), COUNTS_SALES, 179);
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_S_BILL, Get_strLen(g, LT("年間売上"), CaptionSize()) + 9, 177);
        // Until the score is taken a touch anywhere counts as a press; afterwards the buttons take
        // its place and the notice below appears.
        if (!IsScored()) return TouchAnywhere();
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WND_BAR, 1, 196);
        DrawLabel(g, "[周回ﾌﾟﾚｲ用ﾃﾞｰﾀを作成しました]", 120, 200, SC_WINDOW_WHITE, CENTERED, 228);
    }
    void PaintStaff(Graphics& g) const {
        constexpr std::array PLACES = {34, 54, 189, 209};
        constexpr int FEET = 152, POSE = Human::SEB_H_CHEER;
        const int step = Human::GetAnimeIndex(POSE, Stage() >= SHOWS_ALL ? frame_ : 0);
        // With fewer than four clerks the places are filled from the left. The first two look
        // right and the others left, so both pairs face the middle.
        for (std::size_t i = 0; i < std::min(PLACES.size(), staff_.size()); ++i) {
            DrawPerson(g, PLACES[i], FEET, staff_[i], {POSE, step, i < PLACES.size() / 2 ? TO_THE_RIGHT : TO_THE_LEFT, frame_});
        }
    }
    void PaintAnswers(Graphics& g) const {
        // In the order of Answers, since the index is compared with select_.
        constexpr std::array ANSWERS = {"ﾊｲｽｺｱ確認", "戻る"};
        for (int i = 0, y = 95; i < static_cast<int>(ANSWERS.size()); ++i, y += 26)
            DrawChoiceButton(g, 78, y, i, select_, ANSWERS[i]);
    }
    // Its points run wildly in one stage, jump once in the next one, and stand.
    void PaintRow(Graphics& g, const char* label, std::int64_t base, std::int64_t points, Stages runs, int y) const {
        constexpr int BASE = Rgb(0x712D08), BASE_EDGE = Rgb(0xFFE6CC), POINTS = Rgb(0xFFEF67), EDGE = Rgb(0x67320E);
        constexpr float JUMP = 6, BASE_OUTLINE = 1; // brown on orange
        DrawString_colorAndFontSize(g, label, 8, y + !Jp(), SC_WINDOW_WHITE, CaptionSize(), LEFT);
        DrawStringBold_colorAndFontSize(g, CommaSeparate(base), 152, y, BASE, BASE_EDGE, 12, RIGHT, BASE_OUTLINE);
        const int stage = Stage(), jumps = runs + 1;
        const std::int64_t shown = stage < runs ? 0 : stage == runs ? AnyNumberLike(points) : points;
        int lift = 0;
        // For the fame row the jump lasts from frame 30 to 35, so the time passed runs from 0 to 5
        // out of 6.
        if (stage == jumps) {
            const int from = PLAYPOINT_ANIME[runs];
            const int time = PLAYPOINT_ANIME[jumps] - from;
            lift = static_cast<int>(RuleMath::GetParabolaValue(JUMP, time, frame_ - from));
        }
        DrawStringBold_colorAndFontSize(g, CommaSeparate(shown), 236, y - lift, POINTS, EDGE, 12, RIGHT);
    }
    static std::int64_t AnyNumberLike(std::int64_t points) {
        // Zero and negative points have no digits to imitate and are shown as they are.
        if (points < 1) return points;
        std::int64_t least = 1;
        while (least * 10 <= points) least *= 10;
        // least is the highest power of ten not above points, so the number keeps its digit count:
        // 347 gives 100 plus a draw bounded by 900. From ten digits on 9 * least no longer fits an
        // int, hence the cap.
        return least + Lib::Random(static_cast<int>(std::min<std::int64_t>(9 * least, 1 << 30)));
    }
};

} // namespace

MAKE_SCREEN(PlayPoints)

} // namespace lumistra
