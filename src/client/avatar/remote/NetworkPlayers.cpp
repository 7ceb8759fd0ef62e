#include "client/avatar/remote/NetworkPlayers.h"

#include <algorithm>

#include "base/EnumNames.h"
#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/Companions.h"
#include "client/avatar/NameTags.h"
#include "client/avatar/PlayerPool.h"
#include "client/session/ControllerHelper.h"
#include "client/world/WorldController.h"
#include "features/fishing/Fishing.h"
#include "model/config/Avatar.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarLook.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerFaceData.h"
#include "model/player/PlayerIdName.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/PeopleNews.h"
#include "model/requests/PlayerBsonHelper.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

namespace {
// Whether the position is near enough to the world to be converted to a tile. NaN isn't.
bool IsPlace(Vector2 position) {
    constexpr float farthest = 10000;
    return std::abs(position.x) < farthest && std::abs(position.y) < farthest;
}
}  // namespace

// --- Looking somebody up

NetworkPlayer* NetworkPlayers::Find(std::string_view id) {
    const auto found =
        std::find_if(otherPlayers.begin(), otherPlayers.end(), [&](const auto& each) { return each.clientId == id; });
    return found == otherPlayers.end() || !found->playerScript ? nullptr : &*found;
}

int NetworkPlayers::GetNetworkPlayersCount() { return int(otherPlayers.size()); }

bool NetworkPlayers::IsPlayerInWorld(const std::string& id) {
    return Find(id) || (StaticPlayer::playerData && StaticPlayer::playerData->playerId == id);
}

PlayerData* NetworkPlayers::GetNetworkPlayerData(const std::string& id) {
    const NetworkPlayer* other = Find(id);
    return other ? other->playerScript->myPlayerData.Get() : nullptr;
}
Node* NetworkPlayers::GetOtherPlayerSceneObject(const std::string& id) {
    const NetworkPlayer* other = Find(id);
    return other ? other->sceneObject.Get() : nullptr;
}
Vector2i NetworkPlayers::GetOtherPlayerMapPoint(const std::string& id) {
    const NetworkPlayer* other = Find(id);
    return other ? other->playerScript->currentPlayerMapPoint : Vector2i();
}
BlockType NetworkPlayers::GetOtherPlayerHotSpot(const std::string& id, AnimationHotSpots hotSpot) {
    const PlayerData* data = GetNetworkPlayerData(id);
    return data ? data->hotSpotsBlockTypes[hotSpot] : BlockType::None;
}

std::string NetworkPlayers::GetNameWithId(const std::string& id, bool checkForUndercover) {
    const NetworkPlayer* other = Find(id);
    if (!other) return Text("DEFAULT");
    const PlayerData* data = other->playerScript->myPlayerData;
    return checkForUndercover && data && data->IsAdminOnUndercoverMode() ? data->GetAdminsNameOnUndercoverMode()
                                                                         : other->name;
}

std::vector<PlayerIdName> NetworkPlayers::GetPlayerIdAndNameOfOtherPlayers(const std::set<std::string>& without,
                                                                           const std::set<std::string>& norThese) {
    std::vector<PlayerIdName> found;
    for (const NetworkPlayer& each : otherPlayers)
        if (!without.contains(each.clientId) && !norThese.contains(each.clientId))
            found.push_back({each.clientId, each.name});
    return found;
}

bool NetworkPlayers::IsPlayerFishing(const std::string& id) {
    const NetworkPlayer* other = Find(id);
    return other && other->playerScript->IsFishing();
}
int NetworkPlayers::GetFishermanCount(Vector2i mapPoint) {
    return int(std::count_if(otherPlayers.begin(), otherPlayers.end(), [&](const NetworkPlayer& each) {
        return each.playerScript && each.playerScript->IsFishing() &&
               each.playerScript->currentPlayerMapPoint == mapPoint;
    }));
}

// --- Positions

bool NetworkPlayers::IfAnyPlayerIsInMapPointCanBlockBeThere(Vector2i mapPoint, BlockType blockType) {
    const WorldController* controller = ControllerHelper::worldController;
    if (controller && controller->player &&
        !controller->player->IfPlayerIsInMapPointCanBlockBeThere(mapPoint, blockType))
        return false;
    return std::all_of(otherPlayers.begin(), otherPlayers.end(), [&](const NetworkPlayer& each) {
        return !each.playerScript || each.playerScript->IfPlayerIsInMapPointCanBlockBeThere(mapPoint, blockType);
    });
}

bool NetworkPlayers::IsAnyOtherPlayerInMapPoint(Vector2i mapPoint, const std::string& myId) {
    if (!SessionState::world || !SessionState::world->IsMapPointInWorld(mapPoint)) return false;
    for (const NetworkPlayer& each : otherPlayers)
        if (each.playerScript && each.playerScript->currentPlayerMapPoint == mapPoint && each.clientId != myId)
            return true;
    const WorldController* controller = ControllerHelper::worldController;
    const Player* local = controller ? controller->player.Get() : nullptr;
    return local && local->currentPlayerMapPoint == mapPoint && StaticPlayer::playerData &&
           StaticPlayer::playerData->playerId != myId;
}

bool NetworkPlayers::IsAnyOtherPlayerInDoorPoint(Vector2i mapPoint, const PlayerData& me) {
    const WorldController* controller = ControllerHelper::worldController;
    return controller && controller->DoesPlayerHaveRightToGoDoor(mapPoint, &me) &&
           IsAnyOtherPlayerInMapPoint(mapPoint, me.playerId);
}

bool NetworkPlayers::IsAnyOtherPlayerWithRightsInDoorPoint(Vector2i mapPoint) {
    const WorldController* controller = ControllerHelper::worldController;
    return controller && std::any_of(otherPlayers.begin(), otherPlayers.end(), [&](const NetworkPlayer& each) {
               return each.playerScript && each.playerScript->currentPlayerMapPoint == mapPoint &&
                      controller->DoesPlayerHaveRightToGoDoor(mapPoint, each.playerScript->myPlayerData);
           });
}

// --- Arrivals. The whole document is read before an avatar is taken, so that a malformed one changes nothing.

namespace {
struct Newcomer {
    PlayerBsonHelper::Movement movement;
    PlayerBsonHelper::FullPlayer full;
    std::string name;
    int statusIcon = 0;
    std::shared_ptr<PlayerData> data;
};

template <class E>
E KnownOrNone(std::int32_t number) {
    return NameOf(E(number)).empty() ? E() : E(number);
}

Newcomer Read(const std::string& id, const BSONObject& record) {
    Newcomer newcomer{PlayerBsonHelper::ReadMovement(record), PlayerBsonHelper::ReadFullPlayer(record),
                      record[NetStrings::Username].stringValue(), record[NetStrings::StatusIcon].int32Value(),
                      std::make_shared<PlayerData>()};
    PlayerBsonHelper::FullPlayer& full = newcomer.full;
    if (!IsPlace(newcomer.movement.position)) throw BSONError("the player's position is invalid");
    const auto number = [&](const char* key, int otherwise) {
        const BSONValue* value = record.Find(key);
        return value ? value->int32Value() : otherwise;
    };
    const auto isSet = [&](const char* key) {
        const BSONValue* value = record.Find(key);
        return value && value->boolValue();
    };
    int adminStatus = number("pAS", 0);
    if (isSet("AdminSetUndercoverModeValue")) {  // an ordinary player, as far as anyone can tell
        if (const BSONValue* name = record.Find("AdminsNameOnUndercoverModeValue")) newcomer.name = name->stringValue();
        full.clanName.clear();
        full.clanTag.clear();
        adminStatus = full.clanMemberRank = full.clanFaction = full.clanID = 0;
    }

    PlayerData& data = *newcomer.data;
    data.playerId = id;
    data.SetHotSpotsViaIntList(full.hotSpots);
    data.SetWornWeaponDurability(full.weaponDurability);
    data.SetClanID(full.clanID);
    data.clanName = full.clanName;
    data.clanTag = full.clanTag;
    data.clanFaction = KnownOrNone<ClanFaction>(full.clanFaction);
    data.clanMemberRank = KnownOrNone<ClanMemberRank>(full.clanMemberRank);
    data.playerCostumeType = KnownOrNone<PlayerCostumeType>(full.costumeType);
    data.playerCostumeEndTime = DateTime::FromTicks(full.costumeEndTime);
    data.playerBuffType = full.buffType;
    data.playerBuffEndTime = DateTime::FromTicks(full.buffEndTime);
    data.familiarBlockType = IsBlockType(full.familiarBlockType) ? BlockType(full.familiarBlockType) : BlockType::None;
    data.familiarName = full.familiarName;
    data.isFamiliarMaxLevel = full.isFamiliarMaxLevel;
    data.skinColorIndex = FitSkinColorIndex(number("skin", 7), data.hotSpotsBlockTypes);
    data.skinColorIndexBeforeOverride = FitSkinColorIndex(number("skinBO", 7), {});
    data.playerAdminStatus = KnownOrNone<AdminStatus>(adminStatus);
    NetworkPlayers::KnowAsVIP(data, isSet(NetStrings::IsVIP));
    data.SetAdminWantsToEditWorld(isSet(NetStrings::PlayerAdminEditModeKey));
    data.gender = record[NetStrings::playerInfoGenderKey].int32Value() == 1 ? Gender::Female : Gender::Male;
    data.countryCode = std::int16_t(record[NetStrings::PlayerInfoCountryCodeKey].int32Value());
    data.defaultFaceAnimationIndex = number("faceAnim", 0);
    data.experienceLevel = number("LvL", 1);
    data.xpLevel = number("xpLvL", 1);
    for (const std::int32_t perk : full.activePerks) data.activePerks.push_back(KnownOrNone<PerksType>(perk));
    if (const BSONValue* statistics = record.Find(NetStrings::multiplayerMiniGameStatistics))
        data.SetMultiplayerMinigameStatistics(statistics->int32ListValue());
    return newcomer;
}

void AddNameTag(const Newcomer& newcomer, Node* avatar, bool isVIP) {
    PlayerNamesManager* names = ControllerHelper::playerNamesManager;
    if (!names) return;
    const PlayerData& data = *newcomer.data;
    names->AddNewPlayerNameEntry(data.playerId, avatar, isVIP);
    names->UpdatePlayerEntryValues(data.playerId, {.clanMemberRank = data.clanMemberRank,
                                                   .clanFaction = data.clanFaction,
                                                   .name = newcomer.name,
                                                   .clanTag = data.clanTag,
                                                   .clanId = data.clanId,
                                                   .countryCode = data.countryCode,
                                                   .isVIP = isVIP,
                                                   .isAdmin = data.playerAdminStatus == AdminStatus::Admin,
                                                   .isMod = data.playerAdminStatus == AdminStatus::Moderator,
                                                   .isInfluencer = data.playerAdminStatus == AdminStatus::Influencer});
    names->UpdateStatusIcon(data.playerId, newcomer.statusIcon);
}
}  // namespace

void NetworkPlayers::KnowAsVIP(PlayerData& data, bool isVIP) {
    data.vipEndTime = isVIP ? DateTime::FromTicks(std::numeric_limits<std::int64_t>::max()) : DateTime();
}

void NetworkPlayers::ResetOtherPlayers() { otherPlayers.clear(); }

void NetworkPlayers::AddNewNetworkPlayer(const BSONObject& record) {
    const std::string id = record["U"].stringValue();
    if (IsPlayerInWorld(id)) return LogInfo("Client already has network player for player ID: {}", id);
    const Newcomer newcomer = Read(id, record);
    const bool isVIP = record[NetStrings::IsVIP].boolValue();
    if (!ControllerHelper::playerPool) return;

    if (SessionState::connectionStatus == PlayerConnectionStatus::InRoom)
        news.Call(Text("HAS_ENTERED_WORLD", {newcomer.name}));
    Node* avatar = ControllerHelper::playerPool->GetNewRemotePlayerSceneObject();
    avatar->SetPosition(newcomer.movement.position);
    AddNameTag(newcomer, avatar, isVIP);

    auto* player = avatar->GetComponent<Player>();
    auto* interpolation = avatar->GetOrAddComponent<SimpleRemoteInterpolation>();
    interpolation->userID = id;
    interpolation->SetValues(newcomer.movement.position, false, newcomer.movement.animation,
                             newcomer.movement.direction);
    interpolation->SetTransform();

    player->isLocalPlayer = false;
    player->SetPlayerData(newcomer.data);
    player->MyStart();
    const Vector2i here =
        PositionConversions::ConvertWorldPointToMapPoint(newcomer.movement.position + Vector2{0, 0.01f});
    player->ResetForPlayerPool();
    interpolation->ResetForPlayerPool(here);
    player->PlayMainAnimation(ConfigData::resetAnimationBeforeIdle);
    player->PlayMainAnimation(AnimationNames::Idle);
    if (ControllerHelper::playerNamesManager && ControllerHelper::playerNamesManager->areWrenchesVisible)
        player->ShowWrench();
    const auto fishing = FishingState(newcomer.full.fishingState);
    if (fishing > FishingState::NoFishing && fishing <= FishingState::FishMiniGame)
        Fishing::SetFishMapPointAndActivateFishingLine(
            *player, fishing, here + Vector2i{newcomer.movement.direction == PlayerDirection::Right ? 1 : -1, -1});

    if (newcomer.full.cameFromPortal && SessionState::world) {
        AudioManager::Play(SoundType::OtherPlayerEnterWorld);
        const BlockType block = SessionState::world->GetBlockType(here);
        player->ActivatePortalInAnimation(block);
        if (block == BlockType::EntrancePortal && ControllerHelper::worldController)
            ControllerHelper::worldController->ActivateEntrancePortalAnimation(here);
    } else if (newcomer.data->familiarBlockType != BlockType::None) {
        Familiars::InstantiateFamiliar(*player);
    }
    otherPlayers.push_back({avatar, player, interpolation, id, newcomer.name});
}

// --- Moving

void NetworkPlayers::HandlePositionMessage(std::string_view id, Vector2 position, AnimationNames animation,
                                           PlayerDirection direction, bool teleport) {
    if (!IsPlace(position)) return;
    if (NetworkPlayer* other = Find(id))
        other->simpleRemoteInterpolationScript->SetValues(position, !teleport, animation, direction);
}

void NetworkPlayers::HandlePositions() {
    if (SessionState::connectionStatus != PlayerConnectionStatus::InRoom) return;
    for (const NetworkPlayer& each : otherPlayers)
        if (each.simpleRemoteInterpolationScript) each.simpleRemoteInterpolationScript->SetTransform();
}

// --- Going

void NetworkPlayers::PlayerLeft(const std::string& id, int reason) {
    left.Call(id);
    const NetworkPlayer* other = Find(id);
    if (!other) return;
    const Ref<Player> player = other->playerScript;
    const std::string name = other->name;
    const BlockType here = player->currentPlayerPositionBlockType;
    const Vector2i mapPoint = player->currentPlayerMapPoint;
    std::erase_if(otherPlayers, [&](const NetworkPlayer& each) { return each.clientId == id; });

    static const std::map<int, const char*> texts = {{DepartureNews::SentAway, "WAS_KICKED_WORLD"},
                                                     {DepartureNews::Banned, "WAS_BANNED_WORLD"},
                                                     {DepartureNews::BannedFromGame, "WAS_BANNED_GAME"}};
    const auto text = texts.find(reason);
    news.Call(Text(text == texts.end() ? "HAS_LEFT_WORLD" : text->second, {name}));
    if (ConfigData::IsBlockPortal(here)) {
        player->node->SetPosition(WorldController::ConvertPlayerMapPointToWorldPoint(mapPoint));
        player->ActivatePortalOutAnimation(here);
    } else if (ConfigData::IsAnyDoor(here) && ControllerHelper::worldController &&
               !IsAnyOtherPlayerInMapPoint(mapPoint, id)) {
        ControllerHelper::worldController->CheckDoorAnimationDeactivate(mapPoint, false, player->myPlayerData);
    }
    AudioManager::Play(SoundType::OtherPlayerExitWorld);
    if (ControllerHelper::playerPool) ControllerHelper::playerPool->StoreRemotePlayerSceneObject(player->node);
}
