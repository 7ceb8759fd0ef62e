// Connects to a server in the background: resolving a name can take seconds, and an address that doesn't answer takes
// five. To give up, just destroy the attempt.
#pragma once
#include <memory>
#include <optional>
#include <string>

class ConnectionAttempt {
public:
    ConnectionAttempt(const std::string& host, int port);
    ~ConnectionAttempt();
    ConnectionAttempt(const ConnectionAttempt&) = delete;

    // Nothing while it is connecting; then, once, the open socket, or -1 if no address has answered.
    std::optional<int> TakeSocket();

private:
    struct State;
    std::shared_ptr<State> state;  // shared with the thread, which may outlive this
};
