/*
 * Gives a font the size that a text format or the language asks for, and puts the old one back
 * when the object goes.
 */
#include "graphics/fonts/LocalizedSize.h"

#include "graphics/fonts/Font.h"
#include "text/language/Language.h"
#include "text/richtext/TextFormat.h"

namespace lumistra {

LocalizedSize::LocalizedSize(Font& font, Ptr<const TextFormat> lf)
    : font_(font), size_(font.GetSize()), usePreset_(font.IsPreset()) {
    const bool hasSize = lf && lf->GetFont() != TextFormat::UNSET;
    if (Language::Japanese() || (!hasSize && !font.IsNeedLocalizeScale())) return;
    const int before = font.GetHeight();
    font.SetSize(hasSize ? lf->GetFont() : font.GetLocalizeScale(), true);
    // Half of the lost height: from 12 to 10 pixels it is 1.
    if (!hasSize) lowering_ = static_cast<float>(before - font.GetHeight()) / 2;
    // Keeps what runs meanwhile from lowering the size again.
    Font::PushLocalizeSetting(false);
    isSet_ = true;
}

LocalizedSize::~LocalizedSize() {
    if (!isSet_) return;
    Font::PopLocalizeSetting();
    font_.SetSize(size_, usePreset_);
}

} // namespace lumistra
