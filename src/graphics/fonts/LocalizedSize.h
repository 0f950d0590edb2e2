#pragma once
// Used wherever a text is drawn or measured: gives a font the size that a text format or the present language asks for, as long
// as this lives. Texts that are drawn or measured meanwhile don't shrink once more.

#include "core/Ref.h"

namespace lumistra {

class Font;
class TextFormat;

class LocalizedSize {
public:
    LocalizedSize(Font& font, Ptr<const TextFormat> lf);
    ~LocalizedSize();
    LocalizedSize(const LocalizedSize&) = delete;

    float Lowering() const { return lowering_; } // keeps the smaller text in the middle of its line

private:
    Font& font_;
    const int size_;
    const bool usePreset_;
    bool isSet_ = false;
    float lowering_ = 0;
};

} // namespace lumistra
