#include "model/items/DataFactory.h"

#include "model/config/blocks/BlockTable.h"
#include "model/items/Containers.h"
#include "model/items/Doors.h"
#include "model/items/Locks.h"
#include "model/items/Machines.h"
#include "model/items/NPCs.h"
#include "model/items/Pets.h"
#include "model/items/Portals.h"
#include "model/items/Rules.h"
#include "model/items/Seats.h"
#include "model/items/Signs.h"
#include "model/items/SmallRecords.h"
#include "model/items/Spawners.h"
#include "model/items/Trophies.h"
#include "model/items/Wiring.h"
#include "model/world/BlockSet.h"

namespace {
using enum BlockType;
using Maker = WorldItem (*)();

template <class Record>
WorldItem Make() {
    return std::make_shared<Record>();
}
template <class Record, auto field, auto value>
WorldItem MakeWith() {
    auto record = std::make_shared<Record>();
    (*record).*field = value;
    return record;
}

WorldItem MakeVIPDoor() {
    auto door = std::make_shared<IDoorLevelVIP>();
    door->isVIPOnly = true;
    door->minLevel = door->maxLevel = -1;
    return door;
}

struct Destination {
    const char *world, *name;
};
constexpr Destination netherworld{"NETHERWORLD", "Netherworld"}, secretBase{"SECRETBASE", "Secret Base"};
constexpr Destination jetRace{"JETRACE", "JetRace"};
template <const Destination& destination>
WorldItem MakeGroupPortal() {
    auto portal = std::make_shared<GroupPortalData>();
    portal->targetWorldID = destination.world;
    portal->name = destination.name;
    return portal;
}

// Each class with the kinds of items that it serves.
struct Family {
    Maker make;
    std::vector<BlockType> kinds;
};
const std::vector<Family>& Families() {
    static const std::vector<Family> families = {
#define RECORDS(Record, ...) {Make<Record>, {__VA_ARGS__}},
#define RECORDS_BY(Record, maker, ...) {maker, {__VA_ARGS__}},
#include "model/items/Records.def"
#undef RECORDS_BY
#undef RECORDS
    };
    return families;
}

const std::array<Maker, blockTypeCount>& Makers() {
    static const auto makers = [] {
        std::array<Maker, blockTypeCount> table{};
        for (const Family& family : Families())
            for (const BlockType kind : family.kinds) table[std::size_t(kind)] = family.make;
        return table;
    }();
    return makers;
}

// Items whose initial look isn't the one in the blocks table.
// clang-format off
// Closed containers, open seats, locks that hold
constexpr BlockSet animatedWithAnotherSprite = closableSeats | BlockSet{SmallChest, Safe, MirrorWardrobe, Wardrobe,
    QuantumSafe, GiantClam, StorageForUntradeables, BloodyChest, SmallChestBlackGold, AlienChest, ColaFridge,
    DonationBox, DonationBoxValentines, TinyChest, LockSmall, LockMedium, LockLarge, LockWorld, LockGold, LockDiamond,
    LockClan, LockPlatinum, LockWorldDark, LockWorldBattle, LockBattle, LockWorldNoob, LockBattleFaction,
    LockWorldBattleFaction};
// Full animals, closed barriers
constexpr BlockSet animated{Chicken, Cow, Sheep, BattleBarrierBasic, BattleBarrierBones, BattleBarrierLab,
    DisappearingBlock, TrapdoorWired, DisappearingBlockSecret01, DisappearingBlockSecret02, DisappearingBlockSecret03};
// Items that wait to be used
constexpr BlockSet stillWithAnotherSprite{CheckPoint, CheckpointBonfire, CheckPointFactionDark, CheckPointFactionLight,
    FAMFoodMachine, FAMEvolverator};
constexpr BlockSet still{ATM, SellOMat, MagicCauldron, ColorOMat, GiftBox, NetherGiftBox, LabGiftBox, Mailbox};

constexpr BlockSet alwaysHarmful{FlameConstantTrap, PoisonConstantTrap, TeslaSphereConstant,
    JetRaceElectricConstantTrap, FrostConstantTrap};
// clang-format on

void SetFirstLook(WorldItemBase& item) {
    static constexpr BlockSet allAnimated = animatedWithAnotherSprite | animated;
    static constexpr BlockSet allStill = stillWithAnotherSprite | still;
    static constexpr BlockSet withAnotherSprite = animatedWithAnotherSprite | stillWithAnotherSprite;
    const BlockType type = item.blockType;
    item.isAnimationOn =
        allAnimated.Contains(type) || (!allStill.Contains(type) && ConfigData::IsNewBlockAnimationOn(type));
    item.useAnotherSprite = withAnotherSprite.Contains(type);
    item.doDamageNow = alwaysHarmful.Contains(type);
    item.blockDirection = ConfigData::GetBlockDirection(type);
}
}  // namespace

bool DataFactory::DoesEnumNeedDataClass(BlockType type) {
    return IsBlockType(int(type)) && Makers()[std::size_t(type)];
}

WorldItem DataFactory::SpawnDataClassForEnum(BlockType type, std::int32_t itemId) {
    if (!DoesEnumNeedDataClass(type)) return nullptr;
    WorldItem item = Makers()[std::size_t(type)]();
    item->blockType = type;
    item->itemId = itemId;
    SetFirstLook(*item);
    return item;
}

WorldItem DataFactory::SpawnFromBSON(const BSONObject& document) {
    const auto type = WorldItemBase::GetBlockTypeViaClassNameInBSON(document);
    WorldItem item = type ? SpawnDataClassForEnum(*type) : nullptr;
    if (item) item->SetViaBSON(document);
    return item;
}
