// A jet race: racers flee along a track from a giant saw. The server counts tokens and times; each client judges
// whether the saw has caught its own player.
#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/hud/NotificationController.h"
#include "client/world/WorldController.h"
#include "engine/scene/Clock.h"
#include "features/runs/Pursuer.h"
#include "features/runs/Runs.h"
#include "model/config/Functions.h"
#include "model/requests/HarmRequests.h"
#include "model/requests/NetStrings.h"
#include "model/transport/BrindleTime.h"
#include "model/world/PositionConversions.h"

using namespace MessageReading;

namespace JetRun {
using Record = JetRaceClientSpecialData;

// ------------------------------------------------------------------------------------------------------------ the saw

Ref<Pursuer> saw;
double nextWarning = 0;

void WarnOfSaw(float lead) {
    constexpr float near = 6.5f;
    constexpr double pause = 2;
    if (lead > near || Clock::time < nextWarning || !ControllerHelper::notificationController) return;
    nextWarning = Clock::time + pause;
    ControllerHelper::notificationController->MakeLargeNotificationAtLocalPlayer(NotificationType::HurryUp);
}

void DieBySaw() {
    Player& player = *LocalAvatar();
    player.KillPlayer(BlockType::None);
    OutgoingMessages::SendDeathByColliderMessage(player.currentPlayerMapPoint);
}

const Pursuer::Kind sawKind{.lead = tileSize,
                            .picture = "effects/RaceSaw",
                            .clip = "SFX/race_saw",
                            .color = Color::FromBytes(22, 18, 30),
                            .volume = Functions::GetFakeJetRaceSaw3DVolumeFactorByDistance,
                            .follow = WarnOfSaw,
                            .caught = DieBySaw,
                            .arrived = [] { AudioManager::Play(SoundType::JetRaceSawStop); }};

void StartSaw(const std::vector<std::int64_t>& times) {
    if (!saw || times.size() < 5) return;
    constexpr double firstWarning = 12;  // seconds after the start
    const DateTime start = DateTime::FromTicks(times[1]);
    saw->Begin(Chase::Told(start, std::span(times).subspan(2)));
    nextWarning = Clock::time + (start - BrindleTime::Get()).TotalSeconds() + firstWarning;
}

// ----------------------------------------------------------------------------------------------- the server's messages

bool IsOnRentedMount() {
    return Me().hotSpotsBlockTypes[AnimationHotSpots::Mount] == BlockType::MountFlyingPropellerWooden;
}

void Install(const BSONObject&) {
    const Record* race = Runs::RecordOf<Record>();
    if (saw && race) saw->Place(tileSize * float(race->sawStartX), tileSize * (float(race->finishLineX) - 0.5f));
}

void Start(const BSONObject& message) {
    Record* race = Runs::RecordOf<Record>();
    if (race && message.ContainsKey(NetStrings::friendIDs))
        race->SetValidPlayers(message[NetStrings::friendIDs].stringListValue());
    if (Runs::IsPast(message)) return;
    Me().StartNewJetRace();
    if (!race) return;
    const int number = Me().jetRaceDailyRunsCount;
    NimbusAnalyticsHelper::TrackJetRaceStart(race->practiceMode, IsOnRentedMount(), number);
    MetriskAnalytics::TrackInAppPurchase("JetRace" + std::to_string(number), "jetRaceEntry", 1,
                                         Get(message, NetStrings::GemAmount, 0), "Gem");
}

void Lose(const BSONObject& message) {
    if (Record* race = Runs::RecordOf<Record>(); race && message.ContainsKey(NetStrings::Timestamp))
        race->EventPlayerDied(message["TID"].stringValue(), message[NetStrings::Timestamp].int64Value(),
                              {Get(message, "Mp1X", 0), 0});
    if (Runs::IsAboutMe(message)) Runs::ShowResultsUI(true, "");
}

void Finish(const BSONObject& message) {
    Record* race = Runs::RecordOf<Record>();
    const bool isMine = Runs::IsAboutMe(message);
    if (!Get(message, NetStrings::Success, false)) {
        if (isMine && race) race->localPlayerFinished = false;  // hasn't crossed the line yet
        return;
    }
    if (race && message.ContainsKey(NetStrings::Timestamp))
        race->EventPlayerComplete(message["TID"].stringValue(), message[NetStrings::Timestamp].int64Value());
    if (!isMine) return;
    Runs::TakeReward(message);
    Runs::ShowResultsUI(false, "");
}

void CountDown(const BSONObject& message) {
    const std::vector<std::int64_t> times = message[NetStrings::Timestamp].int64ListValue();
    if (times.empty() || (times[0] != Record::WaitsForPlayers && times[0] != Record::GetsReady)) return;
    Runs::ShowTimer(message);
    if (times[0] == Record::GetsReady) StartSaw(times);
}

void CountTokens(const BSONObject& message) {
    Record* race = Runs::RecordOf<Record>();
    if (!race || !message.ContainsKey(NetStrings::BlockType)) return;
    const BlockType token = Block(message, NetStrings::BlockType);
    const int amount = message[NetStrings::Amount].int32Value();
    race->AddPlayerCoins(message["TID"].stringValue(), token, amount);
    if (Runs::IsAboutMe(message) && !Runs::IsPast(message))
        Me().AddItemToInventory({token, InventoryItemType::Consumable}, amount);
}

void PlayMusic(float soundSeconds) {
    constexpr int track = 23;
    AudioManager::Tell(&AudioManager::PlayEventMusic, track, soundSeconds / 10, WorldRandomEventType::None);
}

void Report(Runs::End&) {
    const Record* race = Runs::RecordOf<Record>();
    if (!race) return;
    const Record::PlayerStats* own = race->GetLocalPlayerStats();
    const bool hasFinished = own && own->finished;
    const int percentage = own ? own->GetCompletionPercentage() : 0, coins = own ? own->coinsCollected : 0;
    NimbusAnalyticsHelper::TrackJetRaceEnd(race->practiceMode, IsOnRentedMount(), Me().jetRaceDailyRunsCount,
                                           hasFinished, percentage, coins);
}

const Runs::Kind ENTRY{.world = WorldType::JetRace,
                       .number = Record::number,
                       .makeRecord = Runs::Make<Record>,
                       .steps = {{Record::Installed, Install},
                                 {Record::Started, Start},
                                 {Record::Lost, Lose},
                                 {Record::Finished, Finish},
                                 {Record::CountsDown, CountDown},
                                 {Record::TookTokens, CountTokens}},
                       .startSound = SoundType::JetRaceStart,
                       .counterSound = SoundType::JetRaceCounter,
                       .started = PlayMusic,
                       .results = Screen::JetRaceResultsUI,
                       .report = Report,
                       .secondsOfSuccess = 0,  // the ranking may still change
                       .secondsOfFailure = 0,
                       .home = {.world = WorldType::Hangar}};
}  // namespace JetRun

void Runs::InstantiateJetRaceSaw() {
    Node* node = Node::Create("JetRaceSaw", ControllerHelper::worldController->node);
    JetRun::saw = node->AddComponent<Pursuer>();
    JetRun::saw->kind = &JetRun::sawKind;
    if (RecordOf<JetRun::Record>()) JetRun::Install({});  // if the server was faster
}
