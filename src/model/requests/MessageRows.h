// The rows of a table by the messages that they handle. Most ids belong to one feature. Those used for several kinds of
// worlds or games have a second key, which tells them apart:
//     {"SWD", Needs::World, HandleMine, {"SWDt", 4}}
#pragma once
#include <map>
#include <string>
#include <vector>

#include "model/bson/BSONValue.h"

struct SecondKey {
    const char* name = nullptr;
    std::int32_t value = 0;
    SecondKey() = default;
    template <class Value>
    SecondKey(const char* name, Value value) : name(name), value(std::int32_t(value)) {}
};

template <class Row>  // has an `id` and a SecondKey `second`
class MessageRows {
public:
    void Add(const Row& row) {
        std::vector<Row>& all = rows[row.id];
        for (const Row& other : all)
            if (!other.second.name || !row.second.name || std::string_view(other.second.name) != row.second.name ||
                other.second.value == row.second.value)
                duplicates.push_back(row.id);
        all.push_back(row);
    }
    // Null if no row handles the message; throws BSONError if the second key is missing.
    const Row* Find(const std::string& id, const BSONObject& message) const {
        const auto found = rows.find(id);
        if (found == rows.end()) return nullptr;
        for (const Row& row : found->second)
            if (!row.second.name || message[row.second.name].int32Value() == row.second.value) return &row;
        return nullptr;
    }
    std::vector<std::string> Ids() const {
        std::vector<std::string> ids;
        for (const auto& [id, all] : rows) ids.push_back(id);
        return ids;
    }
    std::vector<std::string> duplicates;  // ids that two sources handle: a mistake that a test reports

private:
    std::map<std::string, std::vector<Row>> rows;
};
