// Pickaxes wear out, can be repaired with a kit, and can be upgraded.
#include "localserver/answers/Pickaxes.h"

#include "base/Numbers.h"
#include "localserver/Options.h"
#include "localserver/RequestTable.h"
#include "localserver/answers/Machines.h"
#include "model/config/Mining.h"
#include "model/config/rules/ItemKinds.h"
#include "model/player/InventoryRecords.h"

namespace {
int wear = 1;
bool SetWear(const std::string& value) {
    const auto number = ParseInt32(value);
    if (number) wear = std::max(0, *number);
    return number.has_value();
}
const ServerOption wearOption{"wear NUMBER", "how much durability a pickaxe loses with each blow (1)", SetWear};

std::optional<Recipe> FindUpgrade(BlockType pickaxe) {
    const Recipe* recipe = MiningPickaxeUpgrades::GetMiningPickaxeUpgrade(pickaxe);
    return recipe ? std::optional(*recipe) : std::nullopt;
}
const Station station{"CraftMiningPickaxeUpgrade", "MiningRodUpgrade", FindUpgrade, Achievement::PickaxeUpgrade};

void AnswerRepair(Session& session, const BSONObject& request) {
    PlayerData& player = session.account->record;
    const InventoryKey pickaxe = ItemIn(request), kit(ConfigData::miningPickaxeRepairItemBlockType);
    PickaxeInventoryData* record =
        player.IsItemAvailable(pickaxe) ? player.GetDurabilityData(pickaxe.blockType) : nullptr;
    const int full = ConfigData::GetBlockDurability(pickaxe.blockType);
    if (!record || record->durability >= full ||
        player.GetCount(kit) < ConfigData::miningPickaxeRepairItemRequiredAmount)
        return session.Send(Message("MiningPickaxeRepairing").Add(NetStrings::Success, false));
    session.account->Remove(kit, ConfigData::miningPickaxeRepairItemRequiredAmount);
    record->durability = full;
    session.Send(Message("MiningPickaxeRepairing").Add(NetStrings::Success, true).Add(pickaxe));
    constexpr auto hand = AnimationHotSpots::TopArmItem;
    if (player.hotSpotsBlockTypes[hand] == pickaxe.blockType)
        session.Relay(Message("WC").Add("hIndex", hand).Add("hBlock", pickaxe.blockType).Add("dU", full));
}

const RequestTable ENTRY{{"CraftMiningPickaxeUpgrade", AnswerCraft}, {"MiningPickaxeRepairing", AnswerRepair}};
}  // namespace

int WearOut(Session& session, BlockType tool) {
    if (wear == 0 || !ConfigData::IsPickaxe(tool)) return 0;
    const InventoryKey key(tool);
    if (session.account->record.GetItemDurability(key) < 1) return 0;
    session.account->record.DecreaseItemDurability(key, wear);
    session.account->isChanged = true;
    return wear;
}
