// What a server reports about enemies and pets: any packets, in any order, played in a small world.
#include "model/config/csv/Tables.h"
#include "model/world/World.h"
#include "model/world/enemies/AIBase.h"
#include "model/world/pets/PetConduct.h"

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    ConfigData::InitConfigData();
    return 0;
}

// Each packet follows a byte with its length, and one with the time that passes before it arrives.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static World world;
    if (world.aiEnemyState != AIEnemyActionState::Active) {
        world.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "FUZZ", BasicWorldBiome::Forest);
        for (int x = 0; x < 60; x++) world.SetBlock(BlockType::SoilBlock, {x, x % 13 == 0 ? 6 : 4});
        world.aiEnemyState = AIEnemyActionState::Active;
    }
    std::optional<AIBase> enemy, shooter;
    PetConduct pet{.kind = AIPetType::Dog, .home = 20};
    DateTime now = DateTime::FromDate(2026, 1, 1);
    const auto around = [&](int pause) {
        const std::optional<Vector2> target = pause % 3 ? std::optional(Vector2{float(pause), 5}) : std::nullopt;
        return EnemySurroundings{world, now, target, shooter ? &*shooter : nullptr};
    };
    for (ByteReader bytes({data, size}); bytes.Left() >= 2;) {
        const std::size_t length = bytes.Read<std::uint8_t>();
        const int pause = bytes.Read<std::uint8_t>();
        const auto told = bytes.Take(std::min(length, bytes.Left()));
        const auto packet = ReadPacket(told, CreatureKind::Enemy);
        now = now.AddSeconds(pause / 30.0);
        if (const auto ofPet = ReadPacket(told, CreatureKind::Pet)) pet.Take(*ofPet, now);
        pet.Step(world, pause / 30.0, now);
        for (const CreaturePacket& sent : {pet.Spawning(1, now), pet.Changing(1, now), pet.Syncing(1, now)})
            WritePacket(sent, CreatureKind::Pet);
        if (packet &&
            (packet->command == CreatureCommand::Spawn || packet->command == CreatureCommand::SpawnWithParameters)) {
            shooter = enemy;
            enemy = AIBase::Spawn(*packet, around(pause));
        }
        if (!enemy) continue;
        if (packet) enemy->Hear(*packet, around(pause));
        enemy->StepAfterServer(float(pause) / 30, around(pause));
        if (enemy->currentBehavior >= 0)
            for (const CreaturePacket& told :
                 {enemy->SpawnPacket(now), enemy->SyncPacket(now), enemy->BehaviorPacket(now)})
                WritePacket(told, CreatureKind::Enemy);
    }
    return 0;
}
