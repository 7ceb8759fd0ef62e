// What members see of their clan, and what makes it grow: gems, experience, levels.
#include <algorithm>

#include "localserver/Portrait.h"
#include "localserver/RequestTable.h"
#include "localserver/answers/Clans.h"
#include "model/config/rules/Clans.h"
#include "model/config/text/NameValidity.h"
#include "model/data/EventDates.h"
#include "model/items/SmallRecords.h"
#include "model/player/PlayerFaceData.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"

namespace {
// --- Lists

void AddFacts(Message& answer, const Clan& clan) {
    answer.Add(NetStrings::clanName, clan.name)
        .Add(NetStrings::WorldNameKey, clan.world)
        .Add(NetStrings::clanInfo, clan.info)
        .Add(NetStrings::clanLevel, clan.level)
        .Add(NetStrings::clanFaction, clan.faction)
        .Add(NetStrings::clanXPProgress, clan.xp)
        .Add(NetStrings::clanGemProgress, clan.gems);
}

ByteArray FaceOf(const PlayerData& player) {
    PlayerFaceData face;
    face.gender = player.gender;
    face.skinColorIndex = player.skinColorIndex;
    face.defaultFaceAnimationIndex = player.defaultFaceAnimationIndex;
    face.hotSpotsBlockTypes = player.hotSpotsBlockTypes;
    return face.Bytes();
}

void AddMembers(Message& answer, const Clan& clan, Server& server) {
    std::vector<std::int32_t> numbers, faceSizes;
    std::vector<std::string> names;
    ByteArray faces;
    for (const std::string& id : clan.members) {
        const auto account = server.FindReadableAccount(id);
        if (!account) continue;
        const PlayerData& member = account->record;
        const std::int32_t isOnline = server.FindSession(id) && member.showOnlineStatus && !Portrait::IsHiding(member);
        numbers.insert(numbers.end(), {std::int32_t(member.clanMemberRank), member.clanMemberLevel, isOnline});
        names.insert(names.end(), {id, account->name});
        const ByteArray face = FaceOf(member);
        faceSizes.push_back(std::int32_t(face.size()));
        Append(faces, face);
    }
    answer.Add(NetStrings::Success, true)
        .Add(NetStrings::clanMemberRawInts, numbers)
        .Add(NetStrings::clanMemberIDsNames, names)
        .Add(NetStrings::clanMemberFaceMetaData, faceSizes)
        .Add(NetStrings::clanMemberFaces, faces);
}

template <bool withFacts, bool withMembers>
void AnswerLists(Session& session, const BSONObject& request) {
    const Clan clan = Clan::Of(session);
    Message answer(request["ID"].stringValue());
    if (withFacts) AddFacts(answer, clan);
    if (withMembers) AddMembers(answer, clan, session.server);
    session.Send(answer);
}

void AnswerStatistics(Session& session, const BSONObject& request) {
    const Clan clan = Clan::Of(session);
    const auto account = session.server.FindAccount(request["TuID"].stringValue());
    const bool isAllowed = account && account->record.clanId == clan.id &&
                           ConfigData::IsClanMemberInfoLookUpAllowedForClanMemberRank(
                               session.account->record.clanMemberRank, account->record.clanMemberRank);
    Message answer("CmIR");
    answer.Add(NetStrings::Success, isAllowed);
    if (isAllowed) {
        const PlayerData& member = account->record;
        answer.Add(NetStrings::ExperienceTotal, member.totalClanMemberXP)
            .Add("XP", member.clanMemberXP)
            .Add(NetStrings::GemAmountTotal, member.totalClanMemberGems)
            .Add(NetStrings::TimeInDays, member.GetPlayerAgeInClanInDays());
    }
    session.Send(answer);
}

void AnswerInfo(Session& session, const BSONObject& request) {
    Clan clan = Clan::Of(session);
    std::string info = request[NetStrings::clanInfo].stringValue();
    Message answer("CIEdit");
    if (!ConfigData::IsClanInfoEditAllowedForClanMemberRank(session.account->record.clanMemberRank))
        return session.Send(answer.Add(NetStrings::Success, false).Add(NetStrings::ErrorReason, "NO_RIGHTS"));
    if (ClanValidator::ValidateClanInfo(info) != NameValidity::Ok)
        return session.Send(
            answer.Add(NetStrings::Success, false).Add(NetStrings::ErrorReason, "INPUT_VALIDITY_INVALID"));
    clan.info = info;
    clan.Keep(session.server);
    session.Send(answer.Add(NetStrings::Success, true).Add(NetStrings::clanInfo, info));
    ClanChat::Tell(session, clan, *session.account, ClanEvent::InfoEdited,
                   {"CLAN_NEWS_INFO", session.account->name, info});
}

// --- Gems and levels. Nobody gives more than is missing.

void AnswerGemDonation(Session& session, const BSONObject& request) {
    Clan clan = Clan::Of(session);
    PlayerData& member = session.account->record;
    const std::int32_t missing = std::max(0, ConfigData::GetClanGemRequirementForLevel(clan.level + 1) - clan.gems);
    const std::int32_t amount =
        std::clamp(request[NetStrings::GemAmount].int32Value(), 0, std::min(missing, int(member.gems)));
    const bool isPaid = amount == 0 || member.UseGemsIfPossible(amount) == UseResult::Success;
    if (isPaid && amount > 0) {
        clan.gems += amount;
        clan.Keep(session.server);
        member.totalClanMemberGems += amount;
        session.account->isChanged = true;
        ClanChat::Tell(session, clan, *session.account, ClanEvent::GemsDonated,
                       {"CLAN_NEWS_GEMS", session.account->name, std::to_string(amount)});
    }
    session.Send(Message("ClanGemDonate")
                     .Add(NetStrings::Success, isPaid)
                     .Add(NetStrings::GemAmount, amount)
                     .Add(NetStrings::GemAmountTotal, amount)
                     .Add(NetStrings::clanGemProgress, clan.gems));
}

// Updates the totem in the clan's world, even if nobody is there.
void RaiseTotem(Server& server, const Clan& clan) {
    Room& room = server.OpenRoom(clan.world, BasicWorldBiome::Forest);
    for (const Vector2i p : room.world.GetMapPointsOfBlockType(BlockType::ClanTotem)) {
        if (auto* totem = As<ClanTotemData>(room.world.GetWorldItemData(p))) totem->level = clan.level;
        room.TellItem(p);
    }
}

void AnswerLevel(Session& session, const BSONObject&) {
    Clan clan = Clan::Of(session);
    const std::int32_t next = clan.level + 1;
    const std::string& asking = session.account->id;
    const bool isDone = ConfigData::IsClanLevelUpAllowedForClanMemberRank(session.account->record.clanMemberRank) &&
                        ConfigData::GetMaxClanMembers(next) > 0 &&
                        clan.xp >= ConfigData::GetClanXPRequirementForLevel(next) &&
                        clan.gems >= ConfigData::GetClanGemRequirementForLevel(next);
    if (!isDone) return session.Send(Message("ClanLevelUp").Add("U", asking).Add(NetStrings::Success, false));
    clan.level = next;
    clan.xp = clan.gems = 0;
    clan.Keep(session.server);
    for (const std::string& id : clan.members) {
        const auto member = session.server.FindReadableAccount(id);
        if (!member) continue;
        member->record.currentClanLevel = next;
        member->isChanged = true;
    }
    clan.SendToMembers(session.server, Message("ClanLevelUp")
                                           .Add("U", asking)
                                           .Add(NetStrings::Success, true)
                                           .Add(NetStrings::clanID, clan.id)
                                           .Add(NetStrings::clanLevel, next));
    RaiseTotem(session.server, clan);
    ClanChat::Tell(session, clan, *session.account, ClanEvent::ClanLevelUp, {"CLAN_NEWS_LEVEL", std::to_string(next)});
}

void AnswerMemberLevel(Session& session, const BSONObject&) {
    const Clan clan = Clan::Of(session);
    PlayerData& member = session.account->record;
    const std::int32_t next = member.clanMemberLevel + 1;
    const bool isDone =
        member.IsClanMemberLevelUpAvailable() &&
        member.UseGemsIfPossible(ConfigData::GetClanPersonalGemCostForLevel(next)) == UseResult::Success;
    if (isDone) {
        member.clanMemberLevel = next;
        member.clanMemberXP = 0;
        session.account->isChanged = true;
    }
    session.Send(Message("ClanMLevelUp")
                     .Add(NetStrings::Success, isDone)
                     .Add(NetStrings::clanID, clan.id)
                     .Add(NetStrings::clanLevel, member.clanMemberLevel));
    if (isDone)
        ClanChat::Tell(session, clan, *session.account, ClanEvent::PlayerLevelUp,
                       {"CLAN_NEWS_MEMBER_LEVEL", session.account->name, std::to_string(next)});
}

// Members get gems on each day that they play, more on higher levels.
void GiveClansGems(Session& session, const BSONObject&) {
    PlayerData& member = session.account->record;
    const DateTime now = BrindleTime::Get();
    const bool isDue = member.IsInClan() && member.nextClanGemBonusGiveAwayClaimTime <= now;
    const int factor = EventDates::IsEventActiveWithRunningEventsCheck(WorldRandomEventType::ClanGemBoost) ? 2 : 1;
    const int gems = factor * ConfigData::GetClanDailyGemBonusFromMemberLevel(member.GetClanMemberLevel());
    if (isDue) {
        member.nextClanGemBonusGiveAwayClaimTime = now.AddDays(1);
        member.AddGems(gems);
        session.account->isChanged = true;
    }
    session.Send(
        Message("CGemB").AddIf(!isDue, NetStrings::ErrorReason, "late").AddIf(isDue, NetStrings::GemAmount, gems));
}

const RequestTable ENTRY{{"CMDR", AnswerLists<true, false>},
                         {"CML", AnswerLists<false, true>},
                         {"CMDM", AnswerLists<true, true>},
                         {"CmIR", AnswerStatistics},
                         {"CIEdit", AnswerInfo},
                         {"ClanGemDonate", AnswerGemDonation},
                         {"ClanLevelUp", AnswerLevel},
                         {"ClanMLevelUp", AnswerMemberLevel},
                         {"CGemB", GiveClansGems}};
}  // namespace
