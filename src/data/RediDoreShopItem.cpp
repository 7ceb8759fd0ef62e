#include "data/RediDoreShopItem.h"

#include "net/bson/BSONFields.h"
#include "net/requests/NetStrings.h"

namespace Key = NetStrings;

RediDoreShopItem RediDoreShopItem::FromBSON(const BSONObject& document) {
    RediDoreShopItem offer;
    auto fields = BSONFields::Reading(document);
    fields(Key::IndexKey, offer.orderNumber)(Key::ItemPackId, offer.itemPackID);
    if (offer.IsItemPack())
        offer.itemAmount = 1;
    else if (document.ContainsKey(Key::BlockType))
        fields(Key::BlockType, offer.item)(Key::Amount, offer.itemAmount);
    fields(Key::RediDoreAmount, offer.rediDorePrice);
    fields(Key::Timestamp, offer.startTimeTicks)(Key::Timestamp2, offer.endTimeTicks);
    return offer;
}

BSONObject RediDoreShopItem::GetBSON() const {
    BSONObject document;
    if (item != BlockType::None) {
        document.Set(Key::BlockType, item);
        document.Set(Key::Amount, itemAmount);
    } else {
        document.Set(Key::ItemPackId, itemPackID);
    }
    document.Set(Key::RediDoreAmount, rediDorePrice);
    if (orderNumber > 0) document.Set(Key::IndexKey, orderNumber);
    if (startTimeTicks > 0) document.Set(Key::Timestamp, startTimeTicks);
    if (endTimeTicks > 0) document.Set(Key::Timestamp2, endTimeTicks);
    return document;
}

bool RediDoreShopItem::operator==(const RediDoreShopItem& other) const {
    const auto what = [](const RediDoreShopItem& offer) {
        return std::tie(offer.item, offer.itemPackID, offer.itemAmount, offer.rediDorePrice, offer.startTimeTicks,
                        offer.endTimeTicks);
    };
    return what(*this) == what(other);
}
