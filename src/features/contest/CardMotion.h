// The animations of an outfit's card.
#pragma once
#include "base/Ref.h"
#include "engine/tween/Tween.h"

class Node;

class CardMotion {
public:
    void Of(Node* wanted) { card = wanted; }

    void Rest();                     // visible, at its normal size
    void Appear();                   // grows a little too large, and settles
    void Leave(bool wasChosen);      // the chosen one grows while it fades, the other one shrinks
    void AppearWithName();           // and then shows whose it is
    void LieBeneath(float seconds);  // another card; appears after that time, and then its ribbon
    void ShowBadge();                // in place of that ribbon: late, and with a sound
    bool IsLeaving() const { return leaving.IsRunning(); }

private:
    void Stop();
    Tween Pop(const char* piece, float delay, float tooLarge);

    Ref<Node> card;
    std::vector<Tween> running;
    Tween leaving;
};
