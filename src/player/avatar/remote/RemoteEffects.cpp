// What other players use, as it looks on their avatars: scrolls, orbs that change the world, costumes, fireworks.
#include "audio/AudioManager.h"
#include "config/blocks/BlockTable.h"
#include "config/rules/Consumables.h"
#include "net/client/ControllerHelper.h"
#include "player/avatar/Effects.h"
#include "player/avatar/Player.h"
#include "player/avatar/remote/SimpleRemoteInterpolation.h"
#include "player/record/PlayerData.h"
#include "world/view/Fireworks.h"

namespace {
// The whole world changes, so everybody hears it.
void PlayEverywhere(SoundType type, BlockType orb) { AudioManager::Play(type, orb); }
}  // namespace

void SimpleRemoteInterpolation::DoSrollEffect() {
    player->PlaySound(SoundType::UseSrollEffect);
    player->PlayEffect(AvatarEffect::Arrival);
}

void SimpleRemoteInterpolation::ShowOrb(SoundType sound, BlockType orb) {
    PlayEverywhere(sound, orb);
    player->PlayEffect(AvatarEffect::PotionDrunk, ConfigData::GetBlockParticleColor(orb));
}
void SimpleRemoteInterpolation::DoChangeBackgroundAnimation(LayerBackgroundType type) {
    ShowOrb(SoundType::ChangeBackground, ConfigData::GetBlockTypeByWorldBackgroundType(type));
}
void SimpleRemoteInterpolation::DoChangeWeatherAnimation(WeatherType type) {
    ShowOrb(SoundType::ChangeWeather, ConfigData::GetBlockTypeByWorldWeatherType(type));
}
void SimpleRemoteInterpolation::DoChangeLightingAnimation(LightingType type) {
    ShowOrb(SoundType::ChangeLighting, ConfigData::GetBlockTypeByWorldLightingType(type));
}

void SimpleRemoteInterpolation::DoChangePlayerCostumeAnimation(BlockType costume, DateTime end) {
    player->PlaySound(SoundType::ChangePlayerCostume,
                      ConfigData::GetConsumableBlockTypeByPlayerCostumeBlockType(costume));
    player->PlayEffect(AvatarEffect::Arrival);
    player->myPlayerData->SetPlayerCostume(ConfigData::GetPlayerCostumeTypeByBlockType(costume), end);
}
void SimpleRemoteInterpolation::DoResetPlayerCostumeAnimation(BlockType costume) {
    player->PlaySound(SoundType::ResetPlayerCostume,
                      ConfigData::GetConsumableBlockTypeByPlayerCostumeBlockType(costume));
    player->PlayEffect(AvatarEffect::Arrival);
    player->myPlayerData->SetPlayerCostume(PlayerCostumeType::None);
    player->WearFlyingMountIfNeeded();
}

void SimpleRemoteInterpolation::DoFireworks(BlockType blockType) { Fireworks::Launch(blockType, *player); }
