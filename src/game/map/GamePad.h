#pragma once
// The surface around the game's picture: soft keys, and where the player wants it a pad with arrows, clock and battery. In wide
// windows its keys lie over the picture. Touches press keys of the canvas.

#include "core/Box.h"
#include "core/Ref.h"
#include "graphics/fonts/Font.h"
#include "input/surface/SurfaceBase.h"

#include <array>
#include <cstdint>

namespace lumistra {

class Image;
class JarInflater;

class GamePad : public SurfaceBase {
public:
    enum Modes { MODE_FULL, MODE_PLAIN, MODE_OVERLAP };
    enum Ids {
        ID_SOFT1,
        ID_SOFT2,
        ID_SOFT3, // this one and the next are not on the pads
        ID_SOFT4,
        ID_SOFTM, // the one in the middle
        ID_WEB,   // in place of the left one
        ID_UP,
        ID_DOWN,
        ID_LEFT,
        ID_RIGHT,
        ID_SELECT,
        ID_DEBUG, // from here on for developers; slow, option, layout, pause and hide are not on the pads
        ID_SKIP,
        ID_DIALOG,
        ID_HITTEST,
        ID_SLOW,
        ID_OPTION,
        ID_LAYOUT,
        ID_PAUSE,
        ID_CAPTCHA,
        ID_HIDE,
        ID_PAD_ON, // switch between the two pads
        ID_PAD_OFF,
        ID_END,
    };
    static constexpr int SOFT_W = 82;                                           // width of a soft key
    static constexpr int SIZE_FULL = 160, SIZE_PLAIN = 90, SIZE_PLAIN_MIN = 40; // heights of the pad, in its units

    GamePad();
    ~GamePad() override;
    const char* ClassName() const override { return "GamePad"; }
    static Ptr<GamePad> GetInstance() { return instance_; } // none before the surfaces are made
    static void Load(const JarInflater& jar);

    int GetMode() const { return mode_; }
    void SetMode(int mode) { mode_ = mode; }
    int GetLayoutMode() const { return layoutMode_; }
    static void SetLayoutMode(int mode); // 1: the height of the picture follows the viewport
    int GetOptionPage() const { return optionPage_; }
    void SetOptionPage(int page) { optionPage_ = page; }

    // The size of the soft keys as a part of their full one, where the picture leaves little room beside it; 0: there is room.
    float GetSideViewRatio() const;
    bool IsSmallSideView() const { return GetSideViewRatio() > 0; }
    int GetSideSize() const;
    static bool IsSoftLabelID(int id) { return id <= ID_SOFT4 || id == ID_WEB; }

    // The key of an area is down as long as the touch lasts. Where it goes down again, something else may have let go of it
    // meanwhile.
    static void HoldKey(const SurfaceBase& touched, const TouchEvent& e, bool goesDownAgain);

    void Draw(Graphics& g) override;
    void OnTouchEvent(TouchEvent& e) override;
    bool IsGameSurface() override { return false; }
    void RotateClear() override {}

    bool hide_ = false, visibleTouchRange_ = false, hideDebugButton_ = false; // switches of developers
    inline static bool versionVisible_ = true;                                // until the title closes

private:
    struct Texture;
    struct Key;
    static const std::array<Texture, 51> TEXTURES; // GamePad_Tables.cpp
    static const std::array<Key, ID_END> KEYS;

    // GamePad.cpp
    void Click(const TouchComponent& component);
    void Ripple(const TouchComponent& component);
    void SwitchPad(int mode);
    bool HasBeenHeld(const TouchEvent& e, int time);

    // GamePad_Draw.cpp
    void DrawBackground(Graphics& g, int above, int below);
    void DrawFullPad(Graphics& g, int height);
    void DrawPlainPad(Graphics& g, int width, int height);
    void DrawKeysOverView(Graphics& g, int width, int height);
    struct SoftKeyPlaces {
        int leftX, rightX, y;
        int noticeX, noticeY; // beside the key that leads to the game's site
    };
    static constexpr SoftKeyPlaces ON_PAD = {5, 243, 7, 15, 48};
    void DrawSoftKeys(Graphics& g, const SoftKeyPlaces& at);
    void AddTouch(Graphics& g, int x, int y, int id, int value = 0, bool enable = true);
    void Regist(int id, int value, const Box& area, int x, int y);
    bool DrawSoftLabel(Graphics& g, int x, int y, int id, int value); // a small key; false: there is room for a large one
    void DrawCaption(Graphics& g, int id, float x, float y, float scale);
    static void DrawImage(Graphics& g, float x, float y, int picture, float scale = 1);
    static void DrawScaledImage(Graphics& g, float x, float y, float w, float h, int picture);
    void DrawWatch(Graphics& g, int x, int y);
    static void DrawBattery(Graphics& g, int x, int y);
    static void DrawVersion(Graphics& g);

    inline static Ptr<GamePad> instance_;
    static std::array<Ref<Image>, 3> images_;

    Font font_;
    int mode_ = MODE_PLAIN, layoutMode_ = 0, optionPage_ = 0;
    struct {
        std::int64_t time = -1; // in minutes
        int hour = 0, minute = 0;
    } watch_;
    std::int64_t pressBegin_ = 0; // of a key that does something else when it is held
};

} // namespace lumistra
