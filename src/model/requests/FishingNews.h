// What happens on an angler's line. What has been caught is in another field of the message.
#pragma once
#include "model/bson/BSONFields.h"
#include "model/requests/MinigameRequests.h"
#include "model/requests/NetStrings.h"

enum class CatchRecord : std::int32_t { None, Personal, TopTen, World };  // how a landed fish ranks, for others

struct FishingNews {
    static constexpr const char* id = "MGA";
    enum Event : std::int32_t { None, Missed, Bites, Hooked, Escaped = 5 } event{};
    void Fields(BSONFields& fields) {
        auto game = MiniGameType::Fishing;
        fields(NetStrings::MiniGameType, game)(NetStrings::MiniGameData, event);
    }
};
