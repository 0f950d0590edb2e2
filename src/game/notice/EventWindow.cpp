/*
 * Plays the scene described in play_ by working out the whole picture anew from frame_. Step only
 * moves time or calls End, and Paint derives from the frame where each person stands, what they do
 * and how much of the text has unrolled. Since no progress is kept per person, a press can jump to
 * any mark and everything is in its right place at once. The static painters don't touch play_, so
 * other windows can use them alone.
 */
#include "game/notice/EventWindow.h"

#include "ContentIds.h"
#include "base/StringUtil.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/map/GameView.h"
#include "graphics/screen/Canvas.h"
#include "world/RuleMath.h"
#include "world/person/Human.h"

#include <algorithm>
#include <string_view>

namespace lumistra {

void EventWindow::Step() {
    // Adds only what Pace() gives beyond one frame.
    if (play_.canHurry) frame_ += Pace() - 1;
    if (!IsDecided()) return;
    // Finds the first mark after frame_, so the marks must ascend. With marks 40 and 80 a press at
    // frame 10 leads to 40, one at 40 leads to 80, and one at 80 calls End. Without marks the
    // first press ends the scene.
    const auto mark = std::ranges::upper_bound(play_.marks, frame_);
    if (mark == play_.marks.end()) return End();
    // In a play that can be hurried a press before the last mark changes nothing here; holding
    // does the work.
    if (!play_.canHurry) frame_ = *mark;
}

void EventWindow::Paint(Graphics& g) {
    if (play_.hidesView) Draw_fadeOutBack(g);
    PaintTitle(g, play_.title);
    PaintGround(g, play_.ground, play_.isWide);
    PaintStage(g);
    // The secretary stands behind the president, and both in front of those who come.
    for (int who = static_cast<int>(play_.places.size()) - 1; who >= 0; --who) PaintPerson(g, who);
    Draw_baseWinBtmBox(g);
    // With linesFrom at AT_ONCE, which is -40, the text counts as 40 frames old at frame 0 and
    // stands complete.
    PaintLines(g, play_.lines, frame_ - play_.linesFrom);
    PaintFront(g);
    TakeTouches(g);
}

void EventWindow::TakeTouches(Graphics& g) const {
    if (HasChoice()) return;
    // The sign's own time starts at the last mark, or at 0 if there is none.
    if (IsOver()) Draw_btmCursor(g, 229, 217, frame_ - (play_.marks.empty() ? 0 : play_.marks.back()));
    if (play_.canHurry && !IsOver())
        HoldAnywhere();
    else
        TouchAnywhere();
}

// --- Parts of the picture

void EventWindow::PaintTitle(Graphics& g, std::string_view title, int width) {
    WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WND_BAR, 1, 55);
    DrawLabel(g, title, 120, 59, SC_WINDOW_WHITE, CENTERED, width);
}

void EventWindow::PaintGround(Graphics& g, int picture, bool isWide) {
    constexpr int FIRST = -28, WIDTH = 60, TOP = 78, HEIGHT = 80, TITLE_GAP = 3, TEXT_GAP = 1;
    const int beside = Beside(isWide), left = 1 - beside, right = 239 + beside;
    // The first two fill what is left between the picture, the title above it and the text below it.
    for (const int top : {TOP - TITLE_GAP, TOP + TEXT_GAP, TOP})
        for (int x = FIRST - beside; x < right; x += WIDTH) {
            // The first piece begins 29 pixels left of the edge, so these are cut off its left
            // side and x is moved by as much. The last piece is shortened on the right.
            const int cut = std::max(left - x, 0);
            Draw_winEventBack(g, picture, x + cut, top, cut, 0, std::min(WIDTH, right - x) - cut, HEIGHT);
        }
}
int EventWindow::Beside(bool isWide) {
    constexpr int EDGE = 2; // of the window, and of a view that is no whole number of units wide
    // A view 320 wide gives 40 + 2 = 42 on each side, so the ground runs from -41 to 281.
    return isWide ? (GameView::GetInstance()->GetGameWidth() - 240) / 2 + EDGE : 0;
}

void EventWindow::PaintShopNumber(Graphics& g, int x, int y, int number) {
    constexpr int DIGIT = 10;
    if (!WindowDrawing::IsJapaneseStyle()) return NumberDrawing::Draw_storeNumber1(g, x, y, LIGHT_DIGITS, number);
    NumberDrawing::DrawNumImage(g, LIGHT_DIGITS, number, x, y);
    WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_TOWN03, x + DIGIT, y);
}

EventWindow::Line::Line(Amounts* draw, std::int64_t value, std::string text) : words(std::move(text)) {
    constexpr int ICON = 13, DIGIT = 8, COMMA = 2, DROP = 2;
    const int digits = NumberDrawing::GetFig(value);
    // One comma for every three digits after the first three: seven digits take 13 + 56 + 4 = 73
    // pixels.
    width = ICON + DIGIT * digits + COMMA * ((digits - 1) / 3);
    // Captures draw and value by copy and nothing of the Line itself, so the picture still works
    // after the Line has been copied or moved.
    picture = [=](Graphics& g, int x, int y) { draw(g, LIGHT_DIGITS, x, y + DROP, value, 1, LEFT); };
}

void EventWindow::PaintLines(Graphics& g, const std::vector<Line>& lines, int frame) {
    constexpr int TOP = 161, HEIGHT = 63, MIDDLE = 186, FONT = 12, ROOM = 228;
    const int shown = RuleMath::RateConvert(frame, 0, UNROLLED, 0, HEIGHT);
    // Must return before ClipRect, because PopClip stands only at the end.
    if (shown <= 0) return;
    g.ClipRect(0, TOP, 240, static_cast<float>(shown));
    const int count = static_cast<int>(lines.size()), distance = count > 3 ? 16 : count > 2 ? 18 : 20;
    // Centres the block on MIDDLE: two lines lie at 176 and 196, three at 168, 186 and 204, four
    // from 162 to 210.
    int y = MIDDLE - distance * (count - 1) / 2;
    for (const Line& line : lines) {
        // Colours are asked for first, so a line with a colour tag is painted without its picture.
        if (line.words.find("<co=") != std::string::npos) {
            PaintWords(g, line.words, y);
        } else if (!line.picture) {
            DrawLabel(g, line.words, 120, y, SC_WINDOW_WHITE, CENTERED, ROOM);
        } else {
            // Centres picture and words as one piece. A picture of 73 and words of 60 start at 120
            // - 66 = 54, with the words at 127. Longer words get what the picture leaves of ROOM.
            const int words = std::min(Get_strLen(g, line.words, FONT), ROOM - line.width), x = 120 - (line.width + words) / 2;
            line.picture(g, x, y);
            DrawLabel(g, line.words, x + line.width, y, SC_WINDOW_WHITE, LEFT, words);
        }
        y += distance;
    }
    g.PopClip();
}

// Blue on orange can only be read with a light edge.
void EventWindow::PaintWords(Graphics& g, std::string_view words, int y) {
    constexpr int FONT = 12;
    // Puts an edge tag around each colour tag. The edge is closed where the colour is closed, so a
    // colour left open would leave its edge open too.
    const std::string begun = util::StringUtil::Replace(words, "<co=", "<bo=FFFFFF><co=");
    DrawString2_colorAndFontSize(g, util::StringUtil::Replace(begun, "</co>", "</co></bo>"), 120, y, SC_WINDOW_WHITE, FONT,
                                 CENTERED);
}

// --- People

// A walk leads from where the one before ended.
EventWindow::Pose EventWindow::PoseOf(int who) const {
    constexpr int MIDDLE = 120;
    const int place = play_.places[who];
    Pose pose{place, place > MIDDLE ? TO_THE_LEFT : TO_THE_RIGHT, nullptr};
    // Cues are taken in the order of the list, and each walk starts from the x reached so far, so
    // one person's walks must be listed in order of time. If two cues overlap, the later one in
    // the list is shown.
    for (const Cue& cue : play_.cues) {
        if (cue.who != who || cue.from > frame_) continue;
        if (cue.to != STAY) {
            // Compares with the x before this walk, so it must come before the next line. After
            // the walk the person faces as their first place demands, wherever they have arrived.
            if (frame_ < cue.until) pose.facing = cue.to > pose.x ? TO_THE_RIGHT : TO_THE_LEFT;
            // From place 89 a walk to 149 between frames 10 and 40 is at 119 in frame 25.
            pose.x = RuleMath::RateConvert(frame_, cue.from, cue.until, pose.x, cue.to);
        }
        // until itself no longer belongs to the cue. The pointer leads into play_.cues and holds
        // only while that list is unchanged.
        if (frame_ < cue.until) pose.cue = &cue;
    }
    return pose;
}

void EventWindow::PaintPerson(Graphics& g, int who) const {
    constexpr int BALLOON = 51, TURNS_AFTER = 8;
    constexpr float HOP_HEIGHT = 6;
    struct Look { // president and secretary have pictures of their own
        WinCharaSeb figure;
        int person;
    };
    static constexpr Look LOOK_OF[] = {{WINCHARA_SEB_WALK, Human::SEB_H_WALK},           // STAND
                                       {WINCHARA_SEB_WALK, Human::SEB_H_WALK},           // WALK
                                       {WINCHARA_SEB_APPLAUSE, Human::SEB_H_CHEER_GLAD}, // APPLAUD
                                       {WINCHARA_SEB_CHEER, Human::SEB_H_CHEER_GLAD},    // CHEER
                                       {WINCHARA_SEB_SAD, Human::SEB_H_CHEER_SURPRISE},  // WEEP
                                       {WINCHARA_SEB_GET, Human::SEB_H_GET},             // GIVE
                                       {WINCHARA_SEB_CHEER, Human::SEB_H_CHEER},         // HAIL
                                       {WINCHARA_SEB_CHEER, Human::SEB_H_JAMP}};         // HOP
    // Motion is the index into LOOK_OF. This checks the number of entries, not their order.
    static_assert(std::size(LOOK_OF) == HOP + 1);
    const auto [x, facing, cue] = PoseOf(who);
    const Motion motion = cue ? cue->motion : STAND;
    const int since = cue ? frame_ - cue->from : 0;
    const bool keepsArmsUp = motion >= GIVE;
    const int step = motion == STAND ? 0 : keepsArmsUp ? 1 : motion == WALK ? WalkStep(since) : StepOf(since);
    // Only a cue can bring HOP, since without one the motion is STAND, so cue isn't null here.
    const int lift = motion == HOP ? ToInt(RuleMath::GetParabolaValue(HOP_HEIGHT, cue->until - cue->from, since)) : 0;
    const int beside = Beside(play_.isWide);
    g.ClipRect(1 - beside, 0, 238 + 2 * beside, FEET + 6); // who leaves is gone behind the edge of the picture
    if (who < VISITOR) {
        if (lift > 0) WindowDrawing::DrawComSeb(g, x, play_.feet, content::RESCOM_SEB_CLERK_SHADOW, 0);
        Draw_winChara(g, static_cast<WinChara>(who), x, play_.feet - lift, LOOK_OF[motion].figure, facing, step);
    } else if (const std::size_t visitor = static_cast<std::size_t>(who - VISITOR); visitor < cast_.size()) {
        const int back = facing == TO_THE_LEFT ? TO_THE_RIGHT : TO_THE_LEFT;
        // Changes sides every 8 frames, and adding who makes neighbours turn in opposite time: in
        // frames 8 to 15 visitor 2 looks back and visitor 3 doesn't.
        const bool looksBack = motion == WEEP && (since / TURNS_AFTER + who) % 2 == 1;
        DrawPerson(g, x, play_.feet, cast_[visitor], {LOOK_OF[motion].person, step, looksBack ? back : facing, frame2_, lift});
    }
    // Ends the clip before the balloon is drawn, so the words may reach beyond the edge of the
    // picture.
    g.PopClip();
    if (cue && cue->says) NumberDrawing::Draw_fukidashi(g, LT(cue->says), x + (who == SECRETARY ? 12 : 0), play_.feet - BALLOON);
}

} // namespace lumistra
