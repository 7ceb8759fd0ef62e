// Caring for one's own pet, and what happens when the server agrees, refuses, or reports what somebody else has done.
#include "base/EnumNames.h"
#include "base/Random.h"
#include "client/ui/inventory/ItemUse.h"
#include "client/view/ParticleManager.h"
#include "engine/draw/ParticleSystem.h"
#include "features/pets/PetFigure.h"
#include "features/pets/PetMenu.h"
#include "features/pets/PetSign.h"
#include "features/pets/Pets.h"
#include "features/pets/WorldPet.h"
#include "model/data/PetConfigData.h"
#include "model/items/DataFactory.h"
#include "model/items/Locks.h"
#include "model/items/Pets.h"
#include "model/player/InventoryDataFactory.h"
#include "model/transport/BrindleTime.h"
#include "model/world/CollectableData.h"
#include "model/world/pets/PetConduct.h"
#include "tests/client/Played.h"

using enum BlockType;

namespace {
constexpr std::int64_t hour = TimeSpan::ticksPerHour;

class OwnPet : public Played {
protected:
    OwnPet() {
        OwnTheWorld();
        home = Put(PetDog);
        IPet& pet = Record();
        pet.name = "Rex";
        pet.ownerPlayerID = "me";
        pet.dateOfBirthTicks = pet.lastStatsUpdatedDateTimeTicks = BrindleTime::Get().ticks;
        conduct.kind = AIPetType::Dog;
        conduct.way.place = {float(home.x), float(home.y)};
        Behaves(AIPetBehaviorType::Idle, {60, 37}, true);
    }
    IPet& Record() const { return *As<IPet>(world->GetWorldItemData(home)); }
    int Id() const { return Record().itemId; }
    void Behaves(AIPetBehaviorType behavior, std::vector<float> parameters, bool isNew = false) {
        const DateTime now = BrindleTime::Get();
        conduct.Begin(behavior, std::move(parameters), now);
        const CreaturePacket packet = isNew ? conduct.Spawning(Id(), now) : conduct.Changing(Id(), now);
        Hear(Message("AIp").Add(NetStrings::AIPetData, WritePacket(packet, CreatureKind::Pet)));
    }
    std::string OpenMenu() {
        PetMenu::Open(Id());
        return Happened();
    }
    std::string Do(PetMenu::Role role) {
        const PetMenu* menu = PetMenu::Current();
        const Node* button = menu ? menu->PieceFor(role) : nullptr;
        if (!button) return "it isn't offered";
        Tap(button);
        return Happened();
    }
    // The server's answer, with the pet as it is from now on.
    Message Answer(const char* id, void (*change)(IPet&), const char* who = "me") const {
        const WorldItem copy = DataFactory::SpawnFromBSON(Record().GetAsBSON());
        change(*As<IPet>(copy));
        return Message(id)
            .Add("S", true)
            .Add("U", who)
            .Add(NetStrings::AIPetID, Id())
            .Add(NetStrings::WorldItemBase, copy->GetAsBSON());
    }
    Message Refusal(const char* id) const {
        return Message(id).Add("S", false).Add("U", "me").Add(NetStrings::AIPetID, Id());
    }

    Vector2i home;
    PetConduct conduct;
};
}  // namespace

TEST_F(OwnPet, IsCaredForInOneWayAtATime) {
    me->AddItemToInventory(InventoryKey(PetFoodDogBasic), 2);
    Happened();
    OpenMenu();
    EXPECT_EQ(Do(PetMenu::Pet), "sends aiPP AIpid=24");
    EXPECT_EQ(Do(PetMenu::Clean), "") << "the first request isn't answered yet";
    EXPECT_EQ(Hear(Message("aiPP").Add("S", false).Add("U", "me")), "") << "a refusal ends the wait, too";
    EXPECT_EQ(Do(PetMenu::Clean), "sends aIpc AIpid=24");
    EXPECT_EQ(Hear(Answer("aIpc", [](IPet& pet) { pet.hygiene = 90; })), "(1,0).hygiene 55 > 90, notes: +35");

    EXPECT_EQ(Do(PetMenu::Feed), "");
    EXPECT_EQ(Do(PetMenu::Item), "sends aipF AIpid=24 IK=PetFoodDogBasic");
    EXPECT_EQ(Hear(Refusal("aipF").Add(InventoryKey(PetFoodDogBasic))), "") << "the food is kept";
    const Message eaten = Answer("aipF", [](IPet& pet) { pet.hunger = 80; }).Add(InventoryKey(PetFoodDogBasic));
    EXPECT_EQ(Hear(eaten), "PetFoodDogBasic 2 > 1, (1,0).hunger 55 > 80, notes: +25");
    EXPECT_EQ(Hear(Answer(
                       "aipF", [](IPet& pet) { pet.hunger = 100; }, "ben")
                       .Add(InventoryKey(PetFoodDogBasic))),
              "(1,0).hunger 80 > 100, notes: It is full now")
        << "others give their own food";
}

TEST_F(OwnPet, GetsMedicineOnlyWhenItIsIll) {
    me->AddItemToInventory(InventoryKey(PetMedicinePremium), 1);
    Happened();
    OpenMenu();
    EXPECT_EQ(Do(PetMenu::Health), "it isn't offered");
    Record().sicknessStartDateTimeTicks = BrindleTime::Get().ticks;
    Happened();
    Do(PetMenu::Health);
    EXPECT_EQ(Do(PetMenu::Item), "sends AiPh AIpid=24 IK=PetMedicinePremium");
    EXPECT_EQ(Hear(Answer("AiPh", [](IPet& pet) { pet.sicknessStartDateTimeTicks = 0; })
                       .Add(InventoryKey(PetMedicinePremium))),
              "PetMedicinePremium 1 > 0, (1,0).sicknessStartDateTimeTicks now > -");
    EXPECT_EQ(Do(PetMenu::Health), "it isn't offered");
}

TEST_F(OwnPet, TrainsUntilItsOwnerStops) {
    OpenMenu();
    EXPECT_EQ(Do(PetMenu::Train), "sends aIPStr AIpid=24");
    Behaves(AIPetBehaviorType::Train, {0, float(home.x), 0, 0, 0, 0, 1});
    Hear(Answer("aIPStr", [](IPet&) {}));
    Tap(PetMenu::Current()->node->Find("List/Window/Content/Button 1"));
    EXPECT_EQ(Happened(), "sends PCCM AIpid=24 msg=Rex, sit!, sends aIPtr AIpid=24 aiPTT=1");
    Hear(Answer("aIPtr", [](IPet& pet) { pet.obedience = 60; }));
    EXPECT_EQ(Do(PetMenu::Train), "sends aIPetr AIpid=24") << "the training ends";
    Behaves(AIPetBehaviorType::Idle, {60, 37});
    Hear(Answer("aIPetr", [](IPet&) {}));
    EXPECT_EQ(Do(PetMenu::Pet), "sends aiPP AIpid=24");
    Hear(Refusal("aiPP"));
    Do(PetMenu::Train);
    Behaves(AIPetBehaviorType::Train, {0, float(home.x), 0, 0, 0, 0, 1});
    Hear(Answer("aIPStr", [](IPet&) {}));
    Behaves(AIPetBehaviorType::Idle, {60, 37});
    Run(0.5f);
    EXPECT_EQ(Do(PetMenu::Pet), "sends aiPP AIpid=24") << "somebody else has ended it";
    Hear(Refusal("aiPP"));
    // Closing the menu during the training ends it, too.
    Do(PetMenu::Train);
    Pets::CloseMenu();
    EXPECT_EQ(Happened(), "sends aIPetr AIpid=24");
    EXPECT_FALSE(PetMenu::Current());
}

TEST_F(OwnPet, StaysFrozenAsLongAsWasPaidFor) {
    me->gems = PetConfigData::GetFreezePrice(1);
    OpenMenu();
    EXPECT_EQ(Do(PetMenu::Freeze), "opens PetFreezeUI: Freeze your pet");
    EXPECT_EQ(Yes(), "") << "no duration was chosen";
    EXPECT_EQ(Press("Days/Amount"), "opens SliderUI");
    Press("BottomItems/PositiveButton");
    EXPECT_EQ(Yes(), "opens BluePopupUI: Are you sure?");
    EXPECT_EQ(No(), "back to PetFreezeUI");
    Yes();
    EXPECT_EQ(Yes(), "sends aIPSf AIpid=24 TD=1, closes, waits");
    const auto freeze = [](IPet& pet) {
        pet.freezeStartDateTimeTicks = BrindleTime::Get().ticks;
        pet.freezeEndDateTimeTicks = pet.freezeStartDateTimeTicks + 24 * hour;
    };
    EXPECT_EQ(Hear(Answer("aIPSf", freeze, "ben").Add(NetStrings::TimeInDays, 1)),
              "(1,0).freezeStartDateTimeTicks - > now, (1,0).freezeEndDateTimeTicks - > in 24 hours")
        << "the player who asked pays";
    Refuse("aIPSf");
    me->gems = 100'000;
    Happened();
    EXPECT_EQ(Do(PetMenu::Pet), "") << "it is frozen";
    EXPECT_EQ(Do(PetMenu::Freeze), "opens PetUnfreezeUI: Rex");
    Yes();
    EXPECT_EQ(Yes(), "sends aIPetF AIpid=24, closes, waits");
    EXPECT_EQ(Hear(Answer("aIPetF", [](IPet& pet) { pet.freezeStartDateTimeTicks = pet.freezeEndDateTimeTicks = 0; })),
              "(1,0).freezeStartDateTimeTicks now > -, (1,0).freezeEndDateTimeTicks in 24 hours > -, waits no more");
    Record().freezeStartDateTimeTicks = BrindleTime::Get().ticks;
    Record().freezeEndDateTimeTicks = Record().freezeStartDateTimeTicks + 24 * hour;
    Happened();
    Do(PetMenu::Freeze);
    Record().freezeStartDateTimeTicks = Record().freezeEndDateTimeTicks = 0;
    EXPECT_THAT(Happened(), testing::EndsWith("closes")) << "the ice has melted";
    Do(PetMenu::Freeze);
    EXPECT_EQ(Says("Days/Amount/Text"), "0 days") << "to be chosen again";
    EXPECT_EQ(
        Hear(Answer("aIPSf", freeze).Add(NetStrings::TimeInDays, 2)),
        "gems 100000 > 96000, (1,0).freezeStartDateTimeTicks - > now, (1,0).freezeEndDateTimeTicks - > in 24 hours");
}

TEST_F(OwnPet, BringsHomeWhatItHasFound) {
    OpenMenu();
    me->SetPetsAdventureEndTime(BrindleTime::Get().ticks + hour);
    Happened();
    EXPECT_EQ(Do(PetMenu::Adventure), "opens PetAdventureUI: Adventure");
    EXPECT_EQ(Yes(), "") << "another pet is away";
    me->petsAdventureEndTimeEpoch = 0;
    Happened();
    EXPECT_EQ(Yes(), "sends aIPSA AIpid=24, waits");
    Refuse("aIPSA");
    Do(PetMenu::Adventure);
    Yes();
    EXPECT_EQ(Hear(Answer("aIPSA",
                          [](IPet& pet) {
                              pet.isAtAdventure = true;
                              pet.adventureStartDateTimeTicks = BrindleTime::Get().ticks;
                              pet.adventureRandomizePrizeSeed = 5;
                              pet.happinessWhenAdventureStarted = pet.obedienceWhenAdventureStarted = 90;
                          })),
              "pet is away - > in 2 hours, (1,0).adventureRandomizePrizeSeed -1 > 5, "
              "(1,0).happinessWhenAdventureStarted 0 > 90, (1,0).obedienceWhenAdventureStarted 0 > 90, "
              "(1,0).adventureStartDateTimeTicks - > now, (1,0).isAtAdventure false > true, waits no more");
    EXPECT_EQ(Yes(), "there is no PositiveButton");
    EXPECT_FALSE(me->CanStartNextPetsAdventure());
    Record().isAtAdventure = false;
    Record().adventureStartDateTimeTicks -= 30 * hour;
    Happened();
    No();
    Record().happinessWhenAdventureStarted = Record().obedienceWhenAdventureStarted = 0;
    Record().adventureRandomizePrizeSeed = 0;
    Do(PetMenu::Adventure);
    EXPECT_EQ(Says("PositiveButton/PositiveText"), "Close") << "it has found nothing";
    EXPECT_FALSE(IsAwake("NegativeButton"));
    Back();
    Record().happinessWhenAdventureStarted = Record().obedienceWhenAdventureStarted = 90;
    Record().adventureRandomizePrizeSeed = 5;
    Happened();
    EXPECT_EQ(Do(PetMenu::Adventure), "opens PetAdventureUI: Adventure") << "it is back";
    EXPECT_EQ(Says("PositiveButton/PositiveText"), "Collect");
    const auto slots = std::exchange(me->inventorySlots, std::int16_t(me->inventory.Slots().size()));
    Happened();
    EXPECT_EQ(Yes(), "opens BluePopupUI: Bag full");
    Yes();
    me->inventorySlots = slots;
    Happened();
    EXPECT_EQ(Yes(), "sends aIPcAp AIpid=24, waits");
    BSONObject prizes;
    prizes.Set("Count", 2);
    prizes.Set("C0", CollectableData(SoilBlock, 3, InventoryItemType::Block).GetAsBSON());
    prizes.Set("C1", CollectableData(LureCrabBait, 1, InventoryItemType::Consumable).GetAsBSON());
    EXPECT_EQ(Hear(Answer(
                       "aIPcAp", [](IPet&) {}, "ben")
                       .Add("Prizes", prizes)),
              "")
        << "that is another player's";
    EXPECT_EQ(Hear(Answer("aIPcAp",
                          [](IPet& pet) {
                              pet.adventureRandomizePrizeSeed = -1;
                              pet.adventureCooldownStartDateTimeTicks = BrindleTime::Get().ticks;
                          })
                       .Add("Prizes", prizes)),
              "LureCrabBait 0 > 1, SoilBlock 0 > 3, (1,0).adventureRandomizePrizeSeed 5 > -1, "
              "(1,0).adventureCooldownStartDateTimeTicks - > now, closes, waits no more");
    Run(5);
    Do(PetMenu::Adventure);
    EXPECT_EQ(Says("Sky/Status/Text"), "Tired");
    EXPECT_EQ(Yes(), "");
}

TEST_F(OwnPet, ShortMessagesAboutItAreUnderstood) {
    const auto tell = [&](const CreaturePacket& packet, const WorldItem& record) {
        Message news("AIp");
        news.Add(NetStrings::AIPetData, WritePacket(packet, CreatureKind::Pet));
        if (record) news.Add(NetStrings::WorldItemBase, record->GetAsBSON());
        Hear(news);
        return WorldPet::Find(Id())->conduct;
    };
    Behaves(AIPetBehaviorType::Walk, {1, 5, 7, 0});
    CreaturePacket packet{
        .time = BrindleTime::Get().ticks, .id = Id(), .command = CreatureCommand::Sync, .place = conduct.way.place};
    EXPECT_TRUE(tell(packet, nullptr).IsMoving()) << "that only says where it is";
    Behaves(AIPetBehaviorType::Idle, {60, 37});
    packet.command = CreatureCommand::UpdateBehavior;
    packet.behavior = std::int16_t(PetConduct::PlaceOf(AIPetBehaviorType::Walk));
    packet.behaviorStart = packet.time;
    EXPECT_TRUE(tell(packet, nullptr).IsMoving()) << "as it did before";

    packet.command = CreatureCommand::Spawn;
    packet.type = std::int16_t(AIPetType::Dog);
    const WorldItem newer = DataFactory::SpawnFromBSON(Record().GetAsBSON());
    As<IPet>(newer)->freezeStartDateTimeTicks = packet.time;
    As<IPet>(newer)->freezeEndDateTimeTicks = packet.time + hour;
    tell(packet, newer);
    EXPECT_TRUE(Record().IsFrozen()) << "with its newest record";
    EXPECT_EQ(tell(packet, nullptr).behavior, AIPetBehaviorType::Freeze);
}

TEST_F(OwnPet, RisesALevelWithEnoughExperience) {
    OpenMenu();
    Do(PetMenu::Info);
    EXPECT_FALSE(IsAwake("PositiveButton"));
    Record().experienceAmount = 18'099.96;
    Happened();
    EXPECT_EQ(Yes(), "sends aIPlU AIpid=24, waits");
    Refuse("aIPlU");
    Do(PetMenu::Info);
    Yes();
    EXPECT_EQ(Hear(Message("aIPlU").Add("S", true).Add("U", "me")), "waits no more");
    Yes();
    EXPECT_EQ(Hear(Answer("aIPlU", [](IPet& pet) { pet.experienceAmount = 18'100; })),
              "notes: LEVEL UP: 6, waits no more");
    EXPECT_FALSE(IsAwake("PositiveButton"));
    EXPECT_EQ(Says("Level/Number"), "6");
}

TEST_F(OwnPet, NeedsANameAndIsTheOnlyOneOfItsKind) {
    const auto use = [&] {
        const ItemUse& dog = *ItemUse::Of(VirtualPetDog);
        return dog.refuse(VirtualPetDog) ? "refused" : (dog.act(VirtualPetDog), "");
    };
    me->AddItemToInventory(InventoryKey(VirtualPetDog), 2);
    Happened();
    EXPECT_STREQ(use(), "");
    EXPECT_EQ(Happened(), "opens PetCreateUI: Your new pet");
    EXPECT_EQ(Yes(), "") << "it needs a name";
    EXPECT_EQ(Type("Top/Name", "Rex"), "");
    Press("Colors/All/Color 3");
    EXPECT_EQ(Yes(), "opens PopupUI: Are you sure?");
    EXPECT_THAT(Yes(), testing::ContainsRegex("name=Rex.* baseColor=2"));  // male or female at random
    EXPECT_EQ(Hear(Message("CeP")
                       .Add("S", false)
                       .Add("U", "me")
                       .Add("BlockType", VirtualPetDog)
                       .Add(NetStrings::PickResult, PickUpResult::StackFull)),
              "opens BluePopupUI: Bag full, waits no more");
    Yes();
    const CollectableData dog(PetDog, 1, InventoryKey(PetDog).itemType,
                              InventoryDataFactory::SpawnDataClassForEnum(PetDog));
    EXPECT_EQ(Hear(Message("CeP")
                       .Add("S", true)
                       .Add("U", "me")
                       .Add("BlockType", VirtualPetDog)
                       .Add(NetStrings::CollectableData, dog.GetAsBSON())),
              "sends BUp Bi=3769, PetDog 0 > 1, VirtualPetDog 2 > 1, belt1 0 > 3769, opens GenericClaimPopupUI: "
              "Congratulations!");
    Yes();
    EXPECT_STREQ(use(), "refused") << "there is one already";
}

TEST_F(OwnPet, OnlyItsOwnerCanOpenItsMenu) {
    const Vector2 place = WorldPet::Find(Id())->Center();
    const auto wrench = [&] {
        EXPECT_TRUE(Pets::UseWrench(place, home));
        return Happened();
    };
    EXPECT_EQ(wrench(), "");
    EXPECT_TRUE(PetMenu::Current());
    Pets::CloseMenu();
    EXPECT_FALSE(PetMenu::Current());
    Happened();
    constexpr Vector2 aside{1, 0};
    EXPECT_FALSE(Pets::UseWrench(place + aside, home + Vector2i{3, 0}));
    EXPECT_TRUE(Pets::UseWrench(place + aside, home)) << "its basket works, too";
    Happened();
    EXPECT_TRUE(PetMenu::Current());
    Pets::CloseMenu();
    Behaves(AIPetBehaviorType::Pet, {0, 0, 0});
    wrench();
    EXPECT_FALSE(PetMenu::Current()) << "it is busy with somebody";
    Behaves(AIPetBehaviorType::Idle, {60, 37});
    world->lockWorldDataHelper->playerWhoOwnsLockId = "ben";
    EXPECT_EQ(wrench(), "(-2,0).playerWhoOwnsLockId me > ben, opens PetInfoLiteUI: Pet");
    Back();
    world->SetBlock(None, home);
    EXPECT_EQ(Happened(), "(1,0) PetDog > None");
    EXPECT_FALSE(Pets::UseWrench(place, home)) << "it is gone with its basket";
}

// What others see of it in the world: its picture, pose and sign, and what is around it.
TEST_F(OwnPet, ShowsItsCondition) {
    const auto seen = [this] {
        Run(1.5f);  // signs take turns
        const WorldPet* pet = WorldPet::Find(Id());
        if (!pet) return std::string("it is gone");
        const auto* figure = pet->node->GetComponent<PetFigure>();
        const auto* sign = pet->node->GetComponent<PetSign>();
        std::string all = figure->visible ? fmt::format("{} {}", figure->coat.size, NameOf(figure->Shown())) : "";
        for (const auto& child : pet->node->Children()) {
            const auto* name = child->GetComponent<TextLabel>();
            const auto* cloud = child->GetComponent<ParticleSystem>();
            if (!child->IsActive() || (name && !name->visible) || (cloud && !cloud->IsPlaying())) continue;
            all += ", " + (name ? name->text.Text() : child->name);
        }
        return all + (sign->Shown() ? std::string(", ") + sign->Shown() : "");
    };
    const struct {
        const char* how;
        std::function<void(IPet& pet, std::int64_t now)> change;
        const char* seen;
    } steps[] = {
        {"well", [](IPet&, std::int64_t) {}, "0 Stand_Neutral, Rex"},
        {"hungry", [](IPet& pet, std::int64_t) { pet.hunger = 10; }, "0 Stand_Neutral, pets/SignHungry"},
        {"dirty, too", [](IPet& pet, std::int64_t) { pet.hygiene = 10; }, "0 Stand_Neutral, PetDirty, pets/SignDirty"},
        {"fed and washed", [](IPet& pet, std::int64_t) { pet.hunger = pet.hygiene = 90; }, "0 Stand_Neutral, Rex"},
        {"sick", [](IPet& pet, std::int64_t now) { pet.sicknessStartDateTimeTicks = now; },
         "0 Stand_Neutral, pets/SignSick"},
        {"cured", [](IPet& pet, std::int64_t) { pet.sicknessStartDateTimeTicks = 0; }, "0 Stand_Neutral, Rex"},
        {"frozen and hungry",
         [](IPet& pet, std::int64_t now) {
             pet.hunger = 10;
             pet.freezeStartDateTimeTicks = now, pet.freezeEndDateTimeTicks = now + hour;
         },
         "0 Stand_Neutral, Rex"},
        {"thawed and fed",
         [](IPet& pet, std::int64_t) {
             pet.freezeStartDateTimeTicks = pet.freezeEndDateTimeTicks = 0, pet.hunger = 90;
         },
         "0 Stand_Neutral, Rex"},
        {"grown", [](IPet& pet, std::int64_t) { pet.experienceAmount = 200'000; }, "1 Stand_Neutral, Rex"}};
    for (const auto& [how, change, expected] : steps) {
        change(Record(), BrindleTime::Get().ticks);
        EXPECT_EQ(seen(), expected) << how;
    }
    Behaves(AIPetBehaviorType::Adventure, {2, 0});
    EXPECT_EQ(seen(), ", Rex, PetAdventure, pets/Away");
    Behaves(AIPetBehaviorType::Idle, {60, 37});
    EXPECT_EQ(seen(), "1 Stand_Neutral, Rex") << "it is back";
    Behaves(AIPetBehaviorType::Idle, {60, 37}, true);
    EXPECT_EQ(WorldPet::All().size(), 1u) << "announced again";
    controller->selectedTool = SelectedTool::ToolWrench;
    EXPECT_EQ(seen(), "1 Stand_Neutral, Rex, marks/wrench-icon") << "it can be opened";
    controller->selectedTool = SelectedTool::None;
    EXPECT_EQ(seen(), "1 Stand_Neutral, Rex");
}

// They are first told that it is there, and then what it is doing.
TEST_F(OwnPet, NewcomersSeeNoStartingEffects) {
    const auto bursts = [] { return ControllerHelper::particleManager->node->ChildCount(); };
    const auto tell = [](const CreaturePacket& packet) {
        ::Hear(Message("AIp").Add(NetStrings::AIPetData, WritePacket(packet, CreatureKind::Pet)).Document());
    };
    Behaves(AIPetBehaviorType::Freeze, {2, 0});
    EXPECT_EQ(bursts(), 1);
    const DateTime now = BrindleTime::Get();
    conduct.Begin(AIPetBehaviorType::LevelUp, {0, 37, 5, 1}, now);
    tell(conduct.Spawning(Id(), now));
    conduct.Begin(AIPetBehaviorType::Freeze, {2, 0}, now);
    tell(conduct.Changing(Id(), now));
    Run(0.1f);
    EXPECT_EQ(bursts(), 1);
}

// Each pet is created from scratch.
TEST_F(OwnPet, ANewOneInheritsNothingFromTheLast) {
    const auto use = [&](BlockType type) {
        ItemUse::Of(type)->act(type);
        return Happened();
    };
    Give(VirtualPetDog), Give(VirtualPetCat);
    use(VirtualPetDog);
    Type("Top/Name", "Rex");
    Press("Colors/All/Color 5");
    Press("Colors/All/Color 20");
    No();
    Random::Seed(1);
    use(VirtualPetCat);
    EXPECT_EQ(Yes(), "") << "it has no name yet";
    EXPECT_EQ(Type("Top/Name", "Tom"), "");
    EXPECT_EQ(Type("Top/Name", "*"), "notes: That's no name!");
    EXPECT_EQ(Yes(), "") << "that was no name";
    Type("Top/Name", "Tom");
    const std::string gender = Says("Top/Gender/Text");
    Press("Top/Gender");
    EXPECT_NE(Says("Top/Gender/Text"), gender);
    Press("Top/Gender");
    Press("Colors/All/Color 3");
    Press(fmt::format("Colors/All/Color {}", Shown().RowsOf("Colors/All/Color").Count()));
    Yes();
    EXPECT_EQ(
        Yes(),
        "sends CeP BlockType=VirtualPetCat IDK=(name=Tom gender=1 baseColor=2 section4Color=11 "
        "adventureRandomizePrizeSeed=-1 health=80 hunger=55 happiness=55 hygiene=55 obedience=50), closes, waits");
}

TEST_F(OwnPet, ANewMenuWaitsForNoOldAnswer) {
    me->gems = 100'000;
    Happened();
    OpenMenu();
    EXPECT_EQ(Do(PetMenu::Pet), "sends aiPP AIpid=24");
    Pets::CloseMenu();
    Happened();
    OpenMenu();
    EXPECT_EQ(Do(PetMenu::Clean), "sends aIpc AIpid=24") << "nothing is awaited in a new menu";
    Run(11);
    EXPECT_EQ(Do(PetMenu::Clean), "sends aIpc AIpid=24") << "the server hasn't answered";
    Hear(Refusal("aIpc"));
    EXPECT_EQ(Do(PetMenu::Feed), "");
    EXPECT_THAT(Do(PetMenu::Item), testing::EndsWith("opens MainMenuShop")) << "without food";
    CloseAll();
    Happened();
    Pets::CloseMenu();
    Happened();
    OpenMenu();
    Do(PetMenu::Info);
    world->SetBlock(None, home);
    EXPECT_EQ(Happened(), "(1,0) PetDog > None, closes") << "it was taken away";
    EXPECT_FALSE(PetMenu::Current());
}

// Each screen is about the pet that it was opened for, as it is now.
TEST_F(OwnPet, IsNotConfusedWithAnother) {
    const Vector2i place = home + Vector2i{2, 0};
    world->SetBlock(None, place);
    world->SetBlock(PetCat, place);
    IPet& cat = *As<IPet>(world->GetWorldItemData(place));
    cat.name = "Tom", cat.ownerPlayerID = "me";
    cat.happiness = 81, cat.obedience = 23;
    cat.experienceAmount = PetConfigData::GetTotalExperienceAmountToLevel(PetConfigData::topLevel);
    cat.dateOfBirthTicks = cat.lastStatsUpdatedDateTimeTicks = BrindleTime::Get().ticks;
    PetConduct lives;
    lives.kind = AIPetType::Cat;
    lives.way.place = {float(home.x) + 0.3f, float(home.y)};  // both are under one finger
    lives.Begin(AIPetBehaviorType::Idle, {60, 37}, BrindleTime::Get());
    const CreaturePacket packet = lives.Spawning(cat.itemId, BrindleTime::Get());
    Hear(Message("AIp").Add(NetStrings::AIPetData, WritePacket(packet, CreatureKind::Pet)));
    const struct {
        int id;
        const char *name, *care, *lines;
    } pets[] = {{Id(), "Rex", "Care points (+50 / hour)", "Rex | Male dog | 1 | 55% | 50%"},
                {cat.itemId, "Tom", "Highest level", "Tom | Tomcat | 10 | 81% | 23%"}};
    for (const auto& [id, name, care, lines] : pets) {
        EXPECT_TRUE(Pets::UseWrench(WorldPet::Find(id)->Center(), home));
        Happened();
        ASSERT_TRUE(PetMenu::Current());
        EXPECT_EQ(PetMenu::Current()->PetId(), id) << "the nearer one";
        Pets::CloseMenu();
        Pets::OpenScreen(Screen::PetInfoUI, id);
        Happened();
        EXPECT_EQ(Says("HeaderText"), name);
        EXPECT_EQ(Says("Level/Title"), care);
        Back();
        Pets::OpenScreen(Screen::PetInfoLiteUI, id);  // what visitors read
        Happened();
        std::string values;
        for (int i = 0; i < 5; i++) values += (i ? " | " : "") + Reads(*Shown().RowsOf("Lines/Row")[i]->Find("Value"));
        EXPECT_EQ(values, lines);
        Back();
    }
}
