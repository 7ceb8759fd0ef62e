#include "engine/draw/Picture.h"

#include <cstdlib>

// The decoder asks for as much as a file makes it unpack, and after a broken one reads what it never wrote.
namespace {
thread_local std::size_t mostBytes = 0;
void* Allocate(std::size_t size) { return size > mostBytes ? nullptr : std::calloc(1, size); }
void* Enlarge(void* block, std::size_t size) { return size > mostBytes ? nullptr : std::realloc(block, size); }
}  // namespace
#define STBI_MALLOC(size) Allocate(size)
#define STBI_REALLOC(block, size) Enlarge(block, size)
#define STBI_FREE(block) std::free(block)
#define STB_IMAGE_IMPLEMENTATION
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STBI_NO_STDIO
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STBI_WRITE_NO_STDIO
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wmissing-field-initializers"
#pragma GCC diagnostic ignored "-Wunused-function"
#include <stb/stb_image.h>
#include <stb/stb_image_write.h>
#pragma GCC diagnostic pop

#include "base/Bytes.h"
#include "base/Files.h"
#include "base/Log.h"

std::optional<Picture> DecodePng(std::span<const std::uint8_t> bytes, const std::string& name, int largest) {
    int width = 0, height = 0, channels = 0;
    const int size = int(std::min<std::size_t>(bytes.size(), 1 << 30));
    mostBytes = std::size_t(largest) * std::size_t(largest) * 8 + (1 << 20);  // at 16 bits a channel
    if (stbi_info_from_memory(bytes.data(), size, &width, &height, &channels) &&
        (width > largest || height > largest)) {
        LogError("{}: {} x {} pixels are too many for a picture", name, width, height);
        return std::nullopt;
    }
    const std::unique_ptr<stbi_uc, void (*)(void*)> pixels(
        stbi_load_from_memory(bytes.data(), size, &width, &height, &channels, 4), stbi_image_free);
    if (!pixels) {
        LogError("{}: not a readable picture ({})", name, stbi_failure_reason());
        return std::nullopt;
    }
    Picture picture(width, height);
    std::copy_n(pixels.get(), picture.rgba.size(), picture.rgba.begin());
    return picture;
}

std::optional<Picture> LoadPng(const std::filesystem::path& path) {
    const auto bytes = ReadBinaryFile(path);
    if (bytes) return DecodePng(*bytes, path.string());
    LogError("{}: no such picture", path.string());
    return std::nullopt;
}

bool SavePng(const Picture& picture, const std::filesystem::path& path) {
    ByteArray bytes;
    const auto append = [](void* to, void* data, int size) {
        Append(*static_cast<ByteArray*>(to), std::span(static_cast<const std::uint8_t*>(data), std::size_t(size)));
    };
    stbi_write_png_to_func(append, &bytes, picture.width, picture.height, 4, picture.rgba.data(), picture.width * 4);
    return WriteFile(path, bytes);
}
