// The steps by which a player may buy more inventory slots for gems, in the order of the designers' table.
#pragma once
#include <cstdint>

namespace InventorySlotUpgrades {
void ClearSlotUpgrades();
void AddUpgradeItem(std::int16_t slotAmount, std::int32_t priceInGems);

bool IsThereUpgradeLevelAvailable(int currentSlotCount);
std::int16_t GetNextSlotCount(int currentSlotCount);       // after the next step; -1 if there is none
std::int32_t GetUpgradePriceInGems(int currentSlotCount);  // of the next step; -1 if there is none
std::int16_t GetSlotCountAtStart();                        // a new player's
}  // namespace InventorySlotUpgrades
