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
    std::size_t i = version.find_first_not_of(" \t");
    for (; i < version.size() && (version[i] == '.' || (version[i] >= '0' && version[i] <= '9')); ++i) {
        if (version[i] == '.')
            numbers.push_back(0);
        else
            numbers.back() = numbers.back() * 10 + (version[i] - '0');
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
