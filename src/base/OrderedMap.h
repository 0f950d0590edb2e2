#pragma once
// A map with text keys that is walked in the order in which the keys came. A replaced value keeps its place.

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace lumistra {

template <class V>
class OrderedMap {
public:
    struct Entry {
        std::string key;
        V value;
    };

    V* Find(std::string_view key) {
        const auto found = places_.find(key);
        return found == places_.end() ? nullptr : &entries_[found->second].value;
    }
    const V* Find(std::string_view key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    bool Contains(std::string_view key) const { return Find(key) != nullptr; }

    // The value of the key, which is added with a default value where it is missing.
    V& operator[](std::string_view key) {
        if (V* value = Find(key)) return *value;
        places_.emplace(key, entries_.size());
        return entries_.emplace_back(std::string(key), V()).value;
    }

    bool Remove(std::string_view key) {
        const auto found = places_.find(key);
        if (found == places_.end()) return false;
        const std::size_t place = found->second;
        places_.erase(found);
        entries_.erase(entries_.begin() + static_cast<std::ptrdiff_t>(place));
        for (auto& [other, position] : places_) position -= position > place;
        return true;
    }
    void Clear() {
        entries_.clear();
        places_.clear();
    }

    int Size() const { return static_cast<int>(entries_.size()); }
    bool IsEmpty() const { return entries_.empty(); }
    auto begin() { return entries_.begin(); }
    auto end() { return entries_.end(); }
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }

private:
    struct Hash {
        using is_transparent = void;
        std::size_t operator()(std::string_view key) const { return std::hash<std::string_view>()(key); }
    };

    std::vector<Entry> entries_;
    std::unordered_map<std::string, std::size_t, Hash, std::equal_to<>> places_;
};

} // namespace lumistra
