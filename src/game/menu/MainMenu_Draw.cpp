// The picture of the menu, over the dimmed street.

#include "game/menu/MainMenu.h"

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/BottomBar.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/DimView.h"
#include "game/map/GameView.h"
#include "game/service/TapjoyForm.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"
#include "world/RuleMath.h"
#include "world/UserData.h"

#include <algorithm>

namespace lumistra {

// Everything is placed from the centre of the view, so the menu keeps its shape at any size; only
// the ground and the bustle strip are tied to the edges.
void MainMenu::Paint(Graphics& g) {
    GameView& view = *GameView::GetInstance();
    const int centerX = view.GetGameWidth() / 2, centerY = view.GetGameHeight() / 2;
    PaintGround(g, centerX, centerY);
    PaintBustle(g);
    for (int category = 0; category < CATEGORIES; ++category)
        PaintCategory(g, category, centerX - 120, centerY - 85 + 35 * category);
    // Limits the entries to those in view. With 9 entries scrolled to 5, last is min(9, 5 + 4) =
    // 9, so 5 to 8 are drawn, and entry 8 lands 3 * 41 = 123 below the first.
    const int count = static_cast<int>(Entries().size()), last = std::min(count, scrollValue_ + VISIBLE_ENTRIES);
    for (int entry = std::max(scrollValue_, 0); entry < last; ++entry)
        PaintEntry(g, entry, centerX - 16, centerY - 77 + ENTRY_STEP * (entry - scrollValue_));
    WindowDrawing::DrawVerticalScroll(g, centerX + 112, centerY - 89, 3, 183, scrollValue_, count - 1, VISIBLE_ENTRIES,
                                      GameView::VALUE_SELECT2);
    BottomBar::Draw_btmBarCommonStoreInfo(g, true, frame_);
    // The button normally sits 130 above the centre. In a lower view, such as one with its centre
    // at 120, that would be 10 pixels off the top, so it moves to the left of the categories
    // instead.
    const bool hasRoomAbove = centerY >= 130;
    TapjoyForm::PaintButton(g, centerX - (hasRoomAbove ? 117 : 148), centerY - (hasRoomAbove ? 130 : 85));
    // Beside all buttons a touch goes back.
    GameView::AddTouch(GameView::ID_KEYCLICK, Canvas::KEYID_SOFT2, TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
}

void MainMenu::PaintGround(Graphics& g, int centerX, int centerY) {
    constexpr int RATIO = 210, HALF = 120, HEIGHT = 188, DIM = 100;
    // middle is where the ground of the categories ends and that of the entries begins.
    const int width = GameView::GetInstance()->GetGameWidth(), top = centerY - 92, middle = centerX - 46;
    // 210 and 45 add up to 255, so the street shines through a little. The mode is reset before
    // the sides are dimmed.
    g.SetRenderMode(Graphics::OP_ADD, RATIO, 255 - RATIO);
    g.DrawRect(0, top, width - 1, HEIGHT - 1, Rgb(0xF5C981));
    g.DrawRect(0, top + 1, width - 1, HEIGHT - 3, Rgb(0xFBF9FE));
    WindowDrawing::Draw_gradation(g, 0, top + 2, middle, HEIGHT - 4, 0xFCD5AB, 0xEFC47C);
    WindowDrawing::Draw_gradation(g, middle, top + 2, width - middle, HEIGHT - 4, 0xD6BF56, 0xA38E3D);
    g.SetRenderMode();
    // The menu is 240 wide, so up to that width there are no sides to dim. A view of 320 has its
    // centre at 160 and leaves 40 on each side.
    if (centerX <= HALF) return;
    DimBox(g, 0, top, centerX - HALF, HEIGHT, DIM);
    DimBox(g, centerX + HALF, top, width - centerX - HALF, HEIGHT, DIM);
}

// How lively the street is.
void MainMenu::PaintBustle(Graphics& g) const {
    struct Level {
        int from;
        const char* word;
        int icon;
    };
    // Must stay in falling order, since the first level whose from is reached wins: 45 passes over
    // 60 and stops at 20.
    static constexpr Level LEVELS[] = {{60, "祭り", 2}, {20, "盛況", 1}, {1, "好調", 1}, {0, "普通", 0}};
    // For values below 0, which no level in the table takes; its from is not read.
    constexpr Level LOW = {0, "不足", 3};
    // The strip unrolls together with the menu, and the words wait until it has its full width.
    const int width = RuleMath::RateConvert(frame_, 0, OPENED, 0, 118);
    g.DrawRect(0, 0, width - 1, 19, Rgb(0x5C65FF));
    g.FillRect(1, 1, width - 2, 18, Rgb(0x002BFA));
    if (frame_ < OPENED) return;
    const int value = UserData::GetInstance().company.figures_.crowding;
    const auto* const level = std::ranges::find_if(LEVELS, [value](const Level& l) { return value >= l.from; });
    const Level& shown = level == std::end(LEVELS) ? LOW : *level;
    DrawString_colorAndFontSize(g, "にぎわい", 5, 4, SC_WINDOW_WHITE, Jp() ? 12 : 10, LEFT);
    Icons::Draw_icon(g, Jp() ? 72 : 60, 2, Icons::ICON_NICO, shown.icon);
    DrawLabel(g, shown.word, Jp() ? 89 : 77, 4, SC_WINDOW_WHITE, LEFT, 36);
}

void MainMenu::PaintCategory(Graphics& g, int category, int x, int y) const {
    constexpr int WIDTH = 71, HEIGHT = 35;
    const bool isSelected = category == select_;
    // Multiplies before dividing, as frame_ / OPENED alone would be 0 until the last frame. At
    // frame 1 the button is 71 / 3 = 23 by 28 / 3 = 9 pixels.
    WindowDrawing::DrawSebScale(g, x, y, WindowDrawing::GetComSeb(content::RESCOM_SEB_MENU_BACK), isSelected ? 0 : 1,
                                WIDTH * frame_ / OPENED, 28 * frame_ / OPENED);
    // The touch carries the left column along with the category, so a category can be touched
    // while the entries have the cursor. The category shares a number with the VALUE_SELECT tag
    // and must not reach into its bits.
    GameView::AddTouch(g, GameView::ID_MAINMENU, x, y + 3, WIDTH, HEIGHT, GameView::VALUE_SELECT | category,
                       TouchOption::Create()->ExtendValues(GameView::VALUE_PAGE | LEFT_COLUMN));
    if (frame_ >= OPENED) PaintCategoryName(g, category, x, y);
    Icons::Draw_icon(g, x + 4, y + 8, Icons::ICON_MENU, category);
    // The mark gathers the news of all open entries in the category, so it shows before the
    // category is selected.
    if (MenuEntries::HasNews(category)) Draw_newMark(g, x, y + 19);
    if (page_ == RIGHT_COLUMN && !isSelected) {
        constexpr int VEIL = 150; // of 255, over the other groups while an entry is chosen
        // 150 of the veil and 105 of the button below it make up 255.
        g.SetRenderMode(Graphics::OP_ADD, VEIL, 255 - VEIL);
        g.FillRect(x, y + 3, 68, 28, Rgb(0x8C8468));
        g.SetRenderMode();
    }
    if (isSelected && page_ == LEFT_COLUMN)
        DrawFinger(g, x + 72, y + 18);
    else if (isSelected)
        WindowDrawing::DrawComSeb(g, x + 72, y + 18, content::RESCOM_SEB_FINGER_L, 0); // it rests
}

void MainMenu::PaintCategoryName(Graphics& g, int category, int x, int y) const {
    constexpr int WIDTH = 38, DARK = Rgb(0x282B2B), LIGHT = Rgb(0xD7D3CA);
    const int left = x + (En() ? 27 : 29);
    g.SetColor(DARK);
    if (category == select_)
        DrawStringWidthBold(g, LT(MenuEntries::MENU_STR[category]), left, y + 11, WIDTH, LIGHT);
    else
        DrawLabel(g, MenuEntries::MENU_STR[category], left, y + 11, DARK, LEFT, WIDTH);
    // Marks the category while research runs, so that this can be seen without selecting it.
    const bool isResearching =
        category == MenuEntries::MENU_MANAGE && MenuEntries::Get(MenuEntries::MENU_MANAGE_RESEARCH).isBusy();
    if (isResearching)
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_GAME_INFO_RESEARCH, x + (Jp() ? 55 : 43), y + (Jp() ? 2 : 0));
}

void MainMenu::PaintEntry(Graphics& g, int index, int x, int y) const {
    constexpr int WIDTH = 114, HEIGHT = 29;
    const MenuEntries::Entry& entry = *Entries()[index];
    // An entry counts as selected only while the right column has the cursor, although select2_
    // keeps its value on the left.
    const bool isSelected = page_ == RIGHT_COLUMN && index == select2_;
    WindowDrawing::DrawSeb(g, x, y, content::RESCOM_SEB_MENU_SUBBACK, content::RESCOM_IMG_MENU_SUBBACK, isSelected ? 1 : 0);
    DrawString_colorAndFontSize(g, MenuEntries::MENU_STR[entry.id], x + 57, y + 8, isSelected ? Rgb(0x030204) : Rgb(0xFCFEF9), 12,
                                CENTERED);
    // The touch area is a full ENTRY_STEP of 41 high, not the 29 of the button, so touches between
    // two entries are not lost.
    GameView::AddTouch(g, GameView::ID_SLIST, x, y, WIDTH, ENTRY_STEP, GameView::VALUE_SELECT2 | index,
                       TouchOption::Create()->Margin(0, 30, 7, 7)->ExtendValues(GameView::VALUE_PAGE | RIGHT_COLUMN));
    // isBusy and count are empty for entries that have none, so each is tested before it is
    // called. An entry with both, such as research, is dimmed while it runs and shows its count
    // otherwise.
    if (entry.isBusy && entry.isBusy() && apdat_->system.HasFinePictures()) { // instead of its count, except in plain pictures
        DimBox(g, x, y, WIDTH, HEIGHT, 100);
    } else if (entry.count) {
        OutlineBox(g, x + 93, y + 6, 29, 15, 0xF4F9FA);
        FillBox(g, x + 94, y + 7, 28, 14, 0xB9DBF8);
        NumberDrawing::DrawNumImage(g, DARK_DIGITS, entry.count(), x + 108, y + 9, 0, CENTERED);
    }
    if (isSelected) DrawFinger(g, x + 116, y + 15);
    if (entry.HasNews()) Draw_newMark(g, x + (Jp() ? 2 : -10), y + 8);
}

} // namespace lumistra
