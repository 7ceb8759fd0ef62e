// The picture behind a world: layers that slide at different speeds when the camera moves, and a sky colour.
#pragma once
#include "base/Vectors.h"
#include "engine/scene/Component.h"
#include "model/world/WorldEnums.h"

class Node;

enum class ParallaxFactorType : std::int32_t { None, Slow, Normal, Fast, ExtraFast, UltraFast, Tower };

// Follows the camera by a fraction of its movement: with 0 it stands still in the world, with 1 on the screen.
class ParallaxLayer : public Component {
public:
    ParallaxFactorType parallaxFactorType = ParallaxFactorType::None;
    Vector2 Factors() const;
    void Move(Vector2 way);
};

class BackgroundController : public Component {
public:
    static Color GetCameraColor(LayerBackgroundType type);
    void ChangeCameraColor(LayerBackgroundType type);   // also puts up the walls at the world's edges
    void ActivateBackground(LayerBackgroundType type);  // the layers keep their positions
    void MoveParallax(Vector2 way);

private:
    Ref<Node> background;
};
