#include "engine/sound/AudioSource.h"

void AudioSource::Play() {
    Stop();
    voice = sound ? Mixer::Play(*sound, settings) : 0;
}
void AudioSource::SetVolume(float volume) {
    settings.volume = volume;
    Mixer::Change(voice, settings);
}
