#include "engine/draw/Picture.h"

#include <cstdlib>

// The decoder allocates whatever size a file claims, and after errors reads memory that it has never written. So these
// functions limit the size, and clear new blocks.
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

namespace {
// The decoder trusts a JPEG's code tables: it would write one of more than 256 codes past the end of its own.
bool HasSoundTables(std::span<const std::uint8_t> bytes) {
    const auto at = [&](std::size_t i) { return i < bytes.size() ? int(bytes[i]) : 0; };
    const auto isSound = [&](std::size_t table, int left) {
        while (left > 0) {
            int codes = 0;
            for (std::size_t length = 1; length <= 16; length++) codes += at(table + length);
            if (codes > 256) return false;
            table += std::size_t(17 + codes);
            left -= 17 + codes;
        }
        return true;
    };
    constexpr int tables = 0xC4, scan = 0xDA;
    bool isHeader = true;  // in which each segment states its length; after it anything may follow
    std::size_t i = 1;
    while (at(i) == 0xFF) i++;
    for (i++; i < bytes.size();) {
        const int mark = at(i) == 0xFF ? at(i + 1) : 0xFF;
        i += mark == 0xFF ? 1 : 2;
        if (mark == 0xFF) continue;
        const int length = at(i) << 8 | at(i + 1);
        if (mark == tables && !isSound(i + 2, length - 2)) return false;
        isHeader = isHeader && mark != scan;
        if (isHeader) i += std::size_t(length);
    }
    return true;
}
}  // namespace

std::optional<Picture> DecodePng(std::span<const std::uint8_t> bytes, const std::string& name, int largest) {
    if (!bytes.empty() && bytes[0] == 0xFF && !HasSoundTables(bytes)) {
        LogError("{}: the picture's tables are damaged", name);
        return std::nullopt;
    }
    int width = 0, height = 0, channels = 0;
    const int size = int(std::min<std::size_t>(bytes.size(), 1 << 30));
    mostBytes = std::size_t(largest) * std::size_t(largest) * 8 + (1 << 20);  // at 16 bits per channel
    if (stbi_info_from_memory(bytes.data(), size, &width, &height, &channels) &&
        (width > largest || height > largest)) {
        LogError("{}: a picture of {} x {} pixels is too large", name, width, height);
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
