#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

#include "base/Time.h"
#include "engine/device/Web.h"

namespace {
// Answers one request, then ends.
class SmallServer {
public:
    explicit SmallServer(std::string answer) : socket(::socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof address;
        bind(socket, reinterpret_cast<sockaddr*>(&address), size);
        listen(socket, 1);
        getsockname(socket, reinterpret_cast<sockaddr*>(&address), &size);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
        thread = std::thread([this, answer = std::move(answer)] {
            const int client = accept(socket, nullptr, nullptr);
            char request[4096];
            (void)!read(client, request, sizeof request);
            (void)!write(client, answer.data(), answer.size());
            close(client);
        });
    }
    ~SmallServer() {
        thread.join();
        close(socket);
    }
    std::string url;

private:
    int socket;
    std::thread thread;
};

WebAnswer Fetch(const std::string& url, Web::Limits limits = {}) {
    Object owner;
    std::optional<WebAnswer> got;
    Web::Get(url, {&owner, [&](const WebAnswer& answer) { got = answer; }}, limits);
    for (const double end = MonotonicSeconds() + 10; !got && MonotonicSeconds() < end;) {
        Web::Update();
        usleep(1000);
    }
    return got.value_or(WebAnswer{true, -1, "nothing came"});
}
}  // namespace

TEST(Web, AnswersArriveBetweenFrames) {
    const char* hello = "HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhello";
    const char* missing = "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n";
    EXPECT_EQ(Fetch(SmallServer(hello).url).body, "hello");
    EXPECT_FALSE(Fetch(SmallServer(missing).url).isOk);
    EXPECT_FALSE(Fetch(SmallServer(hello).url, {.bytes = 4}).isOk);
    EXPECT_FALSE(Fetch("file:///etc/hostname").isOk);
    EXPECT_FALSE(Fetch("http://127.0.0.1:1/").isOk);
}
