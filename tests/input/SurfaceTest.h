#pragma once
// Surfaces without a screen. A test registers areas as a repaint does, and reads what they were told as one line of text:
//
//     board.areas = {{A, 0, 0, 100, 100}};
//     EXPECT_EQ(Frame(Down(10, 10)), "A.ENTER A.ON A.DOWN");

#include "core/Ref.h"
#include "graphics/context/Graphics.h"
#include "input/surface/SurfaceManagerBase.h"

#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

namespace lumistra::test {

constexpr int A = 1, B = 2, C = 3; // ids of areas, as the journal shows them

inline MotionEvent Pointers(int action, std::initializer_list<MotionEvent::Pointer> pointers) {
    return {action, pointers, true};
}
inline MotionEvent Down(float x, float y) {
    return Pointers(MotionEvent::ACTION_DOWN, {{0, x, y}});
}
inline MotionEvent Move(float x, float y) {
    return Pointers(MotionEvent::ACTION_MOVE, {{0, x, y}});
}
inline MotionEvent Up(float x, float y) {
    return Pointers(MotionEvent::ACTION_UP, {{0, x, y}});
}

// Tells areas and events: "A.DOWN", with what belongs to the type: "A.GRID_DRAG(0,2)", "A.PINCH(30)".
std::string Describe(const TouchEvent& event);

class Board : public SurfaceBase {
public:
    struct Area {
        int id, x, y, width, height, value = 0;
        std::function<Ptr<TouchOption>()> option{};
    };

    explicit Board(std::string& journal) : journal_(journal) { SetSize(1000, 1000); }
    const char* ClassName() const override { return name; }
    bool IsGameSurface() override { return true; }
    void RotateClear() override {}
    void Draw(Graphics&) override;
    void OnTouchEvent(TouchEvent& e) override;

    const char* name = "Board";
    std::vector<Area> areas;
    std::function<void(TouchEvent&)> onTouch;

private:
    std::string& journal_;
};

class SurfaceTest : public testing::Test, protected SurfaceManagerBase {
protected:
    SurfaceTest();
    void AdjustSurfaceLayout() override {}

    Board& AddBoard();
    void Repaint();
    // Passes the records on as the canvas does, and answers what the areas were told in the next frame.
    std::string Frame(const std::vector<MotionEvent>& records);
    template <class... Records>
    std::string Frame(const Records&... records) {
        return Frame(std::vector<MotionEvent>{records...});
    }

    std::string journal;
    Graphics g;
    Board& board;
};

} // namespace lumistra::test
