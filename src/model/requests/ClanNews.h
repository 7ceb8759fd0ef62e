// The server's answers when a player invites another to their clan, or accepts an invitation.
#pragma once
#include "model/bson/BSONFields.h"
#include "model/requests/NetStrings.h"

struct ClanInviteAnswer {
    static constexpr const char* id = "CMInv";
    enum Result : std::int32_t { Unknown, AlreadyInClan, AlreadyRequested, NotInTheSameWorld, NoRights, Success };
    Result result{};
    void Fields(BSONFields& fields) {
        bool isDone = result == Success;
        fields(NetStrings::Success, isDone);
        if (fields.IsReading()) result = isDone ? Success : Unknown;  // unless the next field says more
        fields(NetStrings::QueryResult, result);
    }
};

// "S" is true even for a refusal, which is in the other field. After a success the clan's data follows.
struct ClanJoinAnswer {
    static constexpr const char* id = "ClanJoin";
    enum Result : std::int32_t { Unknown, NotInvited, AlreadyInClan, ClanFull, Success } result{};
    void Fields(BSONFields& fields) {
        bool isAnswer = true;
        fields(NetStrings::Success, isAnswer)(NetStrings::QueryResult, result);
        if (!isAnswer) result = Unknown;
    }
};
