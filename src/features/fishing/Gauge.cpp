#include "features/fishing/Gauge.h"

#include <cmath>

#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/Here.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/widgets/Progressbar.h"
#include "engine/scene/Clock.h"
#include "features/fishing/Attempt.h"
#include "features/fishing/Controls.h"
#include "features/fishing/Fight.h"
#include "features/tutorial/Tutorial.h"
#include "model/config/text/TextManager.h"
#include "model/player/PerkData.h"
#include "model/player/PlayerData.h"

using FishingControls::Mode;

namespace {
Fight fight;  // kept afterwards, for the report

constexpr float slideSeconds = 0.3f;
constexpr Vector2 away{0, 640};
constexpr Color green = Color::FromBytes(4, 232, 21), red = Color::FromBytes(200, 40, 40), calm;

// Slides in from the top of the screen; the fight begins when all of it is visible.
class GaugeUI : public BaseMenuUI {
public:
    void Land() {
        if (tweenState != MenuTweenState::Visible || isOver) return;
        PlayButtonClick();
        if (!fight.TryToLand()) return;
        isOver = true;
        InstructionEventListener::TriggerWonFirstFishingMinigame();
        Attempt::Mine().Land();
    }

private:
    void SetupMenu(int, int) override {
        node->rectangle->Fill();
        items = FindGameObject("TopItems")->rectangle;
        const float scale = globalScaleFactor();
        items->node->SetLocalScale({scale, scale});
        items->SetAnchoredPosition(away);
    }
    bool IsPartOfMenuStack() const override { return false; }
    void SetPlayerMenuStatusIcon(bool) override {}
    void OnMisclick() override {}

    void DoVisualRefresh() override {
        isOver = wasCovered = wasReady = false;
        time = 0;
        runs = 0;
        title = "FISH_ON";
        SetLabel("TopItems/Title", Text(title));
        FindGameObject("TopItems/Title")->SetLocalScale({1, 1});
        FindGameObject("TopItems/Tip")
            ->SetActive(!Here::Me().instructionState.HasTriggeredInstruction(
                InstructionEventsCompleted::WonFirstFishingMinigame));
        ShowFight();
    }
    Routine DoShowAnimation(bool) override {
        co_await Wait::NextFrame();
        Slide({}, MenuTweenState::Visible);
    }
    Routine DoHideAnimation(bool) override {
        co_await Wait::NextFrame();
        Slide(away, MenuTweenState::Hidden);
    }
    void Slide(Vector2 to, MenuTweenState end) {
        menuTween = Tweens::AnchoredPosition(items, to, slideSeconds).With(Ease::QuintOut).WhenDone(this, [this, end] {
            tweenState = end;
            if (end == MenuTweenState::Hidden) node->SetActive(false);
        });
    }

    void Update() override {
        if (tweenState != MenuTweenState::Visible || isOver) return;
        const Player& angler = *LocalAvatar();
        const int steering = angler.fishingRightButton ? 1 : angler.fishingLeftButton ? -1 : 0;
        for (time += Clock::deltaTime; time >= Fight::slice && !fight.IsLost(); time -= Fight::slice)
            fight.Step(steering);
        Tell();
        ShowFight();
        if (!fight.IsLost()) return;
        isOver = true;
        Rename("FISH_LOST");
        Attempt::Mine().Lose();
    }

    // Shows what the avatar does, and tells the other players.
    void Tell() {
        Player& angler = *LocalAvatar();
        if (std::exchange(runs, fight.runs) != fight.runs) {
            Show(angler, Act::Run);
            OutgoingMessages::SendFishRunMessage();
        }
        if (std::exchange(wasCovered, fight.isCovered) != fight.isCovered) {
            Show(angler, fight.isCovered ? Act::Hold : Act::LoseGrip, fight.Distance());
            if (fight.isCovered) OutgoingMessages::SendFishOnAreaMessage();
        }
        if (!fight.isCovered) LineOf(angler).Drag(fight.Distance());
        if (std::exchange(wasReady, fight.isReadyToLand) == fight.isReadyToLand) return;
        FishingControls::Set(fight.isReadyToLand ? Mode::FishingMinigameLandState : Mode::FishingMinigame);
        Rename(fight.isReadyToLand ? "LAND_THE_FISH" : "FISH_ON");
        if (fight.isReadyToLand) Show(angler, Act::Tire);
    }

    void ShowFight() {
        auto* area = FindComponent<Image>("TopItems/Bar/Area");
        area->GetRectangle()->SetWidth(fight.AreaWidth());
        area->GetRectangle()->SetAnchoredPosition({fight.AreaX(), 0});
        auto* fish = FindComponent<Image>("TopItems/Bar/Fish");
        fish->GetRectangle()->SetAnchoredPosition({fight.FishX(), 0});
        fish->node->SetLocalScale({fight.facesLeft ? 1.0f : -1.0f, 1});
        const auto flash = float(std::abs(std::sin(3 * Clock::time)));
        fish->color = fight.isCovered ? green : fight.isRunning ? Lerp(red, calm, flash) : calm;
        FindComponent<Progressbar>("TopItems/Gauge")->SetProgress(fight.gauge);
        Node* land = FindGameObject("TopItems/Land");
        land->SetActive(fight.isReadyToLand);
        for (const auto& [ring, ahead] : {std::pair("TopItems/Land/Ring1", 0.0), {"TopItems/Land/Ring2", 0.5}}) {
            const auto age = float(std::fmod(0.75 * Clock::time + ahead, 1));  // it grows, and fades
            auto* image = FindComponent<Image>(ring);
            image->GetRectangle()->SetSize(Vector2{1, 1} * Lerp(84, 140, age));
            image->SetAlpha(1 - age);
        }
    }

    // The old title shrinks away, and the new one grows.
    void Rename(const char* key) {
        if (std::exchange(title, key) == std::string_view(key)) return;
        Node* words = FindGameObject("TopItems/Title");
        renaming.Drop();
        renaming = Tweens::Scale(words, {globalHiddenScale, globalHiddenScale}, 0.15f).WhenDone(this, [this, words] {
            SetLabel("TopItems/Title", Text(title));
            renaming = Tweens::Scale(words, {1, 1}, 0.15f);
        });
    }

    Ref<Rectangle> items;
    Tween renaming;
    const char* title = "FISH_ON";
    float time = 0;
    int runs = 0;
    bool isOver = false, wasCovered = false, wasReady = false;
};
const ScreenMaker<GaugeUI> ENTRY{Screen::FishingGaugeMinigameUI};
}  // namespace

void Gauge::Open(BlockType fish, BlockType rod) {
    const PlayerData& me = Here::Me();
    fight = Fight(fish, rod, me.hotSpotsBlockTypes, me.GetIsPerkActive(PerksType::FishOn) ? PerkData::fishOn : 0);
    if (RootUI* screens = ControllerHelper::rootUI) screens->Open(Screen::FishingGaugeMinigameUI);
}
void Gauge::Close() {
    if (RootUI* screens = ControllerHelper::rootUI) screens->Close(Screen::FishingGaugeMinigameUI);
}
void Gauge::LandButtonPressed() {
    if (auto* gauge = MadeScreen<GaugeUI>()) gauge->Land();
}
OutgoingMessages::FishingGauge Gauge::Report() {
    return {fight.fishTravelled, fight.areaTravelled, FishingData::dragAmount};
}
