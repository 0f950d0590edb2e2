#pragma once
// A named number: an event of the application, say. Its owner is the class that made it, its key is unique among all ids.

#include "base/ISerializable.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace lumistra {

class Id : public ISerializable {
public:
    static constexpr std::int32_t NONE = -1;
    static const Id Empty;

    constexpr Id() = default;
    explicit Id(std::int32_t value, std::string_view type = {}, std::string_view name = "Unknown");
    // For ids that exist before the program runs: all texts are literals, the key is type, point and value.
    constexpr Id(std::int32_t value, std::string_view type, std::string_view name, std::string_view key)
        : value_(value), type_(type), key_(key), name_(name) {}

    std::int32_t Value() const { return value_; }
    operator std::int32_t() const { return value_; }
    std::string_view Type() const { return type_; } // the full name of the owner, empty without one
    std::string_view Key() const { return key_; }
    std::string_view Name() const { return name_; }
    std::string ToString() const;

    void Serialize(OutputStream& stream) const override;
    void Deserialize(InputStream& stream) override;

    friend bool operator==(const Id& a, const Id& b) { return a.value_ == b.value_; }
    friend bool operator==(const Id& a, std::int32_t b) { return a.value_ == b; }

    // The one lasting copy of the text.
    static std::string_view Regist(std::string_view text);

private:
    std::int32_t value_ = NONE;
    std::string_view type_, key_, name_ = "Unknown"; // literals, or registered
};

} // namespace lumistra
