// Bubbles with a button over the head of who asks for a trade or a game. There are three of each.
#pragma once
#include <string>

#include "engine/scene/Component.h"

class Player;
enum class MultiplayerMinigameType : std::int32_t;

class TradeBubble : public Component {
public:
    static TradeBubble* GetAvailable();  // null without a screen to show it on
    void Show(Player& asking, const std::string& playerId);
    void Hide(bool forced = false);
    void TimeIsUp();  // the answer is no
};

class MultiplayerMinigameBubble : public Component {
public:
    static MultiplayerMinigameBubble* GetAvailable();
    void Show(Player& asking, MultiplayerMinigameType type, const std::string& playerId);
    void Hide(bool forced = false);
    void TimeIsUp();
};
