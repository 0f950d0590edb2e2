/*
 * Turns a logical size into pixels, picks the face for the language, and measures texts. The size
 * that was asked for is kept beside the one in use, so the latter can be worked out again when the
 * scale changes. Measuring translates the text, then either hands tagged text to TextLayout or
 * lowers the size for the language and asks the engine or the platform for the width.
 */
#include "graphics/fonts/Font.h"

#include "app/IApplication.h"
#include "base/Hooks.h"
#include "base/StringEx.h"
#include "core/IntMath.h"
#include "engine/Gui.h"
#include "graphics/context/Graphics.h"
#include "graphics/fonts/LocalizedSize.h"
#include "native/ZelunPlugin.h"
#include "services/Config.h"
#include "text/language/Language.h"
#include "text/richtext/TextLayout.h"

#include <algorithm>
#include <string>

namespace lumistra {

namespace {

using engine::FontFace;

// Added before a width is cut to whole pixels, as dividing by the scale can leave 60 a little
// under 60.
constexpr float AGAINST_ROUNDING = 0.01f;

// "Fonts/default-zh-tw", then "Fonts/default-zh", then the one for all languages.
Ptr<const FontFace> FindFace(std::string_view languageCode) {
    const std::string name = "Fonts/default", code = StringEx::ToLowerCase(languageCode);
    // For "zh-tw" end is 5, then 2, then npos. The check for 0 keeps end - 1 from wrapping around
    // when the code begins with a hyphen.
    for (std::size_t end = code.size(); end != code.npos && end > 0; end = code.rfind('-', end - 1)) {
        if (const Ptr<const FontFace> face = FontFace::Find(name + "-" + code.substr(0, end))) return face;
    }
    if (const Ptr<const FontFace> face = Language::Japanese() ? FontFace::Find(name + "-ja") : nullptr) return face;
    return FontFace::Find(name);
}

// What fonts take from the language in force.
struct LanguageFont {
    int revision = -1;
    Ptr<const FontFace> face;
    int scale = 100; // percent

    static const LanguageFont& Current() {
        // One per thread, so no lock is needed. A face that was not found is remembered too, until
        // the revision changes.
        static thread_local LanguageFont font;
        if (const int revision = Language::Revision(); revision != font.revision)
            font = {revision, FindFace(Language::GetLanguageCode()), Language::GetFontScale()};
        return font;
    }
};

} // namespace

Font::Font() : fontScale_(GetRequestScale()) {
    Init();
}

void Font::Init() {
    SetSize(SIZE_SMALL, true);
    style_ = STYLE_PLAIN;
    face_ = FACE_PROPORTIONAL;
    isDisposed_ = false;
}

// The pixels are worked out with the scale of this font, not copied: a plain size of 24 becomes 12
// where fontScale_ is 50.
void Font::Set(const Font& font) {
    useFontTexture_ = font.useFontTexture_;
    SetSize(font.size_, font.usePreset_);
    SetStyle(font.style_);
}

// With a scale of 90, preset 1 gives 24 * 90 / 100 = 21, the fraction dropped. Without usePreset
// the same 1 means one pixel, and 0 remains of it.
void Font::SetSize(int size, bool usePreset) {
    size_ = size;
    usePreset_ = usePreset;
    const bool isPreset = usePreset && size >= SIZE_SMALL && size <= SIZE_LARGE;
    usedSize_ = (isPreset ? HEIGHT[size] : size) * fontScale_ / 100;
}

Ptr<const FontFace> Font::GetDefaultGUIFont() {
    return LanguageFont::Current().face;
}

int Font::GetRequestScale() {
    return requestFontScale_ > 0 ? requestFontScale_ : LanguageFont::Current().scale;
}

void Font::UpdateFontScale() {
    const int scale = GetRequestScale();
    if (scale == fontScale_) return;
    fontScale_ = scale;
    // Starts from size_ and not from usedSize_, so rounding does not add up over several changes.
    SetSize(size_, usePreset_);
}

float Font::GetOffset() const {
    return requestFontOffset_ * static_cast<float>(usedSize_) / static_cast<float>(HEIGHT[SIZE_SMALL]);
}

bool Font::IsNeedLocalizeScale() const {
    constexpr int SMALLEST = 5;
    // The setting pushed last wins over the configuration; the lock wins over both.
    const bool isOn = localizeSettingStack_.empty() ? Config::LOCALIZE_FONT_SCALE : localizeSettingStack_.back();
    return isOn && !localizeSettingLock_ && !Language::Japanese() && usedSize_ > SMALLEST;
}

// At 12 pixels the Latin factor gives 9.96 + 0.1, so 10. At 8 it would give 6, and the limit makes
// it 7.
int Font::GetLocalizeScale() const {
    constexpr float LATIN = 0.83f, ASIAN = 0.98f;
    constexpr int SMALL = 10; // below it a text loses one pixel at most
    const std::string code = Config::ASIA_FONT_SCALE ? StringEx::ToLowerCase(Language::GetLanguageCode()) : "";
    const float factor = code.starts_with("ko") || code.starts_with("zh") ? ASIAN : LATIN;
    const int size = ToInt(factor * static_cast<float>(usedSize_) + 0.1f);
    return usedSize_ < SMALL ? std::max(size, usedSize_ - 1) : size;
}

void Font::PopLocalizeSetting() {
    if (!localizeSettingStack_.empty()) localizeSettingStack_.pop_back();
}

int Font::GetFontTextureScale() {
    constexpr int IN_EDITOR = 75;
    return Config::HOST_EDITOR ? IN_EDITOR : 100;
}

// At a scale of 1.5, size 12 is measured as 18 pixels, and a width of 90 pixels there is returned
// as 60. A scale of 0 or less gives 0 instead of a division by it.
float Font::Measure(std::string_view text) const {
    if (isDisposed_) return 0;
    // In the size in which it is drawn on the screen, which is whole pixels there.
    const Ptr<IApplication> app = IApplication::GetCurrentApp();
    const float scale = app ? app->GetScaleRatio(false) / 100 : 1;
    if (scale <= 0) return 0;
    const int pixels = ToInt(scale * static_cast<float>(usedSize_) + 0.001f);
    if (useFontTexture_)
        return ZelunPlugin::GetFontTextureSize(std::string(text), pixels * GetFontTextureScale() / 100).Width / scale;
    return engine::Gui::TextWidth(text, {.font = GetFont(), .size = pixels, .style = GetFontStyle()}) / scale;
}

float Font::StringWidthF(Ptr<const TextFormat> lf, std::string_view text) const {
    return OnUiThread([&] {
        // Has to live as long as shown, which only points into it.
        const Ref<const std::string> translation = LT_DISABLE_TEXTLAYOUT ? nullptr : Language::FindTranslation(text);
        const std::string_view shown = translation ? std::string_view(*translation) : text;
        if (Graphics::PeekAutoTextLayout() && shown.find('<') != shown.npos) return StringWidthF2(lf, shown);
        // A copy, because LocalizedSize changes the size of the font it is given and this method
        // is const.
        Font font = *this;
        const LocalizedSize size(font, lf);
        return font.Measure(shown);
    });
}
int Font::StringWidth(Ptr<const TextFormat> lf, std::string_view text) const {
    return ToInt(StringWidthF(lf, text) + AGAINST_ROUNDING);
}

float Font::StringWidthF2(Ptr<const TextFormat> lf, std::string_view text) const {
    if (isDisposed_) return 0;
    return OnUiThread([&] { return TextLayout::StringWidthF(lf, *this, text); });
}
int Font::StringWidth2(Ptr<const TextFormat> lf, std::string_view text) const {
    return ToInt(StringWidthF2(lf, text) + AGAINST_ROUNDING);
}

void Font::Draw(Graphics& g, std::string_view text, float x, float y) const {
    g.PushFont(*this);
    g.DrawString(text, x, y);
    g.PopFont();
}

} // namespace lumistra
