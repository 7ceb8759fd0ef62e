// Which way traps strike and fans blow, and when in the world's cycle a trap fires.
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/items/ItemSettingsUI.h"
#include "client/view/GenericStorage.h"
#include "model/config/Limits.h"
#include "model/config/rules/Traps.h"
#include "model/config/text/TextManager.h"
#include "model/items/Wiring.h"
#include "model/world/BlockSet.h"
#include "model/world/World.h"

using namespace MessageReading;
using enum BlockType;

namespace {
constexpr BlockSet withoutDirection{TeslaSphere, ZombieTrap, ZombieTrapRed, AlienTentacleTrap};
// Fired by wires, or all the time.
constexpr BlockSet withoutCycle{FireballTriggerTrap, FlameConstantTrap, SpikeTriggerTrap,  PoisonConstantTrap,
                                PirateCannon,        HalloweenCannon,   FrostConstantTrap, JetRaceElectricConstantTrap};
constexpr BlockSet cannons{PirateCannon, HalloweenCannon};

const Sprite* ArrowTo(BlockDirection way) {
    return Sprites::Find(way == BlockDirection::Right  ? "ui/hud/ArrowRight"
                         : way == BlockDirection::Up   ? "ui/hud/ArrowUp"
                         : way == BlockDirection::Down ? "ui/hud/ArrowDown"
                                                       : "ui/hud/ArrowLeft");
}
// If the item looks the same in all directions, shows arrows instead.
void AddDirections(Form& form, WorldItemBase& item, std::initializer_list<BlockDirection> ways) {
    std::vector<std::pair<BlockDirection, const Sprite*>> pictures;
    GenericStorage* storage = ControllerHelper::genericStorage;
    for (const BlockDirection way : ways)
        pictures.emplace_back(way, storage ? storage->GetBlockUISprite(item.blockType, way) : nullptr);
    if (pictures.front().second == pictures.back().second)
        for (auto& [way, picture] : pictures) picture = ArrowTo(way);
    form.Pick("ITEM_DIRECTION", item.blockDirection, pictures);
}

class ItemTrapUI : public ItemSettingsUI {
    void Fill(Form& form) override {
        using enum BlockDirection;
        auto& trap = Edit<ITrap>();
        trap.trapSyncIndex = std::clamp(trap.trapSyncIndex, 0, ConfigData::trapMaxSyncIndex);
        if (cannons.Contains(trap.blockType))
            AddDirections(form, trap, {Right, Left});
        else if (!withoutDirection.Contains(trap.blockType))
            AddDirections(form, trap, {Right, Up, Down, Left});
        if (!withoutCycle.Contains(trap.blockType))
            form.Number("LAUNCH_TIME_STEP", trap.trapSyncIndex, 0, ConfigData::trapMaxSyncIndex);
    }
    void Write(WorldItemBase& item) const override {
        if (ConfigData::IsBlockDamageBeamTrap(item.blockType)) CurrentWorld().RemoveDamageBeamByItemID(item.itemId);
        if (ConfigData::ShouldForceTrapDirection(item.blockType))
            edited->blockDirection = ConfigData::GetTrapForceDirection(item.blockType);
        ItemSettingsUI::Write(item);
    }
    void Send(const WorldItemBase& item) const override {
        ItemSettingsUI::Send(item);
        CurrentWorld().CheckShouldTrapBeOn(opening->mapPoint, false);  // it may face a wall now
    }
};

class ItemMetalFanUI : public ItemSettingsUI {
    std::string Header() const override { return Text("ITEM_DIRECTION"); }
    std::string Body() const override {
        return Text("ITEM_DIRECTION_EDIT", {TextManager::GetBlockTypeName(opening->item->blockType)});
    }
    void Fill(Form& form) override { AddDirections(form, *edited, {BlockDirection::Left, BlockDirection::Right}); }
};

const ScreenMaker<ItemTrapUI> trap{Screen::ItemTrapUI};
const ScreenMaker<ItemMetalFanUI> ENTRY{Screen::ItemMetalFanUI};
}  // namespace
