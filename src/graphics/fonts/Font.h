#pragma once
// The font in which a text is drawn or measured: a size, a style, and the face of the present language. Sizes are logical
// pixels; 0, 1 and 2 stand for the three usual ones.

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
    static constexpr int HEIGHT[] = {12, 24, 30}, WIDTH[] = {6, 12, 15}; // of these
    static constexpr int STYLE_PLAIN = 0, STYLE_BOLD = 1, STYLE_ITALIC = 2;
    static constexpr int FACE_SYSTEM = 0, FACE_MONOSPACE = 1, FACE_PROPORTIONAL = 2;

    Font();
    void Init();                // small, plain and proportional
    void Set(const Font& font); // its size and style, in the present scale of all texts; not its face
    void Copy(const Font& font) { *this = font; }
    bool Equals(const Font& font) const { return face_ == font.face_ && size_ == font.size_ && style_ == font.style_; }
    void Dispose() { isDisposed_ = true; } // texts have no width any more

    void SetSize(int size, bool usePreset);
    int GetSize() const { return size_; }
    bool IsPreset() const { return usePreset_; }
    int GetHeight() const { return usedSize_; } // with the scale of all texts
    void SetHeight(int pixels) { SetSize((pixels * 100 + fontScale_ - 1) / fontScale_, false); }
    float GetWidth() const { return static_cast<float>(usedSize_) * 0.5f; } // of a half-width character
    void SetStyle(int style) { style_ = style; }
    int GetStyle() const { return style_; }
    engine::FontStyle GetFontStyle() const { return static_cast<engine::FontStyle>(style_); }
    void SetFace(int face) { face_ = face; } // only remembered
    int GetFace() const { return face_; }
    static Ptr<const engine::FontFace> GetDefaultGUIFont(); // of the present language
    static Ptr<const engine::FontFace> GetFont() { return FONT_CANCEL ? nullptr : GetDefaultGUIFont(); }
    static Ptr<const engine::FontFace> UpdateGUIFont() { return GetFont(); }
    inline static bool FONT_CANCEL = false; // the engine's own font is used instead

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
    float Measure(std::string_view text) const;       // always as it stands, and in this size. UI thread only

    void Draw(Graphics& g, std::string_view text, float x, float y) const;

    // --- The scale of all texts, in percent: that of the language, unless it is set. Fonts take it when they are made, and here.
    static void SetScale(int scale) { requestFontScale_ = scale; }
    void UpdateFontScale();
    void AdjustFontSize(float /*scaleRatio*/) { UpdateFontScale(); } // the scale of drawing counts only where a text is drawn
    int GetFontScale() const { return fontScale_; }
    static void SetOffset(float offset) { requestFontOffset_ = offset; } // moves texts down; in parts of the size
    float GetOffset() const;

    // --- Smaller sizes for languages other than Japanese. Off, unless a screen or the settings ask for them.
    bool IsNeedLocalizeScale() const;
    int GetLocalizeScale() const; // the smaller size in pixels, for SetSize, which applies the scale of all texts once more
    static void PushLocalizeSetting(bool isOn) { localizeSettingStack_.push_back(isOn); }
    static void PopLocalizeSetting();
    static void ClearLocalizeSettings() { localizeSettingStack_.clear(); }
    static void LockLocalizeSetting() { localizeSettingLock_ = true; } // off, whatever is pushed
    static void UnlockLocalizeSetting() { localizeSettingLock_ = false; }

    bool useFontTexture_ = false;     // texts are images that the platform renders
    static int GetFontTextureScale(); // of their sizes, in percent

private:
    static int GetRequestScale();

    int size_ = SIZE_SMALL, style_ = STYLE_PLAIN, face_ = FACE_PROPORTIONAL;
    bool usePreset_ = true, isDisposed_ = false;
    int usedSize_ = 0, fontScale_ = 100; // size_ in pixels, and the scale of all texts that is in it

    inline static int requestFontScale_ = 0; // 0: that of the language
    inline static float requestFontOffset_ = 0;
    inline static std::vector<bool> localizeSettingStack_;
    inline static bool localizeSettingLock_ = false;
};

} // namespace lumistra
