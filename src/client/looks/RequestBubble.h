// Floats over the head of a player who asks for something; a tap accepts. Each kind says what that means:
//     class TradeBubble : public RequestBubble { void Accept() override; void TimeIsUp() override; };
//     RequestBubble::Make<TradeBubble>(ButtonIconSprites::Trade)->Show(asking, playerId);
#pragma once
#include <memory>
#include <string>

#include "client/ui/framework/OverHeads.h"
#include "engine/scene/Node.h"

class Player;
class SimpleBubble;
enum class ButtonIconSprites : std::uint8_t;

class RequestBubble : public Component {
public:
    static constexpr float secondsToAnswer = 10;  // then time is up

    template <class T>
    static T* Make(ButtonIconSprites icon) {  // each asker has one of his own; null without a screen to show it on
        Node* made = MakePicture(icon);
        if (!made) return nullptr;
        T* bubble = made->AddComponent<T>();
        bubble->Begin();
        return bubble;
    }
    void Show(Player& asking, const std::string& playerId);
    void Hide(bool forced = false);
    virtual void Accept() = 0;
    virtual void TimeIsUp() = 0;  // the answer is no

    void LateUpdate() override;
    RequestBubble();
    ~RequestBubble() override;

protected:
    std::string playerId;

private:
    static Node* MakePicture(ButtonIconSprites icon);
    void Begin();
    Ref<Player> player;
    std::unique_ptr<SimpleBubble> bubble;
    Hanging hanging{Hanging::Kind::Request};
};
