#include "client/ui/sprites/ItemPictures.h"

#include "client/session/ControllerHelper.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/view/Coloring.h"
#include "client/view/GenericStorage.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Rarity.h"

void ItemPictures::Set(Image* image, InventoryKey key) {
    GenericStorage* storage = ControllerHelper::genericStorage;
    image->sprite = key.blockType != BlockType::None && storage ? storage->GetSpriteForUI(key) : nullptr;
    image->mode = ImageMode::Fitted;
    image->color = Color::white;
    image->shift = {};
    if (key.itemType == InventoryItemType::Seed) image->shift = SeedColoring::Of(key.blockType);
}

void ItemPictures::SetRarityBadge(Image* image, InventoryKey key) {
    image->sprite = UISpriteStorage::GetItemRarityBadge(ConfigData::GetGenericItemRarity(key), false);
    image->node->SetActive(image->sprite != nullptr);
}
