#include "services/EngineUtil.h"

#include "engine/Device.h"
#include "engine/PictureCodec.h"
#include "engine/Screen.h"
#include "services/Config.h"
#include "services/Log.h"

#include <vector>

namespace lumistra {

namespace {

std::vector<int> Numbers(std::string_view version) {
    std::vector<int> numbers(1);
    version.remove_prefix(std::min(version.find_first_not_of(" \t"), version.size()));
    for (const char sign : version) {
        if (sign == '.')
            numbers.push_back(0);
        else if (sign >= '0' && sign <= '9')
            numbers.back() = numbers.back() * 10 + (sign - '0');
        else
            break; // such as "beta"
    }
    return numbers;
}

} // namespace

bool EngineUtil::CheckEngineVersion(std::string_view version) {
    const std::vector<int> running = Numbers(engine::Device::Version()), asked = Numbers(version);
    for (std::size_t i = 0; i < std::min(running.size(), asked.size()); ++i) {
        if (running[i] != asked[i]) return running[i] > asked[i];
    }
    return true;
}

void EngineUtil::CaptureScreenshot(const std::string& path) {
    if (Config::PRINT) Log::Info("Screen::Capture " + path);
    engine::Screen::Capture(path);
}

Bytes EngineUtil::EncodeToPNG(const engine::Texture& texture) {
    return engine::EncodePng({texture.Width(), texture.Height(), texture.Pixels(), texture.HasAlpha()});
}

bool EngineUtil::LoadImage(engine::Texture& texture, std::span<const std::uint8_t> data) {
    std::optional<engine::Picture> picture = engine::DecodePicture(data);
    if (!picture) return false;
    texture.SetPixels(picture->width, picture->height, std::move(picture->pixels));
    return true;
}

bool EngineUtil::Resize(engine::Texture& texture, int width, int height) {
    if (width < 1 || height < 1) return false;
    texture.Resize(width, height);
    return true;
}

} // namespace lumistra
