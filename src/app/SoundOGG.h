#pragma once
// A sound from a packaged Ogg Vorbis file.

#include "app/SoundBase.h"
#include "core/Array.h"
#include "core/Ref.h"

#include <string_view>

namespace lumistra {

class InputStream;

class SoundOGG final : public SoundBase {
public:
    using SoundBase::SoundBase;
    // An effect that is played once. A file that is missing gives a sound without data.
    static Ref<SoundOGG> Load(std::string_view file);
    [[noreturn]] static Ref<SoundOGG> Load(InputStream& stream); // only files can be read
    [[noreturn]] static Ref<SoundOGG> Load(const Bytes& data);

    void Play(int volume, bool mute) override;
    void SetVolume(int volume, bool mute) override;
    void Stop() override;
    int GetState() const override;
    void Dispose() override;

private:
    void Start(int volume, bool mute);
};

} // namespace lumistra
