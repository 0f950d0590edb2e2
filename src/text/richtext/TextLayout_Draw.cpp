// Draws and measures what is typed of a text that has been laid out: its blocks, and the registered pictures between them.

#include "app/Vuvevuvu.h"
#include "base/StringEx.h"
#include "core/Finally.h"
#include "core/IntMath.h"
#include "graphics/context/MatrixScope.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "text/language/Language.h"
#include "text/richtext/TextLayout.h"
#include "text/richtext/TextLayout_Blocks.h"

#include <algorithm>
#include <limits>
#include <map>
#include <utility>

namespace lumistra {

namespace {

using text::Argument;

// Shows as much of a finished layout as has been typed. Draw sets up transform, clip and scrolled
// origin, then deals out the typed letters to the blocks in order, and DrawBlock hands each on by
// its kind. Scope objects undo the changes to the graphics state in reverse order, also on an
// early return. A picture's block holds just a key, which is looked up at drawing in a map that
// all layouts share. StringWidth deals out letters in the same way as Draw, so the two must stay
// in step.
constexpr int BUTTON_SIZE = 48; // of the pictures of buttons, in pixels

// The transparent comparison finds a string_view without building a string. Entries of a map stay
// where they are, so a pointer to one holds until that entry is removed.
std::map<std::string, Pictograph, std::less<>>& Pictographs() {
    static std::map<std::string, Pictograph, std::less<>> pictographs;
    return pictographs;
}

// Letters under a transform that flattens them become narrower in the same measure.
Matrix Narrowing(const Graphics& g, const Font& font) {
    if (!g.CheckLocalMatrix()) return {};
    const float width = font.GetWidth(), height = static_cast<float>(font.GetHeight());
    const RectangleF cell = g.GetTransRectGUI({0, 0, width, height});
    // The vertical scale divided by the horizontal one: a cell of 10 by 20 that comes out as 10 by
    // 10 gives 10 / 20 / (10 / 10) = 0.5, and letters get half their width. Ratios from 1 up
    // change nothing.
    const float ratio = cell.Height() / height / (cell.Width() / width);
    return ratio < 1 ? Matrix::Scale(ratio, 1) : Matrix();
}

} // namespace

// Where the blocks count from, scrolled, and the box that shows them.
struct TextLayout::Origin {
    // Only y is scrolled, boxTop is not. With the box at 100 and scrolled by 30, y is 70, so a
    // block of height 20 at the very top ends at 90 and is skipped.
    float x, y, boxTop, boxHeight;

    bool Shows(float top, float height) const {
        return boxHeight == UNBOUNDED || (top + height >= boxTop && top <= boxTop + boxHeight);
    }
};

void TextLayout::Draw(Graphics& g, float dx, float dy, int scrollV) {
    constexpr float ROOM_FOR_DESCENDERS = 2;
    const MatrixScope narrowing(g, Narrowing(g, font_));
    // Takes dx and dy by address: what follows has to use them as they are after this call.
    g.BeginLocalCoordination(&dx, &dy);
    const Finally endCoordinates{[&] { g.EndLocalCoordination(); }};
    // Comes before the settings below, which lock the font sizes and would still be in force while
    // the text is laid out. Storing the scale first keeps the next Draw at the same scale from
    // doing this again.
    if (g.GetScale() != scaleRatio_) {
        scaleRatio_ = g.GetScale();
        LayOut();
    }
    const text::BlockSettings settings(true); // the blocks have their final size
    // Before the clip, as the outlines lie 2 or 3 pixels outside of the box.
    DrawOutlines(g, dx, dy);

    // Read after a possible new layout, which sets it anew, and kept so that the pop below matches
    // the push.
    const bool isClipped = overArea_;
    if (isClipped) {
        const float room = !Language::Japanese() && height_ > 0 ? ROOM_FOR_DESCENDERS : 0;
        g.ClipRect(dx, dy, width_, height_ == UNBOUNDED ? std::numeric_limits<short>::max() : height_ + room);
    }
    const Finally endClip{[&] {
        if (isClipped) g.PopClip();
    }};
    const Origin origin{dx, dy - static_cast<float>(scrollV), dy, height_};
    int length = TypedLetters();
    // A picture or button counts as one letter. With 7 letters typed, blocks of 5, 1 and 4 letters
    // show 5, 1 and 1.
    for (const TextBlock& block : textBlocks_) {
        if (length <= 0) break;
        DrawBlock(g, block, origin, std::min(length, block.length));
        length -= block.length;
    }
    // Stops at the largest int instead of overflowing; animated pictures then stand still.
    if (draw_ < std::numeric_limits<int>::max()) ++draw_;
}

void TextLayout::DrawOutlines(Graphics& g, float dx, float dy) const {
    if (width_ == UNBOUNDED || height_ == UNBOUNDED) return;
    if (renderRectVisible_) g.DrawRect2(dx - 2, dy - 2, width_ + 4, height_ + 4, Graphics::GetColorOfRGB(0, 255, 0));
    if (textCheckSize_ == 0 || !autoScale_ || textBlocks_.empty()) return;
    const int size = GetRenderingFontSize(), fullSize = font_.GetHeight();
    const int limit = textCheckSize_ == -1 ? fullSize : textCheckSize_;
    // With a check size of 16, letters that shrank from 24 to 14 are marked and those at 18 are
    // not. A font that was set to 12 and kept that size is not marked either, since nothing
    // shrank.
    if (size >= limit || size == fullSize) return;
    for (const float margin : {2.0f, 3.0f})
        g.DrawRect2(dx - margin, dy - margin, width_ + 2 * margin, height_ + 2 * margin, Graphics::RED);
}

// The length matters to text alone: a picture or button appears whole as soon as its one letter is
// typed.
void TextLayout::DrawBlock(Graphics& g, const TextBlock& block, const Origin& origin, int length) const {
    if (block.kind == TextBlock::Kinds::Text) return DrawText(g, block, origin, length);
    if (block.kind == TextBlock::Kinds::Picture) return DrawPicture(g, block, origin);
    if (buttonVisible_ && !block.arguments.empty()) DrawButton(g, block, origin);
}

void TextLayout::DrawButton(Graphics& g, const TextBlock& block, const Origin& origin) {
    using R::Library::Vuvevuvu;
    // No form hears of a button that is only written about.
    const bool before = std::exchange(Vuvevuvu::AutoCancelJoystick, false);
    const Finally end{[before] { Vuvevuvu::AutoCancelJoystick = before; }};
    const float size = static_cast<float>(block.font.GetHeight());
    // For a font height of 24 this moves by 13 and 12, the middle of the 26 by 24 pixels that the
    // line keeps for a button, and scales by 24 / 48 = 0.5.
    const MatrixScope place(g, Matrix::Translate(size / 2 + 1, size / 2)),
        scale(g, Matrix::Scale(size / BUTTON_SIZE, size / BUTTON_SIZE));
    Vuvevuvu::DrawButtons(g, ToInt(block.x + origin.x), ToInt(block.y + origin.y), Argument(block.arguments, 0, 0),
                          Argument(block.arguments, 1, 0), true, true);
}

void TextLayout::DrawText(Graphics& g, const TextBlock& block, const Origin& origin, int length) const {
    // Blocks without letters do occur: one is begun behind each picture or button and stays empty
    // if another tag follows.
    if (length <= 0 || !block.IsVisible() || !origin.Shows(block.y + origin.y, static_cast<float>(block.font.GetHeight())))
        return;
    g.SetColor(block.color);
    // Lengths count UTF-16 units while the text is UTF-8, so the cut must not be made by bytes.
    // Only a block that is half typed pays for a copy.
    const std::string part = length < block.length ? StringEx::SubstringJ(block.text, 0, length) : std::string();
    const std::string& text = length < block.length ? part : block.text;
    const float x = block.x + origin.x, y = block.y + origin.y;
    // The top byte of the colour is its opacity. Letters that are not fully opaque are drawn
    // without their outline.
    const bool isOpaque = (block.color >> 24 & 255) == 255;
    if (!block.isBold || !isOpaque) return block.font.Draw(g, text, x, y);
    g.PushFont(block.font);
    g.DrawStringBold(text, x, y, block.borderColor);
    g.PopFont();
}

void TextLayout::DrawPicture(Graphics& g, const TextBlock& block, const Origin& origin) const {
    // A key that is not registered draws nothing. If the picture was removed after the layout was
    // made, its room in the line remains.
    const Ptr<Pictograph> picture = block.arguments.empty() ? nullptr : GetPictograph(block.arguments[0]);
    if (!picture || !pictographVisible_) return;
    const Seb& seb = *picture->Seb;
    int frame = Argument(block.arguments, text::FRAME, picture->Frame);
    // The frame follows the number of draws, not the clock: with a wait of 5 and 4 frames, draw 47
    // shows 47 / 5 % 4 = 1. Both lower limits of 1 prevent a division by zero.
    if (frame == Pictograph::ANIMATED)
        frame = draw_ / std::max(Argument(block.arguments, text::WAIT, picture->Wait), 1) % std::max(seb.GetMaxFrame(), 1);

    // A font height of 24 doubles a picture, its offsets included.
    const float zoom = static_cast<float>(block.font.GetHeight()) / text::PICTURE_FONT;
    const int lower = Language::IsJapaneseStyleCalendar() ? 0 : 1; // Latin letters leave room above
    const float top =
        zoom * static_cast<float>(Argument(block.arguments, text::OFFSET_Y, picture->Y) + lower) + origin.y + block.y;
    const Rect rect = seb.GetBRect(frame);
    if (!origin.Shows(top + zoom * static_cast<float>(rect.Y), zoom * static_cast<float>(rect.Height))) return;

    const float left = block.x + origin.x + zoom * static_cast<float>(Argument(block.arguments, text::OFFSET_X, picture->X));
    // First zoomed to whole pixels, then scaled in percent: 15 pixels at zoom 2 and a scale of 50
    // become 30 and then 15.
    const auto size = [&](int pixels) {
        return static_cast<float>(ToInt(zoom * static_cast<float>(pixels) + 0.01f) * picture->Scale / 100);
    };
    for (const Sprite& sprite : seb.GetSprites(frame)) {
        if (!sprite.IsPicture()) continue;
        const MatrixScope transform(g, picture->Transform);
        // A sprite that brings its own blending is not tinted, so at most one of the two modes
        // below is pushed, and each has its own pop after the image.
        const bool isTinted = sprite.Blend == Sprite::BLEND_NONE && picture->EnableColor;
        if (isTinted) g.PushBlendMode(Graphics::BLEND_LIGHT, g.GetColor());
        if (sprite.Blend != Sprite::BLEND_NONE) Seb::PushBlend(g, sprite);
        g.DrawScaledImage(seb.GetImage(sprite.TexId), left + zoom * static_cast<float>(sprite.X),
                          top + zoom * static_cast<float>(sprite.Y), size(sprite.W), size(sprite.H), sprite.U, sprite.V, sprite.W,
                          sprite.H);
        if (sprite.Blend != Sprite::BLEND_NONE) g.PopRenderMode();
        if (isTinted) g.PopBlendMode();
    }
}

// Measures from the left of the first block to the end of the last one that is typed. In a text of
// several lines, the line being typed therefore decides, not the widest.
int TextLayout::StringWidth() const {
    constexpr int BUTTON_WIDTH = 12; // in any font size, unlike the room that it has in the line
    int length = TypedLetters();
    if (length < 1 || textBlocks_.empty()) return 0;
    float end = 0;
    for (const TextBlock& block : textBlocks_) {
        if (length <= 0) break;
        float width = block.kind == TextBlock::Kinds::Button ? BUTTON_WIDTH : block.width;
        // The stored width covers the whole block, so a half-typed one is measured again up to its
        // last typed letter.
        if (block.kind == TextBlock::Kinds::Text && length < block.length)
            width = block.font.StringWidthF(StringEx::SubstringJ(block.text, 0, length));
        end = block.x + width;
        length -= block.length;
    }
    return ToInt(end - textBlocks_.front().x);
}

Pictograph& TextLayout::AddPictograph(const std::string& key, const Ref<Seb>& seb, int frame, int wait, int x, int y, int margin,
                                      int scale, bool enableColor) {
    // A known key gets its new picture in the same place, so earlier pointers to it see the
    // change. Texts already laid out keep the width of the old one until they are laid out again.
    return Pictographs().insert_or_assign(key, Pictograph(key, seb, frame, wait, x, y, margin, scale, enableColor)).first->second;
}
// Null for an unknown key. The pointer holds until RemovePictograph or ClearPictographs takes the
// entry away.
Ptr<Pictograph> TextLayout::GetPictograph(std::string_view key) {
    const auto known = Pictographs().find(key);
    return known == Pictographs().end() ? nullptr : &known->second;
}
void TextLayout::RemovePictograph(std::string_view key) {
    if (const auto known = Pictographs().find(key); known != Pictographs().end()) Pictographs().erase(known);
}
void TextLayout::ClearPictographs() {
    Pictographs().clear();
}

} // namespace lumistra
