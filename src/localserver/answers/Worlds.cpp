// Entering and leaving worlds.
#include "base/Log.h"
#include "base/Random.h"
#include "base/Time.h"
#include "localserver/Happenings.h"
#include "localserver/Portrait.h"
#include "localserver/RequestTable.h"
#include "localserver/Runs.h"
#include "localserver/Server.h"
#include "localserver/answers/Bans.h"
#include "localserver/answers/Clothes.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/Lessons.h"
#include "localserver/answers/Ways.h"
#include "localserver/answers/WorldRegister.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/Limits.h"
#include "model/config/rules/Prices.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/NameValidity.h"
#include "model/items/Portals.h"
#include "model/requests/Message.h"
#include "model/transport/Lzma.h"
#include "model/transport/SessionState.h"
#include "model/world/PositionConversions.h"

namespace {
// World names become file names: letters, digits and a few signs only.
bool IsWorldName(const std::string& name) {
    return !name.empty() && name.size() <= 30 &&
           name.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-_^{}[]") == std::string::npos;
}

BSONObject Refusal(WorldJoinResult result) { return Message("TTjW").Add(NetStrings::JoinResponse, result); }

void AnswerWorldInformation(Session& session, const BSONObject& request) {
    constexpr std::int32_t newWorld = -3;
    const std::string name = request[NetStrings::WorldNameKey].stringValue();
    const Room* room = session.server.FindRoom(name);
    // The game's own worlds exist before their first visitor.
    const bool isKnown = IsWorldName(name) && (session.server.IsWorldKnown(name) ||
                                               ConfigData::GetWorldTypeByWorldName(name) != WorldType::Default);
    session.Send(Message("MWli")
                     .Add(NetStrings::WorldNameKey, name)
                     .Add(NetStrings::Count, isKnown ? Portrait::CountIn(room) : newWorld));
}

// The portal in reach that leads there, if any.
WorldItem PortalTo(const Session& session, WorldType type) {
    WorldItem found;
    if (session.isInside)
        session.room->world.ForEachWorldItem([&](Vector2i p, const WorldItem& item) {
            const auto* portal = As<IPortal>(item);
            if (portal && session.Reaches(p, 1) && ConfigData::GetWorldTypeByWorldName(portal->targetWorldID) == type)
                found = item;
        });
    return found;
}
Room* RunFor(Session& session, const RunKind& kind) {
    const bool isElsewhere = Lessons::IsLearning(session.account->record) && kind.type != WorldType::Tutorial2;
    if (isElsewhere || GameBanOf(session.server, session.account->id)) return nullptr;
    return kind.find(session, PortalTo(session, kind.type));
}

bool ReadsScroll(const Session& session, WorldType target) {
    return (target == WorldType::NetherWorld || target == WorldType::DeepNether) && !PortalTo(session, target);
}

void JoinRun(Session& session, const RunKind& kind) {
    Room* run = RunFor(session, kind);
    if (!run) return session.Send(Refusal(WorldJoinResult::NotValidWorldName));  // clients retry after most others
    if (ReadsScroll(session, kind.type)) session.Relay(Message("USe"));
    LeadIntoRun(session, *run);
}

bool IsFullFor(const Session& session, const Room* room) {
    return room && room != session.room && int(room->players.size()) >= ConfigData::playerMaxAmount;
}

void Join(Session& session, const std::string& name, BasicWorldBiome biome = BasicWorldBiome::Forest,
          bool isAsked = true) try {
    if (const auto ban = GameBanOf(session.server, session.account->id)) return session.Send(RefusalOfBanned(*ban));
    if (const RunKind* kind = RunKind::Of(ConfigData::GetWorldTypeByWorldName(name))) return JoinRun(session, *kind);
    if (Lessons::IsLearning(session.account->record)) return session.Send(Refusal(WorldJoinResult::NotAllowed));
    if (!IsWorldName(name)) return session.Send(Refusal(WorldJoinResult::NotValidWorldName));
    if (const auto end = EndOfBan(session.server, session.account->id, name))
        return session.Send(RefusalOfBanned(*end));
    if (IsClosed(session.server, name) && !session.account->record.IsStaff())
        return session.Send(Refusal(WorldJoinResult::AdminLockedWorld));
    const bool isNew = !session.server.IsWorldKnown(name);
    if (isNew && WorldNameChecker::Validate(name) == NameValidity::Banned)  // an older portal may still lead there
        return session.Send(Refusal(WorldJoinResult::NotValidWorldName));
    if (isNew && !session.MayMakeWorld()) return session.Send(Refusal(WorldJoinResult::WorldUnavailable));
    const int price = ConfigData::GetBiomeGenerationPrice(biome);
    if (isNew && price > 0 && session.account->record.UseGemsIfPossible(price) != UseResult::Success)
        biome = BasicWorldBiome::Forest;

    Room& room = session.server.OpenRoom(name, biome);
    if (IsFullFor(session, &room)) return session.Send(Refusal(WorldJoinResult::TooManyPlayersInWorld));
    Ways::NoteExits(session);
    session.Join(room);
    if (std::ranges::count(session.account->recentWorlds, name) == 0)
        CountDeed(session, {ExtraArgsType::Explore, 1, {}, name});
    session.account->NoteVisit(name);
    Message answer("TTjW");
    answer.Add(NetStrings::JoinResponse, WorldJoinResult::Ok).Add(NetStrings::WorldNameKey, name);
    if (isNew) answer.Add(NetStrings::WorldBiome, biome);  // the client pays for it, too
    if (!isAsked) answer.Add("CwID", "");                  // so it goes there by itself
    session.Send(answer);
} catch (const std::exception&) {  // without this answer the client would keep waiting
    LogException("opening the world " + name);
    session.Send(Refusal(WorldJoinResult::WorldUnavailable));
}

void AnswerJoin(Session& session, const BSONObject& request) {
    const BSONValue* biome = request.Find(NetStrings::WorldBiome);
    const std::int32_t wanted = biome ? biome->int32Value() : 0;
    const bool isOne = wanted >= 0 && wanted <= std::int32_t(BasicWorldBiome::Alien);
    Join(session, request[NetStrings::WorldKey].stringValue(),
         isOne ? BasicWorldBiome(wanted) : BasicWorldBiome::Forest);
}

// Through a portal. The server's own data says where it leads, not what is sent along.
void AnswerJoinAtPortal(Session& session, const BSONObject& request) {
    if (request.ContainsKey(NetStrings::WorldKey)) return Join(session, request[NetStrings::WorldKey].stringValue());
    const Vector2i p = session.TileIn(request);
    const auto* portal = As<IPortal>(session.room->world.GetWorldItemData(p));
    if (!portal || !session.Reaches(p, 1)) return session.Send(Refusal(WorldJoinResult::NotValidWorldName));
    Join(session, portal->targetWorldID);
}

void AnswerJoinRandom(Session& session, const BSONObject&) {
    std::vector<std::string> names = session.server.WorldsWithPlayers();
    if (names.empty())
        for (const auto& [name, world] : session.server.Of<WorldRegister>().All()) names.push_back(name);
    for (; !names.empty(); names.pop_back()) {
        std::swap(names.back(), names[std::size_t(Random::Range(0, int(names.size())))]);
        if (!IsClosed(session.server, names.back()) && !EndOfBan(session.server, session.account->id, names.back()) &&
            !IsFullFor(session, session.server.FindRoom(names.back())))
            return Join(session, names.back());
    }
    Join(session, ConfigData::GetWorldNameFromWorldType(WorldType::VantoraStation));
}

void AnswerWorld(Session& session, const BSONObject& request) {
    const BSONValue* name = request.Find(NetStrings::WorldKey);
    if (name && !session.room)  // the world of the lessons isn't joined before
        if (const RunKind* kind = RunKind::Of(ConfigData::GetWorldTypeByWorldName(name->stringValue())))
            if (Room* run = RunFor(session, *kind)) EnterRun(session, *run);
    if (!session.room || session.room->world.worldName != request[NetStrings::WorldKey].stringValue())
        return session.Send(Message("GetWorldError").Add(NetStrings::JoinResponse, WorldJoinResult::NotAllowed));
    if (session.IsWatching()) throw BSONError("the world is already being sent");  // it is the largest answer of all
    const World& world = session.room->world;
    const BSONValue* entrance = request.Find(NetStrings::EntranceId);
    const WorldItem portal =
        entrance && !entrance->stringValue().empty() ? world.GetPortalByEntryPointID(entrance->stringValue()) : nullptr;
    const auto place = portal ? world.GetWorldItemDataMapPoint(portal->itemId) : std::nullopt;
    const Vector2i start = place && Ways::MayEnterAt(session, *place) ? *place : world.playerStartPosition;
    session.position = {tileSize * float(start.x), tileSize * (float(start.y) - 0.5f)};
    session.positionTime = MonotonicSeconds();
    session.BeginToWatch();
    BSONObject document = world.GetEverythingAsBSON();
    TakeOffForbidden(session, document);
    // Compressed to a fiftieth, as it would take too long over a slow connection.
    session.Send(Message("GWC").Add(NetStrings::WorldKey, EncodeLzmaAlone(SimpleBSON::Dump(document).value())));
}

void AnswerOtherPlayers(Session& session, const BSONObject&) {
    if (!session.IsWatching() || session.isInside) return;
    session.Enter();
    for (const Session* other : session.room->players)
        if (other != &session && other->isInside && !other->account->record.IsAdminOnGhostMode())
            session.Send(Portrait::Of(*other));
    session.Send(Message("rOP"));
    Portrait::TellOthers(session, Portrait::Arrives);
}

void AnswerReady(Session& session, const BSONObject&) {
    if (session.isInside && !std::exchange(session.isReady, true)) Happenings::Tell(&Happenings::arrived, session);
}

// Players who were sent out have gone on building until the news arrived: their clients have used up blocks that are
// still there. Only "forced" makes a client leave a season's match.
void AnswerLeave(Session& session, const BSONObject&) {
    const bool wasSentOut = !session.room;
    if (wasSentOut) session.SendInventory();
    session.LeaveRoom();
    session.Send(Message("LW").AddIf(wasSentOut, NetStrings::forced, true));
}

const RequestTable ENTRY{{"MWli", AnswerWorldInformation},
                         {.id = "TTjW", .answer = AnswerJoin, .isMuch = true},
                         {.id = "TTJWC", .answer = AnswerJoinAtPortal, .isMuch = true},
                         {.id = "TTJWR", .answer = AnswerJoinRandom, .isMuch = true},
                         {.id = "Gw", .answer = AnswerWorld, .isMuch = true},
                         {"rOP", AnswerOtherPlayers},
                         {"RtP", AnswerReady},
                         {"LW", AnswerLeave}};
}  // namespace

void Ways::LeadInto(Session& session, const std::string& world) {
    Join(session, world, BasicWorldBiome::Forest, false);
}
