#include "client/looks/RequestBubble.h"

#include "client/avatar/Player.h"
#include "client/looks/CharacterRenderOrderController.h"
#include "client/looks/WearableAnimationStorage.h"
#include "client/ui/framework/FloatingUIElementUtility.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/SimpleBubble.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/scene/Node.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutFile.h"
#include "model/player/PlayerData.h"

RequestBubble::RequestBubble() = default;
RequestBubble::~RequestBubble() = default;

Node* RequestBubble::MakePicture(ButtonIconSprites icon) {
    Node* screens = RootUI::GetParentForMenus();
    if (!screens) return nullptr;
    Node* made = Layouts::Load("ActionBubble", screens);
    made->SetSiblingIndex(0);  // behind the display
    made->Find("MessageBG")->SetActive(false);
    BaseMenuUI::FindComponent<Image>(made, "Bubble/Icon")->sprite = UISpriteStorage::GetButtonIconSprite(icon);
    return made;
}
void RequestBubble::Begin() {
    bubble = std::make_unique<SimpleBubble>(node->rectangle, 0.25f);
    BaseMenuUI::FindComponent<Button>(node, "Bubble")->clicked.Add(this, [this] { Accept(); });
}

void RequestBubble::Show(Player& asking, const std::string& id) {
    player = &asking;
    playerId = id;
    bubble->Show();
    LateUpdate();
}
void RequestBubble::Hide(bool forced) { bubble->Hide(forced); }

void RequestBubble::LateUpdate() {
    if (!player) return Destroy(node);
    if (bubble->tweenState == BubbleTweenState::Hidden) return;
    const BlockType shoes =
        player->myPlayerData ? player->myPlayerData->hotSpotsBlockTypes[AnimationHotSpots::Shoes] : BlockType::None;
    bubble->SetLocalPos(FloatingUIElementUtility::GetFloatingUILocalPos(
        CharacterRenderOrderController::SeenPlaceOf(*player) + FloatingUIElementUtility::defaultOffset / 2 +
        WearableAnimationStorage::Get().GetPlayerUIWrapperOffsetFromOriginal(shoes)));
    hanging.Place(node->rectangle->OnScreen());
    node->SetPosition(node->Position().XY() + hanging.Shift());
}
