// The cards of the card game: their values, rules and pictures, and the few that can be held as items.
#pragma once
#include <string>
#include <vector>

#include "model/config/AvatarTypes.h"
#include "model/config/CardTypes.h"
#include "model/config/EnemyTypes.h"
#include "model/config/NpcTypes.h"
#include "model/player/CollectionCardData.h"
#include "model/player/InventoryKey.h"
#include "model/player/PlayerEnums.h"

// A card shows an enemy or another character. Without one it shows an avatar that wears the gears, or the first of them
// if it isn't a character card.
struct CardImageSetting {
    std::vector<BlockType> gears{BlockType(666)};
    AIEnemyType aiEnemyType = AIEnemyType::None;
    InfoNPCVisualType infoNPCVisualType = InfoNPCVisualType::END_OF_THE_ENUM;
    QuestNPCVisualType questNPCVisualType = QuestNPCVisualType::END_OF_THE_ENUM;
    VendorNPCVisualLookType vendorNPCVisualLookType = VendorNPCVisualLookType::END_OF_THE_ENUM;
    Gender gender = Gender::Male;
    std::int32_t skinToneIndex = 7;
    AnimationNames face = AnimationNames::FaceContent, bodyExpression = AnimationNames::Idle;
    std::int32_t bodyExpressionFrameNumber = 0;
};

struct CardConfig {
    std::string cardName = "TODO";
    std::string cardRuleLocalizationKeys;  // separated by spaces
    CardType cardType = CardType::None;
    CardCharacterSide cardCharacterSide = CardCharacterSide::None;
    CardRarity cardRarity = CardRarity::Common;
    CardEdition cardEdition = CardEdition::None;
    bool isCraftable = false;
    std::int32_t cardFire = 0, cardAir = 0, cardWater = 0, cardEarth = 0;
    EffectCardRules effectCardRules = EffectCardRules::None;
    ActionCardRules actionCardRules = ActionCardRules::None;
    std::int32_t effectOrActionCardX1Value = 0, effectOrActionCardX2Value = 0, effectOrActionCardX3Value = 0;
    CardImageSetting image;
};

namespace CardConfigData {
const CardConfig& GetCardConfig(Card card);  // an empty one for invalid cards
void Init();                                 // resets all cards
void SetCardConfig(Card card, CardConfig config);

// --- Cards as items
BlockType GetCardInventoryBlockType(const CollectionCardData& card);  // None for most
CollectionCardData GetCollectionCardDataFromInventoryBlockType(BlockType type);
ItemRollValuation GetCardBlockRarity(BlockType type);  // None for other items
constexpr bool IsBlockCardBackConsumableItem(BlockType type) {
    return type == BlockType::CardBackSpecial01Consumable || type == BlockType::CardBackSpecial02Consumable;
}
constexpr CardBacks GetCardBackTypeByBlockType(BlockType type) {  // Basic for other items
    return type == BlockType::CardBackSpecial01Consumable   ? CardBacks::Special01
           : type == BlockType::CardBackSpecial02Consumable ? CardBacks::Special02
                                                            : CardBacks::Basic;
}
constexpr BlockType GetBlockTypeByCardBackType(CardBacks back) {  // None for the basic one, which everybody has
    return back == CardBacks::Special01   ? BlockType::CardBackSpecial01Consumable
           : back == CardBacks::Special02 ? BlockType::CardBackSpecial02Consumable
                                          : BlockType::None;
}
}  // namespace CardConfigData
