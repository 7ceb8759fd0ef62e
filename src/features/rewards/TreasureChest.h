// A treasure chest opens by its key, or for gems.
#pragma once

class BSONObject;

namespace TreasureChest {
void Book(const BSONObject& answer);  // it is open: what that cost, and what was inside
void OfferAgain();                    // it stayed shut
}  // namespace TreasureChest
