#include "engine/sound/SoundStream.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

SoundStream::SoundStream(std::span<const std::uint8_t> file) : file(file) {
    Open();
    const vorbis_info& info = *ov_info(&vorbis, -1);
    rate = int(info.rate), channels = std::min(info.channels, 2);
    frames = std::size_t(std::max<ogg_int64_t>(ov_pcm_total(&vorbis, -1), 0));
    if (rate >= 1000 && channels >= 1) return;
    ov_clear(&vorbis);
    throw std::runtime_error("its sample rate or channels can't be played");
}

void SoundStream::Open() {
    if (ov_open_callbacks(this, &vorbis, nullptr, 0, {Copy, Seek, nullptr, Tell}) != 0)
        throw std::runtime_error("not an Ogg Vorbis file");
}

std::size_t SoundStream::Copy(void* to, std::size_t size, std::size_t count, void* stream) {
    SoundStream& self = *static_cast<SoundStream*>(stream);
    const std::size_t taken = size ? std::min(count, (self.file.size() - self.at) / size) : 0;
    if (taken) std::memcpy(to, self.file.data() + self.at, taken * size);
    self.at += taken * size;
    return taken;
}

int SoundStream::Seek(void* stream, ogg_int64_t offset, int from) {
    SoundStream& self = *static_cast<SoundStream*>(stream);
    const auto size = ogg_int64_t(self.file.size());
    const ogg_int64_t to = offset + (from == SEEK_SET ? 0 : from == SEEK_CUR ? ogg_int64_t(self.at) : size);
    if (to < 0 || to > size) return -1;
    self.at = std::size_t(to);
    return 0;
}
long SoundStream::Tell(void* stream) { return long(static_cast<SoundStream*>(stream)->at); }

bool SoundStream::Read(std::vector<float>& samples) {
    float** decoded = nullptr;
    int part = 0;
    const long frames = ov_read_float(&vorbis, &decoded, 4096, &part);
    if (frames == 0) return false;
    if (frames < 0) throw std::runtime_error("it is damaged");
    if (ov_info(&vorbis, -1)->channels < channels) throw std::runtime_error("the number of channels changes");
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

std::vector<float> SoundStream::ReadAll() {
    constexpr std::size_t most = 20 * 60 * 48000;  // twenty minutes
    std::vector<float> samples;
    samples.reserve(std::min(frames, most) * std::size_t(channels));
    while (Read(samples))
        if (samples.size() > most) throw std::runtime_error("it is too long");
    return samples;
}
