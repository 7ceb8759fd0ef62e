#include "localserver/answers/Lessons.h"

#include "localserver/Newcomers.h"
#include "localserver/RequestTable.h"
#include "localserver/Runs.h"
#include "model/config/Economy.h"
#include "model/config/rules/WorldTypes.h"
#include "model/data/ItemPacks.h"
#include "model/items/Portals.h"
#include "model/requests/NetStrings.h"

using enum BlockType;

bool Lessons::IsLearning(const PlayerData& player) {
    return player.tutorialState != TutorialState::TutorialCompleted &&
           player.tutorialState != TutorialState::TutorialPhase4;
}

namespace {
using Lessons::IsLearning;

// --- The world: a cellar in solid metal and a meadow outside, where all lessons take place. The client's steps know
// its tiles. Players who run on arrive at the portal.
struct Hall {
    int left, bottom, width, height;
};
constexpr Hall halls[] = {{28, 44, 16, 9}, {44, 45, 1, 8}, {45, 38, 8, 15}};
constexpr int outside = 55, grass = 38;
constexpr Vector2i start{34, 44}, wayOut{52, 38}, arrival{65, 46};

bool IsIn(const Hall& hall, Vector2i p) {
    return p.x >= hall.left && p.x < hall.left + hall.width && p.y >= hall.bottom && p.y < hall.bottom + hall.height;
}
bool IsHollow(Vector2i p) {
    return std::ranges::any_of(halls, [&](const Hall& hall) { return IsIn(hall, p); });
}

IPortal* PutPortal(World& world, BlockType type, Vector2i p) {
    world.SetBlock(type, p);
    return As<IPortal>(world.GetWorldItemData(p));
}

// The hut is one that players could build, too. Nothing stands in columns 62 to 70, where blocks are broken: it would
// take the next blows.
void LayOutMeadow(World& world) {
    for (Vector2i p{0, 1}; p.y <= grass; p.y++)
        for (p.x = outside; p.x < world.worldSizeX; p.x++) world.SetBlock(SoilBlock, p);
    constexpr std::pair<int, BlockType> plants[] = {{55, Bush1},     {56, TreeStump}, {57, GrassTall}, {58, Bush3},
                                                    {59, Sunflower}, {60, Grass},     {71, Grass},     {72, Mailbox},
                                                    {73, Sunflower}, {77, Bush2},     {78, GrassTall}, {79, Bush1}};
    for (const auto& [x, plant] : plants) world.SetBlock(plant, {x, grass + 1});
    constexpr Hall hut{73, grass + 1, 5, 3};
    for (Vector2i p{hut.left, hut.bottom}; p.x < hut.left + hut.width; p.x++)
        for (p.y = hut.bottom; p.y < hut.bottom + hut.height; p.y++)
            world.SetBlock(p.y == hut.bottom + 1 && p.x % 2 == 0 ? TimberWallWindow : TimberWall, p,
                           LayerType::Background);
    for (int row = 0; row < 3; row++)
        for (int x = hut.left + row; x < hut.left + hut.width - row; x++)
            world.SetBlock(RedBrickWallpaper, {x, hut.bottom + hut.height + row}, LayerType::Background);
}

void Build(World& world) {
    for (Vector2i p{0, 1}; p.y < world.worldSizeY; p.y++)
        for (p.x = 0; p.x < outside; p.x++)
            if (IsHollow(p))
                world.SetBlock(MetalBackground1, p, LayerType::Background);
            else
                world.SetBlock(IsHollow(p + Vector2i{0, 1}) ? SteelBlock : Obsidian, p);
    LayOutMeadow(world);
    for (const int x : {36, 38, 40}) PutPortal(world, TutorialSleepPod, {x, start.y});
    if (IPortal* entrance = PutPortal(world, TutorialCablePortal, start)) entrance->entryPointID = "Start";
    if (IPortal* way = PutPortal(world, Portal, wayOut)) way->targetEntryPointID = "Room2";
    if (IPortal* end = PutPortal(world, VortexPortal, arrival)) end->entryPointID = "Room2";
    world.playerStartPosition = start;
}

// Each player has a world of their own.
Room* FindLessons(Session& session, const WorldItem&) {
    return IsLearning(session.account->record) ? &MakeRun(session.server, WorldType::Tutorial2, Build) : nullptr;
}
const RunKind lessons{WorldType::Tutorial2, FindLessons};

// The lessons end in the shop.
int PriceOfFirstClothes() {
    const ItemPack* clothes = ItemPacks::FindItemPack("BasicClothes");
    return clothes ? clothes->priceInGems : 0;
}
std::ptrdiff_t CountClothes(const PlayerData& player) {
    return std::ranges::count(player.inventory.Slots(), InventoryItemType::WearableItem,
                              [](const Inventory::Slot& slot) { return slot.key.itemType; });
}

// --- What the client reports

// Players who have finished the lessons get what they need for a first hut. Everything else has to be earned.
void GiveHut(Account& account) {
    constexpr std::pair<BlockType, int> parts[] = {
        {WoodBlock, 40}, {WoodenBackground, 40}, {Door, 1}, {Bed, 1}, {Torch, 3}};
    for (const auto& [part, amount] : parts) account.Add(InventoryKey(part), amount);
    for (const Gifts::Gift& asked : Gifts::AskedFor()) account.Add(asked.Key(), asked.amount);
    for (const NewcomerGift* gift : Entered<NewcomerGift>::All()) gift->give(account.record);
}

void KeepState(Session& session, const BSONObject& request) {
    const std::int32_t wanted = request[NetStrings::tutorialState].int32Value();
    const bool isOne = wanted >= int(TutorialState::TutorialCompleted) && wanted <= int(TutorialState::TutorialPhase4);
    if (!isOne) return;
    Account& account = *session.account;
    if (account.record.tutorialState == TutorialState::TutorialCompleted) return;
    account.record.tutorialState = TutorialState(wanted);
    account.isChanged = true;
    if (account.record.tutorialState != TutorialState::TutorialCompleted) return;
    GiveHut(account);
    session.SendInventory();
}

const RequestTable ENTRY{{"TState", KeepState}};
}  // namespace

void Lessons::Begin(Account& account, TutorialState state) {
    constexpr int slots = 30;  // more are for sale
    PlayerData& player = account.record;
    player.tutorialState = state;
    player.inventorySlots = slots;
    account.getsHints = true;
    Resume(account);
}

bool Lessons::MayHelp(Account& account) {
    constexpr int most = 20;
    return account.lessonsHelp < most && ++account.lessonsHelp;
}

void Lessons::Resume(Account& account) {
    PlayerData& player = account.record;
    if (!account.getsHints)
        for (int i = 0; i < int(InstructionEventsCompleted::InstructionEventVariables_Count); i++)
            player.instructionState.CompleteEvent(InstructionEventsCompleted(i));
    if (player.tutorialState == TutorialState::TutorialCompleted) return;
    const InventoryKey lock(ConfigData::newPlayerInitLock);
    const std::ptrdiff_t clothes = CountClothes(player);
    if (IsLearning(player)) player.FinalizeGenderSelectionBeforeTutorialStarts();  // replaces the whole inventory
    // Clothes that were already bought are lost with it, so they are paid back.
    const int price = PriceOfFirstClothes(), refund = CountClothes(player) < clothes ? price : 0,
              gems = std::max(price, player.gems + refund);
    const bool lacksSomething = IsLearning(player) ? player.gems < gems : !player.IsItemAvailable(lock);
    if (lacksSomething && MayHelp(account)) IsLearning(player) ? void(player.gems = gems) : account.Add(lock, 1);
    account.isChanged = true;
}
