// Which function of the local server answers which request. Each feature registers its own:
//     const RequestTable ENTRY{{"SB", AnswerSetBlock}};
//     const RequestTable ENTRY{{"MGA", AnswerFishing, {NetStrings::MiniGameType, 2}}};  // one game of several
#pragma once
#include <initializer_list>
#include <string>
#include <vector>

#include "base/Entry.h"
#include "model/requests/MessageRows.h"

class Session;  // one connected client

class RequestTable {
public:
    using Answer = void (*)(Session& session, const BSONObject& request);
    struct Row {
        const char* id;
        Answer answer;
        SecondKey second{};
        bool isFirst = false;  // allowed before the login
        bool isMuch = false;   // waits for its share of Limits::timeForMuch
    };
    RequestTable(std::initializer_list<Row> rows);

    static const Row* Find(const std::string& id, const BSONObject& request);  // null when nothing answers it
    static const std::vector<std::string>& Duplicates();
};
