// Vendors and altars take the price in their catalogue once, and give what is offered.
#include "model/config/rules/Npcs.h"
#include "model/data/VendorCatalogs.h"
#include "model/items/NPCs.h"
#include "tests/server/TestClient.h"

using enum BlockType;

namespace {
class Vendors : public testing::Test {
protected:
    Vendors() {
        place = World().playerStartPosition + Vector2i(1, 1);
        World().SetBlock(VendorNPC, place);
    }
    ::World& World() const { return server.server->FindRoom("MEADOW")->world; }
    PlayerData& Record() { return server.server->OpenAccount("ann")->record; }
    void Sell(VendorNPCCatalog catalog) const {
        As<IVendorNPC>(World().GetWorldItemData(place))->vendorNPCCatalogs = {int(catalog)};
    }
    bool Buys(VendorNPCCatalog catalog, int index) {
        Message request = Message("PVi").Add(place).Add("vC", catalog).Add("vI", index);
        answer = ann.Ask(wanted.IsNone() ? request : request.Add(wanted), "PVi");
        return answer["S"].boolValue();
    }
    // Gives the player this amount of the currency, and only one slot: what is paid makes room.
    void Hold(const VendorCatalogItem& offer, int amount) {
        PlayerData& player = Record();
        player.inventory = {};
        player.inventorySlots = 1;
        player.gems = offer.IsGemBought() ? amount : offer.extraGemPrice;
        player.bc = offer.IsBCBought() ? amount : 0;
        if (offer.priceCurrencyType == Currency::None && amount > 0) player.inventory.Set(offer.priceItem, amount);
    }
    std::string Possessions() {
        const PlayerData& player = Record();
        std::string text = fmt::format("{} gems, {} coins", player.gems, player.bc);
        for (const Inventory::Slot& slot : player.inventory.Slots())
            text += fmt::format(", {} {}", slot.amount, slot.key.ToString());
        return text;
    }

    TestServer server;
    TestClient ann{server, "ann", "MEADOW"};
    Vector2i place;
    InventoryKey wanted;  // the item in the client's catalogue, if it sends one
    BSONObject answer;    // the client updates its record from it
};
}  // namespace

TEST_F(Vendors, EachOfferCostsItsPriceAndIsGivenOnce) {
    Record().ftueSoldItemIDs.clear();
    for (const auto& [catalog, data] : VendorCatalogs::catalogs) {
        Sell(catalog);
        for (const VendorCatalogItem& offer : data.availableItems) {
            SCOPED_TRACE(fmt::format("catalogue {}, offer {}", int(catalog), offer.indexInCatalog));
            if (offer.ftueSoldItemID != FTUESoldItemID::None) {  // a present for newcomers
                Hold(offer, 0);
                EXPECT_TRUE(Buys(catalog, offer.indexInCatalog));
                EXPECT_EQ(Record().GetCount(offer.soldItem), offer.soldItemAmount);
            }
            const int price = offer.price;
            Hold(offer, price - 1);
            const std::string before = Possessions();
            EXPECT_FALSE(Buys(catalog, offer.indexInCatalog));
            EXPECT_EQ(Possessions(), before);

            Hold(offer, price);
            EXPECT_TRUE(Buys(catalog, offer.indexInCatalog));
            const bool isGems = offer.soldItemCurrencyType == Currency::Gem,
                       isCoins = offer.soldItemCurrencyType == Currency::RediDore;
            std::string promised =
                fmt::format("{} gems, {} coins", isGems ? offer.soldItemAmount : 0, isCoins ? offer.soldItemAmount : 0);
            if (!isGems && !isCoins)
                promised += fmt::format(", {} {}", offer.soldItemAmount, offer.soldItem.ToString());
            EXPECT_EQ(Possessions(), promised);
            EXPECT_EQ(answer[NetStrings::Amount].int32Value(), offer.soldItemAmount);
            if (!isGems && !isCoins) {
                EXPECT_EQ(answer["IK"].int32Value(), InventoryKey::InventoryKeyToInt(offer.soldItem));
            }
        }
    }
}

TEST_F(Vendors, SellOnlyWhatTheyOfferToNearbyPlayersWithRoom) {
    const auto catalog = VendorNPCCatalog::PetsVendorOdalysCatalog;
    const VendorCatalogItem& dog = VendorCatalogs::GetVendorCatalogData(catalog)->availableItems.at(0);
    const int count = int(VendorCatalogs::GetVendorCatalogData(catalog)->availableItems.size());
    const Vector2i counter = place;
    const struct {
        const char* why;
        std::function<void()> spoil;
        int index = 0;
    } cases[] = {{"another's goods", [&] { Sell(VendorNPCCatalog::DemonAltarCatalog); }},
                 {"from afar",
                  [&] {
                      place = counter + Vector2i(20, 0);
                      World().SetBlock(VendorNPC, place);
                      Sell(catalog);
                  }},
                 {"no such offer", [] {}, count},
                 {"nor this", [] {}, -1},
                 {"what an older client takes for a cat", [&] { wanted = InventoryKey(VirtualPetCat); }},
                 {"a full bag", [&] { Record().inventorySlots = 0; }}};
    for (const auto& [why, spoil, index] : cases) {
        place = counter;
        wanted = {};
        Sell(catalog);
        Hold(dog, 100'000);
        spoil();
        const std::string before = Possessions();
        EXPECT_FALSE(Buys(catalog, index)) << why;
        EXPECT_EQ(Possessions(), before) << why;
    }
}
