#include "engine/sound/SoundStream.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

SoundStream::SoundStream(ByteArray newFile) : file(std::move(newFile)) {
    Open();
    const vorbis_info& info = *ov_info(&vorbis, -1);
    rate = int(info.rate), channels = std::min(info.channels, 2);
    if (rate >= 1000 && channels >= 1) return;
    ov_clear(&vorbis);
    throw std::runtime_error("no sound that can be played");
}

void SoundStream::Open() {
    if (ov_open_callbacks(this, &vorbis, nullptr, 0, {Copy, nullptr, nullptr, nullptr}) != 0)
        throw std::runtime_error("no Ogg Vorbis file");
}

std::size_t SoundStream::Copy(void* to, std::size_t size, std::size_t count, void* stream) {
    SoundStream& self = *static_cast<SoundStream*>(stream);
    const std::size_t taken = size ? std::min(count, (self.file.size() - self.at) / size) : 0;
    if (taken) std::memcpy(to, self.file.data() + self.at, taken * size);
    self.at += taken * size;
    return taken;
}

bool SoundStream::Read(std::vector<float>& samples) {
    float** decoded = nullptr;
    int part = 0;
    const long frames = ov_read_float(&vorbis, &decoded, 4096, &part);
    if (frames == 0) return false;
    if (frames < 0) throw std::runtime_error("it is damaged");
    if (ov_info(&vorbis, -1)->channels < channels) throw std::runtime_error("its channels change");
    const std::size_t first = samples.size();
    samples.resize(first + std::size_t(frames * channels));
    for (int channel = 0; channel < channels; channel++) {
        float* to = samples.data() + first + channel;
        for (long i = 0; i < frames; i++) to[i * channels] = decoded[channel][i];
    }
    return true;
}

void SoundStream::Rewind() {
    ov_clear(&vorbis);
    at = 0;
    Open();
}
