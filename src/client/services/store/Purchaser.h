// The store in which the phone's owner pays with real money. This device has none: a purchase says so, takes no money,
// and asks whether the product shall come all the same.
#pragma once
#include <functional>
#include <string>

struct IapItem;

enum class PurchaseResult { Success, UserCancelled, PurchasingUnavailable };
std::string NameOf(PurchaseResult result);  // as it is reported

namespace Purchaser {
std::string GetLocalizedPrice(const IapItem& product);
void Buy(const IapItem& product, std::function<void(PurchaseResult)> ended);  // told once
}  // namespace Purchaser
