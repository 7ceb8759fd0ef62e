#include "client/ui/sprites/UISpriteStorage.h"

#include "base/EnumNames.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "client/ui/widgets/UISpriteAnimation.h"
#include "engine/draw/OptionalSprite.h"
#include "model/config/NpcTypes.h"
#include "model/player/PlayerEnums.h"
#include "model/world/WorldEnums.h"

namespace {
constexpr Color ink = Color::FromBytes(58, 36, 44), cream = Color::FromBytes(255, 246, 214);

template <class Look, std::size_t count>
const BubbleLook& At(const BubbleLook (&looks)[count], Look look) {
    return looks[std::size_t(look) < count ? std::size_t(look) : 0];
}

#define PICTURES(family, folder, ...) \
    constexpr std::string_view FolderOf(family) { return folder; }
#include "client/ui/sprites/UIPictures.def"
#undef PICTURES
template <class Family>
const Sprite* Show(Family picture) {
    return UISpriteStorage::Find(FolderOf(picture), NameOf(picture));
}
}  // namespace

const Sprite* UISpriteStorage::Find(std::string_view folder, std::string_view name) {
    char path[96];  // instead of a string, as some callers look up a picture in every frame
    const auto end = fmt::format_to_n(path, sizeof path, "ui/{}/{}", folder, name);
    return Sprites::Find({path, std::min(end.size, sizeof path)});
}

const Sprite* UISpriteStorage::Find(std::string_view folder, std::string_view name, int number) {
    return Find(folder, fmt::format("{}{}", name, number));
}

const Sprite* UISpriteStorage::GetGenericButtonSprite(ButtonSprites picture) { return Show(picture); }
const Sprite* UISpriteStorage::GetButtonIconSprite(ButtonIconSprites picture) {
    return picture == ButtonIconSprites::None ? nullptr : Show(picture);
}
const Sprite* UISpriteStorage::GetMiscSprite(MiscSprites picture) { return Show(picture); }
const Sprite* UISpriteStorage::GetStoreImages(StoreSprites picture) {
    return Show(picture <= StoreSprites::RediDores ? picture : StoreSprites::Gem);
}
const Sprite* UISpriteStorage::GetAchievementSprite(AchievementSprite picture) { return Show(picture); }
const Sprite* UISpriteStorage::GetUIElement(UIElement picture) { return Show(picture); }
const Sprite* UISpriteStorage::GetScrollElementsBG(bool wantBeige) {
    return Show(wantBeige ? RowSprites::Beige : RowSprites::Brown);
}
const Sprite* UISpriteStorage::GetEventQuestSprite(EventQuestIcon picture) { return Show(picture); }
const Sprite* UISpriteStorage::GetDailyQuestSprite(DailyQuestIcon picture) { return Show(picture); }
const Sprite* UISpriteStorage::GetClanPerkSprite(ClanPerkIcon picture) { return Show(picture); }
const Sprite* UISpriteStorage::GetPetMiscSprite(PetMiscSprite picture) { return Show(picture); }
const Sprite* UISpriteStorage::GetMiningUIIcon(MiningUIIcon picture) { return Show(picture); }

const Sprite* UISpriteStorage::GetEventQuestSprite(std::string_view eventId) {
    if (eventId == "Leprechaun1") return GetEventQuestSprite(EventQuestIcon::StPatricks);
    return eventId == "StPatricks" ? nullptr : Sprites::FindOptional(fmt::format("ui/events/{}", eventId));
}
const Sprite* UISpriteStorage::GetClanQuestPersonalSprite(DailyQuestIcon icon) {
    const Sprite* own = Sprites::FindOptional(fmt::format("ui/clanquests/{}", NameOf(icon)));
    return own ? own : Find("clanquests", NameOf(DailyQuestIcon::Default));
}
const Sprite* UISpriteStorage::GetToolSlotIcon(SelectedTool tool) {
    return tool == SelectedTool::Fist         ? Find("tools", "Fist")
           : tool == SelectedTool::ToolWrench ? Find("tools", "Wrench")
                                              : nullptr;
}

const Sprite* UISpriteStorage::GetExpression(AnimationNames expression, bool isLocked) {
    const std::string name = (isLocked ? "locked_" : "") + std::string(NameOf(expression));
    const Sprite* found = Sprites::FindOptional("ui/expressions/" + name);
    static std::unordered_set<std::string> reported;
    if (!found && reported.insert(name).second) LogError("not found: {}", name);
    return found;
}

const Sprite* UISpriteStorage::GetBuffIcon(BlockType potion) { return Find("buffs", NameOf(potion)); }
Color UISpriteStorage::GetBuffColor(BlockType potion) {
    using enum BlockType;
    switch (potion) {
        case PotionDamageBlocks:
        case PotionDamageBlocksElixirOfFlame: return Color::FromBytes(255, 176, 72);
        case PotionDamageFighting:
        case PotionDamageFightingNetherMiniboss1: return Color::FromBytes(255, 92, 104);
        case PotionSpeechBubbleElf:
        case PotionSpeechBubbleOrc:
        case PotionSpeechBubbleSanta:
        case PotionSpeechBubbleCrescentTongue: return Color::FromBytes(140, 224, 255);
        default: return Color::white;
    }
}
const Sprite* UISpriteStorage::GetCostumeIcon(PlayerCostumeType costume) {
    return costume == PlayerCostumeType::Werewolf ? Find("buffs", "CostumeWerewolf") : nullptr;
}
Color UISpriteStorage::GetCostumeColor(PlayerCostumeType costume) {
    return costume == PlayerCostumeType::Werewolf ? Color::FromBytes(196, 150, 110) : Color::white;
}

const Sprite* UISpriteStorage::GetTagSprite(WorldTag tag) { return Find("tags", NameOf(tag)); }
const Sprite* UISpriteStorage::GetAchievementIcon(Achievement achievement) {
    return Find("achievements", "Icon", int(achievement));
}

// --- Perks and vendors

const Sprite* UISpriteStorage::GetPerkSprite(PerksType perk) {
    return int(perk) == 0 ? GetPerkSlotPlus() : Find("perks", "Perk", int(perk));
}

namespace {
std::vector<const Sprite*> FramesOf(VendorNPCVisualLookType vendor, const char* doing) {
    return UISpriteAnimation::Series("ui/vendors/" + std::string(NameOf(vendor)) + doing);
}
}  // namespace
std::vector<const Sprite*> UISpriteStorage::GetVendorIdleFrames(VendorNPCVisualLookType vendor) {
    return FramesOf(vendor, ".idle");
}
std::vector<const Sprite*> UISpriteStorage::GetVendorTalkFrames(VendorNPCVisualLookType vendor) {
    return FramesOf(vendor, ".talk");
}

// --- Item slots

const Sprite* UISpriteStorage::GetInventoryButtonSpriteBasedOnBlockUsageType(InventoryKey key) {
    if (key.blockType == BlockType::PotionInstantGrowth) return Find("slots", "Consumable");
    if (key.blockType == BlockType::LockPart || key.itemType == InventoryItemType::BlockWater ||
        key.itemType == InventoryItemType::BlockWiring)
        return Find("slots", "Block");
    return Find("slots", NameOf(key.itemType));
}
const Sprite* UISpriteStorage::GetTradeStatusSlotSprite(bool confirmed, InventoryKey key) {
    const bool isBlueprint = key.itemType == InventoryItemType::Blueprint;
    return Find("slots", confirmed     ? isBlueprint ? "BlueprintConfirmed" : "Confirmed"
                         : isBlueprint ? "BlueprintOffered"
                                       : "Weapon");
}
const Sprite* UISpriteStorage::GetInventoryUsageSymbol(InventoryKey key, bool isWearingOrOn) {
    switch (key.itemType) {
        case InventoryItemType::Weapon: return Find("usage", isWearingOrOn ? "WeaponOn" : "Weapon");
        case InventoryItemType::WearableItem: return Find("usage", isWearingOrOn ? "WearableOn" : "Wearable");
        case InventoryItemType::Blueprint: return Find("usage", "Blueprint");
        case InventoryItemType::Familiar: return Find("usage", isWearingOrOn ? "FamiliarOn" : "Familiar");
        default: return nullptr;
    }
}

const Sprite* UISpriteStorage::GetItemRarityBadge(ItemRollValuation rarity, bool showCommon) {
    if (rarity == ItemRollValuation::None || (rarity == ItemRollValuation::Common && !showCommon)) return nullptr;
    return Find("rarity", NameOf(rarity));
}
const Sprite* UISpriteStorage::GetItemRaritySlot(ItemRollValuation rarity) {
    const bool isLegendary = rarity == ItemRollValuation::Legendary || rarity == ItemRollValuation::LegendaryPlus;
    return Find("rarity", isLegendary ? "LegendarySlot" : "Slot");
}
const Sprite* UISpriteStorage::GetItemRarityGlow(ItemRollValuation rarity) {
    const bool isKnown = rarity >= ItemRollValuation::Common && rarity <= ItemRollValuation::LegendaryPlus;
    return Find("rarity", "Glow", isKnown ? std::min(int(rarity) - 1, 3) : 0);
}
ColorShift UISpriteStorage::GetItemRaritySlotShift(ItemRollValuation rarity) {
    if (rarity == ItemRollValuation::Rare) return ColorShift::FromHSL(-160, 35, 0);
    return rarity == ItemRollValuation::UltraRare ? ColorShift::FromHSL(96, 0, 0) : ColorShift{};
}
Color UISpriteStorage::GetItemRarityBadgeColor(ItemRollValuation rarity, bool showCommon) {
    switch (rarity) {
        case ItemRollValuation::Common: return showCommon ? Color::FromBytes(190, 190, 200) : Color::white;
        case ItemRollValuation::Uncommon: return Color::FromBytes(120, 214, 96);
        case ItemRollValuation::Rare: return Color::FromBytes(88, 176, 255);
        case ItemRollValuation::UltraRare: return Color::FromBytes(206, 112, 255);
        case ItemRollValuation::Legendary:
        case ItemRollValuation::LegendaryPlus: return Color::FromBytes(255, 190, 64);
        default: return Color::white;
    }
}
StoreSprites UISpriteStorage::GetVIPBadgeTypeFromDays(int days) {
    return days < 22    ? StoreSprites::VIP_BRONZE
           : days < 50  ? StoreSprites::VIP_SILVER
           : days < 150 ? StoreSprites::VIP_GOLD
           : days < 365 ? StoreSprites::VIP_RUBY
                        : StoreSprites::VIP_DIAMOND;
}

// --- Bubbles

const BubbleLook& UISpriteStorage::GetSignBubble(SignBubbleVisualLookType look) {
    static const BubbleLook looks[] = {
        {.bubble = "ui/bubbles/Sign", .arrow = "ui/bubbles/SignArrow", .text = cream},
        {.bubble = "ui/bubbles/Speech", .arrow = "ui/bubbles/SpeechArrow", .text = ink},
        {.bubble = "ui/bubbles/Stone", .arrow = "ui/bubbles/StoneArrow", .text = cream},
        {.bubble = "ui/bubbles/Leaf", .arrow = "ui/bubbles/LeafArrow", .text = cream},
        {.bubble = "ui/bubbles/Sign", .arrow = "ui/bubbles/SignArrow", .text = cream},  // titles are pale yellow
        {.bubble = "ui/bubbles/Heart", .arrow = "ui/bubbles/HeartArrow", .text = cream},
        {.bubble = "ui/bubbles/Paper", .arrow = "ui/bubbles/PaperArrow", .text = ink, .italic = true},
    };
    return At(looks, look);
}
const BubbleLook& UISpriteStorage::GetSpeechBubble(SpeechBubbleVisualLookType look) {
    static const BubbleLook looks[] = {
        {.bubble = "ui/bubbles/Speech", .arrow = "ui/bubbles/SpeechArrow", .text = ink},
        {.bubble = "ui/bubbles/Stone", .arrow = "ui/bubbles/StoneArrow", .text = cream},
        {.bubble = "ui/bubbles/Heart", .arrow = "ui/bubbles/HeartArrow", .text = cream},
        {.bubble = "ui/bubbles/Leaf", .arrow = "ui/bubbles/LeafArrow", .text = cream},
        {.bubble = "ui/bubbles/Orc", .arrow = "ui/bubbles/OrcArrow", .text = cream},
        {.bubble = "ui/bubbles/Santa", .arrow = "ui/bubbles/SantaArrow", .text = cream},
        {.bubble = "ui/bubbles/Speech", .arrow = "ui/bubbles/SpeechArrow", .text = ink, .italic = true},
        {.bubble = "ui/bubbles/Gold", .arrow = "ui/bubbles/GoldArrow", .text = ink},
        {.bubble = "ui/bubbles/Stone", .arrow = "ui/bubbles/StoneArrow", .text = cream, .italic = true},
    };
    return At(looks, look);
}

// --- Flags

std::map<std::int16_t, const Sprite*> UISpriteStorage::GetCountryCodesAndFullFlags() {
    std::map<std::int16_t, const Sprite*> flags;
    Sprites::ForEach("ui/flags/", [&](const Sprite& flag) {
        if (const auto code = ParseInt32(flag.name.substr(flag.name.size() - 3))) flags[std::int16_t(*code)] = &flag;
    });
    return flags;
}

const Sprite* UISpriteStorage::GetFullFlag(int countryCode) {
    const std::string ending = fmt::format("{:03}", countryCode);
    const Sprite* found = nullptr;
    Sprites::ForEach("ui/flags/", [&](const Sprite& flag) {
        if (!found && flag.name.ends_with(ending)) found = &flag;
    });
    return found;
}

namespace {
std::string CountryOf(const Sprite* flag) {
    const std::vector<std::string> parts = Split(flag ? flag->name : "", '_');
    return parts.size() < 2 ? "" : parts[1];
}
}  // namespace
std::string UISpriteStorage::GetCountryName(int countryCode) { return CountryOf(GetFullFlag(countryCode)); }

int UISpriteStorage::FlagComparison(const CountryFlag& lhs, const CountryFlag& rhs) {
    constexpr std::int16_t first[] = {999, 2,   840, 826, 124, 276, 250, 410, 392, 76,  458, 246, 608, 360,
                                      702, 792, 36,  752, 578, 233, 440, 724, 380, 356, 682, 156, 643};
    if (lhs.first == rhs.first) return 0;
    for (const std::int16_t code : first) {
        if (code == lhs.first) return 1;
        if (code == rhs.first) return -1;
    }
    return ToLower(CountryOf(rhs.second)).compare(ToLower(CountryOf(lhs.second)));
}
