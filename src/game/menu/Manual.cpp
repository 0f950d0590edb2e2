// How to play, page by page; the last page is about the game.

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/SubForm.h"
#include "game/kit/Lib_Random.h"
#include "game/map/GameView.h"
#include "game/talk/Book.h"
#include "graphics/screen/Canvas.h"
#include "text/richtext/TextLayout.h"
#include "world/AppData.h"
#include "world/MyConfig.h"
#include "world/person/Human.h"
#include "world/tables/GuestData.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int TEXT = Rgb(0x1E1E1E), FRAME = Rgb(0x2B74BE);

// Reads its texts and picks its guests once, in SetUp, and then only turns pages. The page about
// the game is not in the book but painted by PaintAbout.
class Manual : public SubForm {
    void SetUp() override {
        pages_ = ReadBook("manual.txt");
        for (const Ref<GuestData>& guest : AppData::GetInstance().tables.guestData_)
            if (guest->IsKnownGuest()) guests_.push_back(guest);
        // Shuffled once, so the same guests stay on the last page until the manual is opened
        // again.
        Lib::Generator().Shuffle(guests_);
    }
    // Also the number of the last page, as pages count from 0: with 12 texts page_ runs from 0 to
    // 12, and 12 is the page about the game.
    int TextPages() const { return static_cast<int>(pages_.size()); }

    void Step() override {
        MoveCursor(page_, TextPages() + 1, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        if (IsDecided() || IsBack()) Close();
    }

    void Paint(Graphics& g) override {
        constexpr int LINE_SPACE = 6;
        WindowDrawing::DrawWindow2_manual(
            g, 211, 172, 185, LT("遊び方 <0>/<1>", std::to_string(page_ + 1) + "\t" + std::to_string(TextPages() + 1)));
        // Moves both arrows by the same step, the left one to the left and the right one to the
        // right.
        const int out = StepOf(frame_, 4, 5);
        const Ref<Seb>& arrows = WindowDrawing::GetComSeb(content::RESCOM_SEB_ARROW02);
        // A touch on an arrow stands for its key, so both ways of turning pages end in the same
        // MoveCursor.
        GameView::AddTouch(g, GameView::ID_DLGPAGE, 47 - out, 55, *arrows, 0, Canvas::KEYID_LEFT);
        GameView::AddTouch(g, GameView::ID_DLGPAGE, 186 + out, 55, *arrows, 1, Canvas::KEYID_RIGHT);
        WindowDrawing::DrawBox3(g, 33, 68, 206, 210);
        if (page_ < TextPages())
            TextLayout::Draw(nullptr, g, pages_[page_], 47, 80, 146, 124, TEXT, LINE_SPACE, LEFT);
        else
            PaintAbout(g);
        TouchAnywhere();
    }

    void PaintAbout(Graphics& g) const {
        constexpr int GROUND = content::RESCOMSP_IMG_WIN_EVENTBACK02, FEET = 154, PLACES[] = {78, 102, 138, 162};
        DrawLabel(g, "このゲームについて", 120, 80, TEXT, CENTERED);
        DrawLabel(g, MyConfig::APPLI_NAME_MANUAL, 120, 166, TEXT, CENTERED);
        g.ClipRect(44, 102, 152, 54);
        // Three tiles of 60 reach from 44 to 224, and the clip cuts them at 196.
        for (int x = 44; x <= 164; x += 60) Draw_winEventBack(g, GROUND, x, 102, 0, 26, 60, 54);
        // With fewer than four known guests the places on the right stay empty. The first two face
        // right and the others left, towards the middle.
        for (std::size_t i = 0; i < std::min(guests_.size(), std::size(PLACES)); ++i)
            DrawPerson(g, PLACES[i], FEET, guests_[i],
                       {Human::SEB_H_CHEER, StepOf(frame_), i < 2 ? TO_THE_RIGHT : TO_THE_LEFT, frame2_});
        g.PopClip();
        // Drawn after PopClip, because the frame lies one pixel outside the clip and would be cut
        // off.
        g.DrawRect(43, 101, 153, 55, FRAME);
    }

    std::vector<std::string> pages_;
    std::vector<Ref<GuestData>> guests_; // in random order; the first four cheer on the last page
};

} // namespace

MAKE_SCREEN(Manual)

} // namespace lumistra
