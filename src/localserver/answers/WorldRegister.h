// What lists tell of worlds: whose they are, and what players think of them. It is noted while somebody is there, for
// to read all worlds takes seconds, in which nobody else has the server.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "base/Time.h"
#include "model/bson/BSONFields.h"
#include "model/world/WorldEnums.h"

class Room;
class Server;

class WorldRegister {
public:
    struct Score {
        int sum = 0, count = 0;
    };
    struct Entry {
        std::string owner, ownerName;
        int ratings = 0;
        double average = 0;
        WorldTag tag{};
        std::vector<std::int32_t> days;  // on which it was rated: each with the sum and the number of its ratings

        Score Since(DateTime first) const;  // the whole day counts
        void Fields(BSONFields& fields);
        bool operator==(const Entry&) const = default;
    };
    explicit WorldRegister(Server& server);

    const std::map<std::string, Entry>& All() const { return entries; }  // by the world's name
    BSONObject Described(const std::string& world) const;                // as lists show it
    // Of each week the world that players rated best in it; the newest comes first.
    struct Honour {
        std::string world;
        DateTime monday;  // when its week began
    };
    const std::vector<Honour>& WorldsOfTheWeek();

    void Note(const Room& room);           // as it is now
    void NoteIfChanged(const Room& room);  // what can be seen at a glance
    void ReadOneMore();                    // of those that nobody has visited since there is a register

private:
    void SettleWeeks();

    Server& server;
    std::map<std::string, Entry> entries;
    std::vector<std::string> unread;
    double lastRead = 0;
    std::vector<Honour> honours;
    bool areHonoursOld = true;
    int settledIn = 0;  // the number of the week
};
