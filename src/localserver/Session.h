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
    std::string run;                   // of the client's program, which may lose its connection and come back
    Room* room = nullptr;              // the world that it joined
    bool isInside = false;             // seen by the others
    bool isReady = false;              // sees the world, and may act
    Vector2 position;                  // in the scene
    double positionTime = 0;           // when it was told first, however often he has hopped there since
    std::vector<Vector2i> passed;      // on the way there, while the packet that tells of it is answered
    std::int32_t animation = 0, direction = 0;
    bool isBeaten = false;                // until it comes back to life
    std::int32_t statusIcon = 0;          // what the player is busy with
    std::string menu;                     // where the player is instead, as friends are told: "#shop"
    std::optional<Vector2i> checkPoint;   // where the player comes back to life, unless at the entrance
    std::optional<Vector2i> securedItem;  // nobody else changes it meanwhile
    DepartureNews::How leaves = DepartureNews::ByThemselves;  // for who hears that it does

    Vector2i MapPoint() const;                  // at the feet
    bool Reaches(Vector2i p, int range) const;  // or may by now: its newest place can still be on its way
    // A thing in use is free again when its user walks off or falls silent. Visitors, who may only add something, keep
    // nobody out.
    bool Uses(Vector2i item) const;
    bool IsUsedByAnother(Vector2i item) const;
    bool TakeIntoUse(Vector2i item);  // false while another uses it
    bool MayMakeWorld() const;        // one more
    // The tile that a request is about. Throws when there is none, or the player is in no world.
    Vector2i TileIn(const BSONObject& request) const;

    void Send(const BSONObject& message);
    void Send(ByteArray message);                                          // the same, written
    void Refuse(const BSONObject& request, const char* reason = nullptr);  // it fails, and why
    void Complain(const std::string& about);                               // in the log, but not for ever
    void SendInventory() { owesInventory = true; }  // what the account holds; the client's own count has gone astray
    void SendItem(Vector2i p);                      // as it stands there; the client shows it otherwise
    void SendFromRoom(const BSONObject& message);
    void SendFromRoom(ByteArray message);
    BSONObject Signed(const BSONObject& request) const;  // as the others get it: with the sender's id
    void Relay(const BSONObject& request) const;         // to the others in the world

    // It goes, and hasn't wanted to: the connection is broken, or others send it away.
    bool HasToLeave() const { return isClosed || leaves != DepartureNews::ByThemselves; }
    // Does it after a while, and after all that came in the same packet; or when the player leaves the world before.
    void Later(double seconds, std::function<void()> deed);

    void LogIn(std::shared_ptr<Account> account);
    void Join(Room& room);
    void BeginToWatch();  // it gets the world as it is now; what changes from now on waits until it has built that
    bool IsWatching() const { return isWatching; }
    void Enter();
    void LeaveRoom(DepartureNews::How how = DepartureNews::ByThemselves);

    // --- For the server's loop ---
    bool IsClosed() const { return isClosed; }
    bool IsBeingAnswered() const { return batch.has_value(); }  // what it has sent; its newest place may be in the rest
    bool IsLost() const;  // says nothing at first, or doesn't read what waits for it
    double SecondsSinceRequest() const { return line.SecondsSinceRequest(); }
    // Else he may be elsewhere by now, and hears nothing of what happens.
    bool IsHeard() const { return SecondsSinceRequest() < 1; }
    // Else its device sleeps, or has lost the network: it may never read what it is told.
    bool IsAwake() const { return SecondsSinceRequest() < Limits::longestSilenceOfDevice; }
    double SecondsSaved() const;    // of what it may ask for
    double ReplyIsDueIn() const;    // seconds; a long time when nothing is owed
    double RequestIsDueIn() const;  // the same for what arrives, or has to wait
    double NextDeedIsDueIn() const;
    void DoDeeds(double dueWithin = 0);
    void Close(const std::string& reason);
    void Listen(bool hasNews, bool canSend);  // as its socket says
    void Reply();

private:
    double TimeForMuchEnds() const;
    void AnswerOn();  // with the batch, until the turn is over
    void AnswerInTime();
    bool AnswerOne(const BSONObject& request);  // false: later
    bool IsTimeForMuch() const;
    bool IsModest() const;

    bool isClosed = false;

    // What is being answered. Some must wait, and a document takes ten times the memory of its bytes.
    struct Batch {
        explicit Batch(ByteArray bytes);
        const ByteArray bytes;
        const std::vector<std::span<const std::uint8_t>> requests;
        std::size_t answered = 0;
        std::optional<BSONObject> next;  // once it is read
    };
    std::optional<Batch> batch;
    std::vector<ByteArray> messages;
    bool owesInventory = false;    // after them
    std::size_t bytesWaiting = 0;  // of them
    int complaints = 0;
    bool isWatching = false;
    std::vector<ByteArray> heldBack;
    std::multimap<double, std::function<void()>> deeds;  // by the time when they are due
};
