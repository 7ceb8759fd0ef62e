// The interface's pictures, colours and bubble looks by what they stand for. A picture is found by the name of its
// value, "ui/buttons/AcceptButton"; a missing one is null, and the caller shows nothing.
#pragma once
#include <map>
#include <optional>

#include "engine/draw/DrawList.h"
#include "engine/scene/Component.h"
#include "model/config/AvatarTypes.h"
#include "model/config/Bubbles.h"
#include "model/config/ItemTypes.h"
#include "model/player/InventoryKey.h"
#include "model/player/SelectedTool.h"

enum class Achievement : std::int32_t;
enum class PerksType : std::int32_t;
enum class PlayerCostumeType : std::int32_t;
enum class VendorNPCVisualLookType : std::int32_t;
enum class WorldTag : std::int32_t;

// enum class ButtonSprites, ButtonIconSprites ...: the names of the values are those of the pictures.
#define PICTURES(family, folder, ...) enum class family : std::uint8_t { __VA_ARGS__ };
#include "client/ui/sprites/UIPictures.def"
#undef PICTURES

struct BubbleLook {
    const char* bubble;  // pictures by name
    const char* arrow;
    Color text;
    bool bold = false, italic = false;
};

class UISpriteStorage : public Component {
public:
    // "ui/<folder>/<name of the value>"
    static const Sprite* Find(std::string_view folder, std::string_view name);
    static const Sprite* Find(std::string_view folder, std::string_view name, int number);  // "ui/perks/Perk7"

    static const Sprite* GetGenericButtonSprite(ButtonSprites picture);
    static const Sprite* GetButtonIconSprite(ButtonIconSprites picture);
    static const Sprite* GetMiscSprite(MiscSprites picture);
    static const Sprite* GetStoreImages(StoreSprites picture);
    static const Sprite* GetAchievementSprite(AchievementSprite picture);
    static const Sprite* GetUIElement(UIElement picture);
    static const Sprite* GetEventQuestSprite(EventQuestIcon picture);
    static const Sprite* GetEventQuestSprite(std::string_view eventId);
    static const Sprite* GetDailyQuestSprite(DailyQuestIcon picture);
    static const Sprite* GetClanQuestPersonalSprite(DailyQuestIcon icon);  // or the usual one, if there is none
    static const Sprite* GetClanPerkSprite(ClanPerkIcon picture);
    static const Sprite* GetPetMiscSprite(PetMiscSprite picture);
    static const Sprite* GetMiningUIIcon(MiningUIIcon picture);
    static const Sprite* GetToggleIcon(bool on) { return Find("misc", on ? "ToggleOn" : "ToggleOff"); }
    static const Sprite* GetOnlineToggleIcon(bool on) { return Find("misc", on ? "Online" : "Offline"); }
    static const Sprite* GetScrollElementsBG(bool wantBeige);
    static const Sprite* GetToolSlotIcon(SelectedTool tool);
    static const Sprite* GetExpression(AnimationNames expression, bool isLocked);
    static const Sprite* GetBuffIcon(BlockType potion);
    static Color GetBuffColor(BlockType potion);
    static const Sprite* GetCostumeIcon(PlayerCostumeType costume);
    static Color GetCostumeColor(PlayerCostumeType costume);

    static const Sprite* GetTagSprite(WorldTag tag);
    static const Sprite* GetAchievementIcon(Achievement achievement);
    static const Sprite* GetMiddleRibbonSprite(int wave) { return Find("ribbons", "Middle", wave); }

    // --- Perks, pets and vendors
    static const Sprite* GetPerkSprite(PerksType perk);
    static const Sprite* GetPerkSlotPlus() { return Find("perks", "Plus"); }
    static const Sprite* GetPetScrollMainIcon(int buttonType) { return Find("pets", "Main", buttonType); }
    // "ui/vendors/OldAltar.idle0", "...1" and so on.
    static std::vector<const Sprite*> GetVendorIdleFrames(VendorNPCVisualLookType vendor);
    static std::vector<const Sprite*> GetVendorTalkFrames(VendorNPCVisualLookType vendor);
    static constexpr float vendorFrameTime = 0.12f;

    // --- Item slots
    static const Sprite* GetEmptySlotGraphic() { return Find("slots", "Block"); }
    static const Sprite* GetInventoryButtonSpriteBasedOnBlockUsageType(InventoryKey key);
    static const Sprite* GetTradeStatusSlotSprite(bool confirmed, InventoryKey key);
    static const Sprite* GetInventoryUsageSymbol(InventoryKey key, bool isWearingOrOn);
    static const Sprite* GetItemRarityBadge(ItemRollValuation rarity, bool showCommon);
    static const Sprite* GetItemRaritySlot(ItemRollValuation rarity);
    static const Sprite* GetItemRarityGlow(ItemRollValuation rarity);
    static ColorShift GetItemRaritySlotShift(ItemRollValuation rarity);  // rare slots are the usual one, recoloured
    static Color GetItemRarityBadgeColor(ItemRollValuation rarity, bool showCommon);
    static StoreSprites GetVIPBadgeTypeFromDays(int vipAmount);

    // --- Bubbles; an unknown look gets the first one
    static const BubbleLook& GetSignBubble(SignBubbleVisualLookType look);
    static const BubbleLook& GetSpeechBubble(SpeechBubbleVisualLookType look);

    // --- Flags, "ui/flags/Flag_Finland_246": the country, and its numeric code, 999 for none
    using CountryFlag = std::pair<std::int16_t, const Sprite*>;
    static const Sprite* GetFullFlag(int countryCode);
    static std::map<std::int16_t, const Sprite*> GetCountryCodesAndFullFlags();
    static std::string GetCountryName(int countryCode);  // as its text's key has it; empty for an unknown one
    // Above 0 if the left one is listed earlier: those with the most players first, the others by name.
    static int FlagComparison(const CountryFlag& lhs, const CountryFlag& rhs);
};
