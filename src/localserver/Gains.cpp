#include "localserver/Gains.h"

#include "localserver/Server.h"
#include "localserver/answers/Clans.h"
#include "localserver/answers/Deeds.h"
#include "model/bson/SimpleBSON.h"
#include "model/requests/Message.h"

void GiveExperience(Session& session, int amount, Told told) {
    if (amount < 1) return;
    PlayerData& player = session.account->record;
    if (told == Told::ByXP) session.Send(Message("XP").Add(NetStrings::Amount, amount));
    CountDeed(session, {ExtraArgsType::CollectXP, amount});
    GiveReward(session, [&] { player.GiveExperience(amount); });
}

int GiveReward(Session& session, const std::function<void()>& reward) {
    PlayerData& player = session.account->record;
    const int totalForClan = player.totalClanMemberXP, level = player.xpLevel, experience = player.xpAmount;
    reward();
    session.account->isChanged = true;
    Clan::TakeShare(session, totalForClan);
    if (player.xpLevel > level && session.room)
        session.room->SendToAll(
            Message("OPEXP").Add("U", player.playerId).Add(NetStrings::XPLevelIDKey, player.xpLevel), &session);
    return player.xpAmount - experience;
}

int PutAway(Session& session, CollectableData stack) {
    const int taken = session.account->Take(stack);
    stack.amount = std::int16_t(stack.amount - taken);
    if (stack.amount < 1 || (session.room && session.room->Drop(stack, session.MapPoint()))) return taken;
    // If the world can't hold more either, the inventory is filled beyond its limit.
    session.account->Add(stack.GetInventoryKey(), stack.amount, stack.inventoryData);
    return taken + stack.amount;
}

void GiveItem(Session& session, InventoryKey key, int amount, InventoryRecord record) {
    const int given = PutAway(session, {key.blockType, std::int16_t(amount), key.itemType, record});
    if (given < 1) return;
    Message gift("");
    gift.Add("ik", InventoryKey::InventoryKeyToInt(key)).Add("amount", given);
    if (record) gift.Add("invData", record->GetAsBSON());
    session.Send(Message("AG").Add(NetStrings::adminAddItem, SimpleBSON::Dump(gift).value()));
}

bool UseUp(Session& session, BlockType type, int amount) {
    const InventoryKey key(type);
    if (!session.isInside || session.account->record.GetCount(key) < amount) return false;
    session.account->Remove(key, amount);
    const CollectableData stack(type, std::int16_t(amount), key.itemType);
    session.Send(Message("RIi").Add(NetStrings::removeItem, stack.GetAsBSON()));
    return true;
}
