// Ann and Ben, who hold every card and stand in one world.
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
