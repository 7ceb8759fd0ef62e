// Documents to bytes and back. Every length from outside is checked against the bytes that are there.
#pragma once
#include <optional>
#include <span>

#include "model/bson/BSONValue.h"

namespace SimpleBSON {
// The document at the start of the bytes; what follows it is ignored. One that lies in another begins deeper than 0.
// Throws BSONError.
BSONObject Load(std::span<const std::uint8_t> bytes, int depth = 0);
// Nothing when the document cannot be written; the log says why.
std::optional<ByteArray> Dump(const BSONObject& document);

inline constexpr int deepestNesting = 100;
}  // namespace SimpleBSON
