/*
 * Checks the drawing context through its numbers and pictures: where points land on the target,
 * which passes a render mode takes, what a clip becomes, and in which order collected meshes are
 * drawn. The earlier tests set state on the context g and read the results back. The later fixture
 * starts collected rendering in SetUp, so figures wait as meshes until they are flushed, and are
 * compared by the name bits of their materials. Many expected positions are written as sums, in
 * which each term belongs to one setting.
 */
#include "graphics/context/Graphics.h"

#include "core/Errors.h"
#include "graphics/backend/MeshManager.h"
#include "graphics/backend/ShaderBuilder.h"
#include "graphics/context/Brush.h"
#include "graphics/image/Image.h"
#include "services/Config.h"
#include "services/Storage.h"
#include "tests/graphics/ContextTest.h"
#include "tests/support/DataFolder.h"

#include <limits>
#include <set>

namespace lumistra {
namespace {

class GraphicsTest : public ContextTest {
protected:
    // Where the point c of a figure at p comes to lie.
    PointF PlaceOf(PointF p, PointF c) {
        const Graphics::RenderMatrix matrix(g, p.X, p.Y);
        return g.GetTransPoint(p.X + c.X, p.Y + c.Y);
    }
    static void ExpectPoint(const PointF& found, float x, float y) {
        EXPECT_NEAR(found.X, x, 0.001);
        EXPECT_NEAR(found.Y, y, 0.001);
    }
};

TEST_F(GraphicsTest, TakesPositionsToTheTarget) {
    g.Scale(200);
    g.SetRenderRect(10, 20, 100, 100);
    g.SetOrigin(5, 6);
    const PointF p(7, 3, 0), c(4, 1, 0);
    // Scale(200) doubles the render rect's corner too: 10 becomes 20, and x is 20 + 2 * 16 = 52.
    ExpectPoint(PlaceOf(p, c), 20 + 2 * (5 + 7 + 4), 40 + 2 * (6 + 3 + 1));

    // Matrices work around the figure's own corner, the last one first.
    g.PushMatrix(Matrix::Scale(3, 3));
    // Pushed last, the translation works before the scale: 3 * (2 + 4) = 18. The other way round
    // it would be 3 * 4 + 2 = 14.
    g.PushMatrix(Matrix::Translate(2, 0));
    ExpectPoint(PlaceOf(p, c), 20 + 2 * (5 + 7 + 3 * (2 + 4)), 40 + 2 * (6 + 3 + 3 * 1));

    // Inside of a local system those from before work around its corner, and later ones around the figure's.
    g.BeginLocalCoordination(30, 40);
    // The older scale by 3 now works around (30, 40) and so stretches the figure's own position as
    // well, while the scale by 5 touches only c: in y that is 3 * (3 + 5 * 1) = 24.
    g.PushMatrix(Matrix::Scale(1, 5));
    ExpectPoint(PlaceOf(p, c), 20 + 2 * (5 + 30 + 3 * (2 + 7 + 4)), 40 + 2 * (6 + 40 + 3 * (3 + 5 * 1)));
    g.PopMatrix();
    g.EndLocalCoordination();
    g.PopMatrix();
    g.PopMatrix();
    ExpectPoint(PlaceOf(p, c), 20 + 2 * (5 + 7 + 4), 40 + 2 * (6 + 3 + 1));

    EXPECT_THROW(g.SetOrigin(std::numeric_limits<float>::quiet_NaN(), 0), ArgumentException);
}

TEST_F(GraphicsTest, MatricesCanBePutBelowOthers) {
    const PointF p(7, 3, 0), c(4, 1, 0);
    g.PushMatrix(Matrix::Scale(3, 3));
    // Index 0 is the bottom of the stack, so the translation works last and is not scaled: 7 + 10
    // + 12 = 29. Pushed on top it would give 7 + 3 * (10 + 4) = 49.
    g.InsertMatrix(0, Matrix::Translate(10, 20));
    ExpectPoint(PlaceOf(p, c), 7 + 10 + 3 * 4, 3 + 20 + 3 * 1);
    g.RemoveMatrix(0);
    ExpectPoint(PlaceOf(p, c), 7 + 3 * 4, 3 + 3 * 1);
    EXPECT_THROW(g.InsertMatrix(2, Matrix()), OutOfRangeException);
    EXPECT_THROW(g.RemoveMatrix(1), OutOfRangeException);
    g.PopMatrix();

    // SetMatrix bypasses the stack. UpdateWorldMatrix works the matrix out from the stack again,
    // which is empty by now, and so the scale by 9 is lost.
    g.SetMatrix(Matrix::Scale(9, 9));
    ExpectPoint(g.GetTransPoint(1, 1), 9, 9);
    g.UpdateWorldMatrix();
    ExpectPoint(g.GetTransPoint(1, 1), 1, 1);
}

TEST_F(GraphicsTest, CornersThatNearlyMeetAreDrawnAtOnePlace) {
    g.AddGravityPoint(10, 20, 100, 200);
    // Only 0.5 away from the first, this point is not kept on its own: (11, 21) leads to 100 and
    // not to 7, and 11.2 finds nothing although 10.5 is just 0.7 away.
    g.AddGravityPoint(10.5f, 20, 7, 7);
    ASSERT_TRUE(g.GetGravityPoint(11, 21));
    EXPECT_EQ(g.GetGravityPoint(11, 21)->To.X, 100);
    EXPECT_FALSE(g.GetGravityPoint(11.2f, 20));
    g.ClearGravityPoints();
    EXPECT_FALSE(g.GetGravityPoint(10, 20));
}

TEST_F(GraphicsTest, RenderModesTakeUpToTwoPasses) {
    using Passes = std::vector<std::array<int, 4>>; // ratios of picture and colour, of colour and alpha
    // 128 and 128 count as an even mix, with dst lowered to 127, and need one pass. 0 and 255
    // leave the target as it is and need none. 100 and 100 fall short of 255, so one pass darkens
    // the target with alpha 255 - 100 = 155 and another adds the picture.
    const struct {
        int op, src, dst;
        Passes passes;
    } cases[] = {
        {Graphics::OP_REPL, 128, 0, {{128, 0, 128, 255}}},
        {Graphics::OP_ADD, 128, 128, {{128, 127, 255, 128}}},
        {Graphics::OP_ADD, 255, 1, {{255, 0, 255, 255}}},
        {Graphics::OP_ADD, 0, 255, {}},
        {Graphics::OP_ADD, 0, 128, {{0, 128, 255, 127}}},
        {Graphics::OP_ADD, 100, 100, {{0, 100, 255, 155}, {100, 255, 255, 100}}},
        {Graphics::OP_SUB, 128, 255, {{128, 255, 255, 128}}},
    };
    for (const auto& example : cases) {
        g.SetRenderMode(example.op, example.src, example.dst);
        Passes passes;
        for (const RenderPass& pass : g.GetRenderPass()) passes.push_back({pass.src, pass.dst, pass.colorRatio, pass.alphaRatio});
        EXPECT_EQ(passes, example.passes) << example.op << ": " << example.src << ", " << example.dst;
    }
}

TEST_F(GraphicsTest, SqueezesWhatIsLaidOutForMoreRoom) {
    int x = 30, width = 60;
    g.BeginStretchArea(x, width, 120);
    EXPECT_EQ(x, 0);
    EXPECT_EQ(width, 120);
    // The layout now has 120 pixels for the real 60 that begin at 30, so its far end lands at 30 +
    // 120 * 60 / 120 = 90.
    ExpectPoint(PlaceOf({120, 0, 0}, {}), 90, 0);
    g.EndStretchArea();
    EXPECT_FALSE(Graphics::IsStretchArea());
    ExpectPoint(PlaceOf({120, 0, 0}, {}), 120, 0);
}

TEST_F(GraphicsTest, ANewContextClipsNoImages) {
    EXPECT_FALSE(Graphics().GetImageClip());
}

TEST_F(GraphicsTest, EndStateBringsBackWhatWasPushed) {
    g.SetRenderMode(Graphics::OP_ADD, 100, 155);
    g.SetBlendMode(Graphics::BLEND_LIGHT, 77);
    g.SetClip(1, 2, 30, 40);
    g.SetOrigin(3, 4);
    g.SetImageClip(5, 6, 7, 8);
    // EndState has to undo each push made from here on, both matrices included, and bring back the
    // clip, origin and modes set before.
    g.BeginState();
    g.PushRenderMode(Graphics::OP_REPL, 10, 0);
    g.PushBlendMode(Graphics::BLEND_COLOR, 1);
    g.PushClip(0, 0, 3, 3);
    g.PushClipEnable(false);
    g.PushOrigin(1, 1, true);
    g.PushMatrix(Matrix::Scale(2, 2));
    g.PushMatrix(Matrix::Scale(2, 2));
    g.PushRenderQueue(3);
    g.PushCulling(0, 0, 1, 1);
    g.PushImageClip(0, 0, 1, 1);
    g.PushImageExpand(2);
    g.SetColor(Graphics::RED);
    g.EndState();
    EXPECT_EQ(g.GetRenderModeSrcRatio(), 100);
    EXPECT_EQ(g.GetBlendColor(), 77);
    EXPECT_EQ(g.GetClip(), Rect(1, 2, 30, 40));
    EXPECT_TRUE(g.IsClipEnable());
    EXPECT_EQ(g.GetOriginFX(), 3);
    EXPECT_FALSE(g.CheckLocalMatrix());
    EXPECT_EQ(g.GetRenderQueue(), 0);
    EXPECT_TRUE(g.GetCulling().IsEmpty());
    EXPECT_EQ(g.GetImageClip()->X, 5);
    EXPECT_EQ(Graphics::GetImageExpand(), Graphics::DefaultImageExpand);
    EXPECT_EQ(g.GetColor(), Graphics::RED) << "set without a push";
    g.EndState();
    g.PopRenderMode();
    EXPECT_EQ(g.GetRenderModeSrcRatio(), 100) << "nothing is left to pop";
}

TEST_F(GraphicsTest, ClipsToWholePixels) {
    // Edges are cut to whole numbers, but one just short of the next counts as reaching it: 0.995
    // gives 1 and 10.995 gives 11, while 9.5 gives 9. The region holds left, top, right and
    // bottom.
    g.SetClip(0.995f, -0.5f, 10, 10);
    EXPECT_EQ(g.GetClipRegion(), Rectangle(1, 0, 11, 9));
    g.SetClip(0, 0, 50, 50);
    g.ClipRect(25, 25, 50, 50);
    EXPECT_EQ(g.GetClip(), Rect(25, 25, 25, 25));
    // With false the old clip is not saved, so the single PopClip goes back past both cuts. Areas
    // that do not meet leave an empty clip.
    g.ClipRect(90, 90, 5, 5, false);
    EXPECT_EQ(g.GetClip(), Rect(90, 90, 0, 0));
    g.PopClip();
    EXPECT_EQ(g.GetClip(), Rect(0, 0, 50, 50));
    g.PushMatrix(Matrix::Rotate(90));
    // Turned around its own corner, 20 by 30 becomes 30 by 20 and reaches to the left: x from 10
    // to 40, y from 10 to 30.
    g.SetClip(40, 10, 20, 30);
    EXPECT_EQ(g.GetClipRegion(), Rectangle(10, 10, 40, 30));
    g.ClipRect(40, 10, 10, 30);
    EXPECT_EQ(g.GetClip(), Rect(10, 10, 30, 10));
}

TEST_F(GraphicsTest, PacksColoursAndFindsAnchors) {
    // Each part is held within 0 to 255 before packing, or 300 and -5 would spill into their
    // neighbours.
    EXPECT_EQ(Graphics::GetColorOfRGB(300, -5, 128), int(0xFFFF0080));
    EXPECT_EQ(Graphics::GetColorOfRGB(1, 2, 3, 999), int(0xFF010203));
    EXPECT_EQ(Graphics::ColorToArgb({1, 0.5f, -0.3f, 1.2f}), int(0xFFFF7F00));
    const auto parts = Graphics::GetColorElements(int(0x80FF0102));
    EXPECT_EQ(parts.A, 128);
    EXPECT_EQ(parts.B, 2);

    constexpr int CENTER = Graphics::ANCHOR_CENTER, RIGHT = Graphics::ANCHOR_RIGHT, BOTTOM = Graphics::ANCHOR_BOTTOM;
    EXPECT_EQ(Graphics::GetAnchorPosition(10, 10, 5, 5, CENTER | BOTTOM), Point(8, 5, 0));
    // CENTER wins over RIGHT for x; without BOTTOM, y stays at 10.
    EXPECT_EQ(Graphics::GetAnchorPosition(10, 10, 5, 5, CENTER | RIGHT), Point(8, 10, 0));
    EXPECT_EQ(Graphics::GetAnchorPosition(0, 0, -5, 0, CENTER), Point(2, 0, 0));
    // Half of the width is cut to a whole number even here, 2.75 to 2, but the full height of 5.5
    // is taken off exactly.
    EXPECT_EQ(Graphics::GetAnchorPositionF(10, 10, 5.5f, 5.5f, CENTER | BOTTOM), PointF(8, 4.5f, 0));
}

TEST_F(GraphicsTest, TurnsDepthsIntoPlacesInTheDepthBuffer) {
    const MeshManager& meshMan = g.GetMeshManager();
    g.SetDepthOffset(2);
    g.SetDepth(3);
    // Offset and depth add up to 5, and each unit takes 100 off 750000.
    EXPECT_EQ(meshMan.CurrentDepth, 750000 - 500);
    EXPECT_EQ(g.GetDepth(), 3);
    g.PushDepthOffset(5);
    EXPECT_EQ(meshMan.CurrentDepth, 750000 - 700);
    g.PopDepthOffset();
    EXPECT_EQ(g.GetDepthOffset(), 2);
    g.GetMeshManager().SetDepth(100, true);
    EXPECT_EQ(meshMan.CurrentDepth, 1499900);
    // This returns to the smallest value reached above, that of the pushed offset, although the
    // offset is gone and a larger depth was set since.
    g.GetMeshManager().SetDepthFront();
    EXPECT_EQ(meshMan.CurrentDepth, 750000 - 700);
}

// Collected drawing, and the materials that it is sorted by.
class CollectedDrawingTest : public GraphicsTest {
protected:
    void SetUp() override {
        GraphicsTest::SetUp();
        // With true, figures are gathered into meshes until a flush, which Collected relies on.
        g.BeginGLRender(true);
    }
    // The two alphas choose how an image is sorted: 255 twice is opaque, 255 and 0 needs an alpha
    // test, 99 needs blending, and 99 beside 255 takes two materials.
    static Ref<Image> Make(int alpha, int otherAlpha) {
        auto texture = New<engine::Texture>(2, 1);
        texture->Pixels()[0].a = static_cast<std::uint8_t>(alpha);
        texture->Pixels()[1].a = static_cast<std::uint8_t>(otherAlpha);
        texture->Apply();
        return New<Image>(texture);
    }
    std::vector<int> Collected() {
        // The mesh still being filled must be closed first, or the latest figures would be missing
        // from the list.
        g.GetMeshManager().EndMesh();
        std::vector<int> materials;
        for (const auto& mesh : g.GetMeshManager().GetLayerMeshes()) materials.push_back(mesh.material->GetNameBits());
        return materials;
    }
};

TEST_F(CollectedDrawingTest, MaterialsSayHowSomethingIsDrawn) {
    const Ref<Image> opaque = Make(255, 255), tested = Make(255, 0), translucent = Make(99, 0), mixed = Make(99, 255);
    using Ids = std::vector<int>;
    // An opaque image at full strength has 65812; at strength 100 it has 276, which is 65536 less,
    // and its name loses "Unc". Adding with 255 and 0 is the same as replacing and shares that
    // material. 100 and 90 take two passes and so two materials.
    const struct {
        Ref<Image> image; // none: a shape
        int op, src, dst;
        Ids materials;
        const char* name;
    } cases[] = {
        {nullptr, Graphics::OP_REPL, 255, 0, {4}, "Zelun/ClippedShape"},
        {opaque, Graphics::OP_REPL, 255, 0, {65812}, "Zelun/Unc/ClippedTexture-Opaque"},
        {opaque, Graphics::OP_ADD, 255, 0, {65812}, "Zelun/Unc/ClippedTexture-Opaque"},
        {opaque, Graphics::OP_REPL, 100, 0, {276}, "Zelun/ClippedTexture-Opaque"},
        {tested, Graphics::OP_REPL, 255, 0, {66580}, "Zelun/Unc/ClippedTexture-Alpha"},
        {translucent, Graphics::OP_REPL, 255, 0, {66068}, "Zelun/Unc/ClippedTexture-Trans"},
        {mixed, Graphics::OP_REPL, 255, 0, {68628, 70164}, "Zelun/Unc/ClippedTexture-AlphaOT1"},
        {opaque, Graphics::OP_ADD, 100, 155, {8788}, "Zelun/ClippedTexture-Add0-Trans"},
        {opaque, Graphics::OP_ADD, 100, 255, {16980}, "Zelun/ClippedTexture-Add1-Trans"},
        {opaque, Graphics::OP_ADD, 100, 90, {33364, 16980}, "Zelun/ClippedTexture-Add2-Trans"},
        {opaque, Graphics::OP_SUB, 100, 155, {8852}, "Zelun/ClippedTexture-Sub0-Trans"},
    };
    for (const auto& c : cases) {
        g.SetRenderMode(c.op, c.src, c.dst);
        if (c.image)
            g.DrawImage(c.image, 0, 0);
        else
            g.FillRect(0, 0, 5, 5);
        EXPECT_EQ(Collected(), c.materials) << c.name;
        EXPECT_EQ(ShaderBuilder::GetName(c.materials[0]), c.name);
        g.FlushGLRender(false);
    }
    EXPECT_EQ(ShaderBuilder::GetName(ShaderBuilder::NAMEBIT_CLEAR_COLOR | ShaderBuilder::NAMEBIT_CLEAR_DEPTH),
              "Zelun/Clear/ColorDepth");
}

TEST(ShaderBuilderTest, WritesEveryShaderForDevelopers) {
    const test::DataFolder folder;
    std::set<int> variants;
    ShaderBuilder::GetVariants().Clone().ForEach(0, [&](int nameBits) { variants.insert(nameBits); });
    EXPECT_EQ(variants.size(), 1047u);
    // The second argument is joined to the node's values: 65808 | 4 is 65812, whose file must hold
    // exactly what GetCode returns.
    ShaderBuilder::OutputShaders(ShaderBuilder::Node({65792, 65808}), 4);
    const OptBytes file = Storage::Read(Storage::MEDIA_DATAFOLDER, false, "shader/Zelun/Unc/ClippedTexture-Opaque.shader");
    ASSERT_TRUE(file);
    EXPECT_EQ(std::string(file->begin(), file->end()), ShaderBuilder::GetCode(65812));
}

TEST_F(CollectedDrawingTest, DrawsByLayerQueueAndMaterial) {
    const Ref<Image> opaque = Make(255, 255), tested = Make(255, 0);
    // Layer 1 is filled first but comes out last, and within it the opaque image moves ahead of
    // the tested one.
    g.GetMeshManager().CurrentDepthLayer = 1;
    g.DrawImage(tested, 0, 0);
    g.DrawImage(opaque, 0, 0);
    g.GetMeshManager().CurrentDepthLayer = 0;
    g.DrawImage(tested, 0, 0);
    // The raised queue outweighs the material order: in layer 0 the opaque image comes after the
    // tested one.
    g.PushRenderQueue(1000);
    g.DrawImage(opaque, 0, 0);
    g.PopRenderQueue();
    EXPECT_EQ(Collected(), (std::vector<int>{66580, 65812, 65812, 66580}));
}

TEST_F(CollectedDrawingTest, ImagesThatWereDisposedAreNotDrawn) {
    const Ref<Image> image = Make(255, 255);
    g.DrawImage(image, 0, 0);
    // The collected mesh still refers to this image, so the flush has to leave that mesh out.
    image->Dispose();
    EXPECT_TRUE(g.GetMeshManager().CheckBrokenMesh());
    g.FlushGLRender(false);
    // Rows count from the bottom, so this is where the image's upper left pixel would be.
    EXPECT_EQ(PixelAt(0, 159), (engine::Pixel{0, 0, 0, 255}));
    EXPECT_FALSE(g.GetMeshManager().CheckBrokenMesh());
}

} // namespace
} // namespace lumistra
