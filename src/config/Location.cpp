#include "config/Location.h"

#include <cctype>
#include <fmt/format.h>

std::string ConfigData::GetLocationServiceURI(std::string_view ip) {
    // One path segment, whatever the text holds.
    std::string segment;
    for (const char c : ip) {
        const bool isPlain =
            std::isalnum(static_cast<unsigned char>(c)) || std::string_view("-._~").find(c) != std::string_view::npos;
        segment += isPlain ? std::string(1, c) : fmt::format("%{:02X}", static_cast<unsigned char>(c));
    }
    return locationServiceAddress + segment + "?api-key=" + locationServiceKey;
}
