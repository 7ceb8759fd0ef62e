// Turns for as long as it is seen: rings that wait, rays behind a prize. In a layout `turns -240`, degrees a second.
#pragma once
#include "engine/scene/Node.h"

class Turning : public Component {
public:
    float speed = -240;
    void Update() override;
};
