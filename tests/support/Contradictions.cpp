#include "tests/support/Contradictions.h"

#include "base/EnumNames.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/PlayerRules.h"
#include "model/items/DataFactory.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryRecords.h"
#include "model/player/PlayerData.h"
#include "model/player/WearableHotSpotsValidity.h"
#include "model/world/World.h"

std::set<std::string> ContradictionsIn(const PlayerData& player) {
    std::set<std::string> all;
    const auto complain = [&](const std::string& text) { all.insert(player.playerId + " " + text); };
    const auto& worn = player.hotSpotsBlockTypes;
    for (int i = 0; i < int(worn.count); i++) {
        const BlockType type = worn[i], skin = PlayerData::DefaultLook()[i];
        if (type == BlockType::None && skin != BlockType::None)
            complain(fmt::format("has no {}", NameOf(AnimationHotSpots(i))));
        if (type == BlockType::None || type == skin) continue;
        if (!player.IsItemAvailable(InventoryKey(type)) && player.playerCostumeType == PlayerCostumeType::None)
            complain(fmt::format("wears {} without holding it", NameOf(type)));
        for (const AnimationHotSpots each : WearableHotSpotsValidity::GetWearableHotSpots(type))
            if (worn[each] != type) complain(fmt::format("wears a part of {}", NameOf(type)));
    }

    if (const BlockType familiar = player.familiarBlockType; familiar != BlockType::None) {
        const FamiliarInventoryData* data = player.GetFamiliarData(familiar);
        if (!player.IsItemAvailable(InventoryKey(familiar)))
            complain("is followed by a familiar that he doesn't hold");
        else if (data && data->name != player.familiarName)
            complain("calls his familiar by another name");
    }
    for (const Inventory::Slot& slot : player.inventory.Slots()) {
        const std::string name(NameOf(slot.key.blockType));
        if (slot.amount < 1 || slot.amount > ConfigData::GetMaxItemsPerSlot(slot.key))
            complain("holds more or less " + name + " than can be");
        if (slot.key.itemType != InventoryItemType::Seed && slot.key != InventoryKey(slot.key.blockType))
            complain(fmt::format("holds {} as a {}, which nobody can use", name, NameOf(slot.key.itemType)));
        const auto record = player.inventoryData.find(slot.key);
        if (slot.key.itemType != InventoryItemType::Seed &&
            InventoryDataFactory::DoesEnumNeedDataClass(slot.key.blockType) &&
            (record == player.inventoryData.end() || !record->second))
            complain("holds " + name + " without its record");
    }
    if (player.gems < 0 || player.bc < 0) complain("owes money");
    if (player.xpLevel != ConfigData::GetXPLevel(player.xpAmount)) complain("has another level than his experience");
    if (player.IsInClan() != !player.clanName.empty()) complain("is in a clan by half");
    for (const auto* deck : {&player.basicDeck, &player.advancedDeck})
        for (const CollectionCardData& card : *deck)
            if (player.GetPlayerCardAmount(card) < card.count) complain("plays with cards that he doesn't have");
    return all;
}

std::set<std::string> ContradictionsIn(const World& world) {
    std::set<std::string> all;
    const auto complain = [&](Vector2i p, const std::string& text) {
        all.insert(fmt::format("{}: {} at {},{} {}", world.worldName, NameOf(world.GetBlockType(p)), p.x, p.y, text));
    };
    for (Vector2i p; p.x < world.worldSizeX; p.x++)
        for (p.y = 0; p.y < world.worldSizeY; p.y++) {
            const BlockType type = world.GetBlockType(p);
            const WorldItem item = world.GetWorldItemData(p);
            if (!item && type != BlockType::None && DataFactory::DoesEnumNeedDataClass(type))
                complain(p, "has no record");
            if (item && item->blockType != type)
                complain(p, fmt::format("has the record of {}", NameOf(item->blockType)));
            const WiringItem* wires = world.GetWiringItemData(p);
            if (!wires) continue;
            const auto has = [](const std::vector<Vector2i>& ends, Vector2i end) {
                return std::ranges::find(ends, end) != ends.end();
            };
            for (const Vector2i to : wires->outputs)
                if (const WiringItem* other = world.GetWiringItemData(to); !other || !has(other->inputs, p))
                    complain(p, "has a wire that ends nowhere");
            for (const Vector2i from : wires->inputs)
                if (const WiringItem* other = world.GetWiringItemData(from); !other || !has(other->outputs, p))
                    complain(p, "has a wire that begins nowhere");
        }
    return all;
}
