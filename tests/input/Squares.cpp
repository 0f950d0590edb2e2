#include "tests/input/Squares.h"

#include "graphics/context/Graphics.h"
#include "graphics/sprite/SebFile.h"
#include "tests/support/Samples.h"

namespace lumistra::test {

using R::Library::Vuvevuvu;

Squares::Squares() {
    SebFile file;
    file.frameCount = 8;
    file.layers = {{}};
    for (int frame = 0; frame < file.frameCount; ++frame) {
        file.layers[0].push_back(
            {.FrameNo = frame, .TexId = Sprite::TEXID_FRECT, .W = 80, .H = 80, .X = -40, .Y = -40, .Color = Graphics::RED});
    }
    std::string list;
    for (int i = 0; i <= Vuvevuvu::REVIEW; ++i) list += std::to_string(i) + "\ta.seb\n";
    const Ref<ResourceManager> resource = New<ResourceManager>();
    resource->Load(samples::Archive({{"seb.inf", list}, {"a.seb", std::string(AsText(file.Write()))}}));
    Vuvevuvu::SetResource(resource);
}

} // namespace lumistra::test
