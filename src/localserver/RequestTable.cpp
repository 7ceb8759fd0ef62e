#include "localserver/RequestTable.h"

#include <map>

namespace {
std::map<std::string, RequestTable::Row>& Answers() {
    static std::map<std::string, RequestTable::Row> answers;
    return answers;
}
std::vector<std::string>& DuplicateIds() {
    static std::vector<std::string> ids;
    return ids;
}
}  // namespace

RequestTable::RequestTable(std::initializer_list<Row> rows) {
    for (const Row& row : rows)
        if (!Answers().emplace(row.id, row).second) DuplicateIds().push_back(row.id);
}

const RequestTable::Row* RequestTable::Find(const std::string& id) {
    const auto found = Answers().find(id);
    return found == Answers().end() ? nullptr : &found->second;
}

const std::vector<std::string>& RequestTable::Duplicates() { return DuplicateIds(); }
