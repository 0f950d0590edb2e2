/*
 * Plays silent sounds through the one shared player and checks which of them keep a port, how loud
 * they are and what a jingle does to the music. The fixture sets the player up for each test and
 * disposes of it afterwards, since it is reached through a static instance. Time moves on a manual
 * clock when a test advances it, and the tests read states and the levels of audio sources.
 */
#include "app/SoundPlayer.h"

#include "app/SoundOGG.h"
#include "engine/AudioChannel.h"
#include "engine/AudioClip.h"
#include "engine/Clock.h"
#include "engine/VorbisEncoder.h"
#include "services/Config.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

constexpr int BGM = SoundBase::TYPE_BGM, SE = SoundBase::TYPE_SE;

// Half a minute of silence is enough for a test, and loads at once.
Ref<SoundBase> Sound(int type, int loop = SoundBase::LOOP_NONE) {
    // Static, so the encoding of 240,000 samples is done once for all sounds.
    static const Bytes file = engine::VorbisEncoder{.rate = 8000}.Encode(std::vector<float>(8000 * 30));
    return New<SoundOGG>(New<engine::AudioClip>(file), type, loop);
}
Ref<SoundBase> Loop(int type = BGM) {
    return Sound(type, SoundBase::LOOP_INFINITY);
}

class SoundPlayerTest : public testing::Test {
protected:
    SoundPlayerTest() {
        Config::HOST_EDITOR = false;
        SoundPlayer::Init();
    }
    ~SoundPlayerTest() override { SoundPlayer::Dispose(); }

    float LevelOf(const Ref<SoundBase>& sound) const { return player().GetAudioSource(*sound)->GetVolume(); }
    static SoundPlayer& player() { return SoundPlayer::GetInstance(); }

    // As a member it exists before Init runs in the constructor and until Dispose has returned.
    engine::ManualClock clock;
};

TEST_F(SoundPlayerTest, AMoreImportantSoundTakesThePortOfALesserOne) {
    const Ref<SoundBase> effects[] = {Sound(SE), Sound(SE)}, music = Sound(BGM), loop = Loop();
    EXPECT_EQ(effects[0]->GetState(), SoundBase::PAUSED);
    for (const Ref<SoundBase>& sound : {effects[0], music, effects[1], loop}) {
        player().Play(sound);
        EXPECT_EQ(sound->GetState(), SoundBase::PLAYING);
    }
    const Ref<SoundBase> effect = Sound(SE), loops[] = {Loop(), Loop(), Loop()};
    player().Play(effect);
    EXPECT_EQ(effects[0]->GetState(), SoundBase::PAUSED);
    // The ports are searched in their order, not by age: effect sits in the first one, so loops[0]
    // drives it out while the older effects[1] still plays. Effects yield first, then music that
    // ends, then loops.
    player().Play(loops[0]);
    EXPECT_EQ(effect->GetState(), SoundBase::PAUSED);
    player().Play(loops[1]);
    EXPECT_EQ(effects[1]->GetState(), SoundBase::PAUSED);
    player().Play(loops[2]);
    EXPECT_EQ(music->GetState(), SoundBase::PAUSED);
    player().Play(effect);
    EXPECT_EQ(effect->GetState(), SoundBase::PAUSED) << "everything loops";
    player().Play(Loop());
    EXPECT_EQ(loops[0]->GetState(), SoundBase::PAUSED);

    player().StopAll();
    EXPECT_TRUE(player().GetPlayingList().empty());
    EXPECT_EQ(loop->GetState(), SoundBase::PAUSED);
}

TEST_F(SoundPlayerTest, VolumeAndMuteReachWhatLoops) {
    const Ref<SoundBase> music = Loop(), effect = Sound(SE), quiet = Sound(SE);
    player().Play(music);
    player().Play(effect);
    EXPECT_FLOAT_EQ(LevelOf(music), 127 / 255.0f);
    player().SetVolume(BGM, 51);
    // The new volume does not reach the effect, which plays on at the default of 127.
    player().SetVolume(SE, 51);
    EXPECT_FLOAT_EQ(LevelOf(music), 0.2f);
    EXPECT_FLOAT_EQ(LevelOf(effect), 127 / 255.0f);
    // The factors multiply: 51 / 255 is 0.2 for the type and again for the sound, which gives
    // 0.04.
    music->SetBaseVolume(51);
    EXPECT_FLOAT_EQ(LevelOf(music), 0.04f);
    player().SetMasterVolume(BGM, 0);
    EXPECT_EQ(LevelOf(music), 0);
    player().SetMasterVolume(BGM, 5);
    EXPECT_FLOAT_EQ(LevelOf(music), 0.04f);

    Config::APPLI_TYPE = Config::APPLITYPE_STEAM; // with a curve of its own
    music->SetBaseVolume(255);
    // One step below the top gives 0.6 here, not 254 / 255.
    for (const auto& [volume, level] : {std::pair(0, 0.0f), {254, 0.6f}, {255, 1.0f}}) {
        player().SetVolume(BGM, volume);
        EXPECT_FLOAT_EQ(LevelOf(music), level) << volume;
    }
    Config::APPLI_TYPE = Config::APPLITYPE_ANDROID;
    player().SetVolume(BGM, 51);

    for (const int type : {BGM, SE}) player().SetMute(type, true);
    EXPECT_EQ(LevelOf(music), 0);
    player().Play(quiet);
    EXPECT_EQ(quiet->GetState(), SoundBase::PAUSED) << "a muted effect does not begin";
    const Ref<SoundBase> later = Loop();
    player().Play(later);
    EXPECT_EQ(later->GetState(), SoundBase::PLAYING);
    player().SetMute(BGM, false);
    EXPECT_FLOAT_EQ(LevelOf(later), 0.2f);
}

TEST_F(SoundPlayerTest, AJingleSilencesTheMusicUntilASecondAfterIt) {
    const Ref<SoundBase> music = Loop(), jingle = Sound(SE);
    player().Play(music);
    // The first update notices a jingle that has just stopped, before the time moves; the second
    // reacts to the new time. So 999 ms after the stop the music is still silent, and one more
    // brings it back.
    const auto frames = [&](int millis) {
        player().UpdateJingle();
        clock.Advance(millis);
        player().UpdateJingle();
    };
    player().PlayJingle(jingle);
    frames(5000);
    EXPECT_EQ(LevelOf(music), 0);
    EXPECT_GT(LevelOf(jingle), 0);
    player().ReflectVolumeAndMute(); // none of the two chooses a volume
    player().SetMasterVolume(BGM, 1);
    jingle->Stop();
    frames(999);
    EXPECT_EQ(player().GetVolume(BGM), 0);
    frames(1);
    EXPECT_EQ(player().GetVolume(BGM), 127);
    EXPECT_GT(LevelOf(music), 0);

    player().PlayJingle(jingle);
    // Changed while the jingle runs, so ending it keeps 200 instead of bringing back 127.
    player().SetVolume(BGM, 200); // by the player of the game: this one stays
    player().PlayJingle(nullptr);
    EXPECT_EQ(player().GetVolume(BGM), 200);
    EXPECT_EQ(jingle->GetState(), SoundBase::PAUSED);
}

TEST_F(SoundPlayerTest, ASoundWithoutDataIsNotPlayed) {
    const Ref<SoundBase> missing = SoundOGG::Load("Data/sound/missing.ogg"), sound = Loop();
    player().Play(missing);
    EXPECT_EQ(missing->GetState(), SoundBase::NO_DATA);
    EXPECT_FALSE(player().GetAudioSource(*missing));

    player().Play(sound);
    player().SetPortMax(1);
    EXPECT_EQ(sound->GetState(), SoundBase::PLAYING);
    sound->Dispose();
    EXPECT_EQ(sound->GetState(), SoundBase::NO_DATA);
    EXPECT_TRUE(player().GetPlayingList().empty());
    player().Play(Loop());
    // No port is allowed any more although a loop was playing; StopAll must cope with that, and
    // returning is the whole check.
    player().SetPortMax(0);
    player().StopAll();
}

} // namespace
} // namespace lumistra
