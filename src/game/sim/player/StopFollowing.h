#pragma once
// Ends a chase or a glide of the camera: the view stays where it is, and is the player's.

#include "game/sim/player/UserData.h"

namespace lumistra {

inline void StopFollowing() {
    UserData& player = UserData::GetInstance();
    player.camera_subPlayer_ = nullptr;
    player.ChangeState_camera(UserData::CAMERASTATE_NORMAL);
}

} // namespace lumistra
