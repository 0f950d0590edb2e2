// How touch areas behave, by their id.

#include "game/map/GameView.h"

#include <algorithm>
#include <functional>

namespace lumistra {

// Gives every touch area id its padding, two switches and the member function that handles its
// touches. Ids that act alike share a handler: lists whose names end in NOTSELECT go to OnRow, the
// other lists to OnChoice, and areas that need no reaction of their own to OnNothing. Scroll bars
// and scroll buttons each form a run of four ids for 1, 2, 4 and 6 columns. The scrolling code
// finds the columns from an id's distance to the first of its run, so these runs must stay
// unbroken and in this order.
const std::array<GameView::Behaviour, GameView::ID_END> GameView::BEHAVIOURS = [] {
    // Names for two neighbouring bool fields. The compiler accepts them in the wrong column, and
    // the check below looks at ids only, so mind the order when adding a row.
    constexpr bool SEPARATES = true, OVERLAPS = false, STAYS = true, ANYWHERE = false;
    // All scroll bars share BAR, but only the single-column scrolled lists use SCROLLED_ROW; those
    // with 2, 4 or 6 lines take NONE. Paddings that a single id uses are written in its row.
    constexpr Padding NONE(0, 0, 0, 0), MENU(40, 10, 40, 10), ROW(240, 10, 240, 10), SCROLLED_ROW(80, 3, -10, 3),
        BAR(20, 0, 40, 0);
    using View = GameView;
    // Is constexpr so that the check after it can read the ids while compiling.
    constexpr std::array<Behaviour, ID_END> ROWS = {{
        {ID_TITLEMENU, Padding(10), SEPARATES, STAYS, &View::OnTitleMenu},
        {ID_DLGPAGE, {120, 120, 120, 20}, SEPARATES, STAYS, &View::OnArrowClick},
        {ID_DLGCMD, {31, 18, 31, 18}, SEPARATES, STAYS, &View::OnCommand},
        {ID_DLGSEL, {16, 8, 16, 8}, SEPARATES, STAYS, &View::OnChoice},
        {ID_KEYCLICK, NONE, OVERLAPS, STAYS, &View::OnKeyClick},
        {ID_KEYPRESS, NONE, SEPARATES, STAYS, &View::OnKeyPress},
        {ID_KEYDOWN, NONE, SEPARATES, STAYS, &View::OnKeyAtOnce},
        {ID_KEYUP, NONE, SEPARATES, STAYS, &View::OnKeyRelease},
        {ID_MAINMENU, MENU, SEPARATES, STAYS, &View::OnMainMenu},
        {ID_SUBMENU, MENU, SEPARATES, STAYS, &View::OnCommand},
        {ID_LIST_NOTSELECT, ROW, SEPARATES, STAYS, &View::OnRow},
        {ID_SLIST_NOTSELECT, SCROLLED_ROW, SEPARATES, STAYS, &View::OnRow},
        {ID_SLIST_6LINE_NOTSELECT, NONE, SEPARATES, STAYS, &View::OnRow},
        {ID_LIST, ROW, SEPARATES, STAYS, &View::OnChoice},
        {ID_SLIST, SCROLLED_ROW, SEPARATES, STAYS, &View::OnChoice},
        {ID_SLIST_2LINE, NONE, SEPARATES, STAYS, &View::OnChoice},
        {ID_SLIST_4LINE, NONE, SEPARATES, STAYS, &View::OnChoice},
        {ID_SLIST_6LINE, NONE, SEPARATES, STAYS, &View::OnChoice},
        {ID_VSCROLLBAR, BAR, OVERLAPS, STAYS, &View::OnScrollBar},
        {ID_VSCROLLBAR_2LINE, BAR, OVERLAPS, STAYS, &View::OnScrollBar},
        {ID_VSCROLLBAR_4LINE, BAR, OVERLAPS, STAYS, &View::OnScrollBar},
        {ID_VSCROLLBAR_6LINE, BAR, OVERLAPS, STAYS, &View::OnScrollBar},
        {ID_VSCROLLBTN, NONE, OVERLAPS, ANYWHERE, &View::OnScrollButton},
        {ID_VSCROLLBTN_2LINE, NONE, OVERLAPS, ANYWHERE, &View::OnScrollButton},
        {ID_VSCROLLBTN_4LINE, NONE, OVERLAPS, ANYWHERE, &View::OnScrollButton},
        {ID_VSCROLLBTN_6LINE, NONE, OVERLAPS, ANYWHERE, &View::OnScrollButton},
        {ID_UNMARKER, NONE, OVERLAPS, STAYS, &View::OnUnmarker},
        {ID_CAMERA, NONE, OVERLAPS, STAYS, &View::OnNothing},
        {ID_ARROW, NONE, SEPARATES, STAYS, &View::OnArrow},
        {ID_ARROW_CLICK, NONE, SEPARATES, STAYS, &View::OnArrowClick},
        {ID_ARROW_UD, NONE, SEPARATES, STAYS, &View::OnArrowUpDown},
        {ID_BUILD_SELECTMARK, NONE, OVERLAPS, ANYWHERE, &View::OnArrowClick},
        {ID_BUILD_CLOSEMARK, NONE, OVERLAPS, ANYWHERE, &View::OnKeyClick},
        {ID_TRACKBAR, NONE, OVERLAPS, ANYWHERE, &View::OnTrackBar},
        {ID_PLUS, NONE, SEPARATES, STAYS, &View::OnKeyClick},
        {ID_MINUS, NONE, SEPARATES, STAYS, &View::OnKeyClick},
        {ID_OVER, NONE, SEPARATES, STAYS, &View::OnOver},
        {ID_ARROWPRESS, NONE, SEPARATES, STAYS, &View::OnKeyPress},
        {ID_NOTES, NONE, SEPARATES, STAYS, &View::OnNothing},
        {ID_RECT, NONE, SEPARATES, STAYS, &View::OnChoice},
        {ID_RECT_NOTSELECT, NONE, SEPARATES, STAYS, &View::OnRow},
        {ID_TOPBAR, NONE, SEPARATES, STAYS, &View::OnNothing},
        {ID_TOWN_GETCHANCE, NONE, OVERLAPS, ANYWHERE, &View::OnSign},
        {ID_TOWN_VACANT, NONE, OVERLAPS, ANYWHERE, &View::OnSign},
        {ID_DEBUG, NONE, OVERLAPS, ANYWHERE, &View::OnDeveloperKey},
        {ID_SKIP, NONE, OVERLAPS, ANYWHERE, &View::OnDeveloperKey},
        {ID_DIALOG, NONE, OVERLAPS, ANYWHERE, &View::OnDeveloperKey},
        {ID_HITTEST, NONE, OVERLAPS, ANYWHERE, &View::OnDeveloperSwitch},
        {ID_SLOW, NONE, OVERLAPS, ANYWHERE, &View::OnNothing},
        {ID_CAPTCHA, NONE, OVERLAPS, ANYWHERE, &View::OnDeveloperSwitch},
        {ID_HIDE, NONE, OVERLAPS, ANYWHERE, &View::OnDeveloperSwitch},
    }};
    // Looks for a neighbour whose id does not rise, which catches swapped and doubled rows. A
    // forgotten row is caught too: it leaves a zeroed entry at the end, whose id 0 is not above
    // the one before. With ID_END rows and ids counting from 0, row and id are then the same
    // number.
    static_assert(std::ranges::adjacent_find(ROWS, std::greater_equal(), &Behaviour::id) == ROWS.end(), "the row tells the id");
    return ROWS;
}();

} // namespace lumistra
