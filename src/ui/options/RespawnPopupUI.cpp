// Starting over, from the entrance or the last checkpoint.
#include "config/rules/WorldTypes.h"
#include "config/text/TextManager.h"
#include "net/client/ControllerHelper.h"
#include "net/client/MessageReading.h"
#include "net/requests/HarmRequests.h"
#include "player/avatar/Player.h"
#include "ui/framework/PopupMenuUI.h"
#include "ui/framework/RootUI.h"
#include "ui/options/OptionsMenuUI.h"
#include "ui/options/OptionsScreens.h"
#include "ui/popups/ShowOverUI.h"
#include "world/model/World.h"

namespace {
bool fadesNextTime = false;

class RespawnPopup : public PopupMenuUI {
    void FindOwnComponents() override {
        SetLabel("Entrance/Text", TextManager::GetBlockTypeName(BlockType::EntrancePortal));
        SetLabel("CheckPoint/Text", TextManager::GetBlockTypeName(BlockType::CheckPoint));
        OnPress("Entrance", [this] { StartOver(true); });
        OnPress("CheckPoint", [this] { StartOver(false); });
        OnPress("PositiveButton", &RespawnPopup::GoBack);
    }
    void HardwareBackButtonPressed() override {
        Press([this] { GoBack(); });
    }

    Routine DoShowAnimation(bool doInstant) override {
        Fade(true);
        return PopupMenuUI::DoShowAnimation(doInstant);
    }
    Routine DoHideAnimation(bool doInstant) override {
        Fade(false);
        return PopupMenuUI::DoHideAnimation(doInstant);
    }
    void Fade(bool show) {
        const bool fades = std::exchange(fadesNextTime, false);
        node->rectangle->alpha = show != fades ? 1.0f : 0.0f;
        if (fades) fading = Tweens::Alpha(node->rectangle, show ? 1.0f : 0.0f, defaultScaleSpeed);
    }

    void StartOver(bool atTheEntrance) {
        if (!ConfigData::IsRespawnByPlayerCommandAllowedByWorldType(MessageReading::CurrentWorld().worldType)) return;
        OutgoingMessages::SendRespawn(atTheEntrance);
        if (Player* avatar = LocalAvatar()) avatar->WaitRespawn();
        ControllerHelper::rootUI->OnOrOffMenu(screen);
    }
    void GoBack() {
        ShowOverUI::Hide();
        fadesNextTime = true;
        OptionsMenuUI::UseAlphaTweens();
        ControllerHelper::rootUI->SwapToMenu(screen, Screen::OptionsMenuUI, false);
    }
    Tween fading;
};

const ScreenMaker<RespawnPopup> ENTRY{Screen::RespawnPopupUI};
}  // namespace

void RespawnPopupUI::UseAlphaTweens() { fadesNextTime = true; }
