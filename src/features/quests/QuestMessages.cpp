// The server's messages about repeating quests. The server has already updated the player's record; this updates the
// client's copy, and refreshes open screens.
#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/view/ParticleManager.h"
#include "client/world/WorldController.h"
#include "features/quests/QuestPieces.h"
#include "features/rewards/Rewards.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/RecordValues.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/QuestRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
constexpr auto daily = RepeatingQuestsType::DailyQuest, clan = RepeatingQuestsType::ClanQuestPersonal;

int SlotIn(const BSONObject& message, const char* key = NetStrings::QuestIDKey) {
    const int slot = message[key].int32Value();
    if (slot < 0 || std::size_t(slot) >= Me().dailyQuests.size()) throw BSONError("there is no such quest slot");
    return slot;
}
template <RepeatingQuestsType type>
DailyQuestHolder& Holder(int slot) {
    return (type == daily ? Me().dailyQuests : Me().clanQuestsPersonal)[std::size_t(slot)];
}

void LookAgain() {
    questsChanged.Call();
    Characters::RefreshNews();
    if (GameplayUI* hud = ControllerHelper::gameplayUI) hud->ShowQuestNotification(Me().IsQuestNotificationNeeded());
}

template <RepeatingQuestsType type>
void Track(const char* action, const DailyQuest& quest) {
    using namespace NimbusAnalyticsHelper;
    const bool isCompleted = std::string_view(action) == "completed";
    if (type == clan) {
        isCompleted ? TrackClanQuestPersonalCompleted(quest.name) : TrackClanQuestPersonalDiscarded(quest.name);
        MetriskAnalytics::TrackClanQuests(action, quest);
    } else {
        isCompleted ? TrackDailyQuestCompleted(quest.name) : TrackDailyQuestDiscarded(quest.name);
        MetriskAnalytics::TrackDailyQuests(action, quest);
    }
}

// --- Taken, and in progress

// A quest that was taken at the board is explained at once.
template <RepeatingQuestsType type>
void HandleStarted(const BSONObject& message) {
    const int slot = SlotIn(message, NetStrings::IndexKey), index = message[NetStrings::QuestIDKey].int32Value();
    const auto& patterns = type == daily ? DailyQuestGiver::questList : ClanQuestPersonalGiver::questList;
    const std::shared_ptr<DailyQuest> quest = patterns.GetQuest(index);
    if (!quest) throw BSONError("there is no such quest");
    type == daily ? Me().AddDailyQuest(quest, slot) : Me().AddClanQuestPersonal(quest, slot);
    LookAgain();
    RootUI* screens = ControllerHelper::rootUI;
    if (!screens || screens->GetTopMostMenuItem() != Screen::DailyGuestGiverUI) return;
    DailyQuestNPCUI::SetTargetQuest(quest, type);
    DailyQuestNPCUI::forceShowInfo = true;
    DailyQuestNPCUI::blackVeilLayer = 1;
    screens->Open(Screen::DailyQuestNPCUI);
}

template <RepeatingQuestsType type>
void HandleProgress(const BSONObject& message) {
    const int slot = message[NetStrings::QuestIDKey].int32Value(),
              step = message[NetStrings::QuestPhaseKey].int32Value(),
              progress = message[NetStrings::QuestPhaseStatus].int32Value();
    const bool isTutorial = type == daily && Get(message, NetStrings::tutorialState, false);
    const bool isDoneNow = isTutorial      ? Me().SetTutorialQuestStatus(slot, step, progress)
                           : type == daily ? Me().SetQuestStatus(slot, step, progress)
                                           : Me().SetClanQuestPersonalStatus(slot, step, progress);
    if (isDoneNow) {
        AudioManager::Play(SoundType::DailyQuestCompletedNotification);
        const auto& quest = isTutorial ? Me().tutorialQuests[std::size_t(slot)] : Holder<type>(slot).currentQuest;
        if (GameplayUI* hud = ControllerHelper::gameplayUI) hud->GetAchievementNotification()->ShowWhenPossible(quest);
    }
    LookAgain();
}

template <RepeatingQuestsType type>
void HandleDiscarded(const BSONObject& message) {
    const int slot = SlotIn(message);
    if (const auto quest = Holder<type>(slot).currentQuest) Track<type>("discarded", *quest);
    type == daily ? Me().DiscardDailyQuest(slot) : Me().DiscardClanQuestPersonal(slot);
    LookAgain();
}

// --- Done

void ShowPrize(const BSONObject& message, PopupEvent afterwards = {}) {
    const int amount = Get(message, NetStrings::QuestPrizeAmount, 0), experience = Get(message, "XP", 0),
              promised = Get(message, NetStrings::InventoryStackFULL, amount);
    RewardOffer offer{.reward = RewardClaimType::Gems,
                      .amount = amount,
                      .topic = Text("QUEST_PRIZE"),
                      .description = Text("CONGRATULATIONS"),
                      .positiveText = Text("CLAIM"),
                      .positiveAction = std::move(afterwards),
                      .hasFanfare = true,
                      .xp = experience};
    switch (PrizeType(Get(message, NetStrings::QuestPrizeType, 0))) {
        case PrizeType::InventoryItem:
            offer.reward = RewardClaimType::Item;
            offer.item = Item(message, NetStrings::QuestPrizeItem);
            offer.isCut = promised != amount;
            offer.description += "\n" + (offer.isCut ? Text("NO_SPACE_FOR_FULL_REWARD",
                                                            {std::to_string(amount), std::to_string(promised)})
                                                     : Text("HERES_QUEST_REWARD"));
            break;
        case PrizeType::VIP: offer.reward = RewardClaimType::VIP; break;
        case PrizeType::REDIDORE: offer.reward = RewardClaimType::RediDores; break;
        case PrizeType::XP: offer.reward = RewardClaimType::XP, offer.amount = experience, offer.xp = 0; break;
        default: break;
    }
    GenericClaimPopupUI::Show(std::move(offer));
}

// The answer to a claim ends the wait, whatever it says. A refused one gives nothing.
bool IsGranted(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    if (RootUI* screens = ControllerHelper::rootUI) screens->Close(Screen::DailyQuestNPCUI);
    if (!message.ContainsKey(NetStrings::ErrorReason)) return true;
    LogInfo("the quest's prize was refused: {}", message[NetStrings::ErrorReason].stringValue());
    return false;
}

template <RepeatingQuestsType type>
void HandleCompleted(const BSONObject& message) {
    if (!IsGranted(message)) return;
    DailyQuestHolder& holder = Holder<type>(SlotIn(message));
    const std::shared_ptr<DailyQuest> quest = holder.currentQuest;
    if (!quest) return;
    if (quest->IsAtLastStep()) Track<type>("completed", *quest);
    quest->CompleteAndClaimPrize(Me(), &message);
    if (message.ContainsKey("DT")) holder = {TimeOfTicks(message["DT"].int64Value()), nullptr};
    LookAgain();
    ShowPrize(message);
}

// The characters with the first quests have nothing more to do here.
void SendTutorialQuestGiversAway() {
    WorldController* controller = ControllerHelper::worldController;
    if (!controller || !controller->world) return;
    for (const Vector2i place : std::vector(controller->world->GetMapPointsOfBlockType(BlockType::TutorialQuestNPC))) {
        ParticleManager::Play("Arrival", WorldController::ConvertMapPointToWorldPoint(place));
        AudioManager::Play(SoundType::SummonDisappear, controller->DistanceFromPlayer(place));
        controller->world->SetBlock(BlockType::None, place);
        controller->ChangeBlock(place);
    }
}

void HandleTutorialQuestCompleted(const BSONObject& message) {
    const bool isGranted = IsGranted(message);
    if (!message.ContainsKey(NetStrings::QuestIDKey)) return;  // with an id it is done, even if the prize was refused
    Me().CompleteTutorialQuest(message[NetStrings::QuestIDKey].stringValue());
    LookAgain();
    const PopupEvent afterwards = Me().isTutorialQuestsCompleted ? SendTutorialQuestGiversAway : PopupEvent();
    if (isGranted)
        ShowPrize(message, afterwards);
    else if (afterwards)
        afterwards();
}

const MessageTable ENTRY{
    {"SdQ", Needs::Nothing, HandleStarted<daily>},        {"UdQ", Needs::Nothing, HandleProgress<daily>},
    {"DdQ", Needs::Nothing, HandleDiscarded<daily>},      {"CdQ", Needs::Nothing, HandleCompleted<daily>},
    {"ScQp", Needs::Nothing, HandleStarted<clan>},        {"UcQp", Needs::Nothing, HandleProgress<clan>},
    {"DcQp", Needs::Nothing, HandleDiscarded<clan>},      {"CcQp", Needs::Nothing, HandleCompleted<clan>},
    {"CtQ", Needs::Nothing, HandleTutorialQuestCompleted}};
}  // namespace

void DailyQuest::EvaluateQuests(ExtraArgsType deed) {
    const PlayerData* me = StaticPlayer::playerData;
    if (!me) return;
    const auto ask = [deed](const auto& slots, void (*evaluate)(const std::string& questId)) {
        for (const DailyQuestHolder& slot : slots) {
            const DailyQuestStep* step = slot.currentQuest ? slot.currentQuest->Step() : nullptr;
            if (step && step->extraArgs == deed) evaluate(slot.currentQuest->ID);
        }
    };
    ask(me->dailyQuests, OutgoingMessages::EvaluateDailyQuest);
    ask(me->clanQuestsPersonal, OutgoingMessages::EvaluateClanQuestPersonal);
}
