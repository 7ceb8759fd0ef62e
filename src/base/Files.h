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

// What somebody would lose: nothing only when there is no such file. Throws std::runtime_error when there is one that
// can't be read, for instance because too many others are open; it must not be taken for a new beginning.
std::optional<std::vector<std::uint8_t>> ReadKeptFile(const std::filesystem::path& path);

// A file whose bytes come from the disk where they are looked at, and whose memory the system can take back. They may
// be changed: the file stays as it is.
class MappedFile {
public:
    explicit MappedFile(const std::filesystem::path& path);  // without bytes when it can't be read
    ~MappedFile();
    MappedFile(const MappedFile&) = delete;

    std::span<std::uint8_t> bytes;
};

// The game's own files: pictures, tables, texts. They stand in the folder "assets" beside the program.
std::filesystem::path AssetPath(std::string_view name);

// Writes beside the file, syncs and renames: the old content or the new one stands, never a part.
// `privately` keeps other users of the machine out (mode 0600). Logs and answers false on failure.
bool WriteFile(const std::filesystem::path& path, std::span<const std::uint8_t> bytes, bool privately = false);
bool WriteFile(const std::filesystem::path& path, std::string_view text, bool privately = false);
