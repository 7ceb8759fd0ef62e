// Effects, which are read when they are first played, and music, which starts while a world is entered.
#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <unistd.h>

#include "base/Files.h"
#include "bench/Bench.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Sound.h"

namespace {
double Megabytes() {  // that the program holds
    std::size_t all = 0, held = 0;
    std::ifstream("/proc/self/statm") >> all >> held;
    return double(held) * double(sysconf(_SC_PAGESIZE)) / 1e6;
}

std::vector<std::string> SoundsIn(const std::string& folder) {
    Sounds::SetFolder(AssetPath("audio"));
    std::vector<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator(AssetPath("audio/" + folder)))
        names.push_back(folder + "/" + file.path().stem().string());
    return names;
}

// What an effect adds to the frame in which it is first played; another thread decodes it.
const Benchmark effects{"an effect is first wanted", [](Stopwatch& watch) {
                            const std::vector<std::string> names = SoundsIn("SFX");
                            const double before = Megabytes();
                            watch.Start();
                            for (const std::string& name : names) {
                                const Sound* sound = Sounds::Find(name);
                                watch.Lap();
                                sound->samples.wait();
                                watch.Skip();
                            }
                            watch.Note(fmt::format("{:.0f} MB for all {}", Megabytes() - before, names.size()));
                        }};

// Starts all tunes one after the other, five times: the memory that they take mustn't grow.
const Benchmark music{"a tune begins", [](Stopwatch& watch) {
                          const std::vector<std::string> tunes = SoundsIn("Music");
                          std::vector<float> heard(2 * Mixer::rate / 5);
                          watch.Start();
                          for (int round = 0; round < 5; round++) {
                              for (const std::string& tune : tunes) {
                                  const auto voice =
                                      Mixer::Play(*Sounds::Find(tune), {.group = SoundGroup::Music, .loop = true});
                                  Mixer::Mix(heard.data(), int(heard.size() / 2));
                                  Mixer::Stop(voice);
                                  watch.Lap();
                              }
                              watch.Note(fmt::format("{:.0f} MB", Megabytes()));
                          }
                      }};
}  // namespace
