// Four banks of clouds that pass by to the left without an end: the one that has left the view goes to the right end.
// The layout `Clouds` has them; `use Clouds` puts them behind a screen.
#pragma once
#include <array>

#include "engine/ui/Rectangle.h"

class MainMenuBackgroundClouds : public Component {
public:
    float speed = 50;  // units a second

    void Measure();  // again after a change of any size
    Vector2 GetRightmostImagePosition() const;

    void Start() override;
    void Update() override;

private:
    std::array<Ref<Node>, 4> backgroundImages;
    float imageScaledWidth = 0;
    float topMostLeftPosition = 0;  // how far left of the middle a bank may go
};
