// Texts as pictures of the platform's own text renderer.

#include "base/ByteArrayInputStream.h"
#include "graphics/image/Image.h"
#include "native/ZelunPlugin.h"
#include "services/StreamUtil.h"

namespace lumistra {

Ref<Image> ZelunPlugin::MakeFontTexture(const std::string& text, std::int32_t color, int size) {
    return MakeFontTexture(native::Ask<OptBytes>("makeFontTexture", std::nullopt, text, color, size));
}

Ref<Image> ZelunPlugin::MakeFontTextureBold(const std::string& text, std::int32_t color, int size, int outlineWidth,
                                            int outlineQuality) {
    return MakeFontTexture(
        native::Ask<OptBytes>("makeFontTextureBold", std::nullopt, text, color, size, outlineWidth, outlineQuality));
}

// Width, height, then a packed colour for each pixel, the top row first.
Ref<Image> ZelunPlugin::MakeFontTexture(const OptBytes& data) {
    // No answer or an empty one means no picture and gives null; an answer that has begun but is
    // too short throws below.
    if (!data || data->IsEmpty()) return nullptr;
    ByteArrayInputStream stream(*data);
    const int width = StreamUtil::ReadInt(stream), height = StreamUtil::ReadInt(stream);
    // Dividing the remaining bytes avoids the product of width and height, which could overflow.
    // With 100 bytes left there are 25 pixels, so a width of 10 allows a height of at most 2. The
    // check must come before the array is made from these numbers.
    if (width < 1 || height < 1 || height > stream.Available() / 4 / width) throw EOFException("the drawn text is incomplete");
    Array<std::int32_t> pixels(width * height);
    for (std::int32_t& pixel : pixels) pixel = StreamUtil::ReadInt(stream);
    const Ref<Image> image = Image::CreateImage(width, height, Image::Format::ARGB32);
    image->SetARGBPixels(0, 0, width, height, pixels);
    return image;
}

SizeF ZelunPlugin::GetFontTextureSize(const std::string& text, int size) {
    const OptBytes data = native::Ask<OptBytes>("getFontTextureSize", std::nullopt, text, size);
    if (!data) throw NotSupportedException("the platform measures no texts");
    ByteArrayInputStream stream(*data);
    // The width is read in a statement of its own because C++ does not fix the order in which
    // arguments are evaluated, and the stream holds it first.
    const float width = StreamUtil::ReadFloat(stream);
    return SizeF(width, StreamUtil::ReadFloat(stream));
}

} // namespace lumistra
