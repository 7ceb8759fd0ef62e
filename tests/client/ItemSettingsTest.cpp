// Settings of placed items: changes reach the record only with Accept.
#include "client/session/NetworkClient.h"
#include "client/ui/items/PlacedItemUI.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Layouts.h"
#include "features/locks/LockRights.h"
#include "model/config/text/TextManager.h"
#include "model/items/DataFactory.h"
#include "model/items/Doors.h"
#include "model/items/Locks.h"
#include "model/items/Signs.h"
#include "model/items/SmallRecords.h"
#include "model/items/Spawners.h"
#include "model/items/Wiring.h"
#include "tests/client/HudStage.h"

using enum BlockType;

namespace {
class ItemSettings : public HudStage {
protected:
    ItemSettings() {
        Enter();
        if (!ControllerHelper::networkClient)
            ControllerHelper::networkClient = Node::Create("NetworkClient")->AddComponent<NetworkClient>();
        place = here + Vector2i{1, 0};
    }
    template <class Record>
    Record& Open(Screen screen, BlockType type) {
        controller->player->ResetFunctionalityLocal(here, false);  // back from where the last case ended
        Run(0.1f);
        world->SetBlock(None, place);
        world->SetBlock(type, place, LayerType::Block, {"me", "ANN"});
        PlacedItemUI::Open(screen, place);
        Run(0.6f);
        EXPECT_EQ(Top(), screen);
        Sent();
        return *As<Record>(world->GetWorldItemData(place));
    }
    Node* Part(const std::string& path) {
        Node* part = Layouts::Find(ControllerHelper::rootUI->GetMenufromCache(Top())->node, path);
        if (!part) throw std::runtime_error(path + " isn't there");
        return part;
    }
    void WalkAway() const { controller->player->ResetFunctionalityLocal(here + Vector2i{9, 0}, false); }
    Vector2i place;
};
}  // namespace

TEST_F(ItemSettings, ReachTheRecordOnlyWithAccept) {
    const struct {
        const char* name;
        std::function<void()> leave;
        bool isKept;
    } ways[] = {{"back", [] { Press(Key::Escape); }, false},
                {"accept", [this] { Tap(Part("PositiveButton")); }, true},
                {"death", [this] { controller->player->KillPlayer(FrostTrap); }, false},
                {"distance", [this] { WalkAway(); }, false}};
    for (const auto& [name, leave, isKept] : ways) {
        SCOPED_TRACE(name);
        const auto& sign = Open<ISign>(Screen::ItemSignUI, Sign);
        auto* field = Part("Form/Message0/Value")->GetComponent<InputField>();
        field->TakeKeyboard();
        field->SetText("Cats 🐱");
        if (name == std::string("back")) field->ReleaseKeyboard(), Run(0.1f);
        leave();
        Run(0.6f);
        EXPECT_EQ(sign.text, isKept ? "Cats <sprite=\"emj\" name=\"1f431\">" : "");
        EXPECT_EQ(Sent().find("ID='WIU'") != std::string::npos, isKept);
    }
}

TEST_F(ItemSettings, OpenAtTheirFinalSize) {
    world->SetBlock(Sign, place, LayerType::Block, {"me", "ANN"});
    PlacedItemUI::Open(Screen::ItemSignUI, place);
    const auto* screen = ControllerHelper::rootUI->GetMenufromCache(Screen::ItemSignUI);
    for (int frame = 0; frame < 60 && screen->tweenState != MenuTweenState::Visible; frame++) Run(0.01f);
    const float opened = screen->node->LocalScale().x;
    Run(0.1f);
    EXPECT_FLOAT_EQ(screen->node->LocalScale().x, opened);
}

// Including what a row keeps outside the edited copy, and what is being typed.
TEST_F(ItemSettings, ChangesByOthersAreShownAndOwnOnesStay) {
    const auto hear = [this](const std::function<void(WorldItemBase&)>& change) {
        const WorldItem now = DataFactory::SpawnFromBSON(world->GetWorldItemData(place)->GetAsBSON());
        change(*now);
        BSONObject message;
        message.Set("x", place.x);
        message.Set("y", place.y);
        message.Set("WiB", now->GetAsBSON());
        world->WorldItemUpdate(message);
        Run(0.1f);
    };
    Open<LockData>(Screen::ItemLockWorldUI, LockWorldBattle);
    Tap(Part("Form/HITTING_ALLOWED/Value"));
    hear([](WorldItemBase& item) { dynamic_cast<LockData&>(item).isBattleOn = true; });
    EXPECT_EQ(Part("Form/BATTLE/Value/Text")->GetComponent<Label>()->Text(), Text("END_BATTLE"));
    Tap(Part("PositiveButton"));
    const auto& lock = *As<ILockWorld>(world->GetWorldItemData(place));
    EXPECT_TRUE(lock.isBattleOn);
    EXPECT_FALSE(lock.punchingAllowed);

    Open<IWiringTriggerCustom>(Screen::ItemWiringTriggerCustomUI, WiringTriggerPressurePadCustom);
    auto* field = Part("Form/CONDITIONS_X/Value")->GetComponent<InputField>();
    field->TakeKeyboard();
    field->SetText("7");
    hear([](WorldItemBase& item) { dynamic_cast<IWiringTriggerCustom&>(item).conditions2 = {5}; });
    EXPECT_TRUE(field->HasKeyboard());
    field->ReleaseKeyboard();
    Run(0.1f);
    Tap(Part("PositiveButton"));
    const auto& pad = *As<IWiringTriggerCustom>(world->GetWorldItemData(place));
    EXPECT_THAT(pad.conditions1, testing::ElementsAre(7));
    EXPECT_THAT(pad.conditions2, testing::ElementsAre(5));

    Open<ISign>(Screen::ItemSignUI, Sign);
    Part("Form/Message0/Value")->GetComponent<InputField>()->TakeKeyboard();
    Input::PutStroke({Key::None, "Hello"});
    Run(0.1f);
    const auto tapBeside = [] {
        Input::PutTouch(0, Input::Phase::Began, {20, 360});
        Input::PutTouch(0, Input::Phase::Ended, {20, 360});
        Run(0.6f);
    };
    tapBeside();  // ends the typing
    hear([](WorldItemBase& item) { item.blockDirection = BlockDirection::Left; });
    tapBeside();
    EXPECT_EQ(Top(), Screen::ItemSignUI) << "the text is lost";
}

// Only chosen enemies have a share, and one that is deselected leaves nothing behind.
TEST_F(ItemSettings, ASpawnerKeepsItsChosenEnemiesWithTheirShares) {
    auto& spawner = Open<IAIEnemySpawner>(Screen::AIEnemySpawnerUI, AIEnemySpawnerBasic);
    spawner.possibleAIEnemyTypes = spawner.aiEnemyTypesShuffleBagValue = spawner.aiEnemyDirections = {};
    const auto reopen = [&] {
        Press(Key::Escape);
        PlacedItemUI::Open(Screen::AIEnemySpawnerUI, place);
        Run(0.6f);
        Sent();
    };
    reopen();
    const auto count = [&](const char* name) {
        int rows = 0;
        for (const auto& row : Part("Form/OFFSET_X")->Parent()->Children())
            rows += row->IsActive() && row->name == name;
        return rows;
    };
    EXPECT_EQ(count("SPAWN_SHARE"), 0);
    Tap(Part("Form/Switch0/Value"));
    EXPECT_EQ(count("SPAWN_SHARE"), 1);
    Tap(Part("Form/SPAWN_SHARE/Value/More"));
    auto* offset = Part("Form/OFFSET_X/Value/Field")->GetComponent<InputField>();
    offset->TakeKeyboard();
    offset->SetText("-1");
    offset->ReleaseKeyboard();
    Run(0.1f);
    Tap(Part("PositiveButton"));
    ASSERT_EQ(spawner.possibleAIEnemyTypes.size(), 1u);
    const std::vector<std::int32_t> chosen = spawner.possibleAIEnemyTypes;
    EXPECT_EQ(spawner.aiEnemyTypesShuffleBagValue, std::vector({2}));
    EXPECT_EQ(spawner.aiEnemyDirections.size(), 1u);
    EXPECT_EQ(spawner.offsetX, -1);
    EXPECT_NE(Sent().find("ID='WIU'"), std::string::npos);

    reopen();
    EXPECT_EQ(spawner.possibleAIEnemyTypes, chosen) << "it was only looked at";
    EXPECT_EQ(count("SPAWN_SHARE"), 1);
    EXPECT_EQ(Part("Form/SPAWN_SHARE/Value/Field")->GetComponent<InputField>()->Text(), "2");
    Tap(Part("Form/Switch0/Value"));
    EXPECT_EQ(count("SPAWN_SHARE"), 0);
    Tap(Part("PositiveButton"));
    EXPECT_TRUE(spawner.possibleAIEnemyTypes.empty() && spawner.aiEnemyTypesShuffleBagValue.empty());
}

TEST_F(ItemSettings, RightsAreTakenAwayOnlyWithAccept) {
    for (const bool accepts : {true, false}) {
        world->SetBlock(None, place);
        world->SetBlock(LockWorld, place, LayerType::Block, {"me", "ANN"});
        auto& lock = *As<LockData>(world->GetWorldItemData(place));
        lock.playersWhoHaveAccessToLock = {"b;BEN", "c;CAT"};
        EditLockRights(place, true, {});
        Run(0.6f);
        Sent();
        Tap(Part("People/Row 2/Switch"));  // the first one is the owner
        accepts ? Tap(Part("PositiveButton")) : WalkAway();
        Run(0.6f);
        EXPECT_EQ(lock.playersWhoHaveAccessToLock.size(), accepts ? 1u : 2u);
        EXPECT_EQ(Sent().find("ID='WIU'") != std::string::npos, accepts);
    }
}

TEST_F(ItemSettings, ADiplomaTakesTheChosenAchievementEvenWhenItsOwnerWalksAway) {
    me->achievementState.SetLocalAchievementLevel(Achievement::GemFarmer, 2);
    const struct {
        std::function<void()> leave;
        bool isSent;
    } ways[] = {{[] { Press(Key::Escape); }, false}, {[this] { WalkAway(); }, true}};
    for (const auto& [leave, isSent] : ways) {
        const auto& diploma = Open<DiplomaData>(Screen::ItemDiplomaUI, Diploma);
        EXPECT_FALSE(Layouts::Find(ControllerHelper::rootUI->GetMenufromCache(Top())->node, "Achievements/Row 2"));
        Tap(Part("Achievements/Row 1/Button"));
        leave();
        Run(0.6f);
        EXPECT_EQ(Sent().find("AT=4") != std::string::npos, isSent);
        EXPECT_LT(diploma.achievementType, 1) << "the server decides";
        controller->player->ResetFunctionalityLocal(here, false);
    }
    // Accepted as it is, it takes over a new star. Tapping the chosen achievement again leaves the diploma empty.
    auto& diploma = Open<DiplomaData>(Screen::ItemDiplomaUI, Diploma);
    Press(Key::Escape);
    diploma.achievementType = int(Achievement::GemFarmer);
    for (const bool hasNewStar : {true, false}) {
        diploma.stars = hasNewStar ? 1 : 2;
        PlacedItemUI::Open(Screen::ItemDiplomaUI, place);
        Run(0.6f);
        Sent();
        if (!hasNewStar) Tap(Part("Achievements/Row 1/Button"));
        Tap(Part("PositiveButton"));
        EXPECT_NE(Sent().find(hasNewStar ? "AT=4" : "AT=0"), std::string::npos);
    }
}

TEST_F(ItemSettings, LevelsOfADoorStayInOrder) {
    const auto enter = [&](const char* row, const char* number) {
        auto* field = Part(std::string("Form/") + row + "/Value/Field")->GetComponent<InputField>();
        field->TakeKeyboard();
        field->SetText(number);
        field->ReleaseKeyboard();
    };
    for (const int before : {0, 20}) {  // the second door has a highest level already
        auto& door = Open<IDoorLevelVIP>(Screen::ItemDoorLevelVIPUI, DoorLevel);
        if (before > 0) {
            Press(Key::Escape);
            door.minLevel = 10;
            door.maxLevel = before;
            PlacedItemUI::Open(Screen::ItemDoorLevelVIPUI, place);
            Run(0.6f);
        } else {
            enter("MIN_DOOR_LEVEL", "10");
        }
        enter("MAX_DOOR_LEVEL", "5");
        EXPECT_EQ(Part("Form/MAX_DOOR_LEVEL/Value/Field")->GetComponent<InputField>()->Text(), "10");
        if (before == 0) {
            Press(Key::Escape);  // saves, too
            EXPECT_EQ(door.maxLevel, 10);
            continue;
        }
        Tap(Part("Form/MAX_DOOR_LEVEL/Value/Less"));
        Press(Key::Escape);
        EXPECT_EQ(door.minLevel, 10);
        EXPECT_EQ(door.maxLevel, 0) << "a highest level below the lowest means none";
    }
}

TEST_F(ItemSettings, ASmallLockCanCoverItsOwnTilesAgain) {
    auto& lock = Open<ILockSmall>(Screen::ItemLockSmallUI, LockSmall);
    const auto covered = lock.lockMapPoints;
    for (const bool onlyBuilt : {true, false}) {
        if (Top() != Screen::ItemLockSmallUI) PlacedItemUI::Open(Screen::ItemLockSmallUI, place), Run(0.6f);
        Tap(Part("Form/IGNORE_EMPTY_AREA/Value"));
        Tap(Part("PositiveButton"));
        EXPECT_EQ(lock.ignoreEmptyArea, onlyBuilt);
        EXPECT_GT(lock.lockMapPoints.size(), 1u);
        EXPECT_EQ(lock.lockMapPoints == covered, !onlyBuilt) << "with or without the air above the ground";
    }
}

TEST_F(ItemSettings, ConditionsAreListsOfNumbers) {
    auto& pad = Open<IWiringTriggerCustom>(Screen::ItemWiringTriggerCustomUI, WiringTriggerPressurePadCustom);
    auto* field = Part("Form/CONDITIONS_X/Value")->GetComponent<InputField>();
    field->TakeKeyboard();
    field->SetText(" 7 ,,x,99999999999,5,");
    field->ReleaseKeyboard();
    Tap(Part("PositiveButton"));
    EXPECT_THAT(pad.conditions1, testing::ElementsAre(7, -1, -1, -1, 5, -1));
    EXPECT_TRUE(pad.conditions2.empty());
}

TEST_F(ItemSettings, ATimerRunsBetweenASecondAndADay) {
    world->SetBlock(WiringLogicGateDELAYTIMER, place, LayerType::Wiring);
    const struct {
        const char *row, *number, *sent;
    } cases[] = {{"SECONDS", "0", "w1=1"}, {"MINUTES", "2", "w1=121"}, {"HOURS", "24", "w1=86400"}};
    for (const auto& [row, number, sent] : cases) {
        PlacedItemUI::Open(Screen::ItemTimerUI, place);
        Run(0.6f);
        ASSERT_EQ(Top(), Screen::ItemTimerUI);
        Sent();
        auto* field = Part(std::string("Form/") + row + "/Value/Field")->GetComponent<InputField>();
        field->TakeKeyboard();
        field->SetText(number);
        Tap(Part("PositiveButton"));
        const std::string message = Sent();
        EXPECT_NE(message.find(sent), std::string::npos) << message;
        EXPECT_EQ(message.find("w2"), std::string::npos) << "it has one duration";
    }
}

// Only the server's answer changes the gate.
TEST_F(ItemSettings, ATimerShowsWhatItsGateHas) {
    const auto open = [&] {
        PlacedItemUI::Open(Screen::ItemTimerUI, place);
        Run(0.6f);
        Sent();
        std::string shown;
        for (const auto& row : Part("Form/SECONDS")->Parent()->Children())
            if (const auto* field = row->GetComponentInChildren<InputField>(); field && row->IsActive())
                shown += field->Text() + " ";
        return shown;
    };
    world->SetBlock(WiringLogicGateTIMER, place, LayerType::Wiring);
    auto gate = WiringItem::Make(WiringLogicGateTIMER);
    gate->durationInSeconds = 3661;
    gate->offDurationInSeconds = 65;
    world->WiringItemBaseUpdate(place, std::move(gate));
    EXPECT_EQ(open(), "1 1 1 0 1 5 ");
    Tap(Part("PositiveButton"));
    EXPECT_THAT(Sent(), testing::AllOf(testing::HasSubstr("w1=3661"), testing::HasSubstr("w2=65")));
    world->WiringItemBaseUpdate(place, nullptr);
    EXPECT_EQ(open(), "0 0 1 0 0 1 ") << "one without wires";
}
