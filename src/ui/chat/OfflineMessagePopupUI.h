// Tells the player what happened while they were away.
#pragma once
#include <string>
#include <vector>

#include "ui/framework/PopupMenuUI.h"

enum class OfflineMessageType : std::int32_t;

class OfflineMessagePopupUI : public PopupMenuUI {
public:
    static void SetOfflineMessagePopupUIValues(OfflineMessageType type, const std::vector<std::string>& parameters);
    static bool ShowPopupIfQueuedAndPossible();
};
