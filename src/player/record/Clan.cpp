// The player's place in a clan.
#include "config/TimeStamps.h"
#include "config/rules/Clans.h"
#include "net/transport/BrindleTime.h"
#include "player/record/PlayerData.h"
#include "player/record/PlayerPresenter.h"
#include "player/record/StaticPlayer.h"

// A member can't rise above the clan: going from level 2 to 3 needs a clan of level 3 or more and
// the experience for level 3.
bool PlayerData::IsClanMemberLevelUpAvailable() const {
    return IsInClan() && clanMemberLevel < currentClanLevel &&
           clanMemberXP >= ConfigData::GetClanPersonalXPRequirementForLevel(clanMemberLevel + 1);
}

// An id below 1 means leaving, which clears the membership. A valid id changes nothing but the id;
// ClanJoined sets the starting values.
void PlayerData::SetClanID(int newClanId) {
    if (newClanId < 1) {
        const int clanLevel = currentClanLevel;
        // Puts the whole base part back to its defaults at once, so the clan's level is saved
        // before and restored after.
        static_cast<PlayerClanState&>(*this) = {};
        currentClanLevel = clanLevel;
        // Only the record of the local player may clear what the presenter holds; other players
        // have records too.
        if (this == StaticPlayer::playerData.Get()) PlayerPresenter::Current().ClearAllClanValues();
        for (DailyQuestHolder& slot : clanQuestsPersonal) slot.currentQuest = nullptr;
        // Runs after the reset, so the expressions are checked against the state without a clan.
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
    // Part days are cut off: 1.9 days count as 1. Without a join time the answer is 0.
    return clanJoinTimeEpoch < 1 ? 0 : int((BrindleTime::Get() - GetPlayerAgeInClanDateTime()).TotalDays());
}

void PlayerData::ReadClanDataFromBson(const BSONObject& document) {
    // A key that is missing or of another type leaves its field as it was. The cast lets the same
    // helper fill fields of other types from an Int32.
    const auto number = [&](const char* key, auto& field) {
        const BSONValue* value = document.Find(key);
        if (value && value->valueType() == BSONValue::ValueType::Int32)
            field = std::remove_reference_t<decltype(field)>(value->int32Value());
    };
    const auto text = [&](const char* key, std::string& field) {
        const BSONValue* value = document.Find(key);
        if (value && value->valueType() == BSONValue::ValueType::String) field = value->stringValue();
    };
    number("cMR", clanMemberRank), number("cF", clanFaction);
    text("cN", clanName), text("cT", clanTag);
    number("cID", clanId);
    // Needs the id read just before. Both levels start at 1 in case the document lacks them, and
    // the next reads overwrite that, so this can't move further down.
    if (IsInClan()) currentClanLevel = clanMemberLevel = 1;
    number("cL", currentClanLevel), number("cmL", clanMemberLevel), number("cXP", clanMemberXP);
    number("ct", totalClanMemberXP), number("cG", totalClanMemberGems), number("cJ", clanJoinTimeEpoch);
}
