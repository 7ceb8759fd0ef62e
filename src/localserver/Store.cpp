#include "localserver/Store.h"

#include "base/Files.h"
#include "base/Log.h"
#include "net/bson/SimpleBSON.h"

namespace {
constexpr const char* ending = ".bson";

bool IsPlainWord(const std::string& word) {
    return !word.empty() && word.size() <= 100 && std::ranges::all_of(word, [](unsigned char letter) {
        return std::isalnum(letter) || letter == '-' || letter == '_';
    });
}
}  // namespace

Kept::Kept(std::string kind, std::string id) : kind(std::move(kind)), id(std::move(id)) {
    if (!IsPlainWord(this->kind) || !IsPlainWord(this->id)) throw std::runtime_error("there is no such document");
}

// The step's file holds all new documents. Once it stands, they count; then each goes to its own place.
Store::Store(std::filesystem::path folder) : folder(std::move(folder)), stepFile(this->folder / "step.bson") {
    std::filesystem::create_directories(this->folder);
    const auto step = ReadBinaryFile(stepFile);
    if (step && !Apply(SimpleBSON::Load(*step))) throw std::runtime_error("cannot finish " + stepFile.string());
    const std::filesystem::path trial = this->folder / "trial";
    if (!WriteFile(trial, "x")) throw std::runtime_error("cannot write into the folder " + this->folder.string());
    std::filesystem::remove(trial);
}

std::filesystem::path Store::FileOf(const std::string& kind, const std::string& id) const {
    return folder / kind / (id + ending);
}
bool Store::Has(const std::string& kind, const std::string& id) const {
    return IsPlainWord(id) && std::filesystem::exists(FileOf(kind, id));
}
std::vector<std::string> Store::Ids(const std::string& kind) const {
    std::vector<std::string> ids;
    std::error_code noneYet;
    for (const auto& entry : std::filesystem::directory_iterator(folder / kind, noneYet))
        if (entry.path().extension() == ending) ids.push_back(entry.path().stem());
    return ids;
}
std::optional<ByteArray> Store::Read(const std::string& kind, const std::string& id) const {
    return Has(kind, id) ? ReadBinaryFile(FileOf(kind, id)) : std::nullopt;
}

bool Store::Save(std::span<Kept* const> all) {
    BSONObject step;
    std::vector<Kept*> saved;
    for (Kept* each : all) {
        if (!each->isChanged) continue;
        if (const auto bytes = SimpleBSON::Dump(each->Written())) {
            step.Set(each->kind + "/" + each->id, *bytes);
            saved.push_back(each);
        }
    }
    if (saved.empty()) return true;
    const auto bytes = SimpleBSON::Dump(step);
    if (!bytes || !WriteFile(stepFile, *bytes, true) || !Apply(step)) return false;
    for (Kept* each : saved) each->isChanged = false;
    return true;
}

bool Store::Apply(const BSONObject& step) const {
    for (const std::string& name : step.Keys())
        if (!WriteFile(folder / (name + ending), step[name].binaryValue(), true)) return false;
    std::error_code problem;
    std::filesystem::remove(stepFile, problem);
    if (problem) LogError("cannot remove {}: {}", stepFile.string(), problem.message());
    return !problem;
}
