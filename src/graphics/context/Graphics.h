#pragma once
// The drawing context: everything the program shows is drawn through one. It draws on the screen, into a layer of an
// offscreen picture, or collects what is drawn for an image. Positions are those of a logical screen, which origin, scale,
// render rectangle and pushed matrices take to the pixels of the target. Every setting has a stack of its own:
//
//     g.PushClip(10, 10, 60, 40);
//     g.PushRenderMode(Graphics::OP_ADD, 128, 127); // half translucent
//     g.DrawImage(image, 10, 10);
//     g.PopRenderMode();
//     g.PopClip();
//
// On the screen each call draws at once, with engine::Renderer. Between BeginGLRender and EndGLRender, and always in the other
// contexts, pictures and shapes are collected by a MeshManager and drawn together, in the order of their depth.

#include "base/Point.h"
#include "base/Rect.h"
#include "core/Color.h"
#include "core/Ref.h"
#include "core/Utf8.h"
#include "graphics/context/Matrix.h"
#include "graphics/context/Rectangle.h"

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

namespace engine {
enum class Shape : std::uint8_t;
struct DrawState;
struct Vertex;
} // namespace engine

class Balloon;
class Font;
class Image;
class LocalizedSize;
class Material;
class MeshBuilder;
class MeshManager;
class MeshRecord;
class Offscreen;
class ShaderBuilder;
class TextFormat;
struct Brush;
struct Picture;
struct RenderCache;
struct RenderCacheKey;
struct RenderPass;
struct RenderPasses;
struct TextState;

// A text to draw, and maybe the format that changes its size and place in languages other than Japanese: {text, format}. A
// missing text draws the word "null".
struct DrawnText : std::string_view {
    DrawnText(const char* text, Ptr<const TextFormat> format = nullptr) : DrawnText(std::string_view(text), format) {}
    DrawnText(std::string_view text, Ptr<const TextFormat> format = nullptr) : std::string_view(text), format(format) {}
    DrawnText(const std::string& text, Ptr<const TextFormat> format = nullptr) : DrawnText(std::string_view(text), format) {}
    DrawnText(const OptText& text, Ptr<const TextFormat> format = nullptr)
        : DrawnText(text ? std::string_view(*text) : "null", format) {}

    Ptr<const TextFormat> format;
};

class Graphics {
public:
    // Colours are packed: alpha in the highest byte, then red, green, blue.
    static constexpr int AQUA = -16711681, BLACK = -16777216, BLUE = -16776961, FUCHSIA = -65281, GRAY = -8355712,
                         GREEN = -16744448, LIME = -16711936, MAROON = -8388608, NAVY = -16777088, OLIVE = -8355840,
                         PURPLE = -8388480, RED = -65536, SILVER = -4144960, TEAL = -16744320, WHITE = -1, YELLOW = -256;
    // Which point of a box an anchor names: one of the first three with one of the others.
    static constexpr int ANCHOR_LEFT = 1, ANCHOR_CENTER = 2, ANCHOR_RIGHT = 4, ANCHOR_TOP = 16, ANCHOR_MIDDLE = 32,
                         ANCHOR_BOTTOM = 64, ANCHOR_LEFT_TOP = ANCHOR_LEFT | ANCHOR_TOP;
    static constexpr int ANCHORS_HORIZONTAL = ANCHOR_LEFT | ANCHOR_CENTER | ANCHOR_RIGHT,
                         ANCHORS_LOWER = ANCHOR_MIDDLE | ANCHOR_BOTTOM, ANCHORS_VERTICAL = ANCHOR_TOP | ANCHORS_LOWER;
    static constexpr int FLIP_NONE = 0, FLIP_HORIZONTAL = 1, FLIP_VERTICAL = 2, FLIP_ROTATE = 3, FLIP_ROTATE_LEFT = 4,
                         FLIP_ROTATE_RIGHT = 5; // FLIP_ROTATE is half a turn, both others a quarter to the left
    static constexpr int OP_REPL = 0, OP_ADD = 1, OP_SUB = 2;
    static constexpr int BLEND_NONE = 0, BLEND_COLOR = 1, BLEND_LIGHT = 2, BLEND_GRAYSCALE = 3;

    Graphics(); // on the screen
    explicit Graphics(const Ref<Image>& image);
    Graphics(Ptr<Offscreen> offscreen, bool dynamic); // on one of its two layers
    virtual ~Graphics();
    Graphics(const Graphics&) = delete;
    Graphics& operator=(const Graphics&) = delete;

    void Init(const Ref<Image>& image); // binds the context to the image, or to the screen in its present size
    void Init() { ResetRender(); }      // keeps what it is bound to
    void ResetRender();                 // every setting as it is at the start of a picture
    void Dispose(bool keep);
    static Ptr<Graphics> GetCurrent() { return current_; } // the one that the canvas began last
    static void SetCurrent(Ptr<Graphics> g) { current_ = g; }
    bool IsGUI() const { return isGUI_; }
    bool IsRenderGUIMode() const { return isGUI_ && !glRender_; } // each call draws at once
    int GetWidth() const { return width_; }                       // of the target, in pixels
    int GetHeight() const { return height_; }

    // EndState pops what was pushed since BeginState, but no depth offsets, font textures and text layouts.
    void BeginState();
    void EndState();

    // --- Colour of shapes and texts
    void SetColor(int c);
    void SetColor(int r, int g, int b) { SetColor(GetColorOfRGB(r, g, b)); }
    void SetColor(int r, int g, int b, int a) { SetColor(GetColorOfRGB(r, g, b, a)); }
    int GetColor() const { return color_; }
    static int GetColorOfRGB(int r, int g, int b, int a = 255);
    static constexpr int GetColorOfName(int name) { return name; }
    struct ARGB {
        int A, R, G, B;
    };
    static ARGB GetColorElements(int color) { return {color >> 24 & 255, color >> 16 & 255, color >> 8 & 255, color & 255}; }
    static ColorF ArgbToColor(int argb) { return lumistra::ArgbToColor(argb); }
    static ColorF RgbToColor(int rgb) { return lumistra::ArgbToColor(rgb | BLACK); }
    static int ColorToArgb(const ColorF& color) { return lumistra::ColorToArgb(color); }
    static int ColorToRgb(const ColorF& color) { return lumistra::ColorToArgb(color) | BLACK; }

    // --- Where positions lie. Scales are percentages.
    void Scale(float scaleRatio);
    float GetScale() const { return scale_; }
    void SetRenderRect(int x, int y, int w, int h); // the part of the target that the logical screen takes
    void ClearRenderRect();
    RectF GetRenderRect() const { return clipRect_; } // the clip in target pixels, not that of SetRenderRect
    void Screen(int w, int h);                        // a render rectangle in the middle, and the rest darkened

    void SetOrigin(float x, float y);
    int GetOriginX() const { return ToInt(origin_.X); }
    int GetOriginY() const { return ToInt(origin_.Y); }
    float GetOriginFX() const { return origin_.X; }
    float GetOriginFY() const { return origin_.Y; }
    void PushOrigin() { originStack_.push_back(origin_); }
    void PushOrigin(float x, float y, bool concat = false);
    void PopOrigin();

    // Matrices that transform each figure around its own upper left corner, the last one first.
    void PushMatrix(const Matrix& matrix);
    void SetMatrix(const Matrix& matrix); // the last one, or the whole mapping where none is pushed
    Matrix GetMatrix() const { return localMatrixStack_.empty() ? worldMatrix_ : localMatrixStack_.back().matrix; }
    void PopMatrix();
    void InsertMatrix(int index, const Matrix& matrix); // among the pushed ones, below the one with this number
    void RemoveMatrix(int index);
    void ClearLocalMatrix();
    Matrix GetLocalMatrix() const;
    const Matrix& GetScreenMatrix() const { return screenMatrix_; }
    bool CheckLocalMatrix() const { return !localMatrixStack_.empty() || !localCoordinates_.empty(); }
    bool CheckLocalCoordinate() const { return !localCoordinates_.empty(); }
    void UpdateWorldMatrix(); // takes back what SetMatrix made of the whole mapping
    void UpdateScreenMatrix();

    // Until the end, the matrices pushed so far transform everything around the point x, y, which becomes 0, 0. The forms
    // with pointers do nothing without a matrix, and set the caller's position to 0 otherwise. This is for groups of figures:
    // each figure takes its own place with a RenderMatrix.
    void BeginLocalCoordination(float x = 0, float y = 0);
    void BeginLocalCoordination(Ptr<float> x, Ptr<float> y = nullptr);
    void BeginLocalCoordination(Ptr<int> x, Ptr<int> y = nullptr);
    void EndLocalCoordination();

    // Takes the position of one figure into the transform: until the end x and y are 0 where a matrix is pushed. False: there
    // is none, and nothing to end.
    bool BeginRenderMatrix(float& x, float& y) { return CheckLocalMatrix() && PlaceFigure(x, y); }
    void EndRenderMatrix();
    class RenderMatrix { // the same for as long as this lives
    public:
        RenderMatrix(Graphics& g, float& x, float& y) : g_(g), isOpen_(g.BeginRenderMatrix(x, y)) {}
        ~RenderMatrix() {
            if (isOpen_) g_.EndRenderMatrix();
        }
        RenderMatrix(const RenderMatrix&) = delete;

    private:
        Graphics& g_;
        const bool isOpen_;
    };

    // Target pixels: from the upper left corner, from that of the clip (for the engine's GUI), and from the lower left one.
    PointF GetTransPoint(float x, float y) const { return screenMatrix_.MapPoint(x, y); }
    PointF GetTransPointGUI(float x, float y) const;
    PointF GetTransPointGL(float x, float y) const {
        const PointF point = GetTransPoint(x, y);
        return {point.X, bottom_ - point.Y, 0};
    }
    void GetTransPointGL(std::span<engine::Vertex> vertices) const; // in place; z stays
    RectangleF GetTransRect(const RectangleF& rect) const;
    RectangleF GetTransRect(float x, float y, float width, float height) const {
        return GetTransRect({x, y, x + width, y + height});
    }
    RectangleF GetTransRectGUI(const RectangleF& rect) const;
    RectangleF GetTransRectGUI(float x, float y, float width, float height) const {
        return GetTransRectGUI({x, y, x + width, y + height});
    }
    using Corners = std::array<PointF, 4>; // clockwise from the upper left
    // Without transform the rectangle is given in target pixels.
    Corners GetTransRectGL(float x, float y, float width, float height, bool transform = true) const;
    Corners GetTransRectGL(const RectangleF& rect) const {
        return GetTransRectGL(rect.left, rect.top, rect.Width(), rect.Height());
    }

    // The upper left corner of a box whose anchor lies at x, y.
    static Point GetAnchorPosition(int x, int y, int width, int height, int anchor);
    static PointF GetAnchorPositionF(float x, float y, float width, float height, int anchor);

    // Squeezes what is laid out for widthMin into a narrower width, for touch areas too. One at a time.
    struct StretchArea {
        int x, width, widthMax;
        float scale;
    };
    void BeginStretchArea(int& x, int& width, int widthMin);
    void EndStretchArea();
    static bool IsStretchArea() { return stretchArea_.has_value(); }
    static const std::optional<StretchArea>& GetStretchArea() { return stretchArea_; }

    // --- Clip. It works only while it is switched on, as it is on the screen.
    void SetClip(float x, float y, float w, float h);
    void ClipRect(float x, float y, float width, float height, bool push = true); // the part that lies in the present clip too
    void PushClip() { clipStack_.push_back(clipRect_); }
    void PushClip(float x, float y, float w, float h);
    void PopClip();
    void ClearClip() { StoreClip(renderRect_); }
    Rect GetClip() const; // target pixels
    const Rectangle& GetClipRegion() const { return clipRegion_; }
    bool CheckClip() const;
    static constexpr bool IsStencil() { return true; } // every target can be clipped
    bool IsClipEnable() const { return clipEnable_; }
    bool SetClipEnable(bool enable); // false: the target cannot be clipped
    void PushClipEnable() { clipEnableStack_.push_back(clipEnable_); }
    bool PushClipEnable(bool enable);
    void PopClipEnable();
    void UpdateGLClip(); // before anything is drawn

    // What is drawn between these becomes the clip, by its shape: alone with clear, or else together with the present one. Mode
    // false cuts holes.
    void SetFigureClipBegin(bool clear);
    void SetFigureClipMode(bool clip);
    void SetFigureClipEnd();
    void ClearFigureClip();
    bool IsSetFigureClip() const { return setFigureClip_; }
    bool IsFigureClipMask() const { return isFigureClipMask_; }

    // Images outside of this rectangle are not drawn.
    void SetCulling(float x, float y, float width, float height) { culling_ = {x, y, width, height}; }
    void PushCulling() { cullingStack_.push_back(culling_); }
    void PushCulling(float x, float y, float width, float height);
    void PopCulling() { Restore(culling_, cullingStack_); }
    void ClearCulling() { culling_ = RectF::Null; }
    const RectF& GetCulling() const { return culling_; }

    // The group that clips what the engine's GUI draws.
    static void InitGUIGroup() { guiGroupRect_.reset(); }
    void UpdateGUIGroup();
    static void EndGUIGroup();

    // --- How colours meet the picture. OP_ADD: picture * dst / 255 + colour * src / 255, which is translucent where the two
    // ratios make 255. OP_SUB: minus instead of plus. OP_REPL: the colour, darkened to src / 255.
    void SetRenderMode() { SetRenderMode(OP_REPL, 255, 0); }
    void SetRenderMode(int op, int srcRatio) { SetRenderMode(op, srcRatio, op == OP_ADD ? 255 - srcRatio : 255); }
    void SetRenderMode(int op, int srcRatio, int dstRatio);
    void PushRenderMode() { renderModeStack_.push_back(renderMode_); }
    void PushRenderMode(int op, int srcRatio, int dstRatio);
    void PopRenderMode();
    int GetRenderModeOperator() const { return renderMode_.op; }
    int GetRenderModeSrcRatio() const { return renderMode_.src; }
    int GetRenderModeDstRatio() const { return renderMode_.dst; }

    // BLEND_COLOR mixes with a colour by its alpha, BLEND_LIGHT multiplies with it, BLEND_GRAYSCALE makes images grey.
    void SetBlendMode(int mode, int color);
    void SetBlendMode(int mode, int r, int g, int b, int a) { SetBlendMode(mode, GetColorOfRGB(r, g, b, a)); }
    void PushBlendMode() { blendModeStack_.push_back(blendMode_); }
    void PushBlendMode(int mode, int color);
    void PushBlendMode(int mode, int r, int g, int b, int a) { PushBlendMode(mode, GetColorOfRGB(r, g, b, a)); }
    void PopBlendMode();
    int GetBlendMode() const { return blendMode_.mode; }
    int GetBlendColor() const { return blendMode_.color; }

    // Moves what is collected forward in the order of drawing, or backward.
    void SetRenderQueue(int queue) { renderQueue_ = queue; }
    int GetRenderQueue() const { return renderQueue_; }
    void PushRenderQueue() { renderQueueStack_.push_back(renderQueue_); }
    void PushRenderQueue(int queue);
    void PopRenderQueue() { Restore(renderQueue_, renderQueueStack_); }
    void SetMaterial(const Ref<Material>& material); // for all that follows; none ends it

    // --- Collected drawing
    void BeginGLRender(bool clipEnable);
    void EndGLRender(bool force);
    bool IsGLRender() const { return glRender_; }
    void FlushGLRender(bool meshOnly); // draws what was collected, and the texts over it unless meshOnly
    void SetGLMatrix(const std::array<float, 16>& matrix) { glMatrix_ = matrix; } // where it goes, until the next bracket
    void GLClear(bool clearDepth, bool clearColor, bool clearStencil, int color); // -1 is black here, not WHITE

    // Greater depths are nearer.
    void SetDepth(float depth);
    float GetDepth() const { return setDepthValue_; }
    void SetDepthOffset(float offset);
    float GetDepthOffset() const { return depthOffset_; }
    void PushDepthOffset() { depthOffsetStack_.push_back(depthOffset_); }
    void PushDepthOffset(float offset); // is added to the present one, unlike that of SetDepthOffset
    void PopDepthOffset() { Restore(depthOffset_, depthOffsetStack_); } // counts from the next depth on
    void SetDepthScale(float scale) { depthScale_ = scale; }
    void SetCameraDepth(int depth) { cameraDepth_ = depth; } // how far everything lies away; the screen shows no difference
    int GetCameraDepth() const { return cameraDepth_; }
    int GetDepthBits() const;
    inline static int DepthBits = 0; // of the screen

    // In which passes a figure is drawn in the present modes, and what a pass makes of a colour: for callers who draw with
    // meshes of their own.
    RenderPasses GetRenderPass() const;
    ColorF GetShapeColor(const RenderPass& pass, ColorF color) const;
    ColorF GetImageColor(const RenderPass& pass, ColorF color) const;

    // Collectors have numbers. Some slots may be empty.
    void SetCurrentMeshManager(int id);
    MeshManager& GetMeshManager() const { return *GetMeshManager(meshId_); }
    Ptr<MeshManager> GetMeshManager(int id) const;
    const std::vector<std::unique_ptr<MeshManager>>& GetMeshManagers() const { return meshManList_; }
    void BeginMeshRecord();
    Ref<MeshRecord> EndMeshRecord();

    // --- Shapes
    using OwnColor = std::optional<int>; // none: the current colour
    void FillRect(float x, float y, float width, float height, OwnColor color = {});
    void FillRectPoint(float left, float top, float right, float bottom, OwnColor color = {}) {
        FillRect(left, top, right - left, bottom - top, color);
    }
    void FillClipRect(float x, float y, float width, float height);      // in white and target pixels, for clips by shape
    virtual void ClearRect(float x, float y, float width, float height); // in the canvas's background colour
    // Outlines: the first is one pixel larger than the size on both axes, the others are exact.
    void DrawRect(float x, float y, float width, float height, OwnColor color = {});
    void DrawRect2(float x, float y, float width, float height, OwnColor color = {}) {
        DrawRect(x, y, width - 1, height - 1, color);
    }
    void DrawRectPoint(float left, float top, float right, float bottom, OwnColor color = {}) {
        DrawRect2(left, top, right - left, bottom - top, color);
    }
    void DrawLine(float x1, float y1, float x2, float y2, float lineWidth, OwnColor color = {});
    void BeginLineGraph() { SetLineGraph(true); } // lines that meet are joined, if they are drawn at once
    void EndLineGraph() { SetLineGraph(false); }
    // Angles are degrees, from the right counter-clockwise.
    void DrawArc(float x, float y, float width, float height, float startAngle, float arcAngle, float lineWidth);
    void DrawArc2(float x, float y, float width, float height, float startAngle, float arcAngle) {
        DrawArc(x, y, width - 1, height - 1, startAngle, arcAngle, 1);
    }
    void FillArc(float x, float y, float width, float height, float startAngle, float arcAngle, OwnColor color = {});
    void FillRoundRect(float x, float y, float width, float height, float r, OwnColor color = {});
    void FillTriangle(float x1, float y1, float x2, float y2, float x3, float y3, OwnColor color = {});

    // --- Images. Source positions are pixels of the image's logical size. Without an image nothing is drawn.
    void DrawImage(Ptr<Image> image, float x, float y);
    void DrawImage(Ptr<Image> image, float dx, float dy, int sx, int sy, int width, int height);
    void DrawScaledImage(Ptr<Image> image, float dx, float dy, float width, float height, int sx, int sy, int swidth,
                         int sheight);
    static void ImageCheckUse(Ptr<Image> image); // loads what is about to be drawn, if there is an image
    void SetFlipMode(int flipmode) { flipmode_ = flipmode; }
    int GetFlipMode() const { return flipmode_; }
    void LinearFilter(bool enable) { linearFilter_ = enable; } // only remembered
    bool IsLinearFilter() const { return linearFilter_; }
    // Images tiled between these show no seams, whatever the scale: corners that nearly meet in drawing space lie at the same
    // place in the target.
    void BeginFill();
    void EndFill();
    struct GravityPoint {
        PointF Point, To;
    };
    void AddGravityPoint(float x, float y, float toX, float toY);
    Ptr<const GravityPoint> GetGravityPoint(float x, float y) const;
    void ClearGravityPoints() { gravityPoints_.clear(); }

    // The part of the drawing space in which images show. An axis with a number that is none is not clipped.
    void SetImageClip(float x, float y, float width, float height) { imageClip_ = {x, y, width, height}; }
    void PushImageClip() { imageClipStack_.push_back(imageClip_); }
    void PushImageClip(float x, float y, float width, float height);
    void PopImageClip() { Restore(imageClip_, imageClipStack_); }
    std::optional<RectF> GetImageClip() const; // none where x is no number
    void ClearImageClip();
    // By how many pixels images are drawn larger, so that neighbours leave no gap.
    static constexpr float DefaultImageExpand = 0.24f;
    static void SetImageExpand(float expand);
    static float GetImageExpand() { return imageExpand_; }
    void PushImageExpand() { imageExpandStack_.push_back(imageExpand_); }
    void PushImageExpand(float expand);
    void PopImageExpand() { Restore(imageExpand_, imageExpandStack_); }

    // Triangles with three numbers for each vertex, x, y and z; texture positions in pixels of the image, two for each vertex;
    // a colour for each vertex. Where a matrix is pushed, the caller's vertices are moved by the pivot.
    void DrawPolygons(Ptr<Image> image, std::span<float> verticies, std::span<const float> texCoords, std::span<const int> colors,
                      std::span<const int> indicies, std::optional<PointF> pivot = {});
    void DrawImageRepeat(Ptr<Image> image, float x, float y, int sx, int sy, int width, int height);
    // The part of the image that a hand sweeps over, from startAngle on.
    void DrawImageArc(Ptr<Image> image, int x, int y, float startAngle, float arcAngle);
    void DrawImageArc(Ptr<Image> image, int x, int y, int sx, int sy, int width, int height, float startAngle, float arcAngle);

    bool RecordBalloon(const Balloon& balloon, float x, float y); // on the target image; false: there is none
    void MaskBalloon(int x, int y, int width, int height);        // no balloon of the target image shows there; in its pixels

    // --- Texts. color is that of the text, or of its outline or shadow. The forms with 2 understand tags and line breaks.
    void DrawString(const DrawnText& str, float x, float y, int anchor = ANCHOR_LEFT_TOP, OwnColor color = {});
    void DrawString(std::int64_t v, float x, float y, int anchor = ANCHOR_LEFT_TOP) {
        DrawString(std::to_string(v), x, y, anchor);
    }
    void DrawString2(const DrawnText& str, float x, float y, int anchor = ANCHOR_LEFT_TOP, OwnColor color = {});
    void DrawChars(std::u16string_view data, float x, float y, int off, int len);
    void DrawStringBold(const DrawnText& str, float x, float y, int color, int anchor = ANCHOR_LEFT_TOP);
    void DrawStringBold2(const DrawnText& str, float x, float y, int color, int anchor = ANCHOR_LEFT_TOP);
    void DrawStringShadow(const DrawnText& str, float x, float y, int color, int anchor = ANCHOR_LEFT_TOP);
    void DrawStringShadow2(const DrawnText& str, float x, float y, int color, int anchor = ANCHOR_LEFT_TOP);

    // In a box of the given width; each gives the width of what it drew. A negative width puts the box to the left of x, but that
    // of DrawTextBold has no end then. Anchored at middle or bottom, DrawText shrinks the text until it fits.
    float DrawText(const DrawnText& str, float x, float y, float width, int anchor) {
        return DrawText(str, x, y, width, anchor, {});
    }
    float DrawTextBold(const DrawnText& str, float x, float y, float width, int color, int anchor);
    float DrawTextShadow(const DrawnText& str, float x, float y, float width, int color, int anchor);
    float TextWidth(const DrawnText& str, float width);

    // Widths in the current font.
    int StringWidth(const DrawnText& text) const;
    float StringWidthF(const DrawnText& text) const;

    void SetFont(const Font& f);
    const Font& GetFont() const;
    void PushFont();
    void PushFont(const Font& f);
    void PushFont(int fontSize);
    void PopFont();

    static void SetLineSpace(int space) { lineSpacing_ = space; }
    static int GetLineSpace() { return lineSpacing_; }
    static void SetOutlineWidth(float width) { outlineWidth_ = width; }
    static float GetOutlineWidth() { return outlineWidth_; }
    static void SetOutlineQuality(int quality) { outlineQuality_ = quality; }
    static int GetOutlineQuality() { return outlineQuality_; }
    // Whether texts with tags are laid out by themselves; the stack is each thread's own.
    static void SetAutoTextLayout(bool enable) { autoTextLayout_ = enable; }
    static bool IsAutoTextLayout() { return autoTextLayout_; }
    static void PushAutoTextLayout(bool enable);
    static bool PopAutoTextLayout();
    static bool PeekAutoTextLayout();
    void SetFontScaleOffsetEnable(bool enable) { fontScaleOffsetEnable_ = enable; }

    // Texts as images that the platform renders, in the present font, size and colour; none where it renders nothing. They are
    // kept for as long as frames show them.
    inline static bool DefaultUseFontTexture = false;
    void PushFontTexture(bool use);
    void PopFontTexture();
    Ref<Image> GetFontTexture(DrawnText text) const { return FindFontTexture(text, false); }
    Ref<Image> GetFontTextureBold(DrawnText text) const { return FindFontTexture(text, true); } // with an outline
    static void RemoveExpiredFontTextures();                                                    // at the end of every frame

    // --- For older devices. Every present one can do all this, or needs none of it.
    static Ptr<Graphics> GetGraphics() { return nullptr; }
    static void Lock() {}
    static void Unlock(bool /*forced*/) {}
    static void CopyArea(int /*x*/, int /*y*/, int /*width*/, int /*height*/, int /*dx*/, int /*dy*/) {}
    static constexpr bool IsRenderModeEnable() { return true; }
    static constexpr bool CheckAlphaRectEnable() { return true; }
    static constexpr bool CheckTransparentImageEnable() { return true; }
    static void SetRenderCache(bool enable) { renderCacheEnable_ = enable; } // only remembered
    static bool IsRenderCache() { return renderCacheEnable_; }
    static void SetPictoColorEnabled(bool /*enable*/) {}
    static void SetSharpnessEnable(bool /*enable*/) {}
    static void SetSharpnessEnable(bool /*enable*/, int /*quality*/, int /*limitedWidth*/, int /*limitedHeight*/) {}
    static constexpr std::array<int, 4> GetSharpnessInfo() { return {}; }
    static void disposeSharpnessBuffer() {}

private:
    friend class MeshManager;

    struct RenderMode {
        int op = OP_REPL, src = 255, dst = 0;

        // The colour simply replaces the picture.
        bool IsReplace() const { return src > 254 && (op == OP_REPL || (op == OP_ADD && dst == 0)); }
    };
    struct BlendMode {
        int mode = BLEND_NONE, color = 0;
    };
    struct LocalMatrix {
        Matrix matrix, below; // below: the product of those pushed before
    };
    struct LocalCoordinate {
        int index, begin; // of its own translation, and of the first matrix that was pushed inside
    };
    struct FigurePlace {
        bool isMoved, isInserted; // the second: among the local matrices
        Matrix world;             // before
    };
    struct Line {
        Line(const PointF& from, const PointF& to, float width);
        std::optional<std::array<PointF, 3>> GetJoin(const Line& last) const;

        PointF to;
        std::array<std::array<PointF, 2>, 2> edges; // along it, on both sides
    };
    class ColorScope { // a figure's own colour, for as long as it is drawn
    public:
        ColorScope(Graphics& g, OwnColor color) : g_(g), before_(color ? OwnColor(g.GetColor()) : OwnColor()) {
            if (color) g.SetColor(*color);
        }
        ~ColorScope() {
            if (before_) g_.SetColor(*before_);
        }
        ColorScope(const ColorScope&) = delete;

    private:
        Graphics& g_;
        const OwnColor before_;
    };
    struct StackState;

    // For the public ones. ownLayer is none for the layer that is kept from picture to picture.
    Graphics(Ptr<Offscreen> ownLayer, Ptr<Offscreen> offscreen, bool dynamic);

    // Takes the setting that was pushed last. False: there is none.
    template <class T>
    static bool Restore(T& setting, std::vector<T>& pushed) {
        if (pushed.empty()) return false;
        setting = pushed.back();
        pushed.pop_back();
        return true;
    }

    void UpdateLocalMatrices(int index);
    bool PlaceFigure(float& x, float& y);
    float FindBottom() const;

    void StoreClip(const RectF& clip);
    void Clip(engine::DrawState& state, const Rectangle& region, bool isFigure) const;
    void ClipCollected(engine::DrawState& state) const;
    void MarkClipRegion() const;
    void FlushMeshes();
    void PassDepth(float depth);

    // How figures get their colours
    void ResetRenderCache();
    // isPlain: the colour is the same white for all vertices.
    Brush MakeBrush(const RenderPass& pass, const Picture& picture, const ColorF& color, bool isPlain = false);
    MeshBuilder& GetMeshBuilder(ShaderBuilder& shader, const Picture& picture) const;
    const RenderCache& GetRenderCache(const Picture& picture);
    void FillRenderCache(const Picture& picture, const RenderCacheKey& key);
    bool IsGroupClipped() const;

    void SetLineGraph(bool isOn);
    void DrawShape(std::span<const PointF> corners, const char* logName, engine::Shape shape = {});
    void DrawCorners(std::span<const PointF> corners, const char* logName, engine::Shape shape = {});

    // One axis of an image: the corner around which it is transformed, where it begins from there, its size, and the part of
    // the image that it shows.
    struct Extent {
        float corner, offset, size, source, sourceSize;

        // Cuts it to a clip, which may be not-a-number. False: nothing is left.
        bool Clip(float clipStart, float clipSize, bool isMirrored);
        void Mirror();
        // What a piece of a packed image fills, whose pixels lie elsewhere. The part begins at begin inside the piece.
        Extent GetPiece(float begin, int pieceSource, int pieceSize) const;
    };
    struct ImageCorners;
    // These may change the extents.
    void _drawImage(Image& image, Extent& x, Extent& y);
    bool ClipImage(Extent& x, Extent& y) const; // false: nothing is left
    void DrawCell(Image& image, const Extent& x, const Extent& y);
    void DrawBlock(Image& image, Extent& x, Extent& y);
    void DrawPieces(Image& image, int column, int row, const Extent& x, const Extent& y, int offsetX, int offsetY);
    void _drawBitmap(Image& image, Extent& x, Extent& y);
    Picture GetPicture(Image& image, float& x, float& y) const;
    void PlaceCorner(float& x, float& y);
    bool HasImageClip() const;
    static bool CheckImage(const Ptr<Image>& image);
    static void CountImage(Image& image, int area);
    struct Polygons;
    void DrawPolygons(const RenderPass& pass, const Polygons& polygons);

    // Texts
    void InitText();
    void ResetText();
    int FontCount() const;
    static bool IsRichText(std::string_view text);
    static void ApplyFormat(Ptr<const TextFormat> lf, float& x, float& y, int& anchor);
    static void PlaceText(Ptr<const TextFormat> lf, const LocalizedSize& size, float& x, float& y, int& anchor);
    struct TextScale;
    TextScale GetTextScale() const;
    void DrawPlainText(std::string_view text, float x, float y, int anchor);
    int GetTextSize(const TextScale& scale) const;
    int GetTextSize() const;
    void ShowText(std::string_view text, float x, float y, int size);
    void ShowFontTexture(std::string_view text, float x, float y);
    Ref<Image> FindFontTexture(std::string_view text, bool bold) const;
    void RecordText(std::string_view text, float x, float y, int anchor, float scale);
    ColorF GetTextColor() const;
    void DrawGLTexts();

    struct Rim {
        int color;
        bool isShadow; // or an outline
    };
    static int GetRings(const Rim& rim);
    template <class Draw>
    void DrawRim(const Rim& rim, int rings, const Draw& draw);
    template <class Draw>
    void DrawRichRim(const Rim& rim, std::string_view text, const Draw& draw);
    void DrawTranslated(const DrawnText& str, float x, float y, int anchor, const std::optional<Rim>& rim); // maybe with a rim
    void DrawString2(const DrawnText& str, float x, float y, int anchor, const Rim& rim);
    float DrawText(const DrawnText& str, float x, float y, float width, int anchor, const std::optional<Rim>& rim);
    float DrawInBox(std::string_view text, const BoxF& box, int anchor);
    struct Fit {
        int size;
        float width;
    };
    Fit FitText(std::string_view text, float width) const;

    inline static Ptr<Graphics> current_;
    inline static std::optional<StretchArea> stretchArea_;
    inline static std::optional<Rectangle> guiGroupRect_; // the open group
    inline static float imageExpand_ = DefaultImageExpand, outlineWidth_ = 1;
    inline static int lineSpacing_ = 0, outlineQuality_ = 0;
    inline static bool autoTextLayout_ = false, renderCacheEnable_ = true;

    // Target
    Weak<Image> render_;
    const Ptr<Offscreen> offscreen_; // whose dynamic layer this is
    bool isGUI_ = false;
    int width_ = 0, height_ = 0;
    float bottom_ = 0; // where the engine's positions count from
    std::vector<std::unique_ptr<MeshManager>> meshManList_;
    int meshId_ = 0;

    // Settings, each with its stack
    int color_ = BLACK;
    ColorF textColor_{0, 0, 0, 1}; // the same colour
    RenderMode renderMode_;
    std::vector<RenderMode> renderModeStack_;
    BlendMode blendMode_;
    std::vector<BlendMode> blendModeStack_;
    int renderQueue_ = 0;
    std::vector<int> renderQueueStack_;
    Ref<Material> renderForceMaterial_;
    std::unique_ptr<RenderCache> renderCache_;
    int flipmode_ = FLIP_NONE;
    bool linearFilter_ = true, fontScaleOffsetEnable_ = true;

    RectF clipRect_;
    std::vector<RectF> clipStack_;
    Rectangle clipRegion_; // the same in whole pixels
    bool clipEnable_ = false;
    std::vector<bool> clipEnableStack_;
    // Whether figures mark the clip now, or cut holes into it, and whether a clip that they made is in use.
    bool setFigureClip_ = false, isFigureClipMask_ = false, useFigureClip_ = false;
    // The clip of what was collected since the last flush
    Rectangle clipRegionGL_;
    bool isClipRegionGL_ = false, isFigureClipGL_ = false;

    RectF culling_ = RectF::Null;
    std::vector<RectF> cullingStack_;
    RectF imageClip_;
    std::vector<RectF> imageClipStack_;
    std::vector<float> imageExpandStack_;
    int beginFillCount_ = 0; // of BeginFill calls that are open
    std::vector<GravityPoint> gravityPoints_;
    bool beginLineGraph_ = false;
    std::optional<Line> lastLine_;
    std::vector<PointF> corners_; // of the shape that is being drawn

    Rect renderRect_;
    float scale_ = 100;
    PointF origin_;
    std::vector<PointF> originStack_;
    Matrix worldMatrix_, screenMatrix_;
    std::vector<LocalMatrix> localMatrixStack_;
    std::vector<LocalCoordinate> localCoordinates_;
    std::vector<FigurePlace> figurePlaces_;

    bool glRender_ = false; // the screen collects, between BeginGLRender and EndGLRender
    int glRenderCount_ = 0; // of BeginGLRender calls that are open
    std::array<float, 16> glMatrix_;
    int cameraDepth_ = 0;
    float depthOffset_ = 0, depthScale_ = 100, setDepthValue_ = 0;
    std::vector<float> depthOffsetStack_;

    std::vector<StackState> stackState_;
    std::unique_ptr<TextState> text_;
};

} // namespace lumistra
