// The rewards of the daily bonus: for every month one wheel for everyone and one for VIP players. The server rolls.
#pragma once
#include <optional>
#include <vector>

#include "model/player/InventoryKey.h"

class PlayerData;

// The places on the two wheels.
enum class DailyBonusRollId : std::uint8_t {
    RegularGems1,
    RegularGems2,
    RegularGems3,
    RegularGems4,
    RegularItem1,
    RegularItem2,
    RegularItem3,
    RegularItem4,
    RegularItem5,
    VipGems1,
    VipGems2,
    VipGems3,
    VipGems4,
    VipItem1,
    VipItem2,
    VipItem3,
    VipItem4,
    VipItem5,
    LAST_ENUM
};

namespace RollDailyBonus {
inline constexpr auto firstRegularItem = DailyBonusRollId::RegularGems1, firstVipItem = DailyBonusRollId::VipGems1;
inline constexpr std::int32_t giveAwayGems = 2000;  // the daily gift of VIP players

struct DailyBonusItem {
    DailyBonusRollId id = DailyBonusRollId::LAST_ENUM;
    Currency rewardCurrencyType = Currency::None;  // None: an item
    InventoryKey item;
    std::int32_t amount = 0;
    std::int32_t odds = 0;  // relative to the other places on its wheel
};
// The rows are grouped by month from January on; each group begins with firstRegularItem.
void InitRollDailyBonus(const std::vector<DailyBonusItem>& rows);

std::vector<DailyBonusRollId> GetRegularPrizePool();
std::vector<DailyBonusRollId> GetVIPPrizePool();
std::optional<DailyBonusItem> FindReward(DailyBonusRollId id);  // this month's
void AddToPlayerInventory(const DailyBonusItem& reward, PlayerData& player);

inline std::int32_t GetRewardAmount(DailyBonusRollId id) { return FindReward(id).value_or(DailyBonusItem()).amount; }
inline InventoryKey GetRewardInventoryKey(DailyBonusRollId id) {
    return FindReward(id).value_or(DailyBonusItem()).item;
}
}  // namespace RollDailyBonus
