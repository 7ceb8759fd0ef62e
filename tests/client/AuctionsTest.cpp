// The auction house with as much as it can hold.
#include "client/session/MessageTable.h"
#include "client/ui/framework/Proofreading.h"
#include "engine/ui/Button.h"
#include "features/auctions/Auctions.h"
#include "features/auctions/GoodsFinder.h"
#include "model/requests/Message.h"
#include "model/requests/NetStrings.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/HudStage.h"

namespace {
BSONObject PageOfSales(int count, int pages) {
    std::vector<std::int64_t> times;
    std::vector<std::string> players;
    std::vector<std::int32_t> numbers;
    for (int i = 0; i < count; i++) {
        times.insert(times.end(), {0, BrindleTime::Get().AddDays(29).ticks});
        players.insert(players.end(), {"ann", ""});
        numbers.insert(numbers.end(), {999, 12'500 + i, 0});
    }
    return Message("AHGetItems")
        .Add(NetStrings::Success, true)
        .Add(NetStrings::auctionHouseItemLongValues, times)
        .Add(NetStrings::auctionHouseItemStringValues, players)
        .Add(NetStrings::auctionHouseItemIntValues, numbers)
        .Add(NetStrings::InventoryKey, InventoryKey::InventoryKeyToInt(InventoryKey(BlockType::SoilBlock)))
        .Add(NetStrings::IndexKey, pages)
        .Document();
}
}  // namespace

TEST_F(HudStage, AVideoOpensAPlaceForWhatWasAskedFor) {
    Enter();
    for (const bool isForOrders : {true, false}) {
        me->vaeOrderAdSlotsUnlocked = me->vaeAdSlotsUnlocked = 0;
        MessageTable::Find("AdVAE")->handle(
            Message("AdVAE").Add("BewF", isForOrders).Add(NetStrings::auctionHouseAdSlotCount, 1).Document());
        EXPECT_EQ(me->vaeOrderAdSlotsUnlocked, isForOrders);
        EXPECT_EQ(me->vaeAdSlotsUnlocked, !isForOrders);
    }
}

TEST_F(HudStage, ManySalesFitOnTheScreenAndCanBeRead) {
    for (const Vector2 window : {Vector2{1280, 720}, Vector2{2048, 1536}}) {
        Enter(int(window.x), int(window.y));
        AuctionHouseUI::currentMapPoint = here;
        ControllerHelper::rootUI->Open(Screen::AuctionHouseUI);
        Run(0.6f);
        BaseMenuUI* house = ControllerHelper::rootUI->GetMenufromCache(Screen::AuctionHouseUI);
        house->FindComponent<GoodsFinder>("Finder")->searched.Call("o");
        Run(0.2f);
        house->FindComponent<Button>("List/Window/Content/Row 1/Choose")->clicked.Call();
        MessageTable::Find("AHGetItems")->handle(PageOfSales(GoodsFinder::pageSize, 3));
        Run(0.2f);
        EXPECT_TRUE(house->FindGameObject("Pages")->IsActive());
        const Rect frame = house->node->rectangle->OnScreen();
        EXPECT_GE(frame.y, 0);
        EXPECT_LE(house->FindGameObject("HeaderBG")->rectangle->OnScreen().Top(), window.y);
        const Node* row = house->FindGameObject("List/Window/Content/Row 1");
        const auto edge = [&](const char* piece) { return row->Find(piece)->rectangle->OnScreen(); };
        EXPECT_LE(edge("Time").Right(), edge("Info").x);
        EXPECT_LE(edge("Price").Right(), edge("Time").x);
        EXPECT_THAT(Proofread(house->node), testing::IsEmpty());
        Leave();
    }
}
