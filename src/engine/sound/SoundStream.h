// Decodes an Ogg Vorbis file piece by piece, so that long music takes neither time nor memory before it plays.
#pragma once
#include <cstdint>
#include <span>
#include <vector>
#include <vorbis/vorbisfile.h>

class SoundStream {
public:
    // The file's bytes must remain valid. Throws if they are damaged.
    explicit SoundStream(std::span<const std::uint8_t> file);
    ~SoundStream() { ov_clear(&vorbis); }
    SoundStream(const SoundStream&) = delete;
    SoundStream& operator=(const SoundStream&) = delete;

    int channels = 1, rate = 44100;
    std::size_t frames = 0;  // according to the file
    float Seconds() const { return float(frames) / float(rate); }

    // Appends some frames, with interleaved channels; false at the end. Throws if the file is damaged.
    bool Read(std::vector<float>& samples);
    void Rewind();
    std::vector<float> ReadAll();  // from the current position to the end; throws as well

private:
    void Open();
    static std::size_t Copy(void* to, std::size_t size, std::size_t count, void* stream);
    static int Seek(void* stream, ogg_int64_t offset, int from);
    static long Tell(void* stream);

    std::span<const std::uint8_t> file;
    std::size_t at = 0;
    OggVorbis_File vorbis{};
};
