// Characters in worlds: how they greet players, what they say, and how administrators set them up.
#include "client/session/LoadingScreenController.h"
#include "client/session/NetworkClient.h"
#include "client/ui/hud/WorldButtonsUI.h"
#include "client/ui/items/PlacedItemUI.h"
#include "client/ui/widgets/DropDown.h"
#include "client/ui/widgets/TypeOut.h"
#include "client/view/FreeSpaceController.h"
#include "client/view/GenericStorage.h"
#include "client/view/TileFigure.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/ui/Label.h"
#include "features/characters/Characters.h"
#include "features/characters/OverHead.h"
#include "features/vendors/Vendors.h"
#include "model/data/DailyQuest.h"
#include "model/data/InfoGivers.h"
#include "model/data/QuestGivers.h"
#include "model/data/VendorCatalogs.h"
#include "model/items/NPCs.h"
#include "model/items/Signs.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/Played.h"

using enum BlockType;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {
class CharacterStage : public HudStage {
protected:
    void SetUp() override {
        me->playerAdminStatus = AdminStatus::Admin;
        Enter();
        there = here + Vector2i{10, 0};
    }
    template <class Record>
    Record& Put(BlockType block) {
        world->SetBlock(None, there);
        world->SetBlock(block, there);
        return *As<Record>(world->GetWorldItemData(there));
    }
    void Come(int distance) const {
        controller->player->ResetFunctionalityLocal(there - Vector2i{distance, 0}, false);
        Run(0.1f);
    }
    static void Read(InfoType topic) {
        IInfoNPC informant;
        informant.infoType = int(topic);
        InfoGiverUI::SetItemInfoNPCUIValues(informant);
        ControllerHelper::rootUI->Open(Screen::InfoGiverUI);
        Run(1);
    }
    static std::string Page() {
        const Node* screen = ControllerHelper::rootUI->GetMenufromCache(Screen::InfoGiverUI)->node;
        return screen->Find("Talk/Bubble/Text")->GetComponent<Label>()->Text();
    }
    static void AcceptAll(Screen settings, Vector2i mapPoint) {
        PlacedItemUI::Open(settings, mapPoint);
        Run(1);
        dynamic_cast<PlacedItemUI*>(ControllerHelper::rootUI->GetMenufromCache(settings))->Accept();
        Run(1);
    }
    Vector2i there;
};
}  // namespace

TEST_F(CharacterStage, AVendorGreetsWheneverSomebodyApproaches) {
    Put<IVendorNPC>(VendorNPC);
    controller->ChangeBlock(there);
    for (int visit = 0; visit < 2; visit++) {
        Come(4);
        EXPECT_FALSE(Characters::IsTalking(there));
        Come(3);
        EXPECT_TRUE(Characters::IsTalking(there));
        Run(3);
        EXPECT_FALSE(Characters::IsTalking(there));  // only once, as long as the player stays
    }
}

TEST_F(CharacterStage, ASignShowsNewsUntilItIsRead) {
    InfoGivers::infoGiverList[InfoType::Clan].versionNumber = 1;
    Put<IInfoNPC>(InfoNPC).infoType = int(InfoType::Clan);
    controller->ChangeBlock(there);
    Come(3);
    for (int frame = 0; frame < 5; frame++) {
        EXPECT_TRUE(Characters::HasNewSign(there));
        Run(0.01f);
    }
    Come(2);
    EXPECT_FALSE(Characters::HasNewSign(there));
    Come(3);
    OutgoingMessages::ClearMessages();
    Read(InfoType::Clan);  // a page
    EXPECT_THAT(Sent(), HasSubstr("ID='IVN'"));
    EXPECT_FALSE(Characters::HasNewSign(there));
    ControllerHelper::rootUI->Close(Screen::InfoGiverUI);
    Run(1);
    Read(InfoType::Clan);
    EXPECT_THAT(Sent(), Not(HasSubstr("ID='IVN'")));
}

TEST_F(CharacterStage, TheWorldOfTheWeekIsUpToDate) {
    for (const char* name : {"MEADOW", "HARBOUR"}) {
        StaticPlayer::currentWotwName = name;
        Read(InfoType::WOTW);
        EXPECT_THAT(Page(), HasSubstr(name));
        ControllerHelper::rootUI->Close(Screen::InfoGiverUI);
        Run(1);
    }
}

TEST_F(CharacterStage, UntouchedSettingsAreKept) {
    there = here + Vector2i{1, 0};
    auto& vendor = Put<IVendorNPC>(VendorNPC);
    vendor.vendorNPCCatalogs = {7, 2};
    vendor.blockDirection = BlockDirection::Left;
    AcceptAll(Screen::ItemVendorNPCUI, there);
    EXPECT_THAT(vendor.vendorNPCCatalogs, ElementsAre(2, 7));
    EXPECT_EQ(vendor.blockDirection, BlockDirection::Left);

    // A new character gives the first quest line; an unknown line is kept.
    const std::pair<std::string, std::string> lines[] = {
        {"", QuestGivers::GetIDs().front()}, {"Summer", "Summer"}, {"Forgotten", "Forgotten"}};
    for (const auto& [before, after] : lines) {
        auto& giver = Put<IQuestNPC>(QuestNPC);
        giver.questLineType = before;
        AcceptAll(Screen::ItemQuestNPCUI, there);
        EXPECT_EQ(giver.questLineType, after);
    }
}

namespace {
class Informants : public Played {
protected:
    std::string Ask(BlockType block) {
        ControllerHelper::worldButtonsUI->Process(there);
        const std::string news = Happened();
        EXPECT_EQ(world->GetBlockType(there), block);
        return news;
    }
    std::string Ask(InfoType topic) {
        there = Put(InfoNPC);
        As<IInfoNPC>(world->GetWorldItemData(there))->infoType = int(topic);
        Happened();
        return Ask(InfoNPC);
    }
    Vector2i there;
};
}  // namespace

TEST_F(Informants, LeadToWhatTheyTalkAbout) {
    StaticPlayer::currentWotwName = "MEADOW";
    const struct {
        InfoType topic;
        const char *button, *screen, *news;
    } cases[] = {
        {InfoType::Mining, "WarpButton", "opens InfoGiverUI: The mines", "sends TTjW W=VANTORAMINES, closes, waits"},
        {InfoType::WOTW, "WarpButton", "opens InfoGiverUI: World of the week",
         "sends GVN VT=1, sends TTjW W=MEADOW, gV - > -1 0, closes, waits"},  // it is no longer new
        {InfoType::VIP, "ShopButton", "opens InfoGiverUI: VIP", "sends BcsU, sends ULS LS=#shop, opens MainMenuShop"},
        {InfoType::FishMonger, "", "opens FishingRecyclerUI: Fishmonger", ""},
        {InfoType::MiningGearSeller, "", "opens ItemMiningGearUI: Mining gear", ""}};
    for (const auto& [topic, button, screen, news] : cases) {
        SCOPED_TRACE(int(topic));
        EXPECT_EQ(Ask(topic), screen);
        if (button[0]) {
            EXPECT_EQ(Press(std::string("Buttons/") + button), news);
        }
        LoadingScreenController::HideLoading();
        SceneLoader::WorldJoinSuccess();  // the player hasn't decided yet
        EXPECT_EQ(StaticPlayer::GetAndResetLastWorldBeforeTeleport(),
                  button == std::string_view("WarpButton") ? "TEST" : "")
            << "the player can go back";
        ControllerHelper::networkClient->ClearTryToJoinActions();
        if (Top() != Screen::GameplayUI) ControllerHelper::rootUI->Close(Top());
        Happened();
    }
}

TEST_F(Informants, GiveTheirOwnQuestLine) {
    there = Put(QuestNPC);
    auto& giver = *As<IQuestNPC>(world->GetWorldItemData(there));
    Happened();
    EXPECT_EQ(Ask(QuestNPC), "") << "it has no quests";
    giver.questLineType = QuestGivers::GetIDs().front();
    Happened();
    EXPECT_EQ(Ask(QuestNPC), "opens QuestGiverUI: Not today");
}

// The first tap on a page completes its text, the second turns the page. The news is read once the last page is shown.
TEST_F(Informants, ShowAllTheirPagesEachTime) {
    InfoGiver& giver = InfoGivers::infoGiverList[InfoType::Clan];
    const InfoGiver before = giver;
    giver.versionNumber = 1;
    giver.bodyTexts = {std::string(300, 'a'), std::string(300, 'b'), std::string(300, 'c')};
    for (const bool isNew : {true, false}) {
        Ask(InfoType::Clan);
        for (std::size_t page = 0; page < giver.bodyTexts.size(); page++) {
            const bool isLast = page + 1 == giver.bodyTexts.size();
            const auto* text = Shown().FindComponent<Label>("Talk/Bubble/Text");
            EXPECT_TRUE(IsTypingOut(text));
            EXPECT_EQ(Press("Talk/Bubble"), "");
            EXPECT_FALSE(IsTypingOut(text));
            EXPECT_EQ(text->Text(), giver.bodyTexts[page]);
            EXPECT_EQ(IsAwake("Buttons/NextButton"), !isLast);
            const std::string news = Press("Talk/Bubble");
            EXPECT_EQ(news.find("IVN") != std::string::npos, isNew && page + 2 == giver.bodyTexts.size()) << news;
        }
        EXPECT_EQ(Says("Talk/Bubble/Text"), giver.bodyTexts.back()) << "this is the last page";
        Back();
    }
    giver = before;
}

TEST_F(Informants, OfferOnlyWhatIsStillAvailable) {
    const struct {
        InfoType topic;
        std::function<void()> buy;
    } cases[] = {{InfoType::OldFisherman, [this] { me->PlayerBoughtFTUESoldItemID(FTUESoldItemID::FishingKit); }},
                 {InfoType::CardGame, [this] { me->AddAlreadyBoughtOneTimeItem("CardPackStarter"); }}};
    me->accountAge = DateTime::UtcNow();
    for (const auto& [topic, buy] : cases)
        for (const bool isBought : {false, true}) {
            if (isBought) buy();
            Ask(topic);
            EXPECT_EQ(IsAwake("Buttons/ShopButton"), !isBought) << int(topic);
            EXPECT_FALSE(IsAwake("Buttons/WarpButton")) << "another informant leads there";
            Back();
            Ask(InfoType::Mining);
            EXPECT_TRUE(IsAwake("Buttons/WarpButton"));
            EXPECT_FALSE(IsAwake("Buttons/ShopButton"));
            Back();
        }
}

// Only the wrench is different: it opens the settings, if the player may change them.
TEST_F(Informants, CanBeTappedWithAnyToolInHand) {
    there = Put(InfoNPC);
    As<IInfoNPC>(world->GetWorldItemData(there))->infoType = int(InfoType::Mining);
    for (const SelectedTool tool : {SelectedTool::Bait, SelectedTool::SetSeed, SelectedTool::SetBlockLayer}) {
        controller->SelectTool(tool);
        Happened();
        EXPECT_TRUE(ControllerHelper::worldButtonsUI->Address(there));
        EXPECT_EQ(Happened(), "opens InfoGiverUI: The mines") << int(tool);
        Back();
    }
    EXPECT_FALSE(ControllerHelper::worldButtonsUI->Address(there + Vector2i{0, 1})) << "nobody is there";
}

TEST_F(Informants, TheDailyQuestRobotExplainsItselfOnce) {
    there = Put(DailyQuestNPC);
    Settings::Device().SetInt(ConfigData::visitedDailyQuestBotKey, 0);
    Happened();
    EXPECT_EQ(Ask(DailyQuestNPC), "opens DailyQuestNPCUI: Daily quests!");
    EXPECT_THAT(SaysAll(), HasSubstr("Hello! I have small jobs for quick hands"));
    Back();
    for (int i = 0; i < 2; i++) {
        EXPECT_THAT(Ask(DailyQuestNPC), HasSubstr("opens DailyGuestGiverUI"));
        Back();
    }
}

TEST_F(Informants, InTheHangarTheyTakeTheFeeForARace) {
    for (const bool isThere : {false, true}) {
        me->currentWorldType = isThere ? WorldType::Hangar : WorldType::Default;
        EXPECT_THAT(Ask(InfoType::JetRace), HasSubstr(isThere ? "opens EntryFeeNPCUI" : "opens InfoGiverUI"));
        Back();
    }
}

TEST_F(CharacterStage, AHappyCharacterHopsForAWhile) {
    auto* body = Node::Create("Character")->AddComponent<CharacterBody>();
    body->Wear(ControllerHelper::genericStorage->GetSpriteForCard(InfoNPCVisualType::CardGame));
    const auto highest = [&] {
        float height = 0;
        for (int i = 0; i < 30; i++)
            Run(0.02f), height = std::max(height, body->node->Find("Picture")->LocalPosition().y);
        return height;
    };
    EXPECT_EQ(highest(), 0);
    body->Do(CharacterBody::Pose::Cheer, 0.7f);
    EXPECT_GT(highest(), 0.03f);
    Run(0.2f);
    EXPECT_EQ(highest(), 0) << "it has calmed down";
    for (const bool toTheRight : {false, true}) {
        body->Turn(toTheRight);
        EXPECT_EQ(body->node->LocalScale().x, toTheRight ? 1 : -1);
    }
}

TEST_F(CharacterStage, GesturesAndFacesHaveTheirPictures) {
    auto* body = Node::Create("Character")->AddComponent<CharacterBody>();
    const auto seen = [&](const char* part) {
        Run(0.02f);
        const Sprite* sprite = body->node->Find(part)->GetComponent<SpriteRenderer>()->sprite;
        return sprite ? sprite->name.substr(0, sprite->name.find('@')) : "";
    };
    body->Wear(TutorialBot);
    TutorialBotData robot;
    std::set<std::string> gestures, faces;
    for (; robot.bodyAnimation < int(TutorialBotBodyAnimationType::END_OF_ENUM); robot.bodyAnimation++)
        body->Speak(robot), gestures.insert(seen("Picture"));
    EXPECT_EQ(gestures.size(), 5u) << "pointing left and right looks the same";
    robot.playFaceAnimation = true;
    for (; robot.faceAnimation < int(TutorialBotFaceAnimationType::END_OF_ENUM); robot.faceAnimation++)
        body->Speak(robot), faces.insert(seen("Screen"));
    EXPECT_EQ(faces.size(), 8u) << "both ways of talking look the same";
    EXPECT_FALSE(faces.contains(""));

    for (int look = 0; look < int(QuestNPCVisualType::END_OF_THE_ENUM); look++) {
        body->Wear(ControllerHelper::genericStorage->GetSpriteForCard(QuestNPCVisualType(look)));
        body->Do(CharacterBody::Pose::HoldStuff);
        EXPECT_THAT(seen("Picture"), HasSubstr("HoldStuff"));
    }
}

// Speech, signs and bubbles take turns above a character's head, and disappear with it.
TEST_F(CharacterStage, OnlyOneThingIsShownAboveAHead) {
    world->SetBlock(None, here);  // the entrance has its own bubble
    VendorCatalogData& catalog = VendorCatalogs::catalogs[VendorNPCCatalog(1)];
    const int version = std::exchange(catalog.version, 1);
    Put<IVendorNPC>(VendorNPC).vendorNPCCatalogs = {1};
    controller->ChangeBlock(there);
    const auto seen = [&] {
        Run(0.3f);
        const bool hasBubble = ControllerHelper::worldButtonsUI->FindBubble(there);
        return fmt::format("{}{}{} ", hasBubble ? "bubble" : "", Characters::HasNewSign(there) ? "sign" : "",
                           Characters::IsTalking(there) ? "words" : "");
    };
    std::string all;
    for (const int distance : {5, 1}) {
        Come(distance);
        all += seen();
    }
    FreeSpaceController::ForceUpdate();  // something else has changed
    all += seen();
    Run(4);
    all += seen();
    Come(5);
    VendorUI::SetVendorUIValues(there, world->GetWorldItemData(there), VendorNPC);
    for (const bool isSeen : {false, true}) {
        EXPECT_EQ(Characters::HasNewSign(there), !isSeen) << "the sign is shown until the offers were opened";
        if (!isSeen) ControllerHelper::rootUI->Open(Screen::VendorUI), Run(1);
    }
    me->vendorVersions.clear();
    Characters::RefreshNews();
    catalog.version = version;
    EXPECT_EQ(all, "sign words words bubble ");
    Come(5);
    EXPECT_TRUE(Characters::HasNewSign(there));
    const Node* signs = RootUI::GetParentForMenus()->Find("NewSigns");
    EXPECT_FALSE(signs->Children().empty());
    world->SetBlock(None, there);
    controller->ChangeBlock(there);
    Run(0.1f);
    EXPECT_TRUE(signs->Children().empty());
}

TEST_F(Informants, CanBeSetUpByTheirOwner) {
    OwnTheWorld();
    me->playerAdminStatus = AdminStatus::Admin;
    const std::vector<std::string> lines = QuestGivers::GetIDs();
    const struct {
        BlockType type;
        Screen screen;
        const char* list;
        std::string change;  // returns to the first choice
    } cases[] = {{QuestNPC, Screen::ItemQuestNPCUI, "CHARACTER_QUESTS",
                  fmt::format("questLineType {1} > {0}", lines[0], lines[1])},
                 {QuestNPC, Screen::ItemQuestNPCUI, "CHARACTER_LOOK", "questNPCVisualLookType 1 > 0"},
                 {InfoNPC, Screen::ItemInfoNPCUI, "CHARACTER_TOPIC", "infoType 1 > 0"},
                 {InfoNPC, Screen::ItemInfoNPCUI, "CHARACTER_LOOK", "infoNPCVisualLookType 1 > 0"},
                 {VendorNPC, Screen::ItemVendorNPCUI, "CHARACTER_LOOK", "vendorNPCVisualLookType 1 > 0"},
                 {VendorNPC, Screen::ItemVendorNPCUI, "DIRECTION", "direction 5 > 3"},
                 {TutorialBot, Screen::TutorialBotMenuUI, "CHARACTER_DOES", "bodyAnimation 1 > 0"}};
    for (const auto& [type, screen, list, change] : cases) {
        there = Put(type);
        for (const int choice : {1, 0}) {
            PlacedItemUI::Open(screen, there);
            Happened();
            auto* choices = Piece(fmt::format("Form/{}/Value", list))->GetComponent<DropDown>();
            EXPECT_EQ(choices->Chosen(), 1 - choice) << list;
            choices->chosen.Call(choice);
            const std::string news = Press("PositiveButton");
            EXPECT_TRUE(choice == 1 || news.ends_with(fmt::format("PT=1, (1,0).{}, closes", change))) << news;
        }
    }
}

TEST_F(Informants, SellTheirOwnOffers) {
    std::set<std::string> offers;
    for (const int catalog : {1, 2}) {
        there = Put(VendorNPC);
        As<IVendorNPC>(world->GetWorldItemData(there))->vendorNPCCatalogs = {catalog};
        Happened();
        EXPECT_THAT(Ask(VendorNPC), HasSubstr("opens VendorUI"));
        EXPECT_TRUE(offers.insert(SaysAll("Offers")).second) << "these belong to another vendor";
        Back();
    }
}

TEST_F(Informants, CountdownsGoOnWhileTheyAreOpen) {
    me->nextNormalDailyBonusClaimTime = BrindleTime::Get().AddDays(1);
    EXPECT_THAT(Ask(InfoType::DailyBonus), HasSubstr("opens InfoGiverUI"));
    const std::string before = Says("Countdown");
    BrindleTime::SetTimeOffset(BrindleTime::Get() + TimeSpan::FromHours(3), 0, 0);
    Run(0.1f);
    EXPECT_NE(Says("Countdown"), before);
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

TEST_F(CharacterStage, OnlyTheCharacterForTheFirstQuestHasASign) {
    const auto quest = std::make_shared<DailyQuest>();
    quest->targetPlayerData = me.get();
    quest->steps.resize(1);
    quest->steps[0].extraArgs = ExtraArgsType::Daily_Quest;
    quest->steps[0].requirementAmount = 1;
    InfoGivers::infoGiverList[InfoType::Clan].versionNumber = 1;
    Put<IInfoNPC>(InfoNPC).infoType = int(InfoType::Clan);
    const Vector2i robot = there + Vector2i{2, 0};
    world->SetBlock(None, robot);
    world->SetBlock(DailyQuestNPC, robot);
    for (const Vector2i each : {there, robot}) controller->ChangeBlock(each);
    for (const bool isNew : {true, false}) {
        me->isTutorialQuestsCompleted = !isNew;
        me->tutorialQuests.clear();
        if (isNew) me->tutorialQuests.push_back(quest);
        Characters::RefreshNews();
        Come(5);
        EXPECT_TRUE(Characters::HasNewSign(robot));
        EXPECT_EQ(Characters::HasNewSign(there), !isNew);
    }
}

TEST_F(CharacterStage, APointingRobotDoesNotTurnTowardsPlayers) {
    for (const auto does : {TutorialBotBodyAnimationType::PointRight, TutorialBotBodyAnimationType::Idle}) {
        Put<TutorialBotData>(TutorialBot).bodyAnimation = int(does);
        controller->ChangeBlock(there);
        std::string turns;
        for (const int distance : {2, -2}) {
            Come(distance);
            turns += TileFigures::Find(there)->Find("Body")->LocalScale().x > 0 ? "right " : "left ";
        }
        EXPECT_EQ(turns, does == TutorialBotBodyAnimationType::Idle ? "left right " : "right right ");
        world->SetBlock(None, there);
        controller->ChangeBlock(there);
        Run(0.1f);
    }
}
