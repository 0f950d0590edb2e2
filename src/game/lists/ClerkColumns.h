#pragma once
// What lists tell about one of the staff: where they belong, how they feel, what they are good at. All of it is drawn into a row.

#include "core/Ref.h"
#include "world/tables/GuestData.h"

#include <span>

namespace lumistra {

class ClerkColumns {
public:
    // Names in a list have the size in which the longest of them fits.
    static int NameSize(Graphics& g, std::span<const Ref<GuestData>> people, int width = GuestData::EN_TERM_NAMEWIDTH);
    static void DrawName(Graphics& g, const GuestData& clerk, int x, int y, int color, int size);
    static void Draw_belongStore(Graphics& g, int x, int y, int belongId); // of Staff::GetBelongId
    static void DrawManagerMark(Graphics& g, const GuestData& clerk, int x, int y);

    // Pages of several lists: badges, satisfaction and worked time; speed to cooking; how often each work was done this year.
    enum Page { HISTORY, PARAMS, WORKS };
    static void DrawCaptions(Graphics& g, Page page);
    static void Draw(Graphics& g, Page page, const GuestData& clerk, int y);
};

} // namespace lumistra
