/*
 * Plays music and effects by number and silences the music while a jingle sounds. PlayJingle sets
 * the music's volume to 0 through SetJingle; UpdateJingle, called once a frame, waits for the end
 * and some frames more, then restores the volume from the settings. Without a sound set, lookups
 * give none and nothing is started.
 */
#include "world/GameSound.h"

#include "app/ResourceManager.h"
#include "app/SoundBase.h"
#include "app/SoundPlayer.h"
#include "world/AppData.h"

namespace lumistra {

namespace {

bool IsPlaying(const Ref<SoundBase>& sound) {
    return sound && sound->GetState() == SoundBase::PLAYING;
}
// Or could not be loaded.
bool HasEnded(const SoundBase& sound) {
    return sound.GetState() == SoundBase::PAUSED || sound.GetState() == SoundBase::NO_DATA;
}
// Multiplied first, because level / 5 alone would be 0 for levels 1 to 4.
int VolumeOf(int level) {
    return level * SoundBase::MAX_VOLUME / 5;
}

} // namespace

Ref<SoundBase> GameSound::Find(int index) const {
    return resSound_ ? resSound_->sound[index] : nullptr;
}

void GameSound::PlayBgm(int bgm) {
    oldBgmId_ = bgm;
    if (bgm < 0) return;
    const Ref<SoundBase> music = Find(bgm);
    if (!music || IsPlaying(music)) return;
    // Only now, so a number without a sound leaves the present music playing.
    StopBgm();
    SoundPlayer::GetInstance().Play(music);
}
void GameSound::ResumeBgm() {
    if (oldBgmId_ < 0) return;
    const Ref<SoundBase> music = Find(oldBgmId_);
    // Music that plays just once is not started again.
    if (music && music->GetLoop() == SoundBase::LOOP_INFINITY) PlayBgm(oldBgmId_);
}
void GameSound::StopBgm() {
    if (!resSound_) return;
    for (const Ref<SoundBase>& sound : resSound_->sound)
        if (IsPlaying(sound) && sound->GetSoundType() == SoundBase::TYPE_BGM) SoundPlayer::GetInstance().Stop(sound);
}
void GameSound::PlaySe(int se) {
    if (const Ref<SoundBase> sound = Find(se)) SoundPlayer::GetInstance().Play(sound);
}
void GameSound::PlayJingle(int jingle) {
    constexpr int SILENCE_AFTER = 20; // frames
    // A muted jingle would only cost the player the music.
    if (SoundPlayer::GetInstance().IsMute(SoundBase::TYPE_SE)) return;
    if (jingle_) SoundPlayer::GetInstance().Stop(jingle_);
    SetJingle(Find(jingle), SILENCE_AFTER);
    PlaySe(jingle);
}

void GameSound::SetJingle(const Ref<SoundBase>& sound, int wait) {
    jingle_ = sound;
    jingleWait_ = wait;
    const int music = VolumeOf(AppData::GetInstance().system.Int(SystemSave::SYSSAVEI_BGM_LEVEL));
    SoundPlayer::GetInstance().SetVolume(SoundBase::TYPE_BGM, sound ? 0 : music);
    ReachBeginning();
}
void GameSound::UpdateJingle() {
    if (!jingle_ || !HasEnded(*jingle_)) return;
    // Counts only after the end: with a wait of 20, twenty calls pass and the next brings the
    // music back.
    if (jingleWait_-- < 1) SetJingle(nullptr, 0);
}

void GameSound::SetLoudness(int type, int level) {
    SoundPlayer& player = SoundPlayer::GetInstance();
    player.SetVolume(type, VolumeOf(level));
    // Level 0 also mutes the type, which PlayJingle asks about for effects.
    player.SetMute(type, level == 0);
    AppData::GetInstance().sound.ReachBeginning();
}

// The player's volume reaches what loops. A tune begins with a part that does not.
void GameSound::ReachBeginning() const {
    const SoundPlayer& player = SoundPlayer::GetInstance();
    const Ref<SoundBase> music = oldBgmId_ < 0 ? nullptr : Find(oldBgmId_);
    if (music) music->SetVolume(player.GetVolume(SoundBase::TYPE_BGM), player.IsMute(SoundBase::TYPE_BGM));
}

} // namespace lumistra
