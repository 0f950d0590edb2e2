/*
 * Makes zones that ask JavaPlugin for their offset once, when constructed, and then keep it.
 */
#include "base/JTimeZone.h"

#include "base/JavaPlugin.h"

namespace lumistra {

// id_ is declared before utcOffset_, so it already holds the moved text when the offset is asked.
JTimeZone::JTimeZone(std::string id) : id_(std::move(id)), utcOffset_(JavaPlugin::GetUtcOffset(id_)) {}

JTimeZone JTimeZone::GetDefault() {
    return JTimeZone(JavaPlugin::GetDefaultTimeZone());
}

std::optional<JTimeZone> JTimeZone::GetTimeZone(std::string_view id) {
    try {
        return JTimeZone(std::string(id));
    } catch (const std::exception&) {
        return std::nullopt;
    }
}

} // namespace lumistra
