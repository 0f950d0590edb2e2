#pragma once
// Texts with colours in them, with an outline or a box, their widths, and times and files as text.

#include "base/Point.h"
#include "core/Array.h"
#include "core/Utf8.h"

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {
class Font;
class Graphics;
class JCalendar;
} // namespace lumistra

namespace lumistra::Lib {

// --- "<co=FF0000>red</co>". Everything between "<" and ">" is a tag.
std::string GetEraseTagStr(std::string_view value, std::string_view args); // with its placeholders filled, and without tags
int TagStringWidth(const Graphics& g, std::string_view value, std::string_view args);
int TagStringWidth(const Font& font, std::string_view value, std::string_view args);
// color: after a closing tag. One in a tag that cannot be read is a failure.
void DrawTagString(Graphics& g, std::string_view s, int x, int y, int color, int anchor);

// --- With something around them. Colours of the first two are 0xRRGGBB.
void DrawShadowString(Graphics& g, std::string_view text, int x, int y, int anchor, int mainColor, int shadowColor);
void DrawStringBold(Graphics& g, std::string_view text, float x, float y, int anchor,
                    std::span<const int> colors); // outermost first
void DrawStringShadow(Graphics& g, std::string_view str, int x, int y, int color,
                      int anchor = 17); // 17: left and top; pictographs have no shadow
Point FillString(Graphics& g, std::string_view s, int fontColor, int backColor, int x, int y, int anchor);
Point GetAnchorPos(int x, int y, int objW, int objH, int anchor);
void DrawString2(Graphics& g, std::string_view text, int x, int y, int anchor, int lineSpace); // of several lines
void SetFontSize(Graphics& g, int size);

// --- Widths in half-width characters, and of numbers in digits
int GetStringLength(std::string_view s);
constexpr bool IsSimpleChara(char32_t c) { // one cell wide
    return (c >= 0x20 && c <= 0x7E) || (c >= 0xFF61 && c <= 0xFF9F);
}
int GetNumFigures(std::int64_t value);
inline int GetNumWidth(std::int64_t num) {
    return GetNumFigures(num);
}

// --- Answers, money, times and levels
enum Answer { YES, NO };
constexpr const char* GetYesNoStr(int flag) {
    return flag == YES ? "YES" : "NO";
}
std::string CommaMoney(std::int64_t value);                                                 // "1,234G"
std::array<int, 3> GetTimeSplit(std::int64_t seconds);                                      // hours, minutes, seconds
std::string GetTimeStr(std::int64_t seconds);                                               // "1時間02分05秒"
std::string GetRealTimeStr(std::int64_t seconds);                                           // a date and a time
std::string FormatDateString(std::int64_t millis);                                          // "2024-01-31 09:05:00"
void setCalendar(JCalendar& cal, int year, int month, int day, int hour, int min, int sec); // months from 0
constexpr int GetLvParam(int lv, int lvMax, int def, int max) { // from def at level 1 to max one level above lvMax
    return lv < 2 || lvMax == 0 ? def : def + (max - def) * (lv - 1) / lvMax;
}

// --- Files. Paths may use both separators, except for GetDirectoryName.
std::string GetFileName(std::string_view path);
std::string GetFileNameWithoutExtension(std::string_view path);
OptText GetDirectoryName(std::string_view path); // before the last backslash
// Rows "number, tab, name" at their places, and rows of a name only in the gaps.
std::vector<OptText> AdjustIndexedFileList(std::span<const std::string> filelist);

// Swear words become stars in Japanese games.
std::string ConvBlockWord(std::string_view str);

} // namespace lumistra::Lib
