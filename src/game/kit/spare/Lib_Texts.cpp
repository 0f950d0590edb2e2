/*
 * Draws texts with colour tags, shadows, outlines or a box, and turns numbers, times, paths and
 * file lists into text. Tagged texts are measured by GetEraseTagStr and drawn by DrawTagString,
 * which have to agree on what a tag is, or anchored texts would be misplaced. The drawing
 * functions work with the colour and font held by Graphics, and several leave their last colour
 * set there. The time functions split seconds by arithmetic for durations and ask a JCalendar for
 * dates.
 */
#include "game/kit/spare/Lib_Texts.h"

#include "base/JCalendar.h"
#include "base/JInteger.h"
#include "base/StringEx.h"
#include "base/StringUtil.h"
#include "base/TimeUtil.h"
#include "core/Finally.h"
#include "game/draw/NumberDrawing.h"
#include "game/kit/spare/Lib_Shapes.h"
#include "graphics/context/Graphics.h"
#include "graphics/fonts/Font.h"
#include "services/Config.h"
#include "text/richtext/TextLayout.h"
#include "world/AppData.h"

#include <algorithm>

namespace lumistra::Lib {

using util::StringUtil;

// Placeholders are filled before the tags go, so tags that come in with args are removed as well.
// A "<" without an end swallows the rest: "a<b" gives "a". Going byte by byte does not harm UTF-8,
// whose longer characters contain neither sign.
std::string GetEraseTagStr(std::string_view value, std::string_view args) {
    const std::string filled = args.empty() ? std::string(value) : StringUtil::Replace(value, args);
    std::string text;
    for (bool isTag = false; const char c : filled) {
        if (c == '<') isTag = true;
        if (!isTag && c != '>') text += c;
        if (c == '>') isTag = false;
    }
    return text;
}
int TagStringWidth(const Graphics& g, std::string_view value, std::string_view args) {
    return g.StringWidth(GetEraseTagStr(value, args));
}
int TagStringWidth(const Font& font, std::string_view value, std::string_view args) {
    return font.StringWidth(GetEraseTagStr(value, args));
}
// Draws run after run between the tags and moves x on by each run's width. Text before the first
// tag has the colour already set in g. Colours do not nest: a closing tag leads to color, not to
// an outer tag's colour. Other tags are skipped.
void DrawTagString(Graphics& g, std::string_view s, int x, int y, int color, int anchor) {
    const int width = TagStringWidth(g, s, "");
    if (anchor == Graphics::ANCHOR_RIGHT) x -= width; // together with another anchor it has no effect
    if (anchor == Graphics::ANCHOR_CENTER) x -= width / 2;
    while (!s.empty()) {
        const std::string_view run = s.substr(0, s.find('<'));
        g.DrawString(run, x, y);
        x += g.StringWidth(run);
        s.remove_prefix(run.size());
        // Holds the tag without its ">", such as "<co=FF0000", so the digits start at 4 and the
        // closing tag is compared as "</co".
        const std::string_view tag = s.substr(0, s.find('>'));
        if (tag.starts_with("<co=")) g.SetColor(Graphics::BLACK | JInteger::ParseInt(tag.substr(4), 16));
        if (tag == "</co") g.SetColor(color);
        // One more than the tag for its ">", but a tag that is never closed, or no tag at all
        // after the last run, has none, and remove_prefix must not go past the end.
        s.remove_prefix(std::min(tag.size() + 1, s.size()));
    }
}

// The shadow comes first so that the text covers it. mainColor stays set in g.
void DrawShadowString(Graphics& g, std::string_view text, int x, int y, int anchor, int mainColor, int shadowColor) {
    SetColor(g, shadowColor);
    g.DrawString(text, x, y + 1, anchor);
    SetColor(g, mainColor);
    g.DrawString(text, x, y, anchor);
}
void DrawStringBold(Graphics& g, std::string_view text, float x, float y, int anchor, std::span<const int> colors) {
    constexpr float STEP = 0.7f;
    for (int reach = static_cast<int>(colors.size()); const int color : colors) {
        --reach;
        SetColor(g, color);
        for (int a = -reach; a <= reach; ++a)
            for (int b = -reach; b <= reach; ++b)
                g.DrawString(text, x + static_cast<float>(a) * STEP, y + static_cast<float>(b) * STEP, anchor);
    }
}
void DrawStringShadow(Graphics& g, std::string_view str, int x, int y, int color, int anchor) {
    const int own = g.GetColor();
    {
        // The switch belongs to TextLayout and not to g, so its former value is put back even if
        // drawing throws. The block ends before the text itself is drawn, which shows its
        // pictographs again if they were visible.
        const Finally end{[before = TextLayout::IsPictographVisible()] { TextLayout::SetPictographVisible(before); }};
        TextLayout::SetPictographVisible(false);
        g.SetColor(color);
        for (const auto& [dx, dy] : {std::pair{1, 1}, {1, 0}, {0, 1}}) g.DrawString(str, x + dx, y + dy, anchor);
    }
    g.SetColor(own);
    g.DrawString(str, x, y, anchor);
}
Point FillString(Graphics& g, std::string_view s, int fontColor, int backColor, int x, int y, int anchor) {
    const int width = g.StringWidth(s), height = g.GetFont().GetHeight();
    const Point corner = Graphics::GetAnchorPosition(x, y, width, height, anchor);
    // The box has one pixel more on the left and at the top, none on the right or below: a text 30
    // wide at 10 gets a box from 9 up to 40. The answer is the text's corner, not the box's.
    g.FillRect(corner.X - 1, corner.Y - 1, width + 1, height + 1, backColor);
    g.SetColor(fontColor);
    g.DrawString(s, corner.X, corner.Y);
    return corner;
}

Point GetAnchorPos(int x, int y, int objW, int objH, int anchor) {
    return Graphics::GetAnchorPosition(x, y, objW, objH, anchor);
}
void DrawString2(Graphics& g, std::string_view text, int x, int y, int anchor, int lineSpace) {
    TextLayout::Draw(nullptr, g, text, static_cast<float>(x), static_cast<float>(y), -1, -1, g.GetColor(), lineSpace, anchor);
}
void SetFontSize(Graphics& g, int size) {
    if (size < 0) return;
    Font font = g.GetFont();
    // Changes the local Font, which g uses only once it is handed back.
    font.SetSize(size, true);
    g.SetFont(font);
}

// "Aあ" gives 1 + 2 = 3. Whatever IsSimpleChara does not know counts 2, line breaks included.
int GetStringLength(std::string_view s) {
    int cells = 0;
    for (const char32_t c : utf8::ToCodePoints(s)) cells += IsSimpleChara(c) ? 1 : 2;
    return cells;
}
// The sign takes no figure: -1234 counts like 1234.
int GetNumFigures(std::int64_t value) {
    return NumberDrawing::GetFig(std::abs(value));
}

std::string CommaMoney(std::int64_t value) {
    return NumberDrawing::CommaSeparate(value) + "G";
}
// Negative times count as 0. Hours are not split into days, so 90000 seconds are 25 hours; the
// time has to fit an int.
std::array<int, 3> GetTimeSplit(std::int64_t seconds) {
    const int time = static_cast<int>(std::max<std::int64_t>(seconds, 0));
    return {time / 3600, time / 60 % 60, time % 60};
}
// Leading units that are 0 are left out, but minutes stay once there are hours: 5 gives "05秒", 65
// "01分05秒" and 3605 "1時間00分05秒".
std::string GetTimeStr(std::int64_t seconds) {
    const auto [hours, minutes, rest] = GetTimeSplit(seconds);
    const auto twoDigits = [](int number) { return StringUtil::Format(number, 2, U'0'); };
    std::string text;
    if (hours > 0) text += std::to_string(hours) + "時間";
    if (hours > 0 || minutes > 0) text += twoDigits(minutes) + "分";
    return text + twoDigits(rest) + "秒";
}
std::string GetRealTimeStr(std::int64_t seconds) {
    const JCalendar date = AppData::GetInstance().GetCalendar(seconds * 1000);
    // JCalendar counts months from 0, hence the 1 that is added for them. Numbers are not padded
    // here, unlike in FormatDateString.
    const auto part = [&date](int field, const char* unit, int add = 0) { return std::to_string(date.Get(field) + add) + unit; };
    return part(JCalendar::YEAR, "年") + part(JCalendar::MONTH, "月", 1) + part(JCalendar::DATE, "日") +
           part(JCalendar::HOUR_OF_DAY, "時") + part(JCalendar::MINUTE, "分") + part(JCalendar::SECOND, "秒");
}
// Uses a JCalendar of its own and not the one from AppData as GetRealTimeStr does, and takes
// milliseconds, not seconds. Padding keeps the width fixed, so up to the year 9999 such texts sort
// by time.
std::string FormatDateString(std::int64_t millis) {
    JCalendar date;
    date.SetTimeInMillis(millis);
    const auto part = [&date](int field, int digits, int add = 0) {
        return StringUtil::Format(date.Get(field) + add, digits, U'0');
    };
    return part(JCalendar::YEAR, 4) + "-" + part(JCalendar::MONTH, 2, 1) + "-" + part(JCalendar::DATE, 2) + " " +
           part(JCalendar::HOUR_OF_DAY, 2) + ":" + part(JCalendar::MINUTE, 2) + ":" + part(JCalendar::SECOND, 2);
}

void setCalendar(JCalendar& cal, int year, int month, int day, int hour, int min, int sec) {
    cal.Set(year, month, day, hour, min, sec);
}

std::string GetFileName(std::string_view path) {
    // Without a separator, npos + 1 wraps to 0 and the whole path is the name. A path that ends in
    // a separator gives an empty one.
    return std::string(path.substr(path.find_last_of("\\/") + 1));
}
std::string GetFileNameWithoutExtension(std::string_view path) {
    const std::string name = GetFileName(path);
    // Only the last ending goes: "a.tar.gz" becomes "a.tar", and ".cfg" becomes empty. Without a
    // dot, npos keeps the whole name.
    return name.substr(0, name.rfind('.'));
}
OptText GetDirectoryName(std::string_view path) {
    const auto end = path.rfind('\\');
    // No backslash gives no value, while a path whose only backslash comes first gives an empty
    // text.
    return end == path.npos ? std::nullopt : OptText(path.substr(0, end));
}
// Numbered rows are placed first, since the gaps are known only after the last of them. Rows 2
// with "c", then "x", "y" and "z" without numbers, give x, y, c, z. Of two rows with the same
// number the later one stays, and gaps that no name fills remain without a value.
std::vector<OptText> AdjustIndexedFileList(std::span<const std::string> filelist) {
    constexpr int NO_INDEX = -1;
    std::vector<OptText> files;
    std::vector<std::string> others;
    for (const std::string& row : filelist) {
        if (StringUtil::Trim(row).empty()) continue;
        const std::vector<std::string> parts = StringUtil::Split(row, "\t");
        const bool isNumbered = parts.size() > 1;
        const int index = isNumbered ? JInteger::ParseInt(parts[0]) : NO_INDEX;
        const std::string& name = parts[isNumbered ? 1 : 0];
        if (index == NO_INDEX) {
            others.push_back(name);
            continue;
        }
        const auto place = static_cast<std::size_t>(index);
        if (place >= files.size()) files.resize(place + 1);
        files.at(place) = name;
    }
    auto gap = files.begin();
    for (const std::string& name : others) {
        // The search goes on from the last place filled, so names keep their order. When no gap is
        // left the list grows at its end; insert may move the elements, so gap has to take the
        // iterator it returns.
        gap = std::find(gap, files.end(), std::nullopt);
        if (gap == files.end()) gap = files.insert(gap, OptText());
        *gap = name;
    }
    return files;
}

// Words are also found inside longer ones: "sunshine" becomes "sun*****". For a LANGUAGE other
// than 0 the text comes back unchanged.
std::string ConvBlockWord(std::string_view str) {
    static constexpr const char* WORDS[] = {
        "ばか",   "バカ",   "ﾊﾞｶ",      "あほ",     "アホ",  "ｱﾎ",     "くそ",   "クソ", "ｸｿ",     "しね",   "シネ",   "ｼﾈ",
        "死ね",   "ころす", "コロス",   "ｺﾛｽ",      "殺す",  "ぶす",   "ブス",   "ﾌﾞｽ",  "でぶ",   "デブ",   "ﾃﾞﾌﾞ",   "はげ",
        "ハゲ",   "ﾊｹﾞ",    "きもい",   "キモイ",   "ｷﾓｲ",   "うざい", "ウザイ", "ｳｻﾞｲ", "かす",   "カス",   "ｶｽ",     "まぬけ",
        "マヌケ", "ﾏﾇｹ",    "うんこ",   "ウンコ",   "ｳﾝｺ",   "うんち", "ウンチ", "ｳﾝﾁ",  "ちんこ", "チンコ", "ﾁﾝｺ",    "まんこ",
        "マンコ", "ﾏﾝｺ",    "きちがい", "キチガイ", "ｷﾁｶﾞｲ", "baka",   "aho",    "kuso", "shine",  "unko",   "chinko", "manko"};
    std::string text(str);
    if (Config::LANGUAGE != 0) return text;
    for (const char* word : WORDS)
        text = StringUtil::Replace(text, word, std::string(static_cast<std::size_t>(StringEx::Length(word)), '*'));
    return text;
}

} // namespace lumistra::Lib
