/*
 * Gives screens their common ground: pointers to the game's services, opening and closing of
 * forms, window frames, buttons and the settings behind touch values. Init fetches the pointers
 * that the other methods rely on, so it has to run before them. Drawing a window also works out
 * its layout, which the screen then uses to place its content. A drawn button registers its own
 * touch area, and the command in it carries the value by which the touch is recognised later.
 */
#include "game/frame/MyFormBase.h"

#include "app/IApplication.h"
#include "app/SoundBase.h"
#include "app/SoundPlayer.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/FormManager.h"
#include "game/frame/SubForm.h"
#include "game/map/GamePad.h"
#include "game/map/GameView.h"
#include "game/map/TouchEffect.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/SurfaceManagerBase.h"
#include "native/ZelunPlugin.h"
#include "services/Config.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"

#include <algorithm>
#include <cmath>

namespace lumistra {

// --- Life

bool MyFormBase::Init() {
    app_ = IApplication::GetCurrentApp();
    apdat_ = &AppData::GetInstance();
    udat_ = &UserData::GetInstance();
    canvas_ = &Canvas::GetInstance();
    formMan_ = FormManager::GetInstance();
    view_ = GameView::GetInstance();
    pad_ = GamePad::GetInstance();
    // Stays -1 until Pop is given a result.
    result_ = -1;
    canvas_->DecideKeyState();
    TouchEffectManager::GetInstance().RemoveSurface(view_);
    return true;
}

bool MyFormBase::Update() {
    ++update_;
    // Asked in each frame, but not while the boot form is the current one.
    if (ZelunPlugin::IsDeviceSoundStopOnResume() && formMan_->GetCurrentForm()->GetId() != GameConstants::FORMID_BOOT)
        apdat_->sound.ResumeBgm();
    return true;
}
void MyFormBase::Draw(Graphics&) {
    ++draw_;
}

bool MyFormBase::Finish() {
    TouchEffectManager::GetInstance().RemoveSurface(view_);
    return true;
}

// --- Screens above this one

bool MyFormBase::Push(std::string_view text) {
    return Push(SubForm::MakeDialog(text));
}
bool MyFormBase::Push(std::string_view text, std::string_view cmds, int defaultSelect) {
    // Kept in dialog_ until the next such call replaces it; the Push with a text alone leaves
    // dialog_ untouched.
    dialog_ = SubForm::MakeDialog(text, cmds, defaultSelect);
    return Push(dialog_);
}
bool MyFormBase::Pop(int result) {
    // Stored first, so that the result is in place when the form is taken off.
    result_ = result;
    return Pop();
}

// Asks for this very object and for the focus of the program. IsTopForm compares only the ids, so
// another form with the same id passes there.
bool MyFormBase::Active() const {
    return formMan_->GetTopForm().Get() == this && app_->Focus();
}
bool MyFormBase::IsTopForm() const {
    const Ref<FormBase> top = formMan_->GetTopForm();
    return top && top->GetId() == GetId();
}

// --- Windows

// A window higher than the view moves up.
int MyFormBase::OffsetY(int height) {
    // A height of 230 in a view of 200 gives -30; a window that fits gives 0.
    return std::min(GameView::GetInstance()->GetGameHeight() - height, 0);
}

const MyFormBase::WindowLayout& MyFormBase::DrawWindow(Graphics& g, int width, int height, std::string_view title,
                                                       const BoxSpace& space, int flag, int page, int pageMax) {
    const int offsetY = OffsetY(height);
    WindowDrawing::DrawWindow2(g, width, height, offsetY, WithPage(title, page, pageMax));
    return Layout(g, width, height, offsetY, 0, space, flag);
}
const MyFormBase::WindowLayout& MyFormBase::DrawWindow_notBtmBar(Graphics& g, int width, int height, std::string_view title,
                                                                 const BoxSpace& space, int flag, int page, int pageMax) {
    constexpr int BOTTOM_BAR = 24;
    const int offsetY = OffsetY(height);
    WindowDrawing::DrawWindow2_dialog(g, width, height, WithPage(title, page, pageMax), offsetY);
    // Without the bar the usable area reaches 24 further down than in DrawWindow.
    return Layout(g, width, height, offsetY, BOTTOM_BAR, space, flag);
}

std::string MyFormBase::WithPage(std::string_view title, int page, int pageMax) {
    std::string text(title);
    // Pages count from 0 but are shown from 1: page 0 of 3 adds " 1/3". A pageMax below 1 leaves
    // the title alone.
    if (pageMax >= 1) text += " " + std::to_string(page + 1) + "/" + std::to_string(pageMax);
    return text;
}

// Works out the window's edges and those of the box inside it. A width of 200 gives 20 and 220 as
// left and right. With a height of 160 and no offset, the bottom is 187 plus below, whatever the
// title's height. Sizes count both edges, so that width is stored as 201. The answer refers to
// drawWindow_tmp, which the next layout overwrites: copy what has to last longer.
const MyFormBase::WindowLayout& MyFormBase::Layout(Graphics& g, int width, int height, int offsetY, int below,
                                                   const BoxSpace& space, int flag) {
    constexpr int CENTER_X = 120, CENTER_Y = 107;
    const int top = CENTER_Y + TITLE_HEIGHT - height / 2 + offsetY, left = CENTER_X - width / 2;
    const int right = left + width, bottom = top + height - TITLE_HEIGHT + below;
    const int boxTop = top + space.top, boxRight = right - space.side, boxBottom = bottom - space.bottom,
              boxLeft = left + space.side;
    drawWindow_tmp = WindowLayout(top, right, bottom, left, right - left + 1, bottom - top + 1, boxTop, boxRight, boxBottom,
                                  boxLeft, boxRight - boxLeft + 1, boxBottom - boxTop + 1);
    if (Check(flag, WNDFLAG_BOX)) WindowDrawing::DrawBox3(g, boxLeft, boxTop, boxRight, boxBottom);
    return drawWindow_tmp;
}

// --- Buttons

MyFormBase::TouchCommand MyFormBase::Click(int keyID, bool narrow, bool mark, int extra) {
    // Mark and narrow change places here against the parameters. Both are bool, so a mix-up would
    // compile.
    return {GameView::ID_KEYCLICK, keyID, mark, narrow, extra};
}

// What extra means depends on the id. For ID_DLGSEL a value other than 0 is passed on to the
// option, which is then created without the light flag. For ID_KEYCLICK such a value takes away
// the top priority, and for ID_KEYPRESS it is the flags themselves. Other ids register nothing.
void MyFormBase::AddTouch(Graphics& g, const Box& area, const TouchCommand& command) {
    const int light = command.mark ? 0 : TouchOption::FLAG_TOUCH_F_RECT;
    Ptr<TouchOption> option;
    switch (command.id) {
    case GameView::ID_DLGSEL:
        option = command.extra != 0 ? TouchOption::Create()->ExtendValues(command.extra) : TouchOption::Create(light);
        break;
    case GameView::ID_KEYCLICK:
        option = TouchOption::Create(light | (command.extra == 0 ? TouchOption::FLAG_TOP_PRIORITY : 0));
        break;
    case GameView::ID_KEYPRESS: option = TouchOption::Create(command.extra); break;
    default: return;
    }
    if (command.id != GameView::ID_KEYPRESS) command.narrow ? option->Margin(0, 0, 0, 0) : option->Margin(20, 20, 10, 10);
    GameView::AddTouch(g, command.id, area.x, area.y, area.width, area.height, command.value, option);
}

Box MyFormBase::Button::Draw(Graphics& g, float x, float y, const TouchCommand& command, int object, bool touchRegist) const {
    constexpr float PRESSED_SIZE = 0.95f;
    constexpr int DIM = 96, GLOW = Graphics::GetColorOfName(static_cast<int>(0x80FFFFFF));
    const bool isPressed = GameView::GetInstance()->CheckTouch(command.id, command.value);
    bool active = true, highlight = true;
    // The button's own function may change both flags; without one it is active and highlighted.
    if (active_) active_(active, highlight, object);
    const Box area = area_(object);
    g.BeginState();
    if (!active) g.PushRenderMode(Graphics::OP_REPL, DIM, 0);
    float drawnX = x, drawnY = y;
    if (isPressed) {
        // The shrunken picture stays centred sideways and keeps its bottom edge: an area of 80 by
        // 40 moves it by 2 to the right and 2 down.
        drawnX += std::trunc(static_cast<float>(area.width) * (1 - PRESSED_SIZE) / 2 + 0.5f);
        drawnY += std::trunc(static_cast<float>(area.height) * (1 - PRESSED_SIZE) + 0.5f);
        g.PushMatrix(Matrix::Scale(PRESSED_SIZE, PRESSED_SIZE));
        g.BeginLocalCoordination(&drawnX, &drawnY);
        if (highlight) g.PushBlendMode(Graphics::BLEND_COLOR, GLOW);
    }
    render_(g, drawnX, drawnY, object);
    if (isPressed) {
        g.EndLocalCoordination();
        g.PopMatrix();
    }
    g.EndState();
    // Uses the place given by the caller, not the shifted one, so the touch area does not shrink
    // under the finger. An inactive button takes no touches. The returned area is still relative
    // to x and y.
    if (active && touchRegist) AddTouch(g, {area.x + ToInt(x), area.y + ToInt(y), area.width, area.height}, command);
    return area;
}

// --- Settings

namespace {

// Developers hear of a kind that no screen answers.
void RefuseKind(std::string_view operation, int type) {
    if (Config::PRINT)
        throw ArgumentException(std::string(operation) + "() : not found value type (" + std::to_string(GameView::KindOf(type)) +
                                ")");
}

} // namespace

// The counterpart of SetTouchValue: a setting that is added to one needs its case in the other.
int MyFormBase::GetTouchValue(int type, int /*index*/) {
    AppData& game = AppData::GetInstance();
    switch (GameView::KindOf(type)) {
    case GameView::VALUE_KEY: return 0;
    case GameView::VALUE_QUALITY: return game.system.Int(SystemSave::SYSSAVEI_QUALITY);
    case GameView::VALUE_GAMESPEED: return game.save.Int(GameSave::SAVEI_GAME_SPEED);
    case GameView::VALUE_BGM_VOLUME: return game.system.Int(SystemSave::SYSSAVEI_BGM_LEVEL);
    case GameView::VALUE_SE_VOLUME: return game.system.Int(SystemSave::SYSSAVEI_SE_LEVEL);
    case GameView::VALUE_CURRENCY: return game.system.Int(SystemSave::SYSSAVEI_CURRENCY);
    case GameView::VALUE_ORIENTATION: return game.system.Int(SystemSave::SYSSAVEI_SCREEN_ORIENTATION);
    case GameView::VALUE_REPORT: return game.save.Int(GameSave::SAVEI_REPORT);
    case GameView::VALUE_WALL: return game.system.Int(SystemSave::SYSSAVEI_WALL);
    default: RefuseKind("getTouchValue", type); return 0;
    }
}

namespace {

// False: it is at that level already.
bool SetLevel(int type, std::int32_t& stored, int level) {
    if (stored == level) return false;
    stored = level;
    GameSound::SetLoudness(type, level);
    SoundPlayer::GetInstance().ReflectVolumeAndMute();
    return true;
}

} // namespace

void MyFormBase::SetTouchValue(int type, int value) {
    AppData& game = AppData::GetInstance();
    // For settings that change how open forms look; the others are stored without a repaint.
    const auto setAndRepaint = [&](SystemSave::SysSaveInt setting) {
        game.system.Int(setting) = value;
        FormManagerBase::GetInstance()->DrawAllForms();
    };
    switch (GameView::KindOf(type)) {
    // The value is the number of a key, and its bit is sent: 5 becomes 32. The mask keeps the
    // shift within 0 to 31.
    case GameView::VALUE_KEY: Canvas::GetInstance().KeyClick(1 << (value & 31)); break;
    case GameView::VALUE_QUALITY: setAndRepaint(SystemSave::SYSSAVEI_QUALITY); break;
    case GameView::VALUE_GAMESPEED: game.save.Int(GameSave::SAVEI_GAME_SPEED) = value; break;
    case GameView::VALUE_BGM_VOLUME: SetLevel(SoundBase::TYPE_BGM, game.system.Int(SystemSave::SYSSAVEI_BGM_LEVEL), value); break;
    case GameView::VALUE_SE_VOLUME:
        // The sample comes after the change, so it is heard at the new loudness, and not at all if
        // the level stayed the same.
        if (SetLevel(SoundBase::TYPE_SE, game.system.Int(SystemSave::SYSSAVEI_SE_LEVEL), value))
            game.sound.PlaySe(GameConstants::RESSOUND_SND_06DECIDE);
        break;
    case GameView::VALUE_CURRENCY: setAndRepaint(SystemSave::SYSSAVEI_CURRENCY); break;
    case GameView::VALUE_ORIENTATION: SetOrientation(value); break;
    case GameView::VALUE_REPORT: game.save.Int(GameSave::SAVEI_REPORT) = value; break;
    case GameView::VALUE_WALL: setAndRepaint(SystemSave::SYSSAVEI_WALL); break;
    case GameView::VALUE_PRESS_FAQ:
    case GameView::VALUE_PRESS_INSTALL_BONUS: break; // the screen that has these buttons sees to them
    default: RefuseKind("setTouchValue", type);
    }
}

// -1 lets the screen turn, anything else keeps it as it is now. With banners there is only one layout.
void MyFormBase::SetOrientation(int value) {
    if (Config::ADMOB_ENABLE) return;
    AppData::GetInstance().system.Int(SystemSave::SYSSAVEI_SCREEN_ORIENTATION) = value;
    const Ptr<IApplication> app = IApplication::GetCurrentApp();
    // The setting keeps the value as given, but any value except -1 locks the orientation that the
    // program has at this moment.
    app->SetOrientation(value == -1 ? -1 : app->GetOrientation());
    SurfaceManagerBase::CheckScreenRotation(true);
    FormManagerBase::GetInstance()->DrawAllForms();
}

} // namespace lumistra
