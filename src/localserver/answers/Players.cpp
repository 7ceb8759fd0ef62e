// What players do with themselves: companions, seats, deaths. The others in the world see it.
#include "localserver/Happenings.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Battles.h"
#include "localserver/answers/DeathCounters.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/HeldTiles.h"
#include "model/config/rules/Faces.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/Traps.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/items/DataFactory.h"
#include "model/items/Seats.h"
#include "model/requests/Message.h"

// The dead player's own client waits for this message, too.
void TellDeath(Session& session, BlockType cause, Vector2i causeMapPoint) {
    session.Of<Death>().isTold = true;
    CountDeath(session);
    Happenings::Tell(&Happenings::fell, session);
    const World& world = session.room->world;
    const Vector2i checkPoint = session.checkPoint.value_or(world.playerStartPosition);
    const bool isThere = ConfigData::IsBlockCheckPoint(world.GetBlockType(checkPoint));
    const Vector2i back = isThere ? checkPoint : world.playerStartPosition;
    Happenings::Tell(&Happenings::leapt, session, session.MapPoint(), back);
    session.room->SendToAll(Message("UD")
                                .Add("U", session.account->id)
                                .Add(back)
                                .Add("DBl", cause)
                                .Add("Mp1X", causeMapPoint.x)
                                .Add("Mp1Y", causeMapPoint.y));
    CountDeed(session, {ExtraArgsType::Die});
}

namespace {
void Relay(Session& session, const BSONObject& request) { session.Relay(request); }

// --- Companions ---

// The others need its name and level, which only the item's own record knows.
void AnswerFamiliar(Session& session, const BSONObject& request) {
    if (!session.account->Call(BlockType(request["hBlock"].int32Value()))) return;
    const PlayerData& record = session.account->record;
    session.Relay(Message("FCh")
                      .Add("hBlock", record.familiarBlockType)
                      .Add(NetStrings::FamiliarName, record.familiarName)
                      .Add(NetStrings::IsFamiliarMaxLevel, record.isFamiliarMaxLevel));
}
void AnswerBelt(Session& session, const BSONObject& request) {
    session.account->record.SetBeltItem(InventoryKey::IntToInventoryKey(request[NetStrings::BeltItem].int32Value()));
    session.account->isChanged = true;
}

// --- Deaths ---

// Packets begin with a death, although it happened after everything else in them. Nobody dies twice in one packet.
void AnswerDeath(Session& session, const BSONObject& request) {
    if (!session.isInside || std::exchange(session.Of<Death>().isComing, true)) return;
    const auto number = [&](const char* key) { return request.ContainsKey(key) ? request[key].int32Value() : 0; };
    const auto cause = BlockType(number("DBl"));
    const Vector2i p{number("Mp1X"), number("Mp1Y")};
    session.Later(0, [&session, cause, p] {
        session.Of<Death>().isComing = false;
        TellDeath(session, cause, p);
    });
}

// The player asked for it.
void AnswerRespawn(Session& session, const BSONObject& request) {
    if (!session.isInside) return;
    if (request["Recall"].boolValue()) {
        session.checkPoint.reset();
        if (!session.room->IsRun()) session.account->record.deathCounter = 0;  // the client resets it, too
        session.Send(Message("RsP"));
    }
    TellDeath(session, BlockType::None, session.MapPoint());
}

void AnswerCheckPoint(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    if (!session.Reaches(p, 1) || !ConfigData::IsBlockCheckPoint(session.room->world.GetBlockType(p))) return;
    session.checkPoint = p;
    session.Send(Message("CPu").Add(p));
}

// Shows the others the face that the player makes when walking past a block.
void AnswerWalkBy(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    const BlockType block = session.room->world.GetBlockType(p);
    if (!ConfigData::ShouldDoWalkByAnimationToPlayer(block)) return;
    session.Relay(
        Message("WBAToP").Add(NetStrings::animationNames, ConfigData::GetWalkByAnimationToPlayerFaceAnimation(block)));
}

// Shows everybody, the player as well, how a block reacts.
void AnswerWalkOver(Session& session, const BSONObject& request) {
    session.TileIn(request);
    session.room->SendToAll(session.Signed(request));
}

// --- Seats: one player each ---

void AnswerSeat(Session& session, const BSONObject& request) {
    if (!session.isInside) return;  // the player has freed it by leaving
    const Vector2i p = session.TileIn(request);
    Room& room = *session.room;
    const PlayerData& player = session.account->record;
    const WorldItem seat = room.world.GetWorldItemData(p),
                    wanted = DataFactory::SpawnFromBSON(BSONObject(request[NetStrings::WorldItemBase]));
    if (!As<IReservedPosition>(seat) || !As<IReservedPosition>(wanted)) return;
    const auto asItIs = [&](const char* id) { return Message(id).Add(p).Add(*seat); };
    if (!As<IReservedPosition>(wanted)->isPlayerIn) {
        if (!HeldTiles::GiveBack(session, p)) session.Send(asItIs("RpUo"));
        return;
    }
    // The client already shows the player sitting.
    if (!session.Reaches(p, 0) || HeldTiles::IsHeldByAnother(session, p)) return session.Send(asItIs("CPRPa"));
    HeldTiles::Hold(session, p);
    room.world.ReserveBlock(p, player.playerId);
    room.Tell(asItIs("RpUo"));
    const bool isOwner = room.world.DoesPlayerHaveRightToModifyItemData(p, &player, true);
    if (ConfigData::IsBlockInstakillInReservedPosition(seat->blockType, isOwner))
        TellDeath(session, seat->blockType, p);
}

const RequestTable ENTRY{
    {"FCh", AnswerFamiliar},  {"BUp", AnswerBelt},    {"PDC", AnswerDeath},      {"FKPBl", AnswerDeath},
    {"FKPpPlE", AnswerDeath}, {"RsP", AnswerRespawn}, {"CPu", AnswerCheckPoint}, {"RpUo", AnswerSeat},
    {"PAiP", Relay},          {"SFA", Relay},         {"PFamA", Relay},          {"PpS", Relay},
    {"PpE", Relay},           {"PPA", Relay},         {"ActivateBackPS", Relay}, {"WBiTB", AnswerWalkOver},
    {"WBAToP", AnswerWalkBy}};
}  // namespace
