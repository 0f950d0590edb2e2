/*
 * Checks how materials are chosen, shared and dropped, and what they do when a caller draws with
 * them. A material is asked for by the state of the context, by name bits, by what it should
 * clear, or by a caller's own shader, and asking again with the same values has to give the same
 * object. Several tests go on to draw with it, either straight away or collected in meshes, and
 * look at the pixels. The renderer's state is shared, so a test that changes it puts it back.
 */
#include "graphics/backend/MaterialManager.h"

#include "graphics/backend/MeshManager.h"
#include "graphics/backend/ShaderBuilder.h"
#include "graphics/backend/ShaderManager.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/screen/Offscreen.h"
#include "services/Config.h"
#include "services/Log.h"
#include "tests/graphics/ContextTest.h"

namespace lumistra {
namespace {

using engine::Pixel;
using engine::Renderer;

constexpr ColorF RED{1, 0, 0, 1}, GREEN{0, 1, 0, 1};
constexpr Pixel BLACK_PIXEL{0, 0, 0, 255}, RED_PIXEL{255, 0, 0, 255}, GREEN_PIXEL{0, 255, 0, 255};

// What callers do with materials and meshes of their own. Positions are target pixels from the lower left corner.
class MaterialTest : public ContextTest {
protected:
    MaterialManager& materials = MaterialManager::GetInstance();
};

TEST_F(MaterialTest, FiguresAreBuiltFromVertices) {
    g.BeginGLRender(true);
    g.UpdateGLClip();
    MeshManager& meshMan = g.GetMeshManager();
    MeshBuilder& builder = meshMan.GetMeshBuilder(materials.GetMaterial(g, nullptr, {}, false));
    // The rectangle reaches down from its y: 40 is the upper edge and 20 the lower one.
    builder.AddQuad(RectangleF(10, 40, 30, 20), 0, 0, 1, 1, RED);
    builder.ReadyAddition();
    builder.AddVertex(20, 20, 0, GREEN);
    builder.AddVertex(Vector3D(40, 20, 0), GREEN);
    builder.AddVertex(40, 40, 0, 0, 0, GREEN);
    builder.AddVertex(20, 40, 0, GREEN);
    // This makes one triangle of the first three vertices. The fourth, at (20, 40), stays unused,
    // which is why the pixel at (21, 39) is still red.
    builder.AddTriangleIndicies();
    // Indices count from the last ReadyAddition, so this figure has only 0 to 3, although the quad
    // lies before it in the mesh.
    EXPECT_THROW(builder.AddIndex(4), OutOfRangeException);
    // A new layer begins a new mesh: the first two figures are in mesh 0, the next one in mesh 1,
    // and there is no mesh 2.
    meshMan.SetDepthLayer(1);
    builder.ReadyAddition();
    for (const float y : {50, 60}) builder.AddVertex(50, y, 0, RED);
    builder.AddVertex(60, 50, 0, RED);
    const int triangle[] = {0, 1, 2};
    builder.AddIndicies(triangle);
    EXPECT_EQ(builder.GetTriangleCount(), 6) << "each figure takes quads";

    const Ptr<const MeshBuilder::Mesh> mesh = builder.ConvertMesh(0);
    EXPECT_EQ(mesh, builder.GetMesh(0));
    // Each figure takes up six indices, even one that is a single triangle, so two figures make
    // 12.
    EXPECT_EQ(mesh->indices.size(), 12u);
    EXPECT_EQ(builder.GetMesh(2), nullptr);
    const auto expectFigures = [](const char* by) {
        EXPECT_EQ(PixelAt(11, 39), RED_PIXEL) << by;
        EXPECT_EQ(PixelAt(21, 39), RED_PIXEL) << by << ", beside the triangle";
        EXPECT_EQ(PixelAt(29, 21), GREEN_PIXEL) << by;
        EXPECT_EQ(PixelAt(41, 21), BLACK_PIXEL) << by;
    };
    engine::DrawState state = builder.material->SetPass(0);
    state.depth = engine::Depth::Off;
    Renderer::SetDepthRange(0, MeshManager::DEPTH_MAX);
    Renderer::AddTriangles(state, mesh->vertices, mesh->indices);
    // Back to the range that the rest of the tests draw with.
    Renderer::SetDepthRange(0, -100);
    expectFigures("by the caller");
    // Wiping the picture makes sure that the second look sees only what EndGLRender draws, this
    // time with the third figure too.
    Renderer::ClearColor({0, 0, 0, 1});
    g.EndGLRender(false);
    expectFigures("with all others");
    EXPECT_EQ(PixelAt(51, 51), RED_PIXEL);
}

TEST_F(MaterialTest, OffscreenDrawingIsListedForDevelopers) {
    const Ref<Image> target = Image::CreateImage(20, 20, Image::Format::ARGB32);
    Log::StartLogMesh();
    Log::StartLogDrawCall();
    Offscreen::Render(target, [](Graphics& layer, Offscreen&) {
        layer.FillRect(3, 4, 5, 6, Graphics::RED);
        return true;
    });
    EXPECT_EQ(Log::EndLogDrawCall()["2000 Zelun/Shape"], 1);
    const std::vector<Log::MeshLog> vertices = Log::EndLogMesh();
    // One rectangle gives four vertices, and the first has its left edge, 3.
    ASSERT_EQ(vertices.size(), 4u);
    EXPECT_EQ(vertices[0].X, 3);
}

TEST_F(MaterialTest, FollowTheModesOfTheContext) {
    const auto texture = New<engine::Texture>(1, 1);
    texture->Pixels()[0] = RED_PIXEL;
    const Ref<Image> image = New<Image>(texture);
    g.BeginGLRender(false);
    // The colours of the vertices decide together. Alphas of 1 and 0 need a test, one of 0.5 needs
    // blending, and 0.995 is near enough to 1 to count as no tint. A red of 0.9 keeps the image
    // opaque but needs the shader that takes a colour.
    const struct {
        std::vector<ColorF> colors;
        const char* name;
    } cases[] = {
        {{}, "Zelun/Unc/Texture-Opaque"},
        {{{1, 1, 1, 1}, {1, 1, 1, 0}, {1, 1, 1, 1}}, "Zelun/Texture-Alpha"},
        {{{1, 1, 1, 1}, {1, 1, 1, 0.5f}, {1, 1, 1, 0}}, "Zelun/Texture-Trans"},
        {{{1, 1, 1, 0.995f}, {1, 1, 1, 1}}, "Zelun/Unc/Texture-Opaque"},
        {{{0.9f, 1, 1, 1}}, "Zelun/Texture-Opaque"},
    };
    for (const auto& c : cases) EXPECT_EQ(materials.GetMaterial(g, image, c.colors, false)->GetShader()->name, c.name);
    g.SetFigureClipMode(false); // which counts only while a figure is marked
    EXPECT_EQ(materials.GetMaterial(g, nullptr, {}, true)->GetShader()->name, "Zelun/Clip/Shape");

    const auto blend = [&](int color) -> Ref<Material> {
        g.SetBlendMode(Graphics::BLEND_COLOR, color);
        return materials.GetMaterial(g, image, {}, false);
    };
    const Ref<Material> green = blend(Graphics::GREEN);
    EXPECT_FALSE(blend(Graphics::BLUE) == green);
    // The material for green must still be found after another colour was asked for.
    EXPECT_EQ(blend(Graphics::GREEN), green);
    g.SetRenderQueue(5);
    // The queue of the context is added to the material's own, so this is another material than
    // the first green one.
    EXPECT_EQ(blend(Graphics::GREEN)->RenderQueue(), green->RenderQueue() + 5);
    g.EndGLRender(false);
}

TEST_F(MaterialTest, ClearsWhatIsAskedFor) {
    engine::DrawState mark, inside, far;
    mark.stencil = engine::Stencil::Mark;
    inside.stencil = engine::Stencil::Inside;
    far.depth = engine::Depth::Test;
    // Each row says what to clear, then the pixel after three steps. In the first row only colour
    // goes: red appears, the green behind the old depth stays hidden, and the green inside the
    // mark shows. In the third only the mark goes, and the pixel stays black to the end.
    const struct {
        bool depth, color, stencil;
        Pixel afterColor, afterDepth, afterStencil;
    } cases[] = {
        {false, true, false, RED_PIXEL, RED_PIXEL, GREEN_PIXEL},
        {true, false, false, BLACK_PIXEL, GREEN_PIXEL, GREEN_PIXEL},
        {false, false, true, BLACK_PIXEL, BLACK_PIXEL, BLACK_PIXEL},
        {true, true, true, RED_PIXEL, GREEN_PIXEL, GREEN_PIXEL},
    };
    for (const auto& c : cases) {
        engine::Window::BeginPicture();
        Renderer::ClearStencil();
        engine::DrawState near;
        near.depth = engine::Depth::TestAndWrite;
        // Depth 0 lies in front of everything that follows, so later drawing that tests depth is
        // hidden until this value is cleared.
        Draw(near, {0, 0, 9, 9}, {0, 0, 1, 1}, BLACK_PIXEL, 0);
        Draw(mark, {0, 0, 9, 9});
        const Ref<Material> material = materials.GetMaterial(g, c.depth, c.color, c.stencil);
        Draw(material->SetPass(0), {0, 0, 9, 9}, {0, 0, 1, 1}, RED_PIXEL, -90);
        EXPECT_EQ(PixelAt(1, 1), c.afterColor) << material->GetShader()->name;
        // At -50 this lies behind the black figure and shows only if the depth was cleared.
        Draw(far, {0, 0, 9, 9}, {0, 0, 1, 1}, GREEN_PIXEL, -50);
        EXPECT_EQ(PixelAt(1, 1), c.afterDepth) << material->GetShader()->name;
        // This paints only where the mark is still set.
        Draw(inside, {0, 0, 9, 9}, {0, 0, 1, 1}, GREEN_PIXEL);
        EXPECT_EQ(PixelAt(1, 1), c.afterStencil) << material->GetShader()->name;
    }
}

TEST_F(MaterialTest, CallersMayHaveShadersOfTheirOwn) {
    const Ref<Shader> shader = New<Shader>();
    shader->name = "Test/Light";
    shader->renderQueue = Shader::QUEUE_TRANSPARENT;
    shader->state.blend = engine::Blend::Add;
    shader->state.alphaMin = 0.5f;
    const Ref<Material> material = materials.GetMaterial(shader, nullptr);
    // The same shader and image give the same material again, and using the shader has made it
    // known by its name.
    EXPECT_EQ(materials.GetMaterial(shader, nullptr), material);
    EXPECT_EQ(ShaderManager::GetInstance().Find("Test/Light"), shader);
    const Ref<Image> image = New<Image>(New<engine::Texture>(2, 2));
    const Ref<Material> forImage = materials.GetMaterial(*material, image);
    EXPECT_EQ(forImage->GetImage(), image);
    EXPECT_EQ(materials.GetMaterial(*material, image), forImage);

    for (const bool isCollected : {false, true}) {
        engine::Window::BeginPicture();
        if (isCollected) g.BeginGLRender(true);
        g.FillRect(0, 0, 9, 9, Graphics::RED);
        g.SetMaterial(material);
        g.FillRect(0, 0, 9, 9, Graphics::BLUE);
        // An alpha of 0x40 is about 0.25 and below the shader's minimum of 0.5. If it were added,
        // the expected pixel would have some green; red plus blue alone gives (255, 0, 255).
        g.FillRect(0, 0, 9, 9, 0x40FFFFFF); // is dropped
        g.SetMaterial(nullptr);
        if (isCollected) g.EndGLRender(false);
        EXPECT_EQ(PixelAt(1, 158), (Pixel{255, 0, 255, 255}));
    }
}

TEST_F(MaterialTest, AreDroppedWhenTheyAreNotUsedForLong) {
    const Ref<Image> image = New<Image>(New<engine::Texture>(2, 2));
    const auto get = [&](int nameBits) -> Ref<Material> { return materials.GetMaterial(nameBits, image, 0); };
    const Ref<Material> tinted = get(ShaderBuilder::NAMEBIT_TEXTURE),
                        plain = get(ShaderBuilder::NAMEBIT_TEXTURE | ShaderBuilder::NAMEBIT_UNTICOLOR);
    const auto pass = [&](int pictures) {
        for (; pictures > 0; --pictures) materials.RemoveInvalidMaterials();
    };
    pass(50);
    EXPECT_EQ(get(ShaderBuilder::NAMEBIT_TEXTURE), tinted);
    // The request after 50 passes started the count anew, so 51 more are just too many. The
    // reference held here does not keep the material from being disposed.
    pass(51);
    EXPECT_TRUE(tinted->IsDisposed());
    // Not requested for all 101 passes, the untinted one is still there: it is allowed a longer
    // time, which the next 500 passes exceed.
    EXPECT_FALSE(plain->IsDisposed());
    EXPECT_FALSE(get(ShaderBuilder::NAMEBIT_TEXTURE) == tinted);
    pass(500);
    EXPECT_TRUE(plain->IsDisposed());
}

} // namespace
} // namespace lumistra
