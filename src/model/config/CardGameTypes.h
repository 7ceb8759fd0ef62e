// Kinds and steps of matches in the card game. The numbers are sent.
#pragma once
#include <cstdint>

// Three kinds against another player, and the same three against the computer.
enum class MultiplayerMinigameType : std::int32_t {
    None,
    CardGameBasic,
    CardGameAdvanced,
    CardGameTournament,
    CardGameAIBasic,
    CardGameAIAdvanced,
    CardGameAITournament
};
enum class MultiplayerMinigameExitReason : std::int32_t {
    Unknown,
    GameOver,
    OpponentLeft,
    LocalPlayerLeft,
    LocalPlayerUnavailable,
    InvalidGameSetup,
    RequestCancelled,
    ServerError,
    Disconnected,
    Forfeit
};
// What a message of the match layer is about.
enum class MultiplayerMinigameAction : std::int32_t {
    ChallengeRequest,
    ChallengeRequestReply,
    AcceptChallengeRequest,
    CancelChallenge,
    UpdateChallenge,
    MatchmakingRequest,
    MatchmakingReject,
    MatchmakingRejectNull,
    GameRequest,
    GameRequestReply,
    AcceptGameRequest,
    ReadyToPlay,
    Cancel,
    CancelAll,
    CancelAllNull,
    StartGame,
    Move,
    EndTurn,
    WinnerSet,
    WagerPaid,
    RatingAdjusted,
    RematchRequest,
    RematchRequestReply,
    AcceptRematch,
    BodyExpression
};

namespace MultiplayerMinigameUtility {
inline constexpr const char* aiOpponent = "AI-OPPONENT";  // the computer's player id

constexpr bool IsCardGame(MultiplayerMinigameType type) {
    return type >= MultiplayerMinigameType::CardGameBasic && type <= MultiplayerMinigameType::CardGameAITournament;
}
constexpr bool IsAIGame(MultiplayerMinigameType type) {
    return type >= MultiplayerMinigameType::CardGameAIBasic && type <= MultiplayerMinigameType::CardGameAITournament;
}
constexpr bool IsBasicCardGame(MultiplayerMinigameType type) {
    return type == MultiplayerMinigameType::CardGameBasic || type == MultiplayerMinigameType::CardGameAIBasic;
}
constexpr MultiplayerMinigameType AgainstComputer(MultiplayerMinigameType type) {
    return IsAIGame(type) ? type : MultiplayerMinigameType(int(type) + 3);
}
constexpr bool IsTournamentGame(MultiplayerMinigameType type) {  // only these count for the season
    return type == MultiplayerMinigameType::CardGameTournament;
}
}  // namespace MultiplayerMinigameUtility
