#include "game/service/ArrivalReport.h"

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/SubForm.h"
#include "text/richtext/TextLayout.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"

#include <algorithm>

namespace lumistra {

ArrivalReport::ArrivalReport(std::string item, int coins, std::function<void()> take)
    : pictures_(New<ResourceManager>()), coins_(coins), take_(std::move(take)) {
    type_ = TYPE_GETCOINBONUS;
    text_ = std::move(item);
}

void ArrivalReport::SetUp() {
    pictures_->Load("billing.dat");
}
void ArrivalReport::TearDown() {
    pictures_->Dispose();
}

void ArrivalReport::Step() {
    if (frame_ == 1) AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_PINGPONG);
    if (frame_ == SPARKLES) AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN1);
    if (frame_ < DONE) return SkipTo({DONE});
    if (!IsDecided()) return;
    if (take_) take_();
    Close();
}

void ArrivalReport::Paint(Graphics& g) {
    WindowDrawing::DrawWindow2_dialog(g, 211, 118, "報告");
    WindowDrawing::DrawBox3(g, 25, 92, 213, 179);
    PaintStage(g);
    PaintWords(g);
    if (frame_ >= DONE) Draw_btmCursor(g, 200, 167, frame_ - DONE);
    TouchAnywhere();
}

void ArrivalReport::PaintStage(Graphics& g) const {
    constexpr int TIME = 4, APPLAUSE_PICTURES = 2, SPARKLE_PICTURES = 4; // each picture stays for so many frames
    constexpr int FLOOR = 167, SIGN_Y = 110;
    // The applause goes by frame2_, which a press does not move ahead.
    const int applause = frame2_ / TIME % APPLAUSE_PICTURES, sparkle = (frame_ - SPARKLES) / TIME, sign = Jp() ? 54 : 67;
    pictures_->DrawSeb(g, 26, 98, content::RESBILLING_SEB_FOUNDATION);
    Draw_winChara(g, WINCHARA01_HISHO, 54, FLOOR, WINCHARA_SEB_APPLAUSE, TO_THE_RIGHT, applause);
    Draw_winChara(g, WINCHARA00_PRESIDENT, 78, FLOOR, WINCHARA_SEB_APPLAUSE, TO_THE_RIGHT, applause);
    pictures_->DrawSeb(g, sign, SIGN_Y, content::RESBILLING_SEB_GET);
    if (frame_ >= SPARKLES && sparkle < SPARKLE_PICTURES)
        pictures_->DrawSeb(g, sign + 14, SIGN_Y + 7, content::RESBILLING_SEB_EFFECT00, sparkle);
}

// What came slides in from the left, and the text below it unrolls.
void ArrivalReport::PaintWords(Graphics& g) const {
    constexpr int LEFT_EDGE = 117, WIDTH = 92, MIDDLE = LEFT_EDGE + WIDTH / 2, ITEM = 104, TEXT = 133, TEXT_HEIGHT = 32;
    constexpr int WAY = 80, TIME = 10, EDGING = -80; // it comes faster and faster
    const int offset = RuleMath::Easing(-WAY, 0, TIME, frame_, EDGING);
    g.ClipRect(LEFT_EDGE, ITEM, WIDTH, TEXT - ITEM);
    DrawLabel(g, text_.empty() ? Coins() : text_, MIDDLE + offset, ITEM + 4, SC_WINDOW_BLUE, CENTERED, WIDTH);
    g.PopClip();
    if (frame_ <= TELLS) return;
    g.ClipRect(LEFT_EDGE, TEXT, WIDTH, static_cast<float>(std::min(frame_ - TELLS, TEXT_HEIGHT)));
    TextLayout::Draw(nullptr, g, LT("アイテムが無事に<br>届きました"), LEFT_EDGE, TEXT, WIDTH, TEXT_HEIGHT, SC_WINDOW_BLACK, 3,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    g.PopClip();
}

// In Japanese, coins that were bought or earned outside the game are only counted.
std::string ArrivalReport::Coins() const {
    if (take_ && Jp()) return LT("ｺｲﾝ") + " " + LT("<0>枚", coins_);
    return LT("ｺｲﾝ<0>枚ゲット", coins_);
}

} // namespace lumistra
