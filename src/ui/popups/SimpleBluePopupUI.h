// An announcement: a title, a large picture, a text, and up to two buttons.
#pragma once
#include <string>

#include "ui/framework/PopupMenuUI.h"
#include "ui/popups/PopupEvents.h"

class SimpleBluePopupUI : public PopupMenuUI {
public:
    static void SetImageCustomSize(Vector2 size, Vector2 anchoredPosition);  // for the next showing
    // Null when the scene has no such popup.
    static SimpleBluePopupUI* SetupAndShow(const std::string& analyticsKey, const std::string& topicText,
                                           const std::string& bodyText, const std::string& popupImageName);
    void SetupButtons(PopupEvent positiveAction, const std::string& positiveText, PopupEvent negativeAction,
                      const std::string& negativeText);
};
