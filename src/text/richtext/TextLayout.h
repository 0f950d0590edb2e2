#pragma once
// A text with colours, sizes, small pictures, line and page breaks, laid out in a box. It shows at once or types itself letter
// by letter:
//
//     <co=FF0000>red</co>  colour, also <co=255,0,0>      <po=cm>  alignment of the lines and of the whole text
//     <si=20>large</si>    size                           <pic=heart>  a registered picture
//     <st=1>bold</st>      style                          <btn=10>  a button of the game controller
//     <bl=8>blinks</bl>    every 8 frames                 <br>  the next line
//     <bo=0000FF>text</bo> outlined in a colour           <ff>  the next page
//
// Texts are translated when they are laid out. UI thread only.

#include "core/Ref.h"
#include "core/Utf8.h"
#include "graphics/context/Graphics.h"
#include "graphics/fonts/Font.h"
#include "graphics/fonts/Pictograph.h"
#include "text/richtext/Tags.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class TextFormat;

class TextLayout {
public:
    static constexpr float UNBOUNDED = -1;

    // A run of text in one style, or one picture or button.
    struct TextBlock {
        enum class Kinds { Text, Picture, Button };

        Kinds kind = Kinds::Text;
        std::string text;
        std::vector<std::string> arguments; // of the tag of a picture or button
        Font font;
        int color = 0, borderColor = -1;
        bool isBold = false; // drawn with an outline
        float x = 0, y = 0, width = 0;
        int blink = 0, blinkCount = 0; // half a period in frames, 0 steady
        int length = 0;                // in UTF-16 units, which are typed one by one

        bool IsVisible() const { return blink < 1 || blinkCount < blink; }
    };

    TextLayout(); // letters shrink until the text fits, except in Japanese
    TextLayout(bool autoScale, bool localizeFontEnable);
    TextLayout(const TextLayout&) = delete;

    // --- Settings. They count from the next text on.
    void SetFont(const Font& font);
    void SetFontSize(int size);
    void SetSize(float width, float height); // of the box
    void SetColor(int color) { color_ = color; }
    void SetLineSpace(int space) { lineSpace_ = space; }
    void SetAnchor(int anchor) { anchor_ = anchor; }
    void SetTextFormat(bool enable) { format_ = enable; } // full stops never begin a line, and Japanese phrases stay whole
    void SetLocalizeFontEnable(bool enable) { localizeFontEnable_ = enable; } // smaller letters in other languages
    void SetGraphicsScale(float percent) { scaleRatio_ = percent; }           // at which it will be drawn
    void SetTextCheckSize(int size); // developers see texts that shrink below this size; -1: below their full size
    int GetColor() const { return color_; }
    int GetLineSpace() const { return lineSpace_; }
    int GetAnchor() const { return anchor_; }
    const Font& GetFont() const { return font_; }

    void SetText(const OptText& text) { SetReplacedText(Replace(text.value_or(""))); }
    const std::string& GetText() const { return text_; } // before translation, but worded for the controller
    void Dispose();

    // --- Measures, in pixels
    int GetHeight() const; // to the bottom of the lowest letters
    int GetTextWidth() const;
    float GetTextWidthF() const { return textWidth_; } // of the widest line
    // After shrinking, and before; -1 without text.
    int GetRenderingFontSize() const { return textBlocks_.empty() ? -1 : textBlocks_.front().font.GetHeight(); }
    int GetRenderingRequestFontSize() const { return textBlocks_.empty() ? -1 : requestFontSize_; }
    int GetRenderingWidth() const { return ToInt(width_); } // of the box
    int GetRenderingHeight() const { return ToInt(height_); }
    float GetRenderingWidthF() const { return width_; }
    float GetRenderingHeightF() const { return height_; }
    int GetLineHeight() const;
    int GetLineStep() const { return GetLineHeight() + lineSpace_; }
    void AdjustSize(); // the height becomes one of whole lines
    const std::vector<TextBlock>& GetTextBlocks() const { return textBlocks_; }

    // --- Drawing and typing
    void Draw(Graphics& g, float dx, float dy, int scrollV = 0);
    void Frame();             // once an update; each further call in the same frame types faster
    void Reset();             // types it again
    void SetSpeed(int speed); // thousandths of a letter in 50 ms; half as many again outside of Japanese
    int GetSpeed() const { return speed_; }
    void Flush(); // shows all of it
    bool IsEnd() const;
    int GetNextHeight() const; // to the bottom of the line that is being typed
    int StringWidth() const;   // of what is typed

    // --- Texts that are drawn and measured at once, laid out only when they change. Without a line space they have a single
    // line. Draw gives the rectangle that the text took: its left side counts from x, its top from where y does.
    static RectF Draw(Ptr<const TextFormat> lf, Graphics& g, std::string_view text, float x, float y, float w, float h, int color,
                      int lineSpace, int anchor);
    static RectF Draw(Ptr<const TextFormat> lf, Graphics& g, std::string_view text, float x, float y, int color, int anchor) {
        return Draw(lf, g, text, x, y, UNBOUNDED, UNBOUNDED, color, Graphics::GetLineSpace(), anchor);
    }
    static RectF Draw(Graphics& g, std::string_view text, float x, float y, int color, int anchor) {
        return Draw(nullptr, g, text, x, y, color, anchor);
    }
    static float StringWidthF(Ptr<const TextFormat> lf, const Font& font, std::string_view text);
    static float StringWidthF(const Font& font, std::string_view text) { return StringWidthF(nullptr, font, text); }
    static int StringWidth(Ptr<const TextFormat> lf, const Font& font, std::string_view text);
    static int StringWidth(const Font& font, std::string_view text) { return StringWidth(nullptr, font, text); }
    static void ClearCache();           // forgets all translations, too
    static void SetCacheSize(int size); // how many layouts are kept; more when one picture needs them
    static int GetCacheSize();

    // --- What all texts share
    static Pictograph& AddPictograph(const std::string& key, const Ref<Seb>& seb, int frame, int wait, int x, int y, int margin,
                                     int scale, bool enableColor);
    static Ptr<Pictograph> GetPictograph(std::string_view key);
    static void RemovePictograph(std::string_view key);
    static void ClearPictographs();
    static void SetPictographVisible(bool visible) { pictographVisible_ = visible; }
    static bool IsPictographVisible() { return pictographVisible_; }
    static void SetButtonVisible(bool visible) { buttonVisible_ = visible; }
    static bool IsButtonVisible() { return buttonVisible_; }
    static void SetRenderRectVisible(bool visible) { renderRectVisible_ = visible; } // developers see the boxes
    static bool GetRenderRectVisible() { return renderRectVisible_; }
    static void SetReplaceWord(const std::string& from, const std::string& to); // in every text
    static std::string Replace(std::string_view text, std::string_view args = {});

    static std::string RemoveTag(std::string_view text) { return text::RemoveTags(text); }
    static std::string RemovePositionTag(std::string_view text) { return text::RemovePositionTags(text); }
    static std::string RemoveColorTag(std::string_view text) { return text::RemoveColorTags(text); }

private:
    class Pass;
    class Cache;

    static bool HasReplaceWords();
    void SetReplacedText(std::string text);
    void LayOut();
    void MakeTextBlocks();
    void ShrinkToFit();
    void MarkOverArea();
    void DrawOutlines(Graphics& g, float dx, float dy) const;
    struct Origin;
    void DrawBlock(Graphics& g, const TextBlock& block, const Origin& origin, int length) const;
    static void DrawButton(Graphics& g, const TextBlock& block, const Origin& origin);
    void DrawPicture(Graphics& g, const TextBlock& block, const Origin& origin) const;
    void DrawText(Graphics& g, const TextBlock& block, const Origin& origin, int length) const;

    std::vector<TextBlock> textBlocks_;
    Font font_;
    int color_ = Graphics::BLACK;
    std::string text_;
    int length_ = 0; // of all blocks
    float width_ = UNBOUNDED, height_ = UNBOUNDED;
    int lineSpace_, anchor_ = Graphics::ANCHOR_LEFT_TOP;
    float textWidth_ = 0, scaleRatio_;
    bool autoScale_, localizeFontEnable_, multiLine_ = true, format_ = false;
    bool adjustFontSize_ = false; // the scale of all texts has been taken out of font_ since that was set
    bool overArea_ = false;       // some of it lies outside of the box
    int requestFontSize_ = 0;     // before letters shrank; -1 until the next text is laid out
    int textCheckSize_ = 0;       // 0: no check
    int draw_ = 0;                // how often it was drawn: animated pictures go by it

    // Typing goes by the clock, and counts in parts of a letter.
    static constexpr int LETTER = 1000;
    int TypedLetters() const { return static_cast<int>(pos_ / LETTER); }
    std::int64_t EndPosition() const { return static_cast<std::int64_t>(length_) * LETTER; }
    std::int64_t pos_ = 0;                        // how far it has typed
    std::int64_t beginTime_ = 0, timeOffset_ = 0; // milliseconds; 0 before the first frame, and what further calls won
    int speed_ = LETTER;                          // per LETTER_TIME
    int lastAppFrame_ = 0;

    inline static bool renderRectVisible_ = false, pictographVisible_ = true, buttonVisible_ = true;
};

} // namespace lumistra
