// Where positions lie: render rectangle, scale and origin, and the matrices that callers push.

#include "graphics/backend/MeshManager.h"
#include "graphics/context/Graphics.h"
#include "services/Config.h"
#include "services/Log.h"

namespace lumistra {

void Graphics::Scale(float scaleRatio) {
    scale_ = scaleRatio;
    UpdateWorldMatrix();
}

// Takes logical units and stores pixels: at a scale of 150, an x of 10 becomes 15. The origin is
// back at 0, 0 afterwards, so callers set their own after this call.
void Graphics::SetRenderRect(int x, int y, int w, int h) {
    ClearRenderRect();
    const auto toPixels = [this](int value) { return ToInt(scale_ * static_cast<float>(value) / 100 + 0.01f); };
    renderRect_ = {toPixels(x), toPixels(y), toPixels(w), toPixels(h)};
    UpdateWorldMatrix();
    ClearClip();
}

void Graphics::ClearRenderRect() {
    renderRect_ = {0, 0, width_, height_};
    SetOrigin(0, 0);
    ClearClip();
}

// Fills the whole target, then centres a render rectangle of w by h: at a scale of 100, 640 by 480
// on a target of 800 by 600 starts at 80, 60.
void Graphics::Screen(int w, int h) {
    constexpr int USUAL_SIZE = 1024; // that the screen is taken to have, on purpose
    const int width = render_ ? width_ : USUAL_SIZE, height = render_ ? height_ : USUAL_SIZE;
    // The fill covers the target in its own pixels, so neither scale and origin nor pushed
    // matrices may act on it.
    const Matrix screenMatrix = std::exchange(screenMatrix_, Matrix());
    SetRenderMode(OP_ADD, 128, 127);
    FillRect(0, 0, static_cast<float>(width), static_cast<float>(height), BLACK);
    SetRenderMode();
    screenMatrix_ = screenMatrix;
    SetRenderRect((width - w) / 2, (height - h) / 2, w, h);
}

void Graphics::SetOrigin(float x, float y) {
    origin_ = {x, y, 0};
    UpdateWorldMatrix();
}

// With concat the new origin counts from the present one: a push of 5 after 10 lies at 15.
void Graphics::PushOrigin(float x, float y, bool concat) {
    PushOrigin();
    SetOrigin(concat ? origin_.X + x : x, concat ? origin_.Y + y : y);
}

void Graphics::PopOrigin() {
    if (Restore(origin_, originStack_)) UpdateWorldMatrix();
}

// A point is moved by the origin, then scaled, then moved by the render rectangle. With an origin
// of 10, a scale of 200 and a rectangle at 100, x = 5 comes to (5 + 10) * 2 + 100 = 130. The
// matrix is built anew, so what SetMatrix or PlaceFigure wrote into it is gone.
void Graphics::UpdateWorldMatrix() {
    const float scale = scale_ / 100;
    worldMatrix_ = Matrix::Translate(static_cast<float>(renderRect_.X), static_cast<float>(renderRect_.Y));
    worldMatrix_.PreScale(scale, scale).PreTranslate(origin_.X, origin_.Y);
    UpdateScreenMatrix();
}

void Graphics::UpdateScreenMatrix() {
    screenMatrix_ = localMatrixStack_.empty() ? worldMatrix_ : GetLocalMatrix().PostConcat(worldMatrix_);
}

void Graphics::PushMatrix(const Matrix& matrix) {
    // The product of the entries beneath is taken before the new entry exists; SetMatrix then
    // fills in the identity.
    localMatrixStack_.push_back({Matrix(), GetLocalMatrix()});
    SetMatrix(matrix);
}

// The stored products stay right, because none of them includes the top entry.
void Graphics::SetMatrix(const Matrix& matrix) {
    (localMatrixStack_.empty() ? worldMatrix_ : localMatrixStack_.back().matrix) = matrix;
    UpdateScreenMatrix();
}

// The top matrix acts first: Scale(2, 1) pushed onto Translate(10, 0) takes x = 3 to 6 and then to
// 16.
Matrix Graphics::GetLocalMatrix() const {
    if (localMatrixStack_.empty()) return {};
    Matrix matrix = localMatrixStack_.back().matrix;
    return matrix.PostConcat(localMatrixStack_.back().below);
}

void Graphics::PopMatrix() {
    if (!localMatrixStack_.empty())
        localMatrixStack_.pop_back();
    else if (Config::PRINT)
        Log::Info("PopMatrix の呼び出し回数が PushMatrix を超えています");
    UpdateScreenMatrix();
}

// An index equal to the size puts the matrix on top. Entries under index do not have it beneath
// them, so their products stay.
void Graphics::InsertMatrix(int index, const Matrix& matrix) {
    CheckIndex(index, localMatrixStack_.size() + 1);
    localMatrixStack_.insert(localMatrixStack_.begin() + index, {matrix, Matrix()});
    UpdateLocalMatrices(index);
}

void Graphics::RemoveMatrix(int index) {
    CheckIndex(index, localMatrixStack_.size());
    localMatrixStack_.erase(localMatrixStack_.begin() + index);
    UpdateLocalMatrices(index);
}

// The products from the matrix at index on.
void Graphics::UpdateLocalMatrices(int index) {
    // Upward, since each product is built from the finished one of the entry beneath.
    for (auto i = static_cast<std::size_t>(index); i < localMatrixStack_.size(); ++i) {
        Matrix below;
        if (i > 0) below.SetConcat(localMatrixStack_[i - 1].matrix, localMatrixStack_[i - 1].below);
        localMatrixStack_[i].below = below;
    }
    UpdateScreenMatrix();
}

void Graphics::ClearLocalMatrix() {
    localMatrixStack_.clear();
    UpdateScreenMatrix();
}

// The way to x, y goes below the matrices pushed since the last coordination began, so that these act around it. After
// PushMatrix(a), Begin(10, 0), PushMatrix(b) and Begin(5, 0) the stack holds: 10 to the right, a, 5 to the right, b.
void Graphics::BeginLocalCoordination(float x, float y) {
    // begin is the size of the stack after the insertion. In the example above, the first call
    // stores index 0 and begin 2, the second index 2 and begin 4.
    const int index = localCoordinates_.empty() ? 0 : localCoordinates_.back().begin;
    InsertMatrix(index, Matrix::Translate(x, y));
    localCoordinates_.push_back({index, static_cast<int>(localMatrixStack_.size())});
}

// The position moves into the matrix and is zeroed, or it would count twice. Where
// CheckLocalMatrix refuses, x and y keep their values.
void Graphics::BeginLocalCoordination(Ptr<float> x, Ptr<float> y) {
    if (!CheckLocalMatrix()) return;
    BeginLocalCoordination(*x, y ? *y : 0);
    *x = 0;
    if (y) *y = 0;
}

void Graphics::BeginLocalCoordination(Ptr<int> x, Ptr<int> y) {
    if (!CheckLocalMatrix()) return;
    UpdateGLClip(); // before a depth is set for what follows, which a flush would take back
    BeginLocalCoordination(static_cast<float>(*x), y ? static_cast<float>(*y) : 0);
    *x = 0;
    if (y) *y = 0;
}

void Graphics::EndLocalCoordination() {
    if (localCoordinates_.empty()) return;
    // The matrix may lie under others, so it is taken out by its index and not popped.
    const int index = localCoordinates_.back().index;
    localCoordinates_.pop_back();
    RemoveMatrix(index);
}

// The way to the figure joins the matrices where a local coordination is open, and the mapping to the screen otherwise.
bool Graphics::PlaceFigure(float& x, float& y) {
    const bool isMoved = x != 0 || y != 0;
    const FigurePlace place{isMoved, isMoved && CheckLocalCoordinate(), worldMatrix_};
    if (place.isInserted) {
        BeginLocalCoordination(x, y);
    } else if (isMoved) {
        worldMatrix_.PreTranslate(x, y);
        UpdateScreenMatrix();
    }
    // Kept even for a move of 0, 0, so that each EndRenderMatrix finds the entry of its own
    // PlaceFigure.
    figurePlaces_.push_back(place);
    x = y = 0;
    return true;
}

void Graphics::EndRenderMatrix() {
    if (figurePlaces_.empty()) return;
    const FigurePlace place = figurePlaces_.back();
    figurePlaces_.pop_back();
    if (!place.isMoved) return;
    // Has to come before the branches below, which both rebuild the screen matrix from it.
    worldMatrix_ = place.world;
    if (place.isInserted)
        EndLocalCoordination();
    else
        UpdateScreenMatrix();
}

void Graphics::GetTransPointGL(std::span<engine::Vertex> vertices) const {
    for (engine::Vertex& vertex : vertices) {
        const PointF place = GetTransPointGL(vertex.x, vertex.y);
        vertex.x = place.X;
        vertex.y = place.Y;
    }
}

PointF Graphics::GetTransPointGUI(float x, float y) const {
    const PointF point = GetTransPoint(x, y);
    return {point.X - static_cast<float>(clipRegion_.left), point.Y - static_cast<float>(clipRegion_.top), 0};
}

// Only two opposite corners are mapped, so under a rotation the result need not enclose the turned
// rectangle.
RectangleF Graphics::GetTransRect(const RectangleF& rect) const {
    const PointF from = GetTransPoint(rect.left, rect.top), to = GetTransPoint(rect.right, rect.bottom);
    return {from.X, from.Y, to.X, to.Y};
}

RectangleF Graphics::GetTransRectGUI(const RectangleF& rect) const {
    const PointF from = GetTransPointGUI(rect.left, rect.top), to = GetTransPointGUI(rect.right, rect.bottom);
    return {from.X, from.Y, to.X, to.Y};
}

Graphics::Corners Graphics::GetTransRectGL(float x, float y, float width, float height, bool transform) const {
    const float right = x + width, bottom = y + height;
    const auto place = [&](float cornerX, float cornerY) {
        return transform ? GetTransPointGL(cornerX, cornerY) : PointF(cornerX, bottom_ - cornerY, 0);
    };
    return {place(x, y), place(right, y), place(right, bottom), place(x, bottom)};
}

// Callers lay out in widthMin and the result is squeezed into width: x = 20, width = 50 and
// widthMin = 100 give a scale of 0.5, so the right edge at 100 lands on 100 * 0.5 + 20 = 70. The
// way to x goes beneath the scale and is not squeezed.
void Graphics::BeginStretchArea(int& x, int& width, int widthMin) {
    if (width >= widthMin) return;
    stretchArea_ = {x, width, widthMin, static_cast<float>(width) / static_cast<float>(widthMin)};
    PushMatrix(Matrix::Scale(stretchArea_->scale, 1));
    BeginLocalCoordination(&x);
    width = widthMin;
}

void Graphics::EndStretchArea() {
    // Empty where the width was sufficient and nothing was pushed.
    if (!stretchArea_) return;
    EndLocalCoordination();
    PopMatrix();
    stretchArea_.reset();
}

} // namespace lumistra
