// "hear TTjW JR=2": the client hears it as if the server had said so. Numbers are 32-bit ones.
#include "app/script/Script.h"
#include "base/Numbers.h"
#include "net/bson/BSONValue.h"
#include "net/client/NetworkClient.h"
#include "net/requests/NetStrings.h"

namespace {
bool Hear(ScriptStep& step) {
    BSONObject message, batch;
    message.Set("ID", step.Word(1));
    for (std::size_t i = 2; i < step.words.size(); i++) {
        const std::size_t sign = step.words[i].find('=');
        if (sign == std::string::npos) throw ScriptFailure("\"" + step.words[i] + "\" is no KEY=VALUE");
        const std::string value = step.words[i].substr(sign + 1);
        const auto number = ParseInt32(value);
        message.Set(step.words[i].substr(0, sign), number ? BSONValue(*number) : BSONValue(value));
    }
    batch.Set(NetStrings::messageCount, 1);
    batch.Set("m0", message);
    NetworkClient::HandleMessages(batch);
    return true;
}
const ScriptVerb hear{"hear", "hear TTjW JR=2 | a message of the server, with its values", Hear};
}  // namespace
