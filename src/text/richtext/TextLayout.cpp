// Settings, measures and typing.

#include "text/richtext/TextLayout.h"

#include "app/IApplication.h"
#include "base/JSystem.h"
#include "base/StringUtil.h"
#include "core/IntMath.h"
#include "services/Config.h"
#include "text/language/Language.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int LETTER_TIME = 50; // milliseconds for a letter, at a speed of 1000

// Texts of several lines keep their size whatever the scale of all texts is.
void UndoFontScale(Font& font) {
    // A height of 30 at a scale of 150 percent becomes 20; adjustFontSize_ records that a layout's
    // font has been through this.
    font.UpdateFontScale();
    font.SetHeight(font.GetHeight() * 100 / font.GetFontScale());
}

int RoundUp(float value) {
    return ToInt(value + 0.9f);
}

// Shared by all layouts and made on first use. The vector keeps the order of entry, in which
// Replace applies the words.
std::vector<std::pair<std::string, std::string>>& ReplaceTable() {
    static std::vector<std::pair<std::string, std::string>> table;
    return table;
}

bool IsBreak(std::string_view text) { // in capital letters, too, although these are shown as text
    return text == "\n" || text == "<br>" || text == "<BR>" || text == "<Br>" || text == "<bR>";
}
bool BeginsWithBreak(std::string_view text) {
    return IsBreak(text.substr(0, 1)) || IsBreak(text.substr(0, 4));
}
bool EndsWithBreak(std::string_view text) {
    // Without the check, size() - 4 would wrap around for a shorter text and substr would throw.
    return text.ends_with('\n') || (text.size() >= 4 && IsBreak(text.substr(text.size() - 4)));
}

// Every page break on a line of its own: "a<ff>b" becomes "a<br><ff><br>b".
std::string WithPageBreaks(std::string_view text) {
    // Empty pages are dropped, so page breaks at either end vanish and several in a row become
    // one.
    std::vector<std::string> pages;
    for (std::string& page : util::StringUtil::Pieces(util::StringUtil::Replace(text, "<FF>", "<ff>"), "<ff>"))
        if (!page.empty()) pages.push_back(std::move(page));
    std::string result;
    for (std::size_t i = 0; i < pages.size(); ++i) {
        if (i > 0) result += BeginsWithBreak(pages[i]) ? "<ff>" : "<ff><br>";
        result += pages[i];
        if (i + 1 < pages.size() && !EndsWithBreak(pages[i])) result += "<br>";
    }
    return result;
}

} // namespace

TextLayout::TextLayout() : TextLayout(!Language::Japanese(), true) {}

TextLayout::TextLayout(bool autoScale, bool localizeFontEnable)
    : lineSpace_(Graphics::GetLineSpace()), scaleRatio_(100), autoScale_(autoScale), localizeFontEnable_(localizeFontEnable) {
    if (const Ptr<IApplication> app = IApplication::GetCurrentApp()) scaleRatio_ = app->GetScaleRatio(false);
}

void TextLayout::SetFont(const Font& font) {
    // The new font still has the scale in it, so the next text of several lines has to take it
    // out.
    adjustFontSize_ = false;
    font_ = font;
}
void TextLayout::SetFontSize(int size) {
    adjustFontSize_ = false;
    font_.SetSize(size, true);
}
void TextLayout::SetSize(float width, float height) {
    width_ = width;
    height_ = height;
}
void TextLayout::SetTextCheckSize(int size) {
    if (Config::DEBUG) textCheckSize_ = size;
}

void TextLayout::SetReplacedText(std::string text) {
    text_ = std::move(text);
    if (std::string wording; Language::TranslateConsoleText(text_, wording)) text_ = std::move(wording);
    if (text_.find("<ff>") != text_.npos || text_.find("<FF>") != text_.npos) text_ = WithPageBreaks(text_);
    pos_ = beginTime_ = timeOffset_ = 0;

    if (!adjustFontSize_ && multiLine_) {
        UndoFontScale(font_);
        adjustFontSize_ = true;
    }
    requestFontSize_ = -1;
    LayOut();
}

// The length is summed last, as ShrinkToFit makes the blocks anew. Without a height nothing is
// shrunk, not even a single line that is too wide.
void TextLayout::LayOut() {
    MakeTextBlocks();
    if (autoScale_ && height_ > 0) ShrinkToFit();
    length_ = 0;
    for (const TextBlock& block : textBlocks_) length_ += block.length;
}

// A pixel too much is no harm. What is too high even in size 1 makes the box higher.
void TextLayout::ShrinkToFit() {
    // Lays the text out again for each smaller height, because the test measures the blocks of the
    // last attempt. Several lines are judged by their height, a single line by its width, where a
    // width of 0 means no limit.
    Font font = font_;
    const auto isTooLarge = [this] {
        return multiLine_ ? height_ + 1 < static_cast<float>(GetHeight()) : width_ > 0 && width_ < textWidth_;
    };
    for (int height = font_.GetHeight() - 1; height >= 1 && isTooLarge(); --height) { // not every height exists at a larger scale
        font_.SetHeight(height);
        MakeTextBlocks();
    }
    if (multiLine_) height_ = std::max(height_, static_cast<float>(GetHeight()));
    font_ = font; // the next text starts from the full size again
}

void TextLayout::Dispose() {
    textBlocks_.clear();
    text_.clear();
    length_ = 0;
}

int TextLayout::GetHeight() const {
    float bottom = 0;
    for (const TextBlock& block : textBlocks_)
        if (!block.text.empty()) bottom = std::max(bottom, block.y + static_cast<float>(block.font.GetHeight()));
    return bottom > 0 ? RoundUp(bottom) : 0;
}
int TextLayout::GetTextWidth() const {
    return RoundUp(textWidth_);
}

int TextLayout::GetLineHeight() const {
    if (!textBlocks_.empty()) return textBlocks_.front().font.GetHeight();
    // Without blocks a copy of the font is scaled, so that asking changes nothing in the layout.
    Font font = font_;
    if (!adjustFontSize_ && multiLine_) UndoFontScale(font);
    if (localizeFontEnable_ && font.IsNeedLocalizeScale()) font.SetSize(font.GetLocalizeScale(), true);
    font.UpdateFontScale();
    return font.GetHeight();
}
void TextLayout::AdjustSize() {
    // The last line has no space below it: with a step of 24, a space of 4 and a height of 100,
    // 104 / 24 gives 4 lines and a height of 96 - 4 = 92.
    const int step = GetLineStep();
    const int lines = step ? ToInt((height_ + static_cast<float>(lineSpace_)) / static_cast<float>(step)) : 0;
    height_ = static_cast<float>(step * lines - lineSpace_);
}

void TextLayout::Frame() {
    const std::int64_t now = JSystem::CurrentTimeMillis();
    const int frame = IApplication::GetCurrentApp() ? IApplication::TotalFrames() : lastAppFrame_ + 1;
    // 0 stands for not begun. A start one letter time ago shows the first letter at once: at a
    // speed of 1000, 1000 * 50 / 50 makes a full letter.
    if (beginTime_ == 0) beginTime_ = now - LETTER_TIME;
    // A second call within the same frame adds the time of a letter. Without an application the
    // frame number counts up by itself, so this does not apply.
    if (lastAppFrame_ == frame) timeOffset_ += LETTER_TIME;
    lastAppFrame_ = frame;
    const std::int64_t typed = speed_ * (now + timeOffset_ - beginTime_) / LETTER_TIME;
    pos_ = std::clamp<std::int64_t>(typed, 0, EndPosition());
    // The counter moves once for each call and wraps after 2 * blink steps: 0 to 5 for a blink of
    // 3.
    for (TextBlock& block : textBlocks_)
        if (block.blink >= 1) block.blinkCount = (block.blinkCount + 1) % (2 * block.blink);
}
void TextLayout::Reset() {
    pos_ = beginTime_ = timeOffset_ = 0;
    lastAppFrame_ = 0;
}
void TextLayout::SetSpeed(int speed) {
    speed_ = Language::Japanese() ? speed : speed * 3 / 2; // letters say less than Japanese signs
}
void TextLayout::Flush() {
    pos_ = EndPosition();
    // For a speed above 0 the start moves back far enough that the next Frame reaches the end
    // again. At a speed of 300, position 1000 needs 167 ms, which give 1002; 166 would give 996
    // and fall short.
    const std::int64_t time = speed_ ? (pos_ * LETTER_TIME + speed_ - 1) / speed_ : 0; // rounded up, for the last letter
    beginTime_ = JSystem::CurrentTimeMillis() - time;
}
bool TextLayout::IsEnd() const {
    return pos_ >= EndPosition();
}

// By the clock alone: further calls of Frame, which type faster, do not count.
int TextLayout::GetNextHeight() const {
    const std::int64_t now = JSystem::CurrentTimeMillis(), begin = beginTime_ ? beginTime_ : now - LETTER_TIME;
    std::int64_t shown = std::clamp<std::int64_t>(speed_ * (now - begin) / LETTER_TIME / LETTER, 0, length_);
    int bottom = 0;
    // The blocks use up the letters due in their order, and one that has begun counts with its
    // full height: with 5 letters and blocks of 3 and 4, both count and a third does not.
    for (const TextBlock& block : textBlocks_) {
        if (shown <= 0) break;
        if (block.text.empty()) continue;
        bottom = std::max(bottom, ToInt(block.y + static_cast<float>(block.font.GetHeight())));
        shown -= block.length;
    }
    return bottom;
}

void TextLayout::SetReplaceWord(const std::string& from, const std::string& to) {
    auto& table = ReplaceTable();
    const auto known = std::find_if(table.begin(), table.end(), [&](const auto& word) { return word.first == from; });
    if (known != table.end())
        known->second = to;
    else
        table.emplace_back(from, to);
}
bool TextLayout::HasReplaceWords() {
    return !ReplaceTable().empty();
}
std::string TextLayout::Replace(std::string_view text, std::string_view args) {
    std::string result = args.empty() ? std::string(text) : util::StringUtil::Replace(text, args);
    // The arguments are filled in by now, so words inside them are replaced as well. Each pair
    // works on the result of the one before: "a" to "b", then "b" to "c", turns "a" into "c".
    for (const auto& [from, to] : ReplaceTable()) result = util::StringUtil::Replace(result, from, to);
    return result;
}

} // namespace lumistra
