#pragma once
// Motions repeat their pictures and show each of them for some frames.

namespace lumistra {

// The picture that a frame shows. Most motions, such as to cheer or to blink, have two pictures of six frames each.
constexpr int StepOf(int frame, int pictures = 2, int framesEach = 6) {
    return frame / framesEach % pictures;
}
constexpr int WalkStep(int frame) {
    return StepOf(frame, 4, 4);
}

} // namespace lumistra
