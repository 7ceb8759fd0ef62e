#include "model/data/Prizes.h"

#include "base/Numbers.h"
#include "model/config/rules/Clans.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/PlayerData.h"
#include "model/requests/ContainerRequests.h"

void Prizes::GiveItem(PlayerData& player, InventoryKey item, int amount, const BSONObject* document) {
    const InventoryRecord record = InventoryDataFactory::SpawnFor(item);
    if (record && document) record->SetViaBSON(*document);
    if (item.IsNone() || player.CanPlayerPick(item, amount) != PickUpResult::All) return;
    player.AddItemToInventory(item, amount, record);
    if (record && !document) OutgoingMessages::SendGetInventoryDataMessage(item);
}

int Prizes::WithClanBonus(const PlayerData& player, int experience) {
    const float bonus = ConfigData::GetClanXPMultiplierFromMemberLevel(player.GetClanMemberLevel());
    return Truncated<int>(float(std::max(0, experience)) * bonus + 0.5f);
}

void Prizes::Give(PlayerData& player, const AchievementReward& reward) {
    player.GiveExperience(WithClanBonus(player, reward.xpGiven));
    switch (reward.type) {
        case AchievementRewardType::Gem: return player.AddGems(reward.amount);
        case AchievementRewardType::VIP: return player.IncreaseVipTime(reward.amount);
        case AchievementRewardType::RediDore: return player.AddRediDores(reward.amount);
        case AchievementRewardType::Item: return GiveItem(player, reward.itemRewardType, reward.amount);
        case AchievementRewardType::XP: break;
    }
}
