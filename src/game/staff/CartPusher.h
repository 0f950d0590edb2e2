#pragma once
// The scene below the list of things for a training: somebody runs with the cart below each item that falls, one after the other,
// and now and then says how heavy it is.

#include "core/Ref.h"
#include "game/frame/WindowTools.h"
#include "world/company/Training.h"

#include <array>

namespace lumistra {

class CartPusher {
public:
    static constexpr std::array LANES = {198, 159, 120, 81, 42}; // where items fall, by the kind of training

    void Step(const Training& training);
    int CartX() const { return facing_ == TO_THE_RIGHT ? x_ + REACH : x_ - REACH; }
    void Paint(Graphics& g, const Training& training, const Ref<GuestData>& person, int bottom, int frame) const;
    void PaintWords(Graphics& g, int bottom) const; // above all else

private:
    static constexpr int REACH = 15, FALL_TIME = 15, SILENT = -1;

    void RunToNext(const Training& training);
    void Speak(const Training& training);

    int x_ = LANES[2], facing_ = TO_THE_RIGHT; // of the person
    int from_ = x_;                            // where the way to the next item began
    int falling_ = 0;                          // frames for which that item has been
    std::size_t landed_ = 0;                   // items
    int words_ = SILENT;                       // what was said last
    int sinceWords_ = 0, nextWords_ = 100;     // frames: since then, and until the next words
};

} // namespace lumistra
