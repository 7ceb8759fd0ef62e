// The terms, which a player has to accept once, and before them the date of birth where the law requires it. The
// welcome scene shows them to newcomers, the main menu to players who have left them unanswered or come from another
// device. The date isn't stored.
#pragma once
#include "base/Time.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/popups/PopupEvents.h"

class TermsPopupUI : public PopupMenuUI {
public:
    // For the next showing. Without `tooYoung`, players who are too young return to the question.
    struct Answers {
        PopupEvent accepted, declined, tooYoung;
    };
    static void SetupTermsPopup(PopupEvent positiveAction);
    static void SetupTermsPopup(Answers newAnswers, bool asksForAge);

    static bool AreAcceptedHere();             // on this device
    static void KeepAcceptance(bool isGiven);  // stores it on this device

    static int AgeOn(DateTime day, int birthYear, int birthMonth, int birthDay);  // by birthdays

    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    void Update() override;
    void HardwareBackButtonPressed() override {}  // the player can't skip it

private:
    enum class View { Age, TooYoung, Terms, Permission };
    void Show(View view);
    void ShowBirth();
    void ShowAgreement();
    void Agree();
    void Yes();
    void No();

    inline static Answers answers;
    inline static bool isAgeAsked = true;
    View view = View::Age;
    int day = 0, month = 0, year = 0, age = 0;  // 0: not chosen
    bool hasAgreed = false;
};
