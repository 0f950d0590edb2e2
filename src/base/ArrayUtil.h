#pragma once
// Sorting, searching and rebuilding of lists and arrays of every kind: Array, Vector, FastVector, std::vector, std::span.

#include "base/IsEqual.h"
#include "base/JTool.h"
#include "base/Rect.h"
#include "core/Array.h"
#include "core/Utf8.h"

#include <algorithm>
#include <concepts>
#include <span>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

namespace lumistra {

class ArrayUtil {
public:
    // --- Sorting. compare(a, b) is negative, 0 or positive; none is the elements' natural order. change(i, j) exchanges two
    // positions in place of the sort, so that other lists can follow. A length of -1 reaches to the end. The requires clauses
    // keep Sort(list, 2, 5), which sorts a range, from taking its numbers for compare and change.

    // For short lists: equal elements keep their order.
    template <class List, class Compare = std::nullptr_t, class Change = std::nullptr_t>
    requires(!std::integral<Compare>) static void Sort(List&& list, Compare compare = nullptr, Change change = nullptr) {
        Sort(list, 0, -1, compare, change);
    }
    template <class List, class Compare = std::nullptr_t, class Change = std::nullptr_t>
    static void Sort(List&& list, int index, int length, Compare compare = nullptr, Change change = nullptr) {
        const auto elements = Elements(list);
        const int last = LastOfRange(elements, index, length);
        if (last < index) return;
        const auto order = OrderOf(list, compare);
        for (int i = index; i < last; ++i)
            for (int b = last; b > i; --b)
                if (order(elements[b - 1], elements[b]) > 0) Exchange(elements, b - 1, b, change);
    }

    // For long lists. A range is parted into smaller and not smaller elements, and both parts again, until all in a part are
    // equal.
    template <class List, class Compare = std::nullptr_t, class Change = std::nullptr_t>
    requires(!std::integral<Compare>) static void QuickSort(List&& list, Compare compare = nullptr, Change change = nullptr) {
        QuickSort(list, 0, -1, compare, change);
    }
    template <class List, class Compare = std::nullptr_t, class Change = std::nullptr_t>
    static void QuickSort(List&& list, int index, int length, Compare compare = nullptr, Change change = nullptr) {
        const auto elements = Elements(list);
        const int last = LastOfRange(elements, index, length);
        if (last < index) return;
        const auto order = OrderOf(list, compare);
        PendingRanges pending;
        pending.Push(index, last);
        while (!pending.IsEmpty()) {
            const auto [left, right] = pending.Pop();
            const int pivot = FindPivot(elements, left, right, order);
            if (pivot < 0) continue; // all are equal
            const int middle = Partition(elements, left, right, elements[pivot], order, change);
            pending.Push(middle, right);
            pending.Push(left, middle - 1);
        }
    }

    // The natural order of the elements; text without a value comes first. Fails for elements without an order, and for an empty
    // list of anything but texts.
    template <class List>
    static auto GetCompareMethod(const List& list) {
        using T = ElementOf<const List>;
        constexpr bool IS_TEXT = std::same_as<T, std::string> || std::same_as<T, OptText>;
        constexpr bool HAS_ORDER = requires(const T& a) {
            a < a;
        };
        const bool isRefused = !IS_TEXT && Elements(list).empty();
        if (!HAS_ORDER || isRefused) ThrowNoOrder();
        return [](const T& a, const T& b) -> int {
            if constexpr (HAS_ORDER)
                return (b < a) - (a < b);
            else
                ThrowNoOrder(); // never called, but it has to compile
        };
    }

    // --- Searching: the first position that matches, or -1. match(element, key) is a comparison as for sorting, which gives 0
    // for a match, or a test that gives true.

    template <class List, class Key, class Match = std::nullptr_t>
    static int Search(const List& list, const Key& key, Match match = nullptr) {
        return Search(list, key, 0, -1, match);
    }
    template <class List, class Key, class Match = std::nullptr_t>
    static int Search(const List& list, const Key& key, int index, int length, Match match = nullptr) {
        const auto elements = Elements(list);
        const int last = LastOfRange(elements, index, length);
        if (last < index) return -1;
        const auto compare = OrderOf(list, match);
        constexpr bool IS_TEST = std::same_as<decltype(compare(elements[index], key)), bool>;
        for (int i = index; i <= last; ++i) {
            const auto answer = compare(elements[i], key);
            if (IS_TEST ? answer != 0 : answer == 0) return i;
        }
        return -1;
    }

    // --- Elements in their places

    static void Change(auto&& list, int index1, int index2) {
        const auto elements = Elements(list);
        for (const int index : {index1, index2}) CheckIndex(index, elements.size());
        std::swap(elements[index1], elements[index2]);
    }
    static void Init(auto&& list, const auto& value) { std::ranges::fill(Elements(list), value); }
    // Every position changes places with one drawn from the whole list.
    static void Shuffle(auto&& list) {
        const auto elements = Elements(list);
        for (auto& element : elements) std::swap(element, elements[RandomBelow(elements.size())]);
    }
    template <class T>
    static bool Equals(const Array<T>& a, const Array<T>& b) {
        return std::ranges::equal(a, b, IsEqual<T>);
    }

    // --- New arrays from old ones

    template <class T>
    static Array<T> Copy(const Array<T>& array) {
        return array;
    }
    template <class T>
    static Array<T> Expand(const Array<T>& array, int newLength) {
        if (newLength < 0) ThrowOutOfRange(newLength, array.Length());
        Array<T> result(newLength);
        std::copy_n(array.begin(), std::min(array.Length(), newLength), result.begin());
        return result;
    }
    template <class T>
    static Array<T> Insert(const Array<T>& array, int index, T item) {
        CheckIndex(index, array.size() + 1);
        Array<T> result(array.Length() + 1);
        const auto place = std::copy_n(array.begin(), index, result.begin());
        std::copy(array.begin() + index, array.end(), place + 1);
        *place = std::move(item);
        return result;
    }
    template <class T>
    static Array<T> Add(const Array<T>& array, T item) {
        return Insert(array, array.Length(), std::move(item));
    }
    template <class T>
    static Array<T> Remove(const Array<T>& array, int index) {
        CheckIndex(index, array.size());
        Array<T> result(array.Length() - 1);
        std::copy(array.begin() + index + 1, array.end(), std::copy_n(array.begin(), index, result.begin()));
        return result;
    }
    template <class T>
    static T MakeArray(std::span<const int> counts) {
        return JTool::MakeArray<T>(counts);
    }

    // --- Extremes. Without numbers, the highest is the least int, the lowest the greatest, and their index -1.

    static int GetHigh(std::span<const int> numbers);
    static int GetLow(std::span<const int> numbers);
    static int GetHighIndex(std::span<const int> numbers) { return Search(numbers, GetHigh(numbers)); }
    static int GetLowIndex(std::span<const int> numbers) { return Search(numbers, GetLow(numbers)); }
    static Array<int> GetHighIndices(std::span<const int> numbers);
    static Array<int> GetLowIndices(std::span<const int> numbers);

    // The smallest rectangle with all cells that isEmpty(x, y) denies; (-1, -1, 1, 1) when there are none.
    static Rect GetTrimArea(int width, int height, auto isEmpty) {
        const auto isColumnUsed = [&](int x) { return FirstIndex(height, [&](int y) { return !isEmpty(x, y); }) >= 0; };
        const auto isRowUsed = [&](int y) { return FirstIndex(width, [&](int x) { return !isEmpty(x, y); }) >= 0; };
        const int left = FirstIndex(width, isColumnUsed);
        const int right = LastIndex(width, isColumnUsed);
        const int top = FirstIndex(height, isRowUsed);
        const int bottom = LastIndex(height, isRowUsed);
        return Rect(left, top, right - left + 1, bottom - top + 1);
    }

private:
    // The ranges that a quick sort still has to look at. Their memory serves the next sort on the same thread.
    class PendingRanges {
    public:
        PendingRanges() : ranges_(std::exchange(spare_, {})) { ranges_.clear(); }
        ~PendingRanges() { spare_ = std::move(ranges_); }
        PendingRanges(const PendingRanges&) = delete;
        PendingRanges& operator=(const PendingRanges&) = delete;

        bool IsEmpty() const { return ranges_.empty(); }
        void Push(int first, int last) { ranges_.emplace_back(first, last); }
        std::pair<int, int> Pop() {
            const std::pair<int, int> range = ranges_.back();
            ranges_.pop_back();
            return range;
        }

    private:
        static thread_local std::vector<std::pair<int, int>> spare_;
        std::vector<std::pair<int, int>> ranges_;
    };

    template <class List>
    static auto Elements(List& list) {
        if constexpr (requires { list.Elements(); })
            return list.Elements();
        else if constexpr (requires { list.List(); })
            return std::span(list.List());
        else
            return std::span(list);
    }
    template <class List>
    using ElementOf = typename decltype(Elements(std::declval<List&>()))::value_type;

    // The last position of the range; below index when it is empty. A length of -1 reaches to the end.
    template <class T>
    static int LastOfRange(std::span<T> elements, int index, int length) {
        const int count = static_cast<int>(elements.size());
        if (length == -1) length = count - index;
        if (length > 0) CheckRange(index, length, count);
        return index + std::max(length, 0) - 1;
    }

    template <class List, class Compare>
    static auto OrderOf(const List& list, Compare compare) {
        if constexpr (std::is_null_pointer_v<Compare>)
            return GetCompareMethod(list);
        else
            return compare;
    }
    template <class T, class Change>
    static void Exchange(std::span<T> elements, int a, int b, Change& change) {
        if constexpr (std::is_null_pointer_v<Change>)
            std::swap(elements[a], elements[b]);
        else
            change(a, b);
    }

    // The greater of the first two elements that differ, or -1 when all are equal.
    template <class T, class Order>
    static int FindPivot(std::span<T> elements, int left, int right, Order& order) {
        for (int i = left + 1; i <= right; ++i) {
            const auto difference = order(elements[left], elements[i]);
            if (difference != 0) return difference < 0 ? i : left;
        }
        return -1;
    }
    // Brings the elements below the pivot to the front and returns the first position behind them.
    template <class T, class Order, class Change>
    static int Partition(std::span<T> elements, int left, int right, const T pivot, Order& order, Change& change) {
        int l = left, r = right;
        while (true) {
            while (l <= right && order(elements[l], pivot) < 0) ++l;
            while (r >= left && order(elements[r], pivot) >= 0) --r;
            if (r < l) return l;
            Exchange(elements, l++, r--, change);
        }
    }

    static int FirstIndex(int count, auto test) {
        for (int i = 0; i < count; ++i)
            if (test(i)) return i;
        return -1;
    }
    static int LastIndex(int count, auto test) {
        int i = count - 1;
        while (i >= 0 && !test(i)) --i;
        return i;
    }

    [[noreturn]] static void ThrowNoOrder() { throw ArgumentException("比較メソッドを指定してください。"); }
    static std::size_t RandomBelow(std::size_t count);
};

class EnumArray {
public:
    // The length of an array that is indexed by these values of an enumeration.
    template <class Enum>
    static constexpr int GetLength(std::initializer_list<Enum> values) {
        int length = 0;
        for (const Enum value : values) length = std::max(length, static_cast<int>(value) + 1);
        return length;
    }
};

} // namespace lumistra
