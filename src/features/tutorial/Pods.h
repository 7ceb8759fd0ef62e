// How a new player's life begins: a film, and then the pod from which the avatar steps.
#pragma once
#include "base/Vectors.h"

class Node;

namespace Pods {
bool IsFilmRunning();
void ShowArrows(Node* owner);  // over the pods: one may be chosen now
// Where the avatar can use a portal, light leads the eye to it.
void LightPortal(const Node* bubbles, Vector2i avatar);
}  // namespace Pods
