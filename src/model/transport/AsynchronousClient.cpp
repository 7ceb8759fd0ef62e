#include "model/transport/AsynchronousClient.h"

#include <arpa/inet.h>
#include <cerrno>
#include <ifaddrs.h>
#include <sys/socket.h>
#include <unistd.h>

#include "base/Log.h"
#include "model/requests/OutgoingMessages.h"
#include "model/transport/ConnectionAttempt.h"
#include "model/transport/Packet.h"

namespace {
std::string AddressText(const sockaddr* address) {
    char text[INET6_ADDRSTRLEN] = "";
    const void* number = address->sa_family == AF_INET6
                             ? static_cast<const void*>(&reinterpret_cast<const sockaddr_in6*>(address)->sin6_addr)
                             : &reinterpret_cast<const sockaddr_in*>(address)->sin_addr;
    inet_ntop(address->sa_family, number, text, sizeof text);
    return text;
}
}  // namespace

void PacketErrors::Add(std::string text) {
    const std::scoped_lock guard(lock);
    texts.push_back(std::move(text));
}

std::optional<std::string> PacketErrors::Take() {
    const std::scoped_lock guard(lock);
    if (texts.empty()) return std::nullopt;
    std::string text = std::move(texts.front());
    texts.pop_front();
    return text;
}

AsynchronousClient::AsynchronousClient(std::shared_ptr<PacketErrors> errors) : errors(std::move(errors)) {}
AsynchronousClient::~AsynchronousClient() { CloseConnection(); }

void AsynchronousClient::StartClient() {
    attempt = std::make_unique<ConnectionAttempt>(
        serverReconnectAddress.empty() ? serverAddress : serverReconnectAddress, port);
}

AsynchronousClient::Opening AsynchronousClient::FinishOpening() {
    if (const auto found = attempt ? attempt->TakeSocket() : std::nullopt) {
        attempt.reset();
        socket = *found;
        if (socket < 0)
            serverReconnectAddress.clear();
        else
            thread = std::thread([this] { Run(); });
    }
    return attempt ? Opening::GoesOn : socket < 0 ? Opening::Failed : Opening::Done;
}

bool AsynchronousClient::SendMessages() {
    if (socket < 0 || !OutgoingMessages::AreThereAnyMessages()) return false;
    const ByteArray document = OutgoingMessages::TurnMessagesToBytesAndConsumeThem();
    if (document.empty()) return false;
    {
        const std::scoped_lock guard(lock);
        batch = MakePacket(document);
    }
    batchIsDue.notify_one();
    return true;
}

bool AsynchronousClient::CheckIfThereArePacketsForClient() {
    const std::scoped_lock guard(lock);
    return !packets.empty();
}

ByteArray AsynchronousClient::GetAndConsumeFirstPacketForClient() {
    const std::scoped_lock guard(lock);
    if (packets.empty()) throw std::out_of_range("no packet has arrived");
    ByteArray first = std::move(packets.front());
    packets.pop_front();
    return first;
}

bool AsynchronousClient::CheckSocketConnection() const {
    if (socket < 0) return false;
    char next;
    const ssize_t there = recv(socket, &next, 1, MSG_PEEK | MSG_DONTWAIT);
    if (there > 0 || (there < 0 && (errno == EAGAIN || errno == EINTR))) return true;
    if (there < 0) {
        LogWarning("Exception checking socket connection: {}", std::strerror(errno));
        errors->Add(fmt::format("SOCKET: {}", std::strerror(errno)));
    }
    return false;
}

void AsynchronousClient::DetectNetworkChange() {
    sockaddr_storage own{};
    socklen_t size = sizeof own;
    if (socket < 0 || getsockname(socket, reinterpret_cast<sockaddr*>(&own), &size) != 0) return;
    const std::string address = AddressText(reinterpret_cast<sockaddr*>(&own));
    ifaddrs* interfaces = nullptr;
    if (getifaddrs(&interfaces) != 0) return;  // unknown
    bool found = false;
    for (const ifaddrs* each = interfaces; each && !found; each = each->ifa_next)
        found = each->ifa_addr && each->ifa_addr->sa_family == own.ss_family && AddressText(each->ifa_addr) == address;
    freeifaddrs(interfaces);
    if (found) return;
    LogInfo("Network not found, disconnect");
    CloseConnection();
}

void AsynchronousClient::CloseConnection() {
    attempt.reset();
    if (socket < 0) return;
    {
        const std::scoped_lock guard(lock);
        closing = true;
    }
    batchIsDue.notify_one();
    shutdown(socket, SHUT_RDWR);  // wakes the thread
    thread.join();
    close(std::exchange(socket, -1));
}

// ------------------------------------------------------------------------------------------- the socket's thread

void AsynchronousClient::Run() {
    for (;;) {
        ByteArray packet;
        {
            std::unique_lock guard(lock);
            batchIsDue.wait(guard, [this] { return closing || !batch.empty(); });
            if (closing) return;
            packet = std::exchange(batch, {});
        }
        if (!Send(packet) || !Receive()) {
            hasEnded = true;  // the network client ends the session
            return;
        }
    }
}

// A broken connection ends like one that the server closes: the session continues over a new one.
bool AsynchronousClient::Lost(const char* direction) {
    const char* reason = std::strerror(errno);
    if (closing) return false;
    LogWarning("the connection to the server broke: {}", reason);
    errors->Add(fmt::format("{}: {}", direction, reason));
    return false;
}

bool AsynchronousClient::Send(const ByteArray& packet) {
    for (std::span<const std::uint8_t> left(packet); !left.empty();) {
        const ssize_t sent = send(socket, left.data(), left.size(), MSG_NOSIGNAL);
        if (sent < 0 && errno == EINTR) continue;
        if (sent < 0) return Lost("SEND");
        left = left.subspan(std::size_t(sent));
    }
    return true;
}

// False if the connection has ended.
bool AsynchronousClient::Receive() {
    PacketReader reader;
    try {
        while (!reader.IsComplete()) {
            const std::span<std::uint8_t> space = reader.Space();
            const ssize_t count = recv(socket, space.data(), space.size(), 0);
            if (count < 0 && errno == EINTR) continue;
            if (count == 0) return false;
            if (count < 0) return Lost("RECEIVE");
            reader.Received(std::size_t(count));
            hasProgress = true;
        }
    } catch (const std::exception& error) {
        if (closing) return false;
        LogError("receiving from the server failed: {}", error.what());
        errors->Add(fmt::format("RECEIVE: {}", error.what()));
        packetError = true;
        return false;
    }
    const std::scoped_lock guard(lock);
    packets.push_back(reader.Take());
    return true;
}
