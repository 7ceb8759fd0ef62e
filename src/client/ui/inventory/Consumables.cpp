// Using up items from the inventory. This file has the local conditions, and the effects that the player sees at once;
// the server removes the item and tells the others.
#include "model/config/rules/Consumables.h"

#include <map>

#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/avatar/PotionLogic.h"
#include "client/session/ConnectionEnd.h"
#include "client/session/ControllerHelper.h"
#include "client/session/Here.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/inventory/BeltControl.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/inventory/ItemUse.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/view/Fireworks.h"
#include "client/view/WorldPhoto.h"
#include "client/world/WorldController.h"
#include "features/quests/Quests.h"
#include "model/config/Device.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextManager.h"
#include "model/data/Recipes.h"
#include "model/player/Condition.h"
#include "model/player/PlayerData.h"
#include "model/player/Potions.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/BlockRequests.h"
#include "model/requests/ItemUseRequests.h"
#include "model/requests/ShopRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/world/World.h"

namespace {
using Note = NotificationType;

using Here::Avatar, Here::Controller, Here::Me;

void NotifyAtPlayer(Note type, const NotificationController::Parameters& parameters = {}) {
    MessageReading::Notify(type, Avatar().currentPlayerMapPoint, parameters);
}

void NotifyOverItem(BlockType item, Note type) {
    const InventoryControl& drawer = *ControllerHelper::gameplayUI->inventoryControl;
    if (NotificationController* notes = ControllerHelper::notificationController)
        notes->MakeUINotification(type, drawer.GetTransformWithInventoryKey(InventoryKey(item)));
}

// --- Orbs

bool MayChangeLooks(BlockType) {
    return Controller().world->CanPlayerChangeBackgroundLockCheck(Avatar().currentPlayerMapPoint, Me());
}
void Flourish(BlockType orb, SoundType sound) {
    AudioManager::Play(sound, orb);
    Avatar().PlayEffect(AvatarEffect::PotionDrunk, ConfigData::GetBlockParticleColor(orb));
}
void ChangeBackground(BlockType orb) {
    const LayerBackgroundType background = ConfigData::GetWorldBackgroundTypeByBlockType(orb);
    Controller().ChangeBackground(background);
    Flourish(orb, SoundType::ChangeBackground);
    OutgoingMessages::SendChangeBackgroundMessage(background);
    DailyQuest::EvaluateQuests(ExtraArgsType::Explore);
}

void ChangeWeather(BlockType globe) {
    const WeatherType weather = ConfigData::GetWorldWeatherTypeByBlockType(globe);
    Controller().ChangeWeather(weather);
    Flourish(globe, SoundType::ChangeWeather);
    OutgoingMessages::SendChangeWeatherMessage(weather);
}
void ChangeLighting(BlockType lamp) {
    const LightingType light = ConfigData::GetWorldLightingTypeByBlockType(lamp);
    Controller().ChangeLighting(light);
    Flourish(lamp, SoundType::ChangeLighting);
    OutgoingMessages::SendChangeLightingMessage(light);
}

// Nothing if the item would change the world's looks.
std::optional<Note> ReasonNotToChangeLooks(BlockType type) {
    const World& world = *Controller().world;
    if (ConfigData::IsConsumableChangeBackground(type) &&
        ConfigData::GetWorldBackgroundTypeByBlockType(type) == world.worldBackground)
        return Note::BackgroundAlreadyInUse;
    if (ConfigData::IsConsumableChangeWeather(type) &&
        ConfigData::GetWorldWeatherTypeByBlockType(type) == world.worldWeatherType)
        return Note::WeatherAlreadyInUse;
    if (ConfigData::IsConsumableChangeLighting(type) &&
        ConfigData::GetWorldLightingTypeByBlockType(type) == world.worldLightingType)
        return Note::LightingAlreadyInUse;
    return std::nullopt;
}

// --- Fireworks

bool MayLight(BlockType) { return Fireworks::CanLaunch(); }
void Light(BlockType firework) {
    if (!Avatar().node->IsActive()) return NotifyAtPlayer(Note::CannotUseNow);
    Fireworks::Launch(firework, Avatar());
    OutgoingMessages::SendDoFireworksMessage(firework);
}

// --- Costumes

// The potion that turns players into werewolves follows the world's rule for potions.
std::optional<Note> WhyNoCostume(BlockType) {
    if (!PotionLogic::AreAllowed(*Controller().world)) return Note::NotAllowedToUseNow;
    const bool isPossible = Me().currentWorldType != WorldType::JetRace && !IsUnderASpell(Me());
    return isPossible ? std::nullopt : std::optional(Note::CannotWearCostume);
}

// --- Potions. One of a kind at a time: the next one has to wait for the server's answer, but not forever.

constexpr double maxPotionUseResultWaitTimeInSeconds = 20;
std::map<BlockType, DateTime> potionsOnTheirWay;
const ConnectionEnd ENTRY{[] { potionsOnTheirWay.clear(); }};

void Drink(BlockType potion) {
    const DateTime now = BrindleTime::Get();
    const PotionData* data = PotionDatas::GetPotionData(potion);
    const auto last = potionsOnTheirWay.find(potion);
    Note refusal = Note::CannotUsePotion;
    const bool isWaiting =
        last != potionsOnTheirWay.end() && (now - last->second).TotalSeconds() < maxPotionUseResultWaitTimeInSeconds;
    if (isWaiting || !PotionLogic::CanUsePotion(data, refusal)) {
        const bool isTooHard = refusal == Note::GenericExperienceLevelTooLow;
        return isTooHard ? NotifyAtPlayer(refusal, {std::to_string(data->levelRequirement)}) : NotifyAtPlayer(refusal);
    }
    potionsOnTheirWay[potion] = now;
    OutgoingMessages::SendUsePotionMessage(potion, Me().health);
    ControllerHelper::gameplayUI->inventoryControl->ResetInventorySelectionAndSelectBelt(BeltToolSelection::Fist);
}

// --- Cameras

bool IsTooLargeForMemory(BlockType type) {
    return ConfigData::isLowMemoryDevice && ConfigData::IsConsumableCamera(type);
}

bool MayTakePhoto(BlockType) {
    return Controller().world->IsWorldScreenshotAllowed(Avatar().currentPlayerMapPoint, Me());
}
void TakePhoto(BlockType camera) {
    const bool isPossible = ConfigData::CanTakeScreenshotWorld(Me().currentWorldType) || Me().IsPlayerCurrentlyAdmin();
    if (!isPossible || !WorldPhoto::Take(camera)) return NotifyOverItem(camera, Note::CannotUseNow);
    AudioManager::Play(SoundType::WorldScreenshot, camera);
}

// --- Presents and pouches: the answer shows what was in them

// The content may take the slot of the last present.
bool MayOpenPresent(BlockType present) { return Me().HasFreeSlots(1) || Me().GetCount(InventoryKey(present)) == 1; }
void OpenPresent(BlockType present) {
    LoadingScreenController::ShowLoading(Text("OPENING"), {.fullScreen = false});
    OutgoingMessages::SendOpenPresentMessage(InventoryKey(present));
}
void OpenPouch(BlockType pouch) {
    LoadingScreenController::ShowLoading(Text("OPENING"), {.fullScreen = false});
    OutgoingMessages::SendOpenTreasureMessage(InventoryKey(pouch), false);
}

template <bool (*isAllowed)(BlockType), Note refusal>
std::optional<Note> Unless(BlockType type) {
    return isAllowed(type) ? std::nullopt : std::optional(refusal);
}
std::optional<Note> WhyNoPhoto(BlockType type) {
    if (IsTooLargeForMemory(type)) return Note::LowMemory;
    return Unless<MayTakePhoto, Note::NoRights>(type);
}

const ItemUse ENTRY[] = {
    {ConfigData::IsConsumableChangeBackground, Unless<MayChangeLooks, Note::BackgroundChangeFailedNoRights>,
     ChangeBackground},
    {ConfigData::IsConsumableChangeWeather, Unless<MayChangeLooks, Note::NoRights>, ChangeWeather},
    {ConfigData::IsConsumableChangeLighting, Unless<MayChangeLooks, Note::NoRights>, ChangeLighting},
    {ConfigData::IsConsumableFireworks, Unless<MayLight, Note::TooManyFireworks>, Light, false},
    {ConfigData::IsConsumableChangePlayerCostume, WhyNoCostume, OutgoingMessages::SendChangePlayerCostumeMessage},
    {ConfigData::IsConsumablePotion, nullptr, Drink, false},
    {ConfigData::IsScreenshotCameraWorld, WhyNoPhoto, TakePhoto, false},
    {ConfigData::IsConsumablePresent, Unless<MayOpenPresent, Note::InventoryFull>, OpenPresent},
    {ConfigData::IsConsumableTreasurePouch, nullptr, OpenPouch, false},
};
}  // namespace

const ItemUse* ItemUse::Of(BlockType type) {
    for (const ItemUse* use : Entered<ItemUse>::All())
        if (use->fits(type)) return use;
    return nullptr;
}

void InventoryControl::SetGotPotionUseResult(BlockType potion) { potionsOnTheirWay.erase(potion); }

void InventoryControl::UseConsumable(InventoryKey key) {
    if (!ControllerHelper::worldController || !Controller().player || !StaticPlayer::playerData) return;
    const ItemUse* use = ItemUse::Of(key.blockType);
    if (!use) return NotifyOverSlot(key, Note::CannotUseNow);
    if (const auto reason = use->refuse ? use->refuse(key.blockType) : std::nullopt) return NotifyAtPlayer(*reason);
    use->act(key.blockType);
}

void InventoryControl::OfferToUse(InventoryKey key) {
    ShowOverUI::Hide();
    const BlockType type = key.blockType;
    const ItemUse* use = ItemUse::Of(type);
    if (!use) return NotifyOverSlot(key, Note::CannotUseNow);
    if (!use->asksFirst) return UseConsumable(key);
    if (const auto reason = ReasonNotToChangeLooks(type)) return NotifyOverSlot(key, *reason);
    if (ConfigData::IsConsumablePresent(type))
        return Ask({.topic = Text("OPEN_PRESENT_PROMPT", {TextManager::GetBlockTypeOrSeedName(key)}),
                    .body = Text("CONSUME_PRESENT_PROMPT"),
                    .yes = Text("YEAH"),
                    .pays = true,
                    .onYes = [this, key] { UseConsumable(key); },
                    .useRedRibbon = true,
                    .analyticsKey = "OPEN_PRESENT_PROMPT"});
    Ask({.topic = TextManager::GetBlockTypeOrSeedName(key),
         .body = TextManager::GetConsumableWarningText(type),
         .yes = Text("USE"),
         .pays = true,
         .onYes = [this, key] { UseConsumable(key); },
         .look = Question::Look::WithClose});
}
