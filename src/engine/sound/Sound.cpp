#include "engine/sound/Sound.h"

#include <algorithm>
#include <cstring>
#include <map>
#include <memory>
#include <stdexcept>
#include <vorbis/vorbisfile.h>

#include "base/Files.h"
#include "base/Log.h"

namespace {
constexpr std::size_t mostFrames = 20 * 60 * 48000;  // twenty minutes

std::filesystem::path folder;
std::map<std::string, std::unique_ptr<Sound>, std::less<>> known;  // also what isn't there

struct Reader {
    const ByteArray& bytes;
    std::size_t at = 0;
    static std::size_t Read(void* to, std::size_t size, std::size_t count, void* reader) {
        Reader& self = *static_cast<Reader*>(reader);
        const std::size_t taken = size ? std::min(count, (self.bytes.size() - self.at) / size) : 0;
        if (taken) std::memcpy(to, self.bytes.data() + self.at, taken * size);
        self.at += taken * size;
        return taken;
    }
};
}  // namespace

void Sounds::SetFolder(const std::filesystem::path& newFolder) { folder = newFolder; }

const Sound* Sounds::Find(const std::string& name) {
    const auto [entry, isNew] = known.try_emplace(name);
    if (!isNew) return entry->second.get();
    const auto file = folder.empty() ? std::nullopt : ReadBinaryFile(folder / (name + ".ogg"));
    if (!file) return nullptr;
    try {
        entry->second = std::make_unique<Sound>(Decode(*file));
        entry->second->name = name;
    } catch (const std::exception& error) {
        LogWarning("the sound {} cannot be read: {}", name, error.what());
    }
    return entry->second.get();
}

Sound Sounds::Decode(const ByteArray& file) {
    Reader reader{file};
    OggVorbis_File vorbis;
    if (ov_open_callbacks(&reader, &vorbis, nullptr, 0, {Reader::Read, nullptr, nullptr, nullptr}) != 0)
        throw std::runtime_error("no Ogg Vorbis file");
    const std::unique_ptr<OggVorbis_File, int (*)(OggVorbis_File*)> closing(&vorbis, ov_clear);
    const vorbis_info& info = *ov_info(&vorbis, -1);
    Sound sound;
    sound.rate = int(info.rate), sound.channels = std::min(info.channels, 2);
    if (sound.rate < 1000 || sound.channels < 1) throw std::runtime_error("no sound that can be played");
    for (int part = 0;;) {
        float** channels = nullptr;
        const long frames = ov_read_float(&vorbis, &channels, 4096, &part);
        if (frames == 0) return sound;
        if (frames < 0) throw std::runtime_error("it is damaged");
        if (sound.Frames() > mostFrames) throw std::runtime_error("it is too long");
        if (ov_info(&vorbis, -1)->channels < sound.channels) throw std::runtime_error("its channels change");
        for (long i = 0; i < frames; i++)
            for (int channel = 0; channel < sound.channels; channel++) sound.samples.push_back(channels[channel][i]);
    }
}
