#pragma once
// What a drawing call asks of the GPU, condensed to flags. They are the identity of a shader: materials are told apart by
// them, and they say in which order materials are drawn and how.

#include "engine/Renderer.h"

#include <span>
#include <string>
#include <vector>

namespace lumistra {

class ShaderBuilder {
public:
    static constexpr int NAMEBIT_GUI = 1,                                      // drawn at once
        NAMEBIT_SETCLIP = 2,                                                   // marks the clip instead of drawing
        NAMEBIT_USECLIP = 4,                                                   // only inside the clip
        NAMEBIT_MASKMODE = 8,                                                  // the mark cuts a hole
        NAMEBIT_TEXTURE = 16,                                                  // with an image
        NAMEBIT_BLEND = 32,                                                    // mixed with a colour
        NAMEBIT_ADD = 64, NAMEBIT_SUB = 128,                                   // how colours meet the picture, by the index bits
        NAMEBIT_OPAQUE = 256,                                                  // replaces the picture
        NAMEBIT_TRANSPARENT = 512,                                             // drawn after everything else, and hides nothing
        NAMEBIT_ALPHATEST = 1024,                                              // pixels are there or not
        NAMEBIT_OPATRANS1 = 2048,                                              // only the opaque pixels
        NAMEBIT_OPATRANS2 = 4096,                                              // only the others
        NAMEBIT_INDEX0 = 8192, NAMEBIT_INDEX1 = 16384, NAMEBIT_INDEX2 = 32768, // mix, add, darken
        NAMEBIT_UNTICOLOR = 65536,                                             // in the image's own colours
        NAMEBIT_CLEAR_COLOR = 131072, NAMEBIT_CLEAR_DEPTH = 262144, NAMEBIT_CLEAR_STENCIL = 524288,
                         NAMEBIT_CLEAR = NAMEBIT_CLEAR_COLOR | NAMEBIT_CLEAR_DEPTH | NAMEBIT_CLEAR_STENCIL;

    bool setClip = false, useClip = false, maskMode = false, useTexture = false, useBlendColor = false, isGUI = false,
         untiColor = false;
    int renderOperator = 0, renderSrcAlpha = 255, renderDstAlpha = 0; // as Graphics has them
    int alphaType = -1;                                               // an ALPHATYPE_* of Image, or none
    int opaTransOrder = -1; // 1 for the opaque, 2 for the other pixels of an image that has both

    // Settles the flags that depend on each other, once everything else is known: the alpha of the vertices, and whether they
    // leave the image its own colours. An image with opaque and translucent pixels gets the order 1 where it needs both.
    void SetColors(float alpha, bool isPlain);
    int GetNameId() const;
    static std::string GetName(int nameBits);

    // How vertices are drawn; clip and texture are the caller's.
    static engine::DrawState GetState(int nameBits);
    // Materials are drawn by ascending numbers.
    static constexpr int QUEUE_GEOMETRY = 2000, QUEUE_ALPHATEST = 2450, QUEUE_TRANSPARENT = 3000;
    static int GetRenderQueue(int nameBits);

    // For a developer: the same as text, and a file with it in the data folder for each shader that drawing can ask for.
    static std::string GetCode(int nameBits);
    static std::vector<int> GetVariants();
    static void OutputShaders() { OutputShaders(GetVariants()); }
    static void OutputShaders(std::span<const int> ids);

private:
    int GetOperatorBits() const;
};

} // namespace lumistra
