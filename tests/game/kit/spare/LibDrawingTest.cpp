// What screens can draw besides windows and numbers: each case looks like its parts drawn one by one.

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "game/draw/PictureSets.h"
#include "game/kit/spare/Lib_Shapes.h"
#include "game/kit/spare/Lib_Sprites.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "tests/game/WorldPicture.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"

#include <gtest/gtest.h>

namespace lumistra::test {
namespace {

constexpr int X = 6, Y = 8, RED = 0xFF0000, BLUE = 0x0000FF, START = 0, MIDDLE = 1, END = 2;
// Start, middle and end, indexed by START, MIDDLE and END. Their widths of 4, 3 and 5 all differ,
// so a piece drawn in the wrong place or with the wrong width shows.
constexpr Rect PIECES[] = {{0, 0, 4, 6}, {24, 0, 3, 6}, {12, 0, 5, 6}}; // of a bar

const Ref<Image>& Sheet() {
    return (*PictureSets::GetInstance().resCom_->img)[content::RESCOM_IMG_WND_OBJ05];
}
// A bar of three frames.
Ref<Seb> Bar(int reverse = 0) {
    // Builds one layer with a key for each piece. Counting frameCount up inside the initializer
    // numbers the keys 0, 1, 2 and leaves the count at 3.
    SebFile file;
    SebFile::Layer& keys = file.layers.emplace_back();
    for (const Rect& piece : PIECES)
        keys.push_back({.FrameNo = file.frameCount++,
                        .TexId = content::RESCOM_IMG_WND_OBJ05,
                        .U = piece.X,
                        .V = piece.Y,
                        .W = piece.Width,
                        .H = piece.Height,
                        .ReverseU = reverse});
    const Ref<Seb> bar = New<Seb>(std::move(file));
    // The keys name their picture by id alone. This is the set in which the id is looked up, the
    // same one that Sheet() reads from.
    bar->Resource = PictureSets::GetInstance().resCom_;
    return bar;
}
// Draws a piece at an offset from X, with its full height. A width below that of the piece cuts it
// off on the right and does not squeeze it.
void Piece(Graphics& g, int piece, int x, int width) {
    g.DrawImage(Sheet(), static_cast<float>(X + x), Y, PIECES[piece].X, PIECES[piece].Y, width, PIECES[piece].Height);
}
// Takes its place relative to X and Y, and sets the colour itself, so the expected pictures do not
// depend on a colour left by an earlier call.
void Fill(Graphics& g, int color, int x, int y, int w, int h) {
    Lib::SetColor(g, color);
    g.FillRect(static_cast<float>(X + x), static_cast<float>(Y + y), static_cast<float>(w), static_cast<float>(h));
}

TEST(LibDrawingTest, LooksLikeItsParts) {
    // Declared ahead of the cases, since the sheet and the bars are taken from the pictures it
    // loads, and so it also outlives them.
    const TestWorld world; // with its packed pictures
    const SameLook cases[] = {
        {"a gradient", [](Graphics& g) { Lib::FillGradationRectV(g, X, Y, 20, 10, RED, BLUE, 3); },
         [](Graphics& g) {
             // Three steps over a height of 10 give bands of 10 / 3 = 3, and the last takes the
             // remainder, 4. Each band has the colour of its upper edge: 0, 3 and 6 of 10 are 0,
             // 30 and 60 percent.
             for (const auto& [top, height, ratio] : {std::array{0, 3, 0}, {3, 3, 30}, {6, 4, 60}})
                 Fill(g, Lib::GetGradationColor(RED, BLUE, ratio), 0, top, 20, height);
         }},
        {"the same from below", [](Graphics& g) { Lib::FillGradationRectV(g, X, Y, 20, 10, RED, BLUE, 3, 100, true); },
         [](Graphics& g) {
             // The same bands counted from the bottom edge, so the band of 4 is now at the top.
             for (const auto& [top, height, ratio] : {std::array{7, 3, 0}, {4, 3, 30}, {0, 4, 60}})
                 Fill(g, Lib::GetGradationColor(RED, BLUE, ratio), 0, top, 20, height);
         }},
        {"dashes",
         [](Graphics& g) {
             Lib::SetColor(g, RED);
             // Dashes of 3 with gaps of 3 in a length of 10 start at 0 and 6. A third would start
             // at 12, beyond the end.
             Lib::DrawBrokenLine(g, X, Y, 10, 3);
         },
         [](Graphics& g) { Fill(g, RED, 0, 0, 3, 1), Fill(g, RED, 6, 0, 3, 1); }},
        {"a steep line",
         [](Graphics& g) {
             Lib::SetColor(g, RED);
             // Both ends belong to the line, so from Y to Y + 10 there are 11 pixels.
             Lib::DrawLine(g, X, Y, X, Y + 10);
         },
         [](Graphics& g) { Fill(g, RED, 0, 0, 1, 11); }},
        {"a slanting line",
         [](Graphics& g) {
             Lib::SetColor(g, RED);
             Lib::DrawLine(g, 0, 0, 22, 22);
         },
         [](Graphics& g) {
             // Fill() adds X and Y, while this line starts at the origin, so both are taken off
             // again.
             for (int i = 0; i <= 22; ++i) Fill(g, RED, i - X, i - Y, 1, 1);
         }},
        {"a round box of one colour", [](Graphics& g) { Lib::DrawRoundBox(g, X, Y, 20, 16, RED, RED, RED); },
         [](Graphics& g) {
             // The corners step in by 4, 2, 1 and 1 pixels in the first four rows, and the same
             // rows are mirrored from the bottom one, 15. The block below fills the remaining rows
             // 4 to 11.
             for (const auto& [inset, row] : {std::pair{4, 0}, {2, 1}, {1, 2}, {1, 3}})
                 Fill(g, RED, inset, row, 20 - 2 * inset, 1), Fill(g, RED, inset, 15 - row, 20 - 2 * inset, 1);
             Fill(g, RED, 0, 4, 20, 8);
         }},
        {"a bar", [](Graphics& g) { Lib::DrawWide(g, Bar(), X, Y, 17); },
         [](Graphics& g) {
             // Of 17 pixels, start and end take 4 + 5 and leave 8 for the middle, which is
             // repeated as 3, 3 and a cut 2. With no room at all, as in the next case, both ends
             // are still drawn whole, 9 wide, and the right anchor counts from that width.
             Piece(g, START, 0, 4), Piece(g, MIDDLE, 4, 3), Piece(g, MIDDLE, 7, 3), Piece(g, MIDDLE, 10, 2), Piece(g, END, 12, 5);
         }},
        {"a bar without room", [](Graphics& g) { Lib::DrawWide(g, Bar(), X + 9, Y, 5, Graphics::ANCHOR_RIGHT); },
         [](Graphics& g) { Piece(g, START, 0, 4), Piece(g, END, 4, 5); }},
        {"tiles", [](Graphics& g) { Lib::DrawRepeat(g, Bar(), X, Y, 6); },
         [](Graphics& g) { Piece(g, START, 0, 4), Piece(g, START, 4, 2); }},
        {"a frame in the clip",
         [](Graphics& g) {
             // The clip begins one pixel into the frame, so columns 1 and 2 of the sheet must
             // show, not columns 0 and 1.
             g.ClipRect(X + 1, Y, 2, 6);
             Lib::drawClipSeb(g, Bar(), X, Y, START);
             g.PopClip();
         },
         [](Graphics& g) { g.DrawImage(Sheet(), X + 1, Y, 1, 0, 2, 6); }},
        {"a mirrored frame in the clip",
         [](Graphics& g) {
             // One pixel of the mirrored frame is visible, the leftmost, which in the sheet is the
             // last of its 4 columns, number 3.
             g.ClipRect(X, Y, 1, 6);
             Lib::drawClipSeb(g, Bar(1), X, Y, START);
             g.PopClip();
         },
         [](Graphics& g) { g.DrawImage(Sheet(), X, Y, 3, 0, 1, 6); }},
        {"a glint over a mirrored frame", [](Graphics& g) { Lib::DrawSlashShining(g, Bar(1), X, Y, START, 1, 0); },
         [](Graphics& g) {
             // The same call with 0 in place of 1 gives the frame without its glint. Adding column
             // 3 of the sheet on top then shows that the glint follows the mirrored picture.
             Lib::DrawSlashShining(g, Bar(1), X, Y, START, 0, 0);
             // Pushed and popped as a pair, so that adding does not spread to whatever is drawn
             // next.
             g.PushRenderMode(Graphics::OP_ADD, 255, 255);
             g.DrawImage(Sheet(), X, Y, 3, 0, 1, 6);
             g.PopRenderMode();
         }},
        {"a card that shows its face",
         [](Graphics& g) { Lib::DrawRotateImage(g, Sheet(), X, Y, PIECES[START], Lib::FLIP_HORIZONTAL, 90); },
         [](Graphics& g) { Piece(g, START, 0, 4); }},
        {"a frame in the middle of a place",
         [](Graphics& g) {
             // Half of the frame's 4 by 6 pixels, so a frame centred on this point starts at X, Y.
             Lib::DrawAnchorSeb(g, Bar(), X + 2, Y + 3, START, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
         },
         [](Graphics& g) { Piece(g, START, 0, 4); }},
    };
    for (const SameLook& look : cases) look.Expect();
}

} // namespace
} // namespace lumistra::test
