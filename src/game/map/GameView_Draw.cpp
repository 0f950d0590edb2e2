// The picture of the view: the screens, the buttons that areas bring along, and the light on what can be touched.

#include "game/map/GameView.h"

#include "ContentIds.h"
#include "core/IntMath.h"
#include "core/Rgb.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/FormManager.h"
#include "game/frame/WindowTools.h"
#include "game/map/GamePad.h"
#include "game/map/TouchEffect.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "services/Config.h"
#include "services/JarInflater.h"

#include <cmath>
#include <numbers>

namespace lumistra {

namespace {

// Draws the view: the forms inside a clipped and scaled frame, then the pictures of buttons, track
// bars, lights and markers. Pictures are numbered parts of two image sheets that Load must have
// filled first, because drawing asks a sheet for its width. AddTouch draws a button's picture and
// registers the area it covers, while DrawControl draws a control and answers the box that can be
// touched. Pressed looks come from CheckTouch with the same id and value as the area. Animations
// run on the shared counters loopFrame_ and markComponentFrame_.
constexpr const char* FILENAMES[] = {"buttoneffect.png", "notes.png"};
constexpr int IMAGE_WIDTH[] = {128, 63}; // for which the table is written
// Applies to the offsets and sizes in the table, not to the part cut from the sheet. TEX_PLUS is
// 22 by 21 there and is shown 16.5 by 15.75.
constexpr float PICTURE_SCALE = 0.75f;

struct Texture {
    int image;
    float x, y;     // where it is drawn, from the given point
    int u, v, w, h; // its part of the image
};
// Offsets are taken from the point a caller gives. TEX_PLUS and TEX_PLUS_L both centre on it
// across, at -11 for width 22 and -14 for width 28, so a pressed button grows in place. The marker
// parts have no offset because DrawMarkers works out their corners itself.
constexpr Texture TEXTURES[] = {
    {0, -5, -8, 0, 57, 15, 20},    // TEX_LEFT_ARW
    {0, -4, -8, 15, 57, 15, 20},   // TEX_RIGHT_ARW
    {0, -9, -12, 31, 57, 20, 26},  // TEX_LEFT_ARW_L
    {0, -6, -12, 52, 57, 20, 26},  // TEX_RIGHT_ARW_L
    {0, -11, -11, 1, 85, 22, 21},  // TEX_MINUS
    {0, -11, -11, 24, 85, 22, 21}, // TEX_PLUS
    {0, -14, -14, 47, 85, 28, 28}, // TEX_MINUS_L
    {0, -14, -14, 76, 85, 28, 28}, // TEX_PLUS_L
    {0, 0, 0, 70, 1, 7, 26},       // TEX_MARKER_LEFT
    {0, 0, 0, 78, 1, 8, 26},       // TEX_MARKER_CENTER
    {0, 0, 0, 87, 1, 7, 26},       // TEX_MARKER_RIGHT
    {0, -2, -13, 73, 57, 9, 23},   // TEX_TRACK_BAR
    {1, 0, 0, 0, 0, 63, 22},       // TEX_NOTES
    {0, -9, -7, 0, 3, 18, 14},     // TEX_UP_ARW
    {0, -9, 15, 0, 18, 18, 14},    // TEX_DOWN_ARW
    {0, -12, -10, 22, 0, 25, 17},  // TEX_UP_ARW_L
    {0, -12, 15, 22, 21, 25, 17},  // TEX_DOWN_ARW_L
};
// Checks the count, not the order. TEX_SELECT_BUILDMARK is thus one past the last row and must be
// sorted out before the table is indexed.
static_assert(std::size(TEXTURES) == GameView::TEX_SELECT_BUILDMARK, "in the order of Pictures, whose last one is a sprite");

constexpr int LIGHT = Rgb(0xEF9A16);

Box SourceOf(const Texture& picture, const Image& image) {
    // One factor, taken from the widths, serves both directions, so a larger sheet must keep its
    // proportions. On a sheet 256 wide instead of 128, k is 2 and TEX_PLUS is cut at 48, 170 with
    // size 44 by 42.
    const float k = static_cast<float>(image.Width()) / static_cast<float>(IMAGE_WIDTH[picture.image]);
    const auto scaled = [k](int value) { return ToInt(k * static_cast<float>(value) + 0.5f); };
    return {scaled(picture.u), scaled(picture.v), scaled(picture.w), scaled(picture.h)};
}

} // namespace

std::array<Ref<Image>, 2> GameView::images_;

// A file that the jar lacks leaves its entry as it was.
void GameView::Load(const JarInflater& jar) {
    for (std::size_t i = 0; i < images_.size(); ++i)
        if (const OptBytes file = jar.GetData(FILENAMES[i])) images_[i] = Image::Load(*file);
}

void GameView::Draw(Graphics& g) {
    g.BeginState();
    g.SetRenderRect(GetX(), GetY(), GetWidth(), GetHeight());
    g.Scale(GetScaleRatio());
    g.PushFont(font_);
    FormManagerBase& forms = *FormManagerBase::GetInstance();
    forms.Draw(g);
    g.PopFont();
    // Scales are percentages. DrawForDevelopers multiplies by the ratio itself and so counts on
    // 100 being set again here.
    g.Scale(100);
    g.ClearRenderRect();
    g.EndState();
    if (Config::DEBUG && !forms.IsPause() && !GamePad::GetInstance()->hide_) DrawForDevelopers(g);
}

// The frame rate, a button that presses the key 0, and the last touch.
void GameView::DrawForDevelopers(Graphics& g) {
    const float x = static_cast<float>(GetX()), y = static_cast<float>(GetY()), scale = GetScaleRatio() / 100;
    g.PushRenderMode(Graphics::OP_ADD, 128, 128);
    g.FillRect(x, y, 14, 14, Graphics::BLACK);
    g.PopRenderMode();
    g.SetColor(Graphics::WHITE);
    g.DrawString(FormManagerBase::GetInstance()->GetFps(), x + 1, y + 1);
    const GamePad& pad = *GamePad::GetInstance();
    if (!pad.hideDebugButton_) {
        constexpr int KEY = 1;
        const auto w = std::trunc(20 * scale), h = std::trunc(12 * scale);
        g.FillRect(x + 5, y + 10, w, h, WindowTools::SC_WINDOW_WHITE);
        g.DrawRect2(x + 5, y + 10, w, h, WindowTools::SC_WINDOW_BLACK);
        g.DrawString("debug", x + 5 + w / 2, y + 10 + h / 2, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
        // Reaches past the drawn button on purpose of the numbers alone: at scale 1 the button
        // spans 5 to 25 across and 10 to 22 down, within these 30 by 32.
        AddTouchComponent(ID_DEBUG, 0, 0, 30, 32, KEY, TouchOption::Create(TouchOption::FLAG_TOP_PRIORITY));
    }
    if (!pad.visibleTouchRange_) return;
    g.FillRect(x, y + scale * static_cast<float>(lastTouchY), GetWidth(), 1, Graphics::RED);
    g.FillRect(x + scale * static_cast<float>(lastTouchX), y, 1, GetHeight(), Graphics::RED);
}

// --- Pictures

void GameView::DrawScaledImage(Graphics& g, float x, float y, float w, float h, int picture) {
    // The mark is drawn from a sprite, so w and h go unused for it, and the place is kept in
    // buildSelectMark_.
    if (picture == TEX_SELECT_BUILDMARK) {
        constexpr int MARK = 2;
        buildSelectMark_ = {ToInt(x), ToInt(y)};
        return WindowDrawing::DrawComSeb(g, ToInt(x), ToInt(y), content::RESCOM_SEB_BUILD_SELECTMARK, MARK);
    }
    const Texture& row = TEXTURES[picture];
    const Ref<Image>& image = images_[row.image];
    const Box source = SourceOf(row, *image);
    g.DrawScaledImage(image, x + PICTURE_SCALE * row.x, y + PICTURE_SCALE * row.y, w, h, source.x, source.y, source.width,
                      source.height);
}
void GameView::DrawImage(Graphics& g, float x, float y, int picture) {
    // Has to come before the size is looked up, as the mark has no row in TEXTURES.
    if (picture == TEX_SELECT_BUILDMARK) return DrawScaledImage(g, x, y, 0, 0, picture); // it has its own size
    const auto w = static_cast<float>(TEXTURES[picture].w), h = static_cast<float>(TEXTURES[picture].h);
    DrawScaledImage(g, x, y, PICTURE_SCALE * w, PICTURE_SCALE * h, picture);
}

namespace {

// The picture of a button that stands for areas with this id.
std::optional<int> PictureOf(int id, int frame, bool isPressed) {
    // Frame 0 is the left or upper arrow; every other frame counts as the right or lower one.
    const auto choose = [&](int first, int firstPressed, int second, int secondPressed) {
        return frame == 0 ? (isPressed ? firstPressed : first) : (isPressed ? secondPressed : second);
    };
    switch (id) {
    case GameView::ID_DLGPAGE:
    case GameView::ID_ARROW:
    case GameView::ID_ARROW_CLICK:
    case GameView::ID_ARROWPRESS:
        return choose(GameView::TEX_LEFT_ARW, GameView::TEX_LEFT_ARW_L, GameView::TEX_RIGHT_ARW, GameView::TEX_RIGHT_ARW_L);
    case GameView::ID_ARROW_UD:
        return choose(GameView::TEX_UP_ARW, GameView::TEX_UP_ARW_L, GameView::TEX_DOWN_ARW, GameView::TEX_DOWN_ARW_L);
    case GameView::ID_BUILD_SELECTMARK: return GameView::TEX_SELECT_BUILDMARK;
    default: return std::nullopt;
    }
}

// What is seen is what can be touched: the button's picture, or else the sheet's frame.
Box TouchedBox(int id, int x, int y, const Seb& seb, int frame) {
    // Asks for the unpressed picture even under a finger, so the area does not change size when
    // the larger pressed one is drawn.
    const std::optional<int> picture = PictureOf(id, frame, false);
    if (!picture || *picture == GameView::TEX_SELECT_BUILDMARK) {
        const Rect bounds = seb.GetBoundingRect(frame);
        return {x + bounds.X, y + bounds.Y, bounds.Width, bounds.Height};
    }
    const Texture& row = TEXTURES[*picture];
    // Uses the same scale as the drawing. TEX_LEFT_ARW gives a box that begins 6 above y and is 11
    // by 15.
    return {x + ToInt(PICTURE_SCALE * row.x), y + ToInt(PICTURE_SCALE * row.y), ToInt(PICTURE_SCALE * static_cast<float>(row.w)),
            ToInt(PICTURE_SCALE * static_cast<float>(row.h))};
}

} // namespace

void GameView::DrawImage(Graphics& g, int id, int x, int y, int frame, int value) {
    if (const std::optional<int> picture = PictureOf(id, frame, CheckTouch(id, value))) DrawImage(g, x, y, *picture);
}

// Without an instance nothing is drawn or registered and the answer is null. Callers must also
// expect null when the inner AddTouch yields no area.
GameView::Area GameView::AddTouch(Graphics& g, int id, int x, int y, const Seb& seb, int frame, int value, Option option) {
    if (!instance_) return nullptr;
    instance_->DrawImage(g, id, x, y, frame, value);
    const Box box = TouchedBox(id, x, y, seb, frame);
    const Area area = AddTouch(g, id, box.x, box.y, box.width, box.height, value, option);
    // Keeps the point the picture was drawn from, not the corner of the box, with the origin added
    // because that may differ later.
    if (area) area->SetPaint(x + g.GetOriginX(), y + g.GetOriginY(), frame);
    return area;
}

// A negative picture gives an effect without an image. Any other must be a row of TEXTURES, which
// rules out TEX_SELECT_BUILDMARK. The offset is the one DrawScaledImage applies, so the effect
// lies exactly over the button.
Ptr<TouchEffect> GameView::AddEffect(int id, int x, int y, int picture, Ptr<const TouchComponent> area) {
    TouchEffectManager& effects = TouchEffectManager::GetInstance();
    if (picture < 0) return effects.AddEffect(*this, id, x, y, area);
    const Texture& row = TEXTURES[picture];
    const Ref<Image>& image = images_[row.image];
    const Box source = SourceOf(row, *image);
    const Ptr<TouchEffect> effect = effects.AddEffect(*this, id, static_cast<float>(x) + PICTURE_SCALE * row.x,
                                                      static_cast<float>(y) + PICTURE_SCALE * row.y, area);
    effect->picture_ = {image, PICTURE_SCALE * static_cast<float>(row.w), PICTURE_SCALE * static_cast<float>(row.h), source};
    return effect;
}

// --- Controls that areas bring along

// Answers what of them can be touched.
Box GameView::DrawControl(Graphics& g, int id, const Box& area, int value, Option& option) {
    // The plus sits this far in from the left edge of its area and the minus from the right edge.
    // The whole area stays touchable, not just the picture.
    constexpr int HALF_BUTTON = 15;
    const auto drawButton = [&](int x, int picture, int pressed) {
        DrawImage(g, x, area.y + area.height / 2, CheckTouch(id, value) ? pressed : picture);
        return area;
    };
    switch (id) {
    // The track bar and the scroll bars read their option, so it must not be null for them; the
    // other ids do without.
    case ID_TRACKBAR: return DrawTrackBar(g, area, value, *option);
    case ID_PLUS: return drawButton(area.x + HALF_BUTTON, TEX_PLUS, TEX_PLUS_L);
    case ID_MINUS: return drawButton(area.Right() - HALF_BUTTON, TEX_MINUS, TEX_MINUS_L);
    case ID_VSCROLLBAR:
    case ID_VSCROLLBAR_2LINE:
    case ID_VSCROLLBAR_4LINE:
    case ID_VSCROLLBAR_6LINE: return DrawScrollBar(g, id, area, value, *option);
    default: return area;
    }
}
Box GameView::DrawTrackBar(Graphics& g, const Box& area, int value, const TouchOption& option) {
    constexpr int GROOVE = Rgb(0x1E1E1E), KNOB = 32;
    // Cells have one gap fewer than their number. A width of 102 with 11 cells gives steps of 10,
    // so the value 3 puts the knob 30 from the left. With a single cell the step is 0 and the knob
    // stays at the left end.
    const int step = DivOrZero(area.width - 2, option.dragCell->xcells - 1), top = area.y + (area.height - 4) / 2;
    const int knob = area.x + Get(value) * step;
    g.FillRect(area.x + 1, top, area.width - 2, 4, GROOVE);
    g.FillRect(area.x, top + 1, area.width, 2, GROOVE);
    DrawImage(g, knob, top + 2, TEX_TRACK_BAR);
    // Only a strip around the knob answers touches, and it moves along with the value.
    return {knob - KNOB / 2 + 1, area.y, KNOB, area.height};
}

// --- Light on areas. Their places count from the corner of the view.

void GameView::DrawLight(Graphics& g, const Box& area, int value, const TouchOption& option) {
    // Read before the origin is reset: area already counts from the view's corner, but a place
    // given in the option's args still needs the origin added.
    const int originX = g.GetOriginX(), originY = g.GetOriginY();
    g.PushOrigin(0, 0);
    // A button that would set what is set already does not light up.
    if (option.Check(TouchOption::FLAG_TOUCH_F_RECT) && (value == 0 || Get(value) != NumberOf(value))) {
        constexpr int PERIOD = 45, BRIGHTEST = 96;
        // Half a sine wave, so the light swells from 0 and fades back without going negative. At
        // frame 15 of 45 it is 83.
        const double turn = (loopFrame_ % PERIOD) * std::numbers::pi / PERIOD;
        const int light = static_cast<int>(std::sin(turn) * BRIGHTEST);
        const TouchOption::Numbers& own = option.args; // may name another place for the light
        const Box lit = own.Length() >= 4 ? Box{own[0] + originX, own[1] + originY, own[2], own[3]} : area;
        g.PushRenderMode(Graphics::OP_ADD, light, 255 - light);
        g.FillRect(lit.x, lit.y, lit.width, lit.height, LIGHT);
        g.PopRenderMode();
    }
    if (option.Check(TouchOption::FLAG_TOUCH_RECT)) {
        const int in = StepOf(loopFrame_, 2, 12);
        g.DrawRect(area.x + in, area.y + in, area.width - 2 * in, area.height - 2 * in, LIGHT);
    }
    g.PopOrigin();
}

// A frame around each marked area, and a second one that grows out of it.
void GameView::DrawMarkers(Graphics& g) {
    constexpr int LARGE = 31, STEPS = 6, OPACITY[STEPS] = {255, 224, 192, 160, 128, 96};
    // The frame counter rests while there are no markers, so the pulse goes on from where it
    // stopped.
    if (markers_.empty()) return;
    g.BeginState();
    // Takes the markers out of the list, so they must be set again for the next drawing.
    for (const Marker& marker : std::exchange(markers_, {})) {
        // Turns surface pixels into units of the view's scale: 30 pixels at 150 percent are 20.
        // The small addition keeps a result just under a whole number from losing one.
        const auto units = [&](int pixels) { return std::trunc(static_cast<float>(pixels) * 100 / GetScaleRatio() + 0.01f); };
        g.Scale(marker.scale);
        g.SetOrigin(units(GetX()), units(GetY()));
        Box area = marker.area;
        const bool isLarge = area.width >= LARGE && area.height >= LARGE;
        if (isLarge) area = {area.x + 4, area.y + 3, area.width - 8, area.height - 6};
        // A small frame takes a new step every 2 drawings, a large one every 3. At count 7 a small
        // one is at step 3, with opacity 160 and 3 units of growth.
        const int step = markComponentFrame_ / (isLarge ? 3 : 2) % STEPS;
        // The three parts meet without gap or overlap. For width 40 and out 0 they cover -3 to 2,
        // 2 to 38 and 38 to 43, and only the middle stretches sideways.
        const auto drawFrame = [&](int out) {
            const auto x = static_cast<float>(area.x), y = static_cast<float>(area.y - out - 3), m = static_cast<float>(out);
            const auto w = static_cast<float>(area.width), h = static_cast<float>(area.height + 2 * out + 6);
            DrawScaledImage(g, x - m - 3, y, 5, h, TEX_MARKER_LEFT);
            DrawScaledImage(g, x + 2 - m, y, w - 4 + 2 * m, h, TEX_MARKER_CENTER);
            DrawScaledImage(g, x + w - 2 + m, y, 5, h, TEX_MARKER_RIGHT);
        };
        g.SetRenderMode(Graphics::OP_ADD, OPACITY[step], 255 - OPACITY[step]);
        drawFrame(0);
        // At step 0 both frames would coincide and their light would add up.
        if (step > 0) drawFrame(step);
        g.SetRenderMode();
    }
    ++markComponentFrame_;
    g.Scale(100);
    g.SetOrigin(0, 0);
    g.EndState();
}

// --- Room beside the picture

int GameView::GetSideSoftWidth() {
    const Ptr<GamePad> pad = GamePad::GetInstance();
    // Must come before pad and instance_ are used, since it is what rules out null for both.
    if (!IsSideMode()) return 0;
    // From the pad's units to the view's: size 60 at 100 percent is 40 in a view at 150.
    return ToInt(pad->GetScaleRatio() * static_cast<float>(pad->GetSideSize()) / instance_->GetScaleRatio() + 0.01f);
}
bool GameView::IsSideMode() {
    const Ptr<GamePad> pad = GamePad::GetInstance();
    return instance_ && pad && pad->GetMode() == GamePad::MODE_OVERLAP;
}

} // namespace lumistra
