// All shaders as text, for a developer who wants to look at them.

#include "graphics/backend/ShaderBuilder.h"
#include "services/Storage.h"

namespace lumistra {

std::string ShaderBuilder::GetCode(int nameBits) {
    // In the order of engine::Blend and engine::Depth.
    static constexpr const char* BLENDS[] = {"off", "mix", "add", "darken", "subtract", "subtract and mix", "keeps the picture"};
    static constexpr const char* DEPTHS[] = {"off", "test", "test and write", "write always"};
    const engine::DrawState state = GetState(nameBits);
    std::string code = "shader \"" + GetName(nameBits) + "\" {\n";
    const auto add = [&code](const std::string& name, const std::string& value) { code += "\t" + name + ": " + value + "\n"; };
    add("queue", std::to_string(GetRenderQueue(nameBits)));
    add("blend", BLENDS[static_cast<int>(state.blend)]);
    add("depth", DEPTHS[static_cast<int>(state.depth)]);
    if (state.alphaMin > 0) add("alpha", "from " + std::to_string(state.alphaMin));
    if (state.alphaMax < 1) add("alpha", "to " + std::to_string(state.alphaMax));
    if (nameBits & NAMEBIT_SETCLIP) add("clip", nameBits & NAMEBIT_MASKMODE ? "cuts a hole" : "marks");
    if (nameBits & NAMEBIT_USECLIP) add("clip", "inside");
    if (nameBits & NAMEBIT_CLEAR_STENCIL) add("clip", "clears");
    const std::string picture = nameBits & NAMEBIT_BLEND ? "mix(picture, blendColor * picture.a, blendAlpha)" : "picture";
    const std::string tinted = nameBits & NAMEBIT_UNTICOLOR ? picture : picture + " * color";
    add("pixel", nameBits & NAMEBIT_TEXTURE ? tinted : "color");
    return code + "}";
}

ShaderBuilder::Node& ShaderBuilder::Node::Add(const Node& node) {
    Nodes.push_back(node);
    Nodes.back().Parent = this;
    return Nodes.back();
}

ShaderBuilder::Node& ShaderBuilder::Node::Add(const std::list<Node>& nodes) {
    std::list<Node> copies = nodes; // they may be the present children
    Nodes.swap(copies);
    for (Node& child : Nodes) child.Parent = this;
    return *this;
}

Ptr<ShaderBuilder::Node> ShaderBuilder::Node::Top() {
    Ptr<Node> top = this;
    while (top->Parent) top = top->Parent;
    return top;
}

void ShaderBuilder::Node::ForEach(int flag, const std::function<void(int)>& visit) const {
    for (const int own : Flags) {
        for (const Node& child : Nodes) child.ForEach(flag | own, visit);
        if (Nodes.empty()) visit(flag | own);
    }
}

// Each Add goes one level down:
//     the clears
//     drawn at once or not; with an image or without
//         marks the clip, or cuts a hole into it
//         in the clip or not; with a colour, its own colours, or neither
//             adds or darkens, in three ways; drawn later, for the pixels that are asked for
//             replaces the picture or not; as above, and also with both types at once, which no figure has
ShaderBuilder::Node ShaderBuilder::GetVariants() {
    using Flags = std::vector<int>;
    const Flags clears{NAMEBIT_CLEAR_COLOR, NAMEBIT_CLEAR_DEPTH, NAMEBIT_CLEAR_STENCIL}, operators{NAMEBIT_ADD, NAMEBIT_SUB},
        indices{NAMEBIT_INDEX0, NAMEBIT_INDEX1, NAMEBIT_INDEX2}, types{0, NAMEBIT_TRANSPARENT, NAMEBIT_ALPHATEST},
        orders{0, NAMEBIT_OPATRANS1, NAMEBIT_OPATRANS2};
    Node root;
    root.Add(clears).Add(clears).Add(clears);
    for (const int gui : {NAMEBIT_GUI, 0}) {
        Node& figure = root.Add(Flags{gui}).Add(Flags{0, NAMEBIT_TEXTURE});
        figure.Add(Flags{NAMEBIT_SETCLIP}).Add(Flags{0, NAMEBIT_MASKMODE});
        Node& look = figure.Add(Flags{0, NAMEBIT_USECLIP}).Add(Flags{0, NAMEBIT_BLEND, NAMEBIT_UNTICOLOR});
        Node& mixed = look.Add(operators).Add(indices);
        Node& plain = look.Add(Flags{NAMEBIT_OPAQUE, 0});
        if (gui) continue;
        mixed.Add(types).Add(orders);
        plain.Add(types).Add(types).Add(orders);
    }
    return root;
}

void ShaderBuilder::OutputShaders() {
    OutputShaders(GetVariants(), 0);
}

void ShaderBuilder::OutputShaders(const Node& node, int flag) {
    node.ForEach(flag, [](int nameBits) {
        const std::string file = "shader/" + GetName(nameBits) + ".shader";
        Storage::Write(Storage::MEDIA_DATAFOLDER, false, file, Bytes(AsBytes(GetCode(nameBits))));
    });
}

} // namespace lumistra
