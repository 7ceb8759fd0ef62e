// The phone's store, where products cost real money. This device has none: a purchase says so, takes no money, and asks
// whether the player wants the product anyway.
#pragma once
#include <functional>
#include <string>

struct IapItem;

enum class PurchaseResult { Success, UserCancelled, PurchasingUnavailable };
std::string NameOf(PurchaseResult result);  // as sent to analytics

namespace Purchaser {
std::string GetLocalizedPrice(const IapItem& product);
void Buy(const IapItem& product, std::function<void(PurchaseResult)> ended);  // called once
}  // namespace Purchaser
