/*
 * Shows one recommended game from LineupManager on a strip and lets the player open its page or go
 * on to the title. SetUp takes the game and preselects going on, Paint uncovers the text by the
 * frame count, and Step leaves the keys unread until that is finished. Both use frame_, which the
 * base class counts, and select_, which keys and touches change.
 */
#include "game/service/LineupForm.h"

#include "core/Rgb.h"
#include "game/map/GameView.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "online/LineupManager.h"
#include "text/richtext/TextLayout.h"
#include "world/AppData.h"
#include "world/GameConstants.h"

#include <algorithm>

namespace lumistra {

void LineupForm::SetUp() {
    SetLabels(GameConstants::SOFT_NONE, GameConstants::SOFT_NONE);
    // at(0) throws on an empty list, so CheckShowableLineup has to succeed before this form is
    // pushed, as MyLineup::ShowLineup sees to.
    game_ = LineupManager::GetInstance()->GetShowableLineups().at(0);
    select_ = GO_ON;
    apdat_->SaveSystem(); // LineupManager has counted that it is shown
}

bool LineupForm::Finish() {
    LineupManager::GetInstance()->UnloadImage();
    return MyFormBase::Finish();
}

void LineupForm::Step() {
    if (frame_ < UNROLLED) return;
    MoveCursor(CHOICES);
    if (!IsDecided()) return;
    // Opening the page does not pop the form. The player comes back to the same choice and leaves
    // by going on.
    if (select_ == GAME)
        Canvas::OpenBrowser(game_.GetURL());
    else
        Pop();
}

// The common pictures may not be there yet, so that this one does without.
void LineupForm::Paint(Graphics& g) {
    constexpr int WHITE = Graphics::WHITE, BLUE = Rgb(0x1414FF), PAPER = 0xF4F0E6, EDGE = 0x4F4F4F;
    constexpr int STRIP_COLOR = 0x3C5078, CHOSEN_STRIP = 0xC87820, BUTTON_COLOR = 0x8C98A8, CHOSEN_BUTTON = 0x6CA7FF;
    constexpr int PAPER_Y = 46, PAPER_HEIGHT = 172, TOP = 76, STRIP = 77; // on the paper lies the strip with the game
    constexpr int BUTTON_X = 46, BUTTON_Y = 172, BUTTON_WIDTH = 148, BUTTON_HEIGHT = 34;
    constexpr int TEXT_X = 76, TEXT_WIDTH = 160, TEXT_HEIGHT = 58, LINE_SPACE = 8;
    // The paper spans the whole view, not just the picture. With a game width of 320, left is -40,
    // which cancels the origin of 40 that ServiceForm::Draw has set.
    const int left = (SIZE_OF_PICTURE - view_->GetGameWidth()) / 2, width = view_->GetGameWidth() + GameView::EDGE;
    WindowTools::FillBox(g, left, PAPER_Y, width, PAPER_HEIGHT, PAPER);
    WindowTools::DrawLabel(g, "オススメアプリ情報", CENTER, TOP - 22, BLUE, WindowTools::CENTERED);
    WindowTools::FillBox(g, left, TOP, width, STRIP, select_ == GAME ? CHOSEN_STRIP : STRIP_COLOR);
    if (game_.GetImage()) g.DrawImage(game_.GetImage(), 5, TOP + 5);
    // The text is uncovered from the top: at frame 20 it is 20 * 77 / 40 = 38 pixels, from frame
    // 40 on the full 77.
    const int visible = std::min(frame_ * STRIP / UNROLLED, STRIP);
    g.ClipRect(0, TOP, SIZE_OF_PICTURE, visible);
    TextLayout::Draw(nullptr, g, game_.GetExplain(), TEXT_X, TOP + 10, TEXT_WIDTH, TEXT_HEIGHT, WHITE, LINE_SPACE,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    g.PopClip();
    // Button and touch areas appear at the same frame from which Step reads the keys.
    if (frame_ < UNROLLED) return;
    GameView::AddTouch(g, GameView::ID_DLGSEL, left, TOP, width, STRIP, GameView::VALUE_SELECT | GAME);
    WindowTools::DrawPanel(g, BUTTON_X, BUTTON_Y, BUTTON_WIDTH, BUTTON_HEIGHT, EDGE,
                           select_ == GO_ON ? CHOSEN_BUTTON : BUTTON_COLOR);
    WindowTools::DrawLabel(g, "タイトル画面へ", CENTER, BUTTON_Y + 12, WHITE, WindowTools::CENTERED);
    GameView::AddTouch(g, GameView::ID_DLGSEL, BUTTON_X, BUTTON_Y, BUTTON_WIDTH, BUTTON_HEIGHT, GameView::VALUE_SELECT | GO_ON);
}

} // namespace lumistra
