// Texts as images that the platform renders. What the last pictures showed is kept.

#include "app/IApplication.h"
#include "core/Lasting.h"
#include "graphics/context/Graphics.h"
#include "graphics/context/MatrixScope.h"
#include "graphics/context/TextState.h"
#include "graphics/image/Image.h"
#include "native/ZelunPlugin.h"

#include <algorithm>
#include <string>

namespace lumistra {

namespace {

// Draws a text as one image made by the plugin and keeps such images in a list, so that a text
// shown again needs no new one. ShowFontTexture asks FindFontTexture, which looks in the list
// first and otherwise makes room, makes the image and adds it with the current frame. The list
// stays sorted by last use, so both ways of removing look at its end alone.
struct FontTexture {
    std::string Text;
    Ref<lumistra::Image> Image;
    ColorF Color;
    int Size, LastFrame;
    bool Bold;

    // The outline is the same for all.
    bool Shows(std::string_view text, const ColorF& color, int size, bool bold) const {
        // Alpha is left out, so a text that fades keeps one image through all its steps.
        const bool isSameHue = Color.r == color.r && Color.g == color.g && Color.b == color.b;
        return Bold == bold && Size == size && isSameHue && Text == text;
    }
    bool IsIdle(int frames) const { return CurrentFrame() - LastFrame > frames; }
    static int CurrentFrame() { return IApplication::GetCurrentApp() ? IApplication::TotalFrames() : 0; }
};

// The one that was used last comes first.
class FontTextureList {
public:
    Ref<Image> Use(std::string_view text, const ColorF& color, int size, bool bold) {
        const auto found =
            std::ranges::find_if(textures_, [&](const FontTexture& texture) { return texture.Shows(text, color, size, bold); });
        if (found == textures_.end()) return nullptr;
        found->LastFrame = FontTexture::CurrentFrame();
        // Moves the found one to the front and those before it back by one: A B C with C found
        // becomes C A B. The end then holds the one unused for longest.
        std::rotate(textures_.begin(), found, found + 1);
        return textures_.front().Image;
    }
    void Add(FontTexture texture) { textures_.insert(textures_.begin(), std::move(texture)); }
    void MakeRoom() { // beyond the usual count an image goes sooner
        constexpr std::size_t USUAL_COUNT = 100;
        constexpr int IDLE_FRAMES = 5;
        // Takes away one image at most, and none used within the last 5 frames, so the list
        // outgrows its usual count when many texts are on show at once.
        if (textures_.size() > USUAL_COUNT && textures_.back().IsIdle(IDLE_FRAMES)) RemoveLast();
    }
    void RemoveExpired() {
        constexpr int IDLE_FRAMES = 40;
        while (!textures_.empty() && textures_.back().IsIdle(IDLE_FRAMES)) RemoveLast();
    }

private:
    void RemoveLast() {
        // The image is disposed even if a Ref to it is still held elsewhere, so one that
        // FindFontTexture returned is for use at once, not for keeping.
        textures_.back().Image->Dispose();
        textures_.pop_back();
    }

    std::vector<FontTexture> textures_;
};

constexpr auto& FontTextures = Only<FontTextureList>;

} // namespace

void Graphics::PushFontTexture(bool use) {
    text_->useFontTextureStack_.push_back(text_->font_.useFontTexture_);
    text_->font_.useFontTexture_ = use;
}
void Graphics::PopFontTexture() {
    Restore(text_->font_.useFontTexture_, text_->useFontTextureStack_);
}

Ref<Image> Graphics::FindFontTexture(std::string_view text, bool bold) const {
    FontTextureList& textures = FontTextures();
    const ColorF color = GetTextColor();
    const int size = GetTextSize() * Font::GetFontTextureScale() / 100;
    if (const Ref<Image> known = textures.Use(text, color, size, bold)) return known;
    textures.MakeRoom();
    const int outline = ToInt(outlineWidth_ * scale_ / 100), argb = ColorToArgb(color);
    const Ref<Image> image = bold ? ZelunPlugin::MakeFontTextureBold(std::string(text), argb, size, outline, outlineQuality_)
                                  : ZelunPlugin::MakeFontTexture(std::string(text), argb, size);
    // A failure is not kept, so the next call for this text asks the plugin again.
    if (!image) return nullptr;
    textures.Add({std::string(text), image, color, size, FontTexture::CurrentFrame(), bold});
    if (const Ptr<IApplication> app = IApplication::GetCurrentApp()) app->AddUpdated(&RemoveExpiredFontTextures);
    return image;
}

void Graphics::RemoveExpiredFontTextures() {
    FontTextures().RemoveExpired();
}

// The image has the text's colour, also where that is darkened, but not its alpha.
void Graphics::ShowFontTexture(std::string_view text, float x, float y) {
    const bool isBold = text_->isFontTextureBold_;
    const Ref<Image> image = FindFontTexture(text, isBold);
    if (!image) return;
    if (isBold) {
        x -= outlineWidth_;
        y -= outlineWidth_;
    }
    // An image is transformed around its own corner, but a text around its anchor.
    const MatrixScope place(*this, CheckLocalMatrix() ? Matrix::Translate(x, y) : Matrix());
    if (CheckLocalMatrix()) x = y = 0;
    // Brings the image back to the size of the text: with a text size of 48 and a font height of
    // 24, an image 100 wide is drawn 50 wide.
    const float scale = static_cast<float>(GetTextSize()) / static_cast<float>(text_->font_.GetHeight());
    const int width = image->Width(), height = image->Height(), alpha = ToInt(GetTextColor().a * 255);
    // The alpha that the image lacks comes in here: 0.2 gives 51 for the first weight and 204 for
    // the second.
    const bool hasMode = alpha < 255 || renderMode_.op == OP_REPL;
    if (hasMode) PushRenderMode(OP_ADD, alpha, 255 - alpha);
    DrawScaledImage(image, x, y, static_cast<float>(width) / scale, static_cast<float>(height) / scale, 0, 0, width, height);
    if (hasMode) PopRenderMode();
}

} // namespace lumistra
