// A ring of small pieces that turns around a planet. In a layout: `planet-ring 26 130`, the number of pieces and their
// distance from the middle.
#pragma once
#include "engine/scene/Node.h"

class PlanetRing : public Component {
public:
    int amountOfElements = 0;
    float distance = 100;

    void Start() override;
    void Update() override;
};
