// Darkness over a world, with a pool of light around the local avatar, which also glows. In mines the light runs out:
// it lasts 45 seconds, and crystals bring it back. RootUI creates one for each dark world.
#pragma once
#include <array>

#include "engine/draw/Drawable.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

class AIEnemySceneActorBase;
class AIEnemySpawnEffectAnimation;

class WorldLighting : public Drawable {
public:
    static WorldLighting* Create(LightingType type);

    void SetWorldLighting(LightingType type);
    void SetStartValues(LightingType type);    // the light of a mine, when the avatar is ready
    void InitLightCrystalTimeStartCooldown();  // called with the server's data about the mine: the time starts
    // A crystal was picked up or broken; None: the light went out.
    void UpdateByCrystal(LightingType type, BlockType crystal);
    void UpdateByPlayerWearable(LightingType type);  // gear and familiars widen the light
    // Marks where an enemy appears, for players with the gear that tells.
    void SpawnAIEnemySpawnEffectAnimation(AIEnemySceneActorBase* enemy);

    float GetExtraScaleValueForInverseMaskAndPlayerGlow() const { return 1 + gear.light + crystalLight; }
    float GetExtraScaleValueForInverseMaskAndPlayerGlowDarkerArea() const { return 1 + gear.darkLight + crystalLight; }
    static float GetMaxLightCrystalTime();
    float GetLightCrystalTimeLeft() const { return secondsLeft; }
    // How wide the light is, in scene units, and how dark it is around it.
    float PoolSize() const;
    float Darkness() const;

    void Update() override;
    void OnDestroy() override;  // without darkness the avatar doesn't glow
    void Draw(DrawList& list, const Camera& camera) override;

private:
    struct Gear {
        float light = 0, darkLight = 0;  // make the light wider, with a crystal's light and without
        float lessDarkness = 0;          // a fraction
        float crystalTime = 1;           // multiplies the seconds that a crystal gives
    };
    void CountGear();
    void GoOut();
    bool IsLit() const { return type != LightingType::Mining || secondsLeft > 0; }
    float Widening() const;  // of the pool and of the glow
    void ShowOnAvatar();
    void ShowTimeLeft() const;
    void MakeEnemyMarkers();

    LightingType type = LightingType::None;
    Gear gear;
    float crystalLight = 0, secondsLeft = 0, grace = 1;
    bool isRunning = false;
    std::array<Ref<AIEnemySpawnEffectAnimation>, 10> enemyMarkers;  // only in mines; used in turn
    std::size_t nextEnemyMarker = 0;
};
