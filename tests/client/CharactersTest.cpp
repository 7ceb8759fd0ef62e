// Characters in worlds: how they meet the player, what they tell, and what administrators decide about them.
#include "client/session/LoadingScreenController.h"
#include "client/session/NetworkClient.h"
#include "client/ui/hud/WorldButtonsUI.h"
#include "client/ui/items/PlacedItemUI.h"
#include "engine/ui/Label.h"
#include "features/characters/Characters.h"
#include "features/characters/OverHead.h"
#include "model/data/InfoGivers.h"
#include "model/data/QuestGivers.h"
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
        StaticPlayer::GetAndResetLastWorldBeforeTeleport();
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
