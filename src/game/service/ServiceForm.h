#pragma once
// What the screens of the services have in common: a picture of 240 x 240 in the middle, over whatever lies below, and the sign
// that the service is being asked. Meanwhile the keys rest.

#include "game/frame/MyFormBase.h"
#include "game/frame/WindowTools.h"
#include "world/GameConstants.h"

#include <string>

namespace lumistra {

class ServiceForm : public MyFormBase {
public:
    bool CheckMainWindow() const override { return false; }
    bool IsShowLowerForm() const override { return true; }
    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;

protected:
    explicit ServiceForm(int id) : MyFormBase(id) {}

    virtual void SetUp() {}
    virtual bool IsWaiting() const { return false; }
    virtual void Step() = 0; // also while it waits
    virtual void Paint(Graphics&) {}
    virtual void PaintWaiting(Graphics& g) const; // on the whole view
    std::string Dots(int time) const;             // none to three, one more after so many frames

    void SetLabels(int left, int right); // of GameConstants::softLabels_
    bool IsDecided() const;
    bool IsBack() const;
    void MoveCursor(int count);

    // A window around something of this height; answers where that begins.
    static int PaintWindow(Graphics& g, std::string_view title, int height);
    static constexpr int ROW_LEFT = 16, ROW_WIDTH = 198;
    void PaintRow(Graphics& g, int row, int y, int height, bool isScrolled = false) const; // a touch chooses it
    static void DrawText(Graphics& g, std::string_view text, int x, int y, int width, int height, int color, int lineSpace);

    static constexpr int SIZE_OF_PICTURE = 240, CENTER = SIZE_OF_PICTURE / 2;
    int frame_ = 0, select_ = 0;

private:
    int leftLabel_ = 0, rightLabel_ = 0;
};

} // namespace lumistra
