// Catches, tickets and prizes, as the server tells of them.
#include "app/script/ScreenSample.h"
#include "client/session/MessageTable.h"
#include "model/config/rules/Minigames.h"
#include "model/data/FishingTournamentRules.h"
#include "model/player/InventoryDataFactory.h"
#include "model/requests/Message.h"
#include "model/requests/MinigameRequests.h"

namespace {
using namespace NetStrings;
using Cup = FishingTournamentType;

void Hear(const Message& message) {
    const BSONObject& document = message.Document();
    MessageTable::Find(document["ID"].stringValue(), document)->handle(document);
}

Message Caught(::BlockType type, int experience) {
    Message message("MGC");
    message.Add(NetStrings::MiniGameType, ::MiniGameType::Fishing)
        .Add(::InventoryKey(type))
        .Add(ExperienceTotal, experience);
    return message;
}
void ShowFish() {
    Hear(Caught(::BlockType::FishTunaLarge, 140).Add(Amount, 31.5).Add(personalRecord, 44.25).Add(worldRecord, 58.7));
}
void ShowTopTen() {
    Hear(Caught(::BlockType::FishTunaHuge, 350)
             .Add(Amount, 52.5)
             .Add(personalRecord, 52.5)
             .Add(worldRecord, 58.7)
             .Add(newPersonalRecord, true)
             .Add(newWorldRecord, 3)
             .Add(fishQualifiesForTournament, true)
             .Add(fishingTournamentStanding, 12)
             .Add(fishingTournamentTotalWeight, 120.4));
}
void ShowFind() { Hear(Caught(::BlockType::FishingIngredientBoot, 20)); }

void ShowTicketOver() {
    BSONObject sums;
    sums.Set("0", 120.4);
    sums.Set("1", 133.1);
    Hear(Message("FtEo")
             .Add(fishingTournamentType, Cup::ProCup)
             .Add(fishingTournamentStanding, 12)
             .Add(fishingTournamentStandingsDoubleValues, sums));
}
void ShowPrize() {
    const ::InventoryKey trophy(FishingTournamentRules::GetTrophy(Cup::FishermansCup, 1));
    Hear(Message("FtCP")
             .Add(Success, true)
             .Add(fishingTournamentType, Cup::FishermansCup)
             .Add(fishingTournamentStanding, 1)
             .Add(GemAmount, 2500)
             .Add(trophy)
             .Add(InventoryDataFactory::SpawnDataClassForEnum(trophy.blockType)));
}
void ShowConsolation() {
    Hear(Message("FtCP")
             .Add(Success, true)
             .Add(fishingTournamentType, Cup::BabyCup)
             .Add(fishingTournamentStanding, 341));
}

const ScreenSample ENTRY[] = {{Screen::FishingResultsPopupUI, ShowFish},
                              {Screen::FishingResultsPopupUI, ShowTopTen, "top-ten"},
                              {Screen::FishingResultsPopupUI, ShowFind, "find"},
                              {Screen::TicketExpiredUI, ShowTicketOver},
                              {Screen::TournamentPrizeClaimUI, ShowPrize},
                              {Screen::TournamentPrizeClaimUI, ShowConsolation, "consolation"}};
}  // namespace
