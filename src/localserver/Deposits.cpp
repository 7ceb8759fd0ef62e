#include "localserver/Deposits.h"

#include "base/Log.h"
#include "localserver/Server.h"
#include "localserver/answers/Notices.h"
#include "model/bson/BSONFields.h"
#include "model/config/rules/Inventory.h"
#include "model/player/InventoryDataFactory.h"

namespace {
constexpr const char* kind = "deposits";

struct ThisServer {
    std::int64_t started = DateTime::UtcNow().ticks;
};

struct Entry {
    std::int64_t server = 0;  // start time of the one that took it; 0 for what is owed
    Deposit deposit;
    void Fields(BSONFields& fields) {
        int item = InventoryKey::InventoryKeyToInt(deposit.item);
        fields("server", server)("coins", deposit.byteCoins)("gems", deposit.gems);
        fields("item", item)("amount", deposit.amount)("races", deposit.races);
        deposit.item = InventoryKey::IntToInventoryKey(item);
        InventoryDataFactory::Field(fields, "record", deposit.record);
    }
};
using Entries = std::map<std::string, Entry>;  // by purpose

Entries EntriesOf(Server& server, const std::string& playerId) {
    Entries entries;
    const KeptDocument* document = server.FindDocument(kind, playerId);
    if (!document) return entries;
    for (const std::string& purpose : document->content.Keys())
        BSONFields::Reading(document->content)(purpose, entries[purpose]);
    return entries;
}
void Write(Server& server, const std::string& playerId, Entries& entries) {
    KeptDocument& document = server.Document(kind, playerId);
    document.content = {};
    for (auto& [purpose, entry] : entries) BSONFields::Writing(document.content)(purpose, entry);
    document.isChanged = true;
}
}  // namespace

void Deposits::Keep(Server& server, const std::string& playerId, const std::string& purpose, const Deposit& deposit) {
    Entries entries = EntriesOf(server, playerId);
    entries[purpose] = {server.Of<ThisServer>().started, deposit};
    Write(server, playerId, entries);
}

Deposit Deposits::Kept(Server& server, const std::string& playerId, const std::string& purpose) {
    return EntriesOf(server, playerId)[purpose].deposit;
}

void Deposits::Settle(Server& server, const std::string& playerId, const std::string& purpose) {
    Entries entries = EntriesOf(server, playerId);
    if (entries.erase(purpose) > 0) Write(server, playerId, entries);
}

void Deposits::Owe(Server& server, const std::string& playerId, const Deposit& deposit) {
    Entries entries = EntriesOf(server, playerId);
    int number = 1;
    while (entries.contains(fmt::format("thing {}", number))) number++;
    entries[fmt::format("thing {}", number)] = {0, deposit};
    Write(server, playerId, entries);
}

void Deposits::GiveBack(Server& server, Account& account) {
    Entries entries = EntriesOf(server, account.id);
    const std::size_t settled = std::erase_if(entries, [&](const auto& kept) {
        const auto& [purpose, entry] = kept;
        const Deposit& deposit = entry.deposit;
        const bool isOne = deposit.amount > 0 && ConfigData::GetMaxItemsPerSlot(deposit.item) == 1;
        if (entry.server == server.Of<ThisServer>().started || (isOne && account.record.IsItemAvailable(deposit.item)))
            return false;
        if (entry.server)
            LogInfo("{} got back the price of a {}, which ended when the server stopped", account.name, purpose);
        account.record.AddRediDores(deposit.byteCoins);
        account.record.AddGems(deposit.gems);
        if (deposit.amount > 0) account.Add(deposit.item, deposit.amount, deposit.record);
        for (std::int32_t* count : {&account.record.jetRaceDailyRunsCount, &account.record.jetRaceRunsCount})
            *count = std::max(0, *count - deposit.races);
        if (purpose == forRun) Notices::Tell(server, account.id, "4;RUN_INTERRUPTED;RUN_PRICE_BACK");
        return account.isChanged = true;
    });
    if (settled > 0) Write(server, account.id, entries);
}
