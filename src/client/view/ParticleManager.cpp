#include "client/view/ParticleManager.h"

#include "client/session/ControllerFinder.h"
#include "client/session/SceneLoader.h"
#include "engine/draw/ParticleLooks.h"
#include "engine/scene/Node.h"
#include "model/config/ItemTypes.h"

namespace {
const ControllerFinder ENTRY{"ParticleManager", ControllerHelper::particleManager};

void MakeParticles() {
    Node* node = Node::Create("ParticleManager");
    node->tag = "ParticleManager";
    node->AddComponent<ParticleManager>();
}
const SceneMaker ENTRY{SceneLoader::worldSceneName, MakeParticles};
}  // namespace

void ParticleManager::Play(std::string_view look, Vector2 place, std::optional<Color> color, int pieces) {
    ParticleManager* manager = ControllerHelper::particleManager;
    if (!manager) return;
    Ref<ParticleSystem>& effect = manager->effects[manager->next++ % manager->effects.size()];
    if (!effect) {
        effect = Node::Create("Effect", manager->node)->AddComponent<ParticleSystem>();
        effect->sortingLayer = int(BlockSortingLayerType::FrontEffects);
    }
    effect->node->SetPosition(place);
    effect->look = ParticleLooks::Find(look);
    if (pieces > 0) effect->look.burst = pieces;
    if (color) {
        effect->look.color = *color;
        effect->look.endColor = color->WithAlpha(0);
    }
    effect->Clear();
    effect->Play();
}
