/*
 * Strips chosen tags from a text by walking it from front to back. At every "<" TagLength decides
 * whether a tag with one of the given names begins there; Remove then skips it whole or else
 * copies that single byte, so what is not recognised stays as text. The public functions differ
 * only in the names they pass.
 */
#include "text/richtext/Tags.h"

#include <algorithm>
#include <span>

namespace lumistra::text {

namespace {

bool IsValueSign(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' || c == '+' || c == ',';
}

// The length of the tag that the text begins with, where it is one of these; else 0.
std::size_t TagLength(std::string_view text, std::span<const std::string_view> names) {
    const std::size_t end = text.find('>');
    if (end == text.npos) return 0;
    std::string_view tag = text.substr(1, end - 1);
    if (tag.starts_with('/')) tag.remove_prefix(1);
    const std::size_t equals = tag.find('=');
    if (std::find(names.begin(), names.end(), tag.substr(0, equals)) == names.end()) return 0;
    if (equals == tag.npos) return end + 1;
    const std::string_view value = tag.substr(equals + 1);
    // An equals sign needs a value without blanks: "co=ff0000" is accepted, while "co=" and
    // "co=255, 0, 0" are not, and such tags stay in the text.
    return !value.empty() && std::all_of(value.begin(), value.end(), IsValueSign) ? end + 1 : 0;
}

std::string Remove(std::string_view text, std::span<const std::string_view> names) {
    std::string result;
    while (!text.empty()) {
        const std::size_t length = text.front() == '<' ? TagLength(text, names) : 0;
        if (!length) result += text.front();
        text.remove_prefix(std::max<std::size_t>(length, 1));
    }
    return result;
}

} // namespace

std::string RemoveTags(std::string_view text) {
    static constexpr std::string_view NAMES[] = {"co", "si", "st", "bl", "po", "pic", "bo", "br"};
    return Remove(text, NAMES);
}
std::string RemovePositionTags(std::string_view text) {
    static constexpr std::string_view NAMES[] = {"po"};
    return Remove(text, NAMES);
}
std::string RemoveColorTags(std::string_view text) {
    static constexpr std::string_view NAMES[] = {"co"};
    return Remove(text, NAMES);
}

} // namespace lumistra::text
