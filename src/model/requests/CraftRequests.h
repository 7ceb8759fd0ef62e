// Requests that make items out of others: machines that take time, stations, recyclers.
#pragma once
#include <vector>

#include "model/items/WorldItemBase.h"
#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"

namespace OutgoingMessages {
// --- Machines. Their records are sent as they are after the change.
void SendCraftFAMFoodMessage(Vector2i mapPoint, const WorldItemBase& machine, InventoryKey food);
void SendInstantBuyFAMFoodMessage(Vector2i mapPoint, const WorldItemBase& machine, InventoryKey food);
void SendCollectFAMFoodMessage(Vector2i mapPoint, const WorldItemBase& machine, InventoryKey food);
void SendStartFamiliarEvolveMessage(Vector2i mapPoint, const WorldItemBase& machine, InventoryKey before,
                                    const InventoryRecord& record, InventoryKey after);
void SendCollectFamiliarFromEvolveratorMessage(Vector2i mapPoint, const WorldItemBase& machine, InventoryKey familiar);
void SendSkipWaitingTimeMessage(Vector2i mapPoint, const WorldItemBase& machine, InventoryKey itemBeingCrafted);
void SendCraftColorOMatBlocksMessage(Vector2i mapPoint, BlockType blockType, int amount);
void SendCollectColorOMatBlocks(Vector2i mapPoint);
void SendSkipColorOMatWaitingTimeMessage(Vector2i mapPoint);

// --- Gear, by the item that is made
void CraftBlueprint(InventoryKey blueprint);
void CraftFishingGear(InventoryKey gear);
void CraftFishingRodUpgrade(InventoryKey upgradedRod);
void CraftFlyingMount(InventoryKey mount);
void CraftMiningGear(InventoryKey gear);
void CraftMiningPickaxeUpgrade(InventoryKey upgradedPickaxe);
void MiningPickaxeRepairing(InventoryKey pickaxe);

// --- Converting and recycling items
void CompressWorldLock(InventoryKey wanted);
void DeCompressWorldLock(InventoryKey wanted);
void ConvertItems(InventoryKey source);
void RecycleBlock(InventoryKey item, std::int16_t amount, Vector2i recycler);
void ClaimRecyclePrize(Vector2i recycler);
void RecycleFish(InventoryKey fish, std::int16_t amount);
void RecycleAllFish(const std::vector<InventoryKey>& fish, const std::vector<std::int32_t>& amounts);
void RecycleMiningGemstone(InventoryKey gemstone, std::int16_t amount);
void RecycleAllMiningGemstone(const std::vector<InventoryKey>& gemstones, const std::vector<std::int32_t>& amounts);
}  // namespace OutgoingMessages
