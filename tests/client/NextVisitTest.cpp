// What was chosen, typed or turned to at the last visit is gone at the next.
#include "app/script/ScreenSample.h"
#include "client/session/NetworkClient.h"
#include "client/ui/framework/Rows.h"
#include "engine/ui/InputField.h"
#include "features/worlds/Worlds.h"
#include "model/items/Portals.h"
#include "model/requests/Message.h"
#include "model/requests/NetStrings.h"
#include "tests/client/Hear.h"
#include "tests/client/HudStage.h"

using enum BlockType;

TEST_F(HudStage, ScreensStartAfreshAtTheNextVisit) {
    Enter();
    if (!ControllerHelper::networkClient) Node::Create("NetworkClient")->AddComponent<NetworkClient>();
    const struct {
        Screen screen;
        void (*leaveSomething)(BaseMenuUI& menu);
        bool (*isLeft)(BaseMenuUI& menu);
    } cases[] = {
        {Screen::VendorUI, [](BaseMenuUI& menu) { Tap(menu.RowsOf("Offers/Row")[0]->Find("Choose")); },
         [](BaseMenuUI& menu) { return menu.RowsOf("Offers/Row")[0]->Find("Selection")->IsActive(); }},
        {Screen::ItemGuestBookWriteUI,
         [](BaseMenuUI& menu) {
             Tap(menu.node->GetComponentInChildren<InputField>()->node);
             Input::PutStroke({.text = "Hello"});
             Run(0.1f);
         },
         [](BaseMenuUI& menu) { return !menu.node->GetComponentInChildren<InputField>()->Text().empty(); }},
    };
    for (const auto& [screen, leaveSomething, isLeft] : cases) {
        SCOPED_TRACE(NameOf(screen));
        for (const bool isFirst : {true, false}) {
            if (const auto tell = ScreenSample::Find(screen)) tell();
            ControllerHelper::rootUI->Open(screen);
            Run(1);
            ASSERT_EQ(Top(), screen);
            BaseMenuUI& menu = *ControllerHelper::rootUI->GetMenufromCache(screen);
            EXPECT_FALSE(isLeft(menu));
            if (isFirst) {
                leaveSomething(menu);
                EXPECT_TRUE(isLeft(menu));
            }
            ControllerHelper::rootUI->Close(screen);
            Run(1);
        }
    }
}

TEST_F(HudStage, AnotherListOfWorldsBeginsOnItsFirstPage) {
    Enter();
    const auto open = [&](BlockType hologram) {
        WorldHologramUI::SetWorldHologramUIValues(hologram);
        ControllerHelper::rootUI->Open(Screen::WorldHologramUI);
        Run(1);
        return ControllerHelper::rootUI->GetMenufromCache(Screen::WorldHologramUI);
    };
    const BaseMenuUI* list = open(WorldHologram);
    Hear(Message("GWLW")
             .Add("Count", 1)
             .Add(NetStrings::WorldKey + std::string("0"), BSONObject())
             .Add(NetStrings::IndexKey, 3));
    Run(0.2f);
    Sent();
    Tap(list->FindGameObject("Pages/Next"));
    EXPECT_THAT(Sent(), testing::HasSubstr("Idx=1"));
    ControllerHelper::rootUI->Close(Screen::WorldHologramUI);
    Run(1);
    open(FavouriteWorldsProp);
    EXPECT_THAT(Sent(), testing::HasSubstr("Idx=0"));
}

TEST_F(HudStage, AClosedPortalForgetsItsTarget) {
    Enter();
    const Vector2i p = here + Vector2i{1, 0};
    world->SetBlock(None, p);
    world->SetBlock(PortalCryptic, p);
    auto* portal = As<PortalCrypticData>(world->GetWorldItemData(p));
    ASSERT_TRUE(portal);
    portal->targetWorldID = "DEEP";
    for (const char* step : {"AcP", "DcP"}) {
        Hear(Message(step).Add(p));
        const bool isOpen = step == std::string_view("AcP");
        EXPECT_EQ(portal->isActivated, isOpen);
        EXPECT_EQ(portal->targetWorldID, isOpen ? "DEEP" : "");
    }
}
