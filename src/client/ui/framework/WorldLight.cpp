// The light in dark worlds: one at a time, and none where it is bright.
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/view/WorldLighting.h"
#include "client/world/WorldController.h"
#include "engine/scene/Node.h"
#include "model/config/rules/Minigames.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/world/World.h"

void RootUI::SetWorldLighting() {
    RemoveWorldLighting();
    const WorldController* controller = ControllerHelper::worldController;
    if (controller && controller->world && controller->world->worldLightingType != LightingType::None)
        worldLighting = WorldLighting::Create(controller->world->worldLightingType);
}
void RootUI::RemoveWorldLighting() {
    if (worldLighting) DestroyNow(worldLighting->node);
}

void RootUI::UpdateWorldLightingByPlayerWearable(LightingType lightingType) {
    if (worldLighting) worldLighting->UpdateByPlayerWearable(lightingType);
}
void RootUI::SetWorldLightingStartValues(LightingType lightingType) {
    if (worldLighting) worldLighting->SetStartValues(lightingType);
}
void RootUI::InitLightCrystalTimeStartCooldown() {
    if (worldLighting) worldLighting->InitLightCrystalTimeStartCooldown();
}
void RootUI::UpdateWorldLightingByCrystal(LightingType lightingType, BlockType crystal) {
    if (worldLighting) worldLighting->UpdateByCrystal(lightingType, crystal);
}

// Only players who wear gear that indicates enemies see where one appears.
void RootUI::SpawnAIEnemySpawnEffectAnimation(AIEnemySceneActorBase* enemy) {
    const PlayerData* player = StaticPlayer::playerData;
    if (!worldLighting || !player) return;
    const auto tells = [&](AnimationHotSpots slot) {
        return ConfigData::GetMiningGearEnemyIndicatorUsage(player->hotSpotsBlockTypes[slot]);
    };
    if (tells(AnimationHotSpots::Shoes) || tells(AnimationHotSpots::Tail))
        worldLighting->SpawnAIEnemySpawnEffectAnimation(enemy);
}
