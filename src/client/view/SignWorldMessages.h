// Texts over items: a sign's while the avatar is on its tile, and those of talking items for some seconds, wherever the
// avatar is. Nine bubbles are used in turn.
#pragma once
#include <string>

#include "base/Vectors.h"
#include "engine/scene/Routine.h"
#include "model/world/BlockType.h"

class Node;

namespace SignWorldMessages {
Node* GetSignMessageParent();  // made for each world when it is first asked for
void Clear();                  // when the world ends

bool BlockTypeIsSign(BlockType type, bool timedTrigger);  // its record has the text; with `timedTrigger`, or it talks
bool BlockTypeIsSpecialSign(BlockType type);              // its text is derived from what it is and holds
std::string GetSignTextBasedOnSpecialType(BlockType type, Vector2i mapPoint);

void QueryForSignsAtPlayerMapPoint(Vector2i mapPoint);         // the avatar is there now
void QueryForUpdatedSignsAtPlayerMapPoint(Vector2i mapPoint);  // and the item there has changed
float SecondsToRead(const std::string& text);
Routine ShowMessageForFixedTime(Vector2i mapPoint, float showForSeconds, std::string message);
void UpdateMessagePositions();  // every frame
}  // namespace SignWorldMessages
