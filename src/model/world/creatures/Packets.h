// The server's messages about enemies and pets: one struct for nine commands. Only enemies have a parent.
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

    std::int16_t behavior = 0;  // in spawns and syncs its type, otherwise its index in the creature's list
    std::int64_t behaviorStart = 0;
    std::vector<float> parameters;  // of the behaviour; of a sync the velocity and the distance walked

    std::int16_t type = 0;
    std::uint8_t direction = 0;
    Vector2 place, velocity;  // in tiles
    float walked = 0;
    std::int32_t parent = -1;
    std::int32_t health = -1;  // of an enemy that has been hit; older clients ignore it
    std::string target;        // a player's id
};

std::optional<CreaturePacket> ReadPacket(std::span<const std::uint8_t> bytes, CreatureKind kind);  // nothing: malformed
ByteArray WritePacket(const CreaturePacket& packet, CreatureKind kind);
