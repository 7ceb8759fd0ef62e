// Players' banks. What is in them belongs to the account, not to a world.
#include "localserver/Newcomers.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/Limits.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/Prices.h"
#include "model/player/BankItemData.h"
#include "model/requests/Message.h"

namespace {
// One request. Whatever a change needs is checked before anything moves.
struct Visit {
    Account& account;
    std::vector<BankItemData> items;
    InventoryKey key;
    int amount = 0;
    std::size_t index = 0;

    bool HoldsIt() const { return index < items.size() && items[index].ik == key; }
    bool Fits(int amountInSlot) const {
        return amountInSlot >= 1 && amountInSlot <= ConfigData::GetMaxItemsPerSlot(key);
    }
    bool CanGive(int given) const { return account.record.CanPlayerPick(key, given) == PickUpResult::All; }
};

using Deed = bool (*)(Visit& visit, Message& answer);  // false when it can't be done

bool Look(Visit&, Message&) { return true; }

bool Store(Visit& visit, Message& answer) {
    const PlayerData& player = visit.account.record;
    if (int(visit.items.size()) >= player.bankSlots || !player.CanTransfer(visit.key, visit.amount) ||
        !visit.Fits(visit.amount))
        return false;
    visit.items.push_back({visit.key, std::int16_t(visit.amount), player.GetInventoryData(visit.key)});
    visit.account.Remove(visit.key, visit.amount);
    answer.Add(visit.key).Add(NetStrings::Amount, visit.amount);
    return true;
}

bool Take(Visit& visit, Message& answer) {
    if (!visit.HoldsIt() || visit.items[visit.index].amount != visit.amount || !visit.CanGive(visit.amount))
        return false;
    const InventoryRecord record = visit.items[visit.index].dataClass;
    visit.items.erase(visit.items.begin() + std::ptrdiff_t(visit.index));
    visit.account.Add(visit.key, visit.amount, record);
    answer.Add(visit.key).Add(NetStrings::Amount, visit.amount).Add(record);
    return true;
}

// The request says how many the bank should hold; the answer, how many the player then has.
bool Change(Visit& visit, Message& answer) {
    if (!visit.HoldsIt() || !visit.Fits(visit.amount)) return false;
    BankItemData& item = visit.items[visit.index];
    const int more = visit.amount - item.amount;
    if (more > 0 ? !visit.account.record.CanTransfer(visit.key, more) : more < 0 && !visit.CanGive(-more)) return false;
    item.amount = std::int16_t(visit.amount);
    if (more > 0) visit.account.Remove(visit.key, more);
    if (more < 0) visit.account.Add(visit.key, -more);
    answer.Add(visit.key).Add(NetStrings::Amount, visit.account.record.GetCount(visit.key));
    return true;
}

bool BuySlots(Visit& visit, Message& answer) {
    PlayerData& player = visit.account.record;
    const int next = ConfigData::GetNextBankSlotsAmount(player.bankSlots),
              price = ConfigData::GetBankSlotAmountCost(next);
    if (next < 1 || visit.amount != next || player.UseGemsIfPossible(price) != UseResult::Success) return false;
    player.bankSlots = std::int16_t(next);
    visit.account.isChanged = true;
    answer.Add(NetStrings::Amount, next).Add(NetStrings::GemAmount, price);
    return true;
}

template <Deed deed>
void AnswerBank(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    const std::string id = request["ID"].stringValue();
    if (session.room->world.GetBlockType(p) != BlockType::SafeBox ||
        !session.Reaches(p, ConfigData::worldItemUpdateMaxRange))
        return session.Refuse(request);
    KeptDocument& kept = session.server.Document("banks", session.account->id);
    bool isRead = true;
    Visit visit{*session.account, {}, {}};
    if (kept.content.ContainsKey(NetStrings::bankInventory))
        visit.items = BankItemData::ParseRawValueArrayFromBSON(kept.content, isRead).value_or(visit.items);
    if (const BSONValue* key = request.Find(NetStrings::InventoryKey))
        visit.key = InventoryKey::IntToInventoryKey(key->int32Value());
    if (const BSONValue* amount = request.Find(NetStrings::Amount)) visit.amount = amount->int32Value();
    if (const BSONValue* index = request.Find(NetStrings::IndexKey)) visit.index = std::size_t(index->int32Value());

    Message answer(id);
    if (!isRead || !deed(visit, answer)) return session.Send(answer.Add(NetStrings::Success, false));
    kept.content = BankItemData::Written(visit.items);
    kept.isChanged = true;
    session.Send(
        answer.Add(NetStrings::Success, true).Add(NetStrings::bankRawData, SimpleBSON::Dump(kept.content).value()));
}

const Gifts ENTRY{{BlockType::SafeBox, 1}};

const RequestTable ENTRY{{"GBank", AnswerBank<Look>},
                         {"ABank", AnswerBank<Store>},
                         {"TBank", AnswerBank<Take>},
                         {"MBank", AnswerBank<Change>},
                         {"BBank", AnswerBank<BuySlots>}};
}  // namespace
