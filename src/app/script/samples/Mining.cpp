// What the screens of the mines show.
#include "features/mining/Mining.h"

#include "app/script/ScreenSample.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/world/SpecialWorldData.h"

namespace {
using RollRoulettePrize::PrizePoolType;

// A run that has found something, or nothing.
template <bool hasLoot>
void EndMine() {
    auto run = std::make_shared<GeneratedMineClientSpecialData>();
    run->InitializeEventData({2, 0, 4, 7, 0, 30, 200,
                              InventoryKey::InventoryKeyToInt(InventoryKey(BlockType::ConsumableMiningToken)), 1, 0, 0,
                              1400});
    if (hasLoot)
        for (const BlockType type :
             {BlockType::MiningGemSapphireTiny, BlockType::MiningGemSapphireLarge, BlockType::MiningNuggetGold,
              BlockType::MiningIngredientPocketWatch, BlockType::MiningIngredientRope})
            run->loot.emplace_back(type, 3, InventoryItemType::Consumable);
    StaticPlayer::playerData->worldClientSpecialData = run;
}

template <PrizePoolType pool, RewardLevel level>
void ShowPrizes() {
    MiningRoulettePrizeListUI::Show(pool, level);
}
const ScreenSample ENTRY[] = {
    {Screen::GeneratedMineResultsUI, EndMine<true>},
    {Screen::GeneratedMineResultsUI, EndMine<false>, "nothing"},
    {Screen::MiningRoulettePrizeListUI, ShowPrizes<PrizePoolType::Mining, RewardLevel::ThreeStar>},
    {Screen::MiningRoulettePrizeListUI, ShowPrizes<PrizePoolType::JetRace, RewardLevel::TwoStar>, "race"}};
}  // namespace
