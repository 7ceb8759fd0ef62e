#include "model/data/RediDoreShopItem.h"

#include "model/bson/BSONFields.h"
#include "model/requests/NetStrings.h"

namespace Key = NetStrings;

RediDoreShopItem RediDoreShopItem::FromBSON(const BSONObject& document) {
    RediDoreShopItem offer;
    auto fields = BSONFields::Reading(document);
    fields(NetStrings::IndexKey, offer.orderNumber)(NetStrings::ItemPackId, offer.itemPackID);
    if (offer.IsItemPack())
        offer.itemAmount = 1;
    else if (document.ContainsKey(NetStrings::BlockType))
        fields(NetStrings::BlockType, offer.item)(NetStrings::Amount, offer.itemAmount);
    fields(NetStrings::RediDoreAmount, offer.rediDorePrice);
    fields(NetStrings::Timestamp, offer.startTimeTicks)(NetStrings::Timestamp2, offer.endTimeTicks);
    return offer;
}

BSONObject RediDoreShopItem::GetBSON() const {
    BSONObject document;
    if (item != BlockType::None) {
        document.Set(NetStrings::BlockType, item);
        document.Set(NetStrings::Amount, itemAmount);
    } else {
        document.Set(NetStrings::ItemPackId, itemPackID);
    }
    document.Set(NetStrings::RediDoreAmount, rediDorePrice);
    if (orderNumber > 0) document.Set(NetStrings::IndexKey, orderNumber);
    if (startTimeTicks > 0) document.Set(NetStrings::Timestamp, startTimeTicks);
    if (endTimeTicks > 0) document.Set(NetStrings::Timestamp2, endTimeTicks);
    return document;
}

bool RediDoreShopItem::operator==(const RediDoreShopItem& other) const {
    const auto what = [](const RediDoreShopItem& offer) {
        return std::tie(offer.item, offer.itemPackID, offer.itemAmount, offer.rediDorePrice, offer.startTimeTicks,
                        offer.endTimeTicks);
    };
    return what(*this) == what(other);
}
