// The scene "World": eyes and tiles first, then the controller that fills them. Screens and avatars join it from their
// own folders.
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "net/client/ControllerFinder.h"
#include "net/client/SceneLoader.h"
#include "world/controller/WorldController.h"
#include "world/view/WorldView.h"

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
