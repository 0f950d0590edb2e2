/*
 * Checks how a 4x4 matrix composes its steps, aims a view and refuses bad input. Most checks send
 * one point through ExpectMaps, whose tolerance of 1e-5 absorbs the rounding of sines.
 */
#include "base/Transform.h"
#include "core/Errors.h"

#include <gtest/gtest.h>

#include <limits>

namespace lumistra {
namespace {

void ExpectMaps(const Transform& transform, const Vector3D& from, const Vector3D& to) {
    Vector3D result;
    transform.TransVector(from, result);
    EXPECT_NEAR(result.x_, to.x_, 1e-5);
    EXPECT_NEAR(result.y_, to.y_, 1e-5);
    EXPECT_NEAR(result.z_, to.z_, 1e-5);
}

// Translate moves the origin to x 1, then Scale doubles it to 2. Once Rotate is added, (1, 0, 0)
// turns to (0, 1, 0), moves to (1, 1, 0) and doubles to (2, 2, 0).
TEST(Transform, LastStepActsFirst) {
    Transform transform;
    transform.Scale(2, 2, 2);
    transform.Translate(1, 0, 0);
    ExpectMaps(transform, {0, 0, 0}, {2, 0, 0});
    transform.Rotate(0, 0, 2, 90);
    ExpectMaps(transform, {1, 0, 0}, {2, 2, 0});

    float x = 1, z = 3;
    transform.TransVectorXZ(x, z);
    EXPECT_NEAR(x, 2, 1e-5);
    EXPECT_NEAR(z, 6, 1e-5);

    transform.Transpose();
    // The matrix lies row by row, so transposing brings the x shift from index 3 to 12.
    EXPECT_EQ(transform.Get(12), 2);
    transform.SetIdentity();
    ExpectMaps(transform, {1, 2, 3}, {1, 2, 3});
}

TEST(Transform, LooksAtATarget) {
    Transform transform;
    Vector3D up(0, 2, 0);
    transform.LookAt({0, 0, 0}, {0, 0, 5}, up);
    // LookAt normalizes the caller's own up vector.
    EXPECT_EQ(up.y_, 1);
    float matrix[16];
    transform.Get(matrix);
    const float expected[16] = {-1, 0, 0, 0, 0, -1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
    for (int i = 0; i < 16; ++i) EXPECT_EQ(matrix[i], expected[i]) << i;
    // A second LookAt replaces the first; multiplied onto it, x would come out as 1.
    transform.LookAt({0, 0, -4}, {0, 0, 5}, up);
    ExpectMaps(transform, {1, 0, 0}, {-1, 0, 4});
}

TEST(Transform, RefusesWhatItCannotDo) {
    Transform transform;
    const float infinity = std::numeric_limits<float>::infinity();
    EXPECT_THROW(transform.Translate(0, infinity, 0), ArgumentException);
    EXPECT_THROW(transform.Rotate(0, 0, 0, 30), ArgumentException);
    EXPECT_THROW(transform.Rotate(0, 0, 0, 0), ArithmeticException);
    EXPECT_THROW(transform.Set(16, 1), OutOfRangeException);
    float tooLong[17];
    EXPECT_THROW(transform.Get(tooLong), OutOfRangeException);
    // The refused calls left the identity untouched.
    ExpectMaps(transform, {1, 2, 3}, {1, 2, 3});
}

} // namespace
} // namespace lumistra
