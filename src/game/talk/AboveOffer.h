#pragma once
// Talks and messages leave in sight what the town tells about the plot or park on offer.

#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/TownForm.h"
#include "world/UserData.h"

#include <algorithm>

namespace lumistra {

class AboveOffer : public SubForm {
protected:
    CameraPoint Origin(int viewWidth, int viewHeight) const override {
        constexpr int BOTTOM = 197; // of a message
        CameraPoint origin = SubForm::Origin(viewWidth, viewHeight);
        if (UserData::GetInstance().camera.isTownField_ && Screens::GetInstance().frmTown_->HasOffer())
            origin.y = std::min(origin.y, viewHeight - TownForm::OFFER_HEIGHT - BOTTOM);
        return origin;
    }
};

} // namespace lumistra
