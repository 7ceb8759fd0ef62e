// Documents that are written once and sent to many clients, each time inside another document.
#pragma once
#include <span>
#include <string_view>

#include "base/Bytes.h"

namespace SimpleBSON {
using Written = std::span<const std::uint8_t>;  // what Dump returns
// Appends `document` to the bytes, with the others as its last entries "m7", "m8" and so on. These keys must be new.
void AppendJoined(ByteArray& bytes, Written document, std::string_view name, int firstNumber,
                  std::span<const Written> others);
}  // namespace SimpleBSON
