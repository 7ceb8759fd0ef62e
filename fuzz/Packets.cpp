// Packets from a stream that comes in pieces of any size: each is as long as it says, and nothing after it is read.
#include <cstdlib>

#include "model/transport/Packet.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    ByteReader stream({data, size});
    PacketReader reader;
    std::size_t begin = 0;
    try {
        while (stream.Left() > 0) {
            const std::size_t piece = 1 + data[stream.Position()] % 7;
            const std::span<std::uint8_t> space = reader.Space();
            const auto bytes = stream.Take(std::min({piece, space.size(), stream.Left()}));
            std::ranges::copy(bytes, space.begin());
            reader.Received(bytes.size());
            if (!reader.IsComplete()) continue;
            const ByteArray document = reader.Take();
            std::int32_t announced;
            std::memcpy(&announced, data + begin, sizeof announced);
            if (document.size() + 4 != std::size_t(announced) || begin + document.size() + 4 != stream.Position())
                std::abort();
            if (!std::equal(document.begin(), document.end(), data + begin + 4)) std::abort();
            begin = stream.Position();
        }
    } catch (const std::runtime_error&) {
    }
    return 0;
}
