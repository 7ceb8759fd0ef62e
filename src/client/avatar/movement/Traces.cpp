// What feet, wings and jet packs leave behind: dust, drops, smoke.
#include "base/EnumNames.h"
#include "client/audio/LoopingSound.h"
#include "client/avatar/Effects.h"
#include "client/avatar/Player.h"
#include "client/looks/AnimatorBrindle.h"
#include "client/looks/Sparkles.h"
#include "engine/draw/ParticleLooks.h"
#include "engine/scene/Node.h"
#include "model/config/Device.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/world/BlockSet.h"

void Player::ShowArrivalByWarp() { PlayEffect(AvatarEffect::Arrival); }

// --- What is worn on the back

namespace {
// Other wings, packs and capes have no particles.
using B = BlockType;
// clang-format off
constexpr BlockSet tracingItems{
    B::WingsTervane, B::CapeAdminDuskroverParachute,
    B::WingsMechanicalGolden, B::WingsSpectral, B::WingsValkyria, B::WingsGoldNBlack, B::WingsFlaming,
    B::WingsGhost, B::WingsDarkIfrit, B::WingsScorcher, B::WingsNightmare, B::WingsIceBlade, B::WingsOneWing,
    B::JetPackLongJump, B::JetPackLongJumpAchievement, B::JetPackLongJumpPumpkin, B::JetPackLongJumpRetributor,
    B::JetPackLongJumpAncientGolem, B::JetPackLongJumpExplosive, B::JetPackLongJumpDimensionArms,
    B::WeaponDualNetherBlades, B::CapeFrost, B::CapeLeprechaunCape, B::CapeDark, B::CapeMidnight, B::CapeLove,
    B::CapeSuperHeroPurple, B::CapeSuperHeroBlack, B::CapePurpleHeroGlide, B::CapePoseidon, B::CapeThousandDays,
    B::ShirtBirdTribe, B::CapeAchievement120, B::CapeNecromancer, B::CapeUndead, B::CapeDoggo, B::TailPeafowl,
    B::JetPackPlasma, B::JetPackSoda, B::JetPackDark, B::JetPackSnow, B::JetPackSpectral,
    B::SuitSuperheroHulkBlue, B::SuitSuperheroHulkRed, B::SuitSuperheroHulkGreen, B::SuitSuperheroHulkBlack,
    B::SuitSuperheroHulkPink, B::SuitSuperheroHulkYellow, B::SuitSuperheroHulkWhite, B::MountFlyingJetRed,
    B::MountFlyingUfoBasic, B::MountFlyingRocketSkull, B::MountFlyingPropellerWooden, B::MountFlyingBathtub,
    B::MountFlyingRocketBomb, B::MountFlyingEasterEgg, B::MountFlyingHotRod, B::MountFlyingPropellerYellow,
    B::MountFlyingPropellerFighter, B::MountFlyingPropellerBlue, B::MountFlyingStarFighter, B::MountFlyingJetBlue,
    B::MountFlyingRocketSpace, B::MountFlyingSantaSledge, B::MountFlyingTurboSledge, B::MountFlyingJetSpaceWarrior};
// clang-format on

std::optional<AvatarEffect> TraceOf(PlayerJumpMode mode) {
    switch (mode) {
        case PlayerJumpMode::Double: return AvatarEffect::Feathers;
        case PlayerJumpMode::LongJump: return AvatarEffect::Puff;
        case PlayerJumpMode::Parachute: return AvatarEffect::Wind;
        case PlayerJumpMode::Rocket: return AvatarEffect::Flames;
        case PlayerJumpMode::MountFlying: return AvatarEffect::Exhaust;
        default: return std::nullopt;
    }
}
}  // namespace

void Player::ShowBackEffect(BlockType worn) {
    const PlayerJumpMode mode = ConfigData::GetPlayerJumpModeForBlock(worn);
    const auto trace = TraceOf(mode);
    // Wings, packs and capes without particles leave the last effect as it is.
    if (trace && tracingItems.Contains(worn) && ConfigData::useCollectableAnimation) {
        DeactivateBackParticleSystem();
        backEffect = *trace;
        if (mode == PlayerJumpMode::Double) ActivateBackParticleSystem(false);
    } else if (!trace && mode != PlayerJumpMode::Triple) {
        DeactivateBackParticleSystem();
        backEffect = std::nullopt;
    }
}

void Player::ActivateBackParticleSystem(bool skipIsEmmittingCheck) {
    if (!backEffect) return;
    const ParticleSystem* trace = FindEffect(*backEffect);
    if (!skipIsEmmittingCheck && trace && trace->IsPlaying()) return;
    if (*backEffect == AvatarEffect::Flames)
        EffectOf(AvatarEffect::Flames).node->GetOrAddComponent<LoopingSound>()->Play(Sounds::Find("SFX/jet_loop"));
    const bool isMount = *backEffect == AvatarEffect::Exhaust;
    const BlockType item = isMount ? Worn(AnimationHotSpots::Mount) : GetBackBlockType();
    const bool isColored = !isMount && item != BlockType::None;
    PlayEffect(*backEffect, isColored ? std::optional(ConfigData::GetBlockParticleColor(item)) : std::nullopt);
    const ParticleLook& usual = ParticleLooks::Find(NameOf(*backEffect));
    ParticleLook& look = EffectOf(*backEffect).look;
    look.sprites = usual.sprites;  // the trail of the last item may have changed them
    look.size = usual.size;
    if (const Sparkle* trail = FindTrail(item)) trail->GiveTo(look, usual);
}
// A puff is never cut short.
void Player::DeactivateBackParticleSystem() {
    ParticleSystem* trace = backEffect ? FindEffect(*backEffect) : nullptr;
    if (trace && trace->look.duration == 0) StopEffect(*backEffect);
}
