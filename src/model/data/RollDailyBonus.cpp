#include "model/data/RollDailyBonus.h"

#include <array>

#include "model/player/InventoryDataFactory.h"
#include "model/player/PlayerData.h"
#include "model/requests/ContainerRequests.h"
#include "model/transport/BrindleTime.h"

namespace {
std::array<std::vector<RollDailyBonus::DailyBonusItem>, 12> months;

std::vector<DailyBonusRollId> Places(DailyBonusRollId first, DailyBonusRollId end) {
    std::vector<DailyBonusRollId> places;
    for (auto id = std::size_t(first); id < std::size_t(end); id++) places.push_back(DailyBonusRollId(id));
    return places;
}
}  // namespace

void RollDailyBonus::InitRollDailyBonus(const std::vector<DailyBonusItem>& rows) {
    months = {};
    int month = -1;
    for (const DailyBonusItem& row : rows) {
        if (row.id == firstRegularItem) month++;
        if (month >= 0 && month < 12) months[std::size_t(month)].push_back(row);
    }
}

std::vector<DailyBonusRollId> RollDailyBonus::GetRegularPrizePool() { return Places(firstRegularItem, firstVipItem); }
std::vector<DailyBonusRollId> RollDailyBonus::GetVIPPrizePool() {
    return Places(firstVipItem, DailyBonusRollId::LAST_ENUM);
}

std::optional<RollDailyBonus::DailyBonusItem> RollDailyBonus::FindReward(DailyBonusRollId id) {
    for (const DailyBonusItem& reward : months[std::size_t(BrindleTime::Get().Month() - 1)])
        if (reward.id == id) return reward;
    return std::nullopt;
}

void RollDailyBonus::AddToPlayerInventory(const DailyBonusItem& reward, PlayerData& player) {
    if (reward.rewardCurrencyType == Currency::RediDore) return player.AddRediDores(reward.amount);
    if (reward.rewardCurrencyType == Currency::Gem) return player.AddGems(reward.amount);
    const InventoryRecord record = InventoryDataFactory::SpawnFor(reward.item);
    player.AddItemToInventory(reward.item, reward.amount, record);
    if (record) OutgoingMessages::SendGetInventoryDataMessage(reward.item);
}
