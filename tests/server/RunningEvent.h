// While it lives that event runs, and the server's prices and gains know it:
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
    // The server looks at the calendar four times a second.
    void LetItBeHeard() {
        for (const double end = MonotonicSeconds() + 0.3; MonotonicSeconds() < end;) server.Step(10);
    }
    TestServer& server;
};
