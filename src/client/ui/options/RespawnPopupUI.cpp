// Starting over, from the entrance or the last checkpoint.
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/options/OptionsMenuUI.h"
#include "client/ui/popups/Ask.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextManager.h"
#include "model/requests/HarmRequests.h"
#include "model/world/World.h"

namespace {
class RespawnPopup : public PopupMenuUI {
    void FindOwnComponents() override {
        fadesAlong = true;
        SetLabel("Entrance/Text", TextManager::GetBlockTypeName(BlockType::EntrancePortal));
        SetLabel("CheckPoint/Text", TextManager::GetBlockTypeName(BlockType::CheckPoint));
        OnPress("Entrance", [this] { StartOver(true); });
        OnPress("CheckPoint", [this] { StartOver(false); });
        OnPress("PositiveButton", &RespawnPopup::GoBack);
    }
    void HardwareBackButtonPressed() override {
        Press([this] { GoBack(); });
    }

    void StartOver(bool atTheEntrance) {
        if (!ConfigData::IsRespawnByPlayerCommandAllowedByWorldType(MessageReading::CurrentWorld().worldType))
            return TellWhyNot("RESPAWN", Text("NO_RESPAWN_ON_RUN"));
        OutgoingMessages::SendRespawn(atTheEntrance);
        if (Player* avatar = LocalAvatar()) avatar->WaitRespawn();
        ControllerHelper::rootUI->OnOrOffMenu(screen);
    }
    void GoBack() {
        OptionsMenuUI::UseAlphaTweens();
        ControllerHelper::rootUI->SwapToMenu(screen, Screen::OptionsMenuUI, false);
    }
};

const ScreenMaker<RespawnPopup> ENTRY{Screen::RespawnPopupUI};
}  // namespace
