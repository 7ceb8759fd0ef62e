#include "features/trade/TradeVisualization.h"

#include "base/Random.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/view/ItemScales.h"
#include "client/view/ParticleManager.h"
#include "client/world/WorldController.h"
#include "engine/draw/Drawable.h"
#include "engine/scene/Clock.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
// Waits a moment above the giver, then flies in a curve to the receiver, who may be moving.
class TradedItem : public Drawable {
public:
    Ref<Node> giver, receiver;
    ItemPicture picture;
    Vector2 corner;

    void Awake() override {
        wait = Random::Range(0.25f, 0.5f);
        side = Random::Range(0, 2) == 0 ? -1.0f : 1.0f;
    }

    void Update() override {
        constexpr float secondsOfFlight = 0.7f;
        if (!giver || !receiver) return Destroy(node);
        age += Clock::deltaTime;
        const Vector2 from = giver->Position().XY() + Vector2{0, 0.4f} + corner,
                      to = receiver->Position().XY() + Vector2{0, 0.1f}, straight = to - from;
        const float way = std::clamp((age - wait) / secondsOfFlight, 0.0f, 1.0f), eased = way * way * (3 - 2 * way);
        // Players who are close together need a wider curve than their distance gives.
        const Vector2 aside =
            Vector2{-straight.y, straight.x}.Normalized() * (side * (straight.Length() > 0.3f ? 0.5f : 0.15f));
        node->SetPosition(from + straight * eased + aside * (4 * eased * (1 - eased) * 0.5f));
        if (way < 1) return;
        ParticleManager::Play("Pickup", node->Position().XY());
        Destroy(node);
    }

    void Draw(DrawList& list, const Camera&) override {
        constexpr SortKey inFront{int(BlockSortingLayerType::CollectableWithAlpha), 1001};
        constexpr float secondsToAppear = 0.1f;
        if (!picture.sprite) return;
        const float scale = std::min(1.0f, age / secondsToAppear);
        list.Add(*picture.sprite, node->Position().XY() - picture.sprite->SizeInUnits() * (scale / 2), inFront,
                 {.shift = picture.shift, .scale = {scale, scale}});
    }

private:
    float age = 0, wait = 0, side = 1;
};

Node* SceneObjectOf(const std::string& id) {
    const WorldController* world = ControllerHelper::worldController;
    const bool isLocal = StaticPlayer::playerData && StaticPlayer::playerData->playerId == id;
    if (!isLocal) return NetworkPlayers::GetOtherPlayerSceneObject(id);
    return world && world->player ? world->player->node : nullptr;
}
}  // namespace

void FlyTradedItems(const std::string& giverId, const std::string& receiverId, const std::vector<InventoryKey>& items) {
    Node *giver = SceneObjectOf(giverId), *receiver = SceneObjectOf(receiverId);
    if (!giver || !receiver) return;
    static constexpr Vector2 corners[] = {{-0.12f, 0.12f}, {0.12f, 0.12f}, {-0.12f, -0.12f}, {0.12f, -0.12f}};
    for (std::size_t i = 0; i < std::min(items.size(), std::size(corners)); i++) {
        auto* flying = Node::Create("TradedItem")->AddComponent<TradedItem>();
        flying->giver = giver;
        flying->receiver = receiver;
        flying->corner = corners[i];
        flying->picture = ItemPicture::Of(items[i]);
        flying->node->SetPosition(giver->Position().XY() + Vector2{0, 0.4f} + corners[i]);
    }
}
