#include "game/lists/ClerkColumns.h"

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/TextDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/WindowTools.h"
#include "game/staff/StaffAbilities.h"
#include "text/language/Language.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/Words.h"
#include "world/tables/GuestData.h"

namespace lumistra {

namespace {

constexpr int PARAM_X = 48, PARAM_STEP = 46, WORK_X = 40, WORK_STEP = 38;

void DrawCaptions(Graphics& g, std::span<const char* const> names, int x, int step, int y) {
    for (const char* name : names) {
        WindowTools::DrawLabel(g, name, x, y, WindowTools::SC_WINDOW_BLACK, WindowTools::CENTERED, step);
        x += step;
    }
}

} // namespace

int ClerkColumns::NameSize(Graphics& g, std::span<const Ref<GuestData>> people) {
    int size = 12;
    for (const Ref<GuestData>& person : people)
        size = WindowTools::Get_strFitLen_fontSize(g, GuestData::GetName12(*person), size, GuestData::EN_TERM_NAMEWIDTH);
    return size;
}
void ClerkColumns::DrawName(Graphics& g, const GuestData& clerk, int x, int y, int color, int size) {
    g.SetColor(color);
    TextDrawing::DrawString(g, GuestData::GetName12(clerk), x, y, WindowTools::LEFT, size);
}

void ClerkColumns::Draw_belongStore(Graphics& g, int x, int y, int belongId) {
    if (belongId == Staff::BELONG_LEAVESTORE)
        return WindowDrawing::DrawSeb(g, x - 8, y - 1, content::RESCOM_SEB_WINOBJ_TOWN12, content::RESCOM_IMG_WINOBJ_TOWN12, 0);
    constexpr int WIDTH = 25, HEIGHT = 12, GROUND = Rgb(0xFFDE8D);
    g.FillRect(x, y, WIDTH, HEIGHT, GROUND);
    if (belongId == Staff::BELONG_WAITINGROOM) {
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_TOWN05, x + 3, y);
    } else if (belongId == Staff::BELONG_MAYOR) {
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_TOWN07, x + 2, y);
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_TOWN08, x - 9, y - 3);
    } else if (Language::Japanese()) {
        NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER08, belongId, x + 2, y + 1);
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_TOWN03, x + 10, y + 1);
    } else {
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_TOWN03, x + 1, y + 1);
        NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER08, belongId, x + 16, y + 1);
    }
}

void ClerkColumns::DrawManagerMark(Graphics& g, const GuestData& clerk, int x, int y) {
    if (clerk.clerkCategory_ == GuestData::CATEGORY_MANAGER)
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_CLERK08, x, y);
}

void ClerkColumns::DrawSatisfaction(Graphics& g, const GuestData& clerk, int y) {
    StaffAbilities::PaintSatisfaction(g, clerk, 96, y, 24, 146, content::RESCOM_SEB_NUMBER08);
}

void ClerkColumns::DrawWorkedTime(Graphics& g, const GuestData& clerk, int right, int y) {
    const std::string time = Words::YearsAndMonths(clerk.career_.months);
    WindowTools::DrawString_colorAndFontSize(g, time, right, y, WindowTools::SC_WINDOW_BLACK, 10, WindowTools::RIGHT);
}

void ClerkColumns::DrawParams(Graphics& g, const GuestData& clerk, int y) {
    for (int param = 1; param < GuestData::CLERKP_MAX; ++param)
        NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER08, clerk.GetParam(param),
                                    PARAM_X + 26 + PARAM_STEP * (param - 1), y, 0, WindowTools::RIGHT);
}
void ClerkColumns::DrawHistoryNames(Graphics& g, int y) {
    using W = WindowTools;
    W::DrawLabel(g, "バッジ", 37, y, W::SC_WINDOW_BLACK, W::LEFT, 56);
    W::DrawLabel(g, "満足度", 122, y, W::SC_WINDOW_BLACK, W::CENTERED, 50);
    W::DrawLabel(g, "勤労年月", 197, y, W::SC_WINDOW_BLACK, W::CENTERED, 48);
}

void ClerkColumns::DrawHistory(Graphics& g, const GuestData& clerk, int y) {
    constexpr int MANY_BADGES = 4;
    const int badges = clerk.career_.badges;
    NumberDrawing::Draw_badgeNum(g, badges < MANY_BADGES ? 84 : 82, y + 2, badges, WindowTools::LEFT);
    DrawSatisfaction(g, clerk, y + 4);
    DrawWorkedTime(g, clerk, 217, y + 3);
}

void ClerkColumns::DrawParamNames(Graphics& g, int y) {
    DrawCaptions(g, std::span(GuestData::PARAM_NAME).subspan(1), PARAM_X, PARAM_STEP, y);
}

void ClerkColumns::DrawWorks(Graphics& g, const GuestData& clerk, int y) {
    int x = WORK_X + 24;
    for (const auto& count : clerk.workPolicyCnt_) {
        NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER08, count[GuestData::CLERKWPOLICYIDX_CNT_YEAR], x, y, 0,
                                    WindowTools::RIGHT);
        x += WORK_STEP;
    }
}
void ClerkColumns::DrawWorkNames(Graphics& g, int y) {
    DrawCaptions(g, GuestData::CLERK_WORK_NAME, WORK_X, WORK_STEP, y);
}

} // namespace lumistra
