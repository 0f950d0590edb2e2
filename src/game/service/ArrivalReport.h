#pragma once
// "Something has arrived": coins that were bought, earned or given, or another gift. The first press shows everything at once,
// the second one takes it.

#include "core/Ref.h"
#include "game/frame/SubForm.h"

#include <functional>
#include <string>

namespace lumistra {

class ResourceManager;

class ArrivalReport : public SubForm {
public:
    // What came, as the player reads it, or so many coins. Without `take` the player has it already.
    ArrivalReport(std::string item, int coins, std::function<void()> take);
    static Ref<SubForm> Make(int coins) { return New<ArrivalReport>("", coins, nullptr); }

private:
    enum Marks { SPARKLES = 4, TELLS = 25, DONE = 50 }; // frames: the sign sparkles, the text unrolls, a press closes it

    void SetUp() override;
    void Step() override;
    void Paint(Graphics& g) override;
    void TearDown() override;
    void PaintStage(Graphics& g) const;
    void PaintWords(Graphics& g) const;
    std::string Coins() const;

    const Ref<ResourceManager> pictures_;
    const int coins_;
    const std::function<void()> take_;
};

} // namespace lumistra
