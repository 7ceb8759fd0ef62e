// Where a finger comes down on the world, a ring spreads for a moment.
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/view/SmallAnimations.h"
#include "engine/device/Input.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Node.h"
#include "engine/ui/TouchArea.h"
#include "model/config/ItemTypes.h"

namespace {
void Leave(Vector2 place) {
    constexpr float picturesASecond = 16;
    Node* mark = Node::Create("TouchIndicator");
    mark->SetPosition(place);
    mark->AddComponent<SpriteRenderer>()->sortingLayer = int(BlockSortingLayerType::WorldText);
    auto* ring = mark->AddComponent<TouchIndicator>();
    ring->animationSpeed = picturesASecond;
    for (const char* name : {"marks/touch", "marks/touch@1", "marks/touch@2", "marks/touch@3"})
        ring->sprites.push_back(Sprites::Find(name));
}

class TouchMarks : public Component {
    void Update() override {
        const Camera* camera = ControllerHelper::mainCamera;
        for (const Input::Touch& touch : Input::Touches())
            if (camera && touch.phase == Input::Phase::Began && !Pointers::IsOnInterface(touch.finger))
                Leave(camera->ScreenToScene(touch.position));
    }
};
const WorldScreensListener ENTRY{[] { RootUI::GetParentForMenus()->GetOrAddComponent<TouchMarks>(); }, nullptr};
}  // namespace
