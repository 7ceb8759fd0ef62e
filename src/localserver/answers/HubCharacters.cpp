// The characters and machines on both sides of the hub's entrance, the most useful ones nearest to it. Missing ones are
// put up again at the next start.
#include "localserver/answers/HubCharacters.h"

#include "localserver/answers/Characters.h"
#include "localserver/answers/Vendors.h"
#include "model/config/blocks/BlockTable.h"
#include "model/items/NPCs.h"
#include "model/items/Signs.h"
#include "model/world/World.h"

namespace {
using enum BlockType;

struct Resident {
    BlockType block;
    InfoType topic{};
    InfoNPCVisualType look{};
    QuestNPCVisualType questLook{};
    const char* quest = "";
    const char* says = "";  // a robot's text, by its key
    int number = 0;         // numbered ones share the running events between them, and are away while there are none
};
constexpr Resident residents[] = {
    {DailyQuestNPC},
    {InfoNPC, InfoType::Help, InfoNPCVisualType::HelpBot},
    {InfoNPC, InfoType::DailyBonus, InfoNPCVisualType::DailyBonusBot},
    {VendorNPC},
    {InfoNPC, InfoType::WOTW, InfoNPCVisualType::WOTWBot},
    {.block = QuestNPC, .questLook = QuestNPCVisualType::Butterfly, .quest = "Butterfly"},
    {.block = QuestNPC, .questLook = QuestNPCVisualType::SuperHero, .quest = "SuperHero"},
    {.block = TutorialBot, .says = "ROBOT_SAYS_JOURNAL"},
    {InfoNPC, InfoType::OldFisherman, InfoNPCVisualType::OldFisherman},
    {.block = InfoNPC, .topic = InfoType::Help, .look = InfoNPCVisualType::HelpBot, .number = 1},
    {InfoNPC, InfoType::VIP, InfoNPCVisualType::VIP},
    {InfoNPC, InfoType::CardGame, InfoNPCVisualType::CardGame},
    {InfoNPC, InfoType::Clan, InfoNPCVisualType::Clan},
    {InfoNPC, InfoType::Mining, InfoNPCVisualType::Mining},
    {InfoNPC, InfoType::PetsMerrin, InfoNPCVisualType::PetsMerrin},
    {.block = InfoNPC, .topic = InfoType::Help, .look = InfoNPCVisualType::HelpBot, .number = 2},
    {.block = InfoNPC, .topic = InfoType::Help, .look = InfoNPCVisualType::HelpBot, .number = 3},
    {InfoNPC, InfoType::BestSet, InfoNPCVisualType::BestSet},
    {InfoNPC, InfoType::JetRace, InfoNPCVisualType::JetRace}};
constexpr int gap = 3, farthestUp = 6, robotWaves = 3;

void PutUp(World& world, const Resident& resident, Vector2i p) {
    if (resident.block == VendorNPC) return PutUpVendor(world, p, VendorNPCVisualLookType::VantoraStationNetherVendor);
    const WorldItem item = PutUpCharacter(world, resident.block, p);
    if (auto* informant = As<IInfoNPC>(item)) {
        informant->infoType = int(resident.topic);
        informant->infoNPCVisualLookType = int(resident.look);
        informant->indexNumber = resident.number;
    }
    if (auto* questGiver = As<IQuestNPC>(item)) {
        questGiver->questLineType = resident.quest;
        questGiver->questNPCVisualLookType = int(resident.questLook);
    }
    if (auto* robot = As<TutorialBotData>(item)) {
        robot->text = resident.says;
        robot->bodyAnimation = robotWaves;
        robot->playFaceAnimation = true;  // the first animation is a happy face
    }
}

// Whether it is this resident: others on the same kind of block have another topic, quest or text.
bool StandsAt(const World& world, Vector2i p, const Resident& resident) {
    const WorldItem item = world.GetWorldItemData(p);
    if (const auto* informant = As<IInfoNPC>(item))
        return informant->infoType == int(resident.topic) && informant->indexNumber == resident.number;
    if (const auto* questGiver = As<IQuestNPC>(item)) return questGiver->questLineType == resident.quest;
    if (const auto* robot = As<TutorialBotData>(item)) return robot->text == resident.says;
    const auto* vendor = As<IVendorNPC>(item);
    return !vendor || vendor->vendorNPCVisualLookType == int(VendorNPCVisualLookType::VantoraStationNetherVendor);
}
std::optional<Vector2i> PlaceOf(const World& world, const Resident& resident) {
    const std::vector<Vector2i>& places = world.GetMapPointsOfBlockType(resident.block);
    const auto found = std::ranges::find_if(places, [&](Vector2i p) { return StandsAt(world, p, resident); });
    return found == places.end() ? std::nullopt : std::optional(*found);
}

bool PutUpCharacters(World& world) {
    std::vector<const Resident*> missing;
    for (const Resident& each : residents)
        if (!PlaceOf(world, each)) missing.push_back(&each);
    if (missing.size() == std::size(residents)) {
        for (const BlockType plant : {AlienPoisonPlant, AlienTentacleTrap})  // nobody should be bitten on arrival
            for (const Vector2i p : std::vector(world.GetMapPointsOfBlockType(plant))) world.SetBlock(AlienFlowers, p);
        // Or burnt by acid on the way to a resident.
        for (const Vector2i p : std::vector(world.GetMapPointsOfBlockType(Acid, LayerType::Water)))
            world.SetBlock(None, p, LayerType::Water);
    }
    auto next = missing.begin();
    for (int away = gap; away < world.worldSizeX && next != missing.end(); away += gap)
        for (const int side : {1, -1}) {
            const int x = world.playerStartPosition.x + side * away;
            auto ground = GroundAt(world, x);
            if (!ground) ground = GroundAt(world, x + side);  // beside a tree, say
            if (ground && next != missing.end()) PutUp(world, **next++, *ground);
        }
    return next != missing.begin();
}

// Each takes the free place nearest to the entrance, but not nearer than its own distance. Nothing is removed for it.
constexpr std::pair<int, BlockType> machines[] = {{2, BonusBox1}, {2, BonusBoxVIP1}, {4, VAETerminal}, {4, OldAltar}};
bool PutUpMachines(World& world) {
    bool wereMissing = false;
    for (const auto& [nearest, machine] : machines)
        for (int away = nearest; away < world.worldSizeX && !world.ContainsBlock(machine); away++)
            for (const int aside : {away, -away})
                if (const auto ground = GroundAt(world, world.playerStartPosition.x + aside);
                    ground && !world.ContainsBlock(machine))
                    wereMissing |= world.SetBlock(machine, *ground);
    return wereMissing;
}
}  // namespace

std::optional<Vector2i> GroundAt(const World& world, int x) {
    const auto isInCave = [&](Vector2i p) {
        while (p.y < world.worldSizeY && !ConfigData::DoesBlockHaveCollider(world.GetBlockType(p))) p.y++;
        return p.y < world.worldSizeY;
    };
    for (int step = 0; step <= 2 * farthestUp; step++) {
        const Vector2i p{x, world.playerStartPosition.y + (step % 2 ? -(step + 1) / 2 : step / 2)};
        const Vector2i below = p - Vector2i{0, 1}, above = p + Vector2i{0, 1};
        if (world.IsMapPointInWorld(below) && world.IsMapPointInWorld(above) && world.GetBlockType(p) == None &&
            world.GetBlockWaterType(p) == None && world.GetBlockType(above) == None &&
            ConfigData::DoesBlockHaveCollider(world.GetBlockType(below)) && !isInCave(above))
            return p;
    }
    return std::nullopt;
}

bool HubResidents::PutUpMissing(World& world) {
    const bool wasSomebodyMissing = PutUpCharacters(world);
    return PutUpMachines(world) || wasSomebodyMissing;
}

std::vector<Vector2i> HubResidents::PlacesIn(const World& world) {
    std::vector<Vector2i> places;
    const auto add = [&](BlockType type) {
        std::ranges::copy(world.GetMapPointsOfBlockType(type), std::back_inserter(places));
    };
    for (const Resident& each : residents)
        if (const auto p = PlaceOf(world, each)) places.push_back(*p);
    for (const auto& [nearest, machine] : machines) add(machine);
    add(SignLocalized);  // players have none
    for (const char* way : {"SQUARE", "STREET"})
        if (const WorldItem portal = world.GetPortalByEntryPointID(way))
            places.push_back(*world.GetWorldItemDataMapPoint(portal->itemId));
    return places;
}
