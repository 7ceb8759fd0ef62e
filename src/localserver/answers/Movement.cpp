#include "base/Text.h"
#include "base/Time.h"
#include "localserver/Happenings.h"
#include "localserver/Limits.h"
#include "localserver/Places.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Ways.h"
#include "model/config/AvatarTypes.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Pick.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/Traps.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/items/Doors.h"
#include "model/items/Portals.h"
#include "model/player/PowersOver.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"
#include "model/world/PositionConversions.h"

using enum BlockType;

// --- Walls

namespace {
// Barriers are open at times: that is up to the clients.
bool IsWall(BlockType type) {
    using namespace ConfigData;
    return DoesBlockHaveCollider(type) && !IsBlockColliderOneWay(type) && !IsBlockInstakill(type) &&
           !IsBlockHatch(type) && !IsAnyDoor(type) && !IsBlockOpenAfterTouchDelay(type) &&
           !IsBlockDisappearingBlock(type) && !IsBlockBattleBarrier(type) && type != TrapdoorWired;
}

// What is locked is a wall, but for those who may unlock it.
bool HasLock(BlockType type) { return ConfigData::IsNormalDoor(type) || ConfigData::IsScifiDoor(type); }
bool IsLocked(const World& world, Vector2i p) {
    const IDoor* door = HasLock(world.GetBlockType(p)) ? As<IDoor>(world.GetWorldItemData(p)) : nullptr;
    return door && door->isLocked;
}
bool IsWall(const World& world, Vector2i p) { return IsWall(world.GetBlockType(p)) || IsLocked(world, p); }
bool MayUnlock(const Session& session, Vector2i p) {
    const World& world = session.room->world;
    const PlayerData& player = session.account->record;
    return IsLocked(world, p) && (IsOnDuty(player) || world.DoesPlayerHaveRightToModifyItemData(p, &player));
}

// Since when each wall of a room stands: whoever passed just before tells it late.
class Walls {
public:
    explicit Walls(Room& room) : world(room.world) { LookAround(0); }
    void LookAround(double now) {
        const std::size_t size = std::size_t(world.worldSizeX) * std::size_t(world.worldSizeY);
        if (since.size() != size) since.assign(size, open);
        for (Vector2i p; p.y < world.worldSizeY; p.y++)
            for (p.x = 0; p.x < world.worldSizeX; p.x++)
                if (double& time = At(p); !IsWall(world, p))
                    time = open;
                else if (time == open)
                    time = now;
    }
    void Note(Vector2i p) { At(p) = MonotonicSeconds(); }
    // Wires open doors for less than a second.
    void LookAtDoors() {
        world.ForEachWorldItem([this](Vector2i p, const WorldItem& item) {
            if (HasLock(item->blockType) && !IsLocked(world, p)) At(p) = open;
        });
    }
    // Or was, as far as somebody on a slow line may know.
    bool IsOpen(Vector2i p) {
        constexpr double latest = 10;         // seconds
        if (!IsWall(world, p)) At(p) = open;  // some doors are, for less than a second
        return At(p) == open || At(p) > MonotonicSeconds() - latest;
    }

private:
    static constexpr double open = -1;
    std::size_t PlaceOf(Vector2i p) const {
        return std::size_t(p.y) * std::size_t(world.worldSizeX) + std::size_t(p.x);
    }
    double& At(Vector2i p) { return since[PlaceOf(p)]; }
    const World& world;
    std::vector<double> since;
};

void LookAround(Room& room, double) {
    struct Rest {
        double until = 0;
    };
    room.Of<Walls>().LookAtDoors();
    const double now = MonotonicSeconds();
    double& until = room.Of<Rest>().until;
    if (now < until) return;
    until = now + 1;
    room.Of<Walls>().LookAround(now);
}
const RoomClock wallsClock{LookAround};
const Happenings wallsHappenings{
    .placed = [](Session& session, Vector2i p, BlockType) { session.room->Of<Walls>().Note(p); }};

constexpr Vector2i aside[] = {{0, 0}, {-1, 0}, {1, 0}, {0, -1}, {0, 1}};

// --- A player's way

struct Journey {
    Vector2i reached{-1, -1};          // the open tile where it has come to, at the player's place or beside it
    std::vector<Vector2i> opened;      // portals whose password the player has said
    std::vector<Vector2i> guestAt;     // doors that ask who comes, and have let the player in
    std::optional<Vector2i> expected;  // where something brings the player
    std::optional<Vector2> doubted;    // the last place, when no way led there
    double told = 0, seconds = 0;      // of its last place; since the last one that it can have reached
};

// Anybody may say that he is at the end of all numbers.
bool AreNear(Vector2i a, Vector2i b) {
    return std::abs(std::int64_t(a.x) - b.x) <= 1 && std::abs(std::int64_t(a.y) - b.y) <= 1;
}

// Whoever was a guest gets out again, whatever has ended meanwhile.
bool IsTurnedAway(Session& session, Vector2i door) {
    const World& world = session.room->world;
    const PlayerData& player = session.account->record;
    const BlockType type = world.GetBlockType(door);
    const bool isForVIPs = ConfigData::IsVIPDoor(type);
    if (!isForVIPs && !ConfigData::IsLevelVIPDoor(type) && !ConfigData::IsClanDoor(type) &&
        !ConfigData::IsClanFactionDarkDoor(type) && !ConfigData::IsClanFactionLightDoor(type))
        return false;
    std::vector<Vector2i>& known = session.Of<Journey>().guestAt;
    if (std::ranges::count(known, door) > 0) return false;
    if (!(isForVIPs && player.IsPlayerCurrentlyVIP()) && !world.DoesPlayerHaveRightToAccessDoor(door, &player) &&
        !world.DoesPlayerHaveRightToModifyItemData(door, &player))
        return true;
    known.push_back(door);
    return false;
}

// The last tile of the shortest open way there, of at most so many steps. One tile more or less is the place's
// rounding.
std::optional<Vector2i> FindWay(Session& session, Vector2i from, Vector2i to, int steps) {
    const World& world = session.room->world;
    Walls& walls = session.room->Of<Walls>();
    std::vector<Vector2i> edge{from};
    std::vector<bool> seen(std::size_t(world.worldSizeX * world.worldSizeY));
    std::optional<Vector2i> near;
    for (; steps >= 0 && !edge.empty(); steps--) {
        std::vector<Vector2i> next;
        for (const Vector2i p : edge) {
            if (p == to) return p;
            if (AreNear(p, to)) near = p;
            for (const Vector2i side : aside) {
                const Vector2i q = p + side;
                if (!world.IsMapPointInWorld(q) || seen[std::size_t(q.y * world.worldSizeX + q.x)]) continue;
                seen[std::size_t(q.y * world.worldSizeX + q.x)] = true;
                if (walls.IsOpen(q) ? !IsTurnedAway(session, q) : MayUnlock(session, q)) next.push_back(q);
            }
        }
        if (near && !(world.IsMapPointInWorld(to) && walls.IsOpen(to))) break;  // it stands at a wall
        edge = std::move(next);
    }
    return near;
}

// Where the player may be at once: after a death, by a portal, called by somebody.
std::vector<Vector2i> Arrivals(Session& session) {
    std::vector<Vector2i> places{session.room->world.playerStartPosition};
    for (const auto& place : {session.checkPoint, session.Of<Journey>().expected})
        if (place) places.push_back(*place);
    return places;
}

bool IsAnywhere(const Session& session) {
    const WorldType type = session.room->world.worldType;
    const bool isLesson = type == WorldType::Tutorial || type == WorldType::Tutorial2;  // the player flies to a pod
    return session.server.AllowsJumps() || session.account->record.IsPlayerCurrentlyAdmin() || isLesson;
}

// How far it can have come since the last place that was believed: at most as fast as the fastest fall.
int StepsUntilNow(Session& session) {
    constexpr double fastest = 40, delayed = 8;  // tiles; what the network held up comes at once
    constexpr double longest = 3;                // seconds of a rest that can count as a way, unless nothing was heard
    const double now = MonotonicSeconds();
    Journey& way = session.Of<Journey>();
    if (way.reached.x < 0) way.reached = session.MapPoint();
    way.seconds +=
        std::min(std::max(longest, session.line.AgeOfRequest()), now - std::max(way.told, session.positionTime));
    way.told = now;
    return int(delayed + fastest * way.seconds);
}

// Nobody is somewhere by saying so: from the last place it goes on an open way. The tile where that leads, at the place
// or beside it.
std::optional<Vector2i> Reached(Session& session, Vector2i p) {
    const int steps = StepsUntilNow(session);
    std::optional<Vector2i> reached = FindWay(session, session.Of<Journey>().reached, p, steps);
    for (const Vector2i arrival : Arrivals(session))  // the first steps from there may be told with it
        if (!reached) reached = FindWay(session, arrival, p, steps);
    return reached || !IsAnywhere(session) ? reached : p;
}

void Believe(Session& session, Vector2 position) {
    Journey& way = session.Of<Journey>();
    const auto reached =
        Reached(session, PositionConversions::ConvertPlayersWorldPointToMapPointFromFeet(position.x, position.y));
    way.doubted = reached ? std::nullopt : std::optional(position);
    if (!reached) return;
    way.reached = *reached;
    way.seconds = session.line.AgeOfRequest();                              // he has run on since he told it
    if (position.x != session.position.x) session.positionTime = way.told;  // who hops on the spot doesn't run
    session.position = position;
}

void TellPlace(const Session& session, BSONObject news) {
    if (session.account->record.IsAdminOnGhostMode()) return;
    news.Set("U", session.account->id);
    news.Set(NetStrings::PosX, double(session.position.x));
    news.Set(NetStrings::PosY, double(session.position.y));
    session.room->Of<Places>().Tell(session, news);
}

void AnswerPosition(Session& session, const BSONObject& request) {
    if (!session.isInside || !request.ContainsKey(NetStrings::PosX)) return;  // it hasn't moved
    const Vector2 position{float(request[NetStrings::PosX].doubleValue()),
                           float(request[NetStrings::PosY].doubleValue())};
    if (!std::isfinite(position.x) || !std::isfinite(position.y)) throw BSONError("there is no such place");
    Believe(session, position);
    session.animation = request["a"].int32Value();
    session.direction = request["d"].int32Value();
    TellPlace(session, request);
}

// A packet begins with the way and the newest place, and then tells what was done there. What the way takes is only
// counted for its own tiles: whoever ran to and fro hasn't come far, and is believed to be where he is.
void AnswerMapPoints(Session& session, const BSONObject& request) {
    if (!session.isInside) return;
    constexpr int atOnce = 6;  // tiles in a frame of a slow phone
    int steps = StepsUntilNow(session);
    Vector2i place = session.Of<Journey>().reached;
    session.passed.clear();
    for (const Vector2i p : request["pM"].vector2iListValue()) {
        const std::optional<Vector2i> next = FindWay(session, place, p, std::min(steps, atOnce));
        if (!next) return;
        steps -= std::max(1, std::abs(next->x - place.x) + std::abs(next->y - place.y));
        session.passed.push_back(place = *next);
    }
}

// --- Whose phone sleeps, or whose network has gone

// One stands on the upper edge of whatever carries, but on the lower one of a portal, and amid a hatch's tile.
float EdgeOf(BlockType type) {  // above the middle
    return ConfigData::IsBlockHatch(type) ? 0.02f : tileSize * (ConfigData::IsBlockPortal(type) ? -0.5f : 0.5f);
}
float GroundBelow(const Session& session) {
    constexpr float halfBody = 0.08f, rounding = 0.01f;
    const auto columnAt = [&](float x) { return PositionConversions::ConvertWorldPointToMapPoint(x, 0).x; };
    const World& world = session.room->world;
    float ground = tileSize * -0.5f;
    for (const float side : {-halfBody, halfBody})
        for (Vector2i p{columnAt(session.position.x + side), 0}; p.y < world.worldSizeY; p.y++) {
            const BlockType type = world.GetBlockType(p);
            const float edge = tileSize * float(p.y) + EdgeOf(type);
            if (ConfigData::DoesBlockHaveCollider(type) && edge < session.position.y + rounding)
                ground = std::max(ground, edge);
        }
    return ground;
}

// The others would see him run on the spot, or hang in the air. He comes down, and stands until he is heard of again.
void Rest(Session& session, double seconds) {
    using enum AnimationNames;
    constexpr float speed = 4;  // in the scene, a second
    const auto shown = AnimationNames(session.animation);
    AnimationNames next = MountFlying;  // which hovers
    if (!IsOneOf(shown, {MountFlyingTakeHit, MountFlyingWithInput})) {
        // Poses, dances and deaths go on without their player.
        if (!IsOneOf(shown, {Move, Jump, StartFall, Fall, Hit, HitMove, Swim, Shoot, ShootMove, TakeHit, ThrowBlock,
                             JumpWings, FallParachute, UseRocket}))
            return;
        const float ground = GroundBelow(session);
        session.position.y = std::max(session.position.y - speed * float(seconds), ground);
        next = session.position.y == ground ? Idle : StartFall;
    }
    session.animation = int(next);
    TellPlace(session, Message("mP").Add("t", BrindleTime::Get().ticks).Add("a", next).Add("d", session.direction));
}
void LetSleepersRest(Room& room, double seconds) {
    for (Session* each : room.players)
        if (each->isInside && !each->isBeaten && each->SecondsSinceRequest() > Limits::longestSilenceOfRunner)
            Rest(*each, seconds);
}
const RoomClock ENTRY{LetSleepersRest};

// --- Portals inside a world

bool KnowsPassword(Session& session, Vector2i p) {
    const World& world = session.room->world;
    const auto* portal = As<PortalPasswordData>(world.GetWorldItemData(p));
    return !portal || !portal->hasPassword || std::ranges::count(session.Of<Journey>().opened, p) > 0 ||
           world.DoesPlayerHaveRightToModifyItemData(p, &session.account->record);
}

bool IsInside(const World& world, const IPortal& portal) {
    return portal.targetWorldID.empty() || ToUpper(portal.targetWorldID) == world.worldName;
}

void AnswerWayIn(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    const World& world = session.room->world;
    const auto* portal = As<IPortal>(world.GetWorldItemData(p));
    session.Relay(request);
    if (!portal || !IsInside(world, *portal)) return;
    const WorldItem exit =
        portal->targetEntryPointID.empty() ? nullptr : world.GetPortalByEntryPointID(portal->targetEntryPointID);
    const auto end = exit ? world.GetWorldItemDataMapPoint(exit->itemId) : std::nullopt;
    const Vector2i target = end.value_or(world.playerStartPosition);
    Happenings::Tell(&Happenings::leapt, session, p, target);
    if (!Reached(session, p) || !KnowsPassword(session, p) ||
        !world.DoesPlayerHaveRightToGoPortal(&session.account->record, p))
        return;
    Ways::Expect(session, target);
    // A packet begins with the place, which may be at the other end already.
    if (const auto told = session.Of<Journey>().doubted) Believe(session, *told);
}

// The last entrances that portals led each player to, by world and entry point: players write both as they like.
using Entrance = std::pair<std::string, std::string>;
Entrance EntranceTo(const std::string& world, const std::string& entryPoint) {
    return {ToUpper(world), ToUpper(entryPoint)};
}
using Entrances = std::map<std::string, std::vector<Entrance>>;

const RequestTable ENTRY{{"mP", AnswerPosition}, {"mp", AnswerMapPoints}, {"PAoP", AnswerWayIn}};
}  // namespace

bool Ways::IsOpenTo(Session& session, Vector2i p) {
    constexpr int nearby = 10;                                                           // steps, around corners
    const Vector2i reached = session.Of<Journey>().reached, place = session.MapPoint();  // or where he was called to
    return IsAnywhere(session) || FindWay(session, AreNear(reached, place) ? reached : place, p, nearby) ||
           std::ranges::any_of(session.passed, [&](Vector2i q) { return FindWay(session, q, p, 2).has_value(); });
}
void Ways::Open(Session& session, Vector2i portal) { session.Of<Journey>().opened.push_back(portal); }
void Ways::Expect(Session& session, Vector2i target) { session.Of<Journey>().expected = target; }

void Ways::NoteExits(Session& session) {
    if (!session.isInside) return;
    const World& world = session.room->world;
    const Vector2i reached = session.Of<Journey>().reached, here = reached.x < 0 ? session.MapPoint() : reached;
    auto& known = session.server.Of<Entrances>()[session.account->id];
    world.ForEachWorldItem([&](Vector2i p, const WorldItem& item) {
        constexpr int nearby = 2;
        const auto* portal = As<IPortal>(item);
        if (!portal || !session.Reaches(p, 1) || FindWay(session, here, p, nearby) != p) return;
        known.push_back(EntranceTo(world.worldName, portal->entryPointID));  // who can't enter the other comes back
        if (KnowsPassword(session, p) && world.DoesPlayerHaveRightToGoPortal(&session.account->record, p))
            known.push_back(EntranceTo(portal->targetWorldID, portal->targetEntryPointID));
    });
    constexpr std::ptrdiff_t most = 20;
    known.erase(known.begin(), known.end() - std::min(most, std::ssize(known)));
}

// Where one can walk to, nobody needs a portal.
bool Ways::MayEnterAt(Session& session, Vector2i entrance) {
    const World& world = session.room->world;
    const auto* portal = As<IPortal>(world.GetWorldItemData(entrance));
    const auto& known = session.server.Of<Entrances>()[session.account->id];
    return IsAnywhere(session) || session.room->Kept::kind != Room::kind ||
           (portal && std::ranges::count(known, EntranceTo(world.worldName, portal->entryPointID)) > 0) ||
           FindWay(session, world.playerStartPosition, entrance, world.worldSizeX * world.worldSizeY) == entrance;
}
