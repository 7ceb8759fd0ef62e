// The LZMA-alone container, in which the server packs worlds.
#pragma once
#include "base/Bytes.h"

// Throws std::runtime_error for damaged data, and for more than the largest packet holds, whatever size is announced.
ByteArray DecodeLzmaAlone(std::span<const std::uint8_t> packed);
ByteArray EncodeLzmaAlone(std::span<const std::uint8_t> data);
