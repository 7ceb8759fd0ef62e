// What a price costs the player: the deposit of a sale, or everything that an order has to pay in advance.
#pragma once
#include <cstdint>
#include <string>

class PlayerData;

struct PriceEntry {
    int price = 0;  // 0 if the text isn't a valid price
    int commission = 0;
    std::int64_t toPay = 0;         // at once
    const char* refusal = nullptr;  // the key of a text

    PriceEntry(const std::string& text, bool isOrder, const PlayerData& player);
};
