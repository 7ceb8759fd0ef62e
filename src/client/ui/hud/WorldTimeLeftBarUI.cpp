// Hangs from the top of the screen and empties, until the player has to go.
#include "client/ui/hud/WorldTimeLeftBarUI.h"

#include <algorithm>

#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/SceneLoader.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/TopBar.h"
#include "client/ui/widgets/Progressbar.h"
#include "client/world/WorldController.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"

namespace {
std::string titleText;
DateTime barStart, barEnd;

// 1 at the start and 0 at the end, or if there is no time in between.
float PartLeft() {
    const double total = (barEnd - barStart).TotalSeconds();
    if (total <= 0) return 0;
    return float(std::clamp((barEnd - BrindleTime::Get()).TotalSeconds() / total, 0.0, 1.0));
}

Routine VanishAndReturn() {
    Player* avatar = LocalAvatar();
    const bool isSeen = avatar && avatar->node->IsActive();
    if (isSeen) {
        avatar->ActivatePortalOutAnimation(BlockType::EntrancePortal);
        co_await Wait::Seconds(2.5);
    }
    SceneLoader::ReturnFromOtherServer();
}

class TimeLeftBar : public TopBar {
    void DoVisualRefresh() override {
        SetLabel("TopItems/TitleLabel", titleText);
        ShowTime();
    }
    void Update() override {
        ShowTime();
        if (tweenState != MenuTweenState::Visible || BrindleTime::Get() <= barEnd) return;
        ControllerHelper::rootUI->Close(Screen::WorldTimeLeftBarUI);
        PlayerData& player = *StaticPlayer::playerData;
        if (player.currentWorldType != WorldType::LoreWorld && player.currentWorldType != WorldType::LoreWorld2) return;
        player.worldTimeLimitEndTimestamp = {};
        WorldController* controller = ControllerHelper::worldController;
        controller->StartRoutine(VanishAndReturn());
    }
    void ShowTime() { FindComponent<Progressbar>("TopItems/Timebar")->SetProgress(PartLeft()); }
};
const ScreenMaker<TimeLeftBar> ENTRY{Screen::WorldTimeLeftBarUI};
}  // namespace

void WorldTimeLeftBarUI::SetWorldTimeLeftBarValues(const std::string& title, DateTime start, DateTime end) {
    titleText = title;
    barStart = start;
    barEnd = end;
}
