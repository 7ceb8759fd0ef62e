#include "features/auctions/PriceEntry.h"

#include "base/Numbers.h"
#include "model/config/rules/Prices.h"
#include "model/player/PlayerData.h"

PriceEntry::PriceEntry(const std::string& text, bool isOrder, const PlayerData& player) {
    constexpr int highest = 2'147'483'646;
    const std::int64_t said = ParseInteger(text).value_or(0);
    if (said < 1 || said > highest) {
        refusal = text.empty() ? "" : "INVALID_INPUT";
        return;
    }
    price = int(said);
    const double discount = player.GetCurrentCommissionDiscountPercentage();
    // Orders pay the commission in advance, so it must be exactly what the server charges.
    commission = isOrder || discount > 0 ? ConfigData::GetCurrentAuctionCommissionForPriceWithDiscount(price, discount)
                                         : ConfigData::GetCurrentAuctionCommissionForPrice(price);
    toPay = isOrder ? said + commission
                    : ConfigData::GetDefaultAuctionDepositForPrice(price, player.GetCurrentDepositDiscountPercentage());
    if ((isOrder ? toPay : said) < ConfigData::GetMinimumAuctionPrice())
        refusal = "PRICE_TOO_LOW";
    else if (player.bc < toPay)
        refusal = isOrder ? "CANT_AFFORD_VAE_ORDER" : "CANT_AFFORD_VAE_DEPOSIT";
}
