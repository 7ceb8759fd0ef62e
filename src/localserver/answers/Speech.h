// What players write to each other, wherever it is read.
#pragma once
#include <string>

#include "localserver/Session.h"
#include "model/bson/BSONValue.h"
#include "model/config/Limits.h"

namespace Speech {
// Empty if it is more than anybody could have typed, or would read.
inline std::string Of(Session& session, const BSONObject& words, const char* key) {
    constexpr std::size_t longest = ConfigData::chatCharacterLimit * ConfigData::emojiTagLength;
    const std::string text = words[key].stringValue();
    return !text.empty() && text.size() <= longest && session.account->lines.Use() ? text : "";
}
}  // namespace Speech
