/*
 * Builds and combines 3 x 3 transforms in place and maps points through them. The Post and Pre
 * forms of moving and scaling change only the affected cells instead of multiplying whole
 * matrices; rotations go through SetConcat. Turning or scaling around a point is put together from
 * a move, the operation and the move back.
 */
#include "graphics/context/Matrix.h"

#include "base/FastMath.h"
#include "core/Errors.h"

#include <algorithm>
#include <cmath>

namespace lumistra {

namespace {

// Infinite values pass; only NaN throws.
void RequireNumbers(float x, float y) {
    if (std::isnan(x) || std::isnan(y)) throw ArgumentException("a transform needs numbers");
}

} // namespace

// Fewer than nine values replace the first ones and leave the rest: six values keep the
// translation.
void Matrix::SetValues(std::span<const float> matrix) {
    if (matrix.size() > mtx_.size()) throw ArgumentException("a matrix has nine values");
    std::copy(matrix.begin(), matrix.end(), mtx_.begin());
}

void Matrix::GetValues(std::span<float> matrix) const {
    if (matrix.size() > mtx_.size()) throw ArgumentException("a matrix has nine values");
    std::copy_n(mtx_.begin(), matrix.size(), matrix.begin());
}

// All nine, unlike SetValues.
Matrix Matrix::FromValues(std::span<const float> matrix) {
    Matrix result;
    if (matrix.size() != result.mtx_.size()) throw ArgumentException("a matrix has nine values");
    result.SetValues(matrix);
    return result;
}

Matrix& Matrix::SetConcat(const Matrix& a, const Matrix& b) {
    // Collected apart from mtx_, because a or b may be this very matrix, as in PostConcat and
    // PreConcat.
    std::array<float, 9> product;
    for (std::size_t row = 0; row < 9; row += 3) {
        for (std::size_t column = 0; column < 3; ++column) {
            product[row + column] =
                a.mtx_[row] * b.mtx_[column] + a.mtx_[row + 1] * b.mtx_[column + 3] + a.mtx_[row + 2] * b.mtx_[column + 6];
        }
    }
    mtx_ = product;
    return *this;
}

// The move is added as it stands, after a scale of 2 too: x = 10 adds 10. PreTranslate sends it
// through the matrix first and adds 20.
Matrix& Matrix::PostTranslate(float x, float y) {
    RequireNumbers(x, y);
    for (std::size_t row = 0; row < 9; row += 3) {
        mtx_[row] += mtx_[row + 2] * x;
        mtx_[row + 1] += mtx_[row + 2] * y;
    }
    return *this;
}

Matrix& Matrix::PreTranslate(float x, float y) {
    RequireNumbers(x, y);
    for (std::size_t column = 0; column < 3; ++column) mtx_[column + 6] += x * mtx_[column] + y * mtx_[column + 3];
    return *this;
}

Matrix& Matrix::PostRotate(float angle, float px, float py) {
    const Matrix rotation = Rotation(angle);
    return PostTranslate(-px, -py).PostConcat(rotation).PostTranslate(px, py);
}

Matrix& Matrix::PreRotate(float angle, float px, float py) {
    // Made before the matrix is touched, so an angle that is refused leaves it unchanged.
    const Matrix rotation = Rotation(angle);
    // Written in reverse, since each Pre step acts before the earlier ones: a point meets the move
    // by -px, -py first.
    return PreTranslate(px, py).PreConcat(rotation).PreTranslate(-px, -py);
}

Matrix Matrix::Rotation(float angle) {
    RequireNumbers(angle, 0);
    const float sine = FastMath::Sin(angle), cosine = FastMath::Cos(angle);
    Matrix rotation;
    // At 90 degrees the sine is 1 and the cosine 0, so 1, 0 comes to 0, 1, which is downward on
    // the screen.
    rotation.mtx_ = {cosine, sine, 0, -sine, cosine, 0, 0, 0, 1};
    return rotation;
}

Matrix& Matrix::PostScale(float x, float y, float px, float py) {
    RequireNumbers(x, y);
    PostTranslate(-px, -py);
    for (std::size_t row = 0; row < 9; row += 3) {
        mtx_[row] *= x;
        mtx_[row + 1] *= y;
    }
    return PostTranslate(px, py);
}

Matrix& Matrix::PreScale(float x, float y, float px, float py) {
    RequireNumbers(x, y);
    PreTranslate(px, py);
    for (std::size_t column = 0; column < 3; ++column) {
        mtx_[column] *= x;
        mtx_[column + 3] *= y;
    }
    return PreTranslate(-px, -py);
}

Matrix& Matrix::TranslateTemporary(float x, float y) {
    static Matrix matrix;
    return matrix.SetTranslate(x, y);
}
Matrix& Matrix::RotateTemporary(float angle, float px, float py) {
    static Matrix matrix;
    return matrix.SetRotate(angle, px, py);
}
Matrix& Matrix::ScaleTemporary(float x, float y, float px, float py) {
    static Matrix matrix;
    return matrix.SetScale(x, y, px, py);
}

// src and dst may be the same span, since both coordinates are computed before either is written.
// A longer dst keeps its remaining values.
void Matrix::MapPoints(std::span<const float> src, std::span<float> dst) const {
    if (src.size() % 2 != 0 || dst.size() < src.size()) throw ArgumentException("points come in pairs");
    for (std::size_t i = 0; i < src.size(); i += 2) {
        const PointF point = MapPoint(src[i], src[i + 1]);
        dst[i] = point.X;
        dst[i + 1] = point.Y;
    }
}

} // namespace lumistra
