#include "model/transport/Lzma.h"

#include <fmt/format.h>
#include <lzma.h>

#include "model/transport/Packet.h"

ByteArray DecodeLzmaAlone(std::span<const std::uint8_t> packed) {
    constexpr std::uint64_t mostMemory = 128 * 1024 * 1024;
    constexpr std::size_t largest = PacketReader::largestPacket;
    lzma_stream stream = LZMA_STREAM_INIT;
    const std::unique_ptr<lzma_stream, void (*)(lzma_stream*)> end(&stream, lzma_end);
    if (lzma_alone_decoder(&stream, mostMemory) != LZMA_OK)
        throw std::runtime_error("the LZMA decoder failed to start");
    stream.next_in = packed.data();
    stream.avail_in = packed.size();

    ByteArray unpacked(std::clamp<std::size_t>(packed.size() * 8, 4096, largest));
    stream.next_out = unpacked.data();
    stream.avail_out = unpacked.size();
    lzma_ret result;
    while ((result = lzma_code(&stream, LZMA_FINISH)) == LZMA_OK) {
        if (stream.avail_out > 0) continue;
        if (unpacked.size() == largest) throw std::runtime_error("the unpacked data is too large");
        unpacked.resize(std::min(unpacked.size() * 2, largest));
        stream.next_out = unpacked.data() + stream.total_out;
        stream.avail_out = unpacked.size() - stream.total_out;
    }
    if (result != LZMA_STREAM_END) throw std::runtime_error(fmt::format("damaged LZMA data ({})", int(result)));
    unpacked.resize(stream.total_out);
    return unpacked;
}

ByteArray EncodeLzmaAlone(std::span<const std::uint8_t> data) {
    lzma_options_lzma options;
    constexpr std::uint32_t quick = 1;  // packs a world in 4 ms; the best preset takes 50, and saves little
    lzma_lzma_preset(&options, quick);
    options.depth = 1;  // the first match is good enough: otherwise new worlds would take five times as long
    options.dict_size = 512 * 1024;
    lzma_stream stream = LZMA_STREAM_INIT;
    const std::unique_ptr<lzma_stream, void (*)(lzma_stream*)> end(&stream, lzma_end);
    if (lzma_alone_encoder(&stream, &options) != LZMA_OK) throw std::runtime_error("the LZMA encoder failed to start");
    ByteArray packed(data.size() + data.size() / 2 + 1024);  // always enough, even for data that can't be compressed
    stream.next_in = data.data();
    stream.avail_in = data.size();
    stream.next_out = packed.data();
    stream.avail_out = packed.size();
    if (lzma_code(&stream, LZMA_FINISH) != LZMA_STREAM_END) throw std::runtime_error("the data couldn't be compressed");
    packed.resize(stream.total_out);
    // The encoder leaves the size open, which some readers can't handle.
    constexpr std::size_t sizeAt = 5;
    const std::uint64_t size = data.size();
    for (std::size_t i = 0; i < sizeof size; i++) packed[sizeAt + i] = std::uint8_t(size >> (8 * i));
    return packed;
}
