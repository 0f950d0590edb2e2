/*
 * Chooses which music track plays and moves from the beginning of a tune to its loop by polling.
 * Change_bgm notes the wanted tune in bgmId_ and loopNum_ and starts it; Update_bgm later compares
 * those fields with the state of the sounds to decide what follows. The town's tune is looked up
 * anew at each step, so its number is not stored here.
 */
#include "world/Music.h"

#include "app/ResourceManager.h"
#include "app/SoundBase.h"
#include "engine/DebugLog.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/tables/TownMapData.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int TITLE = GameConstants::RESSOUND_SND_BGM_TITLE_MAE, TITLE_LOOP = GameConstants::RESSOUND_SND_BGM_TITLE_USHIRO;
constexpr int TOWN_TUNES = 3; // each with a beginning and the loop that follows it

// Or has never played.
bool HasEnded(int track) {
    const Ref<SoundBase> sound = AppData::GetInstance().sound.Find(track);
    return sound && sound->GetState() == SoundBase::PAUSED;
}
bool IsSilent() {
    // Sound effects do not count, so music can be restarted while one of them is still heard.
    return std::ranges::none_of(AppData::GetInstance().sound.resSound_->sound, [](const Ref<SoundBase>& sound) {
        return sound && sound->GetSoundType() == SoundBase::TYPE_BGM && sound->GetState() == SoundBase::PLAYING;
    });
}

} // namespace

int Music::MainTrack() const {
    const int tune = UserData::GetInstance().mayor.GetTownMapData().mainBgmId_;
    // The tracks lie in pairs: tune 2 has its beginning on track 4 and its loop on track 5.
    return tune >= 0 && tune < TOWN_TUNES ? 2 * tune : -1;
}

void Music::Change_bgm(int bgmId, int loopNum) {
    // Both fields are kept even for the town's music, since Update_bgm goes by them to choose the
    // next track.
    bgmId_ = bgmId;
    loopNum_ = loopNum;
    if (bgmId != TOWN_MUSIC)
        AppData::GetInstance().sound.PlayBgm(bgmId);
    else
        PlayMainBgm();
}

void Music::PlayMainBgm() {
    try {
        const int track = MainTrack();
        const Ref<SoundBase> sound = track >= 0 ? AppData::GetInstance().sound.Find(track) : nullptr;
        if (!sound) return;
        // The beginning must play just once; if it looped, it would not come to the end that
        // ChMainBgmMaeFinish waits for.
        sound->SetLoop(SoundBase::LOOP_NONE);
        AppData::GetInstance().sound.PlayBgm(track);
    } catch (const std::exception&) {
        engine::Failures::Report("the town's music");
    }
}

void Music::ChMainBgmMaeFinish() {
    const int track = MainTrack();
    if (track >= 0 && HasEnded(track)) AppData::GetInstance().sound.PlayBgm(track + 1);
}

// What has a beginning goes on with its loop. When nothing plays any more, the town's music comes back.
void Music::Update_bgm() {
    // IsSilent reads this list without a test of its own, so nothing may go on before it exists.
    if (!AppData::GetInstance().sound.resSound_) return;
    try {
        if (bgmId_ == TITLE && HasEnded(TITLE)) {
            if (loopNum_ == TOWN_FOLLOWS)
                ChMainBgmMaeFinish();
            else
                AppData::GetInstance().sound.PlayBgm(TITLE_LOOP);
        }
        if (bgmId_ == TOWN_MUSIC) ChMainBgmMaeFinish();
        // This comes last, so that a loop has had its chance to follow before silence brings back
        // the beginning.
        if (IsSilent()) PlayMainBgm();
    } catch (const std::exception&) {
        engine::Failures::Report("the music");
    }
}

void Music::PlaySeMain(int se, const CameraPoint& cpos) {
    const MapViewState& view = Camera::floorView_;
    constexpr int WIDTH = 14, HEIGHT = 20; // of a person
    // The point is the middle of the person's feet, so the rectangle begins 7 to the left and 20
    // above. Touching the edge of the view is enough to be heard.
    if (UserData::GetInstance().camera.isTownField_ ||
        RuleMath::ChRectHitRect(cpos.x - WIDTH / 2, cpos.y - HEIGHT, WIDTH, HEIGHT, 0, 0, view.VIEW_W, view.VIEW_H, false))
        AppData::GetInstance().sound.PlaySe(se);
}

} // namespace lumistra
