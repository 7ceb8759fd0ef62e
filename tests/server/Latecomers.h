// Players who arrive later must see the same as those who were there. Newcomers only get the players' portraits and the
// records of placed items. So everything that others are told about a request must be in these, and every change of
// these must be sent to the others.
#pragma once
#include "localserver/Server.h"

class Latecomers {
public:
    Latecomers(Server* server, const std::string& playerId);  // call it before the request
    std::string Missed() const;                               // after the request: says what is missing, if anything

private:
    const Session* session = nullptr;
    const Room* room = nullptr;
    BSONObject portrait;
    std::map<int, BSONObject> items;
    std::map<const Session*, std::size_t> heard;  // the number of messages that were already waiting
};

// Removes changes that clients work out themselves: pets' needs and signals in wires.
std::string WhatHasToBeTold(const std::string& changes);
std::vector<BSONObject> NewsFor(const Session& session);  // messages waiting for its client
