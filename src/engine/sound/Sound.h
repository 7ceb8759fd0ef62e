// Recordings. Short ones are decoded whole when they are first wanted and kept for the program's life; long ones, as
// music, are decoded while they play.
#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "base/Bytes.h"

struct Sound {
    std::string name;
    std::vector<float> samples;  // of all channels in turn; none of a long one
    int channels = 1, rate = 44100;
    std::filesystem::path longFile = {};

    std::size_t Frames() const { return samples.size() / std::size_t(channels); }
    float Seconds() const { return float(Frames()) / float(rate); }
};

namespace Sounds {
void SetFolder(const std::filesystem::path& folder);
// By its path in that folder, without the ending: "SFX/click1" for SFX/click1.ogg. Null for a missing or broken one.
const Sound* Find(const std::string& name);
// Reads all of a folder at once, on all processors.
void Load(const std::string& folder);

// An Ogg Vorbis file; throws what is wrong with it.
Sound Decode(ByteArray file);
}  // namespace Sounds
