// What points at things while a new player learns: a hand, the light around a control, the one around a bubble.
#pragma once
#include "base/Vectors.h"
#include "engine/scene/Component.h"

class Node;

namespace Guides {
Node* Pane();  // above all screens, and passed through by fingers

enum class Gesture : std::uint8_t { Tap, Hold, DragUp };
// The hand shows it there after so many seconds, and follows what moves.
void PointAt(Node* piece, Gesture gesture = Gesture::Tap, float delay = 0);
void PointAt(Vector2i mapPoint);
void HideHand();

// A control glows until it is pressed.
void Light(Node* control);
void PutOut(Node* control);

// Rings of light around the first bubble that is shown; null for none.
void LightBubble(Node* bubble);
}  // namespace Guides
