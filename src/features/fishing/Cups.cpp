// The server's messages about the cups, and the countdown of the player's ticket below the chat.
#include "features/fishing/Cups.h"

#include "base/Log.h"
#include "client/avatar/Player.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/popups/Ask.h"
#include "features/chat/Chat.h"
#include "features/fishing/Attempt.h"
#include "model/config/rules/Minigames.h"
#include "model/config/text/TextManager.h"
#include "model/data/FishingTournamentRules.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/MinigameRequests.h"
#include "model/requests/NetStrings.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

using namespace MessageReading;
using namespace FishingTournamentRules;
using Cup = FishingTournamentType;

namespace {
Cup CupOf(const BSONObject& message) {
    return Checked(message, NetStrings::fishingTournamentType, Cup::END_OF_THE_ENUM);
}

void HandleFacts(const BSONObject& message) {
    nextCacheReloadTimeTicks =
        IsFishingTournamentRunning() ? GetCurrentTournamentEndTimeTicks() : GetNextTournamentStartTimeTicks();
    using namespace NetStrings;
    const auto take = [&](const char* key, auto& into, auto read) {
        if (const BSONValue* value = message.Find(key)) into = (value->*read)();
    };
    take(fishingTournamentRules, tournamentRules, &BSONValue::int64ListValue);
    take(fishingTournamentFees, tournamentFees, &BSONValue::int32ListValue);
    take(fishingTournamentDurations, tournamentDurations, &BSONValue::int32ListValue);
    take(fishingTournamentWinners, tournamentWinners, &BSONValue::stringListValue);
    if (const BSONValue* all = message.Find(fishingTournamentPrizes)) {
        const BSONObject prizes(*all);
        for (std::size_t i = 0; i < tournamentPrizes.size(); i++)
            if (const BSONValue* own = prizes.Find("P" + std::to_string(i)))
                tournamentPrizes[i] = own->int32ListValue();
    }
    Cups::RefreshBoard();
    if (SessionState::world && Me().currentWorldType == WorldType::VantoraStation && tournamentWinners &&
        tournamentWinners->size() == 3)
        Fishing::SetFishTournamentTrophyText((*tournamentWinners)[0], (*tournamentWinners)[1], (*tournamentWinners)[2]);
}

// --- Tickets

void HandleTicket(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    const Cup cup = CupOf(message);
    PlayerData& me = Me();
    const bool isNewTry = me.GetFishingTournamentClaimPending();
    const bool hasTicket =
        message.ContainsKey(NetStrings::Timestamp) && message.ContainsKey(NetStrings::fishingTournamentRules);
    if (hasTicket)  // even a refusal may name a ticket that is still valid
        me.SetFishingTournamentData(message[NetStrings::fishingTournamentRules].int64Value(),
                                    message[NetStrings::Timestamp].int64Value());
    if (!hasTicket || !Get(message, NetStrings::Success, false) || !me.IsFishingTournamentDataValid())
        return TellWhyNot("OOPS", Text(Get(message, NetStrings::ErrorReason, std::string("UNKNOWN_ERROR"))));
    me.UseRediDoresIfPossible(Get(message, NetStrings::RediDoreAmount, 0));
    const GameplayUI* hud = ControllerHelper::gameplayUI;
    if (hud && hud->chatControl) hud->chatControl->ShowEventCountdownBG(true);
    (isNewTry ? NimbusAnalyticsHelper::TrackFishingTournamentReEntry
              : NimbusAnalyticsHelper::TrackFishingTournamentEntry)(cup);
    Cups::ShowTicketBought(cup);
}

void HandleTicketOver(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    if (!message.ContainsKey(NetStrings::fishingTournamentType)) return LogInfo("Invalid entry keys");
    Cups::Score score{.cup = CupOf(message), .place = Get(message, NetStrings::fishingTournamentStanding, -1)};
    if (const BSONValue* sums = message.Find(NetStrings::fishingTournamentStandingsDoubleValues)) {
        score.weight = Get(BSONObject(*sums), "0", -1.0);
        score.best = Get(BSONObject(*sums), "1", -1.0);
    }
    if (score.weight < 0) return LogInfo("Invalid entry values: rank: {}, score: {}", score.place, score.weight);
    Cups::ShowTicketOver(score);
}

// --- The prize

void HandlePrize(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    PlayerData& me = Me();
    const bool hasTrophy = message.ContainsKey(NetStrings::InventoryKey);
    if (!Get(message, NetStrings::Success, false)) {
        const std::string reason = Get(message, NetStrings::ErrorReason, std::string("UNKNOWN_ERROR"));
        const std::string name = hasTrophy ? TextManager::GetBlockTypeOrSeedName(Item(message)) : "";
        return TellWhyNot("OOPS", Text(reason, {name}));
    }
    if (!message.ContainsKey(NetStrings::fishingTournamentType)) return;  // already claimed
    Cups::Prize prize{.cup = CupOf(message),
                      .place = Get(message, NetStrings::fishingTournamentStanding, -1),
                      .gems = Get(message, NetStrings::GemAmount, 0)};
    if (hasTrophy) {
        prize.trophy = Item(message);
        prize.record = RecordIfAny(message);
        me.AddItemToInventory(prize.trophy, 1, prize.record);
    }
    if (prize.gems > 0) {
        me.AddGems(prize.gems);
        MetriskAnalytics::TrackGemClaim("fishingTournamentPrize", prize.gems);
    }
    me.ClearFishingTournamentClaimPending();
    Cups::RefreshBoard();
    Cups::ShowPrize(std::move(prize));
}

const MessageTable ENTRY{{"FtGP", Needs::Nothing, HandleFacts},
                         {"FtJ", Needs::Nothing, HandleTicket},
                         {"FtEo", Needs::Nothing, HandleTicketOver},
                         {"FtCP", Needs::Nothing, HandlePrize}};
}  // namespace

std::optional<Cups::Terms> Cups::TermsOf(FishingTournamentType cup) {
    const auto i = std::size_t(cup);
    const auto has = [i](const auto& list) { return list && i < list->size(); };
    if (!has(tournamentRules) || !has(tournamentFees) || !has(tournamentDurations)) return std::nullopt;
    return Terms{(*tournamentRules)[i], (*tournamentFees)[i], (*tournamentDurations)[i],
                 tournamentPrizes.at(i).value_or(std::vector<std::int32_t>())};
}

// The ticket's countdown has ended. The fish on the hook no longer counts.
void StaticPlayer::OnTournamentTicketExpired() {
    if (!StaticPlayer::playerData) return;
    Me().currentFishingCupRules = 0;
    if (const Player* angler = LocalAvatar(); angler && angler->IsFishing()) {
        OutgoingMessages::SendStopMiniGameMessage(MiniGameType::Fishing, MiniGameActionResult::Cancelled);
        Attempt::Mine().End();
    }
    if (LoadingScreenController::IsLoading()) return;
    OutgoingMessages::SendGetFishingEntryOverInfo();
    LoadingScreenController::ShowLoading(Text("LOADING_YOUR_RESULT"), {.fullScreen = false});
}
