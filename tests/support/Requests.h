// Every request in the server's tables, with the fields that its source reads. New requests are found automatically.
#pragma once
#include <filesystem>
#include <map>
#include <regex>

#include "Folders.h"
#include "base/Files.h"
#include "model/requests/Message.h"
#include "tests/support/Items.h"

struct Request {
    std::string id;
    std::map<std::string, std::string> fields;  // name > how it is read, such as "int32Value"
};

inline std::map<std::string, std::string> NamesOfFields() {
    std::map<std::string, std::string> names;
    const std::string text = ReadTextFile(SOURCE_DIR "/src/model/requests/NetStrings.h").value();
    const std::regex line(R"re(char\* (\w+) = "([^"]+)")re");
    for (std::sregex_iterator at(text.begin(), text.end(), line), end; at != end; ++at) names[(*at)[1]] = (*at)[2];
    return names;
}

inline std::vector<Request> AllRequests() {
    const std::map<std::string, std::string> names = NamesOfFields();
    const std::regex field(
        R"re((?:request|wanted|sent)\[(?:"(\w+)"|(?:NetStrings|CollectableData)::(\w+))\]\.?(\w*))re"),
        row(R"re(\{"(\w+)",\s*[A-Z])re");
    std::vector<Request> all;
    for (const auto& file : std::filesystem::directory_iterator(SOURCE_DIR "/src/localserver/answers")) {
        const std::string text = ReadTextFile(file.path()).value();
        std::map<std::string, std::string> fields;
        for (std::sregex_iterator at(text.begin(), text.end(), field), end; at != end; ++at) {
            const auto name = names.find((*at)[2]);
            fields[(*at)[1].matched ? (*at)[1].str() : name == names.end() ? "Amt" : name->second] = (*at)[3];
        }
        for (std::size_t table = 0; (table = text.find("RequestTable ", table)) != std::string::npos; table++) {
            const std::string rows = text.substr(table, text.find("};", table) - table);
            for (std::sregex_iterator at(rows.begin(), rows.end(), row), end; at != end; ++at)
                all.push_back({(*at)[1], fields});
        }
    }
    return all;
}

// Fills in a request as a manipulated client might: with this amount, another player's id, and a document where one is
// expected.
inline Message Hostilely(const Request& request, std::int32_t amount, const std::string& victim, Vector2i p,
                         const BSONObject& item) {
    Message message(request.id);
    message.Add(p);
    for (const auto& [name, type] : request.fields) {
        if (name == "ID" || name == "x" || name == "y") continue;
        if (name == "IK")
            message.Add(bricks);
        else if (name == "BlockType")
            message.Add(name, BlockType::SoilBlock);
        else if (type == "stringValue")
            message.Add(name, victim);
        else if (type == "int32ListValue")
            message.Add(name, std::vector{InventoryKey::InventoryKeyToInt(bricks), amount});
        else if (type == "stringListValue")
            message.Add(name, std::vector{victim, victim});
        else if (type == "boolValue")
            message.Add(name, true);
        else if (type == "doubleValue")
            message.Add(name, double(amount));
        else if (type == "int32Value" || type == "int64Value")
            message.Add(name, amount);
        else
            message.Add(name, item);  // it is read as a document
    }
    return message;
}
