// Packets on the wire: an int32 length that counts its own four bytes, then one document. The same in both directions.
#pragma once
#include <stdexcept>

#include "base/Bytes.h"

ByteArray MakePacket(std::span<const std::uint8_t> document);

// Assembles one packet from pieces of any size, and never asks for a byte beyond its end:
//     while (!reader.IsComplete()) reader.Received(Read(socket, reader.Space()));
class PacketReader {
public:
    static constexpr std::int32_t largestPacket = 64 * 1024 * 1024;
    explicit PacketReader(std::int32_t largest = largestPacket) : largest(largest) {}

    // Where to put the next bytes. Grows with what has arrived, not with the announced length.
    std::span<std::uint8_t> Space();
    void Received(std::size_t count);  // throws std::runtime_error if the announced length is invalid
    bool IsComplete() const { return length >= 0 && received == std::size_t(length); }
    ByteArray Take();  // the document of the complete packet; then the next one begins

private:
    std::int32_t largest;
    std::int32_t length = -1;  // of the document; unknown until the prefix is whole
    std::size_t received = 0;  // of the prefix, then of the document
    std::uint8_t prefix[4]{};
    ByteArray document;
};
