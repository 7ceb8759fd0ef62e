// Talk, expressions, and notes in bottles.
#include <algorithm>
#include <sodium.h>

#include "localserver/Newcomers.h"
#include "localserver/Portrait.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/Sources.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/Friends.h"
#include "localserver/answers/Reports.h"
#include "localserver/answers/Speech.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/Economy.h"
#include "model/config/Expressions.h"
#include "model/config/Limits.h"
#include "model/config/rules/Faces.h"
#include "model/config/rules/PlayerRules.h"
#include "model/player/InventoryRecords.h"
#include "model/requests/ChatNews.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"

namespace {
// Empty if the player isn't in a world.
std::string TextOf(Session& session, const BSONObject& words, const char* key) {
    return session.isInside ? Speech::Of(session, words, key) : "";
}

// The speaker is the one the server knows, whatever the request says.
Message Line(const char* id, ChannelTypes channel, const Session& from, const std::string& about,
             const std::string& place, const std::string& text) {
    const ChatLine line{channel, Portrait::NameOf(*from.account), about, place, text, BrindleTime::Get()};
    return Message(id).Add("CmB", Message(line));
}

// The sender's own client has shown this line already.
void AnswerWorldMessage(Session& session, const BSONObject& request) {
    const std::string text = TextOf(session, request, "msg");
    if (text.empty()) return;
    const Message line =
        Line("WCM", ChannelTypes::LOCAL, session, session.account->id, "#" + session.room->world.worldName, text);
    session.room->SendToAll(line, &session);
    CountDeed(session, {ExtraArgsType::ChatWorld});
}

// What players say to a pet is only shown above their heads.
void AnswerPetCommand(Session& session, const BSONObject& request) {
    const std::string text = TextOf(session, request, "msg");
    if (text.empty() || !session.room->world.DoesPlayerHaveRightToSetPet(&session.account->record)) return;
    const Message line =
        Line("WCM", ChannelTypes::PET_COMMAND, session, session.account->id, "#" + session.room->world.worldName, text);
    session.room->SendToAll(line, &session);
}

// A former friend may still have an old line to reply to.
bool MayWriteTo(const Session& session, const Session& other) {
    const PlayerData &mine = session.account->record, &theirs = other.account->record;
    return mine.IsStaff() || theirs.IsStaff() || AreFriends(session.server, theirs.playerId, mine.playerId);
}
// Each of the two learns who the other is, and where, unless that is hidden.
void AnswerPrivateMessage(Session& session, const BSONObject& request) {
    const std::string text = TextOf(session, request, "msg");
    const std::string id = request["TID"].stringValue();
    Session* other = session.server.FindSession(id);
    if (text.empty() || !other || !other->IsAwake() || other == &session || !Portrait::IsThereFor(session, *other) ||
        !MayWriteTo(session, *other))
        return session.Send(Message("PCM").Add(NetStrings::Success, false).Add("TID", id));
    const auto tell = [&](Session& one, const Session& another) {
        const std::string place = PlaceOf(session.server, another.account->record, one.account->record);
        one.Send(Line("PCM", ChannelTypes::FRIEND_MESSAGE, session, another.account->id, place, text));
    };
    tell(session, *other);
    tell(*other, session);
}

void AnswerGlobalMessage(Session& session, const BSONObject& request) {
    const std::string packed = request[NetStrings::message].stringValue();
    ByteArray bytes(packed.size());
    std::size_t length = 0;
    if (sodium_base642bin(bytes.data(), bytes.size(), packed.data(), packed.size(), nullptr, &length, nullptr,
                          sodium_base64_VARIANT_ORIGINAL) != 0)
        throw BSONError("not valid base64");
    const std::string text = TextOf(session, SimpleBSON::Load({bytes.data(), length}), "message");
    PlayerData& record = session.account->record;
    const GlobalMessageResult result =
        text.empty() ? GlobalMessageResult::NoMessage
        : !ConfigData::HasReachedLevel(record, ConfigData::globalMessageExperienceLevelLimit)
            ? GlobalMessageResult::Unknown
        : record.gems < ConfigData::globalMessagePrice ? GlobalMessageResult::NoGems
                                                       : GlobalMessageResult::Success;
    session.Send(Message(GlobalMessageAnswer{result}));
    if (result != GlobalMessageResult::Success) return;
    record.UseGemsIfPossible(ConfigData::globalMessagePrice);
    session.account->isChanged = true;
    session.Send(Message("RG").Add(NetStrings::Amount, ConfigData::globalMessagePrice));
    const Message line =
        Line("BGM", ChannelTypes::GLOBAL, session, record.playerId, session.room->world.worldName, text);
    session.server.SendToAll(line, &session);
    CountDeed(session, {ExtraArgsType::ChatGlobal});
}

// Staff can delete what a player has said to everybody, or by radio.
void DeleteMessages(Session& session, const BSONObject& request) {
    if (!session.account->record.IsStaff()) return;
    const Message news =
        Message(request["ID"].stringValue()).Add("TID", request["TID"].stringValue()).Add(NetStrings::Success, true);
    session.server.SendToAll(news);
}

// --- Expressions

void KeepExpressions(Session& session, const BSONObject& request) {
    const std::vector<std::int32_t> chosen = request[NetStrings::ExpressionList].int32ListValue();
    constexpr std::size_t count = ConfigData::maxFaceExpressionCount + ConfigData::maxBodyExpressionCount;
    const bool areKnown = std::ranges::all_of(
        chosen, [](std::int32_t each) { return ConfigData::FindFacialExpression(AnimationNames(each)) != nullptr; });
    if (chosen.size() != count || !areKnown) return;
    session.account->record.expressionSelectedList = chosen;
    session.account->isChanged = true;
}

void SellExpression(Session& session, const BSONObject& request) {
    BSONObject reply = session.account->record.TryToUseGemsForExpression(
        AnimationNames(request[NetStrings::animationNames].int32Value()));
    session.account->isChanged = true;
    reply.Set("ID", "BuyExpression");
    session.Send(reply);
}

// --- A note drifts to the entrance of another world where somebody else is; not into a run, which ends with it.

constexpr int mostAfloat = 1000;  // the oldest sink: worlds look through all, and each new one rewrites them

void AddAsNewest(KeptDocument& document, const std::string& key, const BSONValue& value) {
    BSONObject kept;
    for (int i = std::max(0, document.content.Count() + 1 - mostAfloat); i < document.content.Count(); i++)
        kept.Set(document.content.Key(i), document.content.At(i));
    kept.Set(key, value);
    document.content = kept;
    document.isChanged = true;
}

// Whoever finds a note isn't told who wrote it, but if they report it, the staff are.
KeptDocument& Writers(Server& server) { return server.Document("bottles", "writers"); }

void ReportNote(Session& session, const BSONObject&) {
    const InventoryKey key(BlockType::ConsumableMessageBottleNote);
    const auto record = session.account->record.GetInventoryData(key);
    const auto* note = As<MessageBottleInventoryData>(record);
    if (!note) return;
    const BSONValue* id = Writers(session.server).content.Find(std::to_string(note->creationTicks));
    const auto writer = id ? session.server.FindAccount(id->stringValue()) : nullptr;
    FileReport(session, {.reason = "Message Item",
                         .message = note->topic.empty() ? note->message : note->topic + ": " + note->message,
                         .targetId = writer ? writer->id : "",
                         .targetName = writer ? writer->name : note->sendername});
}

void ThrowNote(Session& session, const BSONObject& request) {
    const Vector2i target = session.TileIn(request);
    const InventoryKey bottle(BlockType::ConsumableMessageBottleEmpty);
    PlayerData& record = session.account->record;
    if (record.GetCount(bottle) < 1) return session.SendInventory();
    session.account->Remove(bottle);
    session.room->SendToAll(Message("ThwnMsg").Add(bottle).Add("U", record.playerId).Add(target));

    const auto cut = [&](const char* key, int most) {
        const std::string text = request[key].stringValue();
        return text.size() <= std::size_t(most) * 30 ? text : "";  // an emoji's tag has 27 letters
    };
    MessageBottleInventoryData note;
    note.blockType = BlockType::ConsumableMessageBottleNote;
    note.creationTicks = BrindleTime::Get().ticks;
    note.senderId = record.playerId;  // removed before anybody finds the note
    note.topic = cut(NetStrings::topicKey, MessageBottleInventoryData::maxTopicLength);
    note.message = cut(NetStrings::messageKey, MessageBottleInventoryData::maxMessageLength);
    if (request.ContainsKey("U")) note.sendername = Portrait::NameOf(*session.account);
    if (request.ContainsKey(NetStrings::WorldNameKey)) note.worldname = session.room->world.worldName;
    BSONObject drifting = note.GetAsBSON();
    drifting.Set("from", session.room->world.worldName);
    AddAsNewest(session.server.Document("bottles", "sea"), std::to_string(note.creationTicks), drifting);
}

// One at a time, until somebody takes it: otherwise a player who throws many could fill the worlds of others.
void WashAshore(Room& room, double) {
    const Vector2i entrance = room.world.playerStartPosition;
    const auto isNoteThere = [entrance](const CollectableData& each) {
        return each.blockType == BlockType::ConsumableMessageBottleNote && each.mapPoint == entrance;
    };
    if (room.IsRun() || std::ranges::any_of(room.world.collectables, isNoteThere)) return;
    Server& server = room.players.front()->server;
    KeptDocument& sea = server.Document("bottles", "sea");
    const std::vector<std::string> keys = sea.content.Keys();
    const auto found = std::ranges::find_if(keys, [&](const std::string& key) {
        const BSONObject drifting = sea.content[key].objectValue();
        const std::string sender = drifting["senderId"].stringValue();
        return drifting["from"].stringValue() != room.world.worldName &&
               std::ranges::any_of(room.players,
                                   [&](const Session* each) { return each->isInside && each->account->id != sender; });
    });
    if (found == keys.end() || !room.MakeRoom()) return;
    const auto note = std::make_shared<MessageBottleInventoryData>();
    note->SetViaBSON(sea.content[*found].objectValue());
    AddAsNewest(Writers(server), *found, std::exchange(note->senderId, ""));
    room.Drop({note->blockType, 1, InventoryKey(note->blockType).itemType, note}, entrance);
    BSONObject others;
    for (const std::string& key : keys)
        if (key != *found) others.Set(key, sea.content[key]);
    sea.content = others;
    sea.isChanged = true;
}

const RequestTable ENTRY{{"WCM", AnswerWorldMessage}, {"PCCM", AnswerPetCommand},    {"PCM", AnswerPrivateMessage},
                         {"GM", AnswerGlobalMessage}, {"ELs", KeepExpressions},      {"BuyExpression", SellExpression},
                         {"ThwnMsg", ThrowNote},      {"MsgItemReport", ReportNote}, {"MGMbP", DeleteMessages},
                         {"MFMbP", DeleteMessages}};
const RoomClock ENTRY{WashAshore};
const Source ENTRY{[] {
    return Yields{{{BlockType::ConsumableMessageBottleEmpty}, {BlockType::ConsumableMessageBottleNote}}};
}};
const Gifts ENTRY{{BlockType::ConsumableMessageBottleEmpty, 3}};
}  // namespace
