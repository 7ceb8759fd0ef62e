// The scene "World": cameras and tiles first, then the controller that fills them. Screens and avatars are added by
// their own folders.
#include "client/session/ControllerFinder.h"
#include "client/session/SceneLoader.h"
#include "client/view/WorldView.h"
#include "client/world/WorldController.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"

namespace {
const ControllerFinder ENTRY{"WorldController", ControllerHelper::worldController};

void BuildWorldScene() {
    WorldView::Build();
    Node* node = Node::Create("WorldController");
    node->tag = "WorldController";
    node->AddComponent<WorldController>();
}
const SceneMaker ENTRY{SceneLoader::worldSceneName, BuildWorldScene};
}  // namespace
