// The other players in this world: one record each, which maps the player's id to the avatar. The local player has
// none. Events.cpp handles the messages about them; other code finds an avatar here:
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
inline Signal<const std::string&> left;          // the id of a player who leaves, which ends trades and games

NetworkPlayer* Find(std::string_view id);  // valid until somebody comes or goes
int GetNetworkPlayersCount();
bool IsPlayerInWorld(const std::string& id);  // including the local player
// For an unknown id these return null, None, zero or false.
PlayerData* GetNetworkPlayerData(const std::string& id);
Node* GetOtherPlayerSceneObject(const std::string& id);
Vector2i GetOtherPlayerMapPoint(const std::string& id);
BlockType GetOtherPlayerHotSpot(const std::string& id, AnimationHotSpots hotSpot);
std::string GetNameWithId(const std::string& id, bool checkForUndercover);
std::vector<PlayerIdName> GetPlayerIdAndNameOfOtherPlayers(const std::set<std::string>& without = {},
                                                           const std::set<std::string>& norThese = {});
bool IsPlayerFishing(const std::string& id);
int GetFishermanCount(Vector2i mapPoint);

// --- Positions
bool IfAnyPlayerIsInMapPointCanBlockBeThere(Vector2i mapPoint, BlockType blockType);  // includes the local avatar
bool IsAnyOtherPlayerInMapPoint(Vector2i mapPoint, const std::string& myId);
bool IsAnyOtherPlayerInDoorPoint(Vector2i mapPoint, const PlayerData& me);
bool IsAnyOtherPlayerWithRightsInDoorPoint(Vector2i mapPoint);

// --- Arriving, moving, leaving
void ResetOtherPlayers();
void AddNewNetworkPlayer(const BSONObject& record);
void PlayerLeft(const std::string& id, int reason);
void HandlePositionMessage(std::string_view id, Vector2 position, AnimationNames animation, PlayerDirection direction,
                           bool teleport);
void HandlePositions();  // called after each batch of messages, even without new positions

// --- Called by other features' message handlers, for one player. Unknown ids are ignored.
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

void KnowAsVIP(PlayerData& data, bool isVIP);  // only the player's own client knows until when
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
