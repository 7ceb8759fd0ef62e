// The stand that shows the best prize to be won: where the daily bonus is drawn, and next to the wheel of the mines.
#include "client/view/ItemScales.h"
#include "client/view/TileFigure.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Node.h"
#include "model/data/ItemPacks.h"
#include "model/data/RollDailyBonus.h"
#include "model/data/RoulettePrizes.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"

namespace {
// The first legendary item of the week's pack that isn't a consumable.
InventoryKey PrizeOfTower() {
    for (const PackDrop& drop : ItemPacks::GetHalloweenTowerItemPackByDate(BrindleTime::Get()).randomDropsBucket1)
        if (drop.item.itemType != InventoryItemType::Consumable && drop.valuation == ItemRollValuation::Legendary)
            return drop.item;
    return {};
}

InventoryKey Prize() {
    const PlayerData* me = StaticPlayer::playerData;
    if (me && me->currentWorldType == WorldType::VantoraMines)
        return InventoryKey(RollRoulettePrize::GetCurrentMainPrize(RollRoulettePrize::PrizePoolType::Mining).prize);
    if (me && me->currentWorldType == WorldType::Igor) return PrizeOfTower();
    const bool isBonusWorld =
        me && (me->currentWorldType == WorldType::VantoraStation || me->currentWorldType == WorldType::DailyBonus);
    return isBonusWorld ? RollDailyBonus::GetRewardInventoryKey(DailyBonusRollId::VipItem5) : InventoryKey();
}

class GrandPrize : public TileActor {
public:
    void Start() override {
        const InventoryKey key = Prize();
        if (key.IsNone()) return;
        const bool isSeed = key.itemType == InventoryItemType::Seed;
        const auto [sprite, shift] = ItemPicture::Of(key);
        if (!sprite) return;
        // Small pictures are shown larger.
        constexpr Vector2 middle{0.48f, 0.12f}, shadowOffset{0.01f, -0.01f};
        const float scale = isSeed ? 1 : Lerp(0.7f, 2, 1 - sprite->size.y / 32);
        const Vector2 corner = middle - sprite->SizeInUnits() * (scale / 2);
        SpriteRenderer& shadow = Add("Shadow", *sprite, corner + shadowOffset, scale, 0);
        shadow.color = Color::black.WithAlpha(0.5f);
        Add("Prize", *sprite, corner, scale, 1).shift = shift;
    }

private:
    SpriteRenderer& Add(const char* name, const Sprite& sprite, Vector2 place, float scale, int order) {
        Node* part = Node::Create(name, node);
        part->SetLocalPosition(place);
        part->SetLocalScale({scale, scale});
        auto* renderer = part->AddComponent<SpriteRenderer>();
        renderer->sprite = &sprite;
        renderer->sortingLayer = int(BlockSortingLayerType::PropsWithAlpha);
        renderer->sortingOrder = order;
        return *renderer;
    }
};
const TileFigure<GrandPrize> ENTRY{BlockType::BonusGrandPrize};
}  // namespace
