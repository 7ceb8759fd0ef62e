#include "client/view/WorldLighting.h"

#include <algorithm>
#include <set>

#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/world/WorldController.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "features/enemies/Enemies.h"
#include "model/config/Geometry.h"
#include "model/config/Times.h"
#include "model/config/rules/Consumables.h"
#include "model/config/rules/Minigames.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
struct Look {
    float darkness, poolScale, glowScale;
    Color glow;
};
constexpr Color lantern{1, 0.61f, 0.26f, 0.43f}, minersLamp{1, 0.28f, 0, 0.54f};
constexpr Look looks[] = {{0, 1, 1, Color::white},
                          {0.9f, 0.85f, 0.95f, lantern},
                          {0.9f, 0.7f, 0.4f, minersLamp},
                          {0.75f, 1.3f, 0.95f, lantern},
                          {1, 0.75f, 0.95f, lantern}};
const Look& LookOf(LightingType type) {
    const auto index = std::size_t(type);
    return looks[index < std::size(looks) ? index : 0];
}

constexpr Vector2 chest{0, 0.16f};  // of the avatar, from its feet
constexpr float poolSize = 5.12f;

// Transparent in the middle, opaque from the rim outwards.
const Sprite* PoolPicture() {
    static const Sprite* picture = [] {
        constexpr int size = 256;
        Picture pool(size, size);
        for (int y = 0; y < size; y++)
            for (int x = 0; x < size; x++) {
                const Vector2 fromMiddle{float(x) + 0.5f - size / 2, float(y) + 0.5f - size / 2};
                const float share = std::clamp((fromMiddle.Length() / (size / 2) - 0.3f) / 0.7f, 0.0f, 1.0f);
                pool.Pixel(x, y)[3] = std::uint8_t(255 * share * share * (3 - 2 * share));
            }
        return Sprites::Add("light/pool", pool, {size / 2, size / 2});
    }();
    return picture;
}
}  // namespace

WorldLighting* WorldLighting::Create(LightingType type) {
    WorldLighting* made = Node::Create("WorldLighting")->AddComponent<WorldLighting>();
    made->SetWorldLighting(type);
    return made;
}

float WorldLighting::GetMaxLightCrystalTime() { return ConfigData::miningWorldLightingScaleMaxTime; }

float WorldLighting::Widening() const {
    return IsLit() ? GetExtraScaleValueForInverseMaskAndPlayerGlow()
                   : GetExtraScaleValueForInverseMaskAndPlayerGlowDarkerArea();
}
float WorldLighting::PoolSize() const { return poolSize * LookOf(type).poolScale * Widening(); }
float WorldLighting::Darkness() const { return IsLit() ? LookOf(type).darkness * (1 - gear.lessDarkness) : 1; }

// --- What changes the light

void WorldLighting::SetWorldLighting(LightingType newType) {
    type = newType;
    CountGear();
    if (type == LightingType::Mining) SetStartValues(type);
    if (Player* avatar = LocalAvatar())
        avatar->SetWorldLighting(type, LookOf(type).glowScale * Widening(), LookOf(type).glow);
}

void WorldLighting::SetStartValues(LightingType newType) {
    type = newType;
    crystalLight = ConfigData::miningStartWorldLightingScaleValue;
    secondsLeft = type == LightingType::Mining ? ConfigData::miningStartWorldLightingScaleTime : 0;
    if (type == LightingType::Mining) {
        ShowTimeLeft();
        MakeEnemyMarkers();
    }
    ShowOnAvatar();
}

void WorldLighting::MakeEnemyMarkers() {
    for (auto& marker : enemyMarkers)
        if (!marker) marker = Node::Create("EnemyMarker", node)->AddComponent<AIEnemySpawnEffectAnimation>();
}

void WorldLighting::SpawnAIEnemySpawnEffectAnimation(AIEnemySceneActorBase* enemy) {
    if (AIEnemySpawnEffectAnimation* marker = enemyMarkers[nextEnemyMarker++ % enemyMarkers.size()])
        marker->Activate(enemy);
}

void WorldLighting::InitLightCrystalTimeStartCooldown() { isRunning = true; }

void WorldLighting::UpdateByCrystal(LightingType newType, BlockType crystal) {
    type = newType;
    const float light = ConfigData::GetLightCrystalWorldLightingScaleValue(crystal);
    if (light == 0 || light > crystalLight) crystalLight = light;
    secondsLeft =
        crystal == BlockType::None
            ? 0
            : std::min(secondsLeft + ConfigData::GetLightCrystalWorldLightingScaleTime(crystal) * gear.crystalTime,
                       GetMaxLightCrystalTime());
    ShowOnAvatar();
    if (crystal != BlockType::None && ControllerHelper::gameplayUI)
        ControllerHelper::gameplayUI->PlayerSpecialTimerEffect();
}

void WorldLighting::GoOut() {
    UpdateByCrystal(type, BlockType::None);
    AudioManager::Play(SoundType::ChangeLighting, BlockType::OrbLightingDark);
    constexpr Vector2 overName{0, 2.2f * ConfigData::tileSizeY};
    NotificationController* notes = ControllerHelper::notificationController;
    const Player* avatar = LocalAvatar();
    if (notes && avatar) notes->MakeTextNotification(avatar->node->Position().XY() + overName, Text("LIGHT_WENT_OUT"));
}

void WorldLighting::UpdateByPlayerWearable(LightingType newType) {
    type = newType;
    CountGear();
    if (Player* avatar = LocalAvatar())
        avatar->UpdateWorldLightingByPlayerWearableOrLightCrystal(LookOf(type).glowScale * Widening());
}

// Each item counts once, however many slots it occupies.
void WorldLighting::CountGear() {
    gear = {};
    const PlayerData* player = StaticPlayer::playerData;
    if (type != LightingType::Mining || !player) return;
    const HotSpots& slots = player->hotSpotsBlockTypes;
    for (const BlockType each : std::set<BlockType>(slots.begin(), slots.end())) {
        gear.light += ConfigData::GetMiningGearWorldLightingScaleValue(each);
        gear.darkLight += ConfigData::GetMiningGearWorldLightingScaleValueDarkerArea(each);
        gear.lessDarkness += ConfigData::GetMiningGearWorldLightingDarknessAlphaDecreasePercentage(each);
        gear.crystalTime += ConfigData::GetMiningGearLightCrystalWorldLightingScaleTimeIncreasePercentage(each);
    }
    gear.darkLight += ConfigData::GetMiningGearWorldLightingScaleValueDarkerArea(player->familiarBlockType);
}

void WorldLighting::ShowOnAvatar() {
    Player* avatar = LocalAvatar();
    if (!avatar) return;
    avatar->UpdateWorldLightingByPlayerWearableOrLightCrystal(LookOf(type).glowScale * Widening());
    if (IsLit())
        avatar->ActivateWorldLightingPlayerLight();
    else
        avatar->DeactivateWorldLightingPlayerLight();
}

void WorldLighting::ShowTimeLeft() const {
    if (ControllerHelper::gameplayUI)
        ControllerHelper::gameplayUI->SetSpecialTimerProgress(secondsLeft / GetMaxLightCrystalTime());
}

// --- Every frame

void WorldLighting::Update() {
    if (!isRunning) return;
    if (grace > 0) {
        grace -= Clock::deltaTime;
        return;
    }
    if (secondsLeft > 0 && (secondsLeft -= Clock::deltaTime) <= 0) GoOut();
    ShowTimeLeft();  // even when it is out, as the display may be a new one
}

void WorldLighting::OnDestroy() {
    if (Player* avatar = LocalAvatar()) avatar->DeactivateWorldLightingPlayerLight();
}

void WorldLighting::Draw(DrawList& list, const Camera& camera) {
    const Player* avatar = LocalAvatar();
    if (!avatar) return;
    constexpr SortKey key{int(BlockSortingLayerType::Lighting)};
    const Color dark = Color::black.WithAlpha(Darkness());
    const float size = PoolSize();
    const Vector2 middle = avatar->node->Position().XY() + chest;
    const Sprite& picture = *PoolPicture();
    list.Add(picture, middle, key,
             {.tint = dark, .scale = {size / picture.SizeInUnits().x, size / picture.SizeInUnits().x}});

    // Around it, to the edges of the view and a little beyond them.
    const Rect view = camera.Visible();
    const Rect pool{middle.x - size / 2, middle.y - size / 2, size, size};
    const auto fill = [&](float left, float bottom, float right, float top) {
        list.Fill({left, bottom, right - left, top - bottom}, key, dark);
    };
    const float low = std::clamp(pool.y, view.y - 1, view.Top() + 1),
                high = std::clamp(pool.Top(), view.y - 1, view.Top() + 1);
    fill(view.x - 1, view.y - 1, view.Right() + 1, low);
    fill(view.x - 1, high, view.Right() + 1, view.Top() + 1);
    fill(view.x - 1, low, pool.x, high);
    fill(pool.Right(), low, view.Right() + 1, high);
}
