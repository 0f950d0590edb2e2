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
    static constexpr int NAMEBIT_GUI = 1;                     // drawn at once
    static constexpr int NAMEBIT_SETCLIP = 2;                 // marks the clip instead of drawing
    static constexpr int NAMEBIT_USECLIP = 4;                 // only inside the clip
    static constexpr int NAMEBIT_MASKMODE = 8;                // the mark cuts a hole
    static constexpr int NAMEBIT_TEXTURE = 16;                // with an image
    static constexpr int NAMEBIT_BLEND = 32;                  // mixed with a colour
    static constexpr int NAMEBIT_ADD = 64, NAMEBIT_SUB = 128; // how colours meet the picture, by the index bits
    static constexpr int NAMEBIT_OPAQUE = 256;                // replaces the picture
    static constexpr int NAMEBIT_TRANSPARENT = 512;           // drawn after everything else, and hides nothing
    static constexpr int NAMEBIT_ALPHATEST = 1024;            // pixels are there or not
    static constexpr int NAMEBIT_OPATRANS1 = 2048;            // only the opaque pixels
    static constexpr int NAMEBIT_OPATRANS2 = 4096;            // only the others
    static constexpr int NAMEBIT_INDEX0 = 8192, NAMEBIT_INDEX1 = 16384, NAMEBIT_INDEX2 = 32768; // mix, add, darken
    static constexpr int NAMEBIT_UNTICOLOR = 65536;                                             // in the image's own colours
    static constexpr int NAMEBIT_CLEAR_COLOR = 131072, NAMEBIT_CLEAR_DEPTH = 262144, NAMEBIT_CLEAR_STENCIL = 524288;
    static constexpr int NAMEBIT_CLEAR = NAMEBIT_CLEAR_COLOR | NAMEBIT_CLEAR_DEPTH | NAMEBIT_CLEAR_STENCIL;

    bool setClip = false, useClip = false, maskMode = false, useTexture = false, useBlendColor = false, isGUI = false,
         untiColor = false;
    int renderOperator = 0, renderSrcAlpha = 255, renderDstAlpha = 0; // the render mode of Graphics
    int alphaType = -1;                                               // an ALPHATYPE_* of Image, or none
    int opaTransOrder = -1; // of an image with opaque and translucent pixels: 1 for those, 2 for these

    // Settles the flags that depend on each other, once everything else is known: the alpha of the vertices, and whether they
    // leave the image its own colours. An image with both kinds of pixels gets order 1 where they must be drawn one after the
    // other; the caller asks for the second half then.
    void SetColors(float alpha, bool isPlain);
    void SetHalf(int order);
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
