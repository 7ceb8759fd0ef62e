// The settings in a world, and their page in the main menu.
#include "client/session/ControllerHelper.h"
#include "client/session/SceneLoader.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/mainmenu/MainMenuPage.h"
#include "client/ui/options/OptionsMenuUI.h"
#include "client/ui/options/SettingsForm.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/widgets/Form.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
class SettingsUI : public PopupMenuUI {
    void FindOwnComponents() override {
        fadesAlong = true;
        OnPress("NegativeButton", &SettingsUI::GoBack);
    }
    void HardwareBackButtonPressed() override {
        Press([this] { GoBack(); });
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        settings.Fill(*FindComponent<Form>("Form"), *this);
    }

    void GoBack() {
        if (!settings.HasPending()) {
            OptionsMenuUI::UseAlphaTweens();
            return ControllerHelper::rootUI->SwapToMenu(Screen::SettingsUI, Screen::OptionsMenuUI);
        }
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
const ScreenMaker<MainMenuWorldsSubMenuSettings> ENTRY{Screen::MainMenuWorldsSubMenuSettings};
}  // namespace
