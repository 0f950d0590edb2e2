// Texts, and the fonts in which they are drawn. So far there is one font in several sizes.

#include "graphics/context/Graphics.h"
#include "graphics/context/TextState.h"

namespace lumistra {

void Graphics::InitText() {
    ResetText();
}
void Graphics::ResetText() {
    text_->fontSizes_.assign(1, TextState::DEFAULT_SIZE);
}

int Graphics::FontCount() const {
    return static_cast<int>(text_->fontSizes_.size());
}
void Graphics::PushFont() {
    PushFont(text_->fontSizes_.back());
}
void Graphics::PushFont(int fontSize) {
    text_->fontSizes_.push_back(fontSize);
}
void Graphics::PopFont() {
    if (FontCount() > 1) text_->fontSizes_.pop_back();
}

int Graphics::StringWidth(std::string_view text) {
    return ToInt(StringWidthF(text));
}
float Graphics::StringWidthF(std::string_view text) {
    return engine::Gui::TextWidth(text, {.size = text_->fontSizes_.back()});
}

void Graphics::DrawString(DrawnText str, float x, float y, int anchor) {
    const int size = text_->fontSizes_.back();
    const PointF place = GetAnchorPositionF(x, y, StringWidthF(str), static_cast<float>(size), anchor);
    UpdateGUIGroup();
    const PointF corner = GetTransPointGUI(place.X, place.Y);
    const float scale = GetTransPointGUI(place.X, place.Y + 1).Y - corner.Y;
    const engine::TextStyle style{.size = ToInt(static_cast<float>(size) * scale), .color = textColor_};
    if (IsRenderGUIMode()) return engine::Gui::Label(corner.X, corner.Y, str, style);
    text_->glTextList_.resize(static_cast<std::size_t>(text_->glTextCount_));
    text_->glTextList_.push_back({std::string(str), style, corner.X, corner.Y, clipRegion_});
    ++text_->glTextCount_;
}

} // namespace lumistra
