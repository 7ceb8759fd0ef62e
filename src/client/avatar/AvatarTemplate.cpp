#include "client/avatar/AvatarTemplate.h"

#include "client/avatar/Player.h"
#include "client/avatar/movement/CharacterController2D.h"
#include "engine/physics/Physics.h"
#include "model/config/Layers.h"

namespace {
constexpr std::uint32_t Bit(int layer) { return 1u << layer; }

// Avatars report contacts with loose items, deadly blocks and enemies only. CharacterController2D finds obstacles by
// casting rays.
void SetUpContacts() {
    for (const int layer : {Layers::Default, Layers::Block, Layers::BlockOneWay, Layers::Doors, Layers::Player})
        Physics::IgnoreLayers(Layers::Player, layer);
}
}  // namespace

Node* MakeAvatar() {
    SetUpContacts();
    Node* avatar = Node::Create("Player");
    avatar->SetActive(false);
    Node::Create("WrapperDirectionScale", Node::Create("Wrapper", avatar));
    Node::Create("UIWrapper", avatar)->SetLocalPosition({0, 0.42f});

    auto* controller = avatar->AddComponent<CharacterController2D>();
    controller->oneWayPlatformMask = Bit(Layers::BlockOneWay);
    controller->platformMask = Bit(Layers::Block) | Bit(Layers::BlockOneWay);
    auto* contacts = avatar->AddComponent<Body>();
    contacts->isTrigger = true;
    contacts->size = CharacterController2D::bodySize;
    contacts->offset = {0, CharacterController2D::bodySize.y / 2};
    avatar->AddComponent<Player>();
    avatar->SetLayer(Layers::Player, true);
    return avatar;
}
