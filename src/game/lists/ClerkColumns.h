#pragma once
// What lists tell about one of the staff: where they belong, how they feel, what they are good at. All of it is drawn into a row.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <span>

namespace lumistra {

class ClerkColumns {
public:
    // Names in a list have the size in which the longest of them fits.
    static int NameSize(Graphics& g, std::span<const Ref<GuestData>> people);
    static void DrawName(Graphics& g, const GuestData& clerk, int x, int y, int color, int size);
    static void Draw_belongStore(Graphics& g, int x, int y, int belongId); // of Staff::GetBelongId
    static void DrawManagerMark(Graphics& g, const GuestData& clerk, int x, int y);
    static void DrawSatisfaction(Graphics& g, const GuestData& clerk, int y); // meter and number, from x 96 on
    static void DrawWorkedTime(Graphics& g, const GuestData& clerk, int right, int y);
    static void DrawParams(Graphics& g, const GuestData& clerk, int y);  // speed to cooking, in four columns
    static void DrawWorks(Graphics& g, const GuestData& clerk, int y);   // how often each work was done this year, in five
    static void DrawHistory(Graphics& g, const GuestData& clerk, int y); // badges, satisfaction, worked time
    static void DrawHistoryNames(Graphics& g, int y);
    static void DrawParamNames(Graphics& g, int y);
    static void DrawWorkNames(Graphics& g, int y);
};

} // namespace lumistra
