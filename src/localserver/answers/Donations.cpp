// Donation boxes, and mannequins, which swap clothes with players.
#include "localserver/Newcomers.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Clothes.h"
#include "localserver/answers/Items.h"
#include "localserver/answers/Looks.h"
#include "localserver/answers/Lumps.h"
#include "model/config/Limits.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/Rarity.h"
#include "model/items/Containers.h"
#include "model/items/DataFactory.h"
#include "model/requests/Message.h"

namespace {
IDonationBox* BoxAt(const Session& session, Vector2i p) {
    return session.Reaches(p, ConfigData::worldItemUpdateMaxRange)
               ? As<IDonationBox>(session.room->world.GetWorldItemData(p))
               : nullptr;
}
InventoryKey KeyIn(const BSONObject& request) {
    return InventoryKey::IntToInventoryKey(request[NetStrings::InventoryKey].int32Value());
}

// Clients read the box from a whole "WIU" message, even inside other answers.
BSONObject Update(const Session& session, Vector2i p) {
    return Message("WIU").Add(p).Add(*session.room->world.GetWorldItemData(p));
}

void AnswerDonation(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    IDonationBox* box = BoxAt(session, p);
    const PlayerData& player = session.account->record;
    const InventoryKey key = KeyIn(request);
    const int amount = request[NetStrings::Amount].int32Value();
    const auto own = [&](const ItemSlot& slot) { return slot.playerId == player.playerId; };
    if (!box || !session.room->world.CanPlayerAddDonationBoxItems(&player, p) ||
        std::ranges::count_if(box->slots, own) >= ConfigData::maxDonationsOfOnePlayer ||
        int(box->slots.size()) >= box->maxItems)
        return session.Refuse(request, "REFUSED_DONATION");
    if (!MayPartWith(session, key, amount) || !ConfigData::IsAllowableItemToDonationBox(key.blockType) ||
        ConfigData::GetGenericItemRarity(InventoryKey(key.blockType)) < box->minRarity)
        return session.Refuse(request, "REFUSED_GIFT");
    const WorldItem item = session.room->world.GetWorldItemData(p);
    const std::size_t weightBefore = WeightOf(item);
    box->slots.push_back({key, std::int16_t(amount), player.GetInventoryData(key), player.playerId});
    if (!TakesMore(*session.room, weightBefore, WeightOf(item))) {
        box->slots.pop_back();
        return session.Refuse(request, "REFUSED_DONATION");
    }
    session.account->Remove(key, amount);
    session.Send(Message("AddDon")
                     .Add(NetStrings::Success, true)
                     .Add(key)
                     .Add(NetStrings::Amount, amount)
                     .Add(p)
                     .Add(NetStrings::WorldItemBase, Update(session, p)));
    session.room->Tell(Update(session, p), &session);
}

void AnswerTakeDonation(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    IDonationBox* box = BoxAt(session, p);
    const PlayerData& player = session.account->record;
    const auto index = std::size_t(request[NetStrings::IndexKey].int32Value());
    if (!box || session.securedItem != p || !session.room->world.CanPlayerTakeDonationBoxItems(&player, p))
        return session.Refuse(request, "NO_RIGHTS_TO_DO_THAT");
    if (index >= box->slots.size() || box->slots[index].key != KeyIn(request) ||
        box->slots[index].amount != request[NetStrings::Amount].int32Value())
        return session.Refuse(request, "REFUSED_GONE");
    const ItemSlot taken = box->slots[index];
    if (player.CanPlayerPick(taken.key, taken.amount) != PickUpResult::All)
        return session.Refuse(request, "INVENTORY_FULL_SHORT");
    box->slots.erase(box->slots.begin() + std::ptrdiff_t(index));
    session.account->Add(taken.key, taken.amount, taken.record);
    session.Send(Message("TakeDon")
                     .Add(NetStrings::Success, true)
                     .Add(taken.key)
                     .Add(NetStrings::Amount, int(taken.amount))
                     .Add(taken.record)
                     .Add(NetStrings::IndexKey, int(index))
                     .Add(p)
                     .Add(NetStrings::WorldItemBase, Update(session, p)));
    session.room->Tell(Update(session, p), &session);
}

void AnswerDonors(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    const auto* box = As<IDonationBox>(session.room->world.GetWorldItemData(p));
    if (!box) return;
    std::vector<std::string> donors;
    for (const ItemSlot& slot : box->slots) donors.push_back(slot.playerId);
    SendLooks(session, "DInfos", donors);
}

void AnswerRarity(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    IDonationBox* box = BoxAt(session, p);
    const WorldItem sent = DataFactory::SpawnFromBSON(BSONObject(request[NetStrings::WorldItemBase]));
    if (!box || !As<IDonationBox>(sent) ||
        !session.room->world.CanPlayerTakeDonationBoxItems(&session.account->record, p))
        return;
    box->minRarity = As<IDonationBox>(sent)->minRarity;
    session.room->TellItem(p, session.account->id);
}

// --- Mannequins

// Puts the player's clothes on the mannequin, and gives the player what it wore.
void SwapClothes(Session& session, const WorldItem& item) {
    Account& account = *session.account;
    IMannequin& mannequin = *As<IMannequin>(item);
    const std::size_t weightBefore = WeightOf(item);
    const std::vector<ItemSlot> comesOff = std::exchange(mannequin.items, {});
    std::vector<std::int32_t> removed, added;
    for (const InventoryKey key : account.record.GetPlayerWearWearablesAndWeapon()) {
        mannequin.items.push_back({key, 1, account.record.GetInventoryData(key), ""});
        removed.push_back(InventoryKey::InventoryKeyToInt(key));
    }
    if (!TakesMore(*session.room, weightBefore, WeightOf(item))) {
        mannequin.items = comesOff;
        return;
    }
    for (const ItemSlot& each : mannequin.items) {
        account.Remove(each.key);
        account.TakeOff(each.key.blockType);
    }
    Message answer("AMI");
    int records = 0;
    for (const ItemSlot& each : comesOff) {
        account.Add(each.key, 1, each.record);
        Wear(session, each.key.blockType);  // or it stays in the inventory
        added.push_back(InventoryKey::InventoryKeyToInt(each.key));
        if (each.record) answer.Add("D" + std::to_string(records++), each.record->GetAsBSON());
    }
    answer.AddIf(records > 0, "IDK", true).AddIf(records > 0, "Ct", records);
    session.Send(answer.Add(NetStrings::removeItem, removed).Add(NetStrings::InventoryKey, added));
}

void AnswerMannequin(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    const World& world = session.room->world;
    const PlayerData& player = session.account->record;
    const WorldItem item = world.GetWorldItemData(p),
                    sent = DataFactory::SpawnFromBSON(BSONObject(request[NetStrings::WorldItemBase]));
    auto* mannequin = As<IMannequin>(item);
    const bool swaps = request["swap"].boolValue();
    if (!mannequin || !As<IMannequin>(sent) || session.IsUsedByAnother(p) ||
        !session.Reaches(p, ConfigData::worldItemUpdateMaxRange) ||
        !world.DoesPlayerHaveRightToModifyItemData(p, &player))
        return;
    mannequin->gender = As<IMannequin>(sent)->gender;
    mannequin->blockDirection = sent->blockDirection;
    if (swaps && player.CanPlayerSwapClothesWith(mannequin) == SwapClothesResult::Possible) SwapClothes(session, item);
    session.room->TellItem(p, player.playerId);
}

const Gifts ENTRY{{BlockType::DonationBox, 1}, {BlockType::Mannequin, 1}};

const RequestTable ENTRY{{"AddDon", AnswerDonation},
                         {"TakeDon", AnswerTakeDonation},
                         {"DInfos", AnswerDonors},
                         {"SetMinR", AnswerRarity},
                         {"AMI", AnswerMannequin}};
}  // namespace
