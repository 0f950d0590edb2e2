// The mayor's office: how the town stands, and the way to petitions and details. Once a year the mayor tells there what the town
// has taken in and will spend.

#include "ContentIds.h"
#include "EventIds.h"
#include "core/Rgb.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/SubForm.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/tables/PolicyData.h"
#include "world/town/TownBuildings.h"

namespace lumistra {

using namespace content;

namespace {

// Shows how the town stands and, in two further windows, its budget for the coming year.
// MayorOffice reads the figures and leads on to petitions or details, with a tune of its own until
// the player goes back. The other two share a base that works out the tax income on opening and
// paints the mayor. MayorBudget stores that sum in the mayor's record, counts it up on the screen
// and then hands over to a report window. MayorProposal puts the sum into a sentence and, when
// closed, sends the events that lead back to the town.
class MayorOffice : public SubForm {
    enum Choices { TALK, DETAILS, CHOICES };
    static constexpr int OFFICE_TUNE = GameConstants::RESSOUND_SND_BGM_LOOP_YUTTARI;

    void SetUp() override { UserData::GetInstance().music.Change_bgm(OFFICE_TUNE); }
    void Step() override {
        MoveCursor(select_, CHOICES, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        if (IsDecided()) {
            // The next window is pushed without closing this one, so the player comes back to the
            // office. The town's music returns only on the way out.
            Push(Make(select_ == TALK ? TYPE_MAYOR_PETITION : TYPE_TOWN_ALL_MAYOR2));
        } else if (IsBack()) {
            UserData::GetInstance().music.Change_bgm(Music::TOWN_MUSIC);
            Close();
        }
    }

    void Paint(Graphics& g) override {
        constexpr int GROUND = content::RESCOMSP_IMG_WIN_EVENTBACK03, LINE = Rgb(0xA0DDF1);
        const UserData& player = UserData::GetInstance();
        WindowDrawing::DrawWindow2(g, 238, 197, "市長室");
        g.ClipRect(6, 49, 228, 47);
        // Four pieces of 60 pixels cover x = 0 to 240; the clip trims them to the frame of the
        // window.
        for (int x = 0; x < 240; x += 60) Draw_winEventBack(g, GROUND, x, 18);
        g.PopClip();
        g.FillRect(6, 96, 228, 1, LINE);
        PaintRating(g);
        Draw_mayorSet(g, 192, 87, player.mayor.GetNowMayorData(), frame2_);
        NumberDrawing::Draw_moneyBill2(g, DARK_DIGITS, 190, 50, player.mayor.mayor_.budget, 0, CENTERED);
        WindowDrawing::DrawBox3(g, 15, 99, 225, 172);
        DrawLabel(g, AppData::GetInstance().save.Text(GameSave::SAVES_NAME), 120, 106, SC_WINDOW_BLACK, CENTERED, 180);
        PaintFigures(g);
        DrawTwoChoices(g, 174, select_, "話をする", "街の詳細");
        if (PolicyData::IsExistNewMarkAll()) Draw_newMark(g, 23, 179);
        DrawLabel(g, LT("任期 あと<0>ヶ月", player.mayor.mayor_.monthsLeft), 26, 205, SC_WINDOW_WHITE, LEFT, 105);
        // Texts of other languages differ in width, so label and number move apart for them.
        DrawLabel(g, "支持率", Jp() ? 140 : 137, 205, SC_WINDOW_WHITE, LEFT, 42);
        DrawLabel(g, std::to_string(player.mayor.mayor_.approval) + "%", Jp() ? 208 : 216, 205, SC_WINDOW_WHITE, RIGHT);
    }
    static void PaintRating(Graphics& g) {
        constexpr int STARS = 5;
        const int stars = UserData::GetInstance().mayor.GetCityStarNum();
        DrawYellowPanel(g, 17, 50, 125, 39);
        DrawLabel(g, "街の評価", 78, 55, SC_WINDOW_BLACK, CENTERED);
        // The same number picks the name and fills the stars, so it has to be a valid index of
        // TOWNEVA_NAME.
        DrawLabel(g, Mayor::TOWNEVA_NAME[stars], 48, 73, SC_WINDOW_BLACK, CENTERED, 36);
        NumberDrawing::Draw_star(g, 71, 72, stars, STARS, LEFT);
    }
    static void PaintFigures(Graphics& g) {
        const UserData& player = UserData::GetInstance();
        // Labels start at x and values end at right, so numbers of different lengths line up at
        // their last digit.
        const auto figure = [&](const char* label, int x, const std::string& value, int right, int y) {
            DrawLabel(g, label, x, y, SC_WINDOW_BLUE, LEFT, 38);
            DrawLabel(g, value, right, y, SC_WINDOW_BLACK, RIGHT);
        };
        figure("人口", 31, LT("<0>人", Comma(Mayor::GetPopulation())), 209, 122);
        figure("都会度", 31, std::to_string(player.mayor.GetCityParam()), 119, 138);
        figure("観光度", 135, std::to_string(player.mayor.GetCityTourismParam()), 209, 138);
        DrawLabel(g, "市長", 31, 154, SC_WINDOW_BLUE, LEFT, 52);
        DrawLabel(g, player.mayor.GetMayorName(), 88, 154, SC_WINDOW_BLACK, LEFT, 75);
        Draw_clerkLv(g, 209, 155, player.mayor.GetMayorLv());
    }
};

// A derived window that needs its own SetUp has to call this one, or budget_ stays 0.
class MayorScene : public SubForm {
protected:
    int budget_ = 0; // what the town's taxes bring now

    // Worked out once on opening, so the sum can't change while it is being shown.
    void SetUp() override { budget_ = TownBuildings().GetMayorWindowTax(); }

    // boxBottom lets each window choose its height; the picture of the mayor at the top stays in
    // the same place.
    void PaintMayor(Graphics& g, int boxBottom) const {
        constexpr int TILE = 60;
        DrawDialog(g, 211, 79, boxBottom);
        g.ClipRect(28, 82, 183, 53);
        // Pieces start at 28, 88, 148 and 208. Only 3 pixels of the last one are seen, but without
        // it a gap would remain at the right edge.
        for (int x = 28; x < 211; x += TILE) Draw_winEventBack(g, RESCOMSP_IMG_WIN_EVENTBACK03, x, 55);
        g.PopClip();
        Draw_mayorSet(g, 122, 122, UserData::GetInstance().mayor.GetNowMayorData(), frame_);
    }
};

// The sum counts up.
class MayorBudget : public MayorScene {
    static constexpr int BEGIN = 10, COUNTED = 70, DONE = 80; // frames

    void SetUp() override {
        MayorScene::SetUp();
        // Stored at once, not at the end of the animation, so skipping the count doesn't affect
        // the record. The base must have run before, as it fills budget_.
        UserData::GetInstance().mayor.mayor_.budget = budget_;
    }
    void Step() override {
        if (!IsDecided()) return;
        // The first key during the count only jumps to its end; another one is needed to go on. A
        // key at frame 30, for example, leads to frame 80.
        if (frame_ < DONE) return SkipTo({DONE});
        // The report takes the place of this window, which closes right after pushing it.
        Push(Make(TYPE_TOWN_ALL_MAYORREPORT_TOP));
        Close();
    }

    void Paint(Graphics& g) override {
        constexpr int HOP = 6;
        PaintMayor(g, 192);
        // The mayor speaks as soon as the sum is complete at frame 70, ten frames before the
        // cursor asks for a key.
        if (frame_ >= COUNTED)
            NumberDrawing::Draw_fukidashi(g, LT("がんばります!"), 121,
                                          73 - ToInt(RuleMath::GetParabolaValue(HOP, HOP, frame_ - COUNTED)));
        DrawLabel(g, "来年の予算", 39, 145);
        // Grows evenly between frames 10 and 70: with a budget of 6000, frame 40 shows 3000.
        NumberDrawing::Draw_moneyBill2(g, DARK_DIGITS, 200, 146, RuleMath::RateConvert(frame_, BEGIN, COUNTED, 0, budget_), 3,
                                       Graphics::ANCHOR_RIGHT);
        const UserData& player = UserData::GetInstance();
        DrawLabel(g, "市長", 39, 168, SC_WINDOW_BLUE);
        DrawLabel(g, player.mayor.GetMayorName(), Jp() ? 85 : 79, 168, SC_WINDOW_BLACK, LEFT, 72);
        Draw_clerkLv(g, 200, 168, player.mayor.GetMayorLv());
        if (frame_ >= DONE) Draw_btmCursor(g, 204, 185, frame_ - DONE);
        TouchAnywhere();
    }
};

// What the mayor proposes.
class MayorProposal : public MayorScene {
    enum Buttons { END, DETAILS, BUTTONS };

    void Step() override {
        MoveCursor(select_, BUTTONS, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        if (!IsDecided()) return;
        // Details open on top and leave the proposal waiting; only END goes on to the events
        // below.
        if (select_ == DETAILS) return static_cast<void>(Push(Make(TYPE_TOWN_ALL_MAYOR2)));
        AppData& game = AppData::GetInstance();
        UserData::GetInstance().music.Change_bgm(Music::TOWN_MUSIC);
        // The yearly window is reported as ended before the game is sent back to its main state.
        game.events.ExecEvent(EventIds::EVENT_END_CLERKYEARWINDOW);
        game.events.ExecEvent(EventIds::EVENT_RETURN_STATEMAIN);
        Close();
    }

    void Paint(Graphics& g) override {
        PaintMayor(g, 160);
        PaintSentence(g);
        DrawTwoButtons(g, 166, select_, "閉じる", "詳細");
    }
    // Two pieces of text around the sum, together in the middle.
    void PaintSentence(Graphics& g) const {
        constexpr int CENTER = 120, Y = 142, DIGIT = 8, BILL = 21, MUCH = 10'000, WIDTH = 180;
        // The sum has a fixed digit width, so its room is set aside first and the words share the
        // rest. Five digits take 5 * 8 + 21 = 61 pixels, which leaves 119 of 180.
        const int sumWidth = DIGIT * NumberDrawing::GetFig(budget_) + BILL;
        const std::string begin = LT("来年は"), end = LT("で行きましょう") + (budget_ < MUCH ? "!" : "");
        // Both pieces are fitted as one text, so they get the same size. Their widths can be
        // measured only after that, with the size found.
        const int size = Get_strFitLen_fontSize(g, begin + end, Jp() ? 12 : 11, WIDTH - sumWidth);
        const int beginWidth = Get_strLen(g, begin, size), endWidth = Get_strLen(g, end, size);
        // Half of the whole line, to both sides of the center. With widths of 36, 61 and 80 it is
        // 88, so the line runs from x = 32 to 208: the first piece starts at the left end, the
        // last one is aligned to the right end, and the sum fills the gap.
        const int half = (beginWidth + sumWidth + endWidth) / 2;
        DrawString_colorAndFontSize(g, begin, CENTER - half, Y, SC_WINDOW_BLACK, size, LEFT);
        NumberDrawing::Draw_moneyBill2(g, DARK_DIGITS, CENTER - half + beginWidth + 2, Y + 1, budget_, 1, Graphics::ANCHOR_LEFT);
        DrawString_colorAndFontSize(g, end, CENTER + half, Y, SC_WINDOW_BLACK, size, RIGHT);
    }
};

} // namespace

MAKE_SCREEN(MayorOffice)
MAKE_SCREEN(MayorBudget)
MAKE_SCREEN(MayorProposal)

} // namespace lumistra
