// What players have paid for something that isn't over yet, such as the stake of a match or the key of a mine. It is
// saved next to their accounts, so that nobody loses it if the server stops: they get it back at the next login. Things
// that players are owed but can't hold yet wait here, too.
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
    int races = 0;                     // taken from the player's daily ones
    InventoryRecord record = nullptr;  // of the item
};

namespace Deposits {
constexpr const char* forRun = "run";
// One for each purpose, such as "match 7".
void Keep(Server& server, const std::string& playerId, const std::string& purpose, const Deposit& deposit);
Deposit Kept(Server& server, const std::string& playerId, const std::string& purpose);  // or an empty one
void Settle(Server& server, const std::string& playerId, const std::string& purpose);   // it is over
void Owe(Server& server, const std::string& playerId, const Deposit& deposit);  // not a payment: GiveBack delivers it
// Called before the login. Returns what an earlier run of the server left unsettled, and tells players who were on a
// run why it ended. Of items with data of their own a player can hold only one: the next waits for a login without it.
void GiveBack(Server& server, Account& account);
}  // namespace Deposits
