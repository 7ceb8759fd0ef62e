#include "client/ui/options/SettingsForm.h"

#include "client/account/ui/TermsPopupUI.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/SceneLoader.h"
#include "client/ui/framework/MadeAnew.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/widgets/Form.h"
#include "client/world/WorldController.h"
#include "engine/device/Web.h"
#include "features/fishing/Fishing.h"
#include "model/config/Deployment.h"
#include "model/config/Device.h"
#include "model/config/text/TextManager.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/SettingsRequests.h"

namespace {
struct LastTab {
    int tab = 0;
};
void OpenLanguages() {
    if (RootUI* root = ControllerHelper::rootUI) return root->Open(Screen::LanguageSelectUI);
    if (MainMenuLogic* menu = MainMenuLogic::GetInstance()) menu->ShowPopup(Screen::LanguageSelectUI);
}
}  // namespace

void SettingsForm::Fill(Form& newForm, BaseMenuUI& newScreen) {
    form = &newForm;
    screen = &newScreen;
    tab = Lasting<LastTab>().tab;
    Read();
    ShowTab();
}

// Settings that wait for a new world keep waiting while the other tab is open.
void SettingsForm::ShowTab() {
    Lasting<LastTab>().tab = tab;
    form->Clear().Tabs({Text("GAME_SETTINGS"), Text("ABOUT")}, tab);
    tab == 0 ? FillSettings() : FillAbout();
    form->Changed([this, shown = tab] {
        if (shown != tab) return ShowTab();
        if (tab == 0) TakeChanges();
    });
}

void SettingsForm::Read(std::size_t i) { isOn[i] = (value[i] = GameSettings::Get(GameSetting(i))) != 0; }
void SettingsForm::Read() {
    for (std::size_t i = 0; i < count; i++) Read(i);
}

// A volume may change its switch, and vice versa, so those rows are read again. Settings that wait for a new world keep
// waiting.
void SettingsForm::Set(std::size_t changed) {
    std::array<int, count> before;
    for (std::size_t i = 0; i < count; i++) before[i] = GameSettings::Get(GameSetting(i));
    GameSettings::Set(GameSetting(changed), value[changed]);
    for (std::size_t i = 0; i < count; i++)
        if (before[i] != GameSettings::Get(GameSetting(i))) Read(i);
}

void SettingsForm::FillSettings() {
    form->Note(Text("GAME_SETTINGS_DESCRIPTION"));
    for (std::size_t i = 0; i < count; i++) {
        const auto setting = GameSetting(i);
        const auto names = GameSettings::NamesOf(setting);
        const char* key = GameSettings::KeyOf(setting);
        if (GameSettings::IsVolume(setting))
            form->Slide(key, value[i], 0, 100);
        else if (names.empty())
            form->Switch(key, isOn[i]);
        else
            form->Choice(key, value[i], names);
    }
    const auto language = TextManager::LanguageSelection(ConfigData::languageSelection);
    form->Press("SETTINGS_LANGUAGE", TextManager::GetNativeLanguageName(language), OpenLanguages);
}

// In a world, a setting that needs a new one only changes its row for now.
void SettingsForm::TakeChanges() {
    for (std::size_t i = 0; i < count; i++) {
        const auto setting = GameSetting(i);
        const bool isSwitch = GameSettings::NamesOf(setting).empty() && !GameSettings::IsVolume(setting);
        if (isSwitch) value[i] = isOn[i];
        if (value[i] == GameSettings::Get(setting)) continue;
        if (Refuses(setting))
            Read(i);
        else if (!ControllerHelper::rootUI || !GameSettings::NeedsNewWorld(setting))
            Set(i);
    }
}

bool SettingsForm::Refuses(GameSetting setting) {
    if (setting == GameSetting::Shadows && ConfigData::isLowMemoryDevice) {
        Ask({.topic = Text("NOT_ENOUGH_MEMORY"),
             .body = Text("SHADOWS_CANNOT_BE_ENABLED"),
             .mode = PopupMode::JustAction,
             .analyticsKey = "NOT_ENOUGH_MEMORY"});
        return true;
    }
    const WorldController* world = ControllerHelper::worldController;
    if (setting != GameSetting::Controls || !world || !world->player || !Fishing::IsFishingLineActive(*world->player))
        return false;
    if (NotificationController* notices = ControllerHelper::notificationController)
        notices->MakeUINotification(NotificationType::CanNotAccessNow, screen->node);
    return true;
}

bool SettingsForm::HasPending() const {
    for (std::size_t i = 0; i < count; i++)
        if (value[i] != GameSettings::Get(GameSetting(i))) return true;
    return false;
}
void SettingsForm::ApplyPending() {
    for (std::size_t i = 0; i < count; i++)
        if (value[i] != GameSettings::Get(GameSetting(i))) GameSettings::Set(GameSetting(i), value[i]);
}
void SettingsForm::Revert() { Fill(*form, *screen); }

// ------------------------------------------------------------------------------------------------ about

void SettingsForm::FillAbout() {
    struct Page {
        const char *text, *button;
        const std::string* address;
    };
    const Page pages[] = {{"HELP_AND_SUPPORT", "BUTTON_VIEW", &ConfigData::helpPage},
                          {"LEGAL_TOS", "BUTTON_VIEW", &ConfigData::termsPage},
                          {"LEGAL_PRIVACY", "BUTTON_VIEW", &ConfigData::privacyPage},
                          {"LEGAL_DATAPROCESSING", "BUTTON_VIEW", &ConfigData::dataProcessingPage},
                          {"LEGAL_PRIVACY_MANAGE", "BUTTON_EDIT", &ConfigData::personalDataPage}};
    form->Note(Text("THANKS_FOR_PLAYING"));
    for (const Page& page : pages)
        form->Press(page.text, Text(page.button), [address = page.address] { Web::OpenInBrowser(*address); })
            .When([address = page.address] { return !address->empty(); });
    form->Press("LEGAL_OPT_OUT_SHORT", Text("LEGAL_OPT_OUT_BUTTON"), [this] { OptOut(); });
}

void SettingsForm::OptOut() {
    const auto leave = [] {
        OutgoingMessages::SendTermsOptOutMessage();
        StaticPlayer::ClearLastWorlds();
        TermsPopupUI::KeepAcceptance(false);
        SceneLoader::ReloadGame();
    };
    Ask({.topic = Text("LEGAL_OPT_OUT_SHORT"),
         .body = Text("LEGAL_OPT_OUT_CONFIRMATION"),
         .yes = Text("CONTINUE"),
         .onYes = leave,
         .analyticsKey = "LEGAL_OPT_OUT_SHORT"});
}
