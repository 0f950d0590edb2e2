#include "game/frame/ThingIcons.h"

#include "game/draw/Icons.h"
#include "world/tables/GoodsData.h"
#include "world/tables/ItemData.h"

namespace lumistra {

void DrawIconOf(Graphics& g, int x, int y, const GoodsData& goods) {
    const GoodsData::IconDrawInfo icon = goods.GetIconDrawInfo(GoodsData::IN_WINDOWS);
    Icons::Draw_icon(g, x, y, icon[GoodsData::ICONINFOIDX_ICONID], icon[GoodsData::ICONINFOIDX_INDEX]);
}

void DrawCountedIconOf(Graphics& g, int x, int y, const GoodsData& goods) {
    constexpr int RISE = 6;
    // They alone look in windows as they do on trays.
    const bool isDish = goods.GetIconDrawInfo(GoodsData::IN_WINDOWS) == goods.GetIconDrawInfo(GoodsData::ON_FLOOR);
    DrawIconOf(g, x, isDish ? y - RISE : y, goods);
}

void DrawIconOf(Graphics& g, int x, int y, const ItemData& item) {
    Icons::Draw_icon(g, x, y, ItemData::ICON_TYPE[item.type_], item.icon_);
}

} // namespace lumistra
