// The names under which the device keeps what opens the player on the server that it plays on. Each server gets its own
// identity and token: else somebody else's could play elsewhere as whoever visits it. Many may share one machine.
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
    const bool isFirst = known.empty() || known == address || known == server;  // once it was known without its port
    if (isFirst && known != server) store.Set(first, server);
    return isFirst ? name : name + "@" + server;
}
