// Characters that stand in special worlds, facing the entrance.
#pragma once
#include "base/Vectors.h"
#include "model/items/WorldItemBase.h"

class World;
enum class InfoNPCVisualType : std::int32_t;
enum class InfoType : std::int32_t;
enum class QuestNPCVisualType : std::int32_t;

WorldItem PutUpCharacter(World& world, BlockType type, Vector2i p);  // returns the character's data, for the rest of it
void PutUpInformant(World& world, Vector2i p, InfoType topic, InfoNPCVisualType look);
void PutUpQuestGiver(World& world, Vector2i p, const char* quest, QuestNPCVisualType look);
