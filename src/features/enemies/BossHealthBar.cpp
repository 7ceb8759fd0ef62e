// Hangs from the top of the screen while a boss lives.
#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/TopBar.h"
#include "client/ui/widgets/Progressbar.h"
#include "client/world/WorldController.h"
#include "client/world/WorldSounds.h"
#include "features/enemies/Enemies.h"
#include "model/data/AIEnemyConfigData.h"

namespace {
std::string titleText;
float barValue = 0;
int barMaxValue = 0;
constexpr int bossMusic = 20;

class BossHealthBarUI : public TopBar {
    void DoVisualRefresh() override {
        SetLabel("TopItems/TitleLabel", titleText);
        Update();
    }
    void Update() override { FindComponent<Progressbar>("TopItems/Healthbar")->SetProgress(barValue); }
    void Comes() override { AudioManager::Tell(&AudioManager::PlayMusic, bossMusic); }
    void Goes() override {
        AudioManager::Tell(&AudioManager::FadeOutMusic);
        // The world's own sounds return after a moment of silence, unless the fight goes on or the player has left.
        constexpr float silence = 1;
        WorldController* controller = ControllerHelper::worldController;
        if (!controller) return;
        controller->CallLater(silence, [bar = Ref(this)] {
            if (bar && bar->GetTweenState() == MenuTweenState::Hidden) BringWorldsSoundsBack();
        });
    }
};
const ScreenMaker<BossHealthBarUI> ENTRY{Screen::BossHealthBarUI};
}  // namespace

void BossHealthBar::SetBossHealthBarValues(AIEnemyType boss, int maxValue, int currentValue) {
    titleText = AIEnemyConfigData::GetName(boss);
    barMaxValue = maxValue;
    barValue = maxValue > 0 ? float(currentValue) / float(maxValue) : 0;
}
void BossHealthBar::SetBossHealthBarCurrentValue(int currentValue) {
    barValue = barMaxValue > 0 ? float(currentValue) / float(barMaxValue) : 0;
    LogInfo("Boss health is {}", currentValue);
}
void BossHealthBar::Show(AIEnemyType boss, int health) {
    if (barMaxValue == 0) SetBossHealthBarValues(boss, AIEnemyConfigData::GetMaxHitPoints(boss), health);
    if (ControllerHelper::rootUI) ControllerHelper::rootUI->Open(Screen::BossHealthBarUI);
}
void BossHealthBar::Hide() {
    barMaxValue = 0;
    if (ControllerHelper::rootUI) ControllerHelper::rootUI->Close(Screen::BossHealthBarUI);
}
