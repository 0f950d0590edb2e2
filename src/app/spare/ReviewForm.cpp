/*
 * Darkens the screen and shows a window in its middle that asks the player for a review. Update
 * moves fadeFrame_, frame_ and result_, and the drawing methods only read them to choose shade,
 * poses and texts. While the fade runs, Update returns early and Draw leaves out the window with
 * its touch areas, so no answer can be given. The first select opens the page and swaps the texts,
 * the second closes the form; ReviewManager is told through ChangeState.
 */
#include "app/spare/ReviewForm.h"

#include "app/Vuvevuvu.h"
#include "app/spare/ReviewManager.h"
#include "base/Graph.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "graphics/sprite/Seb.h"
#include "services/Config.h"
#include "text/richtext/TextLayout.h"

namespace lumistra {

using Pictures = R::Library::Vuvevuvu;

namespace {

constexpr int WIDTH = 200, HEIGHT = 130, FADE = 20, LINE_SPACE = 6;
// Where things stand in the window.
constexpr int TITLE_Y = 4, PERSON_X = 10, PERSON_Y = 22, BUTTON_X = 40, BUTTON_Y = 108, POINTER_X = 26, POINTER_Y = 111;

} // namespace

ReviewForm::ReviewForm(int viewW, int viewH, int touchDlgCmd)
    : LibraryFormBase(FORMID_REVIEW, true), viewW_(viewW), viewH_(viewH), touchDlgCmd_(touchDlgCmd),
      titleMessage_(LT("おねがい")), fukidashiMessage_(LT("よかったらストアでレビューしてね")),
      thanksMessage_(LT("レビューありがとう!!")), writeMessage_(LT("レビューする")), endMessage_(LT("戻る")) {}

bool ReviewForm::Init() {
    LibraryFormBase::Init();
    frame_ = 0;
    result_ = RESLUT_NONE;
    // A fade asked for before Init is kept: fadeFrame_ is not reset here. The label then stays
    // empty until Update sets it at the end of the fade.
    SetSoftLabel("", fadeFrame_ == NO_FADE ? "戻る" : "");
    return true;
}

bool ReviewForm::Update() {
    constexpr int ROUND = 20, GUARD = 100; // frames of the animations; ms in which keys do nothing
    LibraryFormBase::Update();
    if (fadeFrame_ != NO_FADE) {
        // FadeIn starts at 0, so updates 1 to 19 return here and the 20th ends the fade.
        if (++fadeFrame_ < FADE) return true;
        fadeFrame_ = NO_FADE;
        GetCanvas().SetInputGuard(GUARD);
        SetSoftLabel("", "戻る");
        return true;
    }
    // 20 frames hold two swings of the pointer, 10 frames each, and one round of the person's two
    // poses, so neither jumps when the count wraps.
    frame_ = (frame_ + 1) % ROUND;
    if (GetCanvas().CheckKeyPulse(Canvas::KEY_SELECT)) { // first it opens the page, then it closes the form
        if (result_ == RESLUT_REVIEW) return Pop();
        Canvas::OpenBrowser(Config::URL_REVIEW);
        result_ = RESLUT_REVIEW;
        // Stored as soon as the page is opened, so the question does not come back even if the
        // game ends before the form is closed.
        ReviewManager::ChangeState(ReviewManager::STATE_FINISH, 0);
    }
    if (!IsPushSoftLabel("戻る", 0)) return true;
    result_ = RESLUT_CANCEL;
    ReviewManager::ChangeState(ReviewManager::STATE_FINISH, 0);
    return Pop();
}

void ReviewForm::Draw(Graphics& g) {
    constexpr int SHADE = 128;
    LibraryFormBase::Draw(g);
    g.PushOrigin(0, 0);
    const SizeF screen = GetScreenSize();
    const int shade = fadeFrame_ == NO_FADE ? SHADE : Graph::Easing(0, SHADE, FADE / 2, fadeFrame_, 0);
    g.FillRect(0, 0, screen.Width, screen.Height, Graphics::GetColorOfRGB(0, 0, 0, shade));
    if (fadeFrame_ == NO_FADE) DrawInvitation(g);
    g.PopOrigin();
}

void ReviewForm::DrawInvitation(Graphics& g) const {
    constexpr int BUTTON_WIDTH = 120, BUTTON_HEIGHT = 16, POINTER = 15;
    constexpr int BELOW = 16; // the touch area reaches as far below the window
    // In a view of 240 by 240 the window begins at 20, 55.
    const int left = viewW_ / 2 - WIDTH / 2, top = viewH_ / 2 - HEIGHT / 2;
    const float x = static_cast<float>(left), y = static_cast<float>(top), buttonX = x + BUTTON_X, buttonY = y + BUTTON_Y;
    DrawFrame(g, x, y);
    g.DrawString(titleMessage_, x + WIDTH / 2, y + TITLE_Y, Graphics::ANCHOR_CENTER, titleColor_);
    DrawPerson(g, x + PERSON_X, y + PERSON_Y);
    g.FillRect(buttonX, buttonY, BUTTON_WIDTH, BUTTON_HEIGHT, selectColor_);
    const bool isReviewed = result_ == RESLUT_REVIEW;
    TextLayout::Draw(nullptr, g, isReviewed ? endMessage_ : writeMessage_, buttonX, buttonY, BUTTON_WIDTH, BUTTON_HEIGHT,
                     writeColor_, LINE_SPACE, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    // 0 for frames 0 to 4, 1 for 5 to 9, and so on: the pointer moves by one pixel.
    const int swing = frame_ / 5 % 2;
    if (const Ref<Seb> pictures = Pictures::GetSeb(Pictures::REVIEW))
        pictures->Draw(g, x + POINTER_X + static_cast<float>(swing), y + POINTER_Y, 0, POINTER);
    if (isReviewed) // a touch anywhere ends it
        AddTouch(g, touchDlgCmd_, 0, 0, viewW_, viewH_, VALUE_SELECT);
    else
        AddTouch(g, touchDlgCmd_, left, top, WIDTH, HEIGHT + BELOW, VALUE_SELECT);
}

// The window is made of a picture of tiles: corners, edges and the middle, and a strip for the title below them.
void ReviewForm::DrawFrame(Graphics& g, float x, float y) const {
    constexpr int TILE = 16, TITLE_HEIGHT = 20;
    const Ref<ResourceManager>& pictures = Pictures::GetResource();
    const Ptr<Image> tiles = pictures ? pictures->GetImage(Pictures::IMG_REVIEW_WINDOW) : nullptr;
    if (!tiles) return;
    const auto drawRow = [&](float top, int height, int sourceY, int sourceHeight) {
        float left = x;
        for (int column = 0; column < 3; ++column) {
            // The columns are 16, 168 and 16 wide, together WIDTH; only the middle one is
            // stretched across.
            const float width = column == 1 ? WIDTH - 2 * TILE : TILE;
            g.DrawScaledImage(tiles, left, top, width, static_cast<float>(height), TILE * column, sourceY, TILE, sourceHeight);
            left += width;
        }
    };
    drawRow(y, TILE, 0, TILE);
    // 98 high, so that the three rows together make HEIGHT.
    drawRow(y + TILE, HEIGHT - 2 * TILE, TILE, TILE);
    drawRow(y + HEIGHT - TILE, TILE, 2 * TILE, TILE);
    // Drawn last, as it covers the top row and the first 4 pixels of the middle one.
    drawRow(y, TITLE_HEIGHT, 3 * TILE, TITLE_HEIGHT);
}

void ReviewForm::DrawPerson(Graphics& g, float x, float y) const {
    constexpr int FIRST_POSE = 12, BALLOON = 14;
    constexpr int BALLOON_Y = 9, TEXT_X = 6, TEXT_Y = 13, TEXT_WIDTH = 168, TEXT_HEIGHT = 14; // beside the person
    const Ref<Seb> person = Pictures::GetSeb(Pictures::REVIEW);
    if (person) person->Draw(g, x, y, 0, FIRST_POSE + frame_ / 10 % 2);
    // Hides balloon and text together, while the person stays. Both also share the offset, so they
    // move as one.
    if (!fukidashiVisible_) return;
    const float dx = static_cast<float>(fukidashiOffsetX_), dy = static_cast<float>(fukidashiOffsetY_);
    if (person) person->Draw(g, x + dx, y + BALLOON_Y + dy, 0, BALLOON);
    TextLayout::Draw(nullptr, g, result_ == RESLUT_REVIEW ? thanksMessage_ : fukidashiMessage_, x + TEXT_X + dx, y + TEXT_Y + dy,
                     TEXT_WIDTH, TEXT_HEIGHT, fukidashiColor_, LINE_SPACE, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

} // namespace lumistra
