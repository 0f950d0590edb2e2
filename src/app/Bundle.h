#pragma once
// A few named texts in one line, as another application hands them over: name = "value" , name2 = "value2".

#include "base/JInteger.h"
#include "base/OrderedMap.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class Bundle {
public:
    Bundle() = default;
    explicit Bundle(std::string_view data);

    std::vector<std::string> Keys() const;
    bool ContainsKey(std::string_view key) const { return data_.Contains(key); }
    bool IsEmpty() const { return data_.IsEmpty(); }

    // A missing or unreadable value is a failure, or the default where there is one.
    const std::string& GetString(std::string_view key) const;
    std::int32_t GetInt(std::string_view key) const { return JInteger::ParseInt(GetString(key)); }
    std::int64_t GetLong(std::string_view key) const { return JLong::ParseLong(GetString(key)); }
    float GetFloat(std::string_view key) const; // with or without an exponent
    std::string GetString(std::string_view key, std::string_view defaultValue) const;
    std::int32_t GetInt(std::string_view key, std::int32_t defaultValue) const;
    std::int64_t GetLong(std::string_view key, std::int64_t defaultValue) const;
    float GetFloat(std::string_view key, float defaultValue) const;

    // Reads the token at the index and answers the position behind it, or -1 at the end of the text.
    static int GetBundleString(std::string_view src, int index, std::string& result);

private:
    OrderedMap<std::string> data_;
};

} // namespace lumistra
