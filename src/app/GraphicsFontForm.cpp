/*
 * Turns the pages waiting in GraphicsFont::Tasks into picture files, one by one, and closes when
 * none is left. Draw and Update share the front of that list: Draw paints its text in code colours
 * and notes the area in captureRect_, while Update counts frames until the screenshot can be read.
 * Photograph then cuts the text out, has it smoothed and recoloured, and writes the picture with
 * its hash.
 */
#include "app/GraphicsFontForm.h"

#include "app/Dialog.h"
#include "app/IApplication.h"
#include "base/ArrayUtil.h"
#include "engine/Files.h"
#include "engine/Screen.h"
#include "graphics/context/Graphics.h"
#include "graphics/fonts/Font.h"
#include "graphics/image/Image.h"
#include "services/EngineUtil.h"

namespace lumistra {

namespace {

// Must match the blue with which Draw fills the screen: Photograph trims by exact comparison, so
// another shade would count as text.
constexpr ColorF GROUND{0, 0, 1, 1};

} // namespace

bool GraphicsFontForm::Init() {
    SetSoftLabel("", "");
    return LibraryFormBase::Init();
}

bool GraphicsFontForm::Update() {
    constexpr int PHOTOGRAPH = 2, READ = 3; // frames: the text was drawn once; its file is there in the next one
    LibraryFormBase::Update();
    std::vector<Ref<GraphicsFont::Data>>& pages = GraphicsFont::Tasks();
    if (pages.empty()) return Pop();
    // Each page takes three updates: the first only counts, the second asks for the screenshot,
    // the third reads it and sets the count back to 0.
    if (++frame_ == PHOTOGRAPH) EngineUtil::CaptureScreenshot(TEMP_FILE);
    if (frame_ < READ) return true;
    frame_ = 0;
    const Ref<GraphicsFont::Data> page = pages.front();
    pages.erase(pages.begin()); // also when it fails
    Photograph(*page);
    if (!pages.empty()) return true;
    ui::Dialog(ui::Dialog::DIALOG_INFO, "OK", "グラフィックフォントを作成しました").Show();
    return Pop();
}

void GraphicsFontForm::Draw(Graphics& g) {
    constexpr int X = 20, Y = 20, SEARCH_MARGIN = 10; // around the text, for its rims
    // Distances at which copies around the text make its rims.
    constexpr float OUTER[] = {4 / 3.f, 5 / 3.f, 2}, INNER[] = {1 / 3.f, 2 / 3.f, 1};
    LibraryFormBase::Draw(g);
    if (GraphicsFont::Tasks().empty()) return;
    const GraphicsFont::Data& page = *GraphicsFont::Tasks().front();
    const SizeF screen = GetScreenSize();
    g.PushOrigin(0, 0);
    g.FillRect(0, 0, screen.Width, screen.Height, Graphics::BLUE);
    g.PushFont(page.FontSize);
    const auto write = [&](float dx, float dy, int color) {
        // A WideSize of 2 draws the text at X, X + 1 and X + 2, which widens its strokes by two
        // pixels.
        for (int i = 0; i <= page.WideSize; ++i)
            g.DrawString(page.Text, static_cast<float>(X + i) + dx, Y + dy, Graphics::ANCHOR_LEFT_TOP, color);
    };
    const auto writeAround = [&](std::span<const float> distances, int color) {
        for (const float d : distances)
            for (const float dx : {-d, 0.f, d})
                for (const float dy : {-d, 0.f, d})
                    if (dx != 0 || dy != 0) write(dx, dy, color);
    };
    const bool hasTwo = page.OutlineColors.size() > 1;
    // Widest first, as each layer covers the middle of the one before: of two rims black reaches 2
    // pixels out and white 1, with red on top.
    if (hasTwo) writeAround(OUTER, Graphics::BLACK);
    if (!page.OutlineColors.empty()) writeAround(INNER, hasTwo ? Graphics::WHITE : Graphics::BLACK);
    write(0, 0, Graphics::RED);
    // Measured while the page's font is still pushed. A text 40 wide with a WideSize of 2 gives 2
    // + 40 + 1 + 20 = 63.
    captureRect_ = Rect(X - SEARCH_MARGIN, Y - SEARCH_MARGIN, page.WideSize + g.StringWidth(page.Text) + 1 + 2 * SEARCH_MARGIN,
                        g.GetFont().GetHeight() + 2 * SEARCH_MARGIN);
    g.PopFont();
    g.PopOrigin();
}

void GraphicsFontForm::Photograph(GraphicsFont::Data& data) const {
    constexpr int MARGIN = 5; // stays around the letters
    const std::string taken = engine::Screen::CapturePath(TEMP_FILE);
    const OptBytes file = engine::Files::Read(taken);
    engine::Files::Delete(taken);
    const Ref<Image> screen = Image::Load(file.value_or(Bytes()));
    const ColorGrid photograph(*screen);
    screen->Dispose();

    // Percent: the window may have another size by now than GraphicsFont::Create demanded.
    const int scale = static_cast<int>(app_->GetScaleRatio(false) + 0.1f), margin = scale * MARGIN / 100;
    const Rect place(captureRect_.X * scale / 100, captureRect_.Y * scale / 100, captureRect_.Width * scale / 100,
                     captureRect_.Height * scale / 100);
    const ColorGrid field = photograph.Cut(place);
    const Rect letters =
        ArrayUtil::GetTrimArea(place.Width, place.Height, [&](int x, int y) { return field.At(x, y) == GROUND; });
    // The trimmed area counts from the corner of place, so both offsets add up to a position in
    // the photograph.
    ColorGrid picture = photograph.Cut(Rect(place.X + letters.X - margin, place.Y + letters.Y - margin,
                                            letters.Width + 2 * margin, letters.Height + 2 * margin));
    Smooth(picture);
    const Ref<Image> codes = picture.ToImage();
    data.image_ = Convert(data, *codes);
    codes->Dispose();

    const std::string path =
        engine::Files::DataFolder() + "/Assets/Resources/Data/" + GraphicsFont::GetFolder() + "/" + data.File;
    // The picture goes first: when encoding throws, the hash file stays as it was.
    engine::Files::Write(path + ".png.bytes", EngineUtil::EncodeToPNG(*data.image_->GetNativeTexture()));
    engine::Files::Write(path + "_hash.txt", AsBytes(std::to_string(data.GetHashCode())));
}

} // namespace lumistra
