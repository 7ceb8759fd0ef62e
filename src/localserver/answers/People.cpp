// What players know of each other beyond their looks: what they are busy with, how far they have come, their perks.
#include "localserver/Portrait.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/SessionClock.h"
#include "localserver/answers/Bans.h"
#include "localserver/answers/Clans.h"
#include "model/player/InventoryRecords.h"
#include "model/player/PerkData.h"
#include "model/requests/Message.h"
#include "model/requests/NetStrings.h"
#include "model/requests/SocialRequests.h"
#include "model/transport/BrindleTime.h"

namespace {
void AnswerStatus(Session& session, const BSONObject& request) {
    const int icon = request[NetStrings::StatusIcon].int32Value();
    if (!session.room || icon < 0 || icon > int(StatusIconType::CardGame)) return;
    session.statusIcon = icon;
    session.Relay(request);
}

void AnswerNameUpdate(Session& session, const BSONObject&) {
    if (!session.isInside) return;
    const PlayerData& record = session.account->record;
    const bool isDisguised = record.IsAdminOnUndercoverMode(), showsClan = record.IsInClan() && !isDisguised;
    session.Relay(Message("PlayerNameUpdate")
                      .Add(NetStrings::Username, Portrait::NameOf(*session.account))
                      .Add(NetStrings::PlayerInfoCountryCodeKey, std::int32_t(record.countryCode))
                      .Add(NetStrings::IsVIP, record.IsPlayerCurrentlyVIP())
                      .AddIf(!isDisguised, NetStrings::PlayerAdminStatusKey, record.playerAdminStatus)
                      .AddIf(showsClan, NetStrings::clanMemberRank, record.clanMemberRank)
                      .AddIf(showsClan, NetStrings::clanFaction, record.clanFaction));
}

// Tells others when a player becomes a VIP, whether by the shop, a wheel or a quest.
void TellVIP(Session& session) {
    struct Known {
        explicit Known(const Session& session) : isVIP(session.account->record.IsPlayerCurrentlyVIP()) {}
        bool isVIP;
    };
    const PlayerData& record = session.account->record;
    const bool isVIP = record.IsPlayerCurrentlyVIP(), wasVIP = std::exchange(session.Of<Known>().isVIP, isVIP);
    if (isVIP && !wasVIP && session.isInside && !Portrait::IsHiding(record))
        session.room->SendToAll(Message("VIPEndTimeChanged").Add("U", record.playerId));
}
const SessionClock ENTRY{TellVIP};

// --- Facts about others

// Only the number, as each client has its own language.
std::string DaysSince(DateTime time) {
    return std::to_string(std::max(0, int((BrindleTime::Get() - time).TotalDays())));
}

std::string StatusOf(const PlayerData& player, bool isDisguised) {
    static constexpr const char* staff[] = {"", "Mod", "Admin", "Influencer"};
    const auto rank = std::size_t(isDisguised ? AdminStatus::None : player.playerAdminStatus);
    const std::string status = rank < std::size(staff) ? staff[rank] : "";
    if (player.IsPlayerCurrentlyVIP()) return status + "VIP";
    return status.empty() ? "Regular" : status;
}

// The last six facts, which are for staff: other clients drop them. Only admins see what a player owns.
void AddFactsForStaff(std::vector<std::string>& facts, const Account& account, const Session& session) {
    const PlayerData &asking = session.account->record, &record = account.record;
    const bool isAdmin = asking.IsPlayerCurrentlyAdmin();
    facts.push_back(isAdmin && record.IsPlayerCurrentlyVIP() ? "VIP" : "");
    facts.push_back(isAdmin ? std::to_string(record.gems) : "");
    for (const std::vector<std::string>& each : PenaltiesOf(session.server, record.playerId))
        facts.push_back(asking.IsStaff() ? std::to_string(each.size() / 2) : "");
}

void AnswerPlayerInfo(Session& session, const BSONObject& request) {
    const std::string id = request["U"].stringValue();
    const auto account = session.server.FindAccount(id);
    if (!account) return;
    const PlayerData& record = account->record;
    const PlayerData& asking = session.account->record;
    const bool isDisguised = record.IsAdminOnUndercoverMode() && !asking.IsStaff();
    std::vector<std::string> facts{std::to_string(record.xpLevel),
                                   std::to_string(record.experienceLevel),
                                   StatusOf(record, isDisguised),
                                   DaysSince(record.accountAge),
                                   std::to_string(record.achievementState.GetTotalAchievementsClaimed()),
                                   std::to_string(record.GetStatistic(StatisticsKey::QuestsCompleted))};
    if (record.IsInClan() && !isDisguised)
        facts.insert(facts.end(),
                     {record.clanName, record.clanTag, Clan::Of(session.server, record).world,
                      std::to_string(record.currentClanLevel), std::to_string(int(record.clanMemberRank))});
    if (const FamiliarInventoryData* familiar = record.GetFamiliarData(record.familiarBlockType))
        facts.insert(facts.end(),
                     {familiar->name, std::to_string(int(record.familiarBlockType)),
                      DaysSince(DateTime::FromTicks(familiar->dateOfBirthTicks)), std::to_string(familiar->level)});
    AddFactsForStaff(facts, *account, session);
    Message answer("QPi");
    answer.Add(NetStrings::QueryResult, facts);
    // Clients rely on the order of the lists, so staff get all of them, even empty ones.
    if (asking.IsStaff()) {
        const auto penalties = PenaltiesOf(session.server, id);
        constexpr const char* keys[] = {NetStrings::QueryResult1, NetStrings::QueryResult2, NetStrings::QueryResult3,
                                        NetStrings::QueryResult4};
        for (std::size_t i = 0; i < std::size(keys); i++) answer.Add(keys[i], penalties[i]);
    }
    session.Send(answer.Add("TuID", id));
}

void AnswerPlayerLevel(Session& session, const BSONObject& request) {
    const std::string id = request["U"].stringValue();
    Message answer("QPl");
    if (const auto account = session.server.FindAccount(id))
        answer.Add("U", id).Add(NetStrings::XPLevelIDKey, account->record.xpLevel);
    session.Send(answer);
}

// --- Perks

void TellPerk(Session& session, const char* id, PerksType perk, bool isDone, int slot) {
    const BSONObject news = Message(id)
                                .Add("U", session.account->id)
                                .Add("PfeT", perk)
                                .Add(NetStrings::Success, isDone)
                                .Add(NetStrings::IndexKey, slot);
    if (isDone && session.isInside) return session.room->SendToAll(news);
    session.Send(news);
}

void AnswerActivatePerk(Session& session, const BSONObject& request) {
    PlayerData& record = session.account->record;
    const auto perk = PerksType(request["PfeT"].int32Value());
    const int slot = request[NetStrings::IndexKey].int32Value();
    // A perk that is already there must be removed first, as that has its price.
    const bool isAllowed = slot >= 0 && record.GetPerkAtIndex(slot) == PerksType::NONE &&
                           PerkData::GetPerkXPLevelRequirement(perk) <= record.xpLevel;
    const bool isDone = isAllowed && record.ActivatePerk(perk, true, slot) == slot;
    if (isDone) session.account->isChanged = true;
    TellPerk(session, "ADP", perk, isDone, slot);
}

void AnswerDeactivatePerk(Session& session, const BSONObject& request) {
    PlayerData& record = session.account->record;
    const auto perk = PerksType(request["PfeT"].int32Value());
    const int price = record.HasFreePerkRemoval() ? 0 : PerkData::GetPerkUnlockRediDorePrice();
    const int slot = record.GetIndexOfPerk(perk);
    const bool isDone = slot >= 0 && record.CanPlayerAffordRediDorePrice(price);
    if (isDone) {
        record.ActivatePerk(perk, false);
        record.bc -= price;
        session.account->isChanged = true;
    }
    TellPerk(session, "DPerk", perk, isDone, slot);
}

const RequestTable ENTRY{{"PSicU", AnswerStatus},       {"PlayerNameUpdate", AnswerNameUpdate},
                         {"QPi", AnswerPlayerInfo},     {"QPl", AnswerPlayerLevel},
                         {"APerk", AnswerActivatePerk}, {"DPerk", AnswerDeactivatePerk}};
}  // namespace
