// Weather and lighting of the whole world.
#include "client/view/Weather.h"

#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/world/WorldController.h"
#include "engine/scene/Node.h"
#include "model/config/Device.h"
#include "model/items/WorldItemBase.h"
#include "model/world/World.h"

// Weather machines run while there is weather.
void WorldController::ChangeWeather(WeatherType type) {
    world->worldWeatherType = type;
    const bool isShown = type != WeatherType::None && ConfigData::useWeather;
    const Weather* current = weatherParticle ? weatherParticle->GetComponent<Weather>() : nullptr;
    if (!isShown || !current || current->Type() != type) {
        if (weatherParticle) DestroyNow(weatherParticle);
        weatherParticle = isShown ? Weather::Create(type) : nullptr;
    }
    for (const Vector2i p : world->GetMapPointsOfBlockType(BlockType::WeatherMachine)) {
        const WorldItem machine = world->GetWorldItemData(p);
        if (!machine || machine->isAnimationOn == isShown) continue;
        isShown ? ActivateSpriteAnimation(p) : DeactivateSpriteAnimation(p);
    }
}

void WorldController::ChangeLighting(LightingType type) {
    world->worldLightingType = type;
    if (ControllerHelper::rootUI) ControllerHelper::rootUI->SetWorldLighting();
}
