// The panel of the lucky roulette.

#include "game/draw/Panels.h"

#include "ContentIds.h"
#include "game/draw/Overlay.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/WindowTools.h"
#include "graphics/context/Graphics.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/tables/RouletteData.h"

#include <cmath>

namespace lumistra {

namespace {

using namespace content;

constexpr int OPACITY = 210;                        // of the plates
constexpr int SLOT = Roulette::ROULETTE_SLOT / 100; // pixels from prize to prize; the simulation counts in hundredths
constexpr int HALF_WINDOW = 15;

int Glass(int r, int g, int b) {
    return Graphics::GetColorOfRGB(r, g, b, OPACITY);
}

// The three meters of earned reputation, which are full and burst.
void DrawMeters(Graphics& g, int x, int y, int count) {
    const auto& [burst, gone, end] = Roulette::ROULETTEANIME_P02_METERKIRAN;
    for (const int offset : {-27, -9, 9}) {
        WindowDrawing::DrawComImage(g, RESCOM_IMG_METER_REPUTATION, x + offset, y - 3, {18, 0, 18, 7});
        if (count >= burst && count < gone)
            WindowDrawing::DrawEffectSeb(g, x + offset + 9, y, RESEFFECT_SEB_DROPITEM, (count - burst) / 3);
    }
}

// The prizes roll down behind the window as the position grows, the last one ahead. The reel is drawn twice, the second one
// below the first, so that its beginning follows its end.
void DrawReel(Graphics& g, int x, int y, const Roulette& roulette) {
    const int prizes = static_cast<int>(roulette.rouletteDataList_.size());
    if (prizes == 0) return;
    const float turned = std::fmod(roulette.motion_.position, static_cast<float>(prizes * Roulette::ROULETTE_SLOT));
    g.ClipRect(x - 111, y - 12, 222, 24);
    for (const int copy : {0, 1})
        for (int i = 0; i < prizes; ++i) {
            const float behind = turned - static_cast<float>((prizes - i) * Roulette::ROULETTE_SLOT);
            const int way = copy * prizes * SLOT + ToInt(behind / 100); // from the middle of the window
            if (std::abs(way) > HALF_WINDOW) continue;
            const RouletteData& prize = AppData::GetInstance().tables.rouletteData_[roulette.rouletteDataList_[i].data];
            WindowTools::DrawLabel(g, prize.name_, x, y + way - 6, WindowTools::SC_WINDOW_WHITE, WindowTools::CENTERED, 218);
        }
    g.PopClip();
}

} // namespace

void DrawRoulette(Graphics& g, const Roulette& roulette) {
    const int state = roulette.turn_.state, count = roulette.turn_.stateCount;
    if (state == Roulette::ROULETTESTATE_P00_NONE || !IsMapViewAtRest()) return;
    const OverlayArea area = GetOverlayArea();
    const int x = area.width / 2, y = area.height / 2;
    const bool isOpening = state == Roulette::ROULETTESTATE_P01_APPEAR;
    const auto grown = [&](int from, int width) {
        return isOpening ? RuleMath::RateConvert(count, 0, Roulette::ROULETTEANIME_P01_APPEAR.back(), from, width) : width;
    };

    const int plate = grown(11, 111);
    g.DrawRect(x - plate / 2 - 3, y - 36, plate - 1, 21, Glass(254, 254, 254));
    g.FillRect(x - plate / 2 - 2, y - 35, plate - 2, 20, Glass(255, 200, 153));
    if (!isOpening)
        WindowTools::DrawLabel(g, "ﾗｯｷｰｲﾍﾞﾝﾄ", x, y - 31, Graphics::GetColorOfRGB(151, 62, 5), WindowTools::CENTERED, plate - 4);

    const int window = grown(22, 226), left = x - window / 2;
    g.DrawRect(left, y - 14, window - 1, 27, Glass(232, 234, 243));
    g.DrawRect(left + 1, y - 13, window - 3, 25, Glass(254, 254, 254));
    g.FillRect(left + 2, y - 12, window - 4, 24, Glass(0, 98, 218));
    if (state == Roulette::ROULETTESTATE_P02_METERKIRAN)
        DrawMeters(g, x, y, count);
    else if (!isOpening)
        DrawReel(g, x, y, roulette);
}

} // namespace lumistra
