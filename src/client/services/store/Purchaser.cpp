#include "client/services/store/Purchaser.h"

#include "client/ui/popups/Ask.h"
#include "model/config/text/TextManager.h"
#include "model/data/IapItems.h"

std::string NameOf(PurchaseResult result) {
    constexpr const char* names[] = {"Success", "UserCancelled", "PurchasingUnavailable"};
    return names[std::size_t(result)];
}

std::string Purchaser::GetLocalizedPrice(const IapItem& product) {
    return fmt::format("${}.{:02}", product.steamCentPrice / 100, product.steamCentPrice % 100);
}

void Purchaser::Buy(const IapItem& product, std::function<void(PurchaseResult)> ended) {
    const auto answer = [ended](PurchaseResult result) { return [ended, result] { ended(result); }; };
    Ask({.topic = Text("STORE_TAKES_NO_MONEY"),
         .body = Text("STORE_TAKES_NO_MONEY_LONG", {GetLocalizedPrice(product)}),
         .onYes = answer(PurchaseResult::Success),
         .onNo = answer(PurchaseResult::UserCancelled)});
}
