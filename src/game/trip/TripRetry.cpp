// The party has no strength left: for some coins it goes on, or else the trip is lost.

#include "ContentIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/trip/TripScene.h"
#include "graphics/screen/Canvas.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/Cost.h"
#include "world/person/Human.h"

#include <algorithm>

namespace lumistra {

namespace {

// Asks whether to pay coins to go on, plays the answer and only then carries it out. The ground is
// a street, as there is no park_ here.
class TripRetry : public TripScene {
    enum Marks { LANDS = 8, ANSWERS = 13, SILENT = 73, DONE = 93 }; // frames of the answer, which begins with a hop
    enum Page { QUESTION, ANSWER };
    static constexpr int FLOOR = EventWindow::FEET; // of the street
    Party party_;

    // The cursor also holds the answer: Step no longer moves it once page_ is ANSWER, so the
    // pictures and FollowAnswer agree.
    bool GivesUp() const { return select_ == 1; }
    static Cost Price() { return {.coins = UserData::GetInstance().exploration.CoinsToGoOn()}; }

    void SetUp() override { party_ = TheParty(); }
    void Step() override {
        if (page_ == ANSWER) {
            if (frame_ >= DONE) return FollowAnswer();
            return SkipTo({ANSWERS, SILENT, DONE});
        }
        MoveCursor(select_, 2, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        // A step back is not asked for: one of the two buttons has to be chosen.
        if (!IsDecided()) return;
        // A no costs nothing; a yes that cannot be paid leaves the question open.
        if (!GivesUp() && !Price().Pay(Purse::RECORD_ID_ELSE)) return;
        page_ = ANSWER;
        // Starting at 8 skips the hop and leaves 5 frames until the answer at 13.
        frame_ = GivesUp() ? int{LANDS} : 0; // nobody hops for having to go home
    }
    void FollowAnswer() {
        // Reached at frame 93, after the pictures; the coins were taken at the press of the
        // button.
        if (GivesUp())
            UserData::GetInstance().exploration.GiveUp();
        else
            UserData::GetInstance().exploration.GoOn();
        Close();
    }

    // --- Picture
    void Paint(Graphics& g) override {
        constexpr int STREET = content::RESCOMSP_IMG_WIN_EVENTBACK04;
        EventWindow::PaintTitle(g, "再ﾁｬﾚﾝｼﾞ");
        EventWindow::PaintGround(g, STREET);
        PaintFinds(g);
        PaintParty(g);
        const bool answers = page_ == ANSWER && frame_ >= ANSWERS;
        const WinCharaSeb pose = !answers ? WINCHARA_SEB_WALK : GivesUp() ? WINCHARA_SEB_SAD : WINCHARA_SEB_CHEER;
        // Counted from the mark, so that the movement starts with its first picture.
        const int step = answers ? StepOf(frame_ - ANSWERS) : 0;
        Draw_winChara(g, WINCHARA00_PRESIDENT, 179, FLOOR, pose, TO_THE_LEFT, step);
        Draw_winChara(g, WINCHARA01_HISHO, 202, FLOOR, pose, TO_THE_LEFT, step);
        PaintQuestion(g);
    }
    static void PaintFinds(Graphics& g) {
        constexpr int GREEN = 0, BAG = 2;
        const auto& finds = UserData::GetInstance().exploration.searchTresureList_;
        // Whatever is not a green box counts as a bag: 7 finds with 3 green boxes show 3 and 4.
        const auto boxes = std::ranges::count(finds, int{Exploration::SEARCHOBJTRESURE_GREENBOX});
        const auto paint = [&](int frame, int x, std::int64_t count) {
            WindowDrawing::DrawSeb(g, x, 98, content::RESCOM_SEB_GAME_TRESURE, content::RESCOM_IMG_GAME_TRESURE, frame);
            NumberDrawing::Draw_multiValue(g, x + 11, 86, count, DARK_DIGITS, LEFT);
        };
        PaintPlate(g, 70, 82, 99);
        paint(GREEN, 88, boxes);
        paint(BAG, 132, std::ssize(finds) - boxes);
    }
    void PaintParty(Graphics& g) const {
        constexpr int MIDDLE = 74, SHOWN = 8, WIDTH = 114, HOP = 6;
        const int count = std::min(static_cast<int>(party_.size()), SHOWN);
        // Must come before the division by count below.
        if (count == 0) return;
        // The more there are, the closer they stand. Eight get min(114 / 8, 20) = 14, so they
        // stand from 74 - 14 * 7 / 2 = 25 to 123.
        const int step = std::min(WIDTH / count, RuleMath::RateConvert(count, 1, SHOWN, 28, 20));
        const bool jumps = page_ == ANSWER && frame_ < LANDS, isGlad = page_ == ANSWER && frame_ >= ANSWERS && !GivesUp();
        const int rise = jumps ? ToInt(RuleMath::GetParabolaValue(HOP, LANDS, frame_)) : 0;
        const int pose = jumps || isGlad ? Human::SEB_H_CHEER_GLAD : Human::SEB_H_WALK;
        const int poseStep = jumps ? 1 : isGlad ? StepOf(frame_ - ANSWERS) : 0;
        for (int i = 0; i < count; ++i)
            PaintFigure(g, party_[i], MIDDLE - step * (count - 1) / 2 + step * i, FLOOR, {pose, poseStep, TO_THE_RIGHT}, rise);
        if (page_ == ANSWER && frame_ >= ANSWERS && frame_ < SILENT)
            NumberDrawing::Draw_fukidashi(g, LT(GivesUp() ? "残念…" : "がんばります!"), MIDDLE, 101);
    }
    void PaintQuestion(Graphics& g) const {
        constexpr int FONT = 12, PRICE = 32, WIDTH = 60, Y = 194;
        Draw_baseWinBtmBox(g);
        const std::string question = LT("で再ﾁｬﾚﾝｼﾞしますか");
        // Price and question are centred as one line, with 32 kept for the price. A text 148 wide
        // gives x = 120 - 180 / 2 = 30.
        const int width = std::min(Get_strLen(g, question, FONT), 180), x = 120 - (width + PRICE) / 2;
        NumberDrawing::Draw_coinNum(g, DARK_DIGITS, x, 174, Price().coins, 2, LEFT);
        DrawLabel(g, question, x + PRICE, 173, SC_WINDOW_WHITE, LEFT, 180);
        PaintButton(g, 50, Y, WIDTH, 0, select_, "はい", page_ == QUESTION);
        PaintButton(g, 130, Y, WIDTH, 1, select_, "いいえ", page_ == QUESTION);
    }
};

} // namespace

MAKE_SCREEN(TripRetry)

} // namespace lumistra
