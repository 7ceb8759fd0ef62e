// Mixes all that sounds, on the audio device's own thread.
#pragma once
#include <cstdint>

struct Sound;

enum class SoundGroup : std::uint8_t { Effects, Music, Ambient };

namespace Mixer {
inline constexpr int rate = 44100;
inline constexpr float silence = -80;  // decibels

// Without a device, or when nobody shall hear it, sounds take their time all the same.
void Open(bool isHeard);
void Close();

void SetVolume(SoundGroup group, float decibels, float seconds = 0);  // how long the way there takes
float Volume(SoundGroup group);                                       // where it is now, in decibels
void Mute(SoundGroup group, bool isMuted);

struct Settings {
    SoundGroup group = SoundGroup::Effects;
    float volume = 1, pitch = 1, pan = 0;  // from -1, left, to 1, right
    bool loop = false;
};
using Voice = std::uint32_t;  // 0 is none
Voice Play(const Sound& sound, const Settings& settings);
void Change(Voice voice, const Settings& settings);
void Stop(Voice voice);
bool IsPlaying(Voice voice);

void Mix(float* stereo, int frames);  // the device's call; tests ask for samples themselves
}  // namespace Mixer
