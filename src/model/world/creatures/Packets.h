// What the server tells of enemies and pets: one value for nine commands. The two kinds differ by the parent alone.
#pragma once
#include <optional>
#include <span>

#include "base/Bytes.h"
#include "base/Vectors.h"

enum class CreatureKind { Enemy, Pet };

enum class CreatureCommand : std::int16_t {
    None,
    Spawn,
    SpawnWithParameters,
    Death,
    Sync,
    UpdateBehavior,
    UpdateParameters,
    UpdateBehaviorAndParameters,
    UpdateStartTime,
    UpdateTarget
};

struct CreaturePacket {
    std::int64_t time = 0;  // ticks of the server's clock
    std::int32_t id = 0;
    CreatureCommand command = CreatureCommand::None;

    std::int16_t behavior = 0;  // spawns of both and syncs name its type, all others its place in the creature's list
    std::int64_t behaviorStart = 0;
    std::vector<float> parameters;  // of the behaviour; of a sync the velocity and the distance walked

    std::int16_t type = 0;
    std::uint8_t direction = 0;
    Vector2 place, velocity;  // in tiles
    float walked = 0;
    std::int32_t parent = -1;
    std::int32_t health = -1;  // of an enemy that has been struck; older clients don't read on so far
    std::string target;        // a player's id
};

std::optional<CreaturePacket> ReadPacket(std::span<const std::uint8_t> bytes, CreatureKind kind);  // nothing: malformed
ByteArray WritePacket(const CreaturePacket& packet, CreatureKind kind);
