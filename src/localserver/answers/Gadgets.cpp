// Diplomas, radios, the wishing well and the sword in the stone.
#include "base/Random.h"
#include "localserver/Allowance.h"
#include "localserver/Gains.h"
#include "localserver/Newcomers.h"
#include "localserver/Odds.h"
#include "localserver/Portrait.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/Speech.h"
#include "model/config/Limits.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlayerRules.h"
#include "model/data/Prizes.h"
#include "model/items/Machines.h"
#include "model/items/SmallRecords.h"
#include "model/player/AchievementState.h"
#include "model/requests/ChatNews.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"

namespace {
void AnswerDiploma(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    World& world = session.room->world;
    auto* diploma = As<DiplomaData>(world.GetWorldItemData(p));
    const int wanted = request[NetStrings::AchievementType].int32Value();
    const PlayerData& player = session.account->record;
    const bool isOne = wanted > 0 && wanted < AchievementState::count;
    const int stars = isOne ? player.achievementState.GetCurrentAchievementCompletionLevel(Achievement(wanted)) : 0;
    if (!diploma || !session.Reaches(p, 3) || !world.DoesPlayerHaveRightToModifyItemData(p, &player) ||
        (wanted != 0 && stars == 0))
        return session.SendItem(p);
    diploma->achievementType = wanted;
    diploma->stars = stars;
    diploma->playerName = wanted == 0 ? "" : Portrait::NameOf(*session.account);
    session.room->TellItem(p);
}

// Radio reaches everybody and costs nothing, so players must pause between messages. The network may shorten a pause.
struct Airtime {
    Allowance words{1, ConfigData::minTimeBetweenFRQMessages - 2};
};

void AnswerRadio(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    const auto* radio = As<IFrequencyItem>(session.room->world.GetWorldItemData(p));
    if (!radio || !session.Reaches(p, ConfigData::worldItemUpdateMaxRange) ||
        radio->frequency != request["FRQ"].int32Value() ||
        !ConfigData::HasReachedLevel(session.account->record, ConfigData::frqMessageExperienceLevelLimit))
        return;
    const std::string text = Speech::Of(session, request, NetStrings::message);
    if (text.empty() || !session.server.Of<Airtime>().words.Use(session.account->id)) return;
    const ChatLine line{ChannelTypes::FRQ_MESSAGE,
                        Portrait::NameOf(*session.account),
                        session.account->id,
                        std::to_string(radio->frequency),
                        text,
                        BrindleTime::Get()};
    session.server.SendToAll(Message("FRQM").Add("CmB", Message(line)), &session);
}

// --- The well gives back nothing, or more than it got

struct Prize {
    int permille, coins, effect;
};
constexpr Prize prizes[] = {{761, 0, 1}, {150, 2, 1}, {50, 3, 2}, {20, 5, 3},
                            {10, 10, 4}, {6, 20, 5},  {2, 50, 6}, {1, 100, 7}};

constexpr int CoinsBackForThousand() {
    int coins = 0;
    for (const Prize& prize : prizes) coins += prize.permille * prize.coins;
    return coins;
}
static_assert(CoinsBackForThousand() < 1000, "anybody can own a well: it must not make coins");

void AnswerCoin(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    auto* well = As<IChange>(session.room->world.GetWorldItemData(p));
    const InventoryKey key = InventoryKey::IntToInventoryKey(request[NetStrings::InventoryKey].int32Value());
    PlayerData& player = session.account->record;
    const bool isTaken = well && well->blockType == BlockType::FantasyWell && session.Reaches(p, 3) &&
                         request[NetStrings::RediDoreAmount].int32Value() == 1 &&
                         well->IsFree(BrindleTime::Get().ticks) &&
                         player.UseRediDoresIfPossible(1) == UseResult::Success;
    Message answer("DBC");
    answer.Add("U", player.playerId)
        .Add(NetStrings::InventoryKey, InventoryKey::InventoryKeyToInt(key))
        .Add(p)
        .Add(NetStrings::Success, isTaken);
    if (!isTaken) return session.Send(answer.Add(NetStrings::RediDoreAmount, 1));
    well->Activate(BrindleTime::Get().ticks);
    const Prize prize = *DrawByOdds(prizes, &Prize::permille);
    player.AddRediDores(prize.coins);
    session.account->isChanged = true;
    if (prize.coins > 0) CountDeed(session, {ExtraArgsType::WellWin});
    session.room->isChanged = true;
    session.room->SendToAll(answer.Add(NetStrings::RediDoreAmount, prize.coins).Add(NetStrings::Count, prize.effect));
}

void AnswerSword(Session& session, const BSONObject& request) {
    constexpr int luckyPercent = 10;
    const int experience = Prizes::WithClanBonus(session.account->record, 50);
    const Vector2i p = session.TileIn(request);
    auto* stone = As<IChange>(session.room->world.GetWorldItemData(p));
    const std::int64_t now = BrindleTime::Get().ticks;
    if (!stone || stone->blockType != BlockType::FantasySwordInStone || !session.Reaches(p, 3) || !stone->IsFree(now) ||
        !session.room->world.DoesPlayerHaveRightToModifyItemData(p, &session.account->record))
        return;
    stone->Activate(now);
    const BlockType type = ConfigData::GetPrizeBlockTypeByChangeBlock(stone->blockType);
    const CollectableData sword(type, 1, InventoryKey(type).itemType);
    const bool isPulled = Random::Range(0, 100) < luckyPercent && session.account->Take(sword) == 1;
    if (isPulled) GiveExperience(session, experience, Told::ByAnswer);
    session.room->SendToAll(Message("PullSwordInStone")
                                .Add(NetStrings::Success, isPulled)
                                .Add("U", session.account->id)
                                .Add(p)
                                .AddIf(isPulled, NetStrings::CollectableData, sword.GetAsBSON())
                                .AddIf(isPulled, "XP", experience));
    session.room->TellItem(p);
}

const Gifts ENTRY{{BlockType::Sign, 5},         {BlockType::ArrowSign, 3},   {BlockType::HelloBot, 1},
                  {BlockType::AmateurRadio, 1}, {BlockType::FantasyWell, 1}, {BlockType::Diploma, 1}};

const RequestTable ENTRY{
    {"UpdateDip", AnswerDiploma}, {"FRQM", AnswerRadio}, {"DBC", AnswerCoin}, {"PullSwordInStone", AnswerSword}};
}  // namespace
