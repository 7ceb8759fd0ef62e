#include "model/requests/MinigameRequests.h"

#include "base/Numbers.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"

namespace {
Message Game(const char* id, MiniGameType type) { return Message(id).Add(NetStrings::MiniGameType, type); }
}  // namespace

void OutgoingMessages::SendStopMiniGameMessage(MiniGameType gameType, MiniGameActionResult result) {
    Game("MGSp", gameType).AddIf(result != MiniGameActionResult::None, NetStrings::MiniGameData, result).Queue();
}
void OutgoingMessages::SendStartArchaeologyGameMessage(InventoryKey fossil) {
    Game("MGSt", MiniGameType::Archaeology).Add(fossil).Queue();
}
void OutgoingMessages::SendArchaeologyGameActionMessage(int number) {
    Game("MGA", MiniGameType::Archaeology).Add(NetStrings::MiniGameData, number).Queue();
}

// --------------------------------------------------------------------------------------------------------- fishing

void OutgoingMessages::SendTryToFishFromMapPointMessage(Vector2i water, BlockType bait) {
    Message("TrTFFMP").Add(NetStrings::BlockType, bait).Add(water).Queue();
}
void OutgoingMessages::SendStartFishingGameMessage(Vector2i water, BlockType fish) {
    Game("MGSt", MiniGameType::Fishing).Add(water).Add(NetStrings::BlockType, fish).Queue();
}
void OutgoingMessages::SendFishingGameActionMessage(FishingState state, const FishingGauge* gauge) {
    Message action = Game("MGA", MiniGameType::Fishing)
                         .Add(NetStrings::MiniGameData, BrindleTime::Get().ticks)
                         .Add(NetStrings::LocationStatus, state);
    if (gauge && state == FishingState::FishingLimbo)
        action.Add(NetStrings::vendorIndex, Truncated<std::int32_t>(gauge->fishSizeMultiplier * 1000))
            .Add(NetStrings::IndexKey, Truncated<std::int32_t>(gauge->fishDifficultyMeter * 1000))
            .Add(NetStrings::Amount, gauge->dragAmount);
    action.Queue();
}
void OutgoingMessages::SendFishingGameExitGameMessage(FishingState state) {
    Game("MGA", MiniGameType::Fishing)
        .Add(NetStrings::MiniGameData, MiniGameActionResult::Cancelled)
        .Add(NetStrings::LocationStatus, state)
        .Queue();
}
void OutgoingMessages::SendFishOnAreaMessage() { Message("FiOnAM").Queue(); }
void OutgoingMessages::SendFishOffAreaMessage(float distance) { Message("FiOffAM").Add("FiD", distance).Queue(); }
void OutgoingMessages::SendFishRunMessage() { Message("FiRM").Queue(); }

// ------------------------------------------------------------------------------------------------------------ cups

void OutgoingMessages::SendGetFishingRecordsForIK(int fishSpecies) {
    Message("FFTR").Add(NetStrings::InventoryKey, fishSpecies).Queue();
}
void OutgoingMessages::SendGetMyFishingRecordsForTournamentUI() { Message("FgmR").Queue(); }
void OutgoingMessages::SendFishingTournamentJoin(FishingTournamentType cup) {
    Message("FtJ").Add(NetStrings::fishingTournamentType, cup).Queue();
}
void OutgoingMessages::SendGetFishingTournamentStandingsForCup(FishingTournamentType cup) {
    Message("FtSt").Add(NetStrings::fishingTournamentType, cup).Queue();
}
void OutgoingMessages::SendGetFishingTournamentPrizesAndWinners(const FishingTournamentFacts& wanted) {
    Message request("FtGP");
    request.AddIf(wanted.rules, NetStrings::fishingTournamentRules, true)
        .AddIf(wanted.entryFees, NetStrings::fishingTournamentFees, true)
        .AddIf(wanted.entryDurations, NetStrings::fishingTournamentDurations, true)
        .AddIf(wanted.prizes, NetStrings::fishingTournamentPrizes, true)
        .AddIf(wanted.winners, NetStrings::fishingTournamentWinners, true);
    if (request.Document().Count() > 1) request.Queue();
}
void OutgoingMessages::SendGetFishingEntryOverInfo() { Message("FtEo").Queue(); }
void OutgoingMessages::SendRequestFishingTournamentPrize() { Message("FtCP").Queue(); }

// ------------------------------------------------------------------------------------------------------- roulettes

void OutgoingMessages::SendSpinMiningRouletteMessage() { Message("SMiningR").Queue(); }
void OutgoingMessages::SendBuyMiningRouletteTokensMessage() { Message("BuyRouletteTokens").Queue(); }
void OutgoingMessages::SendSpinJetRaceRouletteMessage() { Message("SJetRaceR").Queue(); }
