// Recurring quests, those of the first days, and the quest lines of characters. The client shows what it is told here,
// and asks for prizes.
#include "base/Numbers.h"
#include "localserver/Gains.h"
#include "localserver/Options.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Clans.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/Friends.h"
#include "model/config/rules/Clans.h"
#include "model/config/rules/PlayerRules.h"
#include "model/data/QuestGivers.h"
#include "model/player/InventoryDataFactory.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"
#include "model/world/ShuffleBag.h"

namespace {
using Slots = std::array<DailyQuestHolder, 3>;

// Daily quests, and the personal ones of clan members: the same but for their names.
struct Kind {
    const char *start, *progress, *claim, *discard;
    Slots PlayerQuestState::*slots;
    const DailyQuestList& patterns;
    void (PlayerData::*take)(std::shared_ptr<DailyQuest> quest, int slot);
    void (PlayerData::*leave)(int slot);
    bool (*wasRecent)(const PlayerData& player, const std::string& id);
};
const Kind daily{"SdQ",
                 "UdQ",
                 "CdQ",
                 "DdQ",
                 &PlayerQuestState::dailyQuests,
                 DailyQuestGiver::questList,
                 &PlayerData::AddDailyQuest,
                 &PlayerData::DiscardDailyQuest,
                 [](const PlayerData& player, const std::string& id) {
                     return std::ranges::count(player.previousThreeDailyQuestIds, id) > 0;
                 }};
const Kind clan{"ScQp",
                "UcQp",
                "CcQp",
                "DcQp",
                &PlayerQuestState::clanQuestsPersonal,
                ClanQuestPersonalGiver::questList,
                &PlayerData::AddClanQuestPersonal,
                &PlayerData::DiscardClanQuestPersonal,
                [](const PlayerData& player, const std::string& id) {
                    return std::ranges::count(player.previousClanQuestPersonalIds, ParseInt32(id).value_or(0)) > 0;
                }};

int SlotIn(const BSONObject& request) {
    const int slot = request[NetStrings::QuestIDKey].int32Value();
    if (slot < 0 || slot >= int(std::tuple_size_v<Slots>)) throw BSONError("there is no such quest slot");
    return slot;
}

// --- Taking one

std::string wantedQuest;
bool SetWanted(const std::string& id) {
    wantedQuest = id;
    return !id.empty();
}
const ServerOption ENTRY{"quest ID", "the robot offers that quest from dailyquests.tsv first", SetWanted};

bool IsRecent(const DailyQuest& quest, const PlayerData& player, const Kind& kind) {
    const auto has = [&](const DailyQuestHolder& slot) {
        return slot.currentQuest && slot.currentQuest->ID == quest.ID;
    };
    return std::ranges::any_of(player.*kind.slots, has) || kind.wasRecent(player, quest.ID);
}

template <const Kind& kind>
void AnswerStart(Session& session, const BSONObject& request) {
    const int slot = SlotIn(request);
    PlayerData& player = session.account->record;
    const Slots& slots = player.*kind.slots;
    const DailyQuestHolder& holder = slots[std::size_t(slot)];
    if (holder.currentQuest || holder.nextTimeSlotIsAvailable > BrindleTime::Get()) return;
    const bool canMakeFriends = CanMakeNewFriends(session);
    ShuffleBag<int> fitting;
    std::optional<int> wanted;
    for (int i = 0; i < int(kind.patterns.quests.size()); i++) {
        DailyQuest quest = *kind.patterns.quests[std::size_t(i)];
        quest.targetPlayerData = &player;
        if (IsRecent(quest, player, kind)) continue;
        if (quest.ID == wantedQuest) wanted = i;
        // Nobody is asked for things that they already have, or to make friends when there is nobody to befriend.
        const bool isPossible = canMakeFriends || quest.Step()->extraArgs != ExtraArgsType::Add_Friend;
        if (quest.IsFor(player) && isPossible && !quest.IsQuestCompleted()) fitting.Add(i, quest.weight);
    }
    if (!wanted && fitting.IsEmpty()) return;
    const int drawn = wanted ? *wanted : fitting.Next();
    (player.*kind.take)(kind.patterns.GetQuest(drawn), slot);
    session.account->isChanged = true;
    session.Send(Message(kind.start).Add(NetStrings::QuestIDKey, drawn).Add(NetStrings::IndexKey, slot));
}

template <const Kind& kind>
void AnswerDiscard(Session& session, const BSONObject& request) {
    const int slot = SlotIn(request);
    (session.account->record.*kind.leave)(slot);
    session.account->isChanged = true;
    session.Send(Message(kind.discard).Add(NetStrings::QuestIDKey, slot));
}

// --- The prize: the client gives itself what the answer names

int GivePrize(Session& session, DailyQuest& quest, BSONObject& answer) {
    PlayerData& player = session.account->record;
    const QuestPrize prize = quest.DrawPrize();
    answer.Set(NetStrings::QuestPrizeType, std::int32_t(prize.kind));
    answer.Set(NetStrings::QuestPrizeAmount, prize.amount);
    answer.Set("XP", quest.GetXPGiven(player));
    if (!prize.item.IsNone()) answer.Set(NetStrings::QuestPrizeItem, InventoryKey::InventoryKeyToInt(prize.item));
    if (const auto record = InventoryDataFactory::SpawnDataClassForEnum(prize.item.blockType))
        answer.Set(NetStrings::InventoryDataKey, record->GetAsBSON());
    return GiveReward(session, [&] { quest.CompleteAndClaimPrize(player, &answer); });
}
bool MayClaim(DailyQuest& quest, const PlayerData& player) {
    return quest.IsQuestCompleted() && quest.CanPlayerClaimPrize(player) == PickUpResult::All;
}

template <const Kind& kind>
void AnswerClaim(Session& session, const BSONObject& request) {
    const std::string id = request[NetStrings::QuestIDKey].stringValue();
    PlayerData& player = session.account->record;
    Slots& slots = player.*kind.slots;
    const auto slot = std::ranges::find_if(
        slots, [&](const DailyQuestHolder& holder) { return holder.currentQuest && holder.currentQuest->ID == id; });
    BSONObject answer = Message(kind.claim).Add(NetStrings::QuestIDKey, std::int32_t(slot - slots.begin()));
    if (slot == slots.end() || !MayClaim(*slot->currentQuest, player)) {
        answer.Set(NetStrings::ErrorReason, "the quest isn't done, or its prize finds no room");
        return session.Send(answer);
    }
    const std::shared_ptr<DailyQuest> quest = slot->currentQuest;
    const bool isOver = quest->IsAtLastStep();
    const int experience = GivePrize(session, *quest, answer);
    if (isOver) {
        (player.*kind.leave)(int(slot - slots.begin()));  // the next one takes as long as after a discarded one
        answer.Set("DT", slot->nextTimeSlotIsAvailable.ticks);
    }
    session.Send(answer);
    if (isOver && quest->isClanQuest && player.IsInClan())
        ClanChat::Tell(session, Clan::Of(session), *session.account, ClanEvent::QuestCompleted,
                       {"CLAN_NEWS_QUEST", session.account->name, quest->name});
    if (isOver) CountDeed(session, {ExtraArgsType::Daily_Quest, 1, {}, id});
    CountDeed(session, {ExtraArgsType::CollectXP, experience});
}

void AnswerTutorialClaim(Session& session, const BSONObject& request) {
    const std::string id = request[NetStrings::QuestIDKey].stringValue();
    PlayerData& player = session.account->record;
    DailyQuest* quest = player.GetTutorialQuest(id);
    BSONObject answer = Message("CtQ");
    if (!quest || !MayClaim(*quest, player)) {
        answer.Set(NetStrings::ErrorReason, "the quest isn't done, or its prize finds no room");
        return session.Send(answer);
    }
    answer.Set(NetStrings::QuestIDKey, id);
    const QuestPrize prize = quest->DrawPrize();  // each of them has only one
    answer.Set(NetStrings::QuestPrizeType, std::int32_t(prize.kind));
    answer.Set(NetStrings::QuestPrizeAmount, prize.amount);
    answer.Set("XP", quest->GetXPGiven(player));
    const int experience = GiveReward(session, [&] { player.CompleteTutorialQuest(id); });
    session.Send(answer);
    CountDeed(session, {ExtraArgsType::CollectXP, experience});
}

// --- Counting

void SendProgress(Session& session, const char* id, int slot, const DailyQuest& quest, bool isTutorial = false) {
    const DailyQuestStep* step = quest.Step();
    session.Send(Message(id)
                     .Add(NetStrings::QuestIDKey, slot)
                     .Add(NetStrings::QuestPhaseKey, quest.currentStep)
                     .Add(NetStrings::QuestPhaseStatus, step ? step->currentAmount : 0)
                     .AddIf(isTutorial, NetStrings::tutorialState, true));
}
void CountForSlots(Session& session, const Kind& kind, const QuestDeed& deed) {
    Slots& slots = session.account->record.*kind.slots;
    for (int i = 0; i < int(slots.size()); i++) {
        const auto& quest = slots[std::size_t(i)].currentQuest;
        if (quest && quest->UpdateTracking(deed)) SendProgress(session, kind.progress, i, *quest);
    }
}

// A quest to see a world also counts if the player is already there.
template <const Kind& kind>
void AnswerLook(Session& session, const BSONObject&) {
    if (session.room) CountForSlots(session, kind, {ExtraArgsType::Explore, 1, {}, session.room->world.worldName});
}

// --- Quest lines of characters

void AnswerStory(Session& session, const BSONObject& request) {
    const QuestGiver* giver = QuestGivers::GetQuestGiver(request[NetStrings::QuestIDKey].stringValue());
    if (!giver || session.account->record.IsQuestStarted(giver->ID)) return;
    session.account->record.StartQuest(giver->ID, giver->GetQuestlineLength());
    session.account->record.StartQuestNextPhase(giver->ID);
    session.account->isChanged = true;
}
void AnswerStoryDiscarded(Session& session, const BSONObject& request) {
    session.account->isChanged |= session.account->record.DiscardQuest(request[NetStrings::QuestIDKey].stringValue());
}
// Without a phase the answer is a refusal.
void AnswerPhase(Session& session, const BSONObject& request) {
    constexpr int phaseIsDone = 1;
    PlayerData& player = session.account->record;
    const QuestGiver* giver = QuestGivers::GetQuestGiver(request[NetStrings::QuestIDKey].stringValue());
    const int reached = giver ? player.GetCurrentQuestPhase(giver->ID) : -1;
    const QuestGiverPhase* phase = giver ? giver->GetPhaseInfo(reached) : nullptr;
    const bool isDone =
        phase && request[NetStrings::QuestPhaseKey].int32Value() == reached &&
        std::ranges::all_of(phase->completeRequirements, [&](const QuestItem& item) { return item.IsMet(player); }) &&
        phase->HasRoomForPrize(player);
    if (!isDone) return session.Send(Message("CQp"));
    for (const QuestItem& item : phase->completeRequirements)
        if (!item.Key().IsNone()) session.account->Remove(item.Key(), item.amount);
    const int experience = GiveReward(session, [&] { phase->GivePrize(player); });
    player.StartQuestNextPhase(giver->ID);
    session.Send(Message("CQp").Add(NetStrings::QuestPhaseKey, phaseIsDone).Add("XP", phase->xpGiven));
    CountDeed(session, {ExtraArgsType::CollectXP, experience});
}

const RequestTable ENTRY{
    {"SdQ", AnswerStart<daily>},   {"CdQ", AnswerClaim<daily>},        {"DdQ", AnswerDiscard<daily>},
    {"EdQ", AnswerLook<daily>},    {"ScQp", AnswerStart<clan>},        {"CcQp", AnswerClaim<clan>},
    {"DcQp", AnswerDiscard<clan>}, {"EcQp", AnswerLook<clan>},         {"CtQ", AnswerTutorialClaim},
    {"QSt", AnswerStory},          {"QDiscard", AnswerStoryDiscarded}, {"CQp", AnswerPhase}};
}  // namespace

void CountDeed(Session& session, const QuestDeed& deed) {
    CountForSlots(session, daily, deed);
    CountForSlots(session, clan, deed);
    const auto& first = session.account->record.tutorialQuests;
    for (int i = 0; i < int(first.size()); i++)
        if (first[std::size_t(i)]->UpdateTracking(deed)) SendProgress(session, "UdQ", i, *first[std::size_t(i)], true);
    session.account->isChanged = true;
    CountForAchievements(session, deed);
}
