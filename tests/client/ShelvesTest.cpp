// The shop's shelves: what the player may buy now, and how they change with a purchase while they are open.
#include "features/shop/Purchases.h"
#include "features/shop/Shop.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextManager.h"
#include "model/data/IapItems.h"
#include "model/data/ItemPacks.h"
#include "model/data/RediDoreShopItem.h"
#include "model/player/LimitedOffer.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/Played.h"

using enum BlockType;

namespace {
class Shelves : public Played {
protected:
    Shelves() {
        me->gems = me->bc = 0;
        Happened();
        ItemPacks::newItemPacks = {{"Essentials", {"WelcomeChest"}}};
    }
    static std::string Open(const std::string& shelf, const std::string& product = "") {
        Shop::Open(shelf, product);
        Run(1.5f);
        return Says("Contents/Title/Label");
    }
    static const Node* Tile(const std::string& title) {
        for (const char* pattern : {"Contents/Tiles/Tile", "Contents/Tiles/Pack"}) {
            const Rows& rows = Shown().RowsOf(pattern);
            for (int i = 0; i < rows.Count(); i++)
                if (BaseMenuUI::FindComponent<Label>(rows[i], "Title")->Text() == title) return rows[i];
        }
        return nullptr;
    }
    // Its texts, and the currency of its price.
    static std::string Look(const std::string& title) {
        const Node* tile = Tile(title);
        if (!tile) return "it isn't there";
        const Node *price = tile->Find("Price"), *icon = price->Find("Icon"), *badge = tile->Find("Badge");
        return Reads(*tile) + (icon->IsActive() ? ", " + icon->GetComponent<Image>()->sprite->name : "") +
               (badge->IsActive() ? ", for VIPs" : "");
    }
    std::string Choose(const std::string& title) {
        const Node* tile = Tile(title);
        if (!tile) return "it isn't there";
        TapOn(const_cast<Node*>(tile));
        return Happened();
    }
    static Message Offers(std::initializer_list<RediDoreShopItem> offers) {
        Message message("BcsU");
        message.Add(NetStrings::Count, int(offers.size()));
        int i = 0;
        for (const RediDoreShopItem& each : offers) message.Add(std::to_string(i++).c_str(), each.GetBSON());
        return message;
    }
};
}  // namespace

TEST_F(Shelves, SayWhoMayBuyWhat) {
    const std::string hoodie = "Clan Light Hoodie";
    Open("");
    EXPECT_NE(Look("Gems and coins"), "it isn't there");
    Open("Clan");
    EXPECT_EQ(Look("Gems and coins"), "it isn't there") << "that is on the first page";
    EXPECT_EQ(Look(hoodie), hoodie + " | Wear it, and the others will turn their heads. | Only for Light clans");
    Happened();
    EXPECT_EQ(Choose(hoodie), "") << "it is locked";
    int level = 0;  // the required one
    for (const ItemPack& pack : *ItemPacks::itemPacks.Find("Clan"))
        if (TextManager::GetItemPackTitle(pack.id) == hoodie) level = pack.minClanMemberLevel;
    me->clanId = 5, me->clanMemberRank = ClanMemberRank::Member, me->clanFaction = ClanFaction::Light;
    for (const int missing : {1, 0}) {
        me->clanMemberLevel = std::int16_t(level - missing);
        Back();
        Open("Clan");
        EXPECT_EQ(Look(hoodie), hoodie + " | Wear it, and the others will turn their heads. | " +
                                    (missing ? fmt::format("Member level {}", level) : "3 000, ui/store/Gem"));
    }
    Happened();
    EXPECT_EQ(Choose(hoodie), "opens BuyItempackUI: Buy Clan Light Hoodie?");
    No();
    Open("Boosters");
    EXPECT_EQ(Look("VIP treasure"),
              "VIP treasure | Only for VIPs: rare things in good company. | 900, ui/store/Gem, for VIPs");
    EXPECT_EQ(Look("Daily surprise"), "Daily surprise | One box. For a video it costs nothing. | 150, ui/store/Gem");
    Open("Kits");
    EXPECT_EQ(Look("Home kit"), "Home kit | Walls, a roof, and what goes between them. | 400, ui/store/Gem");
}

TEST_F(Shelves, OneTimeOffersDisappearWhenBought) {
    me->gems = 50;
    Open("Essentials");
    const std::string chest = "Welcome chest";
    EXPECT_EQ(Look(chest), chest + " | All that a new home needs. Everybody gets one. | 50 | New, ui/store/Gem");
    EXPECT_EQ(SaysAll("Contents/Purse"), "50 | 0");
    Happened();
    EXPECT_EQ(Choose(chest), "opens BuyItempackUI: Buy Welcome chest?");
    EXPECT_EQ(No(), "back to MainMenuShop");
    EXPECT_EQ(Look(chest), chest + " | All that a new home needs. Everybody gets one. | 50, ui/store/Gem") << "not new";
    Choose(chest);
    Yes();
    Hear(Message("BIPack").Add("S", true).Add(NetStrings::ItemPackId, "WelcomeChest"));
    Press("CloseButton");
    EXPECT_EQ(Look(chest), "it isn't there");
    me->AddGems(7);
    EXPECT_EQ(SaysAll("Contents/Purse"), "57 | 0");
    me->AddRediDores(8);
    EXPECT_EQ(SaysAll("Contents/Purse"), "57 | 8");
    EXPECT_EQ(Open("Gems"), "Gems and coins") << "while it is open";
}

TEST_F(Shelves, OffersForCoinsDisappearWhenTheyExpire) {
    me->bc = 30;
    const RediDoreShopItem ball{.orderNumber = 1,
                                .item = DiscoBall,
                                .itemAmount = 2,
                                .rediDorePrice = 30,
                                .endTimeTicks = BrindleTime::Get().AddDays(1).ticks};
    RediDoreShopItem old = ball;
    old.orderNumber = 2, old.item = Torch, old.endTimeTicks = BrindleTime::Get().AddDays(-1).ticks;
    Open("");
    for (int i = 0; i < 2; i++) Hear(Offers({ball, old}));
    Open("ByteCoins");
    EXPECT_EQ(Shown().RowsOf("Contents/Tiles/Pack").Count(), 1);
    Choose("Disco Ball");
    EXPECT_EQ(Yes(),
              "sends BBCItem Item=(BT=DiscoBall Amt=2 BCAmt=30 Idx=1 T2=in 24 hours), back to MainMenuShop, waits");
    EXPECT_EQ(Hear(Message("BBCItem").Add(NetStrings::ErrorReason, 10)), "waits no more");
    me->bc = 29;
    Happened();
    Choose("Disco Ball");
    EXPECT_EQ(Yes(), "opens PopupBuyMoreGems: Not enough byte coins");
    CloseAll();
    Open("ByteCoins");
    EXPECT_NE(Look("Disco Ball"), "it isn't there");
    Hear(Message("BcsU"));
    EXPECT_EQ(Look("Disco Ball"), "it isn't there") << "the shelf was emptied while it was open";
}

TEST_F(Shelves, TheStoreIsPaidOnce) {
    Open("VIP");
    const std::string month = "VIP days: 30";
    Choose(month);
    EXPECT_THAT(Yes(), testing::HasSubstr("ProductIDKey=com.brindle.orvane.vip03"));
    Hear(Message("TransactionStarted"));
    EXPECT_EQ(No(), "sends TransactionEnded msg=UserCancelled, sends IAPError msg=UserCancelled, back to MainMenuShop");
    Choose(month);
    Yes();
    EXPECT_EQ(Hear(Message("TransactionStarted")), "opens BluePopupUI: No money is taken, waits no more");
    EXPECT_EQ(
        Yes(),
        "sends TransactionEnded S=true, sends PlayerNameUpdate, VIP - > in 30 days, opens SimpleBluePopupUI: Thank "
        "you");
    EXPECT_EQ(Hear(Message("TransactionStarted")), "") << "reported twice";
    std::string told = Yes();
    Run(2);  // the badge flies first
    told += Happened();
    EXPECT_THAT(told, testing::HasSubstr("sends DailyBonusGiveAway")) << "VIPs get gems each day";
}

TEST_F(Shelves, MoreSlotsCostExactlyTheirPrice) {
    me->inventorySlots = 20;
    drawer->ForceRefreshInventory();
    for (const int gems : {49, 50}) {
        me->gems = gems;
        Happened();
        BuyInventorySpaceLogic::BuyInventorySpace();
        EXPECT_EQ(Happened(), gems < 50 ? "opens PopupBuyMoreGems: Not enough gems" : "sends BuyInventorySlots, waits");
        if (gems < 50) No();
    }
    drawer->DrawerButtonClicked();
    const auto slots = [this] {
        int count = 0;
        while (drawer->FindSlot(count)) count++;
        return count;
    };
    const int before = slots();
    EXPECT_THAT(Hear(Message("BuyInventorySlots").Add("S", "PS").Add(NetStrings::Amount, 30).Add("RG", 50)),
                testing::EndsWith("gems 50 > 0, slots 20 > 30, opens BluePopupUI: It worked!, waits no more"));
    Yes();
    Run(2);
    EXPECT_EQ(slots(), before + 10);
}

TEST_F(Shelves, AFreePackNeedsRoomAndAFreeHomeKitIsOnItsShelf) {
    me->nextDailyAdsRefreshTime = BrindleTime::Get().AddDays(1);
    me->AddItemToInventory(InventoryKey(SoilBlock), 1);
    me->inventorySlots = 1;
    Purchases::Offer("DailySurprise");
    Happened();
    EXPECT_EQ(Press("AdButton"), "opens CustomIconPurchaseUI: Not enough room") << "before the video";
    No();
    Purchases::Offer("WelcomeChest");
    Happened();
    EXPECT_FALSE(IsAwake("AdButton")) << "this one can't be had for a video";
    No();
    Shop::OfferFreeHomeKit();
    EXPECT_EQ(Happened(), "opens CustomIconPurchaseUI: Free: Home kit");
    EXPECT_THAT(Yes(), testing::EndsWith("opens MainMenuShop"));
    Run(1);
    EXPECT_NE(Look("Home kit"), "it isn't there");
}

TEST_F(Shelves, PlayersWithoutGemsComeBackToWhatTheyWanted) {
    Purchases::Offer("WelcomeChest");
    Happened();
    EXPECT_EQ(Yes(), "opens PopupBuyMoreGems: Not enough gems");
    EXPECT_EQ(Says("UpperText"), "You need more gems for Welcome chest.");
    EXPECT_THAT(Yes(), testing::EndsWith("opens MainMenuShop"));
    Run(1);
    EXPECT_EQ(Says("Contents/Title/Label"), "Gems and coins");
    EXPECT_EQ(Back(), "back to BuyItempackUI");
    No();
    Back();
    EXPECT_EQ(Open("WelcomeChest"), "Essentials") << "its own shelf";
    Back();
    me->bc = 0;
    Shop::OfferMoreGems(Currency::RediDore, "");
    Happened();
    EXPECT_EQ(Says("UpperText"), "-") << "there is no reason to give";
}

TEST_F(Shelves, CoinsCostExactlyTheirPrice) {
    for (const int gems : {4499, 4500}) {
        me->gems = gems;
        Happened();
        Purchases::Buy("byte_coin_01");
        EXPECT_EQ(Happened(),
                  gems < 4500 ? "opens PopupBuyMoreGems: Not enough gems" : "sends BIPack IPId=byte_coin_01, waits");
        if (gems < 4500) No();
    }
}

TEST_F(Shelves, MoneyIsTakenOnlyForWhatFits) {
    const std::string slime = "com.brindle.orvane.virtualpetslime";
    me->AddItemToInventory(InventoryKey(SoilBlock), 1);
    const auto slots = std::exchange(me->inventorySlots, 1);
    Happened();
    Purchases::Buy(slime);
    EXPECT_EQ(Happened(), "opens CustomIconPurchaseUI: Not enough room");
    No();
    me->inventorySlots = slots;
    Happened();
    Purchases::Buy(slime);
    EXPECT_EQ(Happened(), "sends TransactionStarted ProductIDKey=" + slime + ", waits");
    const IapItem starter = IapItems::GetItemWithProductId("com.brindle.orvane.starterpack");
    LimitedOffer offer{starter.limitedOfferType, LimitedOfferStatus::Available};
    offer.endTime = BrindleTime::Get().AddDays(1);
    me->limitedOffersAvailable = {offer};
    Hear(Message("TransactionStarted"));
    No();
    Purchases::Buy(starter.storeID);
    EXPECT_EQ(Happened(), "sends CBlO lTOT=1, waits");
    EXPECT_EQ(Hear(Message("CBlO").Add(NetStrings::LimitedTimeOfferType, starter.limitedOfferType).Add("S", false)),
              "opens BluePopupUI: You have it already, waits no more");
    Yes();
    const std::string title = Text(starter.localizationKey);
    Open("Gems");
    EXPECT_NE(Look(title), "it isn't there");
    Choose(title);
    Yes();
    Hear(Message("CBlO").Add(NetStrings::LimitedTimeOfferType, starter.limitedOfferType).Add("S", true));
    Hear(Message("TransactionStarted"));
    EXPECT_THAT(Yes(), testing::HasSubstr("gems 0 > 5000, HatAdventurer 0 > 1"));
    Yes();
    EXPECT_EQ(Press("CloseButton"), "back to MainMenuShop");
    EXPECT_EQ(Look(title), "it isn't there") << "it is sold only once";
}

TEST_F(Shelves, CoinsBuyAOneTimePackOnlyOnce) {
    Open("Essentials");
    EXPECT_NE(Look("Welcome chest"), "it isn't there");
    Hear(Message("BBCItem")
             .Add(NetStrings::ErrorReason, 0)
             .Add(NetStrings::ItemPackId, "WelcomeChest")
             .Add(NetStrings::IsOneTime, true));
    Press("CloseButton");
    EXPECT_EQ(Look("Welcome chest"), "it isn't there");
    const RediDoreShopItem pickaxe{.item = WeaponPickaxeSturdy, .itemAmount = 1};
    EXPECT_EQ(Hear(Message("BBCItem").Add(NetStrings::ErrorReason, 0).Add(NetStrings::Item, pickaxe.GetBSON())),
              "sends CiD IK=WeaponPickaxeSturdy, sends A AE=6, WeaponPickaxeSturdy 0 > 1, back to OpenItemPackUI")
        << "it asks for the pickaxe's wear";
}

TEST_F(Shelves, PlayersWithoutRoomComeBackToWhatTheyWanted) {
    me->gems = 100'000;
    Happened();
    for (const char* pack : {"DailySurprise", "WelcomeChest"}) {
        Purchases::Buy(pack);
        Happened();
        Hear(Message("BIPack").Add(NetStrings::ErrorReason, "InFULL").Add(NetStrings::Count, 3));
        EXPECT_EQ(Yes(), "sends BuyInventorySlots, closes, waits");
        EXPECT_THAT(Hear(Message("BuyInventorySlots").Add("S", "PS").Add(NetStrings::Amount, 70)),
                    testing::EndsWith(fmt::format("opens BuyItempackUI: Buy {}?, waits no more",
                                                  TextManager::GetItemPackTitle(pack))));
        No();
    }
}
