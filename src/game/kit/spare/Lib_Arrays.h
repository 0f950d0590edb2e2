/*
 * Handles arrays of any nesting by templates that follow the type inwards. GetNumbers splits a
 * text at the outermost separator and calls itself for each part until single numbers remain.
 * WriteArray and ReadArray pass each element to StreamElement, which returns to them when the
 * element is itself an array, so both directions walk the same order. ToByteArray and
 * FromByteArray use a simpler form without a mark, which the other pair cannot read. The short
 * names after each group are references to finished instances of these templates.
 */
#pragma once
// Lists, bits, lists of lists from a text, and arrays in streams behind a byte that is 1 where there is none.

#include "base/ArrayUtil.h"
#include "base/BitUtil.h"
#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "base/JInteger.h"
#include "base/StringUtil.h"
#include "base/Vector.h"
#include "core/Array.h"
#include "services/SecureNumber.h"
#include "services/StreamUtil.h"

#include <algorithm>
#include <cstdint>
#include <numeric>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace lumistra::Lib {

// --- The same as elsewhere

constexpr bool BitCheck(std::int64_t value, std::int64_t bit) { // any of the bits
    return BitUtil::Check(value, bit);
}
constexpr int BitON(int value, int bit) {
    return BitUtil::On(value, bit);
}
constexpr int BitOFF(int value, int bit) {
    return BitUtil::Off(value, bit);
}
template <class List>
void ArrayChange(List& list, int index1, int index2) {
    ArrayUtil::Change(list, index1, index2);
}
template <class T>
Array<T> ArrayCopy(const Array<T>& list) {
    return list;
}
template <class T>
Array<T> ArrayRemove(const Array<T>& list, int index) {
    return ArrayUtil::Remove(list, index);
}

// --- Lists

template <class List>
bool CheckLength(const List& list, int index) {
    // A list's own Size() goes first: in a CacheArray it leaves out the empty places behind the
    // counted ones.
    if constexpr (requires { list.Size(); })
        return index >= 0 && index < list.Size();
    else
        return index >= 0 && index < static_cast<int>(std::size(list));
}
template <class List>
bool CheckLength(const List& rows, int ix, int iy) {
    // The row is tested first, because rows[iy] may be read only if it exists. Rows may differ in
    // length, so ix is held against its own row.
    return CheckLength(rows, iy) && CheckLength(rows[iy], ix);
}

template <class List, class T>
void ArrayInit(List& list, const T& value) { // all elements, also those of lists in it
    // An element of exactly the type of value is assigned; anything else is taken for a list and
    // entered. The value must therefore have the innermost type itself: a std::int16_t, not an
    // int, for lists of std::int16_t.
    for (auto& element : list)
        if constexpr (std::is_same_v<std::remove_cvref_t<decltype(element)>, T>)
            element = value;
        else
            ArrayInit(element, value);
}
template <class T>
Array<T> ArrayExpand(const Array<T>& list, int newLength, const std::type_identity_t<T>& value = {}) {
    Array<T> longer = ArrayUtil::Expand(list, newLength);
    // Fills only the places that were added. Without the test, a newLength below the old one would
    // start the fill behind the end.
    if (newLength > list.Length()) std::fill(longer.begin() + list.Length(), longer.end(), value);
    return longer;
}

// Every element one place on; the last one falls off and value comes in front, or the other way round.
template <class T>
Array<T>& ArrayShift(Array<T>& list, bool shiftRight, const T& value) {
    // An empty list is refused here, since both directions need at least one element to overwrite.
    CheckIndex(0, list.Length());
    // With 9 as value, {1, 2, 3} becomes {9, 1, 2} to the right and {2, 3, 9} to the left. The
    // move to the right runs from the back, or it would overwrite elements before they are moved.
    if (shiftRight) {
        std::move_backward(list.begin(), list.end() - 1, list.end());
        list[0] = value;
    } else {
        std::move(list.begin() + 1, list.end(), list.begin());
        list[list.Length() - 1] = value;
    }
    return list;
}

// Counted from offset; -1: it is not among the next `length`, or all that follow.
template <class T>
int Search(const Array<T>& list, const std::type_identity_t<T>& key, int offset = 0, int length = -1) {
    // An offset outside the list is drawn to its nearer end. In {5, 7, 9, 7} a search for 7 from
    // offset 2 gives 1, so the caller adds the offset to get place 3.
    const auto begin = list.begin() + std::clamp(offset, 0, list.Length());
    // The length is compared with what is left before it is added, so the end never lies behind
    // the list.
    const auto end = length < 0 || length > list.end() - begin ? list.end() : begin + length, found = std::find(begin, end, key);
    return found == end ? -1 : static_cast<int>(found - begin);
}
inline int SearchInteger(const Array<int>& list, int key) {
    return Search(list, key);
}
template <class T>
int SearchLast(const Array<T>& list, const std::type_identity_t<T>& key) {
    for (int i = list.Length() - 1; i >= 0; --i)
        if (list[i] == key) return i;
    return -1;
}

template <class T>
T Sum(const Array<T>& list) {
    // Adds up in T itself, starting from T(): 100 and 100 as std::int8_t give -56. An empty list
    // gives T().
    return std::accumulate(list.begin(), list.end(), T());
}
inline int Avg(const Array<int>& list) {
    // Cut towards zero: {1, 2} gives 1. The test for an empty list keeps the division from a zero
    // length.
    return list.IsEmpty() ? 0 : Sum(list) / list.Length();
}

inline Array<int> IntegerVectorToIntAry(const Vector<JInteger>& ary) {
    // Made at full length first, because the copy writes into existing places and adds none.
    Array<int> numbers(ary.Size());
    std::ranges::copy(ary.List(), numbers.begin());
    return numbers;
}

// "1,2&3" is {{1, 2}, {3}}: numbers between commas, lists of them between "&", and so on with "@", "#" and "$".
template <class T>
constexpr int DEPTH = 0; // of lists in lists; each depth has its separator
template <class T>
constexpr int DEPTH<Array<T>> = 1 + DEPTH<T>;
template <class T>
T GetNumbers(std::string_view src) {
    if constexpr (std::is_integral_v<T>) {
        const int number = JInteger::ParseInt(src);
        // A number that does not fit a narrow type throws instead of being cut: "300" is refused
        // for std::int8_t.
        if (!std::in_range<T>(number)) throw FormatException("too large a number: " + std::string(src));
        return static_cast<T>(number);
    } else {
        // The depth picks the separator: 1 takes the comma, 2 takes "&". "1,2&3" for two levels is
        // thus split into "1,2" and "3", and each of them at the commas one level down. There are
        // five separators, so five levels are the most.
        const auto parts = util::StringUtil::Split(src, std::string_view(",&@#$").substr(DEPTH<T> - 1, 1));
        T list(static_cast<int>(parts.size()));
        std::ranges::transform(parts, list.begin(), GetNumbers<typename T::value_type>);
        return list;
    }
}

// Counts the levels down to 0 and wraps one Array around at each: Nested<2, int>::Type is
// Array<Array<int>>.
template <int LEVELS, class T>
struct Nested {
    using Type = Array<typename Nested<LEVELS - 1, T>::Type>;
};
template <class T>
struct Nested<0, T> {
    using Type = T;
};
inline constexpr auto& GetIntArray = GetNumbers<Nested<1, int>::Type>;
inline constexpr auto& GetInt2Array = GetNumbers<Nested<2, int>::Type>;
inline constexpr auto& GetInt3Array = GetNumbers<Nested<3, int>::Type>;
inline constexpr auto& GetInt4Array = GetNumbers<Nested<4, int>::Type>;
inline constexpr auto& GetInt5Array = GetNumbers<Nested<5, int>::Type>;
inline constexpr auto& GetShortArray = GetNumbers<Nested<1, std::int16_t>::Type>;
inline constexpr auto& GetShort2Array = GetNumbers<Nested<2, std::int16_t>::Type>;
inline constexpr auto& GetSByteArray = GetNumbers<Nested<1, std::int8_t>::Type>;
inline constexpr auto& GetByteArray = GetNumbers<Nested<1, std::uint8_t>::Type>;

// --- Arrays in streams: a mark, the count and the elements, which may be arrays with a mark of their own.

template <class T>
void WriteArray(OutputStream& stream, const std::optional<Array<T>>& list);
// Declared ahead, because StreamElement calls these two for inner arrays while they call
// StreamElement for every element.
template <class T>
std::optional<Array<T>> ReadArray(InputStream& stream);

// A masked number is written as its plain value and masked again on reading. Its width in the
// stream is that of what Get() returns, so both sides agree.
template <class T>
struct StreamElement { // numbers, masked ones too
    static void Write(OutputStream& stream, const T& value) {
        if constexpr (std::is_integral_v<T>)
            StreamUtil::WriteNumber(stream, value);
        else
            StreamUtil::WriteNumber(stream, value.Get());
    }
    static T Read(InputStream& stream) {
        if constexpr (std::is_integral_v<T>)
            return StreamUtil::ReadNumber<T>(stream);
        else
            return T(StreamUtil::ReadNumber<decltype(std::declval<T>().Get())>(stream));
    }
};
// Chosen for elements that are arrays themselves. Each has its own mark, so a single row may be
// missing while the others are there.
template <class T>
struct StreamElement<std::optional<Array<T>>> {
    static void Write(OutputStream& stream, const std::optional<Array<T>>& list) { WriteArray(stream, list); }
    static std::optional<Array<T>> Read(InputStream& stream) { return ReadArray<T>(stream); }
};

template <class T>
void WriteArray(OutputStream& stream, const std::optional<Array<T>>& list) {
    // {5, 6} is written as the mark 0, the count 2, then 5 and 6. An empty array still has its
    // count of 0, which tells it from a missing one, where the mark 1 stands alone.
    StreamUtil::WriteBoolean(stream, !list);
    if (!list) return;
    StreamUtil::WriteInt(stream, list->Length());
    for (const T& element : *list) StreamElement<T>::Write(stream, element);
}
template <class T>
std::optional<Array<T>> ReadArray(InputStream& stream) {
    if (StreamUtil::ReadBoolean(stream)) return std::nullopt;
    const int count = StreamUtil::ReadInt(stream);
    // The count comes from the stream, so it is checked before an array is made that large.
    StreamUtil::CheckCount(stream, count, 1);
    Array<T> list(count);
    for (T& element : list) element = StreamElement<T>::Read(stream);
    return list;
}
inline constexpr auto& WriteIntArray = WriteArray<std::int32_t>;
inline constexpr auto& ReadIntArray = ReadArray<std::int32_t>;
inline void WriteIntList(OutputStream& stream, const std::optional<std::vector<std::int32_t>>& list) {
    // Goes through an Array, so the bytes are those of WriteIntArray and either reader can take
    // them. None stays none.
    WriteIntArray(stream, list ? std::optional(Array<std::int32_t>(*list)) : std::nullopt);
}
inline std::optional<std::vector<std::int32_t>> ReadIntList(InputStream& stream) {
    const auto list = ReadIntArray(stream);
    return list ? std::optional(std::vector(list->begin(), list->end())) : std::nullopt;
}
inline constexpr auto& WriteIntDoubleArray = WriteArray<std::optional<Array<std::int32_t>>>;
inline constexpr auto& ReadIntDoubleArray = ReadArray<std::optional<Array<std::int32_t>>>;
inline constexpr auto& WriteExIntArray = WriteArray<SecureInt>;
inline constexpr auto& ReadExIntArray = ReadArray<SecureInt>;
inline constexpr auto& WriteLongArray = WriteArray<std::int64_t>;
inline constexpr auto& ReadLongArray = ReadArray<std::int64_t>;
inline constexpr auto& WriteLongDoubleArray = WriteArray<std::optional<Array<std::int64_t>>>;
inline constexpr auto& ReadLongDoubleArray = ReadArray<std::optional<Array<std::int64_t>>>;
inline constexpr auto& WriteExLongArray = WriteArray<SecureLong>;
inline constexpr auto& ReadExLongArray = ReadArray<SecureLong>;
inline constexpr auto& WriteShortArray = WriteArray<std::int16_t>;
inline constexpr auto& ReadShortArray = ReadArray<std::int16_t>;
inline constexpr auto& WriteByteArray = WriteArray<std::int8_t>;
inline constexpr auto& ReadByteArray = ReadArray<std::int8_t>;
inline constexpr auto& WriteByteDoubleArray = WriteArray<std::optional<Array<std::int8_t>>>;
inline constexpr auto& ReadByteDoubleArray = ReadArray<std::optional<Array<std::int8_t>>>;

// As long as `def`, whose last elements complete a shorter one. A longer one is read to its end.
inline constexpr auto& WriteIntArrayLength = WriteIntArray;
inline std::optional<Array<std::int32_t>> ReadIntArrayLength(InputStream& stream, Array<std::int32_t> def) {
    const std::optional<Array<std::int32_t>> stored = ReadIntArray(stream);
    if (!stored) return std::nullopt;
    // With {0, 0, 9} as def, a stored {4, 5} gives {4, 5, 9}, and a stored {1, 2, 3, 4} gives {1,
    // 2, 3}. A missing array gives none, not def.
    std::copy_n(stored->begin(), std::min(stored->Length(), def.Length()), def.begin());
    return def;
}

// --- Blocks of a count and as many elements: a byte for each truth, four for each number.

template <class T>
Bytes ToByteArray(const Array<T>& list) {
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, list.Length());
    for (const T element : list) StreamUtil::WriteNumber(stream, element);
    return stream.ToByteArray();
}
template <class T>
Array<T> FromByteArray(const Bytes& src, int size = -1) { // filled up with zeros, or cut, to this size
    ByteArrayInputStream stream(src);
    const int count = StreamUtil::ReadInt(stream);
    StreamUtil::CheckCount(stream, count, 1);
    // The stored {1, 2, 3} gives {1, 2, 3, 0, 0} for size 5 and {1, 2} for size 2; -1 takes the
    // stored count. The loop ends at the shorter of both lengths, so it neither reads past the
    // stored elements nor writes past the list.
    Array<T> list(size == -1 ? count : size);
    for (int i = 0; i < std::min(count, list.Length()); ++i)
        if constexpr (std::is_same_v<T, bool>)
            list[i] = StreamUtil::ReadBoolean(stream);
        else
            list[i] = StreamUtil::ReadNumber<T>(stream);
    return list;
}

inline constexpr auto& BooleanToByteArray = ToByteArray<bool>;
inline constexpr auto& IntToByteArray = ToByteArray<int>;
// A reference to a function does not carry its default arguments: through these two names the size
// must be given, with -1 for the stored count.
inline constexpr auto& SbyteArrayToBoolean = FromByteArray<bool>;
inline constexpr auto& SbyteArrayToInt = FromByteArray<int>;

} // namespace lumistra::Lib
