#pragma once
// How the player moves the one camera of both map views: by keys, at the edges while something is dragged, by a glide or a chase.

#include "base/Vector3D.h"
#include "world/Camera.h"

#include <optional>

namespace lumistra {

class CameraControl {
public:
    // What is dragged to its place scrolls the picture at its edges, of which the lower one lies above the bar at the bottom.
    static constexpr int EDGE = 24, BAR = 22; // in units of the view

    static void Update_CameraPos(Camera& camera);      // once a frame of the floor
    static void Update_CameraPos_town(Camera& camera); // once a frame of the town
    static void StopFollowing(Camera& camera);         // ends a chase or a glide: the view stays where it is, and is the player's
    // The next step of a glide, quick over long ways and slower toward the end; none: the goal is nearer than that.
    static std::optional<Vector3D> GlideStep(const Vector3D& way, int slow, int fast);
    static void Collision(Camera& camera, int cursor_sx, int cursor_sy); // picks up the person at this point

    static void SetCameraRect(const Camera& camera); // keeps camera and cursor inside the limits of the map
    static bool IsInCameraRect(const Camera& camera, const Vector3D& pos);
};

} // namespace lumistra
