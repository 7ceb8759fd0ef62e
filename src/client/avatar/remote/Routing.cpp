// What other features' message handlers pass on about one player, or about all. Unknown ids are ignored.
#include "client/avatar/remote/NetworkPlayers.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/player/PlayerData.h"

namespace {
Player* AvatarOf(const std::string& id) {
    const NetworkPlayer* other = NetworkPlayers::Find(id);
    return other ? other->playerScript.Get() : nullptr;
}
void ForAll(void (Player::*operation)()) {
    for (const NetworkPlayer& each : NetworkPlayers::otherPlayers)
        if (Player* player = each.playerScript) (player->*operation)();
}
}  // namespace

// --- One player

PlayerData* NetworkPlayers::DoHitAnimation(const std::string& id, Vector2i mapPoint, int randomHitTextIndex) {
    NetworkPlayer* other = Find(id);
    return other ? other->simpleRemoteInterpolationScript->DoHitAnimation(mapPoint, randomHitTextIndex) : nullptr;
}

void NetworkPlayers::DoTakeHitFromOtherPlayer(const std::string& id, const std::string& strikerId,
                                              bool doVelocityChange, BlockType weapon, int battleDamage,
                                              float healthBarValue, bool invertedControls, int wantedSkinColor) {
    NetworkPlayer* other = Find(id);
    if (!other) return;
    other->simpleRemoteInterpolationScript->DoTakeHitFromOtherPlayerAnimation(strikerId, doVelocityChange, weapon,
                                                                              battleDamage, healthBarValue);
    if (invertedControls) other->playerScript->ActivateInvertedControls();
    if (wantedSkinColor >= 1) other->playerScript->ActivateSkinColorByWeapon(wantedSkinColor);
    if (ConfigData::ShouldCausePulseAnimationPlayerHead(weapon)) other->playerScript->CausePulseAnimationPlayerHead();
}

void NetworkPlayers::ThrowBlock(const std::string& id, SelectedTool tool, BlockType blockType, Vector2i mapPoint) {
    if (NetworkPlayer* other = Find(id))
        other->simpleRemoteInterpolationScript->DoThrowBlockAnimation(tool, blockType, mapPoint);
}

void NetworkPlayers::DecreaseItemDurability(const std::string& id, BlockType weapon, int reduction) {
    if (PlayerData* data = GetNetworkPlayerData(id)) data->DecreaseItemDurability(InventoryKey(weapon), reduction);
}

void NetworkPlayers::ActivateOrDeactivatePerk(const std::string& id, PerksType perk, bool activate) {
    NetworkPlayer* other = Find(id);
    if (!other || perk <= PerksType::NONE || perk >= PerksType::END_OF_THE_ENUM) return;
    other->playerScript->myPlayerData->ActivatePerk(perk, activate);
    other->playerScript->HandlePerks();
}

void NetworkPlayers::ShowSpeechBubbleFor(const std::string& id, const std::string& text) {
    if (NetworkPlayer* other = Find(id))
        other->playerScript->ShowSpeechBubble(text, other->playerScript->myPlayerData->GetSpeechBubbleVisualLookType());
}

void NetworkPlayers::DoThrownMessage(const std::string& id, Vector2i target, InventoryKey key) {
    if (Player* avatar = AvatarOf(id)) avatar->DoThrownMessage(target, key);
}
void NetworkPlayers::DoCardGameWinEffect(const std::string& id) {
    if (Player* avatar = AvatarOf(id)) avatar->DoCardGameWinEffects();
}
void NetworkPlayers::IncreaseDeathCounter(const std::string& id) {
    if (PlayerData* data = GetNetworkPlayerData(id)) data->IncreaseDeathToDeathCounter();
}

// --- Staff. PlayerData only accepts the modes that the player's rank has.

void NetworkPlayers::PlayerNameChanged(const std::string& id, const std::string& name) {
    if (NetworkPlayer* other = Find(id)) other->name = name;
}
void NetworkPlayers::AdminEditModeChanged(const std::string& id, bool isOn) {
    if (PlayerData* data = GetNetworkPlayerData(id)) data->SetAdminWantsToEditWorld(isOn);
}
void NetworkPlayers::AdminGoThroughDoorsModeChanged(const std::string& id, bool isOn) {
    if (PlayerData* data = GetNetworkPlayerData(id)) data->SetAdminWantsToGoThroughDoors(isOn);
}
void NetworkPlayers::ModGoThroughDoorsModeChanged(const std::string& id, bool isOn) {
    if (PlayerData* data = GetNetworkPlayerData(id)) data->SetModWantsToGoThroughDoors(isOn);
}
void NetworkPlayers::AdminUnderCoverModeChanged(const std::string& id, bool isOn) {
    if (PlayerData* data = GetNetworkPlayerData(id)) data->SetAdminWantsToGoUndercoverMode(isOn);
}

// --- All of them

void NetworkPlayers::WearFlyingMountIfNeeded() { ForAll(&Player::WearFlyingMountIfNeeded); }
void NetworkPlayers::UndressFlyingMountIfNeeded() { ForAll(&Player::UndressFlyingMountIfNeeded); }
void NetworkPlayers::BattleStarted() { ForAll(&Player::CheckShouldDoBattleOnNotification); }
void NetworkPlayers::BattleEnded() { ForAll(&Player::CheckShouldDoBattleOffNotification); }
