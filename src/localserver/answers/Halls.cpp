// Halls from which players set out: the hangar for races, Igor's castle for the tower.
#include "localserver/Furniture.h"
#include "localserver/Modules.h"
#include "localserver/answers/Characters.h"
#include "localserver/answers/Vendors.h"
#include "model/config/NpcTypes.h"
#include "model/config/Process.h"
#include "model/items/Portals.h"

using enum BlockType;

namespace {
constexpr int height = 8;

// A hall through a whole world in which players can't build. Below it is rock, and above it the night.
void BuildHall(World& world, Vector2i entrance, BlockType wall, BlockType background, BlockType stripe) {
    for (Vector2i p; p.x < world.worldSizeX; p.x++)
        for (p.y = world.bedrockRows; p.y < world.worldSizeY; p.y++) {
            const int up = p.y - entrance.y;
            const bool isInside = up >= 0 && up < height;
            world.SetBlock(None, p, LayerType::Water);
            world.SetBlock(!isInside ? None : up % 4 == 3 ? stripe : background, p, LayerType::Background);
            if (p == entrance) continue;
            world.SetBlock(None, p);
            if (up == -1 || up == height) world.SetBlock(wall, p);
            if (up < -1) world.SetBlock(Granite, p);
        }
    world.worldBackground = LayerBackgroundType::NightBackground;
    LockForAll(world, entrance + Vector2i{-15, -1});
}

// A background for whoever stands there, three tiles wide, with a sign on top.
void PutStand(World& world, Vector2i p, std::initializer_list<BlockType> tiles, BlockType sign) {
    const int height = int(tiles.size()) / 3;
    for (int i = 0; const BlockType tile : tiles) {
        world.SetBlock(tile, p + Vector2i{i % 3 - 1, height - 1 - i / 3}, LayerType::Background);
        i++;
    }
    world.SetBlock(sign, p + Vector2i{0, height});
}

void BuildHangar(World& world, Vector2i entrance) {
    BuildHall(world, entrance, JetRaceBasicBlock3, JetRaceBackgroundTiles1, JetRaceBackgroundPlate);
    PutUpInformant(world, entrance + Vector2i{5, 0}, InfoType::JetRace, InfoNPCVisualType::JetRace);
    PutStand(world, entrance + Vector2i{5, 0},
             {JetRaceInfoNPCBackground1, JetRaceInfoNPCBackground2, JetRaceInfoNPCBackground3,
              JetRaceInfoNPCBackground4, JetRaceInfoNPCBackground5, JetRaceInfoNPCBackground6,
              JetRaceInfoNPCBackground7, JetRaceInfoNPCBackground8, JetRaceInfoNPCBackground9},
             JetRaceInfoNPCSign);
    PutUpInformant(world, entrance + Vector2i{-5, 0}, InfoType::JetRaceMountSeller,
                   InfoNPCVisualType::JetRaceMountSeller);
    PutStand(world, entrance + Vector2i{-5, 0},
             {JetRaceMountVendorBackground1, JetRaceMountVendorBackground2, JetRaceMountVendorBackground3,
              JetRaceMountVendorBackground4, JetRaceMountVendorBackground5, JetRaceMountVendorBackground6,
              JetRaceMountVendorBackground7, JetRaceMountVendorBackground8, JetRaceMountVendorBackground9},
             JetRaceMountVendorSign);
    world.SetBlock(JetRaceMysteryChest, entrance + Vector2i{10, 0});
    PutStand(world, entrance + Vector2i{10, 0},
             {JetRaceMysteryChestBackground1, JetRaceMysteryChestBackground2, JetRaceMysteryChestBackground3,
              JetRaceMysteryChestBackground4, JetRaceMysteryChestBackground5, JetRaceMysteryChestBackground6},
             JetRaceMysteryChestSign);
}
const Furniture hangar{WorldType::Hangar, "hangar", 0, BuildHangar},
    flights{WorldType::Hangar, "hangar's rules", 0, [](World&world, Vector2i entrance) {
                AllowMounts(world, entrance + Vector2i{-9, 0});
            }};

// Igor asks who dares to climb his tower. Those who come back arrive at the portal beside him.
void BuildCastle(World& world, Vector2i entrance) {
    BuildHall(world, entrance, CastleWall, CastleWallBackground, WindowCastle);
    PutUpQuestGiver(world, entrance + Vector2i{5, 0}, "Igor", QuestNPCVisualType::Igor);
    world.SetBlock(Portal, entrance + Vector2i{8, 0});
    if (auto* portal = As<IPortal>(world.GetWorldItemData(entrance + Vector2i{8, 0})))
        portal->entryPointID = ConfigData::halloweencastlePortalEntryPointID;
    for (const int aside : {-9, -4, 11}) world.SetBlock(PumpkinLantern, entrance + Vector2i{aside, 0});
}
const Furniture castle{WorldType::Igor, "castle", 0, BuildCastle};

// Shows the best prize of this week's boxes, with the vendor who buys the candy from the others.
void PutUpTrade(World& world, Vector2i entrance) {
    PutUpVendor(world, entrance + Vector2i{-6, 0}, VendorNPCVisualLookType::BlackTowerVendor);
    PutUpPrize(world, entrance + Vector2i{-13, 0}, TowerGrandPrizeLowerLeft);
}
const Furniture prize{WorldType::Igor, "the tower's prize", 0, PutUpTrade};

// Igor takes the soul that players can free from it.
void PutUpCage(World& world, Vector2i entrance) { world.SetBlock(SpiritCage, entrance + Vector2i{-2, 0}); }
const Furniture cage{WorldType::Igor, "the spirit cage", 0, PutUpCage};
}  // namespace
