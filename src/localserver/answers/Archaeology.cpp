// Lumps with something in them: a player who solves the sliding puzzle in time gets a piece of a fossil or a monolith.
#include "base/Random.h"
#include "localserver/Deposits.h"
#include "localserver/Gains.h"
#include "localserver/Happenings.h"
#include "localserver/Newcomers.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/Sources.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/Lumps.h"
#include "localserver/answers/Notices.h"
#include "model/config/Economy.h"
#include "model/config/rules/Puzzles.h"
#include "model/data/Prizes.h"
#include "model/data/SlidingPuzzle.h"
#include "model/requests/Message.h"
#include "model/requests/MinigameRequests.h"

using enum BlockType;

namespace {
constexpr int secondsForOne = 120, slidesOfDeal = 60, experienceOfPuzzle = 150;

struct Picture {
    SlidingPuzzle board;
    double secondsLeft = secondsForOne;
};
struct Dig {
    Picture picture;
    BlockType lump = None;  // none: no game
};
// Puzzles that a lost connection has interrupted, by player and lump. The lump is back in the inventory; the next one
// of its kind resumes the puzzle.
using CutOffs = std::map<std::pair<std::string, BlockType>, Picture>;
constexpr const char* purpose = "lump";

void TellAbout(Session& session, BlockType lump, const char* text) {
    const char* title = lump == FossilPuzzle ? "FOSSIL_PUZZLE" : "MONOLITH_PUZZLE";
    Notices::Tell(session.server, session.account->id, fmt::format("4;{};{}", title, text));
}

Message Tell(const char* id) { return Message(id).Add(NetStrings::MiniGameType, MiniGameType::Archaeology); }

// Shuffles the finished picture, so that it can be solved.
SlidingPuzzle Deal() {
    SlidingPuzzle board;
    for (int left = slidesOfDeal, last = -1; left > 0 || board.IsSolved();) {
        const int place = Random::Range(0, SlidingPuzzle::count), hole = board.PlaceOf(0);
        if (place == last || !board.Slide(place)) continue;
        last = hole;
        left--;
    }
    return board;
}

// The game is over: its lump won't be refunded any more.
BlockType TakeLump(Session& session) {
    Deposits::Settle(session.server, session.account->id, purpose);
    return std::exchange(session.Of<Dig>().lump, None);
}

void End(Session& session, MiniGameActionResult reason) {
    Message answer = Tell("MGSp").Add("MGA", reason);
    const InventoryKey dust(BoneDust);
    if (TakeLump(session) == FossilPuzzle) {
        answer.Add(dust).Add(NetStrings::Amount, ConfigData::boneDustOfRuin);
        if (session.account->record.CanPlayerPick(dust, ConfigData::boneDustOfRuin) == PickUpResult::All)
            session.account->Add(dust, ConfigData::boneDustOfRuin);
    }
    session.Send(answer);
}

void BreakLump(Session& session, const BSONObject& request) {
    if (!session.account || !session.isInside) return;
    const InventoryKey key = InventoryKey::IntToInventoryKey(request[NetStrings::InventoryKey].int32Value());
    const bool isLump = key.blockType == FossilPuzzle || key.blockType == MonolithPuzzle;
    Dig& dig = session.Of<Dig>();
    if (!isLump || dig.lump != None || session.account->record.GetCount(key) < 1)
        return session.Send(Tell("MGSp").Add("MGA", MiniGameActionResult::InvalidAction));
    session.account->Remove(key);
    Deposits::Keep(session.server, session.account->id, purpose, {.item = key, .amount = 1});
    const auto before = session.server.Of<CutOffs>().extract({session.account->id, key.blockType});
    dig = {before ? before.mapped() : Picture{Deal()}, key.blockType};
    std::vector<std::int32_t> deal = dig.picture.board.Tiles();
    deal.push_back(int(dig.picture.secondsLeft));
    session.Send(Tell("MGSt").Add(key).Add(NetStrings::MiniGameData, deal));
}

// A client that has gone silent may have lost its connection, which mustn't cost the player the lump.
void PassTime(Room& room, double seconds) {
    for (Session* player : room.players) {
        Dig* dig = player->Find<Dig>();
        if (!dig || dig->lump == None) continue;
        dig->picture.secondsLeft -= seconds;
        if (dig->picture.secondsLeft <= 0 && player->IsAwake()) End(*player, MiniGameActionResult::OutOfTime);
    }
}
const RoomClock ENTRY{PassTime};

BlockType DrawPiece(BlockType lump) {
    std::vector<BlockType> pieces;
    for (int i = 0; i < blockTypeCount; i++) {
        const auto type = BlockType(i);
        const bool fits = lump == FossilPuzzle ? ConfigData::IsBlockFossilPuzzlePiece(type)
                                               : ConfigData::IsBlockMonolithPuzzlePiece(type);
        if (fits) pieces.push_back(type);
    }
    return pieces[std::size_t(Random::Range(0, int(pieces.size())))];
}

const Source ENTRY{[] {
    Yields ways{{{FossilPuzzle}, {BoneDust}}, {{MonolithPuzzle}, {}}};
    for (int i = 0; i < blockTypeCount; i++) {
        if (ConfigData::IsBlockFossilPuzzlePiece(BlockType(i))) ways[0].things.push_back(BlockType(i));
        if (ConfigData::IsBlockMonolithPuzzlePiece(BlockType(i))) ways[1].things.push_back(BlockType(i));
    }
    return ways;
}};

void AnswerSlide(Session& session, const BSONObject& request) {
    Dig& dig = session.Of<Dig>();
    if (dig.lump == None) return End(session, MiniGameActionResult::InvalidAction);
    if (!dig.picture.board.Slide(request[NetStrings::MiniGameData].int32Value()))
        return session.Send(Tell("MGA")
                                .Add(NetStrings::MiniGameData, dig.picture.board.Tiles())
                                .Add(NetStrings::ErrorReason, MiniGameActionResult::InvalidAction));
    if (!dig.picture.board.IsSolved()) return;
    const InventoryKey piece(DrawPiece(TakeLump(session)));
    const int experience = Prizes::WithClanBonus(session.account->record, experienceOfPuzzle);
    Message answer = Tell("MGC").Add("XP", experience);
    if (PutAway(session, {piece.blockType, 1, piece.itemType}) > 0) answer.Add(piece);
    GiveExperience(session, experience, Told::ByAnswer);
    CountAchievement(session, Achievement::Archaeologist);
    session.Send(answer);
}

void GiveUpPuzzle(Session& session, const BSONObject&) {
    const bool isPlaying = session.Of<Dig>().lump != None;
    if (session.account)
        End(session, isPlaying ? MiniGameActionResult::Cancelled : MiniGameActionResult::InvalidAction);
}
// Players who leave on purpose lose the lump.
void Leave(Session& session) {
    Picture& picture = session.Of<Dig>().picture;
    const BlockType lump = TakeLump(session);
    if (lump == None || !session.HasToLeave()) return;
    picture.secondsLeft = std::clamp(picture.secondsLeft + session.SecondsSinceRequest(), 1.0, double(secondsForOne));
    session.server.Of<CutOffs>()[{session.account->id, lump}] = picture;
    session.account->Add(InventoryKey(lump), 1);
    if (!session.IsClosed()) session.SendInventory();
    TellAbout(session, lump, "LUMP_WAITS");
}

// --- Finished pictures

void RewardPicture(Session& session, Vector2i p, BlockType type) {
    if (!ConfigData::IsBlockPuzzlePiece(type) || !session.room->world.DoesBreakingDestroyPuzzle(p, type)) return;
    const bool isPainted = ConfigData::IsBlockGraffitiPuzzlePiece(type);
    PlayerData& player = session.account->record;
    const int gems = isPainted ? 50 : 1000, experience = Prizes::WithClanBonus(player, isPainted ? 25 : 250);
    player.AddGems(gems);
    session.account->isChanged = true;
    if (isPainted) CountAchievement(session, Achievement::StreetArtist);
    GiveExperience(session, experience, Told::ByAnswer);
    session.Send(Message("WorldPuzzleReward")
                     .Add(NetStrings::BlockType, type)
                     .Add(NetStrings::GemAmount, gems)
                     .Add("XP", experience));
}

const Happenings ofPuzzles{.left = Leave, .placed = RewardPicture};
const Gifts lumps{{FossilPuzzle, 2}, {MonolithPuzzle, 1}};
const SecondKey archaeology{NetStrings::MiniGameType, MiniGameType::Archaeology};
const RequestTable ENTRY{
    {"MGSt", BreakLump, archaeology}, {"MGA", AnswerSlide, archaeology}, {"MGSp", GiveUpPuzzle, archaeology}};
}  // namespace

bool MayPartWith(Session& session, InventoryKey key, int amount) {
    const PlayerData& player = session.account->record;
    const bool isBegun = session.server.Of<CutOffs>().contains({session.account->id, key.blockType});
    if (!isBegun || player.GetCount(key) != amount) return player.CanTransfer(key, amount);
    TellAbout(session, key.blockType, "LUMP_IS_BEGUN");
    return false;
}
