#include "model/requests/CraftRequests.h"

#include "model/requests/Message.h"

namespace {
void QueueItem(const char* id, InventoryKey item) { Message(id).Add(item).Queue(); }
void QueueMachine(const char* id, Vector2i mapPoint, const WorldItemBase& machine, InventoryKey product) {
    Message(id).Add(machine).Add(mapPoint).Add(product).Queue();
}
void QueueAll(const char* id, const std::vector<InventoryKey>& items, const std::vector<std::int32_t>& amounts) {
    Message(id)
        .Add(NetStrings::ItemIdList, InventoryKey::GetInventoryKeysAsIntList(items))
        .Add(NetStrings::Amount, amounts)
        .Queue();
}
}  // namespace

// -------------------------------------------------------------------------------------------------------- machines

void OutgoingMessages::SendCraftFAMFoodMessage(Vector2i mapPoint, const WorldItemBase& machine, InventoryKey food) {
    QueueMachine("CraftFAMFood", mapPoint, machine, food);
}
void OutgoingMessages::SendInstantBuyFAMFoodMessage(Vector2i mapPoint, const WorldItemBase& machine,
                                                    InventoryKey food) {
    QueueMachine("BuyFAMFood", mapPoint, machine, food);
}
void OutgoingMessages::SendCollectFAMFoodMessage(Vector2i mapPoint, const WorldItemBase& machine, InventoryKey food) {
    QueueMachine("CollectFAMFood", mapPoint, machine, food);
}
void OutgoingMessages::SendStartFamiliarEvolveMessage(Vector2i mapPoint, const WorldItemBase& machine,
                                                      InventoryKey before, const InventoryRecord& record,
                                                      InventoryKey after) {
    Message("StartEvolveFamiliar")
        .Add(machine)
        .Add(mapPoint)
        .Add(NetStrings::InventoryKeyPair, InventoryKey::GetInventoryKeysAsIntList({before, after}))
        .Add(record)
        .Queue();
}
void OutgoingMessages::SendCollectFamiliarFromEvolveratorMessage(Vector2i mapPoint, const WorldItemBase& machine,
                                                                 InventoryKey familiar) {
    QueueMachine("CollectFamiliarFromEvolverator", mapPoint, machine, familiar);
}
void OutgoingMessages::SendSkipWaitingTimeMessage(Vector2i mapPoint, const WorldItemBase& machine,
                                                  InventoryKey itemBeingCrafted) {
    QueueMachine("BuySkipCraftTime", mapPoint, machine, itemBeingCrafted);
}
void OutgoingMessages::SendCraftColorOMatBlocksMessage(Vector2i mapPoint, BlockType blockType, int amount) {
    Message("ColorOCraft").Add(mapPoint).Add(NetStrings::BlockType, blockType).Add(NetStrings::Amount, amount).Queue();
}
void OutgoingMessages::SendCollectColorOMatBlocks(Vector2i mapPoint) { Message("ColorOCollect").Add(mapPoint).Queue(); }
void OutgoingMessages::SendSkipColorOMatWaitingTimeMessage(Vector2i mapPoint) {
    Message("ColorOSkip").Add(mapPoint).Queue();
}

// ------------------------------------------------------------------------------------------------------------ gear

void OutgoingMessages::CraftBlueprint(InventoryKey blueprint) { QueueItem("CraftBlueprint", blueprint); }
void OutgoingMessages::CraftFishingGear(InventoryKey gear) { QueueItem("CraftFishingGear", gear); }
void OutgoingMessages::CraftFishingRodUpgrade(InventoryKey rod) { QueueItem("CraftFishingRodUpgrade", rod); }
void OutgoingMessages::CraftFlyingMount(InventoryKey mount) { QueueItem("CraftFlyingMount", mount); }
void OutgoingMessages::CraftMiningGear(InventoryKey gear) { QueueItem("CraftMiningGear", gear); }
void OutgoingMessages::CraftMiningPickaxeUpgrade(InventoryKey pickaxe) {
    QueueItem("CraftMiningPickaxeUpgrade", pickaxe);
}
void OutgoingMessages::MiningPickaxeRepairing(InventoryKey pickaxe) { QueueItem("MiningPickaxeRepairing", pickaxe); }

// ------------------------------------------------------------------------------------------ converting and recycling

void OutgoingMessages::CompressWorldLock(InventoryKey wanted) { QueueItem("CLock", wanted); }
void OutgoingMessages::DeCompressWorldLock(InventoryKey wanted) { QueueItem("DLock", wanted); }
void OutgoingMessages::ConvertItems(InventoryKey source) { QueueItem("CI", source); }
void OutgoingMessages::RecycleBlock(InventoryKey item, std::int16_t amount, Vector2i recycler) {
    Message("RecycleBlock").Add(item).Add(NetStrings::Amount, amount).Add(recycler).Queue();
}
void OutgoingMessages::ClaimRecyclePrize(Vector2i recycler) { Message("ClaimRecyclePrize").Add(recycler).Queue(); }
void OutgoingMessages::RecycleFish(InventoryKey fish, std::int16_t amount) {
    Message("RecycleFish").Add(fish).Add(NetStrings::Amount, amount).Queue();
}
void OutgoingMessages::RecycleAllFish(const std::vector<InventoryKey>& fish, const std::vector<std::int32_t>& amounts) {
    QueueAll("RecycleAllFish", fish, amounts);
}
void OutgoingMessages::RecycleMiningGemstone(InventoryKey gemstone, std::int16_t amount) {
    Message("RecycleMiningGem").Add(gemstone).Add(NetStrings::Amount, amount).Queue();
}
void OutgoingMessages::RecycleAllMiningGemstone(const std::vector<InventoryKey>& gemstones,
                                                const std::vector<std::int32_t>& amounts) {
    QueueAll("RecycleAllMiningGem", gemstones, amounts);
}
