#include "model/player/JetRaceFee.h"

#include "model/config/Economy.h"
#include "model/config/rules/Prices.h"
#include "model/data/EventDates.h"
#include "model/player/PlayerData.h"

std::int32_t JetRaceFee(std::int32_t raceOfTheDay) {
    const std::int32_t fee = ConfigData::GetJetRaceGemPrice(raceOfTheDay);
    const bool isOnSale = EventDates::IsEventActiveWithRunningEventsCheck(WorldRandomEventType::JetRaceDiscount);
    return isOnSale ? fee * (100 - ConfigData::jetRaceDiscountAtEvent) / 100 : fee;
}
std::int32_t FeeOfNextJetRace(const PlayerData& player) {
    return player.ShouldItBeFreeJetRace() ? 0 : JetRaceFee(player.jetRaceDailyRunsCount + 1);
}
bool CanPayNextJetRace(const PlayerData& player) {
    return player.CanStartJetRaceToday() && player.gems >= FeeOfNextJetRace(player);
}
