// The tower: a fire rises through it, and players who are faster open the boxes above it.
#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/world/WorldController.h"
#include "features/runs/Challenges.h"
#include "features/runs/Pursuer.h"
#include "features/runs/Runs.h"
#include "model/config/Functions.h"
#include "model/config/Process.h"
#include "model/config/rules/Npcs.h"
#include "model/config/text/TextManager.h"
#include "model/requests/HarmRequests.h"
#include "model/requests/NetStrings.h"
#include "model/requests/QuestRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

using namespace MessageReading;
using Record = HalloweenTowerClientSpecialData;

namespace {
constexpr auto event = WorldRandomEventType::HalloweenTower;
std::string payment;

// --- The fire

Ref<Pursuer> fire;

void DieByFire() {
    Player& player = *LocalAvatar();
    player.KillPlayer(BlockType::None);
    NimbusAnalyticsHelper::TrackPlayerDyingInHalloweenTower("HalloweenFire");
    OutgoingMessages::SendDeathByColliderMessage(player.currentPlayerMapPoint);
}
const Pursuer::Kind fireKind{.rises = true,
                             .burns = true,
                             .lead = -0.15f,
                             .picture = "effects/TowerFire",
                             .clip = "SFX/tower_fire",
                             .color = Color::FromBytes(232, 120, 40),
                             .volume = Functions::GetFakeLava3DVolumeFactorByDistance,
                             .caught = DieByFire,
                             .arrived = [] { AudioManager::Tell(&AudioManager::StopEventMusic); }};

// The first row above the walls, from where a tower may end.
int RowsOf(const World& world) {
    int row = std::min(40, world.worldSizeY);
    const auto isEmpty = [&] {
        return world.GetBlockType({0, row}) == BlockType::None &&
               world.GetBlockBackgroundType({0, row}) == BlockType::None;
    };
    while (row < world.worldSizeY && !isEmpty()) row++;
    return row;
}

void PlayMusic(float soundSeconds) {
    const int track = ConfigData::GetMusicIndexFromWorldRandomEventType(event);
    if (track > 0) AudioManager::Tell(&AudioManager::PlayEventMusic, track, soundSeconds / 10, event);
}

// --- The server's messages. If its clock can't be right, the start follows from the wait that it names

DateTime StartIn(const std::vector<std::int64_t>& values) {
    constexpr double likely = 60;
    const DateTime now = BrindleTime::Get(), start = DateTime::FromTicks(values.at(1));
    if (std::abs((start - now).TotalSeconds()) < likely || values.size() < 3) return start;
    return now.AddSeconds(double(values[2]) / 1000);
}

void GetReady(const std::vector<std::int64_t>& values) {
    if (values.size() < 6) return;
    const DateTime start = StartIn(values);
    Runs::ShowBanner(Runs::Sign::GetReady, float((start - BrindleTime::Get()).TotalSeconds()));
    if (fire) fire->Begin(Chase::Told(start, std::span(values).subspan(3)));
    NimbusAnalyticsHelper::TrackHalloweenTowerStart();
}

void TakePhase(const std::vector<std::int64_t>& values) {
    if (values.empty()) return;
    switch (values[0]) {
        case Record::WaitsForPlayers:
            Runs::ShowBanner(Runs::Sign::WaitingForPlayers,
                             values.size() < 3 ? 0 : float((StartIn(values) - BrindleTime::Get()).TotalSeconds()));
            break;
        case Record::GetsReady: GetReady(values); break;
        case Record::FireStops:
            if (fire) fire->ForceStop();
            break;
        case Record::TowerEnds:
            AudioManager::Tell(&AudioManager::StopEventMusic);
            AudioManager::Play(SoundType::HalloweenTowerEnd);
            Runs::ShowBanner(Runs::Sign::Complete, 2.5f);
            break;
        default: break;
    }
}

void AnswerPayment(const BSONObject&) {
    if (!payment.empty()) OutgoingMessages::SendQuestPaymentMethodMessage(payment);
}
const MessageTable ENTRY{{"QP", Needs::Nothing, AnswerPayment}};

// --- Its end

void Report(Runs::End& end) {
    const Record* run = Runs::RecordOf<Record>();
    end.hasNothingToShow = !run;
    if (!run) return;
    const int percentage = run->GetPlayerCompletionPercentage();
    NimbusAnalyticsHelper::TrackHalloweenTowerEnd(percentage > 99, percentage, int(run->accessedBoxes.size()));
    end.failure = run->accessedBoxes.empty();
    shownChallenge = {.title = Text("BLACK_TOWER_RESULTS"),
                      .host = "cards/QuestNPC.3",
                      .leftText = Text("NO_PRIZES_COLLECTED"),
                      .rightText = Text("BETTER_LUCK_NEXT_TIME"),
                      .prizes = run->accessedBoxes,
                      .percentage = percentage,
                      .exitExperience = run->exitXPBonus};
}

const Runs::Kind kind{
    .world = WorldType::HalloweenTower,
    .makeRecord = Runs::Make<Record>,
    .startSound = SoundType::HalloweenTowerStart,
    .started = PlayMusic,
    .secondsEarly = 0.5f,
    .startSeconds = 1,
    .results = Screen::ChallengeResultsUI,
    .opensAtOnce = true,
    .report = Report,
    .secondsOfSuccess = 12,
    .secondsOfFailure = 12,
    .home = {.returns = false, .world = WorldType::Igor, .entryPoint = ConfigData::halloweencastlePortalEntryPointID}};
}  // namespace

void Runs::EnterTower(const std::string& newPayment) {
    payment = newPayment;
    NimbusAnalyticsHelper::SetHalloweenTowerStartPaymentMethod(payment);
    Join(WorldType::HalloweenTower);
}

void Runs::HandleTower(const BSONObject& message) {
    if (Kind::Current() != &kind) return;
    if (const BSONValue* starts = message.Find(NetStrings::WorldRandomEventStartStop)) {
        if (!starts->boolValue()) ShowResultsUI(false, "");
    } else if (const BSONValue* values = message.Find(NetStrings::WorldRandomEventValueUpdate)) {
        TakePhase(values->int64ListValue());
    } else if (const BSONValue* figures = message.Find(NetStrings::WorldClientSpecialData)) {
        Me().worldClientSpecialData = kind.makeRecord();
        Me().worldClientSpecialData->InitializeEventData(figures->int32ListValue());
    }
}

void Runs::InstantiateHalloweenTowerFire() {
    const World& world = CurrentWorld();
    Node* node = Node::Create("HalloweenTowerFire", ControllerHelper::worldController->node);
    fire = node->AddComponent<Pursuer>();
    fire->kind = &fireKind;
    fire->Place(-2 * tileSize, tileSize * (float(RowsOf(world)) - 10.5f));
}
