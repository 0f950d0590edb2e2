// The mayor's office: how the town stands, and the way to petitions and details.

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/ChoiceButton.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/TownMapData.h"
#include "world/town/MapchipTown.h"

namespace lumistra {

namespace {

class MayorOffice : public SubForm {
    enum Choices { TALK, DETAILS, CHOICES };
    static constexpr int OFFICE_TUNE = GameConstants::RESSOUND_SND_BGM_LOOP_YUTTARI;

    void SetUp() override { UserData::GetInstance().music.Change_bgm(OFFICE_TUNE); }
    void Leave() {
        UserData::GetInstance().music.Change_bgm(Music::TOWN_MUSIC);
        Close();
    }
    void Step() override {
        if (Answer(subForm_) == 0) return Leave();
        MoveCursor(select_, CHOICES, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        if (IsDecided()) {
            if (select_ == TALK)
                Screens::Push(subForm_ = Make(TYPE_MAYOR_PETITION));
            else
                Screens::Push(Make(TYPE_TOWN_ALL_MAYOR2));
        } else if (IsBack()) {
            Leave();
        }
    }

    void Paint(Graphics& g) override {
        constexpr int GROUND = content::RESCOMSP_IMG_WIN_EVENTBACK03, LINE = Rgb(0xA0DDF1);
        const UserData& player = UserData::GetInstance();
        WindowDrawing::DrawWindow2_dialog(g, 238, 197, "市長室");
        g.ClipRect(6, 49, 228, 47, true);
        for (int x = 0; x < 240; x += 60) Draw_winEventBack(g, GROUND, x, 18);
        g.PopClip();
        g.FillRect(6, 96, 228, 1, LINE);
        PaintRating(g);
        Draw_mayorSet(g, 192, 87, player.mayor.GetNowMayorData(), frame2_);
        WindowDrawing::DrawBox3(g, 15, 99, 225, 172);
        PaintFigures(g);
        DrawTwoChoices(g, 174, select_, "話をする", "街の詳細");
        if (PolicyData::IsExistNewMarkAll()) Draw_newMark(g, 23, 179);
        DrawLabel(g, LT("任期 あと<0>ヶ月", player.mayor.mayor_.monthsLeft), 26, 205, SC_WINDOW_BLACK, LEFT, 105);
        DrawLabel(g, "支持率", 140, 205, SC_WINDOW_BLACK, LEFT, 45);
        DrawLabel(g, std::to_string(player.mayor.mayor_.approval) + "%", 212, 205, SC_WINDOW_BLACK, RIGHT);
    }
    static void PaintRating(Graphics& g) {
        constexpr int EDGE = Rgb(0xFFA400), PANEL = Rgb(0xFFFFA0), STARS = 5;
        const int stars = UserData::GetInstance().mayor.GetCityStarNum();
        g.DrawRect(17, 50, 125, 39, EDGE);
        g.FillRect(18, 51, 124, 38, PANEL);
        DrawLabel(g, "街の評価", 78, 55, SC_WINDOW_BLACK, CENTERED);
        DrawLabel(g, Mayor::TOWNEVA_NAME[stars], 48, 73, SC_WINDOW_BLACK, CENTERED, 36);
        NumberDrawing::Draw_star(g, 71, 72, stars, STARS, LEFT);
    }
    static void PaintFigures(Graphics& g) {
        const UserData& player = UserData::GetInstance();
        int population = 0;
        for (const MapchipTown& tile : AppData::GetInstance().world.mapchipTown_)
            if (tile.IsNormalPopulationMapchip()) population += tile.population_;
        const auto figure = [&](const char* label, int x, const std::string& value, int right, int y) {
            DrawLabel(g, label, x, y, SC_WINDOW_BLUE, LEFT, 46);
            DrawLabel(g, value, right, y, SC_WINDOW_BLACK, RIGHT);
        };
        DrawLabel(g, player.mayor.GetTownMapData().name_, 31, 106, SC_WINDOW_BLACK, LEFT, 84);
        DrawLabel(g, "予算", 120, 106, SC_WINDOW_BLUE, LEFT, 30);
        NumberDrawing::Draw_moneyBill2(g, content::RESCOM_SEB_NUMBER08, 209, 107, player.mayor.mayor_.budget, 0, RIGHT);
        figure("人口", 31, LT("<0>人", Comma(population)), 209, 122);
        figure("都会度", 31, std::to_string(player.mayor.GetCityParam()), 119, 138);
        figure("観光度", 135, std::to_string(player.mayor.GetCityTourismParam()), 209, 138);
        DrawLabel(g, "市長", 31, 154, SC_WINDOW_BLUE, LEFT, 52);
        DrawLabel(g, player.mayor.GetMayorName(), 88, 154, SC_WINDOW_BLACK, LEFT, 78);
        Draw_clerkLv(g, 209, 155, player.mayor.GetMayorLv());
    }
};

} // namespace

MAKE_SCREEN(MayorOffice)

} // namespace lumistra
