/*
 * Lets tests play touches on boards without a running game. A frame registers the areas anew,
 * hands the records to the surfaces and then has the events delivered; the boards write these into
 * one common journal, which the frame returns and empties.
 */
#include "tests/input/SurfaceTest.h"

#include <utility>

namespace lumistra::test {

std::string Describe(const TouchEvent& event) {
    const std::string text = event.ToString(); // TouchEvent:TYPE_DOWN (1,0)
    const std::string prefix = "TouchEvent:TYPE_";
    std::string name = event.IsPinch() ? (event.type == TouchEvent::TYPE_PINCH ? "PINCH" : "PINCH_START")
                                       : text.substr(prefix.size(), text.find(' ') - prefix.size());
    if (event.type >= TouchEvent::TYPE_DRAG && event.type <= TouchEvent::TYPE_CELL_DRAG)
        name += "(" + std::to_string(event.dx) + "," + std::to_string(event.dy) + ")";
    if (event.type == TouchEvent::TYPE_PINCH) name += "(" + std::to_string(event.pinch) + ")";
    // The parentheses are needed: a char plus "." would be pointer arithmetic.
    return static_cast<char>('A' + event.component->id - A) + ("." + name);
}

void Board::Draw(Graphics&) {
    // The option is made anew in each draw, as a real form would do.
    for (const Area& area : areas)
        AddTouchComponent(area.id, area.x, area.y, area.width, area.height, area.value, area.option ? area.option() : nullptr);
}

void Board::OnTouchEvent(TouchEvent& e) {
    journal_ += (journal_.empty() ? "" : " ") + Describe(e);
    if (onTouch) onTouch(e);
}

SurfaceTest::SurfaceTest() : board(AddBoard()) {}

Board& SurfaceTest::AddBoard() {
    // The list owns boards through pointers, so references to earlier boards stay valid when it
    // grows.
    GetSurfaceList().push_back(std::make_unique<Board>(journal));
    return static_cast<Board&>(*GetSurfaceList().back());
}

void SurfaceTest::Repaint() {
    ClearTouchComponent();
    BeginTouchRegist(g);
    Draw(g);
    EndTouchRegist(g);
}

std::string SurfaceTest::Frame(const std::vector<MotionEvent>& records) {
    // Areas must be registered before the records arrive, or there would be nothing to hit.
    Repaint();
    for (const MotionEvent& record : records) {
        // From the last surface to the first; each of them gets every record.
        for (auto surface = GetSurfaceList().rbegin(); surface != GetSurfaceList().rend(); ++surface)
            (*surface)->OnReceiveTouchEvent(record);
    }
    DoEvents();
    return std::exchange(journal, "");
}

} // namespace lumistra::test
