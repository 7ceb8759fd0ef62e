// Documents that are written once and go to many, each time within another one.
#pragma once
#include <span>
#include <string_view>

#include "base/Bytes.h"

namespace SimpleBSON {
// Both are what Dump returns. The key must be new to `document`, where it becomes the last one.
void AddWritten(ByteArray& document, std::string_view key, std::span<const std::uint8_t> written);
}  // namespace SimpleBSON
