#include "base/Files.h"

#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <fstream>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include "base/Log.h"

namespace {
template <class Bytes>
std::optional<Bytes> Read(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file || std::filesystem::is_directory(path)) return std::nullopt;
    Bytes bytes;
    file.seekg(0, std::ios::end);
    if (const auto size = file.tellg(); size > 0) {
        bytes.resize(std::size_t(size));
        file.seekg(0);
        file.read(reinterpret_cast<char*>(bytes.data()), size);
        bytes.resize(std::size_t(file.gcount()));
        return bytes;
    }
    file.clear();  // not every file reports its size
    file.seekg(0);
    return Bytes(std::istreambuf_iterator<char>(file), {});
}

bool WriteAll(int file, std::span<const std::uint8_t> bytes) {
    while (!bytes.empty()) {
        const ssize_t written = write(file, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        bytes = bytes.subspan(std::size_t(written));
    }
    return fsync(file) == 0;
}
}  // namespace

std::filesystem::path AssetPath(std::string_view name) {
    static const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "assets";
    return folder / name;
}

std::optional<std::string> ReadTextFile(const std::filesystem::path& path) { return Read<std::string>(path); }
std::optional<std::vector<std::uint8_t>> ReadBinaryFile(const std::filesystem::path& path) {
    return Read<std::vector<std::uint8_t>>(path);
}

MappedFile::MappedFile(const std::filesystem::path& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return;
    const off_t size = lseek(file, 0, SEEK_END);
    void* mapped =
        size > 0 ? mmap(nullptr, std::size_t(size), PROT_READ | PROT_WRITE, MAP_PRIVATE, file, 0) : MAP_FAILED;
    close(file);
    if (mapped != MAP_FAILED) bytes = {static_cast<std::uint8_t*>(mapped), std::size_t(size)};
}
MappedFile::~MappedFile() {
    if (!bytes.empty()) munmap(bytes.data(), bytes.size());
}

std::optional<std::vector<std::uint8_t>> ReadKeptFile(const std::filesystem::path& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0 && errno == ENOENT) return std::nullopt;
    std::vector<std::uint8_t> bytes;
    struct stat status {};
    constexpr std::size_t piece = 64 * 1024;
    if (file >= 0 && fstat(file, &status) == 0) bytes.reserve(std::size_t(status.st_size) + piece);
    ssize_t count = file < 0 ? -1 : 1;
    while (count > 0 || (count < 0 && file >= 0 && errno == EINTR)) {
        const std::size_t size = bytes.size();
        bytes.resize(size + piece);
        count = read(file, bytes.data() + size, piece);
        bytes.resize(size + std::size_t(std::max<ssize_t>(count, 0)));
    }
    const int problem = errno;
    if (file >= 0) close(file);
    if (count < 0) throw std::runtime_error(fmt::format("cannot read {}: {}", path.string(), std::strerror(problem)));
    return bytes;
}

bool WriteFile(const std::filesystem::path& path, std::span<const std::uint8_t> bytes, bool privately) {
    std::error_code ignored;
    if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path(), ignored);
    const std::string temporary = path.string() + ".new";
    const int file = open(temporary.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, privately ? 0600 : 0644);
    bool done = file >= 0 && WriteAll(file, bytes);
    if (file >= 0) done = close(file) == 0 && done;
    done = done && rename(temporary.c_str(), path.c_str()) == 0;
    if (!done) LogError("cannot write {}: {}", path.string(), std::strerror(errno));
    if (!done && file >= 0) std::filesystem::remove(temporary, ignored);  // frees the space on a full disk
    return done;
}

bool WriteFile(const std::filesystem::path& path, std::string_view text, bool privately) {
    return WriteFile(path, std::span(reinterpret_cast<const std::uint8_t*>(text.data()), text.size()), privately);
}
