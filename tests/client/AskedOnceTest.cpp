// Fingers are quicker than answers: what a player can press twice before the first answer comes asks only once, in all
// rooms. Either the screen waits, or the button sleeps, or the question has gone.
#include "app/script/ScreenSample.h"
#include "client/ui/items/PlacedItemUI.h"
#include "tests/client/RoomStage.h"
#include "tests/support/Alone.h"

namespace {
// May be asked twice, for nothing happens twice.
const std::set<std::string> harmless{
    // only to see something
    "AHGetPItems", "AHGetPOrders", "AHh", "FtGP", "GLRLPD", "QueryPlayerLocationByAdmin", "QueryReportsByAdmin",
    // says how something is from now on
    "DD", "LockWorld", "PiU", "SetAdminWantsToBeSummoned", "SetAdminWantsToGoGhostMode", "SetAdminWantsToGoNoobMode",
    "SetAdminWantsToIgnorePortals", "SetAdminWantsToShowKickBanInfo", "SetGoThroughDoorsByAdmin", "TermsOpt", "WIU",
    // names one entry of a book, or one place for a quest, which the server does once
    "AcceptGB", "RejectGB", "SdQ"};

class AskedOnce : public RoomStage {
protected:
    AskedOnce() {
        EnterRoom(480, 270);  // small pictures are drawn soon
        record = SimpleBSON::Dump(me->GetAsBSON()).value();
    }
    // Popups with what they are about; others belong to a thing that isn't there, or to the main menu.
    bool Open(Screen screen, const std::string& sample) {
        const auto tell = ScreenSample::Find(screen, sample);
        const BaseMenuUI* menu = ControllerHelper::rootUI->GenerateMenu(screen);
        if (!dynamic_cast<const PopupMenuUI*>(menu) || (!tell && dynamic_cast<const PlacedItemUI*>(menu))) return false;
        me->InitFromBBSONBinary(record, false);
        me->gems = me->bc = 1'000'000;
        if (tell) tell();
        ControllerHelper::rootUI->Open(screen);
        Wait();
        return Top() == screen;
    }
    static void BackTo(Screen screen) {
        LoadingScreenController::HideLoading();
        for (int i = 0; i < 6 && Top() != Screen::GameplayUI && Top() != screen; i++)
            ControllerHelper::rootUI->Close(Top()), Wait();
    }
    static void Wait() {
        for (int i = 0; i < 4; i++) Engine::RunFrame(0.12f);
    }
    static std::vector<Ref<Button>> AwakeButtons() {
        std::vector<Ref<Button>> all;
        for (Button* each : Shown().node->GetComponentsInChildren<Button>())
            if (each->node->IsActive() && each->interactable) all.emplace_back(each);
        return all;
    }
    // What one press sends, with yes to all questions; by ids.
    static std::map<std::string, std::string> Press(const Ref<Button>& button, Screen screen) {
        OutgoingMessages::ClearMessages();
        button->clicked.Call();
        Engine::RunFrame(0.1f);
        for (int i = 0; i < 2 && Top() != screen && Top() != Screen::GameplayUI; i++) {
            Wait();
            const Node* yes = Shown().node->Find("PositiveButton");
            if (!yes || !yes->GetComponent<Button>() || !yes->GetComponent<Button>()->interactable) break;
            yes->GetComponent<Button>()->clicked.Call();
            Wait();
        }
        const BSONObject batch = SimpleBSON::Load(OutgoingMessages::TurnMessagesToBytesAndConsumeThem());
        std::map<std::string, std::string> sent;
        for (const std::string& key : batch.Keys())
            if (batch[key].valueType() == BSONValue::ValueType::Object)
                sent[batch[key]["ID"].stringValue()] = Describe(batch[key].objectValue());
        return sent;
    }
    ByteArray record;
};
}  // namespace

TEST_F(AskedOnce, DISABLED_WhateverIsPressedTwice) {
    constexpr std::size_t mostButtons = 12;  // of a screen: rows are alike
    int asked = 0;
    for (const Screen screen : Screens::All())
        for (const std::string& sample : ScreenSample::NamesOf(screen)) {
            if (screen == Screen::SettingsUI) continue;  // those are the device's, which all tests share
            for (std::size_t i = 0; i < mostButtons && (Top() == screen || Open(screen, sample)); i++) {
                const std::vector<Ref<Button>> buttons = AwakeButtons();
                if (i >= buttons.size()) break;
                const Ref<Button> button = buttons[i];
                const std::string name = button->node->name;
                const auto first = Press(button, screen);
                asked += !first.empty();
                if (!first.empty() && button && button->node->IsActive() && button->interactable && Top() == screen &&
                    !IsWaiting())
                    for (const auto& [id, message] : Press(button, screen)) {
                        EXPECT_TRUE(harmless.contains(id) || !first.contains(id) || first.at(id) != message)
                            << NameOf(screen) << " " << sample << ", " << name << " asks twice: " << message;
                    }
                BackTo(screen);
            }
            BackTo(Screen::GameplayUI);
        }
    EXPECT_GT(asked, 50);
}

TEST(AllScreens, AskOnceForWhatIsPressedTwice) { RunAlone("AskedOnce.*"); }
