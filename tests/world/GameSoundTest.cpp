/*
 * Checks which music sounds while pieces and jingles follow each other. Both tests put short
 * silent sounds into the slots of a new ResourceManager and drive the game's sound by hand, one
 * update at a time. The clock is a manual one that nobody moves on, so a sound goes on playing
 * until something stops it.
 */
#include "app/ResourceManager.h"
#include "app/SoundOGG.h"
#include "app/SoundPlayer.h"
#include "engine/AudioChannel.h"
#include "engine/AudioClip.h"
#include "engine/Clock.h"
#include "engine/VorbisEncoder.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TEST(GameSoundTest, AnyMusicGivesWayToTheNextPiece) {
    constexpr int CALM = GameConstants::RESSOUND_SND_BGM_LOOP_YUTTARI, FURTHER = 100;
    const engine::ManualClock clock;
    AppData& game = AppData::GetInstance();
    // 8000 samples at a rate of 8000 make one second.
    const Bytes silence = engine::VorbisEncoder{.rate = 8000}.Encode(std::vector<float>(8000));
    game.sound.resSound_ = New<ResourceManager>();
    // FURTHER is the highest place used here, so the array needs one more than that.
    game.sound.resSound_->sound = Array<Ref<SoundBase>>(FURTHER + 1);
    for (const int tune : {CALM, FURTHER})
        game.sound.resSound_->sound[tune] =
            New<SoundOGG>(New<engine::AudioClip>(silence), SoundBase::TYPE_BGM, SoundBase::LOOP_INFINITY);
    UserData& player = UserData::GetInstance();
    player.music.Change_bgm(FURTHER);
    player.music.Update_bgm();
    EXPECT_EQ(game.sound.resSound_->sound[FURTHER]->GetState(), SoundBase::PLAYING);
    // The old piece must stop with the change itself; no Update_bgm follows before the check.
    player.music.Change_bgm(CALM);
    EXPECT_NE(game.sound.resSound_->sound[FURTHER]->GetState(), SoundBase::PLAYING);
}

TEST(GameSoundTest, TheMusicIsSilentFromAJinglesStartUntilShortlyAfterItsEnd) {
    constexpr int LEVEL = 3, FRAMES_OF_SILENCE = 20;
    const engine::ManualClock clock;
    AppData& game = AppData::GetInstance();
    SoundPlayer& player = SoundPlayer::GetInstance();
    const Bytes silence = engine::VorbisEncoder{.rate = 8000}.Encode(std::vector<float>(8000));
    const Ref<SoundBase> beginning = New<SoundOGG>(New<engine::AudioClip>(silence), SoundBase::TYPE_BGM, SoundBase::LOOP_NONE);
    // Asks for the volume anew at each call, so the same lambda serves before, during and after a
    // jingle.
    const auto musicLevel = [&] { return player.GetAudioSource(*beginning)->GetVolume(); };
    const Ref<SoundBase> jingle = New<SoundOGG>(New<engine::AudioClip>(silence), SoundBase::TYPE_SE, SoundBase::LOOP_NONE);
    const Ref<SoundBase> next = New<SoundOGG>(New<engine::AudioClip>(silence), SoundBase::TYPE_SE, SoundBase::LOOP_NONE);
    game.sound.resSound_ = New<ResourceManager>();
    game.sound.resSound_->sound = Array<Ref<SoundBase>>(GameConstants::RESSOUND_END);
    game.sound.resSound_->sound[GameConstants::RESSOUND_SND_SE_FANFARE] = jingle;
    game.sound.resSound_->sound[GameConstants::RESSOUND_SND_SE_YOROKOBI] = next;
    game.sound.resSound_->sound[GameConstants::RESSOUND_SND_BGM_TITLE_MAE] = beginning;
    game.system.Int(SystemSave::SYSSAVEI_BGM_LEVEL) = LEVEL;

    GameSound::SetLoudness(SoundBase::TYPE_BGM, LEVEL);
    game.sound.PlayBgm(GameConstants::RESSOUND_SND_BGM_TITLE_MAE);
    const float before = musicLevel();
    game.sound.PlayJingle(GameConstants::RESSOUND_SND_SE_FANFARE);
    // Far more updates than the 20 frames of silence. The music must stay silent, because that
    // pause does not count down while the jingle plays.
    for (int frame = 0; frame < 100; ++frame) game.sound.UpdateJingle();
    EXPECT_EQ(musicLevel(), 0) << "it still plays";
    game.sound.PlayJingle(GameConstants::RESSOUND_SND_SE_YOROKOBI);
    // The second jingle ends the first at once and keeps the music silent.
    EXPECT_NE(jingle->GetState(), SoundBase::PLAYING) << "two tunes at once";
    next->Stop();
    // After the stop the music is held back for 20 updates, and the next one brings back the
    // volume it had before.
    for (int frame = 0; frame < FRAMES_OF_SILENCE; ++frame) game.sound.UpdateJingle();
    EXPECT_EQ(musicLevel(), 0);
    game.sound.UpdateJingle();
    EXPECT_EQ(musicLevel(), before);
    // With the effects turned off a jingle cannot be heard, so it must leave the music alone.
    GameSound::SetLoudness(SoundBase::TYPE_SE, 0);
    game.sound.PlayJingle(GameConstants::RESSOUND_SND_SE_FANFARE);
    EXPECT_EQ(musicLevel(), before) << "nothing would be heard instead";
}

} // namespace
} // namespace lumistra
