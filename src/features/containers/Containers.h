#pragma once
#include "base/Vectors.h"
#include "player/record/InventoryKey.h"
#include "world/items/WorldItemBase.h"

class WorldItemBase;
struct IMannequin;

// The screens of placed and carried items, as others see them: what each is told before it opens.
// --- Requests that aren't repeated while their answer may be on its way
struct ItemGiftBoxUI {
    static bool IsGetGiftBoxItemRequestAllowed(int itemId);
    static void SendRequestItemFromGiftBoxMessage(Vector2i mapPoint, int itemId);
    static void GotGetGiftBoxItemReply(int itemId);  // a gift or a refusal
};

struct ItemMannequinUI {
    static bool IsMannequinSwapRequestAllowed();
    static bool IsMannequinSwapPossible(Vector2i mapPoint);  // it stands under a lock that the player has access to
    static void SendSwapMannequinClothesMessage(Vector2i mapPoint, const IMannequin& mannequin);
};

// --- Other placed items
struct ItemSafeBoxUI {
    inline static Vector2i currentMapPoint;
};

// Storages, gift boxes and displays: the one on top takes the item that the player tapped in the inventory.
struct ContainerScreens {
    static void InventoryItemSelected(InventoryKey key);
};

namespace Containers {
void AdjustGiftBoxAfterUpdate(WorldItemBase& item, Vector2i mapPoint);
void AdjustStorageAfterClose(WorldItemBase& item, Vector2i mapPoint);
void DestroyGiftBoxPrize(Vector2i mapPoint);
void DoGiftBoxPrize(Vector2i mapPoint);
void UpdateMannequin(Vector2i mapPoint);
}  // namespace Containers
