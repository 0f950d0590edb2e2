/*
 * Runs a street that can be looked around in, with a middle and a zoom that keys, drags and
 * pinches change through one method that limits them. Init loads the art and builds an offscreen
 * picture from two callbacks, one for the street and one for the people, and Draw only copies the
 * result. The street layer is rendered anew when the time of day changes. Language and time are
 * chosen in forms pushed on top, whose answers Update fetches through a stored function; the
 * shop's name arrives by a callback.
 */
#include "game/street/StreetForm.h"

#include "app/DialogForm.h"
#include "app/IApplication.h"
#include "app/LanguageSelectForm.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/SurfaceBase.h"
#include "input/surface/TouchEvent.h"
#include "services/Preferences.h"
#include "text/language/Language.h"
#include "text/widgets/MainPanel.h"

#include <algorithm>
#include <cmath>

namespace lumistra {

bool StreetForm::Init() {
    LibraryFormBase::Init();
    chips_->LoadLibrary("mapchipShop.dat");
    nightChips_->LoadLibrary("mapchipShopNight.dat");
    people_->LoadLibrary("human.dat");
    common_->LoadLibrary("common.dat");
    name_ = Preferences::GetString(NAME, "ひだまり商店");
    const auto people = [this](Graphics& g, Offscreen&) { return DrawPeople(g); };
    const auto street = [this](Graphics& g, Offscreen&) { return DrawStreet(g); };
    // A function rather than fixed numbers, so that the size is read from the view when the
    // picture asks for it.
    const auto layout = [this] { return Offscreen::Layout{view_->GetWidth(), view_->GetHeight(), Image::Format::RGB24}; };
    picture_ = Offscreen::CreateOffscreen(people, street, layout, 0, 1);
    SetFrameRate(FRAME_RATE, -1, false);
    SetSoftLabel("言葉", "時刻", std::nullopt, "店名");
    return true;
}
bool StreetForm::Finish() {
    picture_->Dispose();
    return LibraryFormBase::Finish();
}

bool StreetForm::Update() {
    constexpr int PART_OF_DAY = 60 * FRAME_RATE, PACE = 4;
    LibraryFormBase::Update();
    // Emptied before it is called, so each answer is handled once and the function may itself
    // store a new one.
    if (onReturn_) std::exchange(onReturn_, nullptr)();
    // A part of the day lasts 3600 updates, a minute at 60 a second; after night, (2 + 1) % 3
    // leads back to day.
    if (update_ % PART_OF_DAY == 0) SetTime((time_ + 1) % TIMES);
    Canvas& canvas = GetCanvas();
    // Gives 1 for one key, -1 for the other, and 0 when both or neither are held.
    const auto held = [&](int less, int more) { return 1.0f * canvas.CheckKeyState(more) - 1.0f * canvas.CheckKeyState(less); };
    // Zoom grows by a sixtieth of a doubling per update, so a key held for 60 updates doubles it.
    Look(middle_.X + PACE * held(Canvas::KEY_LEFT, Canvas::KEY_RIGHT), middle_.Y + PACE * held(Canvas::KEY_UP, Canvas::KEY_DOWN),
         zoom_ * std::exp2(held(Canvas::KEY_1, Canvas::KEY_3) / FRAME_RATE));
    if (canvas.CheckKeyPulse(Canvas::KEY_SOFT1)) ChooseLanguage();
    if (canvas.CheckKeyPulse(Canvas::KEY_SOFT2)) ChooseTime();
    if (canvas.CheckKeyPulse(Canvas::KEY_SOFT4)) NameShop();
    return true;
}

bool StreetForm::OnTouchEvent(TouchEvent& e) {
    constexpr float DOUBLE = 200; // the way of the fingers that shows all twice as large
    // Turns the way of a finger into pixels of the art. At a ratio of 300 and zoom 1, PixelSize is
    // 3 and the scale 1; at zoom 2 it is 0.5, so the street keeps up with the finger.
    const float scale = app_->GetScaleRatio(false) / 100 / PixelSize();
    // A drag is reckoned from the middle at the first touch, not from the last event, so the
    // limits in Look leave no lasting offset.
    if (e.type == TouchEvent::TYPE_DOWN) dragged_ = middle_;
    if (e.type == TouchEvent::TYPE_DRAG)
        Look(dragged_.X - static_cast<float>(e.dx) * scale, dragged_.Y - static_cast<float>(e.dy) * scale, zoom_);
    if (e.type == TouchEvent::TYPE_PINCH) Look(middle_.X, middle_.Y, zoom_ * std::exp2(static_cast<float>(e.pinch) / DOUBLE));
    return false;
}

// Whole pixels of the screen for each of the art, so that it stays sharp.
float StreetForm::PixelSize() const {
    // A ratio of 260 at zoom 1 gives 2.6 and so 3. The least value of 1 also keeps the divisions
    // by this size valid.
    return std::max(1.0f, std::round(zoom_ * app_->GetScaleRatio(false) / 100));
}

void StreetForm::Look(float x, float y, float zoom) {
    constexpr float RIGHT = 400, BOTTOM = 120;
    // Stored unrounded: the small steps of a held key would be lost if the zoom were kept in whole
    // pixels.
    zoom_ = std::clamp(zoom, 0.5f, 4.0f);
    middle_ = {std::clamp(x, -RIGHT, RIGHT), std::clamp(y, -BOTTOM, BOTTOM), 0};
}

void StreetForm::Draw(Graphics& g) {
    constexpr int TOUCH_STREET = 100;
    // The picture is already in pixels of the screen and is copied one to one; the usual scale is
    // set again for the touch area.
    g.Scale(100);
    g.DrawImage(picture_->GetImage(), 0, 0);
    g.Scale(app_->GetScaleRatio(false));
    AddTouch(TOUCH_STREET);
}

void StreetForm::ChooseLanguage() {
    const std::vector<Language::PackFile>& offers = Language::GetSystemLanguagePackFiles();
    std::vector<std::string> titles;
    for (const Language::PackFile& offer : offers) titles.push_back(offer.Title);
    const auto present = std::ranges::find(offers, Language::GetLanguagePackFile(), &Language::PackFile::File);
    const auto form = New<LanguageSelectForm>(titles, static_cast<int>(present - offers.begin()), std::nullopt);
    Push(form);
    // The form is held by the function itself, but the offers only by reference, so that list has
    // to last until the answer is read.
    onReturn_ = [form, &offers] {
        // The result is the index as text: "2" picks the third offer.
        if (const OptText chosen = form->GetResult(0))
            Language::SetLanguagePack(offers.at(std::stoul(*chosen)).File, std::nullopt, true);
    };
}

void StreetForm::ChooseTime() {
    constexpr int CHOICE = 5;
    const auto form = New<DialogForm>(CHOICE, LT("時刻"), LT("いつの街を見ますか？"), LT("昼,夕方,夜"), false);
    Push(form);
    onReturn_ = [this, form] {
        // The number is used as the time itself, so the labels above must keep the order of Times.
        // A negative result changes nothing.
        if (form->Result() >= 0) SetTime(form->Result());
    };
}

void StreetForm::NameShop() {
    constexpr int LENGTH = 16;
    const auto entry = New<zfw::panel::MainPanel>("お店の名前", name_, LENGTH, TextBox::KANA, std::nullopt);
    // The callback holds a reference to this form, which keeps it alive until the panel answers.
    entry->Show(GetCanvas(), [self = ThisRef(this)](const OptText& name) {
        if (!name) return;
        Preferences::SetString(NAME, self->name_ = *name);
        Preferences::Save();
    });
}

} // namespace lumistra
