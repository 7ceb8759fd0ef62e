// What players tell each other, wherever it is read.
#pragma once
#include <string>

#include "localserver/Pace.h"
#include "localserver/Session.h"
#include "model/bson/BSONValue.h"
#include "model/config/Limits.h"

struct Speech {
    Pace lines{.seconds = 1, .longestDelay = 20};

    // Empty for what nobody could have typed, nor could read.
    static std::string Of(Session& session, const BSONObject& words, const char* key) {
        constexpr std::size_t longest = ConfigData::chatCharacterLimit * ConfigData::emojiTagLength;
        const std::string text = words[key].stringValue();
        return !text.empty() && text.size() <= longest && session.Of<Speech>().lines.Use() ? text : "";
    }
};
