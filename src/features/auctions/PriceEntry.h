// What a price costs its player: the deposit of a sale, or all that an order has to hold.
#pragma once
#include <cstdint>
#include <string>

class PlayerData;

struct PriceEntry {
    int price = 0;  // 0 while the text is none
    int commission = 0;
    std::int64_t toPay = 0;         // at once
    const char* refusal = nullptr;  // the key of a text

    PriceEntry(const std::string& text, bool isOrder, const PlayerData& player);
};
