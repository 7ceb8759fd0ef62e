// Turns while it is visible: waiting rings, rays behind a prize. In a layout: `turns -240`, in degrees a second.
#pragma once
#include "engine/scene/Node.h"

class Turning : public Component {
public:
    float speed = -240;
    void Update() override;
};
