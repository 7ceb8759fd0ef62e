// The fishmonger and the buyer of gemstones. They pay the prices that the client shows, for what the player really has.
#include "localserver/RequestTable.h"
#include "localserver/Session.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Minigames.h"
#include "model/requests/Message.h"

namespace {
using Buys = bool (*)(BlockType);

struct Lot {
    InventoryKey item;
    int amount;
};
// Buys all lots or none.
bool Buy(Session& session, Buys buys, const std::vector<Lot>& lots) {
    if (lots.empty()) return false;
    PlayerData& player = session.account->record;
    std::map<int, int> offered;  // one kind may be named twice
    for (const auto& [item, amount] : lots) {
        int& all = offered[InventoryKey::InventoryKeyToInt(item)];
        if (!buys(item.blockType) || !player.CanTransfer(item, amount) || amount > player.GetCount(item) - all)
            return false;
        all += amount;
    }
    int gems = 0;
    for (const auto& [item, amount] : lots) {
        session.account->Remove(item, amount);
        gems += ConfigData::GetGemsForCatch(item.blockType, amount, player.GetClanMemberLevel());
    }
    player.AddGems(gems);
    return true;
}

template <Buys buys>
void AnswerSale(Session& session, const BSONObject& request) {
    const auto item = InventoryKey::IntToInventoryKey(request[NetStrings::InventoryKey].int32Value());
    const int amount = request[NetStrings::Amount].int32Value();
    if (!Buy(session, buys, {{item, amount}})) return session.Refuse(request);
    session.Send(Message(request["ID"].stringValue())
                     .Add(NetStrings::Success, true)
                     .Add(NetStrings::BlockType, item.blockType)
                     .Add(NetStrings::Amount, amount));
}
template <Buys buys>
void AnswerSaleOfAll(Session& session, const BSONObject& request) {
    const auto items = request[NetStrings::ItemIdList].int32ListValue();
    const auto amounts = request[NetStrings::Amount].int32ListValue();
    std::vector<Lot> lots;
    for (std::size_t i = 0; i < std::min(items.size(), amounts.size()); i++)
        lots.push_back({InventoryKey::IntToInventoryKey(items[i]), amounts[i]});
    if (items.size() != amounts.size() || !Buy(session, buys, lots)) return session.Refuse(request);
    session.Send(Message(request["ID"].stringValue())
                     .Add(NetStrings::Success, true)
                     .Add(NetStrings::ItemIdList, items)
                     .Add(NetStrings::Amount, amounts));
}

const RequestTable ENTRY{{"RecycleFish", AnswerSale<ConfigData::IsFish>},
                         {"RecycleAllFish", AnswerSaleOfAll<ConfigData::IsFish>},
                         {"RecycleMiningGem", AnswerSale<ConfigData::IsBlockMiningGemstone>},
                         {"RecycleAllMiningGem", AnswerSaleOfAll<ConfigData::IsBlockMiningGemstone>}};
}  // namespace
