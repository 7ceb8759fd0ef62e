// The laboratory: room after room opens when its enemies have fallen, and a boss waits in the last.
#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/world/WorldController.h"
#include "features/enemies/Enemies.h"
#include "features/runs/Challenges.h"
#include "features/runs/Runs.h"
#include "model/config/EnemyTypes.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/Prizes.h"
#include "model/requests/NetStrings.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace LaboratoryRun {
using Run = SecretBaseLaboratoryClientSpecialData;

std::string Shown(TimeSpan time) { return TextManager::ParseTimespan(time, 2, false, false, true, true); }

// The boss comes out from behind them.
void OpenDoors() {
    AudioManager::Play(SoundType::LabBossRoomDoorOpen);
    for (const BlockType door :
         {BlockType::LabHangarDoor1, BlockType::LabHangarDoor2, BlockType::LabHangarDoor3, BlockType::LabHangarDoor4})
        for (const Vector2i p : CurrentWorld().GetMapPointsOfBlockType(door))
            ControllerHelper::worldController->ActivateSpriteAnimation(p);
}
void Install(const BSONObject&) {
    AIEnemies::bossComes.Remove(ControllerHelper::worldController);
    AIEnemies::bossComes.Add(ControllerHelper::worldController, OpenDoors);
}

void Start(const BSONObject& message) {
    if (Run* run = Runs::RecordOf<Run>(); run && message.ContainsKey(NetStrings::friendIDs))
        run->SetValidPlayers(message[NetStrings::friendIDs].stringListValue());
    const std::string from = StaticPlayer::GetLastWorldBeforeTeleportString();
    NimbusAnalyticsHelper::TrackSecretBaseLaboratoryStart();
    MetriskAnalytics::TrackSecretBaseLaboratoryStart(from, ConfigData::IsDynamicWorld(from));
    AudioManager::Play(SoundType::ActivateLabExitPortal);
    Runs::ShowStart();
}

void Lose(const BSONObject& message) {
    if (!Runs::IsAboutMe(message)) return;
    const BSONValue* time = message.Find(NetStrings::Timestamp);
    Runs::ShowResultsUI(true, time ? Shown(TimeSpan{time->int64Value()}) : Text("N_A"));
}

// The results are shown once all boxes of the last room have been opened.
void Complete(const BSONObject& message) {
    Run* run = Runs::RecordOf<Run>();
    if (const BSONValue* time = message.Find(NetStrings::Timestamp); run && time)
        run->completionTimeInSeconds = int(TimeSpan{time->int64Value()}.TotalSeconds());
    if (Runs::IsPast(message)) return;
    BossHealthBar::Hide();
    Runs::ShowBanner(Runs::Sign::Complete);
    if (run) Me().GiveExperience(run->exitXPBonus);
}

void OpenRoom(const BSONObject&) {
    Runs::ShowBanner(Runs::Sign::RoomOpened);
    AudioManager::Play(SoundType::ActivateLabExitPortal);
    if (Run* run = Runs::RecordOf<Run>()) run->roomsReached++;
}

void CountDown(const BSONObject& message) {
    Runs::ShowTimer(message);
    AudioManager::Play(SoundType::LabTopNotification);
}

void CountKill(const BSONObject& message) {
    Runs::EndEnemy(message);
    Run* run = Runs::RecordOf<Run>();
    if (!run || !message.ContainsKey("XP")) return;
    run->xpCollected += Prizes::WithClanBonus(Me(), message["XP"].int32Value());
    run->enemiesKilled++;
    run->localPlayerKills += message.ContainsKey("TID") && Runs::IsAboutMe(message);
}

void MeetBoss(const BSONObject& message) {
    Runs::ShowBanner(Runs::Sign::Boss);
    AudioManager::Play(SoundType::DefeatTheBoss);
    if (const int health = Get(message, NetStrings::HealthBarValue, 0); health > 0)
        BossHealthBar::SetBossHealthBarValues(AIEnemyType::LaboratoryBoss, health, health);
}

void Report(Runs::End& end) {
    const Run* run = Runs::RecordOf<Run>();
    end.hasNothingToShow = !run;
    if (!run) return;
    const int boxes = int(run->accessedBoxes.size());
    AudioManager::Play(end.failure ? SoundType::LabEndFail : SoundType::LabEndSuccess);
    NimbusAnalyticsHelper::TrackSecretBaseLaboratoryEnd(!end.failure, boxes);
    end.failure = boxes == 0;
    const int limit = CurrentWorld().playerMaxDeathsCount;
    MetriskAnalytics::TrackSecretBaseLaboratoryEnd(
        end.failure ? "death" : "success", {.deaths = limit - Me().GetLivesLeft(limit),
                                            .kills = run->localPlayerKills,
                                            .teamSize = int(run->players.size()),
                                            .roomReached = run->roomsReached,
                                            .xpGained = run->xpCollected + (end.failure ? 0 : run->exitXPBonus)});
    shownChallenge = {.title = Text("SECRET_LAB_RESULTS"),
                      .host = "ui/runs/Doctor",
                      .leftText = Text("NO_PRIZES_COLLECTED"),
                      .rightText = Text("I_DARE_YOU_TO_RETRY"),
                      .extraInfo = Text("TIME_USED") + ":\n<#72D3EB>" + end.extraInfo + "</color>",
                      .prizes = run->accessedBoxes,
                      .percentage = run->totalEnemies > 0 ? 100 * run->enemiesKilled / run->totalEnemies : 0,
                      .exitExperience = run->exitXPBonus,
                      .experience = run->xpCollected};
}

const Runs::Kind ENTRY{.world = WorldType::SecretBaseLaboratory,
                       .number = Run::number,
                       .makeRecord = Runs::Make<Run>,
                       .steps = {{Run::Installed, Install},
                                 {Run::Started, Start},
                                 {Run::Lost, Lose},
                                 {Run::Finished, Complete},
                                 {Run::RoomOpened, OpenRoom},
                                 {Run::CountsDown, CountDown},
                                 {Run::Killed, CountKill},
                                 {Run::BossCame, MeetBoss}},
                       .startSound = SoundType::LabStart,
                       .results = Screen::ChallengeResultsUI,
                       .report = Report};
}  // namespace LaboratoryRun
