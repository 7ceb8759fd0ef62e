// A client's line to a server on this machine: one batch, then the reply to it, and so on.
#pragma once
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include "model/bson/SimpleBSON.h"
#include "model/requests/Message.h"
#include "model/transport/Packet.h"

class ClientLine {
public:
    explicit ClientLine(int port) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(std::uint16_t(port));
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        if (connect(socket, reinterpret_cast<sockaddr*>(&address), sizeof address) < 0)
            throw std::runtime_error("nothing listens");
    }
    ~ClientLine() { close(socket); }
    ClientLine(const ClientLine&) = delete;

    static ByteArray Packet(const std::vector<Message>& requests) {
        BSONObject batch;
        for (std::size_t i = 0; i < requests.size(); i++) batch.Add("m" + std::to_string(i), requests[i].Document());
        batch.Add("mc", std::int32_t(requests.size()));
        return MakePacket(SimpleBSON::Dump(batch).value());
    }
    void Send(const std::vector<Message>& requests) const { SendBytes(Packet(requests)); }
    void SendBytes(std::span<const std::uint8_t> bytes) const {
        if (send(socket, bytes.data(), bytes.size(), MSG_NOSIGNAL) != ssize_t(bytes.size()))
            throw std::runtime_error("the server closed the connection");
    }

    bool HasReply() {
        while (!reply.IsComplete()) {
            const std::span<std::uint8_t> space = reply.Space();
            const ssize_t count = recv(socket, space.data(), space.size(), MSG_DONTWAIT);
            if (count < 0 && errno == EAGAIN) return false;
            if (count <= 0) throw std::runtime_error("the server closed the connection");
            reply.Received(std::size_t(count));
        }
        return true;
    }
    ByteArray TakeReply() { return reply.Take(); }

    bool IsClosed() const {
        char byte;
        return recv(socket, &byte, 1, MSG_DONTWAIT | MSG_PEEK) == 0;
    }

private:
    const int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    PacketReader reply;
};
