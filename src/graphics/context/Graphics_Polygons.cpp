// Triangles with an image, repeated images, and the part of an image that a hand sweeps over.

#include "base/ZelunMath.h"
#include "graphics/backend/MeshBuilder.h"
#include "graphics/context/Brush.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/image/ImageAtlas.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/Profiler.h"

#include <algorithm>
#include <cmath>

namespace lumistra {

// Draws indexed triangles, with an image or in plain colours. DrawImageRepeat and DrawImageArc
// only build arrays of vertices and hand them to the public DrawPolygons, which checks them, moves
// them for the matrix and finds the texture. It then calls the overload below once for each render
// pass, and that writes the triangles into the mesh of a brush. This struct carries the data
// between the two; its spans point into the caller's arrays and hold no longer than the call.
struct Graphics::Polygons {
    Picture picture;
    PointF origin; // of the image in its texture
    // Three numbers a vertex in the first and two in the second, which counts in pixels of the
    // image, not from 0 to 1.
    std::span<const float> verticies, texCoords;
    std::span<const int> colors, indicies;
};

namespace {

constexpr std::size_t AXES = 3, CORNERS = 3; // numbers of a vertex, and vertices of a triangle

// Needs at least one vertex. The corner is that of the bounding box and need not be a vertex: (0,
// 5) and (5, 0) give (0, 0).
PointF FindUpperLeft(std::span<const float> verticies) {
    PointF corner(verticies[0], verticies[1], 0);
    for (std::size_t i = 0; i + 2 < verticies.size(); i += AXES) {
        corner = {std::min(corner.X, verticies[i]), std::min(corner.Y, verticies[i + 1]), 0};
    }
    return corner;
}

// Adds up pixels of the image, each triangle turned into a whole number by itself. The indices
// must have been checked before.
int GetTextureArea(std::span<const float> texCoords, std::span<const int> indicies) {
    int area = 0;
    for (std::size_t i = 0; i + 2 < indicies.size(); i += CORNERS) {
        const auto at = [&](std::size_t corner, std::size_t axis) {
            return texCoords[static_cast<std::size_t>(indicies[i + corner]) * 2 + axis];
        };
        area += ToInt(ZelunMath::GetTriangleArea(at(0, 0), at(0, 1), at(1, 0), at(1, 1), at(2, 0), at(2, 1)));
    }
    return area;
}

// Runs before anything is moved or drawn. Places and colours may be missing altogether, but not in
// part: 4 vertices need 8 numbers in texCoords and 4 colours.
void RequireComplete(std::size_t vertices, std::span<const float> texCoords, std::span<const int> colors,
                     std::span<const int> indicies) {
    for (const int index : indicies) CheckIndex(index, vertices);
    const bool lacksPlaces = !texCoords.empty() && texCoords.size() < vertices * 2;
    const bool lacksColors = !colors.empty() && colors.size() < vertices;
    if (lacksPlaces || lacksColors) throw ArgumentException("each vertex needs a place in the image and a colour");
}

} // namespace

// The vertices are moved in place, so the caller's array may hold other positions afterwards and
// has to be filled anew before it is drawn again.
void Graphics::DrawPolygons(Ptr<Image> image, std::span<float> verticies, std::span<const float> texCoords,
                            std::span<const int> colors, std::span<const int> indicies, std::optional<PointF> pivot) {
    const std::size_t count = verticies.size() / AXES;
    RequireComplete(count, texCoords, colors, indicies);
    // From here on there is at least one vertex, since three indices have passed the check.
    // FindUpperLeft and the mean alpha below rely on that.
    if (indicies.size() < CORNERS) return;
    const auto sample = Profiler::BeginSample("DrawPolygons");

    // With a matrix, everything is moved so that it turns around the pivot.
    const float expand = imageExpand_ / 2;
    const PointF from = pivot ? *pivot : FindUpperLeft(verticies) + PointF(expand, expand, 0);
    float x = from.X, y = from.Y;
    const RenderMatrix matrix(*this, x, y);
    // The matrix may have given the pivot a new place; all vertices follow by the same distance,
    // which is 0 if it stayed.
    for (std::size_t i = 0; i < count; ++i) {
        verticies[i * AXES] += x - from.X;
        verticies[i * AXES + 1] += y - from.Y;
    }

    Polygons polygons{{nullptr, -1, renderQueue_}, {}, verticies, texCoords, colors, indicies};
    if (image) {
        image->CheckUse();
        // For an image in an atlas the origin becomes the corner of its region: with a region at
        // 64, a place of 10 is read at 74.
        polygons.picture = GetPicture(*image, polygons.origin.X, polygons.origin.Y);
        if (!polygons.picture.image->GetImage()) return;
    }
    UpdateGLClip();
    for (const RenderPass& pass : GetRenderPass()) {
        DrawPolygons(pass, polygons);
        if (Log::IsLoggingDrawCall && IsRenderGUIMode()) Log::AddLogDrawCall(image ? image->GetName() : "* DrawPolygons", 1);
    }
    // CountImage is called even when counting is off, because it also stamps the image as used;
    // just the area is spared then. An image without texCoords counts as a shape.
    if (image && !texCoords.empty())
        CountImage(*image, Config::COUNT_ENABLE ? GetTextureArea(texCoords, indicies) : 0);
    else if (Config::COUNT_ENABLE)
        ++Config::drawShapeCount_;
}

void Graphics::DrawPolygons(const RenderPass& pass, const Polygons& polygons) {
    const auto& [picture, origin, verticies, texCoords, colors, indicies] = polygons;
    const auto colorAt = [&](std::size_t vertex) {
        if (picture.image) return GetImageColor(pass, colors.empty() ? ColorF() : ArgbToColor(colors[vertex]));
        return GetShapeColor(pass, colors.empty() ? textColor_ : ArgbToColor(colors[vertex]));
    };
    const std::size_t count = verticies.size() / AXES;
    float alphas = 1; // of one opaque vertex more than there are: what is nearly opaque is drawn as opaque
    for (std::size_t i = 0; i < count; ++i) alphas += colorAt(i).a;
    // Four vertices of 0.75 give (1 + 3) / 4 = 1, four of 0.5 give 0.75. This goes to the brush
    // alone; the vertices keep their own alpha.
    const float alpha = std::min(alphas / static_cast<float>(count), 1.0f);
    // Alpha is ignored here, so a half transparent white still counts as plain, and so does having
    // no colours.
    const bool isPlain = std::all_of(colors.begin(), colors.end(), [](int color) { return (color | BLACK) == WHITE; });

    const Brush brush = MakeBrush(pass, picture, {1, 1, 1, alpha}, isPlain);
    const engine::Texture* const texture = picture.image ? picture.image->GetImage().Get() : nullptr;
    const std::size_t triangles = indicies.size() / CORNERS;
    float depth;
    engine::Vertex* vertex = brush.AddQuads(static_cast<int>(triangles), depth);
    for (std::size_t triangle = 0; triangle < triangles; ++triangle) {
        // The mesh takes quads, so the last corner is written twice: the triangle 0, 2, 3 becomes
        // 0, 2, 3, 3, whose second half has no area.
        for (const std::size_t corner : {0, 1, 2, 2}) {
            const auto i = static_cast<std::size_t>(indicies[triangle * CORNERS + corner]);
            const PointF place = GetTransPointGL(verticies[i * AXES], verticies[i * AXES + 1]);
            *vertex = {place.X, place.Y, depth, 0, 0, engine::ToPixel(colorAt(i))};
            if (brush.mesh) vertex->z += verticies[i * AXES + 2] * brush.mesh->DEPTH_SCALE;
            if (texture && !texCoords.empty()) {
                vertex->u = (origin.X + texCoords[i * 2]) / static_cast<float>(texture->Width());
                // Divided by the size of the texture, which for an atlas is larger than the image,
                // and counted from the other end: 64 in a texture 256 high gives 0.75.
                vertex->v = 1 - (origin.Y + texCoords[i * 2 + 1]) / static_cast<float>(texture->Height());
            }
            ++vertex;
        }
    }
    if (brush.mesh) brush.mesh->SetUnordered();
}

void Graphics::DrawImageRepeat(Ptr<Image> image, float x, float y, int sx, int sy, int width, int height) {
    if (!CheckImage(image)) return;
    image->CheckUse();
    // The part may be larger than the image: 100 pixels of a texture 32 wide run to 3.125, and
    // wrapping fills what lies beyond 1. The mode is not set back afterwards.
    if (image->GetImage()) image->SetWrapMode(true);
    const auto w = static_cast<float>(width), h = static_cast<float>(height);
    const auto left = static_cast<float>(sx), top = static_cast<float>(sy);
    float verticies[] = {x, y, 0, x + w, y, 0, x + w, y + h, 0, x, y + h, 0};
    const float texCoords[] = {left, top, left + w, top, left + w, top + h, left, top + h};
    const int indicies[] = {0, 1, 2, 0, 2, 3};
    DrawPolygons(image, verticies, texCoords, {}, indicies);
}

void Graphics::DrawImageArc(Ptr<Image> image, int x, int y, float startAngle, float arcAngle) {
    if (!CheckImage(image)) return;
    image->CheckUse(); // its size is known from then on
    DrawImageArc(image, x, y, 0, 0, image->Width(), image->Height(), startAngle, arcAngle);
}

namespace {

constexpr float TURN = 360;

// What a hand passes on the edge of a rectangle: the ends of its way and the corners between them, in this order. Places go from
// -0.5 to 0.5 on both axes: from 0 over 90 degrees of a square it is {0.5, 0}, {0.5, -0.5} and {0, -0.5}.
struct SweptEdge {
    struct Place {
        float x, y;
    };
    // Two ends and the four corners, reached by a full turn.
    static constexpr std::size_t MOST = 6;

    std::array<Place, MOST> places;
    std::size_t count = 0;

    // The sweep must lie between 0 and 360; DrawImageArc sees to that.
    SweptEdge(float width, float height, float start, float sweep) {
        // Where the hand at this angle leaves the rectangle.
        const auto addEnd = [&](float angle) {
            const float cosine = FastMath::Cos(angle), sine = FastMath::Sin(angle);
            // The nearer of the two edges ends the way. At 45 degrees in 200 by 100 the upper edge
            // does, after about 71, which gives {0.25, -0.5}.
            const float reach = std::min(width / 2 / std::abs(cosine), height / 2 / std::abs(sine));
            places[count++] = {cosine * reach / width, -sine * reach / height};
        };
        // How far the hand has turned when it passes the corner. VecToAngle counts from downwards.
        const auto passedAt = [&](const Place& corner) {
            const float angle = std::fmod(ZelunMath::VecToAngle(corner.x * width, corner.y * height) - 90 - start, TURN);
            // The remainder keeps its sign: from a start of 90, the upper right corner of a square
            // at 45 gives -45, and so 315.
            return angle < 0 ? angle + TURN : angle;
        };
        addEnd(start);
        std::array<Place, 4> corners{{{0.5f, -0.5f}, {-0.5f, -0.5f}, {-0.5f, 0.5f}, {0.5f, 0.5f}}}; // counter-clockwise
        // Begins with the corner that the hand meets first. From 100 degrees in a square that is
        // the upper left one, and the others follow in the order they are passed.
        std::rotate(corners.begin(), std::ranges::min_element(corners, {}, passedAt), corners.end());
        for (const Place& corner : corners) {
            // A corner right at the end of the sweep is left out, as addEnd puts that place in.
            if (passedAt(corner) < sweep) places[count++] = corner;
        }
        addEnd(start + sweep);
    }
};

} // namespace

// A fan of triangles around the middle of the image.
void Graphics::DrawImageArc(Ptr<Image> image, int x, int y, int sx, int sy, int width, int height, float startAngle,
                            float arcAngle) {
    constexpr float LEAST = 0.1f;
    if (!CheckImage(image) || std::abs(arcAngle) < LEAST) return;
    const auto w = static_cast<float>(width) + imageExpand_, h = static_cast<float>(height) + imageExpand_;
    // A negative arc is turned into the same one run forwards: from 90 by -90 becomes from 0 by
    // 90. More than a full turn is cut to one.
    const SweptEdge edge(w, h, arcAngle < 0 ? startAngle + arcAngle : startAngle, std::min(std::abs(arcAngle), TURN));

    // Zeroed because setVertex leaves the third number of each vertex alone.
    std::array<float, (SweptEdge::MOST + 1) * AXES> verticies{};
    std::array<float, (SweptEdge::MOST + 1) * 2> texCoords;
    std::array<int, (SweptEdge::MOST - 1) * CORNERS> indicies;
    // The expansion widens the place on the target but not the part of the image, which is
    // stretched a little to fill it.
    const auto setVertex = [&](std::size_t i, const SweptEdge::Place& place) {
        verticies[i * AXES] = static_cast<float>(x) - imageExpand_ / 2 + (place.x + 0.5f) * w;
        verticies[i * AXES + 1] = static_cast<float>(y) - imageExpand_ / 2 + (place.y + 0.5f) * h;
        texCoords[i * 2] = static_cast<float>(sx) + (place.x + 0.5f) * static_cast<float>(width);
        texCoords[i * 2 + 1] = static_cast<float>(sy) + (place.y + 0.5f) * static_cast<float>(height);
    };
    setVertex(0, {0, 0});
    for (std::size_t i = 0; i < edge.count; ++i) setVertex(i + 1, edge.places[i]);
    // Neighbouring places share a triangle with the middle: the three of a quarter of a square
    // give {0, 1, 2} and {0, 2, 3}.
    const std::size_t triangles = edge.count - 1;
    for (std::size_t i = 0; i < triangles; ++i) {
        const int corner = static_cast<int>(i) + 1;
        indicies[i * CORNERS] = 0;
        indicies[i * CORNERS + 1] = corner;
        indicies[i * CORNERS + 2] = corner + 1;
    }
    // Just the filled beginnings of the arrays are passed on. The pivot is given because an arc
    // need not reach the image's upper left corner, and FindUpperLeft would then find another one.
    DrawPolygons(image, std::span(verticies).first((edge.count + 1) * AXES), std::span(texCoords).first((edge.count + 1) * 2), {},
                 std::span(indicies).first(triangles * CORNERS), PointF(static_cast<float>(x), static_cast<float>(y), 0));
}

} // namespace lumistra
