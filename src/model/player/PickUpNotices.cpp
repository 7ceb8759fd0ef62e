#include "model/player/PickUpNotices.h"

#include "model/config/NotificationType.h"
#include "model/config/rules/Inventory.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerEnums.h"

std::optional<NotificationType> NoticeOf(PickUpResult result) {
    switch (result) {
        case PickUpResult::StackFull:
        case PickUpResult::Partial: return NotificationType::StackFull;
        case PickUpResult::NoSpace: return NotificationType::InventoryFull;
        case PickUpResult::NotAllowed: return NotificationType::CannotUseNow;
        case PickUpResult::All: break;
    }
    return std::nullopt;
}

std::string WhyItDoesNotFit(PickUpResult result, InventoryKey item) {
    const auto notice = NoticeOf(result);
    if (!notice) return "";
    return notice == NotificationType::StackFull && !item.IsNone()
               ? Text(result == PickUpResult::Partial ? "STACK_X_HAS_NO_SPACE" : "STACK_OF_ITEM_FULL",
                      {TextManager::GetBlockTypeOrSeedName(item)})
               : Text("INVENTORY_FULL_LONG");
}

std::string HowToMakeRoom(const PlayerData& player, InventoryKey item, int amount) {
    const int tooMany = player.GetCount(item) + amount - ConfigData::GetMaxItemsPerSlot(item);
    return Text("STACK_OF_ITEM_FULL_MAKE_ROOM",
                {"<#bcf910>" + TextManager::GetBlockTypeOrSeedName(item) + "</color>", std::to_string(tooMany)});
}
