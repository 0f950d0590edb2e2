/*
 * Collects the staff that can be chosen and paints them as a window of rows. A list fills clerks_
 * with one of the collecting methods; Paint then fits the names and draws frame, rows and bottom,
 * with virtual methods for what differs between lists. Pages behind the first leave their captions
 * and figures to ClerkColumns when further_ is set. A row is an index into clerks_, so Remove
 * moves up all those behind it.
 */
#include "game/lists/ClerkList.h"

#include "EventIds.h"
#include "core/Rgb.h"
#include "game/draw/WindowDrawing.h"
#include "graphics/screen/Canvas.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/company/Workplaces.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"

#include <algorithm>
#include <utility>

namespace lumistra {

std::vector<Ref<GuestData>> ClerkList::Available() {
    std::vector<Ref<GuestData>> clerks;
    const UserData& player = UserData::GetInstance();
    for (const Ref<GuestData>& clerk : player.staff.clerkDataList_) {
        const int belongs = player.staff.GetBelongId(*clerk);
        if (belongs != Staff::BELONG_MAYOR && belongs != Staff::BELONG_LEAVESTORE) clerks.push_back(clerk);
    }
    return clerks;
}

std::vector<Ref<GuestData>> ClerkList::AvailableByShop() {
    const auto placeOf = [](const Ref<GuestData>& clerk) {
        // Pairs compare the shop first and the place in it second; MAP_MAX puts those without a
        // shop behind the others.
        if (!clerk->map_) return std::pair(GameConstants::MAP_MAX, 0);
        const auto& places = clerk->map_->clerkDatas_;
        // Someone the shop does not list gets the size of the list as place, and so comes after
        // those it does.
        const auto place = std::ranges::find_if(places, [&](const Weak<GuestData>& other) { return other == clerk.Get(); });
        return std::pair(clerk->map_->mapIndex_, static_cast<int>(place - places.begin()));
    };
    std::vector<Ref<GuestData>> clerks = Available();
    // Stable, so that those with equal places, such as all without a shop, keep the order of
    // Available.
    std::ranges::stable_sort(clerks, {}, placeOf);
    return clerks;
}

void ClerkList::ListManagers() {
    clerks_ = Available();
    std::erase_if(clerks_, [](const Ref<GuestData>& clerk) { return clerk->clerkCategory_ != GuestData::CATEGORY_MANAGER; });
    CloseIfEmpty(EventIds::EVENT_CLERK_MANAGER0);
}

bool ClerkList::IsAway(const GuestData& clerk) {
    return !Workplaces::IsFreeToGo(clerk);
}

void ClerkList::Remove(int row) {
    if (row >= 0 && row < Count()) clerks_.erase(clerks_.begin() + row);
}

void ClerkList::Turn() {
    if (Pages() > 1) MoveCursor(page_, Pages(), Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
}

void ClerkList::Paint(Graphics& g) {
    // Has to come before PaintRows, since PaintRow draws the names in nameSize_.
    FitNames(g);
    WindowDrawing::DrawWindow2(g, 238, 218, Title());
    WindowDrawing::DrawBox3(g, 12, 61, 222, 204);
    if (Pages() > 1) Draw_titleBarArrow2(g, 190, 25);
    if (IsFurther()) {
        ClerkColumns::DrawCaptions(g, Columns());
    } else {
        if (const char* tab = Tab()) PaintTab(g, 17, 40, tab);
        PaintHeader(g);
    }
    WindowDrawing::DrawVerticalScroll(g, 226, 62, 5, 143, scrollValue_, Count() - 1, GetRows().visible);
    PaintRows(g);
    PaintBottom(g);
}

void ClerkList::PaintRow(Graphics& g, int row, int y) const {
    constexpr int GRAY_ON_MARK = Rgb(0x785A3C);
    const GuestData& clerk = Clerk(row);
    PaintFigure(g, row, y);
    // The figures take the place of name and columns; only the figure of the clerk stays on these
    // pages.
    if (IsFurther()) return ClerkColumns::Draw(g, Columns(), clerk, y);
    // Gray gets another tone on the selected row; other colours stay as they are.
    const int colour = row == select_ && NameColour(clerk) == SC_WINDOW_GRAY ? GRAY_ON_MARK : NameColour(clerk);
    ClerkColumns::DrawName(g, clerk, 37, y + 3, colour, nameSize_);
    PaintColumns(g, clerk, y);
}
void ClerkList::PaintFigure(Graphics& g, int row, int y) const {
    DrawHead(g, 25, y + 27, clerks_[row], {.count = frame2_});
}

void ClerkList::PaintColumns(Graphics& g, const GuestData& clerk, int y) const {
    Draw_clerkLv(g, 157, y + 4, clerk.lv_);
    ClerkColumns::Draw_belongStore(g, 184, y + 3, UserData::GetInstance().staff.GetBelongId(clerk));
}
void ClerkList::PaintBottom(Graphics& g) const {
    DrawLabel(g, Hint(), 120, 216, SC_WINDOW_WHITE, CENTERED, 220);
}

} // namespace lumistra
