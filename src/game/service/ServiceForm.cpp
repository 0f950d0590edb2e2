/*
 * Gives the service screens their common frame: Update counts frames, calls the subclass's Step
 * and sets the key labels, while Draw centres the picture for Paint or shows the waiting sign.
 * select_ is the shared cursor, moved by keys in MoveCursor and by touches in SetTouchValue.
 * IsWaiting of the subclass turns off keys and labels, but Step goes on, so that it can take the
 * answer.
 */
#include "game/service/ServiceForm.h"

#include "app/Vuvevuvu.h"
#include "game/draw/PictureSets.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/map/GameView.h"
#include "graphics/screen/Canvas.h"
#include "text/richtext/TextLayout.h"
#include "world/GameConstants.h"

namespace lumistra {

bool ServiceForm::Init() {
    MyFormBase::Init();
    frame_ = 0;
    // Defaults that SetUp may replace, so they have to be set before it.
    SetLabels(GameConstants::SOFT_NONE, GameConstants::SOFT_MODORU);
    SetUp();
    return true;
}

// The common pictures are missing where a screen opens before the title, or after a start that has failed.
bool ServiceForm::Update() {
    MyFormBase::Update();
    // Counted before Step, whose first call therefore sees 1. Draw skips frame 0, as nothing has
    // been stepped by then.
    ++frame_;
    if (PictureSets::GetInstance().resCom_) WindowTools::StepFingers();
    Step();
    if (formMan_->GetTopForm().Get() != this) return true; // what has opened has its own labels
    // Read after Step, so a request that Step has just started clears the labels in the same
    // frame.
    const auto label = [this](int number) { return IsWaiting() ? "" : GameConstants::softLabels_.at(number); };
    SetSoftLabel(label(leftLabel_), label(rightLabel_));
    return true;
}

void ServiceForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    if (frame_ == 0 || formMan_->GetTopForm().Get() != this) return;
    // Comes before the origin is moved, since the waiting sign is placed by the whole view.
    if (IsWaiting()) return PaintWaiting(g);
    // A view of 320 x 240 moves the picture by 40 to the right and 0 down.
    g.PushOrigin((view_->GetGameWidth() - SIZE_OF_PICTURE) / 2, (view_->GetGameHeight() - SIZE_OF_PICTURE) / 2);
    Paint(g);
    g.PopOrigin();
}

void ServiceForm::PaintWaiting(Graphics& g) const {
    constexpr int SMALL = 10, ABOVE = 42, STEP = 4, ROOM_FOR_DOTS = 7;
    R::Library::Vuvevuvu::DrawConnectingAnim(g, true);
    const std::string text = "Transmission";
    g.PushFont(SMALL);
    g.SetColor(Graphics::WHITE);
    // Centres the text without its dots, which keeps it still while they come and go, and moves it
    // left a little to make room for them.
    const float x = static_cast<float>(view_->GetGameWidth() / 2) - g.GetFont().StringWidthF(text) / 2 - ROOM_FOR_DOTS;
    g.DrawString(text + Dots(STEP), x, static_cast<float>(view_->GetGameHeight() / 2 - ABOVE));
    g.PopFont();
}

std::string ServiceForm::Dots(int time) const {
    constexpr int MOST = 4;
    // With a time of 4, frames 0 to 3 give no dot, 4 to 7 one, 12 to 15 three, and 16 begins again
    // with none. The time must not be 0.
    return std::string(static_cast<std::size_t>(frame_ / time % MOST), '.');
}

void ServiceForm::SetLabels(int left, int right) {
    leftLabel_ = left;
    rightLabel_ = right;
}

bool ServiceForm::IsDecided() const {
    return !IsWaiting() && canvas_->CheckKeyPulse(Canvas::KEY_SELECT);
}
bool ServiceForm::IsBack() const {
    return !IsWaiting() && Screens::IsPushSoftLabel(GameConstants::SOFT_MODORU);
}

void ServiceForm::MoveCursor(int count) {
    // A count of 0 would divide by zero below.
    if (count < 1 || IsWaiting()) return;
    // Adding count first keeps the number from becoming negative: of two rows, up from 0 gives (0
    // + 2 - 1) % 2 = 1.
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) select_ = (select_ + count - 1) % count;
    if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) select_ = (select_ + 1) % count;
}

int ServiceForm::PaintWindow(Graphics& g, std::string_view title, int height) {
    constexpr int WIDTH = 224, ABOVE = 31, EDGES = 60;
    if (PictureSets::GetInstance().resCom_) WindowDrawing::DrawWindow2(g, WIDTH, height + EDGES, LT(title));
    // A height of 64 gives (240 - 64 - 60) / 2 + 31 = 89. The place is the same when the window
    // cannot be drawn.
    return (SIZE_OF_PICTURE - height - EDGES) / 2 + ABOVE;
}

void ServiceForm::PaintRow(Graphics& g, int row, int y, int height, bool isScrolled) const {
    constexpr int EDGE = 0xC8A878, SELECTED = 0xFFE6A8, GROUND = 0xFFFAEC;
    WindowTools::DrawPanel(g, ROW_LEFT, y, ROW_WIDTH, height, EDGE, row == select_ ? SELECTED : GROUND);
    const int id = isScrolled ? GameView::ID_SLIST : GameView::ID_DLGSEL;
    // The row shares one number with the kind of the touch, so it must stay small enough not to
    // reach the bits of VALUE_SELECT.
    GameView::AddTouch(g, id, ROW_LEFT, y, ROW_WIDTH, height, GameView::VALUE_SELECT | row);
    if (row == select_ && PictureSets::GetInstance().resCom_)
        WindowTools::DrawFinger(g, ROW_LEFT + ROW_WIDTH + 7, y + height / 2);
}

void ServiceForm::DrawText(Graphics& g, std::string_view text, int x, int y, int width, int height, int color, int lineSpace) {
    TextLayout::Draw(nullptr, g, text, x, y, width, height, color, lineSpace, Graphics::ANCHOR_LEFT_TOP);
}

// --- Touches

int ServiceForm::GetTouchValue(int type, int index) {
    // Touches that select work directly on select_, the same cursor that the keys move; other
    // kinds are left to the base class.
    return GameView::KindOf(type) == GameView::VALUE_SELECT ? select_ : MyFormBase::GetTouchValue(type, index);
}
void ServiceForm::SetTouchValue(int type, int value) {
    if (GameView::KindOf(type) != GameView::VALUE_SELECT) return MyFormBase::SetTouchValue(type, value);
    select_ = value;
}

} // namespace lumistra
