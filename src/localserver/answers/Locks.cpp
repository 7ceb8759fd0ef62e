// Locks beyond their settings: what they are worth, who has rights on them, and the passwords of portals.
#include "model/items/Locks.h"

#include "localserver/Happenings.h"
#include "localserver/Newcomers.h"
#include "localserver/Portrait.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/Sources.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/Looks.h"
#include "localserver/answers/Passwords.h"
#include "localserver/answers/Ways.h"
#include "model/config/Limits.h"
#include "model/config/rules/LockExchanges.h"
#include "model/data/ItemPacks.h"
#include "model/data/Recipes.h"
#include "model/items/Portals.h"
#include "model/player/PlayerIdName.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"

using enum BlockType;

namespace {
// --- Smaller ones into larger ones, and back. The client does the same with what it holds.

const Source ENTRY{[] {
    Yields yields;
    for (const LockExchange& each : lockExchanges) yields.push_back({{each.given}, {each.wanted}});
    return yields;
}};

template <bool isCompression>
void AnswerExchange(Session& session, const BSONObject& request) {
    const InventoryKey wanted = InventoryKey::IntToInventoryKey(request[NetStrings::InventoryKey].int32Value());
    const LockExchange* found = LockExchange::Find(wanted.blockType, isCompression);
    if (!found) throw BSONError("the item isn't made from other locks");
    Account& account = *session.account;
    const InventoryKey given(found->given), made(found->wanted);
    PickUpResult result = PickUpResult::NotAllowed;
    if (account.record.GetCount(given) >= found->givenAmount)
        result = HasRoomFor(account.record, made, {{given, found->givenAmount}}, found->wantedAmount)
                     ? PickUpResult::All
                     : account.record.CanPlayerPick(made, found->wantedAmount);
    if (result == PickUpResult::All) {
        account.Remove(given, found->givenAmount);
        account.Add(made, found->wantedAmount);
    }
    session.Send(Message(request["ID"].stringValue())
                     .Add(NetStrings::PickResult, std::int32_t(result))
                     .Add(NetStrings::InventoryKey, InventoryKey::InventoryKeyToInt(made)));
}

// --- Owners who still come don't lose their land, and locks show their owners' and friends' current names

// True if the list had the player under an earlier name.
bool Rename(std::vector<std::string>& friends, const Account& account) {
    const auto entry = std::ranges::find(friends, account.id, PlayerIdNameHelper::GetPlayerIdFromCombined);
    const std::string now = PlayerIdNameHelper::CombineIdAndName(account.id, account.name);
    return entry != friends.end() && std::exchange(*entry, now) != now;
}

void RenewLocks(Session& session) {
    Room& room = *session.room;
    const DateTime now = BrindleTime::Get(), yesterday = now.AddDays(-1);
    const std::string name = Portrait::NameOf(*session.account);
    std::vector<Vector2i> renewed;
    room.world.ForEachWorldItem([&](Vector2i p, const WorldItem& item) {
        auto* lock = As<LockData>(item);
        if (!lock) return;
        for (auto* friends : {&lock->playersWhoHaveAccessToLock, &lock->playersWhoHaveMinorAccessToLock})
            if (Rename(*friends, *session.account)) renewed.push_back(p);
        if (lock->playerWhoOwnsLockId != session.account->id) return;
        if (lock->lastActivatedTime > yesterday && lock->playerWhoOwnsLockName == name) return;
        lock->lastActivatedTime = now;
        lock->playerWhoOwnsLockName = name;
        room.world.ProcessWorldItemBaseItem(*lock);
        renewed.push_back(p);
    });
    for (const Vector2i p : renewed) room.TellItem(p);
}
const Happenings ENTRY{.arrived = RenewLocks};

// --- A beginner's lock becomes a real one

void AnswerUpgrade(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    Room& room = *session.room;
    const auto old = std::dynamic_pointer_cast<ILockWorld>(room.world.GetWorldItemData(p));
    const int price = ItemPacks::GetItemPack("WorldLock").priceInGems;
    const Account& account = *session.account;
    const bool isDone = old && old->blockType == LockWorldNoob && old->playerWhoOwnsLockId == account.id &&
                        session.account->record.UseGemsIfPossible(price) == UseResult::Success;
    session.Send(Message("UpgradeNoobLock").Add(NetStrings::Success, isDone).Add(NetStrings::GemAmount, price));
    if (!isDone) return;
    session.account->isChanged = true;
    room.world.SetBlock(None, p);
    room.world.SetBlock(LockWorld, p, LayerType::Block, {account.id, Portrait::NameOf(account)});
    auto& made = *As<ILockWorld>(room.world.GetWorldItemData(p));
    made.playersWhoHaveAccessToLock = old->playersWhoHaveAccessToLock;
    made.playersWhoHaveMinorAccessToLock = old->playersWhoHaveMinorAccessToLock;
    room.Tell(Message("SB").Add(p).Add("BlockType", LockWorld).Add("U", account.id));
    room.TellItem(p);
    CountDeed(session, {ExtraArgsType::Place, 1, InventoryKey(LockWorld)});
}

// --- Rights: the faces of friends who are away

void AnswerRights(Session& session, const BSONObject& request) {
    session.TileIn(request);
    const BSONArray wanted = request["GLRLPDU"].arrayValue();
    if (wanted.Count() > 2 * ConfigData::lockRightsMaxPlayerAmount)
        throw BSONError("a lock can't have so many friends");
    SendLooks(session, "GLRLPD", wanted.stringListValue());
}

// --- Passwords are kept next to the worlds, and only as hashes

void SetPassword(Server& server, Room& room, std::int32_t portalId, const std::string& hash) {
    const auto p = room.world.GetWorldItemDataMapPoint(portalId);
    auto* portal = p ? As<PortalPasswordData>(room.world.GetWorldItemData(*p)) : nullptr;
    if (!portal) return;
    KeptDocument& passwords = server.Document("passwords", room.world.worldName);
    passwords.content.Set(std::to_string(portalId), hash);
    passwords.isChanged = true;
    portal->hasPassword = !hash.empty();
    room.TellItem(*p);
}

void AnswerNewPassword(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    Room& room = *session.room;
    auto* portal = As<PortalPasswordData>(room.world.GetWorldItemData(p));
    const std::string password = request[NetStrings::Password].stringValue();
    if (!portal || password.size() > ConfigData::passwordMaxLength ||
        !session.Reaches(p, ConfigData::worldItemUpdateMaxRange) ||
        !room.world.DoesPlayerHaveRightToModifyItemData(p, &session.account->record))
        return session.SendItem(p);
    if (password.empty()) return SetPassword(session.server, room, portal->itemId, "");
    Passwords::Try(
        session.server, {.who = session.account->id, .what = "new", .from = session.line.address, .next = password},
        [&server = session.server, world = room.id, portalId = portal->itemId](auto, const std::string& hash) {
            Room* still = server.FindRoom(world);
            if (still && !hash.empty()) SetPassword(server, *still, portalId, hash);
        });
}

void AnswerPassword(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    const auto* portal = As<PortalPasswordData>(session.room->world.GetWorldItemData(p));
    if (!portal || !session.Reaches(p, 1)) return;
    const std::string key = std::to_string(portal->itemId);
    const KeptDocument* passwords = session.server.FindDocument("passwords", session.room->world.worldName);
    const BSONValue* hash = passwords ? passwords->content.Find(key) : nullptr;
    const auto answer = [&server = session.server, player = session.account->id, p, world = session.room->id](
                            Passwords::Result result, const std::string&) {
        Session* asked = server.FindSession(player);
        if (!asked || !asked->isInside || asked->room->id != world) return;
        const bool isRight = result == Passwords::Result::Right;
        if (isRight) Ways::Open(*asked, p);
        asked->Send(Message("PPa")
                        .Add(NetStrings::Success, isRight)
                        .AddIf(result == Passwords::Result::TooMany, NetStrings::ErrorReason, "TOO_MANY_FAILED_LOGINS")
                        .Add(p));
    };
    if (!portal->hasPassword) return answer(Passwords::Result::Right, "");
    if (!hash) return answer(Passwords::Result::Wrong, "");
    Passwords::Try(session.server,
                   {.who = session.account->id,
                    .what = session.room->id + key,
                    .from = session.line.address,
                    .hash = hash->stringValue(),
                    .typed = request[NetStrings::Password].stringValue()},
                   answer);
}

const Gifts ENTRY{{Portal, 2}, {PortalPassword, 1}, {LockSmall, 1}, {LockWorldNoob, 1}, {RuleBot, 1}};

const RequestTable ENTRY{{"CLock", AnswerExchange<true>},         {"DLock", AnswerExchange<false>},
                         {"UpgradeNoobLock", AnswerUpgrade},      {"GLRLPD", AnswerRights},
                         {"PortalPassChange", AnswerNewPassword}, {"PPa", AnswerPassword}};
}  // namespace
