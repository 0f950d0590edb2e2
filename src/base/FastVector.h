#pragma once
// The growable list of the frame's hot paths: persons, map objects, draw lists, touches. An index is checked against the
// buffer only, so plain numbers stay readable behind the end after their removal; everything else is emptied there, so that
// no removed object is kept.

#include "base/IsEqual.h"
#include "core/Array.h"

#include <algorithm>
#include <span>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

namespace lumistra {

template <class T>
class FastVector {
public:
    FastVector() = default;
    explicit FastVector(int initialCapacity, int capacityIncrement = 2) : capacityIncrement_(capacityIncrement) {
        if (initialCapacity > 0) SetCapacity(initialCapacity);
    }
    FastVector(FastVector&& other) noexcept { *this = std::move(other); }
    FastVector& operator=(FastVector&& other) noexcept {
        elementCount = std::exchange(other.elementCount, 0);
        bufSize_ = std::exchange(other.bufSize_, 0);
        capacityIncrement_ = other.capacityIncrement_;
        buffer_ = std::exchange(other.buffer_, {});
        return *this;
    }

    int elementCount = 0;

    int Size() const { return elementCount; }
    bool IsEmpty() const { return elementCount == 0; }
    int Capacity() const { return bufSize_; }
    void EnsureCapacity(int) {} // it grows by itself

    T& ElementAt(int index) {
        CheckIndex(index, bufSize_);
        return buffer_[index];
    }
    const T& ElementAt(int index) const { return const_cast<FastVector*>(this)->ElementAt(index); }
    T& FirstElement() { return ElementAt(0); }
    const T& FirstElement() const { return ElementAt(0); }
    T& LastElement() { return ElementAt(elementCount - 1); }
    const T& LastElement() const { return ElementAt(elementCount - 1); }
    void SetElementAt(T element, int index) { ElementAt(index) = std::move(element); }

    void AddElement(T element) {
        if (elementCount == bufSize_) Grow();
        buffer_[elementCount++] = std::move(element);
    }
    void Add(T element) { AddElement(std::move(element)); }
    void InsertElementAt(T element, int index) {
        CheckIndex(index, elementCount + 1);
        if (elementCount == bufSize_) Grow();
        const auto first = buffer_.begin();
        std::move_backward(first + index, first + elementCount, first + elementCount + 1);
        buffer_[index] = std::move(element);
        ++elementCount;
    }

    bool RemoveElement(const T& element) { return RemoveFound(IndexOf(element)); }
    bool RemoveElementFast(const T& element) { return RemoveFound(IndexOfFast(element)); }
    void RemoveElementAt(int index) {
        CheckIndex(index, elementCount);
        const auto first = buffer_.begin();
        std::move(first + index + 1, first + elementCount, first + index);
        --elementCount;
        EmptySlots(elementCount, elementCount + 1);
    }
    void RemoveAllElements() {
        buffer_.clear();
        elementCount = bufSize_ = 0;
    }
    void RemoveAllElementsKeep() { EmptySlots(0, std::exchange(elementCount, 0)); }

    bool Remove(const T& element) { return RemoveElement(element); }
    void Remove(int index) requires(!std::is_same_v<T, int>) { RemoveElementAt(index); }
    void RemoveAll() { RemoveAllElements(); }
    void Clear() { RemoveAllElements(); }

    // Elements that are references: the first group also finds another object that is equal, the Fast ones only the same object.
    bool Contains(const T& element) const { return IndexOf(element) >= 0; }
    int IndexOf(const T& element, int index = 0) const { return Next(index, EqualTo(element)); }
    int LastIndexOf(const T& element) const { return LastIndexOf(element, elementCount - 1); }
    int LastIndexOf(const T& element, int index) const { return Previous(index, EqualTo(element)); }

    bool ContainsFast(const T& element) const { return IndexOfFast(element) >= 0; }
    int IndexOfFast(const T& element, int index = 0) const { return Next(index, SameAs(element)); }
    int LastIndexOfFast(const T& element) const { return LastIndexOfFast(element, elementCount - 1); }
    int LastIndexOfFast(const T& element, int index) const { return Previous(index, SameAs(element)); }

    // Up to Capacity() the old numbers behind the end come back; beyond it all new elements are empty.
    void SetSize(int newSize) {
        if (newSize > bufSize_ || newSize < elementCount) {
            SetCapacity(std::min(elementCount, newSize)); // drops what stood behind the elements
            SetCapacity(newSize);
        }
        elementCount = newSize;
    }
    void TrimToSize() { SetCapacity(elementCount); }

    void CopyInto(Array<T>& target) const {
        for (int i = 0; i < elementCount; ++i) target[i] = buffer_[i];
    }
    // For algorithms; until the list next changes.
    std::span<T> Elements() { return {buffer_.data(), static_cast<std::size_t>(elementCount)}; }
    std::span<const T> Elements() const { return {buffer_.data(), static_cast<std::size_t>(elementCount)}; }

    std::string ToString() const { // the size of the buffer, not the number of elements
        return "FastVector:size=" + std::to_string(bufSize_);
    }

    // The list may change during a walk, which makes no more steps than there were elements at its start.
    auto begin() { return Walk<FastVector, T>{this, 0, elementCount}; }
    auto begin() const { return Walk<const FastVector, const T>{this, 0, elementCount}; }
    auto end() const { return WalkEnd{}; }

private:
    struct WalkEnd {};
    template <class List, class Element>
    struct Walk {
        List* list;
        int index, count;

        Element& operator*() const { return list->buffer_[index]; }
        void operator++() { ++index; }
        friend bool operator==(const Walk& walk, WalkEnd) { return walk.index >= std::min(walk.count, walk.list->elementCount); }
    };

    // The memory behind the buffer grows by doubling; what lies past its length is empty.
    void SetCapacity(int capacity) {
        const auto size = static_cast<std::size_t>(capacity);
        if (capacity < bufSize_)
            buffer_.resize(size);
        else if (size > buffer_.size())
            buffer_.resize(std::max(size, 2 * buffer_.size()));
        bufSize_ = capacity;
    }
    void Grow() {
        if (capacityIncrement_ <= 0) ThrowOutOfRange(elementCount, bufSize_);
        SetCapacity(bufSize_ + capacityIncrement_);
    }
    void EmptySlots(int first, int last) {
        if constexpr (!std::is_arithmetic_v<T> && !std::is_enum_v<T>)
            for (int i = first; i < last; ++i) buffer_[i] = T();
    }
    bool RemoveFound(int index) {
        if (index >= 0) RemoveElementAt(index);
        return index >= 0;
    }

    static auto EqualTo(const T& element) {
        return [&element](const T& other) { return IsEqual(other, element); };
    }
    static auto SameAs(const T& element) {
        return [&element](const T& other) { return other == element; };
    }
    int Next(int index, auto test) const {
        for (; index < elementCount; ++index)
            if (test(ElementAt(index))) return index;
        return -1;
    }
    int Previous(int index, auto test) const {
        for (; index >= 0; --index)
            if (test(ElementAt(index))) return index;
        return -1;
    }

    std::vector<T> buffer_;
    int bufSize_ = 0;           // indices are valid up to here; the memory behind it may be larger
    int capacityIncrement_ = 2; // how much a full one grows; 0 or less: it fails instead
};

} // namespace lumistra
