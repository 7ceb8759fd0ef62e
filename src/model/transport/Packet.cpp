#include "model/transport/Packet.h"

#include <fmt/format.h>

ByteArray MakePacket(std::span<const std::uint8_t> document) {
    ByteArray packet;
    packet.reserve(document.size() + 4);
    Append(packet, std::int32_t(document.size() + 4));
    Append(packet, document);
    return packet;
}

std::span<std::uint8_t> PacketReader::Space() {
    if (length < 0) return std::span(prefix).subspan(received);
    constexpr std::size_t firstPiece = 64 * 1024;
    if (received == document.size())
        document.resize(std::min(std::size_t(length), std::max(firstPiece, 2 * document.size())));
    return std::span(document).subspan(received);
}

void PacketReader::Received(std::size_t count) {
    received += count;
    if (length >= 0 || received < sizeof prefix) return;
    std::int32_t announced;
    std::memcpy(&announced, prefix, sizeof prefix);
    if (announced < 4 || announced > largest)
        throw std::runtime_error(fmt::format("a packet cannot be {} bytes long", announced));
    length = announced - 4;
    received = 0;
}

ByteArray PacketReader::Take() {
    ByteArray taken = std::move(document);
    *this = PacketReader(largest);
    return taken;
}
