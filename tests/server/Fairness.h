// Rules that hold for every request of every test. Variations of a request are answered in separate processes, which
// don't affect the test:
// - Prices are paid in full. With one gem, coin or item too few nothing happens; with the exact price it works.
// - Nothing is lost if the inventory is full: either the player is asked to make room, or the items are dropped in the
// world. The inventory never holds more than fits.
// - Nobody is paid twice. Repeating a request doesn't repeat a reward, unless the world or the player's record counts
// how often it was given.
// - Items and gems named in an answer have really been added or removed, as clients change their own records by it.
// - Only players who are nearby, may build there and have the item for themselves can change it.
#pragma once
#include "localserver/Server.h"

class Fairness {
public:
    Fairness(Server* server, const std::string& playerId, const BSONObject& request);  // call it before the request
    void CheckPaidOnce() const;                                                        // after the request
    void CheckPromises(const std::vector<BSONObject>& reply) const;

private:
    // Amounts by name; items are named by their keys.
    using Purse = std::map<std::string, std::int64_t>;
    static Purse PurseOf(const PlayerData& player);
    static void Set(PlayerData& player, const std::string& name, std::int64_t amount);

    void Answer() const;
    void CheckDeal() const;
    void CheckPrice(const std::string& name, std::int64_t price) const;
    void CheckFullBag(const Purse& things) const;
    void CheckRights() const;

    const BSONObject& request;
    Session* session = nullptr;
    std::shared_ptr<Account> account;
    Purse before;
};
