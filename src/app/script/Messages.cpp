// "hear TTjW JR=2 ok=yes T=now+60": the client handles this as if the server had sent it. Numbers are 32-bit ones; a
// time is "now", with seconds added or subtracted, and "ticks+60" is the same as a number. "[1,2]" is a list, which may
// contain names of items.
#include "app/script/Script.h"
#include "app/script/Shown.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "client/session/NetworkClient.h"
#include "model/bson/BSONValue.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/transport/BrindleTime.h"

namespace {
BSONValue ValueOf(const std::string& text) {
    if (text.starts_with('[')) {
        std::vector<std::int32_t> list;
        for (const std::string& each : Split(text.substr(1, text.size() - 2), ','))
            list.push_back(ParseInt32(each) ? *ParseInt32(each)
                                            : InventoryKey::InventoryKeyToInt(InventoryKey(BlockNamed(each))));
        return list;
    }
    if (text == "yes" || text == "no") return text == "yes";
    if (text == "me" && StaticPlayer::playerData) return StaticPlayer::playerData->playerId;
    if (const auto number = ParseInt32(text)) return *number;
    const std::size_t sign = text.find_first_of("+-");
    const std::string word = text.substr(0, sign);
    const auto seconds = sign == std::string::npos ? 0 : ParseInt32(text.substr(text[sign] == '+' ? sign + 1 : sign));
    if (!seconds || (word != "now" && word != "ticks")) return text;
    const DateTime time = BrindleTime::Get().AddSeconds(*seconds);
    return word == "now" ? BSONValue(time) : BSONValue(time.ticks);
}

bool Hear(ScriptStep& step) {
    BSONObject message, batch;
    message.Set("ID", step.Word(1));
    for (std::size_t i = 2; i < step.words.size(); i++) {
        const std::size_t sign = step.words[i].find('=');
        if (sign == std::string::npos) throw ScriptFailure("\"" + step.words[i] + "\" is not of the form KEY=VALUE");
        message.Set(step.words[i].substr(0, sign), ValueOf(step.words[i].substr(sign + 1)));
    }
    batch.Set(NetStrings::messageCount, 1);
    batch.Set("m0", message);
    Staging([&] { NetworkClient::HandleMessages(batch); });
    return true;
}
const ScriptVerb hear{
    "hear",
    "hear TTjW JR=2 ok=yes T=now+60 | handles a message as if the server had sent it, with its values: numbers, texts, "
    "yes or no, times; ticks+60 is a time as a number, [CloverLeaf,3] a list, me the player's id",
    Hear};
}  // namespace
