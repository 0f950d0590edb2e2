#pragma once
// A list whose places are used again: what is removed leaves an empty one behind the others.

#include "core/Errors.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace lumistra {

template <class T> // empty where it equals T()
class CacheArray {
public:
    int Size() const { return count_; }
    const T& ElementAt(int index) const { return array_[Checked(index)]; }
    T& ElementAt(int index) { return array_[Checked(index)]; }
    T& operator[](int index) { return ElementAt(index); }
    T& FirstElement() { return ElementAt(0); }
    void SetElementAt(T obj, int index) { array_.at(index) = std::move(obj); } // also in an empty place, which stays uncounted

    void Add(T obj) {
        if (static_cast<std::size_t>(count_) == array_.size()) array_.emplace_back();
        array_[count_++] = std::move(obj);
    }
    void AddElement(T obj) { Add(std::move(obj)); }
    void InsertElementAt(T obj, int index) {
        CheckIndex(index, count_ + 1);
        array_.insert(array_.begin() + index, std::move(obj));
        ++count_;
    }
    void RemoveElementAt(int index) {
        if (index < 0 || index >= count_) return;
        const auto place = array_.begin() + index;
        *place = T();
        std::rotate(place, place + 1, array_.begin() + count_--);
    }
    void RemoveElement(const T& obj) {
        RemoveElementAt(static_cast<int>(std::find(array_.begin(), array_.begin() + count_, obj) - array_.begin()));
    }
    void Reset() {
        std::fill(array_.begin(), array_.end(), T());
        count_ = 0;
    }
    void RemoveAllElements() { Reset(); }
    const std::vector<T>& ToVector() const { return array_; } // with the empty places

private:
    std::size_t Checked(int index) const {
        CheckIndex(index, count_);
        return static_cast<std::size_t>(index);
    }

    std::vector<T> array_;
    int count_ = 0;
};

} // namespace lumistra
