#include <gmock/gmock.h>

#include "model/config/blocks/BlockTable.h"
#include "model/data/PetConfigData.h"
#include "model/items/DataFactory.h"
#include "model/world/World.h"
#include "model/world/pets/PetAdventure.h"
#include "model/world/pets/PetConduct.h"
#include "model/world/pets/PetNeeds.h"
#include "model/world/pets/SubtractiveRandom.h"

using enum AIPetBehaviorType;

namespace {
constexpr std::int64_t hour = TimeSpan::ticksPerHour, minute = TimeSpan::ticksPerMinute;
const DateTime begin = DateTime::FromDate(2026, 3, 1);

IPet MakePet() {
    IPet pet;
    pet.blockType = BlockType::PetDog;
    pet.lastStatsUpdatedDateTimeTicks = begin.ticks;
    return pet;
}
}  // namespace

TEST(Pets, DrawTheSameRandomNumbersEverywhere) {
    SubtractiveRandom random(0);
    for (const int expected : {1559595546, 1755192844, 1649316166}) EXPECT_EQ(random.Next(0, INT32_MAX), expected);
    SubtractiveRandom one(5), other(5);
    EXPECT_EQ(one.Next(1, 1), 1);
    other.NextDouble();
    EXPECT_EQ(one.NextDouble(), other.NextDouble()) << "an empty range uses up a number, too";
}

TEST(Pets, FindTheSameTreasureFromTheSameSeed) {
    using enum BlockType;
    PetAdventure::Way way{.level = 5,
                          .begin = begin.ticks,
                          .end = begin.ticks + 270 * minute,
                          .happiness = 80,
                          .obedience = 60,
                          .seed = 12345};
    std::map<BlockType, int> found;
    for (const BlockType each : PetAdventure::Finds(way)) found[each]++;
    EXPECT_EQ(found, (std::map<BlockType, int>{{ConsumableGemPouchBronze, 2},
                                               {ConsumableTreasureChestBronze, 1},
                                               {ConsumableBubblegumTokenBronze, 19},
                                               {ConsumableBubblegumTokenSilver, 1}}));
    way.end = begin.ticks + minute - 1;
    EXPECT_THAT(PetAdventure::Finds(way), testing::IsEmpty());
}

TEST(Pets, ChangeWithTheirNeeds) {
    struct Case {
        const char* about;
        void (*change)(IPet&);
        std::array<double, 6> perHour;  // health, hunger, happiness, hygiene, obedience, experience
    };
    for (const Case& each : {
             Case{"well", [](IPet& pet) { pet.happiness = 55; }, {7, -7, 4, -4, -0.5, 50}},
             Case{"sick", [](IPet& pet) { pet.sicknessStartDateTimeTicks = 1; }, {-10, -7, -1, -4, -0.5, 25}},
             Case{"starving", [](IPet& pet) { pet.hunger = 0, pet.hygiene = 30; }, {-6, -7, -2, -4, -0.5, 50}},
             Case{"ready to rise", [](IPet& pet) { pet.experienceAmount = 399.95; }, {7, -7, 4, -4, -0.5, 0}},
             Case{"frozen", [](IPet& pet) { pet.freezeStartDateTimeTicks = 1; }, {}},
             Case{"away", [](IPet& pet) { pet.isAtAdventure = true; }, {}},
         }) {
        IPet pet = MakePet();
        each.change(pet);
        for (int need = 0; need < 6; need++)
            EXPECT_NEAR(PetNeeds::PerHour(pet, PetNeed(need)), each.perHour[std::size_t(need)], 1e-5)
                << each.about << ", need " << need;
    }
}

TEST(Pets, LiveOnWhenNobodyIsWatching) {
    IPet pet = MakePet();
    pet.hunger = pet.hygiene = 60;
    pet.health = 50;
    PetNeeds::Live(pet, begin + TimeSpan{10 * hour});
    EXPECT_EQ(pet.hunger, 0);
    EXPECT_NEAR(pet.hygiene, 20, 1e-4);
    EXPECT_EQ(pet.health, 100) << "it depends on how the pet was at the beginning";

    // The result doesn't depend on how often a player looks.
    IPet watched = MakePet(), forgotten = MakePet();
    for (int i = 1; i <= 300; i++) PetNeeds::Live(watched, begin + TimeSpan{i * minute / 5});
    for (int i = 1; i <= 60; i++) PetNeeds::Live(forgotten, begin + TimeSpan{i * minute});
    EXPECT_EQ(watched.hunger, forgotten.hunger);
    EXPECT_EQ(watched.experienceAmount, forgotten.experienceAmount);

    // At the top level there is no next one that would limit the experience.
    IPet old = MakePet();
    old.experienceAmount = 219200;
    PetNeeds::Live(old, begin + TimeSpan{hour});
    EXPECT_EQ(old.experienceAmount, 219200);
}

// --- Walking

namespace {
// Ground in row 4 with holes, and walls in row 5, where the pets walk.
struct Ground {
    World world;
    const bool wasInited = std::exchange(ConfigData::blocksAreInited, true);
    const decltype(ConfigData::doesBlockHaveCollider.rows) wereSolid = ConfigData::doesBlockHaveCollider.rows;
    ~Ground() {
        ConfigData::blocksAreInited = wasInited;
        ConfigData::doesBlockHaveCollider.rows = wereSolid;
    }
    explicit Ground(std::set<int> holes = {}, std::set<int> walls = {}) {
        world.InitWorld("PETS", WorldLayoutType::EmptyWhenIniting, "PETS", BasicWorldBiome::Forest);
        world.aiPetState = AIPetActionState::Active;
        ConfigData::doesBlockHaveCollider.rows[int(BlockType::None)] = false;
        ConfigData::doesBlockHaveCollider.rows[int(BlockType::SoilBlock)] = true;
        for (int x = 0; x < world.worldSizeX; x++) {
            if (!holes.contains(x)) world.SetBlock(BlockType::SoilBlock, {x, 4});
            if (walls.contains(x)) world.SetBlock(BlockType::SoilBlock, {x, 5});
        }
    }
};
PetConduct PetAt(float x) {
    PetConduct pet;
    pet.kind = AIPetType::Dog;
    pet.way.place = {x, 5};
    return pet;
}
}  // namespace

TEST(Pets, TurnRoundWhereTheyCannotGoOn) {
    struct Case {
        const char* about;
        std::set<int> holes, walls;
        float from, velocity, distance, end;
        AIPetBehaviorType after;
    };
    for (const Case& each : {
             Case{"free", {}, {}, 10, 2, 5, 15, Idle},
             Case{"the world's edge", {}, {}, 2, -1, 5, 3, Idle},
             Case{"a wall", {}, {13}, 10, 2, 5, 9, Idle},
             Case{"a hole", {12}, {}, 10, 2, 5, 7, Idle},
             Case{"a pit of one tile", {}, {9, 11}, 10, 2, 5, 10, Idle},
         }) {
        const Ground ground(each.holes, each.walls);
        // The length of the steps makes no difference.
        for (const double step : {0.016, 0.3, 8.0}) {
            PetConduct pet = PetAt(each.from);
            DateTime now = begin;
            pet.Begin(Walk, {each.velocity, each.distance, 7, 0}, now);
            for (double passed = 0; passed < 8; passed += step)
                pet.Step(ground.world, step, now = now.AddSeconds(step));
            EXPECT_NEAR(pet.way.place.x, each.end, 0.01) << each.about << ", " << step;
            EXPECT_EQ(pet.behavior, each.after) << each.about << ", " << step;
        }
    }
}

TEST(Pets, RunToTheirTargetOrTheFirstObstacle) {
    const Ground ground({}, {20});
    for (const auto& [target, end] : {std::pair{12.5f, 12.5f}, {25.f, 19.f}, {-5.f, 0.f}}) {
        PetConduct pet = PetAt(10);
        DateTime now = begin;
        pet.Begin(TravelGround, {3, target}, now);
        for (int i = 0; i < 500; i++) pet.Step(ground.world, 0.02, now = now.AddSeconds(0.02));
        EXPECT_NEAR(pet.way.place.x, end, 0.01) << target;
        EXPECT_EQ(pet.behavior, Sleep);
    }
}

TEST(Pets, ObeyOneCommandAfterAnother) {
    using Command = AIPetTrainingType;
    const Ground ground;
    PetConduct pet = PetAt(10);
    DateTime now = begin;
    const auto command = [&](Command which, float verdict, float target = 10) {
        pet.Change({2, target, 37, 5, 0, float(int(which)), verdict}, now);
        return pet.command;
    };
    const auto wait = [&](double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.1) pet.Step(ground.world, 0.1, now = now.AddSeconds(0.1));
    };
    pet.Begin(Train, {0, 10, 37, 5, 0, 0, 1}, now);
    EXPECT_EQ(command(Command::Sit, 0), Command::Sit);
    wait(1.2);
    EXPECT_EQ(pet.command, Command::None);
    EXPECT_EQ(command(Command::Sit, 1), Command::Sit) << "it refused before, so it hasn't sat down yet";
    wait(1.2);
    EXPECT_EQ(command(Command::Sit, 1), Command::None) << "it is already sitting";
    EXPECT_EQ(command(Command::Come, 1, 14), Command::Come);
    wait(1.5);
    EXPECT_TRUE(pet.IsMoving());
    wait(2);
    EXPECT_NEAR(pet.way.place.x, 14, 0.01);
    EXPECT_EQ(pet.command, Command::None);
}

TEST(Pets, PacketsDescribeThemCompletely) {
    PetConduct server = PetAt(10);
    server.rest = IdleAnimationState::LieDown;
    server.Begin(Follow, {2.2f, 14, 37, 99}, begin);
    EXPECT_EQ(server.rest, IdleAnimationState::Stand) << "a pet that follows somebody doesn't lie down";
    PetConduct client = PetAt(0);
    const DateTime now = begin.AddSeconds(0.2);
    client.Take(*ReadPacket(WritePacket(server.Spawning(3, now), CreatureKind::Pet), CreatureKind::Pet), now);
    EXPECT_EQ(client.way.place, server.way.place);
    EXPECT_EQ(client.way.velocity, server.way.velocity);
    EXPECT_EQ(client.seed, 99);
    EXPECT_EQ(client.start, begin.ticks);

    // Invalid numbers from outside must have no effect.
    CreaturePacket odd = server.Changing(3, now);
    for (const std::int16_t place : {-1, 15, 300}) {
        odd.behavior = place;
        client.Take(odd, now);
        EXPECT_EQ(client.behavior, Follow) << place;
    }
    client.Begin(Train, {1e9f, -1e9f, 1e9f, -5, 77, 900, 1}, now);
    client.Step(Ground().world, 10, now.AddSeconds(10));
    EXPECT_GE(client.way.place.x, 0);
}
