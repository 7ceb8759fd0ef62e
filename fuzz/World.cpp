// A hostile world document may be refused, but one that is accepted must withstand being played in.
#include "model/world/World.h"

#include "base/Log.h"
#include "fuzz/Mutator.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/csv/Tables.h"
#include "model/player/PlayerData.h"
#include "model/world/WorldLoader.h"

using enum BlockType;

namespace {
void Play(World& world) {
    PlayerData player;
    player.playerId = "visitor";
    for (int x = -1; x <= world.worldSizeX; x++)
        for (int y = -1; y <= world.worldSizeY; y++) {
            const Vector2i p(x, y);
            world.DoesPlayerHaveRightToModifyMapPoint(p, &player);
            world.DoesPlayerHaveRightToModifyItemData(p, &player);
            world.DoesPlayerHaveRightToGoPortal(&player, p);
            world.ValidatePortalEntry(p);
            world.GetBattleState(p);
            world.CheckShouldTrapBeOn(p, true);
            world.EvaluateWiringItemEffect(p, SignalState::ON, WiringConfigData::EvaluationType::Trigger);
            world.ValidateWiringData(p);
            world.HitBlock(p, LayerType::Block, None, &player);
            world.SetBlock(Granite, p);
            world.SetBlock(None, p);
            world.SetBlock(None, p, LayerType::Wiring);
        }
    world.DoesWorldContainUntradeableBlocks();
    world.GetWorldRatingsAverage();
}
}  // namespace

// A few tiles with one of each family in them.
BSONObject FirstDocument() {
    World world;
    world.InitWorld("FUZZ", WorldLayoutType::HomeWorld, "FUZZ", BasicWorldBiome::Forest);
    int x = 1;
    for (const BlockType type : {LockSmall, Portal, Sign, SmallChest, SpikeTrap, LaserBeamTrap, Door, LockWorld,
                                 WiringTriggerLever, WiringTriggerPuzzleLoreLight, RuleBotWeapon, GuestBook})
        world.SetBlock(type, {x++, 12});
    world.SetBlock(WiringLogicGateAND, {3, 11}, LayerType::Wiring);
    world.SetBlock(WiringLogicGateTOGGLE, {4, 11}, LayerType::Wiring);
    world.ConnectWiringItems({9, 12}, {3, 11});
    world.ConnectWiringItems({3, 11}, {4, 11});
    world.ConnectWiringItems({4, 11}, {7, 12});
    world.PutOrCrossbreedSeedTo({12, 6}, SoilBlock);
    world.AddCollectableGems(3, {13, 8});
    return world.GetEverythingAsBSON();
}

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    ConfigData::InitConfigData();
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    World world;
    world.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "FUZZ", BasicWorldBiome::Forest);
    try {
        WorldLoader(world, WorldLoader::ReadDocument({data, size})).Finish();
    } catch (const BSONError&) {
        return 0;
    }
    SimpleBSON::Dump(world.GetEverythingAsBSON());
    Play(world);
    return 0;
}
