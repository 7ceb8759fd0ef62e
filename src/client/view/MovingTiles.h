// Kinds of blocks with special animations. A test checks that each has the pictures for them.
#pragma once
#include <utility>

#include "model/config/ItemTypes.h"
#include "model/world/BlockSet.h"

namespace MovingTiles {
using enum BlockType;

// These repeat the frames of their second state.
// clang-format off
constexpr BlockSet otherStateLoops{SmallChest, Safe, Coffin, Sargophagus, Mailbox, MirrorWardrobe, Wardrobe, CheckPoint,
    GiftBox, MimicCoffin, NetherGiftBox, LabGiftBox, QuantumSafe, GiantClam, StorageForUntradeables, BloodyChest,
    SmallChestBlackGold, AlienChest, AlienPodBlue, AlienPodPurple, WiringTriggerSwitch, WiringTriggerButton,
    WiringTriggerLever, WiringTriggerPressurePad, WiringTriggerProximitySensor, Outhouse, CampingTent, ColaFridge,
    WiringTriggerButtonScifi, WiringTriggerPushButton, WiringTriggerGroundLeverWooden, WiringTriggerSwitchScifi,
    WiringTriggerPowerSwitch, WarningLight, WiringTriggerButtonStone, CheckPointFactionDark, CheckPointFactionLight,
    DonationBox, WiringTriggerPressurePadSecret, DonationBoxValentines, WiringTriggerPressurePadCustom, TinyChest};
// clang-format on

// Groups that change frames at the same moment, as they stand side by side: each contains the kinds from its leader to
// the last one.
constexpr std::pair<BlockType, BlockType> groups[] = {{Elevator, Elevator},
                                                      {NetherLavaFall, NetherLavaFall},
                                                      {AlienElevator, AlienElevator},
                                                      {PowerLift, PowerLift},
                                                      {JetRaceSpeedBoost, JetRaceSpeedBoost},
                                                      {HubSignDailyBonus1, HubSignDailyBonus3},
                                                      {HubSignDailyQuest1, HubSignDailyQuest3},
                                                      {HubSignEvents1, HubSignEvents3},
                                                      {HubSignHelp1, HubSignHelp3},
                                                      {HubSignNether1, HubSignNether3},
                                                      {HubSignWOTW1, HubSignWOTW3},
                                                      {HubSignVAE1, HubSignVAE3},
                                                      {HubSignButterfly1, HubSignButterfly3},
                                                      {HubSignFishing1, HubSignFishing2},
                                                      {HubSignClans1, HubSignClans3},
                                                      {HubSignBank1, HubSignBank3},
                                                      {HubSignPetShop1, HubSignPetShop6},
                                                      {HubSignMining1, HubSignMining6},
                                                      {HubSignBattleCards1, HubSignBattleCards9}};

// These hover, wander, rest between two plays, or roll.
constexpr std::pair<BlockSet, SpriteAnimationType> ownModes[] = {
    {{Ghost, DarkGhost}, SpriteAnimationType::Ghost},
    {{NetherFirefly, Firefly}, SpriteAnimationType::Firefly},
    {{ButterflyDaySmall, ButterflyDayLarge}, SpriteAnimationType::ButterflyDay},
    {{ButterflyNightSmall, ButterflyNightLarge}, SpriteAnimationType::ButterflyNight},
    {{Bat, Spider, BatAlbino, MiningBat, MiningSpider}, SpriteAnimationType::BasicNotLooping},
    {BlockSet{Dice}, SpriteAnimationType::Dice}};
}  // namespace MovingTiles
