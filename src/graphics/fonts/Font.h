#pragma once
// The font in which a text is drawn or measured: a size, a style, and the face of the present language. Sizes are logical
// pixels; 0, 1 and 2 stand for the three usual ones. There are three ways to copy: a new Font(font) and Set take size and
// style, Copy takes everything.

#include "core/Ref.h"

#include <string_view>
#include <vector>

namespace lumistra {

namespace engine {
class FontFace;
enum class FontStyle;
} // namespace engine

class Graphics;
class TextFormat;

class Font {
public:
    static constexpr int SIZE_SMALL = 0, SIZE_MEDIUM = 1, SIZE_LARGE = 2;
    static constexpr int HEIGHT[] = {12, 24, 30}; // of these
    static constexpr int STYLE_PLAIN = 0, STYLE_BOLD = 1, STYLE_ITALIC = 2;
    static constexpr int FACE_SYSTEM = 0, FACE_MONOSPACE = 1, FACE_PROPORTIONAL = 2;

    Font();
    Font(const Font& font);
    Font(Font&& font) = default;
    Font& operator=(const Font&) = delete;
    Font& operator=(Font&&) = default;
    void Init(); // as a new one
    void Set(const Font& font);
    void Copy(const Font& font);
    bool Equals(const Font& font) const;

    void SetSize(int size, bool usePreset);
    int GetSize() const { return size_; }
    int GetHeight() const { return usedSize_; }                             // pixels, with the scale of all texts
    float GetWidth() const { return static_cast<float>(usedSize_) * 0.5f; } // of a half-width character
    void SetStyle(int style) { style_ = style; }
    int GetStyle() const { return style_; }
    engine::FontStyle GetFontStyle() const;
    void SetFace(int face) { face_ = face; } // only remembered
    int GetFace() const { return face_; }
    Ptr<const engine::FontFace> GetFont() const; // of the present language

    // Widths of a text as it is shown, translated. A text format counts in languages other than Japanese. The forms with 2
    // understand tags. From any thread.
    int StringWidth(std::string_view text) const { return StringWidth(nullptr, text); }
    int StringWidth(Ptr<const TextFormat> lf, std::string_view text) const;
    float StringWidthF(std::string_view text) const { return StringWidthF(nullptr, text); }
    float StringWidthF(Ptr<const TextFormat> lf, std::string_view text) const;
    int StringWidth2(std::string_view text) const { return StringWidth2(nullptr, text); }
    int StringWidth2(Ptr<const TextFormat> lf, std::string_view text) const;
    float StringWidthF2(std::string_view text) const { return StringWidthF2(nullptr, text); }
    float StringWidthF2(Ptr<const TextFormat> lf, std::string_view text) const;
    inline static bool LT_DISABLE_TEXTLAYOUT = false; // texts are measured as they stand, not translated

    void Draw(Graphics& g, std::string_view text, float x, float y) const;

    // --- The scale of all texts, in percent, and how far they are moved down, in pixels of a font of size 12
    static void SetScale(int scale);
    static void SetOffset(float offset);
    float GetOffset() const;
    void AdjustFontSize(float scaleRatio); // takes the present scale of all texts
    void UpdateFontScale();

    // --- Smaller sizes for languages other than Japanese. Off, unless a screen or the settings ask for them.
    bool IsNeedLocalizeScale() const;
    int GetLocalizeScale() const; // the size in pixels
    static void LockLocalizeSetting() { localizeSettingLock_ = true; }
    static void UnlockLocalizeSetting() { localizeSettingLock_ = false; }
    static void PushLocalizeSetting(bool isOn) { localizeSettingStack_.push_back(isOn); }
    static void PopLocalizeSetting();
    static void ClearLocalizeSettings() { localizeSettingStack_.clear(); }

    bool useFontTexture_ = false; // texts are images that the platform renders
    static constexpr int GetFontTextureScale() { return 100; }

private:
    int size_ = SIZE_SMALL, style_ = STYLE_PLAIN, face_ = FACE_SYSTEM;
    bool usePreset_ = true;
    int usedSize_ = 0, fontScale_ = 100;

    inline static bool localizeSettingLock_ = false;
    inline static std::vector<bool> localizeSettingStack_;
};

} // namespace lumistra
