#include "tests/server/Changes.h"

#include "base/Files.h"
#include "base/Text.h"
#include "model/bson/SimpleBSON.h"

// Explicit instantiations may name private members. GCC only lets the same source call the friend.
std::vector<Kept*> BorrowedList(const Server& server);
template <auto list>
struct Lender {
    friend std::vector<Kept*> BorrowedList(const Server& server) { return (server.*list)(); }
};
template struct Lender<&Server::AllKept>;
std::vector<Kept*> AllKeptOf(const Server& server) { return BorrowedList(server); }

KeptState::KeptState(const Server& server) {
    const auto WrittenBy = [](const Kept& kept) { return kept.Written(); };
    for (const Kept* each : AllKeptOf(server)) {
        BSONObject& document = documents[{each->kind, each->id}] = each->Written();
        // Copied, as the original may be changed later.
        if (dynamic_cast<const KeptDocument*>(each)) document = SimpleBSON::Load(*SimpleBSON::Dump(document));
    }
    // Documents that aren't loaded yet are read from their files, without a Store, as the server may be writing just
    // now.
    for (const auto& file : std::filesystem::recursive_directory_iterator(server.Folder())) {
        const std::string kind = file.path().parent_path().filename(), id = file.path().stem();
        if (file.path().extension() != ".bson" || kind == server.Folder().filename() || documents.contains({kind, id}))
            continue;
        ByteArray bytes = ReadKeptFile(file.path()).value();
        std::int32_t length = 0;
        std::memcpy(&length, bytes.data(), sizeof length);
        if (std::size_t(length) > bytes.size()) continue;  // damaged by a test
        bytes.resize(std::size_t(length));                 // without the checksum
        const bool isPlayer = kind == Account::kind;       // for players, missing values are filled in
        documents[{kind, id}] = isPlayer ? WrittenBy(Account(id, bytes)) : SimpleBSON::Load(bytes);
    }
}

std::string KeptState::ChangesTo(const KeptState& later, const std::map<std::string, std::string>& namesById,
                                 ChangesShown shown) const {
    const auto named = [&](std::string text) {
        for (const auto& [id, name] : namesById) text = ReplaceAll(std::move(text), id, name);
        return text;
    };
    std::map<std::pair<int, std::string>, std::string> lines;  // by rank and owner
    for (const auto& [key, now] : later.documents) {
        const auto& [kind, id] = key;
        constexpr std::string_view notes[] = {"register", "deposits", "pictures"};  // they only repeat other documents
        if (std::ranges::count(notes, kind) > 0) continue;
        const auto before = documents.find(key);
        const bool isPlayer = kind == Account::kind, isWorld = kind == Room::kind, isNew = before == documents.end();
        const std::string changes =
            isNew && (isPlayer || isWorld) ? "new" : Difference(isNew ? BSONObject() : before->second, now, shown);
        if (changes.empty()) continue;
        const std::string owner = named(isPlayer || isWorld ? id : kind + "/" + id);
        const int rank = isPlayer ? 0 : isWorld ? 1 : 2;
        lines[{rank, owner}] = owner + ": " + named(changes);
    }
    std::string text;
    for (const auto& [order, line] : lines) text += (text.empty() ? "" : "; ") + line;
    return text;
}
