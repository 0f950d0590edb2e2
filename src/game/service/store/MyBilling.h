#pragma once
// The store of this game: it sells coins, and gives what has arrived only while the player is in a game.

#include "core/Ref.h"
#include "game/service/store/BillingManager.h"

namespace lumistra {

class MyBilling : public BillingManager {
public:
    static constexpr const char* TICKET_PRODUCT = "coin";

    void Init();               // fails for a product that nobody could receive
    void Cancel_billingItem(); // takes back what belongs to the present game

    bool IsDue() override;
    bool ExecuteApplyTask(const Ref<ApplyTask>& task) override;
    void Provisioning(const Ref<ApplyTask>& task) override;
    bool CheckPlayingGame() const override;

protected:
    void SaveReceipts() override;
    void SaveTogether() override;

private:
    int roomWanted_ = 0; // for coins that were bought and do not fit
};

} // namespace lumistra
