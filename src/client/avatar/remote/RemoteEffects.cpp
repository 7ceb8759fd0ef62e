// What other players' consumables look like: scrolls, orbs that change the world, costumes, fireworks.
#include "client/audio/AudioManager.h"
#include "client/avatar/Effects.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/SimpleRemoteInterpolation.h"
#include "client/session/ControllerHelper.h"
#include "client/view/Fireworks.h"
#include "client/view/ParticleManager.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Consumables.h"
#include "model/player/PlayerData.h"

// The particles stay when the player who used the scroll has gone.
void SimpleRemoteInterpolation::DoSrollEffect() {
    player->PlaySound(SoundType::UseSrollEffect);
    ParticleManager::Play("Arrival", player->GetPlayerCenterPoint());
}

void SimpleRemoteInterpolation::ShowOrb(SoundType sound, BlockType orb) {
    AudioManager::Play(sound, orb);  // the whole world changes, so it is as loud everywhere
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
