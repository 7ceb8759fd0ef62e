// A client's connection. Both sides take turns: it sends a packet, gets one back, sends the next, so only one is ever
// on its way. With nothing to say the server holds its own for a moment, so that news of others travels at once and
// idle clients don't spin. What breaks the connection is thrown as std::runtime_error.
#pragma once
#include <optional>
#include <string>

#include "localserver/Limits.h"
#include "model/transport/Packet.h"

class Line {
public:
    Line(int socket, double delay);  // seconds, there and back
    ~Line();
    Line(const Line&) = delete;

    const int socket;
    const std::string address;  // from where it comes

    void TakeLongPackets() { incoming = PacketReader(Limits::largestPacket); }  // once somebody has logged in

    bool IsListening() const { return !owesReply && !delayed; }  // the next request waits for the reply to the last one
    bool HasUnreadBytes() const { return IsListening() && !unread.empty(); }
    bool HasBytesToSend() const { return sent < outgoing.size(); }
    bool AwaitsReply() const { return owesReply && !HasBytesToSend(); }
    double SecondsSinceRequest() const;
    double AgeOfRequest() const { return age; }  // seconds that it has been on its way, at most
    double MayHoldReplyFor() const;              // seconds
    double PacketArrivesIn() const;              // seconds; a long time when none is on its way

    // The rest of a long packet waits until there is time for much, which ends at that time.
    void Receive(double timeForMuchEnds);
    // The requests that have arrived. A reply whose time has come leaves.
    std::optional<ByteArray> Take(double timeForMuchEnds);

    ByteArray EmptyPacket();  // with room for its length; memory serves again
    void Reply(ByteArray packet);
    void SendBytes();

private:
    void Read();

    PacketReader incoming{Limits::largestFirstPacket};
    ByteArray unread;  // they came with the last packet, and belong to the next
    ByteArray outgoing;
    std::size_t sent = 0;
    struct Delayed {
        bool isReply;
        double arrival;
        ByteArray bytes;
    };
    const double oneWayDelay;
    std::optional<Delayed> delayed;
    bool owesReply = false;
    double requestTime, age = 0;
};
