#pragma once
// A way of drawing that has a name, without the image: a Material joins the two. ShaderBuilder makes one for each combination of
// its flags; callers may have others.

#include "core/Ref.h"
#include "engine/Renderer.h"

#include <string>

namespace lumistra {

struct Shader : Object {
    // Materials are drawn by ascending numbers.
    static constexpr int QUEUE_GEOMETRY = 2000, QUEUE_ALPHATEST = 2450, QUEUE_TRANSPARENT = 3000;
    static constexpr int NO_BITS = -1;

    // The values that a shader takes: how the image's colours change before those of the vertices multiply them.
    struct Tint {
        engine::Pixel blendColor{255, 255, 255, 255};
        float blendAlpha = 0;
        bool isGray = false;

        void Apply(engine::DrawState& state) const {
            state.blendColor = blendColor;
            state.blendAlpha = blendAlpha;
            state.isGray = isGray;
        }
        friend bool operator==(const Tint&, const Tint&) = default;
    };

    std::string name;
    int renderQueue = QUEUE_GEOMETRY;
    engine::DrawState state; // without texture and clip
    bool useClip = false;    // only inside the clip of the context
    bool untiColor = false;  // in the image's own colours
    int nameBits = NO_BITS;  // the flags that it was made of
};

} // namespace lumistra
