// One connection to the game server. After each batch sent, exactly one packet is read; the server keeps its next one
// until the next batch. A separate thread sends and reads, so that no frame has to wait for the network.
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

// Errors from the socket's thread, to be reported by the frame loop.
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
    // Set if another server has the world that the player wants: the next connection goes there. Cleared if it fails.
    inline static std::string serverReconnectAddress;
    inline static DateTime maintenanceStartTime;  // announced by the server, shown by the maintenance screen
    inline static bool maintenanceIsStarting = false;

    explicit AsynchronousClient(std::shared_ptr<PacketErrors> errors);
    AsynchronousClient(const AsynchronousClient&) = delete;
    ~AsynchronousClient();

    // Starts to connect in the background. Call FinishOpening each frame to see how far it is.
    void StartClient();
    enum class Opening { GoesOn, Done, Failed };
    Opening FinishOpening();
    // Passes the queued requests to the connection. False if there is nothing to send now.
    bool SendMessages();

    bool TakeProgress() { return hasProgress.exchange(false); }  // true once after more of an answer has arrived
    bool CheckIfThereArePacketsForClient();
    ByteArray GetAndConsumeFirstPacketForClient();  // only if the above has returned true

    // True once after the server has sent an invalid packet.
    bool TakePacketError() { return packetError.exchange(false); }
    bool CheckSocketConnection() const;         // false if there is none, or if the server has closed it
    bool HasEnded() const { return hasEnded; }  // instead of receiving an answer
    void DetectNetworkChange();  // closes the connection if its local address is no longer one of this device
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

    std::mutex lock;  // for the members below
    std::condition_variable batchIsDue;
    ByteArray batch;
    std::deque<ByteArray> packets;
};
