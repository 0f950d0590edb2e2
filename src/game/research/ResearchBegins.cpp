// Tells that a research has begun. It goes on while the shop is closed.

#include "core/Rgb.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/SubForm.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/StoreFormData.h"

namespace lumistra {

namespace {

// Announces a project that the research record already holds: Paint takes the form from
// project_.storeForm, so this window has to come after the research has been registered.
class ResearchBegins : public SubForm {
    void Step() override {
        constexpr int TUNE = 6;
        // Tied to a single frame value, so that later steps don't start the tune again.
        if (frame_ == 1) UserData::GetInstance().music.Change_bgm(TUNE, 0);
        if (IsDecided()) Close();
    }
    void Paint(Graphics& g) override {
        constexpr int PALE = Rgb(0xFCF8F0), TEXT_WIDTH = 200;
        OutlineBox(g, 10, 93, 220, 71, 0xFFFFFF);
        OutlineBox(g, 11, 94, 218, 69, 0xA3EEFF);
        WindowDrawing::Draw_gradation(g, 12, 95, 217, 68, 130, 212, 255, 6, 168, 255);
        FillBox(g, 13, 107, 215, 18, 0x529AFF);
        const UserData& player = UserData::GetInstance();
        // The project keeps the form as an index into the table, not as a pointer.
        const StoreFormData& form = AppData::GetInstance().tables.storeFormData_[player.research.project_.storeForm];
        DrawLabel(g, LT(form.name_) + " " + LT("研究開始!"), 120, 110, SC_WINDOW_WHITE, CENTERED, TEXT_WIDTH);
        DrawString_colorAndFontSize(g, "閉店中に進行します", 120, 139, PALE, 10, CENTERED);
        // Evaluated from left to right: the remainder runs from 0 to 11, and halves of six frames
        // give pose 0 or 1. Frame 20 leaves 8, and 8 / 6 is 1.
        const int pose = frame_ % 12 / 6;
        Draw_winChara(g, WINCHARA00_PRESIDENT, 37, 160, WINCHARA_SEB_CHEER, 1, pose);
        Draw_winChara(g, WINCHARA01_HISHO, 206, 160, WINCHARA_SEB_CHEER, 2, pose);
        TouchAnywhere();
    }
};

} // namespace

MAKE_SCREEN(ResearchBegins)

} // namespace lumistra
