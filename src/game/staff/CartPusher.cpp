/*
 * Plays a small scene from the list of loads: Step moves it on by one frame, and the paint methods
 * just read the state. landed_ divides the loads: those before it have landed, the one at it is
 * falling, and later ones are not painted yet. falling_ times both the run and the fall, so the
 * person reaches the lane in the frame in which the item lands.
 */
#include "game/staff/CartPusher.h"

#include "ContentIds.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/TextDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "world/RuleMath.h"
#include "world/person/Human.h"
#include "world/tables/ItemData.h"

#include <algorithm>

namespace lumistra {

namespace {

// clerkPupType_ is used as the index, so it has to be 0 to 4; kind 0 falls in the rightmost lane,
// at 198.
int LaneOf(const Training::Load& load) {
    return CartPusher::LANES[load.item->clerkPupType_];
}

} // namespace

void CartPusher::Step(const Training& training) {
    RunToNext(training);
    Speak(training);
}

void CartPusher::RunToNext(const Training& training) {
    const auto& loads = training.Loads();
    // No item is waiting. Setting falling_ back to 0 lets the next one that is added start its
    // fall from the beginning.
    if (landed_ >= loads.size()) {
        landed_ = loads.size(); // the player may take items back
        falling_ = 0;
        return;
    }
    const int lane = LaneOf(loads[landed_]);
    // The start is kept for the whole run, because x_ itself changes with each frame: from 120 to
    // lane 198, x_ arrives when falling_ reaches 15.
    if (falling_ == 0) from_ = x_;
    x_ = RuleMath::RateConvert(++falling_, 0, FALL_TIME, from_, lane);
    // In the same lane the facing stays, otherwise the cart, which CartX places by it, would jump
    // to the other side.
    if (lane != from_) facing_ = lane > from_ ? TO_THE_RIGHT : TO_THE_LEFT;
    if (falling_ < FALL_TIME) return;
    falling_ = 0;
    ++landed_;
}

void CartPusher::Speak(const Training& training) {
    constexpr int LEAST = 80, SPREAD = 40, HEAVY = 3, FULL = 6;
    if (++sinceWords_ < nextWords_) return;
    sinceWords_ = 0;
    nextWords_ = LEAST + RuleMath::Random(SPREAD);
    // Counts what is meant for the chosen cart, landed or not. One or two loads give the first
    // words, three to five one of the first two, six or more one of all three.
    const auto load = std::ranges::count(training.Loads(), training.Cart(), &Training::Load::cart);
    if (load == 0)
        words_ = SILENT;
    else if (load < HEAVY)
        words_ = 0;
    else
        words_ = RuleMath::Random(load < FULL ? 2 : 3);
}

void CartPusher::Paint(Graphics& g, const Training& training, const Ref<GuestData>& person, int bottom, int frame) const {
    constexpr int ITEM_HEIGHT = 3;
    const int floor = bottom - 35, inCart = floor - 24, above = bottom - 78;
    WindowDrawing::DrawBox3(g, 12, bottom - 83, 222, bottom - 32);
    WindowTools::Draw_event02Back(g, 15, bottom - 80, 0, 34, 205, 46);
    g.ClipRect(15, bottom - 80, 205, 46);
    WindowTools::DrawPerson(g, x_, floor, person, {Human::SEB_H_WALK_CART, WalkStep(frame), facing_, frame});
    WindowDrawing::DrawComSeb(g, CartX(), floor, content::RESCOM_SEB_HO_CART + training.Cart(), 1);
    int top = inCart;                                                         // of what lies in the cart
    // With two of five landed this is 3; when all have landed, the size keeps the index inside the
    // list.
    const std::size_t shown = std::min(landed_ + 1, training.Loads().size()); // also the one that falls
    for (std::size_t i = 0; i < shown; ++i) {
        const Training::Load& load = training.Loads()[i];
        // Loads for another cart are left out of the picture, though they take their turn in
        // landed_ like the rest.
        if (load.cart != training.Cart()) continue;
        const bool hasLanded = i < landed_;
        const int x = hasLanded ? CartX() : RuleMath::RateConvert(falling_, 0, FALL_TIME, LaneOf(load), CartX());
        const int y = hasLanded ? top : RuleMath::RateConvert(falling_, 0, FALL_TIME, above, inCart);
        Icons::Draw_icon(g, x - 8, y, Icons::ICON_ITEM02, load.item->icon_);
        // The next landed item lies 3 higher, so the third in the cart is painted at inCart - 6.
        if (hasLanded) top -= ITEM_HEIGHT;
    }
    g.PopClip();
}

void CartPusher::PaintWords(Graphics& g, int bottom) const {
    static constexpr const char* WORDS[] = {"えっほえっほ", "どんとこい!", "まだいける"};
    constexpr int SAID = 30, LEFTMOST = 50;
    // Words stay for 30 frames after Speak chose them. Near the left edge the balloon stops at 50,
    // though the person may run on to lane 42.
    if (words_ != SILENT && sinceWords_ < SAID)
        NumberDrawing::Draw_fukidashi(g, TextDrawing::LT(WORDS[words_]), std::max(x_, LEFTMOST), bottom - 80);
}

} // namespace lumistra
