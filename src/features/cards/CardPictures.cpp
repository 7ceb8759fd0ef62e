#include "features/cards/CardPictures.h"

#include "client/looks/AvatarBody.h"
#include "client/looks/AvatarCopy.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/view/GenericStorage.h"
#include "engine/scene/Node.h"
#include "model/data/CardConfigData.h"

namespace {
const Sprite* SpriteOf(const CardConfig& config) {
    GenericStorage::MakeOnce();
    GenericStorage& pictures = *ControllerHelper::genericStorage;
    const CardImageSetting& image = config.image;
    if (image.aiEnemyType != AIEnemyType::None) return pictures.GetSpriteForCard(image.aiEnemyType);
    if (image.infoNPCVisualType != InfoNPCVisualType::END_OF_THE_ENUM)
        return pictures.GetSpriteForCard(image.infoNPCVisualType);
    if (image.questNPCVisualType != QuestNPCVisualType::END_OF_THE_ENUM)
        return pictures.GetSpriteForCard(image.questNPCVisualType);
    if (image.vendorNPCVisualLookType != VendorNPCVisualLookType::END_OF_THE_ENUM)
        return pictures.GetSpriteForCard(image.vendorNPCVisualLookType);
    if (config.cardType == CardType::Character || image.gears.empty()) return nullptr;
    return pictures.GetSpriteForCard(InventoryKey(image.gears.front()), BlockDirection::None);
}

// One avatar is enough for all cards: only the still picture of each outfit is kept.
void Take(Still& still, const CardImageSetting& image) {
    static Ref<Node> model;
    if (!model) {
        model = Node::Create("Model of cards");
        model->SetActive(false);
        model->AddComponent<AvatarCopy>();
    }
    auto& avatar = *model->GetComponent<AvatarCopy>();
    avatar.Wear(LooksOf(image.gender, image.skinToneIndex, image.gears));
    avatar.Freeze(image.bodyExpression, image.bodyExpressionFrameNumber, image.face);
    still.Take(*model);
}
}  // namespace

const CardPicture& CardPictures::Of(Card card) {
    static std::map<Card, CardPicture> kept;
    const auto [found, isNew] = kept.try_emplace(card);
    if (isNew) {
        const CardConfig& config = CardConfigData::GetCardConfig(card);
        const CardImageSetting& image = config.image;
        found->second.sprite = SpriteOf(config);
        const bool isAvatar = config.cardType == CardType::Character && image.aiEnemyType == AIEnemyType::None;
        if (!found->second.sprite && isAvatar) Take(found->second.avatar, image);
        if (!found->second.sprite && !isAvatar) found->second.sprite = UISpriteStorage::Find("cards", "Stranger");
    }
    return found->second;
}
