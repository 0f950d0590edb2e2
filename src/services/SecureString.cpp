#include "services/SecureString.h"

namespace lumistra {

std::optional<SecureString> SecureString::ValueOf(const OptBytes& bytes) {
    return bytes ? std::optional<SecureString>(*bytes) : std::nullopt;
}

int SecureString::GetHashCode() const {
    int hash = 0;
    for (const char16_t unit : ToCharArray()) hash ^= unit;
    return hash;
}

lumistra::Array<std::optional<SecureString>> SecureString::Array(int count) {
    lumistra::Array<std::optional<SecureString>> texts(count);
    for (std::optional<SecureString>& text : texts) text.emplace();
    return texts;
}
lumistra::Array<lumistra::Array<std::optional<SecureString>>> SecureString::Array(int rows, int columns) {
    lumistra::Array<lumistra::Array<std::optional<SecureString>>> table(rows);
    for (auto& row : table) row = Array(columns);
    return table;
}

void SecureString::Arraycopy(const lumistra::Array<std::optional<SecureString>>& from, int fromIndex,
                             lumistra::Array<std::optional<SecureString>>& to, int toIndex, int count) {
    for (int i = 0; i < count; ++i) to[toIndex + i] = from[fromIndex + i];
}

} // namespace lumistra
