#pragma once
// A growable list that checks every index. A walk through it fails when the list was changed meanwhile.

#include "base/IsEqual.h"
#include "core/Array.h"

#include <algorithm>
#include <span>
#include <string>
#include <utility>
#include <vector>

namespace lumistra {

template <class T>
class Vector {
public:
    Vector() = default;
    explicit Vector(int initialCapacity, int /*capacityIncrement*/ = 0) { EnsureCapacity(initialCapacity); }
    Vector(Vector&&) noexcept = default; // and no copies: places that share a list have a Ref to it
    Vector& operator=(Vector&&) noexcept = default;

    int Size() const { return static_cast<int>(list_.size()); }
    bool IsEmpty() const { return list_.empty(); }

    T& ElementAt(int index) {
        CheckIndex(index, Size());
        return list_[index];
    }
    const T& ElementAt(int index) const { return const_cast<Vector*>(this)->ElementAt(index); }
    // The default value when the list is empty.
    const T& FirstElement() const { return IsEmpty() ? None() : list_.front(); }
    const T& LastElement() const { return IsEmpty() ? None() : list_.back(); }
    void SetElementAt(T element, int index) {
        ElementAt(index) = std::move(element);
        ++changes_;
    }

    void AddElement(T element) {
        list_.push_back(std::move(element));
        ++changes_;
    }
    void Add(T element) { AddElement(std::move(element)); }
    void InsertElementAt(T element, int index) {
        CheckIndex(index, Size() + 1);
        list_.insert(list_.begin() + index, std::move(element));
        ++changes_;
    }

    bool RemoveElement(const T& element) {
        const int index = IndexOf(element);
        if (index >= 0) RemoveElementAt(index);
        return index >= 0;
    }
    void RemoveElementAt(int index) {
        CheckIndex(index, Size());
        list_.erase(list_.begin() + index);
        ++changes_;
    }
    void RemoveAllElements() {
        list_.clear();
        ++changes_;
    }

    // Mind the order: Set takes the index last, Add takes it first.
    T& Get(int index) { return ElementAt(index); }
    const T& Get(int index) const { return ElementAt(index); }
    void Set(T element, int index) { SetElementAt(std::move(element), index); }
    void Add(int index, T element) { InsertElementAt(std::move(element), index); }
    bool Remove(const T& element) { return RemoveElement(element); }
    void Remove(int index) requires(!std::is_same_v<T, int>) { RemoveElementAt(index); }
    void Clear() { RemoveAllElements(); }

    bool Contains(const T& element) const { return IndexOf(element) >= 0; }
    int IndexOf(const T& element, int index = 0) const {
        if (index != Size()) CheckIndex(index, Size());
        for (; index < Size(); ++index)
            if (IsEqual(list_[index], element)) return index;
        return -1;
    }
    int LastIndexOf(const T& element) const { return IsEmpty() ? -1 : LastIndexOf(element, Size() - 1); }
    int LastIndexOf(const T& element, int index) const {
        CheckIndex(index, Size());
        for (; index >= 0; --index)
            if (IsEqual(list_[index], element)) return index;
        return -1;
    }

    int Capacity() const { return static_cast<int>(list_.capacity()); }
    void EnsureCapacity(int minCapacity) {
        if (minCapacity > Capacity()) list_.reserve(minCapacity);
    }
    void TrimToSize() { list_.shrink_to_fit(); }
    void SetSize(int newSize) {
        list_.resize(newSize);
        ++changes_;
    }

    // As many elements as the array takes.
    void CopyInto(Array<T>& target) const { std::copy_n(list_.begin(), std::min(Size(), target.Length()), target.begin()); }
    Array<T> ToArray() const { return Array<T>(std::span<const T>(list_)); }
    std::string ToString() const { return "Vector"; }
    // For algorithms.
    std::vector<T>& List() { return list_; }
    const std::vector<T>& List() const { return list_; }

    auto begin() { return Walk<Vector, T>{this, 0, changes_}; }
    auto begin() const { return Walk<const Vector, const T>{this, 0, changes_}; }
    auto end() const { return WalkEnd{}; }

private:
    struct WalkEnd {};
    template <class Owner, class Element>
    struct Walk {
        Owner* vector;
        int index;
        unsigned changes;

        Element& operator*() const { return vector->list_[index]; }
        void operator++() {
            if (changes != vector->changes_) throw InvalidOperationException("the list was changed during a walk through it");
            ++index;
        }
        friend bool operator==(const Walk& walk, WalkEnd) { return walk.index >= walk.vector->Size(); }
    };

    static const T& None() {
        static const T none{};
        return none;
    }

    std::vector<T> list_;
    unsigned changes_ = 0;
};

// Its ends fail when it is empty, but not where it is taken for a Vector.
template <class T>
class VList : public Vector<T> {
public:
    using Vector<T>::Vector;
    explicit VList(std::span<const T> list) {
        for (const T& element : list) this->AddElement(element);
    }

    const T& FirstElement() const { return this->ElementAt(0); }
    const T& LastElement() const { return this->ElementAt(this->Size() - 1); }
};

} // namespace lumistra
