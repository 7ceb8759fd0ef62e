// Runs through special worlds, won and lost.
#include "features/runs/Runs.h"

#include "app/script/ScreenSample.h"
#include "model/config/text/TextManager.h"

namespace {
template <class Record>
Record& Begin(std::vector<std::int32_t> figures, bool failure) {
    auto record = std::make_shared<Record>();
    record->InitializeEventData(figures);
    StaticPlayer::playerData->worldClientSpecialData = record;
    Runs::LastEnd() = {.failure = failure};
    return *record;
}

template <bool failure>
void Race() {
    auto& race = Begin<JetRaceClientSpecialData>(
        {0, 0, 554, int(BlockType::JetRaceCrestSilver), int(BlockType::JetRaceCrestGold), 1}, failure);
    constexpr std::int64_t second = TimeSpan::ticksPerSecond;
    const std::string me = StaticPlayer::playerData->playerId;
    race.playerStats = {{me, "Willowmina", "OAK", failure ? 31 * second : 97 * second, 85, 40, !failure},
                        {"b", "Ben", "", 101 * second, 60, 100, true},
                        {"c", "Cassiopeia of the Meadow", "STARS", 0, 45, 0, false},
                        {"d", "Dov", "", 44 * second, 10, 52, false}};
    race.playerStats.front().specialTokensCollected = {{BlockType::Card160Consumable, 1}};
}

template <bool failure>
void Nether() {
    auto& run = Begin<NetherWorldClientSpecialData>({384, 210, failure ? 3 : 5, 5, 12, 20, 10, 150, 250}, failure);
    run.crystalsCollected = 14;
    run.giftBoxesCollected = 6;
    run.playerStats[StaticPlayer::playerData->playerId] = {7, 1, !failure};
}

template <bool failure>
void DeepNether() {
    constexpr InventoryKey prize{BlockType::NetherCrystal, InventoryItemType::Consumable};
    Begin<DeepNetherClientSpecialData>({failure ? 7 : 24, 24, InventoryKey::InventoryKeyToInt(prize), 40, 1500},
                                       failure);
}

template <bool failure>
void Challenge() {
    Begin<HalloweenTowerClientSpecialData>({190, 300}, failure);
    const auto prize = [](BlockType type, std::int16_t amount) {
        return CollectableData(type, amount, InventoryKey(type).itemType);
    };
    shownChallenge = {.title = Text("SECRET_LAB_RESULTS"),
                      .host = "ui/runs/Doctor",
                      .leftText = Text("NO_PRIZES_COLLECTED"),
                      .rightText = Text("I_DARE_YOU_TO_RETRY"),
                      .extraInfo = Text("TIME_USED") + ":\n<#72D3EB>4min 12s</color>",
                      .prizes = {prize(BlockType::WeaponSwordPumpkinBlackTower, 1),
                                 prize(BlockType::HalloweenCandy, 25), prize(BlockType::PumpkinLantern, 3)},
                      .percentage = failure ? 38 : 100,
                      .exitExperience = 1500,
                      .experience = 840};
}

const ScreenSample ENTRY[] = {{Screen::JetRaceResultsUI, Race<false>},
                              {Screen::JetRaceResultsUI, Race<true>, "lost"},
                              {Screen::NetherWorldResultsUI, Nether<false>},
                              {Screen::NetherWorldResultsUI, Nether<true>, "lost"},
                              {Screen::NetherWorldStatsUI, Nether<false>},
                              {Screen::DeepNetherResultsUI, DeepNether<false>},
                              {Screen::DeepNetherResultsUI, DeepNether<true>, "lost"},
                              {Screen::DeepNetherStatsUI, DeepNether<true>},
                              {Screen::ChallengeResultsUI, Challenge<false>},
                              {Screen::ChallengeResultsUI, Challenge<true>, "lost"}};
}  // namespace
