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
    std::vector<Session*> players;                       // who have joined it; some may still be loading it
    std::set<std::tuple<int, int, LayerType>> breaking;  // tiles that their last hit is about to break
    Furniture::Places furniture;                         // built for everybody
    double lastVisit = MonotonicSeconds();

    // The saved world, or a new one.
    Room(const std::string& worldName, BasicWorldBiome biome, const std::optional<ByteArray>& document);
    explicit Room(WorldType type);  // an empty one for a run, which isn't saved
    ~Room() override { DropBelongings(); }
    bool IsRun() const { return Kept::kind == kindOfRuns; }
    static bool IsHub(const std::string& worldName);  // where everybody meets; nobody may own it

    void SendToAll(const BSONObject& message, const Session* except = nullptr) const;
    std::size_t BytesSent() const { return bytesSent; }  // to each player, while there were several
    // The same for what changes the world, which then has to be saved.
    void Tell(const BSONObject& message, const Session* except = nullptr);
    void TellItem(Vector2i p, const std::string& playerId = "");  // its data, and who changed it
    // Puts it on the ground. In a world that is full of things the oldest rubbish makes way; false if there is none.
    // Rubbish is what players without rights there have dropped.
    bool Drop(CollectableData collectable, Vector2i p, bool isRubbish = false);
    bool MakeRoom();                                                 // for one more thing
    void TakeAway(std::int32_t id, const Session* taker = nullptr);  // a thing that lies there
    void DropGems(int amount, Vector2i p);

private:
    static constexpr const char* kindOfRuns = "runs";
    BSONObject Written() const override;
    std::vector<std::int32_t> rubbish;  // on the ground, the oldest first
    double lastClock = 0;
    mutable std::size_t bytesSent = 0;
    friend struct RoomClock;
};

// Called again and again for each world with players. Each feature registers its own:
//     const RoomClock ENTRY{RunPets};
struct RoomClock {
    void (*run)(Room& room, double seconds);  // since the last call; 0 when the first player has come
    Entered<RoomClock> entered{this};

    static void RunAll(Room& room);
};
