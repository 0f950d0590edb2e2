#include "graphics/fonts/LocalizedSize.h"

#include "graphics/fonts/Font.h"
#include "text/language/Language.h"
#include "text/richtext/TextFormat.h"

namespace lumistra {

LocalizedSize::LocalizedSize(Font& font, Ptr<const TextFormat> lf)
    : font_(font), size_(font.GetSize()), usePreset_(font.IsPreset()) {
    if (Language::Japanese()) return;
    if (lf && lf->GetFont() != TextFormat::UNSET) {
        if (lf->GetFont() != size_) font_.SetSize(lf->GetFont(), true);
    } else if (font.IsNeedLocalizeScale()) {
        const int before = font.GetHeight();
        font_.SetSize(font.GetLocalizeScale(), true);
        lowering_ = static_cast<float>(before - font.GetHeight()) / 2;
        Font::LockLocalizeSetting();
        isLocked_ = true;
    }
}

LocalizedSize::~LocalizedSize() {
    if (isLocked_) Font::UnlockLocalizeSetting();
    if (font_.GetSize() != size_) font_.SetSize(size_, usePreset_);
}

} // namespace lumistra
