// The server's messages about players in the world. Most are about one other player; the local player's own actions
// only come back if something has to follow from them.
#include "client/audio/AudioManager.h"
#include "client/avatar/Companions.h"
#include "client/avatar/NameTags.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/hud/NotificationController.h"
#include "client/view/ParticleManager.h"
#include "client/world/WorldController.h"
#include "model/config/Avatar.h"
#include "model/config/Geometry.h"
#include "model/config/rules/AvatarColors.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/Faces.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/PeopleNews.h"
#include "model/requests/PlayerBsonHelper.h"
#include "model/transport/SessionState.h"
#include "model/world/CollectableData.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
// Handlers in a MessageTable are plain functions. These two templates make one that runs `effect` for the player named
// in the message.
template <auto effect>
void ForAvatar(const BSONObject& message) {
    if (NetworkPlayer* other = NetworkPlayers::Find(Id(message))) effect(*other->playerScript, message);
}
template <auto effect>
void ForInterpolation(const BSONObject& message) {
    if (NetworkPlayer* other = NetworkPlayers::Find(Id(message)))
        effect(*other->simpleRemoteInterpolationScript, message);
}
using Remote = SimpleRemoteInterpolation;
using Message = BSONObject;

// --- Arriving, moving, leaving

void HandleOtherPlayerPosition(const Message& message) {
    const auto movement = PlayerBsonHelper::ReadMovement(message);
    NetworkPlayers::HandlePositionMessage(message["U"].stringView(), movement.position, movement.animation,
                                          movement.direction, movement.teleport);
}

void HandlePlayerLeft(const DepartureNews& news) { NetworkPlayers::PlayerLeft(news.who, news.how); }

void StandUp(Remote& other, const Message& message) {
    other.Reset(MapPointOrStart(message), Get(message, NetStrings::HealthBarValue, -1.0f));
}

const MessageTable presence{
    {"AnP", Needs::World, NetworkPlayers::AddNewNetworkPlayer},
    {"mP", Needs::World, HandleOtherPlayerPosition},
    MessageTable::Hears<HandlePlayerLeft>(Needs::World),
    {"Rez", Needs::World, ForInterpolation<StandUp>},
    {"PAiP", Needs::World, ForInterpolation<StandUp>},
    {"PAoP", Needs::World, ForInterpolation<[](Remote& other, const Message& message) {
         other.ActivateOutPortal(MapPointOrStart(message));
     }>},
};

// --- The local avatar

void HandlePlayerDied(const Message& message) {
    const BlockType cause = BlockIfAny(message, "DBl");
    const std::string id = Id(message);
    if (!IsLocal(id)) {
        if (NetworkPlayer* other = NetworkPlayers::Find(id))
            other->simpleRemoteInterpolationScript->DoDyingAnimation(
                cause, {Get(message, "Mp1X", 0), Get(message, "Mp1Y", 0)});
        return;
    }
    if (Player* avatar = LocalAvatar()) {
        avatar->KillPlayer(cause);
        avatar->AllowResurrect(MapPointOrStart(message));
    }
}

void HandleRespawn(const Message&) {
    SessionState::world->ResetSpawnPositionToStartPoint();
    if (Player* avatar = LocalAvatar()) avatar->SetLocalRacingStatus(false);
    if (!StaticPlayer::playerData) return;
    StaticPlayer::playerData->deathCounter = 0;
    StaticPlayer::playerData->ClearRaceTimer();
}

void HandleGoFromPortal(const Message& message) {
    if (Player* avatar = LocalAvatar()) avatar->RealGoFromPortal(MapPoint(message));
}

void HandleWarp(const Message& message) {
    const Vector2i place{message["PX"].int32Value(), message["PY"].int32Value()};
    if (!CurrentWorld().IsMapPointInWorld(place)) throw BSONError("the target lies outside the world");
    if (Player* avatar = LocalAvatar()) avatar->WarpPlayer(place.x, place.y);
}

// Staff have summoned a player, who vanishes here and appears at the target a moment later.
void ShowWarp(Vector2 feet, SoundType sound) {
    const Vector2 place = feet + Vector2{0, tileSize / 2};
    ParticleManager::Play("Arrival", place);
    AudioManager::Play(sound, Controller().DistanceFromPlayer(WorldController::ConvertWorldPointToMapPoint(place)));
}
void HandleOtherWasSummoned(const Message& message) {
    const std::string id = Id(message);
    if (IsLocal(id)) return;
    if (const NetworkPlayer* other = NetworkPlayers::Find(id))
        ShowWarp(other->sceneObject->Position().XY(), SoundType::SummonDisappear);
    const Vector2 target{float(message["PX"].doubleValue()), float(message["PY"].doubleValue())};
    Controller().CallLater(0.1f, [=] {
        if (NetworkPlayers::IsPlayerInWorld(id)) ShowWarp(target, SoundType::SummonAppear);
    });
}

void HandleCollected(const Message& message) {
    if (Player* avatar = LocalAvatar()) avatar->ActualCollectedItem(CollectableData(message));
}

void HandleCancelledPlace(const Message& message) {
    if (Player* avatar = LocalAvatar()) avatar->CancelReservedPositionAnimation();
    SessionState::world->WorldItemUpdate(message);
}

const MessageTable own{
    {"UD", Needs::World, HandlePlayerDied},          {"RsP", Needs::World, HandleRespawn},
    {"GFP", Needs::World, HandleGoFromPortal},       {"WP", Needs::World, HandleWarp},
    {"DoPSE", Needs::World, HandleOtherWasSummoned}, {"C", Needs::World, HandleCollected},
    {"CPRPa", Needs::World, HandleCancelledPlace},
};

// --- Fights between players

BlockType WeaponOf(const std::string& striker) {
    return IsLocal(striker) ? StaticPlayer::playerData->hotSpotsBlockTypes[AnimationHotSpots::TopArmItem]
                            : NetworkPlayers::GetOtherPlayerHotSpot(striker, AnimationHotSpots::TopArmItem);
}

void HandleHitOtherPlayer(const Message& message) {
    const std::string striker = Id(message), victim = message["TuID"].stringValue();
    const BlockType weapon = WeaponOf(striker);
    const int damage = Get(message, NetStrings::BattleDamage, 0);
    const float health = Get(message, NetStrings::HealthBarValue, -1.0f);
    const bool invertsControls = Get(message, "CelBF", false);
    const int skinColor = ConfigData::GetSkinColorIndexByWeaponHit(weapon);
    HandleOtherPlayerHitMessage(message);
    if (!IsLocal(victim))
        return NetworkPlayers::DoTakeHitFromOtherPlayer(victim, striker, false, weapon, damage, health, invertsControls,
                                                        skinColor);
    Player* avatar = LocalAvatar();
    if (!avatar) return;
    const bool isThere = avatar->node->IsActive();
    avatar->TakeHitFromOtherPlayer(striker, isThere, isThere, weapon, damage, health);
    if (invertsControls) avatar->ActivateInvertedControls();
    if (skinColor >= 1) avatar->ActivateSkinColorByWeapon(skinColor);
    if (ConfigData::ShouldCausePulseAnimationPlayerHead(weapon)) avatar->CausePulseAnimationPlayerHead();
}

// Confirms a strike by the local player, and tells its damage.
void HandleStrikeConfirmed(const Message& message) {
    const std::string striker = Id(message), victim = message["TuID"].stringValue();
    const BlockType weapon = WeaponOf(striker);
    const int damage = Get(message, NetStrings::BattleDamage, 0);
    const NetworkPlayer* other = NetworkPlayers::Find(victim);
    NotificationController* notes = ControllerHelper::notificationController;
    if (other && notes && IsLocal(striker) && message.ContainsKey(NetStrings::BattleDamage)) {
        constexpr float tilesUp = 2.05f;  // over the name
        const Vector2 above = other->playerScript->node->Position().XY() + Vector2{0, tilesUp * ConfigData::tileSizeY};
        if (Get(message, NetStrings::IsCrit, false)) {
            notes->MakeCriticalDamageNotification(above, std::to_string(damage));
            other->playerScript->PlaySound(SoundType::BattleCrit);
        } else {
            notes->MakeNormalDamageNotification(above, std::to_string(damage));
        }
    }
    NetworkPlayers::DoTakeHitFromOtherPlayer(
        victim, striker, true, weapon, damage, Get(message, NetStrings::HealthBarValue, -1.0f),
        Get(message, "CelBF", false), ConfigData::GetSkinColorIndexByWeaponHit(weapon));
}

void HandleShowHealthBar(const Message& message) {
    const std::string id = Id(message);
    const float health = float(message[NetStrings::HealthBarValue].doubleValue());
    NetworkPlayer* other = NetworkPlayers::Find(id);
    if (other && !other->simpleRemoteInterpolationScript->IsPlayerDead()) other->playerScript->ShowHealthBar(health);
    Player* avatar = IsLocal(id) ? LocalAvatar() : nullptr;
    if (!avatar || avatar->isDead) return;
    PlayerData& own = *StaticPlayer::playerData;
    const int most = own.GetMaxHitPoints(), left = std::clamp(Truncated<int>(health * float(most) + 0.5f), 1, most);
    if (left < own.health) own.HitPlayer(own.health - left, true, false);  // rejoining a run doesn't heal
    avatar->ShowHealthBar(health);
}

const MessageTable fights{
    {"HOP", Needs::World, HandleHitOtherPlayer},
    {"HOPC", Needs::World, HandleStrikeConfirmed},
    {"SHb", Needs::World, HandleShowHealthBar},
    {"PpS", Needs::World,
     ForAvatar<[](Player& avatar, const Message& message) { avatar.CausePoisoned(BlockIfAny(message, "BlockType")); }>},
    {"PpE", Needs::World, ForAvatar<[](Player& avatar, const Message&) { avatar.EndPoisoned(); }>},
};

// --- What others wear and show

void ShowSkin(Player& avatar, const Message& message) {
    PlayerData& data = *avatar.myPlayerData;
    data.skinColorIndex = message[NetStrings::SkinColorIndex].int32Value();
    data.skinColorIndexBeforeOverride = message[NetStrings::SkinColorIndexBeforeOverride].int32Value();
    avatar.ChangeSkinColor(data.skinColorIndex);
    avatar.ResetSkinColorByWeaponWithoutSkinColorChance();
}

void ShowLevel(Player& avatar, const Message& message) {
    const int level = message[NetStrings::XPLevelIDKey].int32Value();
    if (level == std::int64_t(avatar.myPlayerData->xpLevel) + 1) avatar.DoLevelUpEffects(level);
    avatar.myPlayerData->xpLevel = level;
}

const MessageTable looks{
    {"WeOwC", Needs::World, ForAvatar<[](Player& avatar, const Message& message) {
         avatar.ChangeWearableOrWeaponRemote(Block(message, "hBlock"), Get(message, "dU", -1));
         avatar.WearFlyingMountIfNeeded();
     }>},
    {"WeOwU", Needs::World, ForAvatar<[](Player& avatar, const Message& message) {
         avatar.UndressWearableOrWeaponRemote(Block(message, "hBlock"));
         avatar.WearFlyingMountIfNeeded();
     }>},
    {"WeC", Needs::World, ForAvatar<[](Player& avatar, const Message& message) {
         avatar.ChangeWearableRemote(Checked(message, "hIndex", AnimationHotSpots::END_OF_THE_ENUM),
                                     Block(message, "hBlock"));
         avatar.WearFlyingMountIfNeeded();
     }>},
    {"WC", Needs::World, ForAvatar<[](Player& avatar, const Message& message) {
         avatar.ChangeWeaponRemote(Checked(message, "hIndex", AnimationHotSpots::END_OF_THE_ENUM),
                                   Block(message, "hBlock"), Get(message, "dU", -1));
         avatar.WearFlyingMountIfNeeded();
     }>},
    {"GenderUpdate", Needs::World, ForAvatar<[](Player& avatar, const Message& message) {
         avatar.myPlayerData->gender =
             message[NetStrings::playerInfoGenderKey].int32Value() == 1 ? Gender::Female : Gender::Male;
         avatar.SetGender(true);
     }>},
    {"ScU", Needs::World, ForAvatar<ShowSkin>},
    {"OPEXP", Needs::World, ForAvatar<ShowLevel>},
    {"CDf", Needs::World, ForAvatar<[](Player& avatar, const Message& message) {
         const auto face = Checked(message, NetStrings::animationNames, AnimationNames::END_OF_THE_ENUM);
         avatar.myPlayerData->defaultFaceAnimationIndex = ConfigData::GetIndexOfFaceAnimation(face);
         avatar.ChangeDefaultFaceAnimation(avatar.myPlayerData->defaultFaceAnimationIndex);
     }>},
    {"SFA", Needs::World, ForInterpolation<[](Remote& other, const Message& message) {
         other.ShowFaceAnimation(Checked(message, NetStrings::animationNames, AnimationNames::END_OF_THE_ENUM));
     }>},
    {"WBAToP", Needs::World, ForInterpolation<[](Remote& other, const Message& message) {
         other.DoWalkByAnimationToPlayer(Checked(message, NetStrings::animationNames, AnimationNames::END_OF_THE_ENUM));
     }>},
    {"PPA", Needs::World, ForInterpolation<[](Remote& other, const Message& message) {
         other.PlayAudio(message["audioType"].int32Value(), Block(message, "audioBlockType"));
     }>},
    {"ActivateBackPS", Needs::World,
     ForInterpolation<[](Remote& other, const Message&) { other.ActivateBackParticleSystem(); }>},
};

// --- Familiars

const MessageTable familiars{
    {"FCh", Needs::World, ForAvatar<[](Player& avatar, const Message& message) {
         const std::string name = message[NetStrings::FamiliarName].stringValue();
         const bool isMaxLevel = message[NetStrings::IsFamiliarMaxLevel].boolValue();
         avatar.myPlayerData->familiarName = name;
         avatar.myPlayerData->isFamiliarMaxLevel = isMaxLevel;
         Familiars::ChangeFamiliarRemote(avatar, Block(message, "hBlock"), name, isMaxLevel);
     }>},
    {"OPFN", Needs::World, ForAvatar<[](Player& avatar, const Message& message) {
         const std::string name = message[NetStrings::FamiliarName].stringValue();
         const bool isMaxLevel = message[NetStrings::IsFamiliarMaxLevel].boolValue();
         avatar.myPlayerData->familiarName = name;
         avatar.myPlayerData->isFamiliarMaxLevel = isMaxLevel;
         Familiars::ChangeFamiliarName(avatar, name, isMaxLevel);
     }>},
    {"OPFC", Needs::World, ForAvatar<[](Player& avatar, const Message& message) {
         if (Block(message, NetStrings::BlockType) != avatar.myPlayerData->familiarBlockType) return;
         avatar.myPlayerData->isFamiliarMaxLevel = message[NetStrings::IsFamiliarMaxLevel].boolValue();
         Familiars::ChangeFamiliarNameColor(avatar, avatar.myPlayerData->isFamiliarMaxLevel);
     }>},
    {"PFamA", Needs::World, ForInterpolation<[](Remote& other, const Message& message) {
         other.PlayFamiliarAnimation(
             Checked(message, NetStrings::familiarAnimationNames, FamiliarAnimationNames::END_OF_THE_ENUM));
     }>},
};

// --- Name tags

void HandleNameUpdate(const Message& message) {
    PlayerNamesManager* names = ControllerHelper::playerNamesManager;
    if (!names) return;
    const bool hasClan =
        message.ContainsKey(NetStrings::clanMemberRank) && message.ContainsKey(NetStrings::clanFaction);
    const auto staff = AdminStatus(Get(message, NetStrings::PlayerAdminStatusKey, 0));
    // The message may leave out the clan's id and tag if they haven't changed.
    const NetworkPlayer* other = NetworkPlayers::Find(Id(message));
    const PlayerData* record = IsLocal(Id(message)) ? &Me() : other ? other->playerScript->myPlayerData.Get() : nullptr;
    const bool isKnown = hasClan && record;
    if (other) NetworkPlayers::KnowAsVIP(*other->playerScript->myPlayerData, message[NetStrings::IsVIP].boolValue());
    names->UpdatePlayerEntryValues(
        Id(message), {.clanMemberRank = ClanMemberRank(hasClan ? message[NetStrings::clanMemberRank].int32Value() : 0),
                      .clanFaction = ClanFaction(hasClan ? message[NetStrings::clanFaction].int32Value() : 0),
                      .name = message[NetStrings::Username].stringValue(),
                      .clanTag = Get(message, NetStrings::clanTag, isKnown ? record->clanTag : ""),
                      .clanId = Get(message, NetStrings::clanID, isKnown ? record->clanId : 0),
                      .countryCode = std::int16_t(message[NetStrings::PlayerInfoCountryCodeKey].int32Value()),
                      .isVIP = message[NetStrings::IsVIP].boolValue(),
                      .isAdmin = staff == AdminStatus::Admin,
                      .isMod = staff == AdminStatus::Moderator,
                      .isInfluencer = staff == AdminStatus::Influencer});
}

void HandleCountryUpdate(const Message& message) {
    NetworkPlayer* other = NetworkPlayers::Find(Id(message));
    if (!other) return;
    const auto country = std::int16_t(message[NetStrings::PlayerInfoCountryCodeKey].int32Value());
    other->playerScript->myPlayerData->countryCode = country;
    if (ControllerHelper::playerNamesManager)
        ControllerHelper::playerNamesManager->UpdateFlag(other->clientId, other->name, country);
}

void HandleStatusIcon(const Message& message) {
    if (NetworkPlayers::Find(Id(message)) && ControllerHelper::playerNamesManager)
        ControllerHelper::playerNamesManager->UpdateStatusIcon(Id(message),
                                                               message[NetStrings::StatusIcon].int32Value());
}

const MessageTable nameTags{{"PlayerNameUpdate", Needs::World, HandleNameUpdate},
                            {"CountryUpdate", Needs::World, HandleCountryUpdate},
                            {"PSicU", Needs::World, HandleStatusIcon}};
}  // namespace
