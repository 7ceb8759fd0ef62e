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
// Barriers that can open aren't walls here: clients know better whether they are open.
bool IsWall(BlockType type) {
    using namespace ConfigData;
    return DoesBlockHaveCollider(type) && !IsBlockColliderOneWay(type) && !IsBlockInstakill(type) &&
           !IsBlockHatch(type) && !IsAnyDoor(type) && !IsBlockOpenAfterTouchDelay(type) &&
           !IsBlockDisappearingBlock(type) && !IsBlockBattleBarrier(type) && type != TrapdoorWired;
}

// A locked door is a wall, except for players who may unlock it.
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

// Remembers since when each wall of a room has been there: news of players who passed just before arrives late.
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
    // Also true if it was open until a moment ago, as players on slow connections may not know yet.
    bool IsOpen(Vector2i p) {
        constexpr double latest = 10;         // seconds
        if (!IsWall(world, p)) At(p) = open;  // some doors open for less than a second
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
    Vector2i reached{-1, -1};          // the open tile that it has reached: the player's own, or one next to it
    std::vector<Vector2i> opened;      // portals whose password the player has entered
    std::vector<Vector2i> guestAt;     // restricted doors that have let the player in
    std::optional<Vector2i> expected;  // where a portal or a summons will take the player
    std::optional<Vector2> doubted;    // the last reported position, if no path led there
    double told = 0, seconds = 0;      // time of the last report; seconds since the last one that was believed
};

// Clients may send any number, so this mustn't overflow.
bool AreNear(Vector2i a, Vector2i b) {
    return std::abs(std::int64_t(a.x) - b.x) <= 1 && std::abs(std::int64_t(a.y) - b.y) <= 1;
}

// Players who were let in can get out again, even if their VIP time or their rights have ended since.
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

// The last tile of the shortest open path to `to`, of at most that many steps. Rounding may put it one tile off.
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
        if (near && !(world.IsMapPointInWorld(to) && walls.IsOpen(to))) break;  // `to` is in a wall
        edge = std::move(next);
    }
    return near;
}

// Where the player may appear suddenly: after a death, through a portal, or when summoned.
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

// How many steps the player can have made since the last position that was believed, at the speed of the fastest fall.
int StepsUntilNow(Session& session) {
    constexpr double fastest = 40, delayed = 8;  // tiles a second; tiles that a slow network may add
    constexpr double longest = 3;                // seconds of standing still that count, unless the client was silent
    const double now = MonotonicSeconds();
    Journey& way = session.Of<Journey>();
    if (way.reached.x < 0) way.reached = session.MapPoint();
    way.seconds +=
        std::min(std::max(longest, session.line.AgeOfRequest()), now - std::max(way.told, session.positionTime));
    way.told = now;
    return int(delayed + fastest * way.seconds);
}

// A reported position only counts if an open path leads there from the last one. Returns the end of that path: the tile
// itself, or one next to it.
std::optional<Vector2i> Reached(Session& session, Vector2i p) {
    const int steps = StepsUntilNow(session);
    std::optional<Vector2i> reached = FindWay(session, session.Of<Journey>().reached, p, steps);
    for (const Vector2i arrival : Arrivals(session))  // the player may have gone on from there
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
    way.seconds = session.line.AgeOfRequest();                              // the player has run on since sending it
    if (position.x != session.position.x) session.positionTime = way.told;  // hopping on the spot isn't running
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

// A packet begins with the tiles on the way and the newest position, and then tells what was done there. Steps on the
// way aren't counted for the newest position: a player who ran to and fro hasn't come far.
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

// --- Players whose phone sleeps, or whose connection is lost

// Players stand on the upper edge of solid blocks, on the lower edge of portals, and in the middle of hatches.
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

// Others would see the silent player run on the spot or hang in the air. So the player comes down, and stands until the
// client is heard from again.
void Rest(Session& session, double seconds) {
    using enum AnimationNames;
    constexpr float speed = 4;  // scene units a second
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
    // The packet began with the player's position, which may already be at the other end.
    if (const auto told = session.Of<Journey>().doubted) Believe(session, *told);
}

// The last entrances to which portals have led each player, by world and entry point, in upper case: players spell both
// as they like.
using Entrance = std::pair<std::string, std::string>;
Entrance EntranceTo(const std::string& world, const std::string& entryPoint) {
    return {ToUpper(world), ToUpper(entryPoint)};
}
using Entrances = std::map<std::string, std::vector<Entrance>>;

const RequestTable ENTRY{{"mP", AnswerPosition}, {"mp", AnswerMapPoints}, {"PAoP", AnswerWayIn}};
}  // namespace

bool Ways::IsOpenTo(Session& session, Vector2i p) {
    constexpr int nearby = 10;                                                           // steps, around corners
    const Vector2i reached = session.Of<Journey>().reached, place = session.MapPoint();  // or where a summons led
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
        known.push_back(EntranceTo(world.worldName, portal->entryPointID));  // the other world may send the player back
        if (KnowsPassword(session, p) && world.DoesPlayerHaveRightToGoPortal(&session.account->record, p))
            known.push_back(EntranceTo(portal->targetWorldID, portal->targetEntryPointID));
    });
    constexpr std::ptrdiff_t most = 20;
    known.erase(known.begin(), known.end() - std::min(most, std::ssize(known)));
}

// Players need no portal to a place that they could walk to.
bool Ways::MayEnterAt(Session& session, Vector2i entrance) {
    const World& world = session.room->world;
    const auto* portal = As<IPortal>(world.GetWorldItemData(entrance));
    const auto& known = session.server.Of<Entrances>()[session.account->id];
    return IsAnywhere(session) || session.room->Kept::kind != Room::kind ||
           (portal && std::ranges::count(known, EntranceTo(world.worldName, portal->entryPointID)) > 0) ||
           FindWay(session, world.playerStartPosition, entrance, world.worldSizeX * world.worldSizeY) == entrance;
}
