// Hints explain something when it first matters, and only once for each player.
#include "features/tutorial/Tutorial.h"
#include "tests/client/Played.h"

using enum BlockType;

namespace {
class Hints : public Played {
protected:
    Hints() {
        InstructionEventListener::CreateIfNeeded();
        InstructionEventListener::EnteredWorld();
    }
    ~Hints() override { InstructionEventListener::ExitedWorld(); }
};
}  // namespace

TEST_F(Hints, AreShownOnce) {
    const InventoryKey soilSeed{SoilBlock, InventoryItemType::Seed}, caveSeed{CaveWall, InventoryItemType::Seed};
    me->AddItemToInventory(soilSeed, 1);
    EXPECT_EQ(Happened(), "SoilBlock seed 0 > 1");
    me->AddItemToInventory(caveSeed, 1);
    EXPECT_EQ(Happened(),
              "sends iEC, CaveWall seed 0 > 1, instructionStates differs, opens InstructionPopupUI: Two seeds, one "
              "new tree");
    Press("HeaderText");
    EXPECT_EQ(Top(), Screen::InstructionPopupUI) << "the hint stays until it is closed";
    Run(2);
    EXPECT_EQ(Press("HeaderText"), "closes");
    me->RemoveItemsFromInventory(caveSeed);
    me->AddItemToInventory(caveSeed, 1);
    EXPECT_EQ(Happened(), "");

    const std::pair<BlockType, const char*> firsts[] = {
        {LureWorm, "sends iEC iEsC=6, instructionStates differs, opens InstructionPopupUI: A lure for your hook"},
        {FishingRodBambooBasic, "sends iEC iEsC=5, instructionStates differs, opens InstructionPopupUI: Gone fishing"},
        {Sign, "sends iEC iEsC=1, instructionStates differs, opens InstructionPopupUI: This one can be set up"}};
    for (const auto& [first, hint] : firsts) {
        InstructionEventListener::InventoryItemButtonClicked(InventoryKey(first));
        EXPECT_EQ(Happened(), hint);
        Back();
        InstructionEventListener::InventoryItemButtonClicked(InventoryKey(first));
        EXPECT_EQ(Happened(), "") << NameOf(first);
    }
    while (me->GetCurrentFreeSlotsCount() > 1) me->inventorySlots--;
    Happened();
    me->AddItemToInventory(InventoryKey(Marble), 1);
    EXPECT_EQ(Happened(),
              "sends iEC iEsC=3, Marble 0 > 1, instructionStates differs, opens InstructionPopupUI: Your bag is full")
        << "the inventory is full";
}
