// The picture behind a world: layers that slide at different speeds when the camera moves, and a sky colour.
#pragma once
#include "base/Vectors.h"
#include "engine/scene/Component.h"
#include "model/world/WorldEnums.h"

class Node;

enum class ParallaxFactorType : std::int32_t { None, Slow, Normal, Fast, ExtraFast, UltraFast, Tower };

// Goes along with the camera by a share of its way: 0 stands still in the world, 1 on the screen.
class ParallaxLayer : public Component {
public:
    ParallaxFactorType parallaxFactorType = ParallaxFactorType::None;
    Vector2 Factors() const;
    void Move(Vector2 way);
};

class BackgroundController : public Component {
public:
    static Color GetCameraColor(LayerBackgroundType type);
    void ChangeCameraColor(LayerBackgroundType type);   // and puts the walls at the world's edges in place
    void ActivateBackground(LayerBackgroundType type);  // the layers keep how far they slid
    void MoveParallax(Vector2 way);

private:
    Ref<Node> background;
};
