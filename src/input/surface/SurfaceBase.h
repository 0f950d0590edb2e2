#pragma once
// A part of the screen that draws itself and takes the touches of what it drew. So far it has no touches.

#include <string>

namespace lumistra {

class FormBase;
class Graphics;
class TouchEvent;

class SurfaceBase {
public:
    virtual ~SurfaceBase() = default;
    virtual const char* ClassName() const = 0;

    virtual void Draw(Graphics& g) = 0;
    virtual void OnTouchEvent(TouchEvent& e) = 0;
    virtual bool IsGameSurface() = 0;
    virtual void RotateClear() = 0;
    virtual bool CanForceRegistTouch(const FormBase&) { return false; } // also below the top form

    void ClearTouchComponent() {}
    bool IsTouchRegistEnable() const { return registTouch_; }
    virtual void SetTouchRegistEnable(bool enable) { registTouch_ = enable; }

    void SetLocation(int x, int y) { x_ = x, y_ = y; }
    void SetSize(int width, int height) { width_ = width, height_ = height; }
    void SetScaleRatio(float scale) { scaleRatio_ = scale; }
    int GetX() const { return x_; }
    int GetY() const { return y_; }
    int GetWidth() const { return width_; }
    int GetHeight() const { return height_; }
    virtual int GetGameWidth() { return static_cast<int>(static_cast<float>(width_) * 100 / scaleRatio_ + 0.01f); }
    virtual int GetGameHeight() { return static_cast<int>(static_cast<float>(height_) * 100 / scaleRatio_ + 0.01f); }

private:
    int x_ = 0, y_ = 0, width_ = 0, height_ = 0;
    float scaleRatio_ = 100;
    bool registTouch_ = false;
};

} // namespace lumistra
