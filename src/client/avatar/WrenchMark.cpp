// The mark over another player while the local one holds the wrench. All of them pulse together.
#include "client/avatar/Player.h"
#include "client/view/FreeSpaceController.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Node.h"

namespace {
class PlayerWrenchAnimation : public Component {
    void Update() override { node->GetComponent<SpriteRenderer>()->color.a = FreeSpaceController::Pulse(); }
};
}  // namespace

void Player::ShowWrench() {
    if (isLocalPlayer) return;
    if (!wrench) {
        wrench = Node::Create("Wrench", wrapper ? wrapper.Get() : node);
        constexpr Vector2 besideTheChest{0.08f, 0.12f};
        wrench->SetLocalPosition(besideTheChest);
        auto* renderer = wrench->AddComponent<SpriteRenderer>();
        renderer->sprite = Sprites::Find("marks/wrench-icon");
        renderer->sortingLayer = int(BlockSortingLayerType::FreeSpace);
        wrench->AddComponent<PlayerWrenchAnimation>();
    }
    wrench->SetActive(true);
}

void Player::HideWrench() {
    if (wrench) wrench->SetActive(false);
}
