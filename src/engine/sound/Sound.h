// Recordings. Short ones are decoded completely when they are first needed, and kept until the program ends; long ones,
// such as music, are decoded while they play.
#pragma once
#include <filesystem>
#include <future>
#include <memory>
#include <string>
#include <vector>

class MappedFile;

struct Sound {
    std::string name;
    // With interleaved channels; none for a long sound. Another thread decodes them, so that no frame waits for it.
    std::shared_future<std::vector<float>> samples;
    int channels = 1, rate = 44100;
    float seconds = 0;
    std::shared_ptr<const MappedFile> longFile = nullptr;
};

namespace Sounds {
void SetFolder(const std::filesystem::path& folder);
// By its path in that folder, without the extension: "SFX/click1" for SFX/click1.ogg.
bool Exists(const std::string& name);
const Sound* Find(const std::string& name);  // null for a missing or broken one
std::size_t BytesDecoded();                  // by all sounds that have been kept so far
}  // namespace Sounds
