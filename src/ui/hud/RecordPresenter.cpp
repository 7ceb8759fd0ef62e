// Shows what changes in the local player's record.
#include "net/client/ControllerHelper.h"
#include "player/record/PlayerPresenter.h"
#include "ui/framework/RootUI.h"
#include "ui/hud/GameplayUI.h"
#include "world/controller/WorldController.h"
#include "world/model/World.h"

namespace {
class RecordPresenter : public PlayerPresenter {
public:
    RecordPresenter() { SetCurrent(this); }
    ~RecordPresenter() override { SetCurrent(nullptr); }

private:
    void UpdateXPProgressBar(bool doHighlight) override {
        if (ControllerHelper::gameplayUI) ControllerHelper::gameplayUI->UpdateXPProgressBar(doHighlight);
    }
    void UpdateOptionsButtonImage(bool showLevelUp) override {
        if (ControllerHelper::gameplayUI) ControllerHelper::gameplayUI->UpdateOptionsButtonImage(showLevelUp);
    }
    void UpdateWorldLightingByCollectable(BlockType crystal) override {
        const WorldController* controller = ControllerHelper::worldController;
        if (ControllerHelper::rootUI && controller && controller->world)
            ControllerHelper::rootUI->UpdateWorldLightingByCollectable(controller->world->worldLightingType, crystal);
    }
} presenter;
}  // namespace
