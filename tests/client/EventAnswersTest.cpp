// The server's answers about events and puzzles may arrive late, twice, or after the player has left. They must be
// recorded once.
#include "client/session/NetworkClient.h"
#include "client/ui/popups/Ask.h"
#include "engine/ui/LayoutFile.h"
#include "features/events/Events.h"
#include "model/data/SlidingPuzzle.h"
#include "model/requests/Message.h"
#include "model/requests/MinigameRequests.h"
#include "tests/client/Hear.h"
#include "tests/client/HudStage.h"
#include "tests/support/Items.h"

using enum BlockType;

namespace {
class EventAnswers : public HudStage {
protected:
    void EnterWithFossils(int count) {
        me->AddItemToInventory(fossil, count, nullptr);
        Enter();
        if (!ControllerHelper::networkClient) Node::Create("NetworkClient")->AddComponent<NetworkClient>();
    }
    static void Hear(const Message& message) {
        ::Hear(message);
        Run(1);
    }
    static Message Game(const char* id) { return Message(id).Add("MGT", 1); }
    static Message Dealt() {
        SlidingPuzzle board;
        board.Slide(7);
        std::vector<std::int32_t> deal = board.Tiles();
        deal.push_back(120);
        return Game("MGSt").Add(fossil).Add("MGD", deal);
    }
    void OpenPuzzle() {
        ArchaeologyGameUI::fossilIk = fossil;
        ControllerHelper::rootUI->Open(Screen::ArchaeologyGameUI);
        Run(1);
    }
    static Node* Part(const char* path) {
        return Layouts::Find(ControllerHelper::rootUI->GetMenufromCache(Top())->node, path);
    }
    // Presses the button and confirms. Then the picture falls apart.
    static void Start() {
        OutgoingMessages::Open();
        Sent();
        Tap(Part("PositiveButton"));
        EXPECT_EQ(Sent().find("ID='MGSt'"), std::string::npos) << "it asks for confirmation";
        Tap(Part("PositiveButton"));
        Run(1);
        EXPECT_NE(Sent().find("ID='MGSt'"), std::string::npos);
        Hear(Dealt());
    }
    // Closes all popups one after another, and returns their number.
    static int ClosePopups() {
        int count = 0;
        for (; Top() != Screen::GameplayUI && count < 10; count++) Press(Key::Escape), Run(1);
        return count;
    }
    static constexpr InventoryKey fossil{FossilPuzzle, InventoryItemType::Consumable},
        dust{BoneDust, InventoryItemType::Consumable}, piece{FossilPicaPart1, InventoryItemType::Block};
};
}  // namespace

TEST_F(EventAnswers, APuzzleStartsAndEndsOnce) {
    EnterWithFossils(5);
    OpenPuzzle();
    Start();
    Hear(Dealt());
    EXPECT_EQ(me->GetCount(fossil), 4);
    Tap(Part("NegativeButton"));
    EXPECT_EQ(Top(), Screen::BluePopupUI) << "whether the player gives up";

    // The time runs out while the player is giving up and moving another tile.
    const Message ruin = Game("MGSp").Add("MGA", MiniGameActionResult::OutOfTime).Add(dust).Add("Amt", 10);
    Hear(ruin);
    Hear(ruin);
    Hear(Game("MGSp").Add("MGA", MiniGameActionResult::Cancelled));
    Hear(Game("MGSp").Add("MGA", MiniGameActionResult::InvalidAction));
    EXPECT_EQ(me->GetCount(dust), 10);
    EXPECT_EQ(ClosePopups(), 1);

    OpenPuzzle();
    Start();
    const int experience = me->xpAmount;
    const Message solved = Game("MGC").Add("XP", 150).Add(piece);
    Hear(solved);
    Hear(solved);
    EXPECT_EQ(me->GetCount(piece), 1);
    EXPECT_EQ(me->xpAmount, experience + 150);
    EXPECT_EQ(ClosePopups(), 1);

    // If it is refused, the screen closes and says so.
    OpenPuzzle();
    Hear(Game("MGSp").Add("MGA", MiniGameActionResult::InvalidAction));
    EXPECT_EQ(Top(), Screen::BluePopupUI);
    EXPECT_EQ(ClosePopups(), 1);
    EXPECT_EQ(me->GetCount(fossil), 3);
}

TEST_F(EventAnswers, ATileMovesOnceAndGivingUpNeedsConfirmation) {
    EnterWithFossils(2);
    OpenPuzzle();
    Hear(Dealt());
    OutgoingMessages::Open();
    Sent();
    // Only tiles next to the gap can move. The server is told their position.
    Tap(Part("Board/Tile1"));
    EXPECT_EQ(Sent().find("ID='MGA'"), std::string::npos);
    const auto place = [&] { return Part("Board/Tile8")->rectangle->AnchoredPosition(); };
    const Vector2 before = place();
    Tap(Part("Board/Tile8"));
    EXPECT_NE(Sent().find("ID='MGA'"), std::string::npos);
    EXPECT_NE(place(), before);
    SlidingPuzzle board;
    board.Slide(7);
    Hear(Game("MGA").Add("MGD", board.Tiles()));
    EXPECT_NE(place(), before) << "it moves at once";
    Hear(Game("MGA").Add("MGD", board.Tiles()).Add("ER", MiniGameActionResult::InvalidAction));
    EXPECT_EQ(place(), before) << "the server has refused it";
    for (const bool isSure : {false, true}) {
        Tap(Part("NegativeButton"));
        ASSERT_NE(Top(), Screen::ArchaeologyGameUI);
        EXPECT_EQ(Sent().find("ID='MGSp'"), std::string::npos) << "it asks for confirmation";
        Tap(Part(isSure ? "PositiveButton" : "NegativeButton"));
        EXPECT_EQ(Sent().find("ID='MGSp'") != std::string::npos, isSure);
    }
    Hear(Game("MGSp").Add("MGA", MiniGameActionResult::Cancelled).Add(dust).Add("Amt", 10));
    EXPECT_EQ(me->GetCount(dust), 10);
    EXPECT_EQ(ClosePopups(), 1);

    // Before the start, closing loses nothing.
    OpenPuzzle();
    Tap(Part("NegativeButton"));
    EXPECT_EQ(Top(), Screen::GameplayUI);
    EXPECT_EQ(me->GetCount(fossil), 1);
}

// The last lump frees its slot for its contents.
TEST_F(EventAnswers, APuzzleNeedsRoomForItsContents) {
    EnterWithFossils(2);
    me->inventorySlots = me->inventory.Count();
    for (const int lumps : {2, 1}) {
        OpenPuzzle();
        Tap(Part("PositiveButton"));
        Run(1);
        const auto* header = ControllerHelper::rootUI->GetMenufromCache(Top())->FindComponent<Label>("HeaderText");
        EXPECT_EQ(header->Text(), lumps == 2 ? "Bag full" : "Begin?");
        ClosePopups();
        me->RemoveItemsFromInventory(fossil);
    }
    me->AddItemToInventory(fossil);
    OpenPuzzle();
    Hear(Dealt());
    me->AddItemToInventory(piece);
    Hear(Game("MGSp").Add("MGA", MiniGameActionResult::OutOfTime).Add(dust).Add("Amt", 10));
    EXPECT_EQ(me->GetCount(dust), 0) << "the inventory is full again";
    ClosePopups();
}

TEST_F(EventAnswers, APrizeIsGivenEvenAfterLeavingTheWorld) {
    EnterWithFossils(1);
    const auto end = [](WorldRandomEventType event, std::vector<std::int32_t> prizes) {
        return Message("WREU").Add("WRET", event).Add("WRESS", false).Add("WREER", prizes);
    };
    const InventoryKey clover(CloverLeaf), present(ConsumableXmasPresent);
    const auto number = InventoryKey::InventoryKeyToInt;
    SessionState::world = nullptr;
    Hear(end(WorldRandomEventType::StPatricks, {number(clover), 3, 3}));
    Hear(end(WorldRandomEventType::XmasSnowflakes, {number(present), 1}).Add("TID", "somebody"));
    Hear(end(WorldRandomEventType::XmasSnowflakes, {number(present), 1}).Add("TID", "me"));
    EXPECT_EQ(me->GetCount(clover), 3);
    EXPECT_EQ(me->GetCount(present), 1);
    SessionState::world = world;
}

TEST_F(EventAnswers, APictureCompletedInTheWorldIsRewardedOnce) {
    EnterWithFossils(1);
    const int gems = me->gems, experience = me->xpAmount;
    Hear(Message("WorldPuzzleReward")
             .Add(NetStrings::BlockType, FossilPicaPart1)
             .Add(NetStrings::GemAmount, 100)
             .Add("XP", 5));
    EXPECT_EQ(me->gems, gems + 100);
    EXPECT_EQ(me->xpAmount, experience + 5);
    EXPECT_EQ(ClosePopups(), 1);
}
