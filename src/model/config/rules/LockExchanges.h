// Exchanging smaller locks for a larger one, or the reverse.
#pragma once
#include <algorithm>

#include "model/config/Economy.h"
#include "model/world/BlockType.h"

struct LockExchange {
    BlockType given, wanted;
    int givenAmount, wantedAmount;

    bool IsCompression() const { return givenAmount > wantedAmount; }
    static const LockExchange* Find(BlockType wanted, bool isCompression);  // null if there is none
};
inline constexpr LockExchange lockExchanges[] = {
    {BlockType::LockPart, BlockType::LockWorld, ConfigData::worldLockPartConversionRate, 1},
    {BlockType::LockWorld, BlockType::LockPlatinum, ConfigData::worldLockConversionRate, 1},
    {BlockType::LockWorld, BlockType::LockPart, 1, ConfigData::worldLockPartConversionRate},
    {BlockType::LockPlatinum, BlockType::LockWorld, 1, ConfigData::worldLockConversionRate}};

inline const LockExchange* LockExchange::Find(BlockType wanted, bool isCompression) {
    const auto found = std::ranges::find_if(lockExchanges, [=](const LockExchange& each) {
        return each.wanted == wanted && each.IsCompression() == isCompression;
    });
    return found == std::end(lockExchanges) ? nullptr : found;
}
