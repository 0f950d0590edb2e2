#pragma once
// The logo of the edition for a desktop store, drawn for three seconds before any form exists.

#include <cstdint>
#include <functional>
#include <memory>

namespace lumistra {

class Graphics;

class SplashScreen {
public:
    static std::unique_ptr<SplashScreen> Start();
    void Draw(); // once a picture
    bool IsDisposed() const { return isDisposed_; }

    inline static std::function<void()> OnFinishedMethod;

private:
    SplashScreen();
    static void DrawLogo(Graphics& g, int alpha);
    void Finish();

    std::int64_t beginTime_ = 0; // ms; 0 until the first picture
    const int bkVSyncCount_, bkTargetFrameRate_;
    bool isDisposed_ = false;
};

} // namespace lumistra
