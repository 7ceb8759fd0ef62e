#include "client/session/MessageTable.h"

#include <map>

namespace {
std::map<std::string, MessageTable::Row, std::less<>>& Known() {
    static std::map<std::string, MessageTable::Row, std::less<>> rows;
    return rows;
}
std::vector<std::string>& DuplicateIds() {
    static std::vector<std::string> ids;
    return ids;
}
}  // namespace

MessageTable::MessageTable(std::initializer_list<Row> rows) {
    for (const Row& row : rows)
        if (!Known().emplace(row.id, row).second) DuplicateIds().push_back(row.id);
}

const MessageTable::Row* MessageTable::Find(const std::string& id) {
    const auto found = Known().find(id);
    return found == Known().end() ? nullptr : &found->second;
}

std::vector<std::string> MessageTable::KnownIds() {
    std::vector<std::string> ids;
    for (const auto& [id, row] : Known()) ids.push_back(id);
    return ids;
}

const std::vector<std::string>& MessageTable::Duplicates() { return DuplicateIds(); }
