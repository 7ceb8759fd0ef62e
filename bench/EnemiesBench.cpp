#include "bench/Bench.h"
#include "model/config/csv/Tables.h"
#include "model/world/World.h"
#include "model/world/enemies/AIBase.h"

namespace {
const Benchmark steps{
    "a frame's steps of 50 enemies and 100 shots", [](Stopwatch& watch) {
        ConfigData::InitConfigData();
        World world;
        world.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "BENCH", BasicWorldBiome::Forest);
        for (int x = 0; x < world.worldSizeX; x++) world.SetBlock(BlockType::SoilBlock, {x, x % 13 == 0 ? 5 : 4});
        world.aiEnemyState = AIEnemyActionState::Active;
        DateTime now = DateTime::FromDate(2026, 1, 1);
        std::vector<AIBase> enemies;
        const auto around = [&] { return EnemySurroundings{world, now, Vector2{50, 5}, &enemies.front()}; };
        enemies.reserve(150);
        for (int count = 0; enemies.size() < 150; count++)
            for (const EnemyKind& kind : EnemyKind::All()) {
                if (kind.IsShot() != (enemies.size() >= 50) || enemies.size() == 150) continue;
                const Vector2 place{float(count * 7 % 90) + 1, 6};
                enemies.push_back(
                    AIBase::Spawn(kind.type, place, {}, EnemySurroundings{world, now, {}, nullptr}).value());
                if (kind.IsShot()) {
                    std::vector<float>& flight = enemies.back().parameters[0] = {0.1f, 0, 1000, 0};
                    while (!TakesParameters(kind.behaviors[0].type, flight.size())) flight.pop_back();
                    enemies.back().Begin(0, now, around());
                }
            }
        watch.Start();
        for (int i = 0; i < 1000; i++) {
            now = now.AddSeconds(1 / 60.0);
            for (AIBase& enemy : enemies) enemy.StepAfterServer(1 / 60.0f, around());
            watch.Lap();
        }
    }};
}  // namespace
