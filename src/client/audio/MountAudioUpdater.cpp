#include "client/audio/MountAudioUpdater.h"

#include <algorithm>

#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"

namespace {
constexpr float idleVolume = 0.15f, fullVolume = 0.7f, idlePitch = 0.7f, fullPitch = 1;
constexpr float rise = 1, fall = 2;  // of the steering, a second
}  // namespace

void MountAudioUpdater::Follow(Player& rider, BlockType mount) {
    if (rider.IsFlyingMountActive())
        rider.node->GetOrAddComponent<MountAudioUpdater>()->ActivateLogic(mount);
    else if (auto* engine = rider.GetComponent<MountAudioUpdater>())
        engine->Deactivate();
}

void MountAudioUpdater::ActivateLogic(BlockType mount) {
    SetEnabled(true);
    const AudioManager* audio = AudioManager::Current();
    if (!audio) return;
    if (!engine) engine = node->AddComponent<LoopingSound>();
    engine->volume = 0;
    engine->pitch = fullPitch;
    engine->Play(audio->GetAudioClip(SoundType::MountFlyingEngine, mount));
}

void MountAudioUpdater::Deactivate() {
    if (engine) engine->Stop();
    SetEnabled(false);
}

void MountAudioUpdater::Update() {
    const Player* rider = GetComponent<Player>();
    if (!engine || !rider) return;
    if (rider->IsPlayerDead()) {
        engine->volume = 0;
        engine->pitch = idlePitch;
        return;
    }
    const bool isSteering = rider->GetCurrentAnimation() == AnimationNames::MountFlyingWithInput;
    steering = std::clamp(steering + Clock::deltaTime * (isSteering ? rise : -fall), 0.0f, 1.0f);
    engine->volume = std::lerp(idleVolume, fullVolume, steering);
    engine->pitch = std::lerp(idlePitch, fullPitch, steering);
}
