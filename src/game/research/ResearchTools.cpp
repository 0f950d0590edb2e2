/*
 * Draws goods and items for the research windows in one uniform way and opens the recipes on a key
 * press. Whether goods are known is decided by their state alone, so icon and name hide the same
 * goods wherever they are drawn. The row of chosen items builds on the mark for a single item and
 * tells it which items came before, so that a repeated one is marked as less useful. Nothing is
 * stored between calls.
 */
#include "game/research/ResearchTools.h"

#include "game/draw/Icons.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/frame/ThingIcons.h"
#include "game/research/ResearchWindows.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/ItemData.h"
#include "world/tables/StoreFormData.h"

#include <algorithm>

namespace lumistra {

void ResearchTools::DrawGoodsIcon(Graphics& g, const GoodsData& goods, int x, int y) {
    constexpr int QUESTION_MARK = 0;
    if (goods.state_ != GoodsData::STATE_FINDED) return Icons::Draw_icon(g, x, y, Icons::ICON_TROPHY, QUESTION_MARK);
    DrawIconOf(g, x, y, goods);
}
// For known goods the pointer leads into their own name_, so it holds only while that string
// exists unchanged.
const char* ResearchTools::NameOf(const GoodsData& goods) {
    return goods.state_ == GoodsData::STATE_FINDED ? goods.name_.c_str() : "？？？？";
}
void ResearchTools::DrawGoodsLine(Graphics& g, const GoodsData& goods) {
    DrawGoodsIcon(g, goods, 89, 41);
    WindowTools::DrawLabel(g, NameOf(goods), 108, 45, WindowTools::SC_WINDOW_BLACK, WindowTools::LEFT, 76);
    WindowTools::Draw_clerkLv(g, 222, 45, goods.lv_);
}

void ResearchTools::DrawSuitability(Graphics& g, const StoreFormData& form, Ptr<ItemData> item, Items usedBefore, int x, int y) {
    constexpr int USED_UP = 1;
    int suitability = Research::GetResearchGetExpItemCombi(form, item.Get());
    // A repeated item is lowered to 1 at most; one that already rates 0 or 1 keeps its value, so
    // repetition never raises it.
    if (suitability > USED_UP && std::ranges::find(usedBefore, item) != usedBefore.end()) suitability = USED_UP;
    // The suitability is an index into the icon table, where a negative entry means that no mark
    // is drawn.
    const int mark = ItemData::CLERKUPITEM_ICON[suitability];
    if (mark >= 0) Icons::Draw_icon(g, x, y, Icons::ICON_SIGN01, mark);
}
void ResearchTools::DrawItems(Graphics& g, const StoreFormData& form, Items items, int x, int y) {
    constexpr int STEP = 17;
    for (std::size_t i = 0; i < items.size(); ++i, x += STEP) {
        DrawIconOf(g, x, y, *items[i]);
        // Each item is compared only with those to its left. In A, B, A the first A keeps its full
        // mark, while the last one finds A among the two before it and is lowered.
        DrawSuitability(g, form, items[i], items.first(i), x + 8, y + 8);
    }
}

bool ResearchTools::OpenDictionary() {
    // The result tells the calling Follow whether a window was opened, and without the key press
    // nothing changes.
    if (!Screens::IsPushSoftLabel(GameConstants::SOFT_DICTIONARY)) return false;
    Screens::Push(MakeRecipesOfResearch());
    return true;
}

} // namespace lumistra
