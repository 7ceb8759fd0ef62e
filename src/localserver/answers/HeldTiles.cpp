#include "localserver/answers/HeldTiles.h"

#include "localserver/Happenings.h"
#include "localserver/Room.h"
#include "localserver/Session.h"
#include "localserver/answers/Wires.h"
#include "model/items/Seats.h"
#include "model/requests/Message.h"

namespace {
void Free(Room& room, Vector2i p) {
    const WorldItem item = room.world.GetWorldItemData(p);
    if (const auto* seat = As<IReservedPosition>(item); seat && seat->isPlayerIn) {
        room.world.ReserveBlock(p, "");
        room.Tell(Message("RpUo").Add(p).Add(*item));
    } else if (item && item->isAnimationOn && HeldTiles::FeelsPlayers(item->blockType)) {
        item->isAnimationOn = false;
        TellTrigger(room, p);
    }
}

struct Held {  // it ends with the visit
    Session& holder;
    std::vector<Vector2i> tiles;

    ~Held() { GiveBackAll(); }
    void GiveBackAll() {
        while (!tiles.empty()) GiveBack(tiles.back());
    }
    bool GiveBack(Vector2i p) {
        const auto held = std::ranges::find(tiles, p);
        if (held == tiles.end()) return false;
        tiles.erase(held);
        if (std::ranges::count(tiles, p) > 0 || HeldTiles::IsHeldByAnother(holder, p)) return false;
        Free(*holder.room, p);
        return true;
    }
    void LookAround() {
        for (const Vector2i p : std::vector(tiles)) {
            const BlockType type = holder.room->world.GetBlockType(p);
            if (!holder.Reaches(p, WiringConfigData::GetProximitySensorDistance(type))) GiveBack(p);
        }
    }
};

void Fall(Session& session) { session.Of<Held>().GiveBackAll(); }
void LookAround(Room& room, double) {
    for (const Session* player : room.players)
        if (Held* held = player->Find<Held>(); held && !player->IsBeingAnswered()) held->LookAround();
}
const Happenings ENTRY{.fell = Fall};
const RoomClock ENTRY{LookAround};
}  // namespace

bool HeldTiles::FeelsPlayers(BlockType type) {
    return WiringConfigData::IsWiringPressurePad(type) || WiringConfigData::GetProximitySensorDistance(type) > 0;
}

bool HeldTiles::IsHeldByAnother(const Session& session, Vector2i p) {
    return std::ranges::any_of(session.room->players, [&](const Session* each) {
        const Held* held = each == &session ? nullptr : each->Find<Held>();
        return held && std::ranges::count(held->tiles, p) > 0;
    });
}

// Packets list all steps onto pads before all steps off them. A player who has hopped on a pad is still there, so each
// step is counted.
void HeldTiles::Hold(Session& session, Vector2i p) {
    constexpr std::ptrdiff_t mostSteps = 20;  // that a packet may tell of
    std::vector<Vector2i>& tiles = session.Of<Held>().tiles;
    const bool isFelt = FeelsPlayers(session.room->world.GetBlockType(p));
    if (std::ranges::count(tiles, p) < (isFelt ? mostSteps : 1)) tiles.push_back(p);
}
bool HeldTiles::GiveBack(Session& session, Vector2i p) { return session.Of<Held>().GiveBack(p); }

void HeldTiles::FreeAll(Room& room) {
    std::vector<Vector2i> items;
    room.world.ForEachWorldItem([&](Vector2i p, const WorldItem&) { items.push_back(p); });
    for (const Vector2i p : items) Free(room, p);
}
