// A hit that breaks nothing uses what stands there: it lights lamps, pulls levers, rolls dice.
#include "config/blocks/BlockTable.h"
#include "config/rules/PlacedBlocks.h"
#include "config/rules/PlacedItemRights.h"
#include "config/rules/WorldBlocks.h"
#include "net/requests/ItemRequests.h"
#include "net/requests/PlacedItemRequests.h"
#include "world/items/Doors.h"
#include "world/items/SmallRecords.h"
#include "world/items/Wiring.h"
#include "world/model/World.h"
#include "world/model/WorldPresenter.h"

using enum BlockType;

namespace {
constexpr BlockSet animals{Chicken, Cow, Sheep};
constexpr float shownWithoutWires = 3;  // seconds
}  // namespace

// Refusals come first: no item, wires in charge, no right to use it. Then the record changes, by a
// puzzle's step or by SwitchItem, and last the new state is sent. `canDamage` reaches SwitchItem
// as `isOwner`.
void World::UseItem(Vector2i p, BlockType topArmBlockType, const PlayerData& player, bool canDamage) {
    const WorldItem item = GetWorldItemData(p);
    if (!item) return;
    const BlockType type = item->blockType;
    const bool isTrigger = WiringConfigData::IsAnyWiringTrigger(type), isWired = GetWiringItemData(p);
    const bool isButton = isTrigger && WiringConfigData::IsTimer(type);
    // Without wires a press is only shown: the record isn't changed here and no message is sent.
    if (isButton && !isWired) return presenter.DoFakeAnimationOnAtMapPoint(p, true, shownWithoutWires);
    // Only wires switch what hangs on them, and a pressed button comes up by itself.
    if (isWired && (WiringConfigData::IsWiringWireableItem(type) || (isButton && item->isAnimationOn))) {
        presenter.NotifyCantEditWiringConnectedItem(p);
        if (canDamage) presenter.PlayBlockTakeHit(type, topArmBlockType);
        return;
    }
    if (!canDamage) {
        // Others get in by two ways: the kind is open to everybody, or it has a hit buffer and the
        // player may modify this item. A trigger must pass CanAnyoneUseWiringTrigger as well.
        const bool isForAll = ConfigData::ShouldHitActivateLockedBlockAnimation(type) ||
                              (ConfigData::GetHitBuffer(type) > 0 && DoesPlayerHaveRightToModifyItemData(p, &player));
        if (!isForAll || (isTrigger && !WiringConfigData::CanAnyoneUseWiringTrigger(item))) return;
    }

    if (auto* puzzle = As<IWiringTriggerPuzzle>(item)) {
        const int states = puzzle->maxStates;
        // A puzzle keeps its state in blockDirection and goes round: with 4 states, 3 becomes (3 +
        // 1) % 4 = 0. Without states it stays at 0, which avoids a modulo by zero.
        puzzle->blockDirection = BlockDirection(states > 0 ? (int(puzzle->blockDirection) + 1) % states : 0);
        presenter.ChangeBlock(p);
        presenter.PlayActivateBlock(p, type);
    } else if (!SwitchItem(p, *item, canDamage)) {
        if (canDamage) presenter.PlayBlockTakeHit(type, topArmBlockType);
        return;
    }

    if (isTrigger) {
        OutgoingMessages::SendWiringTriggerItemItemUpdateMessage(p, *item, true);
        // The record has changed by now, so StateOf reads the new state.
        EvaluateWiringItemEffect(p, WiringConfigData::StateOf(item), WiringConfigData::EvaluationType::Trigger);
        EvaluateWiringWire(p);
    } else if (ConfigData::ShouldSetIsAnimationOnToFalseAfterServerMessage(type)) {
        OutgoingMessages::SendModifyBlockAnimationMessage(
            p, item->isAnimationOn, ConfigData::IsBlockTurningToy(type) ? item->blockDirection : BlockDirection::None);
    } else {
        OutgoingMessages::SendWorldItemUpdateMessage(p, *item, ConfigData::GetToolUsableForBlock(type));
    }
}

// Machines and animals that give something mind whose they are, and so do traps.
bool World::CanOwnerSwitch(Vector2i p, const WorldItemBase& item, bool isRunning) {
    const BlockType type = item.blockType;
    const auto* giver = dynamic_cast<const ICollectableState*>(&item);
    const bool isReady = isRunning && giver && giver->isCollectableStateOn;
    // An owner's hit never switches an animal; if it is running and collectable, only its
    // full-state animation ends.
    if (animals.Contains(type)) {
        if (isReady) presenter.DeactivateAnimalAnimationFullState(p);
        return false;
    }
    // An ATM passes only while it is running and collectable, a SellOMat never.
    if (type == SellOMat || (type == ATM && !isReady)) return false;
    if (isRunning) return true;
    // Only a start gets this far, so a running trap can be switched off without this check.
    if (ConfigData::IsBlockTrap(type) && !CheckShouldTrapBeOn(p, true)) return false;
    CheckShouldSetTrapActivatedTicks(p);
    return true;
}

// False when the item stays as it is.
bool World::SwitchItem(Vector2i p, WorldItemBase& item, bool isOwner) {
    const BlockType type = item.blockType;
    // What plays once and ends by itself can always be started anew.
    const bool isRunning = item.isAnimationOn && ConfigData::GetSpriteAnimationLoopCount(type) < 1 && type != Dice;
    if (isOwner && !CanOwnerSwitch(p, item, isRunning)) return false;

    if (isRunning) {
        presenter.DeactivateSpriteAnimationWithUserInput(p);
        item.SetAnimationOff();
        presenter.PlayDeactivateBlock(p, type);
    } else {
        presenter.ActivateSpriteAnimationWithUserInput(p);
        item.SetAnimationOn();
        presenter.PlayActivateBlock(p, type);
    }
    // `isRunning` still holds the state before the switch: a block that was running is now off and
    // open, one that was off is now on and closed.
    if (auto* block = dynamic_cast<IDisappearingBlock*>(&item); block && block->controlByFist)
        block->isOpen = isRunning;
    return true;
}
