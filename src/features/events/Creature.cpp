// How the creature of a world's event looks and sounds: spirits, snowflakes, hearts, lanterns, eggs and particles.
// Client and server calculate its position in the same way (EventCreature.h).
#include <cmath>
#include <numbers>

#include "base/Random.h"
#include "client/audio/AudioManager.h"
#include "client/audio/LoopingSound.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/avatar/Strike.h"
#include "client/looks/Series.h"
#include "client/session/ControllerHelper.h"
#include "client/view/HitEffectAnimation.h"
#include "client/view/ParticleManager.h"
#include "client/world/WorldController.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Thumbs.h"
#include "features/events/Events.h"
#include "model/config/Avatar.h"
#include "model/config/ItemTypes.h"
#include "model/requests/BlockRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/world/World.h"

using enum WorldRandomEventType;

namespace {
struct Look {
    WorldRandomEventType event;
    const char* pictures;
    Vector2 sway;  // how far it swings to each side, in scene units
    SoundType appears, disappears, caught;
    const char* hum;
    Color sparks;
};
constexpr Vector2 sideways{0.12f, 0}, upAndDown{0, 0.04f};
const Look looks[] = {
    {HalloweenSpirits,
     "effects/events/Spirit",
     {},
     SoundType::SpiritAppear,
     SoundType::SpiritDisappear,
     SoundType::SpiritDying,
     "spirit_hum",
     Color::FromBytes(150, 240, 200)},
    {XmasSnowflakes, "effects/events/Snowflake", sideways, SoundType::SpiritAppear, SoundType::SpiritDisappear,
     SoundType::XmasSnowflakeDying, "snowflake_hum", Color::FromBytes(220, 245, 255)},
    {ValentinesDay, "effects/events/Heart", sideways, SoundType::SpiritAppear, SoundType::SpiritDisappear,
     SoundType::ValentinesDayHeartDying, "heart_hum", Color::FromBytes(255, 120, 160)},
    {ChineseNewYear, "effects/events/Lantern", sideways, SoundType::SpiritAppear, SoundType::SpiritDisappear,
     SoundType::ValentinesDayHeartDying, "heart_hum", Color::FromBytes(255, 170, 70)},
    {EasterEggHunt, "effects/events/Egg", upAndDown, SoundType::EasterEggAppear, SoundType::EasterEggDisappear,
     SoundType::EasterEggDisappear, "", Color::FromBytes(255, 230, 120)},
    {SuperHero,
     "effects/events/Particle",
     {},
     SoundType::BlueParticleAppear,
     SoundType::BlueParticleDisappear,
     SoundType::BlueParticleDying,
     "particle_hum",
     Color::FromBytes(90, 190, 255)}};
const Look& LookOf(WorldRandomEventType event) { return *std::ranges::find(looks, event, &Look::event); }
}  // namespace

void Spirit::Appear(const EventCreature& creature) {
    WorldController* controller = ControllerHelper::worldController;
    if (!controller || creature.Event() == None) return;
    if (Spirit* there = current) {
        if (there->worldRandomEventType == creature.Event()) {
            there->creature = creature;
            there->seen = BrindleTime::Get();
            return;
        }
        Vanish(there->worldRandomEventType, false);
    }
    auto* spirit = Node::Create("EventCreature", controller->node)->AddComponent<Spirit>();
    current = spirit;
    spirit->worldRandomEventType = creature.Event();
    spirit->creature = creature;
    spirit->seen = BrindleTime::Get();
    spirit->Show();
}

void Spirit::Follow(const std::vector<Vector2i>& points, float seconds) {
    if (points.empty()) return;
    if (current && current->worldRandomEventType == HalloweenSpirits) return current->creature.Follow(points);
    EventCreature spirit(HalloweenSpirits, Vector2{float(points[0].x), float(points[0].y)} * tileSize);
    spirit.Follow(points);
    spirit.Step(seconds);
    Appear(spirit);
}

void Spirit::Vanish(WorldRandomEventType event, bool isCaught) {
    Spirit* spirit = current;
    if (!spirit || spirit->worldRandomEventType != event) return;
    const Vector2 place = spirit->node->Position().XY();
    const Look& look = LookOf(event);
    if (isCaught) {
        ParticleManager::Play("CreatureVanishes", place, look.sparks);
        AudioManager::Play(look.disappears, DistanceToAvatar(place));
        if (look.caught != look.disappears) AudioManager::Play(look.caught, DistanceToAvatar(place));
    }
    current = {};
    Destroy(spirit->node);
}

void Events::DestroyEventCreature(bool playDyingAudio) {
    if (Spirit::current) Spirit::Vanish(Spirit::current->worldRandomEventType, playDyingAudio);
}

void Spirit::Show() {
    const Look& look = LookOf(worldRandomEventType);
    frames = FindSeries(look.pictures);
    picture = Node::Create("Picture", node)->AddComponent<SpriteRenderer>();
    picture->sortingLayer = int(BlockSortingLayerType::FrontEffects);
    for (Ref<HitEffectAnimation>& burst : bursts)
        burst = Node::Create("HitEffect", node)->AddComponent<HitEffectAnimation>();
    if (*look.hum) {
        auto* hum = node->AddComponent<LoopingSound>();
        hum->volume = 0.6f;
        hum->Play(Sounds::Find(std::string("SFX/") + look.hum));
    }
    Update();
    ParticleManager::Play("CreatureAppears", creature.place, look.sparks);
    AudioManager::Play(look.appears, DistanceToAvatar(creature.place));
}

void Spirit::Update() {
    constexpr float framesPerSecond = 8;
    // By the server's clock, so that it also moves on during a long frame, or in the background.
    const DateTime now = BrindleTime::Get();
    creature.Step(std::max(0.0f, float((now - std::exchange(seen, now)).TotalSeconds())));
    node->SetPosition(creature.place);
    age += Clock::deltaTime;
    if (!frames.empty()) picture->sprite = frames[std::size_t(age * framesPerSecond) % frames.size()];
    sway += Clock::deltaTime * 0.5f * Random::Range(0.5f, 1.0f);
    sway -= std::floor(sway);
    const Vector2 reach = LookOf(worldRandomEventType).sway;
    const float side = creature.facesRight ? 1.0f : -1.0f;
    const Vector2 half = picture->sprite ? picture->sprite->SizeInUnits() * 0.5f : Vector2();
    picture->node->SetLocalPosition(reach * std::sin(2 * std::numbers::pi_v<float> * sway) -
                                    Vector2{half.x * side, half.y});
    picture->node->SetLocalScale({side, 1});
}

void Spirit::DoTakeHitEffect(BlockType weapon) {
    constexpr float spread = 0.04f;
    const Vector2 place = node->Position().XY();
    bursts[nextBurst++ % bursts.size()]->Activate(
        place + Vector2{Random::Range(-spread, spread), Random::Range(-spread, spread)}, true, weapon);
    const float distance = DistanceToAvatar(place);
    AudioManager::Play(SoundType::BlockTakeHitExtraAudio, weapon, distance);
    AudioManager::Play(SoundType::GotHitFromOtherPlayer, distance);
}

// -------------------------------------------------------------------------------------------------------- its hunters

namespace {
StrikeTarget::Answer StrikeCreature(const Strike& strike) {
    using enum StrikeTarget::Answer;
    constexpr std::pair<WorldRandomEventType, void (*)(Vector2i)> requests[] = {
        {EasterEggHunt, OutgoingMessages::SendHitEventEasterEggMessage},
        {HalloweenSpirits, OutgoingMessages::SendHitSpiritMessage},
        {XmasSnowflakes, OutgoingMessages::SendHitXmasSnowflakeMessage},
        {ValentinesDay, OutgoingMessages::SendHitValentinesFloatingHeartMessage},
        {SuperHero, OutgoingMessages::SendHitSuperHeroBlueParticleMessage},
        {ChineseNewYear, OutgoingMessages::SendHitChineseNewYearLanternMessage}};
    Spirit* creature = Spirit::current;
    if (!creature || !World::IsMapPointNearEnough(creature->GetCurrentMapPoint(), strike.aimed, 1)) return Passes;

    const Vector2 place = creature->node->Position().XY();
    const bool isStruck = strike.touch ? Distance(place, *strike.touch) <= ConfigData::playerMaxTouchDistance
                                       : creature->GetCurrentMapPoint() == strike.aimed &&
                                             (strike.fromTile != strike.aimed || strike.WayAheadTo(place) > 0);
    if (!isStruck) return Missed;
    creature->DoTakeHitEffect(strike.weapon);
    for (const auto& [event, send] : requests)
        if (event == creature->worldRandomEventType) send(strike.aimed);
    return Struck;
}
const StrikeTarget ENTRY{StrikeTarget::Rank::Creature, StrikeCreature};

// The creature can be struck from afar, even where it flies next to a button.
bool IsCreatureAt(Vector2 screenPoint) {
    const Spirit* creature = Spirit::current;
    const Camera* eye = ControllerHelper::mainCamera;
    return creature && eye &&
           Distance(creature->node->Position().XY(), eye->ScreenToScene(screenPoint)) <=
               ConfigData::playerMaxTouchDistance;
}
const Background ENTRY{IsCreatureAt};
}  // namespace
