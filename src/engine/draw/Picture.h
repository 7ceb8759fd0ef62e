// A picture in memory: 8 bits per channel, rows from the top, colours not multiplied by alpha.
#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <span>
#include <string>
#include <vector>

struct Picture {
    int width = 0, height = 0;
    std::vector<std::uint8_t> rgba;

    Picture() = default;
    Picture(int width, int height) : width(width), height(height), rgba(std::size_t(width) * std::size_t(height) * 4) {}
    std::uint8_t* Pixel(int x, int y) { return &rgba[(std::size_t(y) * std::size_t(width) + std::size_t(x)) * 4]; }
    const std::uint8_t* Pixel(int x, int y) const { return const_cast<Picture*>(this)->Pixel(x, y); }
};

// On failure these log the reason, and return nothing or false.
// PNG or JPEG. Neither side may be longer than `largest`.
std::optional<Picture> DecodePng(std::span<const std::uint8_t> bytes, const std::string& name, int largest = 8192);
std::optional<Picture> LoadPng(const std::filesystem::path& path);
bool SavePng(const Picture& picture, const std::filesystem::path& path);
