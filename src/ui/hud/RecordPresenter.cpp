// Shows what changes in the local player's record.
#include "net/client/ControllerHelper.h"
#include "player/avatar/LocalAvatar.h"
#include "player/avatar/Player.h"
#include "player/record/PlayerPresenter.h"
#include "ui/framework/RootUI.h"
#include "ui/hud/GameplayUI.h"
#include "ui/mainmenu/MainMenuLogic.h"
#include "ui/mainmenu/MainMenuWorlds.h"
#include "world/controller/WorldController.h"
#include "world/model/World.h"

namespace {
// The single instance at the bottom of this namespace registers itself by being constructed,
// before any world or menu is up. So each override has to look up its target anew and cope with
// none: a change that arrives with no avatar or display is dropped, not kept for later.
class RecordPresenter : public PlayerPresenter {
public:
    RecordPresenter() { SetCurrent(this); }
    ~RecordPresenter() override { SetCurrent(nullptr); }

private:
    void ShowDeathCounter(int deaths) override {
        if (Player* avatar = LocalAvatar()) avatar->ShowDeathCounter(deaths);
    }
    void WaitToDoLevelUpEffects(int newLevel) override {
        if (Player* avatar = LocalAvatar()) avatar->WaitToDoLevelUpEffects(newLevel);
    }
    // A level that is still to be celebrated holds the bar where it is.
    void UpdateXPProgressBar(bool doHighlight) override {
        const Player* avatar = LocalAvatar();
        if (ControllerHelper::gameplayUI && avatar && !avatar->IsWaitingLevelUpEffects())
            ControllerHelper::gameplayUI->UpdateXPProgressBar(doHighlight);
    }
    // The world list of the main menu answers first if it exists. Otherwise the display of the
    // current world answers, and with neither of them the result is true.
    bool IsWorldRandomEventActive(WorldRandomEventType event) override {
        const MainMenuLogic* menu = MainMenuLogic::GetInstance();
        if (const auto* worlds = menu ? menu->GetUIElementOfType<MainMenuWorlds>() : nullptr)
            return worlds->IsWorldRandomEventActive(event);
        return !ControllerHelper::gameplayUI || IsEventActiveInWorld(event);
    }
    // A missing display means no here, whereas the method above turns the same case into yes. Keep
    // the two apart when changing either.
    bool IsEventActiveInWorld(WorldRandomEventType event) override {
        return ControllerHelper::gameplayUI && ControllerHelper::gameplayUI->IsWorldRandomEventActive(event);
    }
    void UpdateOptionsButtonImage(bool showLevelUp) override {
        if (ControllerHelper::gameplayUI) ControllerHelper::gameplayUI->UpdateOptionsButtonImage(showLevelUp);
    }
    void UpdateWorldLightingByCollectable(BlockType crystal) override {
        const WorldController* controller = ControllerHelper::worldController;
        // The lighting type is read from the loaded world, so a controller alone is not enough.
        if (ControllerHelper::rootUI && controller && controller->world)
            ControllerHelper::rootUI->UpdateWorldLightingByCollectable(controller->world->worldLightingType, crystal);
    }
} presenter;
}  // namespace
