// The screens of placed and carried items, as others see them: what each is told before it opens.
#pragma once
#include <functional>

#include "player/record/InventoryItemBase.h"
#include "player/record/InventoryKey.h"
#include "world/items/WorldItemBase.h"

struct IMannequin;

// --- Requests that aren't repeated while their answer may be on its way
struct ItemGiftBoxUI {
    static bool IsGetGiftBoxItemRequestAllowed(int itemId);
    static void SendRequestItemFromGiftBoxMessage(Vector2i mapPoint, int itemId);
};
struct ItemMannequinUI {
    static bool IsMannequinSwapRequestAllowed();
    static bool IsMannequinSwapPossible(Vector2i mapPoint);  // it stands under a lock that the player has access to
    static void SendSwapMannequinClothesMessage(Vector2i mapPoint, const IMannequin& mannequin);
};

// --- Items that one player uses at a time: the server says whether this one may
using ItemSecured = std::function<void(bool isOurs)>;
struct ItemDonationBoxUI {
    static void SetItemDonationBoxUIValues(WorldItem box, Vector2i mapPoint, bool isOwnerEdit, ItemSecured answered);
};
struct ItemGuestBookUI {
    static void SetItemGuestBookUIValues(WorldItem book, Vector2i mapPoint, bool isOwnerEdit, ItemSecured answered);
};

// --- Other placed items
struct ItemSafeBoxUI {
    inline static Vector2i currentMapPoint;
};
struct ScoreBoardResultsUI {
    static void ResetLocalTime();
    static void UpdateScores();
    inline static Vector2i mapPoint;
};
struct ItemRatingBoardUI {
    static void SetRatingBoardValues(int blackVeilLayer);
};
struct WorldHologramUI {
    static void SetWorldHologramUIValues(BlockType hologram);
};
struct InfoGiverUI {
    static void SetItemInfoNPCUIValues(WorldItem character, Vector2i mapPoint);
};
struct EntryFeeNPCUI {
    static void SetEntryFeeUIValues(WorldItem character, Vector2i mapPoint);
};
// Storages, gift boxes and displays: the one on top takes the item that the player tapped in the inventory.
struct ContainerScreens {
    static void InventoryItemSelected(InventoryKey key);
};

// --- Items of the inventory
struct ItemInfoUI {
    static void SetItemInfoValues(InventoryKey key, bool isPreview, int blackVeilLayer);
};
struct CompressWorldLockUI {
    static void SetCompressWorldLockUIValues(InventoryKey lock, bool compress);
};
struct ConvertItemsUI {
    static void SetConvertItemsUIValues(InventoryKey key, int conversionRate);
};
struct FamiliarInfoUI {
    static void SetFamiliarInfoUIValues(InventoryKey key, InventoryRecord record);
};
struct SliderUIForBanDuration {
    static void SetSliderForBanDuration(int most, const std::string& reason, const std::string& recommendedTime,
                                        std::function<void(int)> chosen);
};
struct MessageItemUI {
    inline static InventoryRecord messageData;
};
struct MiningPickaxeRepairingUI {
    inline static BlockType initiallySelectedBlockType = BlockType::None;
};
struct ArchaeologyGameUI {
    inline static InventoryKey fossilIk;
};
