#include "model/transport/ConnectionAttempt.h"

#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <mutex>
#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

#include "base/Log.h"

namespace {
constexpr int connectTimeoutInMilliseconds = 5000;

// Returns the error number, or 0 if it has connected.
int Connect(int socket, const addrinfo& address) {
    if (connect(socket, address.ai_addr, address.ai_addrlen) == 0) return 0;
    if (errno != EINPROGRESS) return errno;
    pollfd waiting{socket, POLLOUT, 0};
    if (poll(&waiting, 1, connectTimeoutInMilliseconds) != 1) return ETIMEDOUT;
    int error = 0;
    socklen_t size = sizeof error;
    getsockopt(socket, SOL_SOCKET, SO_ERROR, &error, &size);
    return error;
}

std::string NumberOf(const addrinfo& address) {
    char text[NI_MAXHOST] = "";
    getnameinfo(address.ai_addr, address.ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST);
    return text;
}

int OpenSocket(const addrinfo& address) {
    const int opened = socket(address.ai_family, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, IPPROTO_TCP);
    if (const int error = opened < 0 ? errno : Connect(opened, address)) {
        LogWarning("Couldn't connect to server {}: {}", NumberOf(address), std::strerror(error));
        if (opened >= 0) close(opened);
        return -1;
    }
    const int on = 1;
    setsockopt(opened, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);  // small batches leave at once
    fcntl(opened, F_SETFL, fcntl(opened, F_GETFL) & ~O_NONBLOCK);
    return opened;
}

// The first address that answers.
int Find(const std::string& host, int port) {
    addrinfo wanted{}, *addresses = nullptr;
    wanted.ai_socktype = SOCK_STREAM;
    if (const int error = getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &addresses))
        LogError("the server's address {} is unknown: {}", host, gai_strerror(error));
    int socket = -1;
    for (const addrinfo* each = addresses; each && socket < 0; each = each->ai_next) socket = OpenSocket(*each);
    if (addresses) freeaddrinfo(addresses);
    return socket;
}
}  // namespace

struct ConnectionAttempt::State {
    std::mutex lock;
    bool isOver = false;
    int socket = -1;
    ~State() {
        if (socket >= 0) close(socket);  // nobody took it
    }
};

ConnectionAttempt::ConnectionAttempt(const std::string& host, int port) : state(std::make_shared<State>()) {
    std::thread([state = state, host, port] {
        const int socket = Find(host, port);
        const std::scoped_lock guard(state->lock);
        state->socket = socket;
        state->isOver = true;
    }).detach();
}
ConnectionAttempt::~ConnectionAttempt() = default;

std::optional<int> ConnectionAttempt::TakeSocket() {
    const std::scoped_lock guard(state->lock);
    return state->isOver ? std::optional(std::exchange(state->socket, -1)) : std::nullopt;
}
