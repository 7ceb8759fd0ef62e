// The shop as its customers see it: what is paid, what they get, and what happens if a purchase isn't possible yet.
#include "features/shop/Shop.h"
#include "model/config/Limits.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/IapItems.h"
#include "model/data/ItemPacks.h"
#include "model/data/RediDoreShopItem.h"
#include "model/data/Sales.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/RoomStage.h"

using testing::HasSubstr;
using testing::Not;

namespace {
class Shopping : public RoomStage {
protected:
    Shopping() {
        me->gems = 0;
        EnterRoom();
    }

    // Goes to the product's shelf, and taps it.
    static void Choose(const std::string& product, const std::string& title) {
        Shop::Open("", product);
        Run(1.5f);
        TapTile(title);
    }
    static void ChoosePack(const std::string& id) { Choose(id, TextManager::GetItemPackTitle(id)); }
    static Node* Tile(const std::string& title) {
        for (const char* pattern : {"Contents/Tiles/Tile", "Contents/Tiles/Pack"}) {
            const Rows& rows = Shown().RowsOf(pattern);
            for (int i = 0; i < rows.Count(); i++)
                if (BaseMenuUI::FindComponent<Label>(rows[i], "Title")->Text() == title) return rows[i];
        }
        throw std::runtime_error(title + " isn't on this shelf");
    }
    static void TapTile(const std::string& title) {
        Tap(Tile(title));
        Run(0.5f);
    }
    static void HearOfPack(const std::string& id, std::vector<std::int32_t> rolls = {}) {
        Hear(Message("BIPack").Add("S", true).Add(NetStrings::ItemPackId, id).Add(NetStrings::ItemPackRolls, rolls),
             0.7f);
    }
    static void HearOfRefusal(const char* id, const char* reason, int slots = 0) {
        Hear(Message(id).Add(NetStrings::ErrorReason, reason).AddIf(slots > 0, NetStrings::Count, slots), 0.7f);
    }
    // The store asks whether to deliver without payment.
    static void PayInStore(bool isYes) {
        Hear(Message("TransactionStarted"), 0.7f);
        TapOn(isYes ? "PositiveButton" : "NegativeButton");
    }
};
}  // namespace

TEST_F(Shopping, APackComesWithTheServersApprovalAndOnlyOnce) {
    me->gems = 60;
    Changes();
    for (const char* answer : {"NP", ""}) {
        SCOPED_TRACE(answer);
        ChoosePack("WelcomeChest");
        ASSERT_EQ(Top(), Screen::BuyItempackUI);
        TapOn("NegativeButton");
        EXPECT_EQ(Top(), Screen::MainMenuShop);
        TapTile(TextManager::GetItemPackTitle("WelcomeChest"));
        Sent();
        TapOn("PositiveButton");
        EXPECT_THAT(Sent(), HasSubstr("ID='BIPack' IPId='WelcomeChest'"));
        if (*answer) {
            HearOfRefusal("BIPack", answer);
            EXPECT_EQ(Changes(), "");
            EXPECT_EQ(Says("HeaderText"), Text("OOPS"));
        } else {
            HearOfPack("WelcomeChest");
            EXPECT_EQ(Changes(),
                      "LockSmall 0 > 1, Sign 0 > 2, SmallChest 0 > 1, Torch 0 > 20, alreadyBoughtOneTimeItemsKey - > "
                      "WelcomeChest");
            ASSERT_EQ(Top(), Screen::OpenItemPackUI);
            EXPECT_TRUE(IsSeen("CloseButton")) << "it holds no surprises";
            EXPECT_FALSE(IsSeen("RebuyButton"));
        }
        CloseAll();
    }
    Shop::Open("", "WelcomeChest");
    Run(1.5f);
    EXPECT_EQ(Says("Contents/Title/Label"), Text("SHOP")) << "it is on no shelf any more";
}

TEST_F(Shopping, BoxesAreOpenedOneByOneAndThePackCanBeBoughtAgain) {
    me->gems = 1000;
    ChoosePack("StarterBooster");
    TapOn("PositiveButton");
    Changes();
    HearOfPack("StarterBooster", {0, 1, 2, 3});
    EXPECT_EQ(Changes(), "Door seed 0 > 4, GlassBlock seed 0 > 4, RedBrick seed 0 > 4, WoodBlock seed 0 > 4");
    ASSERT_EQ(Top(), Screen::OpenItemPackUI);
    Rows& boxes = Shown().RowsOf("Boxes/Box");
    ASSERT_EQ(boxes.Count(), 4);
    for (int i = 0; i < 2; i++) {
        EXPECT_FALSE(IsSeen("CloseButton") || IsSeen("RebuyButton"));
        EXPECT_TRUE(boxes[i]->Find("Closed")->IsActive());
        Tap(boxes[i]);
        Tap(boxes[i]);  // an open box does nothing
        EXPECT_FALSE(boxes[i]->Find("Closed")->IsActive());
        EXPECT_TRUE(boxes[i]->Find("Name")->IsActive());
    }
    Press(Key::Escape);
    ASSERT_EQ(Top(), Screen::OpenItemPackUI) << "it opens the others, which must be seen first";
    EXPECT_FALSE(boxes[2]->Find("Closed")->IsActive() || boxes[3]->Find("Closed")->IsActive());
    EXPECT_TRUE(IsSeen("CloseButton"));
    Sent();
    TapOn("RebuyButton");
    EXPECT_THAT(Sent(), HasSubstr("ID='BIPack' IPId='StarterBooster'"));
    HearOfPack("StarterBooster", {0, 0, 0, 0});
    ASSERT_EQ(Top(), Screen::OpenItemPackUI);
    EXPECT_FALSE(IsSeen("CloseButton")) << "the next boxes are closed";
}

// Gems for byte coins for an item: each purchase leads back to its purpose.
TEST_F(Shopping, PlayersWithoutMoneyComeBackToWhatTheyWanted) {
    me->gems = 3600, me->bc = 0;
    Shop::Open();
    Run(1);
    Hear(Message("BcsU")
             .Add(NetStrings::Count, 1)
             .Add("0",
                  RediDoreShopItem{.orderNumber = 1, .item = BlockType::DiscoBall, .itemAmount = 2, .rediDorePrice = 30}
                      .GetBSON()));
    const std::string ball = TextManager::GetBlockTypeName(BlockType::DiscoBall);
    Choose("ByteCoins 1", ball);
    TapOn("PositiveButton");
    ASSERT_EQ(Top(), Screen::PopupBuyMoreGems);
    EXPECT_EQ(Says("HeaderText"), Text("NOT_ENOUGH_REDIDORES"));
    TapOn("PositiveButton");
    Run(1.5f);
    ASSERT_EQ(Top(), Screen::MainMenuShop);
    TapTile(Text("X_BYTE_COINS", {"100"}));
    TapOn("PositiveButton");
    ASSERT_EQ(Top(), Screen::PopupBuyMoreGems);
    EXPECT_EQ(Says("HeaderText"), Text("NOT_ENOUGH_GEMS"));
    TapOn("PositiveButton");
    Run(1.5f);
    TapTile(Text("X_GEMS", {TextManager::SeparateThousandsWithSpaces(1000)}));
    Changes();
    PayInStore(true);
    EXPECT_EQ(Changes(), "gems 3600 > 4600");
    EXPECT_THAT(Sent(), HasSubstr("ID='TransactionEnded' S=true"));
    Run(1);
    TapOn("PositiveButton");  // thank you
    Run(3);
    ASSERT_EQ(Top(), Screen::BuyItempackUI);
    EXPECT_THAT(Says("HeaderText"), HasSubstr(Text("X_BYTE_COINS", {"100"})));
    TapOn("PositiveButton");
    EXPECT_THAT(Sent(), HasSubstr("IPId='byte_coin_01'"));
    HearOfPack("byte_coin_01");
    EXPECT_EQ(Changes(), "coins 0 > 100");
    Run(3);
    ASSERT_EQ(Top(), Screen::BuyItempackUI);
    EXPECT_THAT(Says("HeaderText"), HasSubstr(ball));
    TapOn("PositiveButton");
    EXPECT_THAT(Sent(), HasSubstr("ID='BBCItem'"));
    CloseAll();
    Shop::Open();
    Run(1.5f);
    TapOn("Contents/CloseButton");
    EXPECT_EQ(Top(), Screen::GameplayUI) << "all wishes are fulfilled";
}

TEST_F(Shopping, RealMoneyNeedsTheStoresApproval) {
    const std::string gems = Text("X_GEMS", {TextManager::SeparateThousandsWithSpaces(1000)});
    for (const bool isYes : {false, true}) {
        Choose("com.brindle.orvane.gems01", gems);
        EXPECT_THAT(Sent(), HasSubstr("ID='TransactionStarted'"));
        Changes();
        PayInStore(isYes);
        EXPECT_EQ(Changes(), isYes ? "gems 0 > 1000" : "");
        EXPECT_THAT(Sent(), HasSubstr(isYes ? "ID='TransactionEnded' S=true" : "ID='TransactionEnded' S=false"));
        Hear(Message("TransactionStarted"));  // repeated: nothing waits for it any more
        CloseAll();
    }
    Choose("com.brindle.orvane.gems01", gems);
    Hear(Message("IAPError"), 0.7f);
    EXPECT_EQ(Says("HeaderText"), Text("PURCHASE_FAILED"));
    EXPECT_EQ(Changes(), "");
}

TEST_F(Shopping, APackThatDoesNotFitOffersSlotsFirst) {
    me->gems = 500, me->inventorySlots = 20;
    for (int i = 1; me->GetCurrentFreeSlotsCount() > 1; i++)
        if (IsBlockType(i)) me->AddItemToInventory(InventoryKey(BlockType(i)), 1);
    const int price = 50;
    for (const char* answer : {"NEm", "?", ""}) {
        SCOPED_TRACE(answer);
        ChoosePack("WelcomeChest");
        TapOn("PositiveButton");
        ASSERT_EQ(Top(), Screen::CustomIconPurchaseUI);
        TapOn("NegativeButton");
        EXPECT_EQ(Top(), Screen::MainMenuShop);
        ChoosePack("WelcomeChest");
        TapOn("PositiveButton");
        Sent();
        Changes();
        TapOn("PositiveButton");
        EXPECT_THAT(Sent(), HasSubstr("ID='BuyInventorySlots'"));
        if (*answer) {
            HearOfRefusal("BuyInventorySlots", answer);
            EXPECT_EQ(Changes(), "");
            EXPECT_EQ(Top(), *answer == 'N' ? Screen::PopupBuyMoreGems : Screen::BluePopupUI);
        } else {
            Hear(Message("BuyInventorySlots").Add("S", "PS").Add(NetStrings::Amount, 30).Add("RG", price), 0.7f);
            EXPECT_EQ(Changes(), "gems 500 > 450, slots 20 > 30");
            ASSERT_EQ(Top(), Screen::BuyItempackUI);
            EXPECT_THAT(Says("HeaderText"), HasSubstr(TextManager::GetItemPackTitle("WelcomeChest")));
        }
        CloseAll();
    }
}

TEST_F(Shopping, EachRefusedPurchaseForByteCoinsSaysWhy) {
    me->bc = 100;
    const RediDoreShopItem offer{.orderNumber = 1, .item = BlockType::DiscoBall, .itemAmount = 2, .rediDorePrice = 30};
    Shop::Open();
    Run(1);
    Hear(Message("BcsU").Add(NetStrings::Count, 1).Add("0", offer.GetBSON()));
    const std::pair<int, const char*> refusals[] = {
        {3, "NOT_AVAILABLE_ANYMORE"}, {6, "VIP_ONLY_EXCLAMATION"}, {7, "ALREADY_BOUGHT"}, {1, "OOPS"}, {0, ""}};
    for (const auto& [reason, text] : refusals) {
        SCOPED_TRACE(text);
        Choose("ByteCoins 1", TextManager::GetBlockTypeName(BlockType::DiscoBall));
        TapOn("PositiveButton");
        EXPECT_THAT(Sent(), HasSubstr("ID='BBCItem'"));
        Changes();
        Message answer("BBCItem");
        answer.Add(NetStrings::ErrorReason, reason);
        if (reason == 0) answer.Add(NetStrings::Item, offer.GetBSON());
        Hear(answer, 0.7f);
        EXPECT_EQ(Changes(), reason ? "" : "DiscoBall 0 > 2");
        if (reason)
            EXPECT_EQ(Says("HeaderText"), Text(text));
        else
            EXPECT_EQ(Top(), Screen::OpenItemPackUI);
        CloseAll();
    }
}

// Leaving a video early earns nothing, and there are only so many a day.
TEST_F(Shopping, VideosEarnGemsUntilTheDailyLimit) {
    me->nextDailyAdsRefreshTime = BrindleTime::Get().AddDays(1);
    int ended = 0;
    for (int i = 0; i < ConfigData::maxDailyGemAds; i++) {
        const int before = me->dailyGemAdsWatched;
        for (const bool toItsEnd : {false, true}) {
            if (!toItsEnd && i > 0) continue;
            Sent();
            Shop::WatchVideoForGems([&] { ended++; });
            EXPECT_THAT(Sent(), HasSubstr("ID='AdWRq'"));
            WatchVideo(toItsEnd);
            EXPECT_EQ(me->dailyGemAdsWatched, before + toItsEnd);
            EXPECT_EQ(Sent().find("ID='AdWFromShop'") != std::string::npos, toItsEnd);
            CloseAll();
        }
    }
    EXPECT_EQ(ended, ConfigData::maxDailyGemAds + 1);
    Shop::WatchVideoForGems();
    EXPECT_THAT(Sent(), Not(HasSubstr("ID='AdWRq'")));
    me->nextDailyAdsRefreshTime = BrindleTime::Get().AddDays(-1);
    Shop::WatchVideoForGems();
    EXPECT_THAT(Sent(), HasSubstr("ID='AdWRq'")) << "a new day";
}

TEST_F(Shopping, TheBackButtonLeadsFromShelfToShelf) {
    Shop::Open("Essentials");
    Run(1.5f);
    const std::string essentials = TextManager::GetItemPackCategoryTitle("Essentials");
    EXPECT_EQ(Says("Contents/Title/Label"), essentials);
    EXPECT_THAT(Sent(), HasSubstr("#shop"));
    Press(Key::Escape);
    Run(1);
    EXPECT_NE(Says("Contents/Title/Label"), essentials);
    EXPECT_TRUE(Tile(essentials));
    TapOn("Contents/BackButton");
    Run(1);
    EXPECT_EQ(Says("Contents/Title/Label"), Text("SHOP"));
    EXPECT_FALSE(IsSeen("Contents/BackButton"));
    Press(Key::Escape);
    Run(1);
    EXPECT_EQ(Top(), Screen::GameplayUI);
    EXPECT_THAT(Sent(), HasSubstr("TEST")) << "friends see the player's world again";
}

TEST_F(Shopping, AnOfferThatEndsSoonIsSoldOnce) {
    const IapItem product = IapItems::GetItemWithProductId("com.brindle.orvane.starterpack");
    LimitedOffer offer{product.limitedOfferType, LimitedOfferStatus::Available};
    offer.endTime = BrindleTime::Get().AddDays(1);
    me->limitedOffersAvailable = {offer};
    EXPECT_TRUE(Shop::RemindOfOffer(product.limitedOfferType));
    Run(1);
    ASSERT_EQ(Top(), Screen::LimitedOfferMainMenuPopupUI);
    EXPECT_THAT(Sent(), HasSubstr("ID='ClOS'"));
    TapOn("NegativeButton");
    EXPECT_EQ(Top(), Screen::GameplayUI);
    for (const bool isLeft : {false, true}) {
        Shop::RemindOfOffer(product.limitedOfferType);
        Run(1);
        TapOn("PositiveButton");
        Run(1.5f);
        ASSERT_EQ(Top(), Screen::MainMenuShop);
        TapTile(Text(product.localizationKey));
        ASSERT_EQ(Top(), Screen::BuyItempackUI);
        Sent();
        TapOn("PositiveButton");
        EXPECT_THAT(Sent(), HasSubstr("ID='CBlO'"));
        Changes();
        Hear(Message("CBlO").Add(NetStrings::LimitedTimeOfferType, product.limitedOfferType).Add("S", isLeft), 0.7f);
        if (!isLeft) {
            EXPECT_EQ(Says("HeaderText"), Text("ALREADY_BOUGHT"));
        }
        if (isLeft) PayInStore(true);
        EXPECT_EQ(Changes().find("HatAdventurer 0 > 1, ") != std::string::npos, isLeft);
        EXPECT_EQ(me->gems, isLeft ? 5000 : 0);
        CloseAll();
    }
    EXPECT_FALSE(me->IsLimitedTimeOfferAvailable(product.limitedOfferType));
}

TEST_F(Shopping, TheNextDaysOffersReplaceExpiredOnes) {
    const auto hear = [](BlockType item) {
        const RediDoreShopItem offer{.orderNumber = 1,
                                     .item = item,
                                     .itemAmount = 1,
                                     .rediDorePrice = 30,
                                     .endTimeTicks = BrindleTime::Get().AddDays(1).ticks};
        Hear(Message("BcsU").Add(NetStrings::Count, 1).Add("0", offer.GetBSON()), 0.7f);
    };
    hear(BlockType::DiscoBall);
    Shop::Open("ByteCoins");
    Run(1.5f);
    Tile(TextManager::GetBlockTypeName(BlockType::DiscoBall));
    Sent();
    BrindleTime::SetTimeOffset(BrindleTime::Get().AddDays(1.1), 0, 0);
    Run(1.5f);
    EXPECT_THAT(Sent(), HasSubstr("ID='BcsU'"));
    hear(BlockType::LavaLamp);
    Shop::Open("ByteCoins");
    Run(1.5f);
    Tile(TextManager::GetBlockTypeName(BlockType::LavaLamp));
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

TEST_F(Shopping, AnOfferCanExpireWhileItIsOpen) {
    const IapItem product = IapItems::GetItemWithLimitedOfferType(LimitedOfferType::StarterWingsBundle);
    me->limitedOffersAvailable = {
        {product.limitedOfferType, LimitedOfferStatus::Available, {}, BrindleTime::Get().AddDays(1)}};
    Choose(product.storeID, Text(product.localizationKey));
    me->limitedOffersAvailable[0].endTime = {};
    TapOn("PositiveButton");
    EXPECT_EQ(Says("HeaderText"), Text("NOT_AVAILABLE_ANYMORE"));
}

TEST_F(Shopping, APackForAVideoComesAfterItsEnd) {
    me->nextDailyAdsRefreshTime = BrindleTime::Get().AddDays(1);
    for (const bool toItsEnd : {false, true}) {
        ChoosePack("DailySurprise");
        ASSERT_TRUE(IsSeen("AdButton") && IsAwake("AdButton"));
        Sent();
        TapOn("AdButton");
        EXPECT_THAT(Sent(), HasSubstr("ID='AdWRq'"));
        WatchVideo(toItsEnd);
        EXPECT_EQ(Sent().find("ID='RequestFreeItemPackAfterAd' IPId='DailySurprise'") != std::string::npos, toItsEnd);
        EXPECT_EQ(me->dailyAdsWatched, int(toItsEnd));
        CloseAll();
    }
    Changes();
    Hear(Message("RequestFreeItemPackAfterAd")
             .Add("S", true)
             .Add(NetStrings::ItemPackId, "DailySurprise")
             .Add(NetStrings::ItemPackRolls, std::vector<std::int32_t>{0}),
         0.7f);
    EXPECT_EQ(Changes(), "Torch 0 > 10");
    CloseAll();
    Hear(Message("UFIPAT").Add("DT", BrindleTime::Get().AddDays(1)).Add("DItemAds", ConfigData::maxDailyAds));
    ChoosePack("DailySurprise");
    EXPECT_FALSE(IsAwake("AdButton")) << "the server has counted more videos";
}
