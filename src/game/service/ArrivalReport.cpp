#include "game/service/ArrivalReport.h"

#include "ContentIds.h"
#include "base/Hooks.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/SubForm.h"
#include "text/richtext/TextLayout.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"

#include <algorithm>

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
    PaintWords(g);
    if (frame_ >= DONE) Draw_btmCursor(g, 200, 167, frame_ - DONE);
    TouchAnywhere();
}

// What came slides in from the left, and the text below it unrolls.
void ArrivalReport::PaintWords(Graphics& g) const {
    constexpr int LEFT_EDGE = 96, WIDTH = 112, MIDDLE = LEFT_EDGE + WIDTH / 2, ITEM = 119, TEXT = 139, TEXT_HEIGHT = 32;
    constexpr int WAY = 80, TIME = 10, EDGING = -80;
    const int offset = frame_ < TIME ? RuleMath::Easing(-WAY, 0, TIME, frame_, EDGING) : 0;
    g.ClipRect(LEFT_EDGE, ITEM, WIDTH, TEXT - ITEM);
    DrawLabel(g, text_.empty() ? Coins() : text_, MIDDLE + offset, ITEM + 4, SC_WINDOW_BLUE, CENTERED, WIDTH);
    g.PopClip();
    if (frame_ <= TELLS) return;
    g.ClipRect(LEFT_EDGE, TEXT, WIDTH, static_cast<float>(std::min(frame_ - TELLS, TEXT_HEIGHT)));
    TextLayout::Draw(nullptr, g, LT("アイテムが無事に<br>届きました"), LEFT_EDGE, TEXT, WIDTH, TEXT_HEIGHT, SC_WINDOW_BLACK, 3,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    g.PopClip();
}

// Those that were bought or earned outside the game are only counted in Japanese.
std::string ArrivalReport::Coins() const {
    if (take_ && IsJapanese()) return LT("ｺｲﾝ") + " " + LT("<0>枚", coins_);
    return LT("ｺｲﾝ<0>枚ゲット", coins_);
}

} // namespace lumistra
