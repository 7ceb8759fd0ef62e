// What vendors and altars sell: paid once, in the offer's currency, and only after the server has agreed.
#include "client/ui/hud/WorldButtonsUI.h"
#include "features/vendors/Vendors.h"
#include "model/config/text/TextManager.h"
#include "model/data/VendorCatalogs.h"
#include "model/items/DataFactory.h"
#include "model/items/NPCs.h"
#include "tests/client/RoomStage.h"

using enum BlockType;
using testing::HasSubstr;

namespace {
constexpr VendorNPCCatalog catalog{1};

class Vendors : public RoomStage {
protected:
    Vendors() : before(VendorCatalogs::catalogs[catalog]) { EnterRoom(); }
    ~Vendors() override { VendorCatalogs::catalogs[catalog] = before; }

    void Visit(std::vector<VendorCatalogItem> offers) const {
        for (std::size_t i = 0; i < offers.size(); i++) {
            offers[i].catalogType = catalog;
            offers[i].indexInCatalog = std::int16_t(i);
        }
        VendorCatalogs::catalogs[catalog].availableItems = std::move(offers);
        const auto record = DataFactory::SpawnDataClassForEnum(VendorNPC);
        As<IVendorNPC>(record)->vendorNPCCatalogs = {int(catalog)};
        VendorUI::SetVendorUIValues(here, record, VendorNPC);
        ControllerHelper::rootUI->Open(Screen::VendorUI);
        Run(0.6f);
    }
    static void Answer(const VendorCatalogItem& offer, bool isYes) {
        Message answer("PVi");
        answer.Add(NetStrings::Success, isYes);
        if (isYes) answer.Add(NetStrings::Amount, offer.soldItemAmount);
        if (isYes && offer.soldItemCurrencyType == Currency::None) answer.Add(offer.soldItem);
        Hear(answer, 0.7f);
    }
    VendorCatalogData before;
};
constexpr const char *row = "Offers/Window/Content/Row 1/", *secondRow = "Offers/Window/Content/Row 2/";
}  // namespace

TEST_F(Vendors, EachOfferIsPaidOnceUnlessRefused) {
    const InventoryKey rose(Rose);
    const struct {
        VendorCatalogItem offer;
        const char *reads, *question, *changes;
    } cases[] = {{{.soldItem = soil, .soldItemAmount = 10, .priceCurrencyType = Currency::Gem, .price = 30},
                  "10 | Soil | 30",
                  "10x Soil for 30 gems?",
                  "gems 100 > 70, SoilBlock 0 > 10"},
                 {{.soldItem = soil, .soldItemAmount = 10, .priceCurrencyType = Currency::RediDore, .price = 30},
                  "10 | Soil | 30",
                  "10x Soil for 30 byte coins?",
                  "SoilBlock 10 > 20, coins 100 > 70"},
                 {{.soldItem = soil, .soldItemAmount = 1, .priceItem = rose, .price = 5, .extraGemPrice = 20},
                  "Soil | Needs: 5 x",
                  "Soil for 5x Rose?",
                  "gems 70 > 50, Rose 9 > 4, SoilBlock 20 > 21"},
                 {{.soldItemCurrencyType = Currency::RediDore,
                   .soldItemAmount = 7,
                   .priceCurrencyType = Currency::Gem,
                   .price = 50},
                  "7 | 7 byte coins | 50",
                  "7 byte coins for 50 gems?",
                  "gems 50 > 0, coins 70 > 77"}};
    me->gems = me->bc = 100;
    me->AddItemToInventory(rose, 9);
    Changes();
    for (const auto& [offer, reads, question, changes] : cases) {
        SCOPED_TRACE(changes);
        for (const bool isYes : {false, true}) {
            Visit({{.soldItem = bricks, .soldItemAmount = 1, .priceItem = rose, .price = 1}, offer});
            Changes();                                               // the visit itself changes the record
            EXPECT_EQ(Reads("Offers/Window/Content/Row 2"), reads);  // without a button until it is chosen
            TapOn(std::string(secondRow) + "Choose");
            TapOn(std::string(secondRow) + "Buy");
            EXPECT_EQ(Says("BodyText"), question);
            TapOn("PositiveButton");
            EXPECT_THAT(Sent(), HasSubstr("ID='PVi'"));
            EXPECT_TRUE(IsWaiting());
            Answer(offer, isYes);
            EXPECT_EQ(Changes(), isYes ? changes : "");
            EXPECT_EQ(Top(), isYes ? Screen::GenericClaimPopupUI : Screen::BluePopupUI) << "the result is reported";
            Answer(offer, isYes);
            EXPECT_EQ(Changes(), "") << "the answer has come twice";
            CloseAll();
        }
    }
}

TEST_F(Vendors, ImpossiblePurchasesAreNotRequested) {
    const InventoryKey rose(Rose);
    const VendorCatalogItem forGems{
        .soldItem = soil, .soldItemAmount = 10, .priceCurrencyType = Currency::Gem, .price = 30},
        forCoins{.soldItem = soil, .soldItemAmount = 10, .priceCurrencyType = Currency::RediDore, .price = 30},
        forRoses{.soldItem = soil, .soldItemAmount = 1, .priceItem = rose, .price = 5, .extraGemPrice = 20};
    const struct {
        const char* name;
        VendorCatalogItem offer;
        int gems, coins, roses, soils, slots;
        bool isAsked;
    } cases[] = {{"enough gems", forGems, 30, 0, 0, 0, 20, true},
                 {"a gem too few", forGems, 29, 99, 0, 0, 20, false},
                 {"enough coins", forCoins, 0, 30, 0, 0, 20, true},
                 {"a coin too few", forCoins, 99, 29, 0, 0, 20, false},
                 {"enough roses", forRoses, 20, 0, 5, 0, 20, true},
                 {"a rose too few", forRoses, 99, 99, 4, 0, 20, false},
                 {"a gem too few besides", forRoses, 19, 99, 5, 0, 20, false},
                 {"a full bag", forGems, 99, 0, 1, 0, 1, false},
                 {"the roses' place", forRoses, 99, 0, 5, 0, 1, true},
                 {"a place that some roses keep", forRoses, 99, 0, 6, 0, 1, false},
                 {"a full stack", forGems, 99, 0, 0, 995, 20, false}};
    for (const auto& [name, offer, gems, coins, roses, soils, slots, isAsked] : cases) {
        SCOPED_TRACE(name);
        me->inventory.Clear();
        me->gems = gems;
        me->bc = coins;
        me->inventorySlots = std::int16_t(slots);
        if (roses) me->AddItemToInventory(rose, roses);
        if (soils) me->AddItemToInventory(soil, soils);
        Visit({offer});
        TapOn(std::string(row) + "Choose");
        Sent();
        TapOn(std::string(row) + "Buy");
        if (Top() == Screen::PopupUI && Says("PositiveButton/PositiveText") == Text("BUY")) TapOn("PositiveButton");
        EXPECT_EQ(Sent().find("'PVi'") != std::string::npos, isAsked);
        if (isAsked) Answer(offer, false);
        CloseAll();
    }
}

// Offers are no longer new after a visit, the next altar shows its own, and nobody buys from afar.
TEST_F(Vendors, TheWindowBelongsToTheVisitedVendor) {
    VendorCatalogs::catalogs[catalog].version = 3;
    Visit({{.soldItem = soil, .soldItemAmount = 1, .priceCurrencyType = Currency::Gem, .price = 30}});
    EXPECT_EQ(me->GetCurrentVendorCatalogVersion(catalog), 3);
    const std::string offers = Reads("Offers");
    CloseAll();
    VendorUI::SetVendorUIValues(here, nullptr, OldAltar);
    ControllerHelper::rootUI->Open(Screen::VendorUI);
    Run(0.6f);
    EXPECT_NE(Reads("Offers"), offers);
    CloseAll();
    me->gems = 30;
    Visit({{.soldItem = soil, .soldItemAmount = 1, .priceCurrencyType = Currency::Gem, .price = 30}});
    ControllerHelper::worldButtonsUI->Visit(Screen::VendorUI, here);
    TapOn(std::string(row) + "Choose");
    TapOn(std::string(row) + "Buy");
    ASSERT_NE(Top(), Screen::VendorUI) << "it asks for confirmation";
    controller->player->ResetFunctionalityLocal(here + Vector2i{9, 0}, false);
    Run(1.5f);
    EXPECT_EQ(Top(), Screen::GameplayUI);
}

TEST_F(Vendors, AnOfferCanBeBoughtOnlyWhileItCanBePaid) {
    const InventoryKey rose(Rose);
    const VendorCatalogItem forRoses{.soldItem = soil, .soldItemAmount = 1, .priceItem = rose, .price = 5};
    me->AddItemToInventory(rose, 5);
    Visit({{.soldItem = bricks, .soldItemAmount = 1, .priceItem = rose, .price = 1}, forRoses});
    for (const char* each : {row, secondRow}) {
        TapOn(std::string(each) + "Choose");
        EXPECT_EQ(IsSeen(std::string(row) + "Selection"), each == row);
        EXPECT_EQ(IsSeen(std::string(secondRow) + "Selection"), each == secondRow);
    }
    const std::string buy = std::string(secondRow) + "Buy";
    TapOn(buy);
    TapOn("PositiveButton");
    me->RemoveItemsFromInventory(rose, 1);  // it is used meanwhile
    Answer(forRoses, false);
    TapOn("PositiveButton");
    ASSERT_EQ(Top(), Screen::VendorUI);
    EXPECT_FALSE(IsAwake(buy));
}

TEST_F(Vendors, OnlyTheFirstPurchaseIsFree) {
    const VendorCatalogItem offer{.soldItem = soil,
                                  .soldItemAmount = 1,
                                  .priceCurrencyType = Currency::Gem,
                                  .price = 30,
                                  .ftueSoldItemID = FTUESoldItemID(3)};
    me->gems = 30;
    me->accountAge = DateTime::UtcNow();
    Visit({offer});
    for (const bool isFree : {true, false}) {
        if (isFree) TapOn(std::string(row) + "Choose");
        EXPECT_EQ(Says(std::string(row) + "Price/Text"), isFree ? Text("FREE") : "30");
        TapOn(std::string(row) + "Buy");
        if (!isFree) TapOn("PositiveButton");
        EXPECT_THAT(Sent(), HasSubstr("'PVi'"));
        Answer(offer, true);
        EXPECT_EQ(me->gems, isFree ? 30 : 0);
        TapOn("PositiveButton");  // takes it
        Run(1);
        ASSERT_EQ(Top(), Screen::VendorUI);
    }
}
