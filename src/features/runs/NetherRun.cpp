// A run through the nether: find all keys, and the exit opens.
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/ui/hud/NotificationController.h"
#include "client/world/WorldController.h"
#include "features/enemies/Enemies.h"
#include "features/runs/Nether.h"
#include "features/runs/Runs.h"
#include "model/config/rules/Faces.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/Prizes.h"
#include "model/requests/NetStrings.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace NetherRun {
using Record = NetherWorldClientSpecialData;

Record* Run() { return Runs::RecordOf<Record>(); }
NetherPlayer PlayerIn(const BSONObject& message) { return Nether::PlayerOf(message["TID"].stringValue()); }

NetherPlayer Making(NetherPlayer player, AnimationNames face) {
    player.looks.defaultFaceAnimationIndex = ConfigData::GetIndexOfFaceAnimation(face);
    return player;
}
std::string Gems(int amount) {
    return fmt::format("<#61FF4DFF>+{}</color> {}", amount, TextManager::GetCurrencyText(Currency::Gem, amount));
}
void ShowGemsAt(const BSONObject& message, int gems) {
    if (!message.ContainsKey(NetStrings::PosX) || !ControllerHelper::notificationController) return;
    ControllerHelper::notificationController->MakeAIEnemyGemsCollectedNotification(
        WorldController::ConvertMapPointToWorldPoint(MapPoint(message)), std::to_string(gems));
}

void Install(const BSONObject&) { Nether::ForgetPlayers(); }

void Start(const BSONObject& message) {
    if (Record* run = Run(); run && message.ContainsKey(NetStrings::friendIDs)) {
        run->SetValidPlayers(message[NetStrings::friendIDs].stringListValue());
        for (const auto& [id, stats] : run->playerStats) Nether::PlayerOf(id);  // keeps the names of players who leave
    }
    Runs::ShowStart();
    NimbusAnalyticsHelper::TrackNetherStart();
    MetriskAnalytics::TrackNetherStart(StaticPlayer::netherWorldEntryPoint);
}

void TakeGems(const BSONObject& message) {
    if (const int gems = Get(message, NetStrings::GemAmountTotal, 0); gems > 0) Me().AddGems(gems);
}
void Lose(const BSONObject& message) {
    if (!Runs::IsAboutMe(message)) return;
    TakeGems(message);
    Runs::ShowResultsUI(true, "");
}
void Finish(const BSONObject& message) {
    if (!Runs::IsAboutMe(message)) {
        const NetherPlayer player = PlayerIn(message);
        if (Record* run = Run()) run->EventPlayerComplete(player.id, 0);
        if (Runs::IsPast(message)) return;
        return Nether::Tell({"PLAYER_FINISHED", Making(player, AnimationNames::FaceDevastated), ""});
    }
    LoadingScreenController::HideLoading();
    if (!Runs::IsCompleted(message)) return;
    TakeGems(message);
    Runs::TakeExperience(message);
    Runs::ShowResultsUI(false, "");
}
void OpenExit(const BSONObject&) { Runs::ShowBanner(Runs::Sign::ExitOpened); }

void FindKey(const BSONObject& message) {
    if (Item(message).blockType != BlockType::NetherKey) return;
    const int found = message[NetStrings::Amount].int32Value(), all = message[NetStrings::Count].int32Value();
    if (Record* run = Run()) run->keysCollected = found, run->totalKeys = all;
    Nether::Tell(
        {"KEY_FOUND_BY", PlayerIn(message), fmt::format("<#EC4CD0FF>{}/{}</color>", found, all), BlockType::NetherKey});
}

void FindTreasure(const BSONObject& message) {
    if (Block(message, NetStrings::BlockType) != BlockType::NetherTreasure) return;
    const int gems = message[NetStrings::GemAmount].int32Value();
    ShowGemsAt(message, gems);
    if (Record* run = Run()) run->gemsCollected = Get(message, NetStrings::GemAmountTotal, run->gemsCollected);
    if (!Runs::IsAboutMe(message))
        Nether::Tell({"TREASURE_FOUND_BY", PlayerIn(message), Gems(gems), BlockType::NetherTreasure});
}

void CountKill(const BSONObject& message) {
    if (Record* run = Run(); run && Runs::IsPast(message)) {  // already in the record's totals
        run->playerStats[message["TID"].stringValue()].kills++;
        return;
    }
    const int gems = message[NetStrings::GemAmount].int32Value(), experience = message["XP"].int32Value();
    const Vector2 place = AIEnemies::GetAIEnemyWorldPosition(message[NetStrings::AIEnemyID].int32Value());
    if (ControllerHelper::notificationController && place != Vector2{})
        ControllerHelper::notificationController->MakeAIEnemyGemsCollectedNotification(place, std::to_string(gems));
    Runs::EndEnemy(message);
    if (Record* run = Run()) {
        run->gemsCollected = Get(message, NetStrings::GemAmountTotal, run->gemsCollected);
        if (message.ContainsKey(NetStrings::ExperienceTotal))
            run->xpCollected = Prizes::WithClanBonus(Me(), message[NetStrings::ExperienceTotal].int32Value());
        if (Get(message, NetStrings::Count, true)) run->AddPlayerKill(message["TID"].stringValue());
        if (run->enemiesKilled == run->totalEnemies) Runs::ShowBanner(Runs::Sign::EnemiesKilled);
    }
    if (!Runs::IsAboutMe(message))
        Nether::Tell({.title = "ENEMY_KILLED_BY",
                      .player = PlayerIn(message),
                      .reward = fmt::format("{} +{} XP", Gems(gems), experience),
                      .isFight = true});
}

void CountDeath(const BSONObject& message) {
    Record* run = Run();
    const NetherPlayer player = PlayerIn(message);
    const PlayerData* record = Runs::IsAboutMe(message) ? &Me() : NetworkPlayers::GetNetworkPlayerData(player.id);
    if (!run) return;
    run->AddPlayerDeath(player.id);
    const int lives = run->GetPlayerLivesLeft(player.id, CurrentWorld().GetPlayerMaxDeathsCount(record));
    if (lives <= 0 && !Runs::IsAboutMe(message) && !Runs::IsPast(message))
        Nether::Tell(
            {.title = "PLAYER_ELIMINATED", .player = Making(player, AnimationNames::FaceContent), .isFight = true});
}

void Report(Runs::End& end) {
    const Record* run = Run();
    if (!run) return;
    const Record::PlayerStats own = run->GetStats(Me().playerId);
    MetriskAnalytics::TrackNetherEnd(end.failure ? "death" : "exitingThroughDoor",
                                     {.deaths = own.deaths,
                                      .kills = own.kills,
                                      .keysFoundByPlayer = run->keysCollected,
                                      .netherCrystalsCollected = run->crystalsCollected,
                                      .xpGained = run->xpCollected + (end.failure ? 0 : run->exitXPBonus),
                                      .gemsGained = end.failure ? 0 : run->gemsCollected + run->exitGemBonus,
                                      .teamSize = int(run->playerStats.size())});
}

const Runs::Kind ENTRY{.world = WorldType::NetherWorld,
                       .number = Record::number,
                       .makeRecord = Runs::Make<Record>,
                       .steps = {{Record::Installed, Install},
                                 {Record::Started, Start},
                                 {Record::Lost, Lose},
                                 {Record::Finished, Finish},
                                 {Record::ExitOpened, OpenExit},
                                 {Record::CountsDown, Runs::ShowTimer},
                                 {Record::Killed, CountKill},
                                 {Record::FoundKey, FindKey},
                                 {Record::FoundTreasure, FindTreasure},
                                 {Record::Died, CountDeath}},
                       .startSound = SoundType::NetherStart,
                       .results = Screen::NetherWorldResultsUI,
                       .report = Report};
}  // namespace NetherRun
