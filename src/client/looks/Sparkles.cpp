#include "client/looks/Sparkles.h"

#include "client/avatar/Player.h"
#include "client/looks/PlayerLooks.h"
#include "engine/draw/ParticleLooks.h"
#include "engine/scene/Node.h"
#include "model/config/Device.h"
#include "model/config/Geometry.h"

using enum BlockType;

namespace {
constexpr Sparkle necklaces[] = {
    {NecklaceGlimmer, Color::FromBytes(255, 236, 150), Color::FromBytes(255, 190, 60)},
    {NecklaceFrost, Color::FromBytes(230, 250, 255), Color::FromBytes(120, 200, 255)},
    {NecklaceSpectral, Color::FromBytes(190, 255, 220), Color::FromBytes(70, 210, 170)},
    {NecklaceRainbow, Color::FromBytes(255, 150, 200), Color::FromBytes(120, 150, 255)},
    {NeckAmuletBirdTribeShaman, Color::FromBytes(255, 170, 90), Color::FromBytes(150, 220, 90)}};
constexpr Sparkle wings[] = {
    {WingsTervane, Color::FromBytes(200, 90, 255), Color::FromBytes(90, 30, 160), "effects/glint"},
    {WingsValkyria, Color::FromBytes(255, 255, 255), Color::FromBytes(255, 220, 120), "effects/glint"},
    {WingsGoldNBlack, Color::FromBytes(255, 214, 92), Color::FromBytes(60, 50, 40), "effects/coin"},
    {WingsMechanicalGolden, Color::FromBytes(255, 236, 150), Color::FromBytes(200, 140, 40)},
    {WingsSpectral, Color::FromBytes(190, 255, 220), Color::FromBytes(70, 210, 170), "effects/puff"},
    {WingsFlaming, Color::FromBytes(255, 226, 120), Color::FromBytes(255, 90, 0)},
    {WingsGhost, Color::FromBytes(235, 245, 255), Color::FromBytes(150, 170, 200), "effects/skull"},
    {WingsDarkIfrit, Color::FromBytes(255, 110, 60), Color::FromBytes(90, 20, 30), "effects/puff"},
    {WingsScorcher, Color::FromBytes(255, 200, 80), Color::FromBytes(230, 60, 30)},
    {WingsNightmare, Color::FromBytes(170, 120, 255), Color::FromBytes(40, 20, 70), "effects/skull"},
    {WingsIceBlade, Color::FromBytes(226, 250, 255), Color::FromBytes(90, 170, 240), "effects/flake"},
    {WingsOneWing, Color::FromBytes(220, 230, 255), Color::FromBytes(120, 130, 180), "effects/flake"}};
constexpr Sparkle mounts[] = {
    {MountFlyingJetRed, Color::FromBytes(255, 220, 130), Color::FromBytes(240, 60, 30)},
    {MountFlyingJetBlue, Color::FromBytes(200, 236, 255), Color::FromBytes(50, 110, 255)},
    {MountFlyingJetSpaceWarrior, Color::FromBytes(236, 200, 255), Color::FromBytes(140, 60, 240)},
    {MountFlyingUfoBasic, Color::FromBytes(214, 255, 190), Color::FromBytes(50, 200, 90), "effects/glint"},
    {MountFlyingStarFighter, Color::FromBytes(190, 255, 255), Color::FromBytes(0, 170, 200), "effects/glint"},
    {MountFlyingRocketSkull, Color::FromBytes(255, 250, 226), Color::FromBytes(120, 70, 50), "effects/skull"},
    {MountFlyingRocketBomb, Color::FromBytes(255, 206, 110), Color::FromBytes(50, 46, 54), "effects/puff"},
    {MountFlyingRocketSpace, Color::FromBytes(255, 255, 230), Color::FromBytes(255, 130, 40)},
    {MountFlyingHotRod, Color::FromBytes(255, 170, 50), Color::FromBytes(170, 20, 20), "effects/puff"},
    {MountFlyingPropellerWooden, Color::FromBytes(232, 220, 200), Color::FromBytes(150, 120, 90)},
    {MountFlyingPropellerYellow, Color::FromBytes(255, 250, 200), Color::FromBytes(210, 190, 110)},
    {MountFlyingPropellerBlue, Color::FromBytes(236, 246, 255), Color::FromBytes(150, 180, 220)},
    {MountFlyingPropellerFighter, Color::FromBytes(170, 170, 176), Color::FromBytes(60, 60, 66), "effects/puff"},
    {MountFlyingBathtub, Color::FromBytes(240, 252, 255), Color::FromBytes(120, 210, 250), "effects/bubble"},
    {MountFlyingEasterEgg, Color::FromBytes(255, 190, 226), Color::FromBytes(255, 110, 190), "effects/egg"},
    {MountFlyingSantaSledge, Color::FromBytes(255, 255, 255), Color::FromBytes(170, 214, 255), "effects/flake"},
    {MountFlyingTurboSledge, Color::FromBytes(255, 255, 255), Color::FromBytes(255, 196, 60), "effects/glint"}};
constexpr Sparkle lenses[] = {{ContactLensesFrost, Color::FromBytes(235, 252, 255), Color::FromBytes(140, 210, 255)}};

template <std::size_t count>
const Sparkle* Find(const Sparkle (&list)[count], BlockType item) {
    const auto found = std::find_if(list, list + count, [&](const Sparkle& each) { return each.item == item; });
    return found == list + count ? nullptr : found;
}

// Removes the sparkles of the last item.
void Replace(Ref<ParticleSystem>& sparks, const Sparkle* look, Node* part, Vector2 place, int layer, int order) {
    if (sparks) Destroy(sparks->node);
    sparks = nullptr;
    if (!look || !ConfigData::useCollectableAnimation) return;
    Node* node = Node::Create("Sparkles", part);
    node->SetLocalPosition(place);
    node->SetLayer(part->Layer());
    sparks = node->AddComponent<ParticleSystem>();
    sparks->look = ParticleLooks::Find("Jewellery");
    look->GiveTo(sparks->look, ParticleLooks::Find("Jewellery"));
    sparks->sortingLayer = layer;
    sparks->sortingOrder = order;
    sparks->Play();
}
}  // namespace

// With less than six pixels, a picture can't be told from a plain particle.
void Sparkle::GiveTo(ParticleLook& look, const ParticleLook& usual) const {
    constexpr Between legible{0.06f, 0.1f};
    look.color = from;
    look.endColor = to.WithAlpha(0);
    look.sprites = usual.sprites;
    look.size = usual.size;
    if (!picture) return;
    look.sprites = {Sprites::Find(picture)};
    look.size = legible;
}

const Sparkle* FindTrail(BlockType worn) {
    const Sparkle* wing = Find(wings, worn);
    return wing ? wing : Find(mounts, worn);
}

void AvatarSparkles::Show(const AvatarBody& body, AnimationHotSpots slot, BlockType worn, int layer, int order) {
    constexpr int neckParticleOriginalOrderInLayer = 118, eyeParticleOriginalOrderInLayer = 77;
    if (slot == AnimationHotSpots::Neck)
        Replace(neckSparkles, Find(necklaces, worn), body.torso->node, {0.01f, 0.04f}, layer,
                order + neckParticleOriginalOrderInLayer);
    if (slot == AnimationHotSpots::Eyeballs)
        Replace(eyeSparkles, Find(lenses, worn), body.head->node, {0.02f, 0.06f}, layer,
                order + eyeParticleOriginalOrderInLayer);
}

void AvatarSparkles::ShowWings(const AvatarBody& body, BlockType worn, int layer) {
    constexpr int jumpModeParticleOriginalOrderInLayer = 2;
    Replace(backSparkles, Find(wings, worn), body.back->node, {0, 0.04f}, layer, jumpModeParticleOriginalOrderInLayer);
}

// --- The avatar in a world

void Player::ShowSparkles(AnimationHotSpots hotSpot, BlockType blockType) {
    if (looks)
        looks->Show(looks->body, hotSpot, blockType, int(currentPlayerSortingLayerType),
                    playerRenderOrderLevel * ConfigData::playerSortingOrderLevelAdd);
}
void Player::ActivateNeckParticleSystem() {
    if (looks && looks->neckSparkles && !looks->neckSparkles->IsPlaying()) looks->neckSparkles->Play();
}
void Player::DeactivateNeckParticleSystem() {
    if (looks && looks->neckSparkles) looks->neckSparkles->Stop();
}
void Player::ActivateEyeParticleSystem() {
    if (looks && looks->eyeSparkles && !looks->eyeSparkles->IsPlaying()) looks->eyeSparkles->Play();
}
void Player::DeactivateEyeParticleSystem() {
    if (looks && looks->eyeSparkles) looks->eyeSparkles->Stop();
}
