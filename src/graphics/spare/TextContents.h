#pragma once
// The text of a label with its size, colour and style, which draws itself. What was not given is marked as a default, so that
// the label's owner may put its own in place.

#include "core/Utf8.h"
#include "graphics/context/Graphics.h"

#include <string>
#include <string_view>
#include <utility>

namespace lumistra {

class TextContents {
public:
    enum class Styles { Plain, Bold, Shadow };

    TextContents(OptText text) : Text(std::move(text)) {}
    TextContents(std::string text) : Text(std::move(text)) {}
    TextContents(const char* text) : Text(text) {}
    TextContents(OptText text, int color) : Text(std::move(text)) { SetColor(color); }
    TextContents(OptText text, int color, int size) : TextContents(std::move(text), color) { SetFontSize(size); }
    TextContents(OptText text, int color, Styles style, int color2);
    TextContents(OptText text, int color, Styles style, int color2, int size);
    // In the present font and colour of the context.
    TextContents(const Graphics& g, OptText label);
    TextContents(const Graphics& g, OptText label, Styles style, int color2 = 0);

    OptText Text;
    int Color2 = Graphics::BLACK; // of the outline; shadows have their own
    int WidthMax = 0;             // wider texts shrink; 0: no limit

    int GetFontSize() const { return fontSize_; }
    void SetFontSize(int size) { fontSize_ = size, IsSizeDefault = false; }
    int GetColor() const { return color_; }
    void SetColor(int color) { color_ = color, IsColorDefault = false; }
    Styles GetStyle() const { return IsBold ? Styles::Bold : IsShadow ? Styles::Shadow : Styles::Plain; }
    void SetStyle(Styles style);           // and its usual second colour
    bool IsBold = false, IsShadow = false; // both may be
    bool IsSizeDefault = true, IsColorDefault = true, IsStyleDefault = true;

    void Draw(Graphics& g, float x, float y, int anchor) const;
    std::string ToString() const { return Text.value_or(""); }
    friend bool operator==(const TextContents& contents, std::string_view text) { return contents.Text == text; }

private:
    int fontSize_ = 12, color_ = Graphics::BLACK;
};

} // namespace lumistra
