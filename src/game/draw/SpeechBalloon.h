#pragma once
// The small balloons in which people and some objects of a shop speak. The tip of the tail is 20 pixels below the given place.

#include "core/Ref.h"
#include "game/data/Names.h"

namespace lumistra {

class SpeechBalloon {
public:
    // One of the texts of a kind of bubble, CF_ID_...
    static void Draw_charaFukidasi_cpos(Graphics& g, int dx, int dy, int fukidashiId, int fukidashiIndex);
    // The same when it is about goods; their icon does not show.
    static void Draw_charaFukidasiGoods_cpos(Graphics& g, int dx, int dy, int fukidashiId, int fukidashiIndex, int /*iconId*/,
                                             int /*iconIndex*/) {
        Draw_charaFukidasi_cpos(g, dx, dy, fukidashiId, fukidashiIndex);
    }
    static void Draw_charaFukidasiIcon_cpos(Graphics& g, int dx, int dy); // an exclamation mark

    static void _drawFukidashi(Graphics& g, int dx, int dy, int fukidashiId, int fukidashiIndex);
    static void _drawFukidashi(Graphics& g, int dx, int dy, int fukiID); // by the number of the text
    static void _drawFukidashi_ClerkRoom(Graphics& g, int dx, int dy, const Ref<GuestData>& clerk);
    static void _drawFukidashi_CookIcon(Graphics& g, int dx, int dy, const ShelfData& shelfData);
};

} // namespace lumistra
