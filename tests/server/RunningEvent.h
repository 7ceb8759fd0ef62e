// An event that runs as long as this object exists, and affects the server's prices and rewards:
//     const RunningEvent boost(server, "PotionBoost");
#pragma once
#include "base/Time.h"
#include "localserver/Options.h"
#include "tests/server/TestClient.h"

class RunningEvent {
public:
    RunningEvent(TestServer& server, const char* name) : server(server) {
        EXPECT_TRUE(ServerOption::Set("--event", name)) << name;
        LetItBeHeard();
    }
    ~RunningEvent() {
        ServerOption::Set("--event", "None");
        LetItBeHeard();
    }
    RunningEvent(const RunningEvent&) = delete;

private:
    // The server checks the calendar four times a second.
    void LetItBeHeard() {
        for (const double end = MonotonicSeconds() + 0.3; MonotonicSeconds() < end;) server.Step(10);
    }
    TestServer& server;
};
