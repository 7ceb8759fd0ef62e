// One connection to the game server. After every batch that goes out, exactly one packet is read; the server's next one
// waits until the next batch. A thread of its own sends and reads, so that no frame ever waits for the network.
#pragma once
#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <optional>
#include <string>
#include <thread>

#include "base/Bytes.h"
#include "base/Time.h"

// What went wrong on the socket's thread, for the frame loop to report.
class PacketErrors {
public:
    void Add(std::string text);
    std::optional<std::string> Take();

private:
    std::mutex lock;
    std::deque<std::string> texts;
};

class ConnectionAttempt;

class AsynchronousClient {
public:
    inline static std::string serverAddress = "127.0.0.1";
    inline static int port = 10001;
    // Another server owns the world that the player wants: the next connection goes there. Forgotten when it fails.
    inline static std::string serverReconnectAddress;
    inline static DateTime maintenanceStartTime;  // announced by the server, shown by the maintenance screen
    inline static bool maintenanceIsStarting = false;

    explicit AsynchronousClient(std::shared_ptr<PacketErrors> errors);
    AsynchronousClient(const AsynchronousClient&) = delete;
    ~AsynchronousClient();

    // Begins to connect in the background; then ask each frame how that goes.
    void StartClient();
    enum class Opening { GoesOn, Done, Failed };
    Opening FinishOpening();
    // Hands the queued requests to the connection. False when none shall go out now.
    bool SendMessages();

    bool TakeProgress() { return hasProgress.exchange(false); }  // true once after more of an answer has come
    bool CheckIfThereArePacketsForClient();
    ByteArray GetAndConsumeFirstPacketForClient();  // only after the above said yes

    // True once after the server sent something that is no packet.
    bool TakePacketError() { return packetError.exchange(false); }
    bool CheckSocketConnection() const;         // false when there is none, or the server has closed it
    bool HasEnded() const { return hasEnded; }  // instead of an answer
    void DetectNetworkChange();  // closes the connection when its local address is no longer this device's
    void CloseConnection();

private:
    void Run();
    bool Send(const ByteArray& packet);
    bool Receive();
    bool Lost(const char* direction);  // always false

    std::unique_ptr<ConnectionAttempt> attempt;
    int socket = -1;
    std::thread thread;
    std::shared_ptr<PacketErrors> errors;
    std::atomic<bool> closing = false, packetError = false, hasEnded = false, hasProgress = false;

    std::mutex lock;  // of what follows
    std::condition_variable batchIsDue;
    ByteArray batch;
    std::deque<ByteArray> packets;
};
