// Which function handles which message of the server. Handlers are registered in the sources of their features:
//     const MessageTable ENTRY{{"SB", Needs::World, HandleSetBlockMessage}};
//     const MessageTable ENTRY{{"SWD", Needs::World, HandleMine, {"SWDt", 4}}};  // one kind of world of several
#pragma once
#include <initializer_list>
#include <string>
#include <vector>

#include "base/Entry.h"
#include "model/requests/MessageRows.h"
#include "model/requests/News.h"

enum class Needs { Nothing, World };  // without a world, a message that needs one is dropped

struct EndOfBatch {};  // thrown by a handler to drop the rest of the batch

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

    // {Hears<HandleRequestResult>(Needs::Nothing)}: the handler gets the message converted to its type, and may take
    // the document as a second parameter, if it needs more from there.
    template <auto handle>
    static Row Hears(Needs needs, SecondKey second = {}) {
        return RowOf<handle>(needs, second, handle);
    }

    static const Row* Find(const std::string& id, const BSONObject& message = {});
    static std::vector<std::string> KnownIds();
    static const std::vector<std::string>& Duplicates();  // ids that two sources claim: a mistake that a test reports

private:
    template <auto handle, class News, class... Document>
    static Row RowOf(Needs needs, SecondKey second, void (*)(const News&, const Document&...)) {
        const Handler read = [](const BSONObject& message) {
            if constexpr (sizeof...(Document) == 0)
                handle(ReadNews<News>(message));
            else
                handle(ReadNews<News>(message), message);
        };
        return {News::id, needs, read, second};
    }
};
