#include "engine/sound/Sound.h"

#include <map>
#include <memory>

#include "base/Files.h"
#include "base/Log.h"
#include "engine/sound/SoundStream.h"

namespace {
constexpr std::size_t longFileSize = 400'000;  // bytes: half a minute

std::filesystem::path folder;
std::map<std::string, std::unique_ptr<Sound>, std::less<>> known;  // null for missing ones

std::filesystem::path FileOf(const std::string& name) { return folder / (name + ".ogg"); }

// Takes over the stream, which needs more memory than most sounds, and its file, so that both are freed at the end.
std::vector<float> Decode(std::shared_ptr<const MappedFile>, std::unique_ptr<SoundStream> stream,
                          const std::string& name) {
    try {
        return stream->ReadAll();
    } catch (const std::exception& error) {
        LogError("the sound {} cannot be read: {}", name, error.what());
        return {};
    }
}

std::unique_ptr<Sound> Open(const std::string& name) {
    if (folder.empty()) return nullptr;  // a test without sounds
    const auto file = std::make_shared<const MappedFile>(FileOf(name));
    if (file->bytes.empty()) {
        LogError("there is no sound \"{}\"", name);
        return nullptr;
    }
    try {
        auto stream = std::make_unique<SoundStream>(file->bytes);
        auto sound = std::make_unique<Sound>();
        sound->name = name;
        sound->channels = stream->channels, sound->rate = stream->rate, sound->seconds = stream->Seconds();
        if (file->bytes.size() > longFileSize)
            sound->longFile = file;
        else
            sound->samples = std::async(std::launch::async, Decode, file, std::move(stream), name);
        return sound;
    } catch (const std::exception& error) {
        LogError("the sound {} cannot be read: {}", name, error.what());
        return nullptr;
    }
}
}  // namespace

void Sounds::SetFolder(const std::filesystem::path& newFolder) {
    folder = newFolder;
    known.clear();
}

bool Sounds::Exists(const std::string& name) { return std::filesystem::exists(FileOf(name)); }

const Sound* Sounds::Find(const std::string& name) {
    const auto [entry, isNew] = known.try_emplace(name);
    if (isNew) entry->second = Open(name);
    return entry->second.get();
}

std::size_t Sounds::BytesDecoded() {
    std::size_t bytes = 0;
    for (const auto& [name, sound] : known)
        if (sound && sound->samples.valid()) bytes += sound->samples.get().size() * sizeof(float);
    return bytes;
}
