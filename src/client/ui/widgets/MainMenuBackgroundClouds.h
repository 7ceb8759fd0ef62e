// Four banks of clouds that drift to the left endlessly: one that has left the view moves to the right end. The layout
// `Clouds` contains them; `use Clouds` puts them behind a screen.
#pragma once
#include <array>

#include "engine/ui/Rectangle.h"

class MainMenuBackgroundClouds : public Component {
public:
    float speed = 50;  // units a second

    void Measure();  // must be called again after any change of size
    Vector2 GetRightmostImagePosition() const;

    void Start() override;
    void Update() override;

private:
    std::array<Ref<Node>, 4> backgroundImages;
    float imageScaledWidth = 0;
    float topMostLeftPosition = 0;  // how far left of the middle a bank may go
};
