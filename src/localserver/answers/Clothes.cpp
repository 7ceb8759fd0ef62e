// What players wear: only what they hold, and what the world's owner allows.
#include "localserver/answers/Clothes.h"

#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/Items.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarLook.h"
#include "model/config/rules/Consumables.h"
#include "model/items/Rules.h"
#include "model/player/WearableHotSpotsValidity.h"
#include "model/requests/Message.h"

using Slot = AnimationHotSpots;

namespace {
std::vector<Slot> SlotsOf(BlockType type) { return WearableHotSpotsValidity::GetWearableHotSpots(type); }

// A costume from a potion isn't subject to the world's rules.
bool MayWear(const Session& session, BlockType type) {
    return !session.room || ConfigData::GetPlayerCostumeTypeByBlockType(type) != PlayerCostumeType::None ||
           session.room->world.MayWear(type, session.account->record);
}

bool HasSkin(BlockType type) {
    return ConfigData::IsBlockSkinColorIndexOverriding(ConfigData::GetBlockSkinColorIndex(type));
}

void TakeOff(Session& session, BlockType type) {
    HotSpots& worn = session.account->record.hotSpotsBlockTypes;
    const HotSpots before = worn;
    session.account->TakeOff(type);
    for (const Slot slot : SlotsOf(type))
        if (worn[slot] != before[slot])
            session.Relay(
                Message(slot == Slot::TopArmItem ? "WC" : "WeC").Add("hIndex", slot).Add("hBlock", worn[slot]));
    if (HasSkin(type)) TellSkin(session);
}

void AnswerDress(Session& session, const BSONObject& request) {
    const auto type = BlockType(request["hBlock"].int32Value());
    const std::vector<Slot> slots = SlotsOf(type);
    const PlayerData& record = session.account->record;
    const std::int32_t skin = record.skinColorIndex;
    if (Wear(session, type)) {
        BSONObject news = request;
        news.Set("dU", record.GetItemDurability(InventoryKey(type)));  // other clients count its wear, too
        session.Relay(news);
        if (HasSkin(type) || record.skinColorIndex != skin) TellSkin(session);  // a swap with a mannequin has put it on
        return;
    }
    // The client has already put it on in place of other things, so those slots are emptied on both sides.
    std::vector<std::int32_t> emptied;
    for (const Slot slot : slots) {
        TakeOff(session, record.hotSpotsBlockTypes[slot]);
        emptied.push_back(std::int32_t(slot));
    }
    session.Send(Message("CWeOwC").Add("U", session.account->id).Add(NetStrings::ResetHotSpots, emptied));
}
void AnswerUndress(Session& session, const BSONObject& request) {
    const auto type = BlockType(request["hBlock"].int32Value());
    session.account->TakeOff(type);
    session.Relay(request);
    if (HasSkin(type)) TellSkin(session);
    LookAtAchievement(session, Achievement::Secret1);
}

// A client confirms that it has emptied a slot. Nothing can be put on this way.
void AnswerEmptied(Session& session, const BSONObject& request) {
    const std::int32_t slot = request["hIndex"].int32Value();
    if (slot < 0 || slot >= std::int32_t(Slot::END_OF_THE_ENUM)) throw BSONError("there is no such slot");
    const BlockType standard = PlayerData::DefaultLook()[slot];
    if (BlockType(request["hBlock"].int32Value()) == standard)
        TakeOff(session, session.account->record.hotSpotsBlockTypes[slot]);
}

// --- Rule robots that are put up, set or dug up

struct KnownRules {
    explicit KnownRules(const Room& room) : rules(Of(room.world)) {}
    static ByteArray Of(const World& world) {
        BSONObject rules;
        for (const WorldItem& robot :
             std::initializer_list<WorldItem>{world.ruleDataHelper, world.ruleWeaponDataHelper,
                                              world.rulePotionDataHelper, world.ruleMountDataHelper})
            if (const BSONObject record = robot ? robot->GetAsBSON() : BSONObject(); robot)
                for (const char* rule : SettableFields::Of(*robot)) rules.Set(rule, record[rule]);
        return SimpleBSON::Dump(rules).value();
    }
    ByteArray rules;
};

void TellNewRules(Room& room, double) {
    ByteArray& known = room.Of<KnownRules>().rules;
    ByteArray rules = KnownRules::Of(room.world);
    if (rules == known) return;
    known = std::move(rules);
    for (Session* player : room.players) {
        if (!player->IsWatching()) continue;  // they will get the rules with the world
        BSONObject order;
        order.Set("ID", "RChng");
        TakeOffForbidden(*player, order);
        player->SendFromRoom(order);
    }
}

const RoomClock ENTRY{TellNewRules};
const RequestTable ENTRY{
    {"WeOwC", AnswerDress}, {"WeOwU", AnswerUndress}, {"WeC", AnswerEmptied}, {"WC", AnswerEmptied}};
}  // namespace

void TellSkin(const Session& session) {
    const PlayerData& record = session.account->record;
    session.Relay(Message("ScU")
                      .Add(NetStrings::SkinColorIndex, record.skinColorIndex)
                      .Add(NetStrings::SkinColorIndexBeforeOverride, record.skinColorIndexBeforeOverride));
}

bool Wear(Session& session, BlockType type) { return MayWear(session, type) && session.account->Wear(type); }

void TakeOffForbidden(Session& session, BSONObject& order) {
    std::vector<std::int32_t> emptied;
    const HotSpots worn = session.account->record.hotSpotsBlockTypes;
    for (int slot = 0; slot < int(Slot::END_OF_THE_ENUM); slot++) {
        if (worn[slot] == PlayerData::DefaultLook()[slot] || MayWear(session, worn[slot])) continue;
        TakeOff(session, worn[slot]);
        if (Slot(slot) == Slot::TopArmItem)
            order.Set(NetStrings::ResetWeaponHotSpot, true);
        else
            emptied.push_back(slot);
    }
    if (!emptied.empty()) order.Set(NetStrings::ResetHotSpots, emptied);
}
