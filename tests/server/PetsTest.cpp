#include "base/Time.h"
#include "localserver/answers/Pets.h"
#include "model/data/PetConfigData.h"
#include "model/items/Locks.h"
#include "model/player/InventoryRecords.h"
#include "model/transport/BrindleTime.h"
#include "model/world/HitRules.h"
#include "model/world/pets/PetAdventure.h"
#include "model/world/pets/PetNeeds.h"
#include "tests/server/TestClient.h"

using enum BlockType;

namespace {
InventoryRecord Wish(const std::string& name, int color = 3) {
    const auto wish = std::make_shared<PetInventoryData>();
    wish->blockType = PetDog;
    wish->name = name;
    wish->baseColor = color;
    wish->gender = Gender::Female;
    wish->obedience = 100;  // clients can't choose this
    return wish;
}
Message Making(const InventoryRecord& wish, BlockType from = VirtualPetDog) {
    return Message("CeP").Add("BlockType", from).Add(wish);
}

// Ann owns the world. Her dog is next to its entrance.
struct Home {
    TestServer server;
    TestClient ann{server, "ann"}, ben{server, "ben"};
    Account& account = *server.server->OpenAccount("ann");
    Vector2i basket;
    int id = 0;

    Home() {
        account.record.gems = 10'000;
        account.Add(InventoryKey(LockWorld), 1);
        ann.LogIn();
        ann.Enter("MEADOW");
        const Vector2i start = GetRoom().world.playerStartPosition;
        ann.Ask(Message("SB").Add(start + Vector2i(1, 2)).Add("BlockType", LockWorld), "SB");
        ann.Ask(Making(Wish("Rex")), "CeP");
        basket = start + Vector2i(1, 1);
        ann.Ask(Message("SB").Add(basket).Add("BlockType", PetDog), "SB");
        id = Record().itemId;
        for (const double end = MonotonicSeconds() + 3; !GetPets().Find(id) && MonotonicSeconds() < end;) ann.Ask();
    }
    Room& GetRoom() { return server.server->OpenRoom("MEADOW", BasicWorldBiome::Forest); }
    Pets& GetPets() { return GetRoom().Of<Pets>(); }
    IPet& Record() { return *As<IPet>(GetRoom().world.GetWorldItemData(basket)); }
    void Pass(double seconds) {
        BrindleTime::SetTimeOffset(BrindleTime::Get().AddSeconds(seconds), 0, 0);
        GetPets().Run(seconds);
    }
    ~Home() { BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0); }
    void LayFloor() {
        for (Vector2i p = basket + Vector2i(-9, -1); p.x <= basket.x + 9; p.x++) {
            GetRoom().world.SetBlock(SoilBlock, p);
            if (p.x > basket.x) GetRoom().world.SetBlock(None, p + Vector2i(0, 1));
        }
    }
    void Stand(int columnsAway) {
        server.server->FindSession(ann.playerId)->position = {float(basket.x + columnsAway) * 0.32f,
                                                              float(basket.y) * 0.32f - 0.16f};
    }
    // Ends what the pet is doing, so that it is ready for the next request.
    void Calm() { GetPets().Rest(*GetPets().Find(id)); }
    BSONObject Ask(const char* request, TestClient& by) {
        return by.Ask(Message(request).Add(NetStrings::AIPetID, id), request);
    }
    bool IsDone(const char* request) { return Ask(request, ann)["S"].boolValue(); }
};
}  // namespace

TEST(Pets, AreCreatedAsTheirOwnerWishesWithinTheRules) {
    TestServer server;
    TestClient ann{server, "ann"};
    ann.LogIn();
    const Account& account = *server.server->OpenAccount("ann");
    for (const Message& wrong : {Making(Wish("x")), Making(Wish("Rex", 12)), Making(Wish("Rex", -1)),
                                 Making(Wish("Rex"), VirtualPetCat), Making(Wish("Rex"), SoilBlock)})
        EXPECT_FALSE(ann.Ask(wrong, "CeP")["S"].boolValue());
    EXPECT_EQ(account.record.GetCount(InventoryKey(VirtualPetDog)), 1);

    const BSONObject made = ann.Ask(Making(Wish("Rex")), "CeP");
    EXPECT_TRUE(made["S"].boolValue());
    EXPECT_EQ(account.record.GetCount(InventoryKey(VirtualPetDog)), 0);
    const PetInventoryData* pet = account.record.GetPetData(PetDog);
    ASSERT_TRUE(pet);
    EXPECT_EQ(pet->name, "Rex");
    EXPECT_EQ(pet->baseColor, 3);
    EXPECT_EQ(pet->obedience, 50);
    EXPECT_EQ(pet->ownerPlayerID, ann.playerId);
    EXPECT_EQ(pet->gender, Gender::Female);
    EXPECT_NEAR((BrindleTime::Get() - DateTime::FromTicks(pet->dateOfBirthTicks)).TotalSeconds(), 0, 60);
    EXPECT_FALSE(ann.Ask(Making(Wish("Max")), "CeP")["S"].boolValue()) << "she has no other pet to make it from";
}

TEST(Pets, OnlyTheWorldsOwnerCanCareForThem) {
    Home home;
    home.ben.LogIn();
    home.ben.Enter("MEADOW");
    for (const char* request : {"aIpc", "aiPP", "aIPStr", "aIPSA", "aIPlU", "aIPcAp", "aIPetF"})
        EXPECT_FALSE(home.Ask(request, home.ben)["S"].boolValue()) << request;

    home.Calm();
    EXPECT_TRUE(home.IsDone("aIpc"));
    EXPECT_EQ(home.Record().hygiene, 100);
    const BSONObject seen = home.ben.Await("aIpc");
    EXPECT_EQ(seen["U"].stringValue(), home.ann.playerId);
    EXPECT_NEAR(seen["WiB"]["hygiene"].doubleValue(), 100, 0.1);
    EXPECT_FALSE(home.IsDone("aiPP")) << "it is still being cleaned";

    home.Calm();
    const double before = home.Record().happiness = 40;
    EXPECT_TRUE(home.IsDone("aiPP"));
    home.Calm();
    EXPECT_TRUE(home.IsDone("aiPP"));
    EXPECT_NEAR(home.Record().happiness, before + 15, 0.1) << "this has an effect once an hour";

    // Food that the dog doesn't eat, and food that she doesn't have.
    const InventoryKey food(PetFoodDogBasic);
    const int held = home.account.record.GetCount(food);
    home.account.Add(InventoryKey(PetFoodCatBasic), 1);
    home.Calm();
    const auto feed = [&](BlockType type) {
        return home.ann.Ask(Message("aipF").Add(NetStrings::AIPetID, home.id).Add(InventoryKey(type)), "aipF")["S"]
            .boolValue();
    };
    EXPECT_FALSE(feed(PetFoodCatBasic));
    EXPECT_FALSE(feed(PetFoodDogPremium));
    home.account.Add(InventoryKey(PetFoodDogPremium), 1);
    home.Record().hunger = 5;
    EXPECT_TRUE(feed(PetFoodDogBasic));
    EXPECT_EQ(home.account.record.GetCount(food), held - 1);
    EXPECT_NEAR(home.Record().hunger, 35, 0.1);
    home.Calm();
    EXPECT_TRUE(feed(PetFoodDogPremium));
    EXPECT_NEAR(home.Record().hunger, 95, 0.1);
    home.Calm();
    EXPECT_TRUE(feed(PetFoodDogBasic));
    EXPECT_EQ(home.Record().hunger, 100) << "it isn't hungry";
}

TEST(Pets, FallIllAndAreHealedByOneMedicine) {
    Home home;
    const InventoryKey medicine(PetMedicineBasic);
    const int held = home.account.record.GetCount(medicine);
    const auto heal = [&](BlockType with) {
        home.Calm();
        return home.ann.Ask(Message("AiPh").Add(NetStrings::AIPetID, home.id).Add(InventoryKey(with)), "AiPh")["S"]
            .boolValue();
    };
    EXPECT_FALSE(heal(PetMedicineBasic)) << "it isn't ill";
    home.Record().health = 20;
    home.Pass(1);
    EXPECT_TRUE(home.ann.Await("PDeU")["WiB"]["sicknessStartDateTimeTicks"].int64Value() > 0);
    EXPECT_FALSE(home.IsDone("aIPSA")) << "ill pets can't go on adventures";
    EXPECT_FALSE(heal(PetFoodDogBasic));
    EXPECT_EQ(home.account.record.GetCount(medicine), held);
    EXPECT_TRUE(heal(PetMedicineBasic));
    EXPECT_FALSE(home.Record().IsSick());
    EXPECT_NEAR(home.Record().health, 50, 0.1);
    EXPECT_FALSE(heal(PetMedicineBasic));
    EXPECT_EQ(home.account.record.GetCount(medicine), held - 1);

    home.account.Add(InventoryKey(PetMedicinePremium), 1);
    home.Record().health = 20;
    home.Pass(1);
    EXPECT_TRUE(heal(PetMedicinePremium));
    EXPECT_NEAR(home.Record().health, 100, 0.1);
}

TEST(Pets, LearnFiveTimesAnHour) {
    using enum AIPetTrainingType;
    Home home;
    home.Calm();
    home.Record().obedience = 80;
    const auto tell = [&](AIPetTrainingType command) {
        return home.ann
            .Ask(Message("aIPtr").Add(NetStrings::AIPetID, home.id).Add(NetStrings::AIPetTrainingType, command),
                 "aIPtr")["S"]
            .boolValue();
    };
    EXPECT_FALSE(tell(Sit)) << "it is playing";
    EXPECT_FALSE(home.IsDone("aIPetr"));
    ASSERT_TRUE(home.IsDone("aIPStr"));
    EXPECT_FALSE(home.IsDone("aIPStr"));
    // Repeats the command until the pet obeys.
    const auto learn = [&](AIPetTrainingType command, IdleAnimationState pose) {
        const PetConduct& conduct = home.GetPets().Find(home.id)->conduct;
        const double before = home.Record().obedience;
        for (int tries = 0; tries < 30; tries++) {
            EXPECT_TRUE(tell(command));
            EXPECT_FALSE(tell(Talk)) << "it is busy";
            const bool isDone = conduct.verdict == 1;
            home.Pass(2);
            if (isDone) {
                EXPECT_EQ(conduct.rest, pose);
                return std::lround(home.Record().obedience - before);
            }
            EXPECT_NEAR(home.Record().obedience, before, 0.3);
        }
        return -1l;
    };
    const std::pair<AIPetTrainingType, IdleAnimationState> lessons[] = {{Sit, IdleAnimationState::Sit},
                                                                        {Down, IdleAnimationState::LieDown},
                                                                        {Stand, IdleAnimationState::Stand},
                                                                        {Jump, IdleAnimationState::Stand},
                                                                        {Down, IdleAnimationState::LieDown}};
    for (const int hour : {0, 1}) {
        for (const auto& [command, pose] : lessons) EXPECT_EQ(learn(command, pose), 1) << hour;
        EXPECT_EQ(learn(Stand, IdleAnimationState::Stand), 0) << "it doesn't want to learn any more";
        home.Record().lastInteractionTrainDateTimeTicks -= TimeSpan::ticksPerHour;
    }
    home.LayFloor();
    home.Stand(5);
    learn(Come, IdleAnimationState::Stand);
    home.Pass(2);
    EXPECT_EQ(home.GetPets().Find(home.id)->conduct.way.Tile(), home.basket + Vector2i(4, 0));
    EXPECT_TRUE(home.IsDone("aIPetr"));
    EXPECT_FALSE(home.IsDone("aIPetr"));
    EXPECT_FALSE(tell(Sit));
}

// Players in the world are told about every change, and newcomers see the pet as the others do.
TEST(Pets, OthersSeeThemAsTheServerDoes) {
    Home home;
    home.ben.LogIn();
    home.ben.Enter("MEADOW");
    const PetConduct& real = home.GetPets().Find(home.id)->conduct;
    PetConduct seen;
    const auto watch = [&](const std::vector<BSONObject>& news) {
        for (const BSONObject& each : news)
            if (each["ID"].stringValue() == "AIp")
                seen.Take(*ReadPacket(each[NetStrings::AIPetData].binaryValue(), CreatureKind::Pet),
                          BrindleTime::Get());
    };
    const auto looks = [](const PetConduct& pet) {
        return fmt::format("{} {:.2f} rests {} seed {} walks {} turns to {}", int(pet.behavior),
                           fmt::join(pet.parameters, " "), int(pet.rest), pet.seed, int(pet.walkPose), pet.target);
    };
    home.ben.Ask({Message("rAIp")});
    using enum AIPetBehaviorType;
    const std::pair<Message, AIPetBehaviorType> cares[] = {{Message("aiPP"), Pet},
                                                           {Message("aIPStr"), Train},
                                                           {Message("aipF").Add(InventoryKey(PetFoodDogBasic)), Feed},
                                                           {Message("aIpc"), Clean},
                                                           {Message("aIPSf").Add("TD", 1), Freeze},
                                                           {Message("aIPetF"), Idle},
                                                           {Message("aIPSA"), Adventure}};
    for (const auto& [care, behavior] : cares) {
        Message request = care;
        const std::string id = request.Add(NetStrings::AIPetID, home.id).Document()["ID"].stringValue();
        SCOPED_TRACE(id);
        if (behavior != Idle) home.Calm();
        const BSONObject answer = home.ann.Ask(request, id);
        EXPECT_TRUE(answer["S"].boolValue());
        for (const std::string& key : request.Document().Keys())
            EXPECT_TRUE(answer.ContainsKey(key)) << key << ": the client needs it";
        watch(home.ben.Ask());
        EXPECT_EQ(real.behavior, behavior);
        EXPECT_EQ(looks(seen), looks(real));
        for (const double later : {0.0, 3.5}) {  // some activities have ended by then, which isn't announced
            home.Pass(later);
            seen = {};
            seen.home = float(home.basket.x);
            watch(home.ben.Ask({Message("rAIp")}));
            EXPECT_EQ(seen.behavior, real.behavior) << later;
            EXPECT_EQ(seen.rest, real.rest);
            EXPECT_EQ(seen.target, real.target);
        }
    }
}

TEST(Pets, FollowForAMinuteThePlayerWhoPettedThem) {
    Home home;
    home.LayFloor();
    home.Calm();
    ASSERT_TRUE(home.IsDone("aiPP"));
    Pets::Life& life = *home.GetPets().Find(home.id);
    const auto follows = [&](int columnsAway) {
        home.Stand(columnsAway);
        home.Calm();
        life.sinceGreeting = life.untilDecision = 0;
        home.Pass(0.25);
        return life.conduct.behavior == AIPetBehaviorType::Follow && life.conduct.target == home.ann.playerId;
    };
    EXPECT_TRUE(follows(6));
    home.Pass(30);
    EXPECT_TRUE(follows(-6));
    home.Pass(30);
    EXPECT_FALSE(follows(6));
}

TEST(Pets, KeepTheirDataInTheInventory) {
    Home home;
    home.Record().experienceAmount = 1234.5678;
    home.Record().obedience = 66.125;
    home.Record().totalAdventurePrizesCount = 7;
    home.Record().offsetLastMapPointXFromHome = 3;
    // Clients can't change it in any other request.
    IPet forged = home.Record();
    forged.obedience = 100;
    home.ann.Ask(Message("WIU").Add(home.basket).Add(forged), "WIU");
    EXPECT_EQ(home.Record().obedience, 66.125);

    World& world = home.GetRoom().world;
    for (const double end = MonotonicSeconds() + 8;
         world.GetBlockType(home.basket) != None && MonotonicSeconds() < end;)
        home.ann.Ask({Message("HB").Add(home.basket)});
    const PetInventoryData* carried = home.account.record.GetPetData(PetDog);
    ASSERT_TRUE(carried);
    EXPECT_EQ(carried->experienceAmount, 1234.5678);
    EXPECT_EQ(carried->obedience, 66.125);
    EXPECT_EQ(carried->totalAdventurePrizesCount, 7);
    EXPECT_EQ(carried->name, "Rex");

    home.ann.Ask(Message("SB").Add(home.basket).Add("BlockType", PetDog), "SB");
    EXPECT_EQ(home.Record().experienceAmount, 1234.5678);
    EXPECT_EQ(home.Record().offsetLastMapPointXFromHome, 0) << "it could be behind a wall and unable to return";
}

TEST(Pets, OnlyANewOwnerOfTheWorldCanTakeThem) {
    Home home;
    home.ben.LogIn();
    home.ben.Enter("MEADOW");
    Account& ben = *home.server.server->OpenAccount("ben");
    World& world = home.GetRoom().world;
    const Vector2i lock = home.basket + Vector2i{0, 1};
    world.SetBlock(None, lock);
    world.SetBlock(LockWorldNoob, lock, LayerType::Block, {home.ann.playerId, "Ann"});
    world.lockWorldDataHelper->lastActivatedTime = BrindleTime::Get().AddDays(-31);
    ASSERT_TRUE(world.DoesPlayerHaveRightToModifyMapPoint(home.basket, &ben.record)) << "the lock has expired";
    EXPECT_TRUE(JudgeHit(world, home.basket, PetDog, ben.record).isRefused);

    world.SetBlock(None, lock);
    ben.Add(InventoryKey(LockWorld), 1);
    home.ben.Ask(Message("SB").Add(lock).Add("BlockType", LockWorld), "SB");
    EXPECT_FALSE(JudgeHit(world, home.basket, PetDog, ben.record).isRefused) << "so that he can pick up his lock";
}

TEST(Pets, BringHomeWhatTheirSeedDetermines) {
    Home home;
    home.Calm();
    home.Record().hunger = 24;
    EXPECT_FALSE(home.IsDone("aIPSA")) << "it is hungry";
    home.Record().hunger = 80;
    ASSERT_TRUE(home.IsDone("aIPSA"));
    EXPECT_EQ(std::pair(home.Record().happinessWhenAdventureStarted, home.Record().obedienceWhenAdventureStarted),
              std::pair(home.Record().happiness, home.Record().obedience));
    EXPECT_FALSE(home.account.record.CanStartNextPetsAdventure());
    EXPECT_EQ(home.account.record.achievementState.GetAchievementAmount(Achievement::WanderingCompanion), 120)
        << "minutes: a thousand hours bring 5000 byte coins";
    EXPECT_FALSE(home.IsDone("aIpc")) << "it is away";
    EXPECT_FALSE(home.IsDone("aIPcAp"));

    // It left three hours ago.
    IPet& pet = home.Record();
    pet.adventureStartDateTimeTicks -= 3 * TimeSpan::ticksPerHour;
    const double hunger = pet.hunger;
    ASSERT_FALSE(home.ann.Await("PDeU").Keys().empty());
    EXPECT_FALSE(home.Record().isAtAdventure);
    EXPECT_NEAR(home.Record().hunger, hunger - 7, 0.2) << "it has been hungry again since it returned an hour ago";
    const std::vector<BlockType> finds = PetAdventure::FindsSoFar(home.Record(), BrindleTime::Get());
    PlayerData& player = home.account.record;
    const int slots = std::exchange(player.inventorySlots, 0);
    EXPECT_FALSE(home.IsDone("aIPcAp")) << "the inventory is full";
    player.inventorySlots = std::int16_t(slots);
    const auto countAll = [&] {
        int all = 0;
        for (const Inventory::Slot& slot : player.inventory.Slots()) all += slot.amount;
        return all;
    };
    const int before = countAll();
    const BSONObject prizes = home.Ask("aIPcAp", home.ann);
    ASSERT_TRUE(prizes["S"].boolValue());
    int given = 0;
    for (int i = 0; i < prizes["Prizes"]["Count"].int32Value(); i++)
        given += prizes["Prizes"][fmt::format("C{}", i)]["Amount"].int32Value();
    EXPECT_EQ(given, int(finds.size()));
    EXPECT_EQ(countAll(), before + given);
    EXPECT_EQ(home.Record().totalAdventurePrizesCount, given);
    EXPECT_EQ(home.Record().totalAdventureDateTimeTicks, 2 * TimeSpan::ticksPerHour);
    EXPECT_FALSE(home.IsDone("aIPcAp")) << "the finds were already collected";
    home.Calm();
    home.account.record.SetPetsAdventureEndTime(0);
    EXPECT_FALSE(home.IsDone("aIPSA")) << "it has to rest";
    home.Record().adventureCooldownStartDateTimeTicks -= 2 * TimeSpan::ticksPerDay;
    EXPECT_TRUE(home.IsDone("aIPSA"));
}

TEST(Pets, FreezeForGemsAndThawAgain) {
    Home home;
    home.Calm();
    const auto freeze = [&](int days) {
        return home.ann.Ask(Message("aIPSf").Add(NetStrings::AIPetID, home.id).Add("TD", days), "aIPSf")["S"]
            .boolValue();
    };
    for (const int days : {0, -3, 91, 6}) EXPECT_FALSE(freeze(days)) << days;  // six days cost more than she has
    EXPECT_EQ(home.account.record.gems, 10'000);
    EXPECT_TRUE(freeze(2));
    EXPECT_EQ(home.account.record.gems, 6'000);
    home.Record().experienceAmount = 399.95;
    EXPECT_FALSE(home.IsDone("aIPlU"));
    const double fed = home.Record().hunger = 80;
    home.Record().lastStatsUpdatedDateTimeTicks = BrindleTime::Get().AddDays(-2).ticks;
    EXPECT_TRUE(home.IsDone("aIPetF"));
    home.Pass(0.25);
    EXPECT_NEAR(home.Record().hunger, fed, 1) << "it doesn't get hungry while frozen";
    EXPECT_TRUE(home.IsDone("aIPlU"));
    EXPECT_EQ(PetNeeds::LevelOf(home.Record()), 2);
    EXPECT_FALSE(home.IsDone("aIPlU"));

    // It thaws by itself when the time is over.
    home.Calm();
    home.account.record.gems = 90 * 2'000;
    ASSERT_TRUE(freeze(90)) << "the longest possible time";
    EXPECT_EQ(home.account.record.gems, 0);
    home.Pass((90 * 24 - 0.1) * 3600);
    EXPECT_TRUE(home.Record().IsFrozen());
    const double hunger = home.Record().hunger;
    home.Pass(0.2 * 3600);
    EXPECT_FALSE(home.Record().IsFrozen());
    EXPECT_NEAR(home.Record().hunger, hunger, 1);
    EXPECT_FALSE(home.IsDone("aIPetF"));
}

// Her dog is three columns away from its basket.
TEST(Pets, SurviveSuddenInterruptions) {
    using enum AIPetBehaviorType;
    Home home;
    home.LayFloor();
    home.ben.LogIn();
    home.ben.Enter("MEADOW");
    const auto life = [&]() -> Pets::Life& { return *home.GetPets().Find(home.id); };
    home.Calm();
    life().conduct.way.place.x += 3;
    home.Pass(0.25);
    EXPECT_EQ(home.Record().offsetLastMapPointXFromHome, 3) << "it will be there after a restart";
    home.GetRoom().world.SetBlock(BlockType::None, home.basket + Vector2i(3, -1));
    home.Pass(0.25);
    EXPECT_EQ(life().conduct.way.Tile(), home.basket) << "the ground below it was removed";

    ASSERT_TRUE(home.IsDone("aIPStr"));
    home.ann.Ask(Message("LW"), "LW");
    home.Pass(20), home.Pass(0.25);
    EXPECT_NE(life().conduct.behavior, Train) << "its trainer has left";

    home.ann.Enter("MEADOW");
    home.Calm();
    ASSERT_TRUE(
        home.ann.Ask(Message("aIPSf").Add(NetStrings::AIPetID, home.id).Add("TD", 1), "aIPSf")["S"].boolValue());
    home.server.Restart();
    home.GetRoom().Of<Pets>().Run(1);
    EXPECT_EQ(life().conduct.behavior, Freeze) << "even after a restart";
}

TEST(Pets, StandOnSolidGroundWhateverIsBuiltOrDug) {
    Home home;
    World& world = home.GetRoom().world;
    const Vector2i p = home.basket;
    const auto lay = [&](int from, int to, int row, BlockType type) {
        for (int x = p.x + from; x <= p.x + to; x++) world.SetBlock(type, {x, p.y + row});
    };
    struct Case {
        const char* about;
        std::size_t columns;  // that it can reach
        std::function<void()> build;
    };
    Pets& pets = home.GetPets();
    const DateTime begin = BrindleTime::Get();
    double passed = 0;
    for (const Case& each : {
             Case{"flat ground", 37, [&] { lay(-18, 18, -1, SoilBlock), lay(-18, -1, 0, None), lay(1, 18, 0, None); }},
             Case{"a hole dug under it", 2, [&] { lay(1, 18, -1, None), lay(-18, -2, -1, None); }},
             Case{"a platform in the air", 5, [&] { lay(-18, 18, -1, None), lay(-2, 2, -1, WoodenPlatform); }},
             Case{"a pit of one tile", 1,
                  [&] { lay(-1, 1, -1, SoilBlock), lay(-1, -1, 0, SoilBlock), lay(1, 1, 0, SoilBlock); }},
         }) {
        each.build();
        pets.Find(home.id)->conduct.way.place = {float(p.x), float(p.y)};
        std::set<int> columns;
        for (const double end = passed + 3600; passed < end; passed += 0.25) {
            BrindleTime::SetTimeOffset(begin.AddSeconds(passed), 0, 0);
            pets.Run(0.25);
            const PetConduct& pet = pets.Find(home.id)->conduct;
            if (!pet.IsMoving()) {
                columns.insert(pet.way.Tile().x - p.x);
                ASSERT_TRUE(PetConduct::CanStand(world, pet.way.Tile()))
                    << each.about << ", column " << pet.way.place.x;
            }
            if (int(passed * 4) % 400 == 0) home.ann.Ask();
        }
        EXPECT_LE(columns.size(), each.columns) << each.about;
        EXPECT_GE(columns.size() * 3, each.columns) << each.about << ": it hardly moves";
    }
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}
