// Ann and Ben, who have every card and are in the same world.
#pragma once
#include "localserver/Options.h"
#include "tests/server/TestClient.h"

class CardPlayers : public testing::Test {
protected:
    CardPlayers() {
        ServerOption::Set("--cards", "yes");
        for (TestClient* client : {&ann, &ben}) {
            client->LogIn();
            client->Enter("MEADOW");
            client->Ask({Message("RtP")});
        }
        ServerOption::Set("--cards", "no");
    }
    PlayerData& Record(const TestClient& client) { return server.server->OpenAccount(client.identity)->record; }

    TestServer server;
    TestClient ann{server, "ann"}, ben{server, "ben"};
};
