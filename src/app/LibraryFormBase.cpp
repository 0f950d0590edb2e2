/*
 * Turns touches into settings and key presses, and draws the windows and buttons of the
 * framework's screens. While a form draws, AddTouch lays touch areas over what it shows; their
 * events come back through the hook set in Init, and OnTouchEvent passes them on by the id of the
 * area. The area's value then goes to SetTouchValue of the top form, which changes select_ or
 * presses a key. Init has to run first, as it finds the view and resets the counters; Finish takes
 * the hook away again.
 */
#include "app/LibraryFormBase.h"

#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "app/Vuvevuvu.h"
#include "base/StringUtil.h"
#include "core/IntMath.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "graphics/sprite/Seb.h"
#include "input/surface/SurfaceBase.h"
#include "input/surface/SurfaceManagerBase.h"
#include "input/surface/TouchEvent.h"
#include "text/language/Language.h"
#include "text/richtext/TextLayout.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace lumistra {

namespace {
constexpr int COUNTER_END = std::numeric_limits<int>::max(); // there the counters begin anew
}

Canvas& LibraryFormBase::GetCanvas() {
    return Canvas::GetInstance();
}

bool LibraryFormBase::Init() {
    app_ = IApplication::GetCurrentApp();
    update_ = draw_ = 0;
    GetCanvas().DecideKeyState();
    if (const Ptr<SurfaceManagerBase> surfaces = GetCanvas().GetSurfaceManager()) {
        const auto& list = surfaces->GetSurfaceList();
        const auto view = std::find_if(list.begin(), list.end(), [](const auto& surface) {
            return std::string_view(surface->ClassName()).find("GameView") != std::string_view::npos;
        });
        // If no surface matches, view_ can stay null; no hook is set then, and Finish checks for
        // the same case.
        if (view != list.end()) view_ = *view;
    }
    // The lambda holds a bare this, so the hook must not outlive the form.
    if (view_) view_->RegistTouchEventHook(ThisRef<FormBase>(this), [this](TouchEvent& e) { return OnTouchEvent(e); });
    return true;
}
bool LibraryFormBase::Update() {
    // The counter stays below the highest int, so adding 1 cannot overflow; where the sum reaches
    // it, the remainder is 0.
    update_ = (update_ + 1) % COUNTER_END;
    return true;
}
void LibraryFormBase::Draw(Graphics&) {
    draw_ = (draw_ + 1) % COUNTER_END;
}
bool LibraryFormBase::Finish() {
    if (view_) view_->UnregistTouchEventHook(*this);
    return true;
}

int LibraryFormBase::GetTouchValue(int type, int) {
    return KindOf(type) == VALUE_SELECT ? select_ : 0;
}
void LibraryFormBase::SetTouchValue(int type, int value) {
    if (KindOf(type) == VALUE_SELECT) select_ = value;
    // The mask keeps the shift within 0 to 31: a value of 4 presses the key bit 16, and so does
    // 36.
    if (KindOf(type) == VALUE_KEY) GetCanvas().KeyClick(1 << (value & 31));
}

bool LibraryFormBase::OnTouchEvent(TouchEvent& e) {
    // A touch outside the areas has no component and gets 0, so the lines that read
    // e.component->value are reached only with one.
    const int id = e.component ? e.component->id : 0;
    if (id == ID_DLGCMD) OnTouchDlgCmd(e.type, e.component->value, e);
    // Command areas have been served by now, so they work in a modal form too; arrows do not, and
    // the view hears of nothing.
    if (isModal_) return false;
    if (id == ID_ARROW) OnTouchArrow(e.type, e.component->value, e);
    return id != ID_ARROW && id != ID_DLGCMD;
}
void LibraryFormBase::OnTouchDlgCmd(int type, int v, const TouchEvent& e) {
    if (type != TouchEvent::TYPE_UP && type != TouchEvent::TYPE_ENTER) return;
    Set(v, e.component);
    // The key comes after Set, so that whoever reacts to it finds the new choice. Sliding onto an
    // area chooses without confirming.
    if (type == TouchEvent::TYPE_UP) GetCanvas().KeyClick(GetKey(*e.component, Canvas::KEY_SELECT));
}
void LibraryFormBase::OnTouchArrow(int type, int v, const TouchEvent& e) {
    if (type == TouchEvent::TYPE_CLICK) Set(v, e.component);
}

void LibraryFormBase::Set(int value, Ptr<const TouchComponent> c) const {
    // The value is split here: 0x20003 becomes the kind VALUE_SELECT and the number 3.
    Set(*GetTouchValueAccessor(), KindOf(value), NumberOf(value), c);
}
void LibraryFormBase::Set(TouchValueAccessor& va, int type, int value, Ptr<const TouchComponent> c) {
    // An area with the plain value 0 changes no setting by itself, but the extra values of its
    // option still count.
    if (KindOf(type) != 0) va.SetTouchValue(KindOf(type), value);
    if (!c || !c->option) return;
    for (const int item : c->option->extendValues) va.SetTouchValue(KindOf(item), NumberOf(item));
}
int LibraryFormBase::Get(int type) const {
    return GetTouchValueAccessor()->GetTouchValue(KindOf(type), 0);
}
// Settings go to the top form, even if another form received the touch.
Ref<FormBase> LibraryFormBase::GetTouchValueAccessor() {
    return FormManagerBase::GetInstance()->GetTopForm();
}
int LibraryFormBase::GetKey(const TouchComponent& c, int defaultKey) {
    return c.option && !c.option->keys.IsEmpty() ? c.option->keys[0] : defaultKey;
}

bool LibraryFormBase::IsPushSoftLabel(std::string_view softlabel, int key) const {
    Canvas& canvas = GetCanvas();
    return canvas.CheckKeyPulse(key) || (canvas.GetSoftLabelL() == softlabel && canvas.CheckKeyPulse(Canvas::KEY_SOFT1)) ||
           (canvas.GetSoftLabelR() == softlabel && canvas.CheckKeyPulse(Canvas::KEY_SOFT2));
}

bool LibraryFormBase::Step(int& choice, int count, int backKey, int onKey) {
    const int step = GetCanvas().CheckKeyRepeat(backKey) ? -1 : GetCanvas().CheckKeyRepeat(onKey) ? 1 : 0;
    // Adding count keeps the sum from going below 0: of 3 choices, back from 0 gives 0 - 1 + 3 =
    // 2, and on from 2 gives 6, which is 0 again. The count must be at least 1; with exactly 1 the
    // choice stays, yet the result is true.
    if (step != 0) choice = Mod(choice + step + count, count);
    return step != 0;
}

void LibraryFormBase::AddTouch(int ID, int x, int y, int w, int h, int value, Ptr<TouchOption> option) {
    const Ptr<FormManagerBase> forms = IApplication::GetCurrentApp()->GetFormManager();
    const Ptr<SurfaceBase> surface = SurfaceManagerBase::CurrentSurface();
    if (surface && forms->GetCurrentForm() == forms->GetTopForm()) surface->AddTouchComponent(ID, x, y, w, h, value, option);
}
// Drawing counts from the origin of g, but a touch area does not, so the origin is added: x = 10
// with an origin of 40 becomes 50.
void LibraryFormBase::AddTouch(Graphics& g, int ID, int x, int y, int w, int h, int value, Ptr<TouchOption> option) {
    AddTouch(ID, x + g.GetOriginX(), y + g.GetOriginY(), w, h, value, option);
}
void LibraryFormBase::AddTouch(int ID, Ptr<TouchOption> option) {
    const SizeF screen = GetScreenSize();
    AddTouch(ID, 0, 0, ToInt(screen.Width), ToInt(screen.Height), 0, option);
}

SizeF LibraryFormBase::GetScreenSize() {
    constexpr float ROUNDING = 0.01f; // of the ratio: 240 pixels are not to become 239.99
    const IApplication& app = *IApplication::GetCurrentApp();
    const auto logical = [&](int pixels) {
        // The ratio is in percent: 480 pixels at a ratio of 200 are 240. A length like 333.33 is
        // too far from a whole number and keeps its fraction.
        const float length = static_cast<float>(pixels) * 100 / app.GetScaleRatio(false), whole = std::round(length);
        return std::abs(length - whole) < ROUNDING ? whole : length;
    };
    return {logical(app.GetWidth()), logical(app.GetHeight())};
}

SizeF LibraryFormBase::GetViewSize(const Graphics& g) {
    const float scale = IApplication::GetCurrentApp()->GetScaleRatio(false) / 100;
    const RectF render = g.GetRenderRect();
    return {render.Width / scale, render.Height / scale};
}

void LibraryFormBase::DrawWindow(Graphics& g, float x, float y, int width, int height, std::string_view title) {
    constexpr int BORDER = 8, TITLE_LAYER = 9, TITLE_Y = 5;
    if (const Ref<Seb> window = R::Library::Vuvevuvu::GetSeb(R::Library::Vuvevuvu::WINDOW)) {
        // The frame reaches 8 beyond the content on each side: for x = 20 and a width of 200 it
        // starts at 12 and is 216 wide. Without the sprite the title is still drawn.
        window->DrawRectLayer(g, x - BORDER, y - BORDER, width + 2 * BORDER, height + 2 * BORDER, 0, 0);
        window->DrawHorizontalLayer(g, x, y, width, 0, TITLE_LAYER);
    }
    g.DrawString(title, x + static_cast<float>(width) / 2, y + TITLE_Y, Graphics::ANCHOR_CENTER, TITLE_COLOR);
}

void LibraryFormBase::DrawButton(Graphics& g, std::string_view label, float x, float y, int width, bool isSelected) {
    constexpr int HEIGHT = 16, LINE_SPACE = 6, NORMAL_FRAME = 1, SELECTED_FRAME = 2;
    if (const Ref<Seb> window = R::Library::Vuvevuvu::GetSeb(R::Library::Vuvevuvu::WINDOW))
        window->DrawHorizontalLayer(g, x, y, width, isSelected ? SELECTED_FRAME : NORMAL_FRAME, 0);
    TextLayout::Draw(nullptr, g, label, x, y, static_cast<float>(width), HEIGHT, isSelected ? SELECTED_COLOR : TEXT_COLOR,
                     LINE_SPACE, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

void LibraryFormBase::DrawButtonRow(Graphics& g, const std::vector<std::string>& labels, int x, int y, int width,
                                    int touchId) const {
    const int count = static_cast<int>(labels.size()), step = width + BUTTON_PADING;
    for (int i = 0; i < count; ++i) {
        // The row has the same middle as a single button at x. Three buttons of 60 have a step of
        // 66, so with x = 90 they start at 24, 90 and 156.
        const int left = x - (count - 1) * step / 2 + i * step;
        DrawButton(g, labels[i], static_cast<float>(left), static_cast<float>(y), width, count == 1 || i == select_);
        // The index goes into the lower half of the value, and a touch brings it back to select_.
        // The area is 40 high from 12 above the button, which leaves 12 below its 16.
        if (count > 1) AddTouch(touchId, left, y - BUTTON_REACH, width, BUTTON_TOUCH_HEIGHT, VALUE_SELECT | i);
    }
    // The value is 0 here, so touching the screen leaves select_ alone. An empty row gets this
    // area as well.
    if (count < 2) AddTouch(touchId);
}

std::string LibraryFormBase::LT(std::string_view text) {
    return Language::TranslateText(text);
}
std::string LibraryFormBase::LT(std::string_view text, std::string_view arg) {
    return Language::LT(text, arg);
}
std::string LibraryFormBase::Replace(std::string_view text, std::string_view arg) {
    return util::StringUtil::Replace(text, arg);
}
std::string LibraryFormBase::Replace(std::string_view text, std::string_view oldStr, std::string_view newStr) {
    return util::StringUtil::Replace(text, oldStr, newStr);
}

} // namespace lumistra
