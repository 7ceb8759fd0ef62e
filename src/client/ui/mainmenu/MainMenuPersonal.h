// The account page: the player's name, and the steps that allow them to log in on any device. The next step pulsates.
#pragma once
#include "client/account/UserIdent.h"
#include "client/ui/mainmenu/MainMenuPage.h"
#include "client/ui/widgets/Figure.h"

class MainMenuPersonal : public MainMenuPage {
public:
    Ref<Figure> playerFigure;
    static void AskForName();  // opens the form over the current page, ready for typing

    void ShowAccount();
    static std::string GetEmailText();  // a confirmed address is masked

    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override;
    void Update() override;

protected:
    Vector2 SmallestSize() const override { return {1800, 1000}; }
    void ShowCompleted() override;

private:
    void Say(const std::string& text);
    void SelectName();
    void SetEmail();
    void ChangePassword();
    void LogOut();

    struct Mail;
    static const Mail verification, newAddress, newPassword;
    void Offer(const Mail& mail);
    void Send(const Mail& mail);
    void Tell(const Mail& mail, AccountOutcome outcome);

    Ref<Node> nextStep;
    std::string verificationSentTo;
};
