/*
 * Turns the values of a member of staff into icons, digits and bars at a position the caller
 * gives. The functions are static, keep nothing between calls and take the person as const, so
 * they can be called in any order while a window paints. Amounts become lengths in pixels through
 * RuleMath::RateConvert, and abilities become rank icons through Mayor::GetRankIndex. PaintLines
 * builds on PaintWorkMeter and PaintEnergyBar on PaintEnergy, so a change to one of the inner two
 * shows in both places.
 */
#include "game/staff/StaffAbilities.h"

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/TextDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/WindowTools.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/Cost.h"
#include "world/company/Hiring.h"
#include "world/tables/GuestData.h"

#include <algorithm>

namespace lumistra {

void StaffAbilities::PaintStreet(Graphics& g, int top) {
    WindowTools::OutlineBox(g, 19, top, 202, 35, 0xBD9581);
    WindowTools::Draw_event02Back(g, 20, top + 1, 0, 12, 201, 34);
}

void StaffAbilities::PaintLines(Graphics& g, const GuestData& clerk, int y) {
    constexpr int PARAM_STEP = 45, WORK_STEP = 47, LINE = 21, SMALL = 7, WORK_WIDTH = 22;
    // The policy itself is the index, so the colours must stay in the order of the policies, and a
    // policy has to lie between 0 and 2.
    static constexpr int COLORS[] = {Rgb(0xA0B4CC), WindowTools::SC_WINDOW_WHITE, Rgb(0xFFE14D)}; // CLERKW_POLICY_...
    for (int param = 0; param < GuestData::CLERKP_MAX; ++param) {
        const int x = 12 + PARAM_STEP * param;
        WindowTools::DrawString_colorAndFontSize(g, GuestData::PARAM_NAME[param], x, y + 1, WindowTools::SC_WINDOW_WHITE, SMALL,
                                                 WindowTools::LEFT);
        Icons::Draw_icon(g, x + 28, y, Icons::ICON_RANK, Mayor::GetRankIndex(clerk.GetParamEva(param)));
    }
    for (int work = 0; work < GuestData::CLERKW_MAX; ++work) {
        const int x = 5 + WORK_STEP * work;
        const std::string name = TextDrawing::LT(GuestData::CLERK_WORK_NAME[work]);
        // The name shrinks from size 7 until it fits 22 pixels, because its meter starts 24 pixels
        // to the right of it.
        WindowTools::DrawString_colorAndFontSize(g, name, x, y + LINE, COLORS[clerk.workPolicy_.At(work)],
                                                 WindowTools::Get_strFitLen_fontSize(g, name, SMALL, WORK_WIDTH),
                                                 WindowTools::LEFT);
        PaintWorkMeter(g, clerk, work, x + 24, y + LINE + 1);
    }
}

void StaffAbilities::PaintEnergy(Graphics& g, const GuestData& clerk, int right, int y) {
    constexpr const char* SLASH = "D"; // of the small digits
    const std::string energy =
        std::to_string(clerk.nowPhysical_) + SLASH + std::to_string(clerk.GetParam(GuestData::PARAM_PHYSICAL));
    NumberDrawing::DrawNumImage(g, clerk.IsTired() ? content::RESCOM_SEB_NUMBER21 : content::RESCOM_SEB_NUMBER23, energy, right,
                                y, 0, WindowTools::RIGHT);
}

void StaffAbilities::PaintEnergyBar(Graphics& g, const GuestData& clerk, int right, int y) {
    constexpr int LENGTH = 29;
    // The share of the full strength in pixels: 20 out of 58 fills 10 of the 29.
    const int filled = RuleMath::RateConvert(clerk.nowPhysical_, 0, clerk.GetParam(GuestData::PARAM_PHYSICAL), 0, LENGTH);
    PaintEnergy(g, clerk, right, y);
    WindowTools::DrawPanel(g, right - LENGTH - 11, y + 9, LENGTH + 1, 4, 0x2F6713, 0x572503);
    WindowTools::FillBox(g, right - LENGTH - 10, y + 10, filled, 3, 0x35FF2D);
}

void StaffAbilities::PaintSatisfaction(Graphics& g, const GuestData& clerk, int x, int y, int length, int right, int digits) {
    constexpr int NUMBER = 28; // three digits, and the meter's rim
    const int satisfaction = clerk.GetSatisfaction();
    // The number keeps its room and the meter gives way. From x 123 to a right end of 212 there
    // are 61 pixels left, so a wished length of 50 stays; with the end at 180 it becomes 29. The
    // fill is measured against the shortened length. Callers must leave more than 28 pixels
    // between x and right.
    length = std::min(length, right - NUMBER - x);
    WindowTools::DrawMeter(g, x, y, length, RuleMath::RateConvert(satisfaction, 0, GuestData::SATISFACTION_MAXVALUE, 0, length));
    NumberDrawing::DrawNumImage(g, digits, satisfaction, right, y, 0, WindowTools::RIGHT);
}

void StaffAbilities::PaintParam(Graphics& g, int param, int y, int value, int ranked) {
    constexpr int NAME_WIDTH = 44;
    const int wider = TextDrawing::Jp() ? 0 : 4;
    WindowTools::DrawLabel(g, GuestData::PARAM_NAME[param], 55 - wider, y - 1, WindowTools::SC_WINDOW_WHITE, WindowTools::LEFT,
                           NAME_WIDTH);
    NumberDrawing::DrawNumImage(g, LIGHT_DIGITS, value, 125 + wider, y, 0, WindowTools::RIGHT);
    // Strength is shown without a rank. For the others the icon follows `ranked`, which may differ
    // from the number beside it.
    if (param != GuestData::PARAM_PHYSICAL)
        Icons::Draw_icon(g, 130 + wider, y - 1, Icons::ICON_RANK, Mayor::GetRankIndex(Mayor::GetParamEva(ranked)));
}
void StaffAbilities::PaintGain(Graphics& g, int y, int gain) {
    NumberDrawing::Draw_plusValue(g, TextDrawing::Jp() ? 183 : 187, y, gain, LIGHT_DIGITS, WindowTools::RIGHT);
}
void StaffAbilities::PaintBonus(Graphics& g, int x, int y, int percent, int digits, int anchor) {
    constexpr int SIGN = 9, DIGIT = 8, PERCENT_SIGN = 10;
    // The width is worked out first, as sign and number are drawn separately from the left. For 20
    // percent it is 9 + 16 + 10 = 35, so a right end of 213 starts at 178. Every anchor other than
    // RIGHT centres the text, LEFT too.
    const int width = SIGN + DIGIT * NumberDrawing::GetFig(percent) + PERCENT_SIGN;
    const int left = x - (anchor == WindowTools::RIGHT ? width : width / 2);
    NumberDrawing::Draw_plus(g, left, y, 1, digits, WindowTools::LEFT);
    NumberDrawing::Draw_parsent(g, left + SIGN, y, percent, digits, WindowTools::LEFT);
}

void StaffAbilities::PaintHirePrice(Graphics& g, const GuestData& person, int x, int y, int anchor) {
    // Built only to ask whether the purse would suffice, which decides the digits; nothing is paid
    // here.
    const Cost price{.coins = Hiring::GetEmployCoinNum(person)};
    NumberDrawing::Draw_coinNum(g, PriceDigits(price.CanPay()), x, y, price.coins, 0, anchor);
}

std::string StaffAbilities::PlaceAndName(const GuestData& clerk) {
    return (clerk.map_ ? Staff::NameOfPlace(clerk) + " " : "") + GuestData::GetName12(clerk);
}

void StaffAbilities::PaintWorkMeter(Graphics& g, const GuestData& clerk, int work, int x, int y) {
    constexpr int MARKS = 5, STEP = 4;
    // The comparison picks one of two pictures: a value of 3 marks the places 0 to 2, and anything
    // above 5 looks like 5.
    for (int mark = 0; mark < MARKS; ++mark)
        WindowDrawing::DrawComSeb(g, x + STEP * mark, y, content::RESCOM_SEB_WINOBJ_CLERK05,
                                  mark < clerk.GetWorkPolicyMeterNum(work));
}

} // namespace lumistra
