// Planted seeds. The model holds what grows; the view grows by the server's clock.
#include "client/session/MessageReading.h"
#include "client/view/SeededTreeView.h"
#include "client/world/WorldController.h"
#include "engine/scene/Node.h"
#include "model/config/Avatar.h"
#include "model/config/NotificationType.h"
#include "model/config/text/TextManager.h"
#include "model/world/SeedData.h"

void WorldController::SetupOrResetupVisualTree(Vector2i mapPoint, const SeedData& seed, bool showTreeLeafsAnimation,
                                               bool wasFertilized) {
    SeededTreeView* tree = GetTreeVisualization(mapPoint);
    if (!tree) {
        Node* place = Node::Create("Tree", node);
        place->SetPosition(ConvertMapPointToWorldPoint(mapPoint));
        trees[mapPoint] = tree = place->AddComponent<SeededTreeView>();
        return tree->StartOrContinueGrowth(seed, showTreeLeafsAnimation);
    }
    const bool isSameKind = tree->GetSeedData().blockType == seed.blockType;
    if (isSameKind && !wasFertilized) return tree->SetSeedData(seed);
    tree->StartOrContinueGrowth(seed, showTreeLeafsAnimation);
    MessageReading::Notify(isSameKind ? NotificationType::Fertilized : NotificationType::CrossBreed, mapPoint,
                           {TextManager::GetBlockTypeName(seed.blockType)});
}

void WorldController::RemoveTreeVisualization(Vector2i mapPoint) {
    if (SeededTreeView* tree = GetTreeVisualization(mapPoint)) DestroyNow(tree->node);
    trees.erase(mapPoint);
}

SeededTreeView* WorldController::GetTreeVisualization(Vector2i mapPoint) const {
    const auto tree = trees.find(mapPoint);
    return tree == trees.end() ? nullptr : tree->second.Get();
}

void WorldController::ShakeTree(Vector2i mapPoint, float seconds) {
    if (SeededTreeView* tree = GetTreeVisualization(mapPoint)) tree->Swell(ConfigData::blockShakeFactor, seconds);
}
