#include "model/player/Condition.h"

#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Consumables.h"
#include "model/config/rules/Hits.h"
#include "model/player/PlayerData.h"
#include "model/transport/BrindleTime.h"
#include "model/world/BlockSet.h"

using enum BlockType;

BlockType PotionAtWork(const PlayerData& player) {
    return BrindleTime::Get() < player.playerBuffEndTime ? BlockType(player.playerBuffType) : None;
}
PlayerCostumeType CostumeAtWork(const PlayerData& player) {
    return BrindleTime::Get() <= player.playerCostumeEndTime ? player.playerCostumeType : PlayerCostumeType::None;
}
bool IsUnderASpell(const PlayerData& player) {
    return PotionAtWork(player) != None || CostumeAtWork(player) != PlayerCostumeType::None;
}

BlockType EndPotionInTime(PlayerData& player) {
    const auto potion = BlockType(player.playerBuffType);
    if (potion == None || PotionAtWork(player) != None) return None;
    player.SetPlayerBuffType(nullptr, 0);
    return potion;
}
BlockType EndCostumeInTime(PlayerData& player) {
    const PlayerCostumeType costume = player.playerCostumeType;
    if (costume == PlayerCostumeType::None || CostumeAtWork(player) != PlayerCostumeType::None) return None;
    player.ValidatePlayerCostumeType();
    return ConfigData::GetBlockTypeByPlayerCostumeType(costume);
}

bool IsBroken(const PlayerData& player, BlockType tool) {
    return ConfigData::GetIsBlockDurabilityItem(tool) && player.GetItemDurability(InventoryKey(tool)) == 0;
}
void BeginBattleAround(PlayerData& player) { player.ResetHealth(); }

int GetHitForceOn(const PlayerData& player, BlockType block) {
    static constexpr BlockSet fires{Lava, MiningLava1, JetRacePlasmaBlock};
    const int force = ConfigData::GetHitForce(block);
    return fires.Contains(block) && player.GetIsPerkActive(PerksType::FireWalker)
               ? int((1 - PerkData::fireWalker) * float(force) + 0.5f)
               : force;
}
