// Many players have no sound, and others are looking at another screen. So what matters is both seen and heard.
#include "app/script/ScreenSample.h"
#include "base/Files.h"
#include "client/audio/AudioManager.h"
#include "client/ui/hud/DestroyTextAnimation.h"
#include "engine/sound/Sound.h"
#include "model/config/CardGameTypes.h"
#include "tests/client/RoomStage.h"
#include "tests/client/Shown.h"
#include "tests/support/Alone.h"

namespace {
class HeardAndSeen : public RoomStage {
protected:
    HeardAndSeen() {
        EnterRoom(480, 270);
        Sounds::SetFolder(AssetPath("audio"));
        ControllerHelper::audioManager = audio = controller->node->AddComponent<AudioManager>();
    }
    // What was played since the last call.
    std::set<std::string> Heard() const {
        std::set<std::string> clips;
        for (AudioSource* source : audio->node->GetComponentsInChildren<AudioSource>())
            if (const Sound* last = std::exchange(source->sound, nullptr)) clips.insert(last->name);
        return clips;
    }
    AudioManager* audio = nullptr;
};
}  // namespace

TEST_F(HeardAndSeen, OtherPlayersRequestsAreHeard) {
    Arrive("ben");
    const std::pair<const char*, Message> requests[] = {
        {"trade",
         Message("Trade").Add(NetStrings::TradeCommand, NetStrings::AskTrade).Add(NetStrings::TradePartner, "ben")},
        {"cards", Message("MpChR")
                      .Add(NetStrings::multiplayerMiniGameAction, MultiplayerMinigameAction::ChallengeRequest)
                      .Add("U", "ben")},
        {"friend", Message("FrRq").Add("U", "ben")},
        {"clan", Message("CMInv").Add("CD", 7).Add("CN", "Owls").Add("CG", "OWL").Add("Cl", 1).Add("CmC", 2)}};
    for (const auto& [about, request] : requests) {
        Run(1.5f);  // they may ring once a second
        Heard();
        Hear(request);
        EXPECT_TRUE(Heard().contains("SFX/friend")) << about;
    }
}

// Presses the buttons of every screen as a player who owns nothing.
TEST_F(HeardAndSeen, DISABLED_EachPress) {
    constexpr std::size_t mostButtons = 12;  // of each screen, as rows are alike
    int refusals = 0;
    const auto wait = [] {
        for (int i = 0; i < 4; i++) Engine::RunFrame(0.12f);
    };
    const auto closeAll = [&] {
        LoadingScreenController::HideLoading();
        for (int i = 0; i < 6 && Top() != Screen::GameplayUI; i++) ControllerHelper::rootUI->Close(Top()), wait();
    };
    for (const Screen screen : Screens::All())
        for (const std::string& sample : ScreenSample::NamesOf(screen))
            for (std::size_t i = 0; screen != Screen::SettingsUI && i < mostButtons; i++, closeAll()) {
                const auto tell = ScreenSample::Find(screen, sample);
                const BaseMenuUI* menu = ControllerHelper::rootUI->GenerateMenu(screen);
                if (!dynamic_cast<const PopupMenuUI*>(menu) || (!tell && dynamic_cast<const PlacedItemUI*>(menu)))
                    break;
                if (tell) tell();
                me->gems = me->bc = 0;
                me->inventory = {};
                ControllerHelper::rootUI->Open(screen);
                wait();
                if (Top() != screen) break;
                std::vector<Button*> buttons;
                for (Button* each : menu->node->GetComponentsInChildren<Button>())
                    if (each->node->IsActive() && each->interactable) buttons.push_back(each);
                if (i >= buttons.size()) break;
                const std::string name = buttons[i]->node->name, before = ::Shown(*menu->node);
                const unsigned texts = DestroyTextAnimation::started;
                Heard();
                buttons[i]->clicked.Call();
                wait();
                const bool isSeen =
                    Top() != screen || DestroyTextAnimation::started != texts || ::Shown(*menu->node) != before;
                const std::set<std::string> heard = Heard();
                const bool isRefused = heard.contains("SFX/fail") || heard.contains("SFX/trade_warning");
                refusals += isRefused;
                EXPECT_TRUE(isSeen ? !heard.empty() : !isRefused) << NameOf(screen) << " " << sample << ", " << name
                                                                  << (isSeen ? " is silent" : " only makes a sound");
            }
    EXPECT_GT(refusals, 5);
}

TEST(AllScreens, EachPressIsHeardAndEachRefusalSeen) { RunAlone("HeardAndSeen.DISABLED_*"); }
