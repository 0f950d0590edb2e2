/*
 * Paints a picture that exercises texts, clipping, turning, blending, tints and drawing into a
 * texture, with a lantern on top that the player can move. OnCreated makes the lantern's texture
 * and the dialog's target, which the painting needs. OnFrame changes the lantern's place, kept as
 * fractions of the screen from its upper left corner, and the next Repaint in OnGuiEvent turns it
 * into pixels.
 */
#include "engine/TestCard.h"

#include "core/IntMath.h"
#include "engine/DialogBox.h"
#include "engine/Engine.h"
#include "engine/Gui.h"
#include "engine/Input.h"
#include "engine/Keys.h"
#include "engine/Overlay.h"
#include "engine/Renderer.h"
#include "engine/Screen.h"

#include <algorithm>
#include <cmath>
#include <string_view>

namespace lumistra::engine {

namespace {

constexpr const char* QUESTION = "ｹﾞｰﾑを終了しますか？\nDo you want to quit?";

constexpr int SIDE = 16;
// Top row first: outline, red paper, light, and nothing.
constexpr std::string_view LANTERN = "......oooo......"
                                     "......o..o......"
                                     ".....oooooo....."
                                     "....orrrrrro...."
                                     "...orrlllrrro..."
                                     "..orrllllllrro.."
                                     "..orlllllllrro.."
                                     ".orrlllllllrrro."
                                     ".orrrllllllrrro."
                                     "..orrllllllrro.."
                                     "..orrrllllrrro.."
                                     "...orrrrrrrro..."
                                     "....orrrrrro...."
                                     ".....oooooo....."
                                     "......o..o......"
                                     ".......oo.......";

Pixel ColorOf(char sign) {
    switch (sign) {
    case 'o': return {60, 30, 40, 255};
    case 'r': return {214, 64, 54, 255};
    case 'l': return {255, 214, 120, 255};
    default: return {0, 0, 0, 0};
    }
}

void DrawSky(float width, float height) {
    constexpr Pixel evening{34, 28, 74, 255}, horizon{240, 150, 110, 255};
    // No texture, so the zero texture coordinates don't matter. The first two corners are the
    // lower ones, which puts the horizon's colour at the bottom, and the colours between are
    // interpolated.
    Vertex* const corner = Renderer::Add({}, 4);
    corner[0] = {0, 0, 0, 0, 0, horizon};
    corner[1] = {width, 0, 0, 0, 0, horizon};
    corner[2] = {width, height, 0, 0, 0, evening};
    corner[3] = {0, height, 0, 0, 0, evening};
}

// Round its middle, which counts from the upper left corner, and clockwise.
void DrawTurned(const DrawState& state, float x, float y, float side, float degrees = 0, Pixel color = {255, 255, 255, 255}) {
    // The renderer counts y from below: on a target 720 high, y = 100 becomes 620.
    const float angle = degrees * 3.14159265f / 180, middle = static_cast<float>(Renderer::TargetHeight()) - y;
    // Half the side, turned. With side 48 and 0 degrees, c is 24 and s is 0, so corner 0 is the
    // lower left one. At 90 degrees c is 0 and s is 24, which moves it to the upper left: a
    // clockwise turn.
    const float c = std::cos(angle) * side / 2, s = std::sin(angle) * side / 2;
    Vertex* const corner = Renderer::Add(state, 4);
    corner[0] = {x - c - s, middle - c + s, 0, 0, 0, color};
    corner[1] = {x + c - s, middle - c - s, 0, 1, 0, color};
    corner[2] = {x + c + s, middle + c - s, 0, 1, 1, color};
    corner[3] = {x - c + s, middle + c + s, 0, 0, 1, color};
}

// A block of texts, 16 units wide and high.
void DrawTexts(float unit) {
    const auto write = [unit](float y, float size, std::string_view text, FontStyle style = FontStyle::Normal) {
        Gui::Label(unit, y * unit, text, {.size = ToInt(size * unit), .style = style});
    };
    write(1, 2, "ルミストラ");
    write(3.5f, 1, "星明かりの商店街へようこそ！");
    write(5, 1, "ｾﾞﾝｶｸ と ﾊﾝｶｸ ｶﾀｶﾅ ﾊﾟﾋﾟﾌﾟ");
    write(6.5f, 0.65f, "The quick brown fox jumps over the lazy dog.");
    write(7.75f, 0.8f, "Bold 0123456789 太字", FontStyle::Bold);
    write(9, 0.8f, "Italic 0123456789 斜体", FontStyle::Italic);
    Gui::Fill({unit, 10.5f * unit, 14 * unit, 4 * unit}, {0, 0, 0, 0.4f});
    // Labels in the group count from its corner. The first starts one unit left of it, and the
    // second starts at 2.5 units with a size of 2 in a frame 4 high, so both cross an edge and
    // show the clipping.
    Gui::BeginGroup({unit, 10.5f * unit, 14 * unit, 4 * unit});
    Gui::Label(-unit, 0, "この文字は枠の中だけに見えます", {.size = ToInt(2.5f * unit), .color = {1, 0.85f, 0.5f, 1}});
    Gui::Label(unit, 2.5f * unit, "cut off at the frame of its group", {.size = ToInt(2 * unit)});
    Gui::EndGroup();
}

} // namespace

void TestCard::OnCreated() {
    lantern_ = New<Texture>(SIDE, SIDE);
    for (int y = 0; y < SIDE; ++y) {
        // The drawing has its top row first, the texture its bottom row, so row 0 goes to row 15.
        for (int x = 0; x < SIDE; ++x) lantern_->At(x, SIDE - 1 - y) = ColorOf(LANTERN[static_cast<std::size_t>(y * SIDE + x)]);
    }
    lantern_->Apply();
    // Only a placeholder size; DrawDialog fits it to the screen before drawing into it.
    dialog_ = New<RenderTexture>(1, 1);
}

void TestCard::OnFrame() {
    constexpr float STEP = 0.02f;
    // Gives 0.02, 0 or -0.02 of the screen for each frame; two opposite keys held together cancel
    // out.
    const auto direction = [](int less, int more) {
        return STEP * static_cast<float>(Input::GetKey(more) - Input::GetKey(less));
    };
    const auto follow = [this](float x, float y) {
        x_ = x / static_cast<float>(Screen::Width());
        // Pointer positions count from below, y_ from above: 180 on a screen 720 high gives 0.75.
        // DrawTurned later turns this back to 180.
        y_ = 1 - y / static_cast<float>(Screen::Height());
    };
    x_ += direction(keys::Left, keys::Right);
    y_ += direction(keys::Up, keys::Down);
    if (Input::GetMouseButton(0)) follow(Input::MouseX(), Input::MouseY());
    // Comes after the mouse, so a touch overrides it, and of several fingers the last one counts.
    for (const Finger& finger : Input::Touches()) follow(finger.x, finger.y);
    if (!Input::GetKeyDown(keys::Escape)) return;
    if (Overlay::ShowDialog({static_cast<int>(DialogType::YesNo), "ﾒｯｾｰｼﾞ", QUESTION, {}}) == DialogResult::YES)
        Engine::RequestQuit();
}

void TestCard::OnGuiEvent(GuiEvent event) {
    if (event != GuiEvent::Repaint) return;
    const float width = static_cast<float>(Screen::Width()), height = static_cast<float>(Screen::Height());
    // The layout is 32 by 16 units on a wide screen and 16 by 32 on a tall one, and the unit is
    // the largest that fits both ways. 1280 by 720 gives min(45, 40) = 40, so 1280 by 640 pixels
    // are used.
    const float unit = std::min(std::min(width, height) / 16, std::max(width, height) / 32);
    DrawSky(width, height);
    DrawTexts(unit);
    // The pictures go beside the texts on a wide screen and below them otherwise, a square one
    // included.
    if (width > height)
        DrawPictures(16 * unit, 0, unit);
    else
        DrawPictures(0, 16 * unit, unit);
    DrawState state;
    state.texture = lantern_.Get();
    DrawTurned(state, x_ * width, y_ * height, 3 * unit);
}

// A block of pictures, 16 units wide and high.
void TestCard::DrawPictures(float left, float top, float unit) const {
    DrawState state;
    state.texture = lantern_.Get();
    for (int i = 0; i < 5; ++i) {
        const float place = static_cast<float>(i);
        // Middles lie at 2, 5, 8, 11 and 14 units, sides grow from 1 to 3 units, and turns go from
        // 0 to 120 degrees.
        DrawTurned(state, left + (2 + 3 * place) * unit, top + 2 * unit, (1 + 0.5f * place) * unit, 30 * place);
    }
    // A plain middle tone lets both brightening and darkening show. Blend::Off also replaces it
    // where the lantern is transparent, so a whole square appears there.
    Gui::Fill({left + 0.5f * unit, top + 4 * unit, 15 * unit, 2.5f * unit}, {0.5f, 0.6f, 0.7f, 1});
    constexpr Blend blends[] = {Blend::Off, Blend::Alpha, Blend::Add, Blend::Darken, Blend::Subtract};
    for (int i = 0; i < 5; ++i) {
        state.blend = blends[i];
        DrawTurned(state, left + (2 + 3 * static_cast<float>(i)) * unit, top + 5.25f * unit, 2 * unit, 0, {255, 255, 255, 180});
    }
    DrawDialog({left + unit, top + 7 * unit, 11.2f * unit, 8 * unit});
    // The loop left Subtract in the state, which would spoil the pictures that follow.
    state.blend = Blend::Alpha;
    state.isGray = true;
    DrawTurned(state, left + 14 * unit, top + 9 * unit, 3 * unit);
    // Set back so that the last lantern shows the tint alone. With 0.6 of the blend colour, the
    // red paper {214, 64, 54} becomes about {140, 146, 175}.
    state.isGray = false;
    state.blendColor = {90, 200, 255, 255};
    state.blendAlpha = 0.6f;
    DrawTurned(state, left + 14 * unit, top + 13 * unit, 3 * unit);
}

// A dialog fills the middle of a screen, so it is drawn as large and shown smaller.
void TestCard::DrawDialog(const BoxF& place) const {
    const int width = Screen::Width(), height = Screen::Height();
    // Resized only when the screen's size differs, not at every repaint.
    if (dialog_->Width() != width || dialog_->Height() != height) dialog_->Resize(width, height);
    {
        // The scope must end before DrawTexture below: until then drawing goes into dialog_
        // itself, which is then to be read as a texture.
        const TargetScope target(dialog_);
        Renderer::ClearColor({0.4f, 0.6f, 0.8f, 1});
        DialogBox("ﾒｯｾｰｼﾞ", QUESTION, {"はい", "いいえ"}).Draw();
    }
    // The part to show is measured in screen pixels with the proportions of place, so nothing is
    // distorted. For 1280 by 720 and a place of 11.2 by 8 units it is about 763 by 545.
    const float shownWidth = 1.06f * static_cast<float>(std::min(width, height)),
                shownHeight = shownWidth * place.height / place.width;
    // As fractions of the texture that is about 0.60 by 0.76, and subtracting half of each from
    // 0.5 centres the part on the dialog.
    const float partWidth = shownWidth / static_cast<float>(width), partHeight = shownHeight / static_cast<float>(height);
    Gui::DrawTexture(place, dialog_, {0.5f - partWidth / 2, 0.5f - partHeight / 2, partWidth, partHeight});
}

} // namespace lumistra::engine
