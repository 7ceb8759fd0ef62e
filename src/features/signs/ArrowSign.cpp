// Items that can be set to one of several directions or shapes: arrows, torches, pipes, sofas.
#include "client/session/ControllerHelper.h"
#include "client/ui/items/ItemSettingsUI.h"
#include "client/view/GenericStorage.h"
#include "model/config/text/TextManager.h"
#include "model/world/BlockSet.h"

using enum BlockType;
using BlockDirection::Center, BlockDirection::Up, BlockDirection::Right, BlockDirection::Down, BlockDirection::Left;

namespace {
// For many the "direction" is a shape.
struct Choice {
    BlockSet kinds;
    std::vector<BlockDirection> ways;
};
const Choice choices[] = {
    {{Torch, FantasyPlatformLight, FantasyPlatformDark, AlienPlatform, TempleWoodenPlatform, TempleStonePlatform,
      MiningTorch, TorchUnholy, SnowDrift, TorchBlue},
     {Left, Center, Right}},
    {{VikingFigurehead,
      NetherPlatform,
      MetalBeamBlock,
      LabElectricWireBlue,
      LabElectricWireRed,
      LabHoseLarge,
      FantasyDarkSign,
      FantasyDarkSupportBeam,
      FantasyLightSign,
      FantasyLightSupportBeam,
      AlienBlockRuins2,
      AlienPillarRuins,
      AlienSlime,
      AlienPipes,
      WarningLight,
      ShipGunPort,
      Ratlines,
      ShipBoom,
      ShipCabinSupport,
      ShipRope,
      TortureCage,
      WoodenBucket,
      WoodenPier,
      TempleRocks,
      TempleStoneTable,
      JetRaceDoorEdge,
      JetRaceSquarePillar,
      JetRaceCyanDoorEdge,
      JetRaceCyanSquarePillar},
     {Right, Left}},
    {{SpiralPillar, NetherLavaFall, RuinsPillar, FantasyDarkPillar, FantasyLightPillar, CelticColumn, RockPillar,
      TemplePillar, SnowPillar},
     {BlockDirection::None, Center, Up, Down}},
    {{NetherBridge, LongDinnerTable, ShipPlatform, TempleRoofLeft, TempleRoofRight},
     {BlockDirection::None, Center, Left, Right}},
    {{HangingLeaves, DrainPipeDark, DrainPipeLight, PhoneLinePole, StalactitesBrown, StalactitesGrey, StalagmitesBrown,
      StalagmitesGrey, AlienBlockRuins1, AlienTree, CannonBalls, GunnyBags, RopeFence, ShipMast, WallShelfWooden,
      IvyPlant, HangingLeavesSilver, GiantSunflower, UnderwaterPillar},
     {BlockDirection::None, Center, Up}},
    {{TreeTrunk1, TreeTrunkSilver, TreeTrunkSnowy}, {BlockDirection::None, Center, Up, Right}},
    {{TwistedWoodPillar, EmergencyStairsGrey, EmergencyStairsRed, Truss},
     {BlockDirection::None, Center, Up, Down, Right}},
    {{SewerPipeBlack, SewerPipeRusty, LabElectricWireLarge, JetRacePipe, JetRaceElectricWireLarge, CandyWorm, TreeTop,
      TreeTopSnowy, TreeTopSilver, SewerPipeBronze},
     {BlockDirection::None, Center, Up, Down, Right, Left}},
    {{SofaBrown, SofaRed, JetRaceDoor}, {Up, Right, Down, Left}},
    {{ClanQuestBot}, {Left, Right}},
};
const std::vector<BlockDirection> allArrows{Right, Up, Down, Left};

struct Texts {
    BlockSet kinds;
    const char *header, *body;
};
const Texts texts[] = {
    {{HugeMetalFan, ArrowSign, SpringBoard, Spikes, ScifiArrow, SuperHeroSpringBoard, FantasyDarkSign, FantasyLightSign,
      HugeMetalFanRed, AlienArrowSign, PirateCannon, HalloweenCannon, ClanQuestBot, JetRaceTrampoline, SpikesIce},
     "ITEM_DIRECTION",
     "ITEM_DIRECTION_EDIT"},
    {{Torch, MiningTorch, TorchUnholy, TorchBlue}, "CHOOSE_ORIENTATION_HEADER", "CHOOSE_ORIENTATION_FOR_X"},
};
constexpr Texts otherwise{{}, "ITEM_VARIANT", "ITEM_VARIANT_EDIT"};

const Texts& TextsOf(BlockType type) {
    const auto found = std::ranges::find_if(texts, [&](const Texts& each) { return each.kinds.Contains(type); });
    return found == std::end(texts) ? otherwise : *found;
}

class ItemArrowSignUI : public ItemSettingsUI {
    std::string Header() const override { return Text(TextsOf(opening->item->blockType).header); }
    std::string Body() const override {
        const BlockType type = opening->item->blockType;
        return Text(TextsOf(type).body, {TextManager::GetBlockTypeName(type)});
    }
    void Fill(Form& form) override {
        const BlockType type = edited->blockType;
        const auto found = std::ranges::find_if(choices, [&](const Choice& each) { return each.kinds.Contains(type); });
        std::vector<std::pair<BlockDirection, const Sprite*>> pictures;
        GenericStorage* storage = ControllerHelper::genericStorage;
        for (const BlockDirection way : found == std::end(choices) ? allArrows : found->ways)
            pictures.emplace_back(way, storage ? storage->GetBlockUISprite(type, way) : nullptr);
        form.Pick<BlockDirection>("SELECT", edited->blockDirection, pictures);
    }
};
const ScreenMaker<ItemArrowSignUI> ENTRY{Screen::ItemArrowSignUI};
}  // namespace
