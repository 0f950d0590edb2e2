// The picture of the title. It is laid out for a view 240 wide and stands in the middle of wider ones, before a street that goes
// on to both sides.

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "core/Box.h"
#include "core/Rgb.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/frame/WindowTools.h"
#include "game/map/GameView.h"
#include "game/start/BootForm.h"
#include "game/start/LanguageForm.h"
#include "game/start/TitleForm.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/screen/Canvas.h"
#include "graphics/sprite/Seb.h"
#include "services/Config.h"
#include "text/language/Language.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/save/SaveDate.h"

#include <algorithm>
#include <cstdlib>

namespace lumistra {

namespace {

using Tools = WindowTools;
// The width of the layout. Draw moves the origin so that these columns stand in the middle, so x
// values in the logo, menu and save slot code run from 0 to 240.
constexpr int DESIGN_WIDTH = 240;
constexpr int LOGO_FALLS = 10, LOGO_ARRIVES = 52, LOGO_Y = 13; // frames, and where it hangs
constexpr int MENU_TO_MIDDLE = 52;                             // in wide views, where no walls stand beside it
constexpr int HIGHLIGHT = Rgb(0xC8C8FF);

// Languages that players have made have no logo of their own.
void DrawTranslatedTitle(Graphics& g) {
    constexpr int Y = LOGO_Y + 120, LEAST_WIDTH = 80, HEIGHT = 16, DIM = 96;
    const std::string code = Language::GetLanguageCode();
    // A title in text appears just for the codes that get past this line. Japanese, an empty code,
    // en-US and codes that begin with an asterisk leave without drawing.
    if (Language::Japanese() || code.empty() || code == "en-US" || code.starts_with('*')) return;
    // The band is never narrower than 82: a text 60 wide gives 82 and a left edge at 79, a text
    // 100 wide gives 102 and a left edge at 69.
    const int width = std::max(g.StringWidth(TextDrawing::LT("ルミナ通りSP")), LEAST_WIDTH) + 2;
    g.PushRenderMode(Graphics::OP_ADD, DIM, 255 - DIM);
    g.FillRect((DESIGN_WIDTH - width) / 2, Y - 2, width, HEIGHT, Graphics::BLACK);
    g.PopRenderMode();
    Tools::DrawLabel(g, "ルミナ通りSP", DESIGN_WIDTH / 2, Y, Graphics::WHITE, Tools::CENTERED);
}

// Which program this is.
void DrawForDevelopers(Graphics& g) {
    constexpr int FONT_SIZE = 12;
    const std::string code = Language::GetLanguageCode();
    // An empty language code is written out as null, so that the brackets never stand empty.
    g.DrawString("DEBUG MODE[" + (code.empty() ? " null " : code) + "]", 2, 2, Graphics::ANCHOR_LEFT_TOP, Graphics::BLUE);
    Tools::DrawStringBold_colorAndFontSize(g, Config::BUILD_TIMESTAMP, 2, 19, Graphics::WHITE, Graphics::BLACK, FONT_SIZE,
                                           Graphics::ANCHOR_LEFT_TOP);
}

} // namespace

// Paints from back to front: street, logo, menu or save slot, white veil, then the texts and the
// button that belong to the view's own corners. Touch areas are registered along the way, so what
// is not drawn in a frame takes no touch from here either.
void TitleForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    // Fills that must cover the view use the size with the edge added, while positions are
    // reckoned from the bare size of the view.
    const int width = view_->GetGameWidth() + GameView::EDGE, height = view_->GetGameHeight() + GameView::EDGE;
    // Whole division: a view 320 wide gives 40, and one of 241 still gives 0 and so counts as
    // narrow for the menu below.
    const auto left = static_cast<float>((view_->GetGameWidth() - DESIGN_WIDTH) / 2);
    // While the town grows, the progress picture replaces everything else, and the early return
    // also keeps the title's touch areas from being added.
    if (isGrowing_) {
        g.FillRect(0, 0, width, height, Graphics::BLACK);
        g.PushOrigin(left, 0);
        DrawGrowth(g);
        g.PopOrigin();
        return;
    }
    DrawStreet(g);
    // From here to the matching PopOrigin, x counts from the left edge of the 240 columns. The
    // street comes before it because it fills the whole view.
    g.PushOrigin(left, 0);
    // Until the logo starts to fall, neither the logo nor the touches that go with it exist.
    if (titleFrame_ >= LOGO_FALLS) {
        DrawLogo(g);
        TakeTouches();
    }
    if (WindowDrawing::IsTopForm(*this)) { // in wide windows a window above would leave their edges in sight
        if (state_ == STATE_MENU) {
            DrawTranslatedTitle(g);
            // The shift applies on top of the origin pushed above, and DrawMenu places both its
            // pictures and its touch areas with it. The inner pop must come before the outer one.
            g.PushOrigin(left > 0 ? MENU_TO_MIDDLE : 0, 0, true);
            DrawMenu(g);
            g.PopOrigin();
        }
        if (state_ == STATE_SAVESLOT) DrawSaveSlot(g);
    }
    g.PopOrigin();
    if (state_ == STATE_LOGO) {
        // Full white at frame 0, thinning to nothing at LOGO_RESTS. The two weights add up to 255,
        // so the picture gains what the white loses. It is drawn after PopOrigin because it has to
        // start at the view's own left edge.
        const int veil = RuleMath::RateConvert(titleFrame_, 0, LOGO_RESTS, 255, 0);
        g.PushRenderMode(Graphics::OP_ADD, veil, 255 - veil);
        g.FillRect(0, 0, width, height, Graphics::WHITE);
        g.PopRenderMode();
    }
    if (Config::DEBUG_CMD && !formMan_->IsCapturing()) DrawForDevelopers(g);
    // Outside the shifted origin, as the button hangs at the right edge of the view, and after the
    // veil, so that the white does not cover it.
    if (WindowDrawing::IsTopForm(*this)) DrawLanguageButton(g);
}

void TitleForm::DrawLanguageButton(Graphics& g) const {
    constexpr int FINGER_X = 42, Y = 22;
    LanguageForm::DrawButton(
        g, [this] { formMan_->ChangeCurrentForm(Screens::GetInstance().frmBoot_); },
        Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_TOP);
    // The language item is no row of DrawMenu. It shares selMenu_ with the rows, and its finger is
    // drawn here beside the button.
    if (state_ == STATE_MENU && selMenu_ == MENU_LANGUAGE)
        WindowDrawing::DrawComSeb(g, view_->GetGameWidth() - FINGER_X, Y, content::RESCOM_SEB_FINGER_R,
                                  WindowDrawing::GetComSeb(content::RESCOM_SEB_FINGER_R)->GetCurFrame());
}

// Heights are measured up from the bottom of the view, so a taller view gains sky and the ground
// keeps its place. Later pictures cover earlier ones, which makes the order of the calls part of
// the picture.
void TitleForm::DrawStreet(Graphics& g) const {
    const int width = view_->GetGameWidth() + GameView::EDGE, bottom = view_->GetGameHeight();
    const ResourceManager& art = *resTitle_;
    // Sets copies side by side from first until the width is passed. The overlap must stay smaller
    // than the picture's width, or x would not advance and the loop would not end.
    const auto repeat = [&](int picture, int first, int overlap, int y) {
        const Ptr<Image> image = art.GetImage(picture);
        for (int x = first; x <= width; x += image->Width() - overlap) g.DrawImage(image, x, y);
    };
    constexpr int HORIZON = 116, STREET = 69;
    WindowDrawing::Draw_gradation(g, 0, 0, width, bottom - HORIZON, 0x33AEFC, 0xADFDF7);
    // The same colour as the lower end of the gradation, 0xADFDF7, so no seam shows. It fills the
    // 47 rows down to the top of the lower strip.
    g.FillRect(0, bottom - HORIZON, width, HORIZON - STREET, Graphics::GetColorOfRGB(173, 253, 247)); // between the hills
    repeat(content::RESTITLE_IMG_OBJ00, 0, 0, bottom - 160);
    // The x is a copy that the loop moves on by the layout's width: the first cloud stands at 6,
    // 246, 486 and so on, as far as the view reaches.
    const auto drawCloud = [&](int frame, int x, int y) {
        for (; x < width; x += DESIGN_WIDTH) art.DrawSeb(g, x, bottom - y, content::RESTITLE_SEB_OBJ03, frame);
    };
    drawCloud(0, 6, 223);
    drawCloud(1, 152, 217);
    drawCloud(2, 84, 172);
    repeat(content::RESTITLE_IMG_OBJ02, 0, 0, bottom - STREET);
    // The walkers come between two strips: over the one drawn before and behind the one drawn
    // after them.
    DrawWalkers(g);
    // The first copy ends at x = 42 whatever its width, and the overlap of 44 puts the second one
    // at -2, so the joints lie at fixed places near the left edge.
    repeat(content::RESTITLE_IMG_OBJ01, 42 - art.GetImage(content::RESTITLE_IMG_OBJ01)->Width(), 44, bottom - 83);
}

// It falls into its place and hops there now and then.
void TitleForm::DrawLogo(Graphics& g) const {
    constexpr int ABOVE = -111, PERIOD = 44, HOP[] = {0, -2, -3, -4, -5, -6, -6, -6, -5, -4, -3, -2};
    // Before LOGO_RESTS the difference is negative, and so is its remainder or it is 0. The test
    // for hop > 0 therefore keeps the logo from hopping while it still falls.
    const int hop = (titleFrame_ - LOGO_RESTS) % PERIOD;
    int y = RuleMath::RateConvert(titleFrame_, LOGO_FALLS, LOGO_ARRIVES, ABOVE, LOGO_Y);
    // Frames 1 to 11 of each 44 lift the logo and the rest leave it hanging. With y at 13, the
    // fifth frame adds -6 and draws it at 7.
    if (hop > 0 && hop < static_cast<int>(std::size(HOP))) y += HOP[hop];
    const Ptr<Image> logo = resTitle_->GetImage(content::RESTITLE_IMG_LOGO);
    // A logo wider than the layout is squeezed into 240 by 120 whatever its shape, which keeps the
    // proportions of pictures twice as wide as high, such as 480 by 240. Narrower ones keep their
    // size and are centred.
    if (logo->Width() > DESIGN_WIDTH)
        g.DrawScaledImage(logo, 0, y, DESIGN_WIDTH, DESIGN_WIDTH / 2, 0, 0, logo->Width(), logo->Height());
    else
        g.DrawImage(logo, (DESIGN_WIDTH - logo->Width()) / 2, y);
}

// A touch anywhere decides; while the cursor is on a button it only leaves the button.
void TitleForm::TakeTouches() const {
    // The touch carries VALUE_PAGE without a button's number, unlike those of DrawButton, and has
    // the lowest priority so that the buttons themselves come first.
    if (IsOnButton())
        GameView::AddTouch(GameView::ID_RECT_NOTSELECT, GameView::VALUE_PAGE,
                           TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
    else
        Tools::TouchAnywhere();
}

void TitleForm::DrawMenu(Graphics& g) const {
    static constexpr const char* ITEMS[] = {"スタート", "ハイスコア"};
    constexpr int LEFT = 10, HEAD_X = 46, CHOICE_X = 26, OUTLINE = Rgb(0x0C53FF);
    const int bottom = view_->GetGameHeight();
    const ResourceManager& art = *resTitle_;
    // Each piece has a left and a right half.
    const auto draw = [&](int seb, int img, int frame, int x, int y) {
        art.DrawSeb(g, x, y, seb, frame);
        art.DrawSeb(g, x + art.GetImage(img)->Width(), y, seb, frame + 1);
    };
    const auto drawFrame = [&](int frame, int y) {
        draw(content::RESTITLE_SEB_MENUBACK00, content::RESTITLE_IMG_MENUBACK00, frame, LEFT, bottom - y);
    };
    // Steps of two, since each piece takes up two frames: 0 and 1 for the top, 2 and 3 for the
    // middle, 4 and 5 for the bottom.
    enum { TOP = 0, MIDDLE = 2, BOTTOM = 4 };
    // Middle strips lie 11 apart. The top and bottom pieces are drawn after them and so cover the
    // strips where they meet; the bottom one starts only 2 below the last strip.
    for (const int y : {61, 50, 39, 28, 17}) drawFrame(MIDDLE, y);
    drawFrame(TOP, 72);
    drawFrame(BOTTOM, 15);
    draw(content::RESTITLE_SEB_MENUBACK01, content::RESTITLE_IMG_MENUBACK01, 0, HEAD_X, bottom - 82);
    for (int i = 0; i < 2; ++i) {
        // The rows start 70 and 45 above the bottom. The centre is the seam between the two halves
        // of the highlight, one pixel to the right.
        const int y = bottom - 70 + 25 * i, center = art.GetImage(content::RESTITLE_IMG_MENUBACK02)->Width() + CHOICE_X + 1;
        if (i == selMenu_) {
            draw(content::RESTITLE_SEB_MENUBACK02, content::RESTITLE_IMG_MENUBACK02, 0, CHOICE_X, y + 10);
            g.DrawImage(art.GetImage(content::RESTITLE_IMG_MENUOBJ00), 14, y + 13);
            g.DrawImage(art.GetImage(content::RESTITLE_IMG_MENUOBJ01), 92, y + 13);
            Tools::DrawStringBold_colorAndFontSize(g, ITEMS[i], center, y + 15, Graphics::WHITE, OUTLINE, 12, Tools::CENTERED);
        } else {
            Tools::DrawLabel(g, ITEMS[i], center, y + 15, Graphics::WHITE, Tools::CENTERED);
        }
        // The row's index goes along as the value, the same number that selMenu_ is compared with.
        // Areas 32 high on rows 25 apart share 7 pixels.
        GameView::AddTouch(g, GameView::ID_TITLEMENU, 6, y, 117, 32, i);
    }
}

// --- Saved games

void TitleForm::DrawSaveSlot(Graphics& g) const {
    constexpr int HINT = Rgb(0x7D9E74), ROW = 47;
    // The window is centred by height, so a view 320 high gives a top of 40. Both arrows use the
    // same step with opposite signs and so swing apart and together.
    const int top = (view_->GetGameHeight() - DESIGN_WIDTH) / 2, out = StepOf(frame_, 4, 5);
    // Slots count from 0 inside and from 1 on the screen: slot 0 reads 1/2.
    WindowDrawing::DrawWindow2_dialog(g, 198, 154, LT("セーブスロット <0>/2", selectSave_ + 1), top);
    const Ref<Seb>& arrows = WindowDrawing::GetComSeb(content::RESCOM_SEB_ARROW02);
    GameView::AddTouch(g, GameView::ID_DLGPAGE, 34 - out, top + 59, *arrows, 0, Canvas::KEYID_LEFT);
    GameView::AddTouch(g, GameView::ID_DLGPAGE, 203 + out, top + 59, *arrows, 1, Canvas::KEYID_RIGHT);
    Tools::DrawLabel(g, selectSaveType_ == SAVED ? "セーブデータを読込" : "中断データから再開", 120, top + 78,
                     Tools::SC_WINDOW_BLACK, Tools::CENTERED);
    DrawSavedGame(g, SUSPENDED, top);
    DrawSavedGame(g, SAVED, top + ROW);
    Tools::DrawLabel(g, "データを選択してください", 120, top + ROW + 139, HINT, Tools::CENTERED);
    // These two take no top: DrawButton places them from the bottom of the view, not from the
    // window.
    DrawButton(g, 62, BUTTON_NEW, "はじめから");
    DrawButton(g, 179, BUTTON_DELETE, "削除する");
}

// Reads the slot's texts without asking whether a game is there; DrawSavedGame calls it only after
// Exists has said so.
void TitleForm::DrawRecord(Graphics& g, int kind, int center, int top) const {
    constexpr int INK = Rgb(0x1E1E1E);
    const bool isAuto = kind == SUSPENDED;
    const SaveDate date = SaveDate::Of(DateOf(kind));
    const std::string& money = apdat_->system.Text(SystemSave::SaveMoneySlot(selectSave_, isAuto));
    Tools::DrawLabel(g, apdat_->system.Text(SystemSave::SaveNameSlot(selectSave_, isAuto)), center, top + 100,
                     Tools::SC_WINDOW_BLACK, Tools::CENTERED, 92);
    // Year and month count from 0, so year 0 and month 3 are shown as 1 and 4. The tab parts the
    // values for the two places in the text.
    Tools::DrawLabel(g, LT("<0>年<1>月", Format(date.year + 1, 2) + "\t" + Format(date.month + 1, 2)), 34, top + 117, INK);
    // The sum is stored as text. Empty text or text without a leading number turns into 0 rather
    // than an error.
    Tools::DrawLabel(g, YEN("", std::strtoll(money.c_str(), nullptr, 10)), 201, top + 117, INK, Tools::RIGHT);
}

namespace {

// Nothing was suspended: the row is dark and takes no touches, not even those for the other one, which begins below.
void DrawNothingSuspended(Graphics& g, int top) {
    // The touch area covers just the box that DrawSavedGame has drawn: 29 to 210 across and 93 to
    // 134 down from top.
    constexpr int NOTHING = TouchOption::FLAG_TOP_PRIORITY | TouchOption::FLAG_CANCEL_TOUCH;
    g.PushRenderMode(Graphics::OP_ADD, 128, 127);
    g.FillRect(29, top + 93, 181, 41, Graphics::BLACK);
    g.PopRenderMode();
    GameView::AddTouch(g, GameView::ID_RECT, 29, top + 93, 181, 41, 0, TouchOption::Create(NOTHING));
}

} // namespace

// Draws one row for either kind. A missing saved game still gives a row that can be chosen,
// labelled as a new beginning, while a missing suspended game gives a dark one.
void TitleForm::DrawSavedGame(Graphics& g, int kind, int top) const {
    constexpr int CENTER = 126;
    const bool isThere = Exists(kind), isSelected = selectSaveType_ == kind;
    WindowDrawing::DrawBox3(g, 29, top + 93, 210, top + 134);
    // Both boxes are centred on x = 126 like the text: 79 + 94 / 2 and 85 + 82 / 2.
    const Box name = isThere ? Box{79, top + 99, 94, 14} : Box{85, top + 107, 82, 14}; // or that there is none
    if (isSelected) g.FillRect(name.x, name.y, name.width, name.height, HIGHLIGHT);
    const int iconY = top + (isThere ? 99 : 108);
    if (kind == SAVED)
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_SAVELOAD, 39, iconY, {6, 3, 16, 16});
    else
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_SAVELOAD, 35, iconY - 2, {2, 23, 25, 20});
    if (isThere)
        DrawRecord(g, kind, CENTER, top);
    else
        Tools::DrawLabel(g, kind == SAVED ? "はじめから" : "中断データなし", CENTER, top + 108, Tools::SC_WINDOW_BLACK,
                         Tools::CENTERED);
    // This has to follow the label and the icon, since the dark cover is laid over them. Returning
    // here also leaves out the row's own touch and the finger.
    if (!isThere && kind == SUSPENDED) return DrawNothingSuspended(g, top);
    // The kind is packed into the same number as the flag, so its bits must not meet those of
    // VALUE_SELECT or VALUE_PAGE. Areas 51 high on rows 47 apart overlap by 4.
    GameView::AddTouch(g, GameView::ID_DLGSEL, 0, top + 88, DESIGN_WIDTH, 51, GameView::VALUE_SELECT | kind,
                       TouchOption::Create()->ExtendValues(GameView::VALUE_PAGE | kind));
    // There is one finger for rows and buttons together: while the cursor is on a button,
    // DrawButton shows it instead.
    if (isSelected && !IsOnButton()) Tools::DrawFinger(g, isThere ? 181 : 177, top + (isThere ? 105 : 114));
}

// At the bottom; the first touch only marks it.
void TitleForm::DrawButton(Graphics& g, int x, int button, std::string_view label) const {
    constexpr int EDGE = Rgb(0x333434), RIM = Rgb(0xC4ECFF), FACE = Rgb(0x2296CD), OUTLINE = Rgb(0x1F6180);
    const int y = view_->GetGameHeight() - 32;
    // Three rectangles, each a pixel smaller on every side, make the border: 82 by 29, 80 by 27
    // and 78 by 25. The x passed in is the middle of the button.
    g.FillRect(x - 41, y, 82, 29, EDGE);
    g.FillRect(x - 40, y + 1, 80, 27, RIM);
    g.FillRect(x - 39, y + 2, 78, 25, FACE);
    Tools::DrawStringBold_colorAndFontSize(g, label, x, y + 9, Graphics::WHITE, OUTLINE, 12, Tools::CENTERED);
    if (button == button_) Tools::DrawFinger(g, x + 42, y + 14);
    GameView::AddTouch(g, GameView::ID_RECT, x - 41, y, 82, 29, GameView::VALUE_PAGE | button,
                       TouchOption::Create(TouchOption::FLAG_MARKER)->Margin(20, 20, 20, 20));
}

} // namespace lumistra
