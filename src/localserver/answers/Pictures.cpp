#include "localserver/answers/Pictures.h"

#include "localserver/Gains.h"
#include "localserver/Happenings.h"
#include "localserver/Server.h"
#include "model/config/rules/Puzzles.h"
#include "model/requests/Message.h"
#include "model/world/Pictures.h"

namespace {
constexpr const char *kind = "pictures", *tiles = "tiles";

std::vector<Vector2i> PaidIn(Server& server, const Room& room) {
    const KeptDocument* document = server.FindDocument(kind, room.id);
    const BSONValue* paid = document ? document->content.Find(tiles) : nullptr;
    return paid ? paid->vector2iListValue() : std::vector<Vector2i>();
}
void Write(Server& server, const Room& room, const std::vector<Vector2i>& paid) {
    KeptDocument& document = server.Document(kind, room.id);
    document.content.Set(tiles, paid);
    document.isChanged = true;
}

void Reward(Session& session, Vector2i p, BlockType type) {
    if (!ConfigData::IsBlockPuzzlePiece(type)) return;
    const std::vector<Vector2i> picture = FinishedPicture(session.room->world, p, type);
    if (picture.empty()) return;
    std::vector<Vector2i> paid = PaidIn(session.server, *session.room);
    const bool isRepaired = std::ranges::any_of(picture, [&](Vector2i tile) { return std::ranges::count(paid, tile); });
    for (const Vector2i tile : picture)
        if (std::ranges::count(paid, tile) == 0) paid.push_back(tile);
    Write(session.server, *session.room, paid);
    if (isRepaired) return;
    const bool isPainted = ConfigData::IsBlockGraffitiPuzzlePiece(type);
    const int gems = isPainted ? 50 : 1000, experience = isPainted ? 25 : 250;
    session.account->record.AddGems(gems);
    session.account->isChanged = true;
    GiveExperience(session, experience, Told::ByAnswer);
    session.Send(Message("WorldPuzzleReward")
                     .Add(NetStrings::BlockType, type)
                     .Add(NetStrings::GemAmount, gems)
                     .Add("XP", experience)
                     .Document());
}

void ForgetPiece(Session& session, Vector2i p, BlockType type) {
    if (!ConfigData::IsBlockPuzzlePiece(type)) return;
    std::vector<Vector2i> paid = PaidIn(session.server, *session.room);
    if (std::erase(paid, p) > 0) Write(session.server, *session.room, paid);
}
const Happenings ENTRY{.placed = Reward, .broke = ForgetPiece};
}  // namespace

bool IsPaidPiece(Server& server, const Room& room, Vector2i p) {
    return ConfigData::IsBlockPuzzlePiece(room.world.GetBlockType(p)) &&
           std::ranges::count(PaidIn(server, room), p) > 0;
}
