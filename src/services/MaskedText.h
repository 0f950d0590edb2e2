#pragma once
// A text that memory holds only under a mask, with the operations of a plain text: each works on the plain text, and what
// yields a text gives a new masked one. Positions and lengths count UTF-16 units. A holder belongs to one thread at a time,
// unless its owner has a lock.

#include "base/JString.h"
#include "base/StringEx.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "core/Utf8.h"
#include "services/StreamUtil.h"

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

namespace lumistra {

class MaskedText {
public:
    MaskedText() = default;
    explicit MaskedText(std::string_view text) { Set(text); }
    explicit MaskedText(std::u16string_view units) { Set(utf8::FromUnits(units)); }
    MaskedText(const MaskedText& other) { Set(other.Get()); }
    MaskedText& operator=(const MaskedText& other) {
        if (this != &other) Set(other.Get());
        return *this;
    }

    std::string Get() const;
    void Set(std::string_view text);
    std::string ToString() const { return Get(); }
    operator std::string() const { return Get(); }

    int Length() const { return static_cast<int>(masked_.size()); }
    char16_t CharAt(int index) const;
    char16_t operator[](int index) const { return CharAt(index); }
    // Units under the mask of this moment.
    char16_t Generate(char16_t unit) const { return unit ^ mask_; }
    void Generate(std::span<const char16_t> from, std::span<char16_t> to) const;

    bool Equals(std::string_view text) const { return Get() == text; }
    bool EqualsIgnoreCase(std::string_view text) const { return StringEx::EqualsIgnoreCase(Get(), text); }
    int CompareTo(const OptText& text) const { return text ? Get().compare(*text) : 1; } // a missing text comes first
    bool Contains(std::string_view text) const { return IndexOf(text) >= 0; }
    bool StartsWith(std::string_view prefix, int offset = 0) const;
    bool EndsWith(std::string_view suffix) const { return Get().ends_with(suffix); }
    bool RegionMatches(bool ignoreCase, int offset, std::string_view other, int otherOffset, int length) const;

    // Positions of a character or a text, or -1.
    int IndexOf(char16_t unit, int fromIndex = 0) const { return StringEx::IndexOf(Get(), unit, fromIndex); }
    int IndexOf(std::string_view text, int fromIndex = 0) const;
    int LastIndexOf(char16_t unit) const { return StringEx::LastIndexOf(Get(), unit); }
    int LastIndexOf(char16_t unit, int fromIndex) const { return StringEx::LastIndexOf(Get(), unit, fromIndex); }
    int LastIndexOf(std::string_view text) const;
    int IndexOfAny(std::u16string_view units, int fromIndex = 0) const;
    int LastIndexOfAny(std::u16string_view units) const;

    // The units from begin to end, which is not one of them.
    void GetChars(int begin, int end, std::span<char16_t> to, int toBegin) const;
    std::u16string ToCharArray() const { return utf8::ToUnits(Get()); }
    Bytes GetBytes() const { return StringEx::GetBytes(Get()); }
    Bytes GetBytes(std::string_view encoding) const { return StringEx::GetBytes(Get(), encoding); }

protected:
    static std::string Cut(std::string_view text, int beginIndex, int endIndex);
    static std::string Without(std::string text, int beginIndex, int count);
    static std::string Pad(std::string_view text, int width, char32_t padding, bool isInFront);
    static std::string TrimText(std::string_view text, std::u32string_view signs, bool start, bool end);
    static std::string Replaced(std::string_view text, std::string_view from, std::string_view to);
    static std::u16string Replaced(std::u16string units, char16_t from, char16_t to);

private:
    std::u16string masked_;
    char16_t mask_ = 0;
};

// The operations that give a text of the holder's own kind.
template <class Self>
class MaskedTextOf : public MaskedText {
public:
    using MaskedText::MaskedText;

    Self& Set(std::string_view text) {
        MaskedText::Set(text);
        return static_cast<Self&>(*this);
    }
    Self& Set(const Self& text) { return Set(text.Get()); }

    static std::optional<Self> ValueOf(const OptText& text) { return text ? std::optional<Self>(Self(*text)) : std::nullopt; }
    // The text of a value or an object; "null" for a missing one.
    template <class T>
    requires std::is_arithmetic_v<T>
    static Self ValueOf(T value) { return Self(JString::ValueOf(value)); }
    template <class T>
    static Self ValueOf(const Ref<T>& object) {
        return Self(JString::ValueOf(object));
    }
    static Self ValueOf(std::u16string_view units) { return Self(units); }
    static Self ValueOf(std::u16string_view units, int offset, int count) { return Self(JString::ValueOf(units, offset, count)); }
    using MaskedText::ToString;
    static OptText ToString(const std::optional<Self>& text) { return text ? OptText(text->Get()) : std::nullopt; }

    using MaskedText::Equals;
    bool Equals(const Self& other) const { return Get() == other.Get(); }

    Self Clone() const { return Self(Get()); }
    Self Concat(std::string_view text) const { return Self(Get().append(text)); }
    // Substring takes a number of units, SubstringJ the position before which it ends.
    Self Substring(int beginIndex) const { return Self(Cut(Get(), beginIndex, Length())); }
    Self Substring(int beginIndex, int length) const { return Self(Cut(Get(), beginIndex, beginIndex + length)); }
    Self SubstringJ(int beginIndex) const { return Substring(beginIndex); }
    Self SubstringJ(int beginIndex, int endIndex) const { return Self(Cut(Get(), beginIndex, endIndex)); }
    Self Insert(int index, std::string_view text) const {
        return Self(Cut(Get(), 0, index).append(text).append(Cut(Get(), index, Length())));
    }
    Self Remove(int beginIndex) const { return Self(Cut(Get(), 0, beginIndex)); }
    Self Remove(int beginIndex, int count) const { return Self(Without(Get(), beginIndex, count)); }
    Self Replace(std::string_view from, std::string_view to) const { return Self(Replaced(Get(), from, to)); }
    Self Replace(char16_t from, char16_t to) const { return Self(Replaced(ToCharArray(), from, to)); }
    Self ToLowerCase() const { return Self(StringEx::ToLowerCase(Get())); }
    Self ToUpperCase() const { return Self(StringEx::ToUpperCase(Get())); }
    Self PadLeft(int width, char32_t padding = U' ') const { return Self(Pad(Get(), width, padding, true)); }
    Self PadRight(int width, char32_t padding = U' ') const { return Self(Pad(Get(), width, padding, false)); }
    // Without signs, white space.
    Self Trim(std::u32string_view signs = {}) const { return Self(TrimText(Get(), signs, true, true)); }
    Self TrimStart(std::u32string_view signs = {}) const { return Self(TrimText(Get(), signs, true, false)); }
    Self TrimEnd(std::u32string_view signs = {}) const { return Self(TrimText(Get(), signs, false, true)); }

    friend Self operator+(const Self& a, const Self& b) { return a.Concat(b.Get()); }
    friend Self operator+(const Self& a, std::string_view b) { return a.Concat(b); }
    friend Self operator+(std::string_view a, const Self& b) { return Self(std::string(a) + b.Get()); }
    // A missing one counts as empty.
    friend Self operator+(const std::optional<Self>& a, const std::optional<Self>& b) {
        return a.value_or(Self()) + b.value_or(Self());
    }
    friend bool operator==(const Self& a, const Self& b) { return a.Equals(b); }
};

// Stored as the plain text.
template <class T>
requires std::is_base_of_v<MaskedText, T>
struct Codec<std::optional<T>> {
    static void Write(OutputStream& stream, const std::optional<T>& text) { StreamUtil::WriteString(stream, text); }
    static std::optional<T> Read(InputStream& stream) { return T::ValueOf(StreamUtil::ReadString(stream)); }
};

} // namespace lumistra
