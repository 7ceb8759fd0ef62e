// Who stands in worlds for everybody, with his face to the entrance.
#pragma once
#include "base/Vectors.h"
#include "model/items/WorldItemBase.h"

class World;
enum class InfoNPCVisualType : std::int32_t;
enum class InfoType : std::int32_t;
enum class QuestNPCVisualType : std::int32_t;

WorldItem PutUpCharacter(World& world, BlockType type, Vector2i p);  // his record, for what else he needs
void PutUpInformant(World& world, Vector2i p, InfoType topic, InfoNPCVisualType look);
void PutUpQuestGiver(World& world, Vector2i p, const char* quest, QuestNPCVisualType look);
