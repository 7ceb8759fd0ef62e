// Characters in worlds: how they meet the player, what they tell, and what administrators decide about them.
#include "client/session/LoadingScreenController.h"
#include "client/session/NetworkClient.h"
#include "client/ui/hud/WorldButtonsUI.h"
#include "client/ui/items/PlacedItemUI.h"
#include "client/ui/widgets/TypeOut.h"
#include "client/view/GenericStorage.h"
#include "engine/ui/Label.h"
#include "features/characters/Characters.h"
#include "features/characters/OverHead.h"
#include "model/data/InfoGivers.h"
#include "model/data/QuestGivers.h"
#include "model/data/VendorCatalogs.h"
#include "model/items/NPCs.h"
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

TEST_F(CharacterStage, AVendorGreetsEachTimeThatSomebodyComes) {
    Put<IVendorNPC>(VendorNPC);
    controller->ChangeBlock(there);
    for (int visit = 0; visit < 2; visit++) {
        Come(4);
        EXPECT_FALSE(Characters::IsTalking(there));
        Come(3);
        EXPECT_TRUE(Characters::IsTalking(there));
        Run(3);
        EXPECT_FALSE(Characters::IsTalking(there));  // who stays hears nothing more
    }
}

TEST_F(CharacterStage, NewsAreSeenFromAfarUntilTheyAreRead) {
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
    Read(InfoType::Clan);  // a single page
    EXPECT_THAT(Sent(), HasSubstr("ID='IVN'"));
    EXPECT_FALSE(Characters::HasNewSign(there));
    ControllerHelper::rootUI->Close(Screen::InfoGiverUI);
    Run(1);
    Read(InfoType::Clan);
    EXPECT_THAT(Sent(), Not(HasSubstr("ID='IVN'")));
}

TEST_F(CharacterStage, TheWorldOfTheWeekHasTheNameOfToday) {
    for (const char* name : {"MEADOW", "HARBOUR"}) {
        StaticPlayer::currentWotwName = name;
        Read(InfoType::WOTW);
        EXPECT_THAT(Page(), HasSubstr(name));
        ControllerHelper::rootUI->Close(Screen::InfoGiverUI);
        Run(1);
    }
}

TEST_F(CharacterStage, SettingsThatNobodyTouchedStay) {
    there = here + Vector2i{1, 0};
    auto& vendor = Put<IVendorNPC>(VendorNPC);
    vendor.vendorNPCCatalogs = {7, 2};
    vendor.blockDirection = BlockDirection::Left;
    AcceptAll(Screen::ItemVendorNPCUI, there);
    EXPECT_THAT(vendor.vendorNPCCatalogs, ElementsAre(2, 7));
    EXPECT_EQ(vendor.blockDirection, BlockDirection::Left);

    // A new character gives the first quests; a line that is no longer known stays.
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

TEST_F(Informants, LeadWhereTheyTellOf) {
    StaticPlayer::currentWotwName = "MEADOW";
    const struct {
        InfoType topic;
        const char *button, *screen, *news;
    } cases[] = {
        {InfoType::Mining, "WarpButton", "opens InfoGiverUI: The mines", "sends TTjW W=VANTORAMINES, closes, waits"},
        {InfoType::WOTW, "WarpButton", "opens InfoGiverUI: World of the week",
         "sends GVN VT=1, sends TTjW W=MEADOW, gV - > -1 0, closes, waits"},  // it is news no more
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
        SceneLoader::WorldJoinSuccess();  // he thinks it over
        EXPECT_EQ(StaticPlayer::GetAndResetLastWorldBeforeTeleport(),
                  button == std::string_view("WarpButton") ? "TEST" : "")
            << "there is a way back";
        ControllerHelper::networkClient->ClearTryToJoinActions();
        if (Top() != Screen::GameplayUI) ControllerHelper::rootUI->Close(Top());
        Happened();
    }
}

TEST_F(Informants, GiveQuestsOfTheirOwnLine) {
    there = Put(QuestNPC);
    auto& giver = *As<IQuestNPC>(world->GetWorldItemData(there));
    Happened();
    EXPECT_EQ(Ask(QuestNPC), "") << "it has none";
    giver.questLineType = QuestGivers::GetIDs().front();
    Happened();
    EXPECT_EQ(Ask(QuestNPC), "opens QuestGiverUI: Not today");
}

// An impatient tap shows the rest of a page; only the last one makes it old.
TEST_F(Informants, TellAllTheirPagesEachTime) {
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
        EXPECT_EQ(Says("Talk/Bubble/Text"), giver.bodyTexts.back()) << "there is nothing behind it";
        Back();
    }
    giver = before;
}

TEST_F(Informants, OfferOnlyWhatIsStillToBeHad) {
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
            EXPECT_FALSE(IsAwake("Buttons/WarpButton")) << "that is another one's way";
            Back();
            Ask(InfoType::Mining);
            EXPECT_TRUE(IsAwake("Buttons/WarpButton"));
            EXPECT_FALSE(IsAwake("Buttons/ShopButton"));
            Back();
        }
}

TEST_F(Informants, TheRobotOfDailyQuestsExplainsItselfOnce) {
    there = Put(DailyQuestNPC);
    Settings::Device().SetInt(ConfigData::visitedDailyQuestBotKey, 0);
    Happened();
    EXPECT_THAT(Ask(DailyQuestNPC), HasSubstr("opens DailyQuestNPCUI"));
    Back();
    for (int i = 0; i < 2; i++) {
        EXPECT_THAT(Ask(DailyQuestNPC), HasSubstr("opens DailyGuestGiverUI"));
        Back();
    }
}

TEST_F(Informants, InTheHangarTakeAFeeForARace) {
    for (const bool isThere : {false, true}) {
        me->currentWorldType = isThere ? WorldType::Hangar : WorldType::Default;
        EXPECT_THAT(Ask(InfoType::JetRace), HasSubstr(isThere ? "opens EntryFeeNPCUI" : "opens InfoGiverUI"));
        Back();
    }
}

TEST_F(CharacterStage, WhoIsGladHopsForAWhile) {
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

// Words, signs and the bubble take turns over a head, and all go with it.
TEST_F(CharacterStage, OverAHeadIsRoomForOneThing) {
    world->SetBlock(None, here);  // the entrance has a bubble of its own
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
    Run(4);
    all += seen();
    catalog.version = version;
    EXPECT_EQ(all, "sign words bubble ");
    Come(5);
    EXPECT_TRUE(Characters::HasNewSign(there));
    const Node* signs = RootUI::GetParentForMenus()->Find("NewSigns");
    EXPECT_FALSE(signs->Children().empty());
    world->SetBlock(None, there);
    controller->ChangeBlock(there);
    Run(0.1f);
    EXPECT_TRUE(signs->Children().empty());
}
