// The server's answers when a player sends a friend request, or accepts one.
#pragma once
#include "model/bson/BSONFields.h"
#include "model/requests/NetStrings.h"

struct FriendRequestAnswer {
    static constexpr const char* id = "Af";
    enum Result : std::int32_t {
        None,
        AlreadyFriends,
        AlreadyRequested,
        RequestsFullOther,
        FullSelf,
        FullOther,
        Success,
        CounterRequest  // both had asked: they are friends
    } result{};
    void Fields(BSONFields& fields) { fields(NetStrings::FriendRequestResult, result); }
};

struct FriendConfirmAnswer {
    static constexpr const char* id = "ConfirmFriendRequest";
    enum Result : std::int32_t { None, RequestNotFound, FullSelf, FullOther, Success } result{};
    void Fields(BSONFields& fields) { fields(NetStrings::FriendConfirmResult, result); }
};
