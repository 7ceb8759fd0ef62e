// Converts documents to bytes and back. Every length read is checked against the bytes that are there.
#pragma once
#include <optional>
#include <span>

#include "model/bson/BSONValue.h"

namespace SimpleBSON {
// Reads the document at the start of the bytes; what follows it is ignored. Nested documents begin at a depth above 0.
// Throws BSONError.
BSONObject Load(std::span<const std::uint8_t> bytes, int depth = 0);
// Returns nothing if the document can't be written; the log says why.
std::optional<ByteArray> Dump(const BSONObject& document);

inline constexpr int deepestNesting = 100;
}  // namespace SimpleBSON
