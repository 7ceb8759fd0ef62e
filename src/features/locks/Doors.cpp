// Doors that are locked or open, and those that ask for a level.
#include "model/items/Doors.h"

#include "client/ui/items/ItemSettingsUI.h"
#include "model/config/Limits.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/text/TextManager.h"
#include "model/items/DataFactory.h"
#include "model/requests/ItemRequests.h"

namespace {
class ItemDoorUI : public ItemSettingsUI {
    std::string Body() const override { return Text("THE_LOCK_FOR_DOOR_IS") + ":"; }
    void Fill(Form& form) override {
        if (!Item<IDoor>()) return void(form.Note(Text("VIP_ONLY") + "."));  // its rule can't be changed
        bool& isLocked = Edit<IDoor>().isLocked;
        form.Switch("ANYONE_CAN_USE_DOOR", isLocked, false)
            .Says([&isLocked] { return Text(isLocked ? "ONLY_YOU_CAN_USE_DOOR" : "ANYONE_CAN_USE_DOOR"); })
            .Unless([this](const Node& part) { return RefuseIfWired(part); });
    }
    // Only steel doors slide as soon as their lock changes.
    void Send(const WorldItemBase& item) const override {
        const WorldItem sent = DataFactory::SpawnFromBSON(item.GetAsBSON());
        sent->isAnimationOn = ConfigData::IsScifiDoor(item.blockType);
        OutgoingMessages::SendWorldItemUpdateMessage(opening->mapPoint, *sent, PlayerTool::WrenchTool);
    }
};

// There is no way to cancel, and the screen stays open wherever the player goes.
class ItemDoorLevelVIPUI : public ItemSettingsUI {
    void HardwareBackButtonPressed() override {
        Press([this] { Accept(); });
    }
    bool StaysWhenFar() const override { return true; }

    std::string Body() const override {
        const std::string vip = Item<IDoorLevelVIP>()->isVIPOnly ? Text("VIP_ONLY") + ". " : "";
        return vip + Text("LEVEL_REQ_TO_ACCESS_X", {TextManager::GetBlockTypeName(opening->item->blockType)});
    }
    void Fill(Form& form) override {
        auto& door = Edit<IDoorLevelVIP>();
        most = door.maxLevel;
        form.Number("MIN_DOOR_LEVEL", door.minLevel, 0, ConfigData::xpMaxLevel, Text("NO_MIN_LEVEL"))
            .When([&door] { return door.minLevel >= 0; })
            .Number("MAX_DOOR_LEVEL", door.maxLevel, 0, ConfigData::xpMaxLevel, Text("NO_MAX_LEVEL"))
            .When([&door] { return door.maxLevel >= 0; })
            .Changed([this, &door] { KeepOrder(door); });
    }
    // The highest level is never below the lowest one; one step further down removes the limit.
    void KeepOrder(IDoorLevelVIP& door) {
        if (door.maxLevel > 0 && door.maxLevel < door.minLevel) {
            if (door.maxLevel == most)
                door.minLevel = most;
            else
                door.maxLevel = most == door.minLevel ? 0 : door.minLevel;
        }
        most = door.maxLevel;
    }
    bool MayChange() const override { return HasChanged(); }
    void Send(const WorldItemBase& item) const override {
        const WorldItem sent = DataFactory::SpawnFromBSON(item.GetAsBSON());
        sent->isAnimationOn = false;
        OutgoingMessages::SendWorldItemUpdateMessage(opening->mapPoint, *sent, PlayerTool::WrenchTool);
    }
    int most = 0;
};

const ScreenMaker<ItemDoorUI> door{Screen::ItemDoorUI};
const ScreenMaker<ItemDoorLevelVIPUI> ENTRY{Screen::ItemDoorLevelVIPUI};
}  // namespace
