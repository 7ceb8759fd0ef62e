// Players can tap faster than the server answers. A button that is pressed twice before the first answer must send only
// one request: either the screen waits, or the button is disabled, or the popup has closed.
#include "app/script/ScreenSample.h"
#include "client/ui/items/PlacedItemUI.h"
#include "tests/client/RoomStage.h"
#include "tests/support/Alone.h"

namespace {
// Requests that may be sent twice, as nothing happens twice.
const std::set<std::string> harmless{
    // only read something
    "AHGetPItems", "AHGetPOrders", "AHh", "FtGP", "GLRLPD", "QueryPlayerLocationByAdmin", "QueryReportsByAdmin",
    // set a value
    "DD", "LockWorld", "PiU", "SetAdminWantsToBeSummoned", "SetAdminWantsToGoGhostMode", "SetAdminWantsToGoNoobMode",
    "SetAdminWantsToIgnorePortals", "SetAdminWantsToShowKickBanInfo", "SetGoThroughDoorsByAdmin", "TermsOpt", "WIU",
    // refer to one entry of a book or one slot for quests, which can only be changed once
    "AcceptGB", "RejectGB", "SdQ"};

class AskedOnce : public RoomStage {
protected:
    AskedOnce() {
        EnterRoom(480, 270);  // small pictures are drawn faster
        record = SimpleBSON::Dump(me->GetAsBSON()).value();
    }
    // Opens popups with sample contents. Others need an item that isn't there, or the main menu.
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
    // The requests that one press sends, by id, after confirming all questions.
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

TEST_F(AskedOnce, DISABLED_EachButtonSendsItsRequestOnce) {
    constexpr std::size_t mostButtons = 12;  // of each screen, as rows are alike
    int asked = 0;
    for (const Screen screen : Screens::All())
        for (const std::string& sample : ScreenSample::NamesOf(screen)) {
            if (screen == Screen::SettingsUI) continue;  // its settings belong to the device, which all tests share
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

TEST(AllScreens, EachButtonSendsItsRequestOnce) { RunAlone("AskedOnce.*"); }
