#include "client/avatar/Player.h"
#include "client/looks/WearableAnimationStorage.h"
#include "client/ui/framework/FloatingUIElementUtility.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/SimpleBubble.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/scene/Node.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutFile.h"
#include "features/trade/Trade.h"
#include "model/player/PlayerData.h"

TradeBubble::TradeBubble() = default;
TradeBubble::~TradeBubble() = default;

// Each asker has one of his own.
TradeBubble* TradeBubble::GetAvailable() {
    Node* screens = RootUI::GetParentForMenus();
    if (!screens) return nullptr;
    Node* made = Layouts::Load("ActionBubble", screens);
    made->SetSiblingIndex(0);  // behind the display
    auto* bubble = made->AddComponent<TradeBubble>();
    bubble->bubble = std::make_unique<SimpleBubble>(made->rectangle, 0.25f);
    made->Find("MessageBG")->SetActive(false);
    BaseMenuUI::FindComponent<Image>(made, "Bubble/Icon")->sprite =
        UISpriteStorage::GetButtonIconSprite(ButtonIconSprites::Trade);
    BaseMenuUI::FindComponent<Button>(made, "Bubble")->clicked.Add(bubble, [bubble] { bubble->Accept(); });
    return bubble;
}

void TradeBubble::Show(Player& asking, const std::string& id) {
    player = &asking;
    playerId = id;
    bubble->Show();
    LateUpdate();
}
void TradeBubble::Hide(bool forced) { bubble->Hide(forced); }

void TradeBubble::LateUpdate() {
    if (!player) return Destroy(node);
    if (bubble->tweenState == BubbleTweenState::Hidden) return;
    const BlockType shoes =
        player->myPlayerData ? player->myPlayerData->hotSpotsBlockTypes[AnimationHotSpots::Shoes] : BlockType::None;
    bubble->SetLocalPos(FloatingUIElementUtility::GetFloatingUILocalPos(
        player->node->Position().XY() + FloatingUIElementUtility::defaultOffset / 2 +
        WearableAnimationStorage::Get().GetPlayerUIWrapperOffsetFromOriginal(shoes)));
}
