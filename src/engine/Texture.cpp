/*
 * Keeps a picture's pixels in memory and brings them to the GPU in two steps. Apply clips an area
 * to the picture and adds it to dirty_; Upload later sends that area and clears it. A new size
 * drops the GPU name, so the next Upload creates storage again and sends everything.
 */
#include "engine/Texture.h"

#include <GLES3/gl3.h>

#include <algorithm>

namespace lumistra::engine {

Texture::Texture(int width, int height, TextureFormat format) : Texture(width, height, format, WithoutPixels()) {
    Texture::Resize(width, height);
}

Texture::Texture(int width, int height, TextureFormat format, WithoutPixels) : format_(format) {
    SetSize(width, height);
}

void Texture::SetSize(int width, int height) {
    if (width < 1 || height < 1 || width > MAX_SIDE || height > MAX_SIDE) {
        throw ArgumentException("no texture can measure " + std::to_string(width) + " x " + std::to_string(height));
    }
    width_ = width;
    height_ = height;
    dirty_ = Box();
    // Storage from glTexStorage2D cannot change its size, so the old name goes and Upload makes
    // another.
    name_ = GpuName();
}

void Texture::Resize(int width, int height) {
    SetSize(width, height);
    pixels_ = Array<Pixel>(width * height);
    Apply();
}

void Texture::SetPixels(int width, int height, Array<Pixel> pixels) {
    // Comes before SetSize, so a refused picture leaves the texture as it was.
    if (pixels.Length() != static_cast<long long>(width) * height) {
        throw ArgumentException("a picture whose pixels do not fill it");
    }
    SetSize(width, height);
    pixels_ = std::move(pixels);
    Apply();
}

void Texture::Destroy() {
    width_ = height_ = 0;
    pixels_ = Array<Pixel>();
    dirty_ = Box();
    name_ = GpuName();
}

void Texture::Apply(const Box& area) {
    const int left = std::max(area.x, 0), right = std::min(area.Right(), width_);
    const int bottom = std::max(area.y, 0), top = std::min(area.Bottom(), height_);
    const Box applied{left, bottom, right - left, top - bottom};
    if (applied.IsEmpty() || pixels_.IsEmpty()) return;
    if (!HasAlpha()) {
        for (int y = bottom; y < top; ++y) {
            Pixel* const row = pixels_.data() + static_cast<long long>(y) * width_;
            for (int x = left; x < right; ++x) row[x].a = 255;
        }
    }
    dirty_ = dirty_.Union(applied);
    ++changes_;
}

void Texture::Upload() {
    if (IsDestroyed()) return;
    if (!IsOnGpu()) {
        name_ = GpuName(GpuName::Kind::Texture);
        glBindTexture(GL_TEXTURE_2D, name_.Get());
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width_, height_);
        // New storage has undefined content, so the whole picture goes up, whatever was marked
        // before.
        dirty_ = {0, 0, width_, height_};
    }
    glBindTexture(GL_TEXTURE_2D, name_.Get());
    // Rows in memory are width_ pixels apart even when the area is narrower: 4 of 256 columns
    // still step 256 pixels per row.
    glPixelStorei(GL_UNPACK_ROW_LENGTH, width_);
    glTexSubImage2D(GL_TEXTURE_2D, 0, dirty_.x, dirty_.y, dirty_.width, dirty_.height, GL_RGBA, GL_UNSIGNED_BYTE,
                    &At(dirty_.x, dirty_.y));
    dirty_ = Box();
}

} // namespace lumistra::engine
