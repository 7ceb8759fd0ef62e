#include "features/fishing/Attempt.h"

#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/hud/WorldButtonsUI.h"
#include "client/ui/inventory/BeltControl.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/popups/Ask.h"
#include "client/view/FreeSpaceController.h"
#include "client/world/ToolRules.h"
#include "client/world/WorldController.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Clock.h"
#include "features/fishing/Catch.h"
#include "features/fishing/Controls.h"
#include "features/fishing/Gauge.h"
#include "model/config/Limits.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Minigames.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/world/World.h"

using namespace MessageReading;
using Stage = Attempt::Stage;
using FishingControls::Mode;

namespace {
constexpr float lostSeconds = 2;
constexpr int fightMusic = 21;

struct StageLook {
    Stage stage;
    FishingState state;
    std::optional<Mode> mode;  // empty: as before
    bool mayAct;               // the player strikes or lands
};
constexpr StageLook stages[] = {
    {Stage::None, FishingState::NoFishing, Mode::Default, false},
    {Stage::Cast, FishingState::WaitingFish, Mode::Fishing, false},
    {Stage::Waiting, FishingState::WaitingFish, Mode::Fishing, true},
    {Stage::Biting, FishingState::WaitingFish, Mode::FishingWithFishOn, true},
    {Stage::Struck, FishingState::FishingLimbo, {}, false},
    {Stage::Fighting, FishingState::FishMiniGame, Mode::FishingMinigame, true},
    {Stage::Landing, FishingState::FishingLimbo, {}, false},
    {Stage::Lost, FishingState::FishingLimbo, {}, false},
};

Player& Angler() { return *LocalAvatar(); }

void PlayWorldMusic() { Controller().PlayMusic(CurrentWorld().musicIndex); }
}  // namespace

Attempt& Attempt::Mine() { return *Angler().node->GetOrAddComponent<Attempt>(); }

void Attempt::Enter(Stage next) {
    stage = next;
    const StageLook& look = *std::ranges::find(stages, next, &StageLook::stage);
    Angler().fishingState = look.state;
    if (look.mode) FishingControls::Set(*look.mode);
    FishingControls::AllowAction(look.mayAct);
    if (marks) Destroy(marks);
    marks = nullptr;
}

// --- The cast

bool Fishing::HasRod() {
    return std::ranges::any_of(Me().GetInventoryAsOrderedByInventoryItemType(), ConfigData::IsFishingRod,
                               &InventoryKey::blockType);
}

// The order matters: a full inventory is reported before a missing rod.
static std::optional<std::pair<NotificationType, Vector2i>> ReasonAgainst(const Player& angler, InventoryKey lure,
                                                                          Vector2i water) {
    const PlayerData& me = Me();
    const Vector2i here = angler.currentPlayerMapPoint;
    if (!me.DoesPlayerInventoryAllowFishing(lure)) return {{NotificationType::InventoryFull, water}};
    if (!ConfigData::IsFishingRod(angler.GetTopArmBlockType())) return {{NotificationType::MissingRod, water}};
    if (me.IsFlyingMountActive()) return {{NotificationType::NotAllowedToUseNow, water}};
    if (NetworkPlayers::GetFishermanCount(here) >= ConfigData::maxFishermanCountInOneSpot)
        return {{NotificationType::FishSpotTaken, here}};
    return std::nullopt;
}

bool Fishing::SetBaitWithTool(BlockType lure, Vector2i water) {
    const Player& angler = Angler();
    const World& world = CurrentWorld();
    const RootUI* screens = ControllerHelper::rootUI;
    if (!ConfigData::IsFishingLure(lure) || !world.IsMapPointInWorld(water) ||
        (screens && screens->IsAnyBlackVeilTweening()))
        return false;
    const bool isInReach =
        World::IsMapPointNearEnough(water, angler.GetPlayerMapPointForServer(), ConfigData::GetPlayerRange(&Me()));
    if (!isInReach || !ToolRules::CanFish(world, angler, water)) {
        if (ConfigData::IsBlockFishingWater(world.GetBlockWaterType(water)))
            Notify(NotificationType::Custom, water, {Text("FISH_FROM_THE_SHORE")});
        return false;
    }
    if (const auto reason = ReasonAgainst(angler, InventoryKey(lure), water)) {
        Notify(reason->first, reason->second);
        InventoryControl* drawer = reason->first == NotificationType::MissingRod ? Drawer() : nullptr;
        if (drawer && HasRod()) drawer->ShowItems();
        return false;
    }
    Attempt::Mine().Begin(InventoryKey(lure), water);
    return true;
}

void Attempt::Begin(InventoryKey newLure, Vector2i newWater) {
    lure = newLure;
    water = newWater;
    unanswered++;
    isAccepted = false;
    Me().RemoveItemsFromInventory(lure, 1);
    OutgoingMessages::SendTryToFishFromMapPointMessage(water, lure.blockType);

    Player& angler = Angler();
    Enter(Stage::Cast);
    if (const InventoryControl* drawer = Drawer(); drawer && drawer->beltControl)
        drawer->beltControl->SelectBeltTool(BeltToolSelection::Fist);
    if (WorldButtonsUI* bubbles = ControllerHelper::worldButtonsUI) bubbles->HideAllButtons();
    angler.CheckIfShouldFlipPlayer(water);
    LineOf(angler).Cast(water);
    Show(angler, Act::Cast);
    angler.SetPupilsDirection(PlayerDirection::DownRight);
    angler.StopPlayer();
    FreeSpaceController::ForceUpdate();
    NimbusAnalyticsHelper::StartWaitFishing();
}
bool Attempt::IsAnswered() { return unanswered > 0 && --unanswered == 0 && stage == Stage::Cast; }
void Attempt::Accept() {
    isAccepted = true;
    OutgoingMessages::SendStartFishingGameMessage(water, lure.blockType);
}
void Attempt::Wait() {
    if (IsAccepted()) Enter(Stage::Waiting);
}

// --- The bite

void Attempt::Bite() {
    if (stage != Stage::Waiting) return;
    Enter(Stage::Biting);
    Show(Angler(), Act::Bite);
    marks = Node::Create("FishStrikes", Angler().uiWrapper);
    auto* picture = marks->AddComponent<SpriteRenderer>();
    picture->sprite = Sprites::Find("effects/strikes");
    picture->sortingLayer = int(BlockSortingLayerType::WorldText);
    if (picture->sprite) marks->SetLocalPosition({-picture->sprite->SizeInUnits().x / 2, 0.3f, 0});
    NimbusAnalyticsHelper::EndWaitFishing();
}
bool Fishing::IsFishStrikeActive(const Player& avatar) {
    const auto* attempt = avatar.isLocalPlayer ? avatar.node->GetComponent<Attempt>() : nullptr;
    return attempt && attempt->GetStage() == Stage::Biting;
}

void Fishing::ActionButtonPressed() {
    if (!FishingControls::IsActionAllowed()) return;
    Attempt::Mine().GetStage() == Stage::Fighting ? Gauge::LandButtonPressed() : Attempt::Mine().Strike();
}
void Attempt::Strike() {
    if (stage == Stage::Biting)
        OutgoingMessages::SendFishingGameActionMessage(FishingState::WaitingFish, nullptr);
    else if (stage == Stage::Waiting)  // too early, which frightens all fish away
        OutgoingMessages::SendStopMiniGameMessage(MiniGameType::Fishing, MiniGameActionResult::InvalidAction);
    else
        return;
    Enter(Stage::Struck);
    Show(Angler(), Act::Strike);
}

// --- The fight

void Attempt::Hook(BlockType newCatch) {
    if (stage != Stage::Struck) return;
    caught = newCatch;
    if (!ConfigData::IsFish(caught)) return ShowCatch();
    Enter(Stage::Fighting);
    Show(Angler(), Act::Fight);
    FishingControls::HideDisplay(false);
    AudioManager::Tell(&AudioManager::PlayMusic, fightMusic);
    Gauge::Open(caught, Angler().GetTopArmBlockType());
}
void Attempt::Escape() {
    if (stage != Stage::Fighting && stage != Stage::Struck) return;
    Gauge::Close();
    if (stage == Stage::Fighting) PlayWorldMusic();
    Enter(Stage::Waiting);
    FishingControls::ShowDisplay();
    Show(Angler(), Act::Escape);
    NimbusAnalyticsHelper::StartWaitFishing();
}
void Attempt::Land() {
    if (stage != Stage::Fighting) return;
    Gauge::Close();
    PlayWorldMusic();
    ShowCatch();
}
void Attempt::ShowCatch() {
    Enter(Stage::Landing);
    Show(Angler(), Act::Catch);
    LineOf(Angler()).TakeIn();
    FishingControls::HideDisplay(true);
    display = Catch::Show({.caught = caught, .water = water, .risen = [] {
                               const OutgoingMessages::FishingGauge report = Gauge::Report();
                               if (Mine().stage == Stage::Landing)
                                   OutgoingMessages::SendFishingGameActionMessage(FishingState::FishingLimbo, &report);
                           }});
}
void Attempt::Lose() {
    if (stage != Stage::Fighting) return;
    Show(Angler(), Act::Lose);
    LineOf(Angler()).TakeIn();
    Enter(Stage::Lost);
    FishingControls::HideDisplay(true);
    AudioManager::Tell(&AudioManager::StopMusic);
    untilGivenUp = lostSeconds;
}

void Attempt::Update() {
    if (stage == Stage::None) return;
    if (Angler().isDead || Angler().fishingState == FishingState::NoFishing) return End();  // or already revived
    if (stage != Stage::Lost || untilGivenUp <= 0) return;
    untilGivenUp -= Clock::deltaTime;
    if (untilGivenUp > 0) return;
    Gauge::Close();
    NimbusAnalyticsHelper::TrackFishingEnd(false, caught);
    OutgoingMessages::SendStopMiniGameMessage(MiniGameType::Fishing, MiniGameActionResult::None);
}

// --- The end

void Attempt::End() {
    if (stage == Stage::None) return;
    const bool hasFought = stage == Stage::Fighting || stage == Stage::Lost;
    Gauge::Close();
    Enter(Stage::None);
    Show(Angler(), Act::Stop);
    if (hasFought) PlayWorldMusic();
    if (display) Destroy(display);
    display = nullptr;
    if (std::exchange(isLeavingAsked, false)) ControllerHelper::rootUI->Close(Screen::BluePopupUI);
    TakeLureAgain();
    Me().timeWhenPlayerCanDoNextPlaceBlock = DateTime::UtcNow() + TimeSpan::FromSeconds(0.5);  // no accidental cast
    if (WorldButtonsUI* bubbles = ControllerHelper::worldButtonsUI) bubbles->ForceUpdate();
}
void Attempt::TakeLureAgain() {
    InventoryControl* drawer = Drawer();
    if (!drawer || Me().GetCount(lure) < 1) return;
    drawer->SelectFromInventory(lure, true);
    Controller().SelectActiveBlock(lure);
}

void Fishing::ExitButtonClicked() {
    const GameplayUI* hud = ControllerHelper::gameplayUI;
    if (!hud || !hud->ShouldWeHandleButtonPress()) return;
    BaseMenuUI::PlayButtonClick();
    Attempt::Mine().AskToLeave();
}
void Attempt::AskToLeave() {
    if (stage == Stage::None || std::exchange(isLeavingAsked, true)) return;
    Ask({.topic = Text("EXIT_FISHING"),
         .body = Text("EXIT_FISHING_LONG"),
         .yes = Text("EXIT"),
         .destroys = true,
         .onYes =
             [] {
                 Attempt& attempt = Mine();
                 if (!std::exchange(attempt.isLeavingAsked, false) || attempt.stage == Stage::None) return;
                 OutgoingMessages::SendFishingGameExitGameMessage(Angler().fishingState);
                 attempt.End();
             },
         .onNo = [] { Mine().isLeavingAsked = false; },
         .analyticsKey = "EXIT_FISHING"});
}
