// Items that players use: costumes, scrolls, orbs that change the world's looks. Also changes of the world's rules.
#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/avatar/PotionLogic.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/WornItemReset.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/world/WorldController.h"
#include "model/config/rules/Consumables.h"
#include "model/config/rules/Faces.h"
#include "model/data/Recipes.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
SimpleRemoteInterpolation* OtherAvatar(const std::string& id) {
    NetworkPlayer* other = NetworkPlayers::Find(id);
    return other ? other->simpleRemoteInterpolationScript.Get() : nullptr;
}

// ------------------------------------------------------------------------------------------------- the world's looks

void HandleChangeBackground(const BSONObject& message) {
    const auto background = Known<LayerBackgroundType>(message, NetStrings::backgroundType);
    if (auto* other = OtherAvatar(IdIfAny(message))) other->DoChangeBackgroundAnimation(background);
    Controller().ChangeBackground(background);
}
void HandleChangeWeather(const BSONObject& message) {
    const auto weather = Checked(message, NetStrings::weatherType, WeatherType::END_OF_ENUM);
    if (auto* other = OtherAvatar(IdIfAny(message))) other->DoChangeWeatherAnimation(weather);
    Controller().ChangeWeather(weather);
}
void HandleChangeLighting(const BSONObject& message) {
    const auto light = Checked(message, NetStrings::lightingType, LightingType::END_OF_ENUM);
    if (auto* other = OtherAvatar(IdIfAny(message))) other->DoChangeLightingAnimation(light);
    Controller().ChangeLighting(light);
}
void HandleChangeMusic(const BSONObject& message) { Controller().PlayMusic(message["mI"].int32Value()); }
void HandleGravityModifier(const BSONObject& message) {
    const int mode = message["GMode"].int32Value();
    const bool isKnown = mode > 0 && mode < int(GravityMode::END_OF_THE_ENUM);
    CurrentWorld().SetGravityMode(isKnown ? GravityMode(mode) : GravityMode::Normal);
}

// ---------------------------------------------------------------------------------------------------------- costumes

void HandleScrollEffect(const BSONObject& message) {
    if (auto* other = OtherAvatar(Id(message))) other->DoSrollEffect();
}
void HandleFireworks(const BSONObject& message) {
    if (auto* other = OtherAvatar(Id(message))) other->DoFireworks(Block(message));
}

void HandleChangeCostume(const BSONObject& message) {
    const std::string id = Id(message);
    const BlockType consumable = Block(message);
    const BlockType costume = ConfigData::GetPlayerCostumeBlockTypeByConsumableBlockType(consumable);
    const DateTime end = DateTime::FromTicks(message["DT"].int64Value());
    if (auto* other = OtherAvatar(id)) return other->DoChangePlayerCostumeAnimation(costume, end);
    Player* avatar = LocalAvatar();
    if (!IsLocal(id) || !avatar) return;
    const PlayerCostumeType type = ConfigData::GetPlayerCostumeTypeByBlockType(costume);
    avatar->PlaySound(SoundType::ChangePlayerCostume, consumable);
    avatar->PlayEffect(AvatarEffect::Arrival);
    Me().SetPlayerCostume(type, end);
    const std::vector<BlockType> cameOff = avatar->ChangeWearable(costume, true);
    if (InventoryControl* drawer = Drawer())
        for (const BlockType item : cameOff) drawer->AdjustUsageSymbolByHotSpotReset(item);
    avatar->DoBodyExpression(ConfigData::GetPlayerCostumeBodyExpressionAnimation(type));
}

void HandleResetCostume(const BSONObject& message) {
    const std::string id = Id(message);
    const BlockType costume = Block(message);
    if (auto* other = OtherAvatar(id)) return other->DoResetPlayerCostumeAnimation(costume);
    if (!IsLocal(id)) return;
    Me().SetPlayerCostume(PlayerCostumeType::None);
    if (Player* avatar = LocalAvatar()) {
        avatar->PlaySound(SoundType::ResetPlayerCostume,
                          ConfigData::GetConsumableBlockTypeByPlayerCostumeBlockType(costume));
        avatar->PlayEffect(AvatarEffect::Arrival);
        avatar->ChangeWearableToDefault(costume, false);
        avatar->WearFlyingMountIfNeeded();
    } else {
        Me().ValidateWornItems();
        if (MainMenuLogic* menu = MainMenuLogic::GetInstance()) menu->ShowPlayerOn(menu->GetCurrentMenu());
    }
}

// ---------------------------------------------------------------------------------------------------------- potions

void HandleUsePotion(const BSONObject& message) {
    const std::string id = Id(message);
    const PotionData* potion = PotionDatas::GetPotionData(Block(message));
    if (InventoryControl* drawer = IsLocal(id) ? Drawer() : nullptr) drawer->SetGotPotionUseResult(Block(message));
    if (!Get(message, NetStrings::Success, false)) {
        if (IsLocal(id)) Notify(NotificationType::CannotUsePotion);
        return;
    }
    if (!potion) return;
    // For a potion that lasts, the message must say until when.
    const std::int64_t end = potion->buffDurationInSeconds > 0 ? message["DT"].int64Value() : 0;
    if (NetworkPlayer* other = NetworkPlayers::Find(id)) {
        if (end > 0) other->playerScript->myPlayerData->SetPlayerBuffType(potion, end);
        return PotionLogic::UsePotionOnRemote(*potion, *other->playerScript);
    }
    if (!IsLocal(id)) return;
    PotionLogic::UsePotion(*potion, message);
    MetriskAnalytics::TrackPotion("use", potion->resultBlockType, 0);
    if (end > 0) Me().SetPlayerBuffType(potion, end);
}

void HandleBuffOver(const BSONObject& message) {
    const std::string id = Id(message);
    const BlockType potion = Block(message, NetStrings::BlockType);
    if (NetworkPlayer* other = NetworkPlayers::Find(id)) {
        other->playerScript->myPlayerData->SetPlayerBuffType(nullptr, 0);
        return other->playerScript->DeactivatePotionEffect();
    }
    if (!IsLocal(id)) return;
    PotionLogic::ResetPotionEffect(potion);
    Me().SetPlayerBuffType(nullptr, 0);
}

// ------------------------------------------------------------------------------------------------------ rules, races

void HandleRefusedWearable(const BSONObject& message) {
    if (IsLocal(Id(message))) ResetPlayerHotSpots(message, false);
}

void HandleRulesChanged(const BSONObject& message) {
    ResetPlayerHotSpots(message, true);
    Notify(NotificationType::WorldRulesChanged);
}

void HandleRaceStart(const BSONObject& message) {
    const bool isStarted = message.ContainsKey("DT");
    if (isStarted) Me().StartRaceTimer(message[NetStrings::Timestamp].int64Value());
    Player* avatar = LocalAvatar();
    if (avatar && (isStarted || !Get(message, NetStrings::Success, true))) avatar->SetLocalRacingStatus(isStarted);
}

void HandleExtraDropSound(const BSONObject& message) {
    AudioManager::Play(SoundType::ExtraDropFromAIEnemy, Controller().DistanceFromPlayer(MapPoint(message)));
}

const MessageTable ENTRY{
    {"ChangeBackground", Needs::World, HandleChangeBackground},
    {"CWWoq", Needs::World, HandleChangeWeather},
    {"CWLoq", Needs::World, HandleChangeLighting},
    {"ChangeWorldMusic", Needs::World, HandleChangeMusic},
    {"GModifier", Needs::World, HandleGravityModifier},
    {"USe", Needs::World, HandleScrollEffect},
    {"Fwk", Needs::World, HandleFireworks},
    {"CPC", Needs::World, HandleChangeCostume},
    {"RPC", Needs::Nothing, HandleResetCostume},
    {"uP", Needs::World, HandleUsePotion},
    {"RPBf", Needs::Nothing, HandleBuffOver},
    {"CWeOwC", Needs::Nothing, HandleRefusedWearable},
    {"RChng", Needs::Nothing, HandleRulesChanged},
    {"PCSP", Needs::Nothing, HandleRaceStart},
    {"EDAFAIE", Needs::World, HandleExtraDropSound},
};
}  // namespace
