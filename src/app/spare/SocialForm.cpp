/*
 * Shows a menu that tries out the leaderboards and achievements of the platform. Update handles
 * keys by state_, and in the menu it moves select_ and the chosen leaderboard or achievement, on
 * which Decide then acts. Loading a ranking is the one action with a worker of its own: it polls
 * the platform, pushes a dialog with the outcome and reports back through isLoaded_, while
 * isCancelled_ goes the other way. Draw picks the picture by the same state_, and its touch areas
 * carry the row they belong to.
 */
#include "app/spare/SocialForm.h"

#include "app/Dialog.h"
#include "app/DialogForm.h"
#include "app/Vuvevuvu.h"
#include "base/JRandom.h"
#include "base/JThread.h"
#include "core/IntMath.h"
#include "core/Rgb.h"
#include "graphics/context/MatrixScope.h"
#include "graphics/screen/Canvas.h"
#include "graphics/sprite/Seb.h"
#include "native/ZelunPlugin.h"
#include "online/Achievement.h"
#include "online/Leaderboard.h"
#include "services/Log.h"
#include "text/language/Language.h"
#include "text/richtext/TextLayout.h"

#include <algorithm>

namespace lumistra {

using Pictures = R::Library::Vuvevuvu;

namespace {

// By SocialForm::MENU_SHOW_SCORES and so on.
constexpr const char* MENUS[] = {"Show Scores",       "Load Scores",        "Send Score",       "Show Achievements",
                                 "Load Achievements", "Unlock Achievement", "Reset Achievement"};
// The names are looked up by menu number, so a new row needs its name at the same place in the
// list.
static_assert(std::size(MENUS) == SocialForm::MENU_MAX);
constexpr int ROW = 28, ROWS = SocialForm::MENU_MAX, MENU_WIDTH = 152, WHOLLY = 100; // the last one in percent

// Only the title is translated here; callers pass a message that is ready to show.
Ref<DialogForm> MakeDialog(const std::string& message) {
    return New<DialogForm>(ui::Dialog::DIALOG_INFO, Language::TranslateText("メッセージ"), message, std::nullopt, false);
}

// A missing or an empty table counts as 1, so that Step is never given 0 choices.
int Count(const auto& table) {
    return table ? std::max(static_cast<int>(table->size()), 1) : 1;
}

} // namespace

bool SocialForm::Init() {
    LibraryFormBase::Init();
    ChangeState(STATE_MAINSELECT);
    return true;
}

void SocialForm::ChangeState(int state) {
    // Update asks for the soft key by its text, so the labels here and there must stay the same.
    SetSoftLabel("", state == STATE_LEADERBOARD_RECV ? "ｷｬﾝｾﾙ" : "戻る");
    state_ = state;
}

bool SocialForm::IsEnabledMenu(int menuIndex) {
    // Rows that act on one chosen entry need the table it comes from. The others work without it.
    switch (menuIndex) {
    case MENU_LOAD_SCORE:
    case MENU_SEND_SCORE: return Leaderboard::GetData().has_value();
    case MENU_UNLOCK_ACHIEVEMENT: return Achievement::GetData().has_value();
    default: return true;
    }
}

std::string SocialForm::GetMenuStringID(int menuIndex) const {
    // Tested first, so that GetKey is asked only when the table is there. An empty result also
    // tells DrawMenuRow to draw a plain button without arrows.
    if (!IsEnabledMenu(menuIndex)) return "";
    if (menuIndex == MENU_LOAD_SCORE || menuIndex == MENU_SEND_SCORE) return Leaderboard::GetKey(selectLDB_);
    return menuIndex == MENU_UNLOCK_ACHIEVEMENT ? Achievement::GetKey(selectACV_) : "";
}

bool SocialForm::Update() {
    LibraryFormBase::Update();
    if (state_ == STATE_LEADERBOARD_RECV) {
        // Cancelling only raises the flag. The form stays in this state until the worker has
        // noticed it, pushed its dialog and set isLoaded_.
        if (IsPushSoftLabel("ｷｬﾝｾﾙ", 0)) isCancelled_ = true;
        // Reads and clears the flag in one step, so that the next loading does not end at once on
        // an old answer.
        if (isLoaded_.exchange(false)) ChangeState(STATE_MAINSELECT);
        return true;
    }
    if (state_ != STATE_MAINSELECT) {
        if (IsPushSoftLabel("戻る", 0)) ChangeState(STATE_MAINSELECT);
        return true;
    }
    return UpdateMenu();
}

bool SocialForm::UpdateMenu() {
    // Rows 0 to 2 share the chosen leaderboard, rows 3 to 6 the chosen achievement. This relies on
    // the order of the MENU numbers.
    const bool isScore = select_ <= MENU_SEND_SCORE;
    int& choice = isScore ? selectLDB_ : selectACV_;
    const int choices = isScore ? Count(Leaderboard::GetData()) : Count(Achievement::GetData());
    // Left and right are looked at only when Step reports nothing for up and down, so one update
    // changes the row or the choice, not both.
    if (!Step(select_, ROWS, Canvas::KEY_UP, Canvas::KEY_DOWN)) Step(choice, choices, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
    if (GetCanvas().CheckKeyPulse(Canvas::KEY_SELECT))
        Decide();
    else if (IsPushSoftLabel("戻る", 0))
        return Pop();
    return true;
}

void SocialForm::Decide() {
    constexpr int BEST_SCORE = 100;
    // Comes before the test of the row, so without a login even a dimmed row gives this message.
    if (!ZelunPlugin::IsAuthenticateNativeUser()) {
        Push(MakeDialog(LT("この機能を利用するにはGame Centerへのログインが必要です。<br><br>設定アプリ > Game Center")));
        return;
    }
    // A dimmed row can still be selected, but does nothing.
    if (!IsEnabledMenu(select_)) return;
    switch (select_) {
    case MENU_SHOW_SCORES: return Leaderboard::Show();
    case MENU_LOAD_SCORE: return LoadRanking();
    case MENU_SEND_SCORE: {
        const int score = JRandom().NextInt(BEST_SCORE);
        Leaderboard::Send(selectLDB_, score);
        Log::Info(Leaderboard::GetKey(selectLDB_) + "へ\n" + std::to_string(score) + "点 を送信しました。");
        return;
    }
    case MENU_SHOW_ACHIEVEMENTS: return Achievement::Show();
    case MENU_LOAD_ACHIEVEMENTS: return Achievement::LoadAll();
    case MENU_UNLOCK_ACHIEVEMENT: return Achievement::Unlock(selectACV_, WHOLLY, true);
    // Of the seven rows only MENU_RESET_ACHIEVEMENT gets here.
    default: return Achievement::ResetAll();
    }
}

// A worker waits for the platform and shows what it says.
void SocialForm::LoadRanking() {
    // In milliseconds: at most 600 pauses. Only the pauses are counted, so the time spent in the
    // calls comes on top.
    constexpr int PAUSE = 50, LONGEST = 30000;
    // Must be cleared before the worker starts, or an earlier cancel would end its loop at the
    // first test.
    isCancelled_ = false;
    Leaderboard::StartRankingLoad();
    ChangeState(STATE_LEADERBOARD_RECV);
    // self holds on to the form while the worker uses its members, even if the form is closed
    // meanwhile.
    JThread([this, self = ThisRef(this)] {
        // Asked once before the first pause, so an answer that is already there is shown without
        // delay.
        int result = Leaderboard::IsEndRankingLoad();
        for (int waited = 0; result == Leaderboard::RESULT_CONNECTING && !isCancelled_ && waited < LONGEST; waited += PAUSE) {
            JThread::Sleep(PAUSE);
            result = Leaderboard::IsEndRankingLoad();
        }
        const Ref<DialogForm> dialog = MakeDialog(RankingMessage(result));
        dialog->SetDrawBG(false);
        Push(dialog);
        // Set last, so that Update returns to the menu only after the dialog has been pushed.
        isLoaded_ = true;
    }).Start();
}

std::string SocialForm::RankingMessage(int result) {
    switch (result) {
    case Leaderboard::RESULT_ERROR_CLOSE: return LT("このランキングは現在開催していません。");
    case Leaderboard::RESULT_ERROR_NODATA: return LT("このランキングにはまだ登録していません。");
    case Leaderboard::RESULT_ERROR_OS: return LT("この機能をご利用になるには[iOS 14～]が必要です。");
    default:
        // A positive result means there is a text to show. Other codes without a case of their own
        // appear as a number in the message.
        return result > 0 ? Leaderboard::GetResultRankingLoad()
                          : LT("順位を取得できませんでした。") + "\n\n(" + std::to_string(result) + ")";
    }
}

// --- Picture

void SocialForm::Draw(Graphics& g) {
    constexpr int SHADE = static_cast<int>(0x40000000);
    LibraryFormBase::Draw(g);
    g.PushOrigin(0, 0);
    const SizeF screen = GetViewSize(g);
    if (state_ == STATE_LEADERBOARD_RECV) {
        g.FillRect(0, 0, screen.Width, screen.Height, SHADE);
        Pictures::DrawConnectingAnim(g, ToInt(screen.Width) / 2, ToInt(screen.Height) / 2 + 12, false);
    } else if (state_ == STATE_MAINSELECT) {
        DrawMenu(g, screen);
    } else {
        DrawList(g, screen);
    }
    g.PopOrigin();
}

void SocialForm::DrawMenu(Graphics& g, const SizeF& screen) const {
    constexpr int HEIGHT = TITLE_HEIGHT + ROWS * ROW;
    const float x = screen.Width / 2 - MENU_WIDTH / 2, y = screen.Height / 2 - HEIGHT / 2;
    const bool isLogin = ZelunPlugin::IsAuthenticateNativeUser();
    DrawWindow(g, x, y, MENU_WIDTH, HEIGHT, "Game Center(" + LT(isLogin ? "ログイン済み" : "未ログイン") + ")");
    for (int i = 0; i < ROWS; ++i) DrawMenuRow(g, i, x, y + TITLE_HEIGHT + static_cast<float>(ROW * i));
}

void SocialForm::DrawMenuRow(Graphics& g, int menu, float x, float y) const {
    constexpr int BUTTON = 118, SMALL = 8;
    const std::string key = GetMenuStringID(menu);
    const bool isDim = !IsEnabledMenu(menu);
    // Dims button and text alike. The touch area below is added all the same.
    if (isDim) g.PushRenderMode(Graphics::OP_ADD, 128, 128);
    // With a key the button is drawn without text, and name and key follow in the smaller font.
    DrawButton(g, key.empty() ? LT(MENUS[menu]) : "", x + 16, y + 6, BUTTON, menu == select_);
    if (!key.empty()) { // two lines, which need more height than a button's own text
        g.PushFont(SMALL);
        TextLayout::Draw(nullptr, g, LT(MENUS[menu]) + "\n(" + key + ")", x + 20, y + 4, BUTTON - 8, 20,
                         menu == select_ ? SELECTED_COLOR : TEXT_COLOR, 0, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
        g.PopFont();
    }
    if (isDim) g.PopRenderMode();
    // The row number is put into the value, so that a touch tells which row it hit.
    AddTouch(ID_DLGCMD, ToInt(x), ToInt(y), MENU_WIDTH - 2, ROW, VALUE_SELECT | menu);
    if (!key.empty()) DrawChoiceArrows(g, menu, ToInt(x), ToInt(y));
}

// At both sides of a row: they change the leaderboard or the achievement that it is about.
void SocialForm::DrawChoiceArrows(Graphics& g, int menu, int x, int y) {
    // The arrows are centred on the edges, at x and x + 150. Their touch areas are 28 wide, so
    // half of each lies outside the row.
    constexpr int RIGHT = MENU_WIDTH - 2;
    constexpr float GLYPH = 0.3f;
    {
        // The block ends the scaling before the touch areas are added, which use the unscaled
        // positions.
        const MatrixScope small(g, Matrix::Scale(GLYPH, GLYPH));
        Pictures::DrawButtons(g, x, y + ROW / 2, Canvas::JOYSTICK_INDEX_Left, 0, true);
        Pictures::DrawButtons(g, x + RIGHT, y + ROW / 2, Canvas::JOYSTICK_INDEX_Right, 0, true);
    }
    for (const auto& [middle, arrow] : {std::pair{x, Canvas::KEYID_LEFT}, {x + RIGHT, Canvas::KEYID_RIGHT}})
        AddTouch(ID_ARROW, middle - ROW / 2, y, ROW, ROW, VALUE_SELECT | menu,
                 TouchOption::Create()->ExtendValues({VALUE_KEY | arrow}));
}

void SocialForm::DrawList(Graphics& g, const SizeF& screen) const {
    constexpr int WIDTH = 224, HIGHEST = 320, BORDERS = 16, ROW_HEIGHT = 32, DARK = Rgb(0x1E1E1E);
    constexpr int FIELD_Y = 22, FIELD_EDGES = 24; // below the title; the part of the height that it leaves out
    // A screen 240 high gives 224, one of 400 gives 304.
    const int height = std::min(ToInt(screen.Height), HIGHEST) - BORDERS;
    const float x = screen.Width / 2 - WIDTH / 2, y = screen.Height / 2 - static_cast<float>(height / 2);
    // The two lists have the titles of the menu rows with the numbers of their states. Nothing fills them.
    DrawWindow(g, x, y, WIDTH, height, LT(MENUS[state_]));
    g.FillRect(x, y + FIELD_Y, WIDTH, static_cast<float>(height - FIELD_EDGES), TITLE_COLOR);
    // The rows are counted by the whole height, not by the field. At 304 there are ten, 320 high
    // together, and the clip cuts them to the 280 of the field.
    g.ClipRect(x, y + FIELD_Y, WIDTH, static_cast<float>(height - FIELD_EDGES));
    for (int row = 0; row * ROW_HEIGHT < height; ++row)
        g.DrawRect(x, y + FIELD_Y + static_cast<float>(ROW_HEIGHT * row), WIDTH - 1, ROW_HEIGHT - 1, DARK);
    g.PopClip();
}

} // namespace lumistra
