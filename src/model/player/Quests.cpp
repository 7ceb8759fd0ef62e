// Daily quests, the personal ones of clan members, and the quest lines of NPCs.
#include "base/Numbers.h"
#include "base/Settings.h"
#include "model/bson/BSONFields.h"
#include "model/config/Device.h"
#include "model/config/rules/PlayerRules.h"
#include "model/data/DailyQuest.h"
#include "model/data/QuestGivers.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerPresenter.h"
#include "model/player/QuestLines.h"
#include "model/player/RecordValues.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"

namespace {
constexpr std::size_t mostRecentQuests = 5;

bool IsCompleted(const std::shared_ptr<DailyQuest>& quest) { return quest && quest->IsQuestCompleted(); }

using Slots = std::array<DailyQuestHolder, 3>;
bool Has(const Slots& slots, int slot) { return slot >= 0 && std::size_t(slot) < slots.size(); }

// A quest that is still running isn't replaced.
void Take(Slots& slots, int slot, std::shared_ptr<DailyQuest> quest, PlayerData& record) {
    std::shared_ptr<DailyQuest>& current = slots[std::size_t(slot)].currentQuest;
    if (!current || IsCompleted(current)) current = std::move(quest);
    current->targetPlayerData = &record;
}
template <class Id>
void Remember(std::vector<Id>& recent, Id id) {
    recent.push_back(std::move(id));
    if (recent.size() > mostRecentQuests) recent.erase(recent.begin());
}
bool SetStatus(Slots& slots, int slot, int step, int progress) {
    if (!Has(slots, slot) || !slots[std::size_t(slot)].currentQuest) return false;
    const auto quest = slots[std::size_t(slot)].currentQuest;
    const bool wasCompleted = IsCompleted(quest);
    quest->SetCurrentProgress(step, progress);
    return !wasCompleted && IsCompleted(quest);
}
void Discard(Slots& slots, int slot, int hours) {
    if (Has(slots, slot)) slots[std::size_t(slot)] = {BrindleTime::Get() + TimeSpan::FromHours(hours), nullptr};
}

bool HasCompletedOne(const Slots& slots) {
    return std::any_of(slots.begin(), slots.end(), [](const auto& slot) { return IsCompleted(slot.currentQuest); });
}
bool HasFreeOne(const Slots& slots) {
    return std::any_of(slots.begin(), slots.end(), [](const DailyQuestHolder& slot) {
        return !slot.currentQuest && slot.nextTimeSlotIsAvailable < BrindleTime::Get();
    });
}

std::string IdOf(const DailyQuest& quest, const std::string&) { return quest.ID; }
std::int32_t IdOf(const DailyQuest& quest, std::int32_t none) { return ParseInt32(quest.ID).value_or(none); }

// The document contains the ids of the quests in the slots, with `none` for an empty slot.
template <class Id>
void SlotFields(BSONFields& fields, Slots& slots, const char* timesKey, const char* idsKey, const Id& none,
                std::shared_ptr<DailyQuest> (*find)(const Id&), PlayerData& record) {
    std::vector<std::int64_t> times;
    std::vector<Id> ids;
    if (!fields.IsReading())
        for (const DailyQuestHolder& slot : slots) {
            times.push_back(slot.nextTimeSlotIsAvailable.ticks);
            ids.push_back(slot.currentQuest ? IdOf(*slot.currentQuest, none) : none);
        }
    fields(timesKey, times)(idsKey, ids);
    for (std::size_t i = 0; i < slots.size(); i++) {
        if (fields.IsReading()) {
            slots[i] = {};
            if (i < times.size()) slots[i].nextTimeSlotIsAvailable = TimeOfTicks(times[i]);
            if (i < ids.size()) slots[i].currentQuest = find(ids[i]);
        }
        if (const auto& quest = slots[i].currentQuest) {
            quest->targetPlayerData = &record;
            quest->Fields(fields);
        }
    }
}
}  // namespace

void Quest::StartNextPhase() {
    if (currentPhaseState == PhaseState::Ended) return;
    phase++;
    const bool isOver = currentPhaseState == PhaseState::OnGoing && phase > maxPhaseCount;
    currentPhaseState = isOver ? PhaseState::Ended : PhaseState::OnGoing;
}

// ------------------------------------------------------------------------------------------------------------- slots

void PlayerData::AddDailyQuest(std::shared_ptr<DailyQuest> quest, int slot) {
    if (!quest || !Has(dailyQuests, slot)) return;
    Remember(previousThreeDailyQuestIds, quest->ID);
    Take(dailyQuests, slot, std::move(quest), *this);
}
void PlayerData::AddClanQuestPersonal(std::shared_ptr<DailyQuest> quest, int slot) {
    const auto id = quest ? ParseInt32(quest->ID) : std::nullopt;
    if (!id || !Has(clanQuestsPersonal, slot)) return;
    Remember(previousClanQuestPersonalIds, *id);
    Take(clanQuestsPersonal, slot, std::move(quest), *this);
}
bool PlayerData::SetQuestStatus(int slot, int step, int progressValue) {
    return SetStatus(dailyQuests, slot, step, progressValue);
}
bool PlayerData::SetClanQuestPersonalStatus(int slot, int step, int progressValue) {
    return SetStatus(clanQuestsPersonal, slot, step, progressValue);
}
void PlayerData::DiscardDailyQuest(int slot) { Discard(dailyQuests, slot, ConfigData::GetQuestHourLimit(this)); }
void PlayerData::DiscardClanQuestPersonal(int slot) {
    Discard(clanQuestsPersonal, slot, ConfigData::GetClanQuestPersonalHourLimit(this));
}

// --------------------------------------------------------------------------------------------- what is worth a look

bool PlayerData::IsTutorialQuestNotificationNeeded() const {
    if (isTutorialQuestsCompleted || tutorialQuests.empty()) return false;
    return !tutorialQuestNotificationShownThisSession ||
           std::any_of(tutorialQuests.begin(), tutorialQuests.end(), IsCompleted);
}

// The tutorial's last quest sends the player to the daily ones.
bool PlayerData::IsDailyQuestNotificationNeededForTutorial(bool npcNotification) const {
    const auto left = GetTutorialQuests();
    const DailyQuestStep* step = left.size() == 1 ? left[0]->Step() : nullptr;
    return step && step->extraArgs == ExtraArgsType::Daily_Quest && !(npcNotification && IsCompleted(left[0]));
}

bool PlayerData::IsDailyQuestNotificationNeeded(bool npcNotification) const {
    return IsDailyQuestNotificationNeededForTutorial(npcNotification) || HasCompletedOne(dailyQuests) ||
           (isTutorialQuestsCompleted && HasFreeOne(dailyQuests));
}

bool PlayerData::IsClanQuestPersonalNotificationNeeded() const {
    const bool hasQuestBot = Settings::Device().GetInt(ConfigData::clanQuestBotExistsKey) == 1;
    return IsInClan() && hasQuestBot && (HasCompletedOne(clanQuestsPersonal) || HasFreeOne(clanQuestsPersonal));
}

bool PlayerData::IsVantoraStationQuestHighlightNeeded() const {
    return StaticPlayer::playerData && StaticPlayer::playerData->isTutorialQuestsCompleted &&
           (IsTutorialQuestNotificationNeeded() || IsDailyQuestNotificationNeeded(false));
}

// ------------------------------------------------------------------------------------------------------- quest lines

namespace {
template <class Quests>
auto FindQuest(Quests& quests, const std::string& id) -> decltype(quests.data()) {
    const auto found = std::find_if(quests.begin(), quests.end(), [&](const Quest& quest) { return quest.id == id; });
    return found == quests.end() ? nullptr : &*found;
}
}  // namespace

bool PlayerData::IsQuestStarted(const std::string& id) const { return FindQuest(currentQuests, id); }
PhaseState PlayerData::QuestPhaseState(const std::string& id) const {
    const Quest* quest = FindQuest(currentQuests, id);
    if (!quest) return PhaseState::WaitingToStart;
    return quest->phase >= quest->maxPhaseCount ? PhaseState::Ended : quest->currentPhaseState;
}
PhaseState PlayerData::StartQuestNextPhase(const std::string& id) {
    Quest* quest = FindQuest(currentQuests, id);
    if (!quest) return PhaseState::Ended;
    quest->StartNextPhase();
    return quest->currentPhaseState;
}
void PlayerData::StartQuest(const std::string& id, int phaseCount) {
    if (!IsQuestStarted(id)) currentQuests.push_back({id, Clamped<std::int16_t>(phaseCount)});
}
int PlayerData::GetCurrentQuestPhase(const std::string& id) const {
    const Quest* quest = FindQuest(currentQuests, id);
    return quest ? quest->phase : -1;
}
bool PlayerData::DiscardQuest(const std::string& id) {
    const Quest* quest = FindQuest(currentQuests, id);
    if (quest) currentQuests.erase(currentQuests.begin() + (quest - currentQuests.data()));
    return quest;
}

bool PlayerData::IsQuestNotificationNeeded() const {
    if (IsTutorialQuestNotificationNeeded() || IsDailyQuestNotificationNeeded(false) ||
        IsClanQuestPersonalNotificationNeeded())
        return true;
    return std::any_of(currentQuests.begin(), currentQuests.end(), [&](const Quest& quest) {
        const QuestGiver* giver = QuestGivers::GetQuestGiver(quest.id);
        const QuestGiverPhase* phase = giver && !giver->isSimpleQuest ? giver->GetPhaseInfo(quest.phase) : nullptr;
        return phase && quest.currentPhaseState == PhaseState::OnGoing && phase->IsReadyToGoOn(*this);
    });
}

// ---------------------------------------------------------------------------------------------------------- document

std::vector<Quest> ReadQuestLines(const std::vector<std::string>& lines, const std::vector<std::int32_t>& phases) {
    if (phases.size() < lines.size()) throw BSONError("a quest line has no phase");
    std::vector<Quest> quests;
    for (std::size_t i = 0; i < lines.size(); i++)
        if (const QuestGiver* giver = QuestGivers::GetQuestGiver(lines[i]))
            quests.push_back({lines[i], Clamped<std::int16_t>(giver->GetQuestlineLength()),
                              Clamped<std::int16_t>(std::max(phases[i], 1)), PhaseState::OnGoing});
    return quests;
}

void PlayerData::QuestFields(BSONFields& fields) {
    std::vector<std::string> lines;
    std::vector<std::int32_t> phases;
    for (const Quest& quest : currentQuests) {
        lines.push_back(quest.id);
        phases.push_back(quest.phase);
    }
    auto count = std::int32_t(currentQuests.size());
    fields("questListCountKey", count)("questCurrentIDKey", lines)("questCurrentPhaseKey", phases);
    fields("previousThreeDailyQuestIdsKey", previousThreeDailyQuestIds)("CQ3", previousClanQuestPersonalIds);

    if (count > std::ssize(lines) || count > std::ssize(phases))
        throw BSONError("there are fewer quests than their count says");
    lines.resize(std::size_t(std::max(count, 0)));
    if (fields.IsReading()) currentQuests = ReadQuestLines(lines, phases);
    SlotFields<std::string>(
        fields, dailyQuests, "dailyQuestNextAvailListKey", "dailyQuestIdListKey", "",
        [](const std::string& id) { return DailyQuestGiver::questList.FindQuest(id); }, *this);
    SlotFields<std::int32_t>(
        fields, clanQuestsPersonal, "CQn", "CQi", 0,
        [](const std::int32_t& id) {
            return id < 1 ? nullptr : ClanQuestPersonalGiver::questList.FindQuest(std::to_string(id));
        },
        *this);
}
