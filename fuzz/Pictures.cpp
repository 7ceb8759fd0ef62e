// Pictures from the web: any bytes give a picture or none, with little memory and in little time.
#include <cstdlib>

#include "engine/draw/Picture.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    constexpr int largest = 2048;
    const auto picture = DecodePng({data, size}, "", largest);
    if (picture && (picture->width > largest || picture->height > largest)) std::abort();
    return 0;
}
