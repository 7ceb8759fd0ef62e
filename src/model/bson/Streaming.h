// Documents that hold thousands of others, of which each is needed once: read all together they take ten times the
// memory of their bytes, and touching so much of it costs more time than the reading.
#pragma once
#include <functional>
#include <initializer_list>
#include <span>

#include "model/bson/BSONValue.h"

namespace SimpleBSON {
// Load, but the documents under these keys stay as they came, in binary values, for ForEachEntry.
BSONObject LoadAround(std::span<const std::uint8_t> bytes, std::initializer_list<std::string_view> unreadKeys,
                      int depth = 0);

// The documents that stand in these bytes' document, still unread. Throws BSONError.
std::vector<std::span<const std::uint8_t>> DocumentsIn(std::span<const std::uint8_t> bytes);

// Visits a document's entries in their order, one that stayed unread as well as any other. Throws BSONError where the
// bytes make no sense; what came before is visited.
void ForEachEntry(const BSONValue& document,
                  const std::function<void(const std::string& key, const BSONValue&)>& visit);
}  // namespace SimpleBSON
