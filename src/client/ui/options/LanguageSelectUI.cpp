#include "client/ui/options/LanguageSelectUI.h"

#include "base/Settings.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/SceneLoader.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/Ask.h"
#include "model/config/Device.h"
#include "model/config/csv/Tables.h"
#include "model/config/text/TextManager.h"

using TextManager::LanguageSelection;

namespace {
const ScreenMaker<LanguageSelectUI> ENTRY{Screen::LanguageSelectUI};
constexpr int offered = int(LanguageSelection::Debug);  // those before it
}  // namespace

void LanguageSelectUI::Keep(int language, bool atWelcomeScene) {
    ConfigData::languageSelection = language;
    MetriskAnalytics::TrackLanguageChange(language, atWelcomeScene);
    Settings::Device().SetInt(ConfigData::languageSelectionKey, language);
    Settings::Device().Save();
    ConfigData::ReloadLocalization();
}

void LanguageSelectUI::FindOwnComponents() {
    OnPress("PositiveButton", &LanguageSelectUI::Confirm);
    OnPress("NegativeButton", &LanguageSelectUI::Close);
}

void LanguageSelectUI::DoVisualRefresh() {
    blackVeilLayer = LayerAboveOthers();
    PopupMenuUI::DoVisualRefresh();
    language = ConfigData::languageSelection;
    OfferButtons(true, !chosen);  // at the first start the player has to confirm one
    ShowLanguages();
}

void LanguageSelectUI::ShowLanguages() {
    RowsOf("Languages/Row").Show(offered, [this](Node& row, int i) {
        Rows::Shade(row, i + 1);
        FindComponent<Label>(&row, "Text")->SetText(TextManager::GetNativeLanguageName(LanguageSelection(i)));
        FindGameObject(&row, "Mark")->SetActive(i == language);
        Rows::OnPress(row, "", [this, i] {
            language = i;
            ShowLanguages();
        });
    });
}

void LanguageSelectUI::Confirm() {
    if (chosen) {
        Keep(language, true);
        Close();
        return chosen();
    }
    if (language == ConfigData::languageSelection) return Close();
    const auto restart = [language = language] {
        Keep(language, false);
        SceneLoader::ReloadGame();
    };
    Ask({.topic = Text("CONFIRM_CHANGES"),
         .body = Text("DISPLAY_SETTINGS_GAME_RESTART"),
         .yes = Text("RESTART"),
         .onYes = restart,
         .analyticsKey = "CONFIRM_CHANGES",
         .givesWay = Screen::LanguageSelectUI});
}

void LanguageSelectUI::HardwareBackButtonPressed() {
    if (!chosen) Press([this] { Close(); });
}
