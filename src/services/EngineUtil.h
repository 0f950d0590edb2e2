#pragma once
// Small services of the engine under the names that the framework uses.

#include "core/Array.h"
#include "engine/Texture.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace lumistra {

class EngineUtil {
public:
    // Whether the running engine is at least of this version; only the numbers that both texts have are compared.
    static bool CheckEngineVersion(std::string_view version);
    static void CaptureScreenshot(const std::string& path); // of the next picture
    static Bytes EncodeToPNG(const engine::Texture& texture);
    static bool LoadImage(engine::Texture& texture, std::span<const std::uint8_t> data); // the texture takes the picture's size
    static bool Resize(engine::Texture& texture, int width, int height);
    static long long GetScriptHeapSize() { return 0; }
    static long long GetScriptUsedSize() { return 0; }
};

} // namespace lumistra
