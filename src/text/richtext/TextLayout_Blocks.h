#pragma once
// What laying out a text and drawing its blocks have in common: the settings meanwhile, and the arguments of a picture's tag.

#include "base/JInteger.h"
#include "graphics/context/Graphics.h"
#include "graphics/fonts/Font.h"
#include "graphics/fonts/Pictograph.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace lumistra::text {

// As long as this lives, a text that is measured or drawn is a piece of a layout: it is neither translated nor laid out itself.
class BlockSettings {
public:
    // Locked: fonts have their final size, and do not become smaller for other languages.
    explicit BlockSettings(bool isSizeLocked) {
        Graphics::PushAutoTextLayout(false);
        if (isSizeLocked) LockSize();
    }
    ~BlockSettings() {
        if (isSizeLocked_) Font::PopLocalizeSetting();
        Font::LT_DISABLE_TEXTLAYOUT = wasDisabled_;
        Graphics::PopAutoTextLayout();
    }
    BlockSettings(const BlockSettings&) = delete;
    void LockSize() {
        if (!std::exchange(isSizeLocked_, true)) Font::PushLocalizeSetting(false);
    }

private:
    const bool wasDisabled_ = std::exchange(Font::LT_DISABLE_TEXTLAYOUT, true);
    bool isSizeLocked_ = false;
};

constexpr int PICTURE_FONT = 12; // the font size for which pictures are made

// Whatever is no number counts as 0.
inline int Number(std::string_view text, int radix = 10) {
    return JInteger::TryParseInt(text, radix).value_or(0);
}

enum PictureArguments : std::size_t { NAME, FRAME, WAIT, OFFSET_X, OFFSET_Y };

inline int Argument(const std::vector<std::string>& arguments, std::size_t index, int otherwise) {
    if (index >= arguments.size() || arguments[index].empty()) return otherwise;
    return arguments[index] == "∞" ? Pictograph::ANIMATED : Number(arguments[index]); // "∞" plays all frames
}

} // namespace lumistra::text
