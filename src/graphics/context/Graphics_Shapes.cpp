// Shapes in one colour. Each consists of quads; a triangle is a quad whose last two corners are the same.

#include "base/ZelunMath.h"
#include "core/Finally.h"
#include "graphics/context/Brush.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "services/Config.h"
#include "services/Log.h"

#include <algorithm>
#include <cmath>

namespace lumistra {

void Graphics::DrawShape(std::span<const PointF> corners, const char* logName, engine::Shape shape) {
    DrawCorners(corners, logName, shape);
    if (Config::COUNT_ENABLE) ++Config::drawShapeCount_;
}

void Graphics::DrawCorners(std::span<const PointF> corners, const char* logName, engine::Shape shape) {
    for (const RenderPass& pass : GetRenderPass()) {
        Brush brush = MakeBrush(pass, {nullptr, -1, renderQueue_}, GetShapeColor(pass, textColor_));
        brush.state.shape = shape; // what is collected consists of quads
        float depth;
        engine::Vertex* vertex = brush.AddQuads(static_cast<int>(corners.size() / 4), depth);
        for (const PointF& corner : corners) *vertex++ = {corner.X, corner.Y, depth, 0, 0, brush.color};
        if (Log::IsLoggingDrawCall && IsRenderGUIMode()) Log::AddLogDrawCall(logName, 1);
    }
}

void Graphics::FillRect(float x, float y, float width, float height, OwnColor color) {
    const ColorScope scope(*this, color);
    const RenderMatrix matrix(*this, x, y);
    UpdateGLClip();
    DrawShape(GetTransRectGL(x, y, width, height), "* FillRect");
}

void Graphics::FillClipRect(float x, float y, float width, float height) {
    const ColorScope scope(*this, WHITE);
    DrawCorners(GetTransRectGL(x, y, width, height, false), "* FillClipRect");
}

void Graphics::ClearRect(float x, float y, float width, float height) {
    FillRect(x, y, width, height, Canvas::GetInstance().GetBackColor());
}

void Graphics::DrawRect(float x, float y, float width, float height, OwnColor color) {
    const ColorScope scope(*this, color);
    const RenderMatrix matrix(*this, x, y);
    UpdateGLClip();
    const Corners outer = GetTransRectGL(x, y, width + 1, height + 1),
                  inner = GetTransRectGL(x + 1, y + 1, width - 1, height - 1);
    std::array<PointF, 16> frame;
    for (std::size_t side = 0; side < 4; ++side) {
        const std::size_t next = (side + 1) % 4;
        const PointF quad[] = {outer[side], outer[next], inner[next], inner[side]};
        std::copy_n(quad, 4, frame.begin() + static_cast<std::ptrdiff_t>(side * 4));
    }
    DrawShape(frame, "* DrawRect");
}

void Graphics::SetLineGraph(bool isOn) {
    beginLineGraph_ = isOn;
    lastLine_.reset();
}

// The first edge lies half the width, rounded down, on one side of the line, the second the rest of the width on the other.
Graphics::Line::Line(const PointF& from, const PointF& to, float width) : to(to) {
    const PointF way = to - from;
    const float length = way.Length();
    const PointF normal = length > 0.00001f ? PointF(way.Y / length, -way.X / length, 0) : PointF();
    const auto first = static_cast<float>(ToInt(width / 2)), second = width - first;
    edges[0] = {from - normal * first, to - normal * first};
    edges[1] = {from + normal * second, to + normal * second};
}

// The wedge that is missing where the line before ends and this one begins.
std::optional<std::array<PointF, 3>> Graphics::Line::GetJoin(const Line& last) const {
    for (const std::size_t inner : {0, 1}) {
        const Hit hit = ZelunMath::CheckHitLine(edges[inner][0], edges[inner][1], last.edges[inner][0], last.edges[inner][1]);
        if (hit) return {{hit.CrossPoint, edges[1 - inner][0], last.edges[1 - inner][1]}};
    }
    return {};
}

// A line of width 1 that goes straight to the left or up ends one pixel short on both sides.
void Graphics::DrawLine(float x1, float y1, float x2, float y2, float lineWidth, OwnColor color) {
    const ColorScope scope(*this, color);
    if (lineWidth == 1 && !beginLineGraph_ && (x1 == x2 || y1 == y2)) return FillRect(x1, y1, x2 - x1 + 1, y2 - y1 + 1);

    const PointF from(x1, y1, 0);
    const Line line(from, {x2, y2, 0}, lineWidth);
    const RenderMatrix matrix(*this, x1, y1);
    const PointF shift = PointF(x1, y1, 0) - from; // the matrix may have taken over the place
    UpdateGLClip();
    corners_.clear();
    const auto add = [&](const PointF& point) { corners_.push_back(GetTransPointGL(point.X + shift.X, point.Y + shift.Y)); };
    for (const PointF& corner : {line.edges[0][0], line.edges[0][1], line.edges[1][1], line.edges[1][0]}) add(corner);
    if (beginLineGraph_ && IsRenderGUIMode() && lastLine_ && lastLine_->to == from) {
        if (const auto join = line.GetJoin(*lastLine_)) {
            for (const PointF& corner : *join) add(corner);
            corners_.push_back(corners_.back());
        }
    }
    DrawShape(corners_, "* DrawLine");
    if (beginLineGraph_) lastLine_ = line;
}

namespace {

// Calls visit with the angles at which an arc is cut into pieces: both ends, and the multiples of step between them. The first
// piece is longer than the others: from 0 in steps of 8, the angles are 0, 16, 24, 32 and so on.
template <class Visit>
void VisitAngles(float startAngle, float arcAngle, float step, Visit visit) {
    constexpr float TURN = 360;
    arcAngle = std::clamp(arcAngle, -TURN, TURN);
    startAngle = std::fmod(startAngle, TURN);
    if (startAngle < 0) startAngle += TURN;
    const float from = arcAngle < 0 ? startAngle + arcAngle : startAngle, to = from + std::abs(arcAngle);
    visit(from);
    for (float angle = step + step * std::trunc((from + step) / step); angle < to; angle += step) visit(angle);
    if (from < to) visit(to);
}

} // namespace

void Graphics::DrawArc(float x, float y, float width, float height, float startAngle, float arcAngle, float lineWidth) {
    const RenderMatrix matrix(*this, x, y);
    UpdateGLClip();
    const float radiusX = width / 2, radiusY = height / 2, middleX = x + radiusX, middleY = y + radiusY;
    // Of a whole turn: 16, and 8 more for every 50 pixels around it.
    const float pieces = std::max(std::trunc(((width + height) * 2 / 50 + 1) * 8 + 8), 1.0f);
    corners_.clear();
    std::optional<std::pair<PointF, PointF>> last;
    VisitAngles(startAngle, arcAngle, 360 / pieces, [&](float angle) {
        const float cosine = FastMath::Cos(angle), sine = FastMath::Sin(angle);
        const auto pointAt = [&](float inset) {
            return GetTransPointGL(middleX + (radiusX - inset) * cosine, middleY - (radiusY - inset) * sine);
        };
        const PointF inner = pointAt(lineWidth), outer = pointAt(0);
        if (last) corners_.insert(corners_.end(), {last->first, inner, outer, last->second});
        last = {inner, outer};
    });
    DrawShape(corners_, "* DrawArc", lineWidth == 0 ? engine::Shape::Lines : engine::Shape::Quads);
}

void Graphics::FillArc(float x, float y, float width, float height, float startAngle, float arcAngle, OwnColor color) {
    const ColorScope scope(*this, color);
    constexpr float STEP = 8;
    const RenderMatrix matrix(*this, x, y);
    UpdateGLClip();
    const float radiusX = width / 2, radiusY = height / 2, middleX = x + radiusX, middleY = y + radiusY;
    const PointF middle = GetTransPointGL(middleX, middleY);
    corners_.clear();
    std::optional<PointF> last;
    VisitAngles(startAngle, arcAngle, STEP, [&](float angle) {
        const PointF rim = GetTransPointGL(middleX + radiusX * FastMath::Cos(angle), middleY - radiusY * FastMath::Sin(angle));
        if (last) corners_.insert(corners_.end(), {middle, *last, rim, rim});
        last = rim;
    });
    DrawShape(corners_, "* FillArc");
}

void Graphics::FillRoundRect(float x, float y, float width, float height, float r, OwnColor color) {
    const ColorScope scope(*this, color);
    BeginLocalCoordination(&x, &y); // a matrix transforms its pieces as one
    const Finally end{[this] { EndLocalCoordination(); }};
    const float d = r * 2, right = x + width, bottom = y + height;
    FillArc(x, y, d, d, 90, 90);
    FillArc(right - d, y, d, d, 0, 90);
    FillArc(right - d, bottom - d, d, d, 270, 90);
    FillArc(x, bottom - d, d, d, 180, 90);
    FillRect(x, y + r, r, height - d);
    FillRect(x + r, y, width - d, height);
    FillRect(right - r, y + r, r, height - d);
}

void Graphics::FillTriangle(float x1, float y1, float x2, float y2, float x3, float y3, OwnColor color) {
    const ColorScope scope(*this, color);
    const float fromX = x1, fromY = y1;
    const RenderMatrix matrix(*this, x1, y1);
    UpdateGLClip();
    const float shiftX = x1 - fromX, shiftY = y1 - fromY; // the matrix may have taken over the place
    const PointF last = GetTransPointGL(x3 + shiftX, y3 + shiftY);
    const PointF corners[] = {GetTransPointGL(x1, y1), GetTransPointGL(x2 + shiftX, y2 + shiftY), last, last};
    DrawShape(corners, "* FillTriangle");
}

} // namespace lumistra
