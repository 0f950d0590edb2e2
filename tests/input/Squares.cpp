/*
 * Writes a tiny picture archive in memory and makes it the framework's resource. It holds one
 * animation, one image and two lists that lead from ids to file names; the animation list sends
 * every id to the same file. The archive is loaded completely before it is handed over, and the
 * destructor takes it away again.
 */
#include "tests/input/Squares.h"

#include "engine/PictureCodec.h"
#include "graphics/context/Graphics.h"
#include "graphics/sprite/SebFile.h"
#include "tests/support/Samples.h"

namespace lumistra::test {

using R::Library::Vuvevuvu;

Squares::Squares() {
    constexpr int SIDE = 80;
    SebFile file;
    file.frameCount = 8;
    // One empty layer, which the loop fills.
    file.layers = {{}};
    for (int frame = 0; frame < file.frameCount; ++frame) {
        // An offset of -40 with a side of 80 puts the middle of the square on the point where it
        // is drawn.
        file.layers[0].push_back({.FrameNo = frame,
                                  .TexId = Sprite::TEXID_FRECT,
                                  .W = SIDE,
                                  .H = SIDE,
                                  .X = -SIDE / 2,
                                  .Y = -SIDE / 2,
                                  .Color = Graphics::RED});
    }
    std::string list;
    // The last id is included; an animation with a higher number would need a longer list.
    for (int i = 0; i <= Vuvevuvu::REVIEW; ++i) list += std::to_string(i) + "\ta.seb\n";
    Array<engine::Pixel> red(SIDE * SIDE);
    std::ranges::fill(red, engine::Pixel{255, 0, 0, 255});
    const Ref<ResourceManager> resource = New<ResourceManager>();
    resource->Load(samples::Archive({{"seb.inf", list},
                                     {"a.seb", std::string(AsText(file.Write()))},
                                     {"img.inf", std::to_string(Vuvevuvu::IMG_TOUCH_EFFECT) + "\tripple.png"},
                                     {"ripple.png", std::string(AsText(engine::EncodePng({SIDE, SIDE, red, true})))}}));
    Vuvevuvu::SetResource(resource);
}

} // namespace lumistra::test
