// For documents that hold thousands of others, each of which is needed once: read all together they take ten times the
// memory of their bytes, and touching that memory takes longer than the reading.
#pragma once
#include <functional>
#include <initializer_list>
#include <span>

#include "model/bson/BSONValue.h"

namespace SimpleBSON {
// Like Load, but the documents under these keys stay unread, as binary values for ForEachEntry.
BSONObject LoadAround(std::span<const std::uint8_t> bytes, std::initializer_list<std::string_view> unreadKeys,
                      int depth = 0);

// The documents inside the document in these bytes, still unread. Throws BSONError.
std::vector<std::span<const std::uint8_t>> DocumentsIn(std::span<const std::uint8_t> bytes);

// Visits a document's entries in order, whether it stayed unread or not. Throws BSONError at malformed bytes, after
// visiting the entries before them.
void ForEachEntry(const BSONValue& document,
                  const std::function<void(const std::string& key, const BSONValue&)>& visit);
}  // namespace SimpleBSON
