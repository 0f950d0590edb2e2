/*
 * Shows the best score on this device with the shop that holds it and a few guests. Init brings
 * the holder's name up to date and picks the guests, and Update passes on a server's reply when
 * one has come. Draw reads score and name from the system data at each frame, so a change to them
 * shows at once.
 */
#include "game/start/RankForm.h"

#include "base/JRandom.h"
#include "core/Rgb.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/Screens.h"
#include "game/frame/WindowTools.h"
#include "game/map/GameView.h"
#include "game/start/TitleForm.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/tables/GuestData.h"

#include <algorithm>

namespace lumistra {

RankForm::RankForm() : MyFormBase(GameConstants::FORMID_RANK) {}

bool RankForm::Init() {
    MyFormBase::Init();
    ChangeState(STATE_TOP);
    std::string& holder = apdat_->system.Text(SystemSave::SYSSAVES_HIGHSCORE_NAME);
    // The loaded game names the holder, unless there is no score yet or the score is marked as
    // coming from an unknown game. The reference writes straight into the system data.
    if (apdat_->save.save_ && apdat_->system.GetHighScore() != 0 && holder != OLD_SCORE)
        holder = apdat_->save.Text(GameSave::SAVES_NAME);
    guests_ = TitleForm::FindGuests();
    // Draw takes only the first five, so the shuffle decides who is seen.
    JRandom().Shuffle(guests_);
    return true;
}

bool RankForm::Update() {
    MyFormBase::Update();
    udat_->music.Update_bgm();
    ++frame_;
    if (const auto reply = request_.Take()) Connected(*reply);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT) || Screens::IsPushSoftLabel(GameConstants::SOFT_MODORU)) Pop();
    return true;
}

void RankForm::Draw(Graphics& g) {
    constexpr int SIZE = 240, CENTER = 120, BLUE = Rgb(0x3C64C8), NAVY = Rgb(0x00003C);
    constexpr std::size_t MOST_GUESTS = 5;
    MyFormBase::Draw(g);
    // A view narrower than 240 would give a negative origin, so it starts at 0.
    const int x = std::max((view_->GetGameWidth() - SIZE) / 2, 0), y = std::max((view_->GetGameHeight() - SIZE) / 2, 0);
    g.PushOrigin(x, y);
    WindowDrawing::DrawWindow2(g, 200, 170, LT("ハイスコア"));
    WindowTools::DrawLabel(g, "最高プレイポイント", CENTER, 68, BLUE, WindowTools::CENTERED);
    WindowTools::Draw_event02Back(g, 44, 86, 0, 0, 152, 80);
    const int guests = static_cast<int>(std::min(guests_.size(), MOST_GUESTS));
    for (int i = 0; i < guests; ++i) {
        // They stand 26 apart around the middle: five guests at 68, 94, 120, 146 and 172, two at
        // 107 and 133.
        WindowTools::DrawPerson(g, CENTER - 13 * (guests - 1) + 26 * i, 161, guests_[i],
                                {.step = WalkStep(frame_), .count = frame_});
    }
    WindowTools::DrawLabel(g, apdat_->system.Text(SystemSave::SYSSAVES_HIGHSCORE_NAME), CENTER, 170, NAVY, WindowTools::CENTERED);
    WindowTools::DrawLabel(g, Jp() ? "ﾊｲｽｺｱ" : "ハイスコア", Jp() ? 58 : 46, 192, WindowTools::SC_WINDOW_WHITE);
    WindowTools::DrawLabel(g, UNI("P", apdat_->system.GetHighScore()), Jp() ? 186 : 198, 192, WindowTools::SC_WINDOW_WHITE,
                           WindowTools::RIGHT);
    g.PopOrigin();
    WindowTools::TouchAnywhere();
}

} // namespace lumistra
