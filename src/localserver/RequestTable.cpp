#include "localserver/RequestTable.h"

static MessageRows<RequestTable::Row>& Answers() {
    static MessageRows<RequestTable::Row> rows;
    return rows;
}

RequestTable::RequestTable(std::initializer_list<Row> rows) {
    for (const Row& row : rows) Answers().Add(row);
}
const RequestTable::Row* RequestTable::Find(const std::string& id, const BSONObject& request) {
    return Answers().Find(id, request);
}
const std::vector<std::string>& RequestTable::Duplicates() { return Answers().duplicates; }
