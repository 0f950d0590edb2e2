#pragma once
// A 4 x 4 matrix for transformations in space, row by row and for column vectors: the translation stands at 3, 7 and 11.
// Every step is multiplied from the right, so the step that was added last acts first. Drawing has Matrix instead.

#include "base/Vector3D.h"

#include <array>
#include <cmath>
#include <span>

namespace lumistra {

class Transform {
public:
    void SetIdentity() { *this = Transform(); }
    void Set(const Transform& transform) { *this = transform; }
    // As many elements as the other side has; more than 16 are a failure.
    void Set(std::span<const float> matrix);
    void Get(std::span<float> matrix) const;
    float Get(int index) const;
    void Set(int index, float value);

    void Multiply(const Transform& transform) { Multiply(transform.mtx_); }
    void Translate(float x, float y, float z);
    void Translate(const Vector3D& v) { Translate(v.x_, v.y_, v.z_); }
    void Scale(float x, float y, float z);
    void Scale(const Vector3D& v) { Scale(v.x_, v.y_, v.z_); }
    void Rotate(float x, float y, float z, float angle) { Rotate(Vector3D(x, y, z), angle); }
    void Rotate(const Vector3D& axis, float angle);
    void Transpose();
    // The view from a position toward another one; up is brought to length 1.
    void LookAt(const Vector3D& position, const Vector3D& look, Vector3D& up);

    // No caller needs these three so far: they change nothing.
    void RotateQuat(float, float, float, float) {}
    void RotateQuat(const Vector3D&, float) {}
    void Invert() {}

    void TransVector(const Vector3D& v, Vector3D& result) const;
    void TransVector(float& x, float& y, float& z) const;
    void TransVectorXY(float& x, float& y) const;
    void TransVectorXZ(float& x, float& z) const;

    // Whether a value is infinite; not-a-number passes.
    static bool _checkArgumentException(float x, float y, float z);
    static bool _checkArgumentException(float v) { return std::isinf(v); }

private:
    using Matrix = std::array<float, 16>;
    static constexpr Matrix identityMatrix_ = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    void Multiply(const Matrix& other);

    Matrix mtx_ = identityMatrix_;
};

} // namespace lumistra
