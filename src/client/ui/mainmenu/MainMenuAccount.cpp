// What the main menu does when the player's account changes.
#include "client/account/UserIdent.h"
#include "client/account/ui/MainMenuAccountPopup.h"
#include "client/looks/AvatarCopy.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/SceneLoader.h"
#include "client/ui/mainmenu/AccountInfoLabel.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/mainmenu/MainMenuPersonal.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

void MainMenuLogic::OnEnable() {
    MainMenuAccountPopup::OnUserNameUpdated.Add(this, [this](const std::string& name) { OnUserNameUpdated(name); });
    MainMenuAccountPopup::OnUserRecoveryEmailUpdated.Add(
        this, [this](const std::string& email) { OnUserRecoveryEmailUpdated(email); });
}
void MainMenuLogic::OnDisable() {
    MainMenuAccountPopup::OnUserNameUpdated.Remove(this);
    MainMenuAccountPopup::OnUserRecoveryEmailUpdated.Remove(this);
}

void MainMenuLogic::OnUserNameUpdated(const std::string& value) {
    StaticPlayer::playerName = StaticPlayer::theRealPlayername = value;
    UpdateAccountBar();
}

void MainMenuLogic::UpdateAccountBar() {
    if (AccountInfoLabel* strip = AccountInfoLabel::Instance()) strip->SetInfo();
}

void MainMenuLogic::OnUserRecoveryEmailUpdated(const std::string& value) {
    StaticPlayer::email = value;
    MetriskAnalytics::TrackPlayerSetEmail();
}

void MainMenuLogic::LogOut() {
    UserIdent::LogOut();
    SceneLoader::GoToWelcomeScene();
}

void MainMenuLogic::ShowPlayerOn(Screen page) {
    const auto* personal = dynamic_cast<MainMenuPersonal*>(GetMenu(page));
    const PlayerData* player = StaticPlayer::playerData;
    if (!personal || !personal->playerFigure) return;
    personal->playerFigure->Avatar().Wear(player ? LooksOf(*player) : FirstOutfit(Gender::Female),
                                          player ? player->familiarBlockType : BlockType::None);
}
