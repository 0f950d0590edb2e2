#pragma once
// Waits while the player looks at the offer wall. What they earn there arrives later, on the shop floor or in the town.

#include "game/service/ServiceForm.h"

namespace lumistra {

class TapjoyForm : public ServiceForm {
public:
    static constexpr int FORMID_TAPJOY = 907;

    TapjoyForm() : ServiceForm(FORMID_TAPJOY) {}
    const char* ClassName() const override { return "TapjoyForm"; }

    static bool IsOffered();                            // else nothing leads there
    static void PaintButton(Graphics& g, int x, int y); // it presses key 4
    static void ShowOfferwall();
    static bool AcquireBalance(); // true: a report of earned coins has opened

protected:
    void SetUp() override;
    void Step() override;
    void Paint(Graphics& g) override;

private:
    static void TakeBalance(int coins);

    inline static bool isPutOff_ = false; // they could not be stored, and wait for the next start
};

} // namespace lumistra
