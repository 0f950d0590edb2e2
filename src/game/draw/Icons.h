#pragma once
// The small icons of the game, by family and number.

#include "world/tables/IconIds.h"
#include "world/tables/Names.h"

namespace lumistra {

class Icons : public IconIds {
public:
    struct IconSize {
        int width = 0, height = 0;
        friend constexpr bool operator==(const IconSize&, const IconSize&) = default;
    };

    static void Draw_icon(Graphics& g, int dx, int dy, int iconId, int iconIndex);
    static constexpr IconSize GetGoodsIconSizeFromType(int iconType) {
        return iconType >= ICON_GOODS_MAIN_GAMESHOP && iconType <= ICON_GOODS_MAIN_CLOTHING2 ? IconSize{8, 7} : IconSize{16, 16};
    }
};

} // namespace lumistra
