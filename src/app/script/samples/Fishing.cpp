// Catches, tickets and prizes, as reported by the server.
#include "app/script/ScreenSample.h"
#include "client/session/MessageTable.h"
#include "model/config/rules/Minigames.h"
#include "model/data/FishingTournamentRules.h"
#include "model/player/InventoryDataFactory.h"
#include "model/requests/Message.h"
#include "model/requests/MinigameRequests.h"

namespace {
using Cup = FishingTournamentType;

void Hear(const Message& message) {
    const BSONObject& document = message.Document();
    MessageTable::Find(document["ID"].stringValue(), document)->handle(document);
}

Message Caught(BlockType type, int experience) {
    Message message("MGC");
    message.Add(NetStrings::MiniGameType, MiniGameType::Fishing)
        .Add(InventoryKey(type))
        .Add(NetStrings::ExperienceTotal, experience);
    return message;
}
void ShowFish() {
    Hear(Caught(BlockType::FishTunaLarge, 140)
             .Add(NetStrings::Amount, 31.5)
             .Add(NetStrings::personalRecord, 44.25)
             .Add(NetStrings::worldRecord, 58.7));
}
void ShowTopTen() {
    Hear(Caught(BlockType::FishTunaHuge, 350)
             .Add(NetStrings::Amount, 52.5)
             .Add(NetStrings::personalRecord, 52.5)
             .Add(NetStrings::worldRecord, 58.7)
             .Add(NetStrings::newPersonalRecord, true)
             .Add(NetStrings::newWorldRecord, 3)
             .Add(NetStrings::fishQualifiesForTournament, true)
             .Add(NetStrings::fishingTournamentStanding, 12)
             .Add(NetStrings::fishingTournamentTotalWeight, 120.4));
}
void ShowFind() { Hear(Caught(BlockType::FishingIngredientBoot, 20)); }

void ShowTicketOver() {
    BSONObject sums;
    sums.Set("0", 120.4);
    sums.Set("1", 133.1);
    Hear(Message("FtEo")
             .Add(NetStrings::fishingTournamentType, Cup::ProCup)
             .Add(NetStrings::fishingTournamentStanding, 12)
             .Add(NetStrings::fishingTournamentStandingsDoubleValues, sums));
}
void ShowPrize() {
    const InventoryKey trophy(FishingTournamentRules::GetTrophy(Cup::FishermansCup, 1));
    Hear(Message("FtCP")
             .Add(NetStrings::Success, true)
             .Add(NetStrings::fishingTournamentType, Cup::FishermansCup)
             .Add(NetStrings::fishingTournamentStanding, 1)
             .Add(NetStrings::GemAmount, 2500)
             .Add(trophy)
             .Add(InventoryDataFactory::SpawnDataClassForEnum(trophy.blockType)));
}
void ShowConsolation() {
    Hear(Message("FtCP")
             .Add(NetStrings::Success, true)
             .Add(NetStrings::fishingTournamentType, Cup::BabyCup)
             .Add(NetStrings::fishingTournamentStanding, 341));
}

const ScreenSample ENTRY[] = {{Screen::FishingResultsPopupUI, ShowFish},
                              {Screen::FishingResultsPopupUI, ShowTopTen, "top-ten"},
                              {Screen::FishingResultsPopupUI, ShowFind, "find"},
                              {Screen::TicketExpiredUI, ShowTicketOver},
                              {Screen::TournamentPrizeClaimUI, ShowPrize},
                              {Screen::TournamentPrizeClaimUI, ShowConsolation, "consolation"}};
}  // namespace
