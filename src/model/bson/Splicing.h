// Documents that are written once and go to many, each time within another one.
#pragma once
#include <span>
#include <string_view>

#include "base/Bytes.h"

namespace SimpleBSON {
using Written = std::span<const std::uint8_t>;  // what Dump returns
// Appends `document` to the bytes, with the others as its last entries: "m7", "m8" and so on, which must be new to it.
void AppendJoined(ByteArray& bytes, Written document, std::string_view name, int firstNumber,
                  std::span<const Written> others);
}  // namespace SimpleBSON
