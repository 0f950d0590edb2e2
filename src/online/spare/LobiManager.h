#pragma once
// Opens an outside chat and ranking service, and hands it the game's scores. The game says which, and where it is offered.

#include "base/Single.h"
#include "core/Array.h"
#include "services/SecureString.h"

#include <cstdint>
#include <vector>

namespace lumistra {

class LobiManager : public Single<LobiManager> {
public:
    static constexpr int TYPE_CHAT = 0, TYPE_RANKING = 1;

    LobiManager();
    virtual ~LobiManager() = default;

    bool IsEnabled() const { return IsGlobal() || country_.Equals("JP"); }
    // A type from above, and the number of that chat room or ranking.
    Bytes WriteSendData(int type, int number) const;
    void Open(int type, int number);

protected:
    virtual std::vector<std::vector<std::int64_t>> GetScoreList() const = 0; // for each ranking its number and the score
    virtual bool IsGlobal() const = 0;                                       // also outside Japan

private:
    SecureString country_;
};

} // namespace lumistra
