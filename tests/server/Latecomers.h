// Who comes later sees what those see who were there. What the others in a world hear of a request has to be found in
// the portrait of its player, and in the record that stands in the world: newcomers get these, and nothing else. And
// whatever changes the portrait or a placed item is told to the others.
#pragma once
#include "localserver/Server.h"

class Latecomers {
public:
    Latecomers(Server* server, const std::string& playerId);  // before it happens
    std::string Missed() const;                               // after it: what they don't know, or nothing

private:
    const Session* session = nullptr;
    const Room* room = nullptr;
    BSONObject portrait;
    std::map<int, BSONObject> items;
    std::map<const Session*, std::size_t> heard;  // how much waited for the others
};

// All but what both sides reckon by themselves: how pets fare, and what wires carry.
std::string WhatHasToBeTold(const std::string& changes);
std::vector<BSONObject> NewsFor(const Session& session);  // what waits for its client
