// How a death looks and sounds. The avatar pales and fades; electricity, frost and fire replace it with a figure of
// their own; riders, and players with the perk for it, explode.
#include "base/Random.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/Companions.h"
#include "client/avatar/Effects.h"
#include "client/avatar/NameTags.h"
#include "client/avatar/Player.h"
#include "client/looks/AnimatorBrindle.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/hud/NotificationController.h"
#include "client/world/WorldController.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "features/runs/Runs.h"
#include "model/config/Audio.h"
#include "model/config/Avatar.h"
#include "model/config/CommonValues.h"
#include "model/config/Geometry.h"
#include "model/config/Layers.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarColors.h"
#include "model/config/rules/AvatarLook.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/Consumables.h"
#include "model/config/rules/Traps.h"
#include "model/player/PlayerData.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
using Tint = HueSaturationBrightnessTint;
constexpr int pallorTicks = 3, fadingTicks = 3;  // at the animation's beginning, and at its end

struct SpecialDying {
    const char* pictures;  // "dying/frozen", "dying/frozen@1", ...
    int frames;
    float framesASecond;
    AvatarEffect effect;
};
const SpecialDying& SpecialDyingOf(SpecialDyingType type, SpecialDyingAnimationNames pose) {
    static constexpr SpecialDying electrocuted{"dying/electrocuted", 2, 14, AvatarEffect::Sparks},
        seated{"dying/electrocuted-seated", 2, 14, AvatarEffect::Sparks},
        frozen{"dying/frozen", 3, 6, AvatarEffect::Ice}, burned{"dying/burned", 3, 10, AvatarEffect::Embers};
    if (type == SpecialDyingType::Frozen) return frozen;
    if (type == SpecialDyingType::Burned) return burned;
    return pose == SpecialDyingAnimationNames::Sit ? seated : electrocuted;
}
const Sprite* PictureOf(const SpecialDying& dying, int frame) {
    return Sprites::Find(frame == 0 ? dying.pictures : fmt::format("{}@{}", dying.pictures, frame));
}
}  // namespace

void Player::ShowDeath(bool explodes) {
    if (explodes || IsFlyingMountActive()) {
        ShowLabels(false);
        SetBodyLayer(Layers::Invisible);
        PlayEffect(AvatarEffect::Explosion);
        PlaySound(explodes ? SoundType::PlayerDyingExplosion : SoundType::PlayerDyingFlyingMountExplosion);
    } else if (shouldDoSpecialDying) {
        PlayEffect(SpecialDyingOf(specialDyingType, specialDyingAnimation).effect);
    }
    Familiars::PlayFamiliarAnimation(*this, FamiliarAnimationNames::Dying);
}

void Player::DeathHelper() {
    if (GetCurrentAnimation() != AnimationNames::Dying) return;
    const int tick = playerTorsoAnimator->GetCurrentFrameNumber();
    const int ticksLeft = std::max(playerTorsoAnimator->GetCurrentAnimationFrameCount() - tick, 0);
    const float fading[] = {0, ConfigData::playerDying3Alpha, ConfigData::playerDying2Alpha,
                            ConfigData::playerDying1Alpha};
    const float alpha = ticksLeft <= fadingTicks ? fading[ticksLeft] : 1;
    if (shouldDoSpecialDying) ShowSpecialDying(alpha);
    if (ticksLeft <= fadingTicks) {
        SetPlayerAlpha(alpha);
        if (ticksLeft <= 1) playerHeadAnimator->ResetPulseAnimation();
        return;
    }
    Tint skin =
        ConfigData::GetSkinColor(myPlayerData ? myPlayerData->skinColorIndex : ConfigData::defaultSkinColorIndex);
    const Tint& pallor =
        tick < pallorTicks ? ConfigData::playerDyingHueSatBright1 : ConfigData::playerDyingHueSatBright2;
    skin.hue += pallor.hue;
    skin.saturation += pallor.saturation;
    skin.brightness += pallor.brightness;
    SetPlayerSkinHueSatBright(skin);
    SetPlayerEyebrowsHueSatBright(skin);
    if (tick < pallorTicks)
        SetPlayerEyeballsHueSatBright(ConfigData::playerDyingEyeballsHueSatBright);
    else if (!ConfigData::IsLargeSuit(Worn(AnimationHotSpots::Shoes)))
        SetDirectionWrapperPositionIfNeeded(AnimationHotSpots::Shoes, BlockType::None);
}

bool Player::IsDyingAnimationOver() const {
    return GetCurrentAnimation() == AnimationNames::Dying && playerTorsoAnimator->IsInLastFrame();
}

// --- Electrocuted, frozen, burned

void Player::BeginSpecialDying(BlockType cause) {
    specialDyingType = ConfigData::GetSpecialDyingType(cause);
    specialDyingAnimation = ConfigData::GetSpecialDyingAnimation(cause);
    shouldDoSpecialDying = specialDyingType != SpecialDyingType::None;
    if (!shouldDoSpecialDying) return;
    if (!specialDyingSpriteRenderer) {
        Node* figure = Node::Create("SpecialDying", wrapperDirectionScale);
        figure->SetLayer(node->Layer());
        specialDyingSpriteRenderer = figure->AddComponent<SpriteRenderer>();
    }
    specialDyingSpriteRenderer->sprite = PictureOf(SpecialDyingOf(specialDyingType, specialDyingAnimation), 0);
    specialDyingSpriteRenderer->node->SetActive(true);
    ShowSpecialDying(1);
}

void Player::ShowSpecialDying(float alpha) {
    constexpr int orderOfTorso = 40;
    SpriteRenderer& figure = *specialDyingSpriteRenderer;
    if (!figure.sprite) return;  // without its pictures the avatar dies in the usual way
    SetBodyLayer(Layers::Invisible);
    SetDirectionWrapperPositionIfNeeded(AnimationHotSpots::Shoes, BlockType::None);
    figure.sortingLayer = int(currentPlayerSortingLayerType);
    figure.sortingOrder = orderOfTorso + playerRenderOrderLevel * ConfigData::playerSortingOrderLevelAdd;
    figure.color = Color::white.WithAlpha(alpha);

    const SpecialDying& dying = SpecialDyingOf(specialDyingType, specialDyingAnimation);
    specialDyingTimer += Clock::deltaTime * dying.framesASecond * Random::Range(0.7f, 1.3f);  // it flickers
    if (specialDyingTimer < 1) return;
    specialDyingTimer = std::fmod(specialDyingTimer, 1.0f);
    specialDyingFrameIndex = (specialDyingFrameIndex + 1) % dying.frames;
    figure.sprite = PictureOf(dying, specialDyingFrameIndex);
}

void Player::EndSpecialDying() {
    shouldDoSpecialDying = false;
    specialDyingTimer = 0;
    specialDyingFrameIndex = 0;
    if (specialDyingSpriteRenderer) specialDyingSpriteRenderer->node->SetActive(false);
    for (const AvatarEffect each : {AvatarEffect::Sparks, AvatarEffect::Ice, AvatarEffect::Embers}) StopEffect(each);
    SetBodyLayer(node->Layer());
}

// --- Sounds, clouds, explosions

// Some hats and masks have a sound of their own.
void Player::PlayDyingSound() {
    using enum AnimationHotSpots;
    BlockType loud = BlockType::None;
    if (ConfigData::ShouldDoSpecialDieCloudByHatType(Worn(Hat)))
        loud = Worn(Hat);
    else if (ConfigData::ShouldDoSpecialDieCloudByEyebrowsType(Worn(Eyebrows)))
        loud = Worn(Eyebrows);
    else if (ConfigData::ShouldDoSpecialDieCloudByBeardType(Worn(Beard)))
        loud = Worn(Beard);
    PlaySound(isLocalPlayer ? SoundType::PlayerDying : SoundType::OtherPlayerDying, loud);
    const PlayerCostumeType costume = myPlayerData ? myPlayerData->playerCostumeType : PlayerCostumeType::None;
    if (costume != PlayerCostumeType::None)
        PlaySound(SoundType::CostumeDying, ConfigData::GetBlockTypeByPlayerCostumeType(costume));
}

void Player::BurstIntoCloud(BlockType look) {
    if (look == BlockType::None)
        PlayEffect(AvatarEffect::Cloud);
    else
        PlayEffect(AvatarEffect::Cloud, ConfigData::GetBlockParticleColor(look));
    const DateTime now = BrindleTime::Get();
    if (now.ticks <= nextAllowedDieCloudAudioTicks) return;
    nextAllowedDieCloudAudioTicks = now.AddSeconds(ConfigData::canPlayOtherPlayerDyingAudioTimeSeconds).ticks;
    PlaySound(isLocalPlayer ? SoundType::PlayerDyingDieCloud : SoundType::OtherPlayerDyingDieCloud, look);
}

void Player::SetBodyLayer(int layer) {
    for (const AnimatorBrindle* part : {playerLegsAnimator.Get(), playerTorsoAnimator.Get()})
        if (part && part->node->Layer() != layer) part->node->SetLayer(layer, true);
}

// Mines and spiked balls explode when they kill somebody.
void Player::ShowExplosion(BlockType block, Vector2i mapPoint) {
    static constexpr BlockSet exploding{BlockType::SpikeBall, BlockType::AlienMine, BlockType::JetRaceMine};
    if (exploding.Contains(block))
        PlayEffectAt(AvatarEffect::Explosion, WorldController::ConvertMapPointToWorldPoint(mapPoint));
}

void Player::ShowEndOfTower() {
    AudioManager::Tell(&AudioManager::StopEventMusic);
    AudioManager::Play(SoundType::HalloweenTowerDying);
    Runs::ShowResultsUI(false, "");
}

// --- Lives, where a world counts them

void Player::ShowDeathCounter(int deathCounter) {
    const World* world = SessionState::world;
    if (!world || !myPlayerData || !ControllerHelper::notificationController) return;
    ControllerHelper::notificationController->MakeLargeNotification(
        NotificationType::LivesLeft, currentPlayerMapPoint,
        {std::to_string(world->GetPlayerMaxDeathsCount(myPlayerData) - deathCounter)});
}
void Player::ShowResetDeathCounter() {
    if (ControllerHelper::notificationController)
        ControllerHelper::notificationController->MakeLargeNotification(NotificationType::OutOfLives,
                                                                        currentPlayerMapPoint);
}

// --- The wrench marks over other players are hidden while the player who holds the wrench is dead.

void Player::HideAllWrenches() const {
    if (ControllerHelper::playerNamesManager) ControllerHelper::playerNamesManager->HideAllWrenches();
}
void Player::ShowWrenchesAgain() {
    const WorldController* controller = ControllerHelper::worldController;
    if (!controller || controller->selectedTool != SelectedTool::ToolWrench) return;
    if (ControllerHelper::playerNamesManager) ControllerHelper::playerNamesManager->ShowAllWrenches();
}
