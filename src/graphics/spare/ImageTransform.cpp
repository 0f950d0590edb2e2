/*
 * Works out a matrix of two rows and three columns in fixed point from the place, scales and
 * rotation, and reads the corner back from its last column.
 */
#include "graphics/spare/ImageTransform.h"

#include "base/FastMath.h"

namespace lumistra {

constexpr int ONE = 4096;

std::array<int, 6> ImageTransform::GetTransform() const {
    const auto fixed = [](float value) { return ToInt(value * ONE); };
    const float sine = FastMath::Sin(rotate), cosine = FastMath::Cos(rotate);
    const auto offsetX = static_cast<float>(localX + imageTransX), offsetY = static_cast<float>(localY + imageTransY);
    // The offset is scaled, then turned, then added to the place. Unturned, x 10, scaleX 2 and an
    // offset of 5 give 20, stored as 81920. The image's own scale has no part in it.
    const float placeX = static_cast<float>(x) + cosine * scaleX * offsetX - sine * scaleY * offsetY;
    const float placeY = static_cast<float>(y) + sine * scaleX * offsetX + cosine * scaleY * offsetY;
    return {fixed(cosine * scaleX * imageScaleX), fixed(-sine * scaleY * imageScaleY),  fixed(placeX),
            fixed(sine * scaleX * imageScaleX),   fixed(cosine * scaleY * imageScaleY), fixed(placeY)};
}

Point ImageTransform::GetPoint() const {
    const std::array<int, 6> transform = GetTransform();
    // The division cuts towards zero: -6144, which is -1.5, becomes -1.
    return {transform[2] / ONE, transform[5] / ONE, 0};
}

} // namespace lumistra
