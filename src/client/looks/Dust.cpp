// What an avatar stirs up: dust under its feet, and splashes of liquids. The pictures are pale, and take the colour of
// the ground or the liquid.
#include "client/avatar/Player.h"
#include "client/looks/PlayerLooks.h"
#include "client/looks/Series.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/transport/SessionState.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

using enum BlockType;
using Sequence = PlayerDustAnimation::Sequence;

namespace {
// Each is looked up when it is first needed.
const Sequence& Found(Sequence& sequence, const char* pictures) {
    if (sequence.sprites.empty()) sequence.sprites = FindSeries(pictures);
    return sequence;
}
Sequence puffs{.animationSpeed = 18}, threads{.animationSpeed = 14, .useFade = true};
Sequence drops{.animationSpeed = 16}, blobs{.animationSpeed = 11};

struct Splash {
    BlockType liquid, falling;
    Color color;
    bool isThick = false;
};
constexpr Splash water{Water, WaterFall, Color::FromBytes(104, 178, 250)};
constexpr Splash splashes[] = {{QuickSand, QuickSand, Color::FromBytes(226, 194, 128), true},
                               {Blood, BloodFall, Color::FromBytes(206, 52, 56)},
                               {Acid, AcidFall, Color::FromBytes(160, 232, 84)},
                               {WaterDarkRiver, WaterDarkRiverFall, Color::FromBytes(84, 116, 150)},
                               {Oil, OilFall, Color::FromBytes(72, 64, 88), true},
                               {WaterClear, WaterClearFall, Color::FromBytes(226, 250, 255)},
                               {Naphtha, NaphthaFall, Color::FromBytes(176, 124, 60), true}};

const Splash& SplashOf(BlockType liquid) {
    for (const Splash& each : splashes)
        if (liquid == each.liquid || liquid == each.falling) return each;
    return water;
}

// Whether there is a liquid in the tile, or in the one below it.
bool IsWet(Vector2 place) {
    const World* world = SessionState::world;
    const auto holdsLiquid = [&](Vector2i p) {
        const BlockType liquid = world->GetBlockWaterType(p);
        return liquid != None && !ConfigData::IsBlockFog(liquid);
    };
    const Vector2i here = PositionConversions::ConvertWorldPointToMapPoint(place);
    return world && (holdsLiquid(here) || (here.y > 1 && holdsLiquid(here - Vector2i{0, 1})));
}
}  // namespace

void Player::PlayDust(Vector2 position, BlockType ground) {
    if (!looks || IsFlyingMountActive() || !looks->playerDust->CanActivate()) return;
    const BlockType sticky = ConfigData::ConvertBlockTypeToSplashBlockType(ground);
    if (sticky != None)
        return looks->playerDust->Activate(position, Found(threads, "feet/threads"),
                                           ConfigData::GetBlockParticleColor(sticky));
    const Color color = ground == None ? Color::white : ConfigData::GetBlockParticleColor(ground);
    looks->playerDust->Activate(position, Found(puffs, "feet/dust"), Lerp(color, Color::white, 0.72f));
}
void Player::StopDust() {
    if (looks) looks->playerDust->Deactivate();
}

// `position` is the left end of the surface.
void Player::PlaySplashEffect(BlockType liquid, Vector2 position) {
    const Splash& splash = SplashOf(liquid);
    const Vector2 middle = position + Vector2{tileSize / 2, 0};
    if (!looks || !IsWet(middle)) return;
    looks->playerSplash->Activate(middle, Found(splash.isThick ? blobs : drops, "feet/splash"), splash.color);
}
void Player::StopSplashEffect() {
    if (looks) looks->playerSplash->Deactivate();
}

// A sting: the head pulses, and looks surprised.
void Player::CausePulseAnimationPlayerHead() {
    if (!playerHeadAnimator) return;
    playerHeadAnimator->ActivatePulseAnimation();
    SetFacialExpression(AnimationNames::FaceSurprised, AnimatorBrindle::pulseAnimationTime);
    SetPupils();
}
