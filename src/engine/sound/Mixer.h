// Mixes all sounds, on the audio device's own thread.
#pragma once
#include <cstdint>

struct Sound;

enum class SoundGroup : std::uint8_t { Effects, Music, Ambient };

namespace Mixer {
inline constexpr int rate = 44100;
inline constexpr float silence = -80;  // decibels

// Without a device, or if `isHeard` is false, sounds are silent but last as long as usual.
void Open(bool isHeard);
void Close();

void SetVolume(SoundGroup group, float decibels, float seconds = 0);  // fades to it over `seconds`
float Volume(SoundGroup group);                                       // the current one, in decibels
void Mute(SoundGroup group, bool isMuted);

struct Settings {
    SoundGroup group = SoundGroup::Effects;
    float volume = 1, pitch = 1, pan = 0;  // pan: -1 is left, 1 is right
    bool loop = false;
};
using Voice = std::uint32_t;  // 0 is none
Voice Play(const Sound& sound, const Settings& settings);
void Change(Voice voice, const Settings& settings);
void Stop(Voice voice);
bool IsPlaying(Voice voice);

void Mix(float* stereo, int frames);  // called by the device; tests call it themselves
}  // namespace Mixer
