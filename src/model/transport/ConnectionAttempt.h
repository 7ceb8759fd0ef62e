// Looks for a server in the background: a name can take seconds to be resolved, and an address that doesn't answer
// takes five. Whoever loses interest just destroys the attempt.
#pragma once
#include <memory>
#include <optional>
#include <string>

class ConnectionAttempt {
public:
    ConnectionAttempt(const std::string& host, int port);
    ~ConnectionAttempt();
    ConnectionAttempt(const ConnectionAttempt&) = delete;

    // Nothing while it goes on; then once the open socket, or -1 when no address answered.
    std::optional<int> TakeSocket();

private:
    struct State;
    std::shared_ptr<State> state;  // the thread's, too, which may outlive this
};
