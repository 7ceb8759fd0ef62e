#include "client/services/analytics/Ranges.h"

#include <algorithm>

const char* MemoryRange(int megabytes) {
    static constexpr Range ranges[] = {{257, "256"}, {513, "512"}, {1025, "1024"}, {2049, "2048"}};
    return In(ranges, megabytes, "2048+");
}

std::string CardName(Card card) {
    const std::string number = std::to_string(int(card));
    return card == Card::None ? "None"
                              : "Card" + std::string(3 - std::min<std::size_t>(3, number.size()), '0') + number;
}
