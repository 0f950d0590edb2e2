/*
 * Draws squares into a kept mesh and checks that a record takes out just the squares drawn between
 * its begin and its end, while the others keep their order. A square is known by its x place, read
 * back from the vertices, so the tests compare lists such as 10, 30, 40. A record is good only for
 * the mesh it was made in.
 */
#include "graphics/backend/MeshRecord.h"

#include "graphics/backend/MeshManager.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "tests/engine/DrawingTest.h"

namespace lumistra {
namespace {

class MeshRecordTest : public engine::DrawingTest {
protected:
    // A square of its own, drawn under a record.
    Ref<MeshRecord> Draw(int x) {
        layer.BeginMeshRecord();
        layer.FillRect(static_cast<float>(x), 0, 5, 5, Graphics::WHITE);
        return layer.EndMeshRecord();
    }
    std::vector<float> Places() {
        MeshManager& meshMan = layer.GetMeshManager();
        meshMan.EndAlterRender();
        std::vector<float> places;
        for (const auto& mesh : meshMan.GetLayerMeshes()) {
            const MeshBuilder::Group& group = *mesh.layer->groups[0];
            // A square has four vertices, so every fourth one begins a new square.
            for (int i = 0; i < group.vertexCount; i += 4) places.push_back(group.vertices[i].x);
        }
        return places;
    }

    Graphics layer{New<Image>(New<engine::Texture>(64, 64))};
};

TEST_F(MeshRecordTest, TakesItsOwnDrawingOutOfAKeptLayer) {
    const Ref<MeshRecord> a = Draw(10), b = Draw(20), c = Draw(30);
    layer.FillRect(40, 0, 5, 5);
    EXPECT_TRUE(b->Delete());
    EXPECT_TRUE(layer.GetMeshManager().AlterStaticMesh());
    EXPECT_EQ(Places(), (std::vector<float>{10, 30, 40}));
    EXPECT_FALSE(b->Delete()) << "what came in its place stays";
    // The combined record covers both squares, so c has nothing left to take out afterwards.
    EXPECT_TRUE(MeshRecord::Combine(a, c)->Delete());
    EXPECT_FALSE(c->Delete());
    EXPECT_EQ(Places(), (std::vector<float>{40}));

    // A quad can be taken out without a record, also one that a record holds among others.
    layer.BeginMeshRecord();
    for (const int x : {50, 60, 70}) layer.FillRect(static_cast<float>(x), 0, 5, 5, Graphics::WHITE);
    const Ref<MeshRecord> three = layer.EndMeshRecord();
    layer.FillRect(80, 0, 5, 5);
    // Six indices make a square, so index 13 lies in the third one: of 40, 50, 60, 70 and 80 it
    // takes out 60.
    layer.GetMeshManager().GetLayerMeshes()[0].layer->Current()->RemoveIndex(2 * 6 + 1);
    EXPECT_EQ(Places(), (std::vector<float>{40, 50, 70, 80}));
    three->Delete();
    EXPECT_EQ(Places(), (std::vector<float>{40, 80}));

    const Ref<MeshRecord> old = Draw(50);
    // A new mesh begins here, so the place that the record remembers must not match anything in
    // it.
    layer.GetMeshManager().BeginMesh();
    EXPECT_FALSE(old->Delete());
    EXPECT_EQ(MeshRecord::Combine(nullptr, nullptr), nullptr);
}

} // namespace
} // namespace lumistra
