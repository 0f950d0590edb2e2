// Areas while they are registered, and the units of a surface.

#include "engine/Screen.h"
#include "graphics/image/Image.h"
#include "input/surface/TouchBlock.h"
#include "native/ZelunPlugin.h"
#include "services/Config.h"
#include "tests/input/SurfaceTest.h"
#include "tests/support/AllocationCount.h"

namespace lumistra::test {

namespace {

class SurfaceBaseTest : public SurfaceTest {};

// Outside a repaint an area is refused with null. Areas may share an id, since the value tells
// them apart; an unknown pair gives null, but an index past the end throws.
TEST_F(SurfaceBaseTest, RegistersOnlyDuringARepaint) {
    EXPECT_FALSE(board.AddTouchComponent(A, 0, 0, 10, 10, 0, nullptr));
    EXPECT_EQ(board.GetComponentLength(), 0);
    board.areas = {{A, 0, 0, 10, 10, 7}, {A, 0, 0, 10, 10, 8}};
    Repaint();
    EXPECT_EQ(board.GetComponent(A, 8), board.GetComponent(1));
    EXPECT_FALSE(board.GetComponent(A, 9));
    EXPECT_THROW(board.GetComponent(2), OutOfRangeException);
}

TEST_F(SurfaceBaseTest, SqueezedDrawingHasSqueezedAreas) {
    int x = 40, width = 30;
    BeginTouchRegist(g);
    g.BeginStretchArea(x, width, 20); // wide enough
    EXPECT_EQ(board.AddTouchComponent(A, 10, 0, 20, 5, 0, nullptr)->x, 10);
    g.BeginStretchArea(x, width, 60);
    // 60 units have to fit into 30, which halves everything from x 40 on: 40 + 10 / 2 = 45, and a
    // width of 20 / 2 = 10.
    const Ptr<TouchComponent> area = board.AddTouchComponent(A, 10, 0, 20, 5, 0, nullptr);
    g.EndStretchArea();
    EXPECT_EQ(area->x, 45);
    EXPECT_EQ(area->width, 10);
}

// The record of a touched area must not be reused for another area while the touch lasts, even
// when the surface no longer registers it. Otherwise the pointer kept here would come to describe
// B.
TEST_F(SurfaceBaseTest, ATouchedAreaKeepsItsRecord) {
    board.areas = {{A, 0, 0, 100, 100, 0, [] { return TouchOption::Create()->Keys(5); }}, {B, 200, 0, 100, 100}};
    Frame(Down(10, 10));
    const Ptr<TouchComponent> touched = board.GetComponent(0);
    board.areas.erase(board.areas.begin());
    for (int i = 0; i < 3; ++i) Repaint();
    EXPECT_EQ(touched->id, A);
    EXPECT_EQ(touched->option->keys[0], 5);
}

// Later calls act on what earlier ones left: DenyFlag takes back a flag given at creation,
// collision bits add up to 1 | 4 = 5, and Buttons::None removes the button. Only two numbers were
// given, so the third throws.
TEST_F(SurfaceBaseTest, OptionsAreToldInOneExpression) {
    const Ptr<TouchOption> option = TouchOption::Create({1, 2}, TouchOption::FLAG_THROUGH)
                                        ->DenyFlag(TouchOption::FLAG_THROUGH)
                                        ->Collision(1)
                                        ->Collision(4)
                                        ->Button(Joystick::Buttons::A, 1, 2, 3, 4)
                                        ->Button(Joystick::Buttons::None, 0, 0, 0, 0);
    EXPECT_FALSE(option->Check(TouchOption::FLAG_THROUGH));
    EXPECT_EQ(option->args, TouchOption::Numbers({1, 2}));
    EXPECT_EQ(option->collisionBits, 5);
    EXPECT_FALSE(option->button);
    EXPECT_THROW(option->args[2], OutOfRangeException);
}

TEST_F(SurfaceBaseTest, ARepaintAndItsTouchesNeedNoNewMemory) {
    for (int i = 0; i < 40; ++i) {
        // Eight areas to a row: number 10 lies at x 200, y 100.
        board.areas.push_back({i, i % 8 * 100, i / 8 * 100, 100, 100, i, [this] {
                                   return TouchOption::Create({1, 2, 3})->Margin(1, 2, 3, 4)->OnTouchEvent([this](TouchEvent& e) {
                                       board.lastTouchX = e.x;
                                   });
                               }});
    }
    // Built before the counting starts. The frames cover a press, a move to the neighboring area,
    // a rest, a release, and a press with its release in one frame.
    const std::vector<MotionEvent> records[] = {{Down(10, 10)}, {Move(150, 10)}, {}, {Up(160, 10)}, {Down(10, 10), Up(10, 10)}};
    const auto play = [&] {
        for (const auto& frame : records) Frame(frame);
    };
    // The first round may allocate, as its records and lists are still growing; the second must
    // manage with what is there.
    play();
    const AllocationCount count;
    play();
    EXPECT_EQ(count.Get(), 0);
}

TEST_F(SurfaceBaseTest, HasUnitsOfItsOwn) {
    board.SetSize(480, 300);
    board.SetScaleRatio(200);
    EXPECT_EQ(board.GetGameWidth(), 240);
    board.SetSize(719, 300);
    board.SetScaleRatio(299.58333f); // a quotient just below 240
    // Simply cutting off the fraction would give 239.
    EXPECT_EQ(board.GetGameWidth(), 240);
}

TEST_F(SurfaceBaseTest, AWindowShrinksTheDrawingUntilItsEnd) {
    board.SetSize(240, 240);
    g.Scale(100);
    // This window fits into the surface, so nothing is scaled. The next one is 480 wide on 240,
    // hence a scale of 50.
    board.BeginWindow(g, 240, 100);
    EXPECT_FALSE(board.IsWindowMode());
    board.BeginWindow(g, 480, 240);
    EXPECT_EQ(g.GetScale(), 50);
    board.EndWindow();
    EXPECT_EQ(g.GetScale(), 100);
}

// While a surface draws, it is the current one and knows its graphics. Both must be undone when
// Draw throws, or later calls would reach a surface that is no longer drawing.
TEST_F(SurfaceBaseTest, AFailingSurfaceLeavesNothingOpen) {
    class Broken : public Board {
    public:
        using Board::Board;
        void Draw(Graphics& drawn) override {
            EXPECT_EQ(SurfaceManagerBase::CurrentSurface(), this);
            EXPECT_EQ(GetGraphics(), &drawn);
            throw Exception("broken");
        }
    };
    GetSurfaceList().push_back(std::make_unique<Broken>(journal));
    const Ptr<SurfaceBase> broken = GetSurfaceList().back();
    SetAutoGLRender(true, true);
    EXPECT_THROW(Draw(g), Exception);
    SetAutoGLRender(false, false);
    EXPECT_FALSE(g.IsGLRender());
    EXPECT_FALSE(CurrentSurface());
    EXPECT_FALSE(broken->GetGraphics());
}

// The inner block belongs to another Graphics. When it ends, it must not lift the block of the
// form around it. Repaint draws between the begin and the end of registration, so a false answer
// here can only come from the block.
TEST_F(SurfaceBaseTest, APictureWithinABlockedFormLeavesItBlocked) {
    class Blocked : public Board {
    public:
        using Board::Board;
        void Draw(Graphics&) override {
            const TouchBlock form(true);
            {
                Graphics picture{Ref<Image>()};
                Graphics::SetCurrent(&picture);
                const TouchBlock component(true);
            }
            EXPECT_FALSE(IsTouchRegistEnable());
        }
    };
    GetSurfaceList().push_back(std::make_unique<Blocked>(journal));
    Repaint();
}

TEST_F(SurfaceBaseTest, TheManagerKnowsTheRectangleOfAllSurfaces) {
    board.SetSize(240, 280);
    Board& pad = AddBoard();
    pad.SetLocation(0, 280);
    pad.SetSize(240, 40);
    // The pad lies right below the board, so the heights add up to 280 + 40 = 320.
    EXPECT_EQ(GetBoundingRect(), (Box{0, 0, 240, 320}));
}

TEST_F(SurfaceBaseTest, TheLowerEdgeIsFilledWhereTheSettingsSaySo) {
    const bool isLandscape = engine::Screen::Width() > engine::Screen::Height();
    // Exchanged so that the old setting can be put back at the end.
    const int setting = std::exchange(Config::SAFEAREA_TYPE_BOTTOM, Config::SAFEAREA_B_NONE);
    EXPECT_FALSE(IsDrawAutoSafeArea());
    Config::SAFEAREA_TYPE_BOTTOM = Config::SAFEAREA_B_PORTRAIT;
    // The expected answer depends on the shape of the host's window, so it is computed instead of
    // fixed.
    EXPECT_EQ(IsDrawAutoSafeArea(), !isLandscape);
    Config::SAFEAREA_TYPE_BOTTOM = Config::SAFEAREA_B_ALL;
    EXPECT_TRUE(IsDrawAutoSafeArea());
    UpdateAutoSafeArea();
    EXPECT_EQ(GetAutoSafeArea(ZelunPlugin::SAFEAREA_BOTTOM), 0); // a window has no rounded corners
    Config::SAFEAREA_TYPE_BOTTOM = setting;
}

} // namespace

} // namespace lumistra::test
