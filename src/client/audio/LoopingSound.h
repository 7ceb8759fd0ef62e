// A sound that goes on until it is stopped. The further away the local avatar is, the quieter it gets.
#pragma once
#include "engine/scene/Component.h"
#include "engine/sound/AudioSource.h"
#include "model/config/Functions.h"

class LoopingSound : public Component {
public:
    float volume = 1, pitch = 1;
    Fake3DAudioDistance reach = Fake3DAudioDistance::Medium;

    void Play(const Sound* clip);  // null is silence
    void Stop();
    bool IsPlaying() const { return source && source->IsPlaying(); }

    void LateUpdate() override;  // after its owner has set volume and pitch
    void OnDisable() override { Stop(); }

private:
    void Fit();
    Ref<AudioSource> source;
};
