// The way into a run, and its end: the world falls silent, the results open, and after a while the player is taken
// home.
#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/SceneLoader.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/widgets/ResultsUI.h"
#include "features/runs/Runs.h"
#include "model/config/rules/WorldTypes.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
Runs::End lastEnd;

// Exists for as long as the player is in the world.
class Ending : public Component {
public:
    void Begin(const Runs::Kind& kind) {
        home = kind.home;
        const std::string last = StaticPlayer::GetAndResetLastWorldBeforeTeleport();
        if (home.returns) cameFrom = last;
        StartRoutine(Run(&kind));
    }

    void Leave() {
        if (std::exchange(isLeaving, true)) return;
        const std::string name = cameFrom.empty() ? ConfigData::GetWorldNameFromWorldType(home.world) : cameFrom;
        if (name.empty()) {
            AudioManager::Tell(&AudioManager::FadeOutMusic);
            LoadingScreenController::ShowLoading();
            return SceneLoader::GoFromWorldToMainMenu();
        }
        const bool isFixed = cameFrom.empty() || home.world != WorldType::Default;
        SceneLoader::CheckIfWeCanGoFromWorldToWorld(
            name, cameFrom.empty() ? home.entryPoint : "",
            {this, [isFixed](WorldJoinResult) {
                 SceneLoader::ClearPotentialNewTargetValues();
                 LoadingScreenController::HideLoading();
                 SceneLoader::LoadTitleScene(isFixed ? HardReconnectReason::DynamicWorldLoadFail
                                                     : HardReconnectReason::ReturnToPreviousWorldFail);
             }});
    }

private:
    Routine Run(const Runs::Kind* kind) {
        const bool wasFailure = lastEnd.failure;
        co_await Wait::Seconds(wasFailure ? 0.2 : 0.1);
        if (!SessionState::world) co_return Leave();
        if (kind->report) kind->report(lastEnd);
        if (lastEnd.hasNothingToShow) co_return Leave();
        ResultsUI::leave = Runs::GoHome;
        if (lastEnd.failure || kind->opensAtOnce)
            ControllerHelper::rootUI->OnOrOffMenu(kind->results);
        else
            ControllerHelper::rootUI->OnOrOffMenuWhenPossible(kind->results);
        const float seconds = wasFailure ? kind->secondsOfFailure : kind->secondsOfSuccess;
        if (seconds <= 0) co_return;
        co_await Wait::Seconds(seconds);
        Leave();
    }

    Runs::WayHome home;
    std::string cameFrom;
    bool isLeaving = false;
};

Ending* CurrentEnding() {
    const RootUI* root = ControllerHelper::rootUI;
    return root ? root->GetComponent<Ending>() : nullptr;
}
}  // namespace

Runs::End& Runs::LastEnd() { return lastEnd; }

bool Runs::IsShowingResults() {
    const Kind* kind = Kind::Current();
    const RootUI* root = ControllerHelper::rootUI;
    return kind && root && kind->results != Screen::None && root->GetTopMostMenuItem() == kind->results;
}

void Runs::ShowResultsUI(bool failure, const std::string& extraInfo) {
    RootUI* root = ControllerHelper::rootUI;
    const Kind* kind = Kind::Current();
    if (!kind || !root) return LogError("Should not come here: ShowResultsUI");
    if (CurrentEnding()) return;  // called twice if the player dies as the time runs out
    AudioManager::Tell(&AudioManager::StopAmbient);
    AudioManager::Tell(&AudioManager::MuteSFX);
    lastEnd = {failure, extraInfo};
    root->node->AddComponent<Ending>()->Begin(*kind);
}

void Runs::Join(WorldType world) {
    GameplayUI* display = ControllerHelper::gameplayUI;
    if (display && display->inventoryControl) display->inventoryControl->HideWithAnimationIfVisible(false);
    StaticPlayer::GoingFromPortalToAnotherWorld();
    StaticPlayer::SetLastWorldBeforeTeleport();
    Player* avatar = LocalAvatar();
    SceneLoader::CheckIfWeCanGoFromWorldToWorld(
        ConfigData::GetWorldNameFromWorldType(world), "",
        {avatar, [avatar](WorldJoinResult result) { avatar->GoFromPortalAnotherWorldFailed(result); }}, true);
}

void Runs::GoHome() {
    if (Ending* ending = CurrentEnding()) ending->Leave();
}
