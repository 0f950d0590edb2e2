// A component takes its values from a text among the resources, and hands them to its properties when it starts.

#include "app/InterfaceBase.h"
#include "base/Rect.h"
#include "tests/app/TestApplication.h"

namespace lumistra::test {
namespace {

struct ZelunLampInterface : InterfaceBase<ZelunLampInterface> {
    static constexpr const char* TYPE_NAME = "ZelunLampInterface";

    TypeInfo GetTypeInfo() override {
        TypeInfo type{.module = "test", .name = TYPE_NAME};
        type.fields = {Field("watts_", watts_), Field("isLit_", isLit_), Field("shade_", shade_), Field("color_", color_)};
        // The setters only count their calls and capture this, so the component must outlive the
        // type information. There is one for each of the four fields, which is why four calls are
        // expected later.
        for (const char* name : {"Watts", "IsLit", "Shade", "Color"})
            type.properties.push_back({.name = name, .get = {}, .set = [this](const std::any&) { ++handedOver; }});
        return type;
    }

    int watts_ = 0, handedOver = 0;
    bool isLit_ = false;
    RectF shade_;
    ColorF color_;
};

TEST_F(ApplicationTest, ComponentsTakeTheirValuesFromAText) {
    // The resource must exist before Instantiate. isLit_ is given twice and has to end up true.
    host->folder.AddResource("SerializedObjects/ZelunLampInterface",
                             "watts_ = 40\nisLit_ = yes\nisLit_ = TRUE\n"
                             "shade_ = x: 1.5 y: 2 width: 30 height: 40\ncolor_ = -16776961");
    ZelunLampInterface& lamp = ZelunLampInterface::Instantiate();
    EXPECT_EQ(ZelunLampInterface::Name(), "Lamp");
    // Instantiating hands nothing over yet; the setters run after Start, within the next frames.
    EXPECT_EQ(lamp.handedOver, 0);
    Start();
    host->Frames(2);
    EXPECT_EQ(lamp.handedOver, 4);
    EXPECT_EQ(lamp.watts_, 40);
    EXPECT_TRUE(lamp.isLit_);
    EXPECT_EQ(lamp.shade_, RectF(1.5f, 2, 30, 40));
    // -16776961 is 0xFF0000FF: alpha 255, red 0, green 0, blue 255, hence opaque blue.
    EXPECT_EQ(lamp.color_, (ColorF{0, 0, 1, 1}));
}

} // namespace
} // namespace lumistra::test
