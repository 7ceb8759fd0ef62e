#include <gtest/gtest.h>

#include "base/Files.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundStream.h"
#include "tools/sound/Encode.h"
#include "tools/sound/Loudness.h"
#include "tools/sound/Tune.h"

TEST(Music, ALongRecordingIsDecodedWhileItPlaysAndLoopsWithoutAGap) {
    std::mt19937 random{1};
    Samples noise(sampleRate * 30 * 2);
    for (float& sample : noise) sample = std::uniform_real_distribution<float>(-0.3f, 0.3f)(random);
    const auto folder = std::filesystem::path(testing::TempDir()) / "long-sounds";
    std::filesystem::create_directories(folder);
    const auto file = Encode(noise, 2, 0.4f);
    ASSERT_TRUE(WriteFile(folder / "noise.ogg", file));
    Sounds::SetFolder(folder);
    const Sound* sound = Sounds::Find("noise");
    ASSERT_TRUE(sound);
    EXPECT_FALSE(sound->samples.valid());

    const Samples whole = SoundStream(file).ReadAll();
    ASSERT_EQ(whole.size(), noise.size());
    const Mixer::Voice voice = Mixer::Play(*sound, {.group = SoundGroup::Music, .loop = true});
    std::vector<float> heard(whole.size() + 2 * sampleRate);
    for (std::size_t at = 0; at < heard.size(); at += 1000)
        Mixer::Mix(heard.data() + at, int(std::min<std::size_t>(1000, heard.size() - at) / 2));
    for (std::size_t i = 1000; i < heard.size(); i++)  // it fades in
        ASSERT_NEAR(heard[i], whole[i % whole.size()], 0.001f) << i;
    Mixer::Stop(voice);
    std::filesystem::remove_all(folder);
}

TEST(Music, ATuneLoopsWithoutAClick) {
    for (const double seconds : {1.7, 9.03}) {
        const Samples tune = Orchestra().Play({{"cello", 45, seconds - 1, 1, 100}}, seconds, true);
        const auto stepAfter = [&](std::size_t i) { return std::abs(tune[(i + 2) % tune.size()] - tune[i]); };
        float steepest = 0;
        for (std::size_t i = tune.size() - 2000; i < tune.size() - 2; i += 2)
            steepest = std::max(steepest, stepAfter(i));
        EXPECT_LT(stepAfter(tune.size() - 2), 1.1f * steepest) << seconds;
    }
}

TEST(Music, TunesWithMistakesAreRefused) {
    const std::string start = "speed 120\nchords A : C G\nmelody A : ", end = "\nform : A(flute)\n";
    EXPECT_DOUBLE_EQ(Tune(start + "E5:2 G5:2 | D5 E5 F5 G5" + end).Seconds(), 4);
    for (const char* melody : {
             "F5:2 E5:2 | D5:4",  // a semitone above the chord's E
             "E5:4 | D5:3",       // too short
             "E5:3 | D5:5",       // the bars have the wrong lengths
             "E5:2 H5:2 | D5:4",  // not a note
         })
        EXPECT_ANY_THROW(Tune(start + melody + end)) << melody;
    EXPECT_ANY_THROW(Orchestra().Play({{"gong", 60, 0, 1, 90}}, 1, false));
}

TEST(Loudness, FollowsTheEar) {
    const auto tone = [](float hertz) {
        Samples samples(sampleRate);
        for (std::size_t i = 0; i < samples.size(); i++)
            samples[i] = 0.5f * std::sin(float(i) * hertz * 2 * std::numbers::pi_v<float> / sampleRate);
        return samples;
    };
    // The standard's own reference: a full-scale tone of 997 Hz measures -3.01 dB on one side, 0 on both.
    EXPECT_NEAR(Loudness(tone(997), 1), -6.02f, 0.1f);
    EXPECT_GT(Loudness(tone(4000), 1), Loudness(tone(997), 1) + 2);
    EXPECT_LT(Loudness(tone(40), 1), Loudness(tone(997), 1) - 3);
    EXPECT_LT(LoudnessOnPhone(tone(100), 1), Loudness(tone(100), 1) - 30);
    Samples deep = tone(100);
    MakeHeardOnPhone(deep);
    Level(deep, 1, -20);
    EXPECT_NEAR(Loudness(deep, 1), -20, 0.2f);
    EXPECT_GT(LoudnessOnPhone(deep, 1), -28);
}
