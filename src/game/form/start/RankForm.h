#pragma once
// The best play so far: its points, the shop that made them, and guests who cheer.

#include "game/form/MyFormBase.h"

#include <vector>

namespace lumistra {

class RankForm : public MyFormBase {
public:
    RankForm();
    ~RankForm() override;
    const char* ClassName() const override { return "RankForm"; }
    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;

private:
    int frame_ = 0;
    std::vector<Ref<GuestData>> guests_;
};

} // namespace lumistra
