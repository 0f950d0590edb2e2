#pragma once
// Reads the fields of a split text one after the other.

#include "base/StringUtil.h"
#include "core/Array.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace lumistra {

class StringArrayStream {
public:
    static constexpr const char* DEF_SPLIT = "\t";

    explicit StringArrayStream(std::string_view str, std::string_view split = DEF_SPLIT) { Init(str, split); }
    explicit StringArrayStream(std::vector<std::string> stream) { SetStream(std::move(stream)); }
    void Init(std::string_view str, std::string_view split);
    void SetStream(std::vector<std::string> ary);
    void Close() { SetStream({}); }
    bool IsRead() const { return pos_ < stream_.size(); } // something is left
    int Lenght() const { return static_cast<int>(stream_.size()); }

    using OptInts = std::optional<Array<std::int32_t>>;

    // The next field; behind the last one, and where it has another form, this fails. An Array begins with its count; an optional
    // one is none where that is -1. This game needs few of these.
    template <class T>
    T Get();
    std::string GetString() { return Next(); }
    int GetInt() { return Get<std::int32_t>(); }
    std::int8_t GetByte() { return Get<std::int8_t>(); }
    std::int16_t GetShort() { return Get<std::int16_t>(); }
    std::int64_t GetLong() { return Get<std::int64_t>(); }
    float GetFloat() { return Get<float>(); }
    auto GetByteArray() { return Get<std::optional<Array<std::int8_t>>>(); }
    auto GetByteDoubleArray() { return Get<std::optional<Array<Array<std::int8_t>>>>(); }
    auto GetShortArray() { return Get<std::optional<Array<std::int16_t>>>(); }
    auto GetShortDoubleArray() { return Get<std::optional<Array<Array<std::int16_t>>>>(); }
    auto GetIntArray() { return Get<OptInts>(); }
    auto GetDoubleArray() { return Get<std::optional<Array<OptInts>>>(); }
    auto GetIntTripleArray() { return Get<std::optional<Array<std::optional<Array<OptInts>>>>>(); }
    std::vector<std::string> GetSplit(std::string_view sep); // its pieces, without empty ones
    std::optional<Array<std::string>> GetStringArray();      // in one field, "2|first|second"
    StringArrayStream GetStringArrayStream(std::string_view split = DEF_SPLIT) { return StringArrayStream(Next(), split); }

    void Show() const; // to the log of developers

private:
    const std::string& Next();
    static std::int64_t ParseInteger(std::string_view field, int bytes);
    static float ParseFloat(std::string_view field);

    template <class T>
    struct IsOptional : std::false_type {};
    template <class T>
    struct IsOptional<std::optional<T>> : std::true_type {};

    std::vector<std::string> stream_;
    std::size_t pos_ = 0;
};

template <class T>
T StringArrayStream::Get() {
    if constexpr (std::is_same_v<T, std::string>) {
        return Next();
    } else if constexpr (std::is_floating_point_v<T>) {
        return ParseFloat(Next());
    } else if constexpr (std::is_integral_v<T>) {
        return static_cast<T>(ParseInteger(Next(), sizeof(T)));
    } else if constexpr (IsOptional<T>::value) {
        const int length = GetInt();
        if (length < 0) return std::nullopt;
        --pos_; // the list reads its count itself
        return Get<typename T::value_type>();
    } else {
        T list(GetInt());
        for (auto& element : list) element = Get<typename T::value_type>();
        return list;
    }
}

} // namespace lumistra
