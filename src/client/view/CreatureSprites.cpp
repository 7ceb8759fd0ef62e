// What familiars and enemies show, frame by frame. Both answer alike (CreatureStorage.h); an unknown one has nothing.
#include "client/view/GenericStorage.h"
#include "model/config/EnemyTypes.h"

namespace {
template <class Kind>
const Kind& OrNobody(const Kind* creature) {
    static const Kind nobody;
    return creature ? *creature : nobody;
}
}  // namespace

const FamiliarLooks& GenericStorage::GetFamiliar(FamiliarType type) { return OrNobody(FindCreature(type)); }
const AIEnemyLooks& GenericStorage::GetAIEnemy(AIEnemyType type) { return OrNobody(FindCreature(type)); }

const Sprite* GenericStorage::GetAIEnemyUISprite(AIEnemyType type) { return GetAIEnemy(type).uiSprite; }
