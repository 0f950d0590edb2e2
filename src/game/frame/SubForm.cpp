#include "game/frame/SubForm.h"

#include "ContentIds.h"
#include "app/SoundPlayer.h"
#include "base/StringUtil.h"
#include "game/draw/PersonView.h"
#include "game/draw/PictureSets.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/map/GameView.h"
#include "graphics/screen/Canvas.h"
#include "graphics/sprite/Seb.h"
#include "services/Config.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/tables/GuestData.h"

#include <algorithm>
#include <functional>
#include <iterator>

namespace lumistra {

#define MakeTOLD(Class) MakeTold // what Make##Class is for a line with TOLD(Class): one function, which throws
#define SCREEN(number, name, Class, ...) Ref<SubForm> Make##Class();
#include "game/frame/FurtherScreens.def"
#include "game/frame/Screens.def"
#undef SCREEN

namespace {

struct Screen {
    int type;
    Ref<SubForm> (*make)();
    int leftLabel, rightLabel;
};
constexpr Screen SCREENS[] = {
#define SCREEN(number, name, Class, left, right) {number, Make##Class, GameConstants::SOFT_##left, GameConstants::SOFT_##right},
#include "game/frame/Screens.def"

#include "game/frame/FurtherScreens.def"
#undef SCREEN
};

static_assert(std::ranges::adjacent_find(SCREENS, std::greater_equal(), &Screen::type) == std::end(SCREENS),
              "the lines of Screens.def and FurtherScreens.def are in the order of their numbers");

constexpr const char* YES_OR_NO = "はい\tいいえ";

const Screen& FindScreen(int type) {
    const auto screen = std::ranges::lower_bound(SCREENS, type, {}, &Screen::type);
    if (screen == std::end(SCREENS) || screen->type != type)
        throw ArgumentException("there is no window " + std::to_string(type));
    return *screen;
}

} // namespace

// --- Making

Ref<SubForm> MakeTold() {
    throw ArgumentException("this window must be told what it shows");
}

Ref<SubForm> SubForm::Make(int type, int x, int y) {
    const Ref<SubForm> window = FindScreen(type).make();
    window->type_ = type;
    window->x_ = x;
    window->y_ = y;
    return window;
}

Ref<SubForm> SubForm::MakeDialog(std::string_view text, std::string_view buttons, int defaultSelect) {
    const Ref<SubForm> dialog = Make(TYPE_DIALOG);
    dialog->InitDialog(text, buttons);
    dialog->select_ = defaultSelect;
    return dialog;
}
Ref<SubForm> SubForm::MakeQuestion(std::string_view text, int defaultSelect) {
    return MakeDialog(text, YES_OR_NO, defaultSelect);
}
Ref<SubForm> SubForm::MakeNoMymenu(std::string_view text) {
    const Ref<SubForm> question = Make(TYPE_NO_MYMENU);
    question->InitDialog(text, YES_OR_NO);
    return question;
}
Ref<SubForm> SubForm::MakeWait(int wait) {
    const Ref<SubForm> window = Make(TYPE_WAIT);
    window->wait_ = wait;
    return window;
}

void SubForm::InitDialog(std::string_view text, std::string_view buttons) {
    text_ = text;
    selectButtons_ = util::StringUtil::Split(buttons.empty() ? "了解" : buttons, "\t");
}

// --- The frame

SubForm::SubForm() : MyFormBase(GameConstants::FORMID_SUB) {}

bool SubForm::Init() {
    MyFormBase::Init();
    const Screen& screen = FindScreen(type_);
    SetSoftLabel(GameConstants::softLabels_[screen.leftLabel], GameConstants::softLabels_[screen.rightLabel]);
    frame_ = 0;
    jingle_ = -1;
    SetUp();
    return true;
}

bool SubForm::Update() {
    MyFormBase::Update();
    udat_->music.Update_bgm();
    UpdateEffect();
    ++frame_;
    ++frame2_;
    if (!PictureSets::GetInstance().resCom_) return true;
    untilActiveHide_ = false;
    if (wait_ > 0) {
        formMan_->DrawAllForms();
        if (--wait_ > 0) return true;
    }
    if (jingle_ != -1) apdat_->sound.PlayJingle(std::exchange(jingle_, -1));
    StepFingers();
    isDecided_.reset();
    Step();
    return true;
}

CameraPoint SubForm::Origin(int viewWidth, int viewHeight) const {
    constexpr int SIZE = 240;
    if (viewWidth <= SIZE && viewHeight <= SIZE) return {x_, y_};
    return {(viewWidth - SIZE) / 2 + x_, (viewHeight - SIZE) / 2 + y_};
}

// A window hides those below it. Menus show again below another menu and below whatever is no window of this kind.
bool SubForm::IsShown() const {
    if (untilActiveHide_ || wait_ > 0) return false;
    if (IsAlwaysDrawn()) return true;
    const Ref<FormBase> top = formMan_->GetTopForm();
    if (top.Get() == this) return true;
    if (!IsMenu()) return false;
    const Ref<SubForm> window = As<SubForm>(top);
    return !window || window->IsMenu();
}

void SubForm::Draw(Graphics& g) {
    if (!IsShown()) return;
    const CameraPoint origin = Origin(view_->GetGameWidth(), view_->GetGameHeight());
    g.PushOrigin(origin.x, origin.y);
    Paint(g);
    DrawEffect(g);
    g.PopOrigin();
}

bool SubForm::Finish() {
    if (!formMan_) return true; // it was taken away before it began
    TearDown();
    RemoveeEffect();
    ForgetFigures();
    udat_->pace.InitFpsBoost();
    return MyFormBase::Finish();
}

// The figures that stood for people in windows let go of them. The glow ends of guests, the mayor and who runs a delegated shop.
void SubForm::ForgetFigures() {
    for (const Ref<Human>& figure : PersonView::dispHuman_)
        if (figure) figure->clerkData_ = nullptr;
    for (const Ref<GuestData>& guest : apdat_->tables.guestData_) guest->clerkAuraCnt_ = 0;
    for (const Ref<GuestData>& clerk : udat_->staff.clerkDataList_) {
        const int belongs = udat_->staff.GetBelongId(*clerk);
        if (belongs == Staff::BELONG_MAYOR || belongs == Staff::BELONG_LEAVESTORE) clerk->clerkAuraCnt_ = 0;
    }
}

void SubForm::Say(int event, const Ref<GuestData>& clerk, const OptText& args) {
    AppData::GetInstance().events.ExecEvent(event, args, {}, {TALK_TYPE_CHARA_UID, clerk ? clerk->uid_ : -1});
}

void SubForm::Comment(int firstEvent, const Ref<GuestData>& clerk) {
    constexpr int COMMENTS = 3;
    Say(firstEvent + RuleMath::Random(COMMENTS), clerk);
}

bool SubForm::IsTopForm() const {
    const Ref<SubForm> top = As<SubForm>(formMan_->GetTopForm());
    return top && top->type_ == type_;
}

std::string SubForm::ToString() const {
    return "SubForm:" + std::to_string(type_) + "," + std::to_string(frame_);
}

// --- Touch values

namespace {

// The field behind a kind of touch value, if windows share one.
int SubForm::*FieldOf(int type) {
    switch (GameView::KindOf(type)) {
    case GameView::VALUE_SELECT: return &SubForm::select_;
    case GameView::VALUE_SELECT2: return &SubForm::select2_;
    case GameView::VALUE_SCROLL: return &SubForm::scrollValue_;
    case GameView::VALUE_BUILDCATEGORY:
    case GameView::VALUE_PAGE: return &SubForm::page_;
    case GameView::VALUE_PAGE3: return &SubForm::page3_;
    default: return nullptr;
    }
}

} // namespace

int SubForm::GetTouchValue(int type, int index) {
    const auto field = FieldOf(type);
    return field ? this->*field : MyFormBase::GetTouchValue(type, index);
}
void SubForm::SetTouchValue(int type, int value) {
    if (const auto field = FieldOf(type))
        this->*field = value;
    else
        MyFormBase::SetTouchValue(type, value);
}

// --- What windows ask and do

namespace {

// A window that takes a press answers it with a sound.
bool WithSound(bool isPressed) {
    if (isPressed) AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_06DECIDE);
    return isPressed;
}

} // namespace

bool SubForm::IsDecided() const {
    if (!isDecided_)
        isDecided_ =
            WithSound(canvas_->CheckKeyPulse(Canvas::KEY_SELECT) || (Config::DEBUG_CMD && canvas_->CheckKeyState(Canvas::KEY_6)));
    return *isDecided_;
}
bool SubForm::IsBack() const {
    return WithSound(Screens::IsPushSoftLabel(GameConstants::SOFT_MODORU));
}

int SubForm::Pace() const {
    constexpr int HURRY = 4;
    return canvas_->CheckKeyState(Canvas::KEY_SELECT) ? HURRY : 1;
}
int SubForm::Pressed(int backKey, int forthKey) const {
    if (canvas_->CheckKeyRepeat(forthKey)) return 1;
    return canvas_->CheckKeyRepeat(backKey) ? -1 : 0;
}
bool SubForm::MoveCursor(int& cursor, int count, int backKey, int forthKey) {
    if (count < 1) return false;
    const int step = Pressed(backKey, forthKey);
    if (step == 0) return false;
    const bool isInside = cursor >= 0 && cursor < count; // or on a button below the list
    const int before = cursor, firstOrLast = step > 0 ? 0 : count - 1;
    cursor = isInside ? (cursor + step + count) % count : firstOrLast;
    return cursor != before;
}
void SubForm::KeepVisible(int cursor, int rows) {
    const int least = cursor - rows + 1;
    scrollValue_ = std::clamp(scrollValue_, least, std::max(cursor, least)); // where no row has room, least is beyond the cursor
}

void SubForm::MoveUpAndDown(int count, int columns) {
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) select_ = (select_ + count - columns) % count;
    if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) select_ = (select_ + columns) % count;
}

void SubForm::SkipTo(std::initializer_list<int> marks) {
    if (!IsDecided()) return;
    const auto mark = std::ranges::find_if(marks, [this](int frame) { return frame > frame_; });
    if (mark != marks.end()) frame_ = *mark;
}

std::optional<int> SubForm::Answer(Ref<SubForm>& child) {
    if (!child || child->CheckUsable()) return std::nullopt;
    return std::exchange(child, nullptr)->result_;
}

void SubForm::Close(int result) {
    Pop(result);
}

void SubForm::Refuse(int event) {
    AppData::GetInstance().events.ExecEvent(event);
}

namespace {

int ArrowSway(int frame) {
    return 3 * StepOf(frame, 2, 8);
}

} // namespace

void SubForm::Draw_titleBarArrow2(Graphics& g, int arrowW, int oy) const {
    const int out = ArrowSway(frame_);
    const Ref<Seb>& arrows = WindowDrawing::GetComSeb(content::RESCOM_SEB_ARROW02);
    GameView::AddTouch(g, GameView::ID_DLGPAGE, 114 - out - arrowW / 2, oy, *arrows, 0, Canvas::KEYID_LEFT);
    GameView::AddTouch(g, GameView::ID_DLGPAGE, 122 + out + arrowW / 2, oy, *arrows, 1, Canvas::KEYID_RIGHT);
}

void SubForm::DrawPageArrows(Graphics& g, int y, int kind, int page, int count) const {
    constexpr int LEFT_EDGE = 19, RIGHT_EDGE = 217;
    const int out = ArrowSway(frame_);
    const Ref<Seb>& arrows = WindowDrawing::GetComSeb(content::RESCOM_SEB_ARROW02);
    GameView::AddTouch(g, GameView::ID_DLGPAGE, LEFT_EDGE - out, y, *arrows, 0, kind | (page + count - 1) % count,
                       TouchOption::Create({Canvas::KEYID_LEFT}));
    GameView::AddTouch(g, GameView::ID_DLGPAGE, RIGHT_EDGE + out, y, *arrows, 1, kind | (page + 1) % count,
                       TouchOption::Create({Canvas::KEYID_RIGHT}));
}

} // namespace lumistra
