// The names under which the device keeps what opens the player on the server that it plays on. Each server gets its own
// identity and token: else somebody else's could play elsewhere as whoever visits it.
#pragma once
#include "client/account/ProtectedStore.h"
#include "model/transport/AsynchronousClient.h"

// The first server has the plain names, which earlier versions used for all.
inline std::string OfThisServer(const std::string& name) {
    constexpr const char* first = "FirstServer";
    ProtectedStore& store = ProtectedStore::Device();
    const std::string& server = AsynchronousClient::serverAddress;
    if (store.Get(first).empty()) store.Set(first, server);
    return store.Get(first) == server ? name : name + "@" + server;
}
