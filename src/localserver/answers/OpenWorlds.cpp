// Worlds that are for everybody, and in which players can't build: the one where they learn to fish, the hall of the
// mines, those behind the rift, and others whose names the game needs itself.
#include "base/Log.h"
#include "localserver/Deposits.h"
#include "localserver/Furniture.h"
#include "localserver/Modules.h"
#include "localserver/Server.h"
#include "localserver/ServerStart.h"
#include "localserver/answers/Containers.h"
#include "localserver/answers/WorldRegister.h"
#include "model/config/Process.h"
#include "model/config/rules/WorldTypes.h"
#include "model/items/Locks.h"
#include "model/items/Machines.h"
#include "model/items/Pets.h"
#include "model/items/PlacedRecords.h"
#include "model/items/Signs.h"

namespace {
void TakeOver(World& world, Vector2i entrance) {
    if (world.clanID != 0) return;                       // a clan can't move: it stays where it was founded
    LockForAll(world, {entrance.x, world.bedrockRows});  // deep in the ground
    for (const Vector2i p : world.GetMapPointsOfBlockType(BlockType::SignLocalized))
        if (auto* sign = As<ISign>(world.GetWorldItemData(p))) sign->text = "PLACE_FOR_ALL";  // instead of how to dig
}
constexpr const char* ground = "the house's ground";
const Furniture open[] = {
    {WorldType::Fishing101, ground, 0, TakeOver},   {WorldType::LoreWorld, ground, 0, TakeOver},
    {WorldType::LoreWorld2, ground, 0, TakeOver},   {WorldType::LoreWorldPublic, ground, 0, TakeOver},
    {WorldType::VantoraMines, ground, 0, TakeOver}, {WorldType::DailyBonus, ground, 0, TakeOver},
    {WorldType::DailyQuest, ground, 0, TakeOver},   {WorldType::Lounge, ground, 0, TakeOver},
    {WorldType::Tutorial, ground, 0, TakeOver}};

// --- Players who had settled there get back their locks, their pets, and what they kept there

std::vector<ItemSlot> ThingsIn(const WorldItem& item) {
    const auto* machine = As<MachineData>(item);
    if (!machine || !machine->GetIsSomethingIn()) return ContentsOf(item);
    const auto* evolverator = As<IFAMEvolverator>(item);
    return {{InventoryKey(machine->itemInWork), std::int16_t(machine->itemCount),
             evolverator ? evolverator->inventoryData : nullptr}};
}

struct Property {
    Vector2i p;
    std::string owner;  // empty where there was no lock
};
std::vector<Property> PropertyIn(const Room& room) {
    const World& world = room.world;
    const auto ownerOf = [](const LockData* lock) {
        return lock && lock->playerWhoOwnsLockId != ConfigData::lockMasterUserOwnerID ? lock->playerWhoOwnsLockId : "";
    };
    std::string settler;
    world.ForEachWorldItem([&](Vector2i, const WorldItem& item) {
        if (const std::string owner = ownerOf(As<ILockWorld>(item)); !owner.empty()) settler = owner;
    });
    std::vector<Property> all;
    world.ForEachWorldItem([&](Vector2i p, const WorldItem& item) {
        const auto* pet = As<IPet>(item);
        const auto area = world.GetLockSmallWhichLockAreaContainsMapPoint(p);
        if (!Furniture::IsPartOf(room.furniture, p) &&
            (pet || !ownerOf(As<LockData>(item)).empty() || !ThingsIn(item).empty()))
            all.push_back({p, pet ? pet->ownerPlayerID : area ? ownerOf(area.get()) : settler});
    });
    return all;
}

// What the owner can't hold yet waits with the deposits: an old pickaxe, say, until they have no other.
void BringHome(Server& server, Room& room, Vector2i p, const std::string& owner) {
    const std::shared_ptr<Account> account = server.FindAccount(owner);
    const WorldItem item = room.world.GetWorldItemData(p);
    std::vector<ItemSlot> things = ThingsIn(item);
    if (account) things.push_back({InventoryKey(item->blockType), 1, PlacedRecords::TakenUp(item)});
    for (ItemSlot& thing : things) {
        thing.amount = std::max<std::int16_t>(thing.amount, 1);
        if (account) Deposits::Owe(server, owner, {.item = thing.key, .amount = thing.amount, .record = thing.record});
    }
    room.world.SetBlock(BlockType::None, p);
    room.isChanged = true;
    if (account) return Deposits::GiveBack(server, *account);
    for (const ItemSlot& thing : things)  // for whoever comes first, as before
        room.Drop({thing.key.blockType, thing.amount, thing.key.itemType, thing.record}, p);
}

void GiveBack(Server& server, Room& room) {
    if (room.world.clanID != 0) return;
    for (const auto& [p, owner] : PropertyIn(room)) {
        try {
            BringHome(server, room, p, owner);
        } catch (const std::exception&) {  // the owner's file is damaged: the things wait until it is repaired
            LogException("returning the property of " + owner);
        }
    }
}
const ServerStart ENTRY{[](Server& server) {
    for (const std::string& name : server.KnownWorlds()) {
        const WorldType type = ConfigData::GetWorldTypeByWorldName(name);
        if (std::ranges::count(open, type, &Furniture::where) == 0) continue;
        try {
            Room& room = server.OpenRoom(name, BasicWorldBiome::Forest);
            GiveBack(server, room);
            server.Of<WorldRegister>().NoteIfChanged(room);  // it is no longer among anybody's worlds
        } catch (const std::exception&) {
            LogException("opening the world " + name);
        }
    }
}};
}  // namespace
