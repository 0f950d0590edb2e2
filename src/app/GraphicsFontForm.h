#pragma once
// Draws the waiting pages of GraphicsFont. Each text is shown in plain colours on blue, photographed, and the photograph painted
// in the colours of the page. They are left in the data folder, from where a developer takes them into the game.

#include "app/GraphicsFont.h"
#include "app/LibraryFormBase.h"
#include "base/Rect.h"
#include "core/Color.h"
#include "core/Ref.h"

#include <vector>

namespace lumistra {

// Pixels in rows from the top.
struct ColorGrid {
    ColorGrid(int width, int height, const ColorF& color = {0, 0, 0, 0})
        : width(width), height(height), pixels(static_cast<std::size_t>(width) * static_cast<std::size_t>(height), color) {}
    explicit ColorGrid(const Image& image);
    Ref<Image> ToImage() const;
    ColorGrid Cut(const Rect& area) const;
    ColorF& At(int x, int y) {
        return pixels[static_cast<std::size_t>(y) * static_cast<std::size_t>(width) + static_cast<std::size_t>(x)];
    }
    const ColorF& At(int x, int y) const { return const_cast<ColorGrid&>(*this).At(x, y); }

    int width, height;
    std::vector<ColorF> pixels;
};

class GraphicsFontForm : public LibraryFormBase {
public:
    static constexpr const char* TEMP_FILE = "gfont_temp.png";

    GraphicsFontForm() : LibraryFormBase(FORMID_GRAPHICS_FONT) {}
    const char* ClassName() const override { return "GraphicsFontForm"; }

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;

    // From the codes of a photograph (red letters, black or white rims, blue ground) to the page's colours, without empty edges.
    static Ref<Image> Convert(const GraphicsFont::Data& data, const Image& img);
    // Marks the steps of a slanted edge: two to four pixels that repeat along the line.
    static void AntiAliasing(const std::vector<ColorF>& line, std::vector<bool>& check);
    static bool CheckPixel(const ColorF& p1, const ColorF& p2, float max); // hardly differ

private:
    static void Smooth(ColorGrid& picture);
    void Photograph(GraphicsFont::Data& data) const;

    Rect captureRect_;
    int frame_ = 0;
};

} // namespace lumistra
