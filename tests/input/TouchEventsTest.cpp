// What areas are told, frame by frame.

#include "tests/input/SurfaceTest.h"

namespace lumistra::test {

namespace {

// The records of one frame and the text they must lead to. Empty records stand for a frame in
// which the fingers report nothing new.
struct Step {
    std::vector<MotionEvent> records;
    std::string events;
};
struct Story {
    const char* name;
    std::vector<Step> steps;
};

// GoogleTest finds this through the namespace of Story and prints the name; without it a failure
// would show the raw bytes of the object.
void PrintTo(const Story& story, std::ostream* out) {
    *out << story.name;
}

// Steps of 20 units down or up, none sideways.
Ptr<TouchOption> Rows() {
    return TouchOption::Drag(0, 20);
}
// A table 100 units wide and 50 high with four columns and one row, so a column is 25 wide.
Ptr<TouchOption> Cells() {
    return TouchOption::Drag(0, 0, 100, 50, 4, 1);
}

// A and B lie side by side, 100 units wide each.
const Story STORIES[] = {
    {"PressAndClick",
     {{{Down(10, 10)}, "A.ENTER A.ON A.DOWN"}, {{}, "A.ON"}, {{Up(12, 10)}, "A.CLICK A.UP A.LEAVE A.LOST"}, {{}, ""}}},
    {"TapWithinOneFrame", {{{Down(10, 10), Up(10, 10)}, "A.DOWN A.CLICK A.UP A.LEAVE A.LOST"}, {{}, ""}}},
    {"LongPress", {{{Down(10, 10)}, "A.ENTER A.ON A.DOWN"}, {{}, "A.ON"}, {{}, "A.ON"}, {{}, "A.ON"}}},
    {"PressAndMoveWithinOneFrame",
     {{{Down(10, 10), Move(15, 12)}, "A.ENTER A.ON A.DOWN A.DRAG(5,2)"}, {{Move(20, 12)}, "A.DRAG(5,0) A.ON"}}},
    {"DragOverTheBorder",
     {{{Down(90, 10)}, "A.ENTER A.ON A.DOWN"},
      {{Move(95, 10)}, "A.DRAG(5,0) A.ON"},
      {{Move(110, 10)}, "B.ENTER B.ON A.LEAVE A.LOST"},
      {{Move(120, 10)}, "B.MOVE B.ON"},
      {{Up(120, 10)}, "B.UP B.LEAVE"}}},
    {"LeavingAndReturning",
     {{{Down(10, 10)}, "A.ENTER A.ON A.DOWN"},
      {{Move(10, 150)}, "A.LEAVE A.LOST"},
      {{Move(10, 160)}, ""},
      {{Move(10, 50)}, "A.ENTER A.ON"},
      {{Up(10, 50)}, "A.UP A.LEAVE"}}},
    {"Release14UnitsAway", {{{Down(10, 10)}, "A.ENTER A.ON A.DOWN"}, {{Up(24, 10)}, "A.CLICK A.UP A.LEAVE A.LOST"}}},
    {"Release15UnitsAway", {{{Down(10, 10)}, "A.ENTER A.ON A.DOWN"}, {{Up(25, 10)}, "A.DRAG(15,0) A.UP A.LEAVE A.LOST"}}},
    {"LiftedOutsideOfAllAreas", {{{Down(10, 10)}, "A.ENTER A.ON A.DOWN"}, {{Up(-50, 5000)}, "A.LEAVE A.LOST"}, {{}, ""}}},
    {"Pinch",
     {{{Down(10, 10)}, "A.ENTER A.ON A.DOWN"},
      {{Pointers(MotionEvent::ACTION_POINTER_2_DOWN, {{0, 10, 10}, {1, 60, 10}}),
        Pointers(MotionEvent::ACTION_MOVE, {{0, 10, 10}, {1, 70, 10}}),
        Pointers(MotionEvent::ACTION_MOVE, {{0, 10, 10}, {1, 90, 10}})},
       "A.PINCH_START A.PINCH(30) A.LEAVE A.LOST A.ON"},
      {{Pointers(MotionEvent::ACTION_MOVE, {{0, 20, 10}, {1, 90, 10}})}, "A.PINCH(-10) A.LEAVE A.LOST A.ON"},
      {{Pointers(MotionEvent::ACTION_POINTER_2_UP, {{0, 20, 10}, {1, 90, 10}})}, "A.LEAVE A.LOST"}}},
    {"ThirdFinger",
     {{{Down(10, 10)}, "A.ENTER A.ON A.DOWN"},
      {{Pointers(MotionEvent::ACTION_MOVE, {{2, 12, 10}, {0, 50, 10}, {1, 90, 10}})}, "A.DRAG(2,0) A.ON"},
      {{Pointers(MotionEvent::ACTION_MOVE, {{2, 12, 10}, {0, 80, 10}, {1, 20, 10}})}, "A.DRAG(2,0) A.ON"}}},
    {"Cancelled",
     {{{Down(10, 10)}, "A.ENTER A.ON A.DOWN"}, {{Pointers(MotionEvent::ACTION_CANCEL, {{0, 10, 10}})}, "A.LEAVE A.LOST"}}},
};

class TouchStoryTest : public SurfaceTest, public testing::WithParamInterface<Story> {};

// The frames of a story build on each other: a finger that went down in one step is still held in
// the next, so steps can't be reordered or left out.
TEST_P(TouchStoryTest, IsToldInOrder) {
    board.areas = {{A, 0, 0, 100, 100}, {B, 100, 0, 100, 100}};
    for (int frame = 0; const Step& step : GetParam().steps) EXPECT_EQ(Frame(step.records), step.events) << "frame " << ++frame;
}

// The story's name becomes part of the test's name, so it must be unique and consist of letters
// and digits.
INSTANTIATE_TEST_SUITE_P(All, TouchStoryTest, testing::ValuesIn(STORIES), [](const auto& info) { return info.param.name; });

class TouchEventsTest : public SurfaceTest {};

TEST_F(TouchEventsTest, AGridTellsWholeSteps) {
    board.areas = {{A, 0, 0, 400, 400, 0, Rows}};
    Frame(Down(10, 100));
    // 45 units are two whole steps. The remaining 5 are kept, as the next step is counted from 140
    // and not from 145.
    EXPECT_EQ(Frame(Move(10, 145)), "A.GRID_DRAG(0,2) A.ON");
    // Without a whole step a plain DRAG comes, with the distance from the press: 150 - 100.
    EXPECT_EQ(Frame(Move(10, 150)), "A.DRAG(0,50) A.ON"); // 10 of the next 20
    EXPECT_EQ(Frame(Move(10, 125)), "A.DRAG(0,25) A.ON"); // 15 back
    // 119 is 21 below 140, enough for one step back. It is told before UP, and there is no CLICK.
    EXPECT_EQ(Frame(Up(10, 119)), "A.GRID_DRAG(0,-1) A.UP A.LEAVE A.LOST");
}

TEST_F(TouchEventsTest, AGridDragStopsAtItsLimits) {
    board.areas = {{A, 0, 0, 400, 400, 0, [] {
                        const Ptr<TouchOption> option = Rows();
                        // The finger's place is held at 0 instead of 300, so the way is 0 - 100 =
                        // -100, five steps of 20 upwards. A zero must therefore not be taken for
                        // "no limit".
                        option->dragBottom = 0; // a real limit
                        return option;
                    }}};
    Frame(Down(10, 100));
    EXPECT_EQ(Frame(Move(10, 300)), "A.GRID_DRAG(0,-5) A.ON");
}

TEST_F(TouchEventsTest, ATableTellsTheCell) {
    board.areas = {{A, 0, 0, 400, 400, 0, Cells}};
    Frame(Down(10, 10));
    // 60 / 25 is column 2.
    EXPECT_EQ(Frame(Move(60, 10)), "A.CELL_DRAG(2,0) A.ON");
    // 130 lies beyond the table's 100 units and counts as the last column, 3.
    EXPECT_EQ(Frame(Move(130, 10)), "A.CELL_DRAG(3,0) A.ON");
}

TEST_F(TouchEventsTest, CellsOfAGapCountAsOne) {
    board.areas = {{A, 0, 0, 400, 400, 0, [] {
                        // Eight columns of 10 units, with no rows.
                        const Ptr<TouchOption> option = TouchOption::Drag(0, 0, 80, 0, 8, 0);
                        // The columns 2, 3 and 4 form the gap and count as column 2, so the ones
                        // behind it move down by two: x 55 is column 5 and is told as 3, x 75 is 7
                        // and is told as 5.
                        option->dragCell->gapCell = 2;
                        option->dragCell->gapSpan = 3;
                        return option;
                    }}};
    Frame(Down(5, 10));
    for (const auto& [x, cell] : {std::pair(15, 1), {25, 2}, {35, 2}, {45, 2}, {55, 3}, {75, 5}})
        EXPECT_EQ(Frame(Move(static_cast<float>(x), 10)), "A.CELL_DRAG(" + std::to_string(cell) + ",0) A.ON");
}

TEST_F(TouchEventsTest, EventsHavePlaceAndSpeedInSurfaceUnits) {
    board.areas = {{A, 0, 0, 400, 400}};
    board.SetLocation(20, 40);
    board.SetScaleRatio(200);
    std::vector<int> places;
    std::vector<float> speeds;
    // Each event overwrites both lists, so the last one of the frame is compared.
    board.onTouch = [&](TouchEvent& e) { places = {e.x, e.y}, speeds = {e.speedX, e.speedY}; };
    Frame(Pointers(MotionEvent::ACTION_DOWN, {{0, 61, 81, 6, -3, 0.05f}}));
    // The location is taken off first, then the ratio of 200 percent halves the rest: (61 - 20) /
    // 2 and (81 - 40) / 2 are both 20.5, cut to 20.
    EXPECT_EQ(places, std::vector({20, 20}));
    // 6 / 0.05 and -3 / 0.05; the ratio does not enter here.
    EXPECT_EQ(speeds, std::vector({120.0f, -60.0f}));
}

TEST_F(TouchEventsTest, AnAreaThatVanishesIsCancelled) {
    board.areas = {{A, 0, 0, 100, 100}};
    Frame(Down(10, 10));
    // B lies under the held finger but is not entered, neither in this frame nor in the next.
    board.areas = {{B, 0, 0, 100, 100}};
    EXPECT_EQ(Frame(), "A.CANCEL A.CANCEL"); // it was touched, and the touch had begun on it
    EXPECT_EQ(Frame(), "");
}

TEST_F(TouchEventsTest, HigherPriorityThenLaterSurfaceThenLaterAreaIsTouched) {
    Board& above = AddBoard();
    const auto with = [](int flag) { return [flag] { return TouchOption::Create(flag); }; };
    // Press and release fall in one frame, so no touch is held into the next comparison. The first
    // letter of the text names the area that was told first.
    const auto touched = [&] {
        const std::string events = Frame(Down(10, 10), Up(10, 10));
        return events.substr(0, 1);
    };
    board.areas = {{A, 0, 0, 100, 100}, {B, 0, 0, 100, 100}};
    EXPECT_EQ(touched(), "B");
    above.areas = {{C, 0, 0, 100, 100}};
    EXPECT_EQ(touched(), "C");
    // The changes add up from here: each flag is set on top of the earlier ones, so the last line
    // has TOP win against a MAX that is still there.
    above.areas[0].option = with(TouchOption::FLAG_MIN_PRIORITY);
    EXPECT_EQ(touched(), "B");
    board.areas[0].option = with(TouchOption::FLAG_MAX_PRIORITY);
    EXPECT_EQ(touched(), "A");
    above.areas[0].option = with(TouchOption::FLAG_TOP_PRIORITY);
    EXPECT_EQ(touched(), "C");
}

TEST_F(TouchEventsTest, AHeldAreaIsNotTakenForAnotherWithTheSameIdAndValue) {
    // Only the place tells the two areas apart, so the handler notes the y of the component it is
    // given.
    board.areas = {{A, 0, 0, 100, 100}, {A, 0, 200, 100, 100}};
    int y = -1;
    board.onTouch = [&](TouchEvent& e) { y = e.component->y; };
    // Both are held in turn; a search that stops at the first or at the last match would fail in
    // one of the rounds.
    for (const int touched : {200, 0}) {
        Frame(Down(10, static_cast<float>(touched + 10)));
        EXPECT_EQ(Frame(), "A.ON");
        EXPECT_EQ(y, touched);
        Frame(Up(10, static_cast<float>(touched + 10)));
        EXPECT_EQ(y, touched);
    }
}

TEST_F(TouchEventsTest, SomeAreasLetTouchesThroughOrIgnoreThoseOfOthers) {
    board.areas = {{A, 0, 0, 100, 100}, {B, 0, 0, 100, 100, 0, [] { return TouchOption::Create(TouchOption::FLAG_THROUGH); }}};
    // B was registered later and is touched first, but its flag lets A below have the press too.
    EXPECT_EQ(Frame(Down(10, 10)), "B.ENTER B.ON A.ON B.DOWN A.ENTER A.DOWN");
    // Ends the touch, so that the second half begins with a new one.
    Frame(Up(10, 10));
    board.areas = {{A, 0, 0, 100, 100}, {B, 100, 0, 100, 100, 0, [] { return TouchOption::Create(TouchOption::FLAG_SAME_ID); }}};
    Frame(Down(90, 10));
    // With this flag B stays silent about a touch that began on A; without it B would be entered
    // here.
    EXPECT_EQ(Frame(Move(110, 10)), "A.LEAVE A.LOST");
}

TEST_F(TouchEventsTest, RecordsThatArriveDuringTheFrameCountAfterIt) {
    board.areas = {{A, 0, 0, 100, 100}};
    board.onTouch = [&](TouchEvent& e) {
        // Answers UP only. The records added here contain none, so the next frame does not add
        // more.
        if (e.type != TouchEvent::TYPE_UP) return;
        for (const MotionEvent& record : {Down(20, 10), Move(40, 10), Move(50, 10)}) board.OnReceiveTouchEvent(record);
    };
    EXPECT_EQ(Frame(Down(10, 10), Up(10, 10)), "A.DOWN A.CLICK A.UP A.LEAVE A.LOST");
    // Both moves became one drag from the new press: 50 - 20.
    EXPECT_EQ(Frame(), "A.ENTER A.ON A.DOWN A.DRAG(30,0)");
}

TEST_F(TouchEventsTest, AFailingReceiverDoesNotGetTheSameTouchAgain) {
    board.areas = {{A, 0, 0, 100, 100}};
    board.onTouch = [](TouchEvent&) { throw Exception("broken"); };
    EXPECT_THROW(Frame(Down(10, 10), Up(10, 10)), Exception);
    board.onTouch = nullptr;
    // The throw left Frame before it could hand out the text, so what was written so far has to
    // go.
    journal.clear();
    // The records count as used once delivery starts: neither the failed event nor those behind it
    // come again.
    EXPECT_EQ(Frame(), "");
}

} // namespace

} // namespace lumistra::test
