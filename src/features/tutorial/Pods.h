// How a new player's life begins: a film, and then the pod from which the avatar steps.
#pragma once
#include <functional>

#include "base/Vectors.h"

class Node;

namespace Pods {
bool IsFilmRunning();
// Shows arrows over the pods, which light the room. From now on the player can choose one.
void ShowArrows(Node* owner, std::function<void()> onChosen);
// Draws attention to a portal that the avatar can use.
void LightPortal(const Node* bubbles, Vector2i avatar);
}  // namespace Pods
