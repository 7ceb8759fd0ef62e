#include <SDL.h>
#include <csignal>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <numbers>
#include <sys/stat.h>

#include "Folders.h"
#include "base/Files.h"
#include "base/Time.h"
#include "engine/scene/Scene.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/Heard.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundStream.h"

namespace {
// Mixes this many frames, and returns the loudest sample on the left and on the right.
std::pair<float, float> Hear(int frames) {
    std::vector<float> mixed(std::size_t(frames) * 2);
    Mixer::Mix(mixed.data(), frames);
    float left = 0, right = 0;
    for (std::size_t i = 0; i < mixed.size(); i += 2)
        left = std::max(left, std::abs(mixed[i])), right = std::max(right, std::abs(mixed[i + 1]));
    return {left, right};
}
Sound Made(std::vector<float> samples) {
    std::promise<std::vector<float>> decoded;
    decoded.set_value(std::move(samples));
    return {.name = "made", .samples = decoded.get_future()};
}
const Sound& Tone() {
    static const Sound tone = Made(std::vector<float>(44100, 0.5f));
    return tone;
}
}  // namespace

TEST(Mixer, PlaysToTheEndAndOnTheGivenSide) {
    const Mixer::Voice voice = Mixer::Play(Tone(), {.volume = 0.5f, .pitch = 2, .pan = 1});
    const auto [left, right] = Hear(1000);
    EXPECT_FLOAT_EQ(left, 0);
    EXPECT_FLOAT_EQ(right, 0.25f);
    EXPECT_TRUE(Mixer::IsPlaying(voice));
    Hear(22050);  // at twice the speed it takes half a second
    EXPECT_FALSE(Mixer::IsPlaying(voice));
    EXPECT_FLOAT_EQ(Hear(100).second, 0);
}

TEST(Mixer, LoopsPlayUntilTheyAreStopped) {
    const Mixer::Voice voice = Mixer::Play(Tone(), {.loop = true});
    EXPECT_LT(Hear(1).first, 0.01f) << "it starts with a click";
    Hear(100000);
    EXPECT_TRUE(Mixer::IsPlaying(voice));
    Mixer::Stop(voice);
    EXPECT_FALSE(Mixer::IsPlaying(voice));
    Hear(1000);
    EXPECT_FLOAT_EQ(Hear(100).first, 0);
}

TEST(Mixer, ASoundStillBeingDecodedStartsAMomentLater) {
    std::promise<std::vector<float>> decoded;
    const Sound late{.name = "late", .samples = decoded.get_future()};
    const Mixer::Voice voice = Mixer::Play(late, {});
    EXPECT_FLOAT_EQ(Hear(1000).first, 0);
    EXPECT_TRUE(Mixer::IsPlaying(voice));
    decoded.set_value(std::vector<float>(441, 0.5f));
    EXPECT_FLOAT_EQ(Hear(441).first, 0.5f);
    EXPECT_FALSE(Mixer::IsPlaying(voice));
}

TEST(Mixer, GroupsFadeAndMuteIndependently) {
    const Mixer::Voice music = Mixer::Play(Tone(), {.group = SoundGroup::Music, .loop = true});
    Mixer::SetVolume(SoundGroup::Music, Mixer::silence, 0.5f);
    EXPECT_NEAR(Hear(11025).first, 0.5f, 0.01f);
    EXPECT_NEAR(Mixer::Volume(SoundGroup::Music), -6, 0.2f);
    Hear(11025);
    EXPECT_FLOAT_EQ(Hear(100).first, 0);
    EXPECT_FLOAT_EQ(Mixer::Volume(SoundGroup::Music), Mixer::silence);
    Mixer::SetVolume(SoundGroup::Music, 0);
    Mixer::Mute(SoundGroup::Music, true);
    Hear(1000);
    EXPECT_FLOAT_EQ(Hear(100).first, 0);
    Mixer::Mute(SoundGroup::Music, false);
    Hear(1000);
    EXPECT_FLOAT_EQ(Hear(100).first, 0.5f);
    Mixer::Stop(music);
    Hear(1000);
}

// The player puts the phone away and takes it out again: loops go on, short sounds have ended.
TEST(Mixer, SoundsGoOnSilentlyInTheBackground) {
    const auto tell = [](SDL_EventType type) {
        SDL_Event event{.type = Uint32(type)};
        SDL_PushEvent(&event);
        Hear(1000);
    };
    Mixer::Open(false);
    const Mixer::Voice hum = Mixer::Play(Tone(), {.volume = 0.5f, .loop = true}), hit = Mixer::Play(Tone(), {});
    tell(SDL_APP_WILLENTERBACKGROUND);
    EXPECT_FLOAT_EQ(Hear(44100).first, 0);
    tell(SDL_APP_DIDENTERFOREGROUND);
    EXPECT_FLOAT_EQ(Hear(100).first, 0.25f);
    EXPECT_TRUE(Mixer::IsPlaying(hum));
    EXPECT_FALSE(Mixer::IsPlaying(hit));
    Mixer::Stop(hum);
    Mixer::Close();
    Hear(1000);
}

// A pipe takes the place of the sound server. Closing it is what the game sees of one that ends.
TEST(Mixer, SoundsGoOnWhenTheSoundServerHasRestarted) {
    const std::string pipe = std::filesystem::temp_directory_path() / fmt::format("brindle-sound-{}", getpid());
    ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
    const auto oldHandler = std::signal(SIGPIPE, SIG_IGN);
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", pipe.c_str(), 1);
    const auto startServer = [&] { return open(pipe.c_str(), O_RDONLY | O_NONBLOCK); };
    const auto hears = [](int server, float volume) {
        for (const double end = MonotonicSeconds() + 10; MonotonicSeconds() < end; SDL_Delay(5)) {
            std::array<float, 1024> heard{};
            while (read(server, heard.data(), sizeof heard) > 0)
                if (std::abs(heard.back() - volume) < 0.01f) return true;
        }
        return false;
    };
    int server = startServer();
    Mixer::Open(true);
    const Mixer::Voice music = Mixer::Play(Tone(), {.group = SoundGroup::Music, .loop = true});
    EXPECT_TRUE(hears(server, 0.5f));
    close(server);
    SDL_Delay(100);  // until the game has noticed
    Mixer::SetVolume(SoundGroup::Music, -6.02f, 0.5f);
    server = startServer();
    EXPECT_TRUE(hears(server, 0.25f)) << "the music is at its new volume";
    Mixer::Stop(music);
    Mixer::SetVolume(SoundGroup::Music, 0);
    Mixer::Close();
    close(server);
    std::filesystem::remove(pipe);
    Hear(1000);
    unsetenv("SDL_AUDIODRIVER"), unsetenv("SDL_DISKAUDIOFILE");
    std::signal(SIGPIPE, oldHandler);
}

TEST(Mixer, ManySoundsAtOnceAreNotClipped) {
    constexpr int period = 441;
    std::vector<float> samples(period * 20);
    for (std::size_t i = 0; i < samples.size(); i++)
        samples[i] = 0.5f * std::sin(float(i) / period * 2 * std::numbers::pi_v<float>);
    const Sound wave = Made(samples);
    std::vector<Mixer::Voice> voices;
    for (int i = 0; i < 6; i++) voices.push_back(Mixer::Play(wave, {.loop = true}));
    Hear(period * 20);
    std::vector<float> mixed(period * 2);
    Mixer::Mix(mixed.data(), period);
    const float loudest = *std::max_element(mixed.begin(), mixed.end());
    EXPECT_GT(loudest, 0.7f);
    EXPECT_LE(loudest, 1);
    for (std::size_t i = 0; i < period; i++)  // clipping at 1 would make an error of 0.6
        EXPECT_NEAR(mixed[i * 2] / loudest, samples[i] / 0.5f, 0.1f) << i;
    for (const Mixer::Voice voice : voices) Mixer::Stop(voice);
    Hear(44100);
}

TEST(Mixer, SoundsThatStartTogetherAreAsLoudAsTheLoudest) {
    for (const float volume : {0.2f, 0.5f, 0.4f}) Mixer::Play(Tone(), {.volume = volume});
    EXPECT_FLOAT_EQ(Hear(100).first, 0.25f);
    Mixer::Play(Tone(), {.volume = 0.2f});  // a little later, so it is added
    EXPECT_FLOAT_EQ(Hear(100).first, 0.35f);
    Hear(44100);
}

TEST(Mixer, ANewSoundReplacesTheSoftestEffectWhenNoVoiceIsFree) {
    const Mixer::Voice music = Mixer::Play(Tone(), {.group = SoundGroup::Music, .volume = 0, .loop = true});
    std::vector<Mixer::Voice> hums;
    for (int i = 0; i < 100; i++) hums.push_back(Mixer::Play(Tone(), {.volume = 0.001f, .loop = true}));
    Mixer::Play(Tone(), {.volume = 0.5f});
    EXPECT_GT(Hear(100).first, 0.25f);
    EXPECT_TRUE(Mixer::IsPlaying(music)) << "it couldn't be turned up again";
    for (const Mixer::Voice hum : hums) Mixer::Stop(hum);
    Mixer::Stop(music);
    Hear(44100);
}

TEST(HeardClips, ListsSoundsThatAPlayerWouldNotice) {
    Node* node = Node::Create("Speaker");
    const auto play = [&](Mixer::Settings settings) {
        auto* source = node->AddComponent<AudioSource>();
        source->sound = &Tone();
        source->settings = settings;
        source->Play();
        return source;
    };
    play({.volume = 0.05f});
    AudioSource* hum = play({.volume = 0.2f, .loop = true});
    EXPECT_EQ(HeardClips().size(), 1u);
    hum->Stop();
    EXPECT_EQ(HeardClips().size(), 0u) << "it has ended";
    play({.group = SoundGroup::Music, .volume = 0.5f, .loop = true});
    EXPECT_EQ(HeardClips().size(), 1u);
    Mixer::Mute(SoundGroup::Music, true);
    Hear(1000);
    EXPECT_EQ(HeardClips().size(), 0u) << "music is off";
    Mixer::Mute(SoundGroup::Music, false);
    DestroyNow(node);
    Hear(44100);
}

TEST(Sounds, FilesAreReadAndBrokenOnesRefused) {
    const auto file = ReadBinaryFile(ASSETS "/audio/SFX/click1.ogg");
    ASSERT_TRUE(file);
    SoundStream click(*file);
    EXPECT_EQ(click.rate, 44100);
    EXPECT_NEAR(click.Seconds(), 0.045f, 0.01f);
    EXPECT_EQ(click.ReadAll().size(), click.frames);
    for (const std::size_t length : {std::size_t(0), std::size_t(100), file->size() / 3})
        EXPECT_ANY_THROW(SoundStream(std::span(*file).first(length)).ReadAll()) << length;
}
