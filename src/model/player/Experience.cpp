// Levels, and the bonuses that come with them or with time.
#include "model/config/Limits.h"
#include "model/config/rules/Clans.h"
#include "model/config/rules/PlayerRules.h"
#include "model/data/EventDates.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerPresenter.h"
#include "model/player/RecordValues.h"
#include "model/transport/BrindleTime.h"

// Members and clans gain experience up to what their next level requires; then the server raises the level.
void PlayerData::GiveClanExperience(int amount) {
    if (EventDates::IsEventActiveWithRunningEventsCheck(WorldRandomEventType::ClanXPBoost))
        amount = Truncated<int>(float(amount) * 1.1f + 0.5f);
    PlayerPresenter& presenter = PlayerPresenter::Current();
    if (clanMemberLevel < ConfigData::clanMaxLevel && clanMemberLevel <= currentClanLevel) {
        const int needed = ConfigData::GetClanPersonalXPRequirementForLevel(clanMemberLevel + 1);
        if (needed >= 1 && clanMemberXP < needed) {
            clanMemberXP = std::min(Plus(clanMemberXP, amount), needed);
            presenter.ShowClanNotificationIconIfRequired();
        }
    }
    if (currentClanLevel < ConfigData::clanMaxLevel &&
        presenter.GetClanXP() < ConfigData::GetClanXPRequirementForLevel(currentClanLevel + 1)) {
        presenter.AddClanXP(amount);
        totalClanMemberXP = Plus(totalClanMemberXP, amount);
    }
}

bool PlayerData::GiveExperience(int amount) {
    const int gained = std::max(amount, 0);
    if (IsInClan()) GiveClanExperience(gained);
    if (xpLevel > ConfigData::xpMaxLevel) return false;
    xpAmount = std::min(Plus(xpAmount, gained), ConfigData::GetTotalXPAmountToLevel(ConfigData::xpMaxLevel));
    const int before = std::exchange(xpLevel, ConfigData::GetXPLevel(xpAmount));
    if (xpLevel == before) PlayerPresenter::Current().UpdateXPProgressBar(amount > 0);
    if (xpLevel <= before) return false;
    if (xpLevel <= ConfigData::xpMaxLevel) PlayerPresenter::Current().WaitToDoLevelUpEffects(xpLevel);
    return true;
}

bool PlayerData::ClaimLevelUpReward() {
    if (lastLevelClaim >= xpLevel || lastLevelClaim >= ConfigData::xpMaxLevel) return false;
    PlayerPresenter::Current().UpdateOptionsButtonImage(false);
    if (++lastLevelClaim < 2) return false;  // the first level has no reward
    const int reward = ConfigData::GetXPLevelGemReward(lastLevelClaim);
    AddGems(reward);
    PlayerPresenter::Current().TrackAddGems("levelUp", reward);
    return true;
}

bool PlayerData::IsDailyBonusClaimable() const {
    const DateTime now = BrindleTime::Get();
    return now >= nextNormalDailyBonusClaimTime || (IsPlayerCurrentlyVIP() && now >= nextVIPDailyBonusClaimTime);
}
bool PlayerData::CanClaimWelcomeGift() const { return nextWelcomeGiftClaimTime < BrindleTime::Get(); }
