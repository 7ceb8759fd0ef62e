#include "localserver/Line.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include "base/Time.h"

namespace {
constexpr double longestHold = 0.05;  // seconds

std::string AddressOf(int socket) {
    sockaddr_in address{};
    socklen_t size = sizeof address;
    getpeername(socket, reinterpret_cast<sockaddr*>(&address), &size);
    char text[INET_ADDRSTRLEN] = "";
    inet_ntop(AF_INET, &address.sin_addr, text, sizeof text);
    return text;
}
bool WasInterrupted() { return errno == EAGAIN || errno == EWOULDBLOCK || errno == EINTR; }
}  // namespace

Line::Line(int socket, double delay)
    : socket(socket), address(AddressOf(socket)), oneWayDelay(delay / 2), requestTime(MonotonicSeconds()) {}
Line::~Line() { close(socket); }

double Line::SecondsSinceRequest() const { return MonotonicSeconds() - requestTime; }
double Line::MayHoldReplyFor() const { return std::max(longestHold - SecondsSinceRequest(), 0.0); }
double Line::PacketArrivesIn() const { return delayed ? std::max(delayed->arrival - MonotonicSeconds(), 0.0) : 3600; }

// One call mostly gets a whole packet. It may get more, as the packet's length isn't known beforehand.
void Line::Read() {
    std::array<std::uint8_t, 16384> bytes;
    const ssize_t count = recv(socket, bytes.data(), bytes.size(), MSG_DONTWAIT);
    if (count == 0) throw std::runtime_error("the client disconnected");
    if (count < 0 && !WasInterrupted()) throw std::runtime_error("the connection broke");
    if (count > 0) unread.assign(bytes.begin(), bytes.begin() + count);
}

void Line::Receive(double timeForMuchEnds) {
    // The next packet waits until this one has its reply.
    for (bool hasRead = false; IsListening(); hasRead = true) {
        if (unread.empty() && hasRead && MonotonicSeconds() >= timeForMuchEnds) return;
        if (unread.empty()) Read();
        if (unread.empty()) return;
        const std::span<std::uint8_t> space = incoming.Space();
        const auto end = unread.begin() + std::ptrdiff_t(std::min(space.size(), unread.size()));
        std::copy(unread.begin(), end, space.begin());
        incoming.Received(std::size_t(end - unread.begin()));
        unread.erase(unread.begin(), end);
        if (!incoming.IsComplete()) continue;
        delayed = {.isReply = false, .arrival = MonotonicSeconds() + oneWayDelay, .bytes = incoming.Take()};
    }
}

std::optional<ByteArray> Line::Take(double timeForMuchEnds) {
    if (PacketArrivesIn() > 0) return std::nullopt;
    const bool isMuch = !delayed->isReply && delayed->bytes.size() > Limits::shortPacket;
    if (isMuch && MonotonicSeconds() >= timeForMuchEnds) return std::nullopt;
    Delayed packet = *std::exchange(delayed, std::nullopt);
    if (packet.isReply) {
        outgoing = std::move(packet.bytes);
        sent = 0;
        SendBytes();
        return std::nullopt;
    }
    owesReply = true;
    age = SecondsSinceRequest();
    requestTime = MonotonicSeconds();
    return std::move(packet.bytes);
}

ByteArray Line::EmptyPacket() {
    ByteArray packet = std::exchange(outgoing, {});
    packet.clear();
    sent = 0;
    Append(packet, std::int32_t());
    return packet;
}

void Line::Reply(ByteArray packet) {
    if (packet.size() > std::size_t(PacketReader::largestPacket)) throw std::runtime_error("a reply is too long");
    const auto length = std::int32_t(packet.size());
    std::memcpy(packet.data(), &length, sizeof length);
    owesReply = false;
    delayed = {.isReply = true, .arrival = MonotonicSeconds() + oneWayDelay, .bytes = std::move(packet)};
}

void Line::SendBytes() {
    while (HasBytesToSend()) {
        const ssize_t count = send(socket, outgoing.data() + sent, outgoing.size() - sent, MSG_DONTWAIT | MSG_NOSIGNAL);
        if (count < 0 && WasInterrupted()) return;
        if (count < 0) throw std::runtime_error("the connection broke");
        sent += std::size_t(count);
    }
}
