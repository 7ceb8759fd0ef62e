// Requests of fishing, digging out fossils, fishing cups and roulettes. The server runs these games; the client reports
// what the player does.
#pragma once
#include "base/Vectors.h"
#include "model/config/AvatarStates.h"
#include "model/player/InventoryKey.h"

enum class FishingTournamentType : std::int32_t;
enum class MiniGameType : std::int32_t { Archaeology = 1, Fishing };
enum class MiniGameActionResult : std::int32_t {
    None,
    Cancelled,
    SuccessfulAction,
    ChangeLevel,
    InvalidAction,
    OutOfTime,
    Complete
};

namespace OutgoingMessages {
void SendStopMiniGameMessage(MiniGameType gameType, MiniGameActionResult result);

// --- Fossils
void SendStartArchaeologyGameMessage(InventoryKey fossil);
void SendArchaeologyGameActionMessage(int number);  // of the slot that was picked

// --- Fishing
void SendTryToFishFromMapPointMessage(Vector2i water, BlockType bait);
void SendStartFishingGameMessage(Vector2i water, BlockType fish);
struct FishingGauge {
    float fishSizeMultiplier = 0, fishDifficultyMeter = 0, dragAmount = 0;
};
void SendFishingGameActionMessage(FishingState state, const FishingGauge* gauge);  // null when there is no gauge yet
void SendFishingGameExitGameMessage(FishingState state);
void SendFishOnAreaMessage();
void SendFishOffAreaMessage(float distance);
void SendFishRunMessage();

// --- Fishing cups
void SendGetFishingRecordsForIK(int fishSpecies);
void SendGetMyFishingRecordsForTournamentUI();
void SendFishingTournamentJoin(FishingTournamentType cup);
void SendGetFishingTournamentStandingsForCup(FishingTournamentType cup);
struct FishingTournamentFacts {
    bool rules = false, entryFees = false, entryDurations = false, prizes = false, winners = false;
};
void SendGetFishingTournamentPrizesAndWinners(const FishingTournamentFacts& wanted);  // sends nothing if none is wanted
void SendGetFishingEntryOverInfo();
void SendRequestFishingTournamentPrize();

// --- Roulettes
void SendSpinMiningRouletteMessage();
void SendBuyMiningRouletteTokensMessage();
void SendSpinJetRaceRouletteMessage();
}  // namespace OutgoingMessages
