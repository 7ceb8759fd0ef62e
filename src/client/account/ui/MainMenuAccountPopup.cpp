#include "client/account/ui/MainMenuAccountPopup.h"

#include "base/Text.h"
#include "client/account/WebServices.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/SceneLoader.h"
#include "client/ui/mainmenu/MainMenuPersonal.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/widgets/Form.h"
#include "engine/device/Web.h"
#include "model/config/Limits.h"
#include "model/config/text/AccountRules.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

struct MainMenuAccountPopup::About {
    const char *title, *button, *back;
    void (MainMenuAccountPopup::*fill)(Form& form);
    void (MainMenuAccountPopup::*send)();
};
const MainMenuAccountPopup::About MainMenuAccountPopup::forms[] = {
    {"LOGIN_TO_ACCOUNT", "LOGIN", "BUTTON_BACK", &MainMenuAccountPopup::FillLogin, &MainMenuAccountPopup::SendLogin},
    {"SET_YOUR_NAME", "DONE", "CANCEL", &MainMenuAccountPopup::FillName, &MainMenuAccountPopup::SendName},
    {"SET_EMAIL", "DONE", "CANCEL", &MainMenuAccountPopup::FillEmail, &MainMenuAccountPopup::SendEmail},
    {"BUTTON_CHANGE_PASSWORD", "DONE", "CANCEL", &MainMenuAccountPopup::FillPassword,
     &MainMenuAccountPopup::SendPassword},
    {"SEND_RECOVERY_INFO", "SEND", "CANCEL", &MainMenuAccountPopup::FillRecovery, &MainMenuAccountPopup::SendRecovery},
};

namespace {
const ScreenMaker<MainMenuAccountPopup> ENTRY{Screen::MainMenuAccountPopup};
const ScreenMaker<PopupChangePasswordUI> ENTRY{Screen::PopupChangePasswordUI};

constexpr int longestPassword = 100, longestEmail = 256;

std::string AskedOfPasswords() {
    return Text("MIN_X_CHARACTERS", {std::to_string(PasswordChecker::minPasswordLength)});
}

void AddWayBack(Form& form) {
    form.Press("FORGOT_PASSWORD", Text("RECOVER"), [] { Web::OpenInBrowser(WebServices::RecoveryPage()); }).When([] {
        return !WebServices::RecoveryPage().empty();
    });
}

const char* TextOf(AccountOutcome outcome, const char* refusal) {
    switch (outcome) {
        case AccountOutcome::NoConnection: return "NO_INTERNET_CONNECTION";
        case AccountOutcome::NotSecure: return "PASSWORD_NEEDS_HTTPS";
        case AccountOutcome::TooManyAttempts: return "TOO_MANY_FAILED_LOGINS";
        case AccountOutcome::NameNotValid: return "USERNAME_NOT_VALID";
        case AccountOutcome::NameTaken: return "USERNAME_ALREADY_TAKEN";
        case AccountOutcome::NameAlreadyChanged: return "USERNAME_ALREADY_CHANGED";
        default: return refusal;
    }
}
}  // namespace

void MainMenuAccountPopup::FindOwnComponents() {
    OnPress("PositiveButton", &MainMenuAccountPopup::Send);
    OnPress("NegativeButton", &MainMenuAccountPopup::Close);
}

void MainMenuAccountPopup::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    const About& about = forms[std::size_t(kind)];
    SetLabel("HeaderText", Text(about.title));
    SetLabel("PositiveButton/PositiveText", Text(about.button));
    SetLabel("NegativeButton/NegativeText", Text(about.back));
    Say("");
    Form& form = FindComponent<Form>("Form")->Clear();
    (this->*about.fill)(form);
    form.Typed([this] { Say(""); }).Confirmed([this] { Press([this] { Send(); }); });
    form.BeginTyping();  // while it is still opening: no letter is lost
}

void MainMenuAccountPopup::HideCompleted() {
    for (std::string* typed : {&name, &oldPassword, &password, &passwordAgain}) typed->clear();
    FindComponent<Form>("Form")->Clear();
    PopupMenuUI::HideCompleted();
}

void MainMenuAccountPopup::Say(const std::string& problem) { ShowIfAny("Problem", problem); }
void MainMenuAccountPopup::Send() {
    Say("");
    (this->*forms[std::size_t(kind)].send)();
}

void MainMenuAccountPopup::Refuse(const std::string& reason, const char* field) {
    LoadingScreenController::HideLoading();
    const auto* form = FindComponent<Form>("Form");
    if (!*field) return Say(reason);
    if (form->IsValid(field)) Say(reason);  // otherwise the field shows it already
    form->BeginTyping(field);
}
void MainMenuAccountPopup::Wait(const char* textKey) {
    LoadingScreenController::ShowLoading(Text(textKey), {.fullScreen = false});
}
void MainMenuAccountPopup::TakeOutcome(AccountOutcome outcome, const char* refusalKey, const char* field) {
    using enum AccountOutcome;
    const bool isAboutName = outcome == NameNotValid || outcome == NameTaken || outcome == NameAlreadyChanged;
    const bool isElsewhere = outcome == NoConnection || outcome == NotSecure || outcome == TooManyAttempts;
    if (outcome != Done)
        return Refuse(Text(TextOf(outcome, refusalKey)), isAboutName ? "NAME" : isElsewhere ? "" : field);
    LoadingScreenController::HideLoading();
    Close();
}

// ------------------------------------------------------------------------------------------------ login

void MainMenuAccountPopup::FillLogin(Form& form) {
    form.Line("NAME", name, longestPassword).Secret("PASSWORD", password, longestPassword);
    AddWayBack(form);
}
void MainMenuAccountPopup::SendLogin() {
    name = Trim(name);  // phone keyboards add a space after a suggested word
    std::vector<std::string> missing;
    if (name.empty()) missing.push_back(PlayerNameChecker::GetErrorMessage(NameValidity::IsNull));
    if (password.empty()) missing.push_back(PasswordChecker::GetErrorMessage(NameValidity::IsNull));
    if (!missing.empty()) return Refuse(Join(missing, "\n"), name.empty() ? "NAME" : "PASSWORD");
    if (!mayLogIn || mayLogIn()) LogIn();
}
void MainMenuAccountPopup::LogIn() {
    Wait("LOGIN");
    UserIdent::LoginWithUsernameAndPassword(name, password, {this, [this](AccountOutcome outcome) {
                                                                 TakeOutcome(outcome, "INCORRECT_CREDENTIALS",
                                                                             "PASSWORD");
                                                                 if (outcome != AccountOutcome::Done) return;
                                                                 loggedIn.Call();
                                                                 SceneLoader::LoadTitleScene(HardReconnectReason::None);
                                                             }});
}

// ------------------------------------------------------------------------------------------------ name and password

// The name and the password must not contain each other.
std::string MainMenuAccountPopup::ComplaintAbout(const std::string& newPassword) const {
    if (newPassword.empty()) return "";
    const std::string wanted = kind == Kind::Name ? name : StaticPlayer::theRealPlayername;
    const bool isInName = !wanted.empty() && Contains(ToLower(wanted), ToLower(newPassword));
    return PasswordChecker::GetErrorMessage(isInName ? NameValidity::ReservedName
                                                     : PasswordChecker::Validate(newPassword, wanted));
}
std::string MainMenuAccountPopup::ComplaintAboutRepetition() const {
    return passwordAgain.empty() || password == passwordAgain ? "" : Text("PASSWORDS_DONT_MATCH");
}

bool MainMenuAccountPopup::IsNewPasswordWhole(const char* field) {
    const std::string complaint =
        password.empty() ? PasswordChecker::GetErrorMessage(NameValidity::IsNull) : ComplaintAbout(password);
    if (!complaint.empty()) return Refuse(complaint, field), false;
    if (password != passwordAgain) return Refuse(Text("PASSWORDS_DONT_MATCH"), "RE_ENTER_PASSWORD"), false;
    return true;
}

// A player who has a name, but no password, keeps the name.
void MainMenuAccountPopup::FillName(Form& form) {
    const PlayerData* player = StaticPlayer::playerData;
    if (player && player->nameChangeCounter >= ConfigData::maxNameChangeCount) name = StaticPlayer::theRealPlayername;
    form.Line("NAME", name, PlayerNameChecker::maxPlayerNameLength).Check([this] {
        name = Trim(name);
        return name.empty() ? "" : PlayerNameChecker::GetErrorMessage(PlayerNameChecker::Validate(name));
    });
    if (WebServices::TakePasswords())
        form.Secret("PASSWORD", password, longestPassword, AskedOfPasswords())
            .Check([this] { return ComplaintAbout(password); })
            .Secret("RE_ENTER_PASSWORD", passwordAgain, longestPassword)
            .Check([this] { return ComplaintAboutRepetition(); });
    form.Note(Text("USERNAME_CHANGE_WARNING"));
}
void MainMenuAccountPopup::SendName() {
    const NameValidity nameValidity = PlayerNameChecker::Validate(name);
    if (nameValidity != NameValidity::Ok) return Refuse(PlayerNameChecker::GetErrorMessage(nameValidity), "NAME");
    if (WebServices::TakePasswords() && !IsNewPasswordWhole("PASSWORD")) return;
    const auto finish = [this](AccountOutcome outcome) {
        const bool hasNameOnly = outcome == AccountOutcome::NotSecure;
        TakeOutcome(hasNameOnly ? AccountOutcome::Done : outcome, "REGISTRATION_FAILED");
    };
    const auto send = [=, this] {
        Wait("SAVING_TO_SERVER");
        UserIdent::RegisterUser(name, password, {this, finish});
    };
    Ask({.topic = Text("WARNING"),
         .body = Text("ARE_YOU_SURE") + "\n\n" + Text("USERNAME_CHANGE_WARNING"),
         .pays = true,
         .onYes = send,
         .analyticsKey = "WARNING"});
}

void MainMenuAccountPopup::FillPassword(Form& form) {
    form.Secret("OLD_PASSWORD", oldPassword, longestPassword)
        .Secret("NEW_PASSWORD", password, longestPassword, AskedOfPasswords())
        .Check([this] { return ComplaintAbout(password); })
        .Secret("RE_ENTER_PASSWORD", passwordAgain, longestPassword)
        .Check([this] { return ComplaintAboutRepetition(); });
    if (!StaticPlayer::email.empty()) AddWayBack(form);
}
void MainMenuAccountPopup::SendPassword() {
    if (oldPassword.empty()) return Refuse(PasswordChecker::GetErrorMessage(NameValidity::IsNull), "OLD_PASSWORD");
    if (!IsNewPasswordWhole("NEW_PASSWORD")) return;
    Wait("SAVING_TO_SERVER");
    UserIdent::ChangePassword(oldPassword, password, {this, [this](AccountOutcome outcome) {
                                                          TakeOutcome(outcome, "WRONG_OLD_PASSWORD", "OLD_PASSWORD");
                                                          if (outcome != AccountOutcome::Done) return;
                                                          Ask({.topic = Text("PASSWORD_CHANGE"),
                                                               .body = Text("PASSWORD_CHANGED_SUGGESSFULLY"),
                                                               .mode = PopupMode::JustAction});
                                                      }});
}

// ------------------------------------------------------------------------------------------------ e-mail

void MainMenuAccountPopup::FillEmail(Form& form) {
    email = emailAgain = "";
    const auto check = [](const std::string& address) {
        return address.empty() || EmailChecker::IsValidEmail(address) ? "" : Text("EMAIL_NOT_VALID");
    };
    form.Line("YOUR_EMAIL", email, longestEmail)
        .Check([=, this] {
            email = Trim(email);
            return check(email);
        })
        .Line("RE_ENTER_YOUR_EMAIL", emailAgain, longestEmail)
        .Check([this] {
            emailAgain = Trim(emailAgain);
            return emailAgain.empty() || emailAgain == email ? "" : Text("EMAILS_DONT_MATCH");
        })
        .Note(Text("ENTER_EMAIL_DESCRIPTION"));
}
void MainMenuAccountPopup::SendEmail() {
    if (!EmailChecker::IsValidEmail(email)) return Refuse(Text("EMAIL_NOT_VALID"), "YOUR_EMAIL");
    if (email != emailAgain) return Refuse(Text("EMAILS_DONT_MATCH"), "RE_ENTER_YOUR_EMAIL");
    Wait("SAVING_TO_SERVER");
    UserIdent::RegisterEmail(email, {this, [this](AccountOutcome outcome) {
                                         TakeOutcome(outcome, "EMAIL_ALREADY_IN_USE", "YOUR_EMAIL");
                                         if (outcome == AccountOutcome::Done) OnUserRecoveryEmailUpdated.Call(email);
                                     }});
}

// The mail goes to the address that the player has set before.
void MainMenuAccountPopup::FillRecovery(Form& form) { form.Note(MainMenuPersonal::GetEmailText()); }
void MainMenuAccountPopup::SendRecovery() {
    if (!EmailChecker::IsValidEmail(StaticPlayer::email)) return Refuse(Text("EMAIL_NOT_VALID"));
    Wait("SENDING_RESET_LINK");
    UserIdent::RecoverUsernameOrPassword(
        {this, [this](AccountOutcome outcome) { TakeOutcome(outcome, "VERIFICATION_MAIL_FAILED"); }});
}
