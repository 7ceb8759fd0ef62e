// One connected client: who plays, where, and what is asked and answered over its line.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "localserver/Account.h"
#include "localserver/Belongings.h"
#include "localserver/Limits.h"
#include "localserver/Line.h"
#include "model/requests/PeopleNews.h"

class Room;
class Server;

class Session : public Belongings<Session> {
public:
    Session(Server& server, int socket, double delay);
    ~Session();
    Session(const Session&) = delete;

    Server& server;
    Line line;
    std::shared_ptr<Account> account;  // since the login
    std::string run;                   // identifies the client program, which may reconnect
    Room* room = nullptr;              // the world that it joined
    bool isInside = false;             // seen by the others
    bool isReady = false;              // sees the world, and may act
    Vector2 position;                  // in the scene
    double positionTime = 0;           // when the player last moved sideways: hopping on the spot doesn't count
    std::vector<Vector2i> passed;      // tiles on the way there, while the packet that tells of it is answered
    std::int32_t animation = 0, direction = 0;
    bool isBeaten = false;                // until it comes back to life
    std::int32_t statusIcon = 0;          // what the player is busy with
    std::string menu;                     // the screen the player is in instead of a world, as friends see it: "#shop"
    std::optional<Vector2i> checkPoint;   // where the player comes back to life; at the entrance if unset
    std::optional<Vector2i> securedItem;  // in use by this player; nobody else can change it
    DepartureNews::How leaves = DepartureNews::ByThemselves;  // what others are told when it leaves

    Vector2i MapPoint() const;                  // at the feet
    bool Reaches(Vector2i p, int range) const;  // or may by now, as its newest position can still be on its way
    // A thing is free again when its user walks away or falls silent. Visitors, who may only add to it, block nobody.
    bool Uses(Vector2i item) const;
    bool IsUsedByAnother(Vector2i item) const;
    bool TakeIntoUse(Vector2i item);  // false while another uses it
    bool MayMakeWorld() const;        // counts one for the client's address
    // The tile that a request is about. Throws when there is none, or the player is in no world.
    Vector2i TileIn(const BSONObject& request) const;

    void Send(const BSONObject& message);
    void Send(ByteArray message);                                          // the same, already serialised
    void Refuse(const BSONObject& request, const char* reason = nullptr);  // answers that it failed, and why
    void Complain(const std::string& about);                               // in the log, up to Limits::mostComplaints
    void SendInventory() { owesInventory = true; }  // for when the client's own count has gone astray
    void SendItem(Vector2i p);                      // its data, for when the client shows something else there
    void SendFromRoom(const BSONObject& message);
    void SendFromRoom(ByteArray message);
    BSONObject Signed(const BSONObject& request) const;  // as the others get it: with the sender's id
    void Relay(const BSONObject& request) const;         // to the others in the world

    // It isn't leaving by choice: the connection is broken, or others send it away.
    bool HasToLeave() const { return isClosed || leaves != DepartureNews::ByThemselves; }
    // Runs `deed` after a while, but not before the current packet is answered; earlier if the player leaves the world.
    void Later(double seconds, std::function<void()> deed);

    void LogIn(std::shared_ptr<Account> account);
    void Join(Room& room);
    void BeginToWatch();  // it gets the world as it is now; later changes are held back until it has loaded that
    bool IsWatching() const { return isWatching; }
    void Enter();
    void LeaveRoom(DepartureNews::How how = DepartureNews::ByThemselves);

    // --- For the server's loop ---
    bool IsClosed() const { return isClosed; }
    bool IsBeingAnswered() const { return batch.has_value(); }  // the rest of its packet may hold a newer position
    bool IsLost() const;  // silent for too long, or doesn't read what waits for it
    double SecondsSinceRequest() const { return line.SecondsSinceRequest(); }
    // Otherwise the player may be elsewhere by now, and hears nothing of what happens.
    bool IsHeard() const { return SecondsSinceRequest() < 1; }
    // Otherwise its device is asleep or offline: it may never read what it is sent.
    bool IsAwake() const { return SecondsSinceRequest() < Limits::longestSilenceOfDevice; }
    double SecondsSaved() const;    // how much of its allowance for requests is left
    double ReplyIsDueIn() const;    // seconds; a long time when nothing is owed
    double RequestIsDueIn() const;  // the same for requests that arrive, or had to wait
    double NextDeedIsDueIn() const;
    void DoDeeds(double dueWithin = 0);
    void Close(const std::string& reason);
    void Listen(bool hasNews, bool canSend);  // as its socket says
    void Reply();

private:
    std::string Who() const;  // for the log
    double TimeForMuchEnds() const;
    void AnswerOn();  // with the batch, until its time is up
    void AnswerInTime();
    bool AnswerOne(const BSONObject& request);  // false: later
    bool IsTimeForMuch() const;
    bool IsModest() const;

    bool isClosed = false;

    // The packet being answered. Some requests have to wait, and parsed ones would take ten times the memory.
    struct Batch {
        explicit Batch(ByteArray bytes);
        const ByteArray bytes;
        const std::vector<std::span<const std::uint8_t>> requests;
        std::size_t answered = 0;
        std::optional<BSONObject> next;  // once it is parsed
    };
    std::optional<Batch> batch;
    std::vector<ByteArray> messages;
    bool owesInventory = false;    // after the messages
    std::size_t bytesWaiting = 0;  // in all messages
    int complaints = 0;
    bool isWatching = false;
    std::vector<ByteArray> heldBack;
    std::multimap<double, std::function<void()>> deeds;  // by the time they are due
};
