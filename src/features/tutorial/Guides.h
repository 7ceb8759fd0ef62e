// What guides a new player: a hand that points, and light around controls and bubbles.
#pragma once
#include "base/Vectors.h"
#include "engine/scene/Component.h"

class Node;

namespace Guides {
Node* Pane();  // above all screens; touches pass through it

enum class Gesture : std::uint8_t { Tap, Hold, DragUp };
// The hand shows the gesture there after `delay` seconds, and follows a target that moves.
void PointAt(Node* piece, Gesture gesture = Gesture::Tap, float delay = 0);
void PointAt(Vector2i mapPoint);
void HideHand();

// A control glows until it is pressed.
void Light(Node* control);
void PutOut(Node* control);

// Rings of light around the first bubble that is shown; null for none.
void LightBubble(Node* bubble);
}  // namespace Guides
