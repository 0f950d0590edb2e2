/*
 * Sends known points through matrices and image transforms and compares where they land. Post
 * operations act after what the matrix already does, Pre operations before it, and two extra
 * arguments give the point that a turn or a scale leaves in place. A value that is not a number
 * has to end in an exception. The image transform is checked in its whole-number form too, where
 * 4096 stands for one.
 */
#include "graphics/context/Matrix.h"

#include "core/Errors.h"
#include "graphics/spare/ImageTransform.h"

#include <gtest/gtest.h>

#include <limits>

namespace lumistra {
namespace {

void ExpectMaps(const Matrix& matrix, float x, float y, float toX, float toY) {
    const PointF point = matrix.MapPoint(x, y);
    EXPECT_NEAR(point.X, toX, 1e-4);
    EXPECT_NEAR(point.Y, toY, 1e-4);
}

TEST(MatrixTest, AppliesTransformsInTheirOrder) {
    // The origin moves to 10, 0 first and is then turned to 0, 10; turning it first would leave it
    // at 10, 0.
    ExpectMaps(Matrix::Translate(10, 0).PostRotate(90), 0, 0, 0, 10);
    ExpectMaps(Matrix::Translate(10, 0).PreRotate(90), 1, 0, 10, 1);
    ExpectMaps(Matrix::Scale(2, 2, 5, 5), 6, 5, 7, 5);
    ExpectMaps(Matrix::Translate(3, 4).PreScale(2, 3, 1, 1), 2, 2, 3 + 3, 4 + 4);
    ExpectMaps(Matrix::Translate(3, 4).PostConcat(Matrix::Scale(2, 2)), 1, 1, 8, 10);
    ExpectMaps(Matrix::Translate(3, 4).PreConcat(Matrix::Scale(2, 2)), 1, 1, 5, 6);
    constexpr float DOUBLE[] = {2, 0, 0, 0, 2, 0, 0, 0, 1};
    ExpectMaps(Matrix::Translate(3, 4).PostConcat(DOUBLE), 1, 1, 8, 10);
    EXPECT_THROW(Matrix().PreConcat(std::span<const float>()), ArgumentException);
    EXPECT_EQ(Matrix::Rotate(30, 1, 2), Matrix().PreRotate(30, 1, 2));
    // SetScale replaces the old factors; multiplying by 1 would leave them at 2.
    EXPECT_TRUE(Matrix::Scale(2, 2).SetScale(1, 1).IsIdentity());
}

TEST(MatrixTest, SharesOneTemporaryMatrixOfEachKind) {
    const Matrix &turned = Matrix::RotateTemporary(90), &moved = Matrix::TranslateTemporary(3, 4);
    // The second call overwrites the shared matrix, so a reference kept from the first one changes
    // with it.
    EXPECT_EQ(&Matrix::RotateTemporary(45, 1, 2), &turned);
    EXPECT_EQ(turned, Matrix::Rotate(45, 1, 2));
    EXPECT_EQ(moved, Matrix::Translate(3, 4));
}

TEST(MatrixTest, RefusesWhatIsNoNumber) {
    constexpr float NONE = std::numeric_limits<float>::quiet_NaN();
    EXPECT_THROW(Matrix::Translate(0, NONE), ArgumentException);
    EXPECT_THROW(Matrix::Scale(1, 1, NONE, 0), ArgumentException);
    EXPECT_THROW(Matrix::Rotate(NONE), ArgumentException);
}

TEST(ImageTransformTest, MovesTurnsAndScalesTheOffset) {
    // The offset 4, 0 is turned to 0, 4 and gives 10, 24; unturned and doubled it gives 10 + 8 =
    // 18, 20.
    ImageTransform transform{.x = 10, .y = 20, .rotate = 90, .localX = 4};
    EXPECT_EQ(transform.GetPoint(), Point(10, 24, 0));
    transform.SetRotate(0);
    transform.SetScale(2);
    EXPECT_EQ(transform.GetPoint(), Point(18, 20, 0));
    EXPECT_EQ(transform.GetTransform(), (std::array<int, 6>{8192, 0, 18 * 4096, 0, 8192, 20 * 4096}));
    EXPECT_EQ(ImageTransform::GetPoint(0, 0, 1, 1, 180, 1, 0), Point(-1, 0, 0));
}

} // namespace
} // namespace lumistra
