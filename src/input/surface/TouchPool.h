#pragma once
// Records of touch areas. They are handed out anew at every repaint, and their addresses stay.

#include <cstddef>
#include <deque>

namespace lumistra {

template <class T>
class TouchPool {
public:
    T& Take() {
        while (next_ < records_.size() && records_[next_].isLock) ++next_;
        if (next_ == records_.size()) records_.emplace_back();
        T& record = records_[next_++];
        record = T();
        record.isLock = true;
        return record;
    }
    // Before a repaint. Whoever still needs a record locks it again.
    void Release() {
        next_ = 0;
        for (T& record : records_) record.isLock = record.hasCount > 0;
    }
    // After a repaint: what was not taken keeps nothing alive.
    void Clean() {
        for (std::size_t i = next_; i < records_.size(); ++i) {
            if (!records_[i].isLock) records_[i] = T();
        }
    }

private:
    std::deque<T> records_;
    std::size_t next_ = 0; // all before it are in use
};

} // namespace lumistra
