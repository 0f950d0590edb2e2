#pragma once
// Signs that keep to their neighbour where a text breaks into lines: no line begins with a small kana or a closing sign, and none
// ends with an opening one.

#include <string_view>

namespace lumistra {

constexpr bool MayBeginLine(char32_t sign) {
    constexpr std::u32string_view NEVER_FIRST =
        U"、。，．・：；？！゛゜ヽヾゝゞ々ー’”）〕］｝〉》」』】…‥～ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ"
        U"､｡･ﾞﾟｰ｣ｧｨｩｪｫｬｭｮｯ,.:;?!)]}%";
    return NEVER_FIRST.find(sign) == NEVER_FIRST.npos;
}

constexpr bool MayEndLine(char32_t sign) {
    constexpr std::u32string_view NEVER_LAST = U"‘“（〔［｛〈《「『【｢([{￥＄";
    return NEVER_LAST.find(sign) == NEVER_LAST.npos;
}

} // namespace lumistra
