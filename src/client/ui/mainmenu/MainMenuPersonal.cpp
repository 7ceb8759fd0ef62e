#include "client/ui/mainmenu/MainMenuPersonal.h"

#include "base/Text.h"
#include "client/account/WebServices.h"
#include "client/account/ui/MainMenuAccountPopup.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageTable.h"
#include "client/ui/mainmenu/MainMenuBottomBar.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/widgets/Form.h"
#include "engine/scene/Clock.h"
#include "model/bson/BSONFields.h"
#include "model/config/Deployment.h"
#include "model/config/Limits.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"

namespace {
const ScreenMaker<MainMenuPersonal> ENTRY{Screen::MainMenuPersonal};

std::string Green(const std::string& text) { return "<#2C7D48>" + text + "</color>"; }
bool HasName() {
    const PlayerData* player = StaticPlayer::playerData;
    return player && player->nameChangeCounter >= ConfigData::maxNameChangeCount;
}

void OpenForm(MainMenuAccountPopup::Kind kind) {
    MainMenuLogic* menu = MainMenuLogic::GetInstance();
    if (auto* form = dynamic_cast<MainMenuAccountPopup*>(menu->GetMenu(Screen::MainMenuAccountPopup))) {
        form->kind = kind;
        menu->ShowPopup(Screen::MainMenuAccountPopup);
    }
}
void HandleAddress(const BSONObject& message) {
    if (!message.ContainsKey(NetStrings::EmailKey)) return;
    const std::pair before(StaticPlayer::email, StaticPlayer::emailVerified);
    BSONFields::Reading(message)(NetStrings::EmailKey, StaticPlayer::email)(NetStrings::EmailVerifiedKey,
                                                                            StaticPlayer::emailVerified);
    if (before == std::pair(StaticPlayer::email, StaticPlayer::emailVerified)) return;  // keeps the last message
    const MainMenuLogic* menu = MainMenuLogic::GetInstance();
    if (auto* page = menu ? menu->GetUIElementOfType<MainMenuPersonal>() : nullptr; page && page->node->IsActive())
        page->ShowAccount();
}
const MessageTable ENTRY{{"GEmail", Needs::Nothing, HandleAddress}};
}  // namespace

std::string MainMenuPersonal::GetEmailText() {
    const std::string& address = StaticPlayer::email;
    const std::size_t at = address.find('@'), dot = address.rfind('.');
    if (!StaticPlayer::emailVerified || at == std::string::npos || at < 2 || dot == std::string::npos || dot < at)
        return address;
    // In each word of the domain, the first letter isn't counted, nor are the dots in between.
    std::size_t hidden = 0;
    for (const std::string& word : Split(address.substr(at + 1, dot - at - 1), '.'))
        hidden += word.empty() ? 0 : word.size() - 1;
    return address[0] + std::string(at - 1, '*') + "@" + address[at + 1] + std::string(hidden, '*') +
           address.substr(dot);
}

void MainMenuPersonal::FindOwnComponents() {
    playerFigure = FindComponent<Figure>("Panel/Avatar/Figure");
    OnPress("Panel/LogOut", &MainMenuPersonal::LogOut);
    MainMenuAccountPopup::OnUserNameUpdated.Add(this, [this](const std::string&) { ShowAccount(); });
    MainMenuAccountPopup::OnUserRecoveryEmailUpdated.Add(this, [this](const std::string& email) {
        StaticPlayer::email = email;
        ShowAccount();
    });
}

void MainMenuPersonal::DoVisualRefresh() {
    MainMenuPage::DoVisualRefresh();
    ShowAccount();
    Message("GEmail").QueueUnlessThere();  // the player may have followed the link in a mail
}
void MainMenuPersonal::ShowCompleted() {
    MainMenuPage::ShowCompleted();
    MainMenuLogic::GetInstance()->HideBackButton();
}
void MainMenuPersonal::HardwareBackButtonPressed() { MainMenuBottomBar::GetInstance()->WorldsButtonClicked(); }

// First a name with a password, then an e-mail address in case they are forgotten. Servers without https only take
// names.
void MainMenuPersonal::ShowAccount() {
    const bool isSafe = HasName() && UserIdent::HasPassword(), hasEmail = !StaticPlayer::email.empty(),
               isNameAll = HasName() && !WebServices::TakePasswords();
    Form& form = FindComponent<Form>("Panel/Form")->Clear();
    form.Press(isSafe ? "PASSWORD" : "NAME", Text(isSafe ? "BUTTON_CHANGE_PASSWORD" : "BUTTON_CHANGE_NAME"),
               [=, this] { isSafe ? ChangePassword() : SelectName(); })
        .Says([] { return Text("LOGGED_IN_AS") + ": " + Green(StaticPlayer::theRealPlayername); })
        .When([isNameAll] { return !isNameAll; });
    form.Press("EMAIL", Text("BUTTON_SET_EMAIL"), [this] { SetEmail(); })
        .Says([hasEmail] {
            return Text("RECOVERY_MAIL") + ": " + (hasEmail ? Green(GetEmailText()) : Text("EMAIL_NOT_SET"));
        })
        .When([isSafe] { return isSafe; });
    if (hasEmail && !StaticPlayer::emailVerified)
        form.Press("SEND_VERIFICATION", Text("BUTTON_SEND_VERIFICATION_MAIL"), [this] { Send(verification); })
            .When([this] { return verificationSentTo != StaticPlayer::email; });
    if (const PlayerData* player = StaticPlayer::playerData) form.Note(Text("PLAYER_ID", {Green(player->playerId)}));
    Say(Text(!WebServices::TakePasswords() ? "PASSWORD_NEEDS_HTTPS"
             : !hasEmail                   ? "EMAIL_NOT_SET_ACCOUNT"
             : StaticPlayer::emailVerified ? "EMAIL_VERIFIED"
                                           : "EMAIL_NOT_VERIFIED"));

    if (nextStep) nextStep->SetLocalScale({1, 1});
    const char* next = isNameAll ? "" : !isSafe ? "NAME" : !hasEmail ? "EMAIL" : "";
    nextStep = nullptr;
    for (auto* button : form.node->GetComponentsInChildren<Button>())
        if (*next && button->node->Parent()->name == next) nextStep = button->node;
}
void MainMenuPersonal::Say(const std::string& text) { SetLabel("Panel/Instruction", text); }

void MainMenuPersonal::Update() {
    MainMenuPage::Update();
    if (!nextStep) return;
    const float scale = 1 + 0.05f * float(std::sin(Clock::unscaledTime * 4.5));
    nextStep->SetLocalScale({scale, scale});
}

// ------------------------------------------------------------------------------------------------ the steps

void MainMenuPersonal::AskForName() { OpenForm(MainMenuAccountPopup::Kind::Name); }
void MainMenuPersonal::SelectName() { Press(AskForName); }

void MainMenuPersonal::SetEmail() {
    if (StaticPlayer::emailVerified)
        Offer(newAddress);
    else
        Press([] { OpenForm(MainMenuAccountPopup::Kind::Email); });
}

// With a confirmed address the old password isn't needed.
void MainMenuPersonal::ChangePassword() {
    if (StaticPlayer::emailVerified)
        Offer(newPassword);
    else
        Press([] { MainMenuLogic::GetInstance()->ShowChangePasswordWindow(); });
}

// ------------------------------------------------------------------------------------------------ mails

struct MainMenuPersonal::Mail {
    const char *title, *question;  // asked before it is sent; null if there is no question
    const char *sending, *sent, *failed;
    void (*send)(AccountAnswer);
};
const MainMenuPersonal::Mail MainMenuPersonal::verification{nullptr,
                                                            nullptr,
                                                            "SENDING",
                                                            "ACCOUNT_VERIFICATION_MAIL_SENT",
                                                            "VERIFICATION_MAIL_FAILED",
                                                            UserIdent::SendEmailVerificationClicked};
const MainMenuPersonal::Mail MainMenuPersonal::newAddress{
    "CHANGE_EMAIL_QUESTION",  "SEND_EMAIL_CHANGE_REQUEST", "SENDING_VERIFICATION",
    "EMAIL_CHANGE_MAIL_SENT", "EMAIL_CHANGE_MAIL_FAILED",  UserIdent::SendEmailChangeVerification};
const MainMenuPersonal::Mail MainMenuPersonal::newPassword{
    "CHANGE_PASSWORD_QUESTION", "SEND_PASSWORD_RESET_REQUEST", "SENDING_RESET_LINK",
    "PASSWORD_RESET_SENT",      "PASSWORD_RESET_FAILED",       UserIdent::RecoverUsernameOrPassword};

void MainMenuPersonal::Offer(const Mail& mail) {
    Ask({.topic = Text(mail.title),
         .body = Text(mail.question, {Green(GetEmailText())}),
         .yes = Text("SEND"),
         .onYes = [&mail, this] { Send(mail); },
         .analyticsKey = mail.title});
}
// If the page is rebuilt for a new window size in the meantime, the new one reports the outcome.
void MainMenuPersonal::Send(const Mail& mail) {
    LoadingScreenController::ShowLoading(Text(mail.sending), {.fullScreen = false});
    MainMenuLogic* menu = MainMenuLogic::GetInstance();
    mail.send({menu, [&mail, menu](AccountOutcome outcome) {
                   LoadingScreenController::HideLoading();
                   if (auto* page = menu->GetUIElementOfType<MainMenuPersonal>()) page->Tell(mail, outcome);
               }});
}
void MainMenuPersonal::Tell(const Mail& mail, AccountOutcome outcome) {
    const bool isDone = outcome == AccountOutcome::Done;
    Say(Text(isDone ? mail.sent : mail.failed, {isDone ? Green(GetEmailText()) : ConfigData::supportAddress}));
    if (isDone && &mail == &verification) verificationSentTo = StaticPlayer::email;
}

// ------------------------------------------------------------------------------------------------ leaving

// Players who couldn't log in again have to wait some seconds before they can confirm.
void MainMenuPersonal::LogOut() {
    const PlayerData* player = StaticPlayer::playerData;
    const DateTime banEnd = player ? player->banEndDate : DateTime();
    const bool isOver = banEnd > DateTime() && banEnd <= BrindleTime::Get();  // some bans have no end
    if (player && player->isPlayerBanned && player->banState == "Universal" && !isOver)
        return Ask({.topic = Text("ERROR"), .body = Text("BANNED_LOGOUT"), .mode = PopupMode::JustAction});
    const bool isSafe = HasName() && UserIdent::HasPassword(), hasWayBack = isSafe && StaticPlayer::emailVerified;
    const std::string warning = !isSafe      ? Text("LOGOUT_USERNAME_WARNING")
                                : hasWayBack ? ""
                                             : Text("LOGOUT_EMAIL_WARNING");
    Ask({.topic = Text("CONFIRM_LOGOUT_TITLE"),
         .body = (warning.empty() ? "" : warning + "\n\n") + Text("CONFIRM_LOGOUT_BODY"),
         .yes = Text("LOGOUT"),
         .destroys = true,
         .onYes = [] { MainMenuLogic::LogOut(); },
         .okTimer = !isSafe      ? 5.0f
                    : hasWayBack ? 0.0f
                                 : 3.0f,
         .analyticsKey = "CONFIRM_LOGOUT_TITLE"});
}
