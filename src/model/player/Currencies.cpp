// Gems, byte coins, VIP time.
#include "base/Numbers.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerPresenter.h"
#include "model/player/RecordValues.h"
#include "model/transport/BrindleTime.h"

namespace {
std::int32_t WithMore(std::int32_t balance, int amount) {
    return std::min(Plus(balance, std::max(amount, 0)), PlayerData::mostCurrency);
}
}  // namespace

void PlayerData::AddGems(int amount) {
    gems = WithMore(gems, amount);
    PlayerPresenter::Current().TrackCurrencyGems(true, std::max(amount, 0));
    gemAmountChangedNew.Call(gems);
}

void PlayerData::RemoveGems(int amount) {
    const int spent = std::max(amount, 0);
    gems = std::max(Plus(gems, -spent), 0);
    PlayerPresenter::Current().TrackCurrencyGems(false, spent);
    gemAmountChangedNew.Call(gems);
}

UseResult PlayerData::UseGemsIfPossible(int amount) {
    if (amount < 1) return UseResult::InvalidAmount;
    if (gems < amount) return UseResult::NotEnough;
    RemoveGems(amount);
    return UseResult::Success;
}

void PlayerData::AddRediDores(int amount) {
    bc = WithMore(bc, amount);
    rediDoreAmountChanged.Call(bc);
}

UseResult PlayerData::UseRediDoresIfPossible(int amount) {
    if (amount < 1) return UseResult::InvalidAmount;
    if (bc < amount) return UseResult::NotEnough;
    bc -= amount;
    rediDoreAmountChanged.Call(bc);
    return UseResult::Success;
}

void PlayerData::AddPendingRediDores(int amount) { pendingBC = Plus(pendingBC, amount); }

void PlayerData::ConsumePendingRediDores(int amount) {
    const int credited = amount > 0 && amount < pendingBC ? amount : pendingBC;
    pendingBC -= credited;
    AddRediDores(credited);
}

bool PlayerData::IsPlayerCurrentlyVIP() const { return BrindleTime::Get() <= vipEndTime; }

void PlayerData::IncreaseVipTime(int days) { SetVipEndTime(std::max(vipEndTime, BrindleTime::Get()).AddDays(days)); }
void PlayerData::SetVipEndTime(DateTime end) {
    vipEndTime = end;
    vipAmountChangedNew.Call(playerId);
}

int PlayerData::GetActiveVIPDays() const {
    const double days = (vipEndTime - BrindleTime::Get()).TotalDays();
    return std::max(0, int(RoundHalfToEven(days)));
}
