// Screens about an item, a level or a world.
#include "app/script/ScreenSample.h"
#include "client/ui/hud/WorldTimeLeftBarUI.h"
#include "client/ui/items/ItemInfoUI.h"
#include "features/enemies/Enemies.h"
#include "features/rewards/Rewards.h"
#include "features/worlds/Worlds.h"
#include "model/config/EnemyTypes.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"

namespace {
// clang-format off
const ScreenSample ENTRY[] = {
    {Screen::ItemInfoUI, [] { ItemInfoUI::SetItemInfoValues(InventoryKey(BlockType::WeaponShortSword), false, 0); }, "weapon"},
    {Screen::ItemInfoUI, [] { ItemInfoUI::SetItemInfoValues(InventoryKey(BlockType::GreyBrick), false, 0); }, "block"},
    {Screen::LevelUpUI, [] {  // with as many rewards as a level can bring
        StaticPlayer::playerData->xpLevel = 10;
        StaticPlayer::playerData->lastLevelClaim = 9;
        LevelUpUI::SetLevelUpUIValues(LevelUpUI::LevelUpType::PlayerLevel, 0);
    }, "player"},
    {Screen::LevelUpUI, [] {
        StaticPlayer::playerData->clanId = 77;
        StaticPlayer::playerData->clanMemberRank = ClanMemberRank::Leader;
        StaticPlayer::playerData->clanName = "Stone Owls";
        StaticPlayer::playerData->clanTag = "OWL";
        StaticPlayer::playerData->currentClanLevel = 10;
        LevelUpUI::SetLevelUpUIValues(LevelUpUI::LevelUpType::ClanLevel, 0);
    }, "clan"},
    {Screen::WorldTimeLeftBarUI, [] {
        const DateTime now = BrindleTime::Get();
        WorldTimeLeftBarUI::SetWorldTimeLeftBarValues(Text("TIME_LEFT_PREFIX"), now.AddSeconds(-20), now.AddSeconds(40));
    }},
    {Screen::BossHealthBarUI, [] { BossHealthBar::SetBossHealthBarValues(AIEnemyType::LaboratoryBoss, 40000, 24000); }},
    {Screen::WorldHologramUI, [] { WorldHologramUI::SetWorldHologramUIValues(BlockType::WorldHologram); }, "own"},
    {Screen::WorldHologramUI, [] { WorldHologramUI::SetWorldHologramUIValues(BlockType::WOTWWorldsProp); }, "week"},
};
// clang-format on
}  // namespace
