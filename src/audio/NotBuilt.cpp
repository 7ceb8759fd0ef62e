#include "base/NotBuilt.h"

#include "audio/AudioManager.h"

void AudioManager::ClearAndStopWaitingMusic() { NotBuilt("AudioManager::ClearAndStopWaitingMusic"); }
void AudioManager::FadeOutMainMenuMusic() { NotBuilt("AudioManager::FadeOutMainMenuMusic"); }
void AudioManager::FadeOutMusic() { NotBuilt("AudioManager::FadeOutMusic"); }
void AudioManager::MuteAudio() { NotBuilt("AudioManager::MuteAudio"); }
void AudioManager::MuteMusic() { NotBuilt("AudioManager::MuteMusic"); }
void AudioManager::StopMusic() { NotBuilt("AudioManager::StopMusic"); }
void AudioManager::UnmuteAudio() { NotBuilt("AudioManager::UnmuteAudio"); }
void AudioManager::UnmuteMusic() { NotBuilt("AudioManager::UnmuteMusic"); }
