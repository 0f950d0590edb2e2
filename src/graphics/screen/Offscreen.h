#pragma once
// A picture that is drawn with the ordinary drawing interface beside the screen, and shown like any image. It has two layers:
// the dynamic one is drawn anew in every frame, by a callback that may answer that nothing changed; the static one is drawn on
// demand and shown again and again.
//
//     map = Offscreen::CreateOffscreen([this](Graphics& g, Offscreen&) { return DrawWorld(g); }, nullptr,
//                                      [] { return Offscreen::Layout{240, 280}; }, 0, 1);
//     ...
//     g.DrawImage(map->GetImage(), 0, 0);
//     ...
//     map->Dispose();

#include "core/Ref.h"
#include "engine/Renderer.h"
#include "graphics/image/Image.h"
#include "graphics/image/RenderTasks.h"
#include "graphics/screen/MeshSequence.h"
#include "graphics/screen/StaticPicture.h"

#include <functional>
#include <memory>
#include <vector>

namespace lumistra {

namespace engine {
class ICamera;
class RenderTexture;
} // namespace engine

namespace graphics {
class Blur;
} // namespace graphics

class FormBase;
class Graphics;
class Material;

class Offscreen : public Object, Counted<Offscreen> {
public:
    static constexpr const char* CLASS_NAME = "Offscreen";

    // Draws a layer. The dynamic one may answer false: nothing changed, and the picture stays as it is.
    using RenderMethod = std::function<bool(Graphics& g, Offscreen& offscreen)>;
    using MultiRenderMethod = std::function<bool(Graphics& g, Offscreen& offscreen, int id)>;
    struct Layout {
        int width = 0, height = 0;
        Image::Format format = Image::Format::Default;
        Image::Filter filterMode = Image::Filter::Default;
    };
    using GetLayoutMethod = std::function<Layout()>; // asked in every frame

    // Lives until it is disposed. Pictures of a lower order are drawn first. Each unit of the layout is density pixels wide,
    // or fewer where the GPU has no room for them.
    static Ref<Offscreen> CreateOffscreen(RenderMethod dynamicRender, RenderMethod staticRender, GetLayoutMethod layout,
                                          int order, int density);
    // Draws once, into the pixels of an image.
    static void Render(const Ref<Image>& image, RenderMethod render);

    RenderMethod DynamicRender, StaticRedner; // of the layers
    GetLayoutMethod GetLayout;                // none: the size stays

    // For CreateOffscreen, and for pictures that are drawn only by Render.
    Offscreen(RenderMethod dynamicRender, RenderMethod staticRender, GetLayoutMethod layout, int density);
    ~Offscreen() override;
    void Dispose();
    static void DisposeAll();
    static bool ExistsFor(const FormBase& form); // one that the form made

    // Each side becomes a power of two, and the image a new one. False: it has that size and format already.
    bool Resize(int width, int height, Image::Format format, Image::Filter filterMode, bool force);
    const Ref<Image>& GetImage() const { return image_; }
    int GetWidth() const { return image_->Width(); } // of the texture
    int GetHeight() const { return image_->Height(); }
    int Density() const { return density_; }
    int UseDensity() const { return useDensity_; } // what the GPU has room for
    bool IsEmpty() const { return isEmpty_; }      // there is no picture, or an old one

    // Where the layers lie, in units of the layout. Greater depths are nearer.
    void SetDynamicsTransform(float x, float y, float depth, float scaleX, float scaleY);
    void SetDynamicsTransform(const engine::Matrix4& matrix) { dynamicTransform_ = matrix; }
    const engine::Matrix4& GetDynamicsTransform() const { return dynamicTransform_; }
    void SetStaticsTransform(float x, float y, float depth, float scaleX, float scaleY);
    void SetStaticsTransform(const engine::Matrix4& matrix);
    // The static layer may have several parts, by number, each with a place of its own.
    void SetMultiStaticsTransform(int id, int x, int y, int depth, float scaleX, float scaleY);
    void SetMultiStaticsTransform(int id, const engine::Matrix4& matrix);

    void Render();                                                    // draws the picture now
    void RenderStatics();                                             // draws the static layer anew
    void RenderMultiStatics(int id, const MultiRenderMethod& method); // one of its parts
    void RenderAlterStatics(const RenderMethod& method);              // changes some of what was drawn there

    // Inside of a callback
    void Clear(int r, int g, int b, int a);
    void Clear(int color); // packed
    void Flush();          // draws what the dynamic layer has collected; all that follows covers it

    // A blur that comes and goes with the picture, and one that its owner controls.
    void SetBlur(bool blur);
    bool GetBlur() const { return blur_; }
    Ref<graphics::Blur> AddBlurEffect();
    void RemoveBlurEffect(const Ref<graphics::Blur>& effect);

    static bool IsRendering() { return rendering_; } // some offscreen picture is being drawn

    // Depth buffers with 16 bits or less have room for fewer depths.
    inline static int DepthBits = 0; // of all offscreen pictures; 0 is not known yet
    static int GetDepthBits() { return DepthBits; }
    static void SetLowDepthScaling(float scale) { lowDepthScaling_ = scale; }
    static float GetLowDepthScaling() { return lowDepthScaling_; }
    void SetUseLowDepthScaling(bool use) { useLowDepthScaling_ = use; }
    bool UseLowDepthScaling() const { return useLowDepthScaling_; }

    inline static int RESOLUTION_MAX = -1; // longest side that the GPU can draw into; -1 is not known yet
    inline static bool WARNING = false;    // somebody was told that a density does not fit

private:
    class Camera;
    class Use {
    public:
        explicit Use(Offscreen& offscreen);
        ~Use();
        Use(const Use&) = delete;

    private:
        const Ref<Offscreen> offscreen_;
    };

    static int AdjustDensity(int width, int height, int density);
    void AdjustLayout(bool force);
    void SetArea(int width, int height);
    void Destroy();
    engine::Matrix4 MakeTransform(float x, float y, float depth, float scaleX, float scaleY) const;
    template <class Drawing>
    void Paint(Graphics& layer, int meshId, bool isAltering, const Drawing& draw);

    void PostRender();
    void DrawPicture();
    void RepairStatics();
    bool DrawDynamics();
    void KeepPicture();
    void Submit();
    void CollectMeshes();
    void PlaceTexts();

    inline static float lowDepthScaling_ = 1;
    inline static bool rendering_ = false;

    Weak<FormBase> form_;                     // at whose work it was made
    std::unique_ptr<engine::ICamera> camera_; // none: the engine does not draw it
    Ref<engine::RenderTexture> texture_;
    Box area_;         // the part of it that is drawn, from the lower left corner
    Ref<Image> image_; // shows the texture
    std::unique_ptr<Graphics> graDynamics_, graStatics_;
    const int density_;
    int useDensity_;
    bool hasAlpha_ = true; // as the layout wants it
    bool isEmpty_ = true;
    bool clear_ = true;          // the texture is new, and its pixels mean nothing
    bool staticRenderd_ = false; // the static layer was drawn, and shows all of its images
    bool dispose_ = false, useLowDepthScaling_ = true;
    bool postRenderLocK_ = false; // the picture of this frame is drawn
    bool isBusy_ = false;         // a callback may run

    engine::Matrix4 dynamicTransform_, staticTransformGen_;
    std::vector<engine::Matrix4> staticTransform_; // of the first parts; staticTransformGen_ of the others

    MeshSequence meshes_; // of this picture
    StaticPicture staticPicture_;
    std::vector<Ref<Material>> lastRenderMaterials_; // of this picture
    RenderTasks lastTasks_;                          // of the one before

    std::vector<Ref<graphics::Blur>> effects_;
    Ref<graphics::Blur> blurObject_;
    bool blur_ = false;
    int blurFrame_ = 0; // how often the picture that stays was blurred
};

} // namespace lumistra
