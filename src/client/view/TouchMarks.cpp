// A ring that spreads for a moment where a finger touches the world.
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "engine/device/Input.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "engine/ui/TouchArea.h"
#include "model/config/ItemTypes.h"

namespace {
class Ring : public Component {
    void Update() override {
        constexpr float picturesASecond = 16;
        static constexpr const char* pictures[] = {"marks/touch", "marks/touch@1", "marks/touch@2", "marks/touch@3"};
        const auto picture = std::size_t(age * picturesASecond);
        age += Clock::deltaTime;
        if (picture >= std::size(pictures)) return Destroy(node);
        GetComponent<SpriteRenderer>()->sprite = Sprites::Find(pictures[picture]);
    }
    float age = 0;
};

void Leave(Vector2 place) {
    Node* mark = Node::Create("TouchMark");
    mark->SetPosition(place);
    mark->AddComponent<SpriteRenderer>()->sortingLayer = int(BlockSortingLayerType::WorldText);
    mark->AddComponent<Ring>();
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
