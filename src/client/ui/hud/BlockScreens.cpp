// The blocks whose bubble leads to a screen.
#include "client/ui/hud/BlockUse.h"
#include "client/ui/items/PlacedItemUI.h"
#include "features/auctions/Auctions.h"
#include "features/containers/Containers.h"
#include "features/contest/Contest.h"
#include "features/races/Races.h"
#include "features/rewards/Rewards.h"
#include "features/vendors/Vendors.h"
#include "features/worlds/Worlds.h"
#include "model/config/Limits.h"
#include "model/config/rules/PlayerRules.h"
#include "model/items/Containers.h"

using namespace BlockUse;
using enum BlockType;

namespace {
// --- Without a question

const BlockButton plainOnes[] = {
    {{Replicator}, {.picture = "Machine", .screen = Screen::ItemReplicatorUI}},
    {{FishingRecycler}, {.picture = "Machine", .screen = Screen::FishingRecyclerUI}},
    {{FishingGearStation}, {.picture = "Machine", .screen = Screen::ItemFishingGearUI}},
    {{FishingRodUpgradeStation}, {.picture = "Activate", .screen = Screen::FishingRodUpgradeStationUI}},
    {{FishingScoreBoard}, {.picture = "Board", .screen = Screen::FishingTournamentUI}},
    {{BattleScoreBoard}, {.picture = "Board", .screen = Screen::BattleScoreBoardResultsUI}},
    {{BattleScoreBoardFaction}, {.picture = "Board", .screen = Screen::BattleScoreBoardFactionResultsUI}},
    {{ClanTotem}, {.picture = "Flag", .isShown = IsInOwnClansWorld, .screen = Screen::ClanTotemUI}},
    {{MiningWheelOfFortune}, {.picture = "Wheel", .screen = Screen::MiningRouletteUI}},
    {{JetRaceMysteryChest}, {.picture = "Gift", .screen = Screen::JetRaceRouletteUI}},
    {{BestSetPhotoBooth}, {.picture = "Camera", .screen = Screen::TheBestSetUI}},
    {{MiningCartClaim}, {.picture = "Heart", .isOnlyForOwners = true}},
};

void PrepareScoreBoard(Vector2i mapPoint) { ScoreBoardResultsUI::mapPoint = mapPoint; }
void PrepareAltar(Vector2i mapPoint) { VendorUI::SetVendorUIValues(mapPoint, nullptr, BlockAt(mapPoint)); }
void PrepareAuctionHouse(Vector2i mapPoint) { AuctionHouseUI::currentMapPoint = mapPoint; }
void PrepareHologram(Vector2i mapPoint) { WorldHologramUI::SetWorldHologramUIValues(BlockAt(mapPoint)); }
void PrepareSafe(Vector2i mapPoint) { ItemSafeBoxUI::currentMapPoint = mapPoint; }
void PrepareHallOfFame(Vector2i) { TheBestSetHallOfFameUI::SetTheBestSetHallOfFameUIValues(); }

const BlockButton preparedOnes[] = {
    {{ScoreBoard}, {.picture = "Board", .screen = Screen::ScoreBoardResultsUI, .prepare = PrepareScoreBoard}},
    {{DemonAltar, OldAltar, SuperHeroAltar}, {.picture = "Altar", .screen = Screen::VendorUI, .prepare = PrepareAltar}},
    {{VAETerminal}, {.picture = "Machine", .screen = Screen::AuctionHouseUI, .prepare = PrepareAuctionHouse}},
    {{WorldHologram, FavouriteWorldsProp, WOTWWorldsProp},
     {.picture = "Globe", .screen = Screen::WorldHologramUI, .prepare = PrepareHologram}},
    {{SafeBox}, {.picture = "Safe", .screen = Screen::ItemSafeBoxUI, .prepare = PrepareSafe}},
    {{BestSetHallOfFameProp},
     {.picture = "Trophy", .screen = Screen::TheBestSetHallOfFameUI, .prepare = PrepareHallOfFame}},
};

// --- Under a condition

bool ShowTrophy(Vector2i mapPoint) {
    TheBestSetTrophyUI::trophyData = CurrentWorld().GetWorldItemData(mapPoint);
    if (TheBestSetTrophyUI::trophyData) Open(Screen::TheBestSetTrophyUI);
    return true;
}
const BlockButton trophy{{BestSetTrophy},
                         {.picture = "Trophy", .tap = ShowTrophy, .screen = Screen::TheBestSetTrophyUI}};

bool OpenBonusBox(Vector2i mapPoint) {
    DailyBonusUI::OpenBox(mapPoint);
    return true;
}
const BlockButton bonusBoxes{{BonusBox1, BonusBox2, BonusBox3, BonusBoxVIP1, BonusBoxVIP2, BonusBoxVIP3},
                             {.picture = "Gift", .tap = OpenBonusBox, .screen = Screen::DailyBonusUI}};

bool Rate(Vector2i mapPoint) {
    constexpr int level = ConfigData::worldRatingExperienceLevelLimit;
    if (!ConfigData::IsPlayerExperienceAndXPLevelHighEnough(Me().experienceLevel, Me().xpLevel, level, level))
        return Refuse(NotificationType::WorldRatingYourExperienceLevelTooLow, mapPoint);
    ItemRatingBoardUI::SetRatingBoardValues(0);
    Open(Screen::ItemRatingBoardUI);
    return true;
}
const BlockButton ratingBoard{{RatingBoard}, {.picture = "Star", .tap = Rate, .screen = Screen::ItemRatingBoardUI}};

// --- For one visitor at a time

template <Screen screen>
BlockButtonKind OneAtATime(const char* picture) {
    const auto open = [](Vector2i mapPoint) {
        PlacedItemUI::Open(screen, mapPoint, Use::Alone);
        return true;
    };
    return {.picture = picture, .tap = open, .screen = screen};
}
const BlockButton donationBoxes{{DonationBox, DonationBoxValentines}, OneAtATime<Screen::ItemDonationBoxUI>("Heart")};
const BlockButton guestBooks{{GuestBook, GuestBookAnniversary}, OneAtATime<Screen::ItemGuestBookUI>("Book")};
}  // namespace
