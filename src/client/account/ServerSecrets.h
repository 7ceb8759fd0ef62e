// The names under which the device keeps its secrets for the current server. Each server gets an identity and a token
// of its own: otherwise it could use those of its visitors to play as them on other servers. Several may run on one
// machine, so the port counts, too.
#pragma once
#include "client/account/ProtectedStore.h"
#include "model/transport/AsynchronousClient.h"

// The first server has the plain names, which earlier versions used for all.
inline std::string OfThisServer(const std::string& name) {
    constexpr const char* first = "FirstServer";
    ProtectedStore& store = ProtectedStore::Device();
    const std::string& address = AsynchronousClient::serverAddress;
    const std::string server = address + ":" + std::to_string(AsynchronousClient::port);
    const std::string known = store.Get(first);
    const bool isFirst = known.empty() || known == address || known == server;  // it used to be stored without the port
    if (isFirst && known != server) store.Set(first, server);
    return isFirst ? name : name + "@" + server;
}
