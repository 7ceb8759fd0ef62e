// The forms for the player's account: a login, the first name and password, a new password, an e-mail address, a mail
// to recover a forgotten password. Names and passwords are cleared when the form closes.
#pragma once
#include <string>

#include "base/Signal.h"
#include "client/account/UserIdent.h"
#include "client/ui/framework/PopupMenuUI.h"

class Form;

class MainMenuAccountPopup : public PopupMenuUI {
public:
    enum class Kind { Login, Name, Email, Password, Recovery };
    Kind kind = Kind::Login;  // of the next showing

    inline static Signal<const std::string&> OnUserNameUpdated, OnUserRecoveryEmailUpdated;  // once they are registered
    Signal<> loggedIn;
    std::function<bool()> mayLogIn;  // checked before a login; if it returns false, it must call LogIn or Refuse later
    void LogIn();
    void Refuse(const std::string& reason, const char* field = "");  // gives the keyboard to the field that is wrong

    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    void OnMisclick() override {}  // it would lose what was typed

private:
    struct About;
    static const About forms[];

    void FillLogin(Form& form);
    void FillName(Form& form);
    void FillEmail(Form& form);
    void FillPassword(Form& form);
    void FillRecovery(Form& form);
    void SendLogin();
    void SendName();
    void SendEmail();
    void SendPassword();
    void SendRecovery();
    std::string ComplaintAbout(const std::string& newPassword) const;
    std::string ComplaintAboutRepetition() const;
    bool IsNewPasswordWhole(const char* field);  // if not, tells the player why
    void Say(const std::string& problem);        // until something else is typed
    void Send();
    void Wait(const char* textKey);
    void TakeOutcome(AccountOutcome outcome, const char* refusalKey, const char* field = "");

    void HideCompleted() override;

    std::string name, oldPassword, password, passwordAgain, email, emailAgain;
};

class PopupChangePasswordUI : public MainMenuAccountPopup {
public:
    PopupChangePasswordUI() { kind = Kind::Password; }
};
