// Catches, tickets and prizes.
#include "app/script/ScreenSample.h"
#include "features/fishing/Cups.h"
#include "features/fishing/Results.h"
#include "model/config/rules/Minigames.h"
#include "model/data/FishingTournamentRules.h"

namespace {
using enum BlockType;
using Cup = FishingTournamentType;

void ShowFish() {
    ShowResult({.item = InventoryKey(FishTunaLarge),
                .weight = 31.5,
                .personalRecord = 44.25,
                .worldRecord = 58.7,
                .experience = 140});
}
void ShowTopTen() {
    ShowResult({.item = InventoryKey(FishTunaHuge),
                .weight = 52.5,
                .personalRecord = 52.5,
                .worldRecord = 58.7,
                .isPersonalRecord = true,
                .place = 3,
                .isForCup = true,
                .standing = 12,
                .total = 120.4,
                .experience = 350});
}
void ShowFind() { ShowResult({.item = InventoryKey(FishingIngredientBoot), .experience = 20}); }
void ShowTicketOver() { Cups::ShowTicketOver({.cup = Cup::ProCup, .weight = 120.4, .best = 133.1, .place = 12}); }
void ShowPrize() {
    const InventoryKey trophy(FishingTournamentRules::GetTrophy(Cup::FishermansCup, 1));
    Cups::ShowPrize({.cup = Cup::FishermansCup, .place = 1, .gems = 2500, .trophy = trophy});
}
void ShowConsolation() { Cups::ShowPrize({.cup = Cup::BabyCup, .place = 341}); }

const ScreenSample ENTRY[] = {{Screen::FishingResultsPopupUI, ShowFish},
                              {Screen::FishingResultsPopupUI, ShowTopTen, "top-ten"},
                              {Screen::FishingResultsPopupUI, ShowFind, "find"},
                              {Screen::TicketExpiredUI, ShowTicketOver},
                              {Screen::TournamentPrizeClaimUI, ShowPrize},
                              {Screen::TournamentPrizeClaimUI, ShowConsolation, "consolation"}};
}  // namespace
