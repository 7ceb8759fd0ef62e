// The message boxes of both the world and the main menu. Three of them may be open at once: the plain one, one with an
// icon, and one for warnings, whose text has a line above and below. What a showing needs is filled in beforehand:
//     BluePopupUI::SetPopupValue(PopupMode::OkAndCancel, "SELL", topic, body, "", "", [] { Sell(); });
//     rootUI->OnOrOffMenu(Screen::BluePopupUI);
#pragma once
#include "ui/framework/PopupMenuUI.h"
#include "ui/popups/PopupEvents.h"

class BluePopup : public PopupMenuUI {
public:
    struct Extras {
        float okTimer = 0;  // seconds until OK can be pressed; 0 leaves a running countdown alone
        int blackVeilLayer = 0;
        bool useBlueRibbon = false, useRedRibbon = false;  // under the header
        bool useGems = false;                              // OK is a price in gems
    };
    struct Content {
        PopupMode mode = PopupMode::OkAndCancel;  // JustClose counts as JustAction
        std::string analyticsKey, topic, body, positive, negative;
        PopupEvent positiveAction, negativeAction;
        Extras extras;
        std::string bodyTop, bodyBottom;
        const Sprite* icon = nullptr;
    };

    void SetupForMainMenu();
    void PositiveButtonClicked() { Answer(content.positiveAction); }
    void NegativeButtonClicked() { Answer(content.negativeAction); }
    virtual void ClosePopup();
    void ForceHideMenu();  // at once, whatever stack and veil say

    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override;
    void Update() override;

protected:
    explicit BluePopup(Content& content) : content(content) {}
    static void Fill(Content& content, Content with);
    static Content WithButtonTexts(Content with);  // "OK" and "Cancel" where it has none
    virtual void ShowButtons();
    void Close();
    Content& content;

private:
    void Answer(PopupEvent& event);
    void ShowCountdown();
    Ref<Button> positiveButton;
    Ref<Label> positiveText, positiveGemText;
};

class BluePopupUI : public BluePopup {
public:
    BluePopupUI() : BluePopup(next) {}
    // Without a text the buttons say "OK" and "Cancel". The analytics key is reported when the popup shows.
    static void SetPopupValue(PopupMode mode, const std::string& analyticsKey, const std::string& topicText,
                              const std::string& bodyText, const std::string& positiveOrActionButtonText = "",
                              const std::string& negativeButtonText = "", PopupEvent positiveAction = {},
                              PopupEvent negativeAction = {}, const Extras& extras = {});

private:
    inline static Content next;
};

class BluePopupWithIconUI : public BluePopup {
public:
    BluePopupWithIconUI() : BluePopup(next) {}
    static void SetPopupValue(Content with) { Fill(next, WithButtonTexts(std::move(with))); }

private:
    inline static Content next;
};

// What staff have to say. Its buttons have only the texts that they are given, and closing doesn't end its countdown.
class BluePopupUIForWarnings : public BluePopup {
public:
    BluePopupUIForWarnings() : BluePopup(next) {}
    static void SetPopupValue(Content with) { Fill(next, std::move(with)); }
    void ClosePopup() override { Close(); }
    void HardwareBackButtonPressed() override;

private:
    void ShowButtons() override;
    inline static Content next;
};
