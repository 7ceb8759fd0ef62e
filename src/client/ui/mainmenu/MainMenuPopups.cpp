// The main menu's popups are made with the scene, on a layer above its pages.
#include "client/session/LoadingScreenController.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/mainmenu/WorldGenerationPopupUI.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/widgets/DropDown.h"
#include "engine/ui/InputField.h"
#include "features/moderation/Moderation.h"
#include "model/config/text/TextManager.h"

std::vector<BaseMenuUI*> MainMenuLogic::OpenPopups() const {
    std::vector<BaseMenuUI*> open;
    for (const auto& child : transformPopups->Children())
        if (BaseMenuUI* popup = child->IsActive() ? child->GetComponent<BaseMenuUI>() : nullptr) open.push_back(popup);
    return open;
}

bool MainMenuLogic::CanShowPopup(Screen popup) const {
    const BaseMenuUI* made = GetMenu(popup);
    return made && made->tweenState == MenuTweenState::Hidden && !blackVeilGraphic->IsActiveAndEnabled();
}

BaseMenuUI* MainMenuLogic::ShowPopup(Screen popup) {
    BaseMenuUI* made = GetMenu(popup);
    if (!made) return nullptr;
    if (made->tweenState == MenuTweenState::Tweening) return wantedPopups.push_back(popup), made;
    if (InputField* field = InputField::Current()) field->ReleaseKeyboard();
    DropDown::CloseOpenOne();  // it would cover the popup
    made->node->SetLocalPosition({});
    made->node->SetSiblingIndex(transformPopups->ChildCount() - 1);
    PutBlackVeilHome();
    ShowBlackVeil(false, 0);
    made->ShowMenu(false);
    return made;
}

void MainMenuLogic::ShowPopupOverOthers(Screen popup, bool darkensThem) {
    if (!GetMenu(popup)) return;
    popupsBlackVeil->node->SetActive(darkensThem);
    popupsBlackVeil->node->SetSiblingIndex(transformPopups->ChildCount() - 1);
    ShowPopup(popup);
}

void MainMenuLogic::HidePopup(Screen popup) {
    std::erase(wantedPopups, popup);
    HideAndKeepVeil(popup);
    HideBlackVeil(false);
}
void MainMenuLogic::HideAndKeepVeil(Screen popup) {
    if (BaseMenuUI* made = GetMenu(popup)) made->HideMenu(false);
}

// --- Messages

BaseMenuUI* MainMenuLogic::ShowWorldGenPopup(const std::string& worldName) {
    if (!CanShowPopup(Screen::WorldGenerationPopupUI)) return nullptr;
    WorldGenerationPopupUI::SetWorldName(worldName);
    return ShowPopup(Screen::WorldGenerationPopupUI);
}

// --- What staff have decided

void MainMenuLogic::ShowGeneralPopupForBans(const std::string& title, const std::string& reason) {
    std::string top = Text("BANNED_GAME");
    if (!reason.empty()) top += " \n" + Text("REASON") + ":";
    Ask({.topic = Text(title),
         .body = reason,
         .yes = Text("OKAY"),
         .mode = PopupMode::JustAction,
         .look = Question::Look::Warning,
         .bodyTop = top});
}
void MainMenuLogic::ShowGeneralPopupForWarnings(const std::string& reason) {
    Ask({.topic = Text("YOU_RECEIVED_WARNING"),
         .body = reason,
         .yes = Text("I_WILL_BEHAVE"),
         .mode = PopupMode::JustAction,
         .look = Question::Look::Warning,
         .bodyTop = Text("REASON") + ":",
         .bodyBottom = Text("PAY_ATTENTION_WARNING")});
}

void MainMenuLogic::ShowKickedFromWorldPopup(const std::string& title, const std::string& world) {
    const char* text = title == Text("BANNED") ? "BANNED_FROM_THE_WORLD" : "KICKED_FROM_THE_WORLD";
    if (!CanShowPopup(Screen::KickedFromWorldPopupUI)) return;
    KickedFromWorldPopupUI::SetKickedFromWorldPopupUIValues(world, title, Text(text));
    ShowPopup(Screen::KickedFromWorldPopupUI);
}

BaseMenuUI* MainMenuLogic::ShowMainMenuReportPopup(const std::string& world) {
    if (!CanShowPopup(Screen::MainMenuReportPopupUI)) return nullptr;
    MainMenuReportPopupUI::SetMainMenuReportPopupUIValues(Text("REPORT_WORLD"), world);
    return ShowPopup(Screen::MainMenuReportPopupUI);
}

// --- The loading screen

void MainMenuLogic::ShowLoading(const std::string& text, bool fullScreen, const std::string& worldName,
                                bool showBlackVeil) {
    const bool hasWorld = !worldName.empty();
    LoadingScreenController::ShowLoading(text,
                                         {fullScreen, worldName, hasWorld ? 0.0f : 140.0f, hasWorld || showBlackVeil});
}
void MainMenuLogic::HideLoading() { LoadingScreenController::HideLoading(); }
