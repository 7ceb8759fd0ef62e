// Which function answers which message of the server. A handler stands in the source of its feature and enters itself:
//     const MessageTable ENTRY{{"SB", Needs::World, HandleSetBlockMessage}};
//     const MessageTable ENTRY{{"SWD", Needs::World, HandleMine, {"SWDt", 4}}};  // one kind of world of several
#pragma once
#include <initializer_list>
#include <string>
#include <vector>

#include "base/Entry.h"
#include "model/requests/MessageRows.h"

enum class Needs { Nothing, World };  // without a world, a message that needs one is dropped

struct EndOfBatch {};  // thrown by a handler after whose message the rest of the batch means nothing

class MessageTable {
public:
    using Handler = void (*)(const BSONObject& message);
    struct Row {
        const char* id;
        Needs needs;
        Handler handle;
        SecondKey second{};
    };
    MessageTable(std::initializer_list<Row> rows);

    static const Row* Find(const std::string& id, const BSONObject& message = {});
    static std::vector<std::string> KnownIds();
    static const std::vector<std::string>& Duplicates();  // ids that two sources claim: a mistake that a test reports
};
