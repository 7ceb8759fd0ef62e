// Texts over the items that have one: a sign's, while the avatar stands on its tile; what talking items say, for some
// seconds, wherever the avatar is. Nine bubbles serve a world in turn.
#pragma once
#include <string>

#include "base/Vectors.h"
#include "engine/scene/Routine.h"
#include "model/world/BlockType.h"

class Node;

namespace SignWorldMessages {
Node* GetSignMessageParent();  // made for each world when it is first asked for
void Clear();                  // the world ends

bool BlockTypeIsSign(BlockType type, bool timedTrigger);  // its record has the text; or it talks
bool BlockTypeIsSpecialSign(BlockType type);              // its text follows from what it is and holds
std::string GetSignTextBasedOnSpecialType(BlockType type, Vector2i mapPoint);

void QueryForSignsAtPlayerMapPoint(Vector2i mapPoint);         // the avatar is there now
void QueryForUpdatedSignsAtPlayerMapPoint(Vector2i mapPoint);  // and what stands there has changed
float SecondsToRead(const std::string& text);
Routine ShowMessageForFixedTime(Vector2i mapPoint, float showForSeconds, std::string message);
void UpdateMessagePositions();  // every frame
}  // namespace SignWorldMessages
