#pragma once
// A level that rises with experience. The functions say how high it goes and how much experience completes a level.

#include "services/StreamUtil.h"

#include <algorithm>
#include <cstdint>
#include <functional>
#include <utility>

namespace lumistra {

class LvupObject {
public:
    using LvMax = std::function<int()>;
    using LvExp = std::function<std::int64_t(int lv)>; // completes it, counted from the first one on; 0 for level 0

    void SetLvMax(LvMax lvMax) { lvMax_ = std::move(lvMax); }
    void SetLvExp(LvExp lvExp) { lvExp_ = std::move(lvExp); }

    int lv_ = 1;
    std::int64_t exp_ = 0;

    bool IsLvMax() const { return lv_ >= lvMax_(); }
    int GetExpLv() const { // the level that the experience is worth, never above the highest
        int lv = 1;
        while (lv < lvMax_() && exp_ >= lvExp_(lv)) ++lv;
        return lv;
    }
    int AddExp(int exp) { // answers how many levels were gained
        if (IsLvMax()) {
            lv_ = lvMax_();
            exp_ = lvExp_(lv_);
            return 0;
        }
        exp_ += exp; // what lies above the highest level goes with the next call
        const int before = lv_;
        lv_ = std::max(lv_, GetExpLv());
        return lv_ - before;
    }
    int GetNextExpRatio() const { // percent of the way to the next level
        if (IsLvMax()) return 100;
        const std::int64_t begin = lvExp_(lv_ - 1), whole = lvExp_(lv_) - begin, gained = exp_ - begin;
        return whole < 1 || gained < 1 ? 0 : static_cast<int>(std::min<std::int64_t>(gained * 100 / whole, 100));
    }
    std::int64_t GetNextExp() const { return IsLvMax() ? 0 : lvExp_(lv_) - exp_; }

    void Save(OutputStream& stream) const {
        StreamUtil::WriteInt(stream, lv_);
        StreamUtil::WriteLong(stream, exp_);
    }
    void Load(InputStream& stream) {
        lv_ = StreamUtil::ReadInt(stream);
        exp_ = StreamUtil::ReadLong(stream);
    }

private:
    LvMax lvMax_;
    LvExp lvExp_;
};

} // namespace lumistra
