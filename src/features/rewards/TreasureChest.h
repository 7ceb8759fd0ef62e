// A treasure chest, which can be opened with its key or for gems.
#pragma once

class BSONObject;

namespace TreasureChest {
void Book(const BSONObject& answer);  // it has been opened: adds the contents, and takes the price
void OfferAgain();                    // it couldn't be opened
}  // namespace TreasureChest
