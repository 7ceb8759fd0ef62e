// Draws the player's avatar into a picture of the interface.
#pragma once
#include "engine/scene/Component.h"
#include "player/record/PlayerEnums.h"

class Image;

class PlayerRenderingForUI : public Component {
public:
    static PlayerRenderingForUI* Create(Node* parent);  // null without its template
    void Activate(Image* target, Gender gender);
    void Deactivate();
};
