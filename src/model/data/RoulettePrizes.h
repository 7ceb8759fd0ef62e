// What the two wheels can give: the one in the mines and the chest of the jet race. Each has a pool of prizes for one
// to five stars; the best one is a main prize that changes every three months.
#pragma once
#include <array>
#include <optional>
#include <vector>

#include "base/Time.h"
#include "model/config/ItemTypes.h"
#include "model/data/RewardType.h"
#include "model/player/InventoryKey.h"
#include "model/world/CollectableData.h"

class BSONObject;
class PlayerData;

enum class RewardLevel : std::uint8_t { None, OneStar, TwoStar, ThreeStar, FourStar, FiveStar, END_OF_THE_ENUM };

namespace RollRoulettePrize {
// JetRaceFTUE: what the chest gives at a player's first race.
enum class PrizePoolType : std::int32_t { None, Mining, JetRace, JetRaceFTUE, END_OF_THE_ENUM };
enum class RoulettePrizeCategory : std::int32_t {
    Gem,
    RediDore,
    VIP,  // days of it
    Item,
    RandomLure,              // any lure of the rarity
    RandomMiningIngredient,  // any of the rarity
    MainPrize
};

struct RoulettePrize {
    RoulettePrizeCategory category = RoulettePrizeCategory::Gem;
    std::int32_t amount = 0;
    ItemRollValuation rarity = ItemRollValuation::None;
    InventoryKey ik;

    constexpr RoulettePrize(InventoryKey item, std::int32_t amount)
        : category(RoulettePrizeCategory::Item), amount(amount), ik(item) {}
    constexpr RoulettePrize(RoulettePrizeCategory category, std::int32_t amount,
                            ItemRollValuation rarity = ItemRollValuation::None)
        : category(category), amount(amount), rarity(rarity) {}
};

// What a sector with this many stars can give now, with each lure and ingredient by name. Empty if there is nothing.
std::vector<RoulettePrize> GetPrizeListingForSector(PrizePoolType pool, RewardLevel level);

struct MainPrizeWindow {
    BlockType prize = BlockType::None;  // None after 2040
    DateTime end;
};
MainPrizeWindow GetCurrentMainPrize(PrizePoolType pool);
}  // namespace RollRoulettePrize

namespace MiningTokens {
inline constexpr int amount = 10, price = 10000;  // a purchase, in gems
}

// What a spin has won, according to the server's answer.
struct WheelPrize {
    RewardLevel level = RewardLevel::None;
    RewardType type = RewardType::Unknown;
    std::int32_t amount = 0;
    std::optional<CollectableData> item;
    bool isStackFull = false;  // then the player gets nothing

    // Returns nothing if the server has refused, or doesn't say what was won.
    static std::optional<WheelPrize> Read(const BSONObject& answer);
    void AddTo(BSONObject& answer) const;
    void GiveTo(PlayerData& player) const;
};
