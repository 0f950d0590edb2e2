#pragma once
// This game's part of the outside ranking service: one list with the high score.

#include "online/spare/LobiManager.h"
#include "world/AppData.h"

#include <cstdint>
#include <vector>

namespace lumistra {

class MyLobi : public LobiManager {
public:
    static constexpr int CHAT_NUMBER_GENERAL = 0, RANKING_NUMBER_PLAY_POINT = 0;

protected:
    std::vector<std::vector<std::int64_t>> GetScoreList() const override {
        return {{RANKING_NUMBER_PLAY_POINT, AppData::GetInstance().system.GetHighScore()}};
    }
    bool IsGlobal() const override { return false; }
};

} // namespace lumistra
