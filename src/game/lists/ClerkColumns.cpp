/*
 * Draws the parts of a list row that tell about one clerk, and the captions above them. NameSize
 * goes over all the people first, and DrawName takes its result for each row; DrawCaptions and
 * Draw must get the same page, or the figures stand under the wrong names. For PARAMS and WORKS
 * both take their places from the same constants, while HISTORY has its own numbers in each, so a
 * column moved there has to be moved twice. Nothing is kept between the calls.
 */
#include "game/lists/ClerkColumns.h"

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/TextDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/WindowTools.h"
#include "game/staff/StaffAbilities.h"
#include "text/language/Language.h"
#include "world/UserData.h"
#include "world/Words.h"
#include "world/tables/GuestData.h"

namespace lumistra {

namespace {

constexpr int NAMES_Y = 45, PARAM_X = 48, PARAM_STEP = 46, WORK_X = 40, WORK_STEP = 38;

void DrawLabels(Graphics& g, std::span<const char* const> names, int x, int step) {
    for (const char* name : names) {
        WindowTools::DrawLabel(g, name, x, NAMES_Y, WindowTools::SC_WINDOW_BLACK, WindowTools::LEFT, step - 4);
        x += step;
    }
}

} // namespace

int ClerkColumns::NameSize(Graphics& g, std::span<const Ref<GuestData>> people, int width) {
    int size = Language::Japanese() ? 11 : 12;
    // The size found for one name goes in with the next, so that the last result serves for all.
    // Without people the starting size is the answer.
    for (const Ref<GuestData>& person : people)
        size = WindowTools::Get_strFitLen_fontSize(g, GuestData::GetName12(*person), size, width);
    return size;
}
void ClerkColumns::DrawName(Graphics& g, const GuestData& clerk, int x, int y, int color, int size) {
    g.SetColor(color);
    TextDrawing::DrawString(g, GuestData::GetName12(clerk), x, y, WindowTools::LEFT, size);
}

// An id that none of the special cases takes is itself drawn as a number. Some pictures begin left
// of x, by up to 9 pixels, so a row needs room there.
void ClerkColumns::Draw_belongStore(Graphics& g, int x, int y, int belongId) {
    // Returns before the ground is filled, as this picture stands without it.
    if (belongId == Staff::BELONG_LEAVESTORE)
        return WindowDrawing::DrawSeb(g, x - 8, y - 1, content::RESCOM_SEB_WINOBJ_TOWN12, content::RESCOM_IMG_WINOBJ_TOWN12, 0);
    constexpr int WIDTH = 25, HEIGHT = 12, GROUND = Rgb(0xFFDE8D);
    g.FillRect(x, y, WIDTH, HEIGHT, GROUND);
    if (belongId == Staff::BELONG_WAITINGROOM) {
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_TOWN05, x + 3, y);
    } else if (belongId == Staff::BELONG_MAYOR) {
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_TOWN07, x + 2, y);
        // Drawn after the ground and partly outside of it, 9 pixels to the left and 3 above.
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_TOWN08, x - 9, y - 3);
    } else if (Language::Japanese()) {
        NumberDrawing::DrawNumImage(g, DARK_DIGITS, belongId, x + 2, y + 1);
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_TOWN03, x + 10, y + 1);
    } else {
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_TOWN03, x + 1, y + 1);
        NumberDrawing::DrawNumImage(g, DARK_DIGITS, belongId, x + 16, y + 1);
    }
}

void ClerkColumns::DrawManagerMark(Graphics& g, const GuestData& clerk, int x, int y) {
    if (clerk.clerkCategory_ == GuestData::CATEGORY_MANAGER)
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_CLERK08, x, y);
}

void ClerkColumns::DrawCaptions(Graphics& g, Page page) {
    // The first name is left out because Draw begins with parameter 1. Both have to skip the same
    // one.
    if (page == PARAMS) return DrawLabels(g, std::span(GuestData::PARAM_NAME).subspan(1), PARAM_X, PARAM_STEP);
    if (page == WORKS) return DrawLabels(g, GuestData::CLERK_WORK_NAME, WORK_X, WORK_STEP);
    using W = WindowTools;
    W::DrawLabel(g, "ｽﾀｯﾌﾊﾞｯｼﾞ", 37, NAMES_Y, W::SC_WINDOW_BLACK, W::LEFT, 56);
    W::DrawLabel(g, "満足度", 122, NAMES_Y, W::SC_WINDOW_BLACK, W::CENTERED, 50);
    W::DrawLabel(g, "勤労年月", 197, NAMES_Y, W::SC_WINDOW_BLACK, W::CENTERED, 48);
}

void ClerkColumns::Draw(Graphics& g, Page page, const GuestData& clerk, int y) {
    constexpr int MANY_BADGES = 4;
    const auto number = [&](int value, int x) {
        NumberDrawing::DrawNumImage(g, DARK_DIGITS, value, x, y + 4, 0, WindowTools::RIGHT);
    };
    if (page == PARAMS) {
        // Figures end 26 pixels right of where their caption begins: parameter 1 at 48 + 26 = 74,
        // below the caption at 48, and parameter 2 at 120, below that at 94.
        for (int param = 1; param < GuestData::CLERKP_MAX; ++param)
            number(clerk.GetParam(param), PARAM_X + 26 + PARAM_STEP * (param - 1));
    } else if (page == WORKS) {
        int x = WORK_X + 24;
        // The place in workPolicyCnt_ alone decides the column, so its order has to be that of
        // CLERK_WORK_NAME.
        for (const auto& count : clerk.workPolicyCnt_) {
            number(count[GuestData::CLERKWPOLICYIDX_CNT_YEAR], x);
            x += WORK_STEP;
        }
    } else {
        const int badges = clerk.career_.badges;
        NumberDrawing::Draw_badgeNum(g, badges < MANY_BADGES ? 84 : 82, y + 2, badges, WindowTools::RIGHT);
        StaffAbilities::PaintSatisfaction(g, clerk, 96, y + 4, 24, 146, DARK_DIGITS);
        WindowTools::DrawString_colorAndFontSize(g, Words::YearsAndMonths(clerk.career_.months), 217, y + 3,
                                                 WindowTools::SC_WINDOW_BLACK, 10, WindowTools::RIGHT);
    }
}

} // namespace lumistra
