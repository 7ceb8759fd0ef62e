// What the server sells for byte coins today: an amount of an item, or a pack.
#pragma once
#include <string>
#include <vector>

#include "base/Time.h"
#include "model/bson/BSONValue.h"
#include "model/world/BlockType.h"

struct RediDoreShopItem {
    std::int32_t orderNumber = 0;
    BlockType item = BlockType::None;  // none for a pack
    std::string itemPackID;
    std::int32_t itemAmount = 0, rediDorePrice = 0;
    std::int64_t startTimeTicks = 0, endTimeTicks = 0;  // 0: no limit

    static RediDoreShopItem FromBSON(const BSONObject& document);
    BSONObject GetBSON() const;
    bool operator==(const RediDoreShopItem& other) const;  // ignores orderNumber
    bool IsItemPack() const { return !itemPackID.empty(); }
    bool IsOnSale(DateTime now) const {
        return startTimeTicks <= now.ticks && (endTimeTicks <= 0 || endTimeTicks >= now.ticks);
    }
};

namespace ItemPacks {
inline std::vector<RediDoreShopItem> rediDoreShopItems;  // in the server's order
}
