#include "client/view/ItemScales.h"

#include <algorithm>
#include <cmath>

#include "client/session/ControllerHelper.h"
#include "client/view/Coloring.h"
#include "client/view/GenericStorage.h"
#include "model/player/InventoryKey.h"

ItemPicture ItemPicture::Of(InventoryKey key) {
    GenericStorage& storage = *ControllerHelper::genericStorage;
    switch (key.itemType) {
        case InventoryItemType::Seed:
            return {storage.GetSeedSprite(key.blockType, false), SeedColoring::Of(key.blockType)};
        case InventoryItemType::Blueprint: return {storage.GetBlockSprite(key.blockType, BlockDirection::Center), {}};
        default: return {storage.GetSpriteForUI(InventoryKey(key.blockType)), {}};
    }
}

namespace {
constexpr float smallSide = 0.06f, tile = 0.32f;

float LongerSide(const Sprite& sprite) {
    const Vector2 size = sprite.SizeInUnits();
    return std::max(size.x, size.y);
}
float ScaleDownTo(float scaleOfATile, const Sprite* sprite) {
    if (!sprite) return 1;
    const float part = std::clamp((LongerSide(*sprite) - smallSide) / (tile - smallSide), 0.f, 1.f);
    return std::lerp(1.f, scaleOfATile, part);
}
}  // namespace

float Functions::GetFloatingItemScaleMultiplier(const Sprite* sprite) { return ScaleDownTo(0.5f, sprite); }
float Functions::GetDisplayBlockScaleMultiplier(const Sprite* sprite) { return ScaleDownTo(0.75f, sprite); }

// All prizes are shown at about the same size; tiny ones stay small.
float Functions::GetGiftBoxPrizeScaleMultiplier(const Sprite* sprite) {
    if (!sprite) return 1;
    const float side = std::max(LongerSide(*sprite), 0.01f);
    const float share = side >= smallSide ? 1 : 0.6f * std::min(side / 0.05f, 1.f);
    return share * tile / side * 0.375f;
}
