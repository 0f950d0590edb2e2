// Single lines of text, the fonts in which they are drawn, and the speech balloons of offscreen pictures.

#include "graphics/context/Graphics.h"
#include "graphics/context/TextState.h"
#include "graphics/fonts/LocalizedSize.h"
#include "graphics/image/Image.h"
#include "graphics/image/RenderTasks.h"
#include "graphics/screen/Offscreen.h"
#include "services/Config.h"
#include "services/Log.h"
#include "text/language/Language.h"
#include "text/richtext/TextFormat.h"
#include "text/richtext/TextLayout.h"
#include "text/widgets/Balloon.h"

#include <algorithm>

namespace lumistra {

namespace {

thread_local std::vector<bool> autoTextLayoutStack;

} // namespace

void Graphics::InitText() {
    text_->fontStack_.clear();
    text_->useFontTextureStack_.clear();
    text_->font_ = Font();
    text_->font_.useFontTexture_ = DefaultUseFontTexture;
}

void Graphics::ResetText() {
    text_->fontStack_.clear();
    autoTextLayoutStack.clear();
    SetFont(Font());
    Font::UnlockLocalizeSetting();
    Font::ClearLocalizeSettings();
    TextLayout::SetPictographVisible(true);
    fontScaleOffsetEnable_ = true;
}

int Graphics::FontCount() const {
    return static_cast<int>(text_->fontStack_.size());
}
const Font& Graphics::GetFont() const {
    return text_->font_;
}
void Graphics::SetFont(const Font& f) {
    const bool useFontTexture = text_->font_.useFontTexture_;
    text_->font_ = f;
    text_->font_.useFontTexture_ = useFontTexture;
    text_->font_.UpdateFontScale();
}
void Graphics::PushFont() {
    text_->fontStack_.push_back(text_->font_);
}
void Graphics::PushFont(const Font& f) {
    PushFont();
    SetFont(f);
}
void Graphics::PushFont(int fontSize) {
    PushFont();
    text_->font_.SetSize(fontSize, true);
}
void Graphics::PopFont() {
    if (text_->fontStack_.empty()) return;
    SetFont(text_->fontStack_.back());
    text_->fontStack_.pop_back();
}

void Graphics::PushAutoTextLayout(bool enable) {
    autoTextLayoutStack.push_back(enable);
}
bool Graphics::PopAutoTextLayout() {
    const bool enable = PeekAutoTextLayout();
    if (!autoTextLayoutStack.empty()) autoTextLayoutStack.pop_back();
    return enable;
}
bool Graphics::PeekAutoTextLayout() {
    return autoTextLayoutStack.empty() ? autoTextLayout_ : autoTextLayoutStack.back();
}

int Graphics::StringWidth(const DrawnText& text) const {
    return text_->font_.StringWidth(text.format, text);
}
float Graphics::StringWidthF(const DrawnText& text) const {
    return text_->font_.StringWidthF(text.format, text);
}

void Graphics::DrawString(const DrawnText& str, float x, float y, int anchor, OwnColor color) {
    const ColorScope scope(*this, color);
    DrawTranslated(str, x, y, anchor, {});
}

bool Graphics::IsRichText(std::string_view text) {
    return (PeekAutoTextLayout() && text.find('<') != text.npos) || (lineSpacing_ != 0 && text.find('\n') != text.npos);
}

void Graphics::ApplyFormat(Ptr<const TextFormat> lf, float& x, float& y, int& anchor) {
    if (!lf || Language::Japanese()) return;
    x = lf->GetX(x);
    y = lf->GetY(y);
    anchor = lf->GetAnchor(anchor);
}

void Graphics::PlaceText(Ptr<const TextFormat> lf, const LocalizedSize& size, float& x, float& y, int& anchor) {
    ApplyFormat(lf, x, y, anchor);
    if (!(anchor & ANCHORS_LOWER)) y += size.Lowering();
}

// How many pixels of the target a pixel of the text takes, and how far the text moves to stay in the middle of its line where
// the target is stretched.
struct Graphics::TextScale {
    float scale, offset;
};
Graphics::TextScale Graphics::GetTextScale() const {
    const Font& font = text_->font_;
    const float width = font.GetWidth(), height = static_cast<float>(font.GetHeight());
    const RectangleF line = GetTransRectGUI({0, 0, width, height});
    const float vertical = line.Height() / height, scale = std::min(line.Width() / width, vertical);
    return {scale, (height - scale * height / vertical) / 2};
}

// A text as it stands, in the size of the font.
void Graphics::DrawPlainText(std::string_view text, float x, float y, int anchor) {
    const Font& font = text_->font_;
    if (font.GetHeight() < 1) return;
    const RenderMatrix matrix(*this, x, y);
    const TextScale scale = GetTextScale();
    if (!isGUI_) return RecordText(text, x, y + scale.offset, anchor, scale.scale);

    const float width = anchor & (ANCHOR_CENTER | ANCHOR_RIGHT) ? font.Measure(text) : 0; // nothing else needs it
    const float height = static_cast<float>(font.GetHeight());
    x -= anchor & ANCHOR_CENTER ? width / 2 : width;
    if (anchor & ANCHOR_MIDDLE)
        y -= height / 2;
    else if (anchor & ANCHOR_BOTTOM)
        y -= height;
    else if (fontScaleOffsetEnable_) // with the scale of all texts, too, a text stays in the middle of its line
        y += static_cast<float>((font.GetHeight() * 100 / font.GetFontScale() - font.GetHeight()) / 2);
    if (font.useFontTexture_)
        ShowFontTexture(text, x, y + scale.offset);
    else
        ShowText(text, x, y + scale.offset, GetTextSize(scale));
    if (Config::COUNT_ENABLE) ++Config::drawStringCount_;
}

// In pixels of the target.
int Graphics::GetTextSize(const TextScale& scale) const {
    return ToInt(scale.scale * static_cast<float>(text_->font_.GetHeight()) + 0.001f);
}
int Graphics::GetTextSize() const {
    return GetTextSize(GetTextScale());
}

void Graphics::ShowText(std::string_view text, float x, float y, int size) {
    const Font& font = text_->font_;
    const PointF place = GetTransPointGUI(x, y);
    const engine::TextStyle style{.font = Font::GetFont(), .size = size, .style = font.GetFontStyle(), .color = GetTextColor()};
    if (glRender_) {
        const auto slot = static_cast<std::size_t>(text_->glTextCount_++);
        if (slot == text_->glTextList_.size()) text_->glTextList_.emplace_back();
        GLText& label = text_->glTextList_[slot];
        label.Text = text;
        label.Style = style;
        label.X = place.X;
        label.Y = place.Y;
        label.Clip = clipRegion_;
        return;
    }
    UpdateGUIGroup();
    engine::Gui::Label(place.X, place.Y, text, style);
    if (Log::IsLoggingDrawCall) Log::AddLogDrawCall("* DrawString", 1);
}

// A replacing text is darkened by its ratio, an added one fades.
ColorF Graphics::GetTextColor() const {
    ColorF color = textColor_;
    const float ratio = static_cast<float>(renderMode_.src) / 255;
    if (renderMode_.op == OP_REPL) color = {color.r * ratio, color.g * ratio, color.b * ratio, color.a};
    if (renderMode_.op == OP_ADD) color.a *= ratio;
    return color;
}

// Into a picture no text is drawn. It shows wherever the picture does, in the size that it has there. The origin does not move
// it, and under a matrix it stands in the corner.
void Graphics::RecordText(std::string_view text, float x, float y, int anchor, float scale) {
    if (!render_) return;
    const float density = offscreen_ ? static_cast<float>(offscreen_->UseDensity()) : 1;
    TextRenderTask& task = render_->AddTextRenderTask();
    task.Text = text;
    task.X = x * density;
    task.Y = y * density;
    task.Anchor = anchor;
    task.Color = color_;
    task.Font = text_->font_;
    task.Font.SetHeight(ToInt(scale * static_cast<float>(task.Font.GetHeight())));
}

void Graphics::DrawChars(std::u16string_view data, float x, float y, int off, int len) {
    DrawString(utf8::FromUnits(data.substr(static_cast<std::size_t>(off), static_cast<std::size_t>(len))), x, y);
}

void Graphics::DrawString2(const DrawnText& str, float x, float y, int anchor, OwnColor color) {
    const ColorScope scope(*this, color);
    TextLayout::Draw(str.format, *this, str, x, y, color_, anchor);
}

// Balloons are kept with the picture, and drawn over it on the screen. Neither the origin nor a matrix moves them.
bool Graphics::RecordBalloon(const Balloon& balloon, float x, float y) {
    constexpr RectangleF SAMPLE{0, 0, 60, 20}; // whose size tells how large things are drawn
    if (!render_) return false;
    const RectangleF sample = GetTransRect(SAMPLE);
    const float density = offscreen_ ? static_cast<float>(offscreen_->UseDensity()) : 1;
    BalloonRenderTask& task = render_->AddBalloonRenderTask();
    if (!task.Balloon) task.Balloon = std::make_shared<Balloon>();
    Balloon& copy = *task.Balloon = balloon;
    task.X = x * density;
    task.Y = y * density;
    task.Offscreen = offscreen_ ? ThisRef(offscreen_.Get()) : nullptr;
    copy.Scale *= std::min(sample.Width() / SAMPLE.Width(), sample.Height() / SAMPLE.Height());
    const RectF clip = clipEnable_ ? clipRect_ : imageClip_;
    if (clipEnable_ || clip.Width > 0) copy.SetClip(ToInt(clip.X), ToInt(clip.Y), ToInt(clip.Width), ToInt(clip.Height));
    return true;
}

void Graphics::MaskBalloon(int x, int y, int width, int height) {
    if (!render_ || !render_->HasRenderTasks()) return;
    for (BalloonRenderTask& task : render_->GetRenderTasks().balloons.Tasks()) task.Balloon->AddMask(x, y, width, height);
}

} // namespace lumistra
