#pragma once
// A matrix that acts for as long as this lives.

#include "graphics/context/Graphics.h"

namespace lumistra {

class MatrixScope {
public:
    MatrixScope(Graphics& g, const Matrix& matrix) : g_(g), isPushed_(!matrix.IsIdentity()) {
        if (isPushed_) g.PushMatrix(matrix);
    }
    ~MatrixScope() {
        if (isPushed_) g_.PopMatrix();
    }
    MatrixScope(const MatrixScope&) = delete;

private:
    Graphics& g_;
    const bool isPushed_;
};

} // namespace lumistra
