// What hits look and sound like: debris, cracks, a short swelling of the tile.
#include "base/Random.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/view/DamageController.h"
#include "client/view/HitEffectAnimation.h"
#include "client/view/ParticleManager.h"
#include "client/view/SignWorldMessages.h"
#include "client/view/TileFigure.h"
#include "client/world/Debris.h"
#include "client/world/LooseItems.h"
#include "client/world/WorldController.h"
#include "engine/scene/Node.h"
#include "model/config/CommonValues.h"
#include "model/config/Device.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/WornItems.h"
#include "model/world/BlockSet.h"
#include "model/world/World.h"

using enum BlockType;

namespace {
// These play their note whoever hits them, whether it damages them or not.
constexpr BlockSet noteBlocks{PlayNoteC,      PlayNoteCSharp, PlayNoteD,      PlayNoteDSharp,
                              PlayNoteE,      PlayNoteF,      PlayNoteFSharp, PlayNoteG,
                              PlayNoteGSharp, PlayNoteA,      PlayNoteASharp, PlayNoteB};
}  // namespace

// All effects are created here, so that no hit has to wait for one.
void WorldController::MakeEffects() {
    const auto make = [this]<class T>(const char* name, Ref<T>& effect) {
        effect = Node::Create(name, node)->AddComponent<T>();
    };
    make("LooseItems", looseItems);
    make("Debris", debris);
    for (auto& flash : hitEffectAnimations.effects) make("HitEffect", flash);
    for (auto& flash : destroyEffectAnimations.effects) {
        make("DestroyEffect", flash);
        flash->node->SetLocalScale({1.5f, 1.5f});
    }
    FollowTileAnimations();
}

float WorldController::DistanceFromPlayer(Vector2i mapPoint) const {
    return DistanceToAvatar(ConvertMapPointToWorldPoint(mapPoint));
}

void WorldController::PlayAt(Vector2i mapPoint, SoundType sound, BlockType key, bool isLocalPlayer) const {
    AudioManager::Play(sound, key, isLocalPlayer ? 0 : DistanceFromPlayer(mapPoint));
}
void WorldController::PlayAt(Vector2i mapPoint, SoundType sound, BlockMaterialClass key, bool isLocalPlayer) const {
    AudioManager::Play(sound, key, isLocalPlayer ? 0 : DistanceFromPlayer(mapPoint));
}

void WorldController::HitBlockEffect(const HitInProgress& hit, HitSound sound, bool hasDebris) {
    const BlockType type = hit.blockType, weapon = hit.topArmBlockType;
    const SeedData* seed = world->GetSeedDataAt(hit.mapPoint);
    if (type == BlockType::Tree && (!seed || seed->blockType == BlockType::None)) return;
    if (hasDebris && ConfigData::useDebrisParticles && !ConfigData::IsBlockButterflyEventItem(type))
        debris->Burst(ConvertMapPointToWorldPoint(hit.mapPoint), ConfigData::hitParticlesCount,
                      ConfigData::GetBlockParticleColor(type == BlockType::Tree ? seed->blockType : type));

    PlayAt(hit.mapPoint, SoundType::BlockTakeHitExtraAudio, weapon, hit.isLocalPlayer);
    if (noteBlocks.Contains(type)) return PlayAt(hit.mapPoint, SoundType::ActivateBlock, type, hit.isLocalPlayer);
    if (sound == HitSound::BrokenWeapon && ConfigData::ShouldPlayBlockTakeHitWeaponBrokenAudio(type))
        PlayAt(hit.mapPoint, SoundType::BlockTakeHitWeaponBroken, weapon, hit.isLocalPlayer);
    else if (sound == HitSound::Indestructible && ConfigData::ShouldPlayIndestructibleAudio(type))
        PlayAt(hit.mapPoint, SoundType::BlockTakeHit, BlockMaterialClass::Indestructible, hit.isLocalPlayer);
    else if (sound != HitSound::Material || ConfigData::ShouldPlayBlockTakeHitAudio(weapon, type))
        PlayAt(hit.mapPoint, SoundType::BlockTakeHit, ConfigData::GetBlockMaterialClass(type), hit.isLocalPlayer);
}

void WorldController::ShowHitAt(const HitInProgress& hit, bool broke) {
    const Vector2 x = ConfigData::GetBlockHitEffectOffsetX(hit.blockType);
    const Vector2 y = ConfigData::GetBlockHitEffectOffsetY(hit.blockType);
    const Vector2 offset{Random::Range(x.x, x.y), Random::Range(y.x, y.y)};
    HitEffectAnimation& flash = broke ? destroyEffectAnimations.Take() : hitEffectAnimations.Take();
    flash.Activate(ConvertMapPointToWorldPoint(hit.mapPoint) + offset, false, hit.topArmBlockType);
}

void WorldController::DestroyBlockEffect(Vector2i mapPoint, BlockType type, BlockType debrisOf,
                                         BlockType topArmBlockType, bool isLocalPlayer) {
    if (ConfigData::useDebrisParticles && !ConfigData::IsBlockButterflyEventItem(type))
        debris->Burst(ConvertMapPointToWorldPoint(mapPoint), ConfigData::destroyParticlesCount,
                      ConfigData::GetBlockParticleColor(debrisOf));
    const BlockMaterialClass material = ConfigData::GetBlockMaterialClass(type);
    PlayAt(mapPoint, SoundType::BlockTakeHitExtraAudio, topArmBlockType, isLocalPlayer);
    if (ConfigData::ShouldPlayBlockTakeHitAudio(topArmBlockType, BlockType::None))
        PlayAt(mapPoint, SoundType::BlockTakeHit, material, isLocalPlayer);
    PlayAt(mapPoint, SoundType::BreakBlock, material, isLocalPlayer);
}

void WorldController::DoGemBurstParticleSystemForAIEnemy(Vector2 position) {
    ParticleManager::Play("GemBurst", position);
    const WorldType type = world->worldType;
    if (type == WorldType::SecretBaseLaboratory) return;
    const float distance = DistanceFromPlayer(ConvertWorldPointToMapPoint(position));
    if (type != WorldType::DeepNether && type != WorldType::GeneratedMine)
        AudioManager::Play(SoundType::AIEnemyGemBurst, distance);
    AudioManager::Play(SoundType::AIEnemyEnemyDieBurst, distance);
}

// Shown where the world's entrance has just been moved.
void WorldController::DoEntrancePortalEffect(Vector2i mapPoint) {
    ParticleManager::Play("EntranceMoved", ConvertMapPointToWorldPoint(mapPoint));
}

void WorldController::MakeDamage(Vector2i mapPoint, LayerType layer) {
    const BlockType type = world->GetBlockType(mapPoint, layer);
    const int whole = ConfigData::GetHitsRequired(type);
    if (type == BlockType::None || whole <= 0) return;
    const float damage = 1 - float(world->GetTileState(mapPoint, layer).hitsRequired) / float(whole);
    ControllerHelper::damageController->ShowDamage(layer, mapPoint, type, damage);
}

void WorldController::MakeReviveDamage(Vector2i mapPoint, LayerType layer) {
    ControllerHelper::damageController->HideDamage(layer, mapPoint);
}

void WorldController::ShakeWithoutDamage(Vector2i mapPoint, LayerType layer) {
    const BlockType type = world->GetBlockType(mapPoint, layer);
    if (type != BlockType::None && !TileFigures::IsFigure(type))
        ControllerHelper::damageController->ShakeWithoutDamage(layer, mapPoint, type);
}

void WorldController::ShowRemoteTimedSignMessage(Vector2i mapPoint, float seconds, const std::string& message) {
    StartRoutine(SignWorldMessages::ShowMessageForFixedTime(mapPoint, seconds, message));
}
