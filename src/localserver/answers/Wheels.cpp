#include "localserver/answers/Wheels.h"

#include "base/Random.h"
#include "localserver/Newcomers.h"
#include "localserver/Odds.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "model/player/InventoryDataFactory.h"
#include "model/requests/Message.h"

using namespace RollRoulettePrize;

namespace {
// Of one to five stars. The mines' finer prizes are gems and coins, those of the races are clothes.
constexpr int oddsInMines[] = {700, 240, 50, 8, 2}, oddsAtRaces[] = {520, 280, 140, 50, 10};

RewardLevel DrawLevel(PrizePoolType pool) {
    const auto& odds = pool == PrizePoolType::Mining ? oddsInMines : oddsAtRaces;
    return RewardLevel(DrawByOdds(odds) - odds + 1);
}

CollectableData StackOf(InventoryKey key, int amount) {
    return {key.blockType, std::int16_t(amount), key.itemType, InventoryDataFactory::SpawnFor(key)};
}

WheelPrize PrizeOf(const RoulettePrize& drawn, PrizePoolType pool, RewardLevel level) {
    WheelPrize prize{level, RewardType::Item, drawn.amount};
    switch (drawn.category) {
        case RoulettePrizeCategory::Gem: prize.type = RewardType::Gem; break;
        case RoulettePrizeCategory::RediDore: prize.type = RewardType::RediDore; break;
        case RoulettePrizeCategory::VIP: prize.type = RewardType::VIP; break;
        case RoulettePrizeCategory::MainPrize:
            prize.item = StackOf(InventoryKey(GetCurrentMainPrize(pool).prize), drawn.amount);
            break;
        default: prize.item = StackOf(drawn.ik, drawn.amount);
    }
    return prize;
}

// Players shouldn't win what they have no room for, such as a second grand prize: rather something with fewer stars.
std::optional<WheelPrize> Draw(const PlayerData& player, PrizePoolType pool, RewardLevel level) {
    std::vector<WheelPrize> fitting, others;
    for (const RoulettePrize& each : GetPrizeListingForSector(pool, level)) {
        WheelPrize prize = PrizeOf(each, pool, level);
        if (prize.item && prize.item->blockType == BlockType::None) continue;
        prize.isStackFull = prize.item && player.CanPlayerPick(*prize.item) != PickUpResult::All;
        (prize.isStackFull ? others : fitting).push_back(prize);
    }
    if (fitting.empty() && level > RewardLevel::OneStar) return Draw(player, pool, RewardLevel(int(level) - 1));
    const std::vector<WheelPrize>& prizes = fitting.empty() ? others : fitting;
    if (prizes.empty()) return std::nullopt;
    return prizes[std::size_t(Random::Range(0, int(prizes.size())))];
}
}  // namespace

void SpinWheel(Session& session, const BSONObject& request, PrizePoolType pool, BlockType token) {
    Account& account = *session.account;
    const InventoryKey key(token);
    const bool canSpin = account.record.GetCount(key) > 0 && account.record.HasFreeSlots(1);
    const auto prize = canSpin ? Draw(account.record, pool, DrawLevel(pool)) : std::nullopt;
    BSONObject answer = Message(request["ID"].stringValue());
    if (!prize) {
        answer.Set(NetStrings::Success, false);
        return session.Send(answer);
    }
    account.Remove(key);
    prize->GiveTo(account.record);
    account.isChanged = true;
    prize->AddTo(answer);
    session.Send(answer);
}

// --- The wheel in the mines

namespace {
void AnswerMiningWheel(Session& session, const BSONObject& request) {
    SpinWheel(session, request, PrizePoolType::Mining, BlockType::ConsumableMiningToken);
}

void AnswerTokens(Session& session, const BSONObject&) {
    PlayerData& player = session.account->record;
    const InventoryKey token(BlockType::ConsumableMiningToken);
    const bool isBought = player.CanPlayerPick(token, MiningTokens::amount) == PickUpResult::All &&
                          player.UseGemsIfPossible(MiningTokens::price) == UseResult::Success;
    if (isBought) session.account->Add(token, MiningTokens::amount);
    session.Send(Message("BuyRouletteTokens").Add(NetStrings::Success, isBought));
}

const Gifts gifts{{BlockType::ConsumableMiningToken, 3}};
const RequestTable ENTRY{{"SMiningR", AnswerMiningWheel}, {"BuyRouletteTokens", AnswerTokens}};
}  // namespace
