// The other end of a connection on this machine, which does exactly what a test tells it. Its script runs in its own
// thread, and ends when the client closes the connection.
#pragma once
#include <arpa/inet.h>
#include <chrono>
#include <functional>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

#include "model/bson/SimpleBSON.h"
#include "model/transport/AsynchronousClient.h"
#include "model/transport/Packet.h"

class ScriptedPeer {
public:
    struct Closed {};  // thrown into the script when the client has closed the connection

    // The script runs once for each connection.
    explicit ScriptedPeer(std::function<void(ScriptedPeer&)> script) {
        sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
        socklen_t size = sizeof address;
        listener = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        if (bind(listener, reinterpret_cast<sockaddr*>(&address), size) || listen(listener, 8)) std::abort();
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        AsynchronousClient::port = ntohs(address.sin_port);
        thread = std::thread([this, script = std::move(script)] {
            while ((connection = accept(listener, nullptr, nullptr)) >= 0) {
                try {
                    script(*this);
                } catch (const Closed&) {
                }
                close(connection);
            }
        });
    }
    ~ScriptedPeer() {
        shutdown(listener, SHUT_RDWR);
        thread.join();
        close(listener);
    }

    BSONObject ReadBatch() {
        PacketReader reader;
        while (!reader.IsComplete()) {
            const auto space = reader.Space();
            const ssize_t count = recv(connection, space.data(), space.size(), 0);
            if (count <= 0) throw Closed();
            reader.Received(std::size_t(count));
        }
        return SimpleBSON::Load(reader.Take());
    }
    void Send(std::span<const std::uint8_t> bytes) {
        if (!bytes.empty() && send(connection, bytes.data(), bytes.size(), MSG_NOSIGNAL) < 0) throw Closed();
    }
    void Answer(const std::vector<BSONObject>& messages) { Send(MakePacket(*SimpleBSON::Dump(Batch(messages)))); }
    // Breaks the connection instead of closing it in order.
    void Break() {
        const linger atOnce{1, 0};
        setsockopt(connection, SOL_SOCKET, SO_LINGER, &atOnce, sizeof atOnce);
    }
    void WaitUntilClosed() {
        char byte;
        while (recv(connection, &byte, 1, 0) > 0) {
        }
    }

    static BSONObject Batch(const std::vector<BSONObject>& messages) {
        BSONObject batch;
        for (std::size_t i = 0; i < messages.size(); i++) batch.Add("m" + std::to_string(i), messages[i]);
        batch.Add("mc", std::int32_t(messages.size()));
        return batch;
    }

private:
    int listener = -1, connection = -1;
    std::thread thread;
};

// Waits for another thread's work. Returns false if that takes longer than it would even on a slow machine.
template <class F>
bool Soon(F isDone) {
    for (int i = 0; i < 5000; i++) {
        if (isDone()) return true;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
}
