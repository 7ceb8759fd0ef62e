// Lumps with something in them: whoever slides the picture into place in time gets a piece of a fossil or a monolith.
// And the reward for putting such pieces together in a world.
#include "base/Random.h"
#include "localserver/Gains.h"
#include "localserver/Happenings.h"
#include "localserver/Newcomers.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/Sources.h"
#include "localserver/answers/Deeds.h"
#include "model/config/Economy.h"
#include "model/config/rules/Puzzles.h"
#include "model/data/SlidingPuzzle.h"
#include "model/requests/Message.h"
#include "model/requests/MinigameRequests.h"

using enum BlockType;

namespace {
constexpr int secondsForOne = 120, slidesOfDeal = 60, experience = 150;

struct Dig {
    SlidingPuzzle board;
    BlockType lump = None;  // none: no game
    int number = 0;         // of the games of this session
};

Message Tell(const char* id) { return Message(id).Add(NetStrings::MiniGameType, MiniGameType::Archaeology); }

// From the finished picture, so that there is a way back.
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

void End(Session& session, MiniGameActionResult reason) {
    Dig& dig = session.Of<Dig>();
    Message answer = Tell("MGSp").Add("MGA", reason);
    const InventoryKey dust(BoneDust);
    if (std::exchange(dig.lump, None) == FossilPuzzle) {
        answer.Add(dust).Add(NetStrings::Amount, ConfigData::boneDustOfRuin);
        if (session.account->record.CanPlayerPick(dust, ConfigData::boneDustOfRuin) == PickUpResult::All)
            session.account->Add(dust, ConfigData::boneDustOfRuin);
    }
    session.Send(answer.Document());
}

void BreakLump(Session& session, const BSONObject& request) {
    if (!session.account || !session.isInside) return;
    const InventoryKey key = InventoryKey::IntToInventoryKey(request[NetStrings::InventoryKey].int32Value());
    const bool isLump = key.blockType == FossilPuzzle || key.blockType == MonolithPuzzle;
    Dig& dig = session.Of<Dig>();
    if (!isLump || dig.lump != None || session.account->record.GetCount(key) < 1)
        return session.Send(Tell("MGSp").Add("MGA", MiniGameActionResult::InvalidAction).Document());
    session.account->Remove(key);
    dig = {.board = Deal(), .lump = key.blockType, .number = dig.number + 1};
    std::vector<std::int32_t> deal = dig.board.Tiles();
    deal.push_back(secondsForOne);
    session.Send(Tell("MGSt").Add(key).Add(NetStrings::MiniGameData, deal).Document());
    session.Later(secondsForOne, [&session, number = dig.number] {
        const Dig& now = session.Of<Dig>();
        if (now.lump != None && now.number == number) End(session, MiniGameActionResult::OutOfTime);
    });
}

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
    if (!dig.board.Slide(request[NetStrings::MiniGameData].int32Value()))
        return session.Send(Tell("MGA")
                                .Add(NetStrings::MiniGameData, dig.board.Tiles())
                                .Add(NetStrings::ErrorReason, MiniGameActionResult::InvalidAction)
                                .Document());
    if (!dig.board.IsSolved()) return;
    const InventoryKey piece(DrawPiece(std::exchange(dig.lump, None)));
    Message answer = Tell("MGC").Add("XP", experience);
    if (session.account->record.CanPlayerPick(piece, 1) == PickUpResult::All) {
        session.account->Add(piece, 1);
        answer.Add(piece);
    } else if (session.room) {
        session.room->Drop({piece.blockType, 1, piece.itemType}, session.MapPoint());
    }
    GiveExperience(session, experience, Told::ByAnswer);
    CountAchievement(session, Achievement::Archaeologist);
    session.Send(answer.Document());
}

void GiveUpPuzzle(Session& session, const BSONObject&) {
    const bool isPlaying = session.Of<Dig>().lump != None;
    if (session.account)
        End(session, isPlaying ? MiniGameActionResult::Cancelled : MiniGameActionResult::InvalidAction);
}
// Whoever leaves loses the lump; nothing is told to who isn't there.
void Leave(Session& session) { session.Of<Dig>().lump = None; }

// --- Finished pictures

void RewardPicture(Session& session, Vector2i p, BlockType type) {
    if (!ConfigData::IsBlockPuzzlePiece(type) || !session.room->world.DoesBreakingDestroyPuzzle(p, type)) return;
    const bool isPainted = ConfigData::IsBlockGraffitiPuzzlePiece(type);
    const int gems = isPainted ? 50 : 1000, experienceOfPicture = isPainted ? 25 : 250;
    session.account->record.AddGems(gems);
    session.account->isChanged = true;
    GiveExperience(session, experienceOfPicture, Told::ByAnswer);
    session.Send(Message("WorldPuzzleReward")
                     .Add(NetStrings::BlockType, type)
                     .Add(NetStrings::GemAmount, gems)
                     .Add("XP", experienceOfPicture)
                     .Document());
}

const Happenings ofPuzzles{.left = Leave, .placed = RewardPicture};
const Gifts lumps{{FossilPuzzle, 2}, {MonolithPuzzle, 1}};
const SecondKey archaeology{NetStrings::MiniGameType, MiniGameType::Archaeology};
const RequestTable ENTRY{
    {"MGSt", BreakLump, archaeology}, {"MGA", AnswerSlide, archaeology}, {"MGSp", GiveUpPuzzle, archaeology}};
}  // namespace
