// The player's place in a clan.
#include "model/bson/BSONFields.h"
#include "model/config/TimeStamps.h"
#include "model/config/rules/Clans.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerPresenter.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"

bool PlayerData::IsClanMemberLevelUpAvailable() const {
    return IsInClan() && clanMemberLevel < currentClanLevel &&
           clanMemberXP >= ConfigData::GetClanPersonalXPRequirementForLevel(clanMemberLevel + 1);
}

void PlayerData::SetClanID(int newClanId) {
    if (newClanId < 1) {
        const int clanLevel = currentClanLevel;
        static_cast<PlayerClanState&>(*this) = {};
        currentClanLevel = clanLevel;
        if (this == StaticPlayer::playerData.Get()) PlayerPresenter::Current().ClearAllClanValues();
        for (DailyQuestHolder& slot : clanQuestsPersonal) slot.currentQuest = nullptr;
        ValidateExpressionListForClanMemberLevel();
    }
    clanId = newClanId;
}

void PlayerData::ClanJoined() {
    clanMemberLevel = 1;
    clanMemberXP = totalClanMemberXP = totalClanMemberGems = 0;
    clanJoinTimeEpoch = ConfigData::GetCurrentTimeStampSinceEpoch();
}

DateTime PlayerData::GetPlayerAgeInClanDateTime() const {
    return clanJoinTimeEpoch < 1 ? DateTime() : ConfigData::GetDateTimeFromTimeStampSinceEpoch(clanJoinTimeEpoch);
}
int PlayerData::GetPlayerAgeInClanInDays() const {
    return clanJoinTimeEpoch < 1 ? 0 : int((BrindleTime::Get() - GetPlayerAgeInClanDateTime()).TotalDays());
}

void PlayerData::ClanFields(BSONFields& fields) {
    using enum BSONValue::ValueType;
    fields.OfKind(Int32, "cMR", clanMemberRank).OfKind(Int32, "cF", clanFaction);
    fields.OfKind(String, "cN", clanName).OfKind(String, "cT", clanTag).OfKind(Int32, "cID", clanId);
    if (fields.IsReading() && IsInClan()) currentClanLevel = clanMemberLevel = 1;
    fields.OfKind(Int32, "cL", currentClanLevel).OfKind(Int32, "cmL", clanMemberLevel);
    fields.OfKind(Int32, "cXP", clanMemberXP).OfKind(Int32, "ct", totalClanMemberXP);
    fields.OfKind(Int32, "cG", totalClanMemberGems).OfKind(Int32, "cJ", clanJoinTimeEpoch);
}
