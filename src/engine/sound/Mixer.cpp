#include "engine/sound/Mixer.h"

#include <SDL2/SDL.h>
#include <algorithm>
#include <array>
#include <cmath>
#include <condition_variable>
#include <mutex>
#include <thread>

#include "base/Files.h"
#include "base/Log.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundStream.h"

namespace {
constexpr float shortest = 0.005f;  // seconds that any change takes: a jump would be heard as a click

// A factor that changes gradually.
struct Fade {
    float now = 1, target = 1, step = 0;
    int left = 0;  // frames
    void To(float newTarget, float seconds) {
        target = newTarget;
        left = std::max(1, int(std::max(seconds, shortest) * Mixer::rate));
        step = (target - now) / float(left);
    }
    float Next() {
        if (left > 0) now = --left == 0 ? target : now + step;
        return now;
    }
};

struct Playing {
    const Sound* sound = nullptr;
    Mixer::Voice id = 0;
    Mixer::Settings settings;
    double at = 0;  // in frames
    Fade volume;
    bool isEnding = false;
    std::unique_ptr<SoundStream> stream = nullptr;  // of a long sound...
    std::vector<float> ahead = {};                  // ... and what it has read; `at` counts from there

    // Drops what has been played, and reads on until there are `frames` frames.
    void ReadAhead(std::size_t frames) {
        const auto channels = std::size_t(sound->channels), heard = std::min(std::size_t(at), ahead.size() / channels);
        ahead.erase(ahead.begin(), ahead.begin() + std::ptrdiff_t(heard * channels));
        at -= double(heard);
        bool isNew = false;
        try {
            while (ahead.size() < frames * channels) {
                if (stream->Read(ahead)) {
                    isNew = false;
                    continue;
                }
                if (!settings.loop || isNew) return;  // an empty one would rewind forever
                stream->Rewind();
                isNew = true;
            }
        } catch (const std::exception&) {
            settings.loop = false;  // a damaged stream ends here
        }
    }
};

// A loud moment turns everything down, and the volume recovers slowly. Peaks that are still too high are bent, as
// clipping them would crackle.
class Limiter {
public:
    void Apply(float* stereo, int frames) {
        for (int i = 0; i < frames; i++) {
            float &left = stereo[i * 2], &right = stereo[i * 2 + 1];
            const float peak = std::max(std::abs(left), std::abs(right)), wanted = peak > knee ? knee / peak : 1;
            gain = wanted < gain ? gain + (wanted - gain) * attack : std::min(wanted, gain + recovery);
            left = Bend(left * gain), right = Bend(right * gain);
        }
    }

private:
    static constexpr float knee = 0.8f, attack = 0.05f, recovery = 2.0f / Mixer::rate;
    float gain = 1;

    static float Bend(float sample) {
        const float over = std::abs(sample) - knee;
        return over <= 0 ? sample : std::copysign(knee + (1 - knee) * std::tanh(over / (1 - knee)), sample);
    }
};

std::mutex mutex;  // for everything below: the device's thread mixes while the game's thread changes it
std::array<Playing, 64> voices;
std::array<Fade, 3> groups, switches;
Fade whole;  // silent while the game is in the background, where sounds go on unheard
Limiter limiter;
Mixer::Voice lastVoice = 0;

constexpr const char* silentDriver = "dummy";
SDL_AudioDeviceID device = 0;
std::jthread keeper;  // the only one to use `device` while it runs

Playing* Find(Mixer::Voice id) {
    for (Playing& voice : voices)
        if (id && voice.sound && voice.id == id) return &voice;
    return nullptr;
}

float ToFactor(float decibels) { return decibels <= Mixer::silence ? 0 : std::pow(10.0f, decibels / 20); }

bool IsDecoded(const Sound& sound) {
    return sound.samples.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

// Adds one voice; `loudness` has its group's volume for every frame.
void Add(Playing& voice, float* stereo, int frames, const float* loudness) {
    const Sound& sound = *voice.sound;
    if (!voice.stream && !IsDecoded(sound)) {  // it will start a moment later
        if (voice.isEnding) voice = {};
        return;
    }
    const double step = double(voice.settings.pitch) * sound.rate / Mixer::rate;
    if (voice.stream) voice.ReadAhead(std::size_t(step * frames) + 3);
    const std::vector<float>& samples = voice.stream ? voice.ahead : sound.samples.get();
    const std::size_t count = samples.size() / std::size_t(sound.channels);
    const double length = double(count);
    const bool loops = voice.settings.loop && !voice.stream && count > 0;  // a stream does so itself
    const float left = std::min(1.0f, 1 - voice.settings.pan), right = std::min(1.0f, 1 + voice.settings.pan);
    const auto channels = std::size_t(sound.channels), other = channels - 1;  // mono is heard on both sides
    for (int i = 0; i < frames; i++) {
        if (voice.at >= length) {
            if (!loops) break;
            voice.at = std::fmod(voice.at, length);
        }
        const auto here = std::size_t(voice.at);
        const std::size_t next = here + 1 < count ? here + 1 : loops ? 0 : here;
        const auto part = float(voice.at - double(here));
        const auto sample = [&](std::size_t channel) {
            const float a = samples[here * channels + channel], b = samples[next * channels + channel];
            return a + (b - a) * part;
        };
        const float factor = voice.volume.Next() * loudness[i];
        stereo[i * 2] += sample(0) * factor * left;
        stereo[i * 2 + 1] += sample(other) * factor * right;
        voice.at += step;
    }
    const bool isOver = voice.at >= length && !loops;
    if (isOver || (voice.isEnding && voice.volume.left == 0)) voice = {};
}
}  // namespace

// An event watch, as a phone reports this when no further frame will run.
static int FollowBackground(void*, SDL_Event* event) {
    const auto hear = [](bool isHeard) {
        const std::lock_guard lock(mutex);
        whole.To(isHeard ? 1 : 0, 0);
    };
    switch (event->type == SDL_WINDOWEVENT ? event->window.event : event->type) {
        case SDL_APP_WILLENTERBACKGROUND:
        case SDL_WINDOWEVENT_MINIMIZED: hear(false); break;
        case SDL_APP_DIDENTERFOREGROUND:
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_MAXIMIZED:
        case SDL_WINDOWEVENT_FOCUS_GAINED: hear(true); break;
        default: break;
    }
    return 0;
}

// --- The device

static bool OpenDevice(const char* driver) {
    if (SDL_AudioInit(driver) != 0) return false;
    SDL_AudioSpec wanted{};
    wanted.freq = Mixer::rate, wanted.format = AUDIO_F32SYS, wanted.channels = 2, wanted.samples = 512;
    wanted.callback = [](void*, Uint8* out, int bytes) {
        Mixer::Mix(reinterpret_cast<float*>(out), bytes / int(2 * sizeof(float)));
    };
    device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    device ? SDL_PauseAudioDevice(device, 0) : SDL_AudioQuit();
    return device != 0;
}
static void CloseDevice() {
    if (!device) return;
    SDL_CloseAudioDevice(device);
    SDL_AudioQuit();
    device = 0;
}

static bool IsHeard() {
    return device && SDL_GetCurrentAudioDriver() != std::string_view(silentDriver) &&
           SDL_GetAudioDeviceStatus(device) != SDL_AUDIO_STOPPED;
}

// SDL gives a device up when the sound server restarts or a headset is unplugged. This thread opens it again, so that
// no frame waits for the server. There may be no device for a long time, so it tries less and less often.
static void KeepDeviceOpen(const std::stop_token& end) {
    constexpr int longestPause = 32;  // seconds
    int pause = 1, left = 0;
    std::string driver;  // the one that worked: another might take the device from a server that is just starting
    std::mutex waiting;
    std::unique_lock lock(waiting);
    std::condition_variable_any stopped;
    while (!stopped.wait_for(lock, end, std::chrono::seconds(1), [&] { return end.stop_requested(); })) {
        if (IsHeard()) {
            driver = SDL_GetCurrentAudioDriver();
            pause = 1, left = 0;
        } else if (--left < 0) {
            CloseDevice();
            if (!OpenDevice(driver.empty() ? nullptr : driver.c_str())) OpenDevice(silentDriver);
            left = pause;
            pause = std::min(2 * pause, longestPause);
        }
    }
}

void Mixer::Open(bool isHeard) {
    if (!(isHeard && OpenDevice(nullptr)) && !OpenDevice(silentDriver)) LogWarning("no sound: {}", SDL_GetError());
    SDL_AddEventWatch(FollowBackground, nullptr);
    if (isHeard) keeper = std::jthread(KeepDeviceOpen);
}

void Mixer::Close() {
    keeper = {};  // waits for its end
    SDL_DelEventWatch(FollowBackground, nullptr);
    if (device) SDL_Delay(30);  // lets sounds that were just stopped fade out
    CloseDevice();
}

void Mixer::SetVolume(SoundGroup group, float decibels, float seconds) {
    const std::lock_guard lock(mutex);
    groups[std::size_t(group)].To(ToFactor(decibels), seconds);
}
float Mixer::Volume(SoundGroup group) {
    const std::lock_guard lock(mutex);
    const float factor = groups[std::size_t(group)].now * switches[std::size_t(group)].now;
    return factor <= 0 ? silence : std::max(silence, 20 * std::log10(factor));
}
void Mixer::Mute(SoundGroup group, bool isMuted) {
    const std::lock_guard lock(mutex);
    switches[std::size_t(group)].To(isMuted ? 0 : 1, 0);
}

Mixer::Voice Mixer::Play(const Sound& sound, const Settings& settings) {
    std::unique_ptr<SoundStream> stream;
    if (sound.longFile) {
        try {
            stream = std::make_unique<SoundStream>(sound.longFile->bytes);
        } catch (const std::exception& error) {
            return LogWarning("{} cannot be played: {}", sound.name, error.what()), 0;
        }
    }
    const std::lock_guard lock(mutex);
    // Equal sounds that start at the same moment, as those of lamps on one wire, would add up to a bang: only the
    // loudest is played.
    for (Playing& voice : voices) {
        if (voice.sound != &sound || voice.at > 0 || voice.settings.loop || settings.loop) continue;
        if (voice.volume.target >= settings.volume) return 0;
        voice = {};
    }
    // If no voice is free, replace the softest effect: of many humming lamps, most are out of earshot.
    const auto free = std::ranges::min_element(voices, {}, [](const Playing& voice) {
        return !voice.sound ? -1 : voice.settings.group == SoundGroup::Effects ? voice.volume.target : HUGE_VALF;
    });
    if ((free->sound && free->volume.target >= settings.volume) || (!sound.samples.valid() && !stream)) return 0;
    *free = {.sound = &sound, .id = ++lastVoice, .settings = settings, .stream = std::move(stream)};
    free->volume.now = settings.loop ? 0 : settings.volume;  // loops seldom start at zero, which would click
    free->volume.To(settings.volume, 0);
    return lastVoice;
}
void Mixer::Change(Voice voice, const Settings& settings) {
    const std::lock_guard lock(mutex);
    Playing* playing = Find(voice);
    if (!playing || playing->isEnding) return;
    if (settings.volume != playing->volume.target) playing->volume.To(settings.volume, 0);
    playing->settings = settings;
}
void Mixer::Stop(Voice voice) {
    const std::lock_guard lock(mutex);
    if (Playing* playing = Find(voice)) playing->volume.To(0, 0), playing->isEnding = true;
}
bool Mixer::IsPlaying(Voice voice) {
    const std::lock_guard lock(mutex);
    const Playing* playing = Find(voice);
    return playing && !playing->isEnding;
}

void Mixer::Mix(float* stereo, int frames) {
    constexpr int most = 256;  // frames at a time
    const std::lock_guard lock(mutex);
    std::fill(stereo, stereo + frames * 2, 0.0f);
    for (; frames > 0; stereo += most * 2, frames -= most) {
        const int count = std::min(frames, most);
        float loudness[3][most];
        for (int i = 0; i < count; i++) {
            const float all = whole.Next();
            for (std::size_t group = 0; group < 3; group++)
                loudness[group][i] = all * groups[group].Next() * switches[group].Next();
        }
        for (Playing& voice : voices)
            if (voice.sound) Add(voice, stereo, count, loudness[std::size_t(voice.settings.group)]);
        limiter.Apply(stereo, count);
    }
}
