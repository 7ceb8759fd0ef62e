// Worlds that are for everybody, and that nobody builds in: where one learns to fish, the mines' hall, and what lies
// behind the rift.
#include "base/Log.h"
#include "localserver/Furniture.h"
#include "localserver/Modules.h"
#include "localserver/Server.h"
#include "localserver/ServerStart.h"
#include "localserver/answers/Containers.h"
#include "model/config/Process.h"
#include "model/config/rules/WorldTypes.h"
#include "model/items/Locks.h"

namespace {
void Lock(World& world, Vector2i entrance) {
    LockForAll(world, {entrance.x, world.bedrockRows});  // deep in the ground
}
const Furniture locks[] = {{WorldType::Fishing101, "the house's lock", 0, Lock},
                           {WorldType::LoreWorld, "the house's lock", 0, Lock},
                           {WorldType::LoreWorld2, "the house's lock", 0, Lock},
                           {WorldType::LoreWorldPublic, "the house's lock", 0, Lock},
                           {WorldType::VantoraMines, "the house's lock", 0, Lock}};

// --- Who has settled there before that has his locks again, and what he kept behind them

struct Property {
    Vector2i p;
    std::string owner;
};
std::vector<Property> PropertyIn(const World& world) {
    const auto ownerOf = [](const LockData* lock) {
        return lock && lock->playerWhoOwnsLockId != ConfigData::lockMasterUserOwnerID ? lock->playerWhoOwnsLockId : "";
    };
    std::string settler;
    world.ForEachWorldItem([&](Vector2i, const WorldItem& item) {
        if (const std::string owner = ownerOf(As<ILockWorld>(item)); !owner.empty()) settler = owner;
    });
    std::vector<Property> all;
    world.ForEachWorldItem([&](Vector2i p, const WorldItem& item) {
        const auto area = world.GetLockSmallWhichLockAreaContainsMapPoint(p);
        const std::string owner = area ? ownerOf(area.get()) : settler;
        if (!owner.empty() && (!ownerOf(As<LockData>(item)).empty() || !ContentsOf(item).empty()))
            all.push_back({p, owner});
    });
    return all;
}

void GiveBack(Server& server, Room& room) {
    for (const auto& [p, owner] : PropertyIn(room.world)) {
        std::shared_ptr<Account> account;
        try {
            account = server.FindAccount(owner);
        } catch (const std::exception&) {  // his file is damaged: his things wait until it is mended
            LogException("the return of what belongs to " + owner);
            continue;
        }
        const WorldItem item = room.world.GetWorldItemData(p);
        if (account) {
            account->Add(InventoryKey(item->blockType), 1);
            for (const ItemSlot& slot : ContentsOf(item))
                account->Add(slot.key, std::max<int>(slot.amount, 1), slot.record);
        }
        room.world.SetBlock(BlockType::None, p);
        room.isChanged = true;
    }
}
const ServerStart ENTRY{[](Server& server) {
    for (const Furniture& each : locks) {
        const std::string world = ConfigData::GetWorldNameFromWorldType(each.where);
        if (server.IsWorldKnown(world)) GiveBack(server, server.OpenRoom(world, BasicWorldBiome::Forest));
    }
}};
}  // namespace
