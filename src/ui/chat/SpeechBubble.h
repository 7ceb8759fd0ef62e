// What players say, over their heads. There are fifteen bubbles, which those who speak use in turn.
#pragma once
#include <memory>
#include <string>

#include "engine/scene/Component.h"

class Player;
class TextBubble;
enum class SpeechBubbleVisualLookType : std::int32_t;

class SpeechBubble : public Component {
public:
    SpeechBubble();
    SpeechBubble(const SpeechBubble&) = delete;
    ~SpeechBubble() override;

    void Show(Player& owner, const std::string& text, SpeechBubbleVisualLookType look);
    void Hide(bool forced = false);  // its owner then forgets it
    bool IsHidden() const;
    void LateUpdate() override;  // follows its owner

private:
    friend struct SpeechBubbleManager;
    void HideCompleted();
    std::unique_ptr<TextBubble> bubble;
    Ref<Player> player;
};

struct SpeechBubbleManager {
    static SpeechBubble* GetAvailableSpeechBubble();  // null without a screen to show it on
    static void Clear();
};
