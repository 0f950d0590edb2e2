#pragma once
// Affine transforms of the plane, which callers push onto a Graphics. A point is a row vector that is multiplied from the left,
// so that "A then B" is the product A x B. Angles are degrees and turn clockwise on the screen.

#include "base/Point.h"

#include <array>
#include <span>

namespace lumistra {

class Matrix {
public:
    Matrix() = default; // leaves every point where it is

    void Reset() { *this = Matrix(); }
    void Set(const Matrix& transform) { *this = transform; }
    // Row by row; the translation stands in the third row.
    void SetValues(std::span<const float> matrix);
    void GetValues(std::span<float> matrix) const;
    bool IsIdentity() const { return *this == Matrix(); }

    // Post: this, then the other. Pre: the other, then this.
    Matrix& PostConcat(const Matrix& transform) { return SetConcat(*this, transform); }
    Matrix& PreConcat(const Matrix& transform) { return SetConcat(transform, *this); }
    Matrix& SetConcat(const Matrix& a, const Matrix& b);
    Matrix& PostConcat(std::span<const float> transform) { return PostConcat(FromValues(transform)); }
    Matrix& PreConcat(std::span<const float> transform) { return PreConcat(FromValues(transform)); }
    Matrix& SetConcat(std::span<const float> a, std::span<const float> b) { return SetConcat(FromValues(a), FromValues(b)); }

    // Numbers that are none are refused. Rotations and scales leave the point px, py where it is.
    Matrix& PostTranslate(float x, float y);
    Matrix& PreTranslate(float x, float y);
    Matrix& PostRotate(float angle, float px = 0, float py = 0);
    Matrix& PreRotate(float angle, float px = 0, float py = 0);
    Matrix& PostScale(float x, float y, float px = 0, float py = 0);
    Matrix& PreScale(float x, float y, float px = 0, float py = 0);

    Matrix& SetTranslate(float x, float y) { return *this = Translate(x, y); }
    Matrix& SetRotate(float angle, float px = 0, float py = 0) { return *this = Rotate(angle, px, py); }
    Matrix& SetScale(float x, float y, float px = 0, float py = 0) { return *this = Scale(x, y, px, py); }

    static Matrix Translate(float x, float y) { return Matrix().PostTranslate(x, y); }
    static Matrix Rotate(float angle, float px = 0, float py = 0) { return Matrix().PostRotate(angle, px, py); }
    static Matrix Scale(float x, float y, float px = 0, float py = 0) { return Matrix().PostScale(x, y, px, py); }
    // One shared matrix each, which holds until the next call.
    static Matrix& TranslateTemporary(float x, float y);
    static Matrix& RotateTemporary(float angle, float px = 0, float py = 0);
    static Matrix& ScaleTemporary(float x, float y, float px = 0, float py = 0);

    PointF MapPoint(float x, float y) const {
        return {x * mtx_[0] + y * mtx_[3] + mtx_[6], x * mtx_[1] + y * mtx_[4] + mtx_[7], 0};
    }
    void MapPoints(float& x, float& y) const {
        const float mappedX = x * mtx_[0] + y * mtx_[3] + mtx_[6];
        y = x * mtx_[1] + y * mtx_[4] + mtx_[7];
        x = mappedX;
    }
    void MapPoints(std::span<float> pts) const { MapPoints(pts, pts); } // pairs of x and y
    void MapPoints(std::span<const float> src, std::span<float> dst) const;
    // Whether upright rectangles stay upright.
    bool IsUpright() const { return mtx_[1] == 0 && mtx_[3] == 0; }

    friend bool operator==(const Matrix&, const Matrix&) = default;

private:
    static Matrix FromValues(std::span<const float> matrix);
    static Matrix Rotation(float angle);

    std::array<float, 9> mtx_{1, 0, 0, 0, 1, 0, 0, 0, 1};
};

} // namespace lumistra
