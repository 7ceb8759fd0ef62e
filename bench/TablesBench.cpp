// Reading all tables and texts at the start, and the questions that the game asks of them in every frame.
#include "bench/Bench.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/csv/Tables.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/WorldBlocks.h"

namespace {
const Benchmark loading{"all tables and texts", [](Stopwatch& watch) {
                            watch.Start();
                            for (int i = 0; i < 20; i++) {
                                ConfigData::fullInitDone = false;
                                ConfigData::InitConfigData();
                                watch.Lap();
                            }
                        }};

const Benchmark lookups{"a million questions about blocks", [](Stopwatch& watch) {
                            ConfigData::InitConfigData();
                            std::uint32_t state = 1, solid = 0;
                            watch.Start();
                            for (int lap = 0; lap < 20; lap++) {
                                for (int i = 0; i < 200'000; i++) {
                                    const auto type =
                                        BlockType((state = state * 1664525 + 1013904223) % blockTypeCount);
                                    solid += ConfigData::DoesBlockHaveCollider(type);
                                    solid += ConfigData::IsBlockColliderOneWay(type);
                                    solid += ConfigData::IsBlockPlatform(type);
                                    solid += ConfigData::GetBlockRunSpeed(type) > 1;
                                    solid += ConfigData::GetBlockClass(type) == BlockClass::GroundSoft;
                                }
                                watch.Lap();
                            }
                            watch.Note(fmt::format("{} times yes", solid));
                        }};
}  // namespace
