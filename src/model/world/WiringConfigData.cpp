#include "model/world/WiringConfigData.h"

#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/items/Doors.h"
#include "model/items/Portals.h"
#include "model/items/Wiring.h"
#include "model/world/BlockSet.h"

namespace {
using enum BlockType;

constexpr BlockSet buttons{WiringTriggerButton, WiringTriggerButtonScifi, WiringTriggerPushButton,
                           WiringTriggerButtonStone};
constexpr BlockSet puzzleTriggers{WiringTriggerPuzzleLoreLight, WiringTriggerPuzzleLoreDark};
constexpr BlockSet triggers =
    buttons | puzzleTriggers | BlockSet{WiringTriggerSwitch,           WiringTriggerLever,
                                        WiringTriggerPressurePad,      WiringTriggerProximitySensor,
                                        WiringTriggerSwitchScifi,      WiringTriggerGroundLeverWooden,
                                        WiringTriggerPowerSwitch,      WiringTriggerPressurePadSecret,
                                        WiringTriggerPressurePadCustom};
constexpr BlockSet pressurePads{WiringTriggerPressurePad, WiringTriggerPressurePadSecret,
                                WiringTriggerPressurePadCustom};
constexpr BlockSet gatesOfTwo{WiringLogicGateAND, WiringLogicGateNAND, WiringLogicGateOR,
                              WiringLogicGateNOR, WiringLogicGateXOR,  WiringLogicGateXNOR};
constexpr BlockSet timedGates{WiringLogicGateDELAYTIMER, WiringLogicGateSIGNALHOLDER, WiringLogicGateTIMER};
constexpr BlockSet gates =
    gatesOfTwo | timedGates |
    BlockSet{WiringLogicGateNOT, WiringLogicGateRANDOMIZER, WiringLogicGateSIGNALDIVIDER, WiringLogicGateTOGGLE};

// Lamps, traps and the like: their switching is seen, not heard.
constexpr BlockSet silent{LavaLamp,
                          SpikeTrap,
                          FireTrap,
                          ScifiLights,
                          ScifiGenerator,
                          YardLamp,
                          OpenSign,
                          CeilingLampWhite,
                          MiniatureSpaceship,
                          PoisonTrap,
                          TeslaSphere,
                          GlowBlockBlue,
                          GlowBlockGreen,
                          GlowBlockOrange,
                          GlowBlockRed,
                          OldWallLamp,
                          ZombieTrap,
                          FireBallShooterTrap,
                          NetherFireTrap,
                          NetherSpikeTrap,
                          NetherFireBallShooterTrap,
                          Spotlight,
                          ConstructionBarricade,
                          ElectricTrap,
                          LaserShooterTrap,
                          LabPoisonTrap,
                          LaserBeamTrap,
                          VIPNeonSign,
                          FantasyBlueLight,
                          FantasyRedLight,
                          SlimeShooterTrap,
                          SpikeTrapHalloween,
                          ZombieTrapRed,
                          HeartTrap,
                          AlienLightGreen,
                          AlienLightPurple,
                          AlienHangingLightGreen,
                          AlienHangingLightPurple,
                          AlienLaserTrap,
                          AlienTurret,
                          OnOffLight,
                          FlameConstantTrap,
                          GreenRedLight,
                          PoisonConstantTrap,
                          TrafficLightBlock,
                          DarknessFactionLight,
                          LightFactionLight,
                          TimeFactionLight,
                          PowerLift,
                          TeslaSphereConstant,
                          CeilingLampLight,
                          CeilingLampDark,
                          JetRaceElectricConstantTrap,
                          FrostTrap,
                          FrostConstantTrap};

bool IsDoor(BlockType type) {
    return ConfigData::IsNormalDoor(type) || ConfigData::IsScifiDoor(type) || ConfigData::IsBlockNormalHatch(type);
}
}  // namespace

bool WiringConfigData::IsWiringItemBase(BlockType type) {
    return IsAnyWiringTrigger(type) || IsWiringLogicGate(type) || IsWiringWireableItem(type);
}
bool WiringConfigData::IsAnyWiringTrigger(BlockType type) { return triggers.Contains(type); }
bool WiringConfigData::IsWiringTriggerCustom(BlockType type) { return type == WiringTriggerPressurePadCustom; }
bool WiringConfigData::IsWiringTriggerPuzzle(BlockType type) { return puzzleTriggers.Contains(type); }
bool WiringConfigData::IsWiringPressurePad(BlockType type) { return pressurePads.Contains(type); }
bool WiringConfigData::IsWiringLogicGate(BlockType type) { return gates.Contains(type); }
bool WiringConfigData::IsWiringWireableItem(BlockType type) {
    return !IsAnyWiringTrigger(type) && !IsWiringLogicGate(type) &&
           (ConfigData::GetHitBuffer(type) > 0 || IsDoor(type) || ConfigData::IsBlockPortalWireable(type) ||
            ConfigData::IsBlockBattleBarrier(type));
}
bool WiringConfigData::IsTimer(BlockType type) { return buttons.Contains(type) || timedGates.Contains(type); }

int WiringConfigData::GetMaxWiringInputsByBlockType(BlockType type) {
    if (IsWiringLogicGate(type)) return gatesOfTwo.Contains(type) ? 2 : 1;
    return IsWiringWireableItem(type) ? 1 : 0;
}
int WiringConfigData::GetMaxWiringOutputsByBlockType(BlockType type) {
    return IsAnyWiringTrigger(type) || IsWiringLogicGate(type) ? 8 : 0;
}
int WiringConfigData::GetProximitySensorDistance(BlockType type) { return type == WiringTriggerProximitySensor; }

bool WiringConfigData::CanBlockBeBehindWiring(BlockType type) {
    return ConfigData::GetHitBuffer(type) < 1 && ConfigData::GetToolUsableForBlock(type) != PlayerTool::WrenchTool;
}
bool WiringConfigData::ShouldPlayActivateOrDeactivateAudioByWiringUpdate(BlockType type) {
    return !silent.Contains(type);
}

bool WiringConfigData::IsWiringItemBaseOn(const WorldItem& item) {
    if (!item) return false;
    const BlockType type = item->blockType;
    if (const auto* puzzle = As<IWiringTriggerPuzzle>(item))
        return puzzle->correctState == std::int32_t(item->blockDirection);
    if (IsAnyWiringTrigger(type) || ConfigData::GetHitBuffer(type) > 0) return item->isAnimationOn;
    if (!IsWiringWireableItem(type)) return false;
    if (const auto* door = As<IDoor>(item)) return !door->isLocked;
    if (const auto* portal = As<IPortal>(item)) return !portal->isLocked;
    if (const auto* barrier = As<IBattleBarrier>(item)) return barrier->isOpen;
    return false;
}

bool WiringConfigData::CanAnyoneUseWiringTrigger(const WorldItem& item) {
    const auto* trigger = As<IWiringTrigger>(item);
    return trigger && trigger->canEveryoneUse;
}

bool WiringConfigData::DoesLogicGateRequireConstantStateEvaluation(BlockType type, EvaluationType evaluation) {
    if (evaluation == EvaluationType::Connect || type == WiringLogicGateRANDOMIZER || type == WiringLogicGateTOGGLE)
        return true;
    return evaluation == EvaluationType::Timer &&
           (type == WiringLogicGateDELAYTIMER || type == WiringLogicGateSIGNALHOLDER);
}
bool WiringConfigData::DoesLogicGateRequireConstantTraverse(BlockType type) { return type == WiringLogicGateTIMER; }
