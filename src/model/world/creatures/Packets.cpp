#include "model/world/creatures/Packets.h"

#include <cmath>

namespace {
constexpr float fraction = 256;  // numbers are sent with 8 fractional bits

struct Reader {
    ByteReader bytes;

    template <class Number>
    void operator()(Number& number) {
        number = bytes.Read<Number>();
    }
    void operator()(CreatureCommand& command) { command = CreatureCommand(bytes.Read<std::int16_t>()); }
    void operator()(float& number) { number = float(bytes.Read<std::int32_t>()) / fraction; }
    void operator()(std::string& text) {
        for (int left = bytes.Read<std::uint8_t>(); left > 0; left--) text += char(bytes.Read<std::uint16_t>());
    }
    void Last(std::int32_t& number) {
        if (bytes.Left() >= sizeof(number)) number = bytes.Read<std::int32_t>();
    }
    void Count(std::vector<float>& list) { list.resize(bytes.Read<std::uint8_t>()); }
};

struct Writer {
    ByteArray bytes;

    template <class Number>
    void operator()(Number number) {
        Append(bytes, number);
    }
    void operator()(CreatureCommand command) { Append(bytes, std::int16_t(command)); }
    void operator()(float number) { Append(bytes, std::int32_t(std::lround(number * fraction))); }
    void operator()(const std::string& text) {
        Append(bytes, std::uint8_t(text.size()));
        for (const char letter : text) Append(bytes, std::uint16_t(std::uint8_t(letter)));
    }
    void Last(std::int32_t number) {
        if (number >= 0) Append(bytes, number);
    }
    void Count(const std::vector<float>& list) { Append(bytes, std::uint8_t(list.size())); }
};

// The order of the fields, for reading and writing.
template <class Stream, class Packet>
void Visit(Stream& stream, Packet& packet, CreatureKind kind) {
    const auto parameters = [&] {
        for (auto& each : packet.parameters) stream(each);
    };
    stream(packet.time), stream(packet.id), stream(packet.command);
    switch (packet.command) {
        case CreatureCommand::Spawn:
        case CreatureCommand::SpawnWithParameters:
            stream(packet.behaviorStart), stream(packet.type), stream(packet.direction);
            stream(packet.place.x), stream(packet.place.y), stream(packet.velocity.x), stream(packet.velocity.y);
            stream(packet.walked);
            if (kind == CreatureKind::Enemy) stream(packet.parent);
            if (packet.command == CreatureCommand::Spawn) return;
            stream.Count(packet.parameters), parameters(), stream(packet.behavior);
            if (kind == CreatureKind::Enemy) stream.Last(packet.health);
            return;
        case CreatureCommand::Sync:
            stream(packet.behavior), stream.Count(packet.parameters);
            stream(packet.place.x), stream(packet.place.y), parameters();
            return;
        case CreatureCommand::UpdateBehavior: stream(packet.behaviorStart), stream(packet.behavior); return;
        case CreatureCommand::UpdateParameters:
            stream(packet.behavior), stream.Count(packet.parameters), parameters();
            return;
        case CreatureCommand::UpdateBehaviorAndParameters:
            stream(packet.behaviorStart), stream.Count(packet.parameters), parameters(), stream(packet.behavior);
            return;
        case CreatureCommand::UpdateStartTime: stream(packet.behaviorStart); return;
        case CreatureCommand::UpdateTarget: stream(packet.target); return;
        default: return;
    }
}

// These must end with their last field; the others may be followed by more.
bool IsExact(CreatureCommand command) {
    using enum CreatureCommand;
    return command == Spawn || command == Death || command == UpdateBehavior || command == UpdateStartTime;
}
std::size_t LeastLength(CreatureCommand command) {
    return command == CreatureCommand::UpdateParameters              ? 21
           : command == CreatureCommand::UpdateBehaviorAndParameters ? 28
                                                                     : 0;
}
}  // namespace

std::optional<CreaturePacket> ReadPacket(std::span<const std::uint8_t> bytes, CreatureKind kind) try {
    CreaturePacket packet;
    Reader reader{ByteReader(bytes)};
    Visit(reader, packet, kind);
    const bool isKnown = packet.command > CreatureCommand::None && packet.command <= CreatureCommand::UpdateTarget;
    if (!isKnown || bytes.size() < LeastLength(packet.command) || (IsExact(packet.command) && reader.bytes.Left() > 0))
        return std::nullopt;
    if (packet.command == CreatureCommand::Sync && packet.parameters.size() >= 2)
        packet.velocity = {packet.parameters[0], packet.parameters[1]};
    if (packet.command == CreatureCommand::Sync && packet.parameters.size() >= 3) packet.walked = packet.parameters[2];
    return packet;
} catch (const std::out_of_range&) {
    return std::nullopt;
}

ByteArray WritePacket(const CreaturePacket& packet, CreatureKind kind) {
    Writer writer;
    Visit(writer, packet, kind);
    return writer.bytes;
}
