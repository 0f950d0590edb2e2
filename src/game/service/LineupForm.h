#pragma once
// Recommends one of the maker's other games before the title. The text unrolls first, then the player may look at it or go on.

#include "game/service/ServiceForm.h"
#include "online/LineupData.h"

namespace lumistra {

class LineupForm : public ServiceForm {
public:
    static constexpr int FORMID_LINEUP = 903;

    LineupForm() : ServiceForm(FORMID_LINEUP) {}
    const char* ClassName() const override { return "LineupForm"; }
    bool Finish() override;

protected:
    void SetUp() override;
    void Step() override;
    void Paint(Graphics& g) override;

private:
    static constexpr int GAME = 0, GO_ON = 1, CHOICES = 2, UNROLLED = 40;

    LineupData game_;
};

} // namespace lumistra
