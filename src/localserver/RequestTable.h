// Which function of the local server answers which request. An answer stands in the source of its feature and enters
// itself:
//     const RequestTable ENTRY{{"SB", AnswerSetBlock}};
#pragma once
#include <initializer_list>
#include <string>
#include <vector>

#include "base/Entry.h"
#include "model/bson/BSONValue.h"

class Session;  // one connected client

class RequestTable {
public:
    using Answer = void (*)(Session& session, const BSONObject& request);
    struct Row {
        const char* id;
        Answer answer;
        bool isFirst = false;  // also who hasn't logged in yet may ask for it
    };
    RequestTable(std::initializer_list<Row> rows);

    static const Row* Find(const std::string& id);  // null when nothing answers it
    static const std::vector<std::string>& Duplicates();
};
