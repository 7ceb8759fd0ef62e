// The replicator uses up a blueprint and its shards once the server agrees, and only asks if there is room for the new
// item.
#include "client/session/NetworkClient.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/items/PlacedItemUI.h"
#include "engine/ui/Layouts.h"
#include "model/data/Blueprints.h"
#include "model/requests/Message.h"
#include "model/requests/NetStrings.h"
#include "model/world/CollectableData.h"
#include "tests/client/Hear.h"
#include "tests/client/HudStage.h"

using enum BlockType;

namespace {
class Crafting : public HudStage {
protected:
    Crafting() { Enter(); }
    // Opens the replicator, makes the first item in its list, and confirms any question. Returns whether a request was
    // sent.
    bool Create() {
        if (!ControllerHelper::networkClient) Node::Create("NetworkClient")->AddComponent<NetworkClient>();
        ControllerHelper::rootUI->Open(Screen::ItemReplicatorUI);
        Run(0.6f);
        Sent();
        Tap(Layouts::Find(ControllerHelper::rootUI->GetMenufromCache(Screen::ItemReplicatorUI)->node,
                          "List/Window/Content/Recipe 1/Craft"));
        Tap(Layouts::Find(ControllerHelper::rootUI->GetMenufromCache(Top())->node, "PositiveButton"));
        return Sent().find("ID='CraftBlueprint'") != std::string::npos;
    }
    void Answer(bool isMade) const {
        Hear(Message("CraftBlueprint").Add("S", isMade).Add("Blueprint", InventoryKey::InventoryKeyToInt(blueprint)));
    }
    const InventoryKey blueprint{BlueprintHatHelmetVisorPWR}, helmet{HatHelmetVisorPWR};
    const Recipe recipe = Blueprints::GetBlueprint(blueprint.blockType)->AsRecipe();
};
}  // namespace

TEST_F(Crafting, CostsItsRecipeOnlyIfItSucceeds) {
    for (const RequiredItem& item : recipe.UsedUp()) me->AddItemToInventory(item.itemType, item.requiredAmount + 1);
    ASSERT_TRUE(Create());
    Answer(false);
    EXPECT_EQ(me->GetCount(blueprint), 2);
    EXPECT_EQ(me->GetCount(helmet), 0);
    ASSERT_TRUE(Create());
    Answer(true);
    for (const RequiredItem& item : recipe.UsedUp()) EXPECT_EQ(me->GetCount(item.itemType), 1);
    EXPECT_EQ(me->GetCount(helmet), 1);
    const Node* amount = Layouts::Find(ControllerHelper::rootUI->GetMenufromCache(Screen::ItemReplicatorUI)->node,
                                       "List/Window/Content/Recipe 1/Materials/Material 1/Amount");
    ASSERT_TRUE(amount);
    EXPECT_THAT(amount->GetComponent<Label>()->Text(), testing::StartsWith("1 /"));
    Run(5);
    EXPECT_EQ(Top(), Screen::ClaimReplicatorItemUI);
}

TEST_F(Crafting, NeedsRoomForTheNewItem) {
    for (const int left : {1, 0}) {  // of each ingredient
        me->inventory = {};
        for (const RequiredItem& item : recipe.UsedUp())
            me->AddItemToInventory(item.itemType, item.requiredAmount + left);
        me->inventorySlots = me->inventory.Count();
        EXPECT_EQ(Create(), left == 0) << "items that are used up free their slots";
        Leave();
        Enter();
    }
}

TEST_F(Crafting, RecycledItemsLeaveTheMachine) {
    const InventoryKey hat(HatCapRed);
    const Vector2i p = here + Vector2i{1, 0};
    me->inventory = {};
    me->AddItemToInventory(hat, 1);
    world->SetBlock(None, p);
    world->SetBlock(RecyclerBasic, p);
    PlacedItemUI::Open(Screen::ItemRecyclerUI, p);
    Run(1);
    BaseMenuUI* recycler = ControllerHelper::rootUI->GetMenufromCache(Screen::ItemRecyclerUI);
    const auto isAwake = [&] { return recycler->FindComponent<Button>("Item/Recycle")->interactable; };
    Tap(recycler->FindGameObject("Item/Slot"));
    Run(0.5f);
    ASSERT_EQ(Top(), Screen::SelectItemFromInventoryUI);
    Tap(ControllerHelper::rootUI->GetMenufromCache(Top())->RowsOf("Items/Slot")[0]);
    Run(1);
    ASSERT_TRUE(isAwake());
    for (const bool isDone : {false, true}) {
        BSONObject reply = Message("RecycleBlock").Add("S", isDone).Add(hat).Add("Amt", 1).Add(p).Document();
        if (isDone) reply.Set("WiB", world->GetWorldItemData(p)->GetAsBSON());
        Hear(reply);
        EXPECT_EQ(isAwake(), !isDone);
    }
}

TEST_F(Crafting, RecyclingWornClothesTakesThemOff) {
    const InventoryKey hat(HatCapRed);
    const auto wears = [&] { return std::ranges::count(me->hotSpotsBlockTypes, HatCapRed) > 0; };
    me->AddItemToInventory(hat, 2);
    controller->player->ChangeWearable(HatCapRed, false);
    world->SetBlock(None, here + Vector2i{1, 0});
    world->SetBlock(RecyclerBasic, here + Vector2i{1, 0});
    const Vector2i p = here + Vector2i{1, 0};
    Message reply("RecycleBlock");
    reply.Add("S", true).Add(hat).Add("Amt", 1).Add(p).Add("WiB", world->GetWorldItemData(p)->GetAsBSON());
    for (const bool hasMore : {true, false}) {
        Hear(reply);
        EXPECT_EQ(wears(), hasMore);
    }

    // So does losing them in another way, such as selling.
    me->AddItemToInventory(hat, 1);
    controller->player->ChangeWearable(HatCapRed, false);
    Hear(Message("RIi").Add(NetStrings::removeItem, CollectableData(HatCapRed, 1, hat.itemType).GetAsBSON()));
    EXPECT_FALSE(wears());
}
