// What players have paid for something that isn't over yet: the stake of a match, the key of a mine. It is kept beside
// them, so that whatever ends the server costs nobody anything: whoever comes later has it again. What they can't hold
// yet waits there, too.
#pragma once
#include <string>

#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"

class Account;
class Server;

struct Deposit {
    int byteCoins = 0, gems = 0;
    InventoryKey item{};
    int amount = 0;                    // of the item
    int races = 0;                     // of those that the player has a day
    InventoryRecord record = nullptr;  // of the item
};

namespace Deposits {
constexpr const char* forRun = "run";
// One for each purpose: "match 7"
void Keep(Server& server, const std::string& playerId, const std::string& purpose, const Deposit& deposit);
Deposit Kept(Server& server, const std::string& playerId, const std::string& purpose);  // or an empty one
void Settle(Server& server, const std::string& playerId, const std::string& purpose);   // it is over
void Owe(Server& server, const std::string& playerId, const Deposit& deposit);  // for nothing: GiveBack brings it
// Before the login: what an earlier server hasn't settled. Who was on a run reads why it is over. Of what remembers
// something one is held at a time: the next waits until the player comes without.
void GiveBack(Server& server, Account& account);
}  // namespace Deposits
