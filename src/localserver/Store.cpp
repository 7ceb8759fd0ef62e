#include "localserver/Store.h"

#include <sodium.h>
#include <unistd.h>

#include "base/Files.h"
#include "base/Log.h"
#include "base/Time.h"
#include "model/bson/SimpleBSON.h"

namespace {
constexpr const char *ending = ".bson", *beforeEnding = ".before";
constexpr std::size_t sumSize = crypto_generichash_BYTES_MIN;

std::array<std::uint8_t, sumSize> SumOf(std::span<const std::uint8_t> document) {
    std::array<std::uint8_t, sumSize> sum;
    crypto_generichash(sum.data(), sum.size(), document.data(), document.size(), nullptr, 0);
    return sum;
}

bool WriteSummed(const std::filesystem::path& path, ByteArray document) {
    const auto sum = SumOf(document);
    document.insert(document.end(), sum.begin(), sum.end());
    return WriteFile(path, document, true);
}

// The document of a file, which begins with its own length. Files of earlier versions have no sum.
std::optional<ByteArray> ReadSummed(const std::filesystem::path& path) {
    std::optional<ByteArray> file = ReadKeptFile(path);
    if (!file) return file;
    std::int32_t length = 0;
    if (file->size() >= sizeof length) std::memcpy(&length, file->data(), sizeof length);
    const std::size_t sum = file->size() - std::size_t(length);
    const bool isWhole = length > 0 && std::size_t(length) <= file->size() && (sum == 0 || sum == sumSize);
    if (!isWhole || (sum > 0 && !std::ranges::equal(SumOf(std::span(*file).first(std::size_t(length))),
                                                    std::span(*file).last(sumSize))))
        throw std::runtime_error(path.string() + " is damaged");
    file->resize(std::size_t(length));
    return file;
}

bool IsWhole(const std::filesystem::path& path) try {
    return ReadSummed(path).has_value();
} catch (const std::exception&) {
    return false;
}

// Letters, digits, and the signs in names of worlds.
bool IsPlainWord(const std::string& word) {
    constexpr std::string_view signs = "-_^{}[]";
    return !word.empty() && word.size() <= 100 && std::ranges::all_of(word, [&](unsigned char letter) {
        return std::isalnum(letter) || signs.find(char(letter)) != signs.npos;
    });
}
}  // namespace

Kept::Kept(std::string kind, std::string id) : kind(std::move(kind)), id(std::move(id)) {
    if (!IsPlainWord(this->kind) || !IsPlainWord(this->id)) throw std::runtime_error("invalid name of a document");
}

void Kept::WriteDown() {
    if (auto bytes = SimpleBSON::Dump(Written())) {
        ahead = std::move(*bytes);
        isChanged = false;
    }
}

// The step's file holds all new documents. Once it is written they count as saved; then each goes to its own file.
Store::Store(std::filesystem::path folder) : folder(std::move(folder)), stepFile(this->folder / "step.bson") {
    std::filesystem::create_directories(this->folder);
    // Two servers would overwrite each other's work. The lock ends with the process, however that ends.
    lock.reset(std::fopen((this->folder / "lock").c_str(), "ae"));
    if (lock && lockf(fileno(lock.get()), F_TLOCK, 0) < 0 && errno == EAGAIN)
        throw std::runtime_error("another server uses the folder " + this->folder.string());
    FinishStep();
    const std::filesystem::path trial = this->folder / "trial";
    if (!WriteFile(trial, "x")) throw std::runtime_error("cannot write into the folder " + this->folder.string());
    std::filesystem::remove(trial);
}

void Store::FinishStep() const {
    std::optional<ByteArray> step;
    try {
        step = ReadSummed(stepFile);
    } catch (const std::exception& error) {
        // The versions before it are still there.
        LogError("the last changes are lost: {}", error.what());
        std::filesystem::rename(stepFile, folder / "step.damaged");
    }
    if (step && !Apply(SimpleBSON::Load(*step))) throw std::runtime_error("cannot finish " + stepFile.string());
}

std::filesystem::path Store::FileOf(const std::string& kind, const std::string& id) const {
    return folder / kind / (id + ending);
}
// If only the previous version is there, the disk has lost the newer one.
bool Store::Has(const std::string& kind, const std::string& id) const {
    if (!IsPlainWord(id)) return false;
    const std::string file = FileOf(kind, id);
    return std::filesystem::exists(file) || std::filesystem::exists(file + beforeEnding);
}
std::set<std::string> Store::Ids(const std::string& kind) const {
    std::set<std::string> ids;
    std::error_code noneYet;
    for (const auto& entry : std::filesystem::directory_iterator(folder / kind, noneYet)) {
        const std::filesystem::path& file = entry.path();
        if (file.extension() == ending || file.extension() == beforeEnding) ids.insert(file.stem().stem());
    }
    return ids;
}
std::optional<ByteArray> Store::Read(const std::string& kind, const std::string& id) const {
    if (!IsPlainWord(id)) return std::nullopt;
    const std::string file = FileOf(kind, id), before = file + beforeEnding;
    try {
        if (auto document = ReadSummed(file)) return document;
    } catch (const std::exception& error) {
        LogError("{}", error.what());
        if (auto document = ReadSummed(before)) return document;
        throw;
    }
    auto document = ReadSummed(before);
    if (document) LogError("{} is missing; using the version before it", file);
    return document;
}

bool Store::WriteAhead(std::span<Kept* const> all, double end, bool isLate) {
    bool hasWritten = false;  // at least one: looking through all may already take longer
    for (const bool isAgain : {false, true})
        for (Kept* each : all) {
            if (!each->isChanged || each->ahead.empty() == isAgain) continue;
            if (std::exchange(hasWritten, true) && MonotonicSeconds() > end) return isAgain && isLate;
            each->WriteDown();
        }
    return true;
}
Store::Step Store::Take(std::span<Kept* const> all) {
    Step step;
    for (Kept* each : all) {
        if (each->isChanged) each->WriteDown();
        if (each->isChanged || each->ahead.empty()) continue;
        step.documents.emplace_back(each->kind + "/" + each->id, std::exchange(each->ahead, {}));
        step.kept.push_back(each);
    }
    return step;
}
void Store::GiveBack(const Step& step) {
    for (Kept* each : step.kept) each->isChanged = true;
}

bool Store::Write(const Step& step) const {
    if (step.documents.empty()) return true;
    BSONObject all;
    for (const auto& [name, document] : step.documents) all.Set(name, document);
    const auto bytes = SimpleBSON::Dump(all);
    return bytes && WriteSummed(stepFile, *bytes) && Apply(all);
}

bool Store::Apply(const BSONObject& step) const {
    std::error_code problem;
    for (const std::string& name : step.Keys()) {
        const std::filesystem::path file = folder / (name + ending), before = file.string() + beforeEnding;
        if (IsWhole(file)) {  // otherwise `before` is the last good one
            std::filesystem::remove(before, problem);
            std::filesystem::create_hard_link(file, before, problem);
        }
        const ByteArray document = step[name].binaryValue();
        if (!WriteSummed(file, document)) return false;
        if (!std::filesystem::exists(before) && !WriteSummed(before, document)) return false;  // for a new file
    }
    std::filesystem::remove(stepFile, problem);
    if (problem) LogError("cannot remove {}: {}", stepFile.string(), problem.message());
    return !problem;
}
