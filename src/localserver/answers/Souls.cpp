// Some of the nether's creatures leave their souls to the players who kill them. Demons trade in souls.
#include "base/Random.h"
#include "localserver/Happenings.h"
#include "localserver/Room.h"
#include "localserver/Session.h"
#include "localserver/Sources.h"
#include "model/world/enemies/Kinds.h"

namespace {
const Source ENTRY{[] { return Yields{{{BlockType::ConsumableRedScroll}, {BlockType::NetherSoul}}}; }};
constexpr int oneIn = 4;

void LeaveSoul(Session& session, AIEnemyType type, std::int32_t) {
    const WorldType world = session.room->world.worldType;
    const EnemyKind* kind = EnemyKind::Of(type);
    const bool hasSoul = (world == WorldType::NetherWorld || world == WorldType::DeepNether) && kind && !kind->IsShot();
    if (hasSoul && Random::Range(0, oneIn) == 0)
        session.room->Drop(CollectableData(BlockType::NetherSoul, 1, InventoryItemType::Consumable),
                           session.MapPoint());
}
const Happenings ENTRY{.killed = LeaveSoul};
}  // namespace
