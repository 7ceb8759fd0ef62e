// The server's messages about races and lives in players' worlds.
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/hud/NotificationController.h"
#include "features/races/Races.h"
#include "model/config/Geometry.h"
#include "model/config/text/TextFormats.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
void EndRace() {
    Me().ClearRaceTimer();
    if (Player* avatar = LocalAvatar()) avatar->SetLocalRacingStatus(false);
}

void HandleFinish(const BSONObject& message) {
    const double milliseconds = message[NetStrings::TimeSpan].doubleValue();
    if (ControllerHelper::notificationController)
        ControllerHelper::notificationController->MakeLargeNotification(
            NotificationType::RaceTime, MapPoint(message) + ConfigData::startAndFinishNotificationOffset,
            {TextManager::GetTimerStringFromMilliseconds(std::int32_t(std::clamp(milliseconds, 0.0, 2e9)))});
    ScoreBoardResultsUI::UpdateLocalBestTime(milliseconds);
    EndRace();
}

void HandleDisqualification(const BSONObject&) {
    if (ControllerHelper::notificationController)
        ControllerHelper::notificationController->MakeLargeNotificationAtLocalPlayer(NotificationType::Disqualified);
    EndRace();
}

void HandleScores(const BSONObject& message) {
    CurrentWorld().GenerateWorldRaceScoresFromBson(BSONObject(message["SBd"]));
    ScoreBoardResultsUI::UpdateScores();
}

// --- Lives

void HandleDeath(const BSONObject& message) {
    IsLocal(Id(message)) ? Me().IncreaseDeathToDeathCounter() : NetworkPlayers::IncreaseDeathCounter(Id(message));
}
void HandleNoLivesLeft(const BSONObject& message) {
    if (!IsLocal(Id(message))) return;
    CurrentWorld().ResetSpawnPositionToStartPoint();
    if (Player* avatar = LocalAvatar()) avatar->ShowResetDeathCounter();
    EndRace();
    Me().deathCounter = 0;
}
void HandleLimit(const BSONObject& message) { CurrentWorld().SetPlayerMaxDeathsCount(message["WDc"].int32Value()); }

const MessageTable ENTRY{
    {"PCFL", Needs::World, HandleFinish},     {"PlayerWasDisqualifiedFromRace", Needs::World, HandleDisqualification},
    {"SBu", Needs::World, HandleScores},      {"IDc", Needs::World, HandleDeath},
    {"RDc", Needs::World, HandleNoLivesLeft}, {"UDc", Needs::World, HandleLimit}};
}  // namespace
