#include "base/Time.h"
#include "localserver/answers/Pets.h"
#include "model/data/PetConfigData.h"
#include "model/player/InventoryRecords.h"
#include "model/transport/BrindleTime.h"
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
    wish->obedience = 100;  // nobody decides that by himself
    return wish;
}
Message Making(const InventoryRecord& wish, BlockType from = VirtualPetDog) {
    return Message("CeP").Add("BlockType", from).Add(wish);
}

// Ann owns the world; her dog stands beside its entrance.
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
    Room& GetRoom() { return *server.server->FindRoom("MEADOW"); }
    Pets& GetPets() { return GetRoom().Of<Pets>(); }
    IPet& Record() { return *As<IPet>(GetRoom().world.GetWorldItemData(basket)); }
    // Nothing keeps it from what comes next.
    void Calm() { GetPets().Rest(*GetPets().Find(id)); }
    BSONObject Ask(const char* request, TestClient& by) {
        return by.Ask(Message(request).Add(NetStrings::AIPetID, id), request);
    }
    bool IsDone(const char* request) { return Ask(request, ann)["S"].boolValue(); }
};
}  // namespace

TEST(Pets, AreMadeAsTheirOwnerWishesWithinTheRules) {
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
    EXPECT_FALSE(ann.Ask(Making(Wish("Max")), "CeP")["S"].boolValue()) << "there is no other to make one from";
}

TEST(Pets, AreCaredForByTheOwnerOfTheWorldAlone) {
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
    const double before = home.Record().happiness;
    EXPECT_TRUE(home.IsDone("aiPP"));
    home.Calm();
    EXPECT_TRUE(home.IsDone("aiPP"));
    EXPECT_EQ(home.Record().happiness, before + 15) << "once an hour";

    // Food that it doesn't eat, and food that she doesn't have.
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
    EXPECT_TRUE(feed(PetFoodDogBasic));
    EXPECT_EQ(home.account.record.GetCount(food), held - 1);
}

TEST(Pets, KeepTheirLifeFromTheWorldToTheBagAndBack) {
    Home home;
    home.Record().experienceAmount = 1234.5678;
    home.Record().obedience = 66.125;
    home.Record().totalAdventurePrizesCount = 7;
    // By no request of their own do clients change it.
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
}

TEST(Pets, BringHomeWhatTheSeedSays) {
    Home home;
    home.Calm();
    home.Record().hunger = 24;
    EXPECT_FALSE(home.IsDone("aIPSA")) << "it is hungry";
    home.Record().hunger = 80;
    ASSERT_TRUE(home.IsDone("aIPSA"));
    EXPECT_FALSE(home.account.record.CanStartNextPetsAdventure());
    EXPECT_FALSE(home.IsDone("aIpc")) << "it is away";
    EXPECT_FALSE(home.IsDone("aIPcAp"));

    // Three hours ago.
    IPet& pet = home.Record();
    pet.adventureStartDateTimeTicks -= 3 * TimeSpan::ticksPerHour;
    const double hunger = pet.hunger;
    ASSERT_FALSE(home.ann.Await("PDeU").Keys().empty());
    EXPECT_FALSE(home.Record().isAtAdventure);
    EXPECT_NEAR(home.Record().hunger, hunger - 7, 0.2) << "it needs food since it came back an hour ago";
    const std::vector<BlockType> finds = PetAdventure::FindsSoFar(home.Record(), BrindleTime::Get());
    const BSONObject prizes = home.Ask("aIPcAp", home.ann);
    ASSERT_TRUE(prizes["S"].boolValue());
    int given = 0;
    for (int i = 0; i < prizes["Prizes"]["Count"].int32Value(); i++)
        given += prizes["Prizes"][fmt::format("C{}", i)]["Amount"].int32Value();
    EXPECT_EQ(given, int(finds.size()));
    EXPECT_FALSE(home.IsDone("aIPcAp")) << "it is theirs already";
}

TEST(Pets, FreezeForGemsAndThawAlsoWhileReadyToRise) {
    Home home;
    home.Calm();
    const auto freeze = [&](int days) {
        return home.ann.Ask(Message("aIPSf").Add(NetStrings::AIPetID, home.id).Add("TD", days), "aIPSf")["S"]
            .boolValue();
    };
    for (const int days : {0, -3, 91, 6}) EXPECT_FALSE(freeze(days)) << days;  // six cost more than she has
    EXPECT_EQ(home.account.record.gems, 10'000);
    EXPECT_TRUE(freeze(2));
    EXPECT_EQ(home.account.record.gems, 6'000);
    home.Record().experienceAmount = 399.95;
    EXPECT_FALSE(home.IsDone("aIPlU"));
    home.Record().lastStatsUpdatedDateTimeTicks = BrindleTime::Get().AddDays(-2).ticks;
    EXPECT_TRUE(home.IsDone("aIPetF"));
    EXPECT_GT(home.Record().lastStatsUpdatedDateTimeTicks, BrindleTime::Get().AddDays(-1).ticks)
        << "it hasn't grown hungry meanwhile";
    EXPECT_TRUE(home.IsDone("aIPlU"));
    EXPECT_EQ(PetNeeds::LevelOf(home.Record()), 2);
}

TEST(Pets, StandWherePetsCanStandWhateverIsBuiltAndDug) {
    Home home;
    World& world = home.GetRoom().world;
    const Vector2i p = home.basket;
    const auto lay = [&](int from, int to, int row, BlockType type) {
        for (int x = p.x + from; x <= p.x + to; x++) world.SetBlock(type, {x, p.y + row});
    };
    struct Case {
        const char* about;
        std::size_t columns;  // where it can go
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
        EXPECT_GE(columns.size() * 3, each.columns) << each.about << ": it stands about";
    }
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}
