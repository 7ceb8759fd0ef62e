#include "engine/sound/Sound.h"

#include <atomic>
#include <map>
#include <memory>
#include <stdexcept>
#include <thread>

#include "base/Files.h"
#include "base/Log.h"
#include "engine/sound/SoundStream.h"

namespace {
constexpr std::size_t mostFrames = 20 * 60 * 48000;  // twenty minutes
constexpr std::size_t longFileSize = 400'000;        // half a minute

std::filesystem::path folder;
std::map<std::string, std::unique_ptr<Sound>, std::less<>> known;  // also what isn't there

std::unique_ptr<Sound> Read(const std::string& name) {
    const std::filesystem::path path = folder / (name + ".ogg");
    auto file = folder.empty() ? std::nullopt : ReadBinaryFile(path);
    if (!file) return nullptr;
    try {
        auto sound = std::make_unique<Sound>();
        if (file->size() > longFileSize) {
            const SoundStream stream(std::move(*file));
            sound->channels = stream.channels, sound->rate = stream.rate, sound->longFile = path;
        } else {
            *sound = Sounds::Decode(std::move(*file));
        }
        sound->name = name;
        return sound;
    } catch (const std::exception& error) {
        LogWarning("the sound {} cannot be read: {}", name, error.what());
        return nullptr;
    }
}
}  // namespace

void Sounds::SetFolder(const std::filesystem::path& newFolder) {
    folder = newFolder;
    std::erase_if(known, [](const auto& entry) { return !entry.second; });  // it may be here
}

const Sound* Sounds::Find(const std::string& name) {
    const auto [entry, isNew] = known.try_emplace(name);
    if (isNew) entry->second = Read(name);
    return entry->second.get();
}

void Sounds::Load(const std::string& name) {
    std::vector<std::pair<const std::string, std::unique_ptr<Sound>>*> wanted;
    std::error_code missing;
    for (const auto& file : std::filesystem::directory_iterator(folder / name, missing)) {
        const auto [entry, isNew] = known.try_emplace(name + "/" + file.path().stem().string());
        if (isNew) wanted.push_back(&*entry);
    }
    std::atomic<std::size_t> next = 0;
    std::vector<std::jthread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++)
        threads.emplace_back([&] {
            for (std::size_t index; (index = next++) < wanted.size();)
                wanted[index]->second = Read(wanted[index]->first);
        });
}

Sound Sounds::Decode(ByteArray file) {
    SoundStream stream(std::move(file));
    Sound sound;
    sound.rate = stream.rate, sound.channels = stream.channels;
    while (stream.Read(sound.samples))
        if (sound.Frames() > mostFrames) throw std::runtime_error("it is too long");
    return sound;
}
