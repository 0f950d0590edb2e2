#include "base/Transform.h"

#include "base/FastMath.h"
#include "core/Errors.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int SIZE = 16;

} // namespace

void Transform::Set(std::span<const float> matrix) {
    CheckRange(0, matrix.size(), SIZE);
    std::copy(matrix.begin(), matrix.end(), mtx_.begin());
}

void Transform::Get(std::span<float> matrix) const {
    CheckRange(0, matrix.size(), SIZE);
    std::copy_n(mtx_.begin(), matrix.size(), matrix.begin());
}

float Transform::Get(int index) const {
    CheckIndex(index, SIZE);
    return mtx_[index];
}

void Transform::Set(int index, float value) {
    CheckIndex(index, SIZE);
    mtx_[index] = value;
}

void Transform::Multiply(const Matrix& other) {
    Matrix product;
    for (int i = 0; i < SIZE; ++i) {
        const int row = i / 4 * 4, column = i % 4;
        product[i] = mtx_[row] * other[column] + mtx_[row + 1] * other[column + 4] + mtx_[row + 2] * other[column + 8] +
                     mtx_[row + 3] * other[column + 12];
    }
    mtx_ = product;
}

void Transform::Translate(float x, float y, float z) {
    if (_checkArgumentException(x, y, z)) throw ArgumentException();
    Multiply({1, 0, 0, x, 0, 1, 0, y, 0, 0, 1, z, 0, 0, 0, 1});
}

void Transform::Scale(float x, float y, float z) {
    if (_checkArgumentException(x, y, z)) throw ArgumentException();
    Multiply({x, 0, 0, 0, 0, y, 0, 0, 0, 0, z, 0, 0, 0, 0, 1});
}

void Transform::Rotate(const Vector3D& axis, float angle) {
    if (_checkArgumentException(axis.x_, axis.y_, axis.z_) || _checkArgumentException(angle)) throw ArgumentException();
    if (axis.x_ == 0 && axis.y_ == 0 && axis.z_ == 0 && angle != 0) throw ArgumentException(); // with 0 Normalize fails
    Vector3D unit = axis;
    unit.Normalize();
    const auto [x, y, z] = unit;
    const float s = FastMath::Sin(angle), c = FastMath::Cos(angle), k = 1 - c;
    Multiply({c + x * x * k, x * y * k - s * z, x * z * k + s * y, 0, //
              x * y * k + s * z, c + y * y * k, y * z * k - s * x, 0, //
              x * z * k - s * y, y * z * k + s * x, c + z * z * k, 0, //
              0, 0, 0, 1});
}

void Transform::Transpose() {
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < row; ++column) std::swap(mtx_[4 * row + column], mtx_[4 * column + row]);
}

void Transform::LookAt(const Vector3D& position, const Vector3D& look, Vector3D& up) {
    Vector3D forward = look - position;
    forward.Normalize();
    up.Normalize();
    Vector3D side, top;
    side.Cross(forward, up);
    top.Cross(side, forward);
    // The rows are the directions to the right, downwards and ahead.
    mtx_ = {side.x_, side.y_, side.z_, 0, -top.x_, -top.y_, -top.z_, 0, forward.x_, forward.y_, forward.z_, 0, 0, 0, 0, 1};
    Translate(position * -1);
}

void Transform::TransVector(const Vector3D& v, Vector3D& result) const {
    result = v;
    TransVector(result.x_, result.y_, result.z_);
}

void Transform::TransVector(float& x, float& y, float& z) const {
    const float x0 = x, y0 = y, z0 = z;
    x = mtx_[3] + (x0 * mtx_[0] + y0 * mtx_[1] + z0 * mtx_[2]);
    y = mtx_[7] + (x0 * mtx_[4] + y0 * mtx_[5] + z0 * mtx_[6]);
    z = mtx_[11] + (x0 * mtx_[8] + y0 * mtx_[9] + z0 * mtx_[10]);
}

void Transform::TransVectorXY(float& x, float& y) const {
    float z = 0;
    TransVector(x, y, z);
}

void Transform::TransVectorXZ(float& x, float& z) const {
    float y = 0;
    TransVector(x, y, z);
}

bool Transform::_checkArgumentException(float x, float y, float z) {
    return _checkArgumentException(x) || _checkArgumentException(y) || _checkArgumentException(z);
}

} // namespace lumistra
