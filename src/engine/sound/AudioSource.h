// Plays one sound at a time, until its node is gone.
#pragma once
#include "engine/scene/Component.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Sound.h"

class AudioSource : public Component {
public:
    const Sound* sound = nullptr;
    Mixer::Settings settings;

    void Play();  // from the beginning
    void Stop() { Mixer::Stop(voice); }
    bool IsPlaying() const { return Mixer::IsPlaying(voice); }
    void SetVolume(float volume);

    void OnDestroy() override { Stop(); }

private:
    Mixer::Voice voice = 0;
};
