// Items placed next to the avatar, with as much in them as players may meet. Without a world they show nothing.
#include "app/script/ScreenSample.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/items/PlacedItemUI.h"
#include "client/world/WorldController.h"
#include "features/locks/Locks.h"
#include "features/machines/Machines.h"
#include "model/config/rules/Prices.h"
#include "model/items/Containers.h"
#include "model/items/Locks.h"
#include "model/items/Machines.h"
#include "model/items/Portals.h"
#include "model/items/Signs.h"
#include "model/items/SmallRecords.h"
#include "model/items/Spawners.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerIdName.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"
#include "model/world/World.h"

using enum BlockType;

namespace {
template <class Record = WorldItemBase>
void Show(
    Screen screen, BlockType type, void (*fill)(Record&) = [](Record&) {}) {
    WorldController* controller = ControllerHelper::worldController;
    if (!controller || !controller->player || !controller->world) return;
    World& world = *controller->world;
    const Vector2i p = controller->player->GetPlayerMapPoint() + Vector2i{1, 0};
    const PlayerIdName owner{StaticPlayer::playerData->playerId, StaticPlayer::theRealPlayername};
    world.SetBlock(None, p);
    world.SetBlock(type, p, LayerType::Block, {owner.playerId, owner.playerName});
    if (auto* record = As<Record>(world.GetWorldItemData(p))) fill(*record);
    if (auto* lock = As<LockData>(world.GetWorldItemData(p))) lock->playerWhoOwnsLockId = owner.playerId;
    PlacedItemUI::Open(screen, p);
}

void ShowGate(BlockType gate, int seconds = 0) {
    WorldController* controller = ControllerHelper::worldController;
    if (!controller || !controller->player || !controller->world) return;
    const Vector2i p = controller->player->GetPlayerMapPoint() + Vector2i{2, 0};  // farther away, as it stays there
    controller->world->SetBlock(None, p, LayerType::Wiring);
    controller->world->SetBlock(gate, p, LayerType::Wiring);
    if (seconds > 0) {
        auto timer = WiringItem::Make(gate);
        timer->SetDurationInSeconds(seconds);
        timer->SetOffDurationInSeconds(2 * seconds);
        controller->world->WiringItemBaseUpdate(p, std::move(timer));
    }
    PlacedItemUI::Open(Screen::ItemTimerUI, p);
}

const std::string longText =
    "Welcome to the harbour! Please mind the lava, feed the cats 🐱🐱 and leave the chests to those who filled them. 😀😀😀";

void FillBook(IGuestBook& book) {
    for (int i = 0; i < 20; i++) {
        book.playerIds.push_back("visitor" + std::to_string(i));
        book.messages.push_back(i % 3 == 0 ? longText : "What a lovely place!");
        book.timestamps.push_back((BrindleTime::Get() - TimeSpan{TimeSpan::ticksPerHour * 7 * i}).ticks);
        book.approved.push_back(i % 4 != 0);
    }
}
void FillRights(LockData& lock) {
    for (int i = 0; i < 50; i++)
        lock.playersWhoHaveAccessToLock.push_back("friend" + std::to_string(i) + ";FRIEND-NUMBER-" + std::to_string(i));
}

void FillChest(IStorage& chest) {
    for (int i = 0; i < 15; i++) chest.slots.push_back({InventoryKey(BlockType(int(SoilBlock) + 7 * i)), 120});
}
void FillDonations(IDonationBox& box) {
    for (const BlockType given : {Rose, HatCapRed, Marble})
        box.slots.push_back({InventoryKey(given), 12, nullptr, "visitor"});
}

template <BlockType item, int hours>
void Work(MachineData& machine) {
    machine.itemInWork = item;
    machine.startTimeInTicks = (BrindleTime::Get() - TimeSpan::FromHours(hours)).ticks;
}

const ScreenSample ENTRY[] = {
    {Screen::ItemStorageUI, [] { Show<IStorage>(Screen::ItemStorageUI, QuantumSafe, FillChest); }},
    {Screen::ItemStorageUI, [] { Show(Screen::ItemStorageUI, SmallChest); }, "empty"},
    {Screen::ItemGiftBoxUI,
     [] {
         Show<IGiftBox>(Screen::ItemGiftBoxUI, GiftBox,
                        [](IGiftBox& box) { box.AddItemToGiftBox(InventoryKey(Rose), 120, nullptr); });
     }},
    {Screen::ItemDisplayBlockUI,
     [] {
         Show<IDisplay>(Screen::ItemDisplayBlockUI, DisplayBlock, [](IDisplay& display) {
             display.AddItemToDisplay(InventoryKey(HatCapRed), nullptr);
             display.text = longText;
         });
     }},
    {Screen::ItemMannequinUI, [] { Show(Screen::ItemMannequinUI, Mannequin); }},
    {Screen::ItemDonationBoxUI, [] { Show<IDonationBox>(Screen::ItemDonationBoxUI, DonationBox, FillDonations); }},
    {Screen::ItemDoorUI, [] { Show(Screen::ItemDoorUI, ScifiDoor); }},
    {Screen::ItemDoorLevelVIPUI, [] { Show(Screen::ItemDoorLevelVIPUI, DoorLevelVIP); }},
    {Screen::PortalMenuUI,
     [] {
         Show<IPortal>(Screen::PortalMenuUI, PortalPassword, [](IPortal& portal) { portal.targetWorldID = "MEADOW"; });
     }},
    {Screen::ItemRuleUI, [] { Show(Screen::ItemRuleUI, RuleBot); }},
    {Screen::ItemRuleUI, [] { Show(Screen::ItemRuleUI, RuleBotWeapon); }, "weapon"},
    {Screen::ItemRuleUI, [] { Show(Screen::ItemRuleUI, RuleBotMount); }, "mount"},
    {Screen::ItemLockSmallUI, [] { Show<LockData>(Screen::ItemLockSmallUI, LockBattle, FillRights); }},
    {Screen::ItemLockWorldUI, [] { Show<LockData>(Screen::ItemLockWorldUI, LockWorldBattle, FillRights); }},
    {Screen::ItemLockWorldUI, [] { Show(Screen::ItemLockWorldUI, LockWorldNoob); }, "beginner"},
    {Screen::ItemLockWorldUI, [] { Show(Screen::ItemLockWorldUI, LockClan); }, "clan"},
    {Screen::LockRightsUI, [] { Show<LockData>(Screen::LockRightsUI, LockWorld, FillRights); }},
    {Screen::LockBanKickUI, [] { Show(Screen::LockBanKickUI, LockWorld); }},
    {Screen::CompressWorldLockUI,
     [] { CompressWorldLockUI::SetCompressWorldLockUIValues(InventoryKey(LockWorld), true); }},
    {Screen::ClaimReplicatorItemUI,
     [] {
         ShowCrafted({.result = InventoryKey(HatHelmetVisorPWR),
                      .pieces = std::vector(220, InventoryKey(ShardGreen)),
                      .before = InventoryKey(BlueprintHatHelmetVisorPWR)});
     }},
    {Screen::ConvertItemsUI, [] { ConvertItemsUI::SetConvertItemsUIValues(InventoryKey(ShardGreen), 10); }},
    {Screen::ItemSignUI, [] { Show<ISign>(Screen::ItemSignUI, Sign, [](ISign& sign) { sign.text = longText; }); }},
    {Screen::ItemSignSwitchableUI, [] { Show(Screen::ItemSignSwitchableUI, SignSwitchableTextWooden); }},
    {Screen::ItemRandomSignUI,
     [] {
         Show<IRandomSign>(Screen::ItemRandomSignUI, GreenParrot, [](IRandomSign& bird) { bird.text = {longText}; });
     }},
    {Screen::ItemArrowSignUI, [] { Show(Screen::ItemArrowSignUI, ArrowSign); }},
    {Screen::ItemArrowSignUI, [] { Show(Screen::ItemArrowSignUI, SewerPipeRusty); }, "pipe"},
    {Screen::ItemAmateurRadioUI,
     [] {
         Show<IFrequencyItem>(Screen::ItemAmateurRadioUI, AmateurRadio,
                              [](IFrequencyItem& radio) { radio.frequency = 955; });
     }},
    {Screen::ItemDiplomaUI,
     [] {
         Show<DiplomaData>(Screen::ItemDiplomaUI, Diploma, [](DiplomaData& diploma) {
             diploma.achievementType = 3;
             diploma.stars = 1;
             diploma.playerName = "BEN";
         });
     }},
    {Screen::ItemWiringTriggerUI, [] { Show(Screen::ItemWiringTriggerUI, WiringTriggerLever); }},
    {Screen::ItemWiringTriggerCustomUI,
     [] { Show(Screen::ItemWiringTriggerCustomUI, WiringTriggerPressurePadCustom); }},
    {Screen::ItemWiringTriggerPuzzleUI, [] { Show(Screen::ItemWiringTriggerPuzzleUI, WiringTriggerPuzzleLoreLight); }},
    {Screen::ItemTimerUI, [] { ShowGate(WiringLogicGateTIMER); }},
    {Screen::ItemTimerUI, [] { ShowGate(WiringLogicGateTIMER, 3700); }, "set"},
    {Screen::ItemTrapUI, [] { Show(Screen::ItemTrapUI, FireTrap); }},
    {Screen::ItemMetalFanUI, [] { Show(Screen::ItemMetalFanUI, HugeMetalFanRed); }},
    {Screen::ItemDisappearingBlockUI, [] { Show(Screen::ItemDisappearingBlockUI, TrapdoorWired); }},
    {Screen::ItemGravityModifierUI, [] { Show(Screen::ItemGravityModifierUI, GravityModifier); }},
    {Screen::ItemMusicUI, [] { Show(Screen::ItemMusicUI, Gramophone); }},
    {Screen::BlockSpawnerUI, [] { Show(Screen::BlockSpawnerUI, CheckPointSpawner); }},
    {Screen::AIEnemySpawnerUI,
     [] {
         Show<IAIEnemySpawner>(Screen::AIEnemySpawnerUI, AIEnemySpawnerBasic, [](IAIEnemySpawner& spawner) {
             spawner.possibleAIEnemyTypes = {2, 15};
             spawner.aiEnemyTypesShuffleBagValue = {3, 1};
             spawner.aiEnemyDirections = {0, 4};
         });
     }},
    {Screen::ColorOMatUI, [] { Show(Screen::ColorOMatUI, ColorOMat); }},
    {Screen::ColorOMatUI,
     [] {
         Show<IColorOMat>(Screen::ColorOMatUI, ColorOMat, [](IColorOMat& mixer) {
             mixer.itemInWork = ConfigData::GetColorOMatBlocks().at(3);
             mixer.itemCount = 40;
             mixer.startTimeInTicks = (BrindleTime::Get() - TimeSpan::FromHours(2)).ticks;
         });
     },
     "busy"},
    {Screen::FFMUI, [] { Show(Screen::FFMUI, FAMFoodMachine); }},
    {Screen::FFMUI, [] { Show<MachineData>(Screen::FFMUI, FAMFoodMachine, Work<FAMFoodCandyPurple, 1>); }, "busy"},
    {Screen::FFMUI, [] { Show<MachineData>(Screen::FFMUI, MagicCauldron, Work<PotionHealing, 900>); }, "done"},
    {Screen::FAMEvolveratorUI, [] { Show(Screen::FAMEvolveratorUI, FAMEvolverator); }},
    {Screen::FAMEvolveratorUI,
     [] { Show<MachineData>(Screen::FAMEvolveratorUI, FAMEvolverator, Work<FamiliarGremlin4A, 2>); }, "busy"},
    {Screen::ItemRecyclerUI,
     [] { Show<IRecycler>(Screen::ItemRecyclerUI, RecyclerBasic, [](IRecycler& r) { r.recycledPoints = 140; }); }},
    {Screen::ItemGuestBookUI, [] { Show<IGuestBook>(Screen::ItemGuestBookUI, GuestBook, FillBook); }},
    {Screen::ItemGuestBookLockUI, [] { Show(Screen::ItemGuestBookLockUI, GuestBook); }},
    {Screen::ItemBattleBarrierUI, [] { Show(Screen::ItemBattleBarrierUI, BattleBarrierBasic); }},
    {Screen::ItemScoreBoardUI, [] { Show(Screen::ItemScoreBoardUI, BattleScoreBoard); }},
    {Screen::ItemDeathCounterUI, [] { Show(Screen::ItemDeathCounterUI, DeathCounter); }},
    {Screen::RightsStartBattleUI, [] { Show(Screen::RightsStartBattleUI, LockWorldBattle); }},
    {Screen::TutorialBotMenuUI, [] { Show(Screen::TutorialBotMenuUI, TutorialBot); }},
};
}  // namespace
