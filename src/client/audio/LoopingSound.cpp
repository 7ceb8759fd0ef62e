#include "client/audio/LoopingSound.h"

#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/session/ControllerHelper.h"
#include "engine/scene/Node.h"
#include "model/config/Device.h"

void LoopingSound::Play(const Sound* clip) {
    if (!source) {
        source = node->AddComponent<AudioSource>();
        source->settings.loop = true;
    }
    source->sound = clip;
    Fit();
    source->Play();
}

void LoopingSound::Stop() {
    if (!source) return;
    source->Stop();
    source->sound = nullptr;
}

void LoopingSound::LateUpdate() {
    Fit();
    // The mixer may have given its voice to a louder sound while it was out of earshot.
    if (source && source->sound && source->settings.volume > 0 && !source->IsPlaying()) source->Play();
}

void LoopingSound::Fit() {
    if (!source) return;
    const AudioManager* audio = ControllerHelper::audioManager;
    const float distance = DistanceToAvatar(node->Position().XY());
    const bool isSilent = !audio || audio->IsMuteAudioActive();
    source->settings.pitch = pitch;
    source->SetVolume(
        isSilent ? 0 : volume * ConfigData::sfxVolume * Functions::GetFake3DVolumeFactorByDistance(distance, reach));
}
