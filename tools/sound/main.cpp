// Makes the game's sounds from the recipes in assets/sounds:
//     sound clips OUTPUT RECIPES...       effects (Clips.h says how they are written)
//     sound tune RECIPE OUTPUT KEPT       music (Tune.h); KEPT is a folder with tunes that have already been made
//     sound list RECIPES...               how long, loud and bright clips and tunes are, and how far a tune's melody
//                                         stands out: 0 to 6 dB is good
#include <algorithm>
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <functional>
#include <map>
#include <numeric>
#include <thread>

#include "Clips.h"
#include "Encode.h"
#include "Loudness.h"
#include "Tune.h"
#include "base/Files.h"

namespace {
constexpr float clipQuality = 0.4f;
constexpr float tuneQuality = -0.05f;              // 150 kB a minute: music takes up half of the game's disk space
constexpr float tuneLoudness = -18, tunePart = 3;  // decibels, of the loudest three seconds

std::string Read(const std::filesystem::path& file) {
    if (const auto text = ReadTextFile(file)) return *text;
    throw std::runtime_error(file.string() + " cannot be read");
}
void Save(const std::filesystem::path& file, const std::vector<std::uint8_t>& bytes) {
    std::filesystem::create_directories(file.parent_path());
    if (!WriteFile(file, bytes)) throw std::runtime_error(file.string() + " cannot be written");
}

// Makes all clips, on all processors; false if one has failed.
bool MakeClips(const std::vector<std::filesystem::path>& recipes, const std::function<void(const Clip&)>& use) {
    ClipBook book;
    for (const auto& file : recipes) book.Read(Read(file));
    std::atomic<std::size_t> next = 0;
    std::atomic<bool> isFine = true;
    std::vector<std::jthread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++)
        threads.emplace_back([&] {
            for (std::size_t index; (index = next++) < book.Count();) try {
                    use(book.Make(index));
                } catch (const std::exception& error) {
                    std::fprintf(stderr, "%s\n", error.what());
                    isFine = false;
                }
        });
    threads.clear();
    return isFine;
}

Samples PlayTune(const std::string& text) {
    const Tune tune(text);
    Samples samples = Orchestra().Play(tune.Notes(), tune.Seconds(), true);
    EvenOut(samples, 2);
    Level(samples, 2, tuneLoudness, tunePart);
    return samples;
}

// Another build folder may have made it already, from the same recipe and with the same tool.
void MakeTune(const std::filesystem::path& recipe, const std::filesystem::path& output,
              const std::filesystem::path& folder) {
    const std::string text = Read(recipe);
    const auto kept = folder / fmt::format("{}-{}.ogg", std::hash<std::string>()(text), tuneQuality);
    if (!std::filesystem::exists(kept)) {
        std::filesystem::path unfinished = kept;
        unfinished += "." + std::to_string(std::random_device()());
        Save(unfinished, Encode(PlayTune(text), 2, tuneQuality));
        std::filesystem::rename(unfinished, kept);
    }
    std::filesystem::create_directories(output.parent_path());
    std::filesystem::remove(output);
    std::filesystem::copy_file(kept, output);
}

// How much louder an instrument plays the melody than the rest, in decibels: the mean of all parts with both.
std::map<std::string, float> MelodyOverRest(const Tune& tune) {
    std::vector<Note> melody, rest;
    for (const Note& note : tune.Notes()) (note.isMelody ? melody : rest).push_back(note);
    Orchestra orchestra;
    const Samples sung = orchestra.Play(melody, tune.Seconds(), true),
                  played = orchestra.Play(rest, tune.Seconds(), true);
    const std::size_t part = std::size_t(tunePart * sampleRate) * 2;
    std::map<std::string, std::vector<float>> differences;
    for (std::size_t at = 0; at + part <= sung.size(); at += part) {
        const double start = double(at) / 2 / sampleRate;
        const auto begins = [&](const Note& note) { return note.start >= start && note.start < start + tunePart; };
        const auto singer = std::ranges::find_if(melody, begins);
        if (singer == melody.end() || std::ranges::none_of(rest, begins)) continue;
        const auto loudness = [&](const Samples& samples) {
            return Loudness({samples.begin() + std::ptrdiff_t(at), samples.begin() + std::ptrdiff_t(at + part)}, 2,
                            tunePart * 0.9f);
        };
        differences[singer->instrument].push_back(loudness(sung) - loudness(played));
    }
    std::map<std::string, float> means;
    for (const auto& [singer, each] : differences)
        means[singer] = std::accumulate(each.begin(), each.end(), 0.0f) / float(each.size());
    return means;
}

void Describe(const std::string& name, const Samples& samples, int channels, float part) {
    const float loudness = Loudness(samples, channels, part);
    std::printf("%-36s %6.2f s  %6.1f dB  %6.1f dB on a phone  %5.0f Hz\n", name.c_str(),
                double(samples.size()) / channels / sampleRate, loudness,
                LoudnessOnPhone(samples, channels, part) - loudness, Brightness(samples, channels));
}
bool List(const std::vector<std::filesystem::path>& recipes) {
    std::vector<std::filesystem::path> clips;
    for (const auto& file : recipes) {
        const std::string text = Read(file);
        if (text.find("\nform : ") == std::string::npos)
            clips.push_back(file);
        else {
            Describe(file.stem().string(), PlayTune(text), 2, tunePart);
            for (const auto& [singer, over] : MelodyOverRest(Tune(text)))
                std::printf("  %-34s %+.1f dB over the rest\n", singer.c_str(), over);
        }
    }
    return MakeClips(clips, [](const Clip& clip) { Describe(clip.name, clip.samples, 1, 0.1f); });
}
}  // namespace

int main(int count, char** arguments) {
    const std::vector<std::string> words(arguments + 1, arguments + count);
    const std::string task = words.empty() ? "" : words[0];
    try {
        if (task == "clips" && count > 3)
            return MakeClips({words.begin() + 2, words.end()},
                             [&](const Clip& clip) {
                                 Save(std::filesystem::path(words[1]) / (clip.name + ".ogg"),
                                      Encode(clip.samples, 1, clipQuality));
                             })
                       ? 0
                       : 1;
        if (task == "tune" && count == 5) return MakeTune(words[1], words[2], words[3]), 0;
        if (task == "list" && count > 2) return List({words.begin() + 1, words.end()}) ? 0 : 1;
    } catch (const std::exception& error) {
        return std::fprintf(stderr, "%s: %s\n", count > 2 ? words[1].c_str() : "sound", error.what()), 1;
    }
    return std::fprintf(stderr,
                        "usage: sound clips OUTPUT RECIPES..., sound tune RECIPE OUTPUT KEPT, "
                        "or sound list RECIPES...\n"),
           2;
}
