// How a new player's life begins: a film, and then the pod from which the avatar steps.
#pragma once
#include <functional>

#include "base/Vectors.h"

class Node;

namespace Pods {
bool IsFilmRunning();
// Over the pods, which light the room: one may be chosen now.
void ShowArrows(Node* owner, std::function<void()> onChosen);
// Where the avatar can use a portal, light leads the eye to it.
void LightPortal(const Node* bubbles, Vector2i avatar);
}  // namespace Pods
