#include "model/player/StaticPlayer.h"

#include "model/player/PlayerData.h"

namespace {
std::shared_ptr<PlayerData> record;  // keeps the record alive for `playerData`
}

void StaticPlayer::SetPlayerData(std::shared_ptr<PlayerData> newRecord) {
    record = std::move(newRecord);
    playerData = record.get();
    if (record) dataChanged.Call();
}

void StaticPlayer::ClearStaticPlayer() {
    playerName = "DEFAULT";
    SetPlayerData(nullptr);
}

bool StaticPlayer::IsModOrAdmin() {
    return playerData && (playerData->playerAdminStatus == AdminStatus::Moderator ||
                          playerData->playerAdminStatus == AdminStatus::Admin);
}

bool StaticPlayer::IsWotwNotificationRequired() {
    return playerData &&
           playerData->GetCurrentGenericVersion(GenericVersionType::WotW) < playerData->currentWotwVersion;
}
bool StaticPlayer::IsNewsNotificationRequired() {
    return playerData &&
           playerData->GetCurrentGenericVersion(GenericVersionType::News) < playerData->currentNewsVersion;
}
bool StaticPlayer::IsHelpNotificationRequired() {
    return playerData && playerData->GetCurrentGenericVersion(GenericVersionType::Help) < 1;
}
