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
    if (source) source->Stop();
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
