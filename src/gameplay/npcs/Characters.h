// The characters that stand on tiles. Over their heads is room for one thing: their words, a sign that they have
// something new, or the bubble that the player taps.
#pragma once
#include "engine/scene/Node.h"

class TileCharacter : public Component {
public:
    bool isMessageActive = false;
    Ref<Node> newIcon;

    bool IsNewIconActive() const { return newIcon && newIcon->IsActiveSelf(); }
    void HideNewIcon() { newIcon->SetActive(false); }
};

class InfoNPC : public TileCharacter {};
class VendorNPC : public TileCharacter {};
class TutorialBot : public TileCharacter {};
