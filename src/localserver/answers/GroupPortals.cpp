// Portals that a player opens for a group: for a while everybody may follow, and each pays on arrival.
#include "localserver/Newcomers.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "model/config/Economy.h"
#include "model/config/Limits.h"
#include "model/items/Portals.h"
#include "model/requests/Message.h"

using enum BlockType;

namespace {
constexpr double secondsOpen = 20;

struct PortalKind {
    BlockType block;
    const char *opens, *shuts;
    BlockType price = None;
    int amount = 1;
};
constexpr PortalKind kinds[] = {
    {JetRaceGroupPortal, "JANGP", "JDNGP"},
    {NetherGroupPortal, "ANGP", "DNGP", ConsumableRedScroll},
    {BluePortal, "ABP", "DBP", ConsumableBlueParticle, ConfigData::secretBaseLaboratoryEntryPrice}};

const PortalKind* KindAt(const World& world, Vector2i p) {
    const auto* found = std::ranges::find(kinds, world.GetBlockType(p), &PortalKind::block);
    return found == std::end(kinds) ? nullptr : found;
}

struct OpenPortals {  // of a room
    explicit OpenPortals(Room& room) {
        room.world.ForEachWorldItem(
            [this](Vector2i p, const WorldItem& item) {  // they were left open when the server ended
                if (const auto* portal = As<GroupPortalData>(item); portal && portal->isActivated)
                    left.emplace_back(p, 0);
            });
    }
    std::vector<std::pair<Vector2i, double>> left;  // seconds
};

void AnswerOpen(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    Room& room = *session.room;
    const PortalKind* kind = KindAt(room.world, p);
    auto* portal = As<GroupPortalData>(room.world.GetWorldItemData(p));
    if (!kind || !portal || portal->isActivated || !session.Reaches(p, 1)) return;
    if (kind->price != None && session.account->record.GetCount(InventoryKey(kind->price)) < kind->amount) return;
    room.Of<OpenPortals>().left.emplace_back(p, secondsOpen);  // first: a new OpenPortals shuts whatever it finds open
    portal->isActivated = true;
    room.Tell(Message(kind->opens).Add(p));
}

// Cryptic portals can't be opened here. The refusal brings back a player who has vanished into one.
void RefuseCryptic(Session& session, const BSONObject& request) { session.Refuse(request); }

void ShutInTime(Room& room, double seconds) {
    std::erase_if(room.Of<OpenPortals>().left, [&](auto& each) {
        auto& [p, left] = each;
        if ((left -= seconds) > 0) return false;
        const PortalKind* kind = KindAt(room.world, p);
        auto* portal = As<GroupPortalData>(room.world.GetWorldItemData(p));
        if (kind && portal) {
            portal->isActivated = false;
            room.Tell(Message(kind->shuts).Add(p));
        }
        return true;
    });
}
const RoomClock ENTRY{ShutInTime};

const Gifts gifts{{JetRaceGroupPortal, 1},
                  {BluePortal, 1},
                  {NetherGroupPortal, 1},
                  {ConsumableBlueParticle, 20},
                  {ConsumableRedScroll, 2}};
const RequestTable ENTRY{
    {"JANGP", AnswerOpen}, {"ANGP", AnswerOpen}, {"ABP", AnswerOpen}, {"PortCryptR", RefuseCryptic}};
}  // namespace
