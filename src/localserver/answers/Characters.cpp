#include "localserver/answers/Characters.h"

#include "model/config/NpcTypes.h"
#include "model/items/NPCs.h"
#include "model/world/World.h"

WorldItem PutUpCharacter(World& world, BlockType type, Vector2i p) {
    world.SetBlock(type, p);
    const WorldItem item = world.GetWorldItemData(p);
    if (item) item->blockDirection = p.x < world.playerStartPosition.x ? BlockDirection::Right : BlockDirection::Left;
    return item;
}
void PutUpInformant(World& world, Vector2i p, InfoType topic, InfoNPCVisualType look) {
    if (auto* informant = As<IInfoNPC>(PutUpCharacter(world, BlockType::InfoNPC, p))) {
        informant->infoType = int(topic);
        informant->infoNPCVisualLookType = int(look);
    }
}
void PutUpQuestGiver(World& world, Vector2i p, const char* quest, QuestNPCVisualType look) {
    if (auto* giver = As<IQuestNPC>(PutUpCharacter(world, BlockType::QuestNPC, p))) {
        giver->questLineType = quest;
        giver->questNPCVisualLookType = int(look);
    }
}
