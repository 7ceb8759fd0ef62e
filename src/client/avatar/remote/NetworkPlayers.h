// The other players in this world: one record each, which ties the player's id to the avatar. The local player has
// none. What one of them does arrives as messages, whose handlers stand in Events.cpp; others find an avatar here:
//     if (NetworkPlayer* other = NetworkPlayers::Find(id)) other->playerScript->ShowWrench();
#pragma once
#include <set>
#include <string>
#include <vector>

#include "base/Signal.h"
#include "base/Vectors.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/SimpleRemoteInterpolation.h"
#include "engine/scene/Node.h"
#include "model/config/AvatarStates.h"
#include "model/config/AvatarTypes.h"
#include "model/world/BlockType.h"

class BSONObject;
struct PlayerIdName;
enum class PerksType : std::int32_t;

struct NetworkPlayer {
    Ref<Node> sceneObject;
    Ref<Player> playerScript;
    Ref<SimpleRemoteInterpolation> simpleRemoteInterpolationScript;
    std::string clientId;
    std::string name;  // shown in chat lines and lists
};

namespace NetworkPlayers {
inline std::vector<NetworkPlayer> otherPlayers;  // in the order in which they came
inline Signal<const std::string&> news;          // lines for the chat: who came and who went
inline Signal<const std::string&> left;          // the id of one who goes: trades and games with him end

NetworkPlayer* Find(std::string_view id);  // valid until somebody comes or goes
int GetNetworkPlayersCount();
bool IsPlayerInWorld(const std::string& id);  // also the local player
// For an id that is not here they answer nothing: null, zero, false, Idle.
PlayerData* GetNetworkPlayerData(const std::string& id);
Node* GetOtherPlayerSceneObject(const std::string& id);
Vector2i GetOtherPlayerMapPoint(const std::string& id);
BlockType GetOtherPlayerHotSpot(const std::string& id, AnimationHotSpots hotSpot);
std::string GetNameWithId(const std::string& id, bool checkForUndercover);
std::vector<PlayerIdName> GetPlayerIdAndNameOfOtherPlayers(const std::set<std::string>& without = {},
                                                           const std::set<std::string>& norThese = {});
bool IsPlayerFishing(const std::string& id);
int GetFishermanCount(Vector2i mapPoint);

// --- Who stands where
bool IfAnyPlayerIsInMapPointCanBlockBeThere(Vector2i mapPoint, BlockType blockType);  // also asks the local avatar
bool IsAnyOtherPlayerInMapPoint(Vector2i mapPoint, const std::string& myId);
bool IsAnyOtherPlayerInDoorPoint(Vector2i mapPoint, const PlayerData& me);
bool IsAnyOtherPlayerWithRightsInDoorPoint(Vector2i mapPoint);

// --- Coming, moving, going
void ResetOtherPlayers();
void AddNewNetworkPlayer(const BSONObject& record);
void PlayerLeft(const std::string& id, int reason);
void HandlePositionMessage(std::string_view id, Vector2 position, AnimationNames animation, PlayerDirection direction,
                           bool teleport);
void HandlePositions();  // after each batch of messages, also without news

// --- What others' handlers pass on about one player; nothing happens when the id is not here
PlayerData* DoHitAnimation(const std::string& id, Vector2i mapPoint, int randomHitTextIndex = -1);
void DoTakeHitFromOtherPlayer(const std::string& id, const std::string& strikerId, bool doVelocityChange,
                              BlockType weapon, int battleDamage, float healthBarValue, bool invertedControls,
                              int wantedSkinColor);
void ThrowBlock(const std::string& id, SelectedTool tool, BlockType blockType, Vector2i mapPoint);
void DecreaseItemDurability(const std::string& id, BlockType weapon, int reduction);
void ActivateOrDeactivatePerk(const std::string& id, PerksType perk, bool activate);
void ShowSpeechBubbleFor(const std::string& id, const std::string& text);
void DoThrownMessage(const std::string& id, Vector2i target, InventoryKey key);
void DoCardGameWinEffect(const std::string& id);
void IncreaseDeathCounter(const std::string& id);

void KnowAsVIP(PlayerData& data, bool isVIP);  // how long still only his own client knows
void PlayerNameChanged(const std::string& id, const std::string& name);
void AdminEditModeChanged(const std::string& id, bool isOn);
void AdminGoThroughDoorsModeChanged(const std::string& id, bool isOn);
void ModGoThroughDoorsModeChanged(const std::string& id, bool isOn);
void AdminUnderCoverModeChanged(const std::string& id, bool isOn);

// --- All of them
void WearFlyingMountIfNeeded();
void UndressFlyingMountIfNeeded();
void BattleStarted();
void BattleEnded();

std::string GetNearEnoughPlayerIdFromTouchPosition(Vector2 touch, Vector2i aimed);  // empty: nobody
}  // namespace NetworkPlayers
