// The interface's pictures, colours and bubble looks by what they stand for. A picture is found by the name of its
// value, "ui/buttons/AcceptButton"; a missing one is null, and the caller shows nothing.
#pragma once
#include <map>
#include <optional>

#include "config/AvatarTypes.h"
#include "config/Bubbles.h"
#include "config/ItemTypes.h"
#include "engine/draw/DrawList.h"
#include "engine/scene/Component.h"
#include "player/record/InventoryKey.h"
#include "player/record/SelectedTool.h"

// With the underlying type given, these enums can be passed by value here without the headers that
// define them. The type has to match that of the definition, or the code does not compile.
enum class Achievement : std::int32_t;
enum class AIPetTrainingType : std::int32_t;
enum class PerksType : std::int32_t;
enum class PlayerCostumeType : std::int32_t;
enum class VendorNPCVisualLookType : std::int32_t;
enum class WorldTag : std::int32_t;

// clang-format off
// The names are those of the pictures.
enum class ButtonSprites : std::uint8_t {
    BasicButton, AcceptButton, DeclineButton, InactiveButton, OrangeButtonFloat, InactiveButtonFloat, NegativeButtonFloat,
    GreenButton, BlueButton, PinkButton, SmallLightBlueButton, SmallRedButton, SmallBlueButton, SmallGreenButton,
    SmallOrangeButton, PurpleButton, GoldenButton, InactiveButtonSmall, BlueButtonHeavy
};
// None gets no special treatment in GetButtonIconSprite: it is looked up like the others, as
// "ui/icons/None".
enum class ButtonIconSprites : std::uint8_t {
    None, AddFriend, Ban, ChatRelated, Combine, Convert, Dismantle, Drop, Familiar, Fuse, Info, Inspect, Kick, Mute,
    RemoveFriend, Report, Restore, Summon, Trade, Trash, Unmute, WarpToWorld, ClanInvite, ClanKick, ClanPromote, ClanDemote,
    Repair, Challenge
};
enum class ArrowSprites : std::uint8_t { ArrowWhite, ArrowActiveOrange };
enum class MiscSprites : std::uint8_t {
    ScaleIcon, TradeIconConfirmed, TradeIconError, ItemDarkBG, ItemDarkBGRed, Available, Unavailable, LifeSkullEmpty,
    LifeSkullFilled, RedChest, ExitIcon, HalfPresentActive, HalfPresentInactive, CrownIconGold, CrownIconSilver,
    CrownIconBronze, LockLockedSmall, LockOpenSmall, ExpressionSlot, ExpressionSlotSettings, MonsterIcon, DailyBonusGem,
    GlobalMessageMenuIcon, EliminatedIcon, RefreshIcon, CardTrue, CardFalse, HalfGiftChestActive, HalfGiftChestInactive
};
// The five VIP values are the results of GetVIPBadgeTypeFromDays, which GetStoreImages then turns
// into a picture.
enum class StoreSprites : std::uint8_t {
    Gem, VIP_BRONZE, VIP_SILVER, VIP_GOLD, VIP_RUBY, VIP_DIAMOND, DailyBonus, RediDores
};
enum class AchievementSprite : std::uint8_t {
    StarEmpty, StarGold, RewardIconVIP, RewardIconXP, RewardIconItem, RewardIconGem, RewardIconRediDore,
    RewardIconRediDoreBig, RediDore_Grey, XP_Big
};
// Tabs come in pairs, one picture for the active state and one for the inactive. They share the
// "elements" folder with the "Beige" and "Brown" backgrounds of GetScrollElementsBG.
enum class UIElement : std::uint8_t {
    TabLightBlue_Active, TabLightBlue_Inactive, TabWhite_Active, TabWhite_Inactive, TabWhiteEdge_Active,
    TabWhiteEdge_Inactive, ContainerEdge_LightBlue, ContainerEdge_Orange, ContainerEdge_Green, ContainerEdge_Purple,
    TabBeige_Active, TabBeige_Inactive, TabBeigeEdge_Active, TabBeigeEdge_Inactive
};
// These values serve two folders: "quests" for daily quests and "clanquests" for personal clan
// quests. Only the second falls back on Default, so a new value needs a picture in "quests" but
// can do without one in "clanquests".
enum class DailyQuestIcon : std::uint8_t {
    Default, Tutorial, Blocks, Breaking, CrossBreed, Friends, Gift, Gems, Locks, Messaging, Wings, Props, Trees, Visit,
    Trade, Dead, RediDore, VAE, Recycle, XP, Fishing
};
// An event can also be found by its id as text; both ways look in the "events" folder.
enum class EventQuestIcon : std::uint8_t { StPatricks, Summer, Butterfly, SuperHero };
enum class ClanPerkIcon : std::uint8_t { Gem, XP, Expression, Item, Fish, VAE, Nether, Tree, Perk, Member };
enum class PetMiscSprite : std::uint8_t {
    HealthRed, GenderFemale, GenderMale, InfoLevelUp, AdventureReady, Unfreeze, PetPetActive, TrainActive
};
enum class MiningUIIcon : std::uint8_t {
    NuggetBronze, NuggetSilver, NuggetGold, NuggetPlatinum, NuggetDark, GemstoneTopaz, GemstoneEmerald, GemstoneSapphire,
    GemstoneRuby, GemstoneDiamond, GemstoneGeneric
};
// RESET_VALUE has no look of its own and is drawn as Default. A new look goes before it, together
// with an entry at the same position in the table of GetWorldButtonBubble.
enum class WorldButtonBubbleVisualLookType : std::int32_t { Default, Nether, RESET_VALUE };
// clang-format on

struct BubbleLook {
    // These are whole paths such as "ui/bubbles/Sign", unlike the separate folder and name that
    // Find takes. The struct does not own the text, so the pointers must refer to something that
    // lasts, such as a literal.
    const char* bubble;  // pictures by name
    const char* arrow;
    Color text;
    // Both are off unless a look names them, which is why most entries of the tables leave them
    // out.
    bool bold = false, italic = false;
};

// The three parts of one ribbon, handed over together. The pointers have no initial values, so
// whoever makes one must set all three.
struct QuestWaveRibbonSprites {
    const Sprite *ribbonLeft, *ribbonMiddle, *ribbonRight;
};

// The functions are static and can be called without an instance, even though the class is a
// component.
class UISpriteStorage : public Component {
public:
    // "ui/<folder>/<name of the value>"
    static const Sprite* Find(std::string_view folder, std::string_view name);
    // The number is joined directly to the name, without a separator or padding, so the pictures
    // of a series are told apart by their last digits.
    static const Sprite* Find(std::string_view folder, std::string_view name, int number);  // "ui/perks/Perk7"

    static const Sprite* GetGenericButtonSprite(ButtonSprites picture);
    static const Sprite* GetButtonIconSprite(ButtonIconSprites picture);
    static const Sprite* GetArrowSprite(ArrowSprites picture);
    static const Sprite* GetMiscSprite(MiscSprites picture);
    static const Sprite* GetStoreImages(StoreSprites picture);
    static const Sprite* GetAchievementSprite(AchievementSprite picture);
    static const Sprite* GetUIElement(UIElement picture);
    static const Sprite* GetEventQuestSprite(EventQuestIcon picture);
    // Takes the event's id as text, for callers that have no EventQuestIcon. One id is translated
    // to the name of its picture, the rest are looked up unchanged.
    static const Sprite* GetEventQuestSprite(std::string_view eventId);
    static const Sprite* GetDailyQuestSprite(DailyQuestIcon picture);
    static const Sprite* GetClanQuestPersonalSprite(DailyQuestIcon icon);  // else the usual one
    static const Sprite* GetClanPerkSprite(ClanPerkIcon picture);
    static const Sprite* GetPetMiscSprite(PetMiscSprite picture);
    static const Sprite* GetMiningUIIcon(MiningUIIcon picture);
    // The toggles have no enum: their names are written here, in the folder that MiscSprites and
    // ArrowSprites also use.
    static const Sprite* GetToggleIcon(bool on) { return Find("misc", on ? "ToggleOn" : "ToggleOff"); }
    static const Sprite* GetOnlineToggleIcon(bool on) { return Find("misc", on ? "Online" : "Offline"); }
    static const Sprite* GetScrollElementsBG(bool wantBeige) { return Find("elements", wantBeige ? "Beige" : "Brown"); }
    static const Sprite* GetToolSlotIcon(SelectedTool tool);
    // Of the lookups by enum value, this one also logs a missing picture, once for each name, and
    // still returns null.
    static const Sprite* GetExpression(AnimationNames expression, bool isLocked);
    static const Sprite* GetBuffIcon(BlockType potion);
    static Color GetBuffColor(BlockType potion);
    // Null for a costume other than the werewolf, so test it before drawing; GetCostumeColor
    // answers white in that case.
    static const Sprite* GetCostumeIcon(PlayerCostumeType costume);
    static Color GetCostumeColor(PlayerCostumeType costume);

    static const Sprite* GetTagSprite(WorldTag tag);
    static const Sprite* GetAchievementIcon(Achievement achievement);
    static const Sprite* GetCustomItemSpriteForUI(InventoryKey key);  // null for all whose own picture serves
    // The result may be empty, so a caller has to check it before reading the three parts.
    static std::optional<QuestWaveRibbonSprites> GetQuestWaveRibbonSprites(int wave);
    // The wave becomes the end of the name: wave 3 looks for "ui/ribbons/Middle3". It is not
    // limited here, so a wave without a picture gives null.
    static const Sprite* GetMiddleRibbonSprite(int wave) { return Find("ribbons", "Middle", wave); }

    // --- Perks, pets and vendors
    static const Sprite* GetPerkSprite(PerksType perk);
    static const Sprite* GetEmptyPerkSlotHalf() { return Find("perks", "EmptySlot"); }
    static const Sprite* GetDefaultPerkSlotHalf() { return Find("perks", "DefaultSlot"); }
    static const Sprite* GetLockedPerkSlotHalf() { return Find("perks", "LockedSlot"); }
    static const Sprite* GetPerkSlotSelectionHalf() { return Find("perks", "Selection"); }
    static const Sprite* GetPerkSlotPlus() { return Find("perks", "Plus"); }
    // The number of the button selects the picture, so button type 2 is looked up as
    // "ui/pets/Main2".
    static const Sprite* GetPetScrollMainIcon(int buttonType) { return Find("pets", "Main", buttonType); }
    // The number of the training type is used, not its name. Changing the order of
    // AIPetTrainingType would therefore swap pictures, while renaming a value does no harm, the
    // reverse of the lookups by name.
    static const Sprite* GetPetScrollTrainIcon(AIPetTrainingType type) { return Find("pets", "Train", int(type)); }
    // "ui/vendors/OldAltar.idle0", "...1" and so on.
    static std::vector<const Sprite*> GetVendorIdleFrames(VendorNPCVisualLookType vendor);
    static std::vector<const Sprite*> GetVendorTalkFrames(VendorNPCVisualLookType vendor);
    // One pace for the vendors' frames, whichever vendor it is: ten frames take 1.2 in all.
    static constexpr float vendorFrameTime = 0.12f;

    // --- Item slots
    static const Sprite* GetEmptySlotGraphic() { return Find("slots", "Block"); }
    // Potions of instant growth, lock parts, water and wiring have fixed slots; other items are
    // looked up by the name of their item type, so a new type needs a picture in "slots".
    static const Sprite* GetInventoryButtonSpriteBasedOnBlockUsageType(InventoryKey key);
    static const Sprite* GetTradeStatusSlotSprite(bool confirmed, InventoryKey key);
    // Null for item types other than weapons, wearables, blueprints and familiars, which have no
    // symbol.
    static const Sprite* GetInventoryUsageSymbol(InventoryKey key, bool isWearingOrOn);
    // showCommon decides whether a common item has a badge at all. Pass the same value to
    // GetItemRarityBadgeColor, so that picture and colour belong together.
    static const Sprite* GetItemRarityBadge(ItemRollValuation rarity, bool showCommon);
    static const Sprite* GetItemRaritySlot(ItemRollValuation rarity);
    static const Sprite* GetItemRarityGlow(ItemRollValuation rarity);
    static ColorShift GetItemRaritySlotShift(ItemRollValuation rarity);  // rare slots are the usual one, recoloured
    static Color GetItemRarityColor(ItemRollValuation rarity);
    static Color GetItemRarityBadgeColor(ItemRollValuation rarity, bool showCommon);
    // The argument is a number of days, and the result is a value for GetStoreImages, not a
    // picture.
    static StoreSprites GetVIPBadgeTypeFromDays(int vipAmount);

    // --- Bubbles; a look beyond the last has that of the first
    static const BubbleLook& GetSignBubble(SignBubbleVisualLookType look);
    // The reference points into a table that lasts as long as the program, so it may be kept.
    static const BubbleLook& GetSpeechBubble(SpeechBubbleVisualLookType look);
    static const BubbleLook& GetWorldButtonBubble(WorldButtonBubbleVisualLookType look);

    // --- Flags, "ui/flags/Flag_Finland_246": the country, and its numeric code, 999 for none
    using CountryFlag = std::pair<std::int16_t, const Sprite*>;
    static const Sprite* GetFullFlag(int countryCode);
    static std::map<std::int16_t, const Sprite*> GetCountryCodesAndFullFlags();
    static std::string GetCountryName(int countryCode);  // as its text's key has it; empty for an unknown one
    // Above 0 when the left one is listed earlier: those with the most players first, the others by name.
    static int FlagComparison(const CountryFlag& lhs, const CountryFlag& rhs);
};
