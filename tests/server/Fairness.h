// What holds for every request of a player, whatever a test asks for. Variations of it are answered in processes of
// their own, so the test sees none of them:
// - Who pays has all of the price. With one gem, coin or thing less nothing happens; with exactly as much all does.
// - Who gets things with a full bag loses none: he is asked to make room, or they lie in the world. No bag is overfull.
// - Nobody is paid twice. Who got something for nothing gets no more of it by asking again, unless the world or the
//   player's record counts.
// - What an answer names has come, or was paid: clients book by it.
// - Who changes a thing in a world stands near, may build there, and has it for himself.
#pragma once
#include "localserver/Server.h"

class Fairness {
public:
    Fairness(Server* server, const std::string& playerId, const BSONObject& request);  // before the request
    void CheckPaidOnce() const;                                                        // after it
    void CheckPromises(const std::vector<BSONObject>& reply) const;

private:
    // Amounts by names, those of things by their keys.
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
