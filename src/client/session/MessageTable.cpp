#include "client/session/MessageTable.h"

static MessageRows<MessageTable::Row>& Known() {
    static MessageRows<MessageTable::Row> rows;
    return rows;
}

MessageTable::MessageTable(std::initializer_list<Row> rows) {
    for (const Row& row : rows) Known().Add(row);
}
const MessageTable::Row* MessageTable::Find(const std::string& id, const BSONObject& message) {
    return Known().Find(id, message);
}
std::vector<std::string> MessageTable::KnownIds() { return Known().Ids(); }
const std::vector<std::string>& MessageTable::Duplicates() { return Known().duplicates; }
