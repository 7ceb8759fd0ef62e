// Putting on and taking off clothes and weapons: the local avatar tells the server, the others do what the server says.
// The record says what is worn; the parts of the body only show it. Items in the way of a new one are taken off
// completely first, so no two items ever share a slot.
#include "client/audio/AudioManager.h"
#include "client/audio/MountAudioUpdater.h"
#include "client/avatar/Companions.h"
#include "client/avatar/NameTags.h"
#include "client/avatar/Player.h"
#include "client/looks/CharacterRenderOrderController.h"
#include "client/looks/EffectAnimatorBrindle.h"
#include "client/looks/PlayerLooks.h"
#include "client/looks/WearableAnimationStorage.h"
#include "client/looks/WearableAnimatorBrindle.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/inventory/BeltControl.h"
#include "client/view/Bullets.h"
#include "client/world/WorldController.h"
#include "features/chat/Chat.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarAnimations.h"
#include "model/config/rules/AvatarLook.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/Consumables.h"
#include "model/config/rules/Faces.h"
#include "model/config/rules/Hits.h"
#include "model/items/Rules.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/player/WearableHotSpotsValidity.h"
#include "model/requests/AvatarRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

using Slot = AnimationHotSpots;
using enum AnimationNames;

namespace {
constexpr int slotCount = int(Slot::END_OF_THE_ENUM);
constexpr BlockType lentMount = BlockType::MountFlyingPropellerWooden;

std::vector<Slot> SlotsOf(BlockType type) { return WearableHotSpotsValidity::GetWearableHotSpots(type); }
bool Covers(BlockType type, Slot slot) {
    const std::vector<Slot> slots = SlotsOf(type);
    return std::find(slots.begin(), slots.end(), slot) != slots.end();
}
bool IsFlyingAwake(AnimationNames pose) { return pose >= MountFlyingIdle && pose <= MountFlyingWithInput; }

void ShrinkExpressionsMenu() {
    const GameplayUI* screen = ControllerHelper::gameplayUI;
    if (screen && screen->GetChatControl()) screen->GetChatControl()->ResizeExpressionsMenu(BlockType::None);
}
}  // namespace

// --- What a slot shows

void Player::SetAnimationHotSpot(Slot hotSpot, BlockType blockType, bool playAnimation) {
    if (hotSpot == Slot::Face || hotSpot == Slot::Eyebrows || hotSpot == Slot::Glasses) ShowEyeLids();
    if (hotSpot == Slot::Shoes) LiftLabels(blockType);
    if (hotSpot == Slot::Shoes && myPlayerData && ControllerHelper::playerNamesManager)
        ControllerHelper::playerNamesManager->WriteAgain(myPlayerData->playerId);
    if (hotSpot == Slot::TopArmItem && isLocalPlayer && ControllerHelper::worldController)
        blockType == BlockType::WeaponWiringTool ? ControllerHelper::worldController->ActivateWiringLayer()
                                                 : ControllerHelper::worldController->DeactivateWiringLayer();
    SetPlayerJumpModeIfNeeded(hotSpot, blockType);
    SetDirectionWrapperPositionIfNeeded(hotSpot, blockType);
    ShowSparkles(hotSpot, blockType);
    if (hotSpot == Slot::Mount &&
        (!IsFlyingMountActive() || SessionState::connectionStatus == PlayerConnectionStatus::InRoom))
        MountAudioUpdater::Follow(*this, blockType);
    if (!looks) return;
    looks->body.Show(hotSpot, blockType, playAnimation);
    Repaint();
}

// High shoes raise the labels over the head.
void Player::LiftLabels(BlockType shoes) {
    if (!looks) return;
    const Vector2 lift = WearableAnimationStorage::Get().GetPlayerUIWrapperOffsetFromOriginal(shoes);
    const auto place = [&](Node* label, Vector2 original) {
        if (label) label->SetLocalPosition(original + lift);
    };
    place(uiWrapper, looks->uiWrapperOriginalLocalPosition);
    place(healthBar.parent, looks->healthBarParentOriginalLocalPosition);
    place(oxygenBar.parent, looks->oxygenBarParentOriginalLocalPosition);
}

void Player::ShowEyeLids() {
    if (looks && myPlayerData) looks->body.ShowEyeLids(myPlayerData->hotSpotsBlockTypes, myPlayerData->gender);
}

// --- The whole body

// Items that are no longer in the inventory aren't shown, though the record still lists them.
void Player::SetAnimationHotSpots() {
    if (!myPlayerData) return;
    for (int i = 0; i < slotCount; i++) {
        const auto slot = Slot(i);
        const BlockType worn = Worn(slot);
        if (!isLocalPlayer || !SessionState::world || IsStillOwned(*myPlayerData, slot))
            SetAnimationHotSpot(slot, worn);
    }
    Familiars::InstantiateFamiliar(*this);
}

void Player::ResetPlayerClothesToDefault() {
    if (!myPlayerData) return;
    for (int i = 0; i < slotCount; i++) SetAnimationHotSpot(Slot(i), PlayerData::DefaultLook()[i], false);
}

void Player::SetGender(bool resetAnimation) {
    if (!looks || !myPlayerData) return;
    for (AnimatorBrindle* part : looks->body.All()) part->SetGender(myPlayerData->gender);
    ShowEyeLids();
    if (!resetAnimation) return;
    PlayMainAnimation(AnimationNames::Jump);
    PlayMainAnimation(Idle);
}

void Player::DressAnew() {
    ResetPlayerClothesToDefault();  // removes items that are no longer owned, which the next line skips
    SetAnimationHotSpots();
    SetGender(false);
    SetPlayerAllHueSatBrightToNormal();
    CharacterRenderOrderController::AddPlayer(*this);
}

// --- Animated items

template <class Act>
void Player::ForEachWearableAnimation(Act act) const {
    if (!looks) return;
    for (AnimatorBrindle* part : looks->body.All())
        for (AvatarSlot& slot : part->Slots())
            if (slot.wearableAnimator) act(*slot.wearableAnimator);
}
void Player::PauseWearableAnimations() {
    ForEachWearableAnimation([](WearableAnimatorBrindle& item) { item.Pause(); });
}
void Player::UnPauseWearableAnimations() {
    ForEachWearableAnimation([](WearableAnimatorBrindle& item) { item.UnPause(); });
}

// --- Changes of the local avatar

void Player::WearInSlot(Slot slot, BlockType blockType) {
    myPlayerData->hotSpotsBlockTypes[slot] = blockType;
    if (slot == Slot::TopArmItem && looks && looks->body.topArm->effectAnimator->bullets)
        looks->body.topArm->effectAnimator->bullets->SetBullet(blockType);
    SetAnimationHotSpot(slot, blockType);
}

void Player::WearDefaultInSlotsOf(BlockType originalBlockType) {
    for (const Slot slot : SlotsOf(originalBlockType)) WearInSlot(slot, PlayerData::DefaultLook()[slot]);
}

std::vector<BlockType> Player::MakeRoomAndWear(BlockType blockType, void (Player::*takeOff)(BlockType)) {
    std::vector<BlockType> takenOff;
    for (const Slot slot : SlotsOf(blockType)) {
        if (looks && blockType != lentMount) looks->ForgetUnderMount(slot);
        const BlockType worn = Worn(slot);
        if (worn != PlayerData::DefaultLook()[slot]) {
            (this->*takeOff)(worn);
            if (std::find(takenOff.begin(), takenOff.end(), worn) == takenOff.end()) takenOff.push_back(worn);
        }
        WearInSlot(slot, blockType);
    }
    return takenOff;
}

std::vector<BlockType> Player::ChangeWearableOrWeapon(BlockType blockType, bool playAudio) {
    if (!myPlayerData) return {};
    std::vector<BlockType> takenOff = MakeRoomAndWear(blockType, &Player::ChangeWearableOrWeaponToDefault);
    if (ConfigData::ShouldSendWearableOrWeaponChangeByBlockType(blockType))
        OutgoingMessages::SendWearableOrWeaponChange(blockType);
    CheckBelt(blockType);
    RefreshBody(blockType, true);
    const int skin = ConfigData::GetBlockSkinColorIndex(blockType);
    if (ConfigData::IsBlockSkinColorIndexOverriding(skin) && skin != myPlayerData->skinColorIndex) {
        ChangeSkinColor(skin);
        isSkinColorByWeapon = false;
    }
    RefreshLighting();
    if (playAudio) PlaySound(SoundType::ChangeWearable, blockType);
    return takenOff;
}

void Player::ChangeWearableOrWeaponToDefault(BlockType originalBlockType) {
    if (!myPlayerData) return;
    WearDefaultInSlotsOf(originalBlockType);
    CheckBelt(originalBlockType);
    LoseSkinOf(originalBlockType);
}

void Player::LoseSkinOf(BlockType item) {
    const int skin = ConfigData::GetBlockSkinColorIndex(item);
    if (!ConfigData::IsBlockSkinColorIndexOverriding(skin) || skin != myPlayerData->skinColorIndex) return;
    ChangeSkinColor(myPlayerData->skinColorIndexBeforeOverride);
    isSkinColorByWeapon = false;
}

void Player::UndressWearableOrWeapon(BlockType originalBlockType, bool playAudio) {
    if (!myPlayerData) return;
    ChangeWearableOrWeaponToDefault(originalBlockType);
    OutgoingMessages::SendWearableOrWeaponUndress(originalBlockType);
    RefreshBody(originalBlockType, false);
    RefreshLighting();
    if (playAudio) PlaySound(SoundType::ChangeWearable, originalBlockType);
}

std::vector<BlockType> Player::ChangeWearable(BlockType blockType, bool playAudio) {
    return ChangeWearableOrWeapon(blockType, playAudio);
}
std::vector<BlockType> Player::ChangeWeapon(BlockType blockType) {
    if (blockType != BlockType::None) return ChangeWearableOrWeapon(blockType, true);
    UndressWearableOrWeapon(GetTopArmBlockType(), true);
    return {};
}
void Player::ChangeWearableToDefault(BlockType originalBlockType, bool playAudio) {
    UndressWearableOrWeapon(originalBlockType, playAudio);
}

void Player::CheckBelt(BlockType blockType) {
    const bool isWeapon = ConfigData::GetBlockTypeInventoryItemType(blockType) == InventoryItemType::Weapon;
    if (isLocalPlayer && isWeapon && ControllerHelper::beltControl)
        ControllerHelper::beltControl->CheckPlayerWeaponChange();
}

void Player::RefreshLighting() {
    if (ControllerHelper::rootUI && SessionState::world)
        ControllerHelper::rootUI->UpdateWorldLightingByPlayerWearable(SessionState::world->worldLightingType);
}

// Restarts the pose with the new parts. Playing a jump first makes every part forget its animation.
void Player::RefreshBody(BlockType changed, bool isPutOn) {
    const AnimationNames pose = GetCurrentAnimation();
    const auto replay = [&](AnimationNames animation) {
        PlayMainAnimation(AnimationNames::Jump);
        PlayMainAnimation(animation);
    };
    if (ConfigData::IsMoveAnimation(pose)) return replay(pose);
    const bool isMount = ConfigData::IsBlockTypeFlyingMount(changed);
    if (IsFlyingAwake(pose) && (isPutOn ? Covers(changed, Slot::Back) && !isMount : isMount)) return replay(Idle);
    if (pose == MountFlyingSleep) return PlayMainAnimation(Sleep);
    if (!isLocalPlayer) return;
    const AnimationNames masked = ConfigData::GetSpecialAnimationByMask(changed, wantedFace.animation);
    const AnimationNames faced = ConfigData::GetSpecialAnimationByFace(changed, wantedFace.animation);
    const bool changesHead = masked != wantedFace.animation || faced != wantedFace.animation;
    const bool changedHead =
        masked == FaceHoldBreath || masked == FaceHoldBreathTalk || masked == FacePacifier || faced == FaceContent;
    if (isPutOn ? !changesHead : !changedHead || isSwimming) return;
    if (!doBlocksNeedInputAfterReserved) return replay(pose);
    // A jump would give up the place of an avatar that sits, lies or hides.
    didTorsoChangeAnimation = true;
    ShowFaceOf(pose);
    HeadHelperResetCalls();
}

// --- Changes of other players' avatars

void Player::ChangeWearableOrWeaponToDefaultRemote(BlockType originalBlockType) {
    if (myPlayerData) WearDefaultInSlotsOf(originalBlockType);
}

void Player::ChangeWearableOrWeaponRemote(BlockType blockType, int durability) {
    if (!myPlayerData) return;
    MakeRoomAndWear(blockType, &Player::ChangeWearableOrWeaponToDefaultRemote);
    if (Covers(blockType, Slot::TopArmItem)) KeepDurability(blockType, durability);
    RefreshBody(blockType, true);
    PlaySound(SoundType::ChangeWearable, blockType);
}

void Player::UndressWearableOrWeaponRemote(BlockType originalBlockType) {
    ChangeWearableOrWeaponToDefaultRemote(originalBlockType);
    PlaySound(SoundType::ChangeWearable, originalBlockType);
}

void Player::ChangeWearableRemote(Slot hotSpot, BlockType blockType) {
    if (!myPlayerData || std::size_t(hotSpot) >= std::size_t(slotCount)) return;
    if (looks) looks->ForgetUnderMount(hotSpot);
    WearInSlot(hotSpot, blockType);
    RefreshBody(blockType, true);
    PlaySound(SoundType::ChangeWearable, blockType);
}

void Player::ChangeWeaponRemote(Slot hotSpot, BlockType blockType, int durability) {
    if (!myPlayerData || std::size_t(hotSpot) >= std::size_t(slotCount)) return;
    WearInSlot(hotSpot, blockType);
    KeepDurability(blockType, durability);
    PlaySound(SoundType::ChangeWearable, blockType);
}

void Player::KeepDurability(BlockType weapon, int durability) {
    if (ConfigData::GetIsBlockDurabilityItem(weapon)) myPlayerData->SetWornWeaponDurability(durability);
}

// --- What leaves the inventory, and the mounts that some worlds lend

void Player::StripItemOnInventoryRemove(InventoryKey key) {
    if (!myPlayerData) return;
    const auto& worn = myPlayerData->hotSpotsBlockTypes;
    const bool isWorn = std::find(worn.begin(), worn.end(), key.blockType) != worn.end();
    if (key.itemType == InventoryItemType::Familiar && myPlayerData->familiarBlockType == key.blockType) {
        myPlayerData->familiarBlockType = BlockType::None;
        myPlayerData->familiarName.clear();
        myPlayerData->isFamiliarMaxLevel = false;
        Familiars::ChangeFamiliar(*this, BlockType::None, "", false);
        ShrinkExpressionsMenu();
    } else if (key.itemType == InventoryItemType::Weapon && isWorn) {
        ChangeWeapon(BlockType::None);
    } else if (key.itemType == InventoryItemType::WearableItem && isWorn) {
        Covers(key.blockType, Slot::TopArmItem) ? void(ChangeWeapon(BlockType::None))
                                                : ChangeWearableToDefault(key.blockType, true);
    }
}

void PlayerLooks::ForgetUnderMount(Slot slot) {
    std::erase_if(underMount, [slot](BlockType item) { return Covers(item, slot); });
}

HotSpots PlayerLooks::WithoutLentMount(HotSpots worn) const {
    if (worn[Slot::Mount] != lentMount) return worn;
    for (const Slot slot : SlotsOf(lentMount)) worn[slot] = PlayerData::DefaultLook()[slot];
    for (const BlockType item : underMount)
        for (const Slot slot : SlotsOf(item)) worn[slot] = item;
    return worn;
}

void Player::WearFlyingMountIfNeeded() {
    const World* world = SessionState::world;
    if (!myPlayerData || !world || IsFlyingMountActive()) return;
    const auto& rule = world->ruleMountDataHelper;
    const bool isLent =
        world->worldType == WorldType::JetRace || (rule && rule->isFlyingMountAllowed && rule->isTemporaryMountOn &&
                                                   myPlayerData->playerCostumeType == PlayerCostumeType::None);
    if (!isLent) return;
    for (const Slot slot : SlotsOf(lentMount))
        if (looks && Worn(slot) != PlayerData::DefaultLook()[slot]) looks->underMount.push_back(Worn(slot));
    if (isLocalPlayer)
        ChangeWearableOrWeapon(lentMount, false);
    else
        ChangeWearableOrWeaponRemote(lentMount, 0);
}

void Player::UndressFlyingMountIfNeeded() {
    if (Worn(Slot::Mount) != lentMount) return;
    ChangeWearableOrWeaponToDefault(lentMount);
    // The server doesn't know about lent mounts: for it, these items were worn all the time.
    const auto isFree = [&](Slot slot) { return Worn(slot) == PlayerData::DefaultLook()[slot]; };
    const std::vector<BlockType> underneath = looks ? std::exchange(looks->underMount, {}) : std::vector<BlockType>();
    for (const BlockType item : underneath)
        if ((!isLocalPlayer || myPlayerData->IsItemAvailable(InventoryKey(item))) &&
            std::ranges::all_of(SlotsOf(item), isFree))
            for (const Slot slot : SlotsOf(item)) WearInSlot(slot, item);
}
