#pragma once
// Opens an outside chat and ranking service, and hands it the game's scores. The game says which, and where it is offered.

#include "core/Array.h"
#include "core/Ref.h"
#include "services/SecureString.h"

#include <cstdint>
#include <vector>

namespace lumistra {

class LobiManager {
public:
    static constexpr int TYPE_CHAT = 0, TYPE_RANKING = 1;

    LobiManager();
    virtual ~LobiManager() = default;
    static Ptr<LobiManager> GetInstance() { return instance_; }

    bool IsEnabled() const { return IsGlobal() || country_.Equals("JP"); }
    Bytes WriteSendData(int type, int number) const;
    void Open(int type, int number);

protected:
    virtual std::vector<std::vector<std::int64_t>> GetScoreList() const = 0;
    virtual bool IsGlobal() const = 0; // also outside Japan

    inline static Ptr<LobiManager> instance_; // set by the game's own

private:
    SecureString country_;
};

} // namespace lumistra
