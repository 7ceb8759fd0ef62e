// A world with the players in it.
#pragma once
#include <set>
#include <tuple>
#include <vector>

#include "base/Entry.h"
#include "base/Time.h"
#include "localserver/Belongings.h"
#include "localserver/Furniture.h"
#include "localserver/Store.h"
#include "model/world/World.h"

class Session;

class Room : public Kept, public Belongings<Room> {
public:
    static constexpr const char* kind = "worlds";

    World world;
    std::vector<Session*> players;                       // those who see it
    std::set<std::tuple<int, int, LayerType>> breaking;  // tiles whose last hit is on its way
    Furniture::Places furniture;                         // what stands there for everybody
    double lastVisit = MonotonicSeconds();

    // The world of the document, or a new one.
    Room(const std::string& worldName, BasicWorldBiome biome, const std::optional<ByteArray>& document);
    explicit Room(WorldType type);  // an empty one, for a run, which no file keeps
    ~Room() override { DropBelongings(); }
    bool IsRun() const { return Kept::kind == kindOfRuns; }
    static bool IsHub(const std::string& worldName);  // where all meet, and which nobody may own

    void SendToAll(const BSONObject& message, const Session* except = nullptr) const;
    std::size_t BytesSent() const { return bytesSent; }  // to each there, while he wasn't alone
    // The same for what changes the world: it is kept in the file, too.
    void Tell(const BSONObject& message, const Session* except = nullptr);
    void TellItem(Vector2i p, const std::string& playerId = "");  // the record that stands there
    // It lies there from now on. In a world that is full of things the oldest rubbish gives way; false when there is
    // none. That is what others than the land's owners have laid down.
    bool Drop(CollectableData collectable, Vector2i p, bool isRubbish = false);
    bool MakeRoom();                                                 // for one more thing
    void TakeAway(std::int32_t id, const Session* taker = nullptr);  // a thing that lies there
    void DropGems(int amount, Vector2i p);

private:
    static constexpr const char* kindOfRuns = "runs";
    BSONObject Written() const override;
    std::vector<std::int32_t> rubbish;  // ids of such things, the oldest first
    double lastClock = 0;
    mutable std::size_t bytesSent = 0;
    friend struct RoomClock;
};

// What goes on by itself. It is called again and again for each world with players, and stands beside its feature:
//     const RoomClock ENTRY{RunPets};
struct RoomClock {
    void (*run)(Room& room, double seconds);  // since the last call, or since the first player came
    Entered<RoomClock> entered{this};

    static void RunAll(Room& room);
};
