#include "localserver/Portrait.h"

#include <algorithm>

#include "localserver/Room.h"
#include "model/requests/Message.h"
#include "model/requests/NetStrings.h"

bool Portrait::IsHiding(const PlayerData& player) {
    return player.IsAdminOnGhostMode() || player.IsAdminOnUndercoverMode();
}
std::string Portrait::NameInLists(const Account& account) {
    return account.record.IsAdminOnUndercoverMode() ? account.record.GetAdminsNameOnUndercoverMode() : account.name;
}
std::string Portrait::NameOf(const Account& account) {
    const bool isNameless = account.record.IsAdminOnGhostMode() && !account.record.IsAdminOnUndercoverMode();
    return isNameless ? "Invisible" : NameInLists(account);
}
bool Portrait::IsThereFor(const Session& session, const Session& other) {
    const PlayerData& record = other.account->record;
    const bool areTogether = session.room && session.room == other.room;
    return session.account->record.IsStaff() || !IsHiding(record) || (areTogether && !record.IsAdminOnGhostMode());
}

BSONObject Portrait::Of(const Session& session, Arrival arrival) {
    const PlayerData& record = session.account->record;
    const bool isDisguised = record.IsAdminOnUndercoverMode();  // an ordinary player, as far as anybody can tell
    std::vector<std::int32_t> spots, perks;
    for (const BlockType type : record.hotSpotsBlockTypes) spots.push_back(std::int32_t(type));
    for (const PerksType perk : record.activePerks) perks.push_back(std::int32_t(perk));
    Message portrait("AnP");
    portrait.Add("U", record.playerId)
        .Add(NetStrings::Username, NameOf(*session.account))
        .Add(NetStrings::PosX, double(session.position.x))
        .Add(NetStrings::PosY, double(session.position.y))
        .Add("a", session.animation)
        .Add("d", session.direction)
        .Add("spots", spots)
        .Add("D", record.GetItemDurability(InventoryKey(record.hotSpotsBlockTypes[AnimationHotSpots::TopArmItem])))
        .Add("familiar", record.familiarBlockType)
        .Add("familiarName", record.familiarName)
        .Add("isFamiliarMaxLevel", record.isFamiliarMaxLevel)
        .Add(NetStrings::playerInfoGenderKey, record.gender)
        .Add("skin", record.skinColorIndex)
        .Add("skinBO", record.skinColorIndexBeforeOverride)
        .Add("faceAnim", record.defaultFaceAnimationIndex)
        .Add(NetStrings::PlayerInfoCountryCodeKey, std::int32_t(record.countryCode))
        .Add(NetStrings::XPLevelIDKey, record.xpLevel)
        .Add(NetStrings::IsVIP, record.IsPlayerCurrentlyVIP())
        .Add("pAPewf", perks)
        .Add(NetStrings::PlayerAdminStatusKey, isDisguised ? AdminStatus::None : record.playerAdminStatus)
        .Add("playerCostumeType", record.playerCostumeType)
        .Add("playerCostumeEndTime", record.playerCostumeEndTime.ticks)
        .Add("pBf", record.playerBuffType)
        .Add("pBfE", record.playerBuffEndTime.ticks)
        .Add("pCI", isDisguised ? 0 : record.clanId)
        .Add("pCmR", isDisguised ? ClanMemberRank() : record.clanMemberRank)
        .Add("F", isDisguised ? ClanFaction() : record.clanFaction)
        .Add("pCn", isDisguised ? "" : record.clanName)
        .Add("pCt", isDisguised ? "" : record.clanTag)
        .Add("inPortal", arrival == Arrives)
        .Add(NetStrings::StatusIcon, session.statusIcon);
    if (record.adminWantsToEditWorld && !isDisguised) portrait.Add(NetStrings::PlayerAdminEditModeKey, true);
    for (const PortraitPart* part : Entered<PortraitPart>::All()) part->add(session, portrait);
    return portrait;
}

void Portrait::TellOthers(const Session& session, Arrival arrival) {
    if (session.isInside && !session.account->record.IsAdminOnGhostMode())
        session.room->SendToAll(Of(session, arrival), &session);
}

// Staff who have switched off news of bans are only told that the player has left.
void Portrait::TellDeparture(const Session& session, DepartureNews::How how) {
    if (!session.isInside) return;
    for (Session* other : session.room->players) {
        if (other == &session) continue;
        const auto told = other->account->record.IsAdminShowingKickBanInfo() ? how : DepartureNews::ByThemselves;
        other->SendFromRoom(Message(DepartureNews{session.account->id, told}));
    }
}

std::int32_t Portrait::CountIn(const Room* room) {
    const auto isSeen = [](const Session* each) { return !each->account->record.IsAdminOnGhostMode(); };
    return room ? std::int32_t(std::ranges::count_if(room->players, isSeen)) : 0;
}
