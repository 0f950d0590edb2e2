#pragma once

namespace lumistra {

// Plays music and effects. Not built yet.
class SoundPlayer {
public:
    static SoundPlayer& GetInstance() {
        static SoundPlayer& player = *new SoundPlayer;
        return player;
    }
    void Suspend() {}
    void Resume() {}
    void UpdateJingle() {}
};

} // namespace lumistra
