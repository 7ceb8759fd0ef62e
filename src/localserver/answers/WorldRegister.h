// What lists tell about worlds: whose they are, and how players rate them. It is noted while somebody is there, as
// reading all worlds would hold up the server for seconds.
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

        Score Since(DateTime first) const;  // from the beginning of that day
        void Fields(BSONFields& fields);
        bool operator==(const Entry&) const = default;
    };
    explicit WorldRegister(Server& server);

    const std::map<std::string, Entry>& All() const { return entries; }  // by the world's name
    BSONObject Described(const std::string& world) const;                // as lists show it
    // The best rated world of each week, the newest first.
    struct Honour {
        std::string world;
        DateTime monday;  // when its week began
    };
    const std::vector<Honour>& WorldsOfTheWeek();

    void Note(const Room& room);           // as it is now
    void NoteIfChanged(const Room& room);  // compares only what is quick to find out
    void ReadOneMore();                    // of the worlds that nobody has visited since the register was introduced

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
