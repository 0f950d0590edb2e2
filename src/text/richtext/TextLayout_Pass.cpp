// How a text becomes blocks: its tags, its lines and where they stand.

#include "base/StringEx.h"
#include "base/StringUtil.h"
#include "core/IntMath.h"
#include "graphics/sprite/Seb.h"
#include "services/Profiler.h"
#include "text/language/Language.h"
#include "text/richtext/LineBreaks.h"
#include "text/richtext/TextLayout.h"
#include "text/richtext/TextLayout_Blocks.h"

#include <algorithm>
#include <array>
#include <utility>

namespace lumistra {

using util::StringUtil;

namespace {

using text::Number;

struct Tag {
    std::string_view name, value; // no name: it is a letter like others
    bool isEnd;
};

// "<co=FF0000>", "</co>" or "<ff>".
Tag ReadTag(std::string_view text) {
    constexpr std::string_view SPANS[] = {"co", "si", "st", "bl", "bo"}, ITEMS[] = {"po", "pic", "btn"};
    const bool isEnd = text.starts_with("</");
    text = text.substr(isEnd ? 2 : 1, text.size() - (isEnd ? 3 : 2));
    const std::size_t equals = text.find('=');
    const std::string_view name = text.substr(0, equals);
    const bool isSpan = std::ranges::find(SPANS, name) != std::end(SPANS),
               isItem = std::ranges::find(ITEMS, name) != std::end(ITEMS);
    const bool hasValue = equals != text.npos;
    if (!isEnd && hasValue && (isSpan || isItem)) return {name, text.substr(equals + 1), false};
    if (isEnd && !hasValue && isSpan) return {name, {}, true};
    if (!isEnd && !hasValue && name == "ff") return {name, {}, false};
    return {};
}

// "FF0000" or "255,0,0".
int Color(std::string_view value) {
    int rgb = Number(value, 16);
    if (rgb == 0 && value.find(',') != value.npos) {
        const std::vector<std::string> parts = StringUtil::Pieces(value, ",");
        rgb = Number(parts[0]) * 65536 | Number(parts[1]) * 256 | (parts.size() > 2 ? Number(parts[2]) : 0);
    }
    return Graphics::GetColorOfRGB(rgb >> 16 & 255, rgb >> 8 & 255, rgb & 255);
}

bool MayHang(char32_t sign) {
    return sign == U'、' || sign == U'。' || sign == U'!' || sign == U'?';
}

} // namespace

// Goes through the text once. A tag changes the style, or places a picture or button; a letter joins the last block, or begins
// one after a tag. When a line is full its blocks get their places (EndLine), and at the end all lines move as the text is
// aligned.
class TextLayout::Pass {
public:
    explicit Pass(TextLayout& layout);
    void Run();

private:
    bool PassTag();
    void Apply(const Tag& tag);
    void Align(std::string_view value);
    void PlaceItem(TextBlock::Kinds kind, std::string_view value);
    void PlaceCharacter();
    bool BreaksBefore(float width) const;
    bool PhraseOverflows(std::string_view rest) const;
    bool WordOverflows(float itemWidth, std::string_view rest);
    float WordWidth(std::string_view word, float itemWidth) const;
    TextBlock& NewBlock();
    void EndLine(bool isLast);
    int PageTop() const;
    void AlignVertically();

    float Width(std::string_view text) const { return font_.StringWidthF(text); }
    float PictureWidth(const std::vector<std::string>& arguments) const;
    bool IsBounded() const { return layout_.width_ != UNBOUNDED; }

    TextLayout& layout_;
    text::BlockSettings settings_;
    Font base_, font_; // of the layout, and as the tags changed it
    std::string text_;
    std::size_t position_ = 0;

    int color_, borderColor_ = -1, blink_ = 0, horizontal_, vertical_;
    bool isBold_ = false, isPageBreak_ = false;
    const bool isJapaneseStyle_, keepsPhrases_;
    bool wraps_; // lines break between words
    bool isWordStart_ = true;

    std::vector<TextBlock> blocks_;
    std::size_t lineStart_ = 0;          // its first block
    bool needsBlock_ = true;             // the next letter begins one
    float x_ = 0, textWidth_ = 0;        // of the present line, and of the widest one
    int top_ = 0, lineHeight_;           // of the present line
    char32_t last_ = 0, beforeLast_ = 0; // the letters placed last
};

void TextLayout::MakeTextBlocks() {
    overArea_ = false;
    if (text_.empty()) {
        textBlocks_.clear();
        return;
    }
    const auto sample = Profiler::BeginSample("makeTextBlocks");
    Pass(*this).Run();
    if (!autoScale_ && width_ != UNBOUNDED) MarkOverArea();
}

void TextLayout::MarkOverArea() {
    overArea_ = std::any_of(textBlocks_.begin(), textBlocks_.end(), [this](const TextBlock& block) {
        return block.x + block.width > width_ ||
               (height_ != UNBOUNDED && block.y + static_cast<float>(block.font.GetHeight()) > height_);
    });
}

TextLayout::Pass::Pass(TextLayout& layout)
    : layout_(layout), settings_(!layout.localizeFontEnable_), color_(layout.color_),
      horizontal_(layout.anchor_ & Graphics::ANCHORS_HORIZONTAL), vertical_(layout.anchor_ & Graphics::ANCHORS_VERTICAL),
      isJapaneseStyle_(Language::IsJapaneseStyleTextLayout()),
      keepsPhrases_(layout.format_ && layout.multiLine_ && IsBounded() && Language::Japanese()) {
    base_ = layout.font_;
    if (base_.IsNeedLocalizeScale()) {
        base_.SetSize(base_.GetLocalizeScale(), true);
        settings_.LockSize();
    }
    if (layout.requestFontSize_ == -1) layout.requestFontSize_ = base_.GetHeight();
    font_ = base_;
    font_.UpdateFontScale();
    lineHeight_ = base_.GetHeight();
    text_ = StringUtil::Replace(Language::TranslateText(layout.text_, true), "<br>", "\n");
    wraps_ = !isJapaneseStyle_ && layout.multiLine_ && text_.find(' ') != std::string::npos;
}

void TextLayout::Pass::Run() {
    while (position_ < text_.size())
        if (text_[position_] != '<' || !PassTag()) PlaceCharacter();
    if (lineStart_ < blocks_.size()) EndLine(true);
    AlignVertically();
    layout_.textWidth_ = textWidth_;
    layout_.textBlocks_ = std::move(blocks_);
}

// False: it is a letter like others.
bool TextLayout::Pass::PassTag() {
    constexpr int LONGEST = 32;
    const std::size_t end = text_.find('>', position_);
    if (end == text_.npos) return false;
    const std::string_view text = std::string_view(text_).substr(position_, end + 1 - position_);
    if (text.size() > LONGEST && StringEx::Length(text) > LONGEST + 1) {
        ++position_; // too long for a tag: only the "<" is left out
        return true;
    }
    const Tag tag = ReadTag(text);
    if (tag.name.empty()) return false;
    needsBlock_ = true;
    position_ = end + 1;
    Apply(tag);
    return true;
}

void TextLayout::Pass::Apply(const Tag& tag) {
    const auto& [name, value, isEnd] = tag;
    if (name == "co") color_ = isEnd ? layout_.color_ : Color(value);
    if (name == "si") {
        font_.SetSize(isEnd ? base_.GetSize() : Number(value), true);
        lineHeight_ = std::max(lineHeight_, font_.GetHeight());
    }
    if (name == "st") font_.SetStyle(isEnd ? base_.GetStyle() : Number(value));
    if (name == "bl") blink_ = isEnd ? 0 : Number(value);
    if (name == "bo") {
        if (!isEnd) borderColor_ = Color(value);
        isBold_ = !isEnd;
    }
    if (name == "po") Align(value);
    if (name == "ff") isPageBreak_ = true;
    if (name == "pic") PlaceItem(TextBlock::Kinds::Picture, value);
    if (name == "btn") PlaceItem(TextBlock::Kinds::Button, value);
}

void TextLayout::Pass::Align(std::string_view value) {
    const auto choose = [value](int& anchor, const char* letters, std::array<int, 3> anchors) {
        for (std::size_t i = 0; i < anchors.size(); ++i)
            if (value.find(letters[i]) != value.npos) {
                anchor = anchors[i];
                return;
            }
    };
    choose(horizontal_, "rcl", {Graphics::ANCHOR_RIGHT, Graphics::ANCHOR_CENTER, Graphics::ANCHOR_LEFT});
    choose(vertical_, "bmt", {Graphics::ANCHOR_BOTTOM, Graphics::ANCHOR_MIDDLE, Graphics::ANCHOR_TOP});
    top_ = 0; // a tag further behind starts at the top again
}

void TextLayout::Pass::PlaceItem(TextBlock::Kinds kind, std::string_view value) {
    std::vector<std::string> arguments = StringUtil::Split(value, ",");
    const float width = kind == TextBlock::Kinds::Button ? static_cast<float>(font_.GetHeight() + 2) : PictureWidth(arguments);
    if (WordOverflows(width, std::string_view(text_).substr(position_)) || BreaksBefore(width)) EndLine(false);

    TextBlock& block = NewBlock();
    block.kind = kind;
    block.arguments = std::move(arguments);
    block.width = width;
    block.length = 1;
    x_ += width;
    textWidth_ = std::max(textWidth_, x_);
    NewBlock(); // for the letters behind it
    last_ = 0;
}

// The letter at the position, which moves behind it. The line ends before it at a line feed, where the letter has no room unless
// it may hang over the edge, and where the word or Japanese phrase that begins with it has none.
void TextLayout::Pass::PlaceCharacter() {
    constexpr char32_t LAST_LATIN = 255;
    const std::string_view rest = std::string_view(text_).substr(position_);
    std::size_t length = 0;
    const char32_t sign = utf8::Next(rest, length);
    const std::string_view letter = rest.substr(0, length);
    position_ += length;
    const bool isLineEnd = sign == '\n', isBlank = sign == ' ' && !isJapaneseStyle_; // between words
    float width = isLineEnd || sign == '\r' ? 0 : Width(letter);
    const bool combines = width == 0 && sign > LAST_LATIN && last_ > LAST_LATIN;

    const bool phraseOverflows = !isLineEnd && PhraseOverflows(rest);
    beforeLast_ = std::exchange(last_, sign); // not before PhraseOverflows has looked at them
    const bool isBeyond = !isLineEnd && !phraseOverflows && !combines && BreaksBefore(width);
    const bool hangs = isBeyond && layout_.format_ && MayHang(sign);
    const bool wordOverflows = !isBlank && WordOverflows(0, rest);
    const bool breaks = isLineEnd || phraseOverflows || wordOverflows || (isBeyond && !hangs);
    if (breaks && isBlank) width = 0; // it vanishes
    if (breaks) EndLine(false);

    if (combines || width > 0) {
        TextBlock& block = needsBlock_ ? NewBlock() : blocks_.back();
        block.text += letter;
        block.length += sign >= 0x10000 ? 2 : 1;
        if (!hangs) {
            block.width += width;
            textWidth_ = std::max(textWidth_, x_ + width);
        }
        x_ += width;
    }
    if (isBlank) isWordStart_ = true;
}

bool TextLayout::Pass::BreaksBefore(float width) const {
    return IsBounded() && layout_.multiLine_ && x_ + width > layout_.width_;
}

// Whether Japanese goes on in the next line although its next letter has room here: a phrase and a further sentence stay whole
// unless that would leave most of the line empty, and a letter keeps what may not begin a line. In a box for five letters,
//     今日はお店に行く    has the lines 今日は and お店に行く, not 今日はお店 and に行く
bool TextLayout::Pass::PhraseOverflows(std::string_view rest) const {
    constexpr float SHORTEST = 0.33f; // part of the width
    if (!keepsPhrases_ || x_ == 0) return false;
    std::size_t end = 0;
    char32_t beforeLast = last_, last = utf8::Next(rest, end);
    if (!text::IsBreak(beforeLast, last)) return false;
    const bool isPhrase = x_ >= layout_.width_ * SHORTEST && text::IsPhraseBreak(beforeLast_, beforeLast, last);
    const bool isSentence = isPhrase && text::EndsSentence(beforeLast);
    // The end of the sentence, of the phrase, or of the letters that must stay together.
    const auto isEndBefore = [&](char32_t sign) {
        if (isSentence) return text::EndsSentence(last);
        return isPhrase ? text::IsPhraseBreak(beforeLast, last, sign) : text::IsBreak(last, sign);
    };
    float x = x_ + Width(rest.substr(0, end));
    while (end < rest.size() && rest[end] != '<' && rest[end] != '\n') {
        const std::size_t start = end;
        const char32_t sign = utf8::Next(rest, end);
        if (isEndBefore(sign)) break;
        if (!MayHang(sign)) x += Width(rest.substr(start, end - start));
        beforeLast = std::exchange(last, sign);
    }
    return x > layout_.width_;
}

// Whether the word that begins here goes to the next line, asked once for each word. When already the text's first word is too
// long for a line, all lines of the text break between letters.
bool TextLayout::Pass::WordOverflows(float itemWidth, std::string_view rest) {
    if (!wraps_ || !isWordStart_) return false;
    const std::string_view word = rest.substr(0, rest.find_first_of(" \n"));
    isWordStart_ = false;
    if (word.empty() || !IsBounded() || x_ + WordWidth(word, itemWidth) <= layout_.width_) return false;
    for (const TextBlock& block : blocks_)
        if (!utf8::Trim(block.text).empty()) return true;
    wraps_ = false;
    return false;
}

float TextLayout::Pass::WordWidth(std::string_view word, float itemWidth) const {
    float width = itemWidth;
    for (std::size_t i = 0; i < word.size();) {
        const std::size_t end = word[i] == '<' ? word.find('>', i) : word.npos;
        const std::string_view tag = end == word.npos ? "" : ReadTag(word.substr(i, end + 1 - i)).name;
        if (tag == "pic" || tag == "btn") width += static_cast<float>(font_.GetHeight()); // roughly
        if (!tag.empty()) {
            i = end + 1;
            continue;
        }
        const std::size_t start = i;
        utf8::Next(word, i);
        width += Width(word.substr(start, i - start));
    }
    return width;
}

TextLayout::TextBlock& TextLayout::Pass::NewBlock() {
    TextBlock& block = blocks_.emplace_back();
    block.font = font_;
    block.color = color_;
    block.blink = blink_;
    block.borderColor = borderColor_;
    block.isBold = isBold_;
    needsBlock_ = false;
    return block;
}

void TextLayout::Pass::EndLine(bool isLast) {
    float room = IsBounded() ? layout_.width_ : 0; // what hangs over the edge takes none
    for (std::size_t i = lineStart_; i < blocks_.size(); ++i) room -= blocks_[i].width;
    float x = horizontal_ == Graphics::ANCHOR_RIGHT ? room : horizontal_ == Graphics::ANCHOR_CENTER ? room / 2 : 0;
    for (std::size_t i = lineStart_; i < blocks_.size(); ++i) {
        blocks_[i].x = x;
        blocks_[i].y = static_cast<float>(top_ + (lineHeight_ - blocks_[i].font.GetHeight()) / 2);
        x += blocks_[i].width;
    }
    if (isLast) {
        top_ += lineHeight_;
        return;
    }
    const bool hasPages = !layout_.autoScale_; // a text that shrinks to fit has only one
    if (std::exchange(isPageBreak_, false) && hasPages) top_ = PageTop();
    top_ += layout_.lineSpace_ + lineHeight_;
    lineHeight_ = font_.GetHeight();
    x_ = 0;
    lineStart_ = blocks_.size();
    needsBlock_ = true;
}

// One line above the next page, as the end of the line moves down by one.
int TextLayout::Pass::PageTop() const {
    const int step = layout_.lineSpace_ + lineHeight_;
    const int lines = step > 0 ? ToInt((layout_.height_ + static_cast<float>(layout_.lineSpace_)) / static_cast<float>(step)) : 0;
    if (lines < 1) return top_; // a box that holds no line has no pages
    const int line = ToInt(static_cast<float>(top_) / static_cast<float>(step) + 0.1f);
    const int linesLeft = (lines - line % lines) % lines; // on the present page; none where it is still empty
    return top_ + (linesLeft - 1) * step;
}

void TextLayout::Pass::AlignVertically() {
    const bool isBounded = layout_.height_ != UNBOUNDED;
    const float room = (isBounded ? layout_.height_ : 0) - static_cast<float>(top_);
    float offset = vertical_ == Graphics::ANCHOR_MIDDLE ? room / 2 : vertical_ == Graphics::ANCHOR_BOTTOM ? room : 0;
    if (isBounded) offset = std::max(offset, 0.0f); // too much text shows its beginning
    for (TextBlock& block : blocks_) block.y += offset;
}

float TextLayout::Pass::PictureWidth(const std::vector<std::string>& arguments) const {
    const Ptr<Pictograph> picture = arguments.empty() ? nullptr : GetPictograph(arguments[0]);
    if (!picture) return 0;
    const Seb& seb = *picture->Seb;
    const int frame = text::Argument(arguments, text::FRAME, picture->Frame);
    const Rect rect = frame == Pictograph::ANIMATED ? seb.GetBRect() : seb.GetBRect(std::min(frame, seb.GetMaxFrame() - 1));
    const PointF corner =
        picture->Transform.MapPoint(static_cast<float>(rect.X + rect.Width), static_cast<float>(rect.Y + rect.Height));
    const int width =
        (text::Argument(arguments, text::OFFSET_X, picture->X) + picture->Margin + ToInt(corner.X + 0.9f)) * picture->Scale / 100;
    return static_cast<float>(ToInt(static_cast<float>(width * font_.GetHeight()) / text::PICTURE_FONT + 0.01f));
}

} // namespace lumistra
