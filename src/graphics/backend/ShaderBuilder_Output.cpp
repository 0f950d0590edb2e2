// All shaders as text, for a developer who wants to look at them.

#include "graphics/backend/ShaderBuilder.h"
#include "services/Storage.h"

#include <algorithm>

namespace lumistra {

std::string ShaderBuilder::GetCode(int nameBits) {
    static constexpr const char* BLENDS[] = {"off", "mix", "add", "darken", "subtract", "subtract and mix", "keeps the picture"};
    static constexpr const char* DEPTHS[] = {"off", "test", "test and write", "write always"};
    const engine::DrawState state = GetState(nameBits);
    const bool isClear = nameBits & NAMEBIT_CLEAR, isMark = nameBits & NAMEBIT_SETCLIP;
    std::string code = "shader \"" + GetName(nameBits) + "\" {\n";
    const auto add = [&code](const std::string& name, const std::string& value) { code += "\t" + name + ": " + value + "\n"; };
    add("queue", std::to_string(GetRenderQueue(nameBits)));
    if (isClear) {
        add("clears", GetName(nameBits).substr(GetName(nameBits).rfind('/') + 1));
        return code + "}";
    }
    add("blend", isMark ? "keeps the picture" : BLENDS[static_cast<int>(state.blend)]);
    add("depth", DEPTHS[static_cast<int>(state.depth)]);
    if (state.alphaMin > 0) add("alpha", "from " + std::to_string(state.alphaMin));
    if (state.alphaMax < 1) add("alpha", "to " + std::to_string(state.alphaMax));
    if (isMark) add("clip", nameBits & NAMEBIT_MASKMODE ? "cuts a hole" : "marks");
    if (nameBits & NAMEBIT_USECLIP) add("clip", "inside");
    const std::string picture = nameBits & NAMEBIT_BLEND ? "mix(picture, blendColor * picture.a, blendAlpha)" : "picture";
    add("pixel", !(nameBits & NAMEBIT_TEXTURE) ? "color" : nameBits & NAMEBIT_UNTICOLOR ? picture : picture + " * color");
    return code + "}";
}

std::vector<int> ShaderBuilder::GetVariants() {
    using Ids = std::vector<int>;
    const auto with = [](const Ids& ids, const Ids& flags) {
        Ids combined;
        for (const int id : ids) {
            for (const int flag : flags) combined.push_back(id | flag);
        }
        return combined;
    };
    const Ids clears{NAMEBIT_CLEAR_COLOR, NAMEBIT_CLEAR_DEPTH, NAMEBIT_CLEAR_STENCIL},
        types{0, NAMEBIT_TRANSPARENT, NAMEBIT_ALPHATEST}, orders{0, NAMEBIT_OPATRANS1, NAMEBIT_OPATRANS2};
    Ids all = with(with(clears, clears), clears);
    const auto add = [&all](const Ids& ids) { all.insert(all.end(), ids.begin(), ids.end()); };
    for (const int gui : {0, NAMEBIT_GUI}) {
        const Ids figures = with({gui}, {0, NAMEBIT_TEXTURE});
        add(with(figures, {NAMEBIT_SETCLIP, NAMEBIT_SETCLIP | NAMEBIT_MASKMODE}));
        const Ids looks = with(with(figures, {0, NAMEBIT_USECLIP}), {0, NAMEBIT_BLEND, NAMEBIT_UNTICOLOR});
        const Ids plain = with(looks, {0, NAMEBIT_OPAQUE});
        const Ids mixed = with(with(looks, {NAMEBIT_ADD, NAMEBIT_SUB}), {NAMEBIT_INDEX0, NAMEBIT_INDEX1, NAMEBIT_INDEX2});
        add(gui ? plain : with(with(with(plain, types), types), orders));
        add(gui ? mixed : with(with(mixed, types), orders));
    }
    std::sort(all.begin(), all.end());
    all.erase(std::unique(all.begin(), all.end()), all.end());
    return all;
}

void ShaderBuilder::OutputShaders(std::span<const int> ids) {
    for (const int id : ids) {
        Storage::Write(Storage::MEDIA_DATAFOLDER, false, "shader/" + GetName(id) + ".shader", Bytes(AsBytes(GetCode(id))));
    }
}

} // namespace lumistra
