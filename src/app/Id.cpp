/*
 * Builds ids and moves them to and from streams. Their texts are views that own nothing: whatever
 * is not a literal goes through Regist, which keeps one copy of each text in a set that is never
 * emptied, so ids can be copied freely and outlive the texts they were made from.
 */
#include "app/Id.h"

#include "core/Lasting.h"
#include "services/StreamUtil.h"

#include <mutex>
#include <string>
#include <unordered_set>

namespace lumistra {

constinit const Id Id::Empty;

Id::Id(std::int32_t value, std::string_view type, std::string_view name)
    : value_(value), type_(Regist(type)), name_(Regist(name)) {
    if (value == NONE) return;
    const std::string number = std::to_string(value);
    // Type "app.Door" with 7 gives the key "app.Door.7", without a type just "7".
    key_ = Regist(type.empty() ? number : std::string(type) + "." + number);
}

std::string Id::ToString() const {
    const std::size_t point = type_.rfind('.');
    const std::string owner(point == std::string_view::npos ? std::string_view() : type_.substr(point + 1));
    return (owner.empty() ? "" : owner + ".") + std::string(name_) + "(" + std::to_string(value_) + ")";
}

void Id::Serialize(OutputStream& stream) const {
    StreamUtil::WriteString(stream, name_);
    StreamUtil::WriteString(stream, type_);
    StreamUtil::WriteString(stream, key_);
    StreamUtil::WriteInt(stream, value_);
}
void Id::Deserialize(InputStream& stream) {
    name_ = Regist(StreamUtil::ReadText(stream));
    type_ = Regist(StreamUtil::ReadText(stream));
    key_ = Regist(StreamUtil::ReadText(stream));
    value_ = StreamUtil::ReadInt(stream);
}

std::string_view Id::Regist(std::string_view text) {
    static std::mutex& lock = Lasting(new std::mutex);
    // Growing the set moves no element, so the views handed out stay valid.
    static std::unordered_set<std::string>& cache = Lasting(new std::unordered_set<std::string>);
    const std::lock_guard guard(lock);
    return *cache.emplace(text).first;
}

} // namespace lumistra
