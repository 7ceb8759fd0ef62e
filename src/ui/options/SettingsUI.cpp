// The settings in a world, and their page in the main menu.
#include "config/rules/WorldTypes.h"
#include "config/text/TextManager.h"
#include "net/client/ControllerHelper.h"
#include "net/client/SceneLoader.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "ui/framework/PopupMenuUI.h"
#include "ui/framework/RootUI.h"
#include "ui/mainmenu/MainMenuLogic.h"
#include "ui/mainmenu/MainMenuPage.h"
#include "ui/options/SettingsForm.h"
#include "ui/popups/Ask.h"
#include "ui/widgets/Form.h"

namespace {
class SettingsUI : public PopupMenuUI {
    void FindOwnComponents() override { OnPress("NegativeButton", &SettingsUI::GoBack); }
    void HardwareBackButtonPressed() override {
        Press([this] { GoBack(); });
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        settings.Fill(*FindComponent<Form>("Form"), *this);
    }

    void GoBack() {
        if (!settings.HasPending())
            return ControllerHelper::rootUI->SwapToMenu(Screen::SettingsUI, Screen::OptionsMenuUI);
        const PlayerData* player = StaticPlayer::playerData;
        const bool isAllowed = player && ConfigData::IsWorldReloadAllowed(player->currentWorldType);
        const auto revert = [this] { settings.Revert(); };
        const auto apply = [this] {
            settings.ApplyPending();
            SceneLoader::ReloadWorld();
        };
        if (isAllowed)
            Ask({.topic = Text("CONFIRM_CHANGES"),
                 .body = Text("DISPLAY_SETTINGS_WORLD_RELOAD"),
                 .yes = Text("CONFIRM"),
                 .onYes = apply,
                 .onNo = revert,
                 .analyticsKey = "CONFIRM_CHANGES"});
        else
            Ask({.topic = Text("CANCELLED"),
                 .body = Text("DISPLAY_SETTINGS_WORLD_RELOAD_CANCEL"),
                 .mode = PopupMode::JustAction,
                 .onYes = revert,
                 .analyticsKey = "CANCELLED"});
    }

    SettingsForm settings;
};
const ScreenMaker<SettingsUI> ENTRY{Screen::SettingsUI};

class MainMenuWorldsSubMenuSettings : public MainMenuPage {
    Vector2 SmallestSize() const override { return {1560, 900}; }
    void DoVisualRefresh() override {
        MainMenuPage::DoVisualRefresh();
        settings.Fill(*FindComponent<Form>("Panel/Form"), *this);
    }
    void ShowCompleted() override {
        MainMenuPage::ShowCompleted();
        if (MainMenuLogic* menu = MainMenuLogic::GetInstance()) menu->ShowBackButton();
    }
    void HideCompleted() override {
        MainMenuPage::HideCompleted();
        if (MainMenuLogic* menu = MainMenuLogic::GetInstance()) menu->HideBackButton();
    }
    void HardwareBackButtonPressed() override { MainMenuLogic::GetInstance()->BackButtonClicked(); }

    SettingsForm settings;
};
const ScreenMaker<MainMenuWorldsSubMenuSettings> pageMaker{Screen::MainMenuWorldsSubMenuSettings};
}  // namespace
