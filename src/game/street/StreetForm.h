#pragma once
// What players see until the game has its own first screen: a shopping street to look around in, by day, evening and night.
// Places count in half tiles, x to the lower right and y to the upper right.

#include "app/LibraryFormBase.h"
#include "app/ResourceManager.h"
#include "graphics/screen/Offscreen.h"

namespace lumistra {

class StreetForm : public LibraryFormBase {
public:
    explicit StreetForm(int walkers = 8) : LibraryFormBase(900), walkers_(walkers) {}
    const char* ClassName() const override { return "StreetForm"; }
    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;

private:
    enum Times { DAY, EVENING, NIGHT, TIMES };
    static constexpr int FRAME_RATE = 60;
    static constexpr const char* NAME = "street_name"; // the key of the setting

    bool OnTouchEvent(TouchEvent& e) override;
    void Look(float x, float y, float zoom);
    float PixelSize() const;
    void SetTime(int time) { time_ = time, picture_->RenderStatics(); }
    void ChooseLanguage();
    void ChooseTime();
    void NameShop();

    // StreetForm_Draw.cpp
    bool DrawStreet(Graphics& g) const;
    void DrawShop(Graphics& g, float x) const;
    bool DrawPeople(Graphics& g) const;
    void SetLight(Graphics& g, bool shines) const;

    const Ref<ResourceManager> chips_ = New<ResourceManager>(), nightChips_ = New<ResourceManager>(),
                               people_ = New<ResourceManager>(), common_ = New<ResourceManager>();
    Ref<Offscreen> picture_;
    std::function<void()> onReturn_;      // from the form that was opened
    PointF middle_{140, 10, 0}, dragged_; // of the screen, in pixels of the art
    float zoom_ = 1;
    int time_ = DAY, walkers_;
    std::string name_;
};

} // namespace lumistra
