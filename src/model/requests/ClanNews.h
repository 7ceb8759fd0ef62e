// What the server answers when a player invites another to his clan, or takes such an invitation.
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
        if (fields.IsReading()) result = isDone ? Success : Unknown;  // unless the next one says more
        fields(NetStrings::QueryResult, result);
    }
};

// A refusal says so beside a true "S". After a success the clan follows.
struct ClanJoinAnswer {
    static constexpr const char* id = "ClanJoin";
    enum Result : std::int32_t { Unknown, NotInvited, AlreadyInClan, ClanFull, Success } result{};
    void Fields(BSONFields& fields) {
        bool isAnswer = true;
        fields(NetStrings::Success, isAnswer)(NetStrings::QueryResult, result);
        if (!isAnswer) result = Unknown;
    }
};
