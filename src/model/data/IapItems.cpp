#include "model/data/IapItems.h"

#include "model/data/OrderedMap.h"

namespace {
std::map<iapType, std::vector<IapItem>> items;
OrderedMap<std::string, IapItem> itemsByStoreID;

template <class Items, class Condition>
IapItem First(const Items& items, Condition fits) {
    for (const IapItem& item : items)
        if (fits(item)) return item;
    return {};
}
template <class Condition>
IapItem FirstByStoreID(Condition fits) {
    for (const auto& [id, item] : itemsByStoreID)
        if (fits(item)) return item;
    return {};
}
}  // namespace

void IapItems::Clear() {
    items.clear();
    itemsByStoreID.Clear();
}
void IapItems::AddNewItem(IapItem item) {
    itemsByStoreID.Set(item.storeID, item);
    items[item.type].push_back(std::move(item));
}

const std::map<iapType, std::vector<IapItem>>& IapItems::GetFullIAPList() { return items; }
IapItem IapItems::GetItemWithProductId(const std::string& storeID) {
    const IapItem* item = itemsByStoreID.Find(storeID);
    return item ? *item : IapItem();
}
std::int32_t IapItems::GetIdWithProductId(const std::string& storeID) {
    const IapItem* item = itemsByStoreID.Find(storeID);
    return item ? std::int32_t(item->id) : -1;
}
IapItem IapItems::GetIAPFromCategory(iapType type, const std::string& storeID) {
    const auto category = items.find(type);
    if (category == items.end()) return {};
    return First(category->second, [&](const IapItem& item) { return item.storeID == storeID; });
}
IapItem IapItems::GetItemWithLimitedOfferType(LimitedOfferType offer) {
    return FirstByStoreID([&](const IapItem& item) { return item.limitedOfferType == offer; });
}
