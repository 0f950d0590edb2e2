/*
 * Offers a plain value of three floats, with operators that build new vectors and methods that
 * overwrite the one they are called on. Add and Cross build the whole result before they assign
 * it, so a vector may take part in its own change. Normalize goes through Dot and the division,
 * and reading from a stream takes the floats in the order in which writing put them.
 */
#pragma once
// A vector in space. The ground plane is (x, z), y is the height above it.

namespace lumistra {

class InputStream;
class OutputStream;

struct Vector3D {
    float x_ = 0, y_ = 0, z_ = 0;

    constexpr Vector3D() = default;
    constexpr Vector3D(float x, float y, float z) : x_(x), y_(y), z_(z) {}

    constexpr void Set(float x, float y, float z) { *this = Vector3D(x, y, z); }
    constexpr void Set(const Vector3D& v) { *this = v; }
    constexpr float GetX() const { return x_; }
    constexpr float GetY() const { return y_; }
    constexpr float GetZ() const { return z_; }
    constexpr void SetX(float x) { x_ = x; }
    constexpr void SetY(float y) { y_ = y; }
    constexpr void SetZ(float z) { z_ = z; }

    constexpr void Add(float x, float y, float z) { *this = *this + Vector3D(x, y, z); }
    constexpr void Add(const Vector3D& v) { *this = *this + v; }

    // This becomes u × v; either may be this vector itself.
    constexpr void Cross(const Vector3D& u, const Vector3D& v) {
        *this = Vector3D(u.y_ * v.z_ - u.z_ * v.y_, u.z_ * v.x_ - u.x_ * v.z_, u.x_ * v.y_ - u.y_ * v.x_);
    }
    // With (1, 0, 0) here and (0, 1, 0) as v the result is (0, 0, 1); the opposite order would
    // flip its sign.
    constexpr void Cross(const Vector3D& v) { Cross(*this, v); }
    constexpr float Dot(const Vector3D& v) const { return Dot(*this, v); }
    static constexpr float Dot(const Vector3D& a, const Vector3D& b) { return a.x_ * b.x_ + a.y_ * b.y_ + a.z_ * b.z_; }

    void Normalize(); // a vector of zeros is a failure

    friend constexpr Vector3D operator+(const Vector3D& a, const Vector3D& b) { return {a.x_ + b.x_, a.y_ + b.y_, a.z_ + b.z_}; }
    friend constexpr Vector3D operator-(const Vector3D& a, const Vector3D& b) { return {a.x_ - b.x_, a.y_ - b.y_, a.z_ - b.z_}; }
    friend constexpr Vector3D operator*(const Vector3D& a, float n) { return {a.x_ * n, a.y_ * n, a.z_ * n}; }
    // Nothing tests n here, so a caller has to rule out 0 first, as Normalize does.
    friend constexpr Vector3D operator/(const Vector3D& a, float n) { return {a.x_ / n, a.y_ / n, a.z_ / n}; }

    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);
};

} // namespace lumistra
