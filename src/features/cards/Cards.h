#pragma once
#include <string>

#include "engine/scene/Component.h"

class Player;
enum class MultiplayerMinigameType : std::int32_t;

// The screen of the player's cards, as others see it.
struct CardCollectionUI {
    enum class CollectionView { OwnedCards, Tournament };
    static void SetCardCollectionUIValues(CollectionView view, int blackVeilLayer);
    static void DustGained(int amount);
    static bool IsMatchmaking();  // it looks for an opponent
};

class MultiplayerMinigameBubble : public Component {
public:
    static MultiplayerMinigameBubble* GetAvailable();
    void Show(Player& asking, MultiplayerMinigameType type, const std::string& playerId);
    void Hide(bool forced = false);
    void TimeIsUp();
};

namespace MultiplayerMinigameUtility {
void ClearMultiplayerMinigameUIVariables(bool clearOpponentUIData);
bool DoesLocalPlayerRequireCardGameIcon();
}  // namespace MultiplayerMinigameUtility
