#include "game/service/ArrivalReport.h"

#include "ContentIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/SubForm.h"
#include "text/richtext/TextLayout.h"
#include "world/AppData.h"
#include "world/GameConstants.h"

namespace lumistra {

ArrivalReport::ArrivalReport(std::string item, int coins, std::function<void()> take) : coins_(coins), take_(std::move(take)) {
    type_ = TYPE_GETCOINBONUS;
    text_ = std::move(item);
}
Ref<SubForm> ArrivalReport::Make(std::string item, int coins, std::function<void()> take) {
    return New<ArrivalReport>(std::move(item), coins, std::move(take));
}

void ArrivalReport::Step() {
    if (frame_ == 1) AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_PINGPONG);
    if (frame_ == SPARKLES) {
        AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN1);
        AddEffectAnime(MapEffects::EFID_SUB_TRESURE_KIRAKIRA_, 70, 123, 0, 4);
    }
    if (frame_ < DONE) return SkipTo({DONE});
    if (!IsDecided()) return;
    if (take_) take_();
    Close();
}

void ArrivalReport::Paint(Graphics& g) {
    WindowDrawing::DrawWindow2_dialog(g, 211, 118, "報告");
    WindowDrawing::DrawBox3(g, 25, 92, 213, 179);
    const int step = frame2_ % 8 / 4;
    Draw_winChara(g, WINCHARA01_HISHO, 50, 167, WINCHARA_SEB_APPLAUSE, 1, step);
    Draw_winChara(g, WINCHARA00_PRESIDENT, 74, 167, WINCHARA_SEB_APPLAUSE, 1, step);
    if (text_.empty()) NumberDrawing::Draw_coinNum(g, content::RESCOM_SEB_NUMBER08, 152, 107, coins_, 0, CENTERED);
    DrawLabel(g, text_.empty() ? LT("ｺｲﾝ<0>枚ゲット", coins_) : text_, 152, 123, SC_WINDOW_BLUE, CENTERED, 112);
    if (frame_ >= TELLS)
        TextLayout::Draw(nullptr, g, LT("アイテムが無事に<br>届きました"), 96, 139, 112, 32, SC_WINDOW_BLACK, 3,
                         Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    if (frame_ >= DONE) Draw_btmCursor(g, 200, 167, frame_ - DONE);
    TouchAnywhere();
}

} // namespace lumistra
