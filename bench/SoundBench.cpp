// The effects, which are all read at the start, and music, which begins while a world is entered.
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

const Benchmark effects{"all effects read", [](Stopwatch& watch) {
                            Sounds::SetFolder(AssetPath("audio"));
                            const double before = Megabytes();
                            watch.Start();
                            Sounds::Load("SFX");
                            watch.Lap();
                            watch.Note(fmt::format("{:.0f} MB", Megabytes() - before));
                        }};

// All tunes begin one after the other, five times: the memory they take doesn't grow.
const Benchmark music{"a tune begins", [](Stopwatch& watch) {
                          Sounds::SetFolder(AssetPath("audio"));
                          std::vector<std::string> tunes;
                          for (const auto& file : std::filesystem::directory_iterator(AssetPath("audio/Music")))
                              tunes.push_back("Music/" + file.path().stem().string());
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
