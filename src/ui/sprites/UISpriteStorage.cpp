/*
 * Turns values of the game, such as a button kind, a potion or a rarity, into the picture, colour
 * or bubble look that the interface draws for them. A picture request becomes a folder and a name,
 * mostly the name of the enum value, and Find joins the two into a path and looks it up. A null
 * from that lookup passes through to the caller, except where a function tries a second name
 * first. Colours and bubble looks need no lookup, as they are fixed here. The only state that
 * changes between calls is the set of missing expressions already logged.
 */
#include "ui/sprites/UISpriteStorage.h"

#include "base/EnumNames.h"
#include "base/Log.h"
#include "player/record/PlayerEnums.h"

namespace {
// The bubble looks below take their text colour from these two: ink is the dark one, cream the
// light one.
constexpr Color ink = Color::FromBytes(58, 36, 44), cream = Color::FromBytes(255, 246, 214);

// The compiler takes count from the array itself, so adding a look needs no second edit. The value
// is used as an index, which means the order of a table must follow the order of its enum. A value
// at or past the end gives entry 0, and so does a negative one, because the cast to std::size_t
// makes it huge.
template <class Look, std::size_t count>
const BubbleLook& At(const BubbleLook (&looks)[count], Look look) {
    return looks[std::size_t(look) < count ? std::size_t(look) : 0];
}
}  // namespace

const Sprite* UISpriteStorage::Find(std::string_view folder, std::string_view name) {
    char path[96];  // looked up in every frame by some, so without a string of its own
    // At most 96 characters are written, but end.size is the length the whole path would have had.
    // For "ui/buttons/AcceptButton" that is 23.
    const auto end = fmt::format_to_n(path, sizeof path, "ui/{}/{}", folder, name);
    // The buffer has no closing zero, so the length must go along with it. The minimum keeps the
    // view inside the buffer: a path of 100 characters would give a size of 100 and a view of 96,
    // and the lookup would then be made with the shortened path.
    return Sprites::Find({path, std::min(end.size, sizeof path)});
}

// The enum value's name is the last part of the path, here and in the similar functions below.
// Renaming a value therefore means renaming its picture too, and the compiler does not notice when
// the two part.
const Sprite* UISpriteStorage::GetGenericButtonSprite(ButtonSprites picture) {
    return Find("buttons", NameOf(picture));
}
const Sprite* UISpriteStorage::GetButtonIconSprite(ButtonIconSprites picture) { return Find("icons", NameOf(picture)); }
// Arrows share the "misc" folder with MiscSprites and the toggle icons, so a name may be used only
// once among them.
const Sprite* UISpriteStorage::GetArrowSprite(ArrowSprites picture) { return Find("misc", NameOf(picture)); }
const Sprite* UISpriteStorage::GetMiscSprite(MiscSprites picture) { return Find("misc", NameOf(picture)); }
const Sprite* UISpriteStorage::GetStoreImages(StoreSprites picture) { return Find("store", NameOf(picture)); }
const Sprite* UISpriteStorage::GetAchievementSprite(AchievementSprite picture) {
    return Find("achievements", NameOf(picture));
}
const Sprite* UISpriteStorage::GetUIElement(UIElement picture) { return Find("elements", NameOf(picture)); }
const Sprite* UISpriteStorage::GetEventQuestSprite(EventQuestIcon picture) { return Find("events", NameOf(picture)); }
const Sprite* UISpriteStorage::GetDailyQuestSprite(DailyQuestIcon picture) { return Find("quests", NameOf(picture)); }
const Sprite* UISpriteStorage::GetClanPerkSprite(ClanPerkIcon picture) { return Find("clan", NameOf(picture)); }
const Sprite* UISpriteStorage::GetPetMiscSprite(PetMiscSprite picture) { return Find("pets", NameOf(picture)); }
const Sprite* UISpriteStorage::GetMiningUIIcon(MiningUIIcon picture) { return Find("mining", NameOf(picture)); }

const Sprite* UISpriteStorage::GetEventQuestSprite(std::string_view eventId) {
    // This event's id differs from the name of its picture. Other ids are used as they are, in the
    // same folder as the EventQuestIcon values.
    if (eventId == "Leprechaun1") return GetEventQuestSprite(EventQuestIcon::StPatricks);
    return Find("events", eventId);
}
const Sprite* UISpriteStorage::GetClanQuestPersonalSprite(DailyQuestIcon icon) {
    const Sprite* own = Find("clanquests", NameOf(icon));
    // The substitute comes from the "clanquests" folder as well, not from the "quests" folder of
    // the daily ones. The result is still null if that picture is missing too.
    return own ? own : Find("clanquests", NameOf(DailyQuestIcon::Default));
}
// Only the fist and the wrench have a picture of their own here; null for another tool is a normal
// answer, not a failed lookup.
const Sprite* UISpriteStorage::GetToolSlotIcon(SelectedTool tool) {
    return tool == SelectedTool::Fist         ? Find("tools", "Fist")
           : tool == SelectedTool::ToolWrench ? Find("tools", "Wrench")
                                              : nullptr;
}

const Sprite* UISpriteStorage::GetExpression(AnimationNames expression, bool isLocked) {
    // A locked expression has a separate picture, with "locked_" before the usual name.
    const std::string name = (isLocked ? "locked_" : "") + std::string(NameOf(expression));
    const Sprite* found = Find("expressions", name);
    static std::unordered_set<std::string> reported;
    // The insertion succeeds only the first time, so a missing picture is logged once per name,
    // however often it is asked for. The test of found comes first and keeps names that do exist
    // out of the set. The locked and the open form count as two names.
    if (!found && reported.insert(name).second) LogError("not found: {}", name);
    return found;
}

const Sprite* UISpriteStorage::GetBuffIcon(BlockType potion) { return Find("buffs", NameOf(potion)); }
Color UISpriteStorage::GetBuffColor(BlockType potion) {
    switch (potion) {
        case BlockType::PotionHealing: return Color::FromBytes(255, 92, 104);
        default: return Color::FromBytes(140, 224, 255);
    }
}
const Sprite* UISpriteStorage::GetCostumeIcon(PlayerCostumeType costume) {
    return costume == PlayerCostumeType::Werewolf ? Find("buffs", "CostumeWerewolf") : nullptr;
}
// White is the answer for each costume that GetCostumeIcon has no picture for.
Color UISpriteStorage::GetCostumeColor(PlayerCostumeType costume) {
    return costume == PlayerCostumeType::Werewolf ? Color::FromBytes(196, 150, 110) : Color::white;
}

// --- Item slots

const Sprite* UISpriteStorage::GetInventoryButtonSpriteBasedOnBlockUsageType(InventoryKey key) {
    // The block type is tested before the item type, so this potion gets its slot whatever its
    // item type is.
    if (key.blockType == BlockType::PotionInstantGrowth) return Find("slots", "Consumable");
    // Lock parts, water and wiring share the slot picture of ordinary blocks, which is also that
    // of an empty slot.
    if (key.blockType == BlockType::LockPart || key.itemType == InventoryItemType::BlockWater ||
        key.itemType == InventoryItemType::BlockWiring)
        return Find("slots", "Block");
    return Find("slots", NameOf(key.itemType));
}
const Sprite* UISpriteStorage::GetTradeStatusSlotSprite(bool confirmed, InventoryKey key) {
    const bool isBlueprint = key.itemType == InventoryItemType::Blueprint;
    // The outer choice is whether the offer is confirmed, the inner one whether it is a blueprint.
    // An unconfirmed item that is no blueprint takes the "Weapon" slot, so a change to that
    // picture shows in trades too.
    return Find("slots", confirmed     ? isBlueprint ? "BlueprintConfirmed" : "Confirmed"
                         : isBlueprint ? "BlueprintOffered"
                                       : "Weapon");
}
const Sprite* UISpriteStorage::GetInventoryUsageSymbol(InventoryKey key, bool isWearingOrOn) {
    switch (key.itemType) {
        case InventoryItemType::Weapon: return Find("usage", isWearingOrOn ? "WeaponOn" : "Weapon");
        case InventoryItemType::WearableItem: return Find("usage", isWearingOrOn ? "WearableOn" : "Wearable");
        // A blueprint cannot be worn or switched on, so isWearingOrOn makes no difference to it.
        case InventoryItemType::Blueprint: return Find("usage", "Blueprint");
        case InventoryItemType::Familiar: return Find("usage", isWearingOrOn ? "FamiliarOn" : "Familiar");
        default: return nullptr;
    }
}

const Sprite* UISpriteStorage::GetItemRarityBadge(ItemRollValuation rarity, bool showCommon) {
    // Callers get null both for no rarity and for a common item they did not ask to see, and draw
    // no badge in either case.
    if (rarity == ItemRollValuation::None || (rarity == ItemRollValuation::Common && !showCommon)) return nullptr;
    return Find("rarity", NameOf(rarity));
}
Color UISpriteStorage::GetItemRarityBadgeColor(ItemRollValuation rarity, bool showCommon) {
    switch (rarity) {
        // A common item whose badge is hidden gets white, the same as no rarity at all, so the
        // colour agrees with the null picture of GetItemRarityBadge.
        case ItemRollValuation::Common: return showCommon ? Color::FromBytes(190, 190, 200) : Color::white;
        case ItemRollValuation::Uncommon: return Color::FromBytes(120, 214, 96);
        case ItemRollValuation::Rare: return Color::FromBytes(88, 176, 255);
        case ItemRollValuation::UltraRare: return Color::FromBytes(206, 112, 255);
        case ItemRollValuation::Legendary:
        // The two legendary grades differ in their badge picture, which is found by name, but not
        // in this colour.
        case ItemRollValuation::LegendaryPlus: return Color::FromBytes(255, 190, 64);
        default: return Color::white;
    }
}
StoreSprites UISpriteStorage::GetVIPBadgeTypeFromDays(int days) {
    // The first limit above the number decides, so the limits must stay in rising order. 21 days
    // give bronze, 22 silver, 50 gold, 150 ruby, and 365 or more diamond. Zero and negative
    // numbers give bronze.
    return days < 22    ? StoreSprites::VIP_BRONZE
           : days < 50  ? StoreSprites::VIP_SILVER
           : days < 150 ? StoreSprites::VIP_GOLD
           : days < 365 ? StoreSprites::VIP_RUBY
                        : StoreSprites::VIP_DIAMOND;
}

// --- Bubbles

const BubbleLook& UISpriteStorage::GetSignBubble(SignBubbleVisualLookType look) {
    // The position in the list is the value of the look, so a new entry belongs at the end or
    // where its enum value stands. The list is static because the caller receives a reference into
    // it.
    static const BubbleLook looks[] = {
        {.bubble = "ui/bubbles/Sign", .arrow = "ui/bubbles/SignArrow", .text = cream},
        {.bubble = "ui/bubbles/Speech", .arrow = "ui/bubbles/SpeechArrow", .text = ink},
        {.bubble = "ui/bubbles/Stone", .arrow = "ui/bubbles/StoneArrow", .text = cream},
        {.bubble = "ui/bubbles/Leaf", .arrow = "ui/bubbles/LeafArrow", .text = cream},
        {.bubble = "ui/bubbles/Paper", .arrow = "ui/bubbles/PaperArrow", .text = ink},
        {.bubble = "ui/bubbles/Heart", .arrow = "ui/bubbles/HeartArrow", .text = cream},
        {.bubble = "ui/bubbles/Paper", .arrow = "ui/bubbles/PaperArrow", .text = ink, .italic = true},
    };
    return At(looks, look);
}
const BubbleLook& UISpriteStorage::GetSpeechBubble(SpeechBubbleVisualLookType look) {
    // Some entries are the same, such as the fourth and fifth: each value needs its own place, or
    // the later ones would shift to a wrong look.
    static const BubbleLook looks[] = {
        {.bubble = "ui/bubbles/Speech", .arrow = "ui/bubbles/SpeechArrow", .text = ink},
        {.bubble = "ui/bubbles/Stone", .arrow = "ui/bubbles/StoneArrow", .text = cream},
        {.bubble = "ui/bubbles/Heart", .arrow = "ui/bubbles/HeartArrow", .text = cream},
        {.bubble = "ui/bubbles/Leaf", .arrow = "ui/bubbles/LeafArrow", .text = cream},
        {.bubble = "ui/bubbles/Leaf", .arrow = "ui/bubbles/LeafArrow", .text = cream},
        {.bubble = "ui/bubbles/Heart", .arrow = "ui/bubbles/HeartArrow", .text = cream},
        {.bubble = "ui/bubbles/Speech", .arrow = "ui/bubbles/SpeechArrow", .text = ink, .italic = true},
        {.bubble = "ui/bubbles/Gold", .arrow = "ui/bubbles/GoldArrow", .text = ink},
        {.bubble = "ui/bubbles/Stone", .arrow = "ui/bubbles/StoneArrow", .text = cream, .italic = true},
    };
    return At(looks, look);
}
const BubbleLook& UISpriteStorage::GetWorldButtonBubble(WorldButtonBubbleVisualLookType look) {
    // There are two looks for three enum values: RESET_VALUE is 2, which lies past the end, so it
    // gets the default look.
    static const BubbleLook looks[] = {
        {.bubble = "ui/bubbles/Action", .arrow = "", .text = ink},
        {.bubble = "ui/bubbles/ActionNether", .arrow = "", .text = cream},
    };
    return At(looks, look);
}

// The code is padded with zeros to three digits: 4 is looked up as "ui/flags/004" and 246 as
// "ui/flags/246". The formatted string lives until Find returns, so the view of it stays valid.
const Sprite* UISpriteStorage::GetFullFlag(int countryCode) { return Find("flags", fmt::format("{:03}", countryCode)); }
