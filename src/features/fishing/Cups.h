// The weekly cups: the board, where players enter and follow them, tickets, and prizes.
#pragma once
#include <optional>
#include <vector>

#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"

enum class FishingTournamentType : std::int32_t;

namespace Cups {
// What the server has sent about a cup; nothing until then.
struct Terms {
    std::int64_t rules = 0;
    int fee = 0, minutes = 0;
    std::vector<std::int32_t> prizes;  // for each range of places; may still be missing
};
std::optional<Terms> TermsOf(FishingTournamentType cup);

void OfferTicket(FishingTournamentType cup);
void ShowTicketBought(FishingTournamentType cup);

struct Score {
    FishingTournamentType cup{};
    double weight = 0, best = 0;  // with this ticket, and with the player's best one
    int place = -1;
};
void ShowTicketOver(const Score& score);  // as soon as the player is free

struct Prize {
    FishingTournamentType cup{};
    int place = -1, gems = 0;
    InventoryKey trophy;
    InventoryRecord record;
};
void ShowPrize(Prize prize);

void RefreshBoard();  // something about the cups has changed
void ForgetLists();   // the player has caught a fish
}  // namespace Cups
