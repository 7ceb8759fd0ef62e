// A client's connection. Both sides take turns: the client sends a packet, gets a reply, and sends the next, so only
// one is ever on its way. With nothing to say the server holds its reply back for a moment: then it can send news of
// other players at once, and idle clients don't spin. Errors of the connection are thrown as std::runtime_error.
#pragma once
#include <optional>
#include <string>

#include "localserver/Limits.h"
#include "model/transport/Packet.h"

class Line {
public:
    Line(int socket, double delay);  // seconds that are added to each round trip
    ~Line();
    Line(const Line&) = delete;

    const int socket;
    const std::string address;  // of the client

    void TakeLongPackets() { incoming = PacketReader(Limits::largestPacket); }  // once somebody has logged in

    bool IsListening() const { return !owesReply && !delayed; }  // the next request waits for the reply to the last one
    bool HasUnreadBytes() const { return IsListening() && !unread.empty(); }
    bool HasBytesToSend() const { return sent < outgoing.size(); }
    bool AwaitsReply() const { return owesReply && !HasBytesToSend(); }
    double SecondsSinceRequest() const;
    double AgeOfRequest() const { return age; }  // seconds that it was on its way, at most
    double MayHoldReplyFor() const;              // seconds
    double PacketArrivesIn() const;              // seconds; a long time when none is on its way

    // Reads at least once. The rest of a long packet is only read until `timeForMuchEnds`, or in a later call.
    void Receive(double timeForMuchEnds);
    // The packet of requests, if one has arrived. Also sends a reply whose delay is over.
    std::optional<ByteArray> Take(double timeForMuchEnds);

    ByteArray EmptyPacket();  // with room for its length; reuses the last one's memory
    void Reply(ByteArray packet);
    void SendBytes();

private:
    void Read();

    PacketReader incoming{Limits::largestFirstPacket};
    ByteArray unread;  // received with the last packet, but part of the next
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
