// What flies out of a block while it is animated: soap bubbles, the glow of a rift, and the sparks of the award gates
// in races.
#include "client/session/ControllerHelper.h"
#include "client/view/TileBehaviour.h"
#include "client/view/TileView.h"
#include "engine/draw/ParticleLooks.h"
#include "engine/scene/Node.h"
#include "model/config/ItemTypes.h"
#include "model/world/BlockSet.h"

namespace {
using enum BlockType;

constexpr BlockSet bubbleMachines{SoapBubbleMachine, SoapBubbleMachineFrog, SoapBubbleMachineSun};
constexpr BlockSet gates{JetRaceAwardGate1,      JetRaceAwardGate2,        JetRaceAwardGate3,
                         JetRaceAwardGateEaster, JetRaceAwardGateCard160,  JetRaceAwardGateCard160Gold,
                         JetRaceAwardGateXmas,   JetRaceAwardGateHalloween};

Color ColorOf(BlockType gate) {
    switch (gate) {
        case JetRaceAwardGate2: return {0.8f, 0.85f, 0.95f};
        case JetRaceAwardGate3: return {0.9f, 0.6f, 0.35f};
        case JetRaceAwardGateEaster: return {1, 0.7f, 0.85f};
        case JetRaceAwardGateXmas: return {1, 0.35f, 0.3f};
        case JetRaceAwardGateHalloween: return {1, 0.55f, 0.15f};
        default: return {1, 0.85f, 0.35f};
    }
}

ParticleLook LookOf(BlockType type) {
    if (bubbleMachines.Contains(type)) return ParticleLooks::Find("SoapBubbles");
    if (type == RiftPortal) return ParticleLooks::Find("RiftGlow");
    ParticleLook sparks = ParticleLooks::Find("GateSparks");
    sparks.color = ColorOf(type);
    sparks.endColor = sparks.color.WithAlpha(0);
    return sparks;
}

class TileParticles : public RunningTile {
    void Begin(const WorldItemBase*) override {
        Node* tile = ControllerHelper::tileView->Attachment(mapPoint);
        Node* found = tile->Find("Particles");
        particles = (found ? found : Node::Create("Particles", tile))->GetOrAddComponent<ParticleSystem>();
        particles->sortingLayer = int(BlockSortingLayerType::FrontEffects);
        particles->look = LookOf(blockType);
        particles->Play();
    }
    void End() override {
        if (particles) particles->Stop();
    }

    Ref<ParticleSystem> particles;
};
const TileBehaviour<TileParticles> ENTRY{
    [](BlockType type) { return type == RiftPortal || bubbleMachines.Contains(type) || gates.Contains(type); }};
}  // namespace
