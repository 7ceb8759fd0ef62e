// Whole files, read and written so that a crash never leaves half of one.
#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <span>
#include <string>
#include <vector>

std::optional<std::string> ReadTextFile(const std::filesystem::path& path);
std::optional<std::vector<std::uint8_t>> ReadBinaryFile(const std::filesystem::path& path);

// For files that must not be lost. Returns nothing only if there is no such file; throws std::runtime_error if there is
// one that can't be read, for instance because too many files are open. It would otherwise be taken for a first start.
std::optional<std::vector<std::uint8_t>> ReadKeptFile(const std::filesystem::path& path);

// A file that is loaded from the disk page by page as it is read, and whose memory the system can reclaim. Changes to
// the bytes don't reach the file.
class MappedFile {
public:
    explicit MappedFile(const std::filesystem::path& path);  // no bytes if it can't be read
    ~MappedFile();
    MappedFile(const MappedFile&) = delete;

    std::span<std::uint8_t> bytes;
};

// The game's own files: pictures, tables, texts. They are in the folder "assets" next to the program.
std::filesystem::path AssetPath(std::string_view name);

// Writes a new file next to it, syncs and renames that, so the file has either its old content or the new one.
// `privately` keeps out other users of the machine (mode 0600). On failure it logs the reason and returns false.
bool WriteFile(const std::filesystem::path& path, std::span<const std::uint8_t> bytes, bool privately = false);
bool WriteFile(const std::filesystem::path& path, std::string_view text, bool privately = false);
