// The picture of the pad. Its background is drawn in pixels of the screen, the keys in units of the pad.

#include "app/IApplication.h"
#include "base/JCalendar.h"
#include "base/JSystem.h"
#include "game/frame/FormManager.h"
#include "game/frame/SubForm.h"
#include "game/map/GamePad_Tables.h"
#include "game/map/GameView.h"
#include "game/map/SurfaceManager.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/screen/Canvas.h"
#include "services/Config.h"
#include "services/JarInflater.h"
#include "text/language/Language.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/MyConfig.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace lumistra {

// Draws the pad and, in the same pass, registers the areas that can be touched, so both follow
// from the same coordinates. Draw measures the strip below the picture, paints the background and
// hands over to one of three layouts, chosen by mode_. The layouts place their keys through
// AddTouch, which leaves soft keys to DrawSoftLabel where room is short; both end in Regist.
// Labels of the canvas decide which soft keys show and what they say. The images are shared by all
// pads and have to be loaded before the first drawing, which asks them for their width.
std::array<Ref<Image>, 3> GamePad::images_;

void GamePad::Load(const JarInflater& jar) {
    // The position of a name is its index in images_, which the tables use as well, so the order
    // must stay the same in all of them.
    constexpr const char* FILENAMES[] = {"keypad01.png", "keypad02.png", "battery.png"};
    // If the archive lacks a file, its slot keeps what it held before.
    for (std::size_t i = 0; i < images_.size(); ++i)
        if (const OptBytes file = jar.GetData(FILENAMES[i])) images_[i] = Image::Load(*file);
}

void GamePad::DrawScaledImage(Graphics& g, float x, float y, float w, float h, int picture) {
    const Texture& row = TEXTURES[picture];
    const Ref<Image>& image = images_[row.image];
    // Tells how much larger the loaded image is than the one the table was written for. At k = 1.5
    // a part 15 wide becomes 22.5, and the half added in the next step makes it 23.
    const float k = static_cast<float>(image->Width()) / static_cast<float>(PAD_IMAGE_WIDTH[row.image]);
    const auto scaled = [k](int value) { return ToInt(k * static_cast<float>(value) + 0.5f); };
    // The offsets row.x and row.y are added as they stand, even when w and h have been made
    // smaller.
    g.DrawScaledImage(image, x + static_cast<float>(row.x), y + static_cast<float>(row.y), w, h, scaled(row.u), scaled(row.v),
                      scaled(row.w), scaled(row.h));
}
void GamePad::DrawImage(Graphics& g, float x, float y, int picture, float scale) {
    const Texture& row = TEXTURES[picture];
    // The size is cut to whole units: a part 82 wide at a scale of 0.7 is drawn 57 wide, not 57.4.
    DrawScaledImage(g, x, y, std::trunc(scale * static_cast<float>(row.w)), std::trunc(scale * static_cast<float>(row.h)),
                    picture);
}

void GamePad::Draw(Graphics& g) {
    const GameView& view = *GameView::GetInstance();
    // With the pad at 0 and 800 high, and a view at 100 that is 500 high, 100 pixels are left
    // above and 200 below.
    const int above = view.GetY() - GetY(), below = GetY() + GetHeight() - (view.GetY() + view.GetHeight());
    // The scale is a percentage: at 200, a strip of 300 pixels is 150 units high.
    const float units = 100 / GetScaleRatio();
    const auto toUnits = [units](int pixels) { return static_cast<int>(static_cast<float>(pixels) * units); };
    const int width = toUnits(GetWidth()), height = toUnits(GetHeight()), belowUnits = toUnits(below);

    g.BeginState();
    // This setting belongs to Font and not to g, so EndState cannot be relied on to undo it; it
    // has its own pop below.
    Font::PushLocalizeSetting(false);
    g.PushFont(font_);
    g.Scale(100);
    DrawBackground(g, above, below);
    g.Scale(GetScaleRatio());
    if (mode_ == MODE_OVERLAP) {
        DrawKeysOverView(g, width, height);
    } else {
        // Moves the origin to the upper edge of the strip, so both pads count y from there. The
        // keys over the picture count from the top of the whole surface instead.
        g.PushOrigin(0, height - belowUnits);
        if (mode_ == MODE_FULL)
            DrawFullPad(g, belowUnits);
        else
            DrawPlainPad(g, width, belowUnits);
        g.PopOrigin();
    }
    g.Scale(100);
    g.PopFont();
    Font::PopLocalizeSetting();
    g.EndState();
}

void GamePad::DrawBackground(Graphics& g, int above, int below) {
    constexpr int TOP_HEIGHT = 50, LEAST_HEIGHT = 90;
    const float width = static_cast<float>(GetWidth()), strip = static_cast<float>(below),
                banner = static_cast<float>(MyConfig::PAD_AD_OFF_H);
    const float top = static_cast<float>(GetHeight()) - strip - 0.5f; // over the picture's edge, so that no gap shows
    // The picture is at least 50 high and keeps its lower edge at the view. With 30 pixels above,
    // it starts at -20; with 80, it starts at 0 and is stretched to 80.
    if (above >= 1) DrawScaledImage(g, 0, std::min(above - TOP_HEIGHT, 0), width, std::max(above, TOP_HEIGHT), TEX_BG_HIDE2_TOP);
    if (mode_ == MODE_OVERLAP) return;
    // The black lies under the pictures that follow, because the one of the full pad is two
    // banners shorter than the strip.
    g.FillRect(0, top, width, strip + banner + 2, Graphics::BLACK);
    if (mode_ == MODE_FULL)
        DrawScaledImage(g, 0, top, width, strip - 2 * banner, TEX_BG_SHOW);
    else if (below >= 1)
        DrawScaledImage(g, 0, top - 0.5f, width, std::max(below, LEAST_HEIGHT) + 1, TEX_BG_HIDE2_BOTTOM);
}

// --- The three pads

namespace {

const OptText& SoftLabel(int key) {
    return Canvas::GetInstance().GetSoftLabel(key);
}
// A label can be absent or there but empty. Both count as no text here, while HasPlace tells them
// apart.
bool HasText(const OptText& label) {
    return label && !label->empty();
}
// The left key leads to the game's site.
bool IsWebKey() {
    const OptText& label = SoftLabel(Canvas::SOFT_KEY_1);
    if (!label) return false;
    std::string word = *label;
    // Works on a copy, so the label keeps its capitals. The unsigned char is needed because
    // tolower is undefined for negative values, which bytes of Japanese text can have.
    std::ranges::transform(word, word.begin(), [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
    return word == "ｻｲﾄ" || word == "site" || word == "web";
}
bool ShowsDeveloperKeys(const GamePad& pad) {
    const FormManagerBase& forms = *FormManagerBase::GetInstance();
    // Keys left out here are not registered either, so they cannot be touched while the game is
    // paused or a capture runs.
    return Config::DEBUG && !forms.IsPause() && !forms.IsCapturing() && !pad.hideDebugButton_;
}

} // namespace

void GamePad::DrawSoftKeys(Graphics& g, const SoftKeyPlaces& at) {
    const bool isWeb = IsWebKey();
    // Both ids press the same key of the canvas. The id decides the picture, the caption and what
    // a long press does.
    AddTouch(g, at.leftX, at.y, isWeb ? ID_WEB : ID_SOFT1, Canvas::KEY_SOFT1, isWeb || HasText(SoftLabel(Canvas::SOFT_KEY_1)));
    AddTouch(g, at.rightX, at.y, ID_SOFT2, Canvas::KEY_SOFT2, HasText(SoftLabel(Canvas::SOFT_KEY_2)));
    if (isWeb) DrawImage(g, at.noticeX, at.noticeY, TextDrawing::Jp() ? TEX_COPYLIGHT : TEX_COPYLIGHT_EN);
}

void GamePad::DrawFullPad(Graphics& g, int height) {
    // The arrows and the select key are part of the background, so these calls draw them only
    // while they are pressed.
    AddTouch(g, 104, 0, ID_UP, Canvas::KEY_UP);
    AddTouch(g, 106, 107, ID_DOWN, Canvas::KEY_DOWN);
    AddTouch(g, 79, 27, ID_LEFT, Canvas::KEY_LEFT);
    AddTouch(g, 186, 25, ID_RIGHT, Canvas::KEY_RIGHT);
    AddTouch(g, 121, 41, ID_SELECT, Canvas::KEY_SELECT);
    if (ShowsDeveloperKeys(*this)) {
        AddTouch(g, 5, 64, ID_DEBUG, Canvas::KEY_0);
        AddTouch(g, 5, 90, ID_CAPTCHA);
        AddTouch(g, 243, 110, ID_SKIP, Canvas::KEY_4);
        AddTouch(g, 243, 90, ID_DIALOG, Canvas::KEY_6);
        AddTouch(g, 243, 64, ID_HITTEST);
    }
    DrawSoftKeys(g, ON_PAD);
    // Clock, battery and pad switch hang on the lower edge of the strip, the other keys on its
    // upper edge.
    DrawWatch(g, 320, height - 17);
    DrawBattery(g, 292, height - 18);
    AddTouch(g, 5, height - 28, ID_PAD_OFF);
    DrawVersion(g);
}

void GamePad::DrawPlainPad(Graphics& g, int width, int height) {
    const bool isDeveloping = ShowsDeveloperKeys(*this);
    if (isDeveloping) {
        AddTouch(g, 4, height - 21, ID_CAPTCHA);
        AddTouch(g, 242, height - 21, ID_SKIP, Canvas::KEY_4);
    }
    DrawSoftKeys(g, ON_PAD);
    // Without a fourth label the middle key is left out; with an empty one it shows as disabled
    // and takes no touch.
    if (const OptText& middle = SoftLabel(Canvas::SOFT_KEY_4))
        AddTouch(g, width / 2 - 36, isDeveloping ? 4 : 7, ID_SOFTM, Canvas::KEY_SOFT4, !middle->empty());
    const float room =
        static_cast<float>(GetHeight()) - GameView::GetInstance()->GetScaleRatio() * SurfaceManager::VIEW_SIZE / 100;
    // The way to the full pad is offered only if its 160 units fit under the picture. At a scale
    // of 200 that takes 320 pixels.
    if (room >= GetScaleRatio() * SIZE_FULL / 100) AddTouch(g, 122, height - 28, ID_PAD_ON);
    DrawVersion(g);
}

void GamePad::DrawKeysOverView(Graphics& g, int width, int height) {
    const bool isSmall = IsSmallSideView();
    const int right = width - (isSmall ? 83 : 85);
    const auto drawFrame = [&](int key, int x, int picture) {
        // Small keys get their frame from DrawSoftLabel, so drawing it here too would double it.
        if (!isSmall && HasText(SoftLabel(key))) DrawImage(g, x, height - 46, picture);
    };
    drawFrame(Canvas::SOFT_KEY_1, 0, TEX_SOFT1_FRAME);
    drawFrame(Canvas::SOFT_KEY_2, right, TEX_SOFT2_FRAME);
    DrawSoftKeys(g, {.leftX = 3,
                     .rightX = right + 9,
                     .y = height - 39,
                     .noticeX = isSmall ? 1 : 13,
                     .noticeY = height - (isSmall ? 45 : 59)});
    if (ShowsDeveloperKeys(*this)) {
        AddTouch(g, right + 9, height - 69, ID_SKIP, Canvas::KEY_4);
        AddTouch(g, 3, height - 69, ID_CAPTCHA);
    }
    const Ref<SubForm> window = As<SubForm>(FormManagerBase::GetInstance()->GetTopForm());
    if (!window || !window->IsMenu()) return;
    constexpr int WATCH_ROOM = 46; // from its first digit to the edge; in a square window the fame stands there
    // DrawWatch draws to the left of its x, which may thus lie beyond the edge. In the small
    // layout the first digit starts at width + 24 - 70, 46 from the edge. A ratio of 0.5 leaves
    // 41, so there is no clock; 0.6 leaves 49, which is enough.
    if (GetSideSize() >= WATCH_ROOM) DrawWatch(g, width + (isSmall ? 24 : 2), height - (isSmall ? 43 : 58));
    DrawBattery(g, width - 26, height - 59);
}

// --- One key

namespace {

// Whether the key also shows while it has no caption.
bool HasPlace(int id, int mode) {
    const bool hasThird = SoftLabel(Canvas::SOFT_KEY_3).has_value(), hasFourth = SoftLabel(Canvas::SOFT_KEY_4).has_value();
    switch (id) {
    case GamePad::ID_SOFT3: return hasThird;
    case GamePad::ID_SOFT4: return hasFourth;
    // The full pad has its select key and arrows in the middle, so this key has no place there.
    case GamePad::ID_SOFTM: return mode != GamePad::MODE_FULL && (hasThird || hasFourth);
    default: return true;
    }
}

bool GoesBackFromWindow(int id) {
    const Ref<FormBase> form = FormManagerBase::GetInstance()->GetTopForm();
    return id == GamePad::ID_SOFT2 && form &&
           (form->GetId() == GameConstants::FORMID_RANK || form->GetId() == GameConstants::FORMID_SUB) &&
           SoftLabel(Canvas::SOFT_KEY_2) == GameConstants::softLabels_[GameConstants::SOFT_MODORU];
}

} // namespace

// Its left and upper edges move with the picture's offset, the others do not.
Box GamePad::Key::TouchArea() const {
    const Texture& area = TEXTURES[pressed];
    // With an offset of 5, a width of 60 and margins of 10 and 8, the area starts at -5 and is 73
    // wide. It ends at 68, which is the width plus the right margin, whatever the offset is.
    return {area.x - margin.Left, area.y - margin.Top, margin.Left + area.w + margin.Right - area.x,
            margin.Top + area.h + margin.Bottom - area.y};
}

void GamePad::AddTouch(Graphics& g, int x, int y, int id, int value, bool enable) {
    constexpr int BESIDE = 10, ABOVE = 30;         // more room for the way back from a window
    if (!enable && mode_ == MODE_OVERLAP) return;  // an empty key would only hide the picture
    if (DrawSoftLabel(g, x, y, id, value)) return; // it is a small one
    const Key& key = KEYS[id];
    const float left = static_cast<float>(x), top = static_cast<float>(y);
    // Relies on the arrows and the select key being neighbours in Ids; an id put between them
    // would lose its picture and caption.
    const bool isInBackground = id >= ID_UP && id <= ID_SELECT;
    if (!enable) {
        if (!isInBackground && HasPlace(id, mode_)) DrawImage(g, left, top, key.disabled);
        // Leaves before Regist, so a disabled key cannot be touched.
        return;
    }
    if (!isInBackground) DrawImage(g, left, top, key.picture);
    if (CheckFirstTouch(id)) DrawImage(g, left, top, key.pressed);
    if (!isInBackground) {
        const Texture& picture = TEXTURES[key.picture];
        DrawCaption(g, id, left + static_cast<float>((picture.x + picture.w) / 2 - 1),
                    top + static_cast<float>((picture.y + picture.h) / 2 - 1), 1);
    }
    Box area = key.TouchArea();
    if (mode_ == MODE_OVERLAP && GoesBackFromWindow(id))
        area = {area.x - BESIDE, area.y - ABOVE, area.width + BESIDE, area.height + ABOVE};
    // Drawing adds the origin by itself, but a touch area does not know it. Without this, the keys
    // of both lower pads would react too high up.
    const int screenX = x + g.GetOriginX(), screenY = y + g.GetOriginY();
    Regist(id, value, {screenX + area.x, screenY + area.y, area.width, area.height}, screenX, screenY);
}

void GamePad::Regist(int id, int value, const Box& area, int x, int y) {
    // The range ends before the select key, which does not get the flag. Skip gets it on the full
    // pad alone.
    const bool isThrough = (id >= ID_UP && id <= ID_RIGHT) || id == ID_DIALOG || (id == ID_SKIP && mode_ == MODE_FULL);
    const Ptr<TouchOption> option = TouchOption::Create((isThrough ? TouchOption::FLAG_THROUGH : 0) |
                                                        (mode_ != MODE_OVERLAP ? TouchOption::FLAG_MIN_PRIORITY : 0));
    if (const auto component = AddTouchComponent(id, area.x, area.y, area.width, area.height, value, option))
        component->SetPaint(x, y);
}

// Where there is little room beside the picture, soft keys are smaller and keep their lower outer corner.
bool GamePad::DrawSoftLabel(Graphics& g, int x, int y, int id, int value) {
    const float ratio = GetSideViewRatio();
    // A ratio above 0 occurs only in overlap mode, where AddTouch has already dropped the disabled
    // keys. What gets past this line is therefore enabled.
    if (ratio <= 0 || !IsSoftLabelID(id)) return false;
    const Key& key = KEYS[id];
    const Texture& picture = TEXTURES[key.picture];
    const auto scaled = [ratio](int size) { return static_cast<int>(ratio * static_cast<float>(size)); };
    const bool isRight = id == ID_SOFT2 || id == ID_SOFT4;
    // At a ratio of 0.5, a part of 80 by 40 at (100, 200) shrinks to 40 by 20. On the left it goes
    // to (100, 220), on the right to (140, 220), so the lower outer corner stays.
    const auto cornerOf = [&](const Texture& part) {
        return std::pair(isRight ? x + part.w - scaled(part.w) : x, y + part.h - scaled(part.h));
    };
    const auto [left, top] = cornerOf(picture);
    // The pressed picture may differ in size from the normal one, so its corner is worked out
    // separately.
    const auto [pressedLeft, pressedTop] = cornerOf(TEXTURES[key.pressed]);
    const float drawnX = static_cast<float>(left), drawnY = static_cast<float>(top);
    DrawImage(g, drawnX - (isRight ? 6 : 2), drawnY - 3, isRight ? TEX_SOFT2_FRAME : TEX_SOFT1_FRAME, ratio);
    DrawImage(g, drawnX, drawnY, key.picture, ratio);
    if (CheckFirstTouch(id)) DrawImage(g, static_cast<float>(pressedLeft), static_cast<float>(pressedTop), key.pressed, ratio);
    DrawCaption(g, id, drawnX + ratio * static_cast<float>(picture.w) / 2 - 1,
                drawnY + ratio * static_cast<float>(picture.h) / 2 - 1, ratio);
    // Only the width of the area shrinks. At a ratio of 0.5 and a pressed picture 40 high, the
    // area starts 10 higher and grows by those 10, so its lower edge stays.
    const int more = static_cast<int>((1 - ratio) * static_cast<float>(TEXTURES[key.pressed].h) / 2); // as high as a large key
    const Box area = key.TouchArea();
    Regist(id, value, {left + area.x, top + area.y - more, scaled(area.width), more + area.height}, pressedLeft, pressedTop);
    // Tells AddTouch to stop, or it would draw and register a large key as well.
    return true;
}

namespace {

std::string CaptionOf(int id) {
    const auto soft = [](int key) {
        const OptText& label = SoftLabel(key);
        // An absent label gives an empty caption, for which DrawCaption draws no text.
        return label ? Language::TranslateSoftLabel(*label) : std::string();
    };
    switch (id) {
    case GamePad::ID_SOFT1:
    case GamePad::ID_WEB: return soft(Canvas::SOFT_KEY_1);
    case GamePad::ID_SOFT2: return soft(Canvas::SOFT_KEY_2);
    case GamePad::ID_SOFT3: return soft(Canvas::SOFT_KEY_3);
    case GamePad::ID_SOFT4: return soft(Canvas::SOFT_KEY_4);
    case GamePad::ID_SOFTM: return soft(SoftLabel(Canvas::SOFT_KEY_3) ? Canvas::SOFT_KEY_3 : Canvas::SOFT_KEY_4);
    case GamePad::ID_DEBUG: return "debug";
    case GamePad::ID_SKIP: return "skip";
    case GamePad::ID_DIALOG: return "dialog";
    case GamePad::ID_HITTEST: return "hittest";
    case GamePad::ID_SLOW: return "slow";
    case GamePad::ID_OPTION: return std::to_string(GamePad::GetInstance()->GetOptionPage() + 1) + " / 2";
    case GamePad::ID_LAYOUT: return "layout";
    // Names what a press will do, not the present state.
    case GamePad::ID_PAUSE: return FormManagerBase::GetInstance()->IsPause() ? "play" : "pause";
    case GamePad::ID_CAPTCHA: return "captcha";
    case GamePad::ID_HIDE: return "hide";
    default: return {};
    }
}

} // namespace

// Centred on the point. The web key has the maker's sign before its word.
void GamePad::DrawCaption(Graphics& g, int id, float x, float y, float scale) {
    constexpr int ROOM = 60, FONT_SIZE = 14, SMALL = 8, BLINK = 800;
    if (id == ID_PAD_ON || id == ID_PAD_OFF) return DrawImage(g, x - 10, y - 5, id == ID_PAD_ON ? TEX_PAD_ON : TEX_PAD_OFF);
    if (id == ID_WEB) {
        // The two signs take turns, each for 400 milliseconds. The word then moves 12 units to the
        // right to make room for them.
        const bool isLit = JSystem::CurrentTimeMillis() % BLINK < BLINK / 2;
        DrawImage(g, x - 27 * scale, y - 10 * scale, isLit ? TEX_ZELUN1 : TEX_ZELUN2);
        x += 12 * scale;
    }
    const std::string caption = CaptionOf(id);
    if (caption.empty()) return;
    const bool isSmall = KEYS[id].picture == TEX_SBUTTON;
    // Small buttons have a fixed font size. The others shrink with the key: 14 at a scale of 0.7
    // gives 9.
    g.PushFont(isSmall ? SMALL : static_cast<int>(FONT_SIZE * scale));
    g.SetColor(Graphics::WHITE);
    g.DrawText(caption, x - ROOM * scale / 2, y, ROOM * scale, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    g.PopFont();
}

// --- Clock and battery

void GamePad::DrawWatch(Graphics& g, int x, int y) {
    constexpr std::int64_t MINUTE = 60000;
    // The calendar is asked only when the minute has changed. The time starts at -1, so the first
    // drawing reads it.
    if (const std::int64_t now = JSystem::CurrentTimeMillis() / MINUTE; now != watch_.time) {
        const JCalendar calendar = JCalendar::GetInstance();
        watch_ = {now, calendar.Get(JCalendar::HOUR_OF_DAY), calendar.Get(JCalendar::MINUTE)};
    }
    const int hour = watch_.hour, minute = watch_.minute;
    const auto draw = [&](int dx, int picture) { DrawImage(g, x + dx, y, picture); };
    // Before ten the first place stays empty and the other digits keep theirs. The pictures of the
    // digits must follow one another from TEX_0.
    if (hour >= 10) draw(-70, TEX_0 + hour / 10);
    draw(-61, TEX_0 + hour % 10);
    draw(-52, TEX_COLON);
    draw(-47, TEX_0 + minute / 10);
    draw(-38, TEX_0 + minute % 10);
}
void GamePad::DrawBattery(Graphics& g, int x, int y) {
    constexpr int FULL = 13;
    // A charge of 55 gives 55 * 13 / 100 = 7, and 100 gives 13, so fourteen pictures must follow
    // one another from TEX_BATTERY0.
    const int picture =
        IApplication::IsBatteryCharging() ? TEX_BATTERY_CHARGE : TEX_BATTERY0 + IApplication::GetBattery() * FULL / 100;
    DrawImage(g, x, y, picture);
}

void GamePad::DrawVersion(Graphics& g) {
    if (!versionVisible_ || (Config::DEBUG && FormManagerBase::GetInstance()->IsCapturing())) return;
    std::string version = std::to_string(GameConstants::APPLI_VERSION);
    g.SetColor(Graphics::WHITE);
    // The point goes behind the first digit, so 123 reads as 1.23.
    g.DrawString("ver " + version.insert(1, "."), 277, 45, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_TOP);
}

} // namespace lumistra
