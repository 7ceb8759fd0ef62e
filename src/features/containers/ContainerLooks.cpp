// How chests and gift boxes show their contents: an empty chest is open, and a gift floats above its box for players
// who haven't taken theirs yet.
#include <cmath>
#include <numbers>

#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "client/view/GenericStorage.h"
#include "client/view/ItemScales.h"
#include "client/view/TileView.h"
#include "client/world/LooseItems.h"
#include "client/world/WorldController.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "features/containers/Containers.h"
#include "model/items/Containers.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/world/World.h"

namespace {
constexpr const char* prizeName = "GiftBoxPrize";

bool HasTakenFrom(int boxId) {
    const PlayerData* me = StaticPlayer::playerData;
    return me && std::ranges::find(me->giftBoxesAccessed, boxId) != me->giftBoxesAccessed.end();
}

// Floats above its box. Once taken, it rises and fades.
class GiftBoxPrize : public Component {
public:
    Vector2 rest;
    Ref<Node> amount;  // none for a single piece

    void FlyAway() {
        node->SetParent(nullptr);
        leaving = 0;
    }
    void Update() override {
        const float numberScale = LooseItems::NumberScale();
        if (amount) amount->SetLocalScale({numberScale, numberScale});
        if (leaving < 0) {
            constexpr float height = 0.02f, timesPerSecond = 0.4f;
            const double phase = 2 * std::numbers::pi * timesPerSecond * Clock::time;
            return node->SetLocalPosition(rest + Vector2{0, height * float(std::sin(phase))});
        }
        const float step = LooseItems::speedOfTaken * Clock::deltaTime;
        if ((leaving += step) >= 1) return Destroy(node);
        node->SetPosition(node->Position().XY() + Vector2{0, LooseItems::riseOfTaken * step});
        for (auto* part : node->GetComponentsInChildren<SpriteRenderer>())
            part->color.a = LooseItems::AlphaOfTaken(leaving);
    }

private:
    float leaving = -1;  // progress of its flight once taken, from 0 to 1
};

SpriteRenderer& AddPart(Node* parent, const char* name, const Sprite* sprite) {
    auto* part = Node::Create(name, parent)->AddComponent<SpriteRenderer>();
    part->sprite = sprite;
    part->sortingLayer = int(BlockSortingLayerType::Collectable);
    return *part;
}

void ShowItem(Node* wrapper, InventoryKey key) {
    const auto [sprite, shift] = ItemPicture::Of(key);
    if (!sprite) return;
    SpriteRenderer& item = AddPart(wrapper, "Sprite", sprite);
    item.shift = shift;
    const float scale = key.itemType == InventoryItemType::Seed ? 1 : Functions::GetGiftBoxPrizeScaleMultiplier(sprite);
    item.node->SetLocalScale({scale, scale});
    item.node->SetLocalPosition(sprite->SizeInUnits() * (-scale / 2));
}

Node* ShowAmount(Node* wrapper, int amount) {
    if (amount < 2) return nullptr;
    Node* number = Node::Create("StackNumberSprite", wrapper);
    number->SetLocalPosition({0.1f, -0.1f});
    float right = 0;
    for (int rest = amount; rest > 0; rest /= 10) {
        const Sprite* digit = ControllerHelper::genericStorage->GetStackNumberSprite(rest % 10);
        if (!digit) break;
        right -= digit->SizeInUnits().x * 0.8f;
        AddPart(number, "Digit", digit).node->SetLocalPosition({right, 0});
    }
    return number;
}
}  // namespace

void Containers::DoGiftBoxPrize(Vector2i mapPoint) {
    const WorldItem item = ControllerHelper::worldController->world->GetWorldItemData(mapPoint);
    auto* box = As<IGiftBox>(item);
    Node* tile = ControllerHelper::tileView->Attachment(mapPoint);
    if (Node* old = tile->Find(prizeName)) DestroyNow(old);
    if (!box || !box->GetIsSomethingIn()) return;

    const float x = box->blockType == BlockType::LabGiftBox      ? 0.13f
                    : box->blockType == BlockType::NetherGiftBox ? 0.08f
                                                                 : 0.07f;
    constexpr Vector2 corner{-0.16f, -0.16f};  // of the box, from its tile's centre
    auto* prize = Node::Create(prizeName, tile)->AddComponent<GiftBoxPrize>();
    prize->rest = corner + Vector2{x + 0.09f, 0.18f + 0.14f};
    Node* wrapper = Node::Create("Wrapper", prize->node);
    ShowItem(wrapper, box->item);
    prize->amount = ShowAmount(wrapper, box->GetTakeAmount());
}

void Containers::DestroyGiftBoxPrize(Vector2i mapPoint) {
    WorldController& controller = *ControllerHelper::worldController;
    const WorldItem item = controller.world->GetWorldItemData(mapPoint);
    Node* tile = ControllerHelper::tileView->FindAttachment(mapPoint);
    Node* prize = tile ? tile->Find(prizeName) : nullptr;
    if (!prize || !item) return;
    if (!HasTakenFrom(item->itemId)) return DestroyNow(prize);
    prize->GetComponent<GiftBoxPrize>()->FlyAway();
    AudioManager::Play(SoundType::CollectItemFromGiftBox, controller.DistanceFromPlayer(mapPoint));
}

void Containers::AdjustGiftBoxAfterUpdate(WorldItemBase& item, Vector2i mapPoint) {
    WorldController& controller = *ControllerHelper::worldController;
    const bool isTaken = HasTakenFrom(item.itemId);
    if (!isTaken) item.useAnotherSprite = item.GetIsSomethingIn();
    const bool isOffering = !isTaken && item.GetIsSomethingIn();
    isOffering ? controller.ActivateSpriteAnimation(mapPoint) : controller.DeactivateSpriteAnimation(mapPoint);
    controller.ShowShadows(mapPoint);
}
