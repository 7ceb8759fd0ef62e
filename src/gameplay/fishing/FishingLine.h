// The line from the tip of a rod to its float.
#pragma once
#include "base/Vectors.h"
#include "engine/scene/Component.h"

class FishingLine : public Component {
public:
    void SetLineStartPoint(Vector2 point);
    void ActivateMoveAnimation();  // the float bobs
    // It follows the arm that holds the rod.
    void SetSortingLayerName();
    void SetSortingLayerOrder();
};
