// Hit points, the wear of tools, and lives. Health is restored some seconds after the last change, all at once. There
// is no timer: the next hit or query checks whether the time has passed.
#include "model/config/Avatar.h"
#include "model/config/CommonValues.h"
#include "model/config/rules/ItemKinds.h"
#include "model/player/InventoryRecords.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerPresenter.h"
#include "model/player/RecordValues.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"

namespace {
DateTime TimeOfRegeneration() { return BrindleTime::Get().AddSeconds(ConfigData::playerHealthReviveTime); }
int MissingHealth(const PlayerData& player) { return Plus(player.GetMaxHitPoints(), -std::int64_t(player.health)); }
}  // namespace

int PlayerData::HealthShare(float share) { return int(share * float(ConfigData::playerHitPoints)); }

int PlayerData::GetMaxHitPoints() const {
    int points = ConfigData::playerHitPoints;
    if (GetIsPerkActive(PerksType::Healthy)) points += HealthShare(PerkData::healthy);
    if (GetIsPerkActive(PerksType::HelpingHand) && familiarBlockType != BlockType::None)
        points += HealthShare(PerkData::helpingHand);
    if (GetIsPerkActive(PerksType::Kamikaze)) points -= HealthShare(PerkData::kamikaze_Health);
    return points;
}

bool PlayerData::HitPlayer(int hitForce, bool isInBattle, bool shouldUseHealthRegeneration) {
    if (!isInBattle && shouldUseHealthRegeneration) CheckIfPlayerCouldBeRevived();
    health = Plus(health, -std::int64_t(hitForce));
    healTime = TimeOfRegeneration();
    return health < 1;
}

int PlayerData::HealPlayer(int amount) {
    amount = std::min(amount, MissingHealth(*this));
    health = Plus(health, amount);
    amountHealedThisLife = Plus(amountHealedThisLife, amount);
    healTime = TimeOfRegeneration();
    return amount;
}

int PlayerData::HealPlayerByVampirePerk(int maxHealth) {
    const int amount = std::min(int(PerkData::vampire * float(maxHealth) + 0.5f), MissingHealth(*this));
    health += amount;
    healTime = TimeOfRegeneration();
    return amount;
}

void PlayerData::ResetHealth() {
    amountHealedThisLife = 0;
    health = GetMaxHitPoints();
    healTime = {};
}

bool PlayerData::CheckIfPlayerCouldBeRevived() {
    if (healTime > BrindleTime::Get()) return false;
    ResetHealth();
    return true;
}

int PlayerData::GetItemDurability(InventoryKey key) const {
    const InventoryRecord record = GetInventoryData(key);
    const auto* pickaxe = As<PickaxeInventoryData>(record);
    return pickaxe ? pickaxe->durability : 0;
}

float PlayerData::GetItemDurabilityProgress(InventoryKey key) const {
    const int whole = ConfigData::GetBlockDurability(key.blockType);
    return whole > 0 ? float(GetItemDurability(key)) / float(whole) : 0;
}

void PlayerData::DecreaseItemDurability(InventoryKey key, int durabilityReduction) {
    const InventoryRecord record = GetInventoryData(key);
    if (auto* pickaxe = As<PickaxeInventoryData>(record); pickaxe && durabilityReduction > 0)
        pickaxe->durability = std::max(Plus(pickaxe->durability, -durabilityReduction), 0);
}

void PlayerData::IncreaseDeathToDeathCounter() {
    deathCounter++;
    if (StaticPlayer::playerData && StaticPlayer::playerData->playerId == playerId)
        PlayerPresenter::Current().ShowDeathCounter(deathCounter);
}
