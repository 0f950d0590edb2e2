#pragma once
// What a drawing call asks of the GPU, condensed to flags. Graphics fills one in from its modes. The flags are the
// identity of a shader: MaterialManager tells materials apart by them, and they say in which order materials are drawn and how.

#include "core/Color.h"
#include "core/Ref.h"
#include "graphics/backend/Material.h"

#include <functional>
#include <list>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace lumistra {

class Graphics;

class ShaderBuilder {
public:
    static constexpr float VISIBLE = 0.01f, OPAQUE = 0.99f; // from these alphas on, of 1
    static constexpr int WHOLE = 255;                       // the ratios of a render mode count up to it

    // A clear has no other flags, and SETCLIP only GUI, TEXTURE and MASKMODE beside it.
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
         untiColor = false, clearDepth = false, clearColor = false, clearStencil = false;
    int renderOperator = 0, renderSrcAlpha = WHOLE, renderDstAlpha = 0; // the render mode, or that of one pass
    int alphaType = -1;                                                 // an ALPHATYPE_* of Image, or none
    // Which pixels of an image with opaque and translucent ones are drawn.
    static constexpr int ALL_PIXELS = -1, OPAQUE_HALF = 1, OTHER_HALF = 2;
    int opaTransOrder = ALL_PIXELS;

    ShaderBuilder() = default;
    explicit ShaderBuilder(const Graphics& g); // as its modes and its clip say
    struct DrawCall {
        Ptr<Image> image = {};               // none: a shape
        std::span<const ColorF> colors = {}; // of the vertices; white without any
        float alpha = 1;                     // of the vertices together
        bool clipRegion = false;             // marks the clip instead of drawing
        int opaTransOrder = ALL_PIXELS;
        bool clearDepth = false, clearColor = false, clearStencil = false; // clears what it covers instead
    };
    void Init(const Graphics& g, const DrawCall& call); // in the whole render mode; Graphics fills one in for each pass
    // Settles the flags that depend on each other, once everything else is known: the alpha of the vertices, and whether they
    // leave the image its own colours.
    void Settle(float alpha, bool isPlain);
    void SetHalf(int order);
    Material::Tint GetTint(const Graphics& g, Ptr<Image> image) const;

    int GetNameId() const;
    std::string GetName() const { return GetName(GetNameId()); }
    static std::string GetName(int nameBits);
    friend bool operator==(const ShaderBuilder& builder, std::string_view name) { return builder.GetName() == name; }

    // How vertices are drawn; clip and texture are the caller's.
    static engine::DrawState GetState(int nameBits);
    static int GetRenderQueue(int nameBits);
    Ref<const Shader> ToShader() const { return ToShader(GetNameId()); }
    static Ref<const Shader> ToShader(int nameBits);

    // For a developer: the same as text, and a file with it in the data folder for each shader that drawing can ask for.
    std::string GetCode() const { return GetCode(GetNameId()); }
    static std::string GetCode(int nameBits);
    class Node;
    static Node GetVariants();
    static void OutputShaders();
    static void OutputShaders(const Node& node, int flag); // flag holds what the nodes above it add

private:
    int GetOperatorBits() const;
};

// Combinations of flags, as a tree: each way from the top to a leaf takes one of the alternatives of every node that it passes.
class ShaderBuilder::Node {
public:
    explicit Node(std::vector<int> flags = {}) : Flags(flags.empty() ? std::vector{0} : std::move(flags)) {}
    Node(const Node& node) : Flags(node.Flags), Parent(node.Parent) { Add(node.Nodes); }
    Node& operator=(const Node&) = delete;

    Node Clone() const { return *this; }
    Node& Add(std::vector<int> flags) { return Add(Node(std::move(flags))); } // gives the new child
    Node& Add(const Node& node);                                              // gives the copy that became a child
    Node& Add(const std::list<Node>& nodes);                                  // copies in place of the children; gives this node
    Ptr<Node> Top();

    // Once for each combination, some of which are equal.
    void ForEach(int flag, const std::function<void(int nameBits)>& visit) const;

    const std::vector<int> Flags;
    std::list<Node> Nodes;
    Ptr<Node> Parent;
};

} // namespace lumistra
