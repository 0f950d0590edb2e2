// Texts with an outline or a shadow, and texts in boxes.

#include "app/IApplication.h"
#include "core/Finally.h"
#include "engine/Screen.h"
#include "graphics/context/Graphics.h"
#include "graphics/context/TextState.h"
#include "graphics/fonts/LocalizedSize.h"
#include "services/Profiler.h"
#include "text/language/Language.h"
#include "text/richtext/TextLayout.h"

#include <algorithm>
#include <cmath>
#include <span>
#include <string>

namespace lumistra {

// Draws a text several times in the colour of its rim, each time a little off its place.
template <class Draw>
void Graphics::DrawRim(const Rim& rim, int rings, const Draw& draw) {
    struct Offset {
        float x, y;
    };
    static constexpr Offset OUTLINE[] = {{-1, -1}, {0, -1}, {1, -1}, {-1, 0}, {1, 0}, {-1, 1}, {0, 1}, {1, 1}},
                            SHADOW[] = {{1, 0}, {0, 1}, {1, 1}};
    const ColorScope color(*this, rim.color);
    if (!rim.isShadow && text_->font_.useFontTexture_) {
        const Changed bold(text_->isFontTextureBold_, true); // the image has the outline
        return draw(0, 0);
    }
    for (int ring = 1; ring <= rings; ++ring) {
        const float distance = outlineWidth_ * static_cast<float>(ring) / static_cast<float>(rings);
        for (const Offset& offset : rim.isShadow ? std::span<const Offset>(SHADOW) : OUTLINE)
            draw(offset.x * distance, offset.y * distance);
    }
}

// Where pixels are small, the rings of an outline lie close enough without the last one.
int Graphics::GetRings(const Rim& rim) {
    if (rim.isShadow) return outlineQuality_ + 1;
    constexpr float DENSE = 150;
    const Ptr<IApplication> app = IApplication::GetCurrentApp();
    const float scale = app ? app->GetScaleRatio(false) / 100 : 1;
    const bool isDense = engine::Screen::Dpi() / scale / outlineWidth_ > DENSE;
    return std::max(isDense ? outlineQuality_ - 1 : outlineQuality_, 0) + 1;
}

void Graphics::DrawTranslated(const DrawnText& str, float x, float y, int anchor, const std::optional<Rim>& rim) {
    const Ref<const std::string> translation = Font::LT_DISABLE_TEXTLAYOUT ? nullptr : Language::FindTranslation(str);
    const std::string_view text = translation ? std::string_view(*translation) : std::string_view(str);
    if (IsRichText(text)) {
        const DrawnText rich(text, str.format);
        return rim ? DrawString2(rich, x, y, anchor, *rim) : DrawString2(rich, x, y, anchor);
    }
    const auto sample = Profiler::BeginSample("DrawString");
    const LocalizedSize size(text_->font_, str.format);
    PlaceText(str.format, size, x, y, anchor);
    if (rim) DrawRim(*rim, GetRings(*rim), [&](float dx, float dy) { DrawPlainText(text, x + dx, y + dy, anchor); });
    DrawPlainText(text, x, y, anchor);
}

void Graphics::DrawString2(const DrawnText& str, float x, float y, int anchor, const Rim& rim) {
    const LocalizedSize size(text_->font_, str.format);
    PlaceText(str.format, size, x, y, anchor);
    DrawRichRim(rim, str, [&](std::string_view text, float dx, float dy) { DrawString2(text, x + dx, y + dy, anchor); });
    DrawString2(std::string_view(str), x, y, anchor); // its format has counted already
}

// Coloured words have a rim of one colour, too. Pictures and buttons show once, over it.
template <class Draw>
void Graphics::DrawRichRim(const Rim& rim, std::string_view text, const Draw& draw) {
    const Finally showIcons{[pictographs = TextLayout::IsPictographVisible(), buttons = TextLayout::IsButtonVisible()] {
        TextLayout::SetPictographVisible(pictographs);
        TextLayout::SetButtonVisible(buttons);
    }};
    TextLayout::SetPictographVisible(false);
    TextLayout::SetButtonVisible(false);
    const std::string plain = TextLayout::RemoveColorTag(Language::TranslateText(text));
    DrawRim(rim, outlineQuality_ + 1, [&](float dx, float dy) { draw(plain, dx, dy); });
}

// The size in which the text is no wider than this, but never a smaller one than 3, and its width then.
Graphics::Fit Graphics::FitText(std::string_view text, float width) const {
    constexpr int SMALLEST = 3;
    Font font = text_->font_;
    Fit fit{font.GetHeight(), font.StringWidthF(text)};
    while (fit.width > width && fit.size > SMALLEST) {
        font.SetHeight(--fit.size);
        fit.width = font.StringWidthF(text);
    }
    return fit;
}

// Anchored at middle or bottom, a text without a rim is placed by the height in which it fits, and the anchor has done its work
// then. One with a rim is placed by its full height, and the anchor counts once more within the box.
float Graphics::DrawText(const DrawnText& str, float x, float y, float width, int anchor, const std::optional<Rim>& rim) {
    const int lower = anchor & ANCHORS_LOWER;
    if (!(anchor & ANCHORS_VERTICAL)) anchor |= ANCHOR_MIDDLE;
    const bool isOutlined = rim && !rim->isShadow;
    if (width < 0 && !isOutlined) { // the box ends at x; that of an outlined text has no end
        x += width;
        width = -width;
    }
    const LocalizedSize size(text_->font_, str.format);
    ApplyFormat(str.format, x, y, anchor);

    const int height = text_->font_.GetHeight();
    if (!lower) y += size.Lowering();
    if (!rim) {
        const auto fitting = static_cast<float>(lower ? FitText(str, width).size : height);
        if (lower) y -= lower & ANCHOR_MIDDLE ? fitting / 2 : fitting;
        return DrawInBox(str, {x, y, width, fitting}, anchor & ~lower);
    }
    if (lower) y -= static_cast<float>(lower & ANCHOR_MIDDLE ? height / 2 : height);
    const auto draw = [&](std::string_view text, float dx, float dy) {
        return DrawInBox(text, {x + dx, y + dy, width, static_cast<float>(height)}, anchor);
    };
    DrawRichRim(*rim, str, draw);
    return draw(str, 0, 0);
}

float Graphics::DrawInBox(std::string_view text, const BoxF& box, int anchor) {
    return TextLayout::Draw(nullptr, *this, text, box.x, box.y, box.width, box.height, color_, lineSpacing_, anchor).Width;
}

float Graphics::TextWidth(const DrawnText& str, float width) {
    const LocalizedSize size(text_->font_, str.format);
    return FitText(str, std::abs(width)).width;
}

void Graphics::DrawStringBold(const DrawnText& str, float x, float y, int color, int anchor) {
    DrawTranslated(str, x, y, anchor, Rim{color, false});
}
void Graphics::DrawStringBold2(const DrawnText& str, float x, float y, int color, int anchor) {
    DrawString2(str, x, y, anchor, Rim{color, false});
}
void Graphics::DrawStringShadow(const DrawnText& str, float x, float y, int color, int anchor) {
    DrawTranslated(str, x, y, anchor, Rim{color, true});
}
void Graphics::DrawStringShadow2(const DrawnText& str, float x, float y, int color, int anchor) {
    DrawString2(str, x, y, anchor, Rim{color, true});
}
float Graphics::DrawTextBold(const DrawnText& str, float x, float y, float width, int color, int anchor) {
    return DrawText(str, x, y, width, anchor, Rim{color, false});
}
float Graphics::DrawTextShadow(const DrawnText& str, float x, float y, float width, int color, int anchor) {
    return DrawText(str, x, y, width, anchor, Rim{color, true});
}

} // namespace lumistra
